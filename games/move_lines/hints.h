// The way to the goal, one pull after the other.
#pragma once

#include "games/move_lines/line.h"

namespace line {

// An arrow from the line to pull to the point where it belongs. Each pull that it showed brings the next one;
// another pull ends it. One that ends before it was seen is given back.
class HintLine : public Component {
 public:
  Ref<engine::Line> line;
  Ref<Object> arrow;

  void Start(const LevelModule& level, float delay);
  void Stop();
  void Show();  // the present pull, once more
  void OnPulled(LineType set, const Pull& pull);

  bool IsRunning() const { return !tips_.empty(); }
  LineType Set() const { return tips_.front().set; }  // that the present pull belongs to

 private:
  struct Tip {
    LineType set;
    Pull pull;
  };
  std::vector<Tip> tips_;  // the present one first
  bool isSeen_ = false;
};

}  // namespace line
