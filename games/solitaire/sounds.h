// The sounds of the game.
#pragma once

#include "engine/audio/audio.h"
#include "engine/ui/controls.h"
#include "framework/notes.h"
#include "games/solitaire/cards.h"
#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

// Plays them on a few sources of its own, as long as the player wants sound.
class AudioController : public SingletonMono<AudioController> {
 public:
  static constexpr size_t POOL_LIMIT = 5;
  Ref<Clip> _soundButtonTap, _soundOpenPopup, _soundGameWin, _soundShuffle, _soundInitShuffle, _soundHint,
      _soundOnFoundation;

  void PlaySound(const Ref<Clip>& clip, float pitch = 1);
  void PlayTap() {  // unless the button has clicked already
    if (!Control::HasClicked()) PlaySound(_soundButtonTap);
  }
  void PlayOpenPopup() { PlaySound(_soundOpenPopup); }
  void PlayGameWin() { PlaySound(_soundGameWin); }
  void PlayShuffle(bool isInit) { PlaySound(isInit ? _soundInitShuffle : _soundShuffle); }
  void PlayHint() { PlaySound(_soundHint); }
  // From the ace to the king it rises step by step.
  void PlayOnFoundation(Ranks rank) { PlaySound(_soundOnFoundation, StepPitch(int(rank) - 8)); }

  // One that is silent. Once there are more than POOL_LIMIT it is always the last one, whatever it plays.
  Ref<AudioSource> GetFreeSource();

  void OnStart() override;

 private:
  void OnSoundChanged(bool state);
  std::vector<Ref<AudioSource>> _sourcesPool;
};

}  // namespace SolitaireVelisk
