// Who hears of touches, when, and how often.
#include "engine/tests/physics_room.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using Kind = Body::Kind;

std::vector<std::string> heard;

std::string NameOf(const Ref<Object>& object) { return object ? object->Name() : "gone"; }

class Ear : public Component {
 public:
  std::function<void(const Contact&)> onBegin;
  Contact last;

  void OnContactBegin(const Contact& contact) override { Hear("hits", contact); }
  void OnContactEnd(const Contact& contact) override { Say("leaves", contact); }
  void OnTriggerEnter(const Contact& contact) override { Hear("enters", contact); }
  void OnTriggerExit(const Contact& contact) override { Say("exits", contact); }

 private:
  void Hear(const char* what, const Contact& contact) {
    Say(what, contact);
    last = contact;
    if (onBegin) onBegin(contact);
  }
  void Say(const char* what, const Contact& contact) {
    heard.push_back(object->Name() + " " + what + " " + NameOf(contact.otherObject));
  }
};

class RulesOfContacts : public PhysicsRoom {
 protected:
  void SetUp() override {
    heard.clear();
    Space().settings.gravity = {0, 0};
  }
  static std::vector<std::string> Heard() { return std::exchange(heard, {}); }
};

TEST_F(RulesOfContacts, ASolidTouchIsToldWithWhatHappened) {
  Ref<Object> bounds = Put("Bounds", {});
  Ref<BoxCollider> wall = Put<BoxCollider>("Wall", {3, 0}, bounds);
  Ref<Ear> ear = bounds->Add<Ear>();  // the parent hears it too
  Ref<Object> ball = Put("Ball", {});
  Ref<CircleCollider> skin = Put<CircleCollider>("Skin", {}, ball);
  skin->material.bounce = 1;
  Ref<Body> body = ball->Add<Body>();
  Ref<Ear> ballEar = ball->Add<Ear>();
  body->SetVelocity({10, 0});
  Vec2 after;
  ballEar->onBegin = [&](const Contact&) { after = body->Velocity(); };
  Steps(20);
  EXPECT_THAT(Heard(),
              ElementsAre("Bounds hits Skin", "Ball hits Wall", "Bounds leaves Skin", "Ball leaves Wall"));
  EXPECT_EQ(ear->last.otherBody, ball) << "the body stands above the collider";
  EXPECT_EQ(ballEar->last.otherBody, wall->object) << "a collider without a body stands for itself";
  EXPECT_NEAR(Distance(ballEar->last.point, {2.5f, 0}), 0, 0.05f);
  EXPECT_NEAR(ballEar->last.normal.x, -1, 1e-4f);
  EXPECT_NEAR(ear->last.normal.x, 1, 1e-4f);
  EXPECT_NEAR(ballEar->last.relativeVelocity.x, -10, 1e-3f);
  EXPECT_NEAR(after.x, -10, 0.1f) << "it has bounced by the time it is told";
}

// Every pair in which one is a trigger and one has a body, whatever its kind.
TEST_F(RulesOfContacts, TriggersNoticeEveryKindOfBody) {
  struct Case {
    const char* what;
    bool bothTriggers;
    std::optional<Kind> mover, zone;  // none: no body
    bool isNoticed = true;
  };
  for (Case c : {Case{"dynamic", false, Kind::kDynamic, {}}, Case{"kinematic", false, Kind::kKinematic, {}},
                 Case{"two triggers", true, Kind::kKinematic, Kind::kKinematic},
                 Case{"only the zone has a body", false, {}, Kind::kStatic},
                 Case{"no body at all", false, {}, {}, false}}) {
    SCOPED_TRACE(c.what);
    Ref<CircleCollider> mover = Put<CircleCollider>("Mover", {0, 5});
    Ref<BoxCollider> zone = Put<BoxCollider>("Zone", {0, 0});
    zone->isTrigger = true;
    mover->isTrigger = c.bothTriggers;
    if (c.mover) mover->Add<Body>()->kind = *c.mover;
    if (c.zone) zone->Add<Body>()->kind = *c.zone;
    zone->Add<Ear>();
    for (float y = 5; y > -5; y -= 0.25f) {
      mover->object->SetPosition({0, y});
      Steps(1);
    }
    if (c.isNoticed) EXPECT_THAT(Heard(), ElementsAre("Zone enters Mover", "Zone exits Mover"));
    else EXPECT_THAT(Heard(), IsEmpty());
    mover->object->DestroyNow();
    zone->object->DestroyNow();
  }
}

