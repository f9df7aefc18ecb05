#include "games/idle_bounce/money.h"

#include "framework/number_texts.h"
#include "games/idle_bounce/field.h"

namespace duzovovav {

double GetGrowed(double baseValue, const std::vector<GrowRule>& rules, int level) {
  double value = baseValue;
  size_t rule = 0;
  for (int step = 0; step < level && value < kMost && !rules.empty(); ++step) {
    while (rule + 1 < rules.size() && rules[rule + 1].afterLevel <= step) ++rule;
    const double factor = double(rules[rule].growFactor);
    value = std::floor(value + (rules[rule].isAdd ? factor : value * factor) + 0.5);
  }
  return std::min(value, kMost);
}

std::string NumsExt::Shorten(double value) { return framework::ShortNumber(value, "B"); }

// --- Currencies ---

void Currency::Load(std::string name) {
  name_ = std::move(name);
  count_ = std::clamp(DataManager::instance->LoadDouble(name_), 0.0, kMost);
}

void Currency::Add(double value) {
  count_ = std::min(count_ + value, kMost);
  onChanged(count_);
}

bool Currency::Consume(double value) {
  if (count_ < value) {
    Log("Not enough currency!");
    return false;
  }
  count_ -= value;
  Save();
  onChanged(count_);
  return true;
}

void CurrencyController::OnCreate() {
  Latest::OnCreate();
  income.Load("income");
  credits.Load("credits");
  gems.Load("gems");
}

void CurrencyController::OnStart() {
  constexpr double kBetweenSaves = 3;
  Every(kBetweenSaves, [this] { SaveCurrency(); });
}

void CurrencyController::OnPause(bool paused) {
  if (paused) SaveCurrency();
}

void CurrencyController::OnDestroy() {
  SaveCurrency();
  for (Currency* one : {&income, &credits, &gems}) one->onChanged.Clear();
}

void CurrencyController::CollectIncome() {
  credits.Add(income.count());
  credits.Save();
  income.Consume(income.count());
  GameFieldController::instance->SaveLevel();  // else a kill brings back circles that are paid
  GameFieldController::instance->CountCollection();
}

void CurrencyController::SaveCurrency() {
  for (const Currency* one : {&income, &credits, &gems}) one->Save();
}

// --- Multipliers ---

void Multiplier::Load(std::string name) {
  name_ = std::move(name);
  value_ = std::max(1, DataManager::instance->GetInt(name_));
}

void Multiplier::UpgradeBy(int value) {
  value_ = std::max(1, (value_ == 1 ? 0 : value_) + value);
  DataManager::instance->SetInt(name_, value_);
  onChanged(value_);
}

void TimeBonus::Load(std::string name, float multiplierBonus) {
  name_ = std::move(name);
  multiplierBonus_ = multiplierBonus;
  timeStart_ = seenAt_ = DataManager::instance->LoadDateTime(name_ + "_TimeStart").Seconds();
  timeDelaySeconds_ = DataManager::instance->GetInt(name_ + "_TimeDelay");
}

void TimeBonus::Save() const {
  DataManager::instance->Save(Date::At(timeStart_), name_ + "_TimeStart");
  DataManager::instance->SetInt(name_ + "_TimeDelay", timeDelaySeconds_);
}

// When the clock is set back, what is over stays over, and what runs keeps the time that it had left.
double TimeBonus::Remaining() const {
  const double now = App::Current().wallClock->UtcNow(), before = std::exchange(seenAt_, now);
  if (now < before) {
    timeStart_ += now - before;
    Save();
  }
  return timeStart_ + timeDelaySeconds_ - now;
}

void TimeBonus::AddTime(int seconds) {
  if (!isActiveNow()) return RenewTime(seconds);
  timeDelaySeconds_ += seconds;
  Save();
}

void TimeBonus::RenewTime(int seconds) {
  timeStart_ = seenAt_ = App::Current().wallClock->UtcNow();
  timeDelaySeconds_ = seconds;
  Save();
}

REGISTER_RECORD(GrowRule, afterLevel, growFactor, isAdd);
REGISTER(CurrencyController);

}  // namespace duzovovav
