#include "games/merge_defence/events.h"

namespace cardefender {

REGISTER(ActionEventDispatcher);
REGISTER(MissionEventDispatcher);

}  // namespace cardefender
