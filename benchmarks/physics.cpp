// Steps of 500 bodies: components on objects, beside the bare library with the same scene.
#include "engine/physics/physics.h"

#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include <filesystem>

#include "engine/app.h"

namespace {

using namespace engine;

constexpr int kBodies = 500, kWarmUp = 200;

// Either a heap that lies on the floor, or balls that fly about between walls and through each other.
struct Plan {
  bool isHeap;
  Vec2 gravity = isHeap ? Vec2{0, -9.81f} : Vec2();
  float radius = isHeap ? 0.25f : 0.11f, bounce = isHeap ? 0.1f : 1, friction = isHeap ? 0.4f : 0;

  std::vector<Vec2> Walls() const { return {{-5, -9}, {5, -9}, {5, 9}, {-5, 9}}; }
  Vec2 Place(int i) const {
    return {float(i % 18) * 0.52f - 4.5f + float(i / 18 % 2) * 0.1f, float(i / 18) * 0.6f - 8};
  }
  Vec2 Velocity(int i) const { return isHeap ? Vec2() : Vec2{8, 0}.Rotated(float(i) * 37); }
  bool IsBox(int i) const { return isHeap && i % 2; }
};

void Stage500(benchmark::State& state, Plan plan) {
  AppOptions options;
  options.dataFolder = std::filesystem::temp_directory_path() / "kivora-bench";
  options.seed = 1;
  options.hasWindow = false;
  App app(options);
  App::Scope scope(app);
  Space().settings.gravity = plan.gravity;
  Space().settings.bounceThreshold = plan.isHeap ? 1 : 0;
  Space().SetLayersMeet(1, 1, plan.isHeap);
  Material2D material{plan.friction, plan.bounce, 1};
  Ref<EdgeCollider> walls = Object::Create("Walls")->Add<EdgeCollider>();
  walls->points = plan.Walls();
  walls->isClosed = true;
  walls->material = material;
  for (int i = 0; i < kBodies; ++i) {
    Ref<Object> object = Object::Create("Body");
    object->SetPosition(plan.Place(i));
    object->layer = 1;
    if (plan.IsBox(i)) {
      Ref<BoxCollider> box = object->Add<BoxCollider>();
      box->size = {plan.radius * 2, plan.radius * 2};
      box->material = material;
    } else {
      Ref<CircleCollider> circle = object->Add<CircleCollider>();
      circle->radius = plan.radius;
      circle->material = material;
    }
    Ref<Body> body = object->Add<Body>();
    body->sleeps = false;
    body->SetVelocity(plan.Velocity(i));
  }
  for (int i = 0; i < kWarmUp; ++i) Space().Step();
  for (auto _ : state) Space().Step();
}

void Bare500(benchmark::State& state, Plan plan) {
  b2World world({plan.gravity.x, plan.gravity.y});
  b2FixtureDef fixture;
  fixture.friction = plan.friction;
  fixture.restitution = plan.bounce;
  fixture.restitutionThreshold = plan.isHeap ? 1 : 0;
  fixture.density = 1;
  b2BodyDef definition;
  b2Body* ground = world.CreateBody(&definition);
  std::vector<Vec2> walls = plan.Walls();
  for (size_t i = 0; i < walls.size(); ++i) {
    Vec2 from = walls[i], to = walls[(i + 1) % walls.size()];
    b2EdgeShape edge;
    edge.SetTwoSided({from.x, from.y}, {to.x, to.y});
    fixture.shape = &edge;
    ground->CreateFixture(&fixture);
  }
  if (!plan.isHeap) fixture.filter.groupIndex = -1;
  definition.type = b2_dynamicBody;
  definition.allowSleep = false;
  definition.angularDamping = 0.05f;
  b2PolygonShape box;
  box.SetAsBox(plan.radius, plan.radius);
  b2CircleShape circle;
  circle.m_radius = plan.radius;
  for (int i = 0; i < kBodies; ++i) {
    Vec2 place = plan.Place(i), velocity = plan.Velocity(i);
    definition.position = {place.x, place.y};
    definition.linearVelocity = {velocity.x, velocity.y};
    fixture.shape = plan.IsBox(i) ? static_cast<b2Shape*>(&box) : &circle;
    world.CreateBody(&definition)->CreateFixture(&fixture);
  }
  const auto step = [&] { world.Step(Clock::kPhysicsStep, 8, 3); };
  for (int i = 0; i < kWarmUp; ++i) step();
  for (auto _ : state) step();
}

BENCHMARK_CAPTURE(Stage500, heap, Plan{true})->Name("500 bodies in a heap/stage")->Iterations(1000);
BENCHMARK_CAPTURE(Bare500, heap, Plan{true})->Name("500 bodies in a heap/bare")->Iterations(1000);
BENCHMARK_CAPTURE(Stage500, flight, Plan{false})->Name("500 balls in flight/stage")->Iterations(1000);
BENCHMARK_CAPTURE(Bare500, flight, Plan{false})->Name("500 balls in flight/bare")->Iterations(1000);

}  // namespace
