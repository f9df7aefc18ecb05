#include "games/move_lines/hints.h"

#include "games/move_lines/saved.h"

namespace line {

void HintLine::Start(const LevelModule& level, float delay) {
  tips_.clear();
  isSeen_ = false;
  for (const Pull& tip : level.tips) tips_.push_back({LineType::init_line_1, tip});
  for (const Pull& tip : level.tips_2) tips_.push_back({LineType::init_line_2, tip});
  if (IsRunning()) After(delay, [this] { Show(); });
}

void HintLine::Stop() {
  if (IsRunning() && !isSeen_) {
    ++DataSave().hintCount;
    DataSave().Save();
  }
  StopRoutines();
  tips_.clear();
  Tween::StopAll(line);
  line->object->SetActive(false);
  arrow->SetActive(false);
}

void HintLine::OnPulled(LineType set, const Pull& pull) {
  if (!IsRunning()) return;
  const auto& [tipSet, tip] = tips_.front();
  const bool isShown = set == tipSet && pull.to == tip.to && Edge{pull.a, pull.b} == Edge{tip.a, tip.b};
  if (isShown) tips_.erase(tips_.begin());
  if (isShown && IsRunning()) Show();
  else Stop();
}

void HintLine::Show() {
  isSeen_ = true;
  StopRoutines();
  const Pull& tip = tips_.front().pull;
  const Vec2 from = (PlaceOf(tip.a) + PlaceOf(tip.b)) / 2, way = PlaceOf(tip.to) - from;
  Tween::StopAll(line);
  line->object->SetActive(true);
  line->points = {from, from};
  arrow->SetActive(false);
  Tween::Value(line, 0, 1, 0.5f, [this, from, way](float part) {
    line->points = {from, from + way * part};
  })->Then([this, from, way] {
    arrow->SetActive(true);
    arrow->SetLocalPosition({from.x + way.x, from.y + way.y, 0});
    arrow->SetLocalAngle(std::atan2(way.y, way.x) * 57.29578f - 90);
  });
}

REGISTER(HintLine, line, arrow);

}  // namespace line
