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
  inMenu_ = IsMenuSeen();
  if (!IsMenuSeen()) object->Get<Animator>()->Play("InGame");
  Run(HideLater());
}

// A second payment does not prolong it: the first routine switches the object off, which ends all others.
Routine StarsNotification::HideLater() {
  co_await Seconds(4);
  object->SetActive(false);
}

// It glides along with a player who goes on at once, to the menu or to the next game.
void StarsNotification::OnFrame() {
  constexpr float kMenuScale = 0.8f, kGameScale = 0.65f, kGlide = 0.25f;
  inMenu_ = MoveTowards(inMenu_, IsMenuSeen(), Time().realStep / kGlide);
  const float part = Eased(Ease::kInOutQuad, inMenu_);
  object->SetLocalScale(Mix(kGameScale, kMenuScale, part));
  object->SetAnchoredPosition({158, -138});  // beside the score, not on it
  if (part > 0) object->SetPosition(Mix(object->Position(), menuPlace->Position(), part));
}

REGISTER(StarsBadge, descriptionBubble, ShowDescription, HideDescription);
REGISTER(MainMenuTop, starsBadge);
REGISTER(StarsNotification, bgColors, background, icon, starsText, menuPlace, Show);

}  // namespace kivora
