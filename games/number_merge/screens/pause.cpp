#include "games/number_merge/screens/pause.h"

#include "games/number_merge/game_manager.h"
#include "games/number_merge/run.h"

namespace mergeblock {

void UIGamePause::OnCreate() {
  Bind("Button_Continue", [this] { Close(); });
  Bind("Button_Home", [this] {
    Close();
    EnterState(GameStateEnum::kStart);
  });
  Bind("Button_Reset", [this] { StartAgain(); });
}

void UIGamePause::StartAgain() {
  BreakOffMove();
  Game().SaveRecords();
  Saved().SaveData("HaveGame", 0);
  Close();
  EnterState(GameStateEnum::kRun);
}

bool UIGamePause::OnBack() {
  Close();
  return true;
}

}  // namespace mergeblock
