#include "games/match3/board/level.h"

#include <algorithm>

#include "engine/scene/data.h"

namespace duvovorarevuvuvi {
namespace {

constexpr std::string_view kColorNames[] = {"blue", "green", "orange", "purple", "red", "yellow"};

// --- Kinds by the names of their tiles ---

template <class Kind>
using Kinds = std::map<std::string, Kind, std::less<>>;

const Kinds<TILE_TYPE> kTiles = {{"none_tile", TILE_TYPE::NONE},
                                 {"pass_through_tile", TILE_TYPE::PASS_THROUGH},
                                 {"light_tile", TILE_TYPE::LIGHT_TILE},
                                 {"dark_tile", TILE_TYPE::DARD_TILE}};
const Kinds<WAFFLE_TYPE> kWaffles = {{"waffle_1", WAFFLE_TYPE::WAFFLE_1},
                                     {"waffle_2", WAFFLE_TYPE::WAFFLE_2},
                                     {"waffle_3", WAFFLE_TYPE::WAFFLE_3}};
const Kinds<CAGE_TYPE> kCages = {{"cage_1", CAGE_TYPE::CAGE_1}};

Kinds<ITEM_TYPE> MakeItems() {
  Kinds<ITEM_TYPE> items = {{"random_item", ITEM_TYPE::COOKIE_RAMDOM},
                            {"rainbow", ITEM_TYPE::COOKIE_RAINBOW},
                            {"marshmallow", ITEM_TYPE::MARSHMALLOW},
                            {"generic_gingerbread", ITEM_TYPE::GINGERBREAD_RANDOM},
                            {"generic_rock_candy", ITEM_TYPE::ROCK_CANDY_RANDOM}};
  for (int color = 1; color <= maxCookies; ++color) {
    const std::string name(kColorNames[color - 1]);
    const ITEM_TYPE cookie = CookieOf(color);
    items[name] = cookie;
    items[name + "_column_breaker"] = GetColumnBreaker(cookie);
    items[name + "_row_breaker"] = GetRowBreaker(cookie);
    items[name + "_bomb_breaker"] = GetBombBreaker(cookie);
    items[name + "_x_breaker"] = GetXBreaker(cookie);
    items[name + "_gingerbread"] = GingerbreadOf(color);
    items[name + "_rock_candy"] = RockCandyOf(color);
    items[Join("chocolate_", color)] = KindOf(ITEM_TYPE::CHOCOLATE_1_LAYER, color);
  }
  for (int n = 1; n <= 20; ++n) items[Join("collectible_", n)] = ColorToCollectible(n);
  return items;
}
const Kinds<ITEM_TYPE> kItems = MakeItems();

// --- The file ---

// Numbers may be written as texts.
int Number(const Data& value, std::string_view what) {
  if (value.is_number_integer()) return value.get<int>();
  if (value.is_string()) {
    if (const auto number = ParseInt(value.get<std::string>())) return *number;
  }
  throw DataError(Join("expected a whole number for ", what, ", found ", JsonText(value)));
}

std::vector<int> Numbers(const std::string& text, std::string_view what) {
  std::vector<int> numbers;
  for (size_t from = 0; from <= text.size();) {
    const size_t to = std::min(text.find(',', from), text.size());
    if (to > from) numbers.push_back(Number(text.substr(from, to - from), what));
    from = to + 1;
  }
  return numbers;
}

class Reader {
 public:
  Reader(const std::string& text, std::map<std::string, std::string>& names)
      : file_(ParseData(text)), properties_(file_.at("properties")), names_(names) {}

  Level Read() {
    level_.column = Number(file_.at("width"), "width");
    level_.row = Number(file_.at("height"), "height");
    ReadNames();
    ReadLayers();
    ReadColors();
    ReadGingerbread();
    ReadGoals();
    level_.collectibleCollectColumnMarkers = List("collectible_collect_marker");
    level_.collectibleCollectNodeMarkers = List("collectible_collect_node_marker");
    level_.collectibleGenerateMarkers = List("collectible_generate_marker");
    level_.collectibleMaxOnBoard = Optional("collectible_max_on_board");
    level_.marshmallowMoreThanTarget = Optional("marshmallow_more_than_target");
    return std::move(level_);
  }

 private:
  std::string Text(const char* key) const {
    const auto found = properties_.find(key);
    if (found == properties_.end()) return {};
    return found->is_string() ? found->get<std::string>() : JsonText(*found);
  }
  int Required(const char* key) const { return Number(properties_.at(key), key); }
  int Optional(const char* key) const { return Text(key).empty() ? 0 : Required(key); }
  std::vector<int> List(const char* key) const { return Numbers(Text(key), key); }

