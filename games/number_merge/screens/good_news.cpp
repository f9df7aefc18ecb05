#include "games/number_merge/screens/good_news.h"

#include <algorithm>

#include "engine/ui/image.h"
#include "engine/ui/widgets.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/block.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/run.h"
#include "games/number_merge/sounds.h"
#include "hub_services/ads/ads.h"

namespace mergeblock {

void Celebration::OnCreate() {
  Part<Button>("Scrim")->onClick.Add([this] { isSeen = true; });
}

void Celebration::OnOpen() {
  PlaySound(SoundManage::LevelUp);
  Fill();
  StopRoutines();
  Run(Celebrate());
}

Routine Celebration::Celebrate() {
  constexpr double kSeconds = 3;  // unless it is touched
  const Ref<UIAnimator> animator = gameobject->Get<UIAnimator>();
  co_await animator->Played("Enable");
  isSeen = false;
  const double end = Time().now + kSeconds;
  while (!isSeen && Time().now < end) co_await NextFrame();
  OnSeen();
  co_await animator->Played("Disable");
  OnOver();
  Close();
}

void UIGameNewRecord::Fill() { Part<Text>("Text/Text_Score")->text = InFull(player->MaxGameScore); }
void UIGameNewRecord::OnOver() { EnterState(GameStateEnum::kOver); }

void UIGameLevelUp::Fill() { Part<Text>("Level/Text_Level")->text = std::to_string(player->Level); }
// The first levels come fast, and in the middle of a round.
void UIGameLevelUp::OnSeen() {
  if (player->Level >= GameStaticData::InterstitialLevel &&
      GameManager::RenewAfter(Game().levelUpInterstitialDate, GameStaticData::LevelUpInterstitialInterval))
    kivora::ads::ShowInterstitial();
  GameSdkManager::Instance()->SDKCallBack("Interstitial LevelUp");
}

bool UIGameMaxBox::Celebrates(int number) {
  static constexpr int NewNumberList[] = {10, 15, 20, 25, 30, 35, 40, 45, 50};
  return number > player->MaxNumber &&
         std::find(std::begin(NewNumberList), std::end(NewNumberList), number) != std::end(NewNumberList);
}
void UIGameMaxBox::Fill() { Part<Image>("MaxBox/Image_Box")->sprite = NumberPicture(Game().curMaxNumber); }

}  // namespace mergeblock
