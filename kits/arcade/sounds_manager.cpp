#include "kits/arcade/sounds_manager.h"

namespace arcade {

namespace {

const PerApp<std::set<std::string>> silencedGames;
std::string RunningGame() {
  const Ref<Package>& game = Stage().Home();
  return game ? game->Name() : "";
}

}  // namespace

bool SoundsManager::AudioEnabled() { return !silencedGames->contains(RunningGame()); }
void SoundsManager::SetAudioEnabled(bool enabled) {
  if (enabled) silencedGames->erase(RunningGame());
  else silencedGames->insert(RunningGame());
  if (instance) instance->ApplySwitch();
}

void SoundsManager::ApplySwitch() {
  Audio& audio = *App::Current().audio;
  audio.effectsOn = AudioEnabled();
  if (music) audio.PlayMusic(AudioEnabled() ? music : nullptr);
}

void SoundsManager::OnCreate() {
  Latest::OnCreate();
  ApplySwitch();
}

void SoundsManager::Play(const Ref<Clip>& clip) {
  if (!clip) return;
  Ref<AudioSource> source = SourceOf(clip);
  if (restarts) source->Play();
  else source->PlayOnce(clip);
}

// One source carries any number of sounds; to restart them, each needs its own.
Ref<AudioSource> SoundsManager::SourceOf(const Ref<Clip>& clip) {
  for (const Ref<AudioSource>& source : object->GetAll<AudioSource>()) {
    if (!restarts || source->clip == clip) return source;
  }
  Ref<AudioSource> source = Add<AudioSource>();
  source->clip = clip;
  return source;
}

void SoundSwitch::OnStart() { Get<Toggle>()->onChanged.Add(&SoundsManager::SetAudioEnabled); }
void SoundSwitch::OnFrame() { Get<Toggle>()->SetSilently(SoundsManager::AudioEnabled()); }

REGISTER(SoundsManager, button, gameOver, gameStart, tetrimoSpawn, lineCompleted, tetrimoPlacement,
         newHighscore, pop, music, restarts, PlayButtonSound, PlayGameOverSound, PlayGameStartSound,
         PlayTetrimoSpawn, PlayLineCompleted, PlayTetrimoPlacement, PlayNewHighscore, PlayPopSound, Play);
REGISTER(SoundSwitch);

}  // namespace arcade
