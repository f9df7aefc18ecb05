#include "framework/back_to_kivora_button.h"

#include "engine/ui/canvas.h"

namespace framework {

void BackToKivoraButton::OnStart() {
  Ref<Animator> animator = Get<Animator>();
  if (animator && hub->isBackButtonKnown) animator->Play("idle");
  if (hub->gameId != "blocks") return;
  // That game has canvases over its playing field which would cover the button.
  Ref<Canvas> canvas = Get<Canvas>() ? Get<Canvas>() : Add<Canvas>();
  canvas->overridesSorting = true;
  canvas->sortingOrder = 20000;
}

REGISTER(BackToKivoraButton, OnClick);

}  // namespace framework
