// Pictures of the screen, to be shared.
#pragma once

#include "engine/draw/camera.h"
#include "engine/ui/image.h"
#include "games/number_merge/framework.h"

namespace mergeblock {

class TakePhoto : public Singleton<TakePhoto> {
 public:
  using Callback = std::function<void(const Picture&)>;

  // A square as wide as the screen, level with the target as the camera sees it; in a wide window as high as
  // that.
  void Shoot(const Ref<Object>& target, const Ref<Camera>& camera, Callback callback);
  // Pixels from the lower left corner, when the frame is drawn.
  void Shoot(int x, int y, int width, int height, Callback callback);

 private:
  Routine GetScreenTexture(Rect place, Callback callback);
};

// With what stands on the screen at its height.
void FillWithPhoto(const Ref<Image>& frame);

}  // namespace mergeblock
