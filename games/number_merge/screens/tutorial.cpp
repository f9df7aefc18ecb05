#include "games/number_merge/screens/tutorial.h"

#include <cmath>

#include "engine/motion/tween.h"
#include "games/number_merge/block.h"
#include "games/number_merge/card.h"
#include "games/number_merge/run.h"
#include "games/number_merge/saved.h"
#include "games/number_merge/screens/board.h"
#include "games/number_merge/screens/messages.h"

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
  StopRoutines();
  Run(ShowTheWay(Part(kFingers[Game().CourseStep - 1])->Child("Way/Hand")));
}

// From the card's place in the tray to where a finger lays it on the block, again and again. A new shape of
// the window moves both.
Routine UIGameCourse::ShowTheWay(Ref<Object> hand) {
  constexpr float kRests = 0.4f, kMoves = 0.9f, kSeen = 1.7f, kFades = 0.2f;
  const Ref<Object> block = Raised()[0], tray = Raised()[1]->Parent();
  const Ref<Image> picture = hand->Get<Image>();
  const auto stand = [=](float time) {
    const float part = Eased(Ease::kSmooth, std::clamp((time - kRests) / kMoves, 0.0f, 1.0f));
    const Vec2 start = UIGameRun::DragCardPosition(0).xy();
    const Vec2 end = CardCtrl::FingerFor(tray->ToLocal(block->Position()).xy(), start);
    hand->SetPosition(tray->ToWorld(Vec3(Mix(start, end, part))));
  };
  while (true) {
    co_await Seconds(0.3);
    Tween::FadeTo(picture, 1, kFades);
    Tween::Value(hand, 0, kSeen + kFades, kSeen + kFades, stand)->With(Ease::kLinear);
    co_await Seconds(kSeen);
    Tween::FadeTo(picture, 0, kFades);
  }
}

void UIGameCourse::Hide() {
  if (Game().isCourse && Game().CourseStep <= 2 && !Game().cardCtrls.empty()) {
    for (const Ref<Object>& one : Raised()) Lower(one);
    if (++Game().CourseStep > 2) Saved().SaveData("GameCourse", 1);
  }
  BaseUIPage::Hide();
}

// --- In one row ---

void UIGameTeach::OnOpen() {
  StopRoutines();
  for (const Ref<MergeItemCtrl>& block : std::exchange(row, {})) {
    Entities().RecoveryEntity(block);
  }
  const Ref<Object> frame = Part("Row");
  for (int number : {2, 1, 2}) {
    row.push_back(Entities().Create(New<MergeItemCtrl>(Block{number}, frame), frame));
    row.back()->gameobject->SetLocalPosition({MergeItemCtrl::size.x * float(int(row.size()) - 2), 0});
  }
  CreateCard();
}

void UIGameTeach::CreateCard() {
  Entities().RecoveryEntity(card);
  card = Entities().Create(New<CardCtrl>(1), Part("Card"));
  card->SetDrag(
      [this](const Touch& touch) { card->gameobject->SetLocalPosition(touch.LocalOn(*Part("Card"))); },
      [this](const Touch&) { LetGo(); });
}

void UIGameTeach::LetGo() {
  const Vec2 away = row[1]->gameobject->ToLocal(card->gameobject->Position()).xy();
  if (std::max(std::abs(away.x), std::abs(away.y)) > MergeItemCtrl::size.x / 2) return CreateCard();
  Entities().RecoveryEntity(card);
  Run(Merge());
}

Routine UIGameTeach::Merge() {
  co_await row[1]->MergeNumber(1);
  for (int side : {0, 2}) {
    Tween::MoveLocalTo(row[size_t(side)]->gameobject, {0, 0, 0}, MergeStepData::MergeTime);
  }
  co_await Seconds(MergeStepData::MergeTime);
  for (int side : {0, 2}) Entities().RecoveryEntity(row[size_t(side)]);
  row[1]->MergeNumber();
  co_await Seconds(1);
  Game().gameType = GameType::kNormal;
  EnterState(GameStateEnum::kRun);
}

}  // namespace mergeblock
