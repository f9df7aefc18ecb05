#include "games/target_throw/skins.h"

#include "games/target_throw/general.h"
#include "games/target_throw/screens.h"

namespace arrows {

namespace {

void Say(const char* message) { Toast::instance->ShowMessage(message, 1.5f); }
void SayTooFewApples() { Say("Opps! Don't have enough apples"); }

}  // namespace

// --- A knife ---

bool ShopItem::IsUnlocked(int index) {
  return index == 0 || PlayerPrefsManager::GetInt(Join("KnifeUnlock_", index)) == 1;
}
void ShopItem::SetKnifeUnlock(bool isUnlocked) {
  PlayerPrefsManager::SetInt(Join("KnifeUnlock_", index), isUnlocked);
  UpdateUIColor();
}

void ShopItem::Select() {
  if (shopRef->selectedItem) shopRef->selectedItem->selectIamge->SetActive(false);
  shopRef->selectedItem = Ref(this);
  selectIamge->SetActive(true);
}

void ShopItem::setup(int number, const Ref<KnifeShop>& shop) {
  index = number;
  shopRef = shop;
  knifeRef = shop->shopKnifeList[size_t(number)];
  knifeImage->sprite = knifeMask->shape = knifeRef->Get<SpriteView>()->sprite;
  UpdateUIColor();
}

void ShopItem::UpdateUIColor() {
  const bool isOpen = KnifeUnlock();
  bgImage->color = isOpen ? unlockKnifeBGColor : lockKnifeBGColor;
  knifeMask->SetEnabled(!isOpen);
  overlay->color = isOpen ? unlockKnifeColor : lockKnifeColor;
  overlay->object->SetActive(!isOpen);
}

void ShopItem::OnClick() {
  const bool isOpen = KnifeUnlock();
  if (isOpen && selected()) SoundManager::PlaySingle(confirmKnifeSfx);
  if (!selected()) {
    Select();
    if (!isOpen) SoundManager::PlaySingle(lockKnifesfx);
  }
  if (isOpen) {
    GameManager::SetSelectedKnifeIndex(index);
    SoundManager::PlaySingle(unlockKnifesfx);
  }
  shopRef->UpdateUI();
}

// --- The shop ---

void KnifeShop::OnStart() {
  unlockPriceLbl->text = Join(UnlockPrice);
  unlockRandomPriceLbl->text = Join(UnlockRandomPrice);
  for (int i = 0; i < int(shopKnifeList.size()); ++i) {
    const Ref<ShopItem> item = shopKnifePrefab->Copy(shopPageContent)->Get<ShopItem>();
    item->setup(i, this);
    item->object->SetName(Join(i));
    shopItems.push_back(item);
  }
  shopItems.at(IndexInUse())->Select();
  UpdateUI();
}

// The first knife, when what is stored is none that there is.
size_t KnifeShop::IndexInUse() const {
  const int index = GameManager::SelectedKnifeIndex();
  return index >= 0 && size_t(index) < shopKnifeList.size() ? size_t(index) : 0;
}
Ref<Object> KnifeShop::KnifeInUse() const { return shopKnifeList.at(IndexInUse()); }

void KnifeShop::ShowShop() {
  arcade::ShowPage(shopUIParent, true);
  const Ref<ShopItem>& inUse = shopItems[IndexInUse()];
  if (!inUse->selected()) inUse->Select();
  UpdateUI();
  ShowInterstitialNow();
}

bool KnifeShop::OnBackKey() {
  const bool isOpen = arcade::IsPageOpen(shopUIParent);
  if (isOpen) CloseShop();
  return isOpen;
}

void KnifeShop::UpdateUI() {
  const bool isOpen = selectedItem->KnifeUnlock();
  selectedKnifeImageUnlock->sprite = selectedKnifeImageLock->sprite = selectedItem->knifeImage->sprite;
  selectedKnifeImageUnlock->object->SetActive(isOpen);
  selectedKnifeImageLock->object->SetActive(!isOpen);
  knifeBackeffect1->SetActive(isOpen);
  knifeBackeffect2->SetActive(isOpen);

  const auto owned = std::ranges::count_if(shopItems, [](const auto& item) { return item->KnifeUnlock(); });
  unlockKnifeCounterLbl->text = Join(owned, "/", shopItems.size());
  if (size_t(owned) == shopItems.size()) unlockNowBtn->interactable = unlockRandomBtn->interactable = false;
  if (MainMenu::instance)
    MainMenu::instance->selectedKnifeImage->sprite = KnifeInUse()->Get<SpriteView>()->sprite;
}

void KnifeShop::UnlockKnife() {
  if (unlockingRandom) return;
  if (GameManager::Apple() < UnlockPrice) SayTooFewApples();
  else if (selectedItem->KnifeUnlock()) Say("It's already unlocked!");
  else Own(selectedItem, UnlockPrice);
}

void KnifeShop::UnlockRandomKnife() {
  if (GameManager::Apple() < UnlockRandomPrice) return SayTooFewApples();
  if (!unlockingRandom) Run(Roulette());
}

Routine KnifeShop::Roulette() {
  std::vector<Ref<ShopItem>> locked;
  for (const Ref<ShopItem>& item : shopItems) {
    if (!item->KnifeUnlock()) locked.push_back(item);
  }
  if (locked.empty()) co_return;
  unlockingRandom = true;
  Ref<ShopItem> pick;
  for (size_t i = 0; i < 2 * locked.size(); ++i) {
    pick = Dice().Pick(locked);
    if (!pick->selected()) {
      pick->Select();
      SoundManager::PlaySingle(RandomUnlockSfx);
    }
    co_await Seconds(0.2f);
  }
  pick->Select();  // the player may have looked at another one meanwhile
  Own(pick, UnlockRandomPrice);
  unlockingRandom = false;
}

void KnifeShop::Own(const Ref<ShopItem>& item, int price) {
  GameManager::SetApple(GameManager::Apple() - price);
  item->SetKnifeUnlock(true);
  GameManager::SetSelectedKnifeIndex(item->index);
  UpdateUI();
  SoundManager::PlaySingle(onUnlocksfx);
}

REGISTER(ShopItem, bgImage, knifeImage, knifeMask, overlay, selectIamge, unlockKnifeBGColor, lockKnifeBGColor,
         unlockKnifeColor, lockKnifeColor, unlockKnifesfx, lockKnifesfx, confirmKnifeSfx, OnClick);
REGISTER(KnifeShop, shopUIParent, shopKnifePrefab, shopPageContent, unlockKnifeCounterLbl, unlockNowBtn,
         unlockRandomBtn, unlockPriceLbl, unlockRandomPriceLbl, selectedKnifeImageUnlock,
         selectedKnifeImageLock, knifeBackeffect1, knifeBackeffect2, UnlockPrice, UnlockRandomPrice,
         shopKnifeList, onUnlocksfx, RandomUnlockSfx, ShowShop, CloseShop, UnlockKnife, UnlockRandomKnife);

}  // namespace arrows
