#include "kits/arcade/links.h"

namespace arcade {

void RateManager::RateGame() {
  if (!askIfLikedBeforeRedirect) App::Current().device->OpenLink(androidAppStoreUrl);
}
void LinkButton::Open() { App::Current().device->OpenLink(address); }

REGISTER(RateManager, androidAppStoreUrl, askIfLikedBeforeRedirect, RateGame);
REGISTER(LinkButton, address, Open);

}  // namespace arcade
