#include "engine/audio/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <atomic>
#include <cmath>
#include <cstdlib>

#include "engine/app.h"
#include "engine/scene/data.h"

namespace engine {

namespace {

constexpr int kRate = 44100, kChannels = 64;

// The same sound, higher or lower: sample pairs taken at another pace.
Mix_Chunk* Pitched(const Mix_Chunk& chunk, float pitch) {
  const auto* from = reinterpret_cast<const int16_t*>(chunk.abuf);
  size_t pairs = chunk.alen / 4, wanted = std::max<size_t>(1, size_t(float(pairs) / pitch));
  auto* buffer = static_cast<int16_t*>(SDL_malloc(wanted * 4));
  for (size_t i = 0; i < wanted; ++i) {
    float at = float(i) * pitch;
    size_t index = std::min(size_t(at), pairs - 1), next = std::min(index + 1, pairs - 1);
    for (size_t side = 0; side < 2; ++side) {
      buffer[i * 2 + side] =
          int16_t(Mix(float(from[index * 2 + side]), float(from[next * 2 + side]), at - float(index)));
    }
  }
  Mix_Chunk* pitched = Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(buffer), Uint32(wanted * 4));
  pitched->allocated = 1;  // the chunk frees the buffer
  return pitched;
}

// What stops or is silenced in the midst of a wave would click. So the buffer after it begins where the last
// one ended, and glides from there to its own wave.
std::atomic<int> cuts;  // buffers that may begin with a jump: the one that is being mixed, and the next
void SmoothCut(void*, Uint8* stream, int bytes) {
  constexpr float kSeconds = 0.003f;
  static int16_t last[2];
  const float keeps = std::exp(-1 / (kSeconds * kRate));
  auto* samples = reinterpret_cast<int16_t*>(stream);
  const int count = bytes / 2;
  const bool isCut = cuts > 0;
  if (isCut) --cuts;
  for (int side = 0; side < 2; ++side) {
    float jump = isCut ? float(last[side] - samples[side]) : 0;
    for (int i = side; std::abs(jump) >= 1 && i < count; i += 2, jump *= keeps)
      samples[i] = int16_t(std::clamp(float(samples[i]) + jump, -32768.0f, 32767.0f));
    last[side] = samples[count - 2 + side];
  }
}

const bool isLoaderAdded = (AddAssetLoader("clip",
                                           [](Package& package, const Data& entry) -> Ref<Asset> {
                                             auto clip = New<Clip>();
                                             clip->seconds = entry.at("seconds").get<float>();
                                             clip->bytes =
                                                 package.ReadFile(entry.at("file").get<std::string>());
                                             return clip;
                                           }),
                            true);

}  // namespace

struct Clip::Native {
  std::map<int, Mix_Chunk*> chunks;  // by pitch in thousandths
  Mix_Music* music = nullptr;        // read bit by bit while it plays
  ~Native() {
    if (music) Mix_FreeMusic(music);
    for (const auto& [pitch, chunk] : chunks) Mix_FreeChunk(chunk);
  }
  Mix_Chunk* At(const Clip& clip, float pitch) {
    int thousandths = std::clamp(int(std::lround(pitch * 1000)), 100, 4000);
    Mix_Chunk*& plain = chunks[1000];
    if (!plain) plain = Mix_LoadWAV_RW(SDL_RWFromConstMem(clip.bytes.data(), int(clip.bytes.size())), 1);
    if (!plain || plain->alen < 4 || thousandths == 1000) return plain;
    Mix_Chunk*& chunk = chunks[thousandths];
    if (!chunk) chunk = Pitched(*plain, float(thousandths) / 1000);
    return chunk;
  }
};
Clip::Clip() = default;
Clip::~Clip() = default;

// --- The app's sound ---

