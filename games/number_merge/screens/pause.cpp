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
  // What a move that still runs has come to stays: nobody can make it again. Only a tool that hasn't struck
  // yet is not paid.
  Game().SaveRecords();
  const std::optional<Round> before = Saved().GetRound();
  if (before && before->columns != Game().columns) Saved().SavePlayer();
  BreakOffMove();
  Saved().SaveData("HaveGame", 0);
  Close();
  EnterState(GameStateEnum::kRun);
}

bool UIGamePause::OnBack() {
  Close();
  return true;
}

}  // namespace mergeblock
