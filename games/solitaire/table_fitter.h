// Finds room for the table on every screen, and for each card on the table.
#pragma once

#include "games/solitaire/card.h"

namespace SolitaireVelisk {

// On an upright screen foundations, waste and stock stand in a row above the columns; on a wide one beside
// them, and everything is larger. There stock and waste have a ground of their own, or they would look like
// one more column. Its object is the middle of the screen's upper edge, and all places stand
// below it. Lengths are canvas units.
class TableFitter : public Component {
 public:
  std::vector<Ref<CardPlace>> columns, foundations;
  Ref<CardsHand> stock;
  Ref<CardsWaste> waste;
  Ref<Object> tools;     // the row of buttons; a column on wide screens
  Ref<Object> drawArea;  // the ground below stock and waste
  Vec2 card{130, 184}, gap{12, 24};
  float head = 256;  // above the green sheet
  float foot = 156;  // below it, where the hub may show a banner
  float margin = 48;
  float widerThan = 0.95f;  // width to height: from here on it counts as wide
  // In a column, from a covered card to the next; from an open one at least so much.
  float coveredOffset = 38, leastOffset = 50;

  Event<> onFitted;  // places have moved

  void Fit();
  struct LaidCard {
    CardData card;
    Card::Rest rest;
  };
  std::vector<LaidCard> Lay(const Table& table) const;

  void OnFrame() override;

 private:
  void FitUpright(Vec2 screen);
  void FitWide(Vec2 screen);
  void SetPlace(const Ref<CardPlaceable>& place, Vec2 at);
  void SetTools(Vec2 at, bool isColumn, float scale);
  void LayColumn(const CardPlace& place, const Pile& pile, std::vector<LaidCard>& laid) const;
  void LayPile(const CardPlaceable& place, const Pile& pile, std::vector<LaidCard>& laid) const;
  Vec2 fitted_;
  float lowest_ = 0;  // edge that cards of the columns may reach, in the table's units
};

}  // namespace SolitaireVelisk
