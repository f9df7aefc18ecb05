// Looks for the balls, bought with coins.
#pragma once

#include "games/brick_volley/framework.h"

namespace ballhit {
// A look. Its object has the skin's name.
class ShopItem : public Component {
 public:
  Ref<SpriteView> sprite;
  const Vec3& OriginalScale() const { return originalScale_; }
  void Draw(const Ref<Sprite>& skin);

 private:
  Vec3 originalScale_{1, 1, 1};
};

// Holds a look for every skin; nothing of it is seen here.
class ShopBallsContainer : public Latest<ShopBallsContainer> {
 public:
  Ref<ShopItem> Find(const std::string& name) const;
};

struct SkinParameters {
  std::string Name;  // without a comma: bought names are stored in one text
  int Cost = 0;
  Ref<engine::Sprite> Sprite;
  bool IsLocked = true;
};

// A tile of the shop.
class Skin : public Component {
 public:
  Ref<Image> skinImage, lockImage, lockedSkinImage, outline;
  Ref<Text> cost;
  Ref<Object> costHolder;

  void InitSkin(const SkinParameters& param);
  const SkinParameters& Param() const { return param_; }
  void BuySkin();  // or just uses it, if it is the player's
  void ApplySkin();
  void ResetUI(bool isLocked);
  void OnFrame() override;
  static std::string SkinCurrentName();

 private:
  void SaveUnlockedSkin();
  SkinParameters param_;
};

class ShopHandler : public Latest<ShopHandler> {
 public:
  std::vector<Ref<Sprite>> skins;  // in the order of their tiles; the first one is free
  int defaultSkinCost = 200;       // of the first four; the next nine cost twice, the others three times that
  Ref<Object> window, tileContainer, tile, ballItem;  // the last two are templates
  Ref<Object> notEnoughCoins;
  Ref<ShopItem> shopItemToUse;  // what the balls look like

  static std::vector<std::string> GetBoughtItemsNames();
  // Lets a new tile sell a skin.
  void Offer(const Ref<Sprite>& skin, int price, bool isFree, const Ref<Object>& newTile);
  void ReApplySkin();
  void ShowNotEnoughCoins();
  void Activate();
  void Deactivate();  // back to the menu
  void OnStart() override;

 private:
  void InitPlayerWithSkin(const SkinParameters& param);
  std::vector<Ref<Skin>> tiles_;
};

// Coins for a video.
class CoinPack : public Component {
 public:
  int coins = 20;
  bool worksOnce = false;  // while the scene stands
  void Buy();
  void OnLateFrame() override;

 private:
  bool isUsed_ = false;
};

}  // namespace ballhit
