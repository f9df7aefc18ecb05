#include "games/letter_wheel/saved.h"

namespace words {

namespace {

constexpr const char* kProgress = "level_progress";

std::string OrderKey(int level) { return Join("pan_word_indexes_v2_", level); }
void Count(const std::string& key) { Saved::SetInt(key, Saved::GetInt(key) + 1); }

}  // namespace

std::vector<int> Prefs::GetPanWordIndexes(int level, int letters) {
  std::vector<int> stored;
  for (const std::string& index : CUtils::BuildListFromString(Saved::GetString(OrderKey(level))))
    stored.push_back(ParseInt(index).value_or(-1));
  std::vector<int> sorted = stored;
  std::sort(sorted.begin(), sorted.end());
  for (int i = 0; i < int(sorted.size()); ++i)
    if (sorted[size_t(i)] != i) return {};
  return int(stored.size()) == letters ? stored : std::vector<int>();
}
void Prefs::SetPanWordIndexes(int level, const std::vector<int>& indexes) {
  Saved::SetString(OrderKey(level), CUtils::BuildStringFromCollection(indexes));
}

std::vector<std::string> Prefs::LevelProgress() {
  return IsLastLevel() ? Saved::GetStringArray(kProgress) : std::vector<std::string>();
}
void Prefs::SetLevelProgress(const std::vector<std::string>& lines) {
  if (IsLastLevel()) Saved::SetStringArray(kProgress, lines);
}
void Prefs::ClearLevelProgress() {
  if (IsLastLevel()) Saved::DeleteKey(kProgress);
}

void Prefs::CountExtraWord() {
  Count("extra_progress");
  Count("total_extra_added");
}
void Prefs::AddToNumHint(int level) { Count(Join("numhint_used_", level)); }

// Balance and debt are kept together. What another screen has paid already isn't paid again.
void Prefs::PayOwed(int rubies) {
  const int paid = std::min(rubies, OwedRubies());
  Owe(-paid);
  if (paid > 0) CurrencyController::CreditBalance(paid);
}
bool Prefs::PayBox(int cost) {
  if (CurrencyController::GetBalance() < cost) return false;
  SetPaidBox(cost);
  return CurrencyController::DebitBalance(cost);
}
void Prefs::SettleDebts() {
  Owe(PaidBox());
  SetPaidBox(0);
  PayOwed(OwedRubies());
}

}  // namespace words
