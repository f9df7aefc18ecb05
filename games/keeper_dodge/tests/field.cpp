// What happens on the field.
#include "games/keeper_dodge/tests/player.h"

namespace keeper {
namespace {

constexpr float kFrame = 1 / 60.0f;

TEST_F(Player, MovesTheKeeperWithAFinger) {
  StartQuietly();
  const Vec2 home = Place(), aim{home.x + 1.8f, home.y + 0.9f};
  play.PressAt(OnScreen(aim));
  for (Vec2 last = home; Distance(Place(), aim) > 0.01f;) {
    play.Frames(1);
    const Vec2 way = Place() - last;
    EXPECT_LE(way.x, 0.401f * 2) << "at most two steps";
    EXPECT_NEAR(Place().y - home.y, (Place().x - home.x) / 2, 0.01f) << "it comes straight";
    last = Place();
  }
  Touches().PointerPressed(OnScreen(home), 1);
  play.Run(0.2s);
  EXPECT_LT(Distance(Place(), aim), 0.01f) << "another finger doesn't take it away";
  play.Release();
  play.Run(0.2s);
  EXPECT_LT(Distance(Place(), home), 0.01f) << "it leads once the first is gone";
  Touches().PointerReleased(OnScreen(home), 1);
  play.PressAt(OnScreen(aim));
  play.MoveTo(OnScreen({-2, 0}), 0.05s);
  play.Release();
  const Vec2 left = Place();
  play.Run(0.2s);
  EXPECT_LT(Distance(Place(), left), 0.9f);
  const Vec2 rest = Place();
  play.Run(0.5s);
  EXPECT_EQ(Place(), rest) << "it stops dead";

  play.Press("Game/Pause");
  play.Frames(3);
  EXPECT_EQ(Place(), rest) << "a button is no place to go to";
}

TEST_F(Player, CannotLeaveTheFieldInAWideWindow) {
  play.Resize({1600, 900});
  StartQuietly();
  play.PressAt({100, 450});
  play.Run(1s);
  EXPECT_GT(Place().x, -2.7f);
}

TEST_F(Player, GetsAPointForEachThingThatTheRingTouches) {
  struct Case {
    ObstacleKind kind;
    int points;
  };
  StartQuietly();
  Ref<Object> core = CharacterHitManager::instance->object;
  core->SetActive(false);  // only the ring counts here
  for (const Case& one : {Case{ObstacleKind::kSquare, 1}, Case{ObstacleKind::kCircle, 1},
                          Case{ObstacleKind::kLongs, 1}, Case{ObstacleKind::kStick, 1}}) {
    const int before = Score();
    Ref<Obstacle> obstacle = Put(one.kind, Place() + Vec2{0, 1.6f});
    for (int i = 0; i < 60 && Score() == before; ++i) play.Frames(1);
    play.Run(0.3s);
    EXPECT_EQ(Score() - before, one.points) << int(one.kind);
    obstacle->GoHome();
  }
  // A cross gives one for each of its pieces, and loses those that were touched.
  const int before = Score();
  Ref<Obstacle> cross = Put(ObstacleKind::kRotator, Place() + Vec2{0, 1.8f});
  play.Frames(2);
  EXPECT_NE(cross->object->LocalAngle(), 0) << "it turns";
  play.RunUntil([&] { return Score() > before; }, 3s);
  const Ref<Object> touched =
      *std::find_if(cross->specialPieces.begin(), cross->specialPieces.end(),
                    [](auto& piece) { return piece->template Get<ObstacleHitManager>()->hitByKeeper; });
  EXPECT_FALSE(touched->IsInside(cross->object.Get()));
  EXPECT_TRUE(touched->Get<Body>());
  for (const Ref<Object>& piece : cross->specialPieces) piece->Get<ObstacleHitManager>()->CheckScorePoint();
  EXPECT_GE(Score() - before, 4);
  cross->GoHome();
  for (const Ref<Object>& piece : cross->specialPieces) {
    EXPECT_TRUE(piece->IsInside(cross->object.Get()));
    EXPECT_FALSE(piece->Get<Body>());
  }
}

TEST_F(Player, GetsAPointForWhatLeavesThroughTheSides) {
  StartQuietly();
  for (const float side : {-1.0f, 1.0f}) {
    const int before = Score();
    Ref<Obstacle> square = Put(ObstacleKind::kSquare, {side * 2, 1});
    square->Get<Body>()->SetVelocity({side * 8, 0});
    play.Run(0.6s);
    EXPECT_EQ(Score(), before + 1);
  }
  const int before = Score();
  Ref<Obstacle> hidden = Put(ObstacleKind::kSquare, {3.4f, 1});
  play.Frames(3);
  hidden->GoHome();
  play.Frames(3);
  EXPECT_EQ(Score(), before);
}

TEST_F(Player, CatchesArrowsWithTheRingAndIsHitThroughTheGap) {
  StartQuietly();
  Ref<Object> keeper = CharacterManager::instance->object;
  keeper->Get<CharacterRotatorControl>()->speedMultiplier = 0;
  struct Case {
    Vec2 from;
    int points;
    bool hits;
  };
  for (const Case& one : {Case{{0, -2}, 1, false}, Case{{0, 2}, 0, true}}) {
    keeper->SetAngle(0);  // the gap is above
    const int before = Score();
    if (one.hits) ObstacleSpawner::instance->Pool(ObstacleKind::kArrow)[0]->arrowTrail = nullptr;  // it may
    Ref<Obstacle> arrow = Put(ObstacleKind::kArrow, Place() + one.from);
    play.Run(1.2s);
    EXPECT_EQ(Score() - before, one.points);
    EXPECT_EQ(CharacterHitManager::instance->hasBeenHit, one.hits);
    EXPECT_EQ(ObstacleSpawner::instance->Pool(ObstacleKind::kArrow).size(), 5u) << "it can come again";
  }
}

TEST_F(Player, IsHitByWhateverASceneCallsAnObstacle) {
  StartQuietly();
  Ref<Object> spike = Object::Create("Spike");
  spike->Add<framework::Tag>()->value = "Obstacle";
  spike->Add<CircleCollider>()->radius = 0.2f;
  spike->SetPosition(Place());
  play.Frames(3);
  EXPECT_TRUE(CharacterHitManager::instance->hasBeenHit);
}

TEST_F(Player, GetsPointsForAHeap) {
  StartQuietly();
  std::vector<Ref<Obstacle>> heap;
  auto add = [&](ObstacleKind kind) {
    const int i = int(heap.size());
    Ref<Obstacle> one = Put(kind, Place() + Vec2{-0.9f + 0.45f * float(i % 5), 1.5f + 0.45f * float(i / 5)});
    one->object->SetLocalScale(0.4f);
    one->Get<Body>()->gravityScale = 0;
    heap.push_back(one);
    play.Frames(3);
  };
  for (int i = 0; i < 10; ++i) add(ObstacleKind::kSquare);
  EXPECT_FALSE(play.IsVisible("Game/Stacking"));
  add(ObstacleKind::kCircle);
  EXPECT_EQ(play.TextOf("Game/Stacking"), "STACKING 11");
  EXPECT_EQ(Score(), 0);
  add(ObstacleKind::kCircle);
  EXPECT_EQ(play.TextOf("Game/Stacking"), "STACKING 12");
  EXPECT_EQ(Score(), 1);
  for (int i = 0; i < 5; ++i) heap[i]->GoHome();
  play.Frames(3);
  EXPECT_TRUE(play.IsVisible("Game/Stacking"));
  heap[5]->GoHome();
  play.Frames(3);
  EXPECT_FALSE(play.IsVisible("Game/Stacking"));
  EXPECT_EQ(play.TextOf("Game/Stacked"), "STACKED 12!");
  play.Run(2.1s);
  EXPECT_FALSE(play.IsVisible("Game/Stacked"));

  Ref<StackManager> stack = play.Get<StackManager>();
  stack->minStackCount = 0;
  add(ObstacleKind::kSquare);
  for (int i = 6; i < 13; ++i) heap[i]->GoHome();
  play.Frames(3);
  add(ObstacleKind::kSquare);
  for (const bool isOn : {false, true}) stack->object->SetActive(isOn);
  play.Frames(3);
  EXPECT_EQ(play.TextOf("Game/Stacking"), "STACKING 1") << "switched off in the midst, it begins anew";
  EXPECT_TRUE(play.IsVisible("Game/Stacking"));
  heap.back()->GoHome();
  play.Frames(3);
  EXPECT_FALSE(play.IsVisible("Game/Stacking")) << "a small heap ends, too";
}

TEST_F(Player, CollectsStars) {
  StartQuietly();
  Ref<StarSpawnerManager> stars = play.Get<StarSpawnerManager>();
  Ref<Object> star = stars->starObject->Copy(stars->object);
  star->SetPosition(Place() + Vec2{0, 1.5f});
  play.Run(2s);
  EXPECT_EQ(SharedPrefs::GetInt("SPECIALPOINTS"), 1) << "other games take them, too";
  EXPECT_FALSE(star);

  star = stars->starObject->Copy(stars->object);
  star->SetPosition(Place() + Vec2{0, 1.5f});
  play.RunUntil([&] { return star->Get<Star>()->taken; }, 2s);
  play.Tap("Game/Pause");
  play.Run(0.4s);
  EXPECT_FALSE(star) << "it doesn't stay over the keys of the pause";
}

// Watches a long rain fall past the keeper.
TEST_F(Player, SeesTheSameThingsFallAgain) {
  StartGame();
  CharacterManager::instance->object->SetActive(false);
  Ref<ObstacleSpawner> spawner = ObstacleSpawner::instance;
  std::map<Ref<Obstacle>, int> drops;
  std::map<ObstacleKind, int> longestRow;
  std::set<Ref<Obstacle>> falling;
  int row = 0;
  ObstacleKind last{};
  double lastDrop = 0;
  for (int i = 0; i < 60 * 400; ++i) {
    play.Frames(1);
    std::set<Ref<Obstacle>> now;
    for (const Ref<Obstacle>& one : spawner->field->GetAllBelow<Obstacle>(false)) {
      EXPECT_GE(one->Get<Body>()->Velocity().y, one->maxYSpeed - 0.2f);
      now.insert(one);
      if (falling.contains(one)) continue;
      ++drops[one];
      const bool goesOn = one->ObstacleType == last && Time().now - lastDrop < 0.2f + 3 * kFrame;
      row = goesOn ? row + 1 : 1;
      last = one->ObstacleType;
      lastDrop = Time().now;
      longestRow[last] = std::max(longestRow[last], row);
    }
    falling = std::move(now);
  }
  int bars = 0, most = 0;
  for (const auto& [one, count] : drops) {
    most = std::max(most, count);
    if (one->ObstacleType == ObstacleKind::kLongs) bars += count;
  }
  EXPECT_EQ(bars, spawner->longs) << "each of them once";
  EXPECT_GT(most, 5);
  EXPECT_GE(longestRow[ObstacleKind::kSquare], 4);
  EXPECT_LE(longestRow[ObstacleKind::kRotator], 1);
  spawner->object->SetActive(false);
  play.Run(20s);
  for (const auto& [kind, count] : {std::pair{ObstacleKind::kSquare, 10}, {ObstacleKind::kStick, 20}}) {
    EXPECT_EQ(spawner->Pool(kind).size(), size_t(count));
  }
}

}  // namespace
}  // namespace keeper
