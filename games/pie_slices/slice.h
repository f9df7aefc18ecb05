// A piece of pie that can be seen.
#pragma once

#include "games/pie_slices/framework.h"

namespace slices {
// One, two or three neighbouring sixths of a pie, each a child of its object. A pie's places are numbered
// counter-clockwise from the top, 60 degrees apart.
class Slice : public Component {
 public:
  enum Type { Slice1, Slice2, Slice3 };  // so many sixths, less one

  // Set in the template.
  Type type = Slice1;
  std::vector<Ref<Image>> faces, lips;
  std::vector<Ref<Object>> addScoreTrs;  // where its points appear
  Ref<Object> addScorePrefab;
  Ref<Sprite> flash;  // what it turns into as it bursts
  Color flashColor, flashLip;

  int angle = 0;  // the first place that it covers

  void ApplyAngle(int newAngle);
  void SetSprite(const Ref<Sprite>& skin);
  void AddScoreEffect(const Ref<Object>& front);  // the labels go there
  void Burst(float delay);                        // and is gone

 private:
  Routine Bursting(float delay);
};

// Shows a copy of a label that rises by so much and is gone after two seconds.
Ref<Object> ShowLabel(const Ref<Object>& label, const Ref<Object>& parent, Vec3 world, float rise);

}  // namespace slices
