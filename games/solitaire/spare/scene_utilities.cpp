#include "games/solitaire/spare/scene_utilities.h"

#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "games/solitaire/sounds.h"

namespace SolitaireVelisk {

void ButtonSound::OnCreate() {
  if (Ref<Button> button = Get<Button>())
    button->onClick.Add(this, [] { AudioController::instance->PlayTap(); });
}

void SpriteFitCamera::OnStart() {
  Coroutines::ActionDelayed([self = Ref<SpriteFitCamera>(this)] {
    if (!self) return;
    Ref<SpriteView> view = self->Get<SpriteView>();
    if (!view || !view->sprite) return;
    const Vec2 seen = Camera::Main()->VisibleWorld().Size(), size = view->sprite->WorldSize();
    self->object->SetLocalScale({seen.x / size.x, seen.y / size.y, 1});
  });
}

void CameraAligner::OnStart() {
  Coroutines::ActionDelayed(
      [self = Ref<CameraAligner>(this)] {
        if (!self || !Camera::Main()) return;
        const Object& anchor = *self->_align;  // on an overlay it stands in pixels
        const Vec2 seen = App::Current().screen->CameraOf(anchor)->ToScreen(anchor.Position());
        const float distance = self->_t->Position().y - Camera::Main()->ToWorld(seen).y;
        self->object->SetPosition(self->object->Position() + Vec3(0, distance));
      },
      0.2f);
}

void ColorSetter::SetColor(Color color) {
  if (Ref<Text> text = object->GetBelow<Text>()) text->color = color;
}

void ToggleImageState::OnCreate() {
  Ref<Toggle> toggle = object->GetAbove<Toggle>();
  Ref<Image> image = Get<Image>();
  if (!toggle || !image) return;
  auto apply = [this, image](bool isOn) { image->SetEnabled(isOn == isOnEnabled); };
  toggle->onChanged.Add(this, apply);
  apply(toggle->isOn);
}

Routine LayoutGroupDisable::Disable() {
  co_await NextFrame();
  co_await NextFrame();
  if (Ref<Layout> layout = Get<Layout>()) layout->SetEnabled(false);
}

REGISTER(ButtonSound);
REGISTER(SpriteFitCamera);
REGISTER(CameraAligner, _t, _align);
REGISTER(ColorSetter);
REGISTER(ToggleImageState, isOnEnabled);
REGISTER(LayoutGroupDisable);

}  // namespace SolitaireVelisk
