// One tile of the catalogue.
#pragma once

#include "engine/motion/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "hub/host/game_entry.h"

namespace kivora {

// Shows a game's name, picture and best score. It keeps itself up to date: with the balance, with what the
// day has unlocked, and after each game. A game whose package has not been made yet shows as coming soon.
class GameEntryPanel : public Component {
 public:
  Ref<GameEntry> entry;

  // --- Set in the template ---
  Ref<Object> titleText;
  Ref<Image> icon, background;
  Ref<Object> playButton, wholePanelPlayButton;  // while it can be played
  Ref<Text> recordText;
  Ref<Object> lockedOverlay, lockIcon;  // while it is locked
  Ref<Text> unlocksAtText;              // the price, in place of __STARS__
  Ref<Object> waitsIcon, starIcon;      // beside it: the game waits for its day, or costs stars
  Ref<Object> hand;                     // points at a game that has just been unlocked
  Ref<Object> downloadBadge;            // of a promoted app
  Ref<Object> newBadge;                 // of a game that has been unlocked and not been played yet
  bool _isColored = true;               // takes the background colour that the menu chooses

  void Initialize(const Ref<GameEntry>& game, Color color);
  void CheckUnlocked();
  void Lock(bool value);
  void Refresh();  // what playing changes
  void HandleReturnFromGameUnlockedWindow(const Ref<GameEntry>& game);

  void OnPlayButtonClick();
  void OnLockedOverlayClick();
  void Pulsate() { animator()->Play("game_entry_pulsate"); }
  void StopAnimator() { animator()->Play("idle"); }

  bool isHand() const { return hand && hand->IsActive(); }
  bool isLocked() const { return lockedOverlay->IsActiveSelf(); }
  void OnFrame() override;

 private:
  Ref<Animator> animator() const { return Get<Animator>(); }
  bool IsMade() const;  // there is a package to play
  bool IsNew() const;
};

// Marks a place of the menu where locked games stand.
class LockedGameEntryPanel : public Component {};

}  // namespace kivora
