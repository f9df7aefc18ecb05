#include "templates/puzzle/levels/help.h"

#include "templates/puzzle/progress.h"
#include "templates/puzzle/timers.h"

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
