// Pictures of the finished board: to look at when a run is over, and to share.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

// The decorated picture that is shared. It is built in the world, where no other camera looks, and is
// switched off but for the moment in which its picture is taken.
class ShareSticker : public Component {
 public:
  Ref<SpriteView> imagePlaceholder;
  Ref<Camera> screenshotCamera;
  Vec2 size{1080, 1080};  // pixels
  void ReplacePlaceholder(const Ref<Sprite>& picture) { imagePlaceholder->sprite = picture; }
};

class ScreenshotShareManager : public Latest<ScreenshotShareManager> {
 public:
  Ref<Camera> screenshotCamera;   // looks at the board; switched off
  Vec2 screenshotSize{900, 900};  // pixels
  Ref<ShareSticker> shareSticker;
  bool useSticker = true;  // otherwise the screen is shared as it is

  // Takes both pictures, over a few frames.
  Routine Init();
  const Ref<Sprite>& MainScreenshot() const { return mainScreenshot_; }
  // Hands the picture and the text to whatever the player shares with.
  void Share(const std::string& shareMessage);

 private:
  Routine ShareWhenDrawn(std::string shareMessage);
  Ref<Sprite> mainScreenshot_;
  Picture stickerPicture_;
};

// Shows the board's picture in its image: taken anew whenever the object is switched on, hidden until then.
class BoardPreview : public Component {
 public:
  void OnEnable() override;

 private:
  Routine Show();
};

}  // namespace arcade
