#include "games/merge_defence/economy/wheel.h"

#include "games/merge_defence/economy/rewards.h"

namespace cardefender {

// --- Diamonds ---

int DiamondManager::SecondsLeft() {
  return player->_LastTimeWatchAdsForFreeDiamonds.SecondsLeft(GameConfig::MaxTimeWaitingAdsForFreeDiamonds);
}

void DiamondManager::OnFrame() {
  if (!IsEnable()) return;
  const int left = SecondsLeft();
  watch->interactable = left == 0;
  nextTime->object->SetActive(left > 0);
  nextTime->text = Say("Text_label_next_in", {ConvertToTime(left)});
  amount->text = Join("+", value);
}

void DiamondManager::DoBuy() {
  if (SecondsLeft() > 0) return;
  WatchVideo([self = Ref(this)] {
    if (!self) return;
    player->_LastTimeWatchAdsForFreeDiamonds.SetNow();
    PayReward(RewardId::Diamonds, self->value);
  });
}

// --- The second currency ---

void CocaManager::Set(Amount coca) {
  _ExchangeValue = coca;
  const bool isCovered = player->Coins >= Price();
  amount->text = AppendFromUnit(coca, 1);
  amount->color = Color::Hex(isCovered ? 0x2F96EE : 0xD6403F);
  price->text = AppendFromCashUnit(Price());
  exchange->interactable = isCovered && coca.value > 0;
}

void CocaManager::MinValue() {
  Set(player->Coins >= Amount{GameConfig::CoinExchange} ? Amount{1} : Amount());
}
void CocaManager::MaxValue() { Set(player->Coins.GetTimesValue({GameConfig::CoinExchange})); }
void CocaManager::PlusValue() {
  Amount more = _ExchangeValue;
  more.AddValue({1});
  Set(more);
}
void CocaManager::MinusValue() { Set(_ExchangeValue.MinusValue({1})); }

void CocaManager::ExchangeValue() {
  if (_ExchangeValue.value <= 0) return;
  if (!ApplicationManager::InstanceAwake()->IsMinusCurrency(Price(), CurrencyId::Cash)) return;
  player->Coca.AddValue(_ExchangeValue);
  player->Coca.Save(true);  // a part of one costs thousands of coins
  PostActionEvent(ActionID::RefreshUICoca);
  MinValue();
}

// --- The wheel ---

void WheelLuckyManager::OnStart() {
  const std::vector<WheelRow>& prizes = GameData::Instance().WheelLuckyData;
  const float angle = 360.0f / float(prizes.size());
  for (size_t i = 0; i < prizes.size(); ++i) {
    Ref<Object> part = segment->Copy(disc);
    part->SetLocalAngle(-angle * (float(i) + 0.5f));
    part->GetBelow<Image>()->sprite = Icon("rewards", prizes[i].Id);
    part->GetBelow<Text>()->text = std::to_string(prizes[i].Quantity);
    part->SetActive(true);
  }
  After(0, [this] { PayPrize(); });  // won before the game was closed
  RefreshTime();
  Every(1, [this] { RefreshTime(); });
}

// A turn comes back every ten minutes. What is left over when the last one does, is lost.
void WheelLuckyManager::RefreshTime() {
  constexpr int kMost = GameConfig::MaxNumberTurnForSpin, kEach = GameConfig::NextTimeWaitingForSpin;
  if (player->_LastNumberTurnSpin == kMost) return;
  const int back = int(std::min(player->_LastTimeSpinLucky.SecondsSince(), double(kMost * kEach))) / kEach;
  if (back == 0) return;
  player->_LastNumberTurnSpin += back;
  player->_LastTimeSpinLucky.SetNow();
}

void WheelLuckyManager::OnFrame() {
  if (!IsEnable()) return;
  const int turns = player->_LastNumberTurnSpin;
  turnsText->text = Join(turns, "/", GameConfig::MaxNumberTurnForSpin);
  nextTurn->object->SetActive(turns < GameConfig::MaxNumberTurnForSpin);
  const int left = player->_LastTimeSpinLucky.SecondsLeft(GameConfig::NextTimeWaitingForSpin);
  nextTurn->text = Say("Text_label_next_in", {ConvertToTime(left)});
  videoText->text = Say(player->IsWatchAdsForSpin ? "Text_label_let_spin" : "Text_label_watch_to_spin");
  videoButton->interactable = diamondButton->interactable = turns > 0 && !IsBusy();
  close->SetActive(!IsBusy());
}

void WheelLuckyManager::DoSpinLuckyWheel() {
  if (IsBusy() || !HasTurn()) return;
  if (player->IsWatchAdsForSpin) return DoSpin();
  WatchVideo([] { player->IsWatchAdsForSpin = 1; });
}

void WheelLuckyManager::DoSpinLuckyGem() {
  if (IsBusy() || !HasTurn()) return;
  auto app = ApplicationManager::InstanceAwake();
  if (app->IsMinusCurrency({GameConfig::DiamondsForSpin}, CurrencyId::Diamonds)) DoSpin();
  else app->AlertNotEnoughCurrency(CurrencyId::Diamonds);
}

void WheelLuckyManager::DoSpin() {
  const GameData& data = GameData::Instance();
  const int index = data.GetRandomReward(Dice());
  reward_ = &data.WheelLuckyData[size_t(index)];
  player->WheelPrize = index + 1;
  if (player->_LastNumberTurnSpin == GameConfig::MaxNumberTurnForSpin) player->_LastTimeSpinLucky.SetNow();
  player->_LastNumberTurnSpin += -1;
  player->IsWatchAdsForSpin = 0;
  PostMissionEvent(MissionId::Spin);
  PlayAudioSound(SoundId::ClickSpin);
  Run(Turn(index));
}

Routine WheelLuckyManager::Turn(int index) {
  constexpr float kSlowsDown = 0.03f, kSlowest = 0.4f, kFlick = 12;
  const float part = 360.0f / float(GameData::Instance().WheelLuckyData.size());
  float angle = std::fmod(disc->LocalAngle(), 360.0f);
  float aim = float(_MaxRoundRotation) * 360 + part * (float(index) + 0.5f);
  if (aim < angle) aim += 360;  // without a whole round it may lie behind
  while (angle < aim && reward_) {
    const float left = aim - angle;
    angle += std::min(left, std::clamp(left * kSlowsDown, kSlowest, _SpeedRotation));
    disc->SetLocalAngle(angle);
    pointer->SetLocalAngle(kFlick * std::max(0.0f, 1 - std::fmod(angle, part) / part * 3));
    co_await NextFrame();
  }
  if (!reward_) co_return;
  prizeIcon->sprite = Icon("rewards", reward_->Id);
  prizeText->text = RewardText(reward_->Id, reward_->Quantity);
  prize->SetActive(true);
  PlayAudioSound(SoundId::LuckyRewardAppear);
}

void WheelLuckyManager::TapToGetReward() {
  if (prize->IsActiveSelf()) PayPrize();
}

void WheelLuckyManager::PayPrize() {
  prize->SetActive(false);
  reward_ = nullptr;
  const int won = std::exchange(player->WheelPrize, 0);
  const std::vector<WheelRow>& prizes = GameData::Instance().WheelLuckyData;
  if (won > 0 && won <= int(prizes.size()))
    PayReward(prizes[size_t(won - 1)].Id, prizes[size_t(won - 1)].Quantity);
}

REGISTER(DiamondManager, view, value, amount, nextTime, watch, DoBuy, InteractClose);
REGISTER(CocaManager, view, amount, price, exchange, PlusValue, MinusValue, MinValue, MaxValue, ExchangeValue,
         InteractClose);
REGISTER(WheelLuckyManager, view, disc, pointer, segment, prize, prizeIcon, prizeText, turnsText, nextTurn,
         videoText, videoButton, diamondButton, close, _SpeedRotation, _MaxRoundRotation, DoSpinLuckyWheel,
         DoSpinLuckyGem, TapToGetReward, InteractClose);

}  // namespace cardefender
