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
  void ShowPopupTutorial();     // comes by itself before the first run
  std::string serializedState;  // a saved run
  void Undo() override;         // brings it, once. No script asks for it yet

 protected:
  Routine TutorialRoutine() override;
  Piece PieceFrom(const std::string& colors) const override { return PieceOf(colors); }
};

}  // namespace merge
