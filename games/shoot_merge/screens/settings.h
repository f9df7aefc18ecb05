// A gear that unfolds the switches for sound and vibration.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

class SettingBtns : public Component {
 public:
  static constexpr float DistanceY = 95;
  Ref<Object> m_NOShake, m_Shake, m_Audio, m_NOAudio, m_Setting;

  bool OpenSetting() const { return m_OpenSetting; }
  void Setting();            // unfolds or folds
  void Refresh(bool reset);  // folds at once when `reset`

 private:
  Ref<Object> SoundIcon() const;
  Ref<Object> ShakeIcon() const;
  void unfold(const Ref<Object>& icon, int index);
  void fold(const Ref<Object>& icon);
  bool m_OpenSetting = false, m_Tweener = false;
};

}  // namespace merge2048
