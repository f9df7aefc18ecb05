// How the catalogue fits windows of any shape, and how it is scrolled.
#pragma once

#include "engine/ui/layout.h"
#include "hub/unlocking/panel_locked_daily_games.h"

namespace kivora {
using namespace engine;

// A section of tiles.
class TileGrid : public Layout {
 public:
  Vec2 cell{300, 392}, gap{42, 36};
  int startColumn = 0;  // above 0: it goes on in the last row of the section above

  int Columns() const { return std::max(1, int((object->Size().x + gap.x + 0.01f) / (cell.x + gap.x))); }
  int Count() const;
  void Arrange() override;
};

// Gives the menu a whole number of tile columns, centred. In a window wider than a phone's the locked games
// follow the open ones in their row, without a caption; in a wide one the daily card moves up into the top
// bar, between title and balance.
class CatalogueFrame : public Layout {
 public:
  float tile = 300, gap = 42, margin = 48;
  int wideColumns = 7;  // from here on the bar has room for the card
  float barHeight = 168, wideBarHeight = 296;
  Vec2 cardSize{984, 236};  // in the bar
  Ref<Object> topBar, topRow, scroll, content;
  Ref<PanelLockedDailyGames> dailyCard;  // may be none
  Ref<TileGrid> open, locked;
  Ref<LayoutItem> lockedCaption;

  void Arrange() override;

 private:
  void PlaceCard(const Ref<Object>& card, bool inBar);
  void JoinSections(bool isJoined);
};

// Scrolls smoothly with the wheel and the keys, too.
class CatalogueScroll : public ScrollView {
 public:
  float keySpeed = 2400;  // canvas units per second, of a held arrow key

  void OnFrame() override;
  void OnLateFrame() override;
  void OnScroll(const Touch& touch) override;
  void OnDragBegin(const Touch& touch) override;
  bool Catch() override;

 private:
  void Glide(float distance);  // down the page
  float glide_ = 0;            // what is left of the way
};

}  // namespace kivora
