// Parts that no scene uses yet.
#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/idle_bounce/balls.h"
#include "games/idle_bounce/field.h"
#include "games/idle_bounce/sounds.h"
#include "games/idle_bounce/spare/scene_parts.h"

namespace duzovovav {
namespace {

TEST(IdleBounceSpare, ClicksOnceWhileTheFingerStillRests) {
  Play play("idle_bounce");
  const Ref<Object> key = play.Find("PauseKey");
  int clicks = 0;
  key->Get<Button>()->onClick.Clear();
  key->Get<Button>()->onClick.Add(key, [&] { ++clicks; });
  key->Add<PointerDownHandler>();
  play.Press("PauseKey");
  play.Run(0.05s);
  EXPECT_EQ(clicks, 0);
  play.Run(0.1s);
  EXPECT_EQ(clicks, 1);
  play.Release();
  play.Run(0.1s);
  EXPECT_EQ(clicks, 1);
  play.Tap("PauseKey");
  play.Run(0.2s);
  EXPECT_EQ(clicks, 2);
  play.Press("PauseKey");
  play.Frames(1);
  key->Move({0, 60});  // a list that still rolls
  play.Run(0.2s);
  EXPECT_EQ(clicks, 2);
}

TEST(IdleBounceSpare, ACircleUnderManyHitsKeepsItsPulse) {
  Play play("idle_bounce");
  play.Run(1.5s);
  const Ref<Circle> circle = GameFieldController::instance->Alive().front();
  circle->SetHealth(100, 100);
  circle->sizeDamageCurve = Curve({{0, 1}, {0.33f, 1.5f}, {1, 1.2f}});
  const auto size = [&] { return circle->body->LocalScale().x; };
  for (const float expected : {1.f, 1.5f, 1.5f}) {
    circle->GetDamage(1);
    play.Frames(1);
    EXPECT_NEAR(size(), expected, 0.1f);
  }
  play.Run(1s);
  EXPECT_EQ(size(), 1) << "its own again";
}

TEST(IdleBounceSpare, ChangesColoursWithoutEnd) {
  Play play("idle_bounce");
  const Ref<Text> level = play.Find("Head/Level")->Get<Text>();
  const Ref<SlotTextResult> result = level->object->Add<SlotTextResult>();
  result->colors = {kBlack, Color::Hex(0xFF0000)};
  result->LoopColors();
  const Color first = level->color;
  play.Run(0.25s);
  EXPECT_NE(level->color, first);
  result->StopLoopingColors();
  play.Run(0.5s);
  EXPECT_EQ(level->color, kWhite);
}

TEST(IdleBounceSpare, TheSlotMachineGoesWhenItHasClosed) {
  Play play("idle_bounce");
  const Ref<Object> machine = Object::Create("Machine");
  machine->SetActive(false);
  const Ref<Animator> animator = machine->Add<Animator>();
  animator->states = {{"Closed", {}, {}}, {"Open", {}, {}}, {"Shaking", {}, {}}};
  animator->moves = {{"Closed", "isOpen", "Open"},
                     {"Open", "isOpen", "Closed", false},
                     {"Open", "Shake", "Shaking"},
                     {"Shaking", "isOpen", "Closed", false}};
  const Ref<SlotsPanel> slots = Object::Create("Slots")->Add<SlotsPanel>();
  slots->panelSlots = machine;
  slots->slotsAnimator = animator;
  slots->SetSlotsUI(true);
  play.Run(0.1s);
  EXPECT_EQ(animator->CurrentState(), "Open");
  slots->SetSlotsUI(false);
  play.Run(0.2s);
  EXPECT_EQ(animator->CurrentState(), "Closed");
  EXPECT_TRUE(machine->IsActive()) << "one sees it close";
  slots->SetSlotsUI(true);
  slots->ShakeSlots();
  play.Run(1s);
  EXPECT_TRUE(machine->IsActive() && slots->isSlotsActive());
  EXPECT_EQ(animator->CurrentState(), "Shaking");
  slots->SetSlotsUI(false);
  play.Run(0.4s);
  EXPECT_FALSE(machine->IsActive() || slots->isSlotsActive());
}

TEST(IdleBounceSpare, WallsReachFromMarkToMark) {
  Play play("idle_bounce");
  const Ref<Object> low = Object::Create("Low", play.Find("Screen")),
                    high = Object::Create("High", play.Find("Screen")), walls = Object::Create("Walls");
  low->SetAnchoredPosition({-400, -900});
  high->SetAnchoredPosition({500, -200});
  play.Find("Field")->Get<EdgeCollider>()->SetEnabled(false);
  walls->SetActive(false);
  const Ref<EdgeCollider> edge = walls->Add<EdgeCollider>();
  edge->isClosed = true;
  edge->material = {.friction = 0, .bounce = 1};
  const Ref<WallGenerator> generator = walls->Add<WallGenerator>();
  generator->wallBottomLeft = low;
  generator->wallTopRight = high;
  walls->SetActive(true);
  const Vec2 from = low->Position().xy(), size = high->Position().xy() - from;
  const Rect room{from.x, from.y, size.x, size.y};
  const Ref<GameFieldController> field = GameFieldController::instance;
  field->AddLevel(1);
  EXPECT_GE(field->Alive().size(), 10u);
  for (const Ref<Circle>& one : field->Alive()) EXPECT_TRUE(room.Contains(one->Place()));
  BallsController::instance->balls[0]->AddLevel();
  play.Run(3s);
  const Ref<BallView> ball = BallsController::instance->object->GetBelow<BallView>();
  for (int i = 0; i < 600; ++i) {
    play.Frames(1);
    ASSERT_TRUE(room.Contains(ball->object->Position().xy())) << i;
  }
}

TEST(IdleBounceSpare, InANarrowWindowTheCameraStepsBackToTheWalls) {
  Play play("idle_bounce");
  const Ref<Camera> camera = Camera::Main();
  const Ref<Object> wall = Object::Create("Wall"), field = GameFieldController::instance->object;
  wall->SetPosition({-3, 0, 0});
  field->SetPosition({0, -5, 0});
  camera->minHalfWidth = 0;
  camera->object->Add<CameraController>()->bottomLeftWallPoint = wall;
  const Rect usual = camera->VisibleWorld();
  play.Frames(2);
  EXPECT_EQ(camera->VisibleWorld(), usual);
  play.Resize({360, 960});
  play.Frames(2);
  EXPECT_NEAR(camera->VisibleWorld().x, -3, 1e-3);
  EXPECT_NEAR(camera->VisibleWorld().y, -5, 1e-3);
  play.Resize({540, 960});
  play.Frames(2);
  EXPECT_EQ(camera->VisibleWorld(), usual);
}

TEST(IdleBounceSpare, EachToggleShowsWhetherSoundsAreOn) {
  Play play("idle_bounce");
  const Ref<Object> key = play.Find("PauseKey");
  const Ref<Toggle> toggle = key->Add<Toggle>();
  key->Add<ToggleSound>();
  EXPECT_TRUE(toggle->isOn);
  toggle->Set(false);
  EXPECT_FALSE(play.app().audio->effectsOn);
  key->SetActive(false);
  SoundController::instance->SetSoundAllowed(true);
  key->SetActive(true);
  EXPECT_TRUE(toggle->isOn);
}

TEST(IdleBounceSpare, ASlotMachineCanGiveLevelsAndSingleBoosters) {
  Play play("idle_bounce");
  const Ref<Upgradeable> ball = BallsController::instance->balls[0];
  ball->AddSpeed();
  EXPECT_FALSE(ball->boosterSpeed.isActiveNow()) << "it is locked";
  ball->Upgrade(3);
  EXPECT_EQ(ball->level(), 3);
  EXPECT_EQ(ball->spinPrice(), ball->costSpinBase) << "what was given makes nothing dearer";
  ball->boosterSpeed.AddTime(300);
  ball->AddSpeed();
  EXPECT_NEAR(ball->boosterSpeed.secondsRemaining(), ball->boosterSpeedTime, 1) << "it begins anew";
  EXPECT_FALSE(ball->boosterSize.isActiveNow() || ball->boosterPower.isActiveNow());
  const Ref<BallView> view = BallsController::instance->object->GetBelow<BallView>();
  EXPECT_TRUE(view && view->IsActive());
  ball->Upgrade(-5);
  EXPECT_EQ(ball->level(), 0);
  EXPECT_FALSE(view->IsActive());
  const Ref<GameFieldController> field = GameFieldController::instance;
  std::vector<bool> told;
  field->onReset.Add(field, [&](bool begins) { told.push_back(begins); });
  play.Find("Upgrades/Crown")->Get<Upgradeable>()->Upgrade(1);
  field->ResetPlay();
  EXPECT_EQ(told, std::vector{true}) << "one at a time";
  play.Run(5.5s);
  EXPECT_EQ(told, (std::vector{true, false}));
}

TEST(IdleBounceSpare, ASliderSetsTheVolumeWhileMusicGoesOn) {
  Play play("idle_bounce");
  const Ref<SoundController> sounds = SoundController::instance;
  const Ref<Slider> slider = play.Find("PauseKey")->Add<Slider>();
  slider->value = 1;
  slider->onChanged.Add(sounds, [sounds](float volume) { sounds->SetVolume(volume); });
  const int tracks = play.app().audio->PlayedCount(sounds->music->Name());
  EXPECT_EQ(tracks, 1);
  slider->Set(0.25f);
  play.Run(1s);
  EXPECT_EQ(SettingsController::soundVolume(), 0.25f);
  EXPECT_EQ(play.app().audio->PlayedCount(sounds->music->Name()), tracks) << "it does not begin anew";
  sounds->SetMusicState(false);
  play.Run(1s);
  slider->Set(0.5f);
  play.Run(1s);
  EXPECT_EQ(play.app().audio->PlayedCount(sounds->music->Name()), tracks) << "silence stays";
}

TEST(IdleBounceSpare, TheFieldCanBeSilentWhileKeysClick) {
  Play play("idle_bounce");
  const Ref<SoundController> sounds = SoundController::instance;
  const Audio& audio = *play.app().audio;
  const std::string coin = sounds->coins->Name(), click = play.Find("PauseKey")->Get<Button>()->sound->Name();
  for (bool isOn : {false, true}) {
    const int coins = audio.PlayedCount(coin), clicks = audio.PlayedCount(click);
    sounds->OnSoundChanged(isOn);
    sounds->PlayCoins();
    EXPECT_EQ(audio.PlayedCount(coin) - coins, isOn);
    if (isOn) continue;
    play.Tap("PauseKey");
    EXPECT_EQ(audio.PlayedCount(click) - clicks, 1);
  }
}

}  // namespace
}  // namespace duzovovav
