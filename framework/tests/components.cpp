#include "engine/draw/camera.h"
#include "engine/draw/picture.h"
#include "engine/draw/screen.h"
#include "engine/store/files.h"
#include "engine/tests/heart.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "framework/ads_on_resume.h"
#include "framework/reflection.h"
#include "framework/scene_helpers.h"
#include "framework/singleton_kinds.h"
#include "framework/vibration.h"
#include "framework/wide_layout.h"

namespace framework {
namespace {

using testing::Contains;
using testing::ElementsAre;

struct CountedAds : AdService {
  int asked = 0;
  bool isReady = true;
  void ShowInterstitial() override { ++asked; }
  bool HasRewardedVideo() const override { return isReady; }
};

TEST(AdsOnResume, AsksOnceForEachReturn) {
  Heart heart;
  auto ads = std::make_shared<CountedAds>();
  hub->ads = ads;
  Ref<AdsOnResumeController> controller = AdsOnResumeController::instance;
  controller->OnPause(true);
  heart.Frames(5);
  controller->OnPause(false);
  heart.Frames(1);
  controller->OnPause(false);
  EXPECT_EQ(ads->asked, 0);
  heart.Frames(5);
  EXPECT_EQ(ads->asked, 1);

  controller->waitsForAds = true;
  ads->isReady = false;
  controller->OnPause(false);
  heart.Frames(10);
  EXPECT_EQ(ads->asked, 1);
  ads->isReady = true;
  heart.Frames(1);
  EXPECT_EQ(ads->asked, 2);
  hub->ads = nullptr;
  controller->OnPause(false);
  heart.Frames(5);
}

struct Prices : Singleton<Prices> {
  int bread = 2;
};
struct Visit : VisitSingleton<Visit> {
  static inline const PerApp<int> begun{0};
  void Init() override { ++*begun; }
};
struct Shop : OwnObjectSingleton<Shop> {};
struct Door : SceneSingleton<Door> {};
struct Lamp : Multiton<Lamp> {};
struct Guard : DisposedSingleton<Guard> {};

TEST(SingletonKinds, PlainOnesBeginAnewWhenDropped) {
  Heart heart;
  Prices::instance->bread = 3;
  EXPECT_EQ(Prices::instance->bread, 3);
  EXPECT_EQ(Prices::instance->GetName(), "Prices");
  Prices::instance->Dispose();
  EXPECT_EQ(Prices::instance->bread, 2);

  auto first = Visit::Instance();
  EXPECT_EQ(Visit::Instance(), first);
  hub->onReturnBegins();
  EXPECT_NE(Visit::Instance(), first);
  EXPECT_EQ(*Visit::begun, 2);
}

TEST(SingletonKinds, SomeNeverLookIntoTheSceneOthersNumberWhatTheyFind) {
  Heart heart;
  Ref<Shop> placed = Object::Create("placed")->Add<Shop>();
  EXPECT_NE(Shop::Instance(), placed);
  EXPECT_EQ(Shop::Instance()->object->Name(), "Shop");

  for (int i = 0; i < 3; ++i) Object::Create("lamp")->Add<Lamp>();
  Lamp::mInstanceList();
  EXPECT_TRUE(*Lamp::IsMultiton);
  EXPECT_TRUE(Stage().FindObject("Lamp_2"));
  for (const Ref<Lamp>& lamp : std::vector(Lamp::mInstanceList())) lamp->object->DestroyNow();
  EXPECT_EQ(Lamp::mInstance()->object->Name(), "Lamp");
}

TEST(SingletonKinds, SomeComeOnlyWithTheScene) {
  Heart heart;
  EXPECT_FALSE(Door::Instance());
  EXPECT_THAT(heart.lines, Contains("Door is nothing"));
  const Ref<Door> door = Object::Create("door")->Add<Door>();
  const Ref<Object> second = Object::Create("second");
  second->Add<Door>();
  heart.Frames(1);
  EXPECT_EQ(Door::Instance(), door);
  EXPECT_FALSE(second->Get<Door>());
}

TEST(SingletonKinds, DisposedOnesGoWithTheSceneOrWithTheirHelper) {
  Heart heart;
  Ref<Guard> guard = Object::Create("guard")->Add<Guard>();
  Ref<Object> second = Object::Create("second");
  second->Add<Guard>();
  heart.Frames(1);
  EXPECT_FALSE(second);
  EXPECT_EQ(Guard::InstanceAwake(), guard);
  guard->object->DestroyNow();
  EXPECT_THAT(heart.lines, Contains("DISPOSE guard"));
  EXPECT_FALSE(Guard::InstanceAwake());

  Ref<Object> kept = Object::Create("kept");
  kept->SetActive(false);
  ReflectionHelperExtension::SetFieldValue(kept->Add<Guard>(), "isPersistent", true);
  kept->SetActive(true);
  EXPECT_TRUE(kept->IsKept());
  Stage().FindObject("[X] DisposeHelper")->Destroy();
  heart.Frames(1);
  EXPECT_FALSE(kept);
}

TEST(SceneHelpers, TheFirstSceneMapperStays) {
  Heart heart;
  Ref<SceneMapper> first = Object::Create("first")->Add<SceneMapper>();
  first->scenes = {"Menu", "Play"};
  Object::Create("second")->Add<SceneMapper>();
  heart.Frames(1);
  EXPECT_EQ(*SceneMapper::instance, first);
  EXPECT_EQ(first->GetSceneName(1), "Play");
  EXPECT_EQ(first->GetSceneName(2), "");
}

TEST(SceneHelpers, ScreenshotsAreNumberedAndForDevelopersOnly) {
  Heart heart;
  std::filesystem::path home = std::filesystem::current_path();
  std::filesystem::current_path(heart.app.options.dataFolder);
  Object::Create("camera")->Add<Camera>();
  Ref<TakeScreenshot> tool = Object::Create("tool")->Add<TakeScreenshot>();
  auto press = [&] {
    Touches().KeyPressed(Key::kK);
    heart.Frames(1);
    Touches().KeyReleased(Key::kK);
    heart.Frames(8);
  };
  press();
  EXPECT_FALSE(std::filesystem::exists("listing"));
  hub->isDeveloper = true;
  tool->CreateAllDirectories();
  tool->LandscapeScreenshots = true;
  press();
  constexpr size_t kColourType = 25;
  EXPECT_EQ(ReadFile("listing/ipadPRO/0.png").at(kColourType), 2) << "without transparency";
  EXPECT_EQ(Time().scale, 1);
  tool->currentscreenNumber = 0;
  tool->CreateAllDirectories();
  EXPECT_EQ(tool->currentscreenNumber, 1);
  std::filesystem::current_path(home);
}

struct Bell : Component {
  int pulls = 0;
  static inline PerApp<int> rung{0};
  static void Ring() { ++*rung; }
};
REGISTER(Bell, pulls, rung, Ring);

TEST(WideLayouts, KeepAPictureSharpForTheOneThatEnlargesItMost) {
  Heart heart;
  const Ref<Sprite> picture = Picture{1, 1, std::vector<uint8_t>(4)}.ToSprite();
  const Ref<Object> screen = Object::Create("Screen");
  screen->Add<Canvas>();
  for (float scale : {1.5f, 1.0f}) {
    const Ref<Object> part = Object::Create("Part", screen);
    part->Add<Image>()->sprite = picture;
    part->Add<WideLayout>()->scale = scale;
  }
  heart.app.screen->Resize({1600, 900});
  heart.app.LayOut();
  EXPECT_EQ(picture->texture->zoom, 1.5f);
  heart.app.screen->Resize({540, 960});
  heart.app.LayOut();
  EXPECT_EQ(picture->texture->zoom, 1);
}

TEST(WideViews, AreFollowedByTheirCanvasesInTheSameFrame) {
  Heart heart;
  const Ref<Camera> camera = Object::Create("Camera")->Add<Camera>();
  camera->object->Add<WideView>()->halfHeight = 5;
  const Ref<Canvas> canvas = Object::Create("Screen")->Add<Canvas>();
  canvas->camera = camera;
  canvas->worldUnit = 0;
  heart.app.LayOut();
  heart.app.screen->Resize({1600, 900});
  heart.app.LayOut();
  EXPECT_FLOAT_EQ(canvas->object->WorldBounds().height, 10);
}

TEST(Reflection, FindsWhatIsRegistered) {
  Heart heart;
  Ref<Component> bell = Object::Create("bell")->Add<Bell>();
  const Type* type = ReflectionHelper::FindClass("Bell");
  ASSERT_TRUE(type);
  EXPECT_EQ(ReflectionHelper::FindClassObject("Bell"), bell);
  EXPECT_FALSE(ReflectionHelper::FindClassObject("NoSuchClass"));
  ReflectionHelperExtension::SetFieldValue(bell, "pulls", 3);
  EXPECT_EQ(ReflectionHelperExtension::GetFieldValue<int>(bell, "pulls"), 3);
  EXPECT_THROW(ReflectionHelperExtension::GetFieldValue<int>(bell, "none"), DataError);
  ReflectionHelperExtension::GetStaticMethod(*type, "Ring")->Call(nullptr, {});
  EXPECT_EQ(ReflectionHelper::GetStaticFieldValue<int>(*type, "rung"), 1);
  ReflectionHelperExtension::SetStaticFieldValue(bell, "rung", 5);
  EXPECT_EQ(*Bell::rung, 5);
  EXPECT_EQ(ReflectionHelper::GetStaticFieldValue<int>(*type, "none"), 0);
}

TEST(Vibration, TheDummySaysWhatWouldBeFelt) {
  Heart heart;
  Vibration::instance->vibrator = std::make_shared<VibratorDummy>();
  Vibration::instance->Haptic(HapticTypes::MediumImpact);
  Vibration::instance->Vibrate(30);
  EXPECT_THAT(heart.lines,
              ElementsAre("Bzzzzt! Bzzzzt! Bzzzzt! (as MediumImpact type", "Bzzzzt! (for 30 ms"));
}

}  // namespace
}  // namespace framework
