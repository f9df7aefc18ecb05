#include "tools/sounds/sounds.h"

#include <SDL_mixer.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>
#include <fstream>
#include <future>
#include <stdexcept>
#include <vector>

#include "tools/sounds/measures.h"

namespace tools {
namespace {

namespace fs = std::filesystem;
using testing::AllOf;
using testing::HasSubstr;

// Decodes files as the stage does.
class Sounds : public testing::Test {
 protected:
  void SetUp() override {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_EQ(Mix_OpenAudioDevice(kRate, AUDIO_F32SYS, 2, 1024, nullptr, 0), 0) << Mix_GetError();
    ASSERT_TRUE(Mix_Init(MIX_INIT_OGG));
  }
  void TearDown() override { Mix_CloseAudio(); }

  Stereo Decode(const SoundFile& file) {
    Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file.bytes.data(), int(file.bytes.size())), 1);
    EXPECT_TRUE(chunk) << Mix_GetError();
    if (!chunk) return {};
    auto* samples = reinterpret_cast<float*>(chunk->abuf);
    Stereo sound;
    for (size_t i = 0; i < chunk->alen / sizeof(float); i += 2) {
      sound.left.push_back(samples[i]);
      sound.right.push_back(samples[i + 1]);
    }
    Mix_FreeChunk(chunk);
    return sound;
  }
};

float BiggestStep(const std::vector<float>& sound, size_t from, size_t to) {
  float biggest = 0;
  for (size_t i = from + 1; i < to; ++i) biggest = std::max(biggest, std::abs(sound[i] - sound[i - 1]));
  return biggest;
}

std::vector<fs::path> WrittenSounds() {
  std::vector<fs::path> found;
  for (const char* room : {"content", "hub", "games", "kits"}) {
    if (!fs::exists(fs::path(HOUSE) / room)) continue;
    for (const auto& entry : fs::recursive_directory_iterator(fs::path(HOUSE) / room)) {
      std::string name = entry.path().filename();
      if (name.ends_with(".sound.yaml") || name.ends_with(".score.yaml")) found.push_back(entry.path());
    }
  }
  return found;
}

// What comes many times a second, and is as loud as others only then.
bool IsPatter(const fs::path& source) {
  const std::string name = source.filename();
  for (const char* one : {"bounce-", "count.", "defence-shot-", "ticking."}) {
    if (name.starts_with(one)) return true;
  }
  return false;
}

TEST_F(Sounds, AllOfTheHousePlayCleanly) {
  std::vector<fs::path> sources = WrittenSounds();
  ASSERT_FALSE(sources.empty());
  // Music is played at the same time: one after the other would take a busy machine minutes.
  std::vector<std::future<SoundFile>> files;
  for (const fs::path& source : sources) {
    const bool isMusic = source.native().ends_with(".score.yaml");
    files.push_back(std::async(isMusic ? std::launch::async : std::launch::deferred, RenderSound, source));
  }
  for (size_t i = 0; i < sources.size(); ++i) {
    const fs::path& source = sources[i];
    SCOPED_TRACE(source);
    const SoundFile file = files[i].get();
    const Stereo both = Decode(file);
    const Samples& sound = both.left;
    ASSERT_GT(sound.size(), 1000u);
    EXPECT_NEAR(file.seconds, float(sound.size()) / kRate, 0.001f);

    float peak = 0, mean = 0;
    for (float sample : sound) {
      peak = std::max(peak, std::abs(sample));
      mean += sample / float(sound.size());
    }
    EXPECT_LT(std::abs(mean), 0.002f);
    if (file.ending == "wav") {
      EXPECT_GE(file.seconds, 0.04f);
      EXPECT_LE(file.seconds, 1.5f);
      const double lufs = HighestLufs(sound), quietest = kMusicLufs + (IsPatter(source) ? -2 : 4);
      EXPECT_GT(lufs, quietest) << "is lost in the music";
      EXPECT_LT(lufs, kHighestLufs + 0.1) << "is louder than others";
      EXPECT_LT(Onset(sound), 0.006) << "begins late";
      EXPECT_LT(LostOnSmallSpeaker(sound), 9) << "is too low for a small speaker";
      EXPECT_LT(peak, 0.7f) << "leaves no room for a second sound";
      EXPECT_LT(std::abs(sound.front()), 0.002f) << "clicks at the start";
      EXPECT_LT(std::abs(sound.back()), 0.002f) << "clicks at the end";
    } else {
      EXPECT_GE(file.seconds, 10);
      EXPECT_LE(file.seconds, 120);
      EXPECT_NEAR(MeanLufs(both), kMusicLufs, 0.5) << "is louder or quieter than other music";
      EXPECT_LT(peak, 0.25f) << "is as loud as an effect";
      float usual =
          std::max(BiggestStep(sound, 0, 2000), BiggestStep(sound, sound.size() - 2000, sound.size()));
      EXPECT_LT(std::abs(sound.front() - sound.back()), 2 * usual + 0.001f) << "clicks where it begins again";
    }
  }
}

