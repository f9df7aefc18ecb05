#include "kits/puzzle/levels/editor.h"

#include <charconv>
#include <filesystem>
#include <map>

#include "engine/store/files.h"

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
  if (std::filesystem::is_directory(content)) WriteFile(Join(content, "/", path, ".txt"), text + "\n");
}

int NumberIn(const Ref<TextField>& field, int otherwise) {
  int number = otherwise;
  std::from_chars(field->text.data(), field->text.data() + field->text.size(), number);
  return number;
}

}  // namespace puzzle
