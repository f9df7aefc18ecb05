#include "games/match3/screens/shop.h"

#include "games/match3/screens/boosters.h"
#include "games/match3/screens/level_popup.h"
#include "games/match3/sounds.h"
#include "hub_services/ads/ads.h"

namespace duvovorarevuvuvi {

// --- Coins ---

void AddCoins(int amount) {
  GameData::instance->SavePlayerCoin(GameData::instance->GetPlayerCoin() + amount);
  AudioManager::instance->CoinAddAudio();
}

bool PayCoins(int cost) {
  const int coins = GameData::instance->GetPlayerCoin();
  if (coins < cost) return false;
  GameData::instance->SavePlayerCoin(coins - cost);
  AudioManager::instance->CoinPayAudio();
  return true;
}

const BoosterOffer& OfferOf(BOOSTER_TYPE booster) {
  using C = Configure;
  static constexpr BoosterOffer kOffers[] = {
      {&GameData::singleBreaker, &C::singleBreakerCost1, &C::singleBreakerCost2},
      {&GameData::columnBreaker, &C::columnBreakerCost1, &C::columnBreakerCost2},
      {&GameData::rowBreaker, &C::rowBreakerCost1, &C::rowBreakerCost2},
      {&GameData::rainbowBreaker, &C::rainbowBreakerCost1, &C::rainbowBreakerCost2},
      {&GameData::ovenBreaker, &C::ovenBreakerCost1, &C::ovenBreakerCost2},
      {&GameData::beginFiveMoves, &C::beginFiveMovesCost1, &C::beginFiveMovesCost2},
      {&GameData::beginRainbow, &C::beginRainbowCost1, &C::beginRainbowCost2},
      {&GameData::beginBombBreaker, &C::beginBombBreakerCost1, &C::beginBombBreakerCost2},
  };
  return kOffers[size_t(booster) - 1];
}

void CoinLabel::OnStart() {
  GameData::instance->onChanged.Add(this, &CoinLabel::Show);
  Show();
}
void CoinLabel::Show() { Get<Text>()->text = Grouped(GameData::instance->GetPlayerCoin()); }

// --- ShopManager ---

void ShopManager::WatchVideoForCoinButtonClick() {
  if (kivora::ads::RewardedVideoLoaded()) kivora::ads::ShowRewardedVideo(&ShopManager::OnRewarded);
}

void ShopManager::OnRewarded(bool b) {
  if (!b || !GameData::instance) return;
  Log("### Reward OK!");
  AddCoins(Configure::instance->watchVideoCoin);
}

void ShopManager::OnStart() { rewardText->text = Join("+", Configure::instance->watchVideoCoin); }

void ShopManager::OnFrame() {
  const bool isReady = kivora::ads::RewardedVideoLoaded();
  videoButton->interactable = isReady;
  offer->SetActive(isReady);
  noVideo->SetActive(!isReady);
}

// --- RewardedVideoCoinsButton ---

void RewardedVideoCoinsButton::OnEnable() {
  Every(0.5, [this] { Check(); });
}
void RewardedVideoCoinsButton::Check() { button->SetActive(kivora::ads::RewardedVideoLoaded()); }

void RewardedVideoCoinsButton::OnClickButton() {
  kivora::ads::ShowRewardedVideo([coins = reward](bool isReward) {
    if (!isReward || !GameData::instance) return;
    Log("### Reward OK!");
    AddCoins(coins);
  });
}

// --- UIBoosterPopup ---

void UIBoosterPopup::OnStart() {
  if (booster == BOOSTER_TYPE::NONE) return;
  const Configure& config = *Configure::instance;
  cost1->text = Join(config.*OfferOf(booster).cost1);
  cost2->text = Join(config.*OfferOf(booster).cost2);
  amount1->text = Join("x", config.package1Amount);
  amount2->text = Join("x", config.package2Amount);
}

void UIBoosterPopup::BuyButtonClick(int package) {
  if (booster == BOOSTER_TYPE::NONE) return;
  const Configure& config = *Configure::instance;
  const BoosterOffer& offer = OfferOf(booster);
  const int cost = config.*(package == 1 ? offer.cost1 : offer.cost2);
  const int amount = package == 1 ? config.package1Amount : config.package2Amount;
  if (!PayCoins(cost)) return shopPopup->OpenPopup();
  GameData::instance->Save(offer.count, amount);
  Close();
  if (booster >= BOOSTER_TYPE::BEGIN_FIVE_MOVES) {
    const Ref<UILevelPopup> level = Opened("LevelPopup(Clone)").As<UILevelPopup>();
    if (level) level->BeginBoosterClick(int(booster) - int(BOOSTER_TYPE::OVEN_BREAKER));
  } else if (const Ref<Booster> bar = Booster::instance) {
    bar->board->state = GAME_STATE::WAITING_USER_SWAP;
    bar->ActiveBooster(int(booster));
  }
}

void UIBoosterPopup::CloseButtonClick() {
  if (const Ref<Booster> bar = Booster::instance) bar->board->state = GAME_STATE::WAITING_USER_SWAP;
  Close();
}

// --- Package ---

void Package::OnStart() {
  for (int i = 0; i < int(counts.size()); ++i) {
    const Ref<GameData> data = GameData::instance;
    counts[size_t(i)]->text = Join("x", (*data).*OfferOf(BOOSTER_TYPE(i + 1)).count);
  }
}

REGISTER_ENUM(BOOSTER_TYPE, NONE, SINGLE_BREAKER, COLUMN_BREAKER, ROW_BREAKER, RAINBOW_BREAKER, OVEN_BREAKER,
              BEGIN_FIVE_MOVES, BEGIN_RAINBOW_BREAKER, BEGIN_BOMB_BREAKER);
REGISTER(CoinLabel);
REGISTER(ShopManager, rewardText, videoButton, offer, noVideo, WatchVideoForCoinButtonClick, FbLoginPlusCoin);
REGISTER(RewardedVideoCoinsButton, reward, button, OnClickButton);
REGISTER(UIBoosterPopup, booster, cost1, cost2, amount1, amount2, shopPopup, BuyButtonClick,
         CloseButtonClick);
REGISTER(Package, counts);

}  // namespace duvovorarevuvuvi
