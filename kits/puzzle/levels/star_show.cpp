#include "kits/puzzle/levels/star_show.h"

#include "kits/puzzle/players.h"

namespace puzzle {

void StarShow::Show(int count) {
  StopRoutines();
  for (int i = 0; i < int(stars.size()); ++i) {
    stars[size_t(i)]->SetActive(false);
    if (i < count) After(delays.at(size_t(i)), [this, i] { ShowStar(i); });
  }
}

void StarShow::ShowStar(int index) {
  constexpr float kHigh = 1.6f, kFall = 0.22f;
  Ref<Object> star = stars[size_t(index)];
  star->SetActive(true);
  star->SetLocalScale(kHigh);
  Tween::ScaleTo(star, 1, kFall)->With(Ease::kOutBack);
  if (Sound::instance) Sound::instance->Play(firstSound + index);
}

REGISTER(StarShow, stars, delays, firstSound);

}  // namespace puzzle
