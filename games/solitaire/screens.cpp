#include "games/solitaire/screens.h"

#include "framework/back_to_kivora_button.h"
#include "games/solitaire/card_controller.h"
#include "games/solitaire/gameplay_controller.h"
#include "games/solitaire/hints.h"
#include "games/solitaire/skins.h"
#include "games/solitaire/sounds.h"

namespace SolitaireVelisk {

void UIController::OnStart() {
  const Ref<CardController> table = CardController::instance;
  table->moves().onChanged.Add(this, &UIController::OnMovesChanged);
  table->points().onChanged.Add(this, &UIController::SetPoints);
  OnMovesChanged(table->moves().value());
  SetPoints(table->points().value());
  ShowTime();
  Every(0.1, [this] { ShowTime(); });
}

void UIController::OnFrame() {
  const Ref<CardController> table = CardController::instance;
  _buttonUndo->interactable = table->isUndoPossible();
  _buttonHint->interactable = !table->game().IsGameCompleted() && !HintController::instance->isAutoMover();
}

void UIController::OnMovesChanged(int moves) {
  _textMoves->text = std::to_string(moves);
  _wordMoves->text = moves == 1 ? "move" : "moves";
}

void UIController::ShowTime() {
  _textTime->text = Extensions::ToStringFormatted(CardController::instance->timeCounter().current());
}

void UIController::Hide(const Ref<Object>& panel) {
  if (!panel) return;
  if (Ref<Popup> popup = panel->Get<Popup>()) popup->Close();
  else panel->SetActive(false);
}

void UIController::OnPanelOpen(const Ref<Object>& panel) {
  GameplayController::instance->SetState(GameState::PAUSED);
  if (panel) panel->SetActive(true);
}

// A won game has nothing to go back to but its results.
void UIController::OnPanelClose(const Ref<Object>& panel) {
  GameplayController::instance->SetState(GameState::PLAYING);
  Hide(panel);
  if (CardController::instance->isWon()) ShowResults();
}

void UIController::ShowResults() {
  _panelResults->object->SetActive(true);
  _panelResults->UpdateText();
  _panelResults->SetHeaderWin(true);
  _panelResults->SetStars(3);
}

// Not over a panel: they come as it closes, and may have done so while cards still flew away.
void UIController::OnGameWin() {
  if (GameplayController::instance->state() == GameState::PAUSED || _panelResults->object->IsActive()) return;
  ShowResults();
  AudioController::instance->PlayOpenPopup();
}

void UIController::OnNoMoves() { _panelLose->SetActive(true); }
void UIController::OnPauseMenu() { _panelPause->SetActive(true); }

// --- Hints ---

void UIController::ShowHint(const Move& move) {
  const Ref<CardController> table = CardController::instance;
  _panelHintText->ShowHint(move);
  _cardEffect->Play(table->RunFrom(*table->FindCard(move.card)), table->PlaceFor(move.to));
}

void UIController::ShowHint(const std::string& message) { _panelHintText->ShowHint(message); }

void UIController::ShowHint(const CardPlaceable& from, const CardPlaceable& where) {
  _panelHintText->ShowHint(_hintMessageDraw);
  _cardEffect->Play(ThemeManager::instance->curFace().cardBackSprite(), from.position(), where.position());
}

void UIController::OnClickShowHint() {
  const Ref<CardController> table = CardController::instance;
  if (!table->isCheckActionAllowed() || table->isHintShowing()) return;
  if (!HintsCountController::instance->isHintAvailable()) return ShowHint(_hintMessageNone);
  HintsCountController::instance->ShowHint([table] { table->ShowHint(); });
}

// --- Buttons ---

void UIController::Undo() { CardController::instance->Undo(); }

void UIController::StartNewLevel(bool isWinning) {
  CardController::instance->DisposeLevel();
  CardController::instance->GenerateNewLevel(!isWinning);
}

void UIController::Replay() { CardController::instance->LoadLastDraw(); }

void UIController::AskAutoComplete(std::function<void()> onAutoComplete) {
  _actionCurrent = std::move(onAutoComplete);
  AudioController::instance->PlayOpenPopup();
  _panelAutoComplete->SetActive(true);
}

void UIController::OnClickAutoComplete(bool isAutoComplete) {
  const std::function<void()> action = std::exchange(_actionCurrent, nullptr);
  if (!isAutoComplete) CardController::instance->AutoCompleteDismiss();
  else if (action) action();
  Hide(_panelAutoComplete);
}

void UIController::Test() { CardController::instance->Test(); }

void UIController::OnClickPanelLoseNewDeal() {
  CardController::instance->GenerateNewLevelLastType();
  Hide(_panelLose);
}

void UIController::OnTutorialOpen() {
  Hide(_panelSettings);
  OnPanelOpen(_panelTutorial);
}

void UIController::CheckShowTutorial() {
  if (isTutorialShowed()) return;
  PlayerPrefsManager::SetInt("isTutorialShowed", 1);
  OnTutorialOpen();
}

void BAckToKivoraButtonColorSet::OnCreate() {
  Coroutines::ActionDelayed([self = Ref<BAckToKivoraButtonColorSet>(this)] {
    if (!self) return;
    Ref<BackToKivoraButton> button = self->object->GetBelow<BackToKivoraButton>();
    if (!button) return;
    for (const Ref<Text>& text : button->object->GetAllBelow<Text>()) {
      text->color = kBlack;
      text->shadow = {};
    }
  });
}

REGISTER(BAckToKivoraButtonColorSet);
REGISTER(UIController, _textMoves, _textTime, _textPoints, _wordMoves, _buttonUndo, _buttonHint,
         _panelResults, _panelPause, _panelLose, _panelAutoComplete, _panelSettings, _panelTutorial,
         _panelHintText, _cardEffect, _hintMessageDraw, _hintMessageNone, OnPauseMenu, Undo, StartNewLevel,
         Replay, OnClickAutoComplete, Test, OnClickPanelLoseNewDeal, OnClickShowHint, OnPanelOpen,
         OnPanelClose, OnTutorialOpen);

}  // namespace SolitaireVelisk
