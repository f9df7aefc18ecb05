#include "kits/arcade/popups.h"

#include "kits/arcade/score_handler.h"
#include "kits/arcade/sounds_manager.h"

namespace arcade {

// --- No more moves ---

Routine NoMoreMovesPopUp::Show() {
  object->SetActive(true);
  backgroundOverlay->takesTouches = true;
  Run(FadeIn());
  const float outside = (object->Size().x + noMoreMovesTextRect->Size().x) / 2;  // of a wide window, too
  const float way = std::max(distance, outside);
  // Slows down into the middle and leaves it the faster the farther it is.
  const float least = way / 5;
  for (float x = way; x > 0; x -= std::max(least, 3 * x) * Time().step) {
    noMoreMovesTextRect->SetAnchoredPosition({x, 0});
    co_await NextFrame();
  }
  for (float x = 0; x < way; x += std::max(least, 3 * x) * Time().step) {
    noMoreMovesTextRect->SetAnchoredPosition({-x, 0});
    co_await NextFrame();
  }
}

Routine NoMoreMovesPopUp::FadeIn() {
  for (float t = 0; t < fadeInDuration; t += Time().step) {
    backgroundOverlay->alpha = t / fadeInDuration;
    co_await NextFrame();
  }
  backgroundOverlay->alpha = 1;
}

// --- New best ---

void HighscorePopup::PopUp() {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  if (object->IsActiveSelf() || !scores || !scores->HasBeatenABest()) return;
  object->SetActive(true);
  Run(Show());
}

void HighscorePopup::OnFrame() {
  if (!ScoreHandler::instance->HasBeatenABest()) Hide();
}

Routine HighscorePopup::Show() {
  constexpr float kGrow = 0.2f;
  object->SetLocalScale(0);
  Tween::ScaleTo(object, 1, kGrow)->With(Ease::kOutBack, 1.4f);
  co_await Seconds(kGrow);  // the move that scored it has had its sound
  if (Ref<SoundsManager> sounds = SoundsManager::instance) sounds->PlayNewHighscore();
  co_await Seconds(seconds);
  Tween::ScaleTo(object, 0, kGrow);
  co_await Seconds(kGrow);
  Hide();
}

// --- Hints ---

void FadeText::OnEnable() { Run(Blink()); }
Routine FadeText::Blink() {
  for (float t = 0;; t = std::fmod(t + Time().realStep / effectTime, 2.0f)) {
    Get<Text>()->color.a = std::abs(1 - t);
    co_await NextFrame();
  }
}

REGISTER(NoMoreMovesPopUp, fadeInDuration, backgroundOverlay, noMoreMovesTextRect, distance, Hide);
REGISTER(HighscorePopup, seconds, PopUp, Hide);
REGISTER(FadeText, effectTime);

}  // namespace arcade
