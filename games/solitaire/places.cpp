#include "games/solitaire/places.h"

#include "games/solitaire/card.h"
#include "games/solitaire/card_controller.h"

namespace SolitaireVelisk {

Ref<CardController> CardPlaceable::cc() { return CardController::instance; }

bool CardPlaceable::OnCardDroppedOnThis(const Ref<Card>& droppedCard) {
  return cc()->DropCardTo(droppedCard, AsHolder());
}

Holder CardPlace::AsHolder() const {
  const Pile& pile = cc()->game().Cards().PileAt({_placeType, id});
  return pile.empty() || _placeType == CardPlaceType::FOUNDATION ? CardPlaceable::AsHolder()
                                                                 : Holder::Card(pile.back());
}

void CardsHand::OnClick() {
  SetGlow(false);
  cc()->DrawFromStock();
}

void CardsHand::SetGlow(bool isGlow) {
  if (!_objectGlow) return;
  StopRoutines();
  _objectGlow->SetActive(isGlow);
  if (isGlow) After(_secToDisableGlow, [this] { _objectGlow->SetActive(false); });
}

void CardCaster::OnCreate() {
  if (object->Name().find(NAME_IDENTIFIER) == std::string::npos)
    object->SetName(Join(object->Name(), NAME_IDENTIFIER));
}

bool CardCaster::OnCardDroppedOn(const Ref<Card>& droppedCard) {
  Ref<CardPlaceable> handler = Handler();
  if (!handler) Log("Cant find Handler for CardCaster ", object->Name());
  return handler && handler->OnCardDroppedOnThis(droppedCard);
}

REGISTER_ENUM(CardPlaceType, FREE, HAND, WASTE, PLACE, FOUNDATION);
REGISTER(CardPlaceable, _childCardPosOffset, _placeType, id);
REGISTER(CardPlace);
REGISTER(CardsHand, _objectGlow, _secToDisableGlow, OnClick);
REGISTER(CardsWaste, _visible, timeMove);
REGISTER(CardCaster, _card);

}  // namespace SolitaireVelisk
