#include "hub_services/ads/house_ad_views.h"

#include <cmath>

#include "engine/app.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scrim.h"
#include "hub_services/hub_events.h"

namespace kivora {

void HouseAd::Present(const AdvertisedGame& game) {
  game_ = game;
  if (picture) picture->sprite = game.picture;
  if (gameName) gameName->text = game.name;
  if (sentence) sentence->text = game.sentence;
  if (openButton) openButton->SetActive(advertisedGames->onOpen.HasHandlers());
}

void HouseAd::Open() {
  onClicked();
  advertisedGames->onOpen(game_.id);
}

// --- Banners ---

namespace {

// Those on higher layers cover the banner themselves.
bool LiesBelowBanners(const Object& object) {
  Ref<Canvas> canvas = object.GetAbove<Canvas>();
  while (canvas && !canvas->IsRoot()) canvas = canvas->object->Parent()->GetAbove<Canvas>();
  return canvas && (canvas->camera || canvas->layer < Layer::kBanner);
}

}  // namespace

void HouseBanner::Open() {
  Ref<HouseAd> asked = question->Copy(object->Parent())->Get<HouseAd>();
  asked->Present(game_);
  asked->onClicked.Add(this, [this] { onClicked(); });
  // Another ad may lead past it.
  hubEvents->LoadGameStarted.Add(asked,
                                 [asked = asked.Get()](const std::string&) { asked->object->Destroy(); });
}

void HouseBanner::OnLateFrame() {
  float light = 1;
  for (const Ref<Scrim>& scrim : Scrim::AllShown()) {
    if (LiesBelowBanners(*scrim->object)) light *= 1 - scrim->Alpha();
  }
  shade->object->SetActive(light < 1);
  shade->color.a = 1 - light;
}

// --- Pages ---

void HouseAdPage::OnEnable() {
  if (collect) collect->interactable = false;
  if (Ref<Group> group = Get<Group>()) {
    group->alpha = 0;
    Tween::FadeTo(group, 1, 0.22f)->InRealTime();
    PassFirstTaps(group);
  }
}

bool HouseAdPage::OnBackKey() {
  Close();
  return true;
}

void HouseAdPage::OnQuit() {
  if (IsEarned()) Close();
}

void HouseAdPage::OnFrame() {
  if (IsEarned()) return;
  watched_ += Time().realStep;
  const bool isEarned = IsEarned();
  if (progress) progress->fill = std::min(1.0f, watched_ / secondsToReward);
  if (countdown) {
    int left = int(std::ceil(secondsToReward - watched_));
    countdown->text = isEarned ? "Your reward is ready" : Join("Your reward in ", left, " s");
  }
  if (!isEarned) return;
  if (collect) collect->interactable = true;
  onEarned();
}

void HouseAdPage::Close() {
  if (std::exchange(isClosed_, true)) return;
  object->SetActive(false);
  object->Destroy();
  onClosed();
}

void HouseAdPage::Open() {
  Ref<HouseAdPage> self(this);
  onClicked();
  Close();
  advertisedGames->onOpen(game_.id);
}

REGISTER(HouseAd, picture, gameName, sentence, openButton, Open, onClicked);
REGISTER(HouseBanner, shade, question);
REGISTER(HouseAdPage, secondsToReward, countdown, progress, collect, Close, onEarned, onClosed);

}  // namespace kivora
