#include "games/hexagon_tower/brick.h"

#include "games/hexagon_tower/tower.h"

namespace hexagon {

namespace {

// World units.
constexpr float kGap = 0.01f;  // between a cell's edge and what others touch
constexpr float kOutlineInset = 0.025f;

}  // namespace

bool IsHeard(const Contact& contact) {
  constexpr float kHeardSpeed = 2;
  const Vec2 speed = contact.relativeVelocity;
  return contact.otherBody && contact.otherBody->tag == "Brick" &&
         (std::abs(speed.x) > kHeardSpeed || std::abs(speed.y) > kHeardSpeed);
}

void Brick::InitBrick(const std::vector<CellInfo>& cells, Vec2 corner, Color color) {
  color_ = color;
  borderColor = HSBColor::FromColor(color).With(0.15f, 0.9f).ToColor();
  for (const CellInfo& info : cells) {
    Ref<Object> cell = cellTemplate->Copy(cellRegion);
    cell->SetLocalPosition(info.position - corner + Vec2{info.size / 2, -0.5f});
    cell->Get<SpriteView>()->size = {info.size, 1};
    cell->Get<BoxCollider>()->size = {info.size - 2 * kGap, 1 - 2 * kGap};
    listCells.push_back(cell->Get<Cell>());
    listCells.back()->onCellClick.Add(this, [this](const Ref<Cell>&) { onClicked(this); });
  }
  std::vector<Edge> edges = OuterEdges(cells);
  for (Edge& edge : edges) edge = {edge.from - corner, edge.to - corner};
  DrawOutline(edges);
  const HSBColor tone = HSBColor::FromColor(color);
  Paint(color, tone.With(tone.s + 0.12f, tone.b - 0.16f).ToColor());
}

void Brick::DrawOutline(const std::vector<Edge>& edges) {
  for (const std::vector<Vec2>& corners : Outlines(edges, 0)) {
    for (size_t i = 0; i < corners.size(); ++i) {
      const Edge side{corners[i], corners[(i + 1) % corners.size()]};
      if (side.Inwards().y <= 0) continue;  // only below
      Ref<Line> lip = lipTemplate->Copy(cellRegion)->Get<Line>();
      const Vec2 middle{0, lip->width / 2};
      lip->points = {side.from + middle, side.to + middle};
      lips_.push_back(lip);
    }
  }
  for (std::vector<Vec2>& corners : Outlines(edges, kOutlineInset)) {
    Ref<Line> line = lineTemplate->Copy(cellRegion)->Get<Line>();
    line->points = std::move(corners);
    line->color = borderColor;
  }
}

void Brick::Paint(Color face, Color lip) {
  for (const Ref<Cell>& cell : listCells) cell->Get<SpriteView>()->color = face;
  for (const Ref<Line>& line : lips_) line->color = lip;
}

void Brick::Pale() {
  const HSBColor tone = HSBColor::FromColor(color_);
  Paint(tone.With(0.1f, tone.b).ToColor(), tone.With(0.12f, tone.b - 0.08f).ToColor());
}

void Brick::SetLive(bool live) {
  isLive = live;
  if (Ref<Body> body = Get<Body>()) body->kind = live ? Body::Kind::kDynamic : Body::Kind::kKinematic;
  else LogWarning("No rigidody at brick!");
}

void Brick::OnContactBegin(const Contact& contact) {
  if (IsHeard(contact)) Tower::instance->PlayCollisSound();
}

REGISTER(Cell, onCellClick);
REGISTER(Brick, cellTemplate, lipTemplate, lineTemplate, cellRegion, onClicked);

}  // namespace hexagon
