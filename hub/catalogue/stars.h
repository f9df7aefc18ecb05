// The balance that unlocks games, as the player sees it.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace kivora {
using namespace engine;

// In the top bar. While it explains itself, it lies over all other canvases.
class StarsBadge : public Component {
 public:
  static constexpr int kOverWindows = 1000;
  Ref<Object> descriptionBubble;
  int originalSortingOrder = 0;

  void ShowDescription();
  void HideDescription();
  void OverrideSorting();
  void ResetSorting();
  Ref<Canvas> canvas() const { return Get<Canvas>(); }
};

class MainMenuTop : public Component {
 public:
  Ref<StarsBadge> starsBadge;
};

// Says for 4 seconds what a game has just paid.
class StarsNotification : public Component {
 public:
  std::vector<Color> bgColors;
  Ref<Image> background, icon;
  Ref<Text> starsText;
  Ref<Object> menuPlace;  // while it is seen, the pill stands there, smaller, and hides no game

  void Show(int stars);
  void OnFrame() override;

 private:
  Routine HideLater();
  bool IsMenuSeen() const { return menuPlace && menuPlace->IsActive(); }
  float inMenu_ = 0;  // how much: 0 in a game, 1 in the menu
};

}  // namespace kivora
