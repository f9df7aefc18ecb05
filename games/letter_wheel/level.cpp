#include "games/letter_wheel/level.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "engine/core/strings.h"

namespace words {

namespace {

std::vector<std::string> Entries(const std::string& line) {
  std::vector<std::string> entries;
  std::istringstream parts(line);
  for (std::string entry; std::getline(parts, entry, '|');)
    if (!entry.empty()) entries.push_back(entry);
  return entries;
}

// Every letter of the word lies on the wheel, each as often as it is needed.
bool CanBeSpelled(const Word& word, Word letters) {
  return std::ranges::all_of(word, [&](const std::string& letter) {
    const auto at = std::ranges::find(letters, letter);
    if (at == letters.end()) return false;
    letters.erase(at);
    return true;
  });
}

}  // namespace

std::string Upper(std::string text) { return engine::UpperCase(text); }

Word Letters(std::string_view word) {
  Word letters;
  for (size_t at = 0; at < word.size();) {
    const size_t begin = at;
    engine::NextLetter(word, at);
    letters.emplace_back(word.substr(begin, at - begin));
  }
  return letters;
}

GameLevel ReadLevel(std::string_view text) {
  std::istringstream lines{std::string(text)};
  GameLevel level;
  std::string answers, valid;
  std::getline(lines >> std::ws, level.word);
  std::getline(lines, answers);
  std::getline(lines, valid);
  for (std::string* line : {&level.word, &answers, &valid}) {
    while (!line->empty() && (line->back() == '\r' || line->back() == ' ')) line->pop_back();
  }
  level.answers = Entries(answers);
  level.validWords = Entries(valid);
  if (level.word.empty() || level.answers.empty()) throw std::runtime_error("expected letters and answers");
  for (const std::string& answer : level.answers) {
    if (!CanBeSpelled(Letters(answer), Letters(level.word)))
      throw std::runtime_error("\"" + answer + "\" can't be spelled with \"" + level.word + "\"");
  }
  return level;
}

}  // namespace words
