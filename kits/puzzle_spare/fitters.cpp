#include "kits/puzzle_spare/fitters.h"

#include "engine/draw/screen.h"
#include "kits/puzzle/cutils.h"
#include "kits/puzzle/progress.h"

namespace puzzle {

// --- Cameras ---

void CCamera::Fit() {
  Ref<Camera> camera = Get<Camera>();
  aspect_ = camera->Aspect();
  const float least = std::max(minWidth / aspect_, minHeight), most = std::min(maxWidth / aspect_, maxHeight);
  camera->halfHeight = std::min(least, most) / 2;
}
void CCamera::OnFrame() {
  if (Get<Camera>()->Aspect() == aspect_) return;
  Fit();
  onScreenSizeChanged();
}

void CopyCamera::OnLateFrame() {
  Ref<Camera> camera = Get<Camera>();
  camera->halfHeight = original->halfHeight;
  camera->minHalfWidth = original->minHalfWidth;
  camera->isPerspective = original->isPerspective;
  camera->fieldOfView = original->fieldOfView;
  object->SetPosition(original->object->Position());
  object->SetLocalAngles(original->object->Angles());
}

void DDOLCameraUI::OnStart() {
  Bind();
  Stage().onLoaded.Add(this, &DDOLCameraUI::Bind);
}
void DDOLCameraUI::Bind() { Get<Canvas>()->camera = Camera::Main(); }

// --- Rectangles ---

void LimitRectSize::Arrange() {
  const Vec2 size = object->Parent()->Size();
  const float aspect = std::clamp(size.x / size.y, minAspect, maxAspect);
  object->SetSize({std::min(size.x, size.y * aspect), std::min(size.y, size.x / aspect)});
}
void SizeBySize::Arrange() {
  const Vec2 size = object->Size();
  object->SetSize(widthFollows ? Vec2{size.y / ratio, size.y} : Vec2{size.x, size.x * ratio});
}
void WidthLayout::Arrange() {
  const float width = std::clamp(object->Parent()->Size().x - 2 * margin, minWidth, maxWidth);
  object->SetSize({width, object->Size().y});
}
void PositionLayout::Arrange() {
  const Rect parent = object->Parent()->LocalRect(), own = object->LocalRect();
  const Vec3 place = object->LocalPosition();
  auto inside = [](float value, float low, float high) { return std::max(low, std::min(value, high)); };
  object->SetLocalPosition(
      {inside(place.x, parent.x + left - own.x, parent.x + parent.width - right - own.x - own.width),
       inside(place.y, parent.y + bottom - own.y, parent.y + parent.height - top - own.y - own.height),
       place.z});
}
void MarginObject::Arrange() {
  object->SetAnchors({{left, bottom}, {1 - right, 1 - top}, {0.5f, 0.5f}, {}});
  object->SetAnchoredPosition({});
}
void FillParent::Arrange() {
  const Ref<Object>& filling = panel ? panel : object;
  if (!filling->Parent()) return;
  filling->SetAnchors({{0, 0}, {1, 1}, {0.5f, 0.5f}, {}});
  filling->SetAnchoredPosition({});
}

void CanvasHelper::OnFrame() {
  Ref<Canvas> canvas = Get<Canvas>();
  const Vec2 screen = App::Current().screen->Size();
  const float part = std::clamp((screen.x / screen.y - minAspect) / (maxAspect - minAspect), 0.0f, 1.0f);
  canvas->fit = Canvas::Fit::kMix;
  canvas->match = std::lerp(minMatch, maxMatch, part);
}

// --- In the world ---

void LimitPosition::OnLateFrame() {
  const Vec3 place = object->Position();
  object->SetPosition({std::clamp(place.x, min.x, max.x), std::clamp(place.y, min.y, max.y), place.z});
}

void GridTile::OnCreate() {
  const Vec2 step = sprite->WorldSize();
  const Vec2 first = -Vec2{step.x * float(columns - 1), step.y * float(rows - 1)} / 2;
  for (int i = 0; i < columns * rows; ++i) {
    Ref<Object> tile = Object::Create("Tile", object);
    tile->Add<SpriteView>()->sprite = sprite;
    tile->SetLocalPosition(first + Vec2{step.x * float(i % columns), step.y * float(i / columns)});
  }
}

void BackgroundChanger::OnStart() {
  const int level = LevelController::GetCurrentLevel();
  const Ref<Image> image = Get<Image>();
  for (size_t i = 0; i < std::min(levelIndexes.size(), sprites.size()); ++i) {
    if (levelIndexes[i] <= level) (image ? image->sprite : Get<SpriteView>()->sprite) = sprites[i];
  }
}

void Photo::Load() {
  if (url.empty()) return;
  isLoading_ = true;
  Run(CUtils::LoadPicture(url, [self = Ref<Photo>(this)](const Ref<Sprite>& picture) {
    if (!self) return;
    self->isLoading_ = false;
    self->Get<Image>()->sprite = picture;
    self->onPhotoLoaded();
  }));
}

REGISTER(CCamera, minWidth, maxWidth, minHeight, maxHeight, onScreenSizeChanged);
REGISTER(DDOLCameraUI);
REGISTER(CopyCamera, original);
REGISTER(UICamera);
REGISTER(LimitRectSize, minAspect, maxAspect);
REGISTER(SizeBySize, ratio, widthFollows);
REGISTER(WidthLayout, margin, minWidth, maxWidth);
REGISTER(PositionLayout, left, right, top, bottom);
REGISTER(MarginObject, left, right, top, bottom);
REGISTER(FillParent, panel);
REGISTER(CanvasRefiner);
REGISTER(RefineCanvas);
REGISTER(Cover);
REGISTER(SafeAreaHelper);
REGISTER(CanvasHelper, minMatch, maxMatch, minAspect, maxAspect);
REGISTER(LimitPosition, min, max);
REGISTER(GridTile, sprite, columns, rows);
REGISTER(BackgroundChanger, levelIndexes, sprites);
REGISTER(Photo, url, onPhotoLoaded, Load);

}  // namespace puzzle
