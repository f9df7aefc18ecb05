// A run: its states, the flight through the pipe, steering, score, the hit and the second chance.
#pragma once

#include "framework/singleton_mono.h"
#include "games/tunnel_runner/framework.h"

namespace vortex {

enum class states { MENU, PLAY, STOPPED, DEATH };

// Outlives the scenes of a visit.
class GameplayController : public framework::SingletonMono<GameplayController> {
 public:
  Event<states> onSatateChanged;
  int deathsForAds = 3;
  static inline const PerApp<bool> showInter{false};  // before the next run

  states State() const { return state_; }
  void ChangeState(states state);
  void Play();    // on from wherever the game is
  void Revive();  // and waits for the player
  void Death();
  void SetNightMode(bool isNight);
  bool IsNight() const { return PlayerPrefsManager::GetBool("Night", true); }
  void SetDeathsForAds(int deaths);
  void StopForAds();
  void OnPause(bool paused) override;

 private:
  states state_ = states::MENU;
  int deathCounter_ = 0;
};

// A point for each wall that was passed, and stars for skins.
class ScoreHandler : public arcade::ScoreHandler {
 public:
  static constexpr LatestAs<ScoreHandler> instance{};
  Event<int> onScoreChanged, onSpecialPointsChanged;

  void AddScore(int value);
  void CollectStar(int) { ConsumeStars(-1); }
  void ConsumeStars(int count);

 private:
  void CountForReward();
  int currentScore_ = 0;
};

class InputController : public Latest<InputController> {
 public:
  Ref<Canvas> screen;  // drags are measured in its units
  Event<float> onMoved;
  Vec2 delta;        // of this frame
  Ref<Object> hint;  // shown until the first drag
  void OnFrame() override;
};

// Flies along the pipe and carries the player.
class CameraController : public Latest<CameraController> {
 public:
  float speedMove = 9, speedPerObstacle = 0.05f;  // units a second
  Ref<Object> playerSpace;                        // turns around the pipe's axis
  float sideSpeed = 0.35f;                        // degrees for each unit of a drag
  Color colorLight, colorDark;

  float FarthestZ() const { return object->Position().z + Get<Camera>()->farDistance + 1; }
  void SetBackground(bool isNight) { Get<Camera>()->background = isNight ? colorDark : colorLight; }
  void OnStart() override;
  void OnFrame() override;

 private:
  void Steer(float drag);
};

class PlayerController : public Latest<PlayerController> {
 public:
  float speedRotate = 420;  // degrees a second
  float radius = 0.27f;     // in which it touches things
  Ref<Object> model;        // holds the skin
  Ref<Particles> running, death, collecting;
  Ref<Object> pointText;
  std::vector<Ref<Clip>> pointSounds;  // up and down again
  Ref<Clip> starSound, hitSound, bestSound;

  bool HasCollider() const { return hasCollider_; }
  void Hit();
  void OnStart() override;
  void OnLateFrame() override;

 private:
  void OnState(states state);
  void OnScore(int score);
  void UseSkin();
  void Burst();
  void TouchThings();
  Ref<Task> colliderComes_;
  bool hasCollider_ = false, isRotate_ = false;
};

// Switches itself off after a while.
class DisableByTimer : public Component {
 public:
  float time = 1;
  void OnEnable() override;
};

}  // namespace vortex
