#include "games/solitaire/table_fitter.h"

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"

namespace SolitaireVelisk {

void TableFitter::OnFrame() {
  if (object->GetAbove<Canvas>()->object->Size() != fitted_) Fit();
}

void TableFitter::Fit() {
  Ref<Canvas> canvas = object->GetAbove<Canvas>();
  canvas->Fill();  // the first time, the stage has not laid it out yet
  fitted_ = canvas->object->Size();
  if (fitted_.x > fitted_.y * widerThan) FitWide(fitted_);
  else FitUpright(fitted_);
  // All pictures of the table share an atlas.
  stock->Get<Image>()->sprite->texture->enlarged = object->LocalScale().x;
  onFitted();
}

void TableFitter::SetPlace(const Ref<CardPlaceable>& place, Vec2 at) {
  place->object->SetLocalPosition(Vec3(at));
}

void TableFitter::SetTools(Vec2 at, bool isColumn, float scale) {
  constexpr Vec2 kButton{312, 120};
  constexpr float kGap = 24;
  const float length = 3 * (isColumn ? kButton.y : kButton.x) + 2 * kGap;
  tools->Get<LineLayout>()->isVertical = isColumn;
  tools->SetSize(isColumn ? Vec2{kButton.x, length} : Vec2{length, kButton.y});
  tools->SetLocalScale(scale);
  tools->SetLocalPosition(Vec3(at));
}

void TableFitter::FitUpright(Vec2 screen) {
  object->SetLocalScale(1);
  drawArea->SetActive(false);
  const float pitch = card.x + gap.x, left = -3 * pitch;
  const float topRow = -(head + margin) - card.y / 2;
  for (int i = 0; i < int(foundations.size()); ++i)
    SetPlace(foundations[size_t(i)], {left + pitch * float(i), topRow});
  SetPlace(waste, {left + 5 * pitch, topRow});
  SetPlace(stock, {left + 6 * pitch, topRow});
  for (int i = 0; i < int(columns.size()); ++i)
    SetPlace(columns[size_t(i)], {left + pitch * float(i), topRow - card.y - 2 * gap.y - 20});
  constexpr float kToolHeight = 120;
  const float toolsAt = -screen.y + foot + margin + kToolHeight / 2;
  SetTools({0, toolsAt}, false, 1);
  lowest_ = toolsAt + kToolHeight / 2 + gap.y;
}

void TableFitter::FitWide(Vec2 screen) {
  // The foundations take the height; at both sides there is room for stock and waste with its fan.
  constexpr float kToColumns = 44, kRim = 16;
  const float pitch = card.x + gap.x + 8, fan = waste->_childCardPosOffset.x * float(waste->_visible);
  const Vec2 area = Vec2{card.x + fan, 2 * card.y + gap.y} + Vec2{kRim, kRim} * 2;
  const float side = 3 * pitch + card.x / 2 + kToColumns + area.x / 2;
  const float height = float(foundations.size()) * (card.y + gap.y) - gap.y;
  const float scale =
      std::min((screen.y - head - foot - 2 * margin) / height, (screen.x - 2 * margin) / (2 * side + area.x));
  object->SetLocalScale(scale);
  const float top = -(head + margin) / scale - card.y / 2;
  for (int i = 0; i < int(columns.size()); ++i) SetPlace(columns[size_t(i)], {pitch * float(i - 3), top});
  for (int i = 0; i < int(foundations.size()); ++i)
    SetPlace(foundations[size_t(i)], {-side, top - (card.y + gap.y) * float(i)});
  SetPlace(stock, {side, top});
  SetPlace(waste, {side + fan / 2, top - card.y - gap.y});
  drawArea->SetActive(true);
  drawArea->SetSize(area);
  drawArea->SetLocalPosition({side, top - (card.y + gap.y) / 2, 0});
  lowest_ = (-screen.y + foot + margin) / scale;
  constexpr float kToolsHeight = 3 * 120 + 2 * 24;
  constexpr float kToolWidth = 312;
  const float toolsAt = std::min(side, (screen.x / 2 - margin - kToolWidth / 2) / scale);
  SetTools({toolsAt, lowest_ + kToolsHeight / 2 / scale}, true, 1 / scale);
}

// --- The cards ---

std::vector<TableFitter::LaidCard> TableFitter::Lay(const Table& table) const {
  std::vector<LaidCard> laid;
  for (const Ref<CardPlace>& place : columns) LayColumn(*place, table.Place(place->id), laid);
  for (const Ref<CardPlace>& place : foundations) LayPile(*place, table.Foundation(place->id), laid);
  LayPile(*stock, table.Hand(), laid);
  LayPile(*waste, table.Waste(), laid);
  return laid;
}

// A long column moves closer together, so that it never leaves the screen.
void TableFitter::LayColumn(const CardPlace& place, const Pile& pile, std::vector<LaidCard>& laid) const {
  const float covered =
      float(std::count_if(pile.begin(), pile.end(), [](const CardData& c) { return !c.isOpen; }));
  const float open = std::max(float(pile.size()) - 1 - covered, 0.0f);
  const float room = place.position().y - card.y / 2 - lowest_;
  const float wanted = -place._childCardPosOffset.y;
  float coveredStep = coveredOffset;
  if (covered * coveredStep + open * leastOffset > room && covered > 0)
    coveredStep = std::max((room - open * leastOffset) / covered, coveredOffset / 3);
  const float openStep = open > 0 ? std::min(wanted, (room - covered * coveredStep) / open) : wanted;

  Vec2 at = place.position();
  for (int i = 0; const CardData& each : pile) {
    laid.push_back({each, {at, place._placeType, place.id, i++, each.isOpen, true}});
    at += Vec2{place._childCardPosOffset.x, -(each.isOpen ? openStep : coveredStep)};
  }
}

// Only the cards that show themselves have a lip: those of a neat pile would add up.
void TableFitter::LayPile(const CardPlaceable& place, const Pile& pile, std::vector<LaidCard>& laid) const {
  const bool isFan = place._placeType == CardPlaceType::WASTE;
  const bool isChain = place._placeType == CardPlaceType::FOUNDATION;
  const int shown = isFan ? waste->_visible : 0;
  for (int i = 0; i < int(pile.size()); ++i) {
    const int behind = int(pile.size()) - 1 - i;
    const Vec2 aside = place._childCardPosOffset * float(isChain ? i : -std::min(behind, shown));
    const bool isOpen = place._placeType != CardPlaceType::HAND,
               hasLip = isFan ? behind <= shown : i == 0 || aside != Vec2{};
    laid.push_back(
        {pile[size_t(i)], {place.position() + aside, place._placeType, place.id, i, isOpen, hasLip}});
  }
}

REGISTER(TableFitter, columns, foundations, stock, waste, tools, drawArea, card, gap, head, foot, margin,
         widerThan, coveredOffset, leastOffset, onFitted);

}  // namespace SolitaireVelisk
