#include "games/move_lines/tutorial.h"

#include "games/move_lines/texts.h"

namespace line {

void TutorialControl::StartTutorial(GameMode mode) {
  const auto middle = [](int a, int b) { return (PlaceOf(a) + PlaceOf(b)) / 2; };
  if (mode == GameMode::Normal) {
    steps_ = {{"normal_step_1", PlaceOf(12), {}, 2},
              {"normal_step_2", PlaceOf(2), Pull{6, 8, 2}},
              {"normal_step_3", PlaceOf(14), Pull{18, 8, 14}},
              {"normal_step_4", PlaceOf(22), Pull{16, 18, 22}},
              {"normal_step_5", PlaceOf(10), Pull{6, 16, 10}}};
  } else if (mode == GameMode::Double) {
    constexpr float kFlat = 0.7f;
    steps_ = {{"double_step_1", middle(7, 12), Pull{6, 8, 12}, 0, kFlat},
              {"double_step_2", {}, {}},
              {"double_step_3", middle(17, 12), Pull{16, 18, 12}, 0, kFlat}};
  }
  if (!IsRunning()) return;
  ShowButtons();
  After(GameControl::kCardComes, [this] { Show(); });
}

void TutorialControl::Stop() {
  steps_.clear();
  StopRoutines();
  notice->text = "";
  Darken(false);
  tutorialHand->object->SetActive(false);
  ShowButtons();
}

void TutorialControl::ShowButtons() {
  for (const Ref<Object>& button : awayMeanwhile) button->SetActive(!IsRunning());
  for (const Ref<Object>& button : thereMeanwhile) button->SetActive(IsRunning());
}

void TutorialControl::Show() {
  const Step& step = steps_.front();
  tutorial->SetActive(true);
  tutorial->Get<Canvas>()->Fill();  // it may be the first time: places in the world hold from now on
  notice->text = LanguageManager::GetText(step.text);
  Darken(step.mask.has_value());
  PointAtBoard();
  tutorialHand->object->SetActive(false);
  tutorialHand->object->SetActive(step.pull.has_value());
  if (step.seconds > 0) After(step.seconds, [this] { Next(); });
}

void TutorialControl::Darken(bool isDark) {
  constexpr float kSeconds = 0.2f;
  const Ref<Group> sheet = mask->Get<Group>();
  Tween::StopAll(sheet);
  Tween::FadeTo(sheet, isDark, kSeconds)->Then([this] {
    if (!IsRunning()) tutorial->SetActive(false);
  });
}

void TutorialControl::PointAtBoard() {
  const Step& step = steps_.front();
  const auto place = [&](const Ref<Object>& thing, Vec2 at) { thing->SetPosition(game->PlaceInWorld(at)); };
  if (step.mask) {
    constexpr float kWholeFigure = 2;  // while there is nothing to pull yet
    const float scale = game->playCard->Scale().x * (step.pull ? 1 : kWholeFigure);
    mask->SetLocalScale({scale, scale * step.maskHeight, 1});
    place(mask, *step.mask);
  }
  if (!step.pull) return;
  place(handStart, (PlaceOf(step.pull->a) + PlaceOf(step.pull->b)) / 2);
  place(handEnd, PlaceOf(step.pull->to));
}

// The board moves when the window changes its shape.
void TutorialControl::OnLateFrame() {
  if (IsRunning() && tutorial->IsActive()) PointAtBoard();
}

void TutorialControl::Next() {
  StopRoutines();
  steps_.erase(steps_.begin());
  if (IsRunning()) Show();
  else Stop();
}

bool TutorialControl::MayTake(Edge edge) const {
  if (!IsRunning()) return true;
  const auto& pull = StepToDo().pull;
  return pull && Edge{pull->a, pull->b} == edge;
}

bool TutorialControl::MayPull(const Pull& pull) const {
  return !IsRunning() || (MayTake({pull.a, pull.b}) && StepToDo().pull->to == pull.to);
}

void TutorialControl::OnPulled() {
  if (!IsRunning()) return;
  if (steps_.front().seconds > 0) steps_.erase(steps_.begin());
  Next();
}

void TutorialControl::OnLinesSwitched() {
  if (IsRunning() && !steps_.front().pull) Next();
}

REGISTER(TutorialControl, game, tutorial, mask, awayMeanwhile, thereMeanwhile, notice, tutorialHand,
         handStart, handEnd, Stop);

}  // namespace line
