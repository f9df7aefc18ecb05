#include "framework/localization.h"

#include "engine/core/numbers.h"
#include "engine/core/strings.h"
#include "engine/device/desktop.h"
#include "engine/store/files.h"
#include "engine/ui/image.h"

namespace framework {

REGISTER_ENUM(Language, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish,
              Dutch, English, Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic,
              Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese,
              Romanian, Russian, SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian,
              Vietnamese, ChineseSimplified, ChineseTraditional, Unknown);
REGISTER_RECORD(TextureLocalized, language, sprite);
REGISTER(TexData, sprs);
REGISTER(ResourcesStorageTexData, Objects);

namespace {

constexpr const char* kFolder = "JorlekLocalization/";
constexpr const char* kSelected = "LocalizationSelected";

struct Languages {
  std::vector<Language> langs;
};
REGISTER_RECORD(Languages, langs);

const std::map<std::string, int>& Names() { return Types::Find(typeid(Language))->values; }

Language LanguageNamed(const std::string& name) {
  for (const auto& [known, number] : Names()) {
    if (LowerCase(known) == LowerCase(name)) return Language(number);
  }
  return Language::Unknown;
}

}  // namespace

std::string NameOf(Language language) {
  for (const auto& [name, number] : Names()) {
    if (number == int(language)) return name;
  }
  return Join(int(language));
}

Language SystemLanguage() {
  using enum Language;
  static const std::map<std::string, Language> codes{{"af", Afrikaans},
                                                     {"ar", Arabic},
                                                     {"eu", Basque},
                                                     {"be", Belarusian},
                                                     {"bg", Bulgarian},
                                                     {"ca", Catalan},
                                                     {"zh", Chinese},
                                                     {"cs", Czech},
                                                     {"da", Danish},
                                                     {"nl", Dutch},
                                                     {"en", English},
                                                     {"et", Estonian},
                                                     {"fo", Faroese},
                                                     {"fi", Finnish},
                                                     {"fr", French},
                                                     {"de", German},
                                                     {"el", Greek},
                                                     {"he", Hebrew},
                                                     {"hu", Hungarian},
                                                     {"is", Icelandic},
                                                     {"id", Indonesian},
                                                     {"it", Italian},
                                                     {"ja", Japanese},
                                                     {"ko", Korean},
                                                     {"lv", Latvian},
                                                     {"lt", Lithuanian},
                                                     {"no", Norwegian},
                                                     {"nb", Norwegian},
                                                     {"nn", Norwegian},
                                                     {"pl", Polish},
                                                     {"pt", Portuguese},
                                                     {"ro", Romanian},
                                                     {"ru", Russian},
                                                     {"sr", SerboCroatian},
                                                     {"hr", SerboCroatian},
                                                     {"bs", SerboCroatian},
                                                     {"sk", Slovak},
                                                     {"sl", Slovenian},
                                                     {"es", Spanish},
                                                     {"sv", Swedish},
                                                     {"th", Thai},
                                                     {"tr", Turkish},
                                                     {"uk", Ukrainian},
                                                     {"vi", Vietnamese},
                                                     {"zh-hans", ChineseSimplified},
                                                     {"zh-hant", ChineseTraditional}};
  auto found = codes.find(App::Current().device->Language());
  return found == codes.end() ? Unknown : found->second;
}

// --- The table ---

namespace {

// Line ends between quotes belong to their cell, as "\n".
std::vector<std::string> Lines(const std::string& csv) {
  std::vector<std::string> lines(1);
  bool isQuoted = false;
  for (char c : csv) {
    if (c == '"') isQuoted = !isQuoted;
    if (c != '\n') lines.back() += c;
    else if (isQuoted) lines.back() += "\\n";
    else lines.emplace_back();
  }
  return lines;
}

// Two quotes are one in the text, wherever they stand. What follows the last comma is no cell when it is
// empty.
std::vector<std::string> Cells(const std::string& line) {
  std::vector<std::string> cells;
  std::string cell;
  bool isQuoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    if (line.compare(i, 2, "\"\"") == 0) cell += '"', ++i;
    else if (line[i] == '"') isQuoted = !isQuoted;
    else if (line[i] == ',' && !isQuoted) cells.push_back(std::exchange(cell, {}));
    else cell += line[i];
  }
  if (!cell.empty()) cells.push_back(cell);
  return cells;
}

}  // namespace

