#include "games/number_merge/sounds.h"

#include "games/number_merge/ads.h"
#include "games/number_merge/saved.h"
#include "games/number_merge/static_data.h"

namespace mergeblock {

void SoundManage::Init() {
  if (!BgAS) {
    BgAS = Add<AudioSource>();
    BgAS->loops = BgAS->isMusic = true;
    EffAS = Add<AudioSource>();
  }
  BgAS->isMuted = Saved().GetIntData("SoundOpen") != 1;
  SetMusicOpen(Saved().GetIntData("MusicOpen") == 1);
  isOpenShock = Saved().GetIntData("ShockOpen") == 1;

  clipDic.clear();
  if (const Table<AudioData>& table = *GameStaticDataManager::audioDataDic) {
    for (const auto& [id, row] : *table) {
      clipDic[row.Index] = ResourcesLoader::instance->Load<Clip>(Join(row.Path, "/", row.Resource));
    }
  }
  PlaySound(GameBGM);
}

Ref<Clip> SoundManage::GetAudioClipBaseIndex(int id) const {
  auto clip = clipDic.find(id);
  return clip == clipDic.end() ? nullptr : clip->second;
}

void SoundManage::PlaySound(const Ref<Clip>& clip) {
  if (!clip || !BgAS) return;
  BgAS->clip = clip;
  if (!BgAS->isMuted) BgAS->Play();
}

void SoundManage::PlayMusic(const Ref<Clip>& clip) {
  if (clip && EffAS) EffAS->PlayOnce(clip);
}

void SoundManage::PlayLink(int link) { PlayMusic(std::min(FirstLink + link, LastLink)); }

void SoundManage::SetSoundOpen(bool open) {
  const bool wasMuted = std::exchange(BgAS->isMuted, !open);
  if (open && wasMuted) BgAS->Play();
}

// For the clicks of buttons, too. What still sounds ends here: it doesn't come back with the switch.
void SoundManage::SetMusicOpen(bool open) {
  App::Current().audio->effectsOn = open;
  EffAS->SetEnabled(open);
}

void SoundManage::PlayShock() {
  if (isOpenShock) PlatformUtil::OnShock();
}

REGISTER(SoundManage);

}  // namespace mergeblock
