// The game's file, and what the preferences keep beside it.
#include <unistd.h>

#include <filesystem>

#include "engine/device/wall_clock.h"
#include "engine/store/files.h"
#include "games/colour_gates/binary_xml.h"
#include "games/colour_gates/record_file.h"
#include "games/colour_gates/tests/player.h"

namespace zorvane {
namespace {

using namespace std::string_literals;

// --- The document ---

TEST(Document, ReadsEveryKindOfText) {
  const std::pair<std::string, const char*> texts[] = {{"\x81"s, "0"},
                                                       {"\x83"s, "1"},
                                                       {"\x85"s, "false"},
                                                       {"\x87"s, "true"},
                                                       {"\x89\xFB"s, "-5"},
                                                       {"\x8B\x2C\x01"s, "300"},
                                                       {"\x8D\0\0\1\0"s, "65536"},
                                                       {"\xB5\1"s, "true"},
                                                       {"\x99\2ab"s, "ab"},
                                                       {"\x9B\2\0ab"s, "ab"},
                                                       {"\x9D\2\0\0\0ab"s, "ab"},
                                                       {"\xA9"s, ""},
                                                       {"\xB7\4\xE4\0b\0"s, "äb"},
                                                       {"\x98\1a\x99\1b"s, "ab"},
                                                       {"\x98\1a\1"s, "a"},
                                                       {"\xA4\x82\x98\1a\xA7"s, "1 a"},
                                                       {"\x93\0\0\0\0\0\0\xF8\x3F"s, "1.5"},
                                                       {"\2\1x\x99\1a"s, "a"}};
  for (const auto& [record, text] : texts) EXPECT_EQ(ReadBinaryXml("\x40\1e" + record).text, text);
}

TEST(Document, KnowsItsNamespaces) {
  // <r xmlns="u" xmlns:b="v"><b:x i:nil="true"/><y/></r>
  const XmlElement root = ReadBinaryXml("\x40\1r\x08\1u\x09\1b\1v\x5F\1x\x2E\3nil\x86\1\x40\1y\1\1"s);
  ASSERT_TRUE(root.Find("v", "x"));
  EXPECT_TRUE(root.Find("v", "x")->isNil);
  EXPECT_TRUE(root.Find("u", "y"));
  EXPECT_FALSE(root.Find("u", "x"));
}

// --- The record ---

class Saves : public Player {
 protected:
  static std::string File() { return SaveLoad::GetSavePath("Zorvane"); }
  static void Reload() { SaveLoad::LoadSavedGame(); }
};

TEST_F(Saves, BeginWithOneCharacterAndAllLevelsLocked) {
  const GameInfo& info = SaveLoad::SavedGame();
  EXPECT_EQ(info.charInfos.size(), 30u);
  EXPECT_TRUE(info.charInfos[0].isUnlocked);
  EXPECT_FALSE(info.charInfos[1].isUnlocked);
  EXPECT_EQ(info.charInfos[29].price, 165);
  EXPECT_EQ(info.normalLives, 10);
  EXPECT_EQ(info.levelLives, 5);
  for (const LevelMode& mode : LevelMode::All()) {
    EXPECT_EQ((info.*mode.levels).size(), 100u);
    EXPECT_TRUE((info.*mode.levels)[99]._isLocked);
    EXPECT_EQ(PlayerPrefsManager::GetBoolArray(Join(mode.word, "LevelLocked")), std::vector<bool>(100, true));
  }
  const std::string bytes = ReadFile(File());
  EXPECT_EQ(bytes.substr(0, 60),
            "\x40\x08GameInfo\x08\x2Fhttp://schemas.datacontract.org/2004/07/zorvane\x09");
  EXPECT_EQ(ToJson(DeserializeObject<GameInfo>(bytes)), ToJson(info));
}

TEST_F(Saves, KeepsWhatWasWonAndBought) {
  SaveLoad::Earn(40);
  SaveLoad::UnlockCharacter("3");
  SaveLoad::SaveCurrentLevel("Cave", 1);
  SaveLoad::UnlockLevel("Cave", 1);
  SaveLoad::UnlockLevel("Cave", 101);  // there is none
  SaveLoad::SavedGame().lastGameMode = GameMode::kSplitMode;
  EXPECT_TRUE(SaveLoad::SaveGame());
  play.Restart();
  const GameInfo& info = SaveLoad::SavedGame();
  EXPECT_EQ(info.coins, 40);
  EXPECT_TRUE(info.charInfos[2].isUnlocked);
  EXPECT_FALSE(info.caveLevels[0]._isLocked);
  EXPECT_TRUE(info.caveLevels[1]._isLocked);
  EXPECT_EQ(info.lastGameMode, GameMode::kSplitMode);
}

TEST_F(Saves, AFullDiskTakesNothingBack) {
  const std::string inTheWay = Join(File(), ".draft-", ::gettid(), "~");
  std::filesystem::create_directory(inTheWay);
  play.ExpectError("not saved");
  SaveLoad::UnlockCharacter("3");
  Reload();  // as every way back to the menu does
  EXPECT_TRUE(SaveLoad::SavedGame().charInfos[2].isUnlocked);
  std::filesystem::remove(inTheWay);
  play.Restart();
  EXPECT_TRUE(SaveLoad::SavedGame().charInfos[2].isUnlocked);
}

// What the file knew comes back from the preferences, whatever became of it.
TEST_F(Saves, SurviveDamage) {
  SaveLoad::UnlockCharacter("3");
  SaveLoad::SaveCurrentLevel("Split", 2);
  for (int level : {1, 2}) SaveLoad::UnlockLevel("Split", level);
  const std::string whole = ReadFile(File());
  Random chance(7);
  for (int copy = 0; copy < 200; ++copy) {
    std::string damaged = whole;
    if (copy % 2) damaged.resize(size_t(chance.Below(int(whole.size()))));
    for (int i = 0; i < 3 && !damaged.empty(); ++i) chance.Pick(damaged) = char(chance.Below(256));
    WriteFile(File(), damaged, false);
    Reload();
    const GameInfo& info = SaveLoad::SavedGame();
    ASSERT_EQ(SaveLoad::GetCurrentLevel("Split"), 2);
    ASSERT_TRUE(copy % 2 == 0 || !info.splitLevels.at(1)._isLocked) << copy;
  }
  EXPECT_TRUE(std::filesystem::exists(File() + ".damaged"));
}

TEST_F(Saves, SurviveTheLossOfThePreferences) {
  SaveLoad::Earn(40);
  SaveLoad::SaveScore(12);
  SaveLoad::SaveCurrentLevel("Cave", 1);
  SaveLoad::UnlockLevel("Cave", 1);
  SaveLoad::SaveGame();
  Stored().DeleteAll();
  Reload();
  EXPECT_EQ(SaveLoad::GetCoin(), 40);
  EXPECT_EQ(SaveLoad::GetHighcore(), 12);
  EXPECT_EQ(SaveLoad::GetCurrentLevel("Cave"), 1);
  SaveLoad::UnlockCharacter("2");
  EXPECT_TRUE(SaveLoad::SavedGame().charInfos[1].isUnlocked);
}

TEST_F(Saves, FillInWhatAnOlderFileLacks) {
  GameInfo old = GameInfo::New(3, 3);
  old.caveLevels.clear();
  old.charInfos.resize(28);
  ASSERT_TRUE(SaveLoad::SaveGameInfo(old, "Zorvane"));
  SaveLoad::SaveCurrentLevel("Cave", 7);
  SaveLoad::SaveCurrentVersion("0.9");
  play.Restart();
  const GameInfo& info = SaveLoad::SavedGame();
  EXPECT_EQ(info.caveLevels.size(), 100u);
  EXPECT_EQ(SaveLoad::GetCurrentLevel("Cave"), 0);
  EXPECT_EQ(info.normalLives, 3);
  ASSERT_EQ(info.charInfos.size(), 30u);
  EXPECT_EQ(info.charInfos[28].price, 5 * 28 + 15 + 20);
  EXPECT_EQ(info.charInfos[29].price, info.charInfos[28].price + 5);
}

TEST_F(Saves, KnowTheMinute) {
  auto at = [](int day, int hour, int minute) { return Date{2021, 3, day, hour, minute}.Seconds(); };
  SaveLoad::SaveLastPrizeDate(at(7, 18, 5) + 30);
  EXPECT_EQ(PlayerPrefsManager::GetString("LastPrizeDate"), "07-03-2021 18:05");
  const std::pair<double, bool> spins[] = {{at(8, 0, 4), false}, {at(8, 0, 5), true}};
  for (auto [now, isFree] : spins) {
    play.wallClock().Set(now);
    EXPECT_EQ(SaveLoad::CanUsePrizeWheel(), isFree);
  }
  SaveLoad::SaveLimitedLivesDate(at(7, 23, 59));
  const std::tuple<double, int, bool> refills[] = {
      {at(7, 23, 59), 0, true}, {at(8, 0, 0), 0, false}, {at(8, 0, 0), 1, true}, {at(9, 0, 0), 1, false}};
  for (auto [now, days, isLimited] : refills) {
    play.wallClock().Set(now);
    EXPECT_EQ(SaveLoad::IsLimitedLivesDate(days), isLimited);
  }
  for (const char* text :
       {"", "7-03-2021 18:05", "31-02-2021 18:05", "07-03-2021 18:05 ", "07-03-2021 25:05"}) {
    PlayerPrefsManager::SetString("LastPrizeDate", text);
    EXPECT_FALSE(SaveLoad::GetLastPrizeDate()) << text;
  }
}

}  // namespace
}  // namespace zorvane
