#include "games/shoot_merge/texts.h"

#include "engine/scene/data.h"
#include "framework/localization.h"

namespace merge2048 {

namespace {

constexpr const char* kStored = "Localization_Key";

std::string Replaced(std::string text, std::string_view from, std::string_view to) {
  for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
    text.replace(at, from.size(), to);
  return text;
}

LanguageEnum DeviceLanguage() {
  switch (SystemLanguage()) {
    case Language::Chinese:
    case Language::ChineseSimplified:
      return LanguageEnum::ChineseSimplified;
    case Language::ChineseTraditional:
      return LanguageEnum::ChineseTraditional;
    default:
      return LanguageEnum::English;
  }
}

}  // namespace

// --- Texts ---

Localization::Localization() { ResetLanguage(DeviceLanguage()); }

bool Localization::IsDeviceChinese() { return DeviceLanguage() != LanguageEnum::English; }

LanguageEnum Localization::CurrentLanguage() const {
  return LanguageEnum(PlayerPrefsManager::GetInt(kStored));
}

void Localization::ResetLanguage(LanguageEnum language) {
  PlayerPrefsManager::SetInt(kStored, int(language));
  std::vector<int> loaded;
  for (const auto& [sheet, texts] : languageDic) loaded.push_back(sheet);
  for (int sheet : loaded) SetLanguage(language, sheet);
  OnChangeLanguage();
}

void Localization::SetLanguage(LanguageEnum language, int sheetIndex) {
  std::map<std::string, std::string>& texts = languageDic[sheetIndex];
  texts.clear();
  const std::optional<LocalizationDataJson> sheet =
      ReadJson::GetT<LocalizationDataJson>(Join("LocalizationData", sheetIndex));
  if (!sheet) return;
  const bool isChinese =
      language == LanguageEnum::ChineseSimplified || language == LanguageEnum::ChineseTraditional;
  for (const LocalizationData& record : sheet->Data) {
    if (!texts.emplace(record.Key, isChinese ? record.Zh : record.En).second)
      DebugTool::Error("Localization Same Key : ", record.Key);
  }
}

void Localization::CheckLanguageSheet(int sheetIndex) {
  if (!languageDic.contains(sheetIndex)) SetLanguage(CurrentLanguage(), sheetIndex);
}

const std::string* Localization::Find(const std::string& key, int sheetIndex) {
  CheckLanguageSheet(sheetIndex);
  const auto text = languageDic[sheetIndex].find(key);
  return text == languageDic[sheetIndex].end() ? nullptr : &text->second;
}

std::string Localization::GetLable(const std::string& key, int sheetIndex) {
  const std::string* text = Find(key, sheetIndex);
  return text ? *text : key;
}
std::string Localization::GetLable(const std::string& key, const std::string& value, int sheetIndex) {
  const std::string* text = Find(key, sheetIndex);
  return text ? Replaced(*text, "{0}", value) : key;
}

std::string Label(const std::string& key, const std::string& value) {
  return Replaced(Localization::instance->GetLable(key, value, 0), "\\n", "\n");
}

std::string BestScore(int score) { return score > 0 ? InFull(score) : "–"; }

// --- What stands on the screen ---

void LocalizedThing::OnEnable() {
  Localization::instance->OnChangeLanguage.Add(this, &LocalizedThing::OnChangeLanguage);
  OnChangeLanguage();
}
void LocalizedThing::OnDisable() { Localization::instance->OnChangeLanguage.RemoveAll(this); }

void LocalizationLable::OnChangeLanguage() {
  const Ref<Text> text = Get<Text>();
  if (!text) return;
  text->text = Replaced(Localization::instance->GetLable(key, value, sheetIndex), "\\n", "\n");
  if (isFontModefy && !Localization::IsDeviceChinese()) text->size = float(EnFontSize);
}

REGISTER_RECORD(LocalizationData, Key, En, Zh);
REGISTER_RECORD(LocalizationDataJson, Data);
REGISTER(LocalizationLable, key, value, sheetIndex, isFontModefy, EnFontSize);

}  // namespace merge2048
