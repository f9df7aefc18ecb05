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
  _timeMark = mark.Seconds();
  _isCounting = DataManager::instance->GetBool("TimeCounter_isCount");
  Log(DateText(_timeMark), "   ", TimeSpanText(_spanAdditional));
  Start();
}

void TimeCounter::Save() const {
  DataManager::instance->Save(_spanAdditional, "TimeCounter_spanAdd");
  DataManager::instance->Save(Date::At(_timeMark), "TimeCounter_timeMark");
  DataManager::instance->SetBool("TimeCounter_isCount", _isCounting);
}

void TimeCounter::Start() {
  if (_isCounting) return;
  _isCounting = true;
  _timeMark = UtcNow();
}

void TimeCounter::Stop() {
  _spanAdditional = current();
  _isCounting = false;
}

void TimeCounter::Reset() {
  _timeMark = UtcNow();
  _spanAdditional = TimeSpan(0);
}

// The player may have set the clock on the wall back.
TimeSpan TimeCounter::current() const {
  return _spanAdditional + (_isCounting ? SpanOf(std::max(0.0, UtcNow() - _timeMark)) : TimeSpan(0));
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
