#include "games/solitaire/time_counter.h"

namespace SolitaireVelisk {
namespace {

double UtcNow() { return App::Current().wallClock->UtcNow(); }

}  // namespace

TimeCounter::TimeCounter(bool isStartNow, bool isReset, bool isLoad) {
  if (isLoad) Load();
  if (isReset) Reset();
  if (isStartNow) Start();
}

void TimeCounter::Load() {
  _spanAdditional = DataManager::instance->LoadTimeSpan("TimeCounter_spanAdd");
  const Date mark = DataManager::instance->LoadDateTime("TimeCounter_timeMark");
  Log(DateText(mark.Seconds()), "   ", TimeSpanText(_spanAdditional));
  // The mark may be lost, and the player may have set the clock on the wall back.
  if (mark.year > 1 && DataManager::instance->GetBool("TimeCounter_isCount"))
    _spanAdditional += SpanOf(std::max(0.0, UtcNow() - mark.Seconds()));
  Start();
}

void TimeCounter::Save(bool isOver) const {
  DataManager::instance->Save(current(), "TimeCounter_spanAdd");
  DataManager::instance->Save(Date::At(UtcNow()), "TimeCounter_timeMark");
  DataManager::instance->SetBool("TimeCounter_isCount", _isCounting && !isOver);
}

void TimeCounter::Start() {
  if (_isCounting) return;
  _isCounting = true;
  since_ = Time().now;
}

void TimeCounter::Stop() {
  _spanAdditional = current();
  _isCounting = false;
}

void TimeCounter::Reset() {
  since_ = Time().now;
  _spanAdditional = TimeSpan(0);
}

TimeSpan TimeCounter::current() const {
  return _spanAdditional + (_isCounting ? SpanOf(Time().now - since_) : TimeSpan(0));
}

TimeSpan TimeCounter::best() const { return DataManager::instance->LoadTimeSpan("spanBest"); }

void TimeCounter::CheckBest() {
  using std::chrono::floor, std::chrono::milliseconds;
  const TimeSpan best = this->best();
  if (floor<milliseconds>(current()) >= floor<milliseconds>(best) && best >= std::chrono::seconds(1)) return;
  Log("New Best time!");
  DataManager::instance->Save(current(), "spanBest");
}

}  // namespace SolitaireVelisk
