#include "games/number_merge/screens/reward.h"

#include "games/number_merge/effects.h"
#include "games/number_merge/game_manager.h"

namespace mergeblock {

void UIGameReward::Pay(int tokens, std::function<void()> onOver) {
  Game().ChangeToken(tokens);
  Pages().ShowPage<UIGameReward>(tokens);
  if (onOver) Pages().GetPage<UIGameReward>()->onOver_ = std::move(onOver);
}

void UIGameReward::OnOpen() {
  CoverBalance();
  StopRoutines();
  Run(FlyDiamonds(data.number));
}

void UIGameReward::OnTick() {
  CoverBalance();
  Game().curToken.Tick(Part<Text>("Anchors_UpRight/Diamond/Text_Num"));
}

// Its balance lies over that of the page below, if that shows one.
void UIGameReward::CoverBalance() {
  const Ref<Object> below = Pages().GetTopPage()->gameobject->Child("Anchors_UpRight/Diamond");
  if (!below) return;
  const Ref<Object> balance = Part("Anchors_UpRight/Diamond");
  balance->SetPosition(below->Position());
  balance->SetLocalScale(below->LocalScale());
}

// One diamond for one token, and the page closes when it arrives; four for any other number.
Routine UIGameReward::FlyDiamonds(int count) {
  const Vec3 aim = Part("Anchors_UpRight/Diamond/Static_Image_Diamond")->Position();
  const bool isOne = count == 1;
  for (int i = 0; i < (isOne ? 1 : 4); ++i) {
    Entities().Create(New<DiamondCtrl>(), gameobject)->FlyTo(aim);
    co_await Seconds(0.1);
  }
  co_await Seconds(isOne ? 0.65 : 0.6);
  Game().curToken.CountTo(player->GameToken);
  if (!isOne) co_await Seconds(0.4);
  Close();
  if (const auto onOver = std::exchange(onOver_, {})) onOver();
}

}  // namespace mergeblock
