#include "games/target_throw/saved.h"

#include "framework/time_span.h"
#include "games/target_throw/general.h"
#include "games/target_throw/run.h"
#include "kits/puzzle/file_time.h"

namespace arrows {

namespace {

double Now() { return App::Current().wallClock->UtcNow(); }
void UpdateLabels() {
  if (GamePlayManager::instance) GamePlayManager::instance->UpdateLable();
}

}  // namespace

// The best is kept at once: the player may leave at any moment.
void GameManager::SetScore(int score) {
  score_ = score;
  if (score > HighScore()) SetHighScore(score);
  UpdateLabels();
}
void GameManager::SetStage(int stage) {
  stage_ = stage;
  UpdateLabels();
}

void GameManager::SetApple(int apples) {
  PlayerPrefsManager::SetInt("Player's Apple", apples);
  if (GeneralFunction::instance) GeneralFunction::instance->ShowApples();
}

void GameManager::SetNextGiftTime(double utc) {
  PlayerPrefsManager::SetString("LastBonusTime", FileTime::Text(utc));
}
double GameManager::RemendingTimeSpanForGift(double period) {
  const double now = Now(), next = FileTime::Parse(PlayerPrefsManager::GetString("LastBonusTime"), now);
  return framework::SecondsLeft(next - period, period, now,
                                [period](double moment) { SetNextGiftTime(moment + period); });
}

float GameManager::ScreenHeight() {
  const Ref<Camera> camera = Camera::Main();
  return camera ? 2 * camera->halfHeight : 0;
}
float GameManager::ScreenWidth() {
  const Ref<Camera> camera = Camera::Main();
  return camera ? ScreenHeight() * camera->Aspect() : 0;
}

}  // namespace arrows
