#include "hub/catalogue/display.h"

#include "engine/motion/tween.h"
#include "hub/spare/scene_parts.h"
#include "hub/tests/trial.h"

namespace kivora {
namespace {

TEST(Display, TallScreensShowAsMuchFromSideToSide) {
  struct {
    const char* what;
    Vec2 screen;
    bool asksToBeLeftAlone;
    float halfHeight, match;
  } cases[] = {{"9:16", {540, 960}, false, 10, 0.5f},
               {"9:18", {540, 1080}, false, 11.25f, 0.5f * 8 / 9},
               {"9:18, left alone", {540, 1080}, true, 10, 0.5f}};
  for (const auto& [what, screen, asksToBeLeftAlone, halfHeight, match] : cases) {
    SCOPED_TRACE(what);
    Trial trial({.screenSize = screen});
    Ref<Camera> camera = Object::Create("View")->Add<Camera>();
    camera->halfHeight = 10;
    Ref<Canvas> canvas = Object::Create("Sheet")->Add<Canvas>();
    canvas->match = 0.5f;
    if (asksToBeLeftAlone) canvas->Add<ScreenScalerIgnore>();
    Ref<KivoraScaler> scaler = Object::Create("Scaler")->Add<KivoraScaler>();
    scaler->ScaleAll();
    Ref<Camera> copy = camera->object->Copy()->Get<Camera>();
    scaler->ScaleAll();  // as after each change of scenes
    EXPECT_FLOAT_EQ(camera->halfHeight, halfHeight);
    EXPECT_FLOAT_EQ(copy->halfHeight, halfHeight);
    EXPECT_FLOAT_EQ(canvas->match, match);
  }
}

TEST(Display, GravityIsPutBackByTheOneThatChangedIt) {
  Trial trial;
  const Vec2 usual = Space().settings.gravity;
  auto pull = [](float down) {
    Ref<Object> object = Object::Create("Pull");
    object->SetActive(false);
    object->Add<GravitySet>()->gravity = {0, down};
    object->SetActive(true);
    return object;
  };
  Ref<Object> first = pull(-2), second = pull(-5);
  trial.Frames(1);
  EXPECT_FALSE(second);
  EXPECT_EQ(Space().settings.gravity, (Vec2{0, -2}));
  first->Destroy();
  trial.Frames(1);
  EXPECT_EQ(Space().settings.gravity, usual);
  pull(-5);
  EXPECT_EQ(Space().settings.gravity, (Vec2{0, -5}));
}

}  // namespace
}  // namespace kivora

namespace line {

// Stands for the game's classes.
struct Level : engine::Component {
  static inline engine::PerApp<int> solved{3};
};
REGISTER(Level, solved);

}  // namespace line

namespace kivora {
namespace {

TEST(Display, TheLinesGameForgetsItsLastVisit) {
  Trial trial;
  line::Level::solved = 4;
  Ref<LineResetter> resetter = Object::Create("Resetter")->Add<LineResetter>();
  const TweenRef move = Tween::Pause(resetter, 1);
  resetter->Reset();
  EXPECT_TRUE(move->IsRunning());
  line::Level::solved = 9;
  resetter->Reset();
  EXPECT_EQ(*line::Level::solved, 4);
  EXPECT_FALSE(move->IsRunning());
}

}  // namespace
}  // namespace kivora
