#include "games/tunnel_runner/run.h"

#include "framework/hub.h"
#include "framework/scene_helpers.h"
#include "games/tunnel_runner/pipe.h"
#include "games/tunnel_runner/screens.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace vortex {

namespace ads = kivora::ads;

namespace {

void Count(std::string_view key, int more = 1) {
  PlayerPrefsManager::SetInt(key, PlayerPrefsManager::GetInt(key) + more);
}

}  // namespace

// --- States ---

void GameplayController::ChangeState(states state) {
  state_ = state;
  onSatateChanged(state);
}

void GameplayController::Play() {
  switch (state_) {
    case states::MENU:
      Count("persistent_matches_count");
      return ChangeState(states::PLAY);
    case states::STOPPED:
      return ChangeState(states::PLAY);
    case states::DEATH:
      ChangeState(states::MENU);
      PoolManager::DisposeAll();
      return Stage().Reload();
    case states::PLAY:
      return;
  }
}

// What was hit gets out of the way.
void GameplayController::Revive() {
  constexpr float kNear = 5;
  Log("_Revive ");
  Play();
  ChangeState(states::STOPPED);
  UIController::instance->SetPanelRevived(true);
  const float player = PlayerController::instance->object->Position().z;
  Ref<SpawnableObstacle> nearest;
  float distance = kNear;
  for (const Ref<ObstacleSection>& section : Stage().FindAll<ObstacleSection>()) {
    const float away = std::abs(section->object->Position().z - player);
    if (away >= distance) continue;
    distance = away;
    nearest = section->object->GetAbove<SpawnableObstacle>();
  }
  if (nearest) nearest->Hide();
}

void GameplayController::Death() {
  if (state_ != states::PLAY && state_ != states::STOPPED) return;
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  ChangeState(states::DEATH);
  ads::HideBanner();
  const int score = scores->Score();
  if (score >= scores->HighScore()) framework::KivoraEvents::AddCurrencyToUnlockGames(score / 2);
  OneMoreChanceController::instance->ResetState();
  if (++deathCounter_ >= deathsForAds && deathsForAds > 0) deathCounter_ = 0;
  kivora::NetworkStatsSender::instance->SubmitScore(score, true);
  if (scores->HighscoreScoredInThisSession()) {
    framework::ToastMessage().showToastOnUiThread("New highscore reached!");
    PlayerPrefsManager::SetInt("matches_since_last_highscore", 0);
  } else {
    Count("matches_since_last_highscore");
    if (scores->HighScore() > 0) showInter = true;
  }
  ads::ShowInterstitial();
}

void GameplayController::SetNightMode(bool isNight) {
  PlayerPrefsManager::SetBool("Night", isNight);
  LevelController::instance->SetNight(isNight);
}

void GameplayController::SetDeathsForAds(int deaths) {
  Log("SET AD DEATHS = ", deaths);
  deathsForAds = deaths;
}

void GameplayController::StopForAds() {
  if (state_ == states::PLAY) ChangeState(states::STOPPED);
}

// Nobody comes back into a flight at full speed.
void GameplayController::OnPause(bool paused) {
  if (!paused || state_ != states::PLAY) return;
  ChangeState(states::STOPPED);
  UIController::instance->panelTryWait->SetActive(true);
}

// --- Score ---

void ScoreHandler::AddScore(int value) {
  IncreaseScore(value);
  onScoreChanged(Score());
  Log("mid+ ", value);
  for (int i = 0; i < value; ++i) CountForReward();
}

void ScoreHandler::CountForReward() {
  constexpr int kPoints = 6;
  Log("cscore ", ++currentScore_);
  if (currentScore_ < kPoints) return;
  currentScore_ = 0;
  Count("midgame_rew");
  kivora::NetworkStatsSender::instance->SubmitCustomStats(
      {{"mid_round_reward", Join(PlayerPrefsManager::GetInt("midgame_rew"))}}, true);
}

void ScoreHandler::ConsumeStars(int count) {
  RemoveSpecialPoints(count);
  onSpecialPointsChanged(SpecialPoints());
}

// --- Flight ---

void InputController::OnFrame() {
  constexpr float kLeast = 0.0001f;
  delta = {};
  if (Touches().IsDown()) delta = Touches().Pointer().moved / std::max(screen->PixelsPerUnit(), kLeast);
  if (delta.Length() <= kLeast) return;
  onMoved(delta.x);
  if (GameplayController::instance->State() == states::PLAY) hint->SetActive(false);
}

void CameraController::OnStart() { InputController::instance->onMoved.Add(this, &CameraController::Steer); }

void CameraController::Steer(float drag) {
  if (GameplayController::instance->State() == states::PLAY) playerSpace->Turn(sideSpeed * drag);
}

