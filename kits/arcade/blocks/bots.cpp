#include "kits/arcade/blocks/bots.h"

#include <algorithm>
#include <cstdio>

namespace arcade {

Move PlayCarelessly(const Round&, const std::vector<Move>& moves, engine::Random& random) {
  return random.Pick(moves);
}

Bot CarefulBot(std::function<float(const Board&)> trouble) {
  return [trouble = std::move(trouble)](const Round& round, const std::vector<Move>& moves, engine::Random&) {
    const Move* best = nullptr;
    float least = 0;
    for (const Move& move : moves) {
      Round after = round;
      after.Play(move);
      const float found = trouble(after.board);
      if (!best || found < least) best = &move, least = found;
    }
    return *best;
  };
}

namespace {
struct Run {
  int placed = 0, score = 0;
};
Run PlayRun(const Rules& rules, const Bot& bot, uint64_t seed) {
  engine::Random random(seed);
  Round round(rules);
  Run run;
  for (; run.placed < kEndlessRun; ++run.placed) {
    if (round.HasToSpawnNewTetrimos()) round.Deal(random);
    const std::vector<Move> moves = round.Moves();
    if (moves.empty()) break;
    const Move move = bot(round, moves, random);
    run.score += round.Play(move).points;
  }
  return run;
}
}  // namespace

BotRuns Measure(const char* name, const Rules& rules, const Bot& bot) {
  constexpr int kRuns = 1000;
  std::vector<int> placed, scores;
  for (int seed = 0; seed < kRuns; ++seed) {
    const Run run = PlayRun(rules, bot, uint64_t(seed));
    placed.push_back(run.placed);
    scores.push_back(run.score);
  }
  std::ranges::sort(placed);
  std::ranges::sort(scores);
  const BotRuns runs{placed[kRuns / 10], placed[kRuns / 2], placed[kRuns * 9 / 10], placed.back(),
                     scores[kRuns / 2]};
  std::printf("%s player: places %d to %d pieces, half of the runs %d; half score %d\n", name, runs.shortLife,
              runs.longLife, runs.life, runs.score);
  return runs;
}

}  // namespace arcade
