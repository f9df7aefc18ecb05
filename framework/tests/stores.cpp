#include "engine/device/desktop.h"
#include "engine/store/files.h"
#include "engine/tests/heart.h"
#include "framework/data_manager.h"
#include "framework/game_file.h"
#include "framework/player_prefs.h"

namespace framework {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

struct Place {
  std::string name;
  int level = 1;
  bool operator==(const Place&) const = default;
};
REGISTER_RECORD(Place, name, level);

using Plain = DataManagerOf<DataSettings{.folder = "plain_data"}>;
using Ascii = DataManagerOf<DataSettings{.folder = "ascii_data", .cipher = TextCipher::kAscii}>;
using Utf8 =
    DataManagerOf<DataSettings{.folder = "utf8_data", .cipher = TextCipher::kUtf8, .hasPlainLists = true}>;

class Stores : public testing::Test {
 protected:
  Stores() { heart.app.device = std::make_shared<FakeDevice>(); }
  std::string PathOf(const std::string& file) const { return heart.app.options.dataFolder + "/" + file; }
  std::string FileText(const std::string& file) const { return ReadFile(PathOf(file)); }
  Heart heart;
};

// Texts that lie on players' disks.
TEST_F(Stores, TheHubWritesItsValuesAsReadableTexts) {
  auto data = DataManager::instance;
  data->Save(150, "balance_to_unlock_games");
  data->SaveArray(std::vector<std::string>{"blocks"}, "played_game_ids");
  data->SaveDictionary(std::map<std::string, int>{{"blocks", 2}}, "games_open_count");
  data->Save(0.1 + 0.2, "number");
  data->Save(Date{2025, 12, 31, 23, 59, 58}, "date");
  data->SetInt("a", 7);
  data->SetBool("b", true);
  data->SetString("c", "d");
  const std::pair<const char*, const char*> files[] = {
      {"balance_to_unlock_games", R"({"value":150})"},
      {"played_game_ids", R"({"array":["blocks"]})"},
      {"games_open_count", R"({"array":["blocks"]}-dict-{"array":[2]})"},
      {"number", "0.3"},
      {"date", R"({"value":"12/31/2025 23:59:58"})"},
      {"_dictInt", R"({"array":["a","bool_b"]}-dict-{"array":[7,1]})"},
      {"_dictStr", R"({"array":["c"]}-dict-{"array":["d"]})"}};
  for (auto [key, text] : files) EXPECT_EQ(FileText(std::string("data/") + key), text);
}

TEST_F(Stores, GamesHideKeysAndTextsUnderTheDevicesId) {
  Utf8::instance->Save("Grüße", "greeting");
  Ascii::instance->Save("Grüße", "greeting");
  EXPECT_EQ(FileText("utf8_data/Z3JlZXRpbmc="), "hXJs1clPUrcjed+j1dg4uDQ+vkt7BUYBEmScguAFpcw=");
  EXPECT_EQ(FileText("ascii_data/Z3JlZXRpbmc="), "+dFpSJaew9TnbOU3KEHULkoIkqaw5oXNtMQoIT9sq74=");
  EXPECT_EQ(Utf8::instance->Load<std::string>("greeting"), "Grüße");
  EXPECT_EQ(Ascii::instance->Load<std::string>("greeting"), "Gr??e");
}

template <class Manager>
class EveryStore : public Stores {};
using Managers = testing::Types<DataManager, Plain, Ascii, Utf8>;
TYPED_TEST_SUITE(EveryStore, Managers);

TYPED_TEST(EveryStore, GivesBackWhatItWasGivenAlsoAfterARestart) {
  const std::vector<Place> places{{"hill", 2}, {"lake", 3}};
  auto data = TypeParam::instance;
  data->Save(places[0], "record");
  data->Save(places, "list as a value");
  data->SaveList(places, "list");
  data->SaveDictionary(std::map<int, Place>{{4, places[1]}}, "dictionary");
  data->Save(TimeSpan(std::chrono::seconds(-90)), "span");
  data->Save(12.5, "double");
  data->Save(*Decimal::Parse("12.50"), "decimal");
  data->SetInt("small", -3);
  data->SetBool("small", true);
  TypeParam::Dispose();
  EXPECT_EQ(data->template Load<Place>("record"), places[0]);
  EXPECT_EQ(data->template LoadList<Place>("list"), places);
  EXPECT_THAT((data->template LoadDictionary<int, Place>("dictionary")), ElementsAre(Pair(4, places[1])));
  EXPECT_EQ(data->template Load<TimeSpan>("span"), std::chrono::seconds(-90));
  EXPECT_EQ(data->LoadDouble("double"), 12.5);
  EXPECT_EQ(data->LoadDecimal("decimal").Text(), "12.50");
  EXPECT_EQ(data->GetInt("small"), -3);
  EXPECT_TRUE(data->GetBool("small"));
  EXPECT_TRUE(data->HasKey("record"));
}

TYPED_TEST(EveryStore, ReadsWhatWasNeverStoredAsTheDefault) {
  auto data = TypeParam::instance;
  EXPECT_EQ(data->template Load<int>("new"), 0);
  EXPECT_FALSE(data->template Load<std::optional<Place>>("new"));
  EXPECT_THAT(data->template LoadArray<int>("new"), IsEmpty());
  EXPECT_THAT((data->template LoadDictionary<int, int>("new")), IsEmpty());
  EXPECT_EQ(data->LoadDateTime("new"), (Date{1, 1, 1}));
  EXPECT_EQ(data->GetInt("new", 5), 5);
  EXPECT_TRUE(data->GetBool("new", true));
  EXPECT_EQ(data->GetString("new", "x"), "x");
  EXPECT_FALSE(data->HasKey("new"));
}

TYPED_TEST(EveryStore, DamagedSmallValuesAreSetAsideAndBeginAnew) {
  auto data = TypeParam::instance;
  data->SetInt("level", 4);
  std::string file;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(this->PathOf("")))
    if (entry.is_regular_file()) file = entry.path();
  WriteFile(file, this->FileText(file.substr(this->PathOf("").size())).substr(0, 20));
  TypeParam::Dispose();
  EXPECT_EQ(data->GetInt("level", 1), 1);
  data->SetInt("level", 2);
  TypeParam::Dispose();
  EXPECT_EQ(data->GetInt("level", 1), 2);
  EXPECT_TRUE(std::filesystem::exists(file + ".damaged"));
}

