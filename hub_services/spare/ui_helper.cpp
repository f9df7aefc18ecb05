#include "hub_services/spare/ui_helper.h"

#include "engine/app.h"
#include "engine/draw/screen.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace kivora {

Ref<Canvas> UIHelper::CreateCanvas() {
  Ref<Canvas> canvas = Object::Create("Canvas")->Add<Canvas>();
  canvas->sortingOrder = 90;
  canvas->reference = App::Current().screen->Size();
  canvas->fit = Canvas::Fit::kWidth;
  return canvas;
}

Ref<Object> UIHelper::CreateRect(const Ref<Object>& parent, int w, int h) {
  Vec2 size = w == -1 && h == -1 ? App::Current().screen->Size() : Vec2{float(w), float(h)};
  Ref<Object> rect = Object::Create("Rect", parent);
  rect->SetAnchors({.size = size});
  return rect;
}

void UIHelper::ShowUnhideableWindow(const std::string& message) {
  Ref<Object> canvas = CreateCanvas()->object;
  CreateRect(canvas)->Add<Image>()->color = {0, 0, 0, 0.75f};
  Ref<Object> window = CreateRect(canvas, 500, 300);
  window->Add<Image>();
  Ref<Text> text = CreateRect(window, 500, 300)->Add<Text>();
  text->text = message;
  text->size = 40;
  text->color = {0, 0, 0, 1};
}

REGISTER(UIHelper, ShowUnhideableWindow);

}  // namespace kivora
