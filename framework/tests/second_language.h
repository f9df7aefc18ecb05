// For tests of a game's texts.
#pragma once

#include <gtest/gtest.h>

#include "framework/localization.h"

namespace framework {

// Another column and its number are all that another language takes. Here it has the English words in
// brackets.
inline void OfferGerman(LocalizationController& kit) {
  const Ref<TextAsset> table = Stage().Home()->Load<TextAsset>("texts/langs");
  std::vector<Translation> translations = LoadTranslations(table->text);
  translations.push_back({Language::German, translations[0].texts});
  for (auto& [key, text] : translations.back().texts) text = Join("[", text, "]");
  table->text = SerealizeToCsv(translations);
  Stage().Home()->Load<TextAsset>("texts/languagesEnabled")->text = "{\"langs\":[10,15]}";
  kit.Load();
}

// Whatever has words has those of the second language.
inline void ExpectGerman(const std::vector<Ref<Text>>& texts) {
  for (const Ref<Text>& text : texts) {
    const bool hasWords = std::any_of(text->text.begin(), text->text.end(),
                                      [](unsigned char letter) { return std::isalpha(letter); });
    EXPECT_EQ(hasWords, text->text.starts_with("[")) << text->object->Path() << ": " << text->text;
  }
}

}  // namespace framework
