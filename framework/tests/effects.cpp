#include "framework/effects.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "framework/spare/effects.h"

namespace framework {
namespace {

TEST(ScaleAnimation, BeatsOnceAndComesToRest) {
  Play play("framework_sample");
  Ref<Object> heart = Object::Create("Heart");
  heart->SetLocalScale(2);
  Ref<ScaleAnimation> beat = heart->Add<ScaleAnimation>();
  auto framesOfBeat = [&] {
    int frames = 0;
    while (heart->LocalScale().x != 2 && frames < 100) play.Frames(1), ++frames;
    return frames;
  };
  beat->Pulse();
  play.Run(0.15s);
  EXPECT_GT(heart->LocalScale().x, 2.2f);
  int whole = 9 + framesOfBeat();
  EXPECT_NEAR(whole, 18, 1);

  beat->Pulse();
  play.Frames(3);
  beat->Pulse();
  play.Frames(1);
  EXPECT_NEAR(framesOfBeat(), 9, 1) << "both count the same time down";

  beat->Pulse();
  play.Frames(3);
  for (bool isOn : {false, true}) heart->SetActive(isOn);
  EXPECT_EQ(heart->LocalScale().x, 2) << "hidden in the midst";

  beat->isPulsate = true;
  beat->Pulse();
  play.Run(0.15s);
  EXPECT_EQ(heart->LocalScale().x, 2);
}

TEST(MeshTextShadow, OutlivesItsText) {
  Play play("framework_sample");
  Ref<Object> screen = play.Find("Screen"), first = Object::Create("First", screen);
  Ref<Object> second = Object::Create("Second", screen);
  second->Add<Text>();
  second->Add<MeshTextShadow>()->parentText = first->Add<Text>();
  first->Get<Text>()->text = "12";
  play.Frames(1);
  first->Destroy();
  play.Frames(2);
  EXPECT_EQ(second->Get<Text>()->text, "12");
}

TEST(VideoPlayerLoader, HoldsItsFilmWhileItIsSeen) {
  Play play("framework_sample");
  Ref<Object> screen = Object::Create("Screen");
  screen->SetActive(false);
  Ref<Animation> player = screen->Add<Animation>();
  screen->Add<VideoPlayerLoader>()->pathRes = "common/motions/dots";
  screen->SetActive(true);
  EXPECT_TRUE(player->IsPlaying());
  screen->SetActive(false);
  EXPECT_TRUE(player->clips.empty());
}

}  // namespace
}  // namespace framework
