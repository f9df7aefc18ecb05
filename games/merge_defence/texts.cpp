#include "games/merge_defence/texts.h"

#include "engine/scene/data.h"
#include "games/merge_defence/amount.h"
#include "games/merge_defence/events.h"
#include "games/merge_defence/saved.h"

namespace cardefender {

void ApplicationLanguage::OnCreate() {
  Singleton::OnCreate();
  if (Read(player->DefaultLanguage)) return;
  LogError("There are no texts in the language ", player->DefaultLanguage);
  player->DefaultLanguage = LanguageEnums.GetKey(LanguageId::English);  // what is stored stays
  Read(player->DefaultLanguage);
}

bool ApplicationLanguage::Read(const std::string& code) {
  Ref<TextAsset> file = Stage().Home()->Load<TextAsset>("texts/" + code);
  if (!file) return false;
  texts_.clear();
  ReadValue(texts_, ParseData(file->text));
  return true;
}

std::vector<std::string> ApplicationLanguage::GetSupportLanguage() const {
  std::vector<std::string> codes;
  for (const Ref<TextAsset>& file : Stage().Home()->LoadAll<TextAsset>("texts/"))
    codes.push_back(file->ShortName());
  return codes;
}

void ApplicationLanguage::ChangeLanguage(const std::string& code) {
  Read(code);
  player->SaveDefaultLanguage(code);
  PostActionEvent(ActionID::RefreshLanguage);
}

const std::string& ApplicationLanguage::Get(const std::string& key) const {
  auto text = texts_.find(key);
  return text == texts_.end() ? key : text->second;
}

std::string ApplicationLanguage::GetRandom(const std::string& series) const {
  int count = 0;
  while (texts_.contains(Join(series, "_", count + 1))) ++count;
  return count == 0 ? std::string() : Get(Join(series, "_", Dice().Int(1, count + 1)));
}

std::string Say(const std::string& key, std::initializer_list<std::string_view> values) {
  auto language = ApplicationLanguage::InstanceAwake();
  return Filled(language ? language->Get(key) : key, values);
}

void LanguageText::OnCreate() {
  RegisterActionEvent(ActionID::RefreshLanguage, this, &LanguageText::Refresh);
  Refresh();
}
void LanguageText::Refresh() { Get<Text>()->text = Say(key, {value}); }

REGISTER(ApplicationLanguage);
REGISTER(LanguageText, key, value);

}  // namespace cardefender
