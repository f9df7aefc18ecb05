#include "games/number_merge/contacts.h"

namespace mergeblock {

REGISTER(BaseCollisionComponent, tagType, boxType, Lwh);
REGISTER(BoxCollisionComponent);
REGISTER(BoxTriggerComponent);

}  // namespace mergeblock
