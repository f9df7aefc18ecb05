// Shows on a prepared board how the game is played.
#pragma once

#include "games/make_ten/framework.h"
#include "kits/arcade/blocks/lesson.h"

namespace ten {

class TutorialManager : public Lesson {
 public:
  static constexpr LatestAs<TutorialManager> instance{};
  Ref<Object> undoButton;

  void Undo() override;

 protected:
  Routine TutorialRoutine() override;
  Piece PieceFrom(const std::string& numbers) const override { return PieceOf(numbers); }

 private:
  Routine AskForUndo();
  std::optional<Round> beforeLastMove_;
};

}  // namespace ten
