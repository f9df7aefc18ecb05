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

TEST(Movers, KnowTheirWayOnANewCanvas) {
  Play play("puzzle");
  Ref<Object> sheet = Object::Create("Sheet");
  sheet->Add<Canvas>()->camera = Camera::Main();
  Ref<Object> from = Object::Create("From", sheet), to = Object::Create("To", sheet);
  Ref<Object> leaf = Object::Create("Leaf", sheet);
  from->SetAnchoredPosition({-300, 0});
  to->SetAnchoredPosition({300, 0});
  Ref<MoveOnLine> way = leaf->Add<MoveOnLine>();
  way->pointA = from, way->pointB = to, way->speed = 6, way->easetype = Ease::kLinear;
  play.Run(0.5s);
  EXPECT_NEAR(leaf->Position().x, 0, 0.2f);
  play.Run(2s);
  EXPECT_NEAR(leaf->Position().x, 0, 0.2f) << "there and back";
}

}  // namespace
}  // namespace puzzle