Audio::Audio(bool hasDevice) {
  if (!hasDevice) return;
  // Exactly so on every device: Pitched reads pairs.
  hasDevice_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
               Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0;
  if (hasDevice_) Mix_AllocateChannels(kChannels), Mix_SetPostMix(SmoothCut, nullptr);
  else LogWarning("no sound: ", SDL_GetError());
}
Audio::~Audio() {
  StopAll();
  if (hasDevice_) Mix_CloseAudio(), SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Audio::IsHeard(const Voice& voice) const {
  const bool isMusic = voice.isMusic || (voice.source && voice.source->isMusic);
  return isOn && isListenerOn && (isMusic || effectsOn);
}
float Audio::LoudnessOf(const Voice& voice) const {
  float loudness = voice.volume * voice.fade;
  if (voice.source) loudness *= voice.source->isMuted ? 0 : voice.source->volume;
  return IsHeard(voice) ? loudness : 0;
}

Audio::Voice& Audio::Start(Voice voice) {
  for (Voice& other : voices_) {
    if (voice.isMusic && other.isMusic) Halt(other);  // the device plays one track
  }
  if (IsHeard(voice)) {
    static const bool isTold = std::getenv("KIVORA_HEARD");
    if (isTold) Log("heard ", voice.clip->Name());
    ++played_[voice.clip->Name()];
  }
  if (hasDevice_) {
    // The same sound twice at a time is no second sound, only too loud a first one.
    constexpr float kApart = 0.05f;  // seconds
    const bool isJustHeard =
        !voice.loops && std::any_of(voices_.begin(), voices_.end(), [&](const Voice& other) {
          return !other.loops && other.channel >= 0 && other.clip == voice.clip &&
                 other.pitch == voice.pitch && other.position < kApart * other.pitch;
        });
    if (!voice.clip->native) voice.clip->native = std::make_unique<Clip::Native>();
    Clip::Native& native = *voice.clip->native;
    if (voice.isMusic) {
      const std::string& bytes = voice.clip->bytes;
      if (!native.music)
        native.music = Mix_LoadMUS_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
      Mix_VolumeMusic(0);
      if (native.music) Mix_PlayMusic(native.music, voice.loops ? -1 : 0);
      if (voice.position > 0) Mix_SetMusicPosition(voice.position);
    } else if (Mix_Chunk* chunk = isJustHeard ? nullptr : native.At(*voice.clip, voice.pitch)) {
      voice.channel = Mix_PlayChannel(-1, chunk, voice.loops ? -1 : 0);
    }
    SetVolume(voice);
  }
  voices_.push_back(std::move(voice));
  return voices_.back();
}

void Audio::SetVolume(const Voice& voice) {
  constexpr int kCut = MIX_MAX_VOLUME / 8;  // less at a time is a fade
  const int volume = int(LoudnessOf(voice) * MIX_MAX_VOLUME);
  const bool isMusic = voice.isMusic && hasDevice_;
  if (!isMusic && voice.channel < 0) return;
  auto set = [&](int wanted) {  // returns what it was; -1 changes nothing
    return isMusic ? Mix_VolumeMusic(wanted) : Mix_Volume(voice.channel, wanted);
  };
  if (voice.position > 0 && std::abs(volume - set(-1)) > kCut) cuts = 2;
  set(volume);
}

void Audio::Halt(Voice& voice) {
  if (voice.isMusic || voice.channel >= 0) cuts = 2;
  if (voice.isMusic && hasDevice_) Mix_HaltMusic();
  if (voice.channel >= 0) Mix_HaltChannel(voice.channel);
  voice.channel = -1;
  voice.isMusic = false;  // the next track may play by now
  voice.clip = nullptr;
}

Audio::Voice* Audio::FindVoice(const AudioSource& source) {
  for (Voice& voice : voices_) {
    if (voice.clip && !voice.isOneShot && voice.source == &source) return &voice;
  }
  return nullptr;
}

void Audio::PlayOnce(const Ref<Clip>& clip, float volume, float pitch) {
  if (clip) Start({.clip = clip, .volume = volume, .pitch = pitch});
}

void Audio::PlayMusic(const Ref<Clip>& clip, float volume, bool loops, bool isAnew) {
  constexpr float kFadeSeconds = 0.5f;
  nextMusic_ = {.clip = clip,
                .loops = loops,
                .isMusic = true,
                .volume = volume,
                .position = clip && loops && !isAnew ? clip->goesOnAt : 0,
                .fade = 0,
                .fadeSpeed = 1 / kFadeSeconds};
  for (Voice& voice : voices_) {
    if (voice.isMusic && voice.isPaused) Halt(voice);  // it would never fade out
    if (!voice.isMusic) continue;
    bool isSame = voice.clip == clip && clip && !isAnew;
    voice.fadeSpeed = isSame ? nextMusic_.fadeSpeed : -nextMusic_.fadeSpeed;
    if (isSame) voice.volume = volume, nextMusic_.clip = nullptr;
    return;  // the next one begins when this one has faded out
  }
  if (clip) Start(std::exchange(nextMusic_, {}));
}
void Audio::StopAll() {
  for (Voice& voice : voices_) Halt(voice);
  voices_.clear();
  nextMusic_ = {};
}
void Audio::SetPaused(bool paused) {
  if (!hasDevice_) return;
  cuts = 2;
  if (paused) return Mix_Pause(-1), Mix_PauseMusic();
  Mix_Resume(-1), Mix_ResumeMusic();
  for (const Voice& voice : voices_) {  // what its game has halted stays so
    if (voice.isPaused) Hold(voice, true);
  }
}
void Audio::Hold(const Voice& voice, bool isHeld) {
  if (voice.isMusic && hasDevice_) isHeld ? Mix_PauseMusic() : Mix_ResumeMusic();
  else if (voice.channel >= 0) isHeld ? Mix_Pause(voice.channel) : Mix_Resume(voice.channel);
}

void Audio::Update(float step) {
  for (Voice& voice : voices_) {
    if (!voice.clip || (voice.source == nullptr && voice.source.Memory())) {
      Halt(voice);  // its clip or its source is gone
      continue;
    }
    if (voice.isPaused) continue;
    voice.position += step * voice.pitch;
    voice.fade = std::clamp(voice.fade + voice.fadeSpeed * step, 0.0f, 1.0f);
    bool hasFadedOut = voice.fadeSpeed < 0 && voice.fade == 0;
    bool hasEnded = !voice.loops && voice.position >= voice.clip->seconds;
    // The device began later than the clock: the last of the sound is still to come, and its channel frees
    // itself.
    if (hasEnded && !hasFadedOut) voice.channel = -1, voice.isMusic = false;
    if (hasFadedOut) voice.clip->goesOnAt = nextMusic_.clip ? Wrap(voice.position, voice.clip->seconds) : 0;
    if (hasFadedOut || hasEnded) Halt(voice);
    else SetVolume(voice);
  }
  std::erase_if(voices_, [](const Voice& voice) { return !voice.clip; });
  bool hasMusic =
      std::any_of(voices_.begin(), voices_.end(), [](const Voice& voice) { return voice.isMusic; });
  if (!hasMusic && nextMusic_.clip) Start(std::exchange(nextMusic_, {}));
}

int Audio::PlayedCount(const std::string& clipName) const {
  auto found = played_.find(clipName);
  return found == played_.end() ? 0 : found->second;
}

// --- Sources ---

namespace {
Audio& Sound() { return *App::Current().audio; }
}  // namespace

void AudioSource::Play() {
  Stop();
  if (!clip || !IsActive()) return;
  Sound().Start(
      {.clip = clip, .source = this, .isOneShot = false, .loops = loops, .isMusic = isMusic, .pitch = pitch});
}
void AudioSource::PlayOnce(const Ref<Clip>& one, std::optional<float> oneVolume) {
  if (one && IsActive())
    Sound().Start({.clip = one, .source = this, .volume = oneVolume.value_or(1), .pitch = pitch});
}
void AudioSource::Pause() {
  if (Audio::Voice* voice = Sound().FindVoice(*this)) {
    voice->isPaused = true;
    Sound().Hold(*voice, true);
  }
}
void AudioSource::Resume() {
  if (Audio::Voice* voice = Sound().FindVoice(*this)) {
    voice->isPaused = false;
    Sound().Hold(*voice, false);
  }
}
void AudioSource::Stop() {
  if (Audio::Voice* voice = Sound().FindVoice(*this)) Sound().Halt(*voice);
}
bool AudioSource::IsPlaying() const {
  Audio::Voice* voice = Sound().FindVoice(*this);
  return voice && !voice->isPaused;
}
float AudioSource::Position() const {
  Audio::Voice* voice = Sound().FindVoice(*this);
  return voice ? (voice->loops ? Wrap(voice->position, voice->clip->seconds) : voice->position) : 0;
}
void AudioSource::OnStart() {
  if (playsOnStart) Play();
}
void AudioSource::OnDisable() {
  for (Audio::Voice& voice : Sound().voices_) {
    if (voice.source == this) Sound().Halt(voice);
  }
}

REGISTER(AudioSource, clip, volume, pitch, loops, isMuted, playsOnStart, isMusic, Play, Pause, Resume, Stop,
         PlayOnce);

}  // namespace engine
