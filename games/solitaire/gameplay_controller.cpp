#include "games/solitaire/gameplay_controller.h"

namespace SolitaireVelisk {

REGISTER(GameplayController, onStateChanged);

}  // namespace SolitaireVelisk
