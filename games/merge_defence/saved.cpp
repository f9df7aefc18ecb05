#include "games/merge_defence/saved.h"

#include "engine/device/wall_clock.h"

namespace cardefender {

// --- Numbers ---

void StoredInt::Load() {
  const int stored = PlayerPrefsManager::GetInt(key_, initial_);
  value_ = stored >= least_ && stored <= most_ ? stored : initial_;
}
StoredInt& StoredInt::operator=(int value) {
  value_ = std::clamp(value, least_, most_);
  PlayerPrefsManager::SetInt(key_, value_);
  return *this;
}

void StoredInts::Load() {
  for (size_t i = 0; i < values_.size(); ++i) values_[i] = std::max(0, PlayerPrefsManager::GetInt(Key(i)));
}
void StoredInts::Set(int index, int value) {
  values_.at(size_t(index)) = value;
  PlayerPrefsManager::SetInt(Key(size_t(index)), value);
}

// --- Money ---

StoredAmount& StoredAmount::operator=(Amount amount) {
  static_cast<Amount&>(*this) = amount;
  return *this;
}
void StoredAmount::Load() {
  const Amount stored{PlayerPrefsManager::GetDouble(key_), PlayerPrefsManager::GetInt(key_ + "Unit")};
  *this = saved_ = stored.IsSound() ? stored : Amount();
}
void StoredAmount::Save(bool alsoFraction) {
  if (alsoFraction || std::trunc(value) != std::trunc(saved_.value))
    PlayerPrefsManager::SetDouble(key_, value);
  else if (unit == saved_.unit) return;
  if (unit != saved_.unit) PlayerPrefsManager::SetInt(key_ + "Unit", unit);
  saved_ = *this;
}

// --- Time ---

void StoredMoment::Load() {
  const std::string text = PlayerPrefsManager::GetString(key_);
  const double initial =
      initially_ == Initially::kNow ? std::floor(GetUtcTime()) : Date{2000, 1, 1}.Seconds();
  const std::optional<double> stored = ParseDate(text);
  if (!stored && !text.empty()) Log("### Can't parse t2: ", text);
  at_ = stored.value_or(initial);
}
void StoredMoment::Set(double moment) {
  at_ = std::floor(moment);
  PlayerPrefsManager::SetString(key_, DateText(at_));
}
double StoredMoment::SecondsSince() {
  SecondsLeft(0);  // mends a moment that lies ahead
  return std::floor(GetUtcTime()) - at_;
}
int StoredMoment::SecondsLeft(int period) {
  return int(framework::SecondsLeft(at_, period, std::floor(GetUtcTime()), [this](double now) { Set(now); }));
}

void StoredTime::Load() {
  total_.Load();
  start_.Load();
}
int StoredTime::Left() { return total_ == 0 ? 0 : start_.SecondsLeft(total_); }
void StoredTime::Settle() {
  total_ = Left();
  start_.SetNow();
}
void StoredTime::Add(int seconds) {
  Settle();
  total_ += seconds;
}

// --- All of it ---

void PlayerData::Load() {
  for (StoredAmount* one : {&Coins, &Coca}) one->Load();
  for (StoredInt* one :
       {&Diamonds, &LastLevelUnlocked, &Level, &Exp, &LevelRound, &HighLevelRound, &_LastNumberTurnSpin,
        &IsWatchAdsForSpin, &UnitRewarded, &LevelRewarded, &WheelPrize, &BoxesWon}) {
    one->Load();
  }
  for (StoredTime* one : {&TotalTimeSpeedUp, &TotalTimeMoreCash, &TotalTimeMultiRewardCoins}) one->Load();
  for (StoredMoment* one : {&_LastTimeOnline, &_LastTimeSpinLucky, &_LastTimeWatchAdsForFreeDiamonds,
                            &_LastTimeDailyQuest, &_LastTimeAppearBonusCurrency}) {
    one->Load();
  }
  for (StoredInts* one : {&ShopItemProfitPercent, &ShopItemUpgradeProfitPercent, &TutorialId, &MissionId,
                          &MissionLevel, &EquipmentUpgrade}) {
    one->Load();
  }
  DefaultLanguage = PlayerPrefsManager::GetString("PlayerLanguage", DefaultLanguage);
}

void PlayerData::SaveHighLevelRound() {
  if (LevelRound >= HighLevelRound) HighLevelRound = LevelRound;
}
void PlayerData::SaveDefaultLanguage(const std::string& code) {
  DefaultLanguage = code;
  PlayerPrefsManager::SetString("PlayerLanguage", code);
}

void PlayerData::SaveItemStatic(int level, int x, int y) {
  PlayerPrefsManager::SetInt(Join("ItemStatic-", x, "-", y), level);
}
int PlayerData::LoadLevelItemStatic(int x, int y) {
  const int level = PlayerPrefsManager::GetInt(Join("ItemStatic-", x, "-", y), -1);
  return level >= 1 && level <= GameConfig::TotalItem ? level : -1;
}

}  // namespace cardefender