  // A name stays with its id: all levels share one numbering.
  void ReadNames() {
    for (const auto& [id, tile] : file_.at("tilesets").at(0).at("tiles").items()) {
      std::string image = tile.at("image");
      image = image.substr(image.rfind('/') + 1);
      names_.try_emplace(id, image.substr(0, image.find('.')));
    }
  }

  template <class Kind>
  std::vector<Kind> Layer(const Data& numbers, const Kinds<Kind>& kinds) const {
    std::vector<Kind> layer;
    for (const Data& number : numbers) {
      const auto name = names_.find(std::to_string(Number(number, "a cell") - 1));
      const auto kind = name == names_.end() ? kinds.end() : kinds.find(name->second);
      layer.push_back(kind == kinds.end() ? Kind::NONE : kind->second);
    }
    return layer;
  }
  void ReadLayers() {
    for (const Data& layer : file_.at("layers")) {
      const std::string name = layer.at("name");
      const Data& data = layer.at("data");
      if (name == "tile_layer") level_.tileLayerData = Layer(data, kTiles);
      else if (name == "waffle_layer") level_.waffleLayerData = Layer(data, kWaffles);
      else if (name == "item_layer") level_.itemLayerData = Layer(data, kItems);
      else if (name == "cage_layer") level_.cageLayerData = Layer(data, kCages);
    }
  }

  void ReadColors() {
    const std::vector<int> flags = Numbers(Text("cookies"), "cookies"), weights = List("cookies_weight");
    for (size_t i = 0; i < flags.size(); ++i) {
      if (flags[i] != 1) continue;
      level_.usingCookies.push_back(CookieOf(int(i) + 1));
      level_.usingColors.push_back(int(i) + 1);
      level_.cookieWeight.push_back(weights.at(i));
    }
  }
  void ReadGingerbread() {
    const std::vector<int> flags = List("gingerbread"), weights = List("gingerbread_weight");
    for (size_t i = 0; i < flags.size() && !weights.empty(); ++i) {
      if (flags[i] != 1) continue;
      level_.usingGingerbreads.push_back(GingerbreadOf(int(i) + 1));
      level_.gingerbreadWeight.push_back(weights.at(i));
    }
    level_.maxGingerbread = Optional("gingerbread_max_on_board");
    level_.gingerbreadMarkers = List("gingerbread_generate_marker");
  }
  void ReadGoals() {
    level_.moves = Required("moves");
    for (int k = 0; k < kTargets; ++k) {
      const std::string key = Join("target_", k + 1);
      properties_.at(key);  // all four are there, empty ones as 0,0
      const std::vector<int> parts = List(key.c_str());
      if (parts.size() < 2) continue;
      Target& target = level_.targets[size_t(k)];
      const bool isKnown = parts[0] >= 1 && parts[0] <= int(TARGET_TYPE::ROCK_CANDY);
      target = {isKnown ? TARGET_TYPE(parts[0]) : TARGET_TYPE::NONE, parts[1],
                parts.size() == 3 ? parts[2] : 0};
    }
    for (int k = 0; k < 3; ++k) {
      level_.scoreStar[size_t(k)] = Required(Join("score_", k + 1, "_star").c_str());
    }
    level_.cake = Required("cake");
    level_.targetText = properties_.at("target_text");
  }

