// Plays the real program in a test: without a window, with its own store, clocks, seed and scripted services.
//
//   Play play("duel");
//   play.Tap("Rope");
//   EXPECT_EQ(play.Get<Bell>()->Pulls(), 1);
#pragma once

#include <chrono>
#include <functional>
#include <iosfwd>
#include <memory>
#include <source_location>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/core/log.h"
#include "engine/draw/picture.h"

namespace engine {

class FakeDevice;
class SettableClock;

using namespace std::chrono_literals;

// So that a failing test names places.
void PrintTo(Vec2 place, std::ostream* out);
void PrintTo(Vec3 place, std::ostream* out);

struct PlayOptions {
  Vec2 screenSize{540, 960};
  uint64_t seed = 1;
  std::string language = "en";
  std::string dataFolder{};  // empty: a new one that is deleted at the end
  std::shared_ptr<Network> network{};
  std::function<void(App&)> beforeScene{};  // prepares services before the first scene loads
  bool failsOnErrors = true;                // a logged error fails the test, unless it was expected
};

// A test that fails leaves a picture of that moment, out/shots/failed/<test>.png, and what was warned of.
class Play {
 public:
  using Line = std::source_location;  // of the test, for its failures

  // Opens a package ("duel", or a path) and its first scene, or the one named, and runs the first frames.
  explicit Play(const std::string& package, const std::string& scene = {}, PlayOptions options = {});
  ~Play();

  // --- A player's hands. A place that is covered, hidden or outside the screen can't be reached: the test
  // fails and says what is in the way. Objects are named, or given by a part of their path ("Panel/Yes"). ---
  void Tap(const std::string& object, Line line = Line::current());
  void Tap(const Ref<Object>& object, Line line = Line::current());
  void TapAt(Vec2 screen);  // pixels from the lower left corner
  void TapWorld(Vec2 world);
  void Press(const std::string& object, Line line = Line::current());
  void PressAt(Vec2 screen);
  void MoveTo(Vec2 screen, std::chrono::duration<double> time = 0.1s);
  void Release();
  void Drag(const std::string& object, const std::string& target, std::chrono::duration<double> time = 0.25s,
            Line line = Line::current());
  void DragAt(Vec2 from, Vec2 to, std::chrono::duration<double> time = 0.25s);  // screen
  void Key(engine::Key key);
  void Type(const std::string& text);
  void Wheel(float steps, const std::string& over = {});
  Vec2 ScreenPlace(const std::string& object) const;  // the middle of what is seen of it
  Vec2 ScreenPlace(const Ref<Object>& object) const;
  bool CanTap(const std::string& object) const;

  // --- Time passes as fast as the machine allows ---
  void Run(std::chrono::duration<double> time);
  void Frames(int count);
  // Until the condition holds; fails the test after so much game time.
  void RunUntil(const std::function<bool()>& condition, std::chrono::duration<double> atMost = 30s,
                Line line = Line::current());

  // --- What a player sees, and what is behind it ---
  template <class T>
  Ref<T> Get() {
    return app().scenes->Find<T>(true);
  }
  Ref<Object> Find(const std::string& object) const;  // also inactive; by name or a part of the path
  bool IsVisible(const std::string& object) const;    // active and on the screen
  std::string TextOf(const std::string& object, Line line = Line::current()) const;
  Picture Look();                             // the screen as it is now
  std::string Shot(const std::string& name);  // writes it to out/shots/<name>.png and returns the path
  const std::vector<LogLine>& Logged() const;
  void ExpectError(const std::string& part);  // such an error, logged later, is no failure

  // --- The program's life ---
  void Pause();
  void Resume();
  void Resize(Vec2 screen);
  void Close();    // as the window's cross does: pause, quit, destruction
  void Kill();     // no callback runs
  void Restart();  // with the same store and services; after Close or Kill, or at once
  App& app() const;
  FakeDevice& device() const;
  SettableClock& wallClock() const;

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace engine
