// The first lesson: on the real board, with two moves that are shown and then asked for.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class CardCtrl;
class MergeItemCtrl;

// The board is at rest in a lesson: shows its next move, or ends it.
void GuideLesson();

// Covers everything but the card to take and the block to drop it on.
class UIGameCourse : public BaseUIPage {
 public:
  UIGameCourse() : BaseUIPage(UIPageType::kFixed, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  void OnOpen() override;
  void Hide() override;  // the move has been made

 private:
  std::vector<Ref<Object>> Raised() const;
  Routine ShowTheWay(Ref<Object> hand);
};

// The same in one row, without a board: a card between two equal blocks. A round follows. Nothing opens it.
class UIGameTeach : public BaseUIPage {
 public:
  UIGameTeach() : BaseUIPage(UIPageType::kNormal, UIPageMode::kHideOther) {}
  void OnOpen() override;

 private:
  void CreateCard();
  void LetGo();
  Routine Merge();
  std::vector<Ref<MergeItemCtrl>> row;
  Ref<CardCtrl> card;
};

}  // namespace mergeblock
