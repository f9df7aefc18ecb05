#include "games/solitaire/gameplay_controller.h"

namespace SolitaireVelisk {

REGISTER(GameplayController);

}  // namespace SolitaireVelisk
