#include "kits/arcade/screens.h"

#include "engine/draw/screen.h"
#include "hub_services/ads/ads.h"
#include "kits/arcade/board_picture.h"
#include "kits/arcade/game_manager.h"
#include "kits/arcade/links.h"
#include "kits/arcade/score_handler.h"
#include "kits/arcade/skin_shop.h"
#include "kits/arcade/soft_reload.h"

namespace arcade {

namespace ads = kivora::ads;

constexpr std::string_view kTutorialShown = "TUTORIALSHOWN";

void ShowPage(const Ref<Object>& page, bool isShown, float seconds) {
  Ref<Group> group = page->Get<Group>();
  if (!group) return page->SetActive(isShown);
  if (IsPageOpen(page) == isShown) return;
  Tween::StopAll(group);
  group->takesTouches = isShown;
  if (!page->IsActiveSelf()) group->alpha = 0;
  else if (isShown) page->SetActive(false);  // it was leaving: what stands on it begins anew
  page->SetActive(true);
  Tween::FadeTo(group, float(isShown), seconds)->InRealTime()->Then([page, group, isShown] {
    page->SetActive(isShown);
    group->alpha = 1;
    group->takesTouches = true;
  });
}

void GiveWay(const Ref<Object>& page, float seconds) {
  const Ref<Group> group = page->Get<Group>();
  group->takesTouches = false;
  Tween::StopAll(group);
  Tween::FadeTo(group, 0, seconds)->With(Ease::kInQuad)->InRealTime()->Then([page] {
    page->SetActive(false);
  });
}

bool IsPageOpen(const Ref<Object>& page) {
  return page->IsActiveSelf() && (!page->Get<Group>() || page->Get<Group>()->takesTouches);
}

void MainMenuGUI::OnEnable() {
  if (Ref<PendryGameManager> game = PendryGameManager::instance) {
    game->gameState = PendryGameManager::GameState::kMenu;
  }
  ads::HideBanner();
}
void MainMenuGUI::OnPlayButtonClick() { PendryGameManager::instance->StartGame(); }
// The shop covers the menu and fades over it: were both to fade, the field would shine through.
void MainMenuGUI::OnShopButtonClick() { GUIManager::instance->ShowShopGUI(); }
void MainMenuGUI::OnRateButtonClick() { RateManager::instance->RateGame(); }

void InGameGUI::OnEnable() { ads::ShowBanner(); }
void InGameGUI::OnPauseButtonClick() { GUIManager::instance->ShowPauseGUI(); }
void InGameGUI::OnTutorialButtonClick() { GUIManager::instance->ShowTutorialGUI(); }

// A minimised window gets no frames, so what is just closing over the key must go at once.
void PausesWhenAway::OnAway(bool away) {
  if (!away) return;
  for (const Ref<Popup>& popup : std::vector(Popup::AllOpen())) popup->FinishClosing();
  OnFrame();
}
void PausesWhenAway::OnFrame() {
  if (App::Current().IsAway() && CanBePressed()) Get<Button>()->Click();
}
bool PausesWhenAway::CanBePressed() const {
  const Screen& screen = *App::Current().screen;
  const Vec3 middle = object->ToWorld(Vec3(object->LocalRect().Center()));
  const std::vector<Screen::Hit> hits = screen.HitsAt(screen.CameraOf(*object)->ToScreen(middle));
  return !hits.empty() && hits[0].object->IsInside(object.Get());
}

namespace {
void LeaveToMenu() {
  if (Ref<PendryGameManager> game = PendryGameManager::instance) game->LeaveRun();
  ReloadSoftly();
}
}  // namespace

void PauseGUI::OnHomeButtonClick() { LeaveToMenu(); }

void TutorialGUI::OnEnable() {
  Halt::OnEnable();
  Saved::SetInt(kTutorialShown, 1);
}
bool TutorialGUI::TutorialShown() { return Saved::GetInt(kTutorialShown) != 0; }
void TutorialGUI::ShowIfNeverAppeared() {
  if (!TutorialShown()) object->SetActive(true);
}
void TutorialGUI::OnHomeButtonClick() { LeaveToMenu(); }

void GameOverGUI::OnEnable() {
  ads::HideBanner();
  ShowNewBest();
  ShowEarned();
}

void GameOverGUI::ShowNewBest() {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  const bool isBest = scores && scores->HasBeatenABest();
  if (!newBest) return;
  newBest->SetActive(isBest);
  for (const Ref<Object>& part : best) part->SetActive(!isBest);
}

void GameOverGUI::ShowEarned() {
  if (!earned) return;
  const int stars = ScoreHandler::instance ? ScoreHandler::instance->EarnedStars() : 0;
  earnedText->text = Join("+", Grouped(stars));
  if (earned->IsActiveSelf() == (stars > 0)) return;
  earned->SetActive(stars > 0);
  const float room = (stars > 0 ? 1 : -1) * (earned->Size().y + 24);
  sheet->SetSize(sheet->Size() + Vec2{0, room});
  belowEarned->SetAnchoredPosition(belowEarned->AnchoredPosition() - Vec2{0, room});
}
void GameOverGUI::OnPlayButtonClick() { ReloadSoftly(); }
void GameOverGUI::OnRestartButtonClick() { PendryGameManager::instance->RestartGame(); }
void GameOverGUI::OnShopButtonClick() {
  Get<Popup>()->Close();
  GUIManager::instance->ShowShopGUI();
}
void GameOverGUI::OnShareButtonClick() {
  const std::string message =
      shareRedirectHost.empty()
          ? shareMessage
          : Join("https://", shareRedirectHost, "/redirect?score=", ScoreHandler::instance->Score());
  ScreenshotShareManager::instance->Share(message);
}

void ReviewButton::OnPress(const Touch&) {
  if (!Get<Button>()->IsInteractable()) return;
  isHeld_ = true;
  ++Time().halts;
  Get<Group>()->ignoresParents = true;  // the key stays
}
void ReviewButton::LetGo() {
  if (!std::exchange(isHeld_, false)) return;
  --Time().halts;
  Get<Group>()->ignoresParents = false;
  objectToHide->Get<Group>()->alpha = 1;
}
// Also one that was just fading in.
void ReviewButton::OnLateFrame() {
  if (isHeld_) objectToHide->Get<Group>()->alpha = 0;
}

void GUIManager::ShowShopGUI() { Switch<ShopGUI>(true); }
void GUIManager::HideShopGUI() { Switch<ShopGUI>(false); }

REGISTER(MainMenuGUI, OnPlayButtonClick, OnShopButtonClick, OnRateButtonClick);
REGISTER(InGameGUI, OnPauseButtonClick, OnTutorialButtonClick);
REGISTER(PausesWhenAway);
REGISTER(PauseGUI, OnCloseButtonClick, OnHomeButtonClick);
REGISTER(TutorialGUI, ShowIfNeverAppeared, OnCloseButtonClick, OnHomeButtonClick);
REGISTER(GameOverGUI, shareMessage, shareRedirectHost, sheet, best, newBest, earned, belowEarned, earnedText,
         OnPlayButtonClick, OnRestartButtonClick, OnShopButtonClick, OnShareButtonClick);
REGISTER(ReviewButton, objectToHide);
REGISTER(GUIManager, ShowMainMenuGUI, HideMainMenuGUI, ShowInGameGUI, HideInGameGUI, ShowPauseGUI,
         HidePauseGUI, ShowTutorialGUI, HideTutorialGUI, ShowGameOverGUI, HideGameOverGUI, ShowShopGUI,
         HideShopGUI);

}  // namespace arcade