TEST_F(RulesOfContacts, WhatIsTakenAwayLeaves) {
  Ref<BoxCollider> zone = Put<BoxCollider>("Zone", {});
  zone->isTrigger = true;
  zone->Add<Ear>();
  Ref<Body> ball;
  struct Case {
    const char* what;
    std::function<void()> take;
    std::string last;
  };
  std::vector<Case> cases{
      {"collider off", [&] { ball->Get<Collider>()->SetEnabled(false); }, "Zone exits Ball"},
      {"object off", [&] { ball->object->SetActive(false); }, "Zone exits Ball"},
      {"simulation off", [&] { ball->isSimulated = false; }, "Zone exits Ball"},
      {"no size", [&] { ball->object->SetLocalScale(0); }, "Zone exits Ball"},
      {"another layer", [&] { ball->object->layer = 3; }, "Zone exits Ball"},
      {"destroyed", [&] { ball->object->DestroyNow(); }, "Zone exits gone"},
  };
  Space().SetLayersMeet(0, 3, false);
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    ball = PutBody<CircleCollider>("Ball", {});
    Steps(2);
    EXPECT_THAT(Heard(), ElementsAre("Zone enters Ball"));
    c.take();
    Steps(2);
    EXPECT_THAT(Heard(), ElementsAre(c.last));
    if (ball) ball->object->DestroyNow();
  }
}

TEST_F(RulesOfContacts, WhatIsSwitchedOffAndOnTouchesAnew) {
  Ref<BoxCollider> zone = Put<BoxCollider>("Zone", {});
  for (bool isTrigger : {false, true}) {
    zone->isTrigger = isTrigger;
    Ref<Body> ball = PutBody<CircleCollider>("Ball", {0, 0.9f});
    ball->Add<Ear>();
    Steps(1);
    for (bool isOn : {false, true}) ball->object->SetActive(isOn);
    Steps(1);
    if (isTrigger)
      EXPECT_THAT(Heard(), ElementsAre("Ball enters Zone", "Ball exits Zone", "Ball enters Zone"));
    else EXPECT_THAT(Heard(), ElementsAre("Ball hits Zone", "Ball leaves Zone", "Ball hits Zone"));
    ball->object->DestroyNow();
  }
}

// A ball's collider stands on a child; whoever heard of its touch above hears of the end, too.
TEST_F(RulesOfContacts, ABodyHearsThatItsColliderIsGone) {
  Put<BoxCollider>("Zone", {})->isTrigger = true;
  Ref<Body> ball = Put("Ball", {})->Add<Body>();
  ball->Add<Ear>();
  Ref<CircleCollider> skin = Put<CircleCollider>("Skin", {}, ball->object);
  Steps(1);
  skin->object->DestroyNow();
  Steps(1);
  EXPECT_THAT(Heard(), ElementsAre("Ball enters Zone", "Ball exits Zone"));
}

TEST_F(RulesOfContacts, AColliderOfManyPiecesIsTouchedOnce) {
  // An arc like a U, and a ball that rolls all through it.
  Ref<PolygonCollider> arc = Put<PolygonCollider>("Arc", {});
  for (int i = 0; i <= 12; ++i) arc->points.push_back(Vec2{0, -3}.Rotated(-75 + float(i) * 12.5f));
  for (int i = 12; i >= 0; --i) arc->points.push_back(Vec2{0, -3.5f}.Rotated(-75 + float(i) * 12.5f));
  Space().settings.gravity = {0, -10};
  Ref<Body> ball = PutBody<CircleCollider>("Ball", {-1.5f, -1.7f});
  ball->Add<Ear>();
  ball->sleeps = false;
  for (bool isTrigger : {false, true}) {
    SCOPED_TRACE(isTrigger);
    float most = -9;
    for (int i = 0; i < 150; ++i) {
      Steps(1);
      most = std::max(most, PlaceOf(ball).x);
      if (isTrigger) ball->object->SetPosition(Vec2{0, -2.6f}.Rotated(-60 + float(i) * 0.8f));
    }
    EXPECT_GT(most, 1) << "it came to the other side";
    if (isTrigger) EXPECT_THAT(Heard(), ElementsAre("Ball leaves Arc", "Ball enters Arc"));
    else EXPECT_THAT(Heard(), ElementsAre("Ball hits Arc"));
    arc->isTrigger = true;
    ball->gravityScale = 0;
  }
}

