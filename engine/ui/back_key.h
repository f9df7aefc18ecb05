// The back key (Escape) belongs to the topmost thing on the screen. Dialogs own it by themselves; this is for
// the rest.
//
//   Levels: { anchor: stretch, BackKey: { onBack: /Menu Menu.Show } }   a page that one comes back from
//   Score: { AskToLeave: {} }                                          what shows while a run can be lost
#pragma once

#include "engine/core/event.h"
#include "engine/ui/widgets.h"

namespace engine {

// Owns the key while its object is active, also when it does nothing with it.
class BackKey : public Component {
 public:
  Event<> onBack;
  bool OnBackKey() override;
};

// Asks before the player leaves a run that would be lost. A game whose runs are resumed needs no question.
class AskToLeave : public Component {
 public:
  static void Ask();
  bool OnBackKey() override;
};

// The question: common/leave. The game waits behind it.
class LeaveQuestion : public Component {
 public:
  Ref<Popup> popup;
  void Leave();  // ends the program, or goes back to all games
};

namespace detail {
// Offers the key from the top of the screen down; true when something owns it.
bool PressBackKey();
}  // namespace detail

}  // namespace engine
