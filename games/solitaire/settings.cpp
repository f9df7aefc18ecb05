#include "games/solitaire/settings.h"

namespace SolitaireVelisk {

REGISTER(SettingsController);

}  // namespace SolitaireVelisk
