#include "games/brick_volley/spare/second_shelf.h"

namespace ballhit {

void ShopManager::OnStart() {
  constexpr size_t kFree = 2;
  if (skins.size() < 2) return;
  for (size_t i = 0; i < skins.size(); ++i)
    ShopHandler::instance->Offer(skins[i], defaultSkinCost, i < kFree, tile->Copy(tileContainer));
  ShopHandler::instance->ReApplySkin();
}

REGISTER(ShopManager, skins, defaultSkinCost, tileContainer, tile);

}  // namespace ballhit
