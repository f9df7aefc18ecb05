// What cards lie on: columns, foundations, stock and waste, as the scene shows them.
#pragma once

#include "games/solitaire/framework.h"
#include "games/solitaire/table.h"

namespace SolitaireVelisk {

class Card;
class CardController;

// Names itself to the rules. Places are in the table's units, those of the places' common parent.
class CardPlaceable : public Component {
 public:
  Vec2 _childCardPosOffset{0, -72};  // from each card to the next one
  CardPlaceType _placeType = CardPlaceType::FREE;
  int id = 0;  // among the places of its kind

  Vec2 position() const { return object->LocalPosition().xy(); }
  virtual Holder AsHolder() const { return Holder::Place(_placeType, id); }
  // The player has let go of a card here. False: the rules refuse it.
  virtual bool OnCardDroppedOnThis(const Ref<Card>& droppedCard);

 protected:
  static Ref<CardController> cc();
};

// A column or a foundation. Cards go on its last card, wherever on the place they are dropped.
class CardPlace : public CardPlaceable {
 public:
  Holder AsHolder() const override;
};

// The stock. It is drawn from in the moment of the press.
class CardsHand : public CardPlaceable {
 public:
  Ref<Object> _objectGlow;
  float _secToDisableGlow = 2;

  void OnClick();
  void SetGlow(bool isGlow);
  void OnPress(const Touch&) override { OnClick(); }
  bool OnCardDroppedOnThis(const Ref<Card>&) override { return false; }
};

// The waste shows its newest card and so many behind it.
class CardsWaste : public CardPlaceable {
 public:
  int _visible = 2;
  float timeMove = 0.3f;  // seconds of a card on its way to its place here
  bool OnCardDroppedOnThis(const Ref<Card>&) override { return false; }
};

// Takes touches for a card or a place. It is known by its object's name.
class CardCaster : public Component {
 public:
  static constexpr std::string_view NAME_IDENTIFIER = "_CardCaster";
  Ref<CardPlaceable> _card;  // none: the nearest above it

  Ref<CardPlaceable> Handler() const { return _card ? _card : object->GetAbove<CardPlaceable>(); }
  // False: nobody takes the card, which then goes back.
  bool OnCardDroppedOn(const Ref<Card>& droppedCard);
  void OnCreate() override;
};

}  // namespace SolitaireVelisk
