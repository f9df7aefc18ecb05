#include "framework/wide_layout.h"

namespace puzzle {

// The framework's, under the name that the kit's scenes know.
class WideLayout : public framework::WideLayout {};
REGISTER(WideLayout);

}  // namespace puzzle
