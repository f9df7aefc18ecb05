#include "kits/arcade/blocks/grid.h"

#include "kits/arcade/blocks/guide.h"
#include "kits/arcade/sounds_manager.h"

namespace arcade {

// --- A cell ---

void GridPiece::SetFilled(const BlockLook& by) {
  graphicWhenFilled->SetLook(by);
  graphicWhenFilled->isShadow = false;
  graphicWhenFilled->SetEnabled(true);
}
void GridPiece::SetEmpty() { graphicWhenFilled->SetEnabled(false); }
void GridPiece::SetShadow(const BlockLook& by) {
  if (IsFilled()) return;
  SetFilled(by);
  graphicWhenFilled->isShadow = true;
}
void GridPiece::RemoveShadow() {
  if (graphicWhenFilled->isShadow) SetEmpty();
}
void GridPiece::SetIlluminated(bool illuminated) { graphicWhenIlluminated->SetEnabled(illuminated); }

void GridPiece::Settle() {
  graphicWhenFilled->object->SetLocalScale(1.08f);
  Tween::ScaleTo(graphicWhenFilled->object, 1, 0.14f)->With(Ease::kOutBack, 1.4f);
}

// --- The board ---

Grid::Grid(const Rules& rules, float cellSize, float distanceBetweenGroundPieces)
    : round(rules),
      layout(rules.LayOut({cellSize, cellSize}, distanceBetweenGroundPieces)),
      cellSize_(cellSize) {}

void Grid::OnCreate() {
  Latest::OnCreate();
  hurry_ = Add<framework::HurriedByTouch>();
  layout.middle = object->Position().xy();
  GenerateGrid();
  ShowBoard();
}

void Grid::OnFrame() { hurry_->SetEnabled(!IsQuiet()); }

void Grid::GenerateGrid() {
  for (int row = 0; row < layout.rows; ++row) {
    for (int column = 0; column < layout.columns; ++column) {
      Ref<Object> cell = gridPiece->CopyAt(layout.CenterOf({row, column}), object);
      cell->SetName(Join(" piece_row_", row, " piece_col_", column));
      gridPieces_.push_back(cell->Get<GridPiece>());
    }
  }
}

void Grid::ShowCell(Cell cell, const Board& shown) {
  const Content content = shown.At(cell);
  if (content == kNothing) At(cell)->SetEmpty();
  else At(cell)->SetFilled(TetrimoSpawner::instance->LookOf(content));
}

void Grid::ShowBoard() {
  StopRoutines();
  if (passing_) passing_->DestroyNow();
  passing_ = Object::Create("Passing", object);
  landing_.clear();
  for (int row = 0; row < layout.rows; ++row) {
    for (int column = 0; column < layout.columns; ++column) ShowCell({row, column});
  }
  OnShown(round.board);
}

void Grid::ClearGrid() {
  std::ranges::fill(round.board.Contents(), kNothing);
  streak_ = 0;
  ShowBoard();
}

// --- A piece in the hand ---

std::vector<Cell> Grid::LandingOf(const Tetrimo& piece) const {
  std::vector<Cell> cells = layout.LandingOf(piece.Centers());
  auto isOpen = [&](Cell cell) {
    return round.board.IsFree(cell) && MoveGuide::instance->CanGridPieceBeFilledAtCurrentStep(cell);
  };
  return std::ranges::all_of(cells, isOpen) ? cells : std::vector<Cell>{};
}

void Grid::ShowLandingOf(const Tetrimo& piece) {
  std::vector<Cell> cells = LandingOf(piece);
  if (cells == landing_ && IsQuiet()) return;  // or else its cells may have changed
  HideLanding();
  landing_ = std::move(cells);
  for (size_t i = 0; i < landing_.size(); ++i) {
    At(landing_[i])->SetShadow(TetrimoSpawner::instance->LookOf(piece.Shape()[i].content));
  }
}

void Grid::HideLanding() {
  for (Cell cell : std::exchange(landing_, {})) At(cell)->RemoveShadow();
}

// --- A move ---

Ref<Task> Grid::ShowMove(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells, const Outcome& outcome) {
  piece->Leave(passing_);
  const Board& landed = outcome.clearings.empty() ? round.board : outcome.clearings.front().before;
  shown_ = Run(Show(piece, cells, landed, outcome.clearings, IsQuiet() ? nullptr : shown_));
  return shown_;
}

Routine Grid::Show(Ref<Tetrimo> piece, std::vector<Cell> cells, Board landed, std::vector<Clearing> clearings,
                   Ref<Task> before) {
  if (unitsPerSecond > 0) co_await piece->GlideTo(layout.CenterOf(cells.front()), unitsPerSecond);
  if (before) co_await before;
  if (clearings.empty()) streak_ = 0;
  piece->object->DestroyNow();
  for (Cell cell : cells) {
    ShowCell(cell, landed);
    At(cell)->Settle();
  }
  OnShown(landed);
  co_await ShowClearings(clearings);
}

Routine Grid::ShowClearings(std::vector<Clearing> clearings) {
  for (const Clearing& clearing : clearings) {
    ++streak_;
    const Board& after = clearsAlone ? clearing.after : round.board;  // more may lie there by now
    for (const Line& line : clearing.lines) {
      for (Cell cell : line) ShowCell(cell, after);
    }
    co_await ShowClearing(clearing);
    OnShown(after);
  }
}

// --- What is seen and heard of a line that clears ---

Routine Grid::ShowClearing(Clearing clearing) {
  float seconds = 0;
  Board shown = clearing.before;
  for (const Line& line : clearing.lines) {
    seconds = std::max(seconds, ShowClearedLine(line, shown));
    shown.Empty(line);  // where lines cross, a block goes with the first one only
  }

  Ref<SoundsManager> sounds = SoundsManager::instance;
  sounds->PlayLineCompleted();
  const int lines = int(clearing.lines.size()), worth = streak_ + lines - 1;
  if (!streakSounds.empty()) {
    sounds->Play(streakSounds[std::min(size_t(worth), streakSounds.size()) - 1]);
  }
  Vec2 middle;
  for (const Line& line : clearing.lines)
    middle += (layout.CenterOf(line.front()) + layout.CenterOf(line.back())) / float(2 * lines);
  const Line& line = clearing.lines.front();
  const bool isRow = line.front().row == line.back().row;
  Praise(middle,
         lines > 1             ? Join(lines, " lines")
         : streak_ > 1         ? Join("Combo ", streak_)
         : clearing.points > 0 ? Join("+", clearing.points)
                               : std::string(isRow ? "Full row" : "Full column"),
         worth);
  co_await Seconds(seconds);
}

float Grid::ShowClearedLine(const Line& line, const Board& shown) {
  const bool isRow = line.front().row == line.back().row;
  float turn = 0;
  for (Cell cell : line) {
    const Content content = shown.At(cell);
    const Vec2 place = layout.CenterOf(cell);
    if (content != kNothing) {
      ShowClearedBlock(place, TetrimoSpawner::instance->LookOf(content), turn);
      turn += clearing.perBlock;
      continue;
    }
    if (clearedGap) {
      Ref<Object> gap = clearedGap->CopyAt(place, passing_);
      gap->SetLocalAngle(isRow ? 0 : 270);
      Tween::FadeTo(gap->Get<SpriteView>(), 0, clearing.perGap)->After(turn)->Then([gap] {
        if (gap) gap->Destroy();
      });
    }
    turn += clearing.perGap;
  }

  const Vec2 first = layout.CenterOf(line.front()), last = layout.CenterOf(line.back());
  constexpr float kRim = 0.24f;
  Ref<SpriteView> glow = clearedLine->CopyAt((first + last) / 2, passing_)->Get<SpriteView>();
  glow->size = Vec2{last.x - first.x, first.y - last.y} + Vec2{cellSize_ + kRim, cellSize_ + kRim};
  Tween::FadeTo(glow, 0, turn)->Then([glow] {
    if (glow) glow->object->Destroy();
  });
  return turn;
}

void Grid::ShowClearedBlock(Vec2 place, const BlockLook& own, float turn) {
  constexpr float kGrown = 1.2f;
  Ref<Object> copy = clearedPiece->CopyAt(place, passing_);
  Ref<TetrimoPiece> block = copy->GetBelow<TetrimoPiece>();
  const BlockLook bright{block->color, block->lip, own.symbol, block->symbolColor};
  block->SetLook(own);
  Tween::Value(block, 0, 1, clearing.flash, [block, own, bright](float part) {
    if (!block) return;
    block->SetLook({Mix(own.face, bright.face, part), Mix(own.lip, bright.lip, part), own.symbol,
                    Mix(own.symbolColor, bright.symbolColor, part)});
  })->After(clearing.flashesTogether ? 0 : turn);
  if (clearing.pops)
    Tween::Pause(block, 0)->After(turn)->Then([] { SoundsManager::instance->PlayPopSound(); });
  if (clearing.grow > 0) Tween::ScaleTo(block->object, kGrown, clearing.grow)->After(turn);
  Tween::ScaleTo(block->object, 0, clearing.shrink)
      ->After(turn + clearing.grow)
      ->OnStart([sparks = copy->GetBelow<Particles>()] {
        if (sparks) sparks->Play();
      });
}

float Grid::SizeOf(int worth) {
  constexpr float kLarger = 0.12f, kLargest = 1.6f;
  return std::min(1 + kLarger * float(worth - 1), kLargest);
}

void Grid::Praise(Vec2 place, const std::string& text, int worth) {
  constexpr float kRise = 0.6f, kSeconds = 0.9f, kPop = 0.2f;
  const float scale = SizeOf(worth);
  Ref<Text> shown = praise->CopyAt(place, passing_)->Get<Text>();
  shown->text = text;
  // Over an outer column it comes inwards, so that all of it is seen.
  const float board = layout.pitch.x * float(layout.columns);
  const float room = std::max(board - shown->Bounds().width * scale, 0.0f) / 2;
  place.x = std::clamp(place.x, layout.middle.x - room, layout.middle.x + room);
  shown->object->SetPosition(place);
  shown->object->SetLocalScale(scale / 2);
  Tween::ScaleTo(shown->object, scale, kPop)->With(Ease::kOutBack);
  Tween::MoveTo(shown->object, Vec3(place + Vec2{0, kRise}), kSeconds);
  Tween::FadeTo(shown, 0, kSeconds / 2)->After(kSeconds / 2)->Then([shown] {
    if (shown) shown->object->Destroy();
  });
}

void Grid::ShowCollapse(const std::vector<Cell>& cells, const std::vector<Clearing>& clearings) {
  shown_ = Run(Collapse(cells, clearings));
}

Routine Grid::Collapse(std::vector<Cell> cells, std::vector<Clearing> clearings) {
  constexpr float kCollapse = 0.35f, kApart = 0.05f, kTurn = 90;
  float wait = 0;
  for (Cell cell : cells) {
    Ref<Object> block = At(cell)->graphicWhenFilled->object->CopyAt(layout.CenterOf(cell), passing_);
    ShowCell(cell);
    Tween::TurnTo(block, kTurn, kCollapse)->After(wait);
    Tween::ScaleTo(block, 0, kCollapse)
        ->After(wait)
        ->OnStart([] { SoundsManager::instance->PlayPopSound(); })
        ->Then([block] {
          if (block) block->Destroy();
        });
    wait += kApart;
  }
  OnShown(clearings.empty() ? round.board : clearings.front().before);
  co_await Seconds(wait - kApart + kCollapse);
  co_await ShowClearings(clearings);
}

REGISTER_RECORD(ClearingPace, flash, flashesTogether, perBlock, perGap, grow, shrink, pops);
REGISTER(GridPiece, graphicWhenFilled, graphicWhenIlluminated);
REGISTER(Grid, gridPiece, clearedPiece, clearedLine, clearedGap, praise, streakSounds, clearing, clearsAlone,
         unitsPerSecond);

}  // namespace arcade
