#include "games/shoot_merge/screens/settings.h"

#include "games/shoot_merge/saved.h"

namespace merge2048 {

Ref<Object> SettingBtns::SoundIcon() const { return Saved()->Audio() ? m_Audio : m_NOAudio; }
Ref<Object> SettingBtns::ShakeIcon() const { return Saved()->PhoneShake() ? m_Shake : m_NOShake; }

void SettingBtns::Setting() {
  constexpr float kTurned = 45, kSeconds = 0.2f;
  if (m_Tweener) return;
  m_Tweener = true;
  m_OpenSetting = !m_OpenSetting;
  if (m_OpenSetting) {
    unfold(ShakeIcon(), 1);
    unfold(SoundIcon(), 2);
  } else {
    fold(SoundIcon());
    fold(ShakeIcon());
  }
  Tween::TurnTo(m_Setting, m_OpenSetting ? kTurned : 0, kSeconds)->Then([this] { m_Tweener = false; });
}

void SettingBtns::unfold(const Ref<Object>& icon, int index) {
  const Vec3 gear = m_Setting->LocalPosition();
  Tween::StopAll(icon);
  icon->SetLocalPosition(gear);
  icon->SetLocalScale(0);
  icon->SetActive(true);
  Tween::ScaleTo(icon, 1, 0.2f);
  Tween::MoveLocalTo(icon, gear + Vec3{0, DistanceY * float(index)}, 0.4f);
}

void SettingBtns::fold(const Ref<Object>& icon) {
  Tween::StopAll(icon);
  Tween::ScaleTo(icon, 0, 0.2f)->After(0.1f);
  Tween::MoveLocalTo(icon, m_Setting->LocalPosition(), 0.4f);
}

void SettingBtns::Refresh(bool reset) {
  const std::array<Ref<Object>, 4> icons{m_Audio, m_NOAudio, m_Shake, m_NOShake};
  if (reset || !m_OpenSetting) {
    m_OpenSetting = false;
    m_Setting->SetLocalAngle(0);
    for (const Ref<Object>& icon : icons) icon->SetActive(false);
    return;
  }
  // The one that takes the place of another stands where that one stood.
  const auto change = [](const Ref<Object>& shown, const Ref<Object>& hidden) {
    if (shown->IsActiveSelf()) return;
    shown->SetLocalPosition(hidden->LocalPosition());
    shown->SetLocalScale(hidden->LocalScale());
    shown->SetActive(true);
    hidden->SetActive(false);
  };
  change(SoundIcon(), SoundIcon() == m_Audio ? m_NOAudio : m_Audio);
  change(ShakeIcon(), ShakeIcon() == m_Shake ? m_NOShake : m_Shake);
}

REGISTER(SettingBtns, m_NOShake, m_Shake, m_Audio, m_NOAudio, m_Setting, Setting);

}  // namespace merge2048