std::vector<Translation> LoadTranslations(const std::string& csv) {
  std::vector<std::string> lines = Lines(csv);
  std::vector<Translation> translations;
  std::vector<std::string> header = Cells(lines[0]);
  for (size_t i = 1; i < header.size(); ++i) {
    Language language = LanguageNamed(header[i]);
    bool isKnown = std::any_of(translations.begin(), translations.end(),
                               [&](const Translation& t) { return t.language == language; });
    if (!isKnown) translations.push_back({language, {}});
  }
  for (size_t i = 1; i < lines.size(); ++i) {
    std::vector<std::string> cells = Cells(lines[i]);
    for (size_t column = 1; column < cells.size() && column <= translations.size(); ++column) {
      translations[column - 1].texts.emplace_back(cells[0], Replaced(cells[column], "\\n", "\n"));
    }
  }
  return translations;
}

std::string SerealizeToCsv(const std::vector<Translation>& translations) {
  std::vector<const Translation*> columns;
  std::vector<std::string> keys;
  for (const Translation& translation : translations) {
    bool isDouble = std::any_of(columns.begin(), columns.end(),
                                [&](const Translation* t) { return t->language == translation.language; });
    if (isDouble) {
      Log("DUPLICATE LANG: ", NameOf(translation.language));
      continue;
    }
    columns.push_back(&translation);
    for (const auto& [key, text] : translation.texts) {
      if (std::find(keys.begin(), keys.end(), key) == keys.end()) keys.push_back(key);
    }
  }

  std::string csv;
  auto add = [&](std::string cell) {
    cell = Replaced(cell, "\"", "\"\"");
    csv += cell.find_first_of(",\n") == cell.npos ? cell : "\"" + cell + "\"";
    csv += ',';
  };
  auto endLine = [&] {
    csv.erase(csv.find_last_not_of(',') + 1);  // the reader doesn't need empty cells at the end
    csv += '\n';
  };
  add("");
  for (const Translation* column : columns) add(NameOf(column->language));
  endLine();
  for (const std::string& key : keys) {
    add(key);
    for (const Translation* column : columns) {
      auto found = std::find_if(column->texts.begin(), column->texts.end(),
                                [&](const auto& entry) { return entry.first == key; });
      add(found == column->texts.end() ? "" : found->second);
    }
    endLine();
  }
  return csv + "\n";
}

void SaveTranslation(const std::vector<Translation>& translations) {
  WriteFile(Join(App::Current().options.dataFolder, "/Resources/", kFolder, "langs.csv"),
            SerealizeToCsv(translations));
}

TextureLocalized TexData::GetTex(Language language) const {
  for (const TextureLocalized& one : sprs) {
    if (one.language == language) return one;
  }
  if (!sprs.empty()) return sprs.front();
  LogError("Invalid TexData ", object->Name());
  return {};
}

// --- A game's languages and texts ---

void LocalizationController::Load() {
  texts_.emplace();
  Ref<TextAsset> table = access_.text(Join(kFolder, "langs"));
  if (!table) LogError("Can't load langs.csv!");
  for (const Translation& translation : LoadTranslations(table ? table->text : "")) {
    for (const auto& [name, text] : translation.texts) {
      texts_->emplace(std::pair(translation.language, name), text);
    }
  }
}

bool LocalizationController::IsExist(const std::string& key, Language language) {
  if (!texts_) Load();
  return texts_->contains({language, key});
}

