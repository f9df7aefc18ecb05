#include "kits/puzzle/levels/help.h"

#include "kits/puzzle/progress.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

bool PayFor(int price, const std::function<bool()>& help, const std::string& messageWhenTooPoor) {
  constexpr float kMessageSeconds = 2;
  if (CurrencyController::GetBalance() < price) {
    if (!messageWhenTooPoor.empty()) Toast::instance->ShowMessage(messageWhenTooPoor, kMessageSeconds);
    return false;
  }
  return help() && CurrencyController::DebitBalance(price);
}

}  // namespace puzzle
