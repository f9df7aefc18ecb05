#include "games/tunnel_runner/screens.h"

#include "framework/scene_helpers.h"
#include "hub_services/ads/ads.h"

namespace vortex {

namespace ads = kivora::ads;

// --- Skins ---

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

void SkinsPanel::OnStart() {
  ScoreHandler::instance->onSpecialPointsChanged.Add(this, [this](int) { Refresh(); });
}

void SkinsPanel::Refresh() {
  constexpr float kBesideStar = 22;
  stars->text = Join(ScoreHandler::instance->SpecialPoints());
  for (const Ref<Object>& old : std::vector(parent->Children())) {
    old->SetActive(false);
    old->Destroy();
  }
  Ref<SkinsController> shop = SkinsController::instance;
  for (size_t i = 0; i < shop->skins.size(); ++i) {
    const Item& skin = shop->skins[i];
    Ref<Object> one = button->Copy(parent);
    one->SetName(Join("Skin", i));
    one->GetBelow<Button>()->onClick.Add(shop, [shop, i] { shop->UseSkin(int(i)); });
    one->Child("Face/Image")->Get<Image>()->sprite = skin.preview;
    one->Child("Face/Star")->SetActive(!skin.isOpen);
    Ref<Text> label = one->Child("Face/Label")->Get<Text>();
    label->text = skin.isOpen ? "UNLOCKED" : Join(skin.cost);
    if (skin.isOpen) label->color = Color::Hex(0x1F8F57);
    else label->object->Move({kBesideStar, 0});
  }
}

// --- Windows ---

void UIController::OnStart() {
  constexpr int kLong = 8;
  Ref<GameplayController> game = GameplayController::instance;
  game->onSatateChanged.Add(this, &UIController::OnState);
  ScoreHandler::instance->onScoreChanged.Add(this, [this](int score) { textScore->text = Join(score); });
  ScoreHandler::instance->onSpecialPointsChanged.Add(this,
                                                     [this](int stars) { textStars->text = Join(stars); });
  ShowBest();
  toggleNight->SetSilently(game->IsNight());
  game->SetNightMode(game->IsNight());
  const int lost = PlayerPrefsManager::GetInt("matches_since_last_highscore");
  if (lost > 0 && lost % kLong == 0) {
    framework::ToastMessage().showToastOnUiThread("Try reaching a new high score!");
  }
  if (std::exchange(*playsAtOnce, false)) After(0, [this] { OnClickPlay(); });
}

// From the end of a run to the menu.
void UIController::OnClickMenu() { GameplayController::instance->Play(); }

void UIController::ShowBest() {
  textBestScore->text = Join("HIGHSCORE: ", ScoreHandler::instance->HighScore());
}

void UIController::OnState(states state) {
  if (state == states::STOPPED) return;
  panelMenu->SetActive(false);
  panelEnd->SetActive(state == states::DEATH);
  panelGame->SetActive(state != states::DEATH);
  textStars->text = Join(ScoreHandler::instance->SpecialPoints());
  if (state == states::MENU) ShowBest();
  if (state != states::DEATH) return;
  textEndScore->text = Join("SCORE: ", ScoreHandler::instance->Score());
  textEndStars->text = Join(ScoreHandler::instance->SpecialPoints());
}

void UIController::OnClickPlay() {
  if (GameplayController::instance->State() == states::DEATH) playsAtOnce = true;
  if (std::exchange(*GameplayController::showInter, false)) {
    ads::ShowInterstitial([] { Log("interstitial shown"); });
  }
  GameplayController::instance->Play();
}

void UIController::OnClickRevivepPlay() {
  SetPanelRevived(false);
  panelTryWait->SetActive(false);
  GameplayController::instance->ChangeState(states::PLAY);
}

void UIController::OnClickTry(bool isTry) {
  panelOneMoreTry->SetActive(false);
  if (isTry) {
    ads::ShowRewardedVideo([panel = panelTryWait](bool watched) {
      if (watched && panel) panel->SetActive(true);
      else GameplayController::instance->Death();
    });
  } else {
    GameplayController::instance->Death();
    ads::ShowInterstitial([] { Log("interstitial shown after stop on ads"); });
  }
}

void GamePanel::OnEnable() { ads::ShowBanner(); }
void MenuPanel::OnEnable() { ads::HideBanner(); }

REGISTER_RECORD(Item, player, isOpen, cost, preview);
REGISTER_RECORD(SkinData, name, value);
REGISTER(SkinsController, skins);
REGISTER(SkinsPanel, stars, button, parent);
REGISTER(UIController, panelMenu, panelGame, panelEnd, panelSkins, panelOneMoreTry, panelTryWait,
         panelRevived, textScore, textStars, textEndScore, textEndStars, textBestScore, toggleNight,
         OnClickPlay, OnClickMenu, OnClickTry, OnClickNight, OnClickRevivepPlay, ShowSkinMenu, ShowPanelMenu);
REGISTER(GamePanel);
REGISTER(MenuPanel);

}  // namespace vortex
