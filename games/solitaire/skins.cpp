#include "games/solitaire/skins.h"

namespace SolitaireVelisk {

Ref<Sprite> CardFaces::GetSpriteCard(Suits suit, Ranks rank) const {
  return LoadedResources()->Load<Sprite>(folder + "/" + PictureNameOf(suit, rank));
}

int ThemeManager::cardFacesIndex() const {
  const int stored = DataManager::instance->GetInt("cardFacesIndex");
  return stored >= 0 && stored < int(_faces.size()) ? stored : 0;
}

void ThemeManager::SetCardFacesIndex(int index) {
  DataManager::instance->SetInt("cardFacesIndex", index);
  onCardFaceSkinChanged();
}

void CardFaceItem::SetPreview() {
  _J->sprite = fcs.GetSpriteCard(Suits::HEART, Ranks::J);
  _Q->sprite = fcs.GetSpriteCard(Suits::SPADE, Ranks::Q);
  _K->sprite = fcs.GetSpriteCard(Suits::DIAMOND, Ranks::K);
  _A->sprite = fcs.GetSpriteCard(Suits::CLUB, Ranks::A);
}

void ThemesPanel::OnCreate() {
  const std::vector<CardFaces>& faces = ThemeManager::instance->faces();
  for (int i = 0; i < int(faces.size()); ++i) {
    Ref<Object> item = _itemPrefab->object->Copy(_parrent);
    item->SetName("Skin " + std::to_string(i));
    item->Get<CardFaceItem>()->fcs = faces[size_t(i)];
    Ref<Toggle> toggle = item->Get<Toggle>();
    toggle->group = _parrent->Get<ToggleGroup>();
    toggle->SetSilently(i == ThemeManager::instance->cardFacesIndex());
    toggle->onChanged.Add(this, [this, i](bool isOn) {
      if (isOn) OnCardFacesItemClick(i);
    });
    item->SetActive(true);
  }
}

void ThemesPanel::OnEnable() { _selectedIdem = ThemeManager::instance->cardFacesIndex(); }

void ThemesPanel::OnDisable() {
  Ref<ThemeManager> themes = ThemeManager::instance;
  if (themes && _selectedIdem != themes->cardFacesIndex()) themes->SetCardFacesIndex(_selectedIdem);
}

REGISTER_RECORD(CardFaces, folder, _cardBackSprite);
REGISTER(ThemeManager, _faces, onCardFaceSkinChanged);
REGISTER(CardFaceItem, _J, _Q, _K, _A);
REGISTER(ThemesPanel, _parrent, _itemPrefab, OnCardFacesItemClick);

}  // namespace SolitaireVelisk
