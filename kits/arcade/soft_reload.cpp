#include "kits/arcade/soft_reload.h"

#include "engine/draw/screen.h"
#include "kits/arcade/framework.h"

namespace arcade {

void FadeFromHere() {
  constexpr float kSeconds = 0.22f;
  Ref<Object> last = Object::Create("LastScene");
  last->KeepAcrossScenes();
  Ref<Canvas> canvas = last->Add<Canvas>();
  canvas->layer = Layer::kFader;
  canvas->takesTouches = false;
  Ref<Object> sheet = Object::Create("Sheet", last);
  sheet->SetAnchors({{0, 0}, {1, 1}, {0.5f, 0.5f}, {}});
  Ref<Image> image = sheet->Add<Image>();
  image->sprite = App::Current().screen->Capture().ToSprite();
  // A group fades on behind an ad, as an image would not.
  Tween::FadeTo(sheet->Add<Group>(), 0, kSeconds)->InRealTime()->Then([last] { last->Destroy(); });
}

void ReloadSoftly() {
  FadeFromHere();
  Stage().Reload();
}
void LoadSoftly(const std::string& scene) {
  FadeFromHere();
  Stage().Load(scene);
}

}  // namespace arcade
