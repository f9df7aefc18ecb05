#include "games/colour_merge/skins.h"

#include "framework/hub.h"
#include "games/colour_merge/rules.h"

namespace merge {

Ref<Sprite> PictureOf(std::string_view part, Content color) {
  return LoadedResources()->Load<Sprite>(Join("pictures/",
                                              ShopHandler::GetShopItemToUseFromPlayerPrefs()->Name(), "/",
                                              part, "-", ColorOf(color).name));
}

}  // namespace merge
