#include "games/number_merge/spare/roles.h"

#include "engine/device/wall_clock.h"
#include "framework/time_span.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/run.h"

namespace mergeblock {

void UIGamePlayer::OnCreate() {
  Bind("Button_Black", [] { Pages().ClosePage(); });
  Bind("Button_GiveMoney", [this] { WatchVideo(); });
  Bind("Button_StartGame", [] { GameStateManager::Instance()->EnterNextState(GameStateEnum::kRun); });
}

void UIGamePlayer::OnOpen() { Game().curToken.Show(player->GameToken); }

double UIGamePlayer::SurplusTime() const {
  constexpr double kRests = 8 * 3600;
  const std::optional<double> last = ParseDate(Saved().GetStringData("TokenReward"));
  const auto store = [](double moment) { Saved().SaveData("TokenReward", DateText(moment)); };
  return last ? SecondsLeft(*last, kRests, App::Current().wallClock->LocalNow(), store) : 0;
}

void UIGamePlayer::OnTick() {
  Game().curToken.Tick(Part<Text>("GoldPanel/Text_Money"));
  const double left = SurplusTime();
  Part("Image_Received")->SetActive(left >= 1);
  Part("Button_GiveMoney")->SetActive(left < 1);
  Part<Text>("Image_Received/Text_Time")->text = CountdownText(left);
}

// The rest begins whether or not there is a video.
void UIGamePlayer::WatchVideo() {
  Saved().SaveData("TokenReward", DateText(App::Current().wallClock->LocalNow()));
  AdsControl::instance->ShowRewardedVideo(GameSdkManager::TokenReward);
}

bool UIGamePlayer::OnBack() {
  Pages().ClosePage();
  return true;
}

}  // namespace mergeblock
