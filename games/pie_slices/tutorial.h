// Shows a new player where to tap.
#pragma once

#include "games/pie_slices/saved.h"
#include "games/pie_slices/slot.h"

namespace slices {

// A hand points at one plate, then at another. While it does, only that plate can be tapped.
class Tutorial : public framework::OneOfScene<Tutorial> {
 public:
  Ref<Object> _hand;
  Ref<Slot> _slot1, _slot2;

  int stage = 0;  // 0: not begun; 1, 2: which plate
  bool isShowed = false;

  void Begin() {
    if (stage == 0) Next();
  }
  void Next();
  bool Next(const Ref<Slot>& tapped);  // whether that tap counts
  void OnStart() override;

 protected:
  void OnRegistered() override { isShowed = Prefs::IsTutorialShowed(); }
};

}  // namespace slices
