#include "games/pipe_colours/editor.h"

#include "games/pipe_colours/pointer_event.h"
#include "games/pipe_colours/saved.h"
#include "kits/puzzle/levels/editor.h"

namespace harvask {

namespace {

constexpr const char* kKindNames[]{"Nothing", "Source",   "End",         "Straight pipe", "Corner",
                                   "Tee",     "Crossing", "Two corners", "Bridge"};
constexpr const char* kPackKey = "level_editor_pack";
constexpr const char* kNumberKey = "level_editor_level";

// Waits in the game that the editor has started for the key that leads back.
class WayBack : public framework::OneOfScene<WayBack> {
 public:
  void OnFrame() override {
    if (!Touches().WentDown(Key::kE)) return;
    CUtils::LoadScene("Editor");
    object->Destroy();
  }

 protected:
  void OnRegistered() override { object->KeepAcrossScenes(); }
};

}  // namespace

// --- Which level ---

void LevelEditor::OnStart() {
  BaseController::OnStart();
  for (int i = 0; i < int(kCellKinds.size()); ++i) {
    const Ref<Object> entry = kind->Copy(kinds);
    entry->SetName(Join("Kind ", i));
    entry->Get<Button>()->onClick.Add(this, [this, i] { Put(i); });
    entry->Get<PointerEvent>()->onEnter.Add(this,
                                            [this, i] { state->text = Join(kKindNames[i], ", key ", i); });
    entry->Get<PointerEvent>()->onExit.Add(this, &LevelEditor::ShowState);
    Sketch sample;
    sample.Resize(1, 1);
    sample.Put(0, i, PipeColor::A);
    entry->GetBelow<BoardView>()->Build(sample.Solution(), sample.level);
  }
  for (int i = 1; i <= int(PipeColor::ABC); ++i) {
    const Ref<Object> entry = color->Copy(colors);
    entry->SetName(Join("Color ", i));
    entry->GetBelow<Image>()->sprite = marks.at(size_t(i - 1));
    entry->Get<Button>()->onClick.Add(this, [this, i] { Paint(PipeColor(i)); });
  }
  pack->options.clear();
  for (const LevelGroup& group : LevelGroups()) pack->options.push_back(group.LevelGroupName);
  pack->Set(std::clamp(Saved::GetInt(kPackKey), 0, int(pack->options.size()) - 1));
  number->text = Join(Saved::GetInt(kNumberKey, 1));
  Open();
}

int LevelEditor::Number() const {
  return std::clamp(NumberIn(number), 1, LevelGroups()[size_t(pack->value)].TotalLevel);
}
std::string LevelEditor::Path() const {
  return Join(LevelGroups()[size_t(pack->value)].ResourcesFolderPath, Number());
}

void LevelEditor::Open() {
  const std::string text = LevelTexts::Read(Path());
  sketch_.Begin(text.empty() ? Level{} : ReadLevel(text));
  Saved::SetInt(kPackKey, pack->value);
  Saved::SetInt(kNumberKey, Number());
  number->text = Join(Number());
  chosen_ = 0;
  Show();
}

void LevelEditor::ReadFields() {
  constexpr int kMost = 12, kLeastSize = 40, kLargestSize = 400, kPraises = 3;
  sketch_.Remember();
  Level& level = sketch_.level;
  sketch_.Resize(std::clamp(NumberIn(rows, level.row), 1, kMost),
                 std::clamp(NumberIn(columns, level.column), 1, kMost));
  level.maxCellSize = float(std::clamp(NumberIn(cellSize, int(level.maxCellSize)), kLeastSize, kLargestSize));
  level.messagePopupIndex = std::max(-1, NumberIn(messageIndex, -1));
  level.complimentType = std::clamp(NumberIn(praise), 0, kPraises);
  Show();
}

void LevelEditor::Save() {
  const std::string fault = sketch_.Fault();
  if (!fault.empty()) return Toast::instance->ShowMessage(fault, 1.5f);
  LevelTexts::Write(contentFolder, Path(), WriteLevel(sketch_.level));
  Toast::instance->ShowMessage("Saved", 1.5f);
}

// The game finds the level as it is now; nothing is written yet.
void LevelEditor::PlayIt() {
  LevelTexts::Write("", Path(), WriteLevel(sketch_.level));
  GameManager::SetCurrentLevelGroupIndex(pack->value);
  GameManager::SetCurrentLevelNo(Number());
  Object::Create("Way back")->Add<WayBack>();
  CUtils::LoadScene(SceneNumber::kGame);
}

// --- The board ---

int LevelEditor::CellAt(const Touch& touch) const {
  const Level& level = sketch_.level;
  const Vec2 place = touch.LocalOn(*board->object) / BoardView::kCell;
  const int x = int(std::floor(place.x + float(level.column) / 2)),
            y = int(std::floor(float(level.row) / 2 - place.y));
  return std::clamp(y, 0, level.row - 1) * level.column + std::clamp(x, 0, level.column - 1);
}

void LevelEditor::OnPress(const Touch& touch) {
  const int index = CellAt(touch);
  turns_ = index == chosen_;
  draws_ = false;
  Choose(index);
}

// The finger may have passed several cells since the last frame.
void LevelEditor::OnDrag(const Touch& touch) {
  const int aim = CellAt(touch), columns = sketch_.level.column;
  while (chosen_ != aim) {
    if (!std::exchange(draws_, true)) sketch_.Remember();
    const int across = aim % columns - chosen_ % columns, down = aim / columns - chosen_ / columns;
    const int next = chosen_ + (across ? (across > 0 ? 1 : -1) : (down > 0 ? columns : -columns));
    sketch_.Draw(chosen_, next, brush_);
    Sound::instance->Play(Sound::Turn);
    Choose(next);
  }
}

void LevelEditor::OnTap(const Touch&) {
  if (turns_ && !draws_) TurnOn();
}

void LevelEditor::Choose(int index) {
  chosen_ = index;
  Show();
}

void LevelEditor::Put(int newKind) {
  sketch_.Remember();
  sketch_.Put(chosen_, newKind, brush_);
  Show();
}

// Sources pour yellow, pink or blue; ends may ask for any mix.
void LevelEditor::Paint(PipeColor newColor) {
  sketch_.Remember();
  const CellType type = kCellKinds[size_t(Chosen().CellIndex)].type;
  if (newColor <= PipeColor::C) brush_ = newColor;
  if (type == CellType::End || (type == CellType::Start && newColor <= PipeColor::C))
    Chosen().DefaultColor = newColor;
  Show();
}

void LevelEditor::Turn(int LevelCellData::*rotation, int quarters) {
  sketch_.Remember();
  Chosen().*rotation = quarters % 4;
  showsStart->SetSilently(rotation == &LevelCellData::CurrentRotationValue);
  Show();
}
void LevelEditor::TurnOn() {
  const auto rotation =
      showsStart->isOn ? &LevelCellData::CurrentRotationValue : &LevelCellData::RightRotationValue;
  Turn(rotation, Chosen().*rotation + 1);
}

void LevelEditor::KeepHintsOff(bool off) {
  sketch_.Remember();
  Chosen().Redundant = off && kCellKinds[size_t(Chosen().CellIndex)].type == CellType::Middle;
  Show();
}

void LevelEditor::Clear() {
  sketch_.Remember();
  for (int i = 0; i < int(sketch_.level.cellList.size()); ++i) sketch_.At(i) = {};
  Show();
}

void LevelEditor::Mix() {
  sketch_.Remember();
  sketch_.Mix([](int most) { return Dice().Below(most); });
  showsStart->SetSilently(true);
  Show();
}

void LevelEditor::TakeBack() {
  sketch_.TakeBack();
  Show();
}

void LevelEditor::Show() {
  const Level& level = sketch_.level;
  for (const auto& [field, value] : {std::pair(rows, level.row),
                                     {columns, level.column},
                                     {cellSize, int(level.maxCellSize)},
                                     {messageIndex, level.messagePopupIndex},
                                     {praise, level.complimentType}})
    field->text = Join(value);

  chosen_ = std::min(chosen_, level.row * level.column - 1);
  solved->value = float(Chosen().RightRotationValue);
  begins->value = float(Chosen().CurrentRotationValue);
  noHint->SetSilently(Chosen().Redundant);

  const Board shown = showsStart->isOn ? Board(level) : sketch_.Solution();
  board->Build(shown, level);
  while (blanks->ChildCount() > 0) blanks->Child(0)->DestroyNow();
  for (int i = 0; i < shown.Count(); ++i) {
    if (shown.At(i).Kind().type != CellType::Blank) continue;
    const Ref<Object> place = blank->Copy(blanks);
    place->SetName(Join(i / level.column, " ", i % level.column));
    place->SetAnchoredPosition(BoardView::PlaceOf(shown, i));
  }
  chosen->MoveToFront();
  chosen->SetAnchoredPosition(BoardView::PlaceOf(shown, chosen_));

  constexpr float kBrush = 1.16f;  // the colour of the next source is larger
  for (int i = 0; i < colors->ChildCount(); ++i)
    colors->Child(i)->SetLocalScale(PipeColor(i + 1) == brush_ ? kBrush : 1);
  ShowState();
}

void LevelEditor::ShowState() {
  const std::string fault = sketch_.Fault();
  state->text = fault.empty() ? "Ready to be saved." : fault;
}

// --- Keys ---

void LevelEditor::OnFrame() {
  for (const Ref<TextField>& field : {number, rows, columns, cellSize, messageIndex, praise}) {
    if (field->IsEditing()) return;
  }
  const Input& input = Touches();
  for (int i = 0; i < int(kCellKinds.size()); ++i) {
    if (input.WentDown(Key(int(Key::k0) + i))) Put(i);
  }
  const Level& level = sketch_.level;
  const int x = chosen_ % level.column, y = chosen_ / level.column;
  if (input.WentDown(Key::kLeft) && x > 0) Choose(chosen_ - 1);
  if (input.WentDown(Key::kRight) && x < level.column - 1) Choose(chosen_ + 1);
  if (input.WentDown(Key::kUp) && y > 0) Choose(chosen_ - level.column);
  if (input.WentDown(Key::kDown) && y < level.row - 1) Choose(chosen_ + level.column);
  if (input.WentDown(Key::kR)) TurnOn();
  if (input.WentDown(Key::kH)) KeepHintsOff(!Chosen().Redundant);
  if (input.WentDown(Key::kM)) Mix();
  if (input.WentDown(Key::kZ)) TakeBack();
  if (input.WentDown(Key::kP)) PlayIt();
}

REGISTER(PointerEvent, onEnter, onExit, onHover, onDown, onUp, onClick, onRightDown, onRightUp, onRightClick);
REGISTER(LevelEditor, pack, number, rows, columns, cellSize, messageIndex, praise, state, board, blanks,
         blank, chosen, kinds, kind, colors, color, marks, solved, begins, showsStart, noHint, contentFolder,
         Open, Save, PlayIt, Clear, Mix, TakeBack, ReadFields, ShowStart, TurnSolved, TurnStart,
         KeepHintsOff);

}  // namespace harvask
