#include "games/match3/screens/play_panels.h"

#include "games/match3/board/level.h"
#include "games/match3/configure.h"
#include "games/match3/pictures.h"
#include "games/match3/screens/level_popup.h"

namespace duvovorarevuvuvi {

// --- UITop ---

void UITop::OnStart() {
  const Configure& config = *Configure::instance;
  levelText->text = Join("Level ", LevelLoader::instance->level);
  cake->sprite = CakePicture(1);
  progess->fill = 0;
  movesColor_ = movesText->color;
  ShowMoves(LevelLoader::instance->moves + (config.beginFiveMoves ? config.plusMoves : 0));
}

void UITop::ShowMoves(int left) {
  moves = std::max(0, left);
  movesText->text = Join(moves);
  movesText->color = movesColor_;
}
void UITop::DecreaseMoves(bool effect) {
  constexpr int kLast = 3;
  if (effect) ShowRing();
  ShowMoves(moves - 1);
  if (!effect && moves <= kLast) movesText->color = lastMovesColor;
}
void UITop::Set5Moves() {
  ShowRing();
  ShowMoves(5);
}
void UITop::ShowRing() {
  Tween::StopAll(ring->object);
  ring->object->SetLocalScale(0.6f);
  ring->color.a = 1;
  Tween::ScaleTo(ring->object, 1.4f, duration);
  Tween::FadeTo(ring, 0, duration);
}

// The marks of the stars part the bar, whatever their scores are.
void UITop::UpdateProgressBar(int value) {
  const std::array ends{0.0f, marks[0], marks[1], marks[2]};
  const auto& scores = LevelLoader::instance->scoreStar;
  const int stars =
      int(std::count_if(scores.begin(), scores.end(), [&](int score) { return value >= score; }));
  float progress = ends[size_t(stars)];
  if (stars < int(scores.size())) {
    const int from = stars == 0 ? 0 : scores[size_t(stars) - 1], to = scores[size_t(stars)];
    progress = Mix(progress, ends[size_t(stars) + 1], float(value - from) / float(to - from));
  }
  Tween::StopAll(progess);
  Tween::FillTo(progess, progress, duration)->With(Ease::kLinear);

  while (greeted_ < stars) {
    const Ref<Image> star = progressStars.at(size_t(greeted_++));
    cake->sprite = CakePicture(greeted_ + 1);
    Tween::PunchScale(cake->object, {0.5f, 0.5f}, 2);
    After(duration, [star, gold = starGold] { star->sprite = gold; });
  }
}

// --- Goals ---

void GoalText::OnStart() { Get<Text>()->text = LevelLoader::instance->targetText; }

void UITarget::OnStart() {
  for (size_t i = 0; i < targets.size(); ++i) {
    const Target& target = LevelLoader::instance->targets[i];
    GoalPlace& goal = *targets[i];
    const Ref<Sprite> picture = Picture(PictureName(target));
    goal.object->SetActive(bool(picture));
    if (picture) goal.icon->sprite = picture;
    goal.left = target.amount;
    goal.amount->text = Join(target.amount);
    goal.tick->object->SetActive(false);
  }
}

void UITarget::UpdateTargetAmount(int target) {
  if (target < 1 || target > int(targets.size())) return;
  GoalPlace& goal = *targets[size_t(target) - 1];
  goal.amount->text = Join(--goal.left);
  Tween::PunchScale(goal.icon->object, {0.15f, 0.15f}, 0.3f, 4);
  goal.amount->object->SetActive(goal.left > 0);
  goal.tick->object->SetActive(goal.left <= 0);
}

REGISTER(UITop, levelText, movesText, score, progess, cake, progressStars, starGold, ring, lastMovesColor,
         marks, duration);
REGISTER(GoalText);
REGISTER(GoalPlace, icon, tick, amount);
REGISTER(UITarget, targets);

}  // namespace duvovorarevuvuvi
