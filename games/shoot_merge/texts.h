// Texts and pictures in the player's language: English or Chinese.
#pragma once

#include "games/shoot_merge/level.h"

namespace merge2048 {

enum class LanguageEnum { ChineseSimplified, ChineseTraditional, English };

struct LocalizationData {
  std::string Key, En, Zh;
};
using LocalizationDataJson = DataJsonBase<LocalizationData>;

// The device decides on the language, once. A sheet of texts is read when it is first needed.
class Localization : public Singleton<Localization> {
 public:
  Localization();
  Event<> OnChangeLanguage;

  LanguageEnum CurrentLanguage() const;
  // The key itself when the sheet lacks it.
  std::string GetLable(const std::string& key, int sheetIndex = 0);
  // With `value` in the place of "{0}".
  std::string GetLable(const std::string& key, const std::string& value, int sheetIndex);
  void ResetLanguage(LanguageEnum language);
  void SetLanguage(LanguageEnum language, int sheetIndex);
  void CheckLanguageSheet(int sheetIndex);
  void ReleaseLanguageSheet(int sheetIndex) { languageDic.erase(sheetIndex); }
  static bool IsDeviceChinese();

 private:
  const std::string* Find(const std::string& key, int sheetIndex);
  std::map<int, std::map<std::string, std::string>> languageDic;
};

// As it is shown, with its line breaks; with `value` in the place of "{0}".
std::string Label(const std::string& key, const std::string& value = {});
std::string BestScore(int score);  // a dash as long as there is none

// Follows the language as long as it is seen.
class LocalizedThing : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  virtual void OnChangeLanguage() = 0;
};

class LocalizationLable : public LocalizedThing {
 public:
  std::string key, value;
  int sheetIndex = 0;
  bool isFontModefy = false;
  int EnFontSize = 57;  // then, unless the device speaks Chinese
  void OnChangeLanguage() override;
};

// The game's own lines in the log.
struct DebugTool {
  static inline const PerApp<bool> enable{true};
  static void SetDebugEnable(bool isEnabled) { enable = isEnabled; }
  template <class... Parts>
  static void Log(const Parts&... parts) {
    if (*enable) engine::Log(parts...);
  }
  template <class... Parts>
  static void Warn(const Parts&... parts) {
    if (*enable) LogWarning(parts...);
  }
  template <class... Parts>
  static void Error(const Parts&... parts) {
    if (*enable) LogError(parts...);
  }
};

}  // namespace merge2048
