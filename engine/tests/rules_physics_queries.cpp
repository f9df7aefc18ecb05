// What stands where: queries see the world as it is at the moment of the call.
#include "engine/physics/polygon.h"
#include "engine/tests/physics_room.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class RulesOfQueries : public PhysicsRoom {
 protected:
  static std::vector<std::string> Names(const std::vector<Ref<Collider>>& colliders) {
    std::vector<std::string> names;
    for (const Ref<Collider>& collider : colliders) names.push_back(collider->object->Name());
    return names;
  }
};

TEST_F(RulesOfQueries, SeeWhatWasMadeMovedAndHiddenInTheSameFrame) {
  Ref<CircleCollider> piece = Put<CircleCollider>("Piece", {1, 1});
  EXPECT_EQ(Space().At({1.4f, 1}), piece);
  piece->object->SetPosition({5, 5});
  EXPECT_FALSE(Space().At({1.4f, 1}));
  EXPECT_EQ(Space().At({5, 5}), piece);
  piece->radius = 2;
  EXPECT_THAT(Names(Space().InCircle({8, 5}, 1.01f)), ElementsAre("Piece"));
  EXPECT_THAT(Names(Space().InCircle({8, 5}, 0.99f)), IsEmpty());
  piece->object->layer = 7;
  EXPECT_FALSE(Space().At({5, 5}, ~(1u << 7)));
  piece->object->SetActive(false);
  EXPECT_FALSE(Space().At({5, 5}));
  EXPECT_TRUE(piece->Covers({5, 5})) << "its own shape can be asked at any time";
}

TEST_F(RulesOfQueries, GiveTheFrontOneFirst) {
  Put<BoxCollider>("First", {});
  Put<BoxCollider>("Second", {});
  Put<BoxCollider>("Far", {})->object->SetPosition({0, 0, 2});
  Put<BoxCollider>("Near", {})->object->SetPosition({0, 0, -2});
  Put<BoxCollider>("Elsewhere", {3, 0});
  EXPECT_THAT(Names(Space().AllAt({0.1f, 0})), ElementsAre("Near", "Second", "First", "Far"));
}

TEST_F(RulesOfQueries, ABoxHasNoHoles) {
  const Ref<Object> box = Put<BoxCollider>("Box", {})->object;
  Random dice(1);
  int missed = 0;
  for (int i = 0; i < 5000; ++i) {
    const Vec2 middle{dice.Float(-20, 20), dice.Float(-20, 20)};
    box->SetPosition(Vec3(middle));
    box->SetAngle(dice.Float(-2, 2));
    missed += !Space().At(middle);
  }
  EXPECT_EQ(missed, 0);
}

TEST_F(RulesOfQueries, RaysAndCastsMeetShapesAtTheRightDistance) {
  Put<BoxCollider>("Box", {4, 0});
  Put<CircleCollider>("Circle", {8, 0});
  PutLine("Line", {12, -3}, {12, 3})->radius = 0.25f;
  std::vector<RayHit> hits = Space().RayAll({0, 0}, {2, 0}, 100);
  ASSERT_EQ(hits.size(), 3u);
  EXPECT_NEAR(hits[0].distance, 3.5f, 1e-3f);
  EXPECT_NEAR(hits[1].distance, 7.5f, 1e-3f);
  EXPECT_NEAR(hits[2].distance, 11.75f, 1e-3f);
  EXPECT_NEAR(hits[1].normal.x, -1, 1e-4f);
  EXPECT_NEAR(hits[2].point.x, 11.75f, 1e-3f);
  EXPECT_FALSE(Space().Ray({0, 0}, {1, 0}, 3.4f));
  EXPECT_FALSE(Space().Ray({0, 0.6f}, {1, 0}, 6));
  EXPECT_NEAR(Space().CircleCast({0, 0.6f}, 0.5f, {1, 0}, 6).distance, 3.5f - std::sqrt(0.25f - 0.01f),
              1e-3f);
  EXPECT_NEAR(Space().BoxCast({4, -5}, {1, 3}, 90, {0, 1}, 100).distance, 4, 1e-3f)
      << "a box laid on its side";
  EXPECT_EQ(Space().Ray({4, 0}, {1, 0}, 0).distance, 0) << "no way at all still meets what is there";
  EXPECT_TRUE(Space().Ray({4, 0}, {1, 0}, 0));
  EXPECT_THAT(Names(Space().InBox({6, 0}, {0.1f, 3.2f}, 90)), ElementsAre("Box", "Circle"));
}

TEST_F(RulesOfQueries, WorldBoundsFollowTurnsAndScales) {
  Ref<PolygonCollider> shape = Put<PolygonCollider>("Shape", {1, 0});
  shape->points = {{0, 0}, {2, 0}, {0, 1}};
  shape->object->SetLocalScale({-1, 2, 1});
  EXPECT_EQ(shape->WorldBounds(), (Rect{-1, 0, 2, 2}));
  Ref<CircleCollider> circle = Put<CircleCollider>("Circle", {});
  circle->object->SetLocalAngle(33);
  circle->object->SetLocalScale(3);
  EXPECT_NEAR(circle->WorldBounds().width, 3, 1e-5f);
}

// The parts cover the same area as the whole, none is concave, and none is too large for a body.
TEST(ConvexParts, AddUpToTheWhole) {
  auto ring = [](int corners, float turn) {
    std::vector<Vec2> points;
    for (int i = 0; i < corners; ++i) points.push_back(Vec2{3, 0}.Rotated(turn * float(i) / float(corners)));
    for (int i = corners - 1; i >= 0; --i)
      points.push_back(Vec2{2, 0}.Rotated(turn * float(i) / float(corners)));
    return points;
  };
  std::vector<Vec2> star, circle;
  for (int i = 0; i < 10; ++i) star.push_back(Vec2{i % 2 ? 1.0f : 3.0f, 0}.Rotated(float(-i) * 36));
  for (int i = 0; i < 30; ++i) circle.push_back(Vec2{1, 0}.Rotated(float(i) * 12));
  struct Case {
    const char* what;
    std::vector<Vec2> outline;
    size_t mostParts;
  };
  std::vector<Case> cases{{"square with spare corners", {{0, 0}, {1, 0}, {2, 0}, {2, 0}, {2, 2}, {0, 2}}, 1},
                          {"L, clockwise", {{0, 0}, {0, 2}, {1, 2}, {1, 1}, {2, 1}, {2, 0}}, 2},
                          {"star", star, 7},
                          {"circle", circle, 6},
                          {"arc", ring(12, 200), 16},
                          {"line", {{0, 0}, {1, 0}, {3, 0}}, 0},
                          {"nothing", {}, 0}};
  auto area = [](const std::vector<Vec2>& points) {
    float sum = 0;
    for (size_t i = 0; i < points.size(); ++i) sum += Cross(points[i], points[(i + 1) % points.size()]) / 2;
    return sum;
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    float sum = 0;
    std::vector<std::vector<Vec2>> parts = ConvexParts(c.outline);
    for (const std::vector<Vec2>& part : parts) {
      sum += area(part);
      EXPECT_LE(part.size(), 8u);
      for (size_t i = 0; i < part.size(); ++i) {
        Vec2 a = part[i], b = part[(i + 1) % part.size()], d = part[(i + 2) % part.size()];
        EXPECT_GE(Cross(b - a, d - b), 0);
      }
    }
    EXPECT_NEAR(sum, std::abs(area(c.outline)), 1e-4f);
    EXPECT_LE(parts.size(), c.mostParts);
  }
}

}  // namespace
}  // namespace engine
