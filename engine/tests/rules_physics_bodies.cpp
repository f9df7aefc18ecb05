// How bodies move, and how they and their objects follow each other.
#include "engine/tests/physics_room.h"

namespace engine {
namespace {

using Kind = Body::Kind;

class RulesOfBodies : public PhysicsRoom {};

TEST_F(RulesOfBodies, PushesGiveTheSpeedsThatGamesReckonWith) {
  Space().settings.gravity = {0, 0};
  Ref<Body> body = PutBody<CircleCollider>("Ball", {});
  body->mass = 0.5f;
  body->AddForce({400, 0});
  EXPECT_EQ(body->Velocity(), Vec2()) << "a force works through the next step";
  Steps(1);
  EXPECT_NEAR(body->Velocity().x, 400 * 0.02f / 0.5f, 1e-4f);
  Steps(1);
  EXPECT_NEAR(body->Velocity().x, 16, 1e-4f) << "and only through that one";

  body->mass = 2;
  body->AddImpulse({0, 3});
  EXPECT_NEAR(body->Velocity().y, 1.5f, 1e-5f) << "the mass that was just set counts";
  body->SetAngularVelocity(90);
  Steps(60);
  EXPECT_NEAR(body->object->LocalAngle(), 90, 3);
  EXPECT_NEAR(body->object->Position().x, 16 * (1 + 2 / 60.0f), 0.05f);

  Ref<Body> bare = Put("Face", {0, 9})->Add<Body>(), speck = PutBody<CircleCollider>("Speck", {0, 9});
  speck->Get<CircleCollider>()->radius = 0.0025f;
  speck->Get<CircleCollider>()->offset = {3, 0};
  for (const Ref<Body>& light : {bare, speck}) {  // with no shape that weighs anything it can still be spun
    light->AddAngularImpulse(1);
    EXPECT_GT(light->AngularVelocity(), 90);
  }
}

TEST_F(RulesOfBodies, TheKindMayChangeAtAnyTime) {
  Ref<Body> body = PutBody<BoxCollider>("Box", {0, 5}, Kind::kKinematic);
  Steps(10);
  EXPECT_EQ(PlaceOf(body), Vec2(0, 5)) << "kinematic ones do not fall";
  body->kind = Kind::kDynamic;
  body->AddForce({0, 100});  // at once after the change
  Steps(1);
  EXPECT_GT(body->Velocity().y, 1);
  Steps(100);
  EXPECT_LT(PlaceOf(body).y, 0);
  body->isSimulated = false;
  Vec2 place = PlaceOf(body);
  Steps(10);
  EXPECT_EQ(PlaceOf(body), place);
}

TEST_F(RulesOfBodies, ObjectsMovedByTheGameCarryTheirBodyAlong) {
  Ref<Body> floor = PutBody<BoxCollider>("Floor", {0, 0}, Kind::kStatic);
  Ref<Body> ball = PutBody<CircleCollider>("Ball", {0, 1.02f});
  Steps(200);
  EXPECT_FALSE(ball->IsAwake());
  floor->object->SetPosition({0, -3});
  Steps(100);
  EXPECT_NEAR(PlaceOf(ball).y, -2, 0.05f) << "a sleeper falls when its ground goes";
  ball->object->SetPosition({0, 4, 7});
  ball->SetVelocity({});
  Steps(5);
  EXPECT_NEAR(PlaceOf(ball).y, 4 - 0.5f * 9.81f * 0.01f, 0.03f);
  EXPECT_EQ(ball->object->Position().z, 7);
}

// Knives in a turning target: the target is turned by a tween, not by its body.
TEST_F(RulesOfBodies, AKinematicBodyFollowsItsParent) {
  Ref<Object> target = Put("Target", {1, 1});
  Ref<Body> knife = PutBody<BoxCollider>("Knife", {1, 3}, Kind::kKinematic);
  knife->object->SetParent(target);
  Steps(1);
  target->SetLocalAngle(90);
  Steps(1);
  EXPECT_NEAR(Distance(PlaceOf(knife), {-1, 1}), 0, 1e-4f);
  EXPECT_TRUE(Space().At({-1, 1})) << "its collider too";
  EXPECT_FALSE(Space().At({1, 3}));
}

TEST_F(RulesOfBodies, AFallingBodyKeepsItsPlaceBelowAnyParent) {
  struct Case {
    const char* what;
    Vec3 scale;
    float angle;
  };
  for (Case c :
       {Case{"turned", {2, 2, 1}, 30}, Case{"mirrored", {-1, 1, 1}, 0}, Case{"both", {0.5f, -0.5f, 1}, 70}}) {
    SCOPED_TRACE(c.what);
    Ref<Object> parent = Put("Parent", {3, 4});
    parent->SetLocalScale(c.scale);
    parent->SetLocalAngle(c.angle);
    Ref<Body> body = Put<BoxCollider>("Box", {0, 0}, parent)->Add<Body>();
    body->SetVelocity({1, 0});
    body->SetAngularVelocity(45);
    Vec3 tip = body->object->ToWorld({1, 0});
    Steps(60);
    EXPECT_NEAR(PlaceOf(body).x, 1, 1e-2f);
    EXPECT_NEAR(PlaceOf(body).y, -0.5f * 9.81f, 0.15f);
    Vec2 before = tip.xy(), now = (body->object->ToWorld({1, 0}) - body->object->Position()).xy();
    EXPECT_NEAR(AngleBetween(before.AngleDegrees(), now.AngleDegrees()), 45, 1.5f) << "counter-clockwise";
    parent->DestroyNow();
  }
}

TEST_F(RulesOfBodies, CollidersFollowTheScaleOfTheirObject) {
  struct Case {
    Vec3 scale;
    bool isNear, isFar;  // covers (0.2, 0) and (1.2, 0)
  };
  Ref<BoxCollider> box = Put<BoxCollider>("Box", {});
  box->offset = {0.5f, 0};
  for (Case c : {Case{{1, 1, 1}, true, false}, Case{{2, 1, 1}, true, true}, Case{{-2, 1, 1}, false, false},
                 Case{{0, 0, 0}, false, false}, Case{{1, 1, 1}, true, false}}) {
    SCOPED_TRACE(c.scale.x);
    box->object->SetLocalScale(c.scale);
    EXPECT_EQ(bool(Space().At({0.2f, 0})), c.isNear);
    EXPECT_EQ(bool(Space().At({1.2f, 0})), c.isFar);
    EXPECT_EQ(box->WorldBounds().Size(), Vec2(std::abs(c.scale.x), c.scale.y));
    Steps(1);
  }
}

TEST_F(RulesOfBodies, ABodyMayComeAndGoAtRunTime) {
  Ref<Object> whole = Put("Whole", {0, 5});
  Ref<BoxCollider> piece = Put<BoxCollider>("Piece", {2, 5}, whole);
  Ref<Body> body = whole->Add<Body>();
  Steps(1);
  EXPECT_EQ(piece->GetBody(), body);
  body->DestroyNow();
  Vec3 place = piece->object->Position();
  Steps(10);
  EXPECT_EQ(piece->object->Position(), place) << "a collider without a body stands";
  EXPECT_FALSE(piece->GetBody());
  piece->object->SetParent(nullptr);
  Ref<Body> own = piece->Add<Body>();
  own->AddImpulse({own->mass, 0});
  Steps(10);
  EXPECT_LT(piece->object->Position().y, place.y);
  EXPECT_NEAR(whole->Position().y, 5 - 9.81f / 3600, 1e-6f);
}

TEST_F(RulesOfBodies, MoveToArrivesAndPushes) {
  Ref<Body> ring = PutBody<CircleCollider>("Ring", {0, 0}, Kind::kKinematic);
  Ref<Body> ball = PutBody<CircleCollider>("Ball", {1.05f, 0});
  ball->gravityScale = 0;
  ring->MoveTo({0.3f, 0});
  ring->TurnTo(20);
  Steps(1);
  EXPECT_EQ(PlaceOf(ring), Vec2(0.3f, 0));
  EXPECT_NEAR(ring->object->Angle(), 20, 1e-3f);
  EXPECT_EQ(ring->Velocity(), Vec2());
  Steps(10);
  EXPECT_EQ(PlaceOf(ring), Vec2(0.3f, 0)) << "it stays there";
  ring->MoveTo({0.6f, 0});
  Steps(2);
  EXPECT_GT(ball->Velocity().x, 1);
  ring->MoveTo({50, 60});
  Steps(1);
  EXPECT_EQ(PlaceOf(ring), Vec2(50, 60)) << "however far";
}

TEST_F(RulesOfBodies, BodiesThatMustNotSleepStayAwake) {
  PutLine("Floor", {-5, 0}, {5, 0});
  Ref<Body> sleeper = PutBody<BoxCollider>("A", {-2, 0.52f}), watcher = PutBody<BoxCollider>("B", {2, 0.52f});
  watcher->sleeps = false;
  Steps(200);
  EXPECT_FALSE(sleeper->IsAwake());
  EXPECT_TRUE(watcher->IsAwake());
  Space().settings.gravity = {0, 5};
  Steps(60);
  EXPECT_GT(PlaceOf(sleeper).y, 1) << "new gravity wakes";
}

// A closed room of two-sided lines, and balls too fast for a step: in 20 seconds none gets out, and with full
// bounce and no friction none loses speed, however flat it hits.
TEST_F(RulesOfBodies, FastBallsStayInTheirRoomAndKeepTheirSpeed) {
  Space().settings.gravity = {0, 0};
  Space().settings.bounceThreshold = 0;
  Space().SetLayersMeet(5, 5, false);
  for (bool isClockwise : {false, true}) {
    Ref<EdgeCollider> room = Put<EdgeCollider>("Room", {});
    room->points = {{-3, -5}, {3, -5}, {3, 5}, {-3, 5}};
    if (isClockwise) std::reverse(room->points.begin(), room->points.end());
    room->isClosed = true;
    room->material = {.friction = 0, .bounce = 1};
    std::vector<Ref<Body>> balls;
    for (int i = 0; i < 12; ++i) {
      Ref<CircleCollider> circle = Put<CircleCollider>("Ball", {0, 0});
      circle->radius = 0.11f;
      circle->material = {.friction = 0, .bounce = 1};
      circle->object->layer = 5;
      balls.push_back(circle->Add<Body>());
      balls.back()->SetVelocity(Vec2{40, 0}.Rotated(5 + float(i) * 31));
    }
    Steps(1000);
    for (const Ref<Body>& ball : balls) {
      EXPECT_TRUE(Rect::Around({}, {6, 10}).Contains(PlaceOf(ball)));
      EXPECT_NEAR(ball->Velocity().Length(), 40, 0.5f);
      ball->object->DestroyNow();
    }
    room->object->DestroyNow();
  }
}

TEST_F(RulesOfBodies, JointsHold) {
  struct Case {
    Joint::Kind kind;
    float lowest, highest;  // where the arm's centre comes to rest, from the nail
  };
  for (Case c : {Case{Joint::Kind::kHinge, -1.05f, -0.95f}, Case{Joint::Kind::kWeld, -0.02f, 0.02f},
                 Case{Joint::Kind::kBend, -0.3f, -0.005f}}) {
    SCOPED_TRACE(int(c.kind));
    Ref<Body> arm = PutBody<BoxCollider>("Arm", {1, 0});
    arm->angularDamping = arm->damping = 2;
    Ref<Joint> joint = arm->Add<Joint>();
    joint->kind = c.kind;
    joint->anchor = {-1, 0};
    Steps(1000);
    EXPECT_GT(PlaceOf(arm).y, c.lowest);
    EXPECT_LT(PlaceOf(arm).y, c.highest);
    joint->DestroyNow();
    Steps(60);
    EXPECT_LT(PlaceOf(arm).y, -2) << "it falls without";
    arm->object->DestroyNow();
  }
  Ref<Body> flap = PutBody<BoxCollider>("Flap", {1, 9});
  Ref<Joint> hinge = flap->Add<Joint>();
  hinge->anchor = {-1, 0};
  hinge->limitsAngle = true;
  for (float lowest : {-30.0f, -60.0f}) {
    hinge->lowerAngle = lowest;
    Steps(300);
    EXPECT_NEAR(flap->object->Angle(), lowest, 3) << "counted from how it stood at first";
  }
  Ref<Body> basket = PutBody<BoxCollider>("Basket", {0, 0}, Kind::kKinematic);
  Ref<Body> ring = PutBody<BoxCollider>("Ring", {0, -2});
  Ref<Joint> spring = ring->Add<Joint>();
  spring->kind = Joint::Kind::kSpring;
  spring->connected = basket;
  spring->length = 2;
  ring->damping = 2;
  Steps(300);
  EXPECT_NEAR(PlaceOf(ring).y, -2, 0.1f);
  ring->kind = Kind::kKinematic;
  Steps(5);
  EXPECT_NEAR(PlaceOf(ring).y, -2, 0.1f) << "between two that can't be pulled it does nothing";
  ring->kind = Kind::kDynamic;
  basket->object->DestroyNow();
  Steps(60);
  EXPECT_LT(PlaceOf(ring).y, -4) << "a joint to what is gone holds nothing";
}

TEST_F(RulesOfBodies, TheSameBeginningGivesTheSameRun) {
  auto play = [] {
    Heart heart;
    PutLine("Floor", {-4, 0}, {4, 0});
    PutLine("Wall", {4, 0}, {4, 20});
    std::vector<Ref<Body>> bodies;
    for (int i = 0; i < 60; ++i) {
      Vec2 place{float(i % 6) - 3 + float(i) * 0.01f, 1 + float(i / 6)};
      bodies.push_back(i % 2 ? PutBody<BoxCollider>("Box", place) : PutBody<CircleCollider>("Ball", place));
      if (i % 7 == 0) bodies[size_t(i) / 2]->object->Destroy();
      heart.Frames(3);
    }
    heart.Frames(200);
    std::vector<Vec2> places;
    for (const Ref<Body>& body : bodies) places.push_back(body ? PlaceOf(body) : Vec2());
    return places;
  };
  EXPECT_EQ(play(), play());
}

}  // namespace
}  // namespace engine
