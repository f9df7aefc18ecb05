// The parts of the kit, each by itself.
#include "engine/draw/screen.h"
#include "engine/play.h"
#include "engine/tests/heart.h"
#include "framework/package_lookup.h"
#include "kits/arcade/clock_text.h"
#include "kits/arcade/routines.h"
#include "kits/arcade/score_handler.h"
#include "kits/arcade/screens.h"
#include "kits/arcade/sounds_manager.h"
#include "kits/arcade/spare/element_effects.h"
#include "kits/arcade/spare/scene_parts.h"
#include "kits/arcade/spare/screen_effects.h"

namespace arcade {
namespace {

using testing::ElementsAre;

class Parts : public testing::Test {
 protected:
  template <class T>
  Ref<T> Make() {
    return Object::Create("Part")->Add<T>();
  }
  Heart heart;
};

TEST_F(Parts, TheBestScoreFollowsTheScore) {
  Ref<ScoreHandler> scores = Make<ScoreHandler>();
  std::vector<int> announced;
  scores->onScoredHighscore.Add([&](int score) { announced.push_back(score); });
  for (int points : {1, 4}) scores->IncreaseScore(points);
  EXPECT_FALSE(scores->HasBeatenABest()) << "there was none";
  scores->Reset();
  for (int points : {5, 0, 1, 1}) scores->IncreaseScore(points);
  EXPECT_TRUE(scores->HasBeatenABest());
  EXPECT_THAT(announced, ElementsAre(1, 6));
  EXPECT_EQ(scores->HighScore(), 7);
  EXPECT_EQ(scores->LifetimeScore(), 12);

  // A saved run brings its own.
  ScoreHandlerData saved = scores->Serialize();
  saved.score = 20;
  scores->Reset();
  scores->Deserialize(saved);
  EXPECT_EQ(scores->HighScore(), 20);
  EXPECT_THAT(announced, ElementsAre(1, 6, 20));
  EXPECT_EQ(scores->LifetimeScore(), 12);

  scores->IncreaseScore(std::numeric_limits<int>::max());
  EXPECT_EQ(scores->Score(), std::numeric_limits<int>::max());
}

TEST_F(Parts, AScoreCountsUpFromWhatWasSeenOfIt) {
  Make<ScoreHandler>()->IncreaseScore(100);
  Ref<Object> shown = Object::Create("Score");
  shown->SetActive(false);
  Ref<Text> text = shown->Add<Text>();
  Ref<ScoreLabel> label = shown->Add<ScoreLabel>();
  label->countSeconds = 0.5f;
  for (const bool startsAtZero : {false, true}) {
    label->startsAtZero = startsAtZero;
    shown->SetActive(true);
    EXPECT_EQ(text->text, "0");
    heart.Frames(10);
    EXPECT_EQ(text->text, "34");
    heart.Frames(21);
    shown->SetActive(false);
  }
  label->startsAtZero = false;
  shown->SetActive(true);
  EXPECT_EQ(text->text, "100");
}

TEST_F(Parts, TimesAsTexts) {
  const struct {
    float seconds;
    const char *format, *text;
  } cases[] = {
      {75.257f, "0:00.0", "1:15.2"}, {75.257f, "#0:00.00", "1:15.25"}, {75.257f, "0:00.000", "1:15.257"},
      {75.257f, "#0:00", "1:15"},    {75.257f, "#00:00", "01:15"},     {75.257f, "#0.0", "15:2"},
      {75.257f, "00.000", "15:257"}, {5.5f, "00.00", "05:50"},         {59.99f, "#0:00", "0:59"},
      {3600, "#0:00", "60:00"},      {3725.4f, "custom", "01:02:05"},  {1, "mm:ss", "error"}};
  for (const auto& one : cases) EXPECT_EQ(FloatToTime(one.seconds, one.format), one.text) << one.format;
  EXPECT_EQ(GetDurationString(125), "2:5");
  EXPECT_EQ(GetDurationString(3599), "59:59");
  EXPECT_EQ(GetDurationString(3605), "1:0:5");
}

TEST_F(Parts, AGroupOfRoutinesEndsWithItsLast) {
  Ref<ScoreHandler> host = Make<ScoreHandler>();
  std::vector<float> way;
  int endings = 0;
  heart.Frames(1);
  CoroutineExecutor group(host);
  group.WaitForAllCoroutines([&] { ++endings; });
  EXPECT_EQ(endings, 1) << "an empty one has ended";

  std::vector<Routine> routines;
  for (float seconds : {0.001f, 0.05f}) {
    routines.push_back(
        PendryTweener::LerpVector(seconds, {0, 0}, {9, 0}, [&](Vec3 at) { way.push_back(at.x); }));
  }
  group.ExecuteCoroutines(std::move(routines));
  group.WaitForAllCoroutines([&] { ++endings; });
  heart.Frames(1);
  EXPECT_EQ(endings, 1);
  heart.Frames(5);
  EXPECT_EQ(endings, 2);
  EXPECT_EQ(way.front(), 9) << "too short for a step on the way";
  EXPECT_EQ(way.back(), 9);
  EXPECT_FLOAT_EQ(way[1], 3);
}

TEST_F(Parts, ElementsGrowIntoPlaceWhileTheGameStandsStill) {
  Time().scale = 0;
  Ref<Object> window = Object::Create("Window");
  window->SetActive(false);
  Ref<Object> part = Object::Create("Part", window);
  Ref<Enlarge> enlarge = part->Add<Enlarge>();
  Ref<Pulsate> pulsate = part->Add<Pulsate>();
  part->Add<GUIElement>()->spawnEffects = {enlarge};
  Ref<Object> hidden = Object::Create("Hidden", window);
  hidden->Add<GUIElement>();
  hidden->SetActive(false);
  window->Add<GUICanvas>();
  window->SetActive(true);
  float largest = 0;
  for (int i = 0; i < 40; ++i) {
    heart.Frames(1);
    largest = std::max(largest, part->LocalScale().x);
  }
  EXPECT_FLOAT_EQ(largest, 1.1f);
  EXPECT_EQ(part->LocalScale().x, 1);
  EXPECT_TRUE(enlarge->isFinished);
  EXPECT_FALSE(hidden->IsActive()) << "the game has not shown it yet";

  pulsate->Run(pulsate->StartEffect());
  heart.Frames(10);
  EXPECT_GE(part->LocalScale().x, 1) << "it swells from its own size";
}

TEST_F(Parts, ElementsComeAndGoInOtherWays) {
  Ref<Object> part = Object::Create("Part");
  part->SetAnchors({});
  // Where the effect has brought its element, frame by frame.
  auto watch = [&](const Ref<GUIEffect>& effect, int frames) {
    effect->Run(effect->StartEffect());
    std::vector<Vec2> way;
    for (int i = 0; i < frames; ++i) {
      heart.Frames(1);
      way.push_back(part->AnchoredPosition());
    }
    return way;
  };

  Ref<ElasticSpawnFromSide> elastic = part->Add<ElasticSpawnFromSide>();
  elastic->startPoint = {-900, 0};
  elastic->pointToReachWhenResistanceEqualPower = {50, 0};
  std::vector<Vec2> way = watch(elastic, 240);
  EXPECT_GT(std::ranges::max(way, {}, &Vec2::x).x, 40) << "beyond its place";
  EXPECT_EQ(way.back(), Vec2(0, 0));
  EXPECT_TRUE(elastic->isFinished);

  Ref<BouncingEffect> bouncing = part->Add<BouncingEffect>();
  way = watch(bouncing, 120);
  EXPECT_NEAR(std::ranges::min(way, {}, &Vec2::y).y, -424, 5);
  EXPECT_NEAR(way.back().y, 390 - 0.85f * 890, 10);
  EXPECT_TRUE(bouncing->isFinished);

  Ref<ShakingEffect> shaking = part->Add<ShakingEffect>();
  const Vec2 home = part->AnchoredPosition();
  for (const Vec2 place : watch(shaking, 60)) EXPECT_LE(Distance(place, home), 10);
  EXPECT_NE(part->AnchoredPosition(), home);
  part->SetActive(false);
  EXPECT_EQ(part->AnchoredPosition(), home);
  part->SetActive(true);

  Ref<IntermittentVisibility> blinking = part->Add<IntermittentVisibility>();
  Ref<FadeOut> fading = part->Add<FadeOut>();
  watch(blinking, 15);
  EXPECT_EQ(part->Get<Group>()->alpha, 1);
  heart.Frames(30);
  EXPECT_EQ(part->Get<Group>()->alpha, 0);
  blinking->isExecuting = false;
  blinking->Reset();

  Ref<Object> window = Object::Create("Window");
  part->SetParent(window);
  part->Add<GUIElement>()->disappearEffects = {fading};
  Ref<Object> still = Object::Create("Still", window);
  still->Add<GUIElement>();
  Ref<GUICanvas> canvas = window->Add<GUICanvas>();
  canvas->secondsToWaitBeforeDeactivating = 1;
  canvas->DeactivateCanvas();
  heart.Frames(30);
  EXPECT_NEAR(part->Get<Group>()->alpha, 0.5f, 0.03f);
  EXPECT_EQ(still->Get<Group>()->alpha, 0);
  EXPECT_TRUE(still->IsActive()) << "its neighbours in a row stay where they are";
  canvas->ActivateCanvas();
  for (const Ref<Object>& one : {part, still}) {
    EXPECT_EQ(one->Get<Group>()->alpha, 1) << "the window is wanted again";
  }
}

TEST_F(Parts, FootstepsGoOnWhereTheyWerePaused) {
  Ref<WalkSound> steps = Make<WalkSound>();
  Ref<AudioSource> source = steps->Add<AudioSource>();
  source->clip = New<Clip>();
  source->clip->seconds = 5;
  for (int i = 0; i < 2; ++i) {
    steps->PlayWalkSound();
    heart.Frames(30);
  }
  steps->PauseWalkSound();
  heart.Frames(30);
  steps->PlayWalkSound();
  EXPECT_NEAR(source->Position(), 1, 0.05f);
}

TEST_F(Parts, MenusCloseHoweverTheyWereOpened) {
  Ref<Object> home = Object::Create("Menus");
  home->SetActive(false);
  Ref<MenuManager> manager = home->Add<MenuManager>();
  for (const char* name : {"main", "shop", "pause"}) manager->menus[name] = Object::Create(name);
  manager->startMenu = "main";
  home->SetActive(true);
  manager->Open("shop");
  manager->menus["pause"]->SetActive(true);  // by a button of the scene
  EXPECT_THAT(manager->CurrentMenus(), ElementsAre("main", "shop"));
  manager->CloseFirst();
  manager->CloseByName("pause");
  for (const auto& [name, menu] : manager->menus) EXPECT_EQ(menu->IsActive(), name == "shop") << name;
}

struct CountsShows : Component {
  int shows = 0;
  void OnEnable() override { ++shows; }
};

TEST_F(Parts, WindowsThatAreWantedAgainOnTheirWayOutStay) {
  Ref<Object> page = Object::Create("Page"), dialog = Object::Create("Dialog");
  page->Add<Group>();
  dialog->Add<Popup>();
  const std::pair<Ref<Object>, std::function<void(bool)>> windows[] = {
      {page, [&](bool isShown) { ShowPage(page, isShown); }},
      {dialog, [&](bool isShown) { dialog->Get<Popup>()->Show(isShown); }}};
  for (const auto& [one, show] : windows) {
    const Ref<CountsShows> counter = one->Add<CountsShows>();
    heart.Frames(2);
    show(false);
    EXPECT_TRUE(one->IsActive()) << "it is seen to leave";
    heart.Frames(3);
    show(true);
    heart.Frames(30);
    EXPECT_TRUE(one->IsActive());
    EXPECT_EQ(counter->shows, 2) << "such as the banner below a game";
    show(false);
    heart.Frames(30);
    EXPECT_FALSE(one->IsActive());
  }
  page->SetActive(true);  // by other hands
  EXPECT_EQ(page->Get<Group>()->alpha, 1);
  EXPECT_TRUE(IsPageOpen(page));
}

TEST(Lookup, FindsWhatStandsDirectlyInAFolder) {
  Play play("arcade");
  const Ref<Package>& package = Stage().Home();
  using Utils = framework::AssetBundleUtils;
  std::vector<Ref<Image>> pieces = Utils::LoadAllTemplatesInPath<Image>(package, "Pieces/");
  ASSERT_EQ(pieces.size(), 2u);
  EXPECT_FALSE(pieces[0]) << "a template without such a component";
  EXPECT_EQ(pieces[1], Utils::LoadTemplateInPath<Image>(package, "Pieces/Star.prefab"));
  EXPECT_THROW(Utils::LoadTemplateInPath<Image>(package, "Pieces/Moon.prefab"), std::runtime_error);
  EXPECT_TRUE(Utils::LoadAllTemplatesInPath<Image>(package, "Nowhere/").empty());
  EXPECT_TRUE(Utils::LoadAllTemplatesInPath<Image>(package, "Pieces").empty()) << "no folder";

  EXPECT_TRUE(Utils::LoadObjecttInPath<TextAsset>(package, "Notes/hello"));
  EXPECT_FALSE(Utils::LoadObjecttInPath<Object>(package, "Notes/hello"));
  EXPECT_EQ(Utils::LoadAllObjectsInPath<TextAsset>(package, "Notes/").size(), 1u);
  EXPECT_TRUE(Utils::LoadAllObjectsInPath<TextAsset>(package, "Notes").empty());
  EXPECT_THROW(Utils::LoadObjecttInPath<Object>(nullptr, "Notes/hello"), NoneError);
}

TEST_F(Parts, AnAreaOfTheWorldBecomesAPicture) {
  Make<Camera>()->halfHeight = 10;
  const float pixels = heart.app.screen->Size().y / 20;  // of a unit
  Ref<Object> place = Object::Create("Place");
  place->Add<BoxCollider>()->size = {4, 2};
  const Picture picture = place->Add<ScreenArea>()->Take();
  EXPECT_EQ(picture.width, int(4 * pixels));
  EXPECT_EQ(picture.height, int(2 * pixels));
}

}  // namespace
}  // namespace arcade
