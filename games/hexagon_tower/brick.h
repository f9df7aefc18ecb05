// The bricks of the tower.
#pragma once

#include "games/hexagon_tower/framework.h"
#include "games/hexagon_tower/hsb_color.h"
#include "games/hexagon_tower/patterns.h"

namespace hexagon {

// A square, or half of one, that a brick is made of. It answers the touch at once, not when it ends: the
// tower may have moved by then.
class Cell : public Component {
 public:
  Event<const Ref<Cell>&> onCellClick;
  void OnClick() { onCellClick(this); }
  void OnPress(const Touch&) override { OnClick(); }
};

// Its object stands at its upper left corner.
class Brick : public Component {
 public:
  Ref<Object> cellTemplate, lipTemplate, lineTemplate;
  Ref<Object> cellRegion;

  int row = 0;          // where its pattern begins
  bool isLive = false;  // falls and is pushed; the others carry the tower
  std::vector<Ref<Cell>> listCells;
  Color borderColor;
  Event<const Ref<Brick>&> onClicked;

  void InitBrick(const std::vector<CellInfo>& cells, Vec2 corner, Color color);
  void SetLive(bool live);
  void Pale();  // as the rest of a lost tower
  Color GetColor() const { return color_; }

  void OnContactBegin(const Contact& contact) override;

 private:
  void DrawOutline(const std::vector<Edge>& edges);
  void Paint(Color face, Color lip);
  Color color_;
  std::vector<Ref<Line>> lips_;
};

// Whether something hits a brick so hard that it can be heard.
bool IsHeard(const Contact& contact);

}  // namespace hexagon
