// Help that costs coins: more time in a level, and a board that stands still for a while.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

class ItemBase : public Component {
 public:
  int m_ItemID = 0, m_Price = 0;
  int ItemID() const { return m_ItemID; }
  int Price() const { return m_Price; }

  virtual void ItemFunction() {}
  virtual void UseItem() {}
  virtual bool IsUseful() const;                 // it would do something now
  virtual int SecondsLeft() const { return 0; }  // that it still works
};

class AddTimeItem : public ItemBase {
 public:
  void ItemFunction() override;
  void UseItem() override { ItemFunction(); }
};

class MoveStopItem : public ItemBase {
 public:
  static constexpr int StopSecond = 30;
  void ItemFunction() override;
  void UseItem() override { ItemFunction(); }
  bool IsUseful() const override;
  int SecondsLeft() const override;
};

class ExplosionOneItem : public ItemBase {};

class ItemManager : public SingletonMono<ItemManager> {
 public:
  Ref<ItemBase> m_AddTimeItem, m_MoveStopItem, m_ExplosionOneItem;

  void Initialize() { ClearData(); }
  void ClearData();
  void OnclickItem(int id);
  void UseItemUpdate();  // in each frame of GameState::UseItem
  void Open() {}
  void Close() {}
  void OnclickBag() {}

 private:
  Ref<ItemBase> m_CurItem;
  bool m_IsOpenBag = false, m_IsUseState = false;
};

// Tells what an item does and costs, or how long it still works. Greyed out while it would do nothing.
class ItemButton : public Component {
 public:
  Ref<ItemBase> item;
  Ref<Group> offer;
  Ref<Text> price, left;
  void OnLateFrame() override;
};

}  // namespace merge2048
