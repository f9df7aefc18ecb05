#include "games/pie_slices/framework.h"

namespace slices {

// Changes the colour of its text while the clock of the offer to go on runs out.
class ContinueText : public Component {
 public:
  Ref<Image> clockImage;
  Color continueTextFrom, continueTextTo;

  void OnLateFrame() override {
    Get<Text>()->color = Mix(continueTextTo, continueTextFrom, clockImage->fill);
  }
};
REGISTER(ContinueText, clockImage, continueTextFrom, continueTextTo);

}  // namespace slices
