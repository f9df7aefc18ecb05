#include "games/shoot_merge/bots.h"

namespace merge2048 {

namespace {

constexpr float kStep = 1.f / GameConstant::LowLevelFrameRate;
constexpr int kMostShots = 2000;
constexpr int kAnimation = 7;  // frames that a flight, a slide or a pulse takes

// How near a marked cell is to holding its value.
double MarkWorth(const Goal& goal, const Board& board, Cell mark) {
  const int value = At(board, mark);
  if (value == 0) return -2 * (mark.row - int(board[size_t(mark.column)].size()));
  if (value > goal.value) return -25;
  if (value == goal.value) return 0;  // counted with the mission
  int rolling = 0;                    // sum of the bricks that can roll up into the marked one
  for (Cell cell = mark; At(board, cell) > 0; ++cell.row) {
    if (cell.row > mark.row && At(board, cell) > At(board, {cell.column, cell.row - 1}))
      return 20. * rolling / goal.value - 10;
    rolling += At(board, cell);
  }
  return 20. * rolling / goal.value;
}

// How pleased a player is with a still board: few bricks, the larger ones above the smaller, the mission
// nearer.
double Worth(const Setup& setup, const Round& round, float room) {
  const Board& board = round.board;
  double worth = 25 * std::min(setup.goal.Done(round), setup.goal.count);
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
      const int missing = setup.goal.value > 0 ? Log2(setup.goal.value) - own : 0;
      if (setup.goal.marks.empty() && missing > 0) worth += 8 * std::pow(.55, missing);
    }
  }
  for (const Cell mark : setup.goal.marks) worth += MarkWorth(setup.goal, board, mark);
  return worth - .15 * std::max(2 * GameConstant::BrickSize - room, 0.f);
}

}  // namespace

Setup SetupOf(const ShootLevel& level) {
  Setup setup;
  for (const auto& [number, column] : level.Columns()) setup.start[size_t(number)] = column;
  setup.values = level.Values();
  setup.speed = level.Speedlevel;
  setup.time = level.Time;
  if (const std::vector<Goal> goals = level.Goals(); !goals.empty()) setup.goal = goals.front();
  return setup;
}

// The room is not that of the round after the shot: of two equally good columns the rounding decides, and the
// times of all levels hang on it.
int Greedy(const View& view, engine::Random&) {
  int best = 0;
  double most = -1e9;
  for (const int column : {2, 1, 3, 0, 4}) {
    Round after = view.round;
    after.Shoot(column, view.value);
    after.Settle();
    const int rows = Tallest(after.board) - Tallest(view.round.board);
    const float room = view.round.Room() - float(rows * GameConstant::BrickSize);
    if (const double worth = Worth(view.setup, after, room); worth > most) most = worth, best = column;
  }
  return best;
}

int Careless(const View& view, engine::Random& random) {
  return random.Below(3) == 0 ? random.Below(kColumns) : Greedy(view, random);
}

// The clock of a level runs, and the end is tested, only while the player aims and when the board has come to
// rest.
Outcome PlayOut(const Setup& setup, const Bot& bot, uint64_t seed) {
  enum class State { kWait, kAim, kCheck, kAnimate };
  engine::Random random(seed);
  Round round;
  round.board = setup.start;
  round.time = setup.time;
  Outcome outcome;
  State state = State::kWait;
  int animation = 0;

  const auto isLost = [&] {
    outcome.clock += kStep;
    round.time -= kStep;
    return round.IsLost();
  };
  const auto think = [&] { return random.Int(bot.fastest, bot.slowest + 1); };
  int next = DrawValue(setup.values, random), thinking = think();
  const auto shoot = [&] {
    if (outcome.shots < int(setup.lesson.size())) {
      const auto& [value, column] = setup.lesson[size_t(outcome.shots)];
      round.Shoot(column, value);
    } else {
      round.Shoot(bot.choose({setup, round, next}, random), next);
      next = DrawValue(setup.values, random);
    }
    animation = kAnimation;
    thinking = think();
    state = State::kAnimate;
    ++outcome.shots;
  };

  for (; outcome.shots < kMostShots; outcome.seconds += kStep) {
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
        if (round.Next().kind != Happening::kRest) {
          animation = kAnimation;
          state = State::kAnimate;
          break;
        }
        outcome.score = round.score;
        outcome.isWon = setup.goal.count > 0 && setup.goal.IsReached(round);
        if (outcome.isWon || isLost()) return outcome;
        state = outcome.shots < int(setup.lesson.size()) ? State::kWait : State::kAim;
    }
    if (sinks) round.Sink(kSpeedScale[size_t(setup.speed - 1)] * kDownSpeed, kStep);
    animation = std::max(animation - 1, 0);
  }
  return outcome;
}

}  // namespace merge2048
