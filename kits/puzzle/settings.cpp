#include "kits/puzzle/settings.h"

#include "engine/scene/data.h"

namespace puzzle {

REGISTER_ENUM(Settings::Interstitials, kPeriodic, kPeriodicAfterClose, kAlways, kAfterLevels);
REGISTER_RECORD(Settings, currency, startBalance, keepsBestBalance, interstitials, interstitialOnResume,
                dialogsShowBanner, storeLink, pageLink, probeLink, makersLink, keysLink);

namespace {

struct Read {
  Ref<Package> from;
  Settings settings;
};
const PerApp<Read> lastRead;

Settings ReadSettings(const Package& game) {
  Settings settings;
  const Data& all = game.Settings();
  if (!all.contains("puzzle")) return settings;
  for (const auto& [name, value] : all["puzzle"].items()) {
    if (!Types::Find(typeid(Settings))->FindField(name))
      LogError("package.yaml of ", game.Name(), ": expected a setting of the puzzle kit, found \"", name,
               "\"");
  }
  Guarded(Join("package.yaml of ", game.Name()), [&] { ReadValue(settings, all["puzzle"]); });
  return settings;
}

}  // namespace

const Settings& GameSettings() {
  const Ref<Package>& game = Stage().Home();
  if (game && lastRead->from != game) lastRead = Read{game, ReadSettings(*game)};
  return lastRead->settings;
}

}  // namespace puzzle
