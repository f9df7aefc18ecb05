// A game that leaves everything behind that a game can leave: for tests of the way back to the hub.
#pragma once

#include "engine/engine.h"
#include "framework/coroutines.h"
#include "framework/hub.h"

namespace lantern {
using namespace framework;

// Lives on in every scene of its game, and has one more object that sleeps.
class Keeper : public SingletonMono<Keeper> {};

class Lantern : public Component {
 public:
  Ref<Text> text;
  Ref<Object> moth;  // a template

  static inline const PerApp<Ref<Sprite>> lastPicture;
  static inline const PerApp<int> lateActions{0};  // of games that had ended by then

  void Light();  // ends the round, with something for the hub
  void Leave() { App::Current().RequestQuit(); }

  void OnStart() override;
  void OnPause(bool paused) override;
  static int Saves() { return Stored().GetInt("lantern_saves"); }
};

}  // namespace lantern