LocalizationController::LocalizedString LocalizationController::GetLocalized(const std::string& key,
                                                                             Language language) {
  if (!IsExist(key, language)) language = languageDefault();
  return {language, key, IsExist(key, language) ? texts_->at({language, key}) : ""};
}

Ref<Sprite> LocalizationController::GetLocalizedSprite(const std::string& key, Language language) {
  if (key.empty()) {
    LogError("Invalid empty key");
    return nullptr;
  }
  Ref<TexData> pictures = access_.pictures(kFolder + key);
  if (pictures) return pictures->GetTex(language).sprite;
  LogError("No asset for ", key);
  return nullptr;
}

Language LocalizationController::languageSelected() const {
  return Language(access_.stored(kSelected, int(SystemLanguage())));
}

Language& LocalizationController::languageDefault() {
  if (default_ == Language::Unknown) {
    Ref<TextAsset> number = access_.text(Join(kFolder, "languageSelected"));
    default_ = Language((number ? ParseInt(number->text) : std::nullopt).value_or(int(Language::English)));
  }
  return default_;
}

std::vector<Language>& LocalizationController::languagesEnabled() {
  if (!enabled_) {
    Ref<TextAsset> list = access_.text(Join(kFolder, "languagesEnabled"));
    enabled_ = list ? FromJson<Languages>(list->text).langs : std::vector<Language>();
  }
  if (enabled_->empty()) enabled_->push_back(languageDefault());
  return *enabled_;
}

bool LocalizationController::isLanguageEnabled(Language language) {
  const std::vector<Language>& enabled = languagesEnabled();
  return std::find(enabled.begin(), enabled.end(), language) != enabled.end();
}

Language LocalizationController::Offered(Language wanted) {
  auto replacement = [](Language language) {
    bool hasOne = language == Language::Ukrainian || language == Language::Belarusian;
    return hasOne ? Language::Russian : language;
  };
  Language standard = languageDefault();
  for (Language language : {wanted, replacement(wanted), standard, replacement(standard)}) {
    if (isLanguageEnabled(language)) return language;
  }
  return languagesEnabled().front();
}

void LocalizationController::ChangeLanguage(Language language) {
  access_.store(kSelected, int(Offered(language)));
  onLanguageChanged();
}

std::string LocalizationController::GetLocalizedLanguageName(Language language) {
  if (language == Language::Russian) return "Русский";
  if (language == Language::Ukrainian) return "Українська";
  return NameOf(language);
}

// --- What stands in scenes ---

void ComponentLocalizator::LogError(const std::string& message) const {
  engine::LogError("###[Localizator]: ", message, " at path: ", object->Path().substr(1));
}

void TextLocalizator::Translate(Language language) {
  LocalizationController& kit = Kit();
  if (kit.IsExist(key, language) || kit.IsExist(key, kit.languageDefault())) {
    Get<Text>()->text = Replaced(kit.GetLocalizedString(key, language), "{0}", value);
  } else {
    LogError("No translation for key " + key);
  }
}

void ImageLocalizator::Translate(Language language) {
  Ref<Sprite> sprite = Kit().GetLocalizedSprite(key, language);
  if (!sprite) return;
  if (Ref<Image> image = Get<Image>()) image->sprite = sprite;
  else Get<SpriteView>()->sprite = sprite;
}

void LanguageChanger::OnCreate() { Get<DropDown>()->onChanged.Add(this, &LanguageChanger::OnChanged); }

void LanguageChanger::OnStart() {
  Ref<DropDown> control = Get<DropDown>();
  control->options.clear();
  int chosen = 0;
  for (Language language : Kit().languagesEnabled()) {
    if (language == Kit().languageSelected()) chosen = int(control->options.size());
    control->options.push_back(LocalizationController::GetLocalizedLanguageName(language));
  }
  control->value = chosen;
  control->Set(chosen);  // shows it
}

void LanguageChanger::OnChanged(int index) {
  Kit().ChangeLanguage(Kit().languagesEnabled().at(size_t(index)));
}

}  // namespace framework
