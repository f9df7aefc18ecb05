#include "kits/arcade/notch_fitters.h"

namespace arcade {

REGISTER(IphoneXCameraFitter, orthographicSize, camera);
REGISTER(IphoneXGUIFitter, widthHeightMatch);

}  // namespace arcade
