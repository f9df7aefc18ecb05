// The tray below the board.
#include "engine/motion/tween.h"
#include "framework/wide_layout.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/screens/board.h"
#include "games/number_merge/sounds.h"

namespace mergeblock {

namespace {
constexpr float CardMoveTimes = 0.1f;  // seconds
}  // namespace

Vec3 UIGameRun::DragCardPosition(size_t index) {
  static constexpr Vec3 kUsual[]{{0, 46}, {-166, 0}, {-287, 0}, {-408, 0}, {-529, 0}};
  static constexpr Vec3 kWide[]{{0, 46}, {-162, -215}, {-54, -215}, {54, -215}, {162, -215}};
  return IsWideWindow() ? kWide[index] : kUsual[index];
}

void UIGameRun::CreateCard(size_t index) {
  const Ref<CardCtrl> card = Entities().Create(New<CardCtrl>(Game().cards[index]), CardFrame);
  card->gameobject->SetLocalPosition(DragCardPosition(index));
  Game().cardCtrls.push_back(card);
  if (index == 0) MakeFront(card, true);
}

void UIGameRun::MakeFront(const Ref<CardCtrl>& card, bool atOnce) {
  if (atOnce) card->gameobject->SetLocalScale(CardCtrl::kFrontScale);
  else Tween::ScaleTo(card->gameobject, CardCtrl::kFrontScale, CardMoveTimes);
  card->SetDrag([this](const Ref<MergeItemCtrl>& target) { Begin(PlayCard(target)); });
}

void UIGameRun::SurplusCardReplace() {
  const std::vector<Ref<CardCtrl>>& cards = Game().cardCtrls;
  for (size_t i = 0; i < cards.size(); ++i) {
    if (!cards[i]->gameobject->IsActive()) continue;  // its stars still fly
    Tween::MoveLocalTo(cards[i]->gameobject, DragCardPosition(i), CardMoveTimes);
    if (i == 0) MakeFront(cards[i], false);
  }
}

void UIGameRun::SupplyCard() {
  const size_t index = Game().cardCtrls.size();
  const Ref<CardCtrl> card = Entities().Create(New<CardCtrl>(Game().cards[index]), CardFrame);
  card->gameobject->SetLocalPosition(DragCardPosition(GameStaticData::CardCount - 1));
  card->gameobject->SetActive(false);
  Game().cardCtrls.push_back(card);
}

void UIGameRun::CardAppear() {
  const std::vector<Ref<CardCtrl>>& cards = Game().cardCtrls;
  for (size_t i = 0; i < cards.size(); ++i) {
    if (cards[i]->gameobject->IsActiveSelf()) continue;
    cards[i]->gameobject->SetActive(true);
    cards[i]->uIAnimator->RunAnimation("Appear");
    Tween::MoveLocalTo(cards[i]->gameobject, DragCardPosition(i), CardMoveTimes);
    if (i == 0) MakeFront(cards[i], false);
    return;
  }
}

void UIGameRun::SupplyCardFull() {
  PlaySound(SoundManage::Fill);
  Game().DealCards(Dice());
  for (size_t i = Game().cardCtrls.size(); i < Game().cards.size(); ++i) CreateCard(i);
  Game().SaveMove();
}

}  // namespace mergeblock
