#include "games/quiz_ladder/screens.h"

#include "framework/coroutines.h"
#include "games/quiz_ladder/sounds.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace triviamillion {

using arcade::ShowPage;

// --- Answers ---

void AnswerItem::OnCreate() {
  _onChooseAnswer->Add(this, [this] { button->interactable = false; });
  _onShowAnswer->Add(this, &AnswerItem::ShowAnswer);
}

void AnswerItem::Show(Parameter parameter) {
  _answerParameter = std::move(parameter);
  letterText->text = _answerParameter.letter + ":";
  answerText->text = _answerParameter.questionText;
}

void AnswerItem::OnClick() {
  constexpr float kDelayAnswered = 1.75f, kBeat = kDelayAnswered / 5, kFaint = 0.3f;
  (*_onChooseAnswer)();
  _isClicked = true;
  highlight->color = _chosing;
  highlight->object->SetActive(true);
  Tween::FadeTo(highlight, kFaint, kBeat)->With(Ease::kInOutSine)->Repeat(-1, true);
  After(kDelayAnswered, [this] {
    if (!GameplayController::instance->IsAsking()) return;
    (*OnAnswerItemClicked)(_answerParameter.isCorrect);
    (*_onShowAnswer)();
  });
}

void AnswerItem::ShowAnswer() {
  constexpr float kPop = 0.05f, kSeconds = 0.3f;
  if (!_answerParameter.isCorrect && !_isClicked) return;
  if (_answerParameter.isCorrect) Tween::PunchScale(body, {kPop, kPop, 0}, kSeconds, 1);
  else Tween::Refuse(body);
  Tween::StopAll(highlight);
  highlight->color = _answerParameter.isCorrect ? _correct : _wrong;
  highlight->object->SetActive(true);
  letterText->color = answerText->color = kWhite;
  mark->sprite = _answerParameter.isCorrect ? right : wrong;
  mark->object->SetActive(true);
}

void AnswerItem::MoveOff(bool toTheRight) {
  constexpr float kSeconds = 0.35f, kDistance = 1100;
  isOnBoard_ = false;
  button->interactable = false;
  Tween::MoveAnchoredTo(body, {toTheRight ? kDistance : -kDistance, 0}, kSeconds)->With(Ease::kInCubic);
  Tween::FadeTo(body->Get<Group>(), 0, kSeconds);
}

// --- Panels ---

void PanelFader::Open() {
  constexpr float kSeconds = 0.15f;
  if (fading_) fading_->Stop();
  SwitchOff();
  Get<Group>()->alpha = 0;
  object->SetActive(true);
  Tween::FadeTo(Get<Group>(), 1, kSeconds);
}

void PanelFader::Fade() {
  if (object->IsActive() && !(fading_ && fading_->IsRunning())) fading_ = Run(FadeOut());
}

Routine PanelFader::FadeOut() {
  Ref<Group> group = Get<Group>();
  Tween::StopAll(group);
  for (float t = 0; t < time; t += Time().step) {
    group->alpha = 1 - t / time;
    co_await NextFrame();
  }
  group->alpha = 0;
  co_await NextFrame();
  group->alpha = 1;
  SwitchOff();
}

void PanelFader::SwitchOff() {
  isDisabledByFader = true;
  object->SetActive(false);
  isDisabledByFader = false;
}

void PanelFader::OnDisable() {
  if (!isHandleOnDisable || isDisabledByFader) return;
  Coroutines::ActionDelayed([self = Ref(this)] {
    if (!self || self->object->IsActiveSelf()) return;
    self->object->SetActive(true);
    self->Fade();
  });
}

void LevelItem::Show(int rung, int money, bool isCurrent) {
  const bool isSafe = rung % 5 == 0;
  number->text = Join(rung);
  amount->text = Money(money);
  current->SetActive(isCurrent);
  safe->SetActive(isSafe && !isCurrent);
  plain->SetActive(!isSafe && !isCurrent);
  number->color = amount->color = isCurrent ? kBlack : isSafe ? highlight : kWhite;
}

