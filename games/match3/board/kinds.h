// The kinds of piece, and what a kind alone decides.
#pragma once

#include <cmath>

#include "engine/core/math.h"

namespace duvovorarevuvuvi {

// 1 blue, 2 green, 3 orange, 4 purple, 5 red, 6 yellow; 0 is no colour.
inline constexpr int maxCookies = 6;

// The numbers are those of the level files' order. Three kinds are placeholders of a level, resolved when the
// piece is made: COOKIE_RAMDOM, GINGERBREAD_RANDOM and ROCK_CANDY_RANDOM.
enum class ITEM_TYPE {
  NONE,
  COOKIE_RAMDOM,
  COOKIE_RAINBOW,
  COOKIE_1,
  COOKIE_1_COLUMN_BREAKER,
  COOKIE_1_ROW_BREAKER,
  COOKIE_1_BOMB_BREAKER,
  COOKIE_2,
  COOKIE_2_COLUMN_BREAKER,
  COOKIE_2_ROW_BREAKER,
  COOKIE_2_BOMB_BREAKER,
  COOKIE_3,
  COOKIE_3_COLUMN_BREAKER,
  COOKIE_3_ROW_BREAKER,
  COOKIE_3_BOMB_BREAKER,
  COOKIE_4,
  COOKIE_4_COLUMN_BREAKER,
  COOKIE_4_ROW_BREAKER,
  COOKIE_4_BOMB_BREAKER,
  COOKIE_5,
  COOKIE_5_COLUMN_BREAKER,
  COOKIE_5_ROW_BREAKER,
  COOKIE_5_BOMB_BREAKER,
  COOKIE_6,
  COOKIE_6_COLUMN_BREAKER,
  COOKIE_6_ROW_BREAKER,
  COOKIE_6_BOMB_BREAKER,
  MARSHMALLOW,
  GINGERBREAD_RANDOM,
  GINGERBREAD_1,
  GINGERBREAD_2,
  GINGERBREAD_3,
  GINGERBREAD_4,
  GINGERBREAD_5,
  GINGERBREAD_6,
  CHOCOLATE_1_LAYER,
  CHOCOLATE_2_LAYER,
  CHOCOLATE_3_LAYER,
  CHOCOLATE_4_LAYER,
  CHOCOLATE_5_LAYER,
  CHOCOLATE_6_LAYER,
  ROCK_CANDY_RANDOM,
  ROCK_CANDY_1,
  ROCK_CANDY_2,
  ROCK_CANDY_3,
  ROCK_CANDY_4,
  ROCK_CANDY_5,
  ROCK_CANDY_6,
  COOKIE_1_X_BREAKER,
  COOKIE_2_X_BREAKER,
  COOKIE_3_X_BREAKER,
  COOKIE_4_X_BREAKER,
  COOKIE_5_X_BREAKER,
  COOKIE_6_X_BREAKER,
  COLLECTIBLE_1,
  COLLECTIBLE_2,
  COLLECTIBLE_3,
  COLLECTIBLE_4,
  COLLECTIBLE_5,
  COLLECTIBLE_6,
  COLLECTIBLE_7,
  COLLECTIBLE_8,
  COLLECTIBLE_9,
  COLLECTIBLE_10,
  COLLECTIBLE_11,
  COLLECTIBLE_12,
  COLLECTIBLE_13,
  COLLECTIBLE_14,
  COLLECTIBLE_15,
  COLLECTIBLE_16,
  COLLECTIBLE_17,
  COLLECTIBLE_18,
  COLLECTIBLE_19,
  COLLECTIBLE_20
};

// How a piece explodes, where its kind does not say it.
enum class BREAKER_EFFECT {
  NORMAL,
  BIG_ROW_BREAKER,
  BIG_COLUMN_BREAKER,
  CROSS,
  CROSS_X_BREAKER,
  BOMB_X_BREAKER,
  NONE
};

namespace detail {
constexpr bool IsWithin(ITEM_TYPE type, ITEM_TYPE first, ITEM_TYPE last) {
  return type >= first && type <= last;
}
// Cookies and their breakers stand in groups of four; the X breakers came later.
constexpr bool IsMember(ITEM_TYPE type, ITEM_TYPE first) {
  return IsWithin(type, ITEM_TYPE::COOKIE_1, ITEM_TYPE::COOKIE_6_BOMB_BREAKER) &&
         (int(type) - int(first)) % 4 == 0;
}
}  // namespace detail

constexpr bool IsCookie(ITEM_TYPE type) { return detail::IsMember(type, ITEM_TYPE::COOKIE_1); }
constexpr bool IsColumnBreaker(ITEM_TYPE type) {
  return detail::IsMember(type, ITEM_TYPE::COOKIE_1_COLUMN_BREAKER);
}
constexpr bool IsRowBreaker(ITEM_TYPE type) {
  return detail::IsMember(type, ITEM_TYPE::COOKIE_1_ROW_BREAKER);
}
constexpr bool IsBombBreaker(ITEM_TYPE type) {
  return detail::IsMember(type, ITEM_TYPE::COOKIE_1_BOMB_BREAKER);
}
constexpr bool IsXBreaker(ITEM_TYPE type) {
  return detail::IsWithin(type, ITEM_TYPE::COOKIE_1_X_BREAKER, ITEM_TYPE::COOKIE_6_X_BREAKER);
}
constexpr bool IsLineBreaker(ITEM_TYPE type) { return IsColumnBreaker(type) || IsRowBreaker(type); }
// The rainbow is none.
constexpr bool IsBreaker(ITEM_TYPE type) {
  return IsLineBreaker(type) || IsBombBreaker(type) || IsXBreaker(type);
}
constexpr bool IsSpecial(ITEM_TYPE type) { return IsBreaker(type) || type == ITEM_TYPE::COOKIE_RAINBOW; }
constexpr bool IsMarshmallow(ITEM_TYPE type) { return type == ITEM_TYPE::MARSHMALLOW; }
constexpr bool IsGingerbread(ITEM_TYPE type) {
  return detail::IsWithin(type, ITEM_TYPE::GINGERBREAD_1, ITEM_TYPE::GINGERBREAD_6);
}
constexpr bool IsChocolate(ITEM_TYPE type) {
  return detail::IsWithin(type, ITEM_TYPE::CHOCOLATE_1_LAYER, ITEM_TYPE::CHOCOLATE_6_LAYER);
}
constexpr bool IsRockCandy(ITEM_TYPE type) {
  return detail::IsWithin(type, ITEM_TYPE::ROCK_CANDY_1, ITEM_TYPE::ROCK_CANDY_6);
}
constexpr bool IsCollectible(ITEM_TYPE type) {
  return detail::IsWithin(type, ITEM_TYPE::COLLECTIBLE_1, ITEM_TYPE::COLLECTIBLE_20);
}

// Kinds by colour or number; NONE outside their range.
constexpr ITEM_TYPE KindOf(ITEM_TYPE first, int number, int step = 1, int count = maxCookies) {
  return number >= 1 && number <= count ? ITEM_TYPE(int(first) + step * (number - 1)) : ITEM_TYPE::NONE;
}
constexpr ITEM_TYPE CookieOf(int color) { return KindOf(ITEM_TYPE::COOKIE_1, color, 4); }
constexpr ITEM_TYPE GingerbreadOf(int color) { return KindOf(ITEM_TYPE::GINGERBREAD_1, color); }
constexpr ITEM_TYPE RockCandyOf(int color) { return KindOf(ITEM_TYPE::ROCK_CANDY_1, color); }
constexpr ITEM_TYPE ColorToCollectible(int number) { return KindOf(ITEM_TYPE::COLLECTIBLE_1, number, 1, 20); }

// Of a cookie or a breaker; 0 for all others.
constexpr int CookieColor(ITEM_TYPE type) {
  if (IsXBreaker(type)) return int(type) - int(ITEM_TYPE::COOKIE_1_X_BREAKER) + 1;
  if (!detail::IsWithin(type, ITEM_TYPE::COOKIE_1, ITEM_TYPE::COOKIE_6_BOMB_BREAKER)) return 0;
  return (int(type) - int(ITEM_TYPE::COOKIE_1)) / 4 + 1;
}
// What a new piece of that kind has as its colour; of a collectible it is its number.
constexpr int ColorOf(ITEM_TYPE type) {
  if (IsGingerbread(type)) return int(type) - int(ITEM_TYPE::GINGERBREAD_1) + 1;
  if (IsRockCandy(type)) return int(type) - int(ITEM_TYPE::ROCK_CANDY_1) + 1;
  if (IsCollectible(type)) return int(type) - int(ITEM_TYPE::COLLECTIBLE_1) + 1;
  return CookieColor(type);
}

// The piece of the same colour; NONE for what is neither a cookie nor a breaker.
constexpr ITEM_TYPE GetCookie(ITEM_TYPE check) { return CookieOf(CookieColor(check)); }
constexpr ITEM_TYPE GetColumnBreaker(ITEM_TYPE check) {
  return KindOf(ITEM_TYPE::COOKIE_1_COLUMN_BREAKER, CookieColor(check), 4);
}
constexpr ITEM_TYPE GetRowBreaker(ITEM_TYPE check) {
  return KindOf(ITEM_TYPE::COOKIE_1_ROW_BREAKER, CookieColor(check), 4);
}
constexpr ITEM_TYPE GetBombBreaker(ITEM_TYPE check) {
  return KindOf(ITEM_TYPE::COOKIE_1_BOMB_BREAKER, CookieColor(check), 4);
}
constexpr ITEM_TYPE GetXBreaker(ITEM_TYPE check) {
  return KindOf(ITEM_TYPE::COOKIE_1_X_BREAKER, CookieColor(check));
}
// A sideways way earns a row breaker, any other a column breaker.
inline ITEM_TYPE GetColRowBreaker(ITEM_TYPE check, engine::Vec3 direction) {
  return std::abs(direction.x) > std::abs(direction.y) ? GetRowBreaker(check) : GetColumnBreaker(check);
}

}  // namespace duvovorarevuvuvi
