#include "games/target_throw/background.h"

namespace arrows {

void BackgroundSwitcherController::OnLevelChange() {
  if (!isChangeBackgrounds || _backgrounds.empty()) return;
  _spriteBackground = Dice().Pick(_backgrounds);
  onChange();
}
Ref<Sprite> BackgroundSwitcherController::spriteBackground() {
  if (!_spriteBackground && !_backgrounds.empty()) _spriteBackground = Dice().Pick(_backgrounds);
  return _spriteBackground;
}

void BackgroundSwitcher::OnCreate() {
  if (!_img) _img = Get<Image>();
  const Ref<Object> fader = Object::Create("fader", _img->object);
  fader->SetAnchors({{0, 0}, {1, 1}, _img->object->GetAnchors().pivot, {}});
  _imgFader = fader->Add<Image>();
  _imgFader->takesTouches = false;
  fader->SetActive(false);
}

void BackgroundSwitcher::OnStart() {
  isStarted = true;
  if (!BackgroundSwitcherController::instance) return;
  BackgroundSwitcherController::instance->onChange.Add(this, &BackgroundSwitcher::Change);
  Change();
}
void BackgroundSwitcher::OnEnable() {
  if (isStarted) Change();
}

void BackgroundSwitcher::Change() {
  const Ref<BackgroundSwitcherController> controller = BackgroundSwitcherController::instance;
  if (!controller || !controller->isChangeBackgrounds) return;
  const Ref<Sprite> next = controller->spriteBackground();
  if (_img->sprite == next) return;
  _imgFader->sprite = _img->sprite;
  _imgFader->color = kWhite;
  _imgFader->object->SetActive(bool(_img->sprite));
  _img->sprite = next;
}

void BackgroundSwitcher::OnFrame() {
  if (!_imgFader->object->IsActiveSelf()) return;
  _imgFader->color.a -= _fadeSpeed * Time().step;
  if (_imgFader->color.a <= 0) _imgFader->object->SetActive(false);
}

REGISTER(BackgroundSwitcherController, _backgrounds, isChangeBackgrounds, onChange);
REGISTER(BackgroundSwitcher, _img, _fadeSpeed);

}  // namespace arrows
