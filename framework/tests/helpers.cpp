#include "engine/tests/heart.h"
#include "framework/data_manager.h"
#include "framework/extensions.h"
#include "framework/notes.h"
#include "framework/observable.h"
#include "framework/pool.h"
#include "framework/tags.h"

namespace framework {
namespace {

using testing::ElementsAre;

TEST(NumberTexts, AreShort) {
  const std::pair<double, const char*> numbers[] = {
      {0, ""},           {999, "999"},           {999.5, "1000"},   {1000, "1K"},      {1234, "1.23K"},
      {15300, "15.3K"},  {2500000, "2.5M"},      {999999, "1000K"}, {-5000, "-5000"},  {3.14e9, "3.14G"},
      {1e57, "1x10^19"}, {INFINITY, "Infinity"}, {NAN, "NaN"},      {2e300, "2Googol"}};
  for (auto [number, text] : numbers) EXPECT_EQ(ShortNumber(number), text) << number;
  EXPECT_EQ(ShortNumber(3.14e9, "B"), "3.14B");
}

TEST(NumberTexts, OfClocksFollowTheGame) {
  struct {
    int seconds;
    const char *padded, *plain;
  } const times[] = {
      {65, "1:05", "1:5"}, {7, "0:07", "7"}, {3723, "1:2:03", "1:2:3"}, {25 * 3600, "1:0:00", "1:0:0"}};
  for (auto [seconds, padded, plain] : times) {
    EXPECT_EQ(ClockText(std::chrono::seconds(seconds), ClockStyle::kPadded), padded);
    EXPECT_EQ(ClockText(std::chrono::seconds(seconds), ClockStyle::kPlain), plain);
  }
}

TEST(Growth, GoesLevelByLevel) {
  EXPECT_EQ(MathfExt::Grow(10, 3, 1.1f), 15);
  EXPECT_EQ(MathfExt::Grow(10, 0, 1.1f), 10);
  EXPECT_EQ(MathfExt::Grow(10, 1000, 2), std::numeric_limits<int>::max());
  EXPECT_EQ(MathfExt::Grow(5.0, 2, 1, false), 5);
  EXPECT_EQ(MathfExt::Grow(5.0, 2, 1, true), 7);
  EXPECT_EQ(MathfExt::Grow(Decimal(5), 2, 1), Decimal(7));
  EXPECT_EQ(MathfExt::Clamp(5, 10, 0), 10);
  EXPECT_EQ(MathfExt::Lerp(2.0, 4.0, 1.5f), 5);
}

TEST(Decimals, CalculateAsPeopleWrite) {
  auto number = [](const char* text) { return *Decimal::Parse(text); };
  const std::pair<Decimal, const char*> results[] = {
      {Decimal(0.1) + Decimal(0.2), "0.3"},
      {number("1.50") + number("-2"), "-0.50"},
      {number("-1.5") * number("0.25"), "-0.375"},
      {number("100") - number("0.01"), "99.99"},
      {number("1E+20") + 1, "100000000000000000001"},
      {number("0.5") * number("0.0000000000000000000000000001"), "0.0000000000000000000000000000"},
      {number("1.5") * number("0.0000000000000000000000000001"), "0.0000000000000000000000000002"},
      {Decimal(1.1f), "1.1"}};
  for (const auto& [result, text] : results) EXPECT_EQ(result.Text(), text);
  EXPECT_LT(number("-2"), number("-1.99"));
  EXPECT_EQ(number("1.50"), number("1.5"));
  EXPECT_EQ(double(number("-12.25")), -12.25);
  EXPECT_THROW(number("79228162514264337593543950335") + 1, std::overflow_error);
  for (const char* wrong : {"", "-", "1,5", "1.2.3", "NaN"}) EXPECT_FALSE(Decimal::Parse(wrong)) << wrong;
}

TEST(Turning, PointsTheRightSideAtTheTarget) {
  Heart heart;
  Ref<Object> object = Object::Create("object"), target = Object::Create("target");
  target->SetPosition({3, 3});
  AimExtensions::LookAt2D(object, target);
  EXPECT_NEAR(object->Angle(), 45, 1e-3);
  Extensions::LookRotation2D(object, {0, -1, 0});
  EXPECT_NEAR(object->Angle(), 0, 1e-3);
  Extensions::LookAt2D(object, target, 10);
  EXPECT_NEAR(object->Angle(), -10, 1e-3);
  Extensions::LookAt2D(object, target, 100);
  EXPECT_NEAR(object->Angle(), -45, 1e-3);
  object->SetAngle(0);
  EXPECT_NEAR(Extensions::AngleToLookAt(object, target), 98.42f, 0.01);
  Extensions::SetActive(object, false, 0);
  EXPECT_TRUE(object->IsActive());
  heart.Frames(1);
  EXPECT_FALSE(object->IsActive());
}

TEST(Notes, RiseInTheScaleWithoutEnd) {
  const std::pair<int, float> steps[] = {{-6, 0.42f}, {-5, 0.5f}, {-1, 0.84f}, {0, 1},    {1, 1.12f},
                                         {3, 1.5f},   {4, 1.68f}, {5, 2},      {9, 3.36f}};
  for (auto [step, pitch] : steps) EXPECT_NEAR(StepPitch(step), pitch, 0.005f) << step;
}

TEST(Tags, TellObjectsApart) {
  Heart heart;
  auto make = [](const char* name, std::vector<const char*> tags) {
    Ref<Object> object = Object::Create(name);
    for (const char* tag : tags) object->Add<Tag>()->value = tag;
    return object;
  };
  Ref<Object> plain = make("plain", {}), sleeping = make("sleeping", {"Ball"});
  Ref<Object> ball = make("ball", {"Ball", "Star"}), second = make("second", {"Ball"});
  sleeping->SetActive(false);
  EXPECT_EQ(TagManager::FindWithTag("Ball"), ball);
  EXPECT_EQ(TagManager::FindWithTag(""), plain);
  EXPECT_FALSE(TagManager::FindWithTag("Star"));
  EXPECT_THAT(TagManager::FindObjectsWithTag("Ball"), ElementsAre(ball, second));
  EXPECT_EQ(TagManager::GetTag(sleeping), "Ball");
  EXPECT_TRUE(TagGameobjectExt::CompareTagExternal(plain, ""));
}

class Pools : public testing::Test {
 protected:
  Ref<Object> Take(const Ref<Object>& original) {
    Ref<Object> copy = PoolManager::Get(original);
    copy->SetActive(true);
    return copy;
  }
  Heart heart;
  Ref<Object> star = Object::Create("star");
};

TEST_F(Pools, GrowOnlyWhenAllCopiesAreInUse) {
  Ref<Object> first = PoolManager::Get(star);
  EXPECT_FALSE(first->IsActive());
  EXPECT_EQ(first->Name(), "star");
  EXPECT_EQ(PoolManager::Get(star), first);
  first->SetActive(true);
  Ref<Object> second = Take(star);
  EXPECT_NE(second, first);
  first->SetActive(false);
  EXPECT_EQ(Take(star), first);
  EXPECT_EQ(PoolManager::poolOf(star)->Count(), 2u);
  PoolManager::Add(star, 5);
  EXPECT_EQ(PoolManager::poolOf(star)->Count(), 2u);
  second->SetPosition({1, 2});
  PoolManager::FreeAll();
  EXPECT_EQ(second->Position(), Vec3(1, 2));
  EXPECT_FALSE(second->IsActive());
}

TEST_F(Pools, GiveOutMoreWhileTheyTakeAllBack) {
  struct Bursting : Component {
    Ref<Object> spark;
    void OnDisable() override {
      for (int i = 0; i < 9; ++i) PoolManager::Get(spark)->SetActive(true);
    }
  };
  for (const Ref<Object>& spark : {star, Object::Create("spark")}) Take(star)->Add<Bursting>()->spark = spark;
  Ref<Object> last = Take(star);
  PoolManager::FreeAll();
  EXPECT_FALSE(last->IsActive());
}

TEST_F(Pools, BeginAnewWhenTheirCopiesWentWithTheScene) {
  Ref<Object> copy = Take(star);
  copy->Parent()->DestroyNow();
  EXPECT_TRUE(Take(star));
  EXPECT_EQ(PoolManager::poolOf(star)->Count(), 1u);
  PoolManager::Dispose(star);
  EXPECT_TRUE(Take(star));
  Ref<Object> home = Take(star)->Parent();
  PoolManager::DisposeAll();
  EXPECT_NE(Take(star)->Parent(), home);
}

TEST(Observables, TellOfChangesThroughTheirOwnOperations) {
  ObservableList<std::string> list({"a", "b", "a"});
  int changes = 0;
  list.onListChanged.Add([&] { ++changes; });
  list.Populate({"x", "y", "x"});
  list.ToList().push_back("z");
  EXPECT_EQ(changes, 0);
  list.Remove("x");
  list.Remove("none");
  list.Add("w");
  EXPECT_EQ(changes, 3);
  EXPECT_THAT(list, ElementsAre("y", "x", "z", "w"));
}

TEST(Observables, CountersAreBoundedStoredAndThenTold) {
  Heart heart;
  using Counter = ValueIntIn<DataManager>;
  Counter moves("moves");
  std::vector<int> heard;
  moves.onChanged.Add([&](int value) {
    heard.push_back(value);
    EXPECT_EQ(DataManager::instance->GetInt("moves"), value);
  });
  moves.SetValue(12);
  EXPECT_EQ(Counter("moves").value(), 12);
  moves.SetValue(-5);
  EXPECT_THAT(heard, ElementsAre(12, 0));
  DataManager::instance->SetInt("moves", -3);
  EXPECT_EQ(Counter("moves").value(), -3);
}

}  // namespace
}  // namespace framework
