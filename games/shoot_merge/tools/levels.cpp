// Turns the drafts of levels.txt into the levels of the game:
//
//   shoot_merge_levels games/shoot_merge/tools/levels.txt games/shoot_merge/content/Json/Level.json
//
// Two bots play every draft many times at the game's own pace; the time limit is set so that the greedy one
// wins as often as the draft asks for. Prints how often both win.
#include <fstream>
#include <iostream>
#include <sstream>

#include "engine/scene/data.h"
#include "games/shoot_merge/bots.h"

namespace merge2048 {
namespace {

constexpr int kSeeds = 200;

struct Draft : Setup {
  int number = 0, reward = 0;
  int wins = 0;  // per cent that the greedy bot shall win
  std::string name, idea;
};

// The shots that levels 1, 3 and 5 dictate on their first play.
const std::map<int, std::vector<std::pair<int, int>>> kLessons{
    {1, {{4, 2}, {4, 2}, {8, 2}}}, {3, {{16, 2}, {16, 2}, {32, 2}}}, {5, {{32, 2}, {32, 2}, {64, 3}}}};

[[noreturn]] void Fail(const Draft& draft, const std::string& why) {
  throw std::runtime_error(Join("level ", draft.number, " \"", draft.name, "\": ", why));
}

void Check(const Draft& draft) {
  if (FindMerges(draft.start, 0)) Fail(draft, "equal neighbours in the start board");
  for (const Cell a : draft.goal.marks) {
    for (const Cell b : draft.goal.marks) {
      if (std::abs(a.column - b.column) + std::abs(a.row - b.row) == 1)
        Fail(draft, "marks side by side would merge");
    }
  }
  Round start;
  start.board = draft.start;
  if (draft.goal.IsReached(start)) Fail(draft, "won before the first shot");
  for (const ValuePer& drawn : draft.values) {
    for (int column = 0; column < kColumns; ++column) {
      Round round = start;
      round.Shoot(column, drawn.Value);
      round.Settle();
      if (draft.goal.IsReached(round)) Fail(draft, "won with a single shot");
    }
  }
  if (Tallest(draft.start) > 6) Fail(draft, "start board too tall");
}

// A draft is a line such as
//   7 Arrow: merge 64 x2, draws 4 8 8, speed 1, reward 10, wins 94
// then "- its idea", then the rows of its start board: a value or "." for nothing, with a "*" where a place
// mission marks it.
void ReadHead(Draft& draft, std::istream& words) {
  words >> draft.number >> std::ws;
  std::getline(words, draft.name, ':');
  draft.values.clear();
  for (std::string part; std::getline(words, part, ',');) {
    std::istringstream rest(part);
    std::string key;
    rest >> key;
    if (key == "draws") {
      for (int value; rest >> value;) draft.values.push_back({value, 1});
    } else if (key == "speed") rest >> draft.speed;
    else if (key == "reward") rest >> draft.reward;
    else if (key == "wins") rest >> draft.wins;
    else if (key == "place" || key == "merge" || key == "have") {
      char times = 0;
      draft.goal.type = key == "place"   ? Missiontype::Position
                        : key == "merge" ? Missiontype::Mergenum
                                         : Missiontype::Existnum;
      rest >> draft.goal.value >> times >> draft.goal.count;
    } else Fail(draft, "unknown word " + key);
  }
}

std::vector<Draft> ReadDrafts(std::istream& file) {
  std::vector<Draft> drafts;
  int row = 0;
  for (std::string line; std::getline(file, line);) {
    if (line.empty() || line[0] == '#') continue;
    std::istringstream words(line);
    if (line[0] == '-') {
      drafts.back().idea = line.substr(2);
    } else if (line[0] != ' ') {
      ReadHead(drafts.emplace_back(), words);
      row = 0;
    } else {
      Draft& draft = drafts.back();
      std::string cell;
      for (int column = 0; words >> cell; ++column) {
        if (cell.back() == '*') draft.goal.marks.push_back({column, row});
        if (!std::isdigit(static_cast<unsigned char>(cell[0]))) continue;
        if (int(draft.start[size_t(column)].size()) != row) Fail(draft, "a brick hangs in the air");
        draft.start[size_t(column)].push_back(std::stoi(cell));
      }
      ++row;
      if (draft.goal.type == Missiontype::Position) draft.goal.count = int(draft.goal.marks.size());
    }
  }
  return drafts;
}

// A first play, with its lesson, and a later one take turns.
Outcome PlayDraft(Draft draft, const Bot& bot, int seed) {
  const auto lesson = kLessons.find(draft.number);
  if (lesson != kLessons.end() && seed % 2 == 0) draft.lesson = lesson->second;
  const Outcome outcome = PlayOut(draft, bot, uint64_t(seed + 1));
  if (outcome.isWon && outcome.shots <= int(draft.lesson.size()))
    Fail(draft, "complete before its lesson ends");
  return outcome;
}

// The clock at which the wanted share of games is won. Easy levels leave at least a minute: a newcomer thinks
// longer than the bot. The slowest wins never set the limit.
float TimeLimit(Draft draft) {
  draft.time = 400;
  std::vector<float> clocks;
  for (int seed = 0; seed < kSeeds; ++seed) {
    if (const Outcome outcome = PlayDraft(draft, kGreedy, seed); outcome.isWon)
      clocks.push_back(outcome.clock);
  }
  if (clocks.empty()) Fail(draft, "never won");
  std::sort(clocks.begin(), clocks.end());
  const size_t enough = std::min(size_t(draft.wins * kSeeds / 100), clocks.size() * 97 / 100);
  return std::max(std::ceil(clocks[enough]), draft.wins >= 90 ? 60.f : 20.f);
}

int PercentWon(const Draft& draft, const Bot& bot) {
  int won = 0;
  for (int seed = kSeeds; seed < 2 * kSeeds; ++seed) won += PlayDraft(draft, bot, seed).isWon;
  return won * 100 / kSeeds;
}

// Cells in reading order, five to a row.
template <class Value>
std::string CellList(int rows, Value value) {
  std::string list;
  for (int i = 0; i < rows * kColumns; ++i) {
    const int cell = value(Cell{i % kColumns, i / kColumns});
    list += Join(i > 0 ? "," : "", cell > 0 ? Join(cell) : "");
  }
  return list;
}

ShootLevel Record(const Draft& draft) {
  ShootLevel level;
  level.Level = draft.number;
  level.Speedlevel = draft.speed;
  level.Time = draft.time;
  level.type = draft.goal.type;
  level.Reward = draft.reward;
  level.Picture =
      CellList(std::max(Tallest(draft.start), 1), [&](Cell cell) { return At(draft.start, cell); });
  level.detail = Join(draft.goal.value, ",", draft.goal.count);
  if (draft.goal.type == Missiontype::Position) {
    int rows = 0;
    for (const Cell mark : draft.goal.marks) rows = std::max(rows, mark.row + 1);
    level.detail = CellList(rows, [&](Cell cell) {
      const auto isHere = [&](Cell mark) { return mark.column == cell.column && mark.row == cell.row; };
      return std::any_of(draft.goal.marks.begin(), draft.goal.marks.end(), isHere) ? draft.goal.value : 0;
    });
  }
  constexpr std::array<int ShootLevel::*, 13> kWeights{
      &ShootLevel::N2,    &ShootLevel::N4,    &ShootLevel::N8,   &ShootLevel::N16,  &ShootLevel::N32,
      &ShootLevel::N64,   &ShootLevel::N128,  &ShootLevel::N256, &ShootLevel::N512, &ShootLevel::N1024,
      &ShootLevel::N2048, &ShootLevel::N4096, &ShootLevel::N8192};
  for (const ValuePer& drawn : draft.values) level.*kWeights[size_t(Log2(drawn.Value) - 1)] += drawn.Per;
  return level;
}

int Main(const std::string& drafts, const std::string& levels) {
  std::ifstream source(drafts);
  std::string records;
  int number = 0;
  for (Draft& draft : ReadDrafts(source)) {
    if (draft.number != ++number) Fail(draft, "out of order");
    Check(draft);
    draft.time = TimeLimit(draft);
    const int greedy = PercentWon(draft, kGreedy), careless = PercentWon(draft, kCareless);
    std::cout << number << '\t' << draft.time << " s\t" << greedy << " % (wanted " << draft.wins << ")\t"
              << careless << " %\t" << draft.name << std::endl;
    records += Join(records.empty() ? "" : ",\n", ToJson(Record(draft)));
  }
  if (number == 0 || number % 25 != 0)
    throw std::runtime_error("the game shows full pages of 25 levels only");
  std::ofstream(levels) << "{\"Data\": [\n" << records << "\n]}\n";
  return 0;
}

}  // namespace
}  // namespace merge2048

int main(int count, char** arguments) try {
  if (count != 3) throw std::runtime_error("shoot_merge_levels DRAFTS LEVELS");
  return merge2048::Main(arguments[1], arguments[2]);
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
