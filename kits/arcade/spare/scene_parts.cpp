#include "kits/arcade/spare/scene_parts.h"

#include "engine/draw/screen.h"
#include "kits/arcade/sounds_manager.h"

namespace arcade {

void ScreenArea::OnCreate() {
  const Rect bounds = Get<Collider>()->WorldBounds();
  const Vec2 from = Camera::Main()->ToScreen(bounds.Min()), to = Camera::Main()->ToScreen(bounds.Max());
  onScreen_ = {std::floor(from.x), std::floor(from.y), std::trunc(to.x - from.x), std::trunc(to.y - from.y)};
}
Picture ScreenArea::Take() const {
  const Picture screen = App::Current().screen->Capture();
  return screen.Cut(int(onScreen_.x), screen.height - int(onScreen_.y + onScreen_.height),
                    int(onScreen_.width), int(onScreen_.height));
}

void ButtonSoundPlayer::OnStart() {
  if (SoundsManager::instance) {
    Get<Button>()->onClick.Add(this, [] {
      if (Ref<SoundsManager> sounds = SoundsManager::instance) sounds->PlayButtonSound();
    });
  }
  SetEnabled(false);
}

REGISTER(ScreenArea);
REGISTER(ButtonSoundPlayer);

}  // namespace arcade
