// A run: targets one after the other, knives one at a time. One that hits another ends it (knife.h).
#pragma once

#include "games/target_throw/circle.h"

namespace arrows {

struct Bosses {
  std::string Bossname;
  Ref<Object> BossPrefab;
};

class GamePlayManager : public framework::OneOfScene<GamePlayManager> {
 public:
  std::vector<Ref<Object>> circlePrefabs;  // of the first stages, then any from the twelfth on but the last
  std::vector<Bosses> BossPrefabs;
  Ref<Object> circleSpawnPoint, KnifeSpawnPoint;
  Ref<Object> knifePrefab, ApplePrefab;
  float knifeHeightByScreen = 0.1f;
  Ref<Text> lblScore, lblStage;
  std::vector<Ref<Image>> stageIcons;
  Color stageIconActiveColor, stageIconNormalColor;
  Ref<Object> hint;  // for a new player, until the first throw
  Ref<Object> bossFightStart, bossFightEnd;
  std::vector<Ref<Clip>> bossFightStartSounds, bossFightEndSounds;  // any but the last
  Ref<Popup> gameOverView;
  Ref<Text> gameOverSocreLbl, gameOverStageLbl, gameOverBestLbl;
  Ref<Object> gameOverBest, gameOverNewBest;  // one of them
  bool isDebug = false;                       // begins at stage cLevel
  int cLevel = 1;

  std::string currentBossName;
  Ref<Circle> currentCircle;
  Ref<Knife> currentKnife;  // the one in the hand
  int totalSpawnKnife = 0;  // handed out for this target

  void NextLevel();  // the target has burst
  void GameOver();
  void UpdateLable();
  void HandOutKnife();  // as soon as the last one has left the hand

  void OpenShop();
  void RestartGame();
  void BackToHome();
  void SettingClick();

  void OnStart() override;
  void OnFrame() override;

 private:
  void startGame();
  void setupGame();
  void spawnCircle();
  Ref<Object> TargetOf(int stage);
  Routine GenerateKnife();
  void Throw();
  Routine ShowBanner(Ref<Object> banner, std::vector<Ref<Clip>> sounds);
  void AdShowSucessfully();
  void showGameOverPopup();

  Ref<Task> handingOut_;
  int bestBefore_ = 0;  // this run
};

// How many knives are left for this target.
class KnifeCounter : public framework::OneOfScene<KnifeCounter> {
 public:
  Ref<Object> knifeIcon;  // a template
  Color activeColor, deactiveColor;
  std::vector<Ref<Image>> iconList;

  void setUpCounter(int count);
  void setHitedKnife(int used);
};

// The way to the next boss.
class StageCounterPanel : public Component {
 public:
  std::vector<Ref<Image>> _stageImages;
  Color _normalColor, _highlightedColor;

  static void Show(const std::vector<Ref<Image>>& images, Color normal, Color reached);
  void OnEnable() override { Show(_stageImages, _normalColor, _highlightedColor); }
};

class BowAnimation : public Component {
 public:
  Ref<Object> _stringWithArrow, _stringWithoutArrow;
  void SetIsArrow(bool isThere);
};

// While the player may go on with a lost run: says what there is to lose, and ticks.
class ContinueOffer : public Component {
 public:
  Ref<Text> adSocreLbl;
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace arrows
