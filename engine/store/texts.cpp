#include "engine/store/texts.h"

#include "engine/core/log.h"
#include "engine/store/files.h"

namespace engine {

namespace {
constexpr std::string_view kHeading = "# ";
}

std::vector<NamedText> ReadTexts(std::string_view file) {
  std::vector<NamedText> texts;
  while (!file.empty()) {
    const size_t length = std::min(file.find('\n'), file.size() - 1) + 1;
    const std::string_view line = file.substr(0, length);
    file.remove_prefix(length);
    if (line.starts_with(kHeading)) {
      const size_t end = line.find_last_not_of(" \r\n") + 1;
      texts.push_back({std::string(line.substr(kHeading.size(), end - kHeading.size())), ""});
    } else if (!texts.empty()) {
      texts.back().text += line;
    } else {
      throw FileError("expected a name, \"# Level_1\", before the first text");
    }
  }
  return texts;
}

std::string WriteTexts(const std::vector<NamedText>& texts) {
  std::string file;
  for (const auto& [name, text] : texts) {
    file += Join(kHeading, name, "\n", text);
    if (!text.ends_with('\n')) file += '\n';
  }
  return file;
}

}  // namespace engine
