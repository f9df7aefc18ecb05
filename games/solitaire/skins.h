// The looks of the cards, and the panel where the player picks one.
#pragma once

#include "engine/ui/controls.h"
#include "games/solitaire/cards.h"
#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

// One look: a folder with 52 pictures, named "HA", "H2" ... "CK", and a back.
class CardFaces {
 public:
  std::string folder;
  Ref<Sprite> _cardBackSprite;

  Ref<Sprite> GetSpriteCard(Suits suit, Ranks rank) const;  // none when it is missing
  const Ref<Sprite>& cardBackSprite() const { return _cardBackSprite; }
};

class ThemeManager : public SingletonMono<ThemeManager> {
 public:
  std::vector<CardFaces> _faces;
  Event<> onCardFaceSkinChanged;

  int cardFacesIndex() const;  // always one of the list
  void SetCardFacesIndex(int index);
  const CardFaces& curFace() const { return _faces.at(size_t(cardFacesIndex())); }
  const std::vector<CardFaces>& faces() const { return _faces; }
};

// One look in the panel, shown by four of its cards.
class CardFaceItem : public Component {
 public:
  Ref<Image> _J, _Q, _K, _A;
  CardFaces fcs;

  void SetPreview();
  void OnStart() override { SetPreview(); }
};

// The look that is picked counts when the panel closes.
class ThemesPanel : public Component {
 public:
  Ref<Object> _parrent;  // holds the items and their toggle group
  Ref<CardFaceItem> _itemPrefab;

  void OnCardFacesItemClick(int itemIndex) { _selectedIdem = itemIndex; }  // a scene's own buttons may, too
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  int _selectedIdem = 0;
};

}  // namespace SolitaireVelisk
