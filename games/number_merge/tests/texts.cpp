// All words of the game stand in its table.
#include "games/number_merge/screens/daily_reward.h"
#include "games/number_merge/screens/messages.h"
#include "games/number_merge/tests/player.h"

namespace mergeblock {
namespace {

using NumberMergeTexts = Player;

// But for those that a template has put out of use.
std::vector<Ref<Text>> TextsOf(const Ref<Object>& root) {
  std::vector<Ref<Text>> texts = root->GetAllBelow<Text>();
  std::erase_if(texts, [](const Ref<Text>& text) { return !text->object->IsActiveSelf(); });
  return texts;
}

// Another column is all that another language takes. Here it has the English words in brackets.
TEST_F(NumberMergeTexts, FollowTheLanguageAlsoWhileTheyAreHidden) {
  const Ref<Package> package = Stage().Home();
  const Ref<TextAsset> table = package->Load<TextAsset>("texts/langs");
  std::vector<Translation> translations = ReadTranslations(table->text);
  translations.push_back({Language::German, translations[0].texts});
  for (auto& [key, text] : translations.back().texts) text = Join("[", text, "]");
  table->text = WriteTranslations(translations);
  package->Load<TextAsset>("texts/languagesEnabled")->text = "{\"langs\":[10,15]}";
  Localization->Load();

  std::vector<Ref<Object>> pages;
  for (const Ref<Object>& page : ResourcesLoader::instance->LoadAll<Object>("Prefabs/UI")) {
    pages.push_back(page->Copy(Pages().popupRoot));
    for (const Ref<Text>& text : TextsOf(pages.back())) {
      for (Ref<Object> part = text->object; part != pages.back(); part = part->Parent())
        part->SetActive(true);
    }
  }
  Pages().ShowPage<UIGameTips>(GameStaticData::FillTips);
  Pages().ShowPage<UIGameDailyReward>(3);
  play.Frames(2);
  for (const Ref<Object>& page : pages) page->SetActive(false);
  Localization->ChangeLanguage(Language::German);
  for (const Ref<Text>& text : TextsOf(Pages().object)) {
    const bool hasWords = std::any_of(text->text.begin(), text->text.end(),
                                      [](unsigned char letter) { return std::isalpha(letter); });
    EXPECT_EQ(hasWords, text->text.starts_with("[")) << text->object->Path() << ": " << text->text;
  }
  EXPECT_EQ(play.TextOf("Day 3/Static_Text"), "[3 Day]");
}

}  // namespace
}  // namespace mergeblock
