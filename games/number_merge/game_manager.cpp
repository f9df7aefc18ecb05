#include "games/number_merge/game_manager.h"

#include <cmath>

#include "engine/device/wall_clock.h"
#include "engine/ui/text.h"
#include "engine/ui/widgets.h"
#include "framework/time_span.h"
#include "games/number_merge/block.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace mergeblock {

void CountingNumber::CountTo(int value) {
  aim_ = value;
  const float step = (float(aim_) - shown_) * Time().step;
  interval_ = std::copysign(std::max(1.0f, std::abs(step)), step);
}

void CountingNumber::Tick(const Ref<Text>& text) {
  const float left = float(aim_) - shown_;
  shown_ = std::abs(left) <= std::abs(interval_) ? float(aim_) : shown_ + interval_;
  text->text = InFull(int64_t(std::floor(shown_)));
}

bool GameManager::RenewAfter(double& last, int seconds) {
  const double now = App::Current().wallClock->UtcNow();
  if (SecondsLeft(last, seconds, now, [&](double moment) { last = moment; }) > 0) return false;
  last = now;
  return true;
}

// --- The player's record ---

namespace {
// On the game's tile in the catalogue.
void TellHub(int bestScore) { PlayerPrefsManager::SetInt("HIGHSCORE", bestScore); }
}  // namespace

void GameManager::GetGameData() {
  Saved().LoadPlayer();
  TellHub(player->MaxGameScore);
  curToken.Show(player->GameToken);
  const double now = App::Current().wallClock->UtcNow();
  nextFreeDate = now + 300;
  lastInterstitialDate = now - GameStaticData::AgainInterstitialInterval;
  levelUpInterstitialDate = now - GameStaticData::LevelUpInterstitialInterval;
}

void GameManager::ChangeToken(int by) {
  player->GameToken += by;
  Saved().SaveData("PlayerToken", Saved().GetIntData("PlayerToken") + by);
}

bool GameManager::GainExperience(int gain) {
  player->Exp += gain;
  const std::optional<LevelData> level = GameStaticDataManager::GetLevelDataBaseIndex(player->Level);
  if (!level || player->Exp < level->Exp) return false;
  if (!GameStaticDataManager::GetLevelDataBaseIndex(player->Level + 1)) return false;
  ++player->Level;
  player->Exp = 0;
  return true;
}

// --- The round ---

void GameManager::SaveMove() {
  Saved().Together([&] {
    Saved().SaveRound(*this);
    Saved().SavePlayer();
  });
}

void GameManager::UndoMove() {
  const GameData before = *player;
  Saved().LoadPlayer();
  curToken.Show(player->GameToken);
  const std::optional<Round> round = Saved().GetRound();
  if (!round) return;
  Adopt(*round);
  // After a revive the records of this round are stored already, but still to be celebrated.
  player->MaxGameScore = before.MaxGameScore;
  player->MaxNumber = before.MaxNumber;
}

void GameManager::SaveRecords() {
  if (player->MaxGameScore < curScore) {
    Saved().SaveData("PlayerScore", curScore);
    TellHub(curScore);
  }
  if (player->MaxNumber < curMaxNumber) Saved().SaveData("PlayerMaxNumber", curMaxNumber);
}

void GameManager::ClearBoard() {
  Entities().ClearEntity();
  mergeItemCtrls.clear();
  cardCtrls.clear();
}

void GameManager::SendScore() {
  if (Time().now - timeLastSend <= 30) return;
  timeLastSend = Time().now;
  kivora::NetworkStatsSender::instance->SubmitScore(1, true);
}

bool GameManager::DetectionCourse(const Ref<MergeItemCtrl>& target) const {
  if (!target || !isCourse) return true;
  return CourseStep >= 1 && CourseStep <= 2 && target->Place() == kLessonCells[CourseStep - 1];
}

}  // namespace mergeblock
