// Puts the screen in order between the hub and its games.
#pragma once

#include "engine/draw/camera.h"
#include "engine/ui/canvas.h"
#include "hub/host/game_entry.h"

namespace kivora {

// The games are drawn for a screen of 9:16. On a taller one they show as much from side to side, and more
// above and below.
class KivoraScaler : public Component {
 public:
  float aspectRatioOriginal = 0.5625f;  // width / height

  // Everything that is loaded and was not scaled before, unless something there asks to be left alone.
  void ScaleAll();
  void OnStart() override;

  static void ScaleCamera(Camera& camera, float aspect = 0.5625f);
  static void FitToAspectRatio(Canvas& canvas, float aspect = 0.5625f);
};

// On a camera: KivoraScaler leaves it alone. On a canvas: it leaves everything alone.
class ScreenScalerIgnore : public Component {};

// The hub's camera: off while a game runs, and without ears until the game is gone.
class KivoraCamera : public Component {
 public:
  void OnStart() override;
};

// Keys and touches of the hub alone: off while a game runs.
class KivoraEventSystem : public Component {
 public:
  void OnStart() override;
};

}  // namespace kivora
