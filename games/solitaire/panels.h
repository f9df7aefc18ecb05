// The panels around the table.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/widgets.h"
#include "games/solitaire/cards.h"
#include "games/solitaire/framework.h"
#include "games/solitaire/move_finder.h"

namespace SolitaireVelisk {

// After a win: what was reached, and the best so far.
class PanelResults : public Component {
 public:
  Ref<Stars> _Stars;
  Ref<Text> _textScoreCurrent, _textScoreBest, _textTimeCurrent, _textTimeBest, _textMovesCurrent,
      _textMovesBest, _textHeader;
  Ref<Object> _best, _newBest;  // one or the other, below the score
  std::string _strWin = "YOU WON", _strNoMoves = "NO MORE MOVES";

  void UpdateText();
  void SetHeaderWin(bool isWin) { _textHeader->text = isWin ? _strWin : _strNoMoves; }
  void SetStars(int stars) { _Stars->Show(stars); }  // they land one after the other

  void OnClickMenu();
  void OnClickNewDeal();
  void Close();
};

// Spells a hint out, for a moment.
class PanelHintText : public Component {
 public:
  Ref<Text> _text;
  float _duration = 2, _fadeInTime = 0.5f, _fadeTime = 0.5f;
  std::string _strFoundation = "Foundation", _strPlace = "Place";

  void ShowHint(const Move& move);
  void ShowHint(const std::string& message);
  std::string TextOf(const Move& move) const;

  static std::string GetColor(Suits suit) { return IsRedSuit(suit) ? "red" : "black"; }
  static std::string GetSuitText(Suits suit);

  void OnEnable() override { Run(Fade()); }

 private:
  std::string PlaceableToString(const Holder& holder) const;
  Routine Fade();
};

// The player's switches. A card can always be moved in one way at least.
class PanelSettings : public Component {
 public:
  Ref<Toggle> _toggleDraw, _toggleSound, _toggleTapToMove, _toggleDragToMove, _toggleHints;

  void UpdateUI();
  void OnToggleDraw(bool isOn);
  void OnToggleSound(bool isOn);
  void OnToggleTapToMove(bool isOn);
  void OnToggleDragToMove(bool isOn);
  void OnToggleHints(bool isOn);

  void OnEnable() override { UpdateUI(); }
};

// A short drawn film of a move, played over and over.
class TutorialClip : public Component {
 public:
  // One thing moves to a place, or shows itself; all places are this object's.
  struct Scene {
    float at = 0;  // seconds into the film
    Ref<Object> actor;
    Vec2 to;
    float seconds = 0.5f;
    Ref<Object> shown, hidden;  // at its end
  };
  std::vector<Scene> scenes;
  float length = 3;
  Event<> onPrepared;  // it can be seen

  void Play();
  void Stop();

 private:
  Routine Film();
  Routine Act(Scene scene);
  struct Start {
    Ref<Object> object;
    Vec3 place;
    bool isActive;
  };
  void Rewind();
  std::vector<Start> starts_;  // where all stood before the first film
};

// Explains the game step by step.
class PanelTutorial : public Component {
 public:
  Ref<Text> _tutorialText;
  Ref<Button> _tutorialNextStepButton, _tutorialPrevStepButton;
  std::vector<Ref<Toggle>> _tutorialStepToggles;
  std::vector<std::string> _tutorialStepTexts;
  std::vector<Ref<TutorialClip>> _clips;
  Ref<Object> _objVideoLoading;

  void TutorialNextStep();
  void TutorialPrevStep();
  void OnCreate() override;
  void OnEnable() override;

 private:
  int LastStep() const { return int(_tutorialStepToggles.size()) - 1; }
  void SetUI();
  void OnPrepared();
  int _tutorialStep = 0;
  double timeStamp = 0;
};

}  // namespace SolitaireVelisk
