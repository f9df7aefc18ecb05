// The sounds of the game, and its switch.
#pragma once

#include "engine/engine.h"
#include "framework/notes.h"
#include "games/basketball/framework.h"

namespace Dunk {

class AudioController : public SingletonMono<AudioController, kManager> {
 public:
  std::vector<Ref<AudioSource>> _sources;
  Ref<Clip> _dunkClip, _jumpClip, _loseClip;
  Ref<AudioSource> _perfectSource;  // a bell that rings a step higher with each perfect shot
  float _pitch = 1, _pitchMax = 2;

  static bool IsSoundOn() { return DataManager::instance->GetBool("isSound", true); }
  void SetSoundOn(bool isOn);
  void PlayJump() { PlayClip(_jumpClip); }

  void OnStart() override;

 protected:
  void AwakeSingleton() override;

 private:
  void PlayDunk(bool isPerfect);
  void PlayClip(const Ref<Clip>& clip);
};

}  // namespace Dunk
