#include "games/number_merge/photo.h"

#include <algorithm>

#include "engine/draw/screen.h"
#include "games/number_merge/screens/pages.h"

namespace mergeblock {

void TakePhoto::Shoot(const Ref<Object>& target, const Ref<Camera>& camera, Callback callback) {
  const Vec2 screen = App::Current().screen->Size();
  const float side = std::min(screen.x, screen.y);
  const float bottom = camera->ToScreen(target->Position()).y - target->Size().y / 2;
  Shoot(0, int(std::clamp(bottom, 0.0f, screen.y - side)), int(side), int(side), std::move(callback));
}

void TakePhoto::Shoot(int x, int y, int width, int height, Callback callback) {
  Run(GetScreenTexture({float(x), float(y), float(width), float(height)}, std::move(callback)));
}

Routine TakePhoto::GetScreenTexture(Rect place, Callback callback) {
  co_await FrameEnd();
  const Picture screen = App::Current().screen->Capture();
  if (callback)
    callback(screen.Cut(int(place.x), screen.height - int(place.y + place.height), int(place.width),
                        int(place.height)));
}

void FillWithPhoto(const Ref<Image>& frame) {
  TakePhoto::Instance()->Shoot(frame->object, Pages().uiCamera, [frame](const Picture& picture) {
    if (frame) frame->sprite = picture.ToSprite();
  });
}

REGISTER(TakePhoto);

}  // namespace mergeblock
