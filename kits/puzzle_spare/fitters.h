// What makes one layout fit screens of different shapes. Lengths are in the units of the object's parent.
#pragma once

#include "framework/one_of_scene.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// Shows an area that is at least `minWidth` x `minHeight` world units large, and no larger than it must be.
// On screens of odd shapes the upper limits count more. A canvas on its camera says `worldUnit: 0`.
class CCamera : public Component {
 public:
  float minWidth = 10.8f, maxWidth = 1000, minHeight = 14.4f, maxHeight = 24;
  Event<> onScreenSizeChanged;
  void OnCreate() override { Fit(); }
  void OnFrame() override;

 private:
  void Fit();
  float aspect_ = 0;
};

class CopyCamera : public Component {
 public:
  Ref<Camera> original;
  void OnLateFrame() override;
};
class UICamera : public framework::OneOfScene<UICamera> {
 public:
  Ref<Camera> Cam() const { return Get<Camera>(); }
};

// Binds the canvas of its object, which outlives scenes, to each scene's camera.
class DDOLCameraUI : public Component {
 public:
  void OnStart() override;

 private:
  void Bind();
};

// Keeps the shape of its rectangle between two ratios of width to height, by making it smaller.
class LimitRectSize : public Layout {
 public:
  float minAspect = 0.5f, maxAspect = 0.75f;
  void Arrange() override;
};
// Keeps one side in proportion to the other.
class SizeBySize : public Layout {
 public:
  float ratio = 1;  // height / width
  bool widthFollows = false;
  void Arrange() override;
};
// Takes a part of its parent's width, between two limits.
class WidthLayout : public Layout {
 public:
  float margin = 0, minWidth = 0, maxWidth = 10000;
  void Arrange() override;
};
// Stays inside its parent, that far from the edges.
class PositionLayout : public Layout {
 public:
  float left = 0, right = 0, top = 0, bottom = 0;
  void Arrange() override;
};
// Its distance from the screen's edges, as a part of the screen's size.
class MarginObject : public Layout {
 public:
  float left = 0, right = 0, top = 0, bottom = 0;
  void Arrange() override;
};
// Covers all of its parent; for canvases, covers and safe areas, since a window has no notches.
class FillParent : public Layout {
 public:
  Ref<Object> panel;  // that does so; none: its own object
  void Arrange() override;
};
class CanvasRefiner : public FillParent {};
class RefineCanvas : public FillParent {};
class Cover : public FillParent {};
class SafeAreaHelper : public FillParent {};

// Between fitting a canvas by width and by height, after the screen's shape.
class CanvasHelper : public Component {
 public:
  float minMatch = 0, maxMatch = 1, minAspect = 0.5f, maxAspect = 0.75f;
  void OnFrame() override;
};

class LimitPosition : public Component {
 public:
  Vec2 min{-5, -5}, max{5, 5};                   // world units
  void OnStart() override { LayOutCanvases(); }  // only then it has a place on one
  void OnLateFrame() override;
};

// Copies of a picture side by side, around its middle.
class GridTile : public Component {
 public:
  Ref<Sprite> sprite;
  int columns = 1, rows = 1;
  void OnCreate() override;
};

// The picture behind a level, on a canvas or in the world: that of the last index which the level has
// reached.
class BackgroundChanger : public Component {
 public:
  std::vector<int> levelIndexes;
  std::vector<Ref<Sprite>> sprites;
  void OnStart() override;
};

// A picture from the web.
class Photo : public Component {
 public:
  std::string url;
  Event<> onPhotoLoaded;
  void Load();
  void OnStart() override { Load(); }
  void OnEnable() override {
    if (isLoading_) Load();  // it was switched off meanwhile
  }

 private:
  bool isLoading_ = false;
};

}  // namespace puzzle
