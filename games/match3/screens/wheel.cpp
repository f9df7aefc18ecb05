#include "games/match3/screens/wheel.h"

#include <charconv>

#include "framework/time_span.h"
#include "games/match3/saved.h"
#include "games/match3/sounds.h"

namespace duvovorarevuvuvi {

namespace {

constexpr std::string_view kLastFreeTurn = "LastFreeTurnTimeTicks";

// What the rewards bring: coins, or some of a booster.
struct Prize {
  int coins;
  int GameData::*booster;
};
constexpr Prize kPrizes[] = {{5, nullptr},
                             {10, nullptr},
                             {20, nullptr},
                             {30, nullptr},
                             {0, &GameData::singleBreaker},
                             {0, &GameData::rowBreaker},
                             {0, &GameData::columnBreaker},
                             {0, &GameData::rainbowBreaker},
                             {0, &GameData::ovenBreaker},
                             {0, &GameData::beginFiveMoves},
                             {0, &GameData::beginRainbow},
                             {0, &GameData::beginBombBreaker}};
constexpr int kCoinPrizes = 4;

// Of the awards' pictures; the first is the coin.
int PictureOf(LUCKY_SPIN_REWARDS reward) { return std::max(0, int(reward) - kCoinPrizes + 1); }

// The player's clock in steps of 100 ns since the beginning of year 1.
constexpr double kFromYear1To1970 = 62135596800;
std::string TicksText(double local) {
  return std::to_string(std::llround((local + kFromYear1To1970) * 1000) * 10000);
}
std::optional<double> ParseTicks(const std::string& text) {
  int64_t ticks = 0;
  const char* end = text.data() + text.size();
  const auto read = std::from_chars(text.data(), end, ticks);
  if (read.ec != std::errc() || read.ptr != end) return std::nullopt;
  return double(ticks / 10000) / 1000 - kFromYear1To1970;
}

double Now() { return App::Current().wallClock->LocalNow(); }
void KeepFreeTurn(double local) {
  PlayerPrefsManager::SetString(kLastFreeTurn, TicksText(local));
  PlayerPrefsManager::Save();
}

}  // namespace

void FortuneWheelManager::OnStart() {
  constexpr float kRadius = 270;
  if (!PlayerPrefsManager::HasKey(kLastFreeTurn)) KeepFreeTurn(Now() - 7 * FreeTurnEvery());  // one is ready
  NextTurnTimerWrapper->SetActive(_isFreeTurnEnabled);
  SpinCostText->text = Join(SpinCost);
  CurrentCoinsText->Set(GameData::instance->GetPlayerCoin());
  const float part = 360 / float(Sectors.size());
  for (size_t i = 0; i < Sectors.size(); ++i) {
    const Ref<Object> shown = prize->Copy(Circle);
    const int coins = kPrizes[Sectors[i]].coins;
    shown->SetLocalAngle(-part * float(i));
    shown->SetAnchoredPosition(Vec2{0, kRadius}.Rotated(-part * float(i)));
    shown->Child("Picture")->Get<Image>()->sprite = awardImage.at(size_t(PictureOf(Sectors[i])));
    shown->Child("Amount")->Get<Text>()->text = coins > 0 ? Join(coins) : "";
  }
}

double FortuneWheelManager::FreeTurnEvery() const {
  return _timerMaxHours * 3600 + _timerMaxMinutes * 60 + _timerMaxSeconds;
}
double FortuneWheelManager::SecondsToFreeTurn() const {
  const std::optional<double> last = ParseTicks(PlayerPrefsManager::GetString(kLastFreeTurn));
  return last ? SecondsLeft(*last, FreeTurnEvery(), Now(), KeepFreeTurn) : 0;
}
bool FortuneWheelManager::HasFreeTurn() const { return _isFreeTurnEnabled && SecondsToFreeTurn() <= 0; }

void FortuneWheelManager::TurnWheelButtonClick() { HasFreeTurn() ? TurnWheelForFree() : TurnWheelForCoins(); }
void FortuneWheelManager::TurnWheelForFree() {
  if (!_isStarted && HasFreeTurn()) TurnWheel(true);
}
void FortuneWheelManager::TurnWheelForCoins() {
  if (!_isStarted && _isPaidTurnEnabled) TurnWheel(false);
}

void FortuneWheelManager::TurnWheel(bool isFree) {
  GameData& data = *GameData::instance;
  if (isFree) {
    KeepFreeTurn(Now());
  } else if (data.playerCoin < SpinCost) {
    return;
  } else {
    data.playerCoin -= SpinCost;
    CurrentCoinsText->CountTo(data.playerCoin);
    ShowDelta(Join("-", SpinCost), 0);
    AudioManager::instance->CoinPayAudio();
  }
  const int sector = Dice().Below(int(Sectors.size()));
  won_ = Sectors[size_t(sector)];
  const Prize& prize = kPrizes[won_];
  data.playerCoin += prize.coins;
  if (prize.booster) data.*prize.booster += boosterRewardCount;
  data.SaveGameData(data.PrepareGameData());

  constexpr float kWholeTurns = 5;
  const float part = 360 / float(Sectors.size());
  _finalAngle = part * float(sector) - 360 * (kWholeTurns + 1);
  _currentLerpRotationTime = 0;
  _isStarted = true;
}

void FortuneWheelManager::OnFrame() {
  if (_isStarted) Turn();
  const double wait = SecondsToFreeTurn();
  const bool isFree = HasFreeTurn();
  const bool canPay = _isPaidTurnEnabled && GameData::instance->GetPlayerCoin() >= SpinCost;
  FreeTurnButton->SetActive(isFree && !_isStarted);
  PaidTurnButton->SetActive(!isFree && !_isStarted && canPay);
  later->SetActive(!isFree && !_isStarted && !canPay);
  NextFreeTurnTimerText->text = wait > 0 ? "  " + CountdownText(wait) : "  Ready!";
}

void FortuneWheelManager::Turn() {
  constexpr float kSeconds = 4;
  _currentLerpRotationTime += Time().step;
  const float p = std::min(1.0f, _currentLerpRotationTime / kSeconds);
  Circle->SetLocalAngle(Mix(_startAngle, _finalAngle, p * p * p * (p * (6 * p - 15) + 10)));
  if (p < 1) return;
  _startAngle = std::fmod(_finalAngle, 360.0f);
  _isStarted = false;
  ShowAward();
}

void FortuneWheelManager::ShowAward() {
  const int coins = kPrizes[won_].coins;
  ShowDelta(Join("+", coins > 0 ? coins : boosterRewardCount), PictureOf(won_));
  CurrentCoinsText->CountTo(GameData::instance->GetPlayerCoin());
  AudioManager::instance->CoinAddAudio();
  GameData::instance->onChanged();
}

void FortuneWheelManager::ShowDelta(const std::string& text, int picture) {
  constexpr float kSeconds = 1;
  DeltaCoinsText->text = text;
  CoinsDeltaImage->sprite = awardImage.at(size_t(picture));
  Delta->SetActive(true);
  Tween::StopAll(Delta);
  Tween::Pause(Delta, kSeconds)->Then([shown = Delta] { shown->SetActive(false); });
}

// What shows coins on the map waits for the wheel; not when it is left.
void FortuneWheelManager::OnDestroy() {
  if (_isStarted && GameData::instance) GameData::instance->onChanged();
}

REGISTER_ENUM(LUCKY_SPIN_REWARDS, FIVE_COINS_REWARD, TEN_COINS_REWARD, TWENTY_COINS_REWARD,
              THIRTY_COINS_REWARD, SINGLE_BREAKER_REWARD, ROW_BREAKER_REWARD, COL_BREAKER_REWARD,
              RAINBOW_BREAKER_REWARD, OVEN_BREAKER_REWARD, BEGIN_FIVE_MOVE_REWARD, BEGIN_RAINBOW_REWARD,
              BEGIN_BOMB_BREAKER_REWARD);
REGISTER(FortuneWheelManager, PaidTurnButton, FreeTurnButton, NextTurnTimerWrapper, later, Circle, prize,
         Delta, DeltaCoinsText, SpinCostText, NextFreeTurnTimerText, CurrentCoinsText, CoinsDeltaImage,
         awardImage, SpinCost, boosterRewardCount, _isPaidTurnEnabled, _isFreeTurnEnabled, _timerMaxHours,
         _timerMaxMinutes, _timerMaxSeconds, Sectors, TurnWheelButtonClick, TurnWheelForFree,
         TurnWheelForCoins);

}  // namespace duvovorarevuvuvi
