// Plays all levels with a bot and prints how they went:
//
//   match3_levels games/match3/content/levels.texts [games a level, 100] [first] [last]
//
// "needs" says how many moves win half, 60, 70, 80, 90 and 95 % of the games, to choose those of a new level
// by; the scores are those that 3, 30 and 70 % of the won games stay below. tools/levels.py --apply takes
// stars and wins from there.
#include <atomic>
#include <iostream>
#include <thread>

#include "engine/store/files.h"
#include "engine/store/texts.h"
#include "games/match3/board/bot.h"

namespace duvovorarevuvuvi {
namespace {

constexpr int kMostMoves = 60;

template <class T>
T Part(std::vector<T> sorted, double part) {
  std::sort(sorted.begin(), sorted.end());
  return sorted.empty() ? T() : sorted[size_t(part * double(sorted.size() - 1))];
}

std::string Measure(const std::string& text, int number, int games) {
  std::map<std::string, std::string> names;
  const Level level = ReadLevel(text, names);
  std::vector<int> needs, scores;
  int won = 0, deals = 0;
  for (int game = 0; game < games; ++game) {
    // Without an end first: how many moves would it have taken?
    const Outcome free = PlayLevel(level, kMostMoves, uint64_t(1000 * number + game));
    needs.push_back(free.isWon ? free.moves : kMostMoves + 1);
    deals += free.deals;
    if (needs.back() > level.moves) continue;
    ++won;
    scores.push_back(PlayLevel(level, level.moves, uint64_t(1000 * number + game)).score);
  }
  char line[200];
  std::snprintf(line, sizeof line,
                "%3d  moves %2d  won %3d %%  needs %2d %2d %2d %2d %2d %2d  scores %5d %5d %5d  deals %.2f",
                number, level.moves, won * 100 / games, Part(needs, 0.5), Part(needs, 0.6), Part(needs, 0.7),
                Part(needs, 0.8), Part(needs, 0.9), Part(needs, 0.95), Part(scores, 0.03), Part(scores, 0.3),
                Part(scores, 0.7), double(deals) / games);
  return line;
}

}  // namespace
}  // namespace duvovorarevuvuvi

int main(int count, char** arguments) {
  using namespace duvovorarevuvuvi;
  if (count < 2) {
    std::cerr << "expected the file with the levels\n";
    return 1;
  }
  const auto number = [&](int i, int otherwise) { return count > i ? std::atoi(arguments[i]) : otherwise; };
  const int games = number(2, 100), first = number(3, 1), last = number(4, 100);
  const std::vector<NamedText> levels = ReadTexts(ReadFile(arguments[1]));  // level 1 is the first
  std::vector<std::string> lines(size_t(last - first + 1));
  std::atomic<int> next = first;
  std::vector<std::thread> players;
  for (int i = 0; i < 3; ++i) {
    players.emplace_back([&] {
      for (int level; (level = next++) <= last;)
        lines[size_t(level - first)] = Measure(levels.at(size_t(level - 1)).text, level, games);
    });
  }
  for (std::thread& player : players) player.join();
  for (const std::string& line : lines) std::cout << line << "\n";
}
