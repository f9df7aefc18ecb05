// How the catalogue fits windows of any shape, and how it is scrolled.
#pragma once

#include "engine/ui/layout.h"
#include "hub/unlocking/panel_locked_daily_games.h"

namespace kivora {
using namespace engine;

// Gives the menu a whole number of tile columns, centred. In a wide window the daily card moves up into the
// top bar, between title and balance; otherwise it is the first thing of the content.
class CatalogueFrame : public Layout {
 public:
  float tile = 300, gap = 42, margin = 48;
  int wideColumns = 7;  // from here on the bar has room for the card
  float barHeight = 168, wideBarHeight = 296;
  Vec2 cardSize{984, 236};  // in the bar
  Ref<Object> topBar, topRow, scroll, content;
  Ref<PanelLockedDailyGames> dailyCard;  // may be none

  void Arrange() override;

 private:
  void PlaceCard(const Ref<Object>& card, bool inBar);
};

// Scrolls smoothly with the wheel and the keys, too.
class CatalogueScroll : public ScrollView {
 public:
  float keySpeed = 2400;  // canvas units per second, of a held arrow key

  void OnFrame() override;
  void OnLateFrame() override;
  void OnScroll(const Touch& touch) override;
  void OnDragBegin(const Touch& touch) override;

 private:
  void Glide(float distance);  // down the page
  float glide_ = 0;            // what is left of the way
};

}  // namespace kivora
