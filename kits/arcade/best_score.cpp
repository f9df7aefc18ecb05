#include "kits/arcade/best_score.h"

namespace arcade {

std::string BestText(int best) { return best == 0 ? "–" : Grouped(best); }

void BestBadge::OnEnable() {
  constexpr float kWait = 0.3f, kGrow = 0.25f;
  object->SetLocalScale(0);
  Tween::ScaleTo(object, 1, kGrow)->With(Ease::kOutBack, 1.4f)->After(kWait)->OnStart([this] {
    Play(sound);
  });
}

REGISTER(BestBadge, sound);

}  // namespace arcade
