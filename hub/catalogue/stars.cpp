#include "hub/catalogue/stars.h"

#include "hub/host/loader.h"

namespace kivora {

void StarsBadge::ShowDescription() {
  OverrideSorting();
  descriptionBubble->SetActive(true);
}
void StarsBadge::HideDescription() {
  ResetSorting();
  descriptionBubble->SetActive(false);
}
void StarsBadge::OverrideSorting() {
  originalSortingOrder = canvas()->sortingOrder;
  canvas()->overridesSorting = true;
  canvas()->sortingOrder = kOverWindows;
}
void StarsBadge::ResetSorting() {
  canvas()->sortingOrder = originalSortingOrder;
  canvas()->overridesSorting = false;
}

void StarsNotification::Show(int stars) {
  starsText->text = Join("+", stars, " <sprite=star>");
  if (!bgColors.empty()) background->color = bgColors[size_t(Dice().Below(int(bgColors.size())))];
  // Without a game, only developers' tools pay: the last picture stays.
  if (Ref<GameEntry> game = Loader::instance->loadedGameEntry) icon->sprite = game->icon;
  icon->object->SetActive(bool(icon->sprite));
  object->SetActive(true);
  if (!menuPlace || !menuPlace->IsActive()) {
    object->Get<Animator>()->Play("InGame");
    inMenu_ = 0;
  }
  Run(HideLater());
}

// A second payment does not prolong it: the first routine switches the object off, which ends all others.
Routine StarsNotification::HideLater() {
  co_await Seconds(4);
  object->SetActive(false);
}

// Whoever opens the next game at once sees it glide there.
void StarsNotification::OnFrame() {
  constexpr float kMenuScale = 0.8f, kGameScale = 0.65f, kGlide = 0.25f;
  const bool isInMenu = menuPlace && menuPlace->IsActive();
  inMenu_ = isInMenu ? 1 : MoveTowards(inMenu_, 0, Time().realStep / kGlide);
  const float part = Eased(Ease::kInOutQuad, inMenu_);
  object->SetLocalScale(Mix(kGameScale, kMenuScale, part));
  object->SetAnchoredPosition({158, -138});  // beside the score, not on it
  if (part > 0) object->SetPosition(Mix(object->Position(), menuPlace->Position(), part));
}

REGISTER(StarsBadge, descriptionBubble, ShowDescription, HideDescription);
REGISTER(MainMenuTop, starsBadge);
REGISTER(StarsNotification, bgColors, background, icon, starsText, menuPlace, Show);

}  // namespace kivora
