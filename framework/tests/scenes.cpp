// What works on a game's scene and package.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/device/desktop.h"
#include "engine/play.h"
#include "framework/input_controller.h"
#include "framework/tests/duel.h"

namespace duel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

using GeneralLoader = framework::ResourcesLoader;

class Sample : public testing::Test {
 protected:
  Sample() { play.Find("Resources")->Add<ResourcesLoader>(); }
  template <class Loader, class T>
  std::string Find(const std::string& path) {
    Ref<T> found = Loader::instance->template Load<T>(path);
    return found ? found->ShortName() : "none";
  }
  Play play{"framework_sample"};
};

TEST_F(Sample, ResourcesAreFoundByPathAndKind) {
  EXPECT_EQ((Find<ResourcesLoader, Sprite>("heart")), "heart");
  EXPECT_EQ((Find<ResourcesLoader, Sprite>("Effects/crown")), "crown");
  EXPECT_EQ((Find<ResourcesLoader, Sprite>("Effects\\Small\\bomb")), "bomb");
  EXPECT_EQ((Find<ResourcesLoader, Sprite>("coins/Diamond")), "diamond");
  for (const char* missing : {"Effects/bell", "Things/bell", "Nowhere/star", "Effects", ""})
    EXPECT_EQ((Find<ResourcesLoader, Sprite>(missing)), "none") << missing;
  std::vector<std::string> all;
  for (const Ref<Sprite>& sprite : ResourcesLoader::instance->LoadAll<Sprite>("Effects"))
    all.push_back(sprite->ShortName());
  EXPECT_THAT(all, ElementsAre("star", "crown", "bomb"));
  EXPECT_THAT(ResourcesLoader::instance->LoadAll<Sprite>("Nowhere"), IsEmpty());
}

TEST_F(Sample, GeneralStoragesHoldAnything) {
  play.Find("Resources")->Add<GeneralLoader>();
  EXPECT_EQ((Find<GeneralLoader, Sprite>("Things/bell")), "bell");
  EXPECT_EQ((Find<GeneralLoader, Sprite>("Effects/bell")), "none");  // it has a storage of its own for these
  EXPECT_TRUE(GeneralLoader::instance->Load<Object>("Things/button"));
  EXPECT_TRUE(GeneralLoader::instance->Load<Button>("Things/button"));
  EXPECT_THROW(GeneralLoader::instance->Load<Sprite>("Things/button"), DataError);
}

TEST_F(Sample, TheScreenFollowsTheLanguage) {
  play.device().language = "uk";  // nothing is chosen yet, and the table has no such column
  auto label = play.Find("Play")->GetBelow<Text>()->object->Add<TextUILocalizator>();
  label->key = "play";
  auto flag = play.Find("Flag")->Add<ImageUILocalizator>();
  flag->key = "flag";
  auto languages = play.Find("Languages")->Add<LanguageChangerDropdown>();
  play.Frames(1);
  EXPECT_EQ(play.TextOf("Play"), "Play");
  Ref<DropDown> list = play.Get<DropDown>();
  EXPECT_THAT(list->options, ElementsAre("English", "German", "Русский"));

  list->Set(1);
  EXPECT_EQ(play.TextOf("Play"), "Spielen");
  EXPECT_EQ(play.Find("Flag")->Get<Image>()->sprite->ShortName(), "crown");
  EXPECT_EQ(Localization->GetLocalizedString("quit"), "Quit");
  EXPECT_EQ(Stored().GetInt("duel_LocalizationSelected"), int(Language::German));

  label->key = "nothing";
  play.ExpectError("###[Localizator]: No translation for key nothing at path: Screen/Play/");
  Localization->ChangeLanguage(Language::Belarusian);
  EXPECT_EQ(Localization->languageSelected(), Language::Russian);
  EXPECT_EQ(play.TextOf("Play"), "Spielen");
}

TEST(Languages, WhatIsNotOfferedGivesWayToTheNearest) {
  using enum Language;
  struct {
    Language wanted;
    const char *standard, *offered;
    Language chosen;
  } const cases[] = {{French, "10", "[10,14]", French},   {Ukrainian, "10", "[10,30]", Russian},
                     {Ukrainian, "10", "[10]", English},  {Thai, "38", "[14,30]", Russian},
                     {Thai, "10", "[14,15]", French},     {Thai, "15", "[]", German},
                     {Thai, "no number", "[10]", English}};
  Play play("framework_sample");
  for (const auto& c : cases) {
    int stored = -1;
    LocalizationController kit({[&](std::string_view, int) { return stored; },
                                [&](std::string_view, int value) { stored = value; },
                                [&](const std::string& path) -> Ref<TextAsset> {
                                  auto text = New<TextAsset>();
                                  bool isList = path.ends_with("Enabled");
                                  text->text = isList ? Join("{\"langs\":", c.offered, "}") : c.standard;
                                  return text;
                                },
                                {}});
    kit.ChangeLanguage(c.wanted);
    EXPECT_EQ(kit.languageSelected(), c.chosen) << int(c.wanted) << " of " << c.offered;
    kit.languagesEnabled().clear();
    kit.languageDefault() = Language::Unknown;  // the package's own again
    kit.ChangeLanguage(c.wanted);
    EXPECT_EQ(kit.languageSelected(), kit.languageDefault());
    EXPECT_NE(kit.languageDefault(), Language::Unknown);
  }
}

