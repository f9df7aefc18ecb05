#include "games/move_lines/texts.h"

#include <map>

#include "engine/scene/data.h"

namespace line {
namespace {

using Texts = std::map<std::string, std::string, std::less<>>;

// Two lists of equal length: {"key": [...], "text": [...]}
Texts Read(const std::string& json) {
  Texts texts;
  const auto record = nlohmann::json::parse(json, nullptr, false);
  if (!record.is_object() || !record.contains("key") || !record.contains("text")) return texts;
  const auto &keys = record["key"], &values = record["text"];
  for (size_t i = 0; i < keys.size() && i < values.size(); ++i) {
    if (keys[i].is_string() && values[i].is_string()) texts.emplace(keys[i], values[i]);
  }
  return texts;
}

const PerApp<std::optional<Texts>> english;

}  // namespace

std::string LanguageManager::GetText(std::string_view key) {
  if (!*english) {
    const auto file = framework::LoadedResources()->Load<TextAsset>("Assets/Line/Resources/Language/English");
    english = file ? Read(file->text) : Texts();
  }
  const auto found = (*english)->find(key);
  return found == (*english)->end() ? "" : found->second;
}

void LanguageText::OnStart() {
  if (Ref<Text> text = object->GetBelow<Text>(false)) text->text = LanguageManager::GetText(key);
}

REGISTER(LanguageText, key);

}  // namespace line
