// The running program: clocks, chance, scenes and services, handed to it at its start. Two apps can live in
// one process.
//
// Code that runs inside an app reaches it by the short names below: Time().now, Dice().Int(1, 7),
// Stage().Load("Play").
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/random.h"
#include "engine/input.h"
#include "engine/scene/clock.h"
#include "engine/scene/component.h"
#include "engine/scene/package.h"
#include "engine/scene/scenes.h"

namespace engine {

class Audio;
class Device;
class Network;
class Physics;
class Preferences;
class Screen;
class Tweens;
class WallClock;

struct AppOptions {
  std::string dataFolder;      // of this player: preferences, saves, unpacked games
  std::string packagesFolder;  // the app's own files: common.pack, hub.pack, games
  uint64_t seed = 0;           // 0: from the wall clock
  bool hasWindow = true;       // otherwise it draws only when a picture is asked for
  Vec2 screenSize{540, 960};   // pixels; of the window at its start
  float dotsPerInch = 0;       // 0: that of a phone with as many pixels
  std::string title = "Kivora";
  std::shared_ptr<WallClock> wallClock;  // what is not given is the system's own
  std::shared_ptr<Network> network;
  std::shared_ptr<Device> device;
};

class App {
 public:
  explicit App(AppOptions options);
  ~App();
  static App& Current();  // throws std::logic_error outside of any app
  static App* Running();  // the same, or nullptr

  // The app whose code runs on this thread until the scope ends.
  class Scope {
   public:
    explicit Scope(App& app);
    ~Scope();

   private:
    App* previous_;
  };

  // Opens a package of the packages folder ("duel"), or one by its full path. It stays open until closed.
  Ref<Package> OpenPackage(const std::string& nameOrPath);

  void RunFrame();  // one step of the rules: 1/60 s, or as long as the game asks for (clock.framesPerSecond)
  bool Draw();      // to the window; false: it needed none, since nothing moves
  void LayOut();    // fits canvases and layouts to the screen; part of every frame
  void Run();       // the window's loop, until the program ends
  void SetPaused(bool paused);  // the window is minimised: no frames, and OnPause and OnFocus
  void SetAway(bool away);      // another window has the keyboard: OnAway. Whoever is paused is away, too
  void WakeUp();                // the computer has slept: as after a pause that nobody was told of
  bool IsAway() const { return isAway_; }
  // Gives pause and quit callbacks, then destroys everything; Run ends.
  void Quit();
  // Ends without telling anybody, as when the process is killed.
  void Kill();
  bool HasQuit() const { return hasQuit_; }
  // What a request to end the program does instead, while it is set: a game in the hub returns to the hub.
  std::function<void()> onQuitRequest;
  void RequestQuit();

  // While held, only what stands below this root gets frames, touches and routines, and game time stands
  // still: a full-screen ad. Messages of the program are never held. None releases.
  void HoldAllBut(const Ref<Object>& root);
  bool IsHeld(const Object& object) const;
  bool IsHeld(const Component& component) const { return isHolding_ && IsHeld(*component.object.Memory()); }

  const AppOptions options;
  Clock clock;
  Random random;
  std::unique_ptr<Preferences> preferences;
  std::unique_ptr<Physics> physics;
  std::unique_ptr<Audio> audio;
  std::unique_ptr<Screen> screen;
  std::unique_ptr<Tweens> tweens;
  std::unique_ptr<Routines> routines;
  std::unique_ptr<Input> input;
  std::unique_ptr<Scenes> scenes;
  std::shared_ptr<WallClock> wallClock;
  std::shared_ptr<Network> network;
  std::shared_ptr<Device> device;
  Ref<Package> common;  // what all packages share
  std::vector<std::shared_ptr<void>> classValues;

  // Work from other threads for the main one: run at the start of the next frame, and behind a minimised
  // window, which has none.
  void Post(std::function<void()> action);

 private:
  void HandleWindowEvents();
  void RunPosted();
  std::vector<Ref<Package>> packages_;
  Ref<Object> holder_;
  struct Posted;
  std::unique_ptr<Posted> posted_;
  double physicsDebt_ = 0;  // game time that physics has not stepped through yet
  bool isPaused_ = false, isAway_ = false, hasQuit_ = false, isHolding_ = false;
};

inline Clock& Time() { return App::Current().clock; }
inline Random& Dice() { return App::Current().random; }
inline Scenes& Stage() { return *App::Current().scenes; }
inline Input& Touches() { return *App::Current().input; }
inline Preferences& Stored() { return *App::Current().preferences; }

template <class T>
Ref<T> Find() {
  return Stage().Find<T>();
}

}  // namespace engine
