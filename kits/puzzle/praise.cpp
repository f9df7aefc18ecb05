#include "kits/puzzle/praise.h"

namespace puzzle {

void Compliment::Show(int type) {
  const int place = type - firstType;
  if (anim->CurrentState() != "Idle" || place < 0 || place >= int(sprites.size())) return;
  const Ref<Sprite>& sprite = sprites[size_t(place)];
  if (Ref<Image> image = sRenderer.As<Image>()) image->sprite = sprite;
  if (Ref<SpriteView> view = sRenderer.As<SpriteView>()) view->sprite = sprite;
  anim->SetTrigger("show");
}
void Compliment::ShowRandom() { Show(firstType + Dice().Below(int(sprites.size()))); }

REGISTER(Compliment, anim, sRenderer, sprites, firstType, Show, ShowRandom);

}  // namespace puzzle
