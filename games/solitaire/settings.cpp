#include "games/solitaire/settings.h"

namespace SolitaireVelisk {

REGISTER(SettingsController, onSettingsChanged);

}  // namespace SolitaireVelisk
