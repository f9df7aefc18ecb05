#include "hub/catalogue/frame.h"

#include "engine/app.h"
#include "engine/ui/text.h"
#include "engine/ui/widgets.h"

namespace kivora {

namespace {

void SetHeight(const Ref<Object>& object, float height) { object->SetSize({object->Size().x, height}); }

}  // namespace

int TileGrid::Count() const {
  const auto& tiles = object->Children();
  return int(std::count_if(tiles.begin(), tiles.end(),
                           [](const Ref<Object>& tile) { return tile->IsActiveSelf(); }));
}

void TileGrid::Arrange() {
  const Vec2 pitch = cell + gap;
  const int columns = Columns(), rowsAbove = startColumn > 0 ? 1 : 0;
  int place = startColumn;
  for (const Ref<Object>& tile : object->Children()) {
    if (!tile->IsActiveSelf()) continue;
    tile->SetAnchors({{0, 1}, {0, 1}, {0.5f, 0.5f}, cell});
    tile->SetAnchoredPosition(cell * Vec2{0.5f, -0.5f} +
                              pitch * Vec2{float(place % columns), float(rowsAbove - place / columns)});
    ++place;
  }
  SetHeight(object, float((place + columns - 1) / columns - rowsAbove) * pitch.y);
}

void CatalogueFrame::Arrange() {
  const int columns = std::max(3, int((object->Size().x - 2 * margin + gap) / (tile + gap)));
  const float width = float(columns) * (tile + gap) - gap;
  const bool isWide = columns >= wideColumns && dailyCard && dailyCard->ShownGames() == 1;
  const float bar = isWide ? wideBarHeight : barHeight;
  SetHeight(topBar, bar);
  SetHeight(scroll, object->Size().y - bar);
  topRow->SetSize({width, bar});
  content->SetSize({width, content->Size().y});
  if (dailyCard) PlaceCard(dailyCard->object, isWide);
  JoinSections(columns > 3);
}

void CatalogueFrame::JoinSections(bool isJoined) {
  locked->startColumn = isJoined ? open->Count() % open->Columns() : 0;
  lockedCaption->ignoresLayout = isJoined;
  lockedCaption->Get<Text>()->color.a = isJoined ? 0 : 1;
}

void CatalogueFrame::PlaceCard(const Ref<Object>& card, bool inBar) {
  const Ref<Object>& place = inBar ? topRow : content;
  if (card->Parent() == place) return;
  card->SetParent(place, false);
  card->MoveToBack();
  dailyCard->ShowRest(!inBar);
  if (!inBar) return;  // the content's own layout places it
  card->SetAnchors({{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, cardSize});
  card->SetAnchoredPosition({0, -margin});
}

void CatalogueScroll::OnFrame() {
  if (!Popup::AllOpen().empty()) return;
  const Input& keys = Touches();
  const float page = 0.85f * object->Size().y, all = 1e6f;
  if (keys.IsDown(Key::kDown)) Glide(keySpeed * Time().realStep);
  if (keys.IsDown(Key::kUp)) Glide(-keySpeed * Time().realStep);
  if (keys.WentDown(Key::kPageDown) || keys.WentDown(Key::kSpace)) Glide(page);
  if (keys.WentDown(Key::kPageUp)) Glide(-page);
  if (keys.WentDown(Key::kEnd)) Glide(all);
  if (keys.WentDown(Key::kHome)) Glide(-all);
}

void CatalogueScroll::Glide(float distance) {
  Rect slack = Slack();
  glide_ = std::clamp(glide_ + distance, std::min(slack.y, 0.0f), std::max(slack.y + slack.height, 0.0f));
  StopMoving();
}

void CatalogueScroll::OnScroll(const Touch& touch) { Glide(-touch.wheel.y * wheelStep); }

void CatalogueScroll::OnDragBegin(const Touch& touch) {
  glide_ = 0;
  ScrollView::OnDragBegin(touch);
}

bool CatalogueScroll::Catch() {
  constexpr float kNear = 8;  // units of a way that is nearly over
  const bool isGliding = std::abs(std::exchange(glide_, 0)) > kNear;
  return ScrollView::Catch() || isGliding;
}

void CatalogueScroll::OnLateFrame() {
  constexpr float kHurry = 14;  // parts of the remaining way per second
  if (glide_ != 0) {
    float step = std::abs(glide_) < 1 ? glide_ : glide_ * std::min(1.0f, kHurry * Time().realStep);
    MoveContent({0, step});
    glide_ -= step;
  }
  ScrollView::OnLateFrame();
}

REGISTER(TileGrid, cell, gap, startColumn);
REGISTER(CatalogueFrame, tile, gap, margin, wideColumns, barHeight, wideBarHeight, cardSize, topBar, topRow,
         scroll, content, dailyCard, open, locked, lockedCaption);
REGISTER(CatalogueScroll, keySpeed);

}  // namespace kivora
