// Parts that no scene uses yet.
#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/merge_defence/spare/scene_parts.h"

namespace cardefender {
namespace {

TEST(MergeDefenceSpare, LayersMeetAsToldUntilItEnds) {
  Play play("merge_defence", "Scene-Empty");
  const Physics::Settings before = Space().settings;
  const Ref<Object> home = Object::Create("Layers");
  home->Add<CollisionsSaver>()->_collisions = {0, 5};
  play.Frames(1);
  EXPECT_EQ(Space().settings.masks[0], 0u);
  EXPECT_EQ(Space().settings.masks[1], 5u);
  Stage().Load("Scene-Empty");
  play.Frames(2);
  EXPECT_EQ(Space().settings.masks[1], 5u) << "it outlives its scene";
  home->Destroy();
  play.Frames(1);
  EXPECT_EQ(Space().settings, before);
}

}  // namespace
}  // namespace cardefender