TEST_F(Stores, ADamagedFileIsAnErrorForGamesAndSetAsideByTheHub) {
  for (const char* text : {"{\"val", "3.5", "[]"}) {
    WriteFile(PathOf("plain_data/key"), text);
    WriteFile(PathOf("data/key"), text);
    EXPECT_THROW(Plain::instance->Load<int>("key"), DataError) << text;
    EXPECT_EQ(DataManager::instance->Load<int>("key"), 0) << text;
    EXPECT_FALSE(std::filesystem::exists(PathOf("data/key"))) << text;
  }
  Ascii::instance->Save(1, "key");
  heart.app.device = std::make_shared<FakeDevice>();
  static_cast<FakeDevice&>(*heart.app.device).id = "another device";
  EXPECT_THROW(Ascii::instance->Load<int>("key"), DataError);
}

TEST_F(Stores, AFullDiskEndsNoMoveOfAGameThatGoesOnWithoutIt) {
  WriteFile(PathOf("data"), "a file where the folder should be");
  WriteFile(PathOf("plain_data"), "another one");
  const size_t before = heart.lines.size();
  for (int move = 0; move < 3; ++move) DataManager::instance->Save(move, "moves");
  DataManager::instance->Save(150, "stars");
  EXPECT_EQ(heart.lines.size(), before + 1) << "one line for the series";
  EXPECT_EQ(DataManager::instance->Load<int>("moves"), 2) << "it holds all the same";
  EXPECT_THROW(Plain::instance->Save(1, "moves"), FileError);

  std::filesystem::remove(PathOf("data"));
  DataManager::instance->Save(3, "moves");
  DataManager::Dispose();
  EXPECT_EQ(DataManager::instance->Load<int>("moves"), 3);
  EXPECT_EQ(DataManager::instance->Load<int>("stars"), 150) << "what had to wait follows";

  std::filesystem::remove_all(PathOf("data"));
  WriteFile(PathOf("data"), "a file again");
  DataManager::instance->Save(200, "stars");
  std::filesystem::remove(PathOf("data"));
  DataManager::Dispose();
  EXPECT_EQ(DataManager::instance->Load<int>("stars"), 200) << "at the latest when the game is closed";
}

