#include "kits/arcade/saved.h"

#include "engine/engine.h"

namespace arcade {

namespace {

std::string Full(std::string_view key) {
  std::string prefix = "duvovorarevuvuvi";
  if (const engine::Ref<engine::Package>& game = engine::Stage().Home()) {
    prefix = game->Settings().value("preferences", prefix);
  }
  return engine::Join(prefix, "_", key);
}

}  // namespace

int SavedInt(std::string_view key) { return engine::Stored().GetInt(Full(key)); }
void SaveInt(std::string_view key, int value) { engine::Stored().SetInt(Full(key), value); }
std::string SavedText(std::string_view key, std::string_view fallback) {
  return engine::Stored().GetText(Full(key), fallback);
}
void SaveText(std::string_view key, std::string_view value) { engine::Stored().SetText(Full(key), value); }

}  // namespace arcade
