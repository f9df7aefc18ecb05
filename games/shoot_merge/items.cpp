#include "games/shoot_merge/items.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

// Not in lessons, either: it would flash up with each shot.
bool ItemBase::IsUseful() const {
  return GamePlayManager::instance->IsPlaying() && !Saved()->IsLevelCourse();
}

void AddTimeItem::ItemFunction() {
  constexpr int kSeconds = 30;
  GamePlayManager::instance->AddGameTime(kSeconds);
}

void MoveStopItem::ItemFunction() { Saved()->SetDownSpeedZero(); }
bool MoveStopItem::IsUseful() const { return ItemBase::IsUseful() && !Saved()->IsStopped(); }
int MoveStopItem::SecondsLeft() const {
  return Saved()->IsStopped() ? int(std::ceil(std::max(StopSecond - Saved()->ItemTimer(), 0.f))) : 0;
}

void ItemManager::ClearData() {
  m_CurItem = nullptr;
  m_IsOpenBag = m_IsUseState = false;
}

void ItemManager::OnclickItem(int id) {
  const std::array<Ref<ItemBase>, 4> items{nullptr, m_AddTimeItem, m_MoveStopItem, m_ExplosionOneItem};
  m_CurItem = id >= 0 && id < int(items.size()) ? items[size_t(id)] : nullptr;
  if (!m_CurItem) return;
  if (m_CurItem == m_ExplosionOneItem) {
    m_IsUseState = true;
    return;
  }
  if (!m_CurItem->IsUseful()) return;
  const Ref<GameDataManager> data = Saved();
  if (data->Money() < m_CurItem->Price())
    return GameUIManager::instance->SystemTips(ESystemTipType::SkinNotEnough);
  data->AddMoney(-m_CurItem->Price());
  m_CurItem->UseItem();
}

void ItemManager::UseItemUpdate() {
  if (std::exchange(m_IsUseState, false)) m_CurItem->UseItem();
}

void ItemButton::OnLateFrame() {
  constexpr float kPale = 0.65f;
  const int seconds = item->SecondsLeft();
  const bool isUseful = item->IsUseful();
  offer->object->SetActive(seconds == 0);
  offer->alpha = isUseful ? 1 : kPale;
  price->text = Join(item->Price());
  left->text = seconds > 0 ? Label("SECONDS", Join(seconds)) : "";
  Get<Button>()->interactable = isUseful;
}

REGISTER(ItemBase, m_ItemID, m_Price);
REGISTER(AddTimeItem);
REGISTER(MoveStopItem);
REGISTER(ExplosionOneItem);
REGISTER(ItemManager, m_AddTimeItem, m_MoveStopItem, m_ExplosionOneItem, OnclickItem, OnclickBag);
REGISTER(ItemButton, item, offer, price, left);

}  // namespace merge2048