void CameraController::OnFrame() {
  if (GameplayController::instance->State() != states::PLAY) return;
  const float speed = speedMove + speedPerObstacle * float(LevelController::instance->ObstacleCounter());
  object->Move({0, 0, speed * Time().step});
}

// --- The player ---

void PlayerController::OnStart() {
  GameplayController::instance->onSatateChanged.Add(this, &PlayerController::OnState);
  ScoreHandler::instance->onScoreChanged.Add(this, &PlayerController::OnScore);
  ScoreHandler::instance->onScoredHighscore.Add(this, [this](int) { Play(bestSound); });
  SkinsController::instance->onSkinChanged.Add(this, &PlayerController::UseSkin);
  UseSkin();
}

void PlayerController::UseSkin() {
  for (const Ref<Object>& old : std::vector(model->Children())) old->DestroyNow();
  Ref<Object> skin = SkinsController::instance->CurrentSkinPrefab()->Copy(model);
  skin->SetLocalPosition({});
  skin->SetLocalScale(1);
  running->color = death->color = skin->GetBelow<Drawable>()->color;
}

void PlayerController::OnState(states state) {
  constexpr float kSafe = 1;
  if (colliderComes_) colliderComes_->Stop();
  colliderComes_ = nullptr;
  isRotate_ = state == states::PLAY;
  if (state != states::PLAY) hasCollider_ = false;
  if (state == states::PLAY) {
    model->SetActive(true);
    running->Play();
    death->Stop();
    colliderComes_ = After(kSafe, [this] {
      Log("_EnableCollider! ");
      hasCollider_ = true;
    });
  } else {
    running->Stop();
  }
  if (state == states::DEATH) Burst();
}

void PlayerController::Burst() {
  if (!model->IsActive()) return;
  model->SetActive(false);
  After(0, [this] { death->Play(); });
}

void PlayerController::OnScore(int score) {
  if (score == 0) return;
  // Up the scale and down again.
  const int last = int(pointSounds.size()) - 1, step = last > 0 ? (score - 1) % (2 * last) : 0;
  Play(pointSounds.at(size_t(step <= last ? step : 2 * last - step)), 0.6f);
  Ref<Object> text = PoolManager::Get(pointText, CameraController::instance->object);
  text->SetPosition(object->Position());
  text->SetLocalAngles({});
  text->SetActive(true);
}

void PlayerController::OnLateFrame() {
  if (isRotate_) {
    const Vec3 angles = model->LocalAngles();
    model->SetLocalAngles({Wrap(angles.x + speedRotate * Time().step, 360), angles.y, angles.z});
  }
  if (hasCollider_) TouchThings();
}

void PlayerController::TouchThings() {
  constexpr int kSparks = 30;
  const Vec3 place = object->Position();
  for (const Ref<ObstacleSection>& section : Stage().FindAll<ObstacleSection>()) {
    if (section->object->GetAbove<SpawnableObstacle>()->IsHiding()) continue;
    if (section->IsTouchedBy(place, radius)) return Hit();
  }
  for (const Ref<SpawnableStar>& star : Stage().FindAll<SpawnableStar>()) {
    if (!star->IsTouchedBy(place, radius)) continue;
    star->object->SetActive(false);
    ScoreHandler::instance->CollectStar(1);
    collecting->Emit(kSparks);
    Play(starSound);
  }
  for (const Ref<SpawnableTrigger>& trigger : Stage().FindAll<SpawnableTrigger>()) {
    if (trigger->IsTouchedBy(place, radius)) trigger->Pass();
  }
}

void PlayerController::Hit() {
  Log("_DeathDamage ");
  hasCollider_ = false;
  Play(hitSound);
  Ref<GameplayController> game = GameplayController::instance;
  if (!ads::RewardedVideoLoaded()) {
    Log("_Death NoAds ");
    return game->Death();
  }
  game->StopForAds();
  Burst();
  OneMoreChanceController::instance->Activate(
      this, [game] { game->Revive(); },
      [game] {
        Log("_Death ");
        game->Death();
      });
}

void DisableByTimer::OnEnable() {
  if (Ref<Animation> motion = Get<Animation>()) motion->Play();
  After(time, [this] { object->SetActive(false); });
}

REGISTER_ENUM(states, MENU, PLAY, STOPPED, DEATH);
REGISTER(GameplayController, deathsForAds, Play);
REGISTER(ScoreHandler);
REGISTER(InputController, screen, hint);
REGISTER(CameraController, speedMove, speedPerObstacle, playerSpace, sideSpeed, colorLight, colorDark);
REGISTER(PlayerController, speedRotate, radius, model, running, death, collecting, pointText, pointSounds,
         starSound, hitSound, bestSound);
REGISTER(DisableByTimer, time);

}  // namespace vortex
