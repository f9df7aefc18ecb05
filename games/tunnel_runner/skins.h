// Skins for the stars that the player has collected.
#pragma once

#include "games/tunnel_runner/framework.h"

namespace vortex {

struct Item {
  Ref<Object> player;  // the model
  bool isOpen = false;
  int cost = 0;  // stars
  Ref<Sprite> preview;
};

struct SkinData {
  std::string name;    // of the model
  bool value = false;  // open
};

class SkinsController : public Latest<SkinsController> {
 public:
  std::vector<Item> skins;
  Event<> onSkinChanged, onSkinUnlocked;

  void UseSkin(int id);  // buys it when it is locked and there are stars enough
  bool UnlockSkin(int id);
  int CurrentSkin() const;
  const Ref<Object>& CurrentSkinPrefab() const { return skins[size_t(CurrentSkin())].player; }
  void OnCreate() override;

 private:
  bool Exists(int id) const;
};

class SkinsPanel : public Component {
 public:
  Ref<Object> button, parent;  // a template, and where its copies stand
  Ref<Clip> bought, tooDear;
  void OnStart() override;
  void OnEnable() override { Refresh(); }

 private:
  void Refresh();
  void Choose(int skin);
};

}  // namespace vortex
