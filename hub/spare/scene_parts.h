// For scenes of games that change what the hub and all games share. None does so yet.
#pragma once

#include "engine/physics/physics.h"
#include "hub/catalogue/display.h"

namespace kivora {

// What KivoraScaler does, for one camera or canvas, whatever stands around it.
class CameraAdaptiveScaler : public Component {
 public:
  void OnStart() override { KivoraScaler::ScaleCamera(*Camera::Main()); }
};
class CanvasAdaptiveScaler : public Component {
 public:
  void OnStart() override { KivoraScaler::FitToAspectRatio(*Get<Canvas>()); }
};

// Another pull downwards, for as long as it lives. A second one ends with its object.
class GravitySet : public Component {
 public:
  static inline const PerApp<Ref<GravitySet>> instance;
  Vec2 gravity;

  void OnCreate() override;
  void OnDestroy() override;

 private:
  Vec2 _gravityDefault;
};

// The class-wide values of the move-the-lines game, which would otherwise remember the last visit.
class LineResetter : public Component {
 public:
  void Reset();  // the first time it records them, later it puts them back and ends all tweens
};

}  // namespace kivora