TEST(Languages, TablesAreReadAsTheyAreWritten) {
  std::vector<Translation> table = LoadTranslations(
      "ignored,ENGLISH, German\n"
      "a,\"one, two\",x\n"
      "b,\"two\nlines\",typed\\nbreak\n"
      "c,\"\"ok\"\",\n"
      "d,\"\"\"a\"\"\"\n"
      "only a key\n"
      "e,1,2,3,4\n");
  ASSERT_EQ(table.size(), 2u);
  EXPECT_EQ(table[0].language, Language::English);
  EXPECT_EQ(table[1].language, Language::Unknown);
  EXPECT_THAT(table[0].texts, ElementsAre(Pair("a", "one, two"), Pair("b", "two\nlines"), Pair("c", "\"ok\""),
                                          Pair("d", "\"a\""), Pair("e", "1")));
  EXPECT_THAT(table[1].texts, ElementsAre(Pair("a", "x"), Pair("b", "typed\nbreak"), Pair("e", "2")));

  std::vector<Translation> again = LoadTranslations(SerealizeToCsv(table));
  EXPECT_EQ(again[0].texts, table[0].texts);
}

TEST_F(Sample, ThePointerTellsClicksFromDrags) {
  Ref<InputController> input = InputController::instance;
  std::vector<std::string> heard;
  Vec3 dragged;
  input->onMouseDown.Add([&] { heard.push_back("down"); });
  input->onMouseUp.Add([&] { heard.push_back("up"); });
  input->onClick.Add([&](bool isOverUi) { heard.push_back(isOverUi ? "click on the screen" : "click"); });
  input->onMouseDrag.Add([&](Vec3 move, bool) { dragged = dragged + move; });
  play.TapAt({270, 40});
  play.Tap("Play");
  EXPECT_THAT(heard, ElementsAre("down", "click", "up", "down", "click on the screen", "up"));
  heard.clear();
  play.DragAt({135, 40}, {405, 40});
  EXPECT_THAT(heard, ElementsAre("down", "up"));
  EXPECT_NEAR(dragged.x, 0.5f, 1e-4f);

  heard.clear();
  play.PressAt({135, 40});
  input->After(0, [] { Touches().Cancel(); });  // a dialog opens
  play.Frames(2);
  play.MoveTo({405, 40});
  EXPECT_THAT(heard, ElementsAre("down", "up"));
  EXPECT_NEAR(dragged.x, 0.5f, 1e-4f) << "nothing is held any more";
}

class Sounds : public Sample {
 protected:
  Sounds() {
    Ref<Object> home = Object::Create("Sounds");
    home->SetActive(false);
    audio = home->Add<AudioController>();
    for (const char* name : {"tap", "hit"}) audio->sounds.push_back({"", Load(name), 0.5f});
    audio->music.push_back({"calm", Load("calm"), 1});
    audio->music.push_back({"bright", Load("bright"), 1});
    home->SetActive(true);
  }
  Ref<Clip> Load(const std::string& name) { return Stage().Home()->Load<Clip>("common/sounds/" + name); }
  int Played(const std::string& name) { return play.app().audio->PlayedCount("sounds/" + name); }
  Ref<AudioController> audio;
};

TEST_F(Sounds, OneClipRestsBetweenTwoStarts) {
  for (int i = 0; i < 4; ++i) {
    audio->PlaySound("tap");
    play.Frames(2);  // 0.033 s
  }
  audio->PlaySound("hit");
  audio->PlaySound("unknown");
  EXPECT_EQ(Played("tap"), 2);
  EXPECT_EQ(Played("hit"), 1);
  audio->SetSoundAllowed(false);
  play.Run(1s);
  audio->PlaySound("tap");
  EXPECT_EQ(Played("tap"), 2);
  EXPECT_GT(audio->GetClipLengt("tap"), 0);
  EXPECT_EQ(audio->GetClipLengt("unknown"), 0);
}

TEST_F(Sounds, MusicGoesOnAndComesBack) {
  audio->PlayMusic("calm", false);
  audio->PlayMusic("calm", false);
  EXPECT_EQ(Played("calm"), 1);
  audio->PlayMusic("bright", true);
  audio->SetMusicAllowed(false);
  audio->PlayMusic("calm", true);
  EXPECT_EQ(Played("calm"), 1);
  audio->SetMusicAllowed(true);
  EXPECT_EQ(Played("bright"), 2);
}

}  // namespace
}  // namespace duel
