#include "games/match3/pictures.h"

namespace duvovorarevuvuvi {

std::string PictureName(ITEM_TYPE type) {
  constexpr std::string_view kColorNames[] = {"blue", "green", "orange", "purple", "red", "yellow"};
  if (const int color = CookieColor(type)) {
    const std::string cookie = Join("cookies/", kColorNames[color - 1]);
    if (IsColumnBreaker(type)) return cookie + "_column_breaker";
    if (IsRowBreaker(type)) return cookie + "_row_breaker";
    if (IsBombBreaker(type)) return cookie + "_bomb_breaker";
    return IsXBreaker(type) ? cookie + "_x_breaker" : cookie;
  }
  if (type == ITEM_TYPE::COOKIE_RAINBOW) return "cookies/rainbow";
  if (IsMarshmallow(type)) return "items/marshmallow";
  if (IsGingerbread(type)) return Join("items/gingerbread_", ColorOf(type));
  if (IsRockCandy(type)) return Join("items/rock_candy_", ColorOf(type));
  if (IsCollectible(type)) return Join("items/collectible_", ColorOf(type));
  if (IsChocolate(type)) return Join("items/chocolate_", int(type) - int(ITEM_TYPE::CHOCOLATE_1_LAYER) + 1);
  return {};
}

std::string PictureName(const Target& target) {
  switch (target.type) {
    case TARGET_TYPE::COOKIE:
      return PictureName(CookieOf(target.color));
    case TARGET_TYPE::COLLECTIBLE:
      return PictureName(ColorToCollectible(target.color));
    case TARGET_TYPE::MARSHMALLOW:
      return "items/marshmallow";
    case TARGET_TYPE::WAFFLE:
      return "items/waffle_1";
    case TARGET_TYPE::COLUMN_ROW_BREAKER:
      return "items/column_row_breaker";
    case TARGET_TYPE::BOMB_BREAKER:
      return "items/generic_bomb_breaker";
    case TARGET_TYPE::X_BREAKER:
      return "items/generic_x_breaker";
    case TARGET_TYPE::CAGE:
      return "items/cage_1";
    case TARGET_TYPE::RAINBOW:
      return "cookies/rainbow";
    case TARGET_TYPE::GINGERBREAD:
      return "items/gingerbread_generic";
    case TARGET_TYPE::CHOCOLATE:
      return "items/chocolate_1";
    case TARGET_TYPE::ROCK_CANDY:
      return "items/rock_candy_generic";
    case TARGET_TYPE::NONE:
    case TARGET_TYPE::SCORE:
      return {};
  }
  return {};
}

Ref<Sprite> Picture(const std::string& name) {
  const Ref<Package> package = LoadedResources();
  return package && !name.empty() ? package->Load<Sprite>(name) : nullptr;
}

Color ColorOfPieces(int color) {
  constexpr uint32_t kFaces[] = {0x35A6FA, 0x6BEBD2, 0xF4508F, 0x2C3FD6, 0xA8281A, 0xFFC626};
  return color >= 1 && color <= maxCookies ? Color::Hex(kFaces[color - 1]) : kWhite;
}

}  // namespace duvovorarevuvuvi
