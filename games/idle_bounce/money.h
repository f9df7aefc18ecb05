// Amounts that grow without end: how they grow, how they are written and kept, and what multiplies them.
#pragma once

#include "games/idle_bounce/framework.h"

namespace duzovovav {

// From a level on, each further one adds `growFactor`, or that part of the value.
struct GrowRule {
  int afterLevel = 0;
  float growFactor = 0;
  bool isAdd = false;
};
// Level by level, each rounded to a whole number; the rules stand in the order of their levels. No amount
// grows beyond kMost.
constexpr double kMost = 1e300;
double GetGrowed(double baseValue, const std::vector<GrowRule>& rules, int level);

struct NumsExt {
  static std::string Shorten(double value);  // "999", "1.23K", "15.3M"; nothing for 0
};

// Kept under its name.
class Currency {
 public:
  Event<double> onChanged;

  void Load(std::string name);
  void Save() const { DataManager::instance->Save(count_, name_); }
  double count() const { return count_; }
  void Add(double value);
  bool Consume(double value);  // unless there is too little

 private:
  std::string name_;
  double count_ = 0;
};

class CurrencyController : public Latest<CurrencyController> {
 public:
  Currency income, credits, gems;

  void CollectIncome();  // into the credits
  void SaveCurrency();

  void OnCreate() override;
  void OnStart() override;
  void OnPause(bool paused) override;
  void OnDestroy() override;
};

// Bought for gems; 1 means none.
class Multiplier {
 public:
  Event<int> onChanged;

  void Load(std::string name);
  int value() const { return value_; }
  void UpgradeBy(int value);  // the first one takes the place of the 1

 private:
  std::string name_;
  int value_ = 1;
};

// Multiplies for a while, also while the program is closed.
class TimeBonus {
 public:
  void Load(std::string name, float multiplierBonus);
  bool isActiveNow() const { return Remaining() > 0; }
  float currentMultiplier() const { return isActiveNow() ? multiplierBonus_ : 1; }
  int secondsRemaining() const { return int(Remaining()); }
  void AddTime(int seconds);    // longer, when it runs
  void RenewTime(int seconds);  // from now on just so long

 private:
  void Save() const;
  double Remaining() const;
  std::string name_;
  float multiplierBonus_ = 2;
  mutable double timeStart_ = 0, seenAt_ = 0;  // the latter: the clock at the last look
  int timeDelaySeconds_ = 0;
};

}  // namespace duzovovav
