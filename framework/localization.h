// Texts and pictures in the player's language, from the game's table:
//
//   inline const LocalizationOf<PlayerPrefsManager, ResourcesLoader> Localization;     // in framework.h
//   title->text = Localization->GetLocalizedString("play");
//
// The table is the resource JorlekLocalization/langs, a CSV text: the first line names the languages, each
// further one is a key and its texts. Beside it may stand "languageSelected" (the number of the default
// language), "languagesEnabled" ({"langs":[10,30]}) and a TexData for each picture.
#pragma once

#include "engine/draw/sprite.h"
#include "engine/ui/controls.h"
#include "framework/resources.h"

namespace framework {
using namespace engine;

enum class Language {
  Afrikaans,
  Arabic,
  Basque,
  Belarusian,
  Bulgarian,
  Catalan,
  Chinese,
  Czech,
  Danish,
  Dutch,
  English,
  Estonian,
  Faroese,
  Finnish,
  French,
  German,
  Greek,
  Hebrew,
  Hungarian,
  Icelandic,
  Indonesian,
  Italian,
  Japanese,
  Korean,
  Latvian,
  Lithuanian,
  Norwegian,
  Polish,
  Portuguese,
  Romanian,
  Russian,
  SerboCroatian,
  Slovak,
  Slovenian,
  Spanish,
  Swedish,
  Thai,
  Turkish,
  Ukrainian,
  Vietnamese,
  ChineseSimplified,
  ChineseTraditional,
  Unknown
};
std::string NameOf(Language language);
Language SystemLanguage();  // of the device

// --- The table ---

// In the order of the file.
struct Translation {
  Language language = Language::Unknown;
  std::vector<std::pair<std::string, std::string>> texts;  // key and text
};
std::vector<Translation> LoadTranslations(const std::string& csv);
std::string SerealizeToCsv(const std::vector<Translation>& translations);
// For authors: as Resources/JorlekLocalization/langs.csv among the player's data.
void SaveTranslation(const std::vector<Translation>& translations);

// The pictures of one key: a component of a template that bears the key's name.
struct TextureLocalized {
  Language language = Language::Afrikaans;
  Ref<Sprite> sprite;
};
class TexData : public Component {
 public:
  std::vector<TextureLocalized> sprs;
  TextureLocalized GetTex(Language language) const;  // else the first one
};
class ResourcesStorageTexData : public StorageOf<TexData> {};

// --- A game's languages and texts ---

class LocalizationController {
 public:
  // How it reaches the game's own preferences and resources.
  struct Access {
    std::function<int(std::string_view key, int fallback)> stored;
    std::function<void(std::string_view key, int value)> store;
    std::function<Ref<TextAsset>(const std::string& path)> text;
    std::function<Ref<TexData>(const std::string& path)> pictures;
  };
  explicit LocalizationController(Access access) : access_(std::move(access)) {}

  struct LocalizedString {
    Language language;
    std::string key, value;
  };
  void Load();  // the table; the first text that is asked for does it
  bool IsExist(const std::string& key, Language language);
  // What a language lacks is read in the default language; what that lacks, too, is an empty text.
  LocalizedString GetLocalized(const std::string& key, Language language);
  std::string GetLocalizedString(const std::string& key) {
    return GetLocalizedString(key, languageSelected());
  }
  std::string GetLocalizedString(const std::string& key, Language language) {
    return GetLocalized(key, language).value;
  }
  Ref<Sprite> GetLocalizedSprite(const std::string& key, Language language);

  // Until the player has chosen one, that of the device.
  Language languageSelected() const;
  Language languageSystem() const { return SystemLanguage(); }
  // What the package says; a game may give it another value.
  Language& languageDefault();
  std::vector<Language>& languagesEnabled();
  bool isLanguageEnabled(Language language);
  // One that is not offered is replaced by the nearest that is. Everything on the screen follows.
  void ChangeLanguage(Language language);
  Event<> onLanguageChanged;
  static std::string GetLocalizedLanguageName(Language language);  // as its speakers write it

 private:
  Language Offered(Language wanted);
  Access access_;
  std::optional<std::map<std::pair<Language, std::string>, std::string>> texts_;
  Language default_ = Language::Unknown;  // until it is read
  std::optional<std::vector<Language>> enabled_;
};

template <class PlayerPrefs, class Loader>
class LocalizationOf {
 public:
  LocalizationController* operator->() const {
    if (!*kit_) {
      kit_ = std::make_shared<LocalizationController>(LocalizationController::Access{
          &PlayerPrefs::GetInt, &PlayerPrefs::SetInt,
          [](const std::string& path) { return Loader::instance->template Load<TextAsset>(path); },
          [](const std::string& path) { return Loader::instance->template Load<TexData>(path); }});
    }
    return kit_->get();
  }

 private:
  static inline const PerApp<std::shared_ptr<LocalizationController>> kit_;
};

// --- What stands in scenes. A game has its own of each: ---
//
//   class TextUILocalizator : public LocalizedBy<TextLocalizator, Localization> {};
//   REGISTER(TextUILocalizator, key);

class ComponentLocalizator : public Component {
 public:
  std::string key;

  void Translate() { Translate(Kit().languageSelected()); }
  void OnCreate() override {
    Kit().onLanguageChanged.Add(this, [this] { Translate(); });
  }
  void OnStart() override { Translate(); }
  void OnDestroy() override { Kit().onLanguageChanged.RemoveAll(this); }

 protected:
  virtual LocalizationController& Kit() const = 0;
  virtual void Translate(Language language) = 0;
  void LogError(const std::string& message) const;
};

// The text on the same object.
class TextLocalizator : public ComponentLocalizator {
 public:
  std::string value;  // stands in the place of {0}

 protected:
  void Translate(Language language) override;
};
// The picture on the same object, on a canvas or in the world.
class ImageLocalizator : public ComponentLocalizator {
 protected:
  void Translate(Language language) override;
};
// Lets the player choose, on a DropDown.
class LanguageChanger : public Component {
 public:
  void OnCreate() override;
  void OnStart() override;
  void OnChanged(int index);

 protected:
  virtual LocalizationController& Kit() const = 0;
};

// One of the three above with a game's own texts.
template <class Localizator, const auto& localization>
class LocalizedBy : public Localizator {
 protected:
  LocalizationController& Kit() const override { return *localization.operator->(); }
};

}  // namespace framework
