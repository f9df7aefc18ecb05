#include "kits/arcade/skin_shop.h"

#include <sstream>

#include "kits/arcade/score_handler.h"
#include "kits/arcade/screens.h"

namespace arcade {

namespace {

constexpr std::string_view kBought = "BOUGHTITEMS", kInUse = "SHOPITEMTOUSE";

int Points() {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  return scores ? scores->SpecialPoints() : 0;
}

}  // namespace

// --- Skins ---

bool ShopItem::IsUnlocked() const {
  std::vector<std::string> bought = ShopHandler::GetBoughtItemsNames();
  return unlockedByDefault || std::find(bought.begin(), bought.end(), Name()) != bought.end();
}
void ShopItem::Buy() { ShopHandler::UnlockShopItem(*this); }
void ShopItem::OnLateFrame() {
  const float alpha = IsUnlocked() ? 1 : 0.5f;
  for (const Ref<Drawable>& part : object->GetAllBelow<Drawable>()) part->color.a = alpha;
}

std::vector<std::string> ShopHandler::GetBoughtItemsNames() {
  std::vector<std::string> names;
  std::istringstream stored(Saved::GetString(kBought));
  for (std::string name; std::getline(stored, name, ',');) names.push_back(name);
  return names;
}

void ShopHandler::UnlockShopItem(const ShopItem& item) {
  std::vector<std::string> bought = GetBoughtItemsNames();
  if (std::find(bought.begin(), bought.end(), item.Name()) == bought.end()) {
    Saved::SetString(kBought, Join(Saved::GetString(kBought), item.Name(), ","));
  }
  if (Ref<ScoreHandler> scores = ScoreHandler::instance) scores->RemoveSpecialPoints(item.price);
}

void ShopHandler::SetShopItemToUse(const ShopItem& item) { Saved::SetString(kInUse, item.Name()); }

Ref<ShopItem> ShopHandler::GetShopItemToUseFromPlayerPrefs() {
  const std::string chosen = Saved::GetString(kInUse);
  std::vector<Ref<ShopItem>> items = Stage().FindAll<ShopItem>(true);
  for (const Ref<ShopItem>& item : items) {
    if (item->Name() == chosen) return item;
  }
  return items.empty() ? nullptr : items.front();
}

// --- The window ---

Ref<ShopItem> ShopGUI::SelectedItem() const {
  const Ref<Object> shown = row->At(row->Page());
  return shown ? shown->Get<ShopItem>() : nullptr;
}

void ShopGUI::OnEnable() {
  const Ref<ShopItem> inUse = ShopHandler::GetShopItemToUseFromPlayerPrefs();
  for (int i = 0; i < row->Count(); ++i) {
    if (row->At(i)->Get<ShopItem>() == inUse) row->Show(i);
  }
}

void ShopGUI::OnFrame() {
  Enlarge();
  ShowSelected();
}

void ShopGUI::Enlarge() {
  constexpr float kPerSecond = 5;
  const Ref<Object> resting = row->IsRolling() ? nullptr : row->At(row->Page());
  for (const Ref<Object>& item : row->content->Children()) {
    const float wanted = item == resting ? 1 : 1 / enlarged;
    item->SetLocalScale(MoveTowards(item->LocalScale().x, wanted, kPerSecond * Time().realStep));
  }
}

void ShopGUI::ShowSelected() {
  const Ref<ShopItem> selected = SelectedItem();
  const bool isLocked = selected && !selected->IsUnlocked();
  selectedItemText->text = selected ? selected->Name() : "";
  selectedItemPriceText->text = selected ? Grouped(selected->price) : "";
  selectedItemPriceText->object->SetActive(isLocked);
  bottomSpecialPointImage->SetActive(isLocked);
  unlockButton->object->SetActive(isLocked);
  unlockButton->interactable = isLocked && Points() >= selected->price;
  playButton->SetActive(selected && !isLocked);
  playText->text = selected == ShopHandler::GetShopItemToUseFromPlayerPrefs() ? "In use" : "Use it";
}

void ShopGUI::OnUnlockButtonClick() {
  const Ref<ShopItem> selected = SelectedItem();
  if (selected && !selected->IsUnlocked() && Points() >= selected->price) selected->Buy();
}
void ShopGUI::OnPlayButtonClick() {
  if (const Ref<ShopItem> selected = SelectedItem()) ShopHandler::SetShopItemToUse(*selected);
  Leave();
}
void ShopGUI::OnBackButtonClick() { Leave(); }
void ShopGUI::Leave() {
  if (Ref<MainMenuGUI> menu = Stage().Find<MainMenuGUI>(true)) menu->object->SetActive(true);
  ShowPage(object, false);
}

REGISTER(ShopItem, price, unlockedByDefault, picture, Buy);
REGISTER(ShopGUI, row, selectedItemText, selectedItemPriceText, bottomSpecialPointImage, unlockButton,
         playButton, playText, enlarged, OnUnlockButtonClick, OnPlayButtonClick, OnBackButtonClick);

}  // namespace arcade
