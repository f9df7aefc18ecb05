#include "games/basketball/screens.h"

#include "engine/core/numbers.h"
#include "games/basketball/run.h"
#include "games/basketball/sounds.h"
#include "hub_services/ads/ads.h"
#include "kits/arcade/best_score.h"
#include "kits/arcade/screens.h"

namespace Dunk {

namespace ads = kivora::ads;
using enum GameStates;

namespace {
Ref<GameplayController> Game() { return GameplayController::instance; }
}  // namespace

// --- Windows ---

void UIController::OnStart() {
  Game()->onStateChanged.Add(this, &UIController::Follow);
  Game()->onPointsAdded.Add(this, [this](int) { ShowPoints(); });
  for (const Ref<Toggle>& toggle : _vibration) toggle->onChanged.Add(this, &UIController::OnVibrationChanged);
  for (const Ref<Toggle>& toggle : _sound) toggle->onChanged.Add(this, &UIController::OnSoundChanged);
}

void UIController::Follow(GameStates state) {
  isWaitRetry_ = false;
  ShowToggles();
  if (state != LOSE) ShowPanels(state);
  if (state == PLAY) ShowPoints();
  if (state == MENU) ShowMenu();
  if (state != LOSE) return;
  _endScore->text = Join("SCORE \n", Game()->currentScore());
  _newBest->SetActive(Game()->IsNewBest());
  After(_timeDelayFail, [this] {
    if (Game()->state() != LOSE) return;
    ShowPanels(LOSE);
  });
  Run(WaitForRetry());
}

void UIController::ShowPanels(GameStates state) {
  arcade::ShowPage(_mainMenu, state == MENU);
  _pause->Show(state == PAUSE);
  _lose->Show(state == LOSE);
  arcade::ShowPage(_game, state == PLAY);
}

void UIController::ShowPoints() {
  const float combo = Game()->comboCurrent();
  _points->text = Join(Game()->currentScore());
  _combo->text = combo > 1 ? Join("Perfect x", NumberText(combo)) : "";
  _pointsPulse->Pulse();
}

void UIController::ShowMenu() {
  _best->text = Join("HIGHSCORE\n", arcade::BestText(DataManager::instance->GetInt("highScore")));
}

void UIController::SpawnTextMoving(Vec2 screen, const std::string& text) {
  _movingText->object->CopyAt(Vec3(screen), _movingTexts)->Get<MovingText>()->Show(text);
}

void MovingText::Show(const std::string& text) {
  _text->text = text;
  _animator->SetTrigger("Spawn");
  After(_time, [this] { object->Destroy(); });
}
void MovingText::OnFrame() { object->Move({0, _speed * Time().step}); }

// --- Buttons ---

void UIController::OnPlayButtonClick() { Game()->ChangeState(PLAY); }
void UIController::OnMenuButtonClick() { Game()->ChangeState(MENU); }
void UIController::OnPauseButtonClick() { Game()->ChangeState(Game()->state() == PAUSE ? PLAY : PAUSE); }

void UIController::OnContinueButtonClick() {
  if (!isWaitRetry_) return;
  isWaitRetry_ = false;
  ads::ShowRewardedVideo([game = Game()](bool watched) {
    if (game && game->state() == LOSE) game->ChangeState(watched ? PLAY : MENU);
  });
}

Routine UIController::WaitForRetry() {
  isWaitRetry_ = true;
  for (float left = _timeRetry; left > 0; left -= App::Current().IsAway() ? 0 : Time().step) {
    _retryFill->fill = left / _timeRetry;
    _continue->SetActive(ads::RewardedVideoLoaded());
    _noVideo->SetActive(!_continue->IsActiveSelf());
    co_await NextFrame();
    if (!isWaitRetry_) co_return;
  }
  Game()->ChangeState(MENU);
}

void UIController::OnVibrationChanged(bool isOn) {
  DataManager::instance->SetBool("isVibration", isOn);
  ShowToggles();
}
void UIController::OnSoundChanged(bool isOn) {
  AudioController::instance->SetSoundOn(isOn);
  ShowToggles();
}

void UIController::ShowToggles() {
  const bool isVibration = DataManager::instance->GetBool("isVibration", true);
  for (const Ref<Toggle>& toggle : _vibration) toggle->SetSilently(isVibration);
  for (const Ref<Toggle>& toggle : _sound) toggle->SetSilently(AudioController::IsSoundOn());
}

// --- Time ---

void TimerBar::OnEnable() { ShowFocus(Game()->timer()); }

void TimerBar::OnLateFrame() {
  if (Game()->state() != PLAY && Game()->state() != LOSE) return;
  const float timer = Game()->timer();
  const float part = timer < 0 ? 1 : timer / Game()->timerMax();
  _text->text = timer < 0 ? "" : FormatNumber(timer, "0.00");
  _slider->SetValue(part);
  _slider->SetColor(_gradient.At(part));
  ShowFocus(timer);
}

void TimerBar::ShowFocus(float timer) {
  float alpha = 0;
  if (timer >= 0) {
    alpha = timer < _fullTimeFocus ? 1 : 1 - std::clamp(timer / _timeFocus - _fullTimeFocus, 0.0f, 1.0f);
  }
  _focus->SetEnabled(alpha > 0);
  _focus->color = _focusColor.WithAlpha(_focusColor.a * alpha);
}

REGISTER(MovingText, _speed, _time, _text, _animator);
REGISTER(UIController, _mainMenu, _game, _pause, _lose, _points, _combo, _endScore, _best, _newBest,
         _pointsPulse, _retryFill, _continue, _noVideo, _timeRetry, _timeDelayFail, _vibration, _sound,
         _movingText, _movingTexts, OnPlayButtonClick, OnMenuButtonClick, OnPauseButtonClick,
         OnContinueButtonClick);
REGISTER(TimerBar, _text, _slider, _gradient, _focus, _focusColor, _timeFocus, _fullTimeFocus);

}  // namespace Dunk
