#include "games/colour_merge/grid.h"

#include "games/colour_merge/skins.h"

namespace merge {

// --- A group merges ---

Routine Grid::ShowClearing(Clearing clearing) {
  Board rest = clearing.before;
  std::vector<Ref<Task>> merges;
  for (const arcade::Line& group : clearing.lines) {
    merges.push_back(Run(Merge(group, clearing.before.At(group.front()))));
    rest.Empty(group);
  }
  interlocks->Show(rest);
  co_await merges;
}

Routine Grid::Merge(arcade::Line group, Content color) {
  constexpr float kSlide = 0.25f, kSwollen = 1.15f;
  const size_t size = group.size() - kMinInterlockedPiecesToTriggerMerge;
  if (!mergeSounds.empty())
    SoundsManager::instance->Play(mergeSounds[std::min(size, mergeSounds.size() - 1)]);

  Ref<Object> merging = mergingGroup->CopyAt(layout.middle, Passing());
  Ref<Interlocks> bridges = merging->Get<Interlocks>();
  Board left(layout.rows, layout.columns);
  std::map<std::pair<int, int>, Ref<Object>> blocks;
  for (Cell cell : group) {
    const Vec2 place = layout.CenterOf(cell);
    Ref<Object>& block = blocks[{cell.row, cell.column}] = mergingBlock->CopyAt(place, merging);
    block->Get<TetrimoPiece>()->picture = PictureOf("block", color);
    left.Set(cell, color);
  }
  bridges->Show(left, false);
  ShowGlow(group, merging);
  for (const std::vector<Slide>& wave : WavesOf(group)) {
    for (const Slide& slide : wave) left.Set(slide.from, kNothing);
    bridges->Show(left, false);
    for (const Slide& slide : wave) {
      const Ref<Object>& block = blocks[{slide.from.row, slide.from.column}];
      if (!slide.onto) {
        Tween::ScaleTo(block, kSwollen, kSlide);
        continue;
      }
      const Vec2 way = layout.CenterOf(*slide.onto) - layout.CenterOf(slide.from);
      Ref<SpriteView> tail = block->GetBelow<SpriteView>();
      tail->color = ColorOf(color).color;
      tail->object->SetLocalAngle(way.AngleDegrees() - 180);  // it is drawn for a way to the left
      tail->object->SetActive(true);
      block->MoveToBack();
      Tween::ScaleTo(tail->object, {0, 1, 1}, kSlide)->With(Ease::kLinear);
      Tween::MoveTo(block, layout.CenterOf(*slide.onto), kSlide)->With(Ease::kLinear);
    }
    co_await Seconds(kSlide);
    for (const Slide& slide : wave) {
      blocks[{slide.from.row, slide.from.column}]->Destroy();
      if (slide.onto) continue;
      const int worth = int(size) + 1;
      ShowSplash(slide.from, color, worth);
      Praise(layout.CenterOf(slide.from), Join("+", group.size()), worth);
    }
  }
  merging->Destroy();
}

void Grid::ShowGlow(const arcade::Line& group, const Ref<Object>& merging) {
  constexpr float kFade = 0.4f;
  auto add = [&](const Ref<Object>& part, Vec2 place, float angle) {
    Ref<Object> light = part->CopyAt(place, merging);
    light->SetLocalAngle(angle);
    Tween::FadeTo(light->Get<SpriteView>(), 0, kFade);
  };
  for (Cell cell : group) {
    const Vec2 place = layout.CenterOf(cell);
    add(glow, place, 0);
    if (std::ranges::count(group, cell + Cell{0, 1})) add(glowJoin, place + Vec2{kCellPitch / 2, 0}, 90);
    if (std::ranges::count(group, cell + Cell{1, 0})) add(glowJoin, place - Vec2{0, kCellPitch / 2}, 0);
  }
}

void Grid::ShowSplash(Cell cell, Content color, int worth) {
  constexpr float kGrow = 0.12f, kFade = 0.3f;
  Ref<Object> spot = splash->CopyAt(layout.CenterOf(cell), Passing());
  Ref<SpriteView> stain = spot->GetBelow<SpriteView>();
  Ref<Particles> drops = spot->GetBelow<Particles>();
  stain->color = drops->color = ColorOf(color).color;
  stain->object->SetLocalScale(0.3f);
  Tween::ScaleTo(stain->object, SizeOf(worth), kGrow);
  Tween::FadeTo(stain, 0, kFade)->After(kGrow);
}

// --- A bomb aims ---

void Grid::ShowAimedAt(const std::vector<Cell>& cells) {
  if (cells == aimedAt_) return;
  for (Cell cell : std::exchange(aimedAt_, cells)) ShowCell(cell);
  Board rest = round.board;
  for (Cell cell : cells) {
    At(cell)->SetFilled({.face = kBlack, .picture = PictureOf("block", round.board.At(cell))});
    rest.Set(cell, kNothing);
  }
  interlocks->Show(rest);
}

void Grid::BlowAway(const std::vector<Cell>& cells) {
  for (Cell cell : cells) ShowSplash(cell, round.board.At(cell));
  round.board.Empty(cells);
  for (Cell cell : cells) ShowCell(cell);
  OnShown(round.board);
}

REGISTER(Grid, interlocks, mergingBlock, mergingGroup, glow, glowJoin, splash, mergeSounds);

}  // namespace merge
