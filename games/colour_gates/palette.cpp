#include "games/colour_gates/palette.h"

#include "games/colour_gates/run.h"

namespace zorvane {

void ColorLook::Wear(int colorIndex) {
  if (!GameController::instance->HasPaint(colorIndex)) return;
  const Paint& paint = GameController::instance->PaintOf(colorIndex);
  if (!patterns.empty()) face->sprite = patterns.at(size_t(paint.pattern));
  if (lip) lip->color = paint.lip;
  for (const Ref<Drawable>& one : tinted) one->color = paint.face.WithAlpha(one->color.a);
}

REGISTER_RECORD(Paint, face, lip, pattern);
REGISTER(ColorLook, face, patterns, lip, tinted);

}  // namespace zorvane
