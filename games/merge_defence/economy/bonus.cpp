#include "games/merge_defence/economy/bonus.h"

#include "games/merge_defence/battle/effects.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/earnings.h"
#include "games/merge_defence/economy/rewards.h"

namespace cardefender {

// --- The way it floats ---

void FxMoving::OnEnable() {
  isForward_ = Dice().Chance(0.5);
  object->SetLocalPosition({(isForward_ ? _PositionStart : _PositionEnd).x, _PositionStart.y});
  Turn();
}

void FxMoving::Turn() {
  speed_ = Dice().Float(0.8f, 1);
  if (turnsRound) object->SetLocalScale({isForward_ ? 1.0f : -1.0f, 1, 1});
  const float height = _PositionStart.y + Dice().Float(-_OffsetRandomDown, _OffsetRandomUp);
  Tween::StopAll(object, "height");
  Tween::MoveLocalY(object, height, 1)->With(Ease::kInOutSine)->Named("height");
}

void FxMoving::OnFrame() {
  object->Move({(isForward_ ? speed_ : -speed_) * Time().step, 0});
  const float x = object->LocalPosition().x;
  if (isForward_ ? x < _PositionEnd.x : x > _PositionStart.x) return;
  isForward_ = !isForward_;
  Turn();
  OnMovingEnd();
}

// --- The balloon ---

namespace {
// What may lie in its basket besides coins and diamonds.
std::optional<RewardId> RewardOf(BonusId id) {
  if (id == BonusId::RandomBox) return RewardId::Box;
  if (id == BonusId::X5RewardCoins) return RewardId::X5RewardCoins;
  return std::nullopt;
}
}  // namespace

Routine BonusManager::Appear() {
  constexpr float kFull = 0.85f;
  isPresent_ = false;
  Tween::ScaleTo(transform_bonus_coins, 0, Durations::DurationScale);
  co_await Seconds(Durations::DurationScale);
  transform_bonus_coins->SetActive(false);
  co_await Until([] { return player->IsTutorialCompleted(TutorialId::HowToPlayGame); });
  co_await Until([] {
    return player->_LastTimeAppearBonusCurrency.SecondsLeft(GameConfig::MaxTimeWaitingAppearCurrency) == 0;
  });
  bonus_ = &GameData::Instance().GetRandomBonus(Dice());
  basket->sprite = Icon("bonus", bonus_->BonusId);
  transform_bonus_coins->SetActive(true);
  Tween::ScaleTo(transform_bonus_coins, kFull, Durations::DurationScale)->With(Ease::kOutBack);
  isPresent_ = true;
}

bool BonusManager::PostPositionBonusCoins(Vec2 touch) {
  if (!isPresent_ || IsDialogOpen() ||
      !Rect::Around(transform_bonus_coins->Position().xy(), bonusSize).Contains(touch)) {
    return false;
  }
  coins_ = EarningManager::ProfitIn(bonus_->quantity);
  if (bonus_->BonusId == BonusId::FreeCash) {
    PlayAudioSound(SoundId::BalloonClick);
    const Vec2 below = transform_bonus_coins->Position().xy() - Vec2{0, 1};
    ShowEffect(PoolId::FxTapCoins, below);
    ShowEffect(PoolId::FxTapFlower, below);
    Pay();
    Collected();
    return true;
  }
  const bool isDiamonds = bonus_->BonusId == BonusId::FreeDiamonds;
  label_value_get->text = isDiamonds ? std::to_string(bonus_->quantity) : AppendFromCashUnit(coins_);
  rewardIcon->sprite = Icon("currency", isDiamonds ? CurrencyId::Diamonds : CurrencyId::Cash);
  if (const std::optional<RewardId> reward = RewardOf(bonus_->BonusId)) {
    label_value_get->text = RewardText(*reward, bonus_->quantity);
    rewardIcon->sprite = Icon("bonus", bonus_->BonusId);
  }
  PlayAudioSound(SoundId::TapOnButton);
  EnableHud();
  return true;
}

void BonusManager::InteractWatchAdsForReward() {
  WatchVideo([self = Ref(this)] {
    if (!self || !self->IsEnable()) return;
    self->Pay();
    self->DisableHud();
    self->Collected();
  });
}

void BonusManager::Pay() {
  const Vec2 from = transform_bonus_coins->Position().xy();
  if (bonus_->BonusId == BonusId::FreeDiamonds) {
    GameManager::InstanceAwake()->FxEarnDiamonds(bonus_->quantity, from);
  } else if (const std::optional<RewardId> reward = RewardOf(bonus_->BonusId)) {
    PayReward(*reward, bonus_->quantity);
  } else {
    GameManager::InstanceAwake()->FxEarnCoin(coins_, from);
  }
  PostMissionEvent(MissionId::GetBonus);
}

// Whoever wants it later finds it for a while; then the next one comes.
void BonusManager::OnClose() {
  if (leaves_ && leaves_->IsRunning()) return;
  leaves_ = After(GameConfig::MaxTimeWaitingAppearCurrency, [this] {
    if (!IsEnable()) Run(Appear());
  });
}

void BonusManager::Collected() {
  if (leaves_) leaves_->Stop();
  player->_LastTimeAppearBonusCurrency.SetNow();
  Run(Appear());
}

REGISTER(FxMoving, _PositionStart, _PositionEnd, _OffsetRandomUp, _OffsetRandomDown, turnsRound, OnMovingEnd);
REGISTER(BonusManager, view, transform_bonus_coins, basket, bonusSize, label_value_get, rewardIcon,
         InteractWatchAdsForReward, InteractClose);

}  // namespace cardefender
