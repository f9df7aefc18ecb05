// Where apples become knives.
#pragma once

#include "games/target_throw/knife.h"
#include "kits/arcade/screens.h"

namespace arrows {

class KnifeShop;

// A knife in the shop. A locked one shows only its outline.
class ShopItem : public Component {
 public:
  Ref<Image> bgImage, knifeImage;
  Ref<Mask> knifeMask;
  Ref<Image> overlay;       // over the knife, inside its outline
  Ref<Object> selectIamge;  // the frame around the chosen one
  Color unlockKnifeBGColor, lockKnifeBGColor, unlockKnifeColor, lockKnifeColor;
  Ref<Clip> unlockKnifesfx, lockKnifesfx, confirmKnifeSfx;

  int index = 0;
  Ref<KnifeShop> shopRef;
  Ref<Object> knifeRef;  // its template

  bool KnifeUnlock() const { return IsUnlocked(index); }
  void SetKnifeUnlock(bool isUnlocked);
  static bool IsUnlocked(int index);
  bool selected() const { return selectIamge->IsActiveSelf(); }
  void Select();
  void setup(int number, const Ref<KnifeShop>& shop);
  void UpdateUIColor();
  void OnClick();
};

// Choosing a locked knife only shows it; the knife in use changes with an unlocked one, or by buying.
class KnifeShop : public framework::OneOfScene<KnifeShop> {
 public:
  Ref<Object> shopUIParent, shopKnifePrefab, shopPageContent;
  Ref<Text> unlockKnifeCounterLbl;
  Ref<Button> unlockNowBtn, unlockRandomBtn;
  Ref<Text> unlockPriceLbl, unlockRandomPriceLbl;
  Ref<Image> selectedKnifeImageUnlock, selectedKnifeImageLock;
  Ref<Object> knifeBackeffect1, knifeBackeffect2;
  int UnlockPrice = 250, UnlockRandomPrice = 250;  // apples
  std::vector<Ref<Object>> shopKnifeList;          // templates; the place of a knife is its name everywhere
  Ref<Clip> onUnlocksfx, RandomUnlockSfx;

  std::vector<Ref<ShopItem>> shopItems;
  Ref<ShopItem> selectedItem;
  bool unlockingRandom = false;

  void ShowShop();
  void CloseShop() { arcade::ShowPage(shopUIParent, false); }
  void UpdateUI();
  void UnlockKnife();
  void UnlockRandomKnife();
  size_t IndexInUse() const;
  Ref<Object> KnifeInUse() const;

  void OnStart() override;
  bool OnBackKey() override;

 private:
  Routine Roulette();
  void Own(const Ref<ShopItem>& item, int price);
};

}  // namespace arrows
