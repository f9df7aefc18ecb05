// A card as the player sees and touches it.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "games/solitaire/places.h"

namespace SolitaireVelisk {

class CardGlow;

// The pictures of a card: its face, and the back that covers it.
class CardConstructor : public Component {
 public:
  Ref<Image> _imageCard, _imageBack, _lip;
  Ref<Object> _objClosed;  // covers the face
  Ref<Image> _caster;      // takes touches while the card is open
  Ref<Canvas> _canvas;     // its place in the drawing order

  void Construct(Suits suit, Ranks rank);
  void ShowPictures();  // of the present look
  bool isOpenNow() const { return !_objClosed->IsActiveSelf(); }
  void SetOpenState(bool isOpen);
  Ref<Sprite> sprite() const { return _imageCard->sprite; }

 private:
  Suits suit_ = Suits::HEART;
  Ranks rank_ = Ranks::A;
};

// Lies where the table wants it, and flies and turns over to get there. The player can take hold of it, and
// with it of the cards that lie on it: they follow the first.
class Card : public CardPlaceable {
 public:
  // Drawing orders: of cards that lie, fly and are held. Panels stand above all.
  static constexpr int kLying = 10, kFlying = 300, kHeld = 400;

  float _flipTime = 0.3f;
  float _clickTime = 0.1f;  // a press that is let go sooner, and has not moved, is a tap
  float _scaleHold = 1.2f;
  float _liftHold = 12;  // canvas units
  float _liftTime = 0.08f;
  float _moveSpeed = 5;  // flights in a second
  float _secToDisableGlow = 2;
  float shake_intensity = 14, shake_decay = 0.5f;  // canvas units to each side; fewer in each second
  Ref<CardConstructor> _cc;
  Ref<CardGlow> _glowObject;
  Ref<Object> _shadow;  // below a held card
  // Shown where a card lands on a foundation.
  Ref<Object> _prefabHeartsParticles, _prefabSpadesParticles, _prefabDiamondsParticles, _prefabClubsParticles;

  void SetCard(Suits suit, Ranks rank);
  const CardData& GetData() const { return data_; }  // its side is the one that it will show
  Ref<Sprite> sprite() const { return _cc->sprite(); }
  Holder AsHolder() const override { return Holder::Card(data_); }

  // Where it belongs.
  struct Rest {
    Vec2 at;
    CardPlaceType type = CardPlaceType::FREE;
    int id = 0;
    int order = 0;  // in its pile
    bool isOpen = false;
    bool hasLip = true;
  };
  // Makes its way there, after so many seconds; a held card does once it is let go.
  void LieAt(const Rest& rest, float delay = 0);
  void Hurry();      // that delay is over
  void LieAtOnce();  // ends every movement
  const Rest& GetRest() const { return rest_; }
  // Off the table, until it is told where to lie.
  void FlyOff(Vec2 velocity, float seconds);

  bool isHold() const { return state_ == State::kLifted; }  // by the player
  bool isMovingNow() const {
    return state_ == State::kShifts || state_ == State::kFlies || state_ == State::kRises;
  }
  void SetGlow(bool isGlow);
  bool isGlow() const;

  // For events of a scene: the table itself asks for neither.
  void Flip() {  // one at a time
    if (flipped_ >= 1) Turn(!data_.isOpen, 0);
  }
  void ShakeCard() { Run(Shake()); }  // once it lies, until it moves

  void OnPress(const Touch&) override;
  void OnRelease(const Touch&) override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  enum class State {
    kRests,    // where it belongs; after a win, out of sight
    kShifts,   // on its way there, among the others of its pile
    kFlies,    // on its way there, above all that rest
    kRises,    // as well, to a foundation: its landing is seen and heard
    kLeaves,   // the table
    kPressed,  // in the hand, perhaps only tapped
    kLifted,   // in the hand
    kCarried,  // on one that is in the hand
    kLetGo     // in the air, until it is told where to lie
  };
  bool isPressed() const { return state_ == State::kPressed || state_ == State::kLifted; }
  bool isInHand() const { return isPressed() || state_ == State::kCarried; }
  bool isStill() const;

  Vec2 Pointer() const;  // in the table's units
  void FollowPointer();
  void Clicked();
  void Dropped();
  void Turn(bool isOpen, float delay);
  void Fly(float step);
  void TurnOver(float step);
  void Land();
  Routine Shake();
  void ShowBurst();
  void SetOrder(int order) { _cc->_canvas->sortingOrder = order; }
  void Show();

  CardData data_;
  Rest rest_;
  State state_ = State::kRests;
  bool isDealt_ = false;  // to where it lies, not moved there
  Vec2 at_;               // now

  Vec2 from_;
  float flown_ = 0, flipped_ = 1;  // 0..1; negative: seconds until it starts

  double pressedSince_ = 0;
  bool isTapMeant_ = false;
  Vec2 grip_;                     // from the pointer to the card
  std::vector<Ref<Card>> run_;    // this one and those on it, while it is held
  std::vector<Vec2> runOffsets_;  // from this one
  float lift_ = 0, tilt_ = 0;
  float pulse_ = 1;  // 0..1 of the "can't move"

  Vec2 flyOffVelocity_;
  float flyOffSeconds_ = 0;
};

}  // namespace SolitaireVelisk