TEST_F(RulesOfContacts, TheMoreImportantTouchComesFirst) {
  Put<BoxCollider>("Wood", {0, 2});
  Put<BoxCollider>("Knife", {0, 2})->priority = 1;
  Ref<Body> thrown = PutBody<BoxCollider>("Thrown", {0, 0});
  thrown->Get<Collider>()->priority = 1;
  thrown->Add<Ear>();
  thrown->SetVelocity({0, 50});
  Steps(3);
  EXPECT_THAT(Heard(), ElementsAre("Thrown hits Knife", "Thrown hits Wood"));
}

TEST_F(RulesOfContacts, CallbacksMayDoAnything) {
  Ref<Body> a = PutBody<CircleCollider>("A", {-2, 0}), b = PutBody<CircleCollider>("B", {2, 0});
  a->SetVelocity({10, 0});
  Ref<Object> holder = Put("Holder", {0, 9});
  a->Add<Ear>()->onBegin = [&](const Contact& contact) {
    contact.otherObject->DestroyNow();
    a->kind = Kind::kKinematic;
    a->SetVelocity({});
    a->object->SetParent(holder);
    PutBody<BoxCollider>("New", {0, 9})->Add<Ear>();
    throw std::runtime_error("a broken callback");
  };
  b->Add<Ear>();
  Steps(60);
  EXPECT_FALSE(b);
  EXPECT_THAT(Heard(), ElementsAre("A hits B", "A leaves gone"));
  EXPECT_EQ(heart.lines.size(), 1u);
  EXPECT_THAT(heart.lines[0], ::testing::HasSubstr("a broken callback"));
}

TEST_F(RulesOfContacts, WhoTakesItselfOffHidesATouchFromNoOther) {
  Put<BoxCollider>("Wall", {0, 2});
  Ref<Body> ball = PutBody<CircleCollider>("Ball", {0, 0});
  Ref<Ear> first = ball->Add<Ear>(), next = ball->Add<Ear>(), late;
  first->onBegin = [&](const Contact&) {
    late = ball->Add<Ear>();
    first->DestroyNow();
  };
  ball->SetVelocity({0, 50});
  Steps(3);
  EXPECT_TRUE(next->last.own);
  EXPECT_FALSE(late->last.own) << "it wasn't there yet";
}

TEST_F(RulesOfContacts, PairsAndLayersThatDoNotMeetPassThroughEachOther) {
  Ref<Body> a = PutBody<CircleCollider>("A", {-2, 0}), b = PutBody<CircleCollider>("B", {2, 0});
  a->Add<Ear>();
  auto pass = [&] {
    a->object->SetPosition({-2, 0});
    b->object->SetPosition({2, 0});
    a->SetVelocity({10, 0});
    b->SetVelocity({});
    Steps(48);
    return PlaceOf(a).x > 5;
  };
  EXPECT_FALSE(pass());
  EXPECT_THAT(Heard(), ElementsAre("A hits B"));
  Space().IgnorePair(a->Get<Collider>(), b->Get<Collider>());
  EXPECT_TRUE(pass());
  Space().IgnorePair(a->Get<Collider>(), b->Get<Collider>(), false);
  EXPECT_FALSE(pass());
  a->object->layer = 4;
  b->object->layer = 5;
  Space().SetLayersMeet(5, 4, false);
  Heard();
  EXPECT_TRUE(pass());
  EXPECT_THAT(Heard(), ElementsAre("A leaves B")) << "they touched until now";
}

}  // namespace
}  // namespace engine