TEST_F(Stores, AGameFileThatFoundNoRoomIsReadAllTheSame) {
  const std::string path = PathOf("run/board");
  WriteFile(PathOf("run"), "a file where the folder should be");
  const size_t before = heart.lines.size();
  EXPECT_FALSE(HasGameFile(path));
  for (const char* board : {"first", "second"}) EXPECT_FALSE(WriteGameFile(path, board));
  EXPECT_EQ(heart.lines.size(), before + 1) << "one line for the series";
  EXPECT_TRUE(HasGameFile(path));
  EXPECT_EQ(ReadGameFile(path), "second");

  std::filesystem::remove(PathOf("run"));
  EXPECT_TRUE(WriteGameFile(path, "third"));
  EXPECT_EQ(ReadFile(path), "third");
  EXPECT_EQ(ReadGameFile(path), "third");
}

TEST_F(Stores, DictionaryTextsAreReadWithCare) {
  auto read = [](const char* text) { return Plain::instance->DeserealizeDictionary<std::string, int>(text); };
  EXPECT_THAT(read(R"({"array":["a","b","c"]}-dict-{"array":[1,2]})"), IsEmpty());
  EXPECT_THROW(read(R"({"array":["a","a"]}-dict-{"array":[1,2]})"), DataError);
  EXPECT_THROW(read(R"({"array":["a"]})"), DataError);
  EXPECT_THROW(read(R"({}-dict-{})"), DataError);
  EXPECT_THAT((Utf8::instance->DeserealizeDictionary<std::string, int>(R"({}-dict-{})")), IsEmpty());
}

TEST(TimeSpans, HaveOneText) {
  using namespace std::chrono;
  const std::pair<TimeSpan, const char*> spans[] = {{seconds(0), "00:00:00"},
                                                    {hours(25) + seconds(3), "1.01:00:03"},
                                                    {-minutes(90), "-01:30:00"},
                                                    {-days(2) - milliseconds(50), "-2.00:00:00.0500000"}};
  for (auto [span, text] : spans) {
    EXPECT_EQ(TimeSpanText(span), text);
    EXPECT_EQ(ParseTimeSpan(text), span);
  }
  for (const char* wrong : {"", "5", "01:02", "01:60:00", "00:00:00.5", "x.00:00:00"})
    EXPECT_EQ(ParseTimeSpan(wrong), std::nullopt) << wrong;
}

TEST(TimeSpans, AWaitIsNeverLongerThanItsPeriod) {
  constexpr double kDay = 86400, kNow = 1e9;
  const struct {
    double last, left, stored;
  } cases[] = {{kNow - 2 * kDay, 0, 0}, {kNow - 100, kDay - 100, 0}, {kNow + 365 * kDay, kDay, kNow}};
  for (const auto& one : cases) {
    double stored = 0;
    EXPECT_EQ(SecondsLeft(one.last, kDay, kNow, [&](double now) { stored = now; }), one.left);
    EXPECT_EQ(stored, one.stored);
  }
  EXPECT_EQ(CountdownText(7 * 3600 + 5 * 60 + 9.5), "07:05:09");
  EXPECT_EQ(CountdownText(100 * 3600), "100:00:00");
  EXPECT_EQ(CountdownText(309, false), "05:09");
  EXPECT_EQ(CountdownText(-1), "00:00:00");
}

TEST(Ciphers, KeepWholeBlocksAndNames) {
  constexpr const Cryptography* cipher = CryptographyOf<TextCipher::kUtf8>::instance;
  EXPECT_EQ(cipher->EncryptString("", "key").size(), 24u);
  EXPECT_EQ(cipher->EncryptString("sixteen letters!", "key").size(), 44u);
  EXPECT_EQ(cipher->ToBase64("???"), "Pz8-");
  std::string text = cipher->EncryptString("secret", "key");
  EXPECT_EQ(cipher->DecryptString(" " + text + "\n", "key"), "secret");
  for (const std::string& damaged :
       {text.substr(1), text + "====", "*" + text.substr(1), std::string("AAAA")})
    EXPECT_THROW(cipher->DecryptString(damaged, "key"), DataError) << damaged;
  EXPECT_THAT(cipher->PassCryptography("x"), testing::MatchesRegex("[0-9A-F]+"));
  EXPECT_EQ(CryptographyManager::instance->DecryptString("plain", "any"), "plain");
}

