// Says how the game is played: in one picture, and on a prepared board.
#pragma once

#include "games/colour_merge/framework.h"
#include "games/colour_merge/rules.h"
#include "kits/arcade/blocks/lesson.h"

namespace merge {

// Shows how many blocks merge. One of its buttons leads to the lesson.
class TutorialPopup : public Component {
 public:
  Ref<Object> contentX3, contentX4, contentX5;
  void Show();
  void Hide() { object->SetActive(false); }
};

class TutorialManager : public Lesson {
 public:
  static constexpr LatestAs<TutorialManager> instance{};
  Ref<TutorialPopup> popup;
  void ShowPopupTutorial();  // comes by itself before the first run
  // In a lesson, the key that takes a move back brings this saved run, once. No script asks for it yet.
  bool canClickUndo = false;
  std::string serializedState;
  bool CanClickUndo() const override { return canClickUndo; }
  void Undo() override;

 protected:
  Routine TutorialRoutine() override;
  Piece PieceFrom(const std::string& colors) const override { return PieceOf(colors); }
};

}  // namespace merge
