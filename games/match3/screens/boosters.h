// The bar of boosters below the board, and what they do to it.
#pragma once

#include "games/match3/board/run.h"

namespace duvovorarevuvuvi {

// The place of one booster in the bar.
class BoosterPlace : public Component {
 public:
  Ref<Object> active;  // lit while it is armed
  Ref<Text> amount;
  Ref<PopupOpener> popup;  // where it is bought
};

// A booster is armed by its button and used by a touch on a piece. It costs no move. Pressed again, its
// button disarms it.
class Booster : public OneOfScene<Booster> {
 public:
  Ref<Board> board;
  std::vector<Ref<BoosterPlace>> boosters;  // BOOSTER_TYPE 1 to 5
  Ref<Object> chosen;                       // the template that marks a cell for the oven

  void BoosterClick(int check);
  void ActiveBooster(int check);
  void CancelBooster();
  void BoosterComplete();
  void ShowPopup(int check);

  // The player has touched a piece while a booster is armed.
  void DestroyBoosterItems(const Ref<Item>& boosterItem);

  void OnStart() override;

 private:
  void Show();
  void ChooseForOven(const Ref<Item>& boosterItem);
  void ForgetChoice();
  Routine HitCells(std::vector<Node*> cells);  // one after the other
  Routine DestroyOvenBooster(Ref<Item> first, Ref<Item> second);
  void Mark(Node& node);
  void Unmark(Node& node);

  Ref<Item> ovenTouchItem;  // the first of two that change places
};

}  // namespace duvovorarevuvuvi
