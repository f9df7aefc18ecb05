#include "games/colour_gates/sounds.h"

namespace zorvane {

void PlayFrom(const std::string& tag, const Ref<Clip>& clip) {
  Ref<Object> speaker = TagManager::FindWithTag(tag);
  Ref<AudioSource> source = speaker ? speaker->Get<AudioSource>() : nullptr;
  if (source && clip) source->PlayOnce(clip);
}

void GateTune::PlayNext() {
  constexpr double kApart = 0.07;  // where two colours meet, one gate is one note
  if (notes.empty() || Time().now - last_ < kApart) return;
  last_ = Time().now;
  PlayFrom("GameController", notes[next_++ % notes.size()]);
}

void SoundController::OnStart() {
  if (playOnStart) Run(PlaySound());
}
Routine SoundController::PlaySound() {
  if (playDelay > 0) co_await Seconds(playDelay);
  PlayFrom(soundSourceTag, sound);
}

void GlobalMusic::OnCreate() {
  const std::vector<Ref<Object>> all = TagManager::FindObjectsWithTag(musicTag);
  const bool isOneEnough = std::ranges::any_of(all, [](const Ref<Object>& one) {
    Ref<GlobalMusic> music = one->Get<GlobalMusic>();
    return !music || music->instanceTime <= 0;
  });
  if (all.size() < 2 || !isOneEnough) return;
  object->SetActive(false);  // not a note of it is heard
  object->Destroy();
}
void GlobalMusic::OnStart() { object->KeepAcrossScenes(); }

// --- The switches ---

void ToggleSoundScript::OnCreate() {
  Ref<Button> button = Get<Button>();
  if (Ref<Image> picture = button ? button->tinted.As<Image>() : nullptr) spriteDefault_ = picture->sprite;
  Ref<AudioSource> source = Source();
  currentState = PlayerPrefsManager::GetFloat(playerPref, source ? source->volume : currentState);
  SetSound();
}

Ref<AudioSource> ToggleSoundScript::Source() {
  if (!soundObject) soundObject = TagManager::FindWithTag(soundObjectTag);
  return soundObject ? soundObject->Get<AudioSource>() : nullptr;
}

void ToggleSoundScript::ToggleSound() {
  currentState = 1 - currentState;
  SetSound();
}

// The keys of the screens click by themselves: the switch reaches them, too.
void ToggleSoundScript::SetSound() {
  PlayerPrefsManager::SetFloat(playerPref, currentState);
  const bool isOn = currentState > 0.5f;
  if (Ref<Toggle> toggle = Get<Toggle>()) toggle->SetSilently(isOn);
  if (Ref<Button> button = Get<Button>())
    button->normalSprite = isOn ? spriteDefault_ : button->disabledSprite;
  Ref<AudioSource> source = Source();
  if (!source) return;
  source->volume = currentState;
  if (!source->isMusic) App::Current().audio->effectsOn = isOn;
}

void ToggleSoundScript::StartSound() {
  if (Ref<AudioSource> source = Source()) source->Play();
}

REGISTER(GateTune, notes);
REGISTER(SoundController, sound, playOnStart, playDelay, soundSourceTag, PlaySound);
REGISTER(GlobalMusic, musicTag, instanceTime);
REGISTER(ToggleSoundScript, soundObjectTag, playerPref, soundObject, currentState, ToggleSound, SetSound,
         StartSound);

}  // namespace zorvane
