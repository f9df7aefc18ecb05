#include "games/letter_wheel/extra_words.h"

#include "games/letter_wheel/level.h"
#include "games/letter_wheel/saved.h"

namespace words {

namespace {

int Target() { return std::max(1, ConfigController::Config().extraWordTarget); }

}  // namespace

void ExtraWord::Load(int newLevel) {
  level_ = newLevel;
  extraWords = Prefs::GetExtraWords(level_);
  UpdateUI();
}

void ExtraWord::UpdateUI() {
  const int progress = Prefs::ExtraProgress(), last = int(jars.size()) - 1;
  jar->sprite = jars.at(size_t(std::min(last, progress * last / Target())));
  lightOpenEffect->SetActive(progress >= Target());
  count->text = Join(progress);
  count->object->Parent()->SetActive(progress > 0);
}

// The word counts at once; its letters only show where it went.
void ExtraWord::ProcessWorld(const std::string& word) {
  if (std::find(extraWords.begin(), extraWords.end(), word) != extraWords.end()) {
    Sound::instance->Play(Sound::Again);
    return ShowMessage();
  }
  extraWords.push_back(word);
  Prefs::SetExtraWords(level_, extraWords);
  Prefs::CountExtraWord();
  Fly(word);
}

// Between the crossword and the wheel, where it hides no letter.
void ExtraWord::ShowMessage() {
  constexpr float kFade = 0.2f, kSeen = 0.5f;
  if (std::exchange(isMessageShowing_, true)) return;
  Tween::FadeTo(existMessage, 1, kFade);
  Tween::FadeTo(existMessage, 0, kFade)->After(kFade + kSeen)->Then([this] { isMessageShowing_ = false; });
}

void ExtraWord::Fly(const std::string& word) {
  constexpr float kApart = 0.05f, kSeconds = 0.4f, kFrom = 0.8f, kTo = 0.4f, kSideways = 0.4f;
  const Vec3 start = beginPoint->Position(), end = jar->object->Position();
  const Word letters = Letters(word);
  for (size_t i = 0; i < letters.size(); ++i) {
    const float delay = kApart * float(letters.size() - 1 - i);  // the last letter leaves first
    Ref<Object> flying = letter->CopyAt(start, object->Parent());
    flying->Get<Text>()->text = letters[i];
    flying->SetLocalScale(kFrom);
    Tween::MoveAlong(flying, {start, CUtils::GetMiddlePoint(start, end, kSideways), end}, kSeconds)
        ->After(delay);
    Tween::ScaleTo(flying, kTo, kSeconds)->After(delay)->Then([flying] { flying->Destroy(); });
  }
  After(kApart * float(letters.size()) + kSeconds, [this] { Arrive(); });
}

void ExtraWord::Arrive() {
  constexpr float kSeconds = 0.4f, kSquash = 0.08f, kTurn = -60;
  UpdateUI();
  Sound::instance->Play(Sound::Extra);
  Tween::PunchScale(jar->object, {kSquash, -kSquash, 0}, kSeconds, 1);
  if (lightOpenEffect->IsActive()) return;
  lightEffect->SetActive(true);
  lightEffect->SetLocalAngle(0);
  Tween::TurnTo(lightEffect, kTurn, kSeconds)->Then([this] { lightEffect->SetActive(false); });
}

void ExtraWord::OnClick() {
  Sound::instance->PlayButton();
  DialogController::instance->ShowDialog(DialogType::ExtraWord, DialogShow::REPLACE_CURRENT);
}

// --- The claim ---

void ExtraWordDialog::Show() {
  Dialog::Show();
  Refresh();
  if (!claimButton->object->IsActiveSelf()) CloseGap(0);
}

void ExtraWordDialog::Refresh() {
  const int current = Prefs::ExtraProgress();
  progress->fill = std::clamp(float(current) / float(Target()), 0.0f, 1.0f);
  progressText->text = Join(current, "/", Target());
  claimText->text = Join("Collect ", Target() * ConfigController::Config().extraWordAward);
  claimButton->object->SetActive(current >= Target());
}

// Where the key to collect was.
void ExtraWordDialog::CloseGap(float seconds) {
  constexpr float kGap = 160;
  const Ref<Object> sheet = object->Child("Sheet");
  const Vec2 size = sheet->Size();
  Tween::Value(sheet, 0, kGap, seconds, [=](float less) { sheet->SetSize(size - Vec2{0, less}); });
}

void ExtraWordDialog::Claim() {
  constexpr float kGapSeconds = 0.2f;
  if (Prefs::ExtraProgress() < Target()) return;
  const int award = Target() * ConfigController::Config().extraWordAward;
  Prefs::SetExtraProgress(Prefs::ExtraProgress() - Target());
  Prefs::Owe(award);
  Refresh();
  ExtraWord::instance->UpdateUI();
  rubies->Fly(claimButton->object, award, [] { Prefs::PayOwed(1); });
  if (claimButton->object->IsActiveSelf()) return;
  After(rubies->apart * float(award) + rubies->seconds, [this] { CloseGap(kGapSeconds); });
}

REGISTER(ExtraWord, jar, jars, lightOpenEffect, lightEffect, existMessage, count, letter, beginPoint,
         OnClick);
REGISTER(ExtraWordDialog, progress, progressText, claimButton, claimText, rubies, Claim);

}  // namespace words
