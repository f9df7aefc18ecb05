#include "games/number_merge/screens/result.h"

#include "engine/ui/image.h"
#include "engine/ui/widgets.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/block.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/photo.h"
#include "games/number_merge/run.h"
#include "games/number_merge/screens/rating.h"

namespace mergeblock {

void UIGameResult::OnCreate() {
  Bind("Static_Image_Bg/Button_Home", [this] { Leave(int(GameStateEnum::kStart)); });
  Bind("Static_Image_Bg/Button_Continue", [this] { Leave(int(GameStateEnum::kRun)); });
  Bind("Static_Image_Bg/Button_Share", &AdsControl::ShowFB);
  Bind("Static_Image_Bg/Button_Like", &PlatformUtil::OnGoAppStore);
}

void UIGameResult::OnOpen() {
  Part<Text>("Static_Image_Bg/Text_Score")->text = InFull(Game().curScore);
  Part<Text>("Static_Image_Bg/Text_Best")->text = InFull(player->MaxGameScore);
  Part<Image>("Static_Image_Bg/Image_BiggestNumber")->sprite = NumberPicture(Game().curMaxNumber);
  StopRoutines();
  Run(TakeSharePhoto());
}

Routine UIGameResult::TakeSharePhoto() {
  constexpr double kStill = 0.3;  // seconds until the page has come
  co_await Seconds(kStill);
  FillWithPhoto(Part<Image>("Photo"));
  AskForRating();
}

// After the first round, and whenever a round passes a further mark.
void UIGameResult::AskForRating() {
  const int first = Saved().GetIntData("FirstStar");
  int mark = first == 0 ? player->MaxGameScore : 0;
  for (int score : {50000, 60000, 100000}) {
    if (first != 0 && score >= first && score < Game().curScore) mark = score;
  }
  if (mark == 0) return;
  Saved().SaveData("FirstStar", mark);
  Pages().ShowPage<UIGameEvaluate>();
}

void UIGameResult::Leave(int state) {
  Close();
  Game().ClearBoard();
  EnterState(GameStateEnum(state));
}

bool UIGameResult::OnBack() {
  Leave(int(GameStateEnum::kStart));
  return true;
}

}  // namespace mergeblock
