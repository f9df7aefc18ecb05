// Skins for the points that a player has collected: a row to swipe through, with the one in the middle on
// offer.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

// A skin. Its object's name says which one it is, also in what is stored: it has no comma.
class ShopItem : public Component {
 public:
  int price = 0;
  bool unlockedByDefault = false;
  Ref<Drawable> picture;  // all of the item is fainter while it is locked

  const std::string& Name() const { return object->Name(); }
  bool IsUnlocked() const;
  void Buy();  // whether the points cover it or not
  void OnLateFrame() override;
};

// What was bought and what is used. It works without the shop's window.
struct ShopHandler {
  static std::vector<std::string> GetBoughtItemsNames();
  // Takes the price, whether the points cover it or not.
  static void UnlockShopItem(const ShopItem& item);
  static void SetShopItemToUse(const ShopItem& item);
  // The first of the scene's items when nothing was chosen, or the chosen one is no more; none without items.
  static Ref<ShopItem> GetShopItemToUseFromPlayerPrefs();
};

// The shop's window. The items stand in the row's content.
class ShopGUI : public Component {
 public:
  Ref<Pages> row;
  Ref<Text> selectedItemText, selectedItemPriceText;
  Ref<Object> bottomSpecialPointImage;  // beside the price
  Ref<Button> unlockButton;
  Ref<Object> playButton;
  Ref<Text> playText;  // on it
  float enlarged = 3;  // of the selected item, against the others

  Ref<ShopItem> SelectedItem() const;
  void OnUnlockButtonClick();
  void OnPlayButtonClick();  // with this skin
  void OnBackButtonClick();

  void OnEnable() override;
  void OnFrame() override;

 private:
  void Enlarge();
  void ShowSelected();
  void Leave();
};

}  // namespace arcade
