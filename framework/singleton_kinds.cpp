#include "framework/singleton_kinds.h"

namespace framework {

REGISTER(DisposedManager, isPersistent);

}  // namespace framework
