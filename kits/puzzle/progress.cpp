#include "kits/puzzle/progress.h"

#include "kits/puzzle/cutils.h"

namespace puzzle {

// --- Currency ---

int CurrencyController::GetBalance() {
  return Saved::GetInt(GameSettings().currency, GameSettings().startBalance);
}
void CurrencyController::SetBalance(int value) {
  Saved::SetInt(GameSettings().currency, std::max(value, 0));
  Saved::Save();
  (*onBalanceChanged)();
}
void CurrencyController::CreditBalance(int amount) {
  if (amount < 0) return LogError("expected an amount to add to the balance, found ", amount);
  const int balance = GetBalance();
  SetBalance(balance + std::min(amount, std::numeric_limits<int>::max() - balance));
  (*onBallanceIncreased)(amount);
}
bool CurrencyController::DebitBalance(int amount) {
  if (amount < 0) LogError("expected an amount to take from the balance, found ", amount);
  if (amount < 0 || amount > GetBalance()) return false;
  SetBalance(GetBalance() - amount);
  return true;
}

void CurrencyBallance::OnStart() {
  UpdateText();
  CurrencyController::onBalanceChanged->Add(this, &CurrencyBallance::UpdateText);
}
void CurrencyBallance::UpdateText() { CExtension::SetText(object, Join(CurrencyController::GetBalance())); }

// --- Levels ---

void LevelController::SetNumStarInWorld(int world, int level, int stars) {
  if (stars > GetNumStarInWorld(world, level))
    Saved::SetInt(Join("num_star_level_", world, "_", level), stars);
}
void LevelController::SetNumStar(int level, int stars) {
  Saved::SetInt(Join("num_star_level_", level), std::max(GetNumStar(level), stars));
}
void LevelController::SetBestMove(int level, int moves) {
  constexpr int kNone = 1000;
  if (moves < GetBestMove(level, kNone)) Saved::SetInt(Join("best_move_level_", level), moves);
}

const GameConfig& ConfigHolder::Shared() {
  static const GameConfig usual;
  return instance ? instance->Values() : usual;
}

REGISTER(CurrencyBallance);
REGISTER_RECORD(GameConfig, interstitialAdPeriod, rewardedVideoPeriod, rewardedVideoAmount, androidPackageID,
                iosAppID, facebookPageID);
REGISTER(ConfigController, config);

}  // namespace puzzle
