#include "games/quiz_ladder/saved.h"

#include "framework/coroutines.h"

namespace triviamillion {

// --- Statistics ---

float PlayerStats::CorrectShare() {
  const int total = Count("answersTotal");
  return total < 1 ? 0 : float(Count("answersCorrect")) / float(total);
}

void PlayerStats::AddAnswer(bool isCorrect) {
  Add("answersTotal", 1, onAnswersCountChanged);
  if (isCorrect) Add("answersCorrect", 1, onAnswersCountChanged);
}

void PlayerStats::AddCredits(int amount) {
  Add("earnedCredits", amount, onEarnedCreditsChanged);
  TellHub();
}

void PlayerStats::TellHub() { PlayerPrefsManager::SetInt("earnedCredits", Count("earnedCredits")); }

void PlayerStats::Add(std::string_view what, int amount, const Event<>& changed) {
  const int64_t sum = int64_t(Count(what)) + amount;
  DataManager::instance->SetInt(what, int(std::min<int64_t>(sum, std::numeric_limits<int>::max())));
  changed();
}

// --- When they were shown ---

namespace {

constexpr std::string_view kTimes = "questionTime";

struct ShownTimes {
  std::optional<std::map<std::string, int64_t>> times;  // seconds of UTC
  float savetime = -1;                                  // of the last save
  bool isChanged = false;
};
const PerApp<ShownTimes> shownTimes;

std::map<std::string, int64_t>& Times() {
  if (!shownTimes->times)
    shownTimes->times = DataManager::instance->LoadDictionary<std::string, int64_t>(kTimes);
  return *shownTimes->times;
}

// At most once in a frame; a second change goes with the next one.
void SaveTimes() {
  const float now = float(Time().now);
  if (shownTimes->savetime == now) {
    shownTimes->isChanged = true;
    return;
  }
  DataManager::instance->SaveDictionary(Times(), kTimes);
  shownTimes->savetime = now;
  shownTimes->isChanged = false;
  Coroutines::ActionDelayed(
      [] {
        if (shownTimes->isChanged) SaveTimes();
      },
      0);
}

double UtcNow() { return App::Current().wallClock->UtcNow(); }

}  // namespace

void QuestionTimeController::SetLastShow(const std::string& qid) {
  Times()[qid] = int64_t(UtcNow());
  SaveTimes();
}

bool QuestionTimeController::IsOlderThan(const std::string& qid, int hours) {
  auto found = Times().find(qid);
  if (found == Times().end()) return true;
  const double now = UtcNow(), shown = std::min(double(found->second), now);  // the clock may have been wrong
  return now - hours * 3600.0 > shown;
}

}  // namespace triviamillion
