// The screen around the table: what is counted, the buttons, and which panel is open.
#pragma once

#include "games/solitaire/hint_views.h"
#include "games/solitaire/panels.h"

namespace SolitaireVelisk {

class CardPlaceable;

class UIController : public SingletonMono<UIController> {
 public:
  Ref<Text> _textMoves, _textTime, _textPoints;
  Ref<Text> _wordMoves;  // behind the number
  Ref<Button> _buttonUndo, _buttonHint;
  Ref<PanelResults> _panelResults;
  Ref<Object> _panelPause, _panelLose, _panelAutoComplete, _panelSettings, _panelTutorial;
  Ref<PanelHintText> _panelHintText;
  Ref<CardDummyVisual> _cardEffect;
  std::string _hintMessageDraw = "DRAW";
  std::string _hintMessageNone = "No hints left in this deal";

  void OnMovesChanged(int moves);
  void SetPoints(int points) { _textPoints->text = Grouped(points); }

  void OnGameWin();
  void OnNoMoves();
  void ShowHint(const Move& move);
  void ShowHint(const std::string& message);
  void ShowHint(const CardPlaceable& from, const CardPlaceable& where);  // a card to draw

  // --- For buttons ---
  void OnPauseMenu();
  void Undo();
  void StartNewLevel(bool isWinning);  // winning: the partly ordered kind of deal
  void Replay();
  void AskAutoComplete(std::function<void()> onAutoComplete);
  void OnClickAutoComplete(bool isAutoComplete);
  void Test();
  void OnClickPanelLoseNewDeal();
  void OnClickShowHint();
  // The game rests while a panel is open.
  void OnPanelOpen(const Ref<Object>& panel);
  void OnPanelClose(const Ref<Object>& panel);
  void OnTutorialOpen();
  void CheckShowTutorial();  // once per installation

  static bool isTutorialShowed() { return PlayerPrefsManager::GetInt("isTutorialShowed") == 1; }
  static void Hide(const Ref<Object>& panel);

  void OnStart() override;
  void OnFrame() override;

 private:
  void ShowTime();
  void ShowResults();
  std::function<void()> _actionCurrent;
};

// Makes the hub's button fit in: black texts, no shadows.
class BAckToKivoraButtonColorSet : public Component {
 public:
  void OnCreate() override;
};

}  // namespace SolitaireVelisk
