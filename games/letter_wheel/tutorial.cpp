#include "games/letter_wheel/tutorial.h"

#include "games/letter_wheel/level.h"
#include "games/letter_wheel/wheel.h"

namespace words {

void SpellingHand::Show(const std::string& word) {
  std::vector<Ref<Object>> letters;
  for (const std::string& letter : Letters(word)) {
    for (const Ref<WheelLetter>& one : Pan::instance->letterTexts) {
      const bool isFree = std::find(letters.begin(), letters.end(), one->object) == letters.end();
      if (!isFree || one->text->text != letter) continue;
      letters.push_back(one->object);
      break;
    }
  }
  if (ConfigController::Config().isRightToLeftLanguage) std::reverse(letters.begin(), letters.end());
  object->SetActive(true);
  Run(Spell(std::move(letters)));
}

Routine SpellingHand::Spell(std::vector<Ref<Object>> letters) {
  constexpr float kRest = 0.4f, kFade = 0.2f, kStep = 0.5f;
  const Ref<Drawable> hand = Get<Drawable>();
  while (true) {
    from_ = to_ = letters.front();
    Tween::FadeTo(hand, 1, kFade);
    co_await Seconds(kRest);
    isSpelling_ = true;
    for (size_t i = 1; i < letters.size(); ++i) {
      from_ = letters[i - 1], to_ = letters[i], way_ = 0;
      Tween::Value(object, 0, 1, kStep, [this](float way) { way_ = way; })->With(Ease::kInOutCubic);
      co_await Seconds(kStep);
    }
    co_await Seconds(kRest);
    isSpelling_ = false;
    LineDrawer::instance->Cancel();
    Tween::FadeTo(hand, 0, kFade);
    co_await Seconds(kRest);
  }
}

// Letters and line look as they will under the player's finger.
void SpellingHand::OnLateFrame() {
  const Ref<LineDrawer> drawer = LineDrawer::instance;
  if (from_) object->SetPosition(Mix(from_->Position(), to_->Position(), way_));
  if (Touches().WentDown()) {
    object->SetActive(false);
    if (!drawer->IsDragging()) drawer->Cancel();
  } else if (isSpelling_) {
    drawer->Follow(drawer->line->object->ToLocal(object->Position()).xy());
  }
}

REGISTER(SpellingHand);

}  // namespace words
