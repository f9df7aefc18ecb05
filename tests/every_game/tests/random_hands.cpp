// A player who knows nothing of any game: taps, drags, keys, a window that changes, ads at any moment.
// Wherever that ends, the way back to the catalogue is open to a finger, and nothing stands still.
//
//   KIVORA_SESSIONS=200 ./test every_game      as many sessions of each game; three otherwise
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/draw/screen.h"
#include "engine/play.h"
#include "engine/ui/controls.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/host/app_reloader.h"
#include "hub_services/ads/house_ads.h"
#include "hub_services/analytics/consent_dialog.h"
#include "tests/every_game/tests/games.h"

namespace kivora {
namespace {

class RandomHands {
 public:
  RandomHands(Play& play, uint64_t seed) : play_(play), chance_(seed) {}

  // Whoever leaves by mistake comes back at once.
  void Fumble(const std::string& game, int acts) {
    for (int i = 0; i < acts; ++i) {
      if (IsHome()) {
        Loader::instance->LoadGame(EntryOf(game), true);
        play_.RunUntil([] { return Loader::instance->isPlayingGame(); }, 5s);
        play_.Run(0.5s);
      }
      Act();
      play_.Frames(chance_.Int(1, 40));
    }
    play_.Resume();
  }

  // With taps alone; false when it does not find the way.
  bool GoHome() {
    constexpr int kMostTaps = 150;
    for (int i = 0; i < kMostTaps; ++i) {
      if (IsHome()) return true;
      if (Ref<Control> control = Loader::instance->isPlayingGame() ? WayOut() : Any())
        play_.Tap(control->object);
      else play_.TapAt(Somewhere());
      play_.Run(0.5s);
    }
    return IsHome();
  }

 private:
  void Act() {
    const int act = chance_.Below(100);
    if (act < 30) return play_.TapAt(Somewhere());
    if (act < 65) {
      if (Ref<Control> control = Any(); control && !IsWayOut(*control)) play_.Tap(control->object);
    } else if (act < 84) {
      play_.DragAt(Somewhere(), Somewhere(), std::chrono::duration<double>(chance_.Float(0.05f, 0.6f)));
    } else if (act < 88) {
      play_.Key(Key::kEscape);
    } else if (act < 92) {
      chance_.Below(2) == 0 ? play_.Pause() : play_.Resume();
    } else if (act < 96) {
      const Vec2 sizes[] = {{540, 960}, {1200, 800}, {450, 975}};
      play_.Resize(sizes[chance_.Below(3)]);
    } else if (Ref<HouseAds> ads = Find<HouseAds>(); ads && act < 98) {
      ads->ShowAd(AdUnitType::kInterstitial, "at any time", "");
    }
  }

  Vec2 Somewhere() {
    const Vec2 size = play_.app().screen->Size();
    return {chance_.Float(0, size.x), chance_.Float(0, size.y)};
  }

  bool IsInReach(const Object& thing) const {
    const Vec2 place = play_.ScreenPlace(Ref<Object>(const_cast<Object*>(&thing))),
               size = play_.app().screen->Size();
    if (place.x < 0 || place.y < 0 || place.x >= size.x || place.y >= size.y) return false;
    const std::vector<Screen::Hit> hits = play_.app().screen->HitsAt(place);
    return !hits.empty() && hits[0].object->IsInside(&thing);
  }

  static bool IsWayOut(const Control& control) {
    return control.object->Path().find("#BackToKivoraButton") != std::string::npos;
  }
  std::vector<Ref<Control>> InReach() const {
    std::vector<Ref<Control>> reached;
    for (const Ref<Control>& control : Stage().FindAll<Control>()) {
      if (control->IsInteractable() && IsInReach(*control->object)) reached.push_back(control);
    }
    return reached;
  }
  Ref<Control> Any() {
    std::vector<Ref<Control>> reached = InReach();
    return reached.empty() ? nullptr : chance_.Pick(reached);
  }
  // The hub's button, or whatever may uncover it.
  Ref<Control> WayOut() {
    for (const Ref<Control>& control : InReach()) {
      if (IsWayOut(*control)) return control;
    }
    return Any();
  }

  bool IsHome() const {
    const Loader& host = *Loader::instance;
    if (host.isPlayingGame() || host.isReturning() || host.isLaunchingGame()) return false;
    const std::vector<Ref<GameEntryPanel>> tiles = Stage().FindAll<GameEntryPanel>();
    return std::any_of(tiles.begin(), tiles.end(),
                       [&](const auto& tile) { return IsInReach(*tile->object); });
  }

  Play& play_;
  Random chance_;
};

TEST(EveryGame, LetsRandomHandsFindTheWayBack) {
  const char* wanted = std::getenv("KIVORA_SESSIONS");
  const int sessions = wanted ? std::atoi(wanted) : 3;
  constexpr int kActs = 40;
  Play play("hub", "EverythingOpen", {.beforeScene = [](App&) {
              ConsentAnswer{}.Save();
              AppReloader::endProcess = [] {};  // a pause may outlast its patience
            }});
  play.ExpectError("the lantern fell");
  play.Run(1s);
  for (const std::string& name : PackedGames()) {
    if (name == "lantern" || name == "widgets") continue;  // no games
    for (int session = 1; session <= sessions; ++session) {
      SCOPED_TRACE(Join(name, ", session ", session));
      RandomHands hands(play, uint64_t(session));
      hands.Fumble(name, kActs);
      if (!hands.GoHome()) {
        ADD_FAILURE() << "there is no way back to the catalogue: "
                      << play.Shot(Join("stuck/", name, session));
        play.Restart();
        play.Run(1s);
      }
      const double now = Time().now;
      play.Run(0.2s);
      EXPECT_GT(Time().now, now) << "time stands still";
    }
  }
}

}  // namespace
}  // namespace kivora
