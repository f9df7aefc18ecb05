#include "games/merge_defence/economy/earnings.h"

#include "games/merge_defence/battle/game_manager.h"

namespace cardefender {

double EarningManager::GetEquipmentPercents(AbilityId ability) {
  const EquipmentData* equipment = GameData::Instance().GetEquipment(ability);
  return equipment ? double(equipment->UpgradeValue) * player->GetEquipmentUpgrade(ability) : 0;
}

Amount EarningManager::GetRealEarning(Amount earned) {
  earned.AddPercents({GetEquipmentPercents(AbilityId::IncreaseEarnCoins)});
  return earned.Times(1 + contains->MultiRewardFromCoins + contains->MultiRewardFromLuckyWheel);
}

Amount EarningManager::ProfitFromRow(int first) {
  Amount sum;
  if (auto game = GameManager::InstanceAwake()) {
    for (const Ref<NodeComponent>& node : game->Nodes()) {
      if (!node->IsUnbox() || node->cell.y < first) continue;
      // As it is saved: of two that are merging, what comes of them earns already.
      const int level = PlayerData::LoadLevelItemStatic(node->cell.x, node->cell.y);
      sum.AddValue(GameData::Instance().GetDataItemWithLevel(level).Profit(
          player->GetNumberUpgradeItemProfitCoefficient(level)));
    }
  }
  return GetRealEarning(sum);
}

Amount EarningManager::ProfitAtLeastOne() {
  const Amount profit = ProfitPerSec();
  return profit.IsGone() ? Amount{1} : profit;
}

// --- The time away ---

namespace {
constexpr double kMoment = 60;  // less is no absence
}

void OfflineManager::OnPause(bool paused) {
  const bool isBack = !paused && *ApplicationManager::IsGameReady;
  if (!isBack || player->_LastTimeOnline.SecondsSince() < kMoment) return;
  ApplicationManager::InstanceAwake()->isAbsenceUnpaid = isDue_ = true;
}

// Nothing that is open or being taught is cut short. This panel itself reckons anew.
void OfflineManager::OnFrame() {
  const bool isBusy = !player->IsTutorialCompleted(TutorialId::HowToPlayGame) || IsDialogOpen();
  if (isDue_ && (IsEnable() || !isBusy)) EnableOfflineProfit(EarningManager::ProfitPerSec());
}

void OfflineManager::EnableOfflineProfit(Amount profitPerSec) {
  auto app = ApplicationManager::InstanceAwake();
  app->isAbsenceUnpaid = isDue_ = false;
  const GameData& data = GameData::Instance();
  const double away = data.GetMaxSeconds(player->_LastTimeOnline.SecondsSince());
  if (away < kMoment || profitPerSec.IsGone()) return;
  const double paid = std::floor(away * data.GetPercentProfit(int(away / 3600)));
  if (paid < 1) return;
  _RevenueOffline = profitPerSec.Times(paid);
  revenue->text = AppendFromCashUnit(_RevenueOffline);
  time->text = Say("Text_description_get_revenue_for_times", {ConvertToTime(paid)});
  videoOffer->text = AppendFromCashUnit(_RevenueOffline.Times(GameConfig::RevenueCanGetFromAds));
  diamondOffer->text = AppendFromCashUnit(_RevenueOffline.Times(GameConfig::RevenueCanGetFromDiamond));
  app->isAbsenceUnpaid = true;
  EnableHud();
  PlayAudioSound(SoundId::WelcomeBackDialog);
}

void OfflineManager::WatchAdsForRevenue() {
  WatchVideo([self = Ref(this)] {
    if (self) self->Multiply(GameConfig::RevenueCanGetFromAds);
  });
}

void OfflineManager::UseDiamondForRevenue() {
  auto app = ApplicationManager::InstanceAwake();
  if (!IsEnable()) return;
  if (app->IsMinusCurrency({GameConfig::DiamondUseForRevenueOffline}, CurrencyId::Diamonds)) {
    Multiply(GameConfig::RevenueCanGetFromDiamond);
  } else {
    app->AlertNotEnoughCurrency(CurrencyId::Diamonds);
  }
}

void OfflineManager::Multiply(int times) {
  if (!IsEnable()) return;
  if (isDue_) EnableOfflineProfit(EarningManager::ProfitPerSec());  // away during the video, too
  _RevenueOffline = _RevenueOffline.Times(times);
  DisableHud();
}

void OfflineManager::OnClose() {
  if (isDue_) return;  // away once more, during the video: all of it is paid the next time
  auto app = ApplicationManager::InstanceAwake();
  app->isAbsenceUnpaid = false;
  app->NoteOnline();
  GameManager::InstanceAwake()->FxEarnCoin(std::exchange(_RevenueOffline, {}), {});
}

REGISTER(OfflineManager, view, revenue, time, videoOffer, diamondOffer, WatchAdsForRevenue,
         UseDiamondForRevenue, InteractClose);

}  // namespace cardefender
