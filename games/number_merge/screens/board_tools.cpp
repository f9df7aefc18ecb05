// The keys beside the board.
#include "engine/motion/tween.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/run.h"
#include "games/number_merge/screens/board.h"
#include "games/number_merge/screens/messages.h"
#include "games/number_merge/screens/shop.h"
#include "games/number_merge/sounds.h"
#include "games/number_merge/timers.h"

namespace mergeblock {

namespace {
// Seconds
constexpr float HammerMoveTime = 0.3f, HammerAniTime = 1.1f, HammerMergeTime = 0.8f;
constexpr float RainbowTime = 1.4f, RainbowEliminateTime = 1.0f;
constexpr int kToolOrder = 2;  // above the mask
}  // namespace

// --- Tools ---

void UIGameRun::Arm(const Tool& tool) {
  GameManager& game = Game();
  if (game.*tool.isArmed) {
    LayDown(tool);
    game.isDrag = true;
    return;
  }
  if (!game.isDrag) return;
  if (player->GameToken < tool.price) return Pages().ShowPage<UIGameShop>();
  game.*tool.isArmed = true;
  game.isDrag = false;
  Pages().ShowPage<UIGameMask>();
  Raise(tool.button, kToolOrder);
  Raise(MergeFrame, kToolOrder);
}

void UIGameRun::LayDown(const Tool& tool) {
  Game().*tool.isArmed = false;
  Pages().ClosePage<UIGameMask>();
  Lower(tool.button);
  Lower(MergeFrame);
}

void UIGameRun::MergeClick(const Ref<MergeItemCtrl>& block) {
  const GameManager& game = Game();
  if (game.isFinish || !(game.isHammer || game.isRainbow)) return;
  const bool isHammer = game.isHammer;
  const Tool& tool = isHammer ? hammer : rainbow;
  // Paid with the move: whoever leaves before it has ended has spent nothing.
  player->GameToken -= tool.price;
  Game().curToken.CountTo(player->GameToken);
  LayDown(tool);
  Begin(isHammer ? HammerMove(block) : RainbowMove(block));
}

Routine UIGameRun::HammerMove(Ref<MergeItemCtrl> block) {
  const Ref<BaseCtrl> flying =
      Entities().Create(New<BaseCtrl>(EntityKind::kHammer), MergeEffectFrame, hammer.button->Position());
  flying->gameobject->GetBelow<Animation>()->Play();
  Tween::MoveTo(flying->gameobject, block->gameobject->Position(), HammerMoveTime);
  Delay(flying->gameobject, HammerAniTime, [this, flying] {
    if (!flying) return;
    const float outside = MergeEffectFrame->ToLocal(gameobject->Corners()[0]).x - MergeItemCtrl::size.x / 2;
    Tween::MoveLocalX(flying->gameobject, outside, HammerMoveTime)->Then([flying] {
      Entities().RecoveryEntity(flying);
    });
  });
  block->SetHighLight(true);
  co_await Seconds(HammerMergeTime);
  PlaySound(SoundManage::Hammer);
  const Happening removal = Game().Remove({block->Place()}, Dice());
  co_await EliminateMerge(removal);
  co_await Resolve();
}

Routine UIGameRun::RainbowMove(Ref<MergeItemCtrl> block) {
  const Ref<BaseCtrl> shining =
      Entities().Create(New<BaseCtrl>(EntityKind::kRainbow), MergeEffectFrame, MergeFrame->Position());
  shining->gameobject->Get<Animation>()->Play();
  Delay(shining->gameobject, RainbowTime, [shining] { Entities().RecoveryEntity(shining); });
  const std::vector<Cell> cells = Game().CellsWith(block->Number);
  for (Cell cell : cells) Game().BlockAt(cell)->SetHighLight(true);
  co_await Seconds(RainbowEliminateTime);
  PlaySound(SoundManage::Rainbow);
  const Happening removal = Game().Remove(cells, Dice());
  co_await EliminateMerge(removal);
  co_await Resolve();
}

// --- Other buttons ---

void UIGameRun::PauseGame() {
  if (Game().isCourse) return;
  GameManager::RenewAfter(Game().lastInterstitialDate, GameStaticData::AgainInterstitialInterval);
  GameSdkManager::Instance()->SDKCallBack("Interstitial Pause");
}

void UIGameRun::FillTray() {
  const GameManager& game = Game();
  if (game.isCourse || !game.isDrag) return;
  if (game.cards.size() == GameStaticData::CardCount)
    return Pages().ShowPage<UIGameTips>(GameStaticData::FillTips);
  AdsControl::instance->WatchVideo([self = Ref(this)] { self->FillCallback(); });
}

void UIGameRun::FillCallback() {
  if (!*GameLogic::isDebug) --Game().FillCount;
  SupplyCardFull();
}

// Grey while the board moves. After a card that merges nothing it rests so soon that they would only blink.
// When cards run short, the tools draw attention to themselves.
void UIGameRun::ShowWhatCanBeUsed() {
  constexpr float kBlink = 0.6f;  // seconds
  const GameManager& game = Game();
  busyFor_ = game.isDrag ? 0 : game.isHammer || game.isRainbow ? kBlink : busyFor_ + Time().step;
  const bool isAtRest = busyFor_ < kBlink;
  for (const Tool& tool : {hammer, rainbow}) {
    const bool isFree = isAtRest || game.*tool.isArmed, helps = isFree && game.cards.size() <= 2;
    tool.button->Get<Button>()->interactable = isFree;
    tool.hint->SetEnabled(helps);
    if (!helps) tool.hint->object->SetLocalScale(1);
  }
  Part<Button>("Anchors_Right/Button_FillUp")->interactable = isAtRest && game.FillCount >= 0;
}

// For developers: the front card goes.
void UIGameRun::DeleteCard() {
  GameManager& game = Game();
  if (game.isCourse || !game.isDrag) return;
  game.cards.erase(game.cards.begin());
  const Ref<CardCtrl> card = game.cardCtrls.front();
  game.cardCtrls.erase(game.cardCtrls.begin());
  Entities().RecoveryEntity(card);
  SurplusCardReplace();
  Begin(Rest());
}

}  // namespace mergeblock
