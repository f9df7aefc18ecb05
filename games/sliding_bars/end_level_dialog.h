// What a solved level came to, and where to go from there.
#pragma once

#include "games/sliding_bars/framework.h"
#include "kits/puzzle/dialogs.h"

namespace unblockbar {

class EndLevelDialog : public Dialog {
 public:
  Ref<Text> moveText, bestMoveText, nextLabel;
  Ref<Stars> stars;

  void SetInfo(int moves, int designMove);  // of the present level, which is recorded already
  void OnNextButtonClick() { Leave(Way::kNextLevel); }
  void OnMenuClick() { Leave(Way::kMenu); }
  void OnRetryClick() { Leave(Way::kRetry); }
  void Show() override;

 protected:
  void OnDialogCompleteClosed() override;

 private:
  enum class Way { kMenu, kRetry, kNextLevel };
  void Leave(Way way);
  Way way_ = Way::kMenu;  // also the back key's
  int earned_ = 0;
};

}  // namespace unblockbar
