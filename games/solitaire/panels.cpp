#include "games/solitaire/panels.h"

#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "games/solitaire/card_controller.h"
#include "games/solitaire/screens.h"
#include "games/solitaire/settings.h"

namespace SolitaireVelisk {

// --- Results ---

void PanelResults::UpdateText() {
  const Ref<CardController> table = CardController::instance;
  const Ref<CountUp> score = _textScoreCurrent->Get<CountUp>();
  score->Set(0);
  score->CountTo(table->points().value());
  _textScoreBest->text = Grouped(table->pointsBest().value());
  _best->SetActive(!table->isNewBest());
  _newBest->SetActive(table->isNewBest());
  _textTimeCurrent->text = Extensions::ToStringFormatted(table->timeCounter().current());
  _textTimeBest->text = Extensions::ToStringFormatted(table->timeCounter().best());
  _textMovesCurrent->text = std::to_string(table->moves().value());
  _textMovesBest->text = std::to_string(table->movesBest().value());
}

void PanelResults::OnClickMenu() {
  UIController::instance->OnPauseMenu();
  Close();
}

void PanelResults::OnClickNewDeal() {
  CardController::instance->GenerateNewLevelLastType();
  Close();
}

void PanelResults::Close() { UIController::Hide(object); }

// --- Hint in words ---

std::string PanelHintText::GetSuitText(Suits suit) {
  switch (suit) {
    case Suits::HEART:
      return "♥";
    case Suits::SPADE:
      return "♠";
    case Suits::DIAMOND:
      return "♦";
    case Suits::CLUB:
      return "♣";
  }
  return "";
}

namespace {

std::string CardToString(Suits suit, Ranks rank) {
  return Join("<color=", PanelHintText::GetColor(suit), ">", PanelHintText::GetSuitText(suit), TextOf(rank),
              "</color>");
}

}  // namespace

std::string PanelHintText::PlaceableToString(const Holder& holder) const {
  if (holder.isCard) return CardToString(holder.suit, holder.rank);
  if (holder.placePype == CardPlaceType::PLACE) return _strPlace;
  return holder.placePype == CardPlaceType::FOUNDATION ? _strFoundation : "";
}

std::string PanelHintText::TextOf(const Move& move) const {
  const std::string card = CardToString(move.card.suit, move.card.rank), to = PlaceableToString(move.to);
  return to.empty() ? card + " " : card + " to " + to;
}

void PanelHintText::ShowHint(const Move& move) { ShowHint(TextOf(move)); }

void PanelHintText::ShowHint(const std::string& message) {
  _text->text = message;
  object->SetActive(true);
}

Routine PanelHintText::Fade() {
  Ref<Group> group = Get<Group>() ? Get<Group>() : Add<Group>();
  for (float passed = 0; passed < _fadeInTime; passed += Time().step) {
    group->alpha = passed / _fadeInTime;
    co_await NextFrame();
  }
  group->alpha = 1;
  co_await Seconds(_duration);
  for (float passed = 0; passed < _fadeTime; passed += Time().step) {
    group->alpha = 1 - passed / _fadeTime;
    co_await NextFrame();
  }
  object->SetActive(false);
}

// --- Settings ---

void PanelSettings::UpdateUI() {
  const Ref<SettingsController> settings = SettingsController::instance;
  _toggleDraw->SetSilently(settings->sett_isThreeCardMove.value());
  _toggleSound->SetSilently(settings->sett_isSound.value());
  _toggleTapToMove->SetSilently(settings->sett_isTapToMove.value());
  _toggleDragToMove->SetSilently(settings->sett_isDragCard.value());
  _toggleHints->SetSilently(settings->sett_isAutoHints.value());
}

void PanelSettings::OnToggleDraw(bool isOn) {
  SettingsController::instance->sett_isThreeCardMove.SetValue(isOn);
  UpdateUI();
}
void PanelSettings::OnToggleSound(bool isOn) {
  SettingsController::instance->sett_isSound.SetValue(isOn);
  UpdateUI();
}
void PanelSettings::OnToggleTapToMove(bool isOn) {
  SettingsController::instance->sett_isTapToMove.SetValue(isOn);
  if (!isOn) SettingsController::instance->sett_isDragCard.SetValue(true);
  UpdateUI();
}
void PanelSettings::OnToggleDragToMove(bool isOn) {
  SettingsController::instance->sett_isDragCard.SetValue(isOn);
  if (!isOn) SettingsController::instance->sett_isTapToMove.SetValue(true);
  UpdateUI();
}
void PanelSettings::OnToggleHints(bool isOn) {
  SettingsController::instance->sett_isAutoHints.SetValue(isOn);
  UpdateUI();
}

// --- Tutorial ---

void TutorialClip::Play() {
  object->SetActive(true);
  StopRoutines();
  Run(Film());
}

void TutorialClip::Stop() {
  if (!starts_.empty()) Rewind();
  object->SetActive(false);
}

void TutorialClip::Rewind() {
  for (const Start& start : starts_) {
    Tween::StopAll(start.object);
    start.object->SetLocalPosition(start.place);
    start.object->SetActive(start.isActive);
  }
}

Routine TutorialClip::Film() {
  if (starts_.empty()) {
    for (const Ref<Object>& actor : object->Children())
      starts_.push_back({actor, actor->LocalPosition(), actor->IsActiveSelf()});
  }
  Rewind();
  co_await NextFrame();
  onPrepared();
  for (;;) {
    for (const Scene& scene : scenes) Run(Act(scene));
    co_await Seconds(length);
    Rewind();
  }
}

Routine TutorialClip::Act(Scene scene) {
  co_await Seconds(scene.at);
  if (scene.actor) {
    Tween::MoveLocalTo(scene.actor, Vec3(scene.to), scene.seconds)->With(Ease::kInOutCubic);
  }
  co_await Seconds(scene.seconds);
  if (scene.shown) scene.shown->SetActive(true);
  if (scene.hidden) scene.hidden->SetActive(false);
}

void PanelTutorial::OnCreate() {
  for (const Ref<TutorialClip>& clip : _clips) clip->onPrepared.Add(this, &PanelTutorial::OnPrepared);
}

void PanelTutorial::OnEnable() {
  _tutorialStep = 0;
  SetUI();
}

void PanelTutorial::TutorialNextStep() {
  if (_tutorialStep >= LastStep()) return;
  ++_tutorialStep;
  SetUI();
}

void PanelTutorial::TutorialPrevStep() {
  if (_tutorialStep == 0) return;
  --_tutorialStep;
  SetUI();
}

void PanelTutorial::SetUI() {
  _objVideoLoading->SetActive(true);
  timeStamp = Time().now;
  _tutorialPrevStepButton->interactable = _tutorialStep > 0;
  _tutorialNextStepButton->interactable = _tutorialStep == 0 || _tutorialStep < LastStep();
  for (int i = 0; i <= LastStep(); ++i) {
    _tutorialStepToggles[size_t(i)]->SetSilently(i == _tutorialStep);
    if (i != _tutorialStep) _clips.at(size_t(i))->Stop();
  }
  _tutorialText->text = _tutorialStepTexts.at(size_t(_tutorialStep));
  _clips.at(size_t(_tutorialStep))->Play();
}

void PanelTutorial::OnPrepared() {
  const double seconds = Time().now - timeStamp;
  Log(seconds, " CLIP");
  Extensions::SetActive(_objVideoLoading, false, float(seconds));
}

REGISTER(PanelResults, _best, _newBest, _Stars, _textScoreCurrent, _textScoreBest, _textTimeCurrent,
         _textTimeBest, _textMovesCurrent, _textMovesBest, _textHeader, _strWin, _strNoMoves, UpdateText,
         SetHeaderWin, SetStars, OnClickMenu, OnClickNewDeal, Close);
REGISTER(PanelHintText, _text, _duration, _fadeInTime, _fadeTime, _strFoundation, _strPlace);
REGISTER(PanelSettings, _toggleDraw, _toggleSound, _toggleTapToMove, _toggleDragToMove, _toggleHints,
         OnToggleDraw, OnToggleSound, OnToggleTapToMove, OnToggleDragToMove, OnToggleHints);
REGISTER_RECORD(TutorialClip::Scene, at, actor, to, seconds, shown, hidden);
REGISTER(TutorialClip, scenes, length, onPrepared);
REGISTER(PanelTutorial, _tutorialText, _tutorialNextStepButton, _tutorialPrevStepButton, _tutorialStepToggles,
         _tutorialStepTexts, _clips, _objVideoLoading, TutorialNextStep, TutorialPrevStep);

}  // namespace SolitaireVelisk
