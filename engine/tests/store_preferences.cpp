#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <future>
#include <vector>

#include "engine/core/log.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"

namespace engine {
namespace {

// The errors that are logged while it lives.
class Errors {
 public:
  Errors() {
    previous_ = SetLogSink([this](const LogLine& line) {
      if (line.level == LogLevel::kError) texts.push_back(line.text);
    });
  }
  ~Errors() { SetLogSink(previous_); }
  std::vector<std::string> texts;

 private:
  LogSink previous_;
};

TEST(Preferences, KeepEveryValueWithItsTypeOverARestart) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/player/preferences";
  const std::string bytes("caf\xE9 \0 \"quoted\"\n", 16);  // texts of games are not always UTF-8
  const float kFloats[] = {0.1f, 1.0f, -0.0f, 1e-45f, 3.4028235e38f, INFINITY};
  {
    Preferences preferences(path);
    preferences.SetInt("level", -7);
    preferences.SetText("name", bytes);
    preferences.SetInt("gone", 1);
    preferences.Delete("gone");
    for (float value : kFloats) preferences.SetFloat(Join("float ", value), value);
    EXPECT_TRUE(preferences.Save());
    preferences.SetInt("level", 8);  // never saved
  }
  Preferences preferences(path);
  EXPECT_EQ(preferences.GetInt("level"), -7);
  EXPECT_EQ(preferences.GetText("name"), bytes);
  EXPECT_FALSE(preferences.Has("gone"));
  for (float value : kFloats) {
    float kept = preferences.GetFloat(Join("float ", value), 5);
    EXPECT_EQ(kept, value);
    EXPECT_EQ(std::signbit(kept), std::signbit(value));
  }

  EXPECT_EQ(preferences.GetFloat("level", 2.5f), 2.5f);
  EXPECT_EQ(preferences.GetText("level", "none"), "none");
  EXPECT_EQ(preferences.GetInt("name", 3), 3);
  EXPECT_EQ(preferences.GetInt("unknown", 4), 4);
}

TEST(Preferences, SetADamagedFileAside) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/preferences";
  {
    Preferences preferences(path);
    preferences.SetText("save", std::string(1000, 'x'));
    preferences.Save();
  }
  const std::string whole = ReadFile(path);
  const std::string nested(1'000'000, '\x81');  // lists in lists
  for (const std::string& damaged : {whole.substr(0, 500), std::string(), std::string("[1, 2]"), nested}) {
    WriteFile(path, damaged);
    Errors errors;
    Preferences preferences(path);
    EXPECT_EQ(errors.texts.size(), 1u);
    EXPECT_FALSE(preferences.Has("save"));
    EXPECT_EQ(ReadFile(path + ".damaged"), damaged);
    preferences.SetInt("new", 1);
    EXPECT_TRUE(preferences.Save());
    EXPECT_EQ(Preferences(path).GetInt("new"), 1);
  }
}

TEST(Preferences, SavedInPassingEndWithTheLastChange) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/preferences";
  {
    Preferences preferences(path);
    for (int frame = 1; frame <= 200; ++frame) {
      preferences.SetInt("frame", frame);
      preferences.SaveSoon();
    }
    EXPECT_TRUE(preferences.Save());
  }
  EXPECT_EQ(Preferences(path).GetInt("frame"), 200);
}

TEST(Preferences, TellOnceThatTheyCantBeSavedAndCatchUpLater) {
  TemporaryFolder folder;
  const std::string blocker = folder.Path() + "/player";
  WriteFile(blocker, "a file where the folder should be");
  Errors errors;
  Preferences preferences(blocker + "/preferences");
  preferences.SetInt("level", 3);
  EXPECT_FALSE(preferences.Save());
  EXPECT_FALSE(preferences.Save());
  ASSERT_EQ(errors.texts.size(), 1u);
  EXPECT_NE(errors.texts[0].find(blocker), std::string::npos);

  std::filesystem::remove(blocker);
  EXPECT_TRUE(preferences.Save());
  EXPECT_EQ(Preferences(blocker + "/preferences").GetInt("level"), 3);
}

TEST(Files, ThreadsMayWriteTheSameFile) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/picture", bytes(100000, 'x');
  const auto write = [&] {
    for (int i = 0; i < 200; ++i) WriteFile(path, bytes);
  };
  std::vector<std::future<void>> writers;
  for (int i = 0; i < 4; ++i) writers.push_back(std::async(std::launch::async, write));
  for (std::future<void>& writer : writers) EXPECT_NO_THROW(writer.get());
  EXPECT_EQ(ReadFile(path), bytes);
}

TEST(Files, WhatHasNotChangedIsWrittenOnlyByWhoWaitsForTheDisk) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/save", earlier = folder.Path() + "/earlier";
  WriteFile(path, "same");
  std::filesystem::create_hard_link(path, earlier);
  WriteFile(path, "same", false);
  EXPECT_EQ(std::filesystem::hard_link_count(earlier), 2u);
  WriteFile(path, "same");
  EXPECT_EQ(std::filesystem::hard_link_count(earlier), 1u);
  WriteFile(path, "else", false);
  EXPECT_EQ(ReadFile(path), "else");
}

TEST(Files, AFailedWriteLeavesTheOldContentAndNoDraft) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/save";
  std::filesystem::create_directory(path);  // can't be replaced by a file
  EXPECT_THROW(WriteFile(path, "new"), FileError);
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 1);
  EXPECT_THROW(ReadFile(folder.Path() + "/missing"), FileError);
  EXPECT_TRUE(IsDraft("/player/preferences.draft-1234~"));
  for (const char* ofThePlayer : {"/player/letter.txt~", "/player/report.2024~", "/player/notes.12"})
    EXPECT_FALSE(IsDraft(ofThePlayer)) << ofThePlayer;
}

}  // namespace
}  // namespace engine
