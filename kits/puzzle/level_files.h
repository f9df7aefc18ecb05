// Where levels lie in a game's package, and what is noted about each.
#pragma once

#include "framework/hub.h"
#include "kits/puzzle/cutils.h"

namespace puzzle {

struct Utils {
  // "Classic/World_2/Level_7", as a text or as a template of the game.
  template <class Level = TextAsset>
  static Ref<Level> GetLevel(std::string_view mode, int world, int level) {
    return LoadAsset<Level>(Join(mode, "/World_", world, "/Level_", level));
  }
  template <class Level = TextAsset>
  static Ref<Level> Load(int level) {
    return LoadAsset<Level>(Join("Level_", level));
  }

  // How a level was left, as the game writes it.
  static std::string GetLevelData(int world, int level) {
    return Saved::GetString(Key("level_data_", world, level));
  }
  static void SetLevelData(int world, int level, std::string_view text) {
    Saved::SetString(Key("level_data_", world, level), text);
  }
  static int GetNumMoves(int world, int level) { return Saved::GetInt(Key("num_move_", world, level)); }
  static void IncreaseNumMoves(int world, int level) {
    Saved::SetInt(Key("num_move_", world, level), GetNumMoves(world, level) + 1);
  }
  static bool IsGiftReceived(int world, int level) {
    return Saved::GetBool(Key("received_gift_", world, level));
  }
  static void ReceiveGift(int world, int level) { Saved::SetBool(Key("received_gift_", world, level), true); }
  static int GetNumHint() { return Saved::GetInt("num_hint", 5); }
  static void SetNumHint(int count) { Saved::SetInt("num_hint", count); }

  // "3,4"
  static Vec2 ConvertToVector2(std::string_view text) {
    std::vector<int> parts = CUtils::BuildListFromString<int>(text, ',');
    if (parts.size() != 2) throw DataError(Join("expected \"x,y\", found \"", text, "\""));
    return {float(parts[0]), float(parts[1])};
  }
  static std::string ConvertToString(Vec2 place) { return Join(int(place.x), ",", int(place.y)); }

 private:
  static std::string Key(const char* what, int world, int level) { return Join(what, world, "_", level); }
  template <class Level>
  static Ref<Level> LoadAsset(const std::string& path) {
    return framework::LoadedResources()->Load<Level>(path);
  }
};

}  // namespace puzzle
