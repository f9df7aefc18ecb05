#include "games/block_placement/grid.h"

#include "games/block_placement/framework.h"
#include "games/block_placement/tutorial.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace blocks {

constexpr std::string_view kLinesCleared = "lines_cleared";

// --- A cell ---

void GridPiece::SetFilled(const PieceColors& by) {
  graphicWhenFilled->SetColors(by);
  graphicWhenFilled->isShadow = false;
  graphicWhenFilled->SetEnabled(true);
}
void GridPiece::SetEmpty() { graphicWhenFilled->SetEnabled(false); }
void GridPiece::SetShadow(const PieceColors& by) {
  SetFilled(by);
  graphicWhenFilled->isShadow = true;
}
void GridPiece::SetIlluminated(bool illuminated) { graphicWhenIlluminated->SetEnabled(illuminated); }

void GridPiece::Settle() {
  graphicWhenFilled->object->SetLocalScale(1.08f);
  Tween::ScaleTo(graphicWhenFilled->object, 1, 0.14f)->With(Ease::kOutBack, 1.4f);
}

// --- The board ---

void Grid::OnCreate() {
  Latest::OnCreate();
  GenerateGrid();
}

void Grid::GenerateGrid() {
  for (int row = 0; row < layout.rows; ++row) {
    for (int column = 0; column < layout.columns; ++column) {
      Ref<Object> cell = gridPiece->CopyAt(layout.CenterOf({row, column}), object);
      cell->SetName(Join(" piece_row_", row, " piece_col_", column));
      gridPieces_.push_back(cell->Get<GridPiece>());
    }
  }
}

void Grid::ShowCell(Cell cell) {
  const Content content = round.board.At(cell);
  if (content == kNothing) At(cell)->SetEmpty();
  else At(cell)->SetFilled(TetrimoSpawner::instance->ColorsOf(content));
}

void Grid::ShowBoard() {
  landing_.clear();
  for (int row = 0; row < layout.rows; ++row) {
    for (int column = 0; column < layout.columns; ++column) ShowCell({row, column});
  }
}

void Grid::ClearGrid() {
  std::ranges::fill(round.board.Contents(), kNothing);
  streak_ = 0;
  ShowBoard();
}

void Grid::ClearCenter() {
  blocks::ClearCenter(round.board, layout);
  ShowBoard();
}

// --- A move ---

std::vector<Cell> Grid::LandingOf(const Tetrimo& piece) const {
  std::vector<Cell> cells = layout.LandingOf(piece.Centers());
  auto isOpen = [&](Cell cell) {
    return round.board.IsFree(cell) && TutorialManager::instance->IsFillable(cell);
  };
  return std::ranges::all_of(cells, isOpen) ? cells : std::vector<Cell>{};
}

void Grid::ShowLandingOf(const Tetrimo& piece) {
  std::vector<Cell> cells = LandingOf(piece);
  if (cells == landing_) return;
  HideLanding();
  for (Cell cell : cells) At(cell)->SetShadow(piece.Colors());
  landing_ = std::move(cells);
}

void Grid::HideLanding() {
  for (Cell cell : std::exchange(landing_, {})) ShowCell(cell);
}

int Grid::Place(const Ref<Tetrimo>& piece, const std::vector<Cell>& cells) {
  HideLanding();
  const int points = round.Place(TetrimoSpawner::instance->SlotOf(piece->assignedSpawnPoint), cells);
  for (Cell cell : cells) {
    ShowCell(cell);
    At(cell)->Settle();
  }
  piece->object->DestroyNow();
  return points;
}

int Grid::TotalClearLines() { return PlayerPrefsManager::GetInt(kLinesCleared); }

void Grid::CleanCompletedRowsAndColumns(int points) {
  const std::vector<arcade::Line> lines = round.Completed();
  if (lines.empty()) {
    streak_ = 0;
    return;
  }
  ++streak_;
  PlayerPrefsManager::SetInt(kLinesCleared, TotalClearLines() + int(lines.size()));
  kivora::NetworkStatsSender::instance->SubmitCustomStats({{"mid_round_reward", Join(TotalClearLines())}},
                                                          true);
  const Board before = round.board;
  for (const arcade::Line& line : lines) {
    round.Clear(line);
    for (Cell cell : line) ShowCell(cell);
    ShowClearing(line, before);
  }
  Praise(lines, points);
}

// --- What is seen and heard of it ---

// The line lights up, and its blocks shrink away one after the other.
void Grid::ShowClearing(const arcade::Line& line, const Board& before) {
  constexpr float kFlash = 0.08f, kBetween = 0.07f, kShrink = 0.15f;
  const PieceColors bright{clearedPiece->GetBelow<TetrimoPiece>()->color,
                           clearedPiece->GetBelow<TetrimoPiece>()->lip};
  float wait = kFlash;
  for (Cell cell : line) {
    Ref<Object> copy = clearedPiece->CopyAt(layout.CenterOf(cell), object);
    Ref<TetrimoPiece> block = copy->GetBelow<TetrimoPiece>();
    const PieceColors own = TetrimoSpawner::instance->ColorsOf(before.At(cell));
    block->SetColors(own);
    Tween::Value(block, 0, 1, kFlash, [block, own, bright](float part) {
      if (block) block->SetColors({Mix(own.face, bright.face, part), Mix(own.lip, bright.lip, part)});
    });
    Tween::ScaleTo(block->object, 0, kShrink)->After(wait)->OnStart([sparks = copy->GetBelow<Particles>()] {
      if (sparks) sparks->Play();
    });
    wait += kBetween;
  }

  const Vec2 first = layout.CenterOf(line.front()), last = layout.CenterOf(line.back());
  constexpr float kRim = 0.24f;
  Ref<SpriteView> glow = clearedLine->CopyAt((first + last) / 2, object)->Get<SpriteView>();
  glow->size = Vec2{last.x - first.x, first.y - last.y} + Vec2{kCellSize + kRim, kCellSize + kRim};
  Tween::FadeTo(glow, 0, wait)->Then([glow] {
    if (glow) glow->object->Destroy();
  });
}

void Grid::Praise(const std::vector<arcade::Line>& lines, int points) {
  Ref<SoundsManager> sounds = SoundsManager::instance;
  sounds->PlayLineCompleted();
  if (!streakSounds.empty()) {
    sounds->Play(streakSounds[std::min(size_t(streak_), streakSounds.size()) - 1]);
  }

  const arcade::Line& line = lines.front();
  const Vec2 middle = (layout.CenterOf(line.front()) + layout.CenterOf(line.back())) / 2;
  Ref<Text> text = praise->CopyAt(middle, object)->Get<Text>();
  text->text = lines.size() > 1 ? Join(lines.size(), " lines")
               : streak_ > 1    ? Join(streak_, " in a row")
                                : Join("+", points);
  constexpr float kRise = 0.6f, kSeconds = 0.9f;
  Tween::MoveTo(text->object, Vec3(middle + Vec2{0, kRise}), kSeconds);
  Tween::FadeTo(text, 0, kSeconds / 2)->After(kSeconds / 2)->Then([text] {
    if (text) text->object->Destroy();
  });
}

REGISTER(GridPiece, graphicWhenFilled, graphicWhenIlluminated);
REGISTER(Grid, gridPiece, clearedPiece, clearedLine, praise, streakSounds);

}  // namespace blocks
