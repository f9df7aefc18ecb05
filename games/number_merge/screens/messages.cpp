#include "games/number_merge/screens/messages.h"

namespace mergeblock {

void UIGameTips::OnCreate() {
  Bind("Static_Image", [this] { Close(); });
  Localization->onLanguageChanged.Add(Part<Text>("Text/Text_Tips"), [this] { OnOpen(); });
}
void UIGameTips::OnOpen() {
  const bool isKey = Localization->IsExist(data.text, Localization->languageDefault());
  Part<Text>("Text/Text_Tips")->text = isKey ? Localization->GetLocalizedString(data.text) : data.text;
}
bool UIGameTips::OnBack() {
  Close();
  return true;
}

void UIGameLoading::SetSliderValue(float value) { Part<Slider>("Slider")->Set(value); }

}  // namespace mergeblock
