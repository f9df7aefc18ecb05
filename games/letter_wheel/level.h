// The record of a level. Its text file has three lines, whose entries are divided by "|": the wheel's
// letters, the answers, and the further words that count.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace words {

struct GameLevel {
  std::string word;
  std::vector<std::string> answers, validWords;  // without empty entries
};

// Throws std::runtime_error, which says what is wrong, for a level that can't be played.
GameLevel ReadLevel(std::string_view text);

std::string Upper(std::string text);
using Word = std::vector<std::string>;  // its letters
// Of any alphabet: one letter may take several bytes.
Word Letters(std::string_view word);

}  // namespace words
