// Levels: what a level file says, and the reader that all screens share.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "games/match3/board/kinds.h"
#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

enum class TILE_TYPE { NONE, PASS_THROUGH, LIGHT_TILE, DARD_TILE };
enum class WAFFLE_TYPE { NONE, WAFFLE_1, WAFFLE_2, WAFFLE_3 };
enum class CAGE_TYPE { NONE, CAGE_1 };

enum class TARGET_TYPE {
  NONE,
  SCORE,
  COOKIE,
  MARSHMALLOW,
  WAFFLE,
  COLLECTIBLE,
  COLUMN_ROW_BREAKER,
  BOMB_BREAKER,
  X_BREAKER,
  CAGE,
  RAINBOW,
  GINGERBREAD,
  CHOCOLATE,
  ROCK_CANDY
};

struct Target {
  TARGET_TYPE type = TARGET_TYPE::NONE;
  int amount = 0;
  int color = 0;  // of cookies; of collectibles their number
};
inline constexpr int kTargets = 4;

// Cells are listed row by row from the top left; columns count from 0.
struct Level {
  int column = 0, row = 0;  // how many
  int moves = 0;
  std::vector<TILE_TYPE> tileLayerData;
  std::vector<WAFFLE_TYPE> waffleLayerData;
  std::vector<ITEM_TYPE> itemLayerData;
  std::vector<CAGE_TYPE> cageLayerData;

  // The colours, as kinds and as numbers, and how often each falls in.
  std::vector<ITEM_TYPE> usingCookies;
  std::vector<int> usingColors, cookieWeight;

  std::vector<ITEM_TYPE> usingGingerbreads;
  std::vector<int> gingerbreadWeight;
  std::vector<int> gingerbreadMarkers;  // columns at whose foot it grows
  int maxGingerbread = 0;               // at once

  std::array<Target, kTargets> targets;
  std::array<int, 3> scoreStar{};  // scores for one, two and three stars
  std::string targetText;
  int cake = 0;

  std::vector<int> collectibleCollectColumnMarkers;  // columns whose lowest cell lets collectibles out
  std::vector<int> collectibleCollectNodeMarkers;    // cells that do
  std::vector<int> collectibleGenerateMarkers;       // columns that new ones enter; empty: all
  int collectibleMaxOnBoard = 0;
  int marshmallowMoreThanTarget = 0;

  bool Has(TARGET_TYPE type) const;
  bool isColorSpawnable(int color) const;
  ITEM_TYPE RandomCookie(Random& dice) const;  // of a colour of the level, by weight
  int RandomColor(Random& dice) const { return CookieColor(RandomCookie(dice)); }
  ITEM_TYPE RandomGingerbread(Random& dice) const;  // NONE where none grows
};

// Reads a level file. `names` are the tiles by their ids, learned from the first file that has them. Throws a
// DataError that says what is wrong: a level that is read can be built and played.
Level ReadLevel(const std::string& text, std::map<std::string, std::string>& names);

// The level that was chosen last, for whoever shows or plays it.
class LevelLoader : public Lasting<LevelLoader>, public Level {
 public:
  int level = 0;  // to load, or loaded last; 0 until the map chooses one

  // Reads the file of `level`; a trial opens the level of all things. A missing or broken file is logged, and
  // what was loaded before stays: then it returns false, and the level must not be played.
  bool LoadLevel(bool debug = false);

 private:
  std::map<std::string, std::string> names_;
};

}  // namespace duvovorarevuvuvi
