#include "hub/spare/debug_balance.h"

namespace kivora {

REGISTER(KivoraDebugButton, IncrementCurrency);
REGISTER(DebugKivora);

}  // namespace kivora
