#include "engine/tests/heart.h"
#include "games/match3/configure.h"
#include "games/match3/sounds.h"

namespace duvovorarevuvuvi {
namespace {

TEST(Audio, WhatManyPiecesSetOffSoundsOnce) {
  Heart heart;
  Ref<AudioManager> audio = Object::Create("audio")->Add<AudioManager>();
  audio->efxSource = audio->Add<AudioSource>();
  audio->drop = audio->swap = New<Clip>();
  auto played = [&] { return heart.app.audio->PlayedCount(""); };
  audio->DropAudio();  // the switch is off at first, but it rests all the same
  PlayerPrefsManager::SetInt("sound_on", 1);
  audio->DropAudio();
  EXPECT_EQ(played(), 0);
  audio->SwapAudio();
  audio->SwapAudio();
  EXPECT_EQ(played(), 2);
  heart.Frames(20);
  audio->DropAudio();
  EXPECT_EQ(played(), 3);

  Ref<Object> second = Object::Create("second");
  second->Add<AudioManager>();
  heart.Frames(1);
  EXPECT_FALSE(second);
  EXPECT_EQ(Ref<AudioManager>(AudioManager::instance), audio);

  PlayerPrefsManager::DeleteKey("sound_on");
  Object::Create("configure")->Add<Configure>();
  EXPECT_EQ(PlayerPrefsManager::GetInt("sound_on"), 1) << "of a new player, also in a game without music";
}

}  // namespace
}  // namespace duvovorarevuvuvi
