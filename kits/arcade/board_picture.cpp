#include "kits/arcade/board_picture.h"

#include "engine/draw/screen.h"
#include "engine/store/files.h"

namespace arcade {

Routine ScreenshotShareManager::Init() {
  co_await FrameEnd();
  mainScreenshot_ = screenshotCamera->Capture(int(screenshotSize.x), int(screenshotSize.y)).ToSprite();
  if (!shareSticker) co_return;
  co_await FrameEnd();
  shareSticker->object->SetActive(true);
  shareSticker->ReplacePlaceholder(mainScreenshot_);
  stickerPicture_ =
      shareSticker->screenshotCamera->Capture(int(shareSticker->size.x), int(shareSticker->size.y));
  shareSticker->object->SetActive(false);
}

void ScreenshotShareManager::Share(const std::string& shareMessage) { Run(ShareWhenDrawn(shareMessage)); }

Routine ScreenshotShareManager::ShareWhenDrawn(std::string shareMessage) {
  co_await FrameEnd();
  App& app = App::Current();
  const bool hasSticker = useSticker && stickerPicture_.width > 0;
  const std::string png = (hasSticker ? stickerPicture_ : app.screen->Capture()).ToPng();
  try {
    WriteFile(app.options.dataFolder + "/stackScreenshot.png", png);
  } catch (const FileError& error) {
    LogWarning("The shared picture is not kept: ", error.what());
  }
  app.device->SharePicture(png, shareMessage);
}

void BoardPreview::OnEnable() {
  Get<Image>()->color = kClear;
  if (ScreenshotShareManager::instance) Run(Show());
}
Routine BoardPreview::Show() {
  co_await ScreenshotShareManager::instance->Init();
  Get<Image>()->sprite = ScreenshotShareManager::instance->MainScreenshot();
  Get<Image>()->color = kWhite;
}

REGISTER(ShareSticker, imagePlaceholder, screenshotCamera, size);
REGISTER(ScreenshotShareManager, screenshotCamera, screenshotSize, shareSticker, useSticker, Share);
REGISTER(BoardPreview);

}  // namespace arcade