void LadderPanel::OnEnable() {
  constexpr float kUntilStep = 0.6f;  // what was won is seen first
  Ref<GameplayController> game = GameplayController::instance;
  while (rows->ChildCount() < int(game->_levelParameter.levelsCosts.size())) row->Copy(rows);
  const int current = game->level().currentQuestionId + 1;
  ShowAt(current);
  if (game->isWaitNextLevel) After(kUntilStep, [this, current] { ShowAt(current + 1); });
}

void LadderPanel::ShowAt(int current) {
  constexpr float kPop = 0.06f, kSeconds = 0.25f;
  const std::vector<int>& costs = GameplayController::instance->_levelParameter.levelsCosts;
  for (int rung = 1; rung <= int(costs.size()); ++rung) {
    Ref<Object> shown = rows->Child(int(costs.size()) - rung);  // the highest one stands on top
    shown->Get<LevelItem>()->Show(rung, costs[size_t(rung - 1)], rung == current);
    if (rung == current) Tween::PunchScale(shown, {kPop, kPop, 0}, kSeconds, 1);
  }
}

// --- The screens ---

void UiController::OnStart() {
  Ref<GameplayController> game = GameplayController::instance;
  game->onStateChanged.Add(this, &UiController::ReloadUI);
  game->onLadder.Add(this, [this] {
    leavePanel->Close();
    ladderPanel->Open();
  });
  Level::onQuestionChanged->Add(this, [this](const QuestionItem&) {
    ladderPanel->Fade();
    ShowQuestion();
  });
  AnswerItem::_onChooseAnswer->Add(this, [this] { isAnswerChosen_ = true; });
  AnswerItem::OnAnswerItemClicked->Add(this, [this](bool isCorrect) {
    leavePanel->Close();
    ladderPanel->Fade();
    GameplayController::instance->Answer(isCorrect);
  });
  ReloadUI(State::MENU);
}

void UiController::ReloadUI(State state) {
  using enum State;
  ShowPage(menuPanel, state == MENU);
  ShowPage(gameplayPanel, state != MENU);
  leavePanel->Close();
  endPanel->Close();
  money->SetActive(false);
  ladderPanel->Fade();
  if (state == GAME) ShowQuestion();
  else if (state == MENU) kivora::ads::ShowBanner();
  else ShowEnd(state);
}

void UiController::ShowQuestion() {
  Ref<GameplayController> game = GameplayController::instance;
  Level& level = game->level();
  for (const Ref<AnswerItem>& item : items_) item->object->DestroyNow();
  items_.clear();
  isAnswerChosen_ = false;

  const std::vector<std::string> answers = level.Shown().Answers();
  std::vector<size_t> order{0, 1, 2, 3};
  Extensions::Shuffle(order);
  for (size_t place = 0; place < order.size(); ++place) {
    items_.push_back(answerItem->Copy(answersParent)->Get<AnswerItem>());
    items_.back()->Show({order[place] == 0, answers[order[place]], std::string(1, char('A' + place))});
  }
  question->text = level.Shown().Question;
  number->text = Join(level.currentQuestionId + 1, "/", level.questions.size());
  amount->text = Money(game->_levelParameter.levelsCosts[size_t(level.currentQuestionId)]);
}

std::vector<Ref<AnswerItem>> UiController::GetAnswerItems() const { return items_; }
bool UiController::CanBeHelped() const {
  return GameplayController::instance->IsAsking() && !isAnswerChosen_;
}

void UiController::ShowLeavePanel() {
  Ref<GameplayController> game = GameplayController::instance;
  if (!CanBeHelped()) return;  // a chosen answer counts
  const int won = game->earnedMoneyOnLevel;
  leaveHeader->text =
      won > 0 ? Localized("leavegame_header_take", Money(won)) : Localized("leavegame_header_zero");
  leaveButton->text = Localized(won > 0 ? "button_take" : "button_yes");
  leavePanel->Open();
}

void UiController::Leave() {
  Ref<GameplayController> game = GameplayController::instance;
  if (game->earnedMoneyOnLevel > 0) game->TakeMoney();
  else game->MainMenu();
}

