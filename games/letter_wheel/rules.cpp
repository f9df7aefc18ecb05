#include "games/letter_wheel/rules.h"

#include <algorithm>
#include <limits>

namespace words {

void CrosswordGenerator::SetWords(const std::vector<std::string>& newWords) {
  words.clear();
  for (const std::string& word : newWords) words.push_back(Letters(word));
}

const std::vector<CrossedWord>& CrosswordGenerator::Generate() {
  std::stable_sort(words.begin(), words.end(),
                   [](const Word& a, const Word& b) { return a.size() > b.size(); });
  // Each word that has found its place may have made room for one that was passed over.
  for (size_t next = 0; next < words.size();) {
    const bool isPlaced = std::find(boardWords.begin(), boardWords.end(), words[next]) != boardWords.end();
    next = !isPlaced && InsertWordToBoard(words[next]) ? 0 : next + 1;
  }
  return crossedWords;
}

bool CrosswordGenerator::InsertWordToBoard(const Word& word) {
  const std::optional<CrossedWord> place =
      crossedWords.empty() ? CrossedWord{{0, 0}, word, true} : BestPlace(word);
  if (!place) return false;
  boardWords.push_back(word);
  crossedWords.push_back(*place);
  for (int i = 0; i < int(word.size()); ++i) boardLetters.emplace(place->CellOf(i), word[size_t(i)]);
  return true;
}

std::optional<CrossedWord> CrosswordGenerator::BestPlace(const Word& word) const {
  std::optional<CrossedWord> best;
  int bestScore = std::numeric_limits<int>::max();
  for (const CrossedWord& placed : crossedWords) {
    for (int i = 0; i < int(word.size()); ++i) {
      for (int j = 0; j < int(placed.word.size()); ++j) {
        if (word[size_t(i)] != placed.word[size_t(j)]) continue;
        const Position cell = placed.CellOf(j);
        const CrossedWord candidate = placed.horizontal ? CrossedWord{{cell.x, cell.y + i}, word, false}
                                                        : CrossedWord{{cell.x - i, cell.y}, word, true};
        if (!CheckValidPosition(candidate)) continue;
        const int score = GetScore(candidate);
        if (score >= bestScore) continue;
        bestScore = score;
        best = candidate;
      }
    }
  }
  return best;
}

// A new letter never touches a parallel word, and no word goes on where another one ends.
bool CrosswordGenerator::CheckValidPosition(const CrossedWord& candidate) const {
  const int last = int(candidate.word.size()) - 1;
  const int alongX = candidate.horizontal ? 1 : 0, alongY = candidate.horizontal ? 0 : -1;
  for (int i = 0; i <= last; ++i) {
    const Position cell = candidate.CellOf(i);
    const auto taken = boardLetters.find(cell);
    if (taken != boardLetters.end() && taken->second != candidate.word[size_t(i)]) return false;
    if (i == 0 && IsTaken(cell.x - alongX, cell.y - alongY)) return false;
    if (i == last && IsTaken(cell.x + alongX, cell.y + alongY)) return false;
    const bool hasNeighbour =
        IsTaken(cell.x + alongY, cell.y + alongX) || IsTaken(cell.x - alongY, cell.y - alongX);
    if (taken == boardLetters.end() && hasNeighbour) return false;
  }
  return true;
}

int CrosswordGenerator::GetScore(const CrossedWord& candidate) const {
  constexpr int kMostWider = 4;  // columns than rows
  int xMin = std::numeric_limits<int>::max(), xMax = std::numeric_limits<int>::min();
  int yMin = xMin, yMax = xMax;
  auto include = [&](const CrossedWord& word) {
    const int length = int(word.word.size());
    if (word.horizontal) {
      xMin = std::min(xMin, word.position.x);
      xMax = std::max(xMax, word.position.x + length);
    } else {
      yMin = std::min(yMin, word.position.y - length);
      yMax = std::max(yMax, word.position.y);
    }
  };
  include(candidate);
  for (const CrossedWord& placed : crossedWords) include(placed);
  const int width = xMax - xMin, height = yMax - yMin;
  int score = width + height;
  if (width < height) score += height - width + 5;
  if (width - height > kMostWider) score += width - height + 1;
  return score;
}

}  // namespace words
