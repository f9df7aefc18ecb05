#include "games/tunnel_runner/skins.h"

#include "games/tunnel_runner/run.h"
#include "games/tunnel_runner/screens.h"

namespace vortex {

void SkinsController::OnCreate() {
  Latest::OnCreate();
  for (const SkinData& stored : DataManager::instance->LoadArray<SkinData>("skinData")) {
    for (Item& skin : skins) {
      if (skin.player->Name() == stored.name) skin.isOpen = stored.value;
    }
  }
}

bool SkinsController::Exists(int id) const {
  const bool exists = id >= 0 && id < int(skins.size());
  if (!exists) LogError("Wrong id");
  return exists;
}

int SkinsController::CurrentSkin() const {
  const int id = DataManager::instance->GetInt("skin");
  return id >= 0 && id < int(skins.size()) ? id : 0;
}

void SkinsController::UseSkin(int id) {
  if (!Exists(id)) return;
  if (!skins[size_t(id)].isOpen) {
    Log("Skin locked. Unlock?");
    UnlockSkin(id);
    return;
  }
  DataManager::instance->SetInt("skin", id);
  onSkinChanged();
  UIController::instance->ShowSkinMenu(false);
  UIController::instance->ShowPanelMenu(true);
}

bool SkinsController::UnlockSkin(int id) {
  if (!Exists(id)) return false;
  Item& skin = skins[size_t(id)];
  if (skin.isOpen) {
    Log("Skin already unlocked");
    return false;
  }
  if (ScoreHandler::instance->SpecialPoints() < skin.cost) {
    Log("Not enough stars");
    return false;
  }
  skin.isOpen = true;
  ScoreHandler::instance->ConsumeStars(skin.cost);
  UseSkin(id);
  std::vector<SkinData> records;
  for (const Item& one : skins) records.push_back({one.player->Name(), one.isOpen});
  DataManager::instance->SaveArray(records, "skinData");
  onSkinUnlocked();
  return true;
}

// --- The shop ---

void SkinsPanel::OnStart() {
  ScoreHandler::instance->onSpecialPointsChanged.Add(this, [this](int) { Refresh(); });
}

void SkinsPanel::Refresh() {
  constexpr float kBesideStar = 22;
  for (const Ref<Object>& old : std::vector(parent->Children())) {
    old->SetActive(false);
    old->Destroy();
  }
  Ref<SkinsController> shop = SkinsController::instance;
  for (size_t i = 0; i < shop->skins.size(); ++i) {
    const Item& skin = shop->skins[i];
    Ref<Object> one = button->Copy(parent);
    one->SetName(Join("Skin", i));
    one->GetBelow<Button>()->onClick.Add(this, [this, i] { Choose(int(i)); });
    one->Child("Face/Image")->Get<Image>()->sprite = skin.preview;
    one->Child("Face/Star")->SetActive(!skin.isOpen);
    Ref<Text> label = one->Child("Face/Label")->Get<Text>();
    label->text = skin.isOpen ? "UNLOCKED" : Join(skin.cost);
    if (skin.isOpen) label->color = Color::Hex(0x1F8F57);
    else label->object->Move({kBesideStar, 0});
  }
}

void SkinsPanel::Choose(int skin) {
  const Item& item = SkinsController::instance->skins[size_t(skin)];
  const bool wasOpen = item.isOpen;
  SkinsController::instance->UseSkin(skin);
  if (!wasOpen) Play(item.isOpen ? bought : tooDear);
  if (!item.isOpen) Tween::Refuse(parent->Child(Join("Skin", skin, "/Face/Image")));
}

REGISTER_RECORD(Item, player, isOpen, cost, preview);
REGISTER_RECORD(SkinData, name, value);
REGISTER(SkinsController, skins, onSkinChanged, onSkinUnlocked, UseSkin);
REGISTER(SkinsPanel, button, parent, bought, tooDear);

}  // namespace vortex
