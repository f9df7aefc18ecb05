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

void ShopGUI::OnEnable() {
  selected_ = ShopHandler::GetShopItemToUseFromPlayerPrefs();
  isResting_ = false;
}

void ShopGUI::OnFrame() {
  FollowRow();
  Enlarge();
  ShowSelected();
}

// A row that is slow enough comes to rest with its nearest item in the middle.
void ShopGUI::FollowRow() {
  constexpr float kSlow = 300, kGlide = 0.22f;  // canvas units a second; seconds
  const Rect view = row->object->WorldBounds();
  const bool isRolled =  // by the wheel, which gives it no speed
      isResting_ && !Touches().IsDown() && !Tween::IsAnyRunning(row->content) &&
      std::abs(selected_->object->Position().x - view.Center().x) > view.width / 1000;
  if (row->IsDragging() || std::abs(row->velocity.x) > kSlow || isRolled) {
    selected_ = NearestToMiddle();
    isResting_ = false;
  } else if (!isResting_ && selected_) {
    row->ScrollTo(selected_->object, kGlide);
    isResting_ = true;
  }
}

Ref<ShopItem> ShopGUI::NearestToMiddle() const {
  Ref<ShopItem> nearest;
  float least = std::numeric_limits<float>::max();
  for (const Ref<ShopItem>& item : row->content->GetAllBelow<ShopItem>()) {
    float distance = std::abs(item->object->Position().x - row->object->WorldBounds().Center().x);
    if (distance < least) least = distance, nearest = item;
  }
  return nearest;
}

void ShopGUI::Enlarge() {
  constexpr float kPerSecond = 5;
  for (const Ref<ShopItem>& item : row->content->GetAllBelow<ShopItem>()) {
    float wanted = isResting_ && item == selected_ ? 1 : 1 / enlarged;
    item->object->SetLocalScale(
        MoveTowards(item->object->LocalScale().x, wanted, kPerSecond * Time().realStep));
  }
}

void ShopGUI::ShowSelected() {
  const bool isLocked = selected_ && !selected_->IsUnlocked();
  selectedItemText->text = selected_ ? selected_->Name() : "";
  selectedItemPriceText->text = selected_ ? Grouped(selected_->price) : "";
  selectedItemPriceText->object->SetActive(isLocked);
  bottomSpecialPointImage->SetActive(isLocked);
  unlockButton->object->SetActive(isLocked);
  unlockButton->interactable = isLocked && Points() >= selected_->price;
  playButton->SetActive(selected_ && !isLocked);
  playText->text = selected_ == ShopHandler::GetShopItemToUseFromPlayerPrefs() ? "In use" : "Use it";
}

void ShopGUI::OnUnlockButtonClick() {
  if (selected_ && !selected_->IsUnlocked() && Points() >= selected_->price) selected_->Buy();
}
void ShopGUI::OnPlayButtonClick() {
  if (selected_) ShopHandler::SetShopItemToUse(*selected_);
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
