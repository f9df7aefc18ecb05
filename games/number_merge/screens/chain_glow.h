// The light under the blocks of a chain.
#pragma once

#include "games/number_merge/rules.h"

namespace mergeblock {

class ChainGlow : public Drawable {
 public:
  Ref<Sprite> cell, join;
  void Show(const Chain& chain);
  void Draw(Painter& painter, Color tint) override;

 private:
  Chain chain_;
};

}  // namespace mergeblock
