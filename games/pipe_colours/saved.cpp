#include "games/pipe_colours/saved.h"

#include "engine/core/strings.h"
#include "framework/time_span.h"
#include "kits/puzzle/levels/editor.h"

namespace harvask {

namespace {

std::string HintedKey() {
  return Join("hinted_", GameManager::CurrentLevelGroup().LevelGroupName, "_", GameManager::CurrentLevelNo());
}

}  // namespace

class LevelGroupList : public Component {
 public:
  std::vector<LevelGroup> groups;
};

const std::vector<LevelGroup>& LevelGroups() {
  return framework::LoadedResources()->Load<Object>("LevelGroup")->Get<LevelGroupList>()->groups;
}

void LevelGroup::SetLevelCompleted(int level, float seconds) const {
  Road().Solve(level);
  const float count = float(std::max(1, CompletedLevel()));
  Saved::SetFloat(Join("AverageTime_", LevelGroupName),
                  std::abs(AverageCompletedTime() * (count - 1) + seconds) / count);
  GameManager::TellHub();
}

std::string LevelGroup::AverageCompletedTimeString() const {
  return Replaced(framework::CountdownText(AverageCompletedTime(), false), ":", " : ");
}

Level LevelGroup::Load(int level) const {
  return ReadLevel(LevelTexts::Read(Join(ResourcesFolderPath, level)));
}

int GameManager::CurrentLevelNo() {
  return std::clamp(Saved::GetInt("currentLevelNo", 1), 1, CurrentLevelGroup().TotalLevel);
}
int GameManager::CurrentLevelGroupIndex() {
  return std::clamp(Saved::GetInt("CurrentLevelGroupIndex"), 0, int(LevelGroups().size()) - 1);
}
int GameManager::CompletedLevels() {
  int count = 0;
  for (const LevelGroup& group : LevelGroups()) count += group.CompletedLevel();
  return count;
}

std::vector<int> GameManager::HintedCells() {
  std::vector<int> cells;
  for (const std::string& cell : CUtils::BuildListFromString(Saved::GetString(HintedKey())))
    cells.push_back(ParseInt(cell).value_or(-1));
  return cells;
}
void GameManager::AddHintedCell(int cell) {
  Saved::SetString(HintedKey(), Join(Saved::GetString(HintedKey()), cell, "|"));
}
void GameManager::ForgetHintedCells() { Saved::DeleteKey(HintedKey()); }

void GameManager::AddStar(int count) {
  const int stars = CurrentStar() + count, needed = TotalStar();
  Saved::SetInt("CurrentStar", stars % needed);
  if (stars < needed) return;
  const int rank = StarLevel() + 1;
  Saved::SetInt("CurrentStarLevelget", rank);
  Saved::SetInt("TotalStar", 3 * rank * (rank + 1) / 2);  // 3, 9, 18, 30 ...
}

void GameManager::SetLastSpin() {
  Saved::SetString("LastSpinDate", FileTime::Text(App::Current().wallClock->UtcNow()));
}
double GameManager::SecondsUntilSpin() {
  constexpr double kDay = 86400;
  const double last = FileTime::Parse(Saved::GetString("LastSpinDate", "0"), 0);
  return framework::SecondsLeft(last, kDay, App::Current().wallClock->UtcNow(),
                                [](double) { SetLastSpin(); });
}

REGISTER_RECORD(LevelGroup, LevelGroupName, TotalLevel, ResourcesFolderPath, bgColor, StarXPReward, NoOfHint,
                LevelDetailBG, LevelHeaderBG);
REGISTER(LevelGroupList, groups);

}  // namespace harvask