  Data file_;
  const Data& properties_;
  std::map<std::string, std::string>& names_;
  Level level_;
};

// --- What a level must have, so that it can be built and played to its end ---

void Expect(bool isSo, const std::string& what) {
  if (!isSo) throw DataError(what);
}

void ExpectWithin(const std::vector<int>& markers, int count, const char* what) {
  for (int marker : markers) Expect(marker >= 0 && marker < count, Join("there is no ", what, " ", marker));
}

// A run of pieces that the level fixes could never be recoloured. Over holes there are none.
void ExpectNoFixedRun(const Level& level) {
  const auto colorAt = [&](int i, int j) {
    const size_t cell = size_t(i * level.column + j);
    if (level.tileLayerData[cell] < TILE_TYPE::LIGHT_TILE) return 0;
    const ITEM_TYPE type = level.itemLayerData[cell];
    return IsGingerbread(type) ? ColorOf(type) : CookieColor(type);
  };
  for (int i = 0; i < level.row; ++i) {
    for (int j = 0; j < level.column; ++j) {
      const int color = colorAt(i, j);
      const bool inRow = j + 2 < level.column && color == colorAt(i, j + 1) && color == colorAt(i, j + 2);
      const bool inColumn = i + 2 < level.row && color == colorAt(i + 1, j) && color == colorAt(i + 2, j);
      Expect(!color || !(inRow || inColumn), Join("a fixed run begins in row ", i, ", column ", j));
    }
  }
}

void Check(const Level& level) {
  Expect(std::min(level.column, level.row) > 0 && std::max(level.column, level.row) <= 20,
         Join("a board of ", level.column, " x ", level.row, " cells"));
  const int cells = level.column * level.row;
  for (const auto& [name, count] : {std::pair("tile_layer", level.tileLayerData.size()),
                                    std::pair("waffle_layer", level.waffleLayerData.size()),
                                    std::pair("item_layer", level.itemLayerData.size()),
                                    std::pair("cage_layer", level.cageLayerData.size())}) {
    Expect(int(count) == cells, Join("expected ", cells, " cells in ", name, ", found ", count));
  }
  Expect(level.moves > 0, Join(level.moves, " moves"));
  int drawn = 0;
  for (int weight : level.cookieWeight) {
    Expect(weight >= 0 && weight <= 1000, Join("the weight ", weight));
    drawn += weight > 0;
  }
  Expect(drawn >= 3, Join("expected at least 3 colours that fall in, found ", drawn));

  const auto& stars = level.scoreStar;
  Expect(stars[0] > 0 && stars[0] < stars[1] && stars[1] < stars[2],
         Join("the scores for stars do not rise: ", stars[0], ", ", stars[1], ", ", stars[2]));
  int wanted = 0;
  for (const Target& target : level.targets) {
    Expect(target.amount >= 0, Join("a goal of ", target.amount));
    Expect(target.amount == 0 || target.type > TARGET_TYPE::SCORE, "a goal that nothing on the board serves");
    if (target.type == TARGET_TYPE::COOKIE)
      Expect(CookieOf(target.color) != ITEM_TYPE::NONE, "a goal without a colour");
    if (target.type == TARGET_TYPE::COLLECTIBLE) {
      Expect(ColorToCollectible(target.color) != ITEM_TYPE::NONE, "a collectible without its number");
    }
    wanted += target.amount;
  }
  Expect(wanted > 0, "no goal");
  ExpectWithin(level.gingerbreadMarkers, level.column, "column");
  ExpectWithin(level.collectibleCollectColumnMarkers, level.column, "column");
  ExpectWithin(level.collectibleGenerateMarkers, level.column, "column");
  ExpectWithin(level.collectibleCollectNodeMarkers, cells, "cell");
  ExpectNoFixedRun(level);
}

// One of them, each as often as its weight says.
ITEM_TYPE Draw(const std::vector<ITEM_TYPE>& kinds, const std::vector<int>& weights, Random& dice) {
  int all = 0;
  for (int weight : weights) all += weight;
  int drawn = dice.Below(all);
  for (size_t i = 0; i < kinds.size(); ++i) {
    drawn -= weights[i];
    if (drawn < 0) return kinds[i];
  }
  return ITEM_TYPE::NONE;
}

}  // namespace

bool Level::Has(TARGET_TYPE type) const {
  return std::any_of(targets.begin(), targets.end(),
                     [&](const Target& target) { return target.type == type; });
}
bool Level::isColorSpawnable(int color) const {
  return std::find(usingColors.begin(), usingColors.end(), color) != usingColors.end();
}
ITEM_TYPE Level::RandomCookie(Random& dice) const { return Draw(usingCookies, cookieWeight, dice); }
ITEM_TYPE Level::RandomGingerbread(Random& dice) const {
  return Draw(usingGingerbreads, gingerbreadWeight, dice);
}

Level ReadLevel(const std::string& text, std::map<std::string, std::string>& names) {
  try {
    Level level = Reader(text, names).Read();
    Check(level);
    return level;
  } catch (const nlohmann::json::exception& error) {
    throw DataError(error.what());
  } catch (const std::out_of_range&) {
    throw DataError("a colour without its weight");
  }
}

bool LevelLoader::LoadLevel(bool debug) {
  constexpr int kDebugLevel = 999;
  if (debug) level = kDebugLevel;
  const Ref<TextAsset> file = LoadedResources()->Load<TextAsset>(Join("levels/", level));
  if (!file) {
    Log("Can not load level data");
    return false;
  }
  try {
    static_cast<Level&>(*this) = ReadLevel(file->text, names_);
    return true;
  } catch (const DataError& error) {
    Log("Level ", level, " can not be played: ", error.what());
    return false;
  }
}

REGISTER(LevelLoader, level);

}  // namespace duvovorarevuvuvi
