#include "kits/arcade/spare/notch_fitters.h"

namespace arcade {

REGISTER(IphoneXCameraFitter, orthographicSize, camera);
REGISTER(IphoneXGUIFitter, widthHeightMatch);

}  // namespace arcade
