// Scenes that load in the background, and what outlives the program.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/store/preferences.h"

namespace {

using namespace engine;
using testing::ElementsAre;

TEST(Scenes, ScenesLoadInTheBackgroundAndWaitToBeShown) {
  Play play("widgets");
  Ref<SceneLoad> load = Stage().LoadAsync("Other");
  load->allowActivation = false;
  std::vector<std::string> loaded;
  Stage().onLoaded.Add([&](const std::string& name) { loaded.push_back(name); });
  play.Frames(5);
  EXPECT_FALSE(load->isDone);
  EXPECT_FLOAT_EQ(load->progress, 0.9f);
  EXPECT_EQ(Stage().Active()->Name(), "Sheet");
  load->allowActivation = true;
  play.Frames(1);
  EXPECT_TRUE(load->isDone);
  EXPECT_THAT(loaded, ElementsAre("Other"));
  play.ExpectError("no such scene");
  EXPECT_FALSE(Stage().Load("Cellar"));
  play.Frames(2);
  EXPECT_EQ(Stage().Active()->Name(), "Other") << "the present one stays";
}

TEST(Scenes, WhatLastCallbacksMakeGoesWithTheScene) {
  struct Parting : Component {
    std::vector<Ref<Object>>* made = nullptr;
    void OnDestroy() override {
      made->push_back(Object::Create("Late"));
      made->back()->Add<Parting>()->made = made;  // it would go on like that for ever
    }
  };
  Play play("widgets");
  std::vector<Ref<Object>> made;
  Object::Create("Parting")->Add<Parting>()->made = &made;
  Stage().Load("Other");
  play.Frames(2);
  EXPECT_FALSE(made.empty());
  for (const Ref<Object>& late : made) EXPECT_FALSE(late);
}

TEST(Scenes, OfAClosedPackageIsNeverShown) {
  Play play("widgets");
  Ref<Package> left = play.app().OpenPackage("widgets");
  Stage().SetHome(left);
  Ref<SceneLoad> load = Stage().LoadAsync("Other");
  load->allowActivation = false;
  play.Frames(3);
  left->Close();
  play.Frames(1);
  load->allowActivation = true;
  play.Frames(3);
  EXPECT_FALSE(load->isDone);
  EXPECT_EQ(Stage().Active()->Name(), "Sheet");
}

TEST(Scenes, WhatIsStoredOutlivesAKill) {
  Play play("widgets");
  Stored().SetInt("score", 7);
  play.Frames(1);
  Stored().Save();
  play.Kill();
  play.Restart();
  EXPECT_EQ(Stored().GetInt("score"), 7);
}

}  // namespace
