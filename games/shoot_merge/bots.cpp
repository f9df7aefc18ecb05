#include "games/shoot_merge/bots.h"

namespace merge2048 {

namespace {

constexpr float kStep = 1.f / GameConstant::LowLevelFrameRate;
constexpr int kAnimation = 7;  // frames that a flight, a slide or a pulse takes

// What a step of merges makes: the bricks that have grown.
template <class Visit>
void ForEachGrown(const Board& board, const Fates& fates, Visit visit) {
  for (size_t column = 0; column < board.size(); ++column) {
    for (size_t row = 0; row < board[column].size(); ++row) {
      if (const int doublings = fates[column][row].doublings) visit(board[column][row] << doublings);
    }
  }
}

Board AfterShot(Board board, int column, int value, std::map<int, int>& merged) {
  board[size_t(column)].push_back(value);
  while (const std::optional<Fates> fates = FindMerges(board, column)) {
    ForEachGrown(board, *fates, [&](int grown) { ++merged[grown]; });
    board = AfterMerges(board, *fates);
  }
  return board;
}

// How near a marked cell is to holding its value.
double MarkWorth(const Setup& setup, const Board& board, Cell mark) {
  const int value = At(board, mark);
  if (value == 0) return -2 * (mark.row - int(board[size_t(mark.column)].size()));
  if (value > setup.value) return -25;
  if (value == setup.value) return 0;  // counted with the mission
  int rolling = 0;                     // sum of the bricks that can roll up into the marked one
  for (Cell cell = mark; At(board, cell) > 0; ++cell.row) {
    if (cell.row > mark.row && At(board, cell) > At(board, {cell.column, cell.row - 1}))
      return 20. * rolling / setup.value - 10;
    rolling += At(board, cell);
  }
  return 20. * rolling / setup.value;
}

// How pleased a player is with a still board: few bricks, the larger ones above the smaller, the mission
// nearer.
double Worth(const Setup& setup, const Board& board, const std::map<int, int>& merged, float room) {
  double worth = 25 * std::min(setup.Done(board, merged), setup.count);
  for (int column = 0; column < kColumns; ++column) {
    const int height = int(board[size_t(column)].size());
    worth -= .25 * height * height;
    for (int row = 0; row < height; ++row) {
      const int own = Log2(At(board, {column, row}));
      worth -= 3;
      if (row > 0) {
        const int above = Log2(At(board, {column, row - 1}));
        worth += above == own + 1 ? 1.5 : above > own ? -.2 * (above - own) : -1.2 * (own - above);
      }
      if (const int right = At(board, {column + 1, row}); right > 0 && std::abs(Log2(right) - own) == 1)
        worth += .5;
      const int missing = setup.value > 0 ? Log2(setup.value) - own : 0;
      if (setup.marks.empty() && missing > 0) worth += 8 * std::pow(.55, missing);
    }
  }
  for (const Cell mark : setup.marks) worth += MarkWorth(setup, board, mark);
  return worth - .15 * std::max(2 * GameConstant::BrickSize - room, 0.f);
}

}  // namespace

int At(const Board& board, Cell cell) {
  if (cell.column < 0 || cell.column >= kColumns || cell.row < 0) return 0;
  const std::vector<int>& column = board[size_t(cell.column)];
  return cell.row < int(column.size()) ? column[size_t(cell.row)] : 0;
}

int Tallest(const Board& board) {
  size_t most = 0;
  for (const std::vector<int>& column : board) most = std::max(most, column.size());
  return int(most);
}

int Setup::Done(const Board& board, const std::map<int, int>& merged) const {
  if (mission == Missiontype::Mergenum) {
    const auto times = merged.find(value);
    return times == merged.end() ? 0 : times->second;
  }
  int done = 0;
  if (mission == Missiontype::Position) {
    for (const Cell mark : marks) done += At(board, mark) == value;
  } else if (mission == Missiontype::Existnum) {
    for (const std::vector<int>& column : board) done += int(std::count(column.begin(), column.end(), value));
  }
  return done;
}

Setup SetupOf(const ShootLevel& level) {
  Setup setup;
  for (const auto& [number, column] : level.Columns()) setup.start[size_t(number)] = column;
  setup.values = level.Values();
  setup.speed = level.Speedlevel;
  setup.time = level.Time;
  setup.mission = level.type;
  for (const auto& [key, number] : level.Mission()) {
    if (number == 0) continue;
    if (level.type == Missiontype::Position) setup.marks.push_back({key % kColumns, key / kColumns});
    setup.value = level.type == Missiontype::Position ? number : key;
    setup.count = level.type == Missiontype::Position ? int(setup.marks.size()) : number;
  }
  return setup;
}

int Greedy(const View& view, engine::Random&) {
  int best = 0;
  double most = -1e9;
  for (const int column : {2, 1, 3, 0, 4}) {
    std::map<int, int> merged = view.merged;
    const Board after = AfterShot(view.board, column, view.value, merged);
    const float room = view.room + float((Tallest(view.board) - Tallest(after)) * GameConstant::BrickSize);
    if (const double worth = Worth(view.setup, after, merged, room); worth > most)
      most = worth, best = column;
  }
  return best;
}

int Careless(const View& view, engine::Random& random) {
  return random.Below(3) == 0 ? random.Below(kColumns) : Greedy(view, random);
}

// The clock of a level runs, and the end is tested, only while the player aims and when the board has come to
// rest.
Outcome PlayOut(const Setup& setup, const Bot& bot, uint64_t seed, int mostShots) {
  enum class State { kWait, kAim, kCheck, kAnimate };
  engine::Random random(seed);
  Board board = setup.start;
  std::map<int, int> merged;
  std::optional<Fates> moving;
  Outcome outcome;
  State state = State::kWait;
  float depth = 0, y = 0;
  int animation = 0, lastShot = -1;
  bool isHit = false;

  const auto room = [&] {
    return y - float(GameConstant::BrickSize * Tallest(board) + GameConstant::GameOverHeight);
  };
  const auto isLost = [&] {
    outcome.clock += kStep;
    return room() <= 0 || outcome.clock > setup.time;
  };
  const auto think = [&] { return random.Int(bot.fastest, bot.slowest + 1); };
  int next = DrawValue(setup.values, random), thinking = think();
  const auto shoot = [&] {
    int column, value = next;
    if (outcome.shots < int(setup.lesson.size())) {
      std::tie(value, column) = setup.lesson[size_t(outcome.shots)];
    } else {
      column = bot.choose({setup, board, merged, next, room()}, random);
      next = DrawValue(setup.values, random);
    }
    board[size_t(column)].push_back(value);
    lastShot = column;
    isHit = true;
    animation = kAnimation;
    thinking = think();
    state = State::kAnimate;
    ++outcome.shots;
  };
  const auto settle = [&] {
    if (std::exchange(isHit, false)) depth = std::max(depth - kHitLift, 0.f);
    if (!moving) return false;
    ForEachGrown(board, *moving, [&](int grown) {
      depth = std::max(depth - float(Log2(grown)) * kCombineLift, 0.f);
      ++merged[grown];
      outcome.score += grown;
      outcome.highest = std::max(outcome.highest, grown);
    });
    board = AfterMerges(board, *moving);
    moving.reset();
    return true;
  };

  for (; outcome.shots < mostShots; outcome.seconds += kStep) {
    const bool sinks = state != State::kWait;
    switch (state) {
      case State::kWait:
        if (--thinking <= 0) shoot();
        break;
      case State::kAim:
        if (isLost()) return outcome;
        if (--thinking <= 0) shoot();
        break;
      case State::kAnimate:
        if (animation == 0) state = State::kCheck;
        break;
      case State::kCheck:
        if (settle() || (moving = FindMerges(board, lastShot))) {
          animation = kAnimation;
          state = State::kAnimate;
          break;
        }
        if (setup.mission != Missiontype::None && setup.Done(board, merged) >= setup.count) {
          outcome.isWon = true;
          return outcome;
        }
        if (isLost()) return outcome;
        state = outcome.shots < int(setup.lesson.size()) ? State::kWait : State::kAim;
    }
    if (sinks) {
      depth += kDownSpeed * 6 * kSpeedScale[size_t(setup.speed - 1)] * kStep;
      y += (-std::floor(depth) - y) * .3f;
    }
    animation = std::max(animation - 1, 0);
  }
  return outcome;
}

}  // namespace merge2048
