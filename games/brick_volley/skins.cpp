#include "games/brick_volley/skins.h"

#include <sstream>

#include "games/brick_volley/run.h"
#include "hub_services/ads/ads.h"

namespace ballhit {

namespace ads = kivora::ads;

constexpr std::string_view kBought = "BOUGHTITEMS", kInUse = "SHOPITEMTOUSE", kFirst = "ball";

void ShopItem::Draw(const Ref<Sprite>& skin) {
  originalScale_ = object->LocalScale();
  sprite->sprite = skin;
}

Ref<ShopItem> ShopBallsContainer::Find(const std::string& name) const {
  Ref<Object> item = object->Child(name);
  return item ? item->Get<ShopItem>() : nullptr;
}

// --- Tiles ---

std::string Skin::SkinCurrentName() { return PlayerPrefsManager::GetString(kInUse, kFirst); }

void Skin::InitSkin(const SkinParameters& param) {
  param_ = param;
  object->SetName(param.Name);
  skinImage->sprite = lockedSkinImage->sprite = param.Sprite;
  cost->text = Grouped(param.Cost);
  ResetUI(param.IsLocked);
}

void Skin::ResetUI(bool isLocked) {
  param_.IsLocked = isLocked;
  lockImage->object->SetActive(isLocked);
  costHolder->SetActive(isLocked);
  skinImage->object->SetActive(!isLocked);
}

void Skin::BuySkin() {
  if (param_.IsLocked) {
    Ref<ScoreHandler> scores = ScoreHandler::instance;
    if (scores->SpecialPoints() < param_.Cost) return ShopHandler::instance->ShowNotEnoughCoins();
    scores->SetSpecialPoints(scores->SpecialPoints() - param_.Cost);
    SaveUnlockedSkin();
    ResetUI(false);
    SoundsManager::instance->PlayBoughtAudio();
  }
  ApplySkin();
}

void Skin::SaveUnlockedSkin() {
  std::vector<std::string> bought = ShopHandler::GetBoughtItemsNames();
  if (std::find(bought.begin(), bought.end(), param_.Name) != bought.end()) return;
  PlayerPrefsManager::SetString(kBought, Join(PlayerPrefsManager::GetString(kBought), param_.Name, ","));
}

void Skin::ApplySkin() {
  PlayerPrefsManager::SetString(kInUse, param_.Name);
  ShopHandler::instance->shopItemToUse = ShopBallsContainer::instance->Find(param_.Name);
}

void Skin::OnFrame() { outline->object->SetActive(param_.Name == SkinCurrentName()); }

// --- The shop ---

std::vector<std::string> ShopHandler::GetBoughtItemsNames() {
  std::vector<std::string> names;
  std::istringstream stored(PlayerPrefsManager::GetString(kBought));
  for (std::string name; std::getline(stored, name, ',');) names.push_back(name);
  return names;
}

void ShopHandler::OnStart() {
  if (skins.size() == 1) {  // there is nothing to choose
    InitPlayerWithSkin({skins[0]->ShortName(), 0, skins[0], false});
  } else {
    for (size_t i = 0; i < skins.size(); ++i)
      Offer(skins[i], defaultSkinCost * (i < 4 ? 1 : i < 13 ? 2 : 3), i == 0, tile->Copy(tileContainer));
  }
  ReApplySkin();
}

void ShopHandler::Offer(const Ref<Sprite>& skin, int price, bool isFree, const Ref<Object>& newTile) {
  const std::vector<std::string> bought = GetBoughtItemsNames();
  const std::string name = skin->ShortName();
  const bool isOwned = isFree || std::find(bought.begin(), bought.end(), name) != bought.end();
  const SkinParameters param{name, price, skin, !isOwned};
  tiles_.push_back(newTile->Get<Skin>());
  tiles_.back()->InitSkin(param);
  InitPlayerWithSkin(param);
}

void ShopHandler::InitPlayerWithSkin(const SkinParameters& param) {
  Ref<Object> look = ballItem->Copy(ShopBallsContainer::instance->object);
  look->SetName(param.Name);
  look->Get<ShopItem>()->Draw(param.Sprite);
  if (!shopItemToUse) shopItemToUse = look->Get<ShopItem>();  // until one is chosen
}

void ShopHandler::ReApplySkin() {
  if (tiles_.empty()) Log("Reapply skin fail");
  for (const Ref<Skin>& one : tiles_) {
    if (one->Param().Name == Skin::SkinCurrentName()) one->ApplySkin();
  }
}

void ShopHandler::ShowNotEnoughCoins() {
  constexpr float kSeconds = 2, kFade = 0.2f;
  SoundsManager::instance->PlayRefusedAudio();
  const Ref<Group> group = notEnoughCoins->Get<Group>();
  Tween::StopAll(group);
  group->alpha = 1;
  notEnoughCoins->SetActive(true);
  Tween::FadeTo(group, 0, kFade)->After(kSeconds)->Then([this] { notEnoughCoins->SetActive(false); });
}

// The shop fades over the menu, which stays below it.
void ShopHandler::Activate() {
  if (Ref<GameOverGUI> end = Stage().Find<GameOverGUI>()) end->Get<Popup>()->Close();
  GameManager::instance->gameState = GameManager::GameState::kShop;
  ShowPage(window, true);
}

void ShopHandler::Deactivate() {
  if (!IsPageOpen(window)) return;  // the back key was pressed twice, and a run may have begun
  Stage().Find<MainMenuGUI>(true)->object->SetActive(true);
  GameManager::instance->gameState = GameManager::GameState::kMenu;
  ShowPage(window, false);
}

// --- Coins ---

void CoinPack::OnLateFrame() { Get<Button>()->interactable = !isUsed_ && ads::RewardedVideoLoaded(); }

void CoinPack::Buy() {
  if (!ads::RewardedVideoLoaded()) return;
  ads::ShowRewardedVideo([pack = Ref(this)](bool watched) {
    if (!watched || !pack) return;
    Ref<ScoreHandler> scores = ScoreHandler::instance;
    scores->SetSpecialPoints(scores->SpecialPoints() + pack->coins);
    pack->isUsed_ = pack->worksOnce;
  });
}

REGISTER(ShopItem, sprite);
REGISTER(ShopBallsContainer);
REGISTER(Skin, skinImage, lockImage, lockedSkinImage, outline, cost, costHolder, BuySkin);
REGISTER(ShopHandler, skins, defaultSkinCost, window, tileContainer, tile, ballItem, notEnoughCoins, Activate,
         Deactivate);
REGISTER(CoinPack, coins, worksOnce, Buy);

}  // namespace ballhit