TEST_F(Sounds, ComeOutTheSameEveryTime) {
  for (const char* name : {"whoosh.sound.yaml", "bright.score.yaml"}) {
    fs::path source = fs::path(HOUSE) / "content/common/sounds" / name;
    EXPECT_TRUE(RenderSound(source).bytes == RenderSound(source).bytes) << name;
  }
}

TEST_F(Sounds, NameFileLineAndMistake) {
  struct Case {
    const char *name, *text, *line, *mistake;
  };
  const Case cases[] = {
      {"a.sound.yaml", "voice: wod\nnotes: C5", ":1:", "unknown voice 'wod'; expected one of marimba"},
      {"a.sound.yaml", "voice: wood\nnotes: C5 F5", ":2:", "'F5' is no note"},
      {"a.sound.yaml", "voice: wood\nnotes: C5\nlod: 1", ":3:", "unknown key 'lod'; expected one of voice"},
      {"a.sound.yaml", "voice: wood\nnotes: C5\nloud: 3",
       ":3:", "'loud' must be a number from 0.01 to 1, not '3'"},
      {"a.sound.yaml", "- { voice: wood, notes: C5 }\n- { voice: wood }", ":2:", "'notes' is missing"},
      {"a.sound.yaml", "voice: wood\nnotes: .", ":1:", "no note to hear"},
      {"a.sound.yaml", "voice: [wood\nnotes", ":", "a.sound.yaml"},
      {"a.sound.yaml", "", ":", "expected `key: value`"},
      {"a.score.yaml", "tempo: 60", ":1:", "'parts' is missing"},
      {"a.score.yaml", "parts:\n- instrument: harp\n  notes: C4 | H4", ":3:", "bar 2: 'H4' is no note"},
      {"a.score.yaml",
       "parts:\n- { instrument: harp, notes: C4 | D4 | E4 }\n- { instrument: pad, notes: C4 | D4 }",
       ":3:", "2 bars and does not fit into the 3"},
      {"a.tune.yaml", "voice: wood", ":", "expected a name that ends in"},
  };
  fs::path folder = fs::temp_directory_path() / ("sounds-" + std::to_string(getpid()));
  fs::create_directories(folder);
  for (const Case& c : cases) {
    SCOPED_TRACE(c.text);
    std::ofstream(folder / c.name) << c.text;
    try {
      RenderSound(folder / c.name);
      ADD_FAILURE() << "was accepted";
    } catch (const std::runtime_error& error) {
      EXPECT_THAT(error.what(), AllOf(HasSubstr((folder / c.name).string() + c.line), HasSubstr(c.mistake)));
    }
  }
  EXPECT_THROW(RenderSound(folder / "missing.sound.yaml"), std::runtime_error);
  fs::remove_all(folder);
}

}  // namespace
}  // namespace tools
