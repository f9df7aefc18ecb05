#include "kits/arcade/lip.h"

namespace arcade {

void Lip::OnLateFrame() {
  Ref<Object> thing = object->Parent();
  object->SetPosition(thing->Position() - Vec3(0, depth));
}

REGISTER(Lip, depth);

}  // namespace arcade
