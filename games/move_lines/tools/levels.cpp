// Makes the levels of the lines:
//
//   move_lines_levels games/move_lines/content/Assets/Line/Resources/LevelData
//
// Pulls the lines of a simple figure at random; where they end is the goal, and the pulls are the hints. The
// same program always makes the same levels.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "games/move_lines/level.h"

namespace line {
namespace {

using engine::Random;

constexpr int kLevelsInMode = 36;

// Figures to begin with, from the simplest on.
const std::vector<Figure> kBeginnings{{{10, 14}},
                                      {{2, 22}},
                                      {{6, 18}},
                                      {{6, 8}, {16, 18}},
                                      {{6, 16}, {8, 18}},
                                      {{16, 18}, {16, 7}, {7, 18}},
                                      {{6, 8}, {8, 18}, {18, 16}, {16, 6}},
                                      {{7, 11}, {11, 17}, {17, 13}, {13, 7}}};

// Whether a line ends on another one or lies on it: the goal would be hard to read.
bool IsUnclear(const Figure& figure) {
  for (size_t i = 0; i < figure.size(); ++i) {
    for (size_t j = 0; j < figure.size(); ++j) {
      if (i == j) continue;
      const Vec2 a = PlaceOf(figure[i].a), b = PlaceOf(figure[i].b);
      if (figure[i] == figure[j] || IsBetween(a, b, PlaceOf(figure[j].a)) ||
          IsBetween(a, b, PlaceOf(figure[j].b)))
        return true;
    }
  }
  return false;
}

std::vector<Pull> PullAtRandom(Figure& figure, int count, Random& random) {
  std::vector<Pull> pulls;
  for (int tries = 0; int(pulls.size()) < count && tries < 400; ++tries) {
    const Edge edge = figure[size_t(random.Int(0, int(figure.size())))];
    const Pull pull{edge.a, edge.b, random.Int(0, kPoints)};
    Figure next = figure;
    // A point on the line itself would change nothing that can be seen.
    if (IsBetween(PlaceOf(edge.a), PlaceOf(edge.b), PlaceOf(pull.to)) || !Apply(next, pull) ||
        IsUnclear(next))
      continue;
    figure = next;
    pulls.push_back(pull);
  }
  return pulls;
}

LevelModule MakeLevel(GameMode mode, int number, Random& random) {
  if (number == 1 && mode == GameMode::Normal)
    return {{{6, 2}, {2, 8}, {8, 14}, {14, 18}, {18, 22}, {22, 16}, {16, 10}, {10, 6}},
            {{6, 8}, {8, 18}, {16, 18}, {6, 16}},
            {{6, 8, 2}, {18, 8, 14}, {16, 18, 22}, {6, 16, 10}},
            {},
            {}};
  if (number == 1 && mode == GameMode::Double)
    return {{{6, 12}, {8, 12}, {16, 12}, {18, 12}}, {{6, 8}}, {{6, 8, 12}}, {{16, 18}}, {{16, 18, 12}}};

  const int pulls = 2 + (number - 1) / 6 + (mode == GameMode::Copy ? 1 : 0);
  while (true) {
    LevelModule level;
    const int most = std::min(int(kBeginnings.size()), 3 + number / 5);
    level.init_line = kBeginnings[size_t(random.Int(0, most))];
    Figure first = level.init_line, second;
    if (mode == GameMode::Double) {
      level.init_line_2 = kBeginnings[size_t(random.Int(0, most))];
      second = level.init_line_2;
      Figure both = first;
      both.insert(both.end(), second.begin(), second.end());
      if (IsUnclear(both)) continue;
      level.tips_2 = PullAtRandom(second, pulls / 2, random);
    }
    const int inFirst = pulls - (mode == GameMode::Double ? pulls / 2 : 0);
    level.tips = PullAtRandom(first, inFirst, random);
    level.goal_line = first;
    level.goal_line.insert(level.goal_line.end(), second.begin(), second.end());
    if (int(level.tips.size() + level.tips_2.size()) == pulls && !IsUnclear(level.goal_line) &&
        IsSound(level))
      return level;
  }
}

void MakeLevels(const std::filesystem::path& folder) {
  Random random(20);
  std::set<std::string> known;
  for (auto [mode, name] : {std::pair{GameMode::Normal, "NormalMode"}, std::pair{GameMode::Copy, "CopyMode"},
                            std::pair{GameMode::Double, "DoubleMode"}}) {
    std::filesystem::create_directories(folder / name);
    for (int number = 1; number <= kLevelsInMode; ++number) {
      std::string text;
      do text = WriteLevel(MakeLevel(mode, number, random));
      while (!known.insert(text).second);
      std::ofstream file(folder / name / engine::Join("Level_", number < 10 ? "0" : "", number, ".json"));
      if (!(file << text << std::flush)) throw std::runtime_error("cannot write to " + folder.string());
    }
  }
}

}  // namespace
}  // namespace line

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "usage: move_lines_levels FOLDER\n";
    return 2;
  }
  try {
    line::MakeLevels(arguments[1]);
  } catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
  }
}
