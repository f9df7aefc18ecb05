// Leads a run from its start to its end: taps, the course ahead of the ball, the score and what it pays.
// What ends it stands in ball.h.
#pragma once

#include "games/colour_gates/framework.h"
#include "games/colour_gates/game_info.h"
#include "games/colour_gates/palette.h"

namespace zorvane {

enum class GameState { kRunning, kGameOver, kFinished, kOverFinished };

// A section that may be placed, with its weight.
struct Spawn {
  Ref<Object> spawnObject;  // a template
  int spawnChance = 1;      // 1 to 3
};

// Stands on the root of each section's template. Lengths are along the course.
class SectionItem : public Component {
 public:
  float sectionGap = 5;  // kept free before it
  float radial = 1;      // half its length
  bool isSectionFinished = false;
  int difficultLevel = 1;
  bool isObstacle = false;  // a piece for the walls of the fly mode

  // What is taken or cleared away during a run is there again when the section is used anew.
  void PutAway(const Ref<Object>& part);
  void OnEnable() override;

 private:
  std::vector<Ref<Object>> away_;
};

class GameController : public OneOfScene<GameController> {
 public:
  // --- Set in the scene ---
  GameMode gameMode = GameMode::kNormalMode;
  std::vector<Paint> colorList;
  bool randomizeColors = true;
  Ref<Object> playerObject, playerObject2;
  Ref<Object> firstSection;  // the latest one that was placed
  float nextSectionGap = 5;
  std::vector<Spawn> sections;
  Spawn sectionFinished;
  Ref<Object> obstacleBG;  // carries the sections in the split mode, and moves
  Ref<Camera> mainCamera, cameraUI;
  Ref<Object> gameCanvas, gameOverCanvas;
  Ref<Popup> pauseCanvas;
  Ref<Text> scoreText, secondLine;    // the best score, or the level
  Ref<Object> crown;                  // before the best score
  Ref<Clip> soundGameOver, soundWon;  // the second one: of a finished level, or a new best score
  std::string soundSourceTag = "GameController";
  int videoAdsCoin = 30;
  std::string hint;          // for who is new to the mode
  std::string storeAddress;  // with the app's identifier

  // --- The run ---
  GameState gameState = GameState::kRunning;
  bool isPaused = false;
  float score = 0, scoreMultiplier = 1, highScore = 0;
  int levelCount = 0, maxLevel = 2;  // sections placed, and before the finish
  Event<> onGameOver;                // also when the player leaves

  bool HasPaint(int colorIndex) const { return size_t(colorIndex) < colorList.size(); }
  const Paint& PaintOf(int colorIndex) const { return colorList.at(size_t(colorIndex)); }
  bool IsNewToPlayer() const;
  bool CanEnd() const { return gameState == GameState::kRunning || gameState == GameState::kFinished; }
  // What moves by itself in the split mode waits for the player.
  void Hold(bool isHeld);
  bool IsHeld() const { return isHeld_; }

  void ChangeScore(int changeValue);
  void ChangeGap(int changeValue) { nextSectionGap = float(changeValue); }
  void SetScoreMultiplier(int setValue) { scoreMultiplier = float(setValue); }
  static int LevelsOpened();  // finished ones, of all modes

  void Pause(bool showMenu);
  void Unpause();  // a ball in flight goes on with the next tap
  void Restart();
  Routine GameOver(float delay);
  Routine Finish(float delay);
  void SetSpeedMultiplier(int setValue) { playerObject->Send("SetSpeedMultiplier", setValue); }
  void RateApp();  // opens the store's page
  void RateToUnlock();
  void ExchangeVideoAds();  // coins for a video
  void OnVideoAdsWatched(bool isWatched);
  void OnMainMenu() { onGameOver(); }
  void Leave();  // a run that goes on is paid like a lost one, but takes no life

  // --- The course ---
  Ref<Object> Take(const Ref<Object>& original, Vec2 place);  // from its pool
  static void GiveBack(const Ref<Object>& thing);

  void OnStart() override;
  void OnFrame() override;
  void OnQuit() override { Leave(); }

 protected:
  void OnRegistered() override;

 private:
  // course.cpp
  void PrepareCourse();
  void BuildCourse();
  void SpawnOfLevel();
  void SpawnObject(const std::vector<Spawn>& currentSpawnList);
  void DressGate(const Ref<Object>& gate);  // of the fly mode
  void BuildWall(const Spawn& piece, Vec2 from, float edge, int color);
  void PlaceFinish();
  Vec2 LastPlace() const;
  void Remember(const Ref<Object>& section);

  static bool HasTapped();
  void Tap();
  void GoOn();
  void ShowScore();
  void PayScore();
  void SpendLife();
  void PayLevel(int level);
  void ShowEnd(const std::string& state, int level);
  Routine SwitchCamera(float delayTime);

  std::vector<Spawn> sectionList_, level1Section_, level2Section_, spawnObstacles_;
  Vec2 lastPlace_;  // of the first section, which may be gone; on the background that carries it
  float lastRadial_ = 1;
  float scoreCount_ = 0, scorePrev_ = 0;
  bool isHeld_ = false, waitsForTap_ = false;
  bool isHalted_ = false;  // by a window of the hub
};

// Counts up to the coins on the end panel.
class Counting : public OneOfScene<Counting> {
 public:
  bool onRoutine = false;
  int score = 0, scoreToAdd = 0;
  void CountTo(int coins, int way);  // the latter: how many of them are still to count
  void RestartCounting() { scoreToAdd = 0; }
  void OnFrame() override;

 private:
  Routine CountingStep();
};

}  // namespace zorvane
