// Tweens, clips, the state player and sounds: what moves over time, and when it says so.
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/audio/audio.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/tests/heart.h"

namespace engine {
namespace {

using testing::ElementsAre;

class RulesOfMotion : public testing::Test {
 protected:
  Heart heart;
  Ref<Object> thing = Object::Create("Thing");
  float X() const { return thing->LocalPosition().x; }
};

TEST_F(RulesOfMotion, ATweenStartsAtTheNextUpdateAndReadsItsStartThen) {
  int started = 0, ended = 0;
  Tween::MoveLocalX(thing, 10, 0.5f)->With(Ease::kLinear)->OnStart([&] { ++started; })->Then([&] {
    ++ended;
  });
  EXPECT_EQ(started, 0) << "never inside the creating call";
  thing->SetLocalPosition({5, 0});
  heart.Frames(15);
  EXPECT_EQ(started, 1);
  EXPECT_NEAR(X(), 7.5f, 0.2f);
  heart.Frames(16);
  EXPECT_EQ(X(), 10);
  EXPECT_EQ(ended, 1);
}

TEST_F(RulesOfMotion, OneToThePresentValueStillLastsItsTime) {
  bool hasEnded = false;
  Tween::MoveLocalX(thing, 0, 0.5f)->Then([&] { hasEnded = true; });
  heart.Frames(28);
  EXPECT_FALSE(hasEnded);
  heart.Frames(3);
  EXPECT_TRUE(hasEnded);
  hasEnded = false;
  Tween::MoveLocalX(thing, 3, 0)->Then([&] { hasEnded = true; });
  EXPECT_FALSE(hasEnded) << "without a length: at the next update";
  heart.Frames(1);
  EXPECT_TRUE(hasEnded);
}

TEST_F(RulesOfMotion, StopFinishAndDeathDiffer) {
  struct Case {
    const char* name;
    std::function<void(const TweenRef&)> end;
    float x;
    int ends;
  };
  const Case cases[] = {
      {"stopped", [](const TweenRef& tween) { tween->Stop(); }, 5, 0},
      {"finished", [](const TweenRef& tween) { tween->Finish(); }, 10, 1},
      {"stopped by its object and name", [&](const TweenRef&) { Tween::StopAll(thing, "walk"); }, 5, 0},
      {"another name", [&](const TweenRef&) { Tween::StopAll(thing, "run"); }, 10, 1},
      {"all of its object finished", [&](const TweenRef&) { Tween::FinishAll(thing); }, 10, 1},
      {"its object switched off: it goes on", [&](const TweenRef&) { thing->SetActive(false); }, 10, 1},
      {"game time halted", [](const TweenRef&) { Time().scale = 0; }, 5, 0},
      {"its object destroyed", [&](const TweenRef&) { thing->DestroyNow(); }, 5, 0},
  };
  for (const Case& c : cases) {
    int ends = 0;
    thing->SetActive(true);
    thing->SetLocalPosition({});
    TweenRef tween =
        Tween::MoveLocalX(thing, 10, 1)->With(Ease::kLinear)->Named("walk")->Then([&] { ++ends; });
    heart.Frames(30);
    c.end(tween);
    heart.Frames(40);
    Time().scale = 1;
    EXPECT_NEAR(thing.Memory()->LocalPosition().x, c.x, 0.4f) << c.name;
    EXPECT_EQ(ends, c.ends) << c.name;
    if (thing) Tween::StopAll(thing);
  }
}

TEST_F(RulesOfMotion, AnErrorInOneDoesNotKeepTheOthersFromTheirEnd) {
  Tween::Value(thing, 0, 1, 1, [](float) { throw std::runtime_error("stumbled"); });
  Tween::MoveLocalX(thing, 10, 1);
  EXPECT_NO_THROW(Tween::FinishAll(thing));
  EXPECT_EQ(X(), 10);
}

TEST_F(RulesOfMotion, ATweenMayEndInTheMidstOfItsMotion) {
  std::vector<float> parts;
  Tween::Value(thing, 0, 1, 1, [this, &parts, captured = std::vector<float>(9)](float part) {
    if (part > 0.5f && part < 1) Tween::FinishAll(thing);
    parts.push_back(part + captured.back());
  });
  heart.Frames(60);
  EXPECT_LT(parts.size(), 35u);
}

TEST_F(RulesOfMotion, TweensRepeatTurnBackWaitAndFollowEachOther) {
  Tween::MoveLocalX(thing, 10, 0.5f)->With(Ease::kLinear)->Repeat(2, true);
  heart.Frames(30);
  EXPECT_NEAR(X(), 10, 0.5f);
  heart.Frames(31);
  EXPECT_NEAR(X(), 0, 0.01f) << "there and back";

  std::vector<int> order;
  TweenRef first = Tween::MoveLocalX(thing, 4, 0.2f)->After(0.1f)->Then([&] { order.push_back(1); });
  TweenRef second = Tween::MoveLocalX(thing, 8, 0.2f)->Then([&] { order.push_back(2); });
  Tween::Sequence(thing, {first, second})->Then([&] { order.push_back(3); });
  heart.Frames(5);
  EXPECT_EQ(X(), 0) << "it waits";
  heart.Frames(15);
  EXPECT_THAT(order, ElementsAre(1));
  heart.Frames(15);
  EXPECT_THAT(order, ElementsAre(1, 2, 3));
  EXPECT_EQ(X(), 8);

  Tween::MoveLocalX(thing, 18, 20)->BySpeed()->With(Ease::kLinear);
  heart.Frames(15);
  EXPECT_NEAR(X(), 13, 0.5f) << "20 units a second";
}

TEST_F(RulesOfMotion, ASequenceRepeatsFromWhereItBeganAndMayBeFinishedByItsParts) {
  int ends = 0;
  thing->SetLocalPosition({2, 0});
  const auto move = [&](float x) {
    return Tween::MoveLocalX(thing, x, 0.5f)->With(Ease::kLinear)->Then([&] { ++ends; });
  };
  TweenRef walk = Tween::Sequence(thing, {move(10), move(20)})->Repeat(-1);
  for (int round = 0; round < 3; ++round) {
    heart.Frames(15);
    EXPECT_NEAR(X(), 6, 0.5f) << round;
    heart.Frames(30);
    EXPECT_NEAR(X(), 15, 0.5f) << round;
    heart.Frames(15);
  }
  heart.Frames(2);
  EXPECT_EQ(ends, 6);
  walk->Stop();

  walk = Tween::Sequence(thing, {move(10)->Then([&] { walk->Finish(); }), move(20), move(30)});
  heart.Frames(40);
  EXPECT_EQ(X(), 30);
  EXPECT_EQ(ends, 8);

  Ref<Object> other = Object::Create("Other");
  TweenRef lost = Tween::MoveLocalX(other, 1, 0.2f)->Then([&] { ++ends; });
  Tween::Sequence(thing, {lost, move(40)});
  heart.Frames(6);
  other->DestroyNow();
  heart.Frames(37);
  lost->Finish();
  EXPECT_EQ(X(), 40) << "it goes on without a part that is gone";
  EXPECT_EQ(ends, 9);
}

TEST_F(RulesOfMotion, ASequenceMayGoBackAndBePartOfAnother) {
  struct Case {
    const char* name;
    bool backAndForth;
    std::vector<float> x;  // in the middle of each part
    int ends;
  };
  const Case cases[] = {{"each round anew", false, {5, 15, 25, 5, 15, 25, 5, 15, 25}, 12},
                        {"back and forth", true, {5, 15, 25, 25, 15, 5, 5, 15, 25}, 8}};
  for (const Case& c : cases) {
    int ends = 0;
    thing->SetLocalPosition({});
    const auto move = [&](float x) {
      return Tween::MoveLocalX(thing, x, 0.5f)->With(Ease::kLinear)->Then([&] { ++ends; });
    };
    const TweenRef first = Tween::Sequence(thing, {move(10), move(20)})->Then([&] { ++ends; });
    const TweenRef walk = Tween::Sequence(thing, {first, move(30)})->Repeat(3, c.backAndForth);
    heart.Frames(15);
    for (float x : c.x) {
      EXPECT_NEAR(X(), x, 0.5f) << c.name;
      heart.Frames(30);
    }
    EXPECT_FALSE(walk->IsRunning()) << c.name;
    EXPECT_EQ(ends, c.ends) << c.name;
  }
}

TEST_F(RulesOfMotion, APartOfASequenceBelongsToItsThing) {
  Ref<Object> other = Object::Create("Other");
  const auto move = [&](float x) { return Tween::MoveLocalX(thing, x, 0.5f)->With(Ease::kLinear); };
  TweenRef walk = Tween::Sequence(other, {move(10), Tween::MoveLocalX(other, 10, 0.5f)})->Repeat(-1);
  heart.Frames(15);
  EXPECT_TRUE(Tween::IsAnyRunning(thing));
  Tween::StopAll(thing);
  EXPECT_FALSE(Tween::IsAnyRunning(thing));
  heart.Frames(70);  // into the next round, and not to the same place of it
  EXPECT_NEAR(X(), 5, 0.5f) << "for good";
  EXPECT_TRUE(walk->IsRunning());

  Tween::Sequence(other, {move(20), move(30)});
  heart.Frames(15);
  Tween::FinishAll(thing);
  EXPECT_EQ(X(), 30);

  Tween::Sequence(other, {Tween::ShakePosition(thing, {1, 1}, 0.3f)});
  heart.Frames(6);
  EXPECT_NE(X(), 30);
  Tween::ShakePosition(thing, {1, 1}, 0.3f);
  heart.Frames(20);
  EXPECT_EQ(X(), 30) << "it comes home from a swing that began in the midst of another";
}

TEST_F(RulesOfMotion, APathIsWalkedAtEvenSpeedAndASwingComesHome) {
  Tween::MoveAlong(thing, {{0, 0}, {1, 0}, {10, 0}}, 1)->With(Ease::kLinear);
  heart.Frames(30);
  EXPECT_NEAR(X(), 5, 0.4f);
  heart.Frames(31);
  EXPECT_NEAR(X(), 10, 0.01f);
  Tween::ShakePosition(thing, {1, 1}, 0.3f);
  Tween::PunchScale(thing, {0.1f, 0.1f}, 0.2f);
  heart.Frames(6);
  EXPECT_NE(X(), 10);
  Tween::ShakePosition(thing, {1, 1}, 0.3f);  // begins in the midst of the other
  heart.Frames(20);
  EXPECT_EQ(thing->LocalPosition(), Vec3(10, 0));
  EXPECT_EQ(thing->LocalScale(), Vec3(1, 1, 1));

  Tween::Refuse(thing)->Then([&] { thing->DestroyNow(); });
  heart.Frames(2);
  Tween::Refuse(thing);
  heart.Frames(2);
  EXPECT_FALSE(thing);
  EXPECT_THAT(heart.lines, ElementsAre());
}

TEST_F(RulesOfMotion, EasingsBeginAndEndWhereTheyShould) {
  for (int i = 0; i <= int(Ease::kInOutBounce); ++i) {
    EXPECT_NEAR(Eased(Ease(i), 0), 0, 1e-4f) << i;
    EXPECT_NEAR(Eased(Ease(i), 1), 1, 1e-4f) << i;
  }
  Curve curve({{0, 0}, {1, 2}, {2, 0}});
  EXPECT_NEAR(curve.At(1), 2, 1e-5f);
  EXPECT_NEAR(curve.At(0.999f), 2, 0.01f) << "smooth at its top";
  EXPECT_EQ(curve.At(-1), 0);
  curve = Curve({{0, 0}, {1, 2}, {3, 2}, {4, 0}});
  for (float time : {1.1f, 2.0f, 2.9f}) EXPECT_EQ(curve.At(time), 2) << "at rest, so nothing is painted";
}

// --- Clips ---

Ref<AnimationClip> Rise(float seconds, float to) {
  auto clip = New<AnimationClip>();
  clip->seconds = seconds;
  AnimationClip::Track track;
  track.what = "y";
  track.curve = Curve({{0, 0}, {seconds, to}});
  clip->tracks.push_back(track);
  return clip;
}

TEST_F(RulesOfMotion, TheStatePlayerKeepsTriggersAndBeginsAnewWhenShown) {
  Ref<Animator> animator = thing->Add<Animator>();
  animator->states = {
      {"Idle", nullptr, "", 1}, {"Open", Rise(0.2f, 5), "Showed", 1}, {"Showed", nullptr, "", 1}};
  animator->moves = {{"Idle", "show", "Open", true}, {"Showed", "hidden", "Idle", true}};
  animator->SetTrigger("hurry");  // nobody takes it
  animator->SetTrigger("show");
  heart.Frames(2);
  EXPECT_EQ(animator->CurrentState(), "Open");
  heart.Frames(15);
  EXPECT_EQ(animator->CurrentState(), "Showed");
  EXPECT_EQ(thing->LocalPosition().y, 5);
  animator->SetBool("hidden", true);
  heart.Frames(1);
  EXPECT_EQ(animator->CurrentState(), "Idle");
  animator->SetBool("hidden", false);
  animator->Play("Showed");
  thing->SetActive(false);
  thing->SetActive(true);
  EXPECT_EQ(animator->CurrentState(), "Idle");
}

class Echo : public Component {
 public:
  int calls = 0;
  void Again() {
    if (++calls < 3) Get<Animation>()->Play();
  }
};
REGISTER(Echo, Again);

TEST_F(RulesOfMotion, AClipMayBeginItselfAnewAtItsEnd) {
  Ref<Animation> animation = thing->Add<Animation>();
  Ref<Echo> echo = thing->Add<Echo>();
  animation->clips = {Rise(0.2f, 5)};
  animation->clips[0]->moments = {{0.2f, "Again"}};
  animation->Play();
  heart.Frames(60);
  EXPECT_EQ(echo->calls, 3);
  EXPECT_FALSE(animation->IsPlaying());
}

// --- Sounds ---

TEST_F(RulesOfMotion, SoundsEndInTimeWithoutADevice) {
  auto clip = New<Clip>();
  clip->seconds = 0.5f;
  Ref<AudioSource> source = thing->Add<AudioSource>();
  source->clip = clip;
  source->Play();
  heart.Frames(28);
  EXPECT_TRUE(source->IsPlaying());
  heart.Frames(4);
  EXPECT_FALSE(source->IsPlaying());
  source->loops = true;
  source->Play();
  heart.Frames(100);
  EXPECT_TRUE(source->IsPlaying());
  source->Pause();
  EXPECT_FALSE(source->IsPlaying());
  source->Resume();
  EXPECT_TRUE(source->IsPlaying());
  thing->SetActive(false);
  EXPECT_FALSE(source->IsPlaying()) << "it ends with its object's activity";

  Audio& audio = *heart.app.audio;
  thing->SetActive(true);
  source->isMusic = true;
  source->Play();
  source->Pause();
  int heard = audio.PlayedCount("");
  audio.PlayMusic(clip);
  EXPECT_EQ(audio.PlayedCount(""), heard + 1) << "a halted track gives way at once";
  audio.PlayMusic(New<Clip>());
  heard = audio.PlayedCount("");
  audio.StopAll();
  heart.Frames(60);
  EXPECT_EQ(audio.PlayedCount(""), heard) << "nor does the track begin that waited for its turn";
}

// What would be heard goes into a file: a level tone, which falls to nothing when the player wants no sound.
TEST_F(RulesOfMotion, WhatIsSilencedInTheMidstOfAWaveDoesNotClick) {
  constexpr char kWaveFile[] =
      "RIFF\x24\0\6\0WAVEfmt \x10\0\0\0\1\0\1\0\x44\xac\0\0\x44\xac\0\0\1\0\x08\0data\0\0\6";
  const std::string file = Join(testing::TempDir(), "kivora-heard-", getpid());
  setenv("SDL_AUDIODRIVER", "disk", 1), setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
  auto tone = New<Clip>();
  tone->seconds = 8;
  tone->bytes = std::string(kWaveFile, sizeof kWaveFile) + std::string(0x60000, '\xa0');
  Audio audio(true);
  auto hear = [&] {  // a few more buffers
    audio.Update(0.02f);
    const size_t wanted = std::filesystem::file_size(file) + 20'000;
    while (std::filesystem::file_size(file) < wanted) std::this_thread::sleep_for(5ms);
  };
  audio.PlayOnce(tone);
  hear();
  audio.effectsOn = false;
  hear();
  std::ifstream heard(file, std::ios::binary);
  int high = 0, between = 0;
  for (int16_t one; heard.read(reinterpret_cast<char*>(&one), sizeof one);) {
    high += one > 8000;
    between += one > 1000 && one < 7000;
  }
  std::filesystem::remove(file);
  EXPECT_GT(high, 1000);
  EXPECT_GT(between, 100) << "it glides from one to the other";
}

}  // namespace
}  // namespace engine
