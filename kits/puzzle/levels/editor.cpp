#include "kits/puzzle/levels/editor.h"

#include <charconv>
#include <filesystem>
#include <map>

#include "engine/store/files.h"
#include "engine/store/texts.h"

namespace puzzle {

namespace {

const PerApp<std::map<std::string, std::string>> written;

}  // namespace

std::string LevelTexts::Read(const std::string& path) {
  const auto found = written->find(path);
  return found == written->end() ? CUtils::ReadFileContent(path) : found->second;
}

void LevelTexts::Write(const std::string& content, const std::string& path, const std::string& text) {
  (*written)[path] = text;
  if (!std::filesystem::is_directory(content)) return;
  const size_t slash = path.rfind('/');
  const std::string file = Join(content, "/", path.substr(0, slash), ".texts"), name = path.substr(slash + 1);
  std::vector<NamedText> texts;
  if (std::filesystem::exists(file)) texts = ReadTexts(ReadFile(file));
  auto level = std::ranges::find(texts, name, &NamedText::name);
  if (level == texts.end()) level = texts.insert(level, {name, {}});
  level->text = text;
  WriteFile(file, WriteTexts(texts));
}

int NumberIn(const Ref<TextField>& field, int otherwise) {
  int number = otherwise;
  std::from_chars(field->text.data(), field->text.data() + field->text.size(), number);
  return number;
}

}  // namespace puzzle
