// How the answers of a level cross each other.
#pragma once

#include <map>
#include <optional>

#include "games/letter_wheel/level.h"

namespace words {

// A cell of the crossword; x grows to the right, y upwards.
struct Position {
  int x = 0, y = 0;
  auto operator<=>(const Position&) const = default;
};

struct CrossedWord {
  Position position;  // of its first letter
  Word word;
  bool horizontal = true;  // otherwise it reads downwards

  Position CellOf(int letter) const {
    return horizontal ? Position{position.x + letter, position.y} : Position{position.x, position.y - letter};
  }
};

// Lays words out one by one, the longest first, each where the whole stays smallest. A word that finds no
// place is left out.
class CrosswordGenerator {
 public:
  void SetWords(const std::vector<std::string>& newWords);
  const std::vector<CrossedWord>& Generate();

  std::vector<Word> words, boardWords;
  std::vector<CrossedWord> crossedWords;  // in the order in which they were placed
  std::map<Position, std::string> boardLetters;

 private:
  bool InsertWordToBoard(const Word& word);
  std::optional<CrossedWord> BestPlace(const Word& word) const;
  bool CheckValidPosition(const CrossedWord& candidate) const;
  int GetScore(const CrossedWord& candidate) const;  // the lower, the better
  bool IsTaken(int x, int y) const { return boardLetters.contains({x, y}); }
};

}  // namespace words
