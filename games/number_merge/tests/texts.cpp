// All words of the game stand in its table.
#include "framework/tests/second_language.h"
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

TEST_F(NumberMergeTexts, FollowTheLanguageAlsoWhileTheyAreHidden) {
  OfferGerman(*Localization.operator->());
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
  ExpectGerman(TextsOf(Pages().object));
  EXPECT_EQ(play.TextOf("Day 3/Static_Text"), "[3 Day]");
}

}  // namespace
}  // namespace mergeblock
