// How the scenes of a puzzle game follow each other, and what outlives them.
#pragma once

#include "framework/one_of_scene.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// The root of everything that outlives the scenes: dialogs, toasts, music, sounds, the fader. A game's own is
// a template that begins with `use: puzzle/game-master`; the first scene controller copies it.
class GameMaster : public framework::OneOfScene<GameMaster> {
 protected:
  void OnRegistered() override { object->KeepAcrossScenes(); }
};
using DonotDestroyOnLoad = GameMaster;

// Tells whoever wants to know what happens around the scenes.
class JobWorker : public framework::OneOfScene<JobWorker> {
 public:
  Event<const std::string&> onEnterScene;
  Event<> onLink2Store, onDailyGiftReceived;
  Event<> onShowBanner, onCloseBanner, onShowFixedBanner, onShowInterstitial;
  void OnStart() override;

 protected:
  void OnRegistered() override;

 private:
  void KeepBestBalance(int earned);
};

// The numbers of the scenes. Without a list of its own they are those of the game's package.
class SceneMapper : public framework::OneOfScene<SceneMapper> {
 public:
  std::vector<std::string> _scenes;
  std::string GetSceneName(int index) const;  // empty for a number that no scene has
  static std::string NameOf(int index);       // also in a game without a mapper
};

// Covers the screen while one scene makes way for the next. A scene that can't be loaded lets it fade in
// again.
class ScreenFader : public framework::OneOfScene<ScreenFader> {
 public:
  static constexpr float DURATION = 0.37f;  // seconds, each way
  Ref<Animator> anim;                       // triggers "fade_out" and "fade_in"
  Ref<Image> image;

  void FadeOut(std::function<void()> onComplete);
  void FadeIn(std::function<void()> onComplete = {});
  // The last one asked for wins.
  void GotoScene(const std::string& sceneName);
  bool IsCovering() const { return image->IsEnabled(); }
  bool OnBackKey() override { return IsCovering(); }  // nothing behind it takes the key
  void OnLateFrame() override;

 protected:
  void OnRegistered() override;

 private:
  void Fade(const char* trigger, Wait wait, std::function<void()> onComplete);
  void Uncover();
  Ref<Task> fading_;
  float least_ = 0;  // a fade that begins in the midst of the last one goes on from there
};

// Base of what leads one scene. Whoever overrides OnCreate, OnStart or OnPause calls the base first.
class BaseController : public Component {
 public:
  Ref<Object> gameMaster;  // copied when there is none yet
  std::string sceneName;   // empty: the scene's own
  int music = -1;          // the number of its track; without one the present track plays on
  Event<> onBackKey;       // while no dialog shows
  int numofEnterScene = 0;
  // Places for when a banner shows: the first ones move to the others.
  std::vector<Ref<Object>> noAdTransforms, hasAdTransforms;
  void OnBannerChanged(bool hasBanner);

  void OnCreate() override;
  void OnStart() override;
  bool OnBackKey() override;
  void OnPause(bool paused) override;
};

// Of the first scene of a game.
class FirstSceneController : public framework::OneOfScene<FirstSceneController> {
 public:
  bool asksToQuit = false;            // on the back key, while no dialog shows
  std::vector<std::string> versions;  // noted for the stores: of the game for Android, iOS and Windows phones
  bool OnBackKey() override;

 protected:
  void OnRegistered() override;
};

struct QuitGame {
  static void ShowConfirmDialog();  // presents another game, if there is one
};

}  // namespace puzzle
