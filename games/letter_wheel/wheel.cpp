#include "games/letter_wheel/wheel.h"

#include "games/letter_wheel/crossword.h"
#include "games/letter_wheel/saved.h"

namespace words {

void WheelLetter::SetChosen(bool isChosen) {
  constexpr float kSeconds = 0.08f, kChosen = 1.05f, kDiscFrom = 0.7f;
  disc->SetActive(isChosen);
  text->color = isChosen ? chosenColor : color;
  Tween::StopAll(text->object);
  Tween::ScaleTo(text->object, isChosen ? kChosen : 1, kSeconds)->With(Ease::kOutBack);
  if (!isChosen) return;
  disc->SetLocalScale(kDiscFrom);
  Tween::ScaleTo(disc, 1, kSeconds)->With(Ease::kOutBack);
}

// --- The wheel ---

void Pan::Load(const GameLevel& gameLevel, int newLevel) {
  word_ = Letters(Upper(gameLevel.word));
  level_ = newLevel;
  const int count = int(word_.size());
  const PanSetting setting =
      panSettings.empty() ? PanSetting{} : panSettings[std::min(size_t(count), panSettings.size()) - 1];
  imageTr->SetLocalScale(setting.scale);
  for (int slot = 0; slot < count; ++slot)
    letterPositions.push_back(Vec2{0, setting.letterRadius}.Rotated(360.0f * float(slot) / float(count)));

  indexes = Prefs::GetPanWordIndexes(level_, count);
  if (indexes.empty()) {
    for (int i = 0; i < count; ++i) indexes.push_back(i);
    PluginExtension::Shuffle(indexes, level_);
    Prefs::SetPanWordIndexes(level_, indexes);
  }
  for (int i = 0; i < count; ++i) {
    Ref<WheelLetter> one = letter->Copy(centerPoint)->Get<WheelLetter>();
    one->object->SetLocalScale(setting.letterScale);
    one->text->text = word_[size_t(i)];
    letterTexts.push_back(one);
    Tilt(one);
  }
  for (int slot = 0; slot < count; ++slot)
    LetterIn(slot)->object->SetAnchoredPosition(letterPositions[size_t(slot)]);
}

void Pan::Tilt(const Ref<WheelLetter>& one) const {
  one->text->object->SetLocalAngle(float(Dice().Int(-7, 7)));
}

void Pan::Shuffle() {
  constexpr float kSeconds = 0.15f;
  Sound::instance->PlayButton();
  if (indexes.size() < 2) return;
  const std::vector<int> before = indexes;
  while (indexes == before) PluginExtension::Shuffle(indexes);
  Prefs::SetPanWordIndexes(level_, indexes);
  for (int slot = 0; slot < int(indexes.size()); ++slot) {
    Tween::MoveAnchoredTo(LetterIn(slot)->object, letterPositions[size_t(slot)], kSeconds);
    Tilt(LetterIn(slot));
  }
}

std::string Pan::Spell(const std::vector<int>& slots) const {
  std::string spelled;
  for (int slot : slots) {
    const std::string& letter = word_[size_t(indexes[size_t(slot)])];
    spelled = ConfigController::Config().isRightToLeftLanguage ? letter + spelled : spelled + letter;
  }
  return spelled;
}

// --- The word above it ---

void TextPreview::SetText(const std::string& word) {
  constexpr float kMargin = 88;
  text->text = word;
  content->SetActive(!word.empty());
  const Ref<Object>& box = background->object;
  box->SetSize({text->PreferredSize().x + kMargin, box->Size().y});
}

void TextPreview::FadeIn() {
  const Ref<Group> group = content->Get<Group>();
  Tween::StopAll(content);
  group->alpha = 1;
  background->color = defaultColor;
}

void TextPreview::FadeOut() {
  constexpr float kSeconds = 0.4f;
  Tween::FadeTo(content->Get<Group>(), 0, kSeconds)->With(Ease::kInQuad);
}

// --- The finger ---

void LineDrawer::OnPress(const Touch& touch) {
  if (DialogController::instance->IsDialogShowing()) return;
  Cancel();  // what a lesson has spelled
  isDragging_ = true;
  TextPreview::instance->FadeIn();
  Follow(touch.LocalOn(*line->object));
}

void LineDrawer::OnFrame() {
  if (isDragging_) MoveTo(Touches().Pointer().LocalOn(*line->object));
}

void LineDrawer::OnRelease(const Touch& touch) {
  if (!isDragging_) return;
  const Vec2 place = touch.LocalOn(*line->object);
  MoveTo(place);
  Follow(place, true);
  const std::string word = TextPreview::instance->GetText();
  if (touch.isCancelled) return Cancel();
  Clear();
  WordRegion::instance->CheckAnswer(word);
}

void LineDrawer::Cancel() {
  Clear();
  TextPreview::instance->SetText("");
}

void LineDrawer::Clear() {
  isDragging_ = false;
  for (int slot : currentIndexes) Pan::instance->LetterIn(slot)->SetChosen(false);
  currentIndexes.clear();
  line->points.clear();
  finger->SetActive(false);
}

// A quick finger is past a letter from one frame to the next.
void LineDrawer::MoveTo(Vec2 place) {
  constexpr float kStep = 24;
  const Vec2 from = finger->AnchoredPosition();
  const int steps = 1 + int(Distance(from, place) / kStep);
  for (int i = 1; i <= steps; ++i) Follow(Mix(from, place, float(i) / float(steps)));
}

void LineDrawer::Follow(Vec2 place, bool letsGo) {
  PullTail(place);
  const std::vector<Vec2>& slots = Pan::instance->letterPositions;
  const auto nearest = std::min_element(
      slots.begin(), slots.end(), [&](Vec2 a, Vec2 b) { return Distance(a, place) < Distance(b, place); });
  const float distance = nearest == slots.end() ? TURN_RADIUS : Distance(*nearest, place);
  const bool isThere = distance < RADIUS || (distance < TURN_RADIUS && (letsGo || Turns(place)));
  const int slot = int(nearest - slots.begin());
  if (isThere) {
    const size_t chosen = currentIndexes.size();
    if (chosen >= 2 && currentIndexes[chosen - 2] == slot) DropLast();
    else if (std::find(currentIndexes.begin(), currentIndexes.end(), slot) == currentIndexes.end())
      Choose(slot);
  }
  line->points.clear();
  for (int one : currentIndexes) line->points.push_back(slots[size_t(one)]);
  const bool restsOnLast = isThere && currentIndexes.size() > 1 && currentIndexes.back() == slot;
  if (!currentIndexes.empty() && !restsOnLast) line->points.push_back(place);
  finger->SetActive(!currentIndexes.empty());
  finger->SetAnchoredPosition(place);
}

// So long that neither a trembling hand nor whole pixels count as a turn.
void LineDrawer::PullTail(Vec2 place) {
  constexpr float kLength = 24;
  if (Distance(place, tail_) <= kLength) return;
  tail_ = place + (tail_ - place).Normalized() * kLength;
  pulledAt_ = Time().now;
}

// Whether the finger begins here, has left the way that leads here from the last letter, or rests.
bool LineDrawer::Turns(Vec2 place) const {
  constexpr float kLeast = 30;  // degrees: hands bend their ways by less, and at a letter they turn by more
  constexpr double kRest = 0.3;
  if (currentIndexes.empty() || Time().now - pulledAt_ > kRest) return true;
  const Vec2 way = place - Pan::instance->letterPositions[size_t(currentIndexes.back())];
  return std::abs(AngleBetween(way.AngleDegrees(), (place - tail_).AngleDegrees())) > kLeast;
}

void LineDrawer::Choose(int slot) {
  currentIndexes.push_back(slot);
  Pan::instance->LetterIn(slot)->SetChosen(true);
  TextPreview::instance->SetText(Pan::instance->Spell(currentIndexes));
  if (isDragging_) Sound::instance->Play(Sound::FirstLetter + int(currentIndexes.size()) - 1);
}

void LineDrawer::DropLast() {
  Pan::instance->LetterIn(currentIndexes.back())->SetChosen(false);
  currentIndexes.pop_back();
  TextPreview::instance->SetText(Pan::instance->Spell(currentIndexes));
  Sound::instance->Play(Sound::FirstLetter + int(currentIndexes.size()) - 1);
}

REGISTER_RECORD(PanSetting, scale, letterRadius, letterScale);
REGISTER(WheelLetter, disc, text, color, chosenColor);
REGISTER(Pan, letter, imageTr, centerPoint, panSettings, Shuffle);
REGISTER(TextPreview, content, background, text, defaultColor, answerColor, validColor, wrongColor,
         existColor);
REGISTER(LineDrawer, line, finger, RADIUS, TURN_RADIUS);

}  // namespace words
