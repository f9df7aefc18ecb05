#include "games/number_merge/screens/chain_glow.h"

#include "games/number_merge/block.h"

namespace mergeblock {

void ChainGlow::Show(const Chain& chain) { chain_ = chain; }

void ChainGlow::Draw(Painter& painter, Color tint) {
  if (chain_.steps.empty()) return;
  const Vec2 first = (MergeItemCtrl::size - object->Size()) / 2;
  auto paint = [&](const Ref<Sprite>& sprite, Cell from, Cell to) {
    const Vec2 middle =
        first + MergeItemCtrl::size * Vec2{float(from.column + to.column), float(from.line + to.line)} / 2;
    const Vec2 size =
        (from.column == to.column ? sprite->size : Vec2{sprite->size.y, sprite->size.x}) * 1.25f;
    DrawSprite(painter, *sprite, object->WorldMatrix(),
               {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, tint);
  };
  paint(cell, chain_.target, chain_.target);
  for (const MergeStepData& step : chain_.steps) {
    paint(cell, step.merge, step.merge);
    paint(join, step.merge, step.target);
  }
}

REGISTER(ChainGlow, cell, join, color);

}  // namespace mergeblock