void UiController::ShowEnd(State state) {
  Ref<GameplayController> game = GameplayController::instance;
  if (game->earnedMoneyOnLevel < 1) {
    After(0, [] { GameplayController::instance->MainMenu(); });
    return;
  }
  const bool isWon = state == State::GAME_WIN;
  const int shown = isWon ? game->earnedMoneyOnLevel : game->safeMoneyReward;
  endHeader->text = Localized(isWon ? "endgame_header_win" : "endgame_header_lose", Money(shown));
  star->SetActive(shown > 0);
  endPanel->Open();
  if (shown < 1) return particles->Stop();
  kivora::NetworkStatsSender::instance->SubmitAmount(shown, true);
  particles->rateFactor = float(game->level().currentQuestionId) * 0.333f;
  particles->Play();
  money->SetActive(isWon);
}

void UiController::ShowToast(const std::string& text) {
  constexpr float kSeconds = 2;
  if (toastTime_) toastTime_->Stop();
  toastText->text = text;
  toast->SetActive(true);
  toastTime_ = After(kSeconds, [this] { toast->SetActive(false); });
}

// --- The menu ---

void StatisticsPanel::OnEnable() {
  using Stats = PlayerStats;
  char percent[16];
  std::snprintf(percent, sizeof percent, "%.2f%%", double(Stats::CorrectShare() * 100));
  answers->text = Join(Stats::Count("answersTotal"));
  correct->text = Join(Stats::Count("answersCorrect"));
  wrong->text = Join(Stats::WrongAnswers());
  share->text = percent;
  games->text = Join(Stats::Count("gamesTotal"));
  won->text = Join(Stats::Count("gamesWin"));
  credits->text = Money(Stats::Count("earnedCredits"));
}

void AudioToggle::OnStart() {
  OnEnable();
  Get<Toggle>()->onChanged.Add(this, [this](bool isOn) {
    if (kind == Kind::SOUNDS) return AudioController::instance->SetSoundAllowed(isOn);
    AudioController::instance->SetMusicAllowed(isOn);
    if (isOn) LadderMusic::instance->Play();
  });
}

void AudioToggle::OnEnable() {
  Ref<AudioController> audio = AudioController::instance;
  Get<Toggle>()->SetSilently(kind == Kind::MUSIC ? audio->isMusicAllowed() : audio->isSoundAllowed());
}

// --- Falling money ---

void MoneyObject::OnEnable() {
  Random& dice = Dice();
  object->SetLocalPosition(home_);
  object->SetLocalAngles({dice.Float(-360, 360), dice.Float(-360, 360), dice.Float(-360, 360)});
  Ref<Body> body = Get<Body>();
  body->SetVelocity({0, dice.Float(ymin, ymax)});
  body->SetAngularVelocity(dice.Float(-360, 360));
}

void MoneyObject::OnFrame() {
  constexpr float kFall = 5, kLowest = -10;  // units per second, per second
  Ref<Body> body = Get<Body>();
  body->SetVelocity(body->Velocity() - Vec2{0, kFall * Time().step});
  if (object->Position().y < kLowest) object->SetActive(false);
}

REGISTER(AnswerItem, body, highlight, mark, letterText, answerText, button, right, wrong, _wrong, _correct,
         _chosing, OnClick);
REGISTER(PanelFader, time, isHandleOnDisable, Open, Fade);
REGISTER(LevelItem, number, amount, current, plain, safe, highlight);
REGISTER(LadderPanel, rows, row);
REGISTER(UiController, answersParent, answerItem, menuPanel, gameplayPanel, leavePanel, endPanel, toast,
         money, ladderPanel, question, number, amount, leaveHeader, leaveButton, endHeader, toastText, leave,
         star, particles, ShowLeavePanel, Leave);
REGISTER(StatisticsPanel, answers, correct, wrong, share, games, won, credits);
REGISTER_ENUM(AudioToggle::Kind, SOUNDS, MUSIC);
REGISTER(AudioToggle, kind);
REGISTER(MoneyObject, ymin, ymax);

}  // namespace triviamillion
