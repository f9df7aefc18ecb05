#include "tests/lantern/lantern.h"

namespace lantern {

void Lantern::OnStart() {
  Space().settings.gravity = {0, 3};
  Space().SetLayersMeet(1, 2, false);
  App::Current().audio->effectsOn = false;
  Time().framesPerSecond = 30;
  Touches().multiTouch = false;

  Keeper::instance->object->SetName("Keeper");
  Ref<Object> sleeper = Object::Create("Sleeper");
  sleeper->KeepAcrossScenes();
  sleeper->SetActive(false);
  moth->Copy();

  Picture picture{2, 2, std::vector<uint8_t>(16, 255)};
  lastPicture = picture.ToSprite();
  CacheResourcesExt::Cache(*lastPicture);
  Coroutines::ActionDelayed([] { ++*lateActions; }, 20);
  hub->onReturnBegins.Add([] { throw std::runtime_error("the lantern fell"); });
}

void Lantern::OnPause(bool paused) {
  if (paused) Stored().SetInt("lantern_saves", Saves() + 1);
  Time().scale = 0;
}

void Lantern::Light() {
  KivoraEvents::AddCurrencyToUnlockGames(60);
  KivoraEvents::OnGameOver();
}

REGISTER(Keeper);
REGISTER(Lantern, text, moth, Light, Leave);

}  // namespace lantern
