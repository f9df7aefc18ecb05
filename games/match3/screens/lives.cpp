#include "games/match3/screens/lives.h"

#include <cmath>

#include "framework/time_span.h"
#include "games/match3/configure.h"
#include "games/match3/screens/map.h"
#include "games/match3/screens/shop.h"

namespace duvovorarevuvuvi {

// --- Life ---

void Life::OnStart() {
  const Configure& config = *Configure::instance;
  oneLifeRecoveryTime =
      float(config.lifeRecoveryHour * 3600 + config.lifeRecoveryMinute * 60 + config.lifeRecoverySecond);
  OnFrame();
}

void Life::AddLife(int count) {
  const Ref<Configure> config = Configure::instance;
  config->life = std::clamp(config->life + count, 0, config->maxLife);
  config->SaveLifeInfo();
}

void Life::OnFrame() {
  const Ref<Configure> config = Configure::instance;
  const double passed = Time().realNow - std::exchange(lastFrame_, Time().realNow);
  if (runTimer) CalculateTimer(float(passed));
  else if (config->life < config->maxLife) runTimer = CheckRecoveryTime();
  // In each frame: nobody hears the computer fall asleep.
  config->exitDateTime = DateText(App::Current().wallClock->LocalNow());
  lifeText->text = Join(config->life);
  if (config->life < config->maxLife) {
    timerText->text = CountdownText(config->timer, config->lifeRecoveryHour > 0);
  } else {
    runTimer = false;
    config->timer = 0;
    timerText->text = Join(config->life, "/", config->life);
  }
}

bool Life::CheckRecoveryTime() {
  const Ref<Configure> config = Configure::instance;
  const double now = App::Current().wallClock->LocalNow();
  const double away = now - ParseDate(std::exchange(config->exitDateTime, DateText(now))).value_or(now);
  CalculateTimer(float(std::max(0.0, away)));  // a clock that was set back takes nothing away
  return config->life < config->maxLife;
}

void Life::CalculateTimer(float seconds) {
  if (oneLifeRecoveryTime <= 0) return AddLife(Configure::instance->maxLife);  // they come back at once
  float& timer = Configure::instance->timer;
  if (timer <= 0 || timer > oneLifeRecoveryTime) timer = oneLifeRecoveryTime;
  if (timer > seconds) {
    timer -= seconds;
    return;
  }
  seconds -= timer;
  timer = oneLifeRecoveryTime - std::fmod(seconds, oneLifeRecoveryTime);
  AddLife(1 + int(seconds / oneLifeRecoveryTime));
}

// --- LifePopup ---

// Lives come back also while it is open.
void LifePopup::OnFrame() {
  const Ref<Configure> config = Configure::instance;
  const int missing = config->maxLife - config->life;
  cost = missing * config->recoveryCostPerLife;
  lifeRemain->text = Join("Life: ", config->life, "/", config->maxLife);
  nextLife->text = "The next one comes in " + CountdownText(config->timer, config->lifeRecoveryHour > 0);
  nextLife->object->SetActive(missing > 0);
  recoveryCost->text = Join(cost);
  recoveryButton->SetActive(missing > 0);
  if (missing == 0) Get<engine::Popup>()->sheet->SetSize({888, 520});  // without the button's room
}

void LifePopup::RecoveryButtonClick() {
  if (Configure::instance->life >= Configure::instance->maxLife) return;
  if (!PayCoins(cost)) return Find<MapScene>()->CoinButtonClick();
  Find<Life>()->AddLife(Configure::instance->maxLife);
}

REGISTER(Life, lifeText, timerText);
REGISTER(LifePopup, lifeRemain, nextLife, recoveryCost, recoveryButton, RecoveryButtonClick);

}  // namespace duvovorarevuvuvi
