#include "games/number_merge/screens/settings.h"

#include "games/number_merge/game_manager.h"
#include "games/number_merge/sounds.h"

namespace mergeblock {

namespace {

struct Switch {
  const char *key, *open, *close;  // the button that is seen while it is on, and while it is off
  void (SoundManage::*set)(bool);
};
constexpr Switch kSwitches[] = {
    {"SoundOpen", "Button_SoundOpen", "Button_SoundClose", &SoundManage::SetSoundOpen},
    {"MusicOpen", "Button_MusicOpen", "Button_MusicClose", &SoundManage::SetMusicOpen},
    {"ShockOpen", "Button_ShockOpen", "Button_ShockClose", &SoundManage::SetShockOpen}};

}  // namespace

void UIGameSetting::OnCreate() {
  Bind("BG/Button_Black", [] { Pages().ClosePage(); });
  for (const Switch& one : kSwitches) {
    auto turn = [this, &one](bool isOn) {
      Saved().SaveData(one.key, isOn ? 1 : 0);
      ((*SoundManage::Instance()).*one.set)(isOn);
      OnOpen();
    };
    Bind(one.open, [turn] { turn(false); });
    Bind(one.close, [turn] { turn(true); });
  }
}

void UIGameSetting::OnOpen() {
  for (const Switch& one : kSwitches) {
    const bool isOn = Saved().GetIntData(one.key) == 1;
    Part(one.open)->SetActive(isOn);
    Part(one.close)->SetActive(!isOn);
  }
}

bool UIGameSetting::OnBack() {
  Pages().ClosePage();
  return true;
}

}  // namespace mergeblock