TEST_F(Stores, PreferencesStandUnderTheGamesPrefix) {
  using Duel = PlayerPrefsOf<"duel">;
  Duel::SetInt("level", 2);
  PlayerPrefsOf<"">::SetInt("level", 3);
  Duel::SetDouble("sum", 0.1 + 0.2);
  Duel::SetBool("on", true);
  EXPECT_EQ(Stored().GetInt("duel_level"), 2);
  EXPECT_EQ(Stored().GetInt("_level"), 3);
  EXPECT_EQ(Stored().GetText("duel_sum"), "0.3");
  EXPECT_EQ(Duel::GetDouble("sum"), 0.3);
  EXPECT_EQ(Duel::GetDouble("none", 1.5), 1.5);
  Duel::SetString("sum", "many");
  EXPECT_EQ(Duel::GetDouble("sum", 4), 4);
  EXPECT_TRUE(Duel::GetBool("on"));
  Duel::SetInt("on", 2);
  EXPECT_FALSE(Duel::GetBool("on", true));
  Duel::DeleteAll();
  Duel::DeleteKey("on");
  EXPECT_TRUE(Duel::HasKey("level"));
  EXPECT_FALSE(Duel::HasKey("on"));
}

// Texts that lie on players' disks.
TEST_F(Stores, PreferencesKeepListsAsSingleTexts) {
  using Duel = PlayerPrefsOf<"duel">;
  const std::pair<std::vector<std::string>, const char*> texts[] = {
      {{"1", "2", "3"}, "AwEBAQ==|123"}, {{}, "Aw==|"}, {{"", "Grüße", "😀|"}, "AwAFAw==|Grüße😀|"}};
  for (const auto& [items, text] : texts) {
    Duel::SetStringArray("list", items);
    EXPECT_EQ(Duel::GetString("list"), text);
    EXPECT_EQ(Duel::GetStringArray("list"), items);
  }
  const std::pair<std::vector<bool>, const char*> flags[] = {{{true, false, true}, "AgMAAAAF"},
                                                             {{}, "AgAAAAA="}};
  for (const auto& [items, text] : flags) {
    Duel::SetBoolArray("flags", items);
    EXPECT_EQ(Duel::GetString("flags"), text);
    EXPECT_EQ(Duel::GetBoolArray("flags"), items);
  }
  EXPECT_THAT(Duel::GetStringArray("none"), IsEmpty());
  EXPECT_THAT(Duel::GetBoolArray("none"), IsEmpty());
  EXPECT_THAT(heart.lines, IsEmpty());
}

TEST_F(Stores, DamagedListsReadAsEmpty) {
  using Duel = PlayerPrefsOf<"duel">;
  const std::string corrupt = "Corrupt preference file for list";
  const std::pair<const char*, std::string> texts[] = {{"", corrupt},
                                                       {"Aw=|", corrupt},
                                                       {"*w==|", corrupt},
                                                       {"AwU=|1234", corrupt},
                                                       {"AwE=|😀", corrupt},
                                                       {"AgMAAAAF", corrupt},
                                                       {"AgM=|12", "list is not a string array"}};
  for (const auto& [text, message] : texts) {
    Duel::SetString("list", text);
    EXPECT_THAT(Duel::GetStringArray("list"), IsEmpty()) << text;
    EXPECT_EQ(heart.lines.back(), message) << text;
  }
  const std::pair<const char*, std::string> flags[] = {{"", corrupt},
                                                       {"AgM=", corrupt},
                                                       {"AgkAAAAF", corrupt},
                                                       {"Av////8F", corrupt},
                                                       {"AwMAAAAF", "list is not a boolean array"}};
  for (const auto& [text, message] : flags) {
    Duel::SetString("list", text);
    EXPECT_THAT(Duel::GetBoolArray("list"), IsEmpty()) << text;
    EXPECT_EQ(heart.lines.back(), message) << text;
  }
  Duel::SetStringArray("list", {"kept"});
  Duel::SetStringArray("list", {std::string(256, 'a')});
  EXPECT_EQ(heart.lines.back(), "Strings cannot be longer than 255 characters when setting list");
  EXPECT_THAT(Duel::GetStringArray("list"), ElementsAre("kept"));
}

}  // namespace
}  // namespace framework
