#include "games/number_merge/tutorial.h"

#include "games/number_merge/block.h"
#include "games/number_merge/card.h"
#include "games/number_merge/saved.h"
#include "games/number_merge/screens.h"

namespace mergeblock {

namespace {
constexpr int kCoverOrder = 1, kRaisedOrder = 2, kFingerOrder = 3;
constexpr const char* kFingers[] = {"Image_Finger01", "Image_Finger02"};
}  // namespace

void GuideLesson() {
  if (Game().CourseStep <= 2) return Pages().ShowPage<UIGameCourse>();
  Game().isCourse = false;
  Pages().ShowPage<UIGameTips>(GameStaticData::CourseTips);
}

void UIGameCourse::OnCreate() {
  Raise(gameobject, kCoverOrder);
  for (const char* finger : kFingers) Raise(Part(finger), kFingerOrder);
}

std::vector<Ref<Object>> UIGameCourse::Raised() const {
  return {Game().BlockAt(kLessonCells[Game().CourseStep - 1])->gameobject,
          Game().cardCtrls.front()->gameobject};
}

void UIGameCourse::OnOpen() {
  for (int step = 1; step <= 2; ++step) Part(kFingers[step - 1])->SetActive(step == Game().CourseStep);
  if (Game().CourseStep > 2) return;
  for (const Ref<Object>& one : Raised()) Raise(one, kRaisedOrder);
}

void UIGameCourse::Hide() {
  if (Game().isCourse && Game().CourseStep <= 2 && !Game().cardCtrls.empty()) {
    for (const Ref<Object>& one : Raised()) Lower(one);
    if (++Game().CourseStep > 2) Saved().SaveData("GameCourse", 1);
  }
  BaseUIPage::Hide();
}

}  // namespace mergeblock
