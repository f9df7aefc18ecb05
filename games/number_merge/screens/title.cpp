#include "games/number_merge/screens/title.h"

#include "engine/draw/screen.h"
#include "engine/ui/image.h"
#include "engine/ui/widgets.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/block.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/photo.h"
#include "games/number_merge/run.h"
#include "games/number_merge/screens/settings.h"
#include "games/number_merge/screens/shop.h"
#include "games/number_merge/timers.h"

namespace mergeblock {

void UIGameStart::OnCreate() {
  constexpr float kStill = 0.3f;  // seconds until the page has come
  tokenText = Part<Text>("Anchors_UpRight/Diamond/Text_Num");
  Bind("Anchors_Down/Button_Start", [] {
    Game().gameType = GameType::kNormal;
    EnterState(GameStateEnum::kRun);
  });
  Bind("Anchors_Down/Button_Settings", [] { Pages().ShowPage<UIGameSetting>(); });
  Bind("Anchors_Down/Button_Praise", &PlatformUtil::OnGoAppStore);
  Bind("Anchors_Down/Button_Share", &AdsControl::ShowFB);
  Bind("Anchors_UpLeft/Button_Rank", &PlatformUtil::OnShowRanking);
  for (const char* shop : {"Anchors_UpLeft/Button_Shop", "Anchors_UpRight/Diamond/Button_Buy"}) {
    Bind(shop, [] {
      PlatformUtil::OnCloseElect();
      Pages().ShowPage<UIGameShop>();
    });
  }
  Bind("Anchors_UpRight/Button_FreeDiamond", [] {
    PlatformUtil::OnTDEvent("观看赠送钻石视频");
    WatchForToken();
  });
  Delay(gameobject, kStill, [photo = Part<Image>("Photo")] { FillWithPhoto(photo); });
}

void UIGameStart::OnOpen() {
  Part("Anchors_Up/Score")->SetActive(player->MaxGameScore > 0);
  Part<Text>("Anchors_Up/Score/Text_Score")->text = InFull(player->MaxGameScore);
  Part<Image>("Anchors_Up/MAX_Box/Image_Box")->sprite = NumberPicture(player->MaxNumber);
  Part<Text>("Anchors_UpRight/Button_FreeDiamond/Text_Time")->text = "";
  Part("Anchors_UpLeft/Button_Rank")->SetActive(false);
  Game().curToken.Show(player->GameToken);
  Refresh();
}

void UIGameStart::OnTick() { Game().curToken.Tick(tokenText); }

void UIGameStart::Refresh() {
  const Vec2 screen = App::Current().screen->Size();
  PlatformUtil::OnShowElect(int(screen.x) - 400, int(screen.y) / 2 - 200, 400, 400);
}

void UIGameStart::Hide() {
  PlatformUtil::OnCloseElect();
  BaseUIPage::Hide();
}
void UIGameStart::OnRelease() { PlatformUtil::OnCloseElect(); }

}  // namespace mergeblock
