#include "games/letter_wheel/crossword.h"

#include "games/letter_wheel/extra_words.h"
#include "games/letter_wheel/saved.h"
#include "games/letter_wheel/screens.h"
#include "games/letter_wheel/wheel.h"

namespace words {

// --- A cell ---

void Cell::Look(const Ref<Sprite>& sprite, Color color) {
  box->sprite = sprite;
  letterText->color = color;
  letterText->text = letter;
}

void Cell::ShowText(bool isFound) {
  IsShown = true;
  ring->SetActive(false);
  Look(isFound ? filled : hinted, isFound ? filledColor : hintedColor);
}

void Cell::ShowAnswer(float delay) {
  constexpr float kFlash = 0.08f, kPop = 0.12f, kPopSeconds = 0.2f;
  IsShown = true;
  ring->SetActive(false);
  After(delay, [this] {
    Look(flash, flashColor);
    Tween::PunchScale(object, {kPop, kPop, 0}, kPopSeconds, 1);
    After(kFlash, [this] { Look(filled, filledColor); });
  });
}

void Cell::ShowHint() {
  constexpr float kSeconds = 0.2f;
  ShowText(false);
  letterText->object->SetLocalScale(0);
  Tween::ScaleTo(letterText->object, 1, kSeconds)->With(Ease::kOutBack);
}

bool LineWord::IsAllShown() const {
  return std::all_of(cells.begin(), cells.end(), [](const Ref<Cell>& one) { return one->IsShown; });
}

// --- Laying them out ---

void WordRegion::Load(const GameLevel& gameLevel) {
  validWords_ = gameLevel.validWords;
  CrosswordGenerator generator;
  generator.SetWords(gameLevel.answers);
  Build(generator.Generate());
  Fit();
  Restore();
}

void WordRegion::Build(const std::vector<CrossedWord>& crossedWords) {
  const float pitch = cellSize * (1 + Const::CELL_GAP_COEF);
  for (const CrossedWord& word : crossedWords) {
    LineWord line;
    for (int i = 0; i < int(word.word.size()); ++i) {
      const Position place = word.CellOf(i);
      const std::string letter = Upper(word.word[size_t(i)]);
      line.answer += letter;
      Ref<Cell>& one = cells_[place];
      if (!one) {
        one = cell->Copy(lineWordsTr)->Get<Cell>();
        one->object->SetAnchoredPosition(Vec2{float(place.x), float(place.y)} * pitch);
        one->letter = letter;
        one->onCellClick.Add(this, &WordRegion::OnCellClick);
      }
      line.cells.push_back(one);
    }
    lines.push_back(std::move(line));
  }
}

void WordRegion::Fit() {
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (const auto& [place, one] : cells_) {
    const Vec2 at = one->object->AnchoredPosition();
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
  }
  const Vec2 middle = (low + high) / 2, size = high - low + Vec2{cellSize, cellSize};
  for (const auto& [place, one] : cells_)
    one->object->SetAnchoredPosition(one->object->AnchoredPosition() - middle);
  lineWordsTr->SetLocalScale(std::min({1.0f, room.x / size.x, room.y / size.y}));
}

// What was shown when the player left. It must fit the lines, or it is forgotten.
void WordRegion::Restore() {
  const std::vector<std::string> progress = Prefs::LevelProgress();
  bool fits = progress.size() == lines.size();
  for (size_t i = 0; fits && i < lines.size(); ++i) fits = progress[i].size() == lines[i].cells.size();
  if (!fits) return Prefs::ClearLevelProgress();
  for (size_t i = 0; i < lines.size(); ++i) {
    for (size_t k = 0; k < progress[i].size(); ++k)
      if (progress[i][k] == '1') lines[i].cells[k]->ShowText(false);
  }
  for (LineWord& line : lines) {
    line.isShown = line.IsAllShown();
    for (const Ref<Cell>& one : line.cells)
      if (line.isShown) one->ShowText(true);
  }
  CheckGameComplete();
}

// --- Words ---

void WordRegion::CheckAnswer(const std::string& word) {
  const Ref<TextPreview> preview = TextPreview::instance;
  const auto line =
      std::find_if(lines.begin(), lines.end(), [&](const LineWord& one) { return one.answer == word; });
  const bool isValid = std::ranges::find(validWords_, word, Upper) != validWords_.end();
  if (line != lines.end()) {
    const bool isNew = Solve(*line);
    preview->background->color = isNew ? preview->answerColor : preview->existColor;
    Sound::instance->Play(isNew ? Sound::Match : Sound::Again);
    if (isNew) CheckGameComplete();
  } else if (isValid) {
    preview->background->color = preview->validColor;
    ExtraWord::instance->ProcessWorld(word);
  } else if (!word.empty()) {
    preview->background->color = preview->wrongColor;
    Tween::Refuse(preview->background->object);
    if (Letters(word).size() > 1) Sound::instance->Play(Sound::Wrong);
  }
  preview->FadeOut();
}

bool WordRegion::Solve(LineWord& line) {
  constexpr float kApart = 0.04f;
  if (std::exchange(line.isShown, true)) return false;
  for (size_t i = 0; i < line.cells.size(); ++i) line.cells[i]->ShowAnswer(kApart * float(i));
  return true;
}

// After every change. A line whose letters have all come in by others is solved with them.
void WordRegion::CheckGameComplete() {
  constexpr size_t kLinesForPraise = 6;
  for (LineWord& line : lines)
    if (line.IsAllShown()) Solve(line);
  std::vector<std::string> progress;
  for (const LineWord& line : lines) {
    std::string& shown = progress.emplace_back();
    for (const Ref<Cell>& one : line.cells) shown += one->IsShown ? '1' : '0';
  }
  Prefs::SetLevelProgress(progress);
  if (!std::all_of(lines.begin(), lines.end(), [](const LineWord& line) { return line.isShown; })) return;
  Prefs::ClearLevelProgress();
  if (lines.size() >= kLinesForPraise && Compliment::instance) Compliment::instance->ShowRandom();
  Celebrate();
  MainController::Current()->OnComplete();
}

// A wave goes through the solved crossword, from left to right.
void WordRegion::Celebrate() {
  constexpr float kBegin = 0.35f, kApart = 0.05f, kHop = 20, kSeconds = 0.3f;
  for (const auto& [place, one] : cells_) {
    After(kBegin + kApart * float(place.x - cells_.begin()->first.x), [one = one] {
      Tween::PunchPosition(one->object, {0, kHop, 0}, kSeconds, 1, 0);
    });
  }
}

// --- Help for rubies ---

void WordRegion::HintClick() {
  Sound::instance->PlayButton();
  if (MainController::Current()->isGameComplete) return;
  const int cost = ConfigController::Config().hintCost;
  if (PayFor(
          cost, [this] { return ShowHint(); }, "You don't have enough rubies")) {
    Prefs::AddToNumHint(Prefs::CurrentLevel());
    CheckGameComplete();
  }
  MainController::Current()->UpdateCost();
}

bool WordRegion::ShowHint() {
  const bool fromRight = ConfigController::Config().isRightToLeftLanguage;
  for (LineWord& line : lines) {
    if (line.isShown) continue;
    std::vector<Ref<Cell>> cells = line.cells;
    if (fromRight) std::reverse(cells.begin(), cells.end());
    for (const Ref<Cell>& one : cells) {
      if (one->IsShown) continue;
      one->ShowHint();
      return true;
    }
  }
  return false;
}

void WordRegion::PickBoxClick() {
  constexpr float kSeconds = 2;
  Sound::instance->PlayButton();
  if (MainController::Current()->isGameComplete) return;
  if (!enablePickBox_) {
    if (!Prefs::PayBox(ConfigController::Config().pickBoxCost))
      return Toast::instance->ShowMessage("You don't have enough rubies", kSeconds);
    enablePickBox_ = true;
    ShowRings(true);
  }
  Toast::instance->ShowMessage("Tap on a box to open it", kSeconds);
  MainController::Current()->UpdateCost();
}

void WordRegion::OnCellClick(const Ref<Cell>& one) {
  if (!enablePickBox_ || one->IsShown) return;
  enablePickBox_ = false;
  Sound::instance->PlayButton();
  Prefs::SetPaidBox(0);
  ShowRings(false);
  one->ShowHint();
  CheckGameComplete();
}

void WordRegion::ShowRings(bool isShown) {
  for (const auto& [place, one] : cells_) one->ring->SetActive(isShown && !one->IsShown);
}

REGISTER(Cell, box, letterText, ring, empty, filled, hinted, flash, filledColor, hintedColor, flashColor,
         onCellClick);
REGISTER(WordRegion, cell, lineWordsTr, room, cellSize, HintClick, PickBoxClick);

}  // namespace words
