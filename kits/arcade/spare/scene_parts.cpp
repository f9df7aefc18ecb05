#include "kits/arcade/spare/scene_parts.h"

#include "engine/draw/screen.h"
#include "hub_services/ads/ads.h"
#include "kits/arcade/game_manager.h"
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

void WalkSound::PlayWalkSound() {
  const Ref<AudioSource> source = Get<AudioSource>();
  if (source->IsPlaying()) return;
  if (source->Position() > 0) source->Resume();
  else source->Play();
}

void OneMoreChanceGUI::OnOneMoreChanceButtonClick() {
  kivora::ads::ShowRewardedVideo([window = Ref(this)](bool isWatched) {
    if (!isWatched || !window) return;
    window->Deactivate();
    PendryGameManager::instance->GoOn();
  });
}

void OneMoreChanceGUI::OnGameOverButtonClick() {
  Deactivate();
  const Ref<PendryGameManager> run = PendryGameManager::instance;
  run->oneMoreChanceUsed = true;
  run->GameOver(0, false);
}

REGISTER(ScreenArea);
REGISTER(ButtonSoundPlayer);
REGISTER(WalkSound, PlayWalkSound, PauseWalkSound);
REGISTER(OneMoreChanceGUI, Activate, Deactivate, OnOneMoreChanceButtonClick, OnGameOverButtonClick);

}  // namespace arcade
