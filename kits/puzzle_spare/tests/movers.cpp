// What moves along, and what makes more of it.
#include "kits/puzzle_spare/movers.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace puzzle {
namespace {

TEST(Movers, GoOnAfterTheyWereSwitchedOff) {
  Play play("puzzle");
  Ref<Object> maker = Object::Create("Maker"), brief = Object::Create("Brief");
  Ref<InstantiateObject> copies = maker->Add<InstantiateObject>();
  copies->gameObj = Object::Create("Thing"), copies->numRepeat = 3;
  brief->Add<DestroyAfterTime>()->time = 2;
  play.Run(1.5s);
  EXPECT_EQ(maker->ChildCount(), 2);
  for (const Ref<Object>& one : {maker, brief}) one->SetActive(false);
  play.Run(2s);
  EXPECT_EQ(maker->ChildCount(), 2);
  EXPECT_FALSE(brief) << "its time was over";
  maker->SetActive(true);
  play.Run(5s);
  EXPECT_EQ(maker->ChildCount(), 3);
}

TEST(Movers, OutliveWhatTheyAimAt) {  // no error is logged
  Play play("puzzle");
  Ref<Object> aim = Object::Create("Aim"), shot = Object::Create("Shot"), moon = Object::Create("Moon");
  aim->SetPosition({3, 0, 0});
  shot->Add<PathedProjectile>()->destination = aim;
  moon->Add<MoveOnCircle>()->center = aim;
  play.Run(1s);
  aim->Destroy();
  play.Run(1s);
  EXPECT_NEAR(shot->Position().x, 2, 0.05f);
  play.Run(1.1s);
  EXPECT_FALSE(shot) << "it came to where the aim had been";
}

}  // namespace
}  // namespace puzzle
