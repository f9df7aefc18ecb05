#include "games/pipe_colours/board_view.h"

#include <climits>

namespace harvask {

namespace {

constexpr const char* kColorNames[]{"none", "a", "b", "c", "ab", "ac", "bc", "abc"};

// The second of two corners is the first one, turned by half.
bool IsTurnedOver(const CellKind& kind, size_t pipe) {
  return pipe == 1 && kind.pictures[0] == kind.pictures[1];
}

}  // namespace

// --- A cell ---

void CellView::SetUp(int newIndex, const Board::Cell& cell) {
  index_ = newIndex;
  quarters_ = cell.rotation;
  if (cell.isHint) ShowHinted();
  for (size_t i = 0; i < cell.Kind().pipes.size(); ++i) {
    pipes_.push_back(Object::Create(Join("Pipe ", i), pipeParent));
    pipes_.back()->SetLocalAngle(IsTurnedOver(cell.Kind(), i) ? 180 : 0);
  }
  pipeParent->SetLocalAngle(-90.0f * float(quarters_));
}

void CellView::ApplyRotationOnImage(int rotation, float seconds) {
  constexpr float kSinks = 6;
  const int step = (rotation - quarters_ % 4 + 6) % 4 - 2;  // -2..1: back by one, or on
  quarters_ += step == -2 ? 2 : step;
  Tween::StopAll(pipeParent);
  Tween::TurnTo(pipeParent, -90.0f * float(quarters_), seconds)->With(Ease::kOutQuad);
  StandStill();
  face->SetAnchoredPosition({0, -kSinks});
  Tween::MoveAnchoredTo(face, {0, 0}, seconds * 1.5f);
}

void CellView::Show(size_t index, const PipeLook& look, float delay) {
  constexpr float kSeconds = 0.1f;
  const Ref<Object> place = pipes_[index], layer = pipe->Copy(place);
  layer->Get<Image>()->sprite = look.picture;
  for (const PipeLook::RunIn& runIn : look.runIns) {
    const Ref<Image> image = pipe->Copy(layer)->Get<Image>();
    image->sprite = runIn.picture;
    image->flipX = runIn.isMirrored;
    image->object->SetLocalAngle(runIn.angle);
  }
  const auto coverOthers = [place, layer] {
    while (place->Child(0) != layer) place->Child(0)->DestroyNow();
  };
  if (delay < 0) return coverOthers();
  const Ref<Group> group = layer->Get<Group>();
  group->alpha = 0;
  Tween::FadeTo(group, 1, kSeconds)->After(delay)->Then(coverOthers);
}

void CellView::Pop() {
  constexpr float kStrength = 0.12f, kSeconds = 0.24f;
  Tween::PunchScale(face, {kStrength, kStrength, 0}, kSeconds, 1);
}

void CellView::Shake() {
  StandStill();
  Tween::Refuse(face);
}

// Whatever it was in the midst of: the next motion begins and ends at its place and in its size.
void CellView::StandStill() {
  Tween::StopAll(face);
  face->SetAnchoredPosition({});
  face->SetLocalScale(1);
}

void CellView::Fall() {
  constexpr float kFar = 1800, kSeconds = 1.1f;
  object->MoveToFront();
  const Vec2 place = object->AnchoredPosition();
  Tween::MoveAnchoredTo(object, place + Vec2{Dice().Float(-260, 260), -kFar}, kSeconds)->With(Ease::kInQuad);
  Tween::TurnTo(object, Dice().Float(-120, 120), kSeconds);
}

// --- The board ---

Vec2 BoardView::PlaceOf(const Board& board, int index) {
  const int x = index % board.Columns(), y = index / board.Columns();
  return Vec2{float(x) - float(board.Columns() - 1) / 2, float(board.Rows() - 1) / 2 - float(y)} * kCell;
}

void BoardView::Build(const Board& board, const Level& level) {
  if (pictures_.empty()) {
    for (const Ref<Sprite>& sprite : framework::LoadedResources()->LoadAll<Sprite>("pictures/pipes"))
      pictures_[sprite->ShortName()] = sprite;
  }
  for (const Ref<CellView>& view : views_) {
    if (view) view->object->DestroyNow();
  }
  views_.assign(size_t(board.Count()), nullptr);
  shown_.assign(size_t(board.Count()), {});
  const int columns = board.Columns(), rows = board.Rows();
  const float size = std::min({room.x / float(columns), room.y / float(rows), level.maxCellSize});
  object->SetLocalScale(size / kCell);
  object->SetAnchoredPosition(home_ + level.levelContainerDelta * size);
  for (int i = 0; i < board.Count(); ++i) {
    const Board::Cell& one = board.At(i);
    if (one.Kind().type == CellType::Blank) continue;
    Ref<CellView> view = cell->Copy(object)->Get<CellView>();
    view->object->SetName(Join(i / columns, " ", i % columns));
    view->object->SetAnchoredPosition(PlaceOf(board, i) * (1 + space / size));
    view->SetUp(i, one);
    view->onTap.Add(this, [this](int index) { onTap(index); });
    views_[size_t(i)] = view;
    shown_[size_t(i)].resize(one.fill.size());
  }
  ShowColors(board, false);
}

Ref<Sprite> BoardView::Picture(std::string_view name, PipeColor color) const {
  const auto found = pictures_.find(Join(name, "-", kColorNames[size_t(color)]));
  return found == pictures_.end() ? nullptr : found->second;
}

PipeLook BoardView::LookOf(const Board& board, int index, size_t pipe) const {
  const Board::Cell& one = board.At(index);
  const std::string_view name = one.Kind().pictures[pipe];
  const PipeColor color = board.ColorOf(index, pipe);
  const bool isFull = one.Kind().type == CellType::End && board.HasItsColor(index);
  PipeLook look{Picture(isFull ? "end-full" : name, color), {}};
  if (one.Kind().type != CellType::Middle || color < PipeColor::AB) return look;
  for (Side side : kSides) {
    const PipeColor source = board.SourceAt(index, pipe, side);
    if (source == PipeColor::None || source >= PipeColor::AB) continue;
    // The pictures run in from the left; into a corner's other end, mirrored.
    const bool isCorner = name.ends_with("corner");
    const int turned = one.rotation + (IsTurnedOver(one.Kind(), pipe) ? 2 : 0);
    int quarters = 0;
    while (Turned(Bit(Side::L), turned + quarters) != Bit(side)) ++quarters;
    look.runIns.push_back({Picture(isCorner ? Join("run-in-", name) : "run-in-straight", source),
                           isCorner && quarters ? -90.0f : -90.0f * float(quarters), isCorner && quarters});
  }
  return look;
}

// Colour pours in pipe by pipe, from where it was let in; what it has left is empty at once.
float BoardView::ShowColors(const Board& board, bool pours) {
  constexpr float kTurn = 0.08f, kApart = 0.04f;
  struct Change {
    int cell;
    size_t pipe;
    Colors arrived;
  };
  std::vector<Change> changes;
  Board::Ways joint;  // how far each colour had come before it went on
  joint.fill(INT_MAX);
  for (int i = 0; i < board.Count(); ++i) {
    const Board::Cell& one = board.At(i);
    for (size_t pipe = 0; pipe < one.fill.size(); ++pipe) {
      Shown& shown = shown_[size_t(i)][pipe];
      const Colors arrived = one.fill[pipe] & ~std::exchange(shown.fill, one.fill[pipe]);
      for (size_t color = 0; color < joint.size(); ++color) {
        if (arrived >> color & 1) joint[color] = std::min(joint[color], one.ways[pipe][color]);
      }
      PipeLook look = LookOf(board, i, pipe);
      if (look == shown.look) continue;
      shown.look = std::move(look);
      changes.push_back({i, pipe, arrived});
    }
  }

  float last = 0;
  int fresh = 0;
  for (const auto& [index, pipe, arrived] : changes) {
    const Board::Cell& one = board.At(index);
    const Ref<CellView>& view = views_[size_t(index)];
    int way = 0;
    for (size_t color = 0; color < joint.size(); ++color) {
      if (arrived >> color & 1) way = std::max(way, one.ways[pipe][color] - joint[color]);
    }
    const bool comesIn = pours && arrived;
    const float delay = comesIn ? kTurn + kApart * float(way) : -1;
    view->Show(pipe, shown_[size_t(index)][pipe].look, delay);
    last = std::max(last, delay);
    fresh += comesIn;
    if (!pours || one.Kind().type != CellType::End || !board.HasItsColor(index)) continue;
    After(std::max(0.0f, delay), [view] {
      view->Pop();
      Sound::instance->Play(Sound::Full);
    });
  }
  PlayNotes(fresh);
  return last;
}

// One for each pipe that fills, one step higher each time.
void BoardView::PlayNotes(int count) {
  constexpr int kNotes = 6;
  constexpr float kFirst = 0.08f, kApart = 0.07f;
  for (int i = 0; i < std::min(count, kNotes); ++i)
    After(kFirst + kApart * float(i), [i] { Sound::instance->Play(Sound::FirstFill + i); });
}

REGISTER(CellView, face, pipeParent, background, hinted, pipe, onTap);
REGISTER(BoardView, cell, room, space, onTap);

}  // namespace harvask
