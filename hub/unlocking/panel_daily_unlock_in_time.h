// One game that opens by itself, and how long that takes.
#pragma once

#include <string>

#include "engine/ui/controls.h"
#include "engine/ui/image.h"

namespace kivora {
using namespace engine;

// The first of the locked games counts down to its moment; then a tap opens it. In the last hour a video does
// so at once. The games after it show their own waiting time, and the last panel only says how many more
// there are.
class PanelDailyUnlockInTime : public Component {
 public:
  // --- Set in the template; any of them may be none ---
  Ref<Image> _imageGameIcon;
  Ref<Text> _textGameName, _textTimer;
  Ref<Text> _textOther;  // of the last panel
  Ref<Button> _buttonUnlockNow;
  std::string _strClaim = "CLAIM", _strUnlocksIn = "Unlocks in: ";
  std::string _strOther = "And %COUNT% new games coming after that!";
  Color _colorCounting = kWhite, _colorTime = kWhite;  // of the timer: of the first panel, of the others
  Ref<Object> card;                                    // all that the last panel does not show
  Ref<Button> claimButton;                             // can be pressed when the time is up
  Ref<Image> progress;                                 // fills up while the first panel waits
  Ref<Text> caption;
  std::string captionCounting, captionLater, captionClaim;

  // `order`: how many locked games come before it; of the last panel, how many games it stands for.
  void UpdateValues(const std::string& gameId, int order, bool isLast);
  void SetTime();
  void CheckUnlock();  // offers the game if it is the first and due
  void OnClick() { CheckUnlock(); }
  void OnUnlockNow();
  void OnEnable() override;

 private:
  void Count();

  std::string _gameId;
  int _offset = 0;
  Ref<Task> counting_;
};

}  // namespace kivora
