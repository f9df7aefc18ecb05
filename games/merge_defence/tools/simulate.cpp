// A casual and a keen player play the game itself for 14 days, by touch and two thousand times as fast.
// Prints the table of README.md: of several players of each kind the one in the middle.
//
//   ninja -C build merge_defence_simulate && build/bin/merge_defence_simulate [players of each kind, 3]
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <span>

#include "games/merge_defence/tests/bot.h"

namespace cardefender {
namespace {

struct Kind {
  const char* name;
  int minutes;                // of a session
  std::vector<double> hours;  // of the day, when they begin
  Habits habits;
};
const Habits kCasual{.hand = 0.6, .spares = 2};
const Habits kKeen{.watches = 2,
                   .acts = 4,
                   .hand = 0.4,
                   .shopEvery = 40,
                   .upgrades = 6,
                   .spares = 12,
                   .savesDiamonds = true};
const Kind kKinds[] = {{"casual", 10, {8, 13, 20}, kCasual}, {"keen", 25, {7, 12, 16, 19, 21.5}, kKeen}};

constexpr int kDays = 14;
constexpr struct {
  const char* name;
  int minutes;  // played
} kMarks[] = {{"10 min played", 10}, {"30 min", 30}, {"3 h", 180}, {"day 14", INT_MAX}};

struct Mark {
  int round, unit, level;
  bool operator==(const Mark&) const = default;
};
struct Story {
  Mark marks[std::size(kMarks)];
  int lostRounds;
  int dullSteps;  // without a better round, unit or level
};
constexpr int kStep = 5;  // minutes

Story Live(const Kind& kind, int seed) {
  Story story{};
  Bot bot({.seed = uint64_t(seed)});
  bot.habits = kind.habits;
  Mark before{};
  int played = 0;
  for (size_t session = 0; session < kDays * kind.hours.size(); ++session) {
    for (int i = 0; i < kind.minutes; i += kStep) {
      bot.Play(kStep);
      played += kStep;
      const Mark now{player->HighLevelRound, player->LastLevelUnlocked, player->Level};
      story.dullSteps += std::exchange(before, now) == now;
      for (size_t mark = 0; mark < std::size(kMarks); ++mark) {
        if (played <= kMarks[mark].minutes) story.marks[mark] = now;
      }
    }
    const size_t today = session % kind.hours.size(), next = (today + 1) % kind.hours.size();
    const double hours = kind.hours[next] - kind.hours[today] + (next == 0 ? 24 : 0);
    bot.Leave(hours * 3600 - kind.minutes * 60);
  }
  story.lostRounds = bot.lostRounds;
  return story;
}

// Each in a process of its own.
std::vector<std::span<Story>> LiveAll(size_t players) {
  const size_t count = std::size(kKinds) * players;
  auto* stories = static_cast<Story*>(
      mmap(nullptr, count * sizeof(Story), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  for (size_t i = 0; i < count; ++i) {
    if (fork() != 0) continue;
    stories[i] = Live(kKinds[i / players], int(i % players) + 1);
    _exit(0);
  }
  while (wait(nullptr) > 0) {
  }
  std::vector<std::span<Story>> kinds;
  for (size_t i = 0; i < count; i += players) kinds.emplace_back(stories + i, players);
  return kinds;
}

template <class Value>
int Middle(std::span<Story> stories, Value value) {
  std::vector<int> all;
  for (const Story& story : stories) all.push_back(value(story));
  std::sort(all.begin(), all.end());
  return all[all.size() / 2];
}

void Print(const std::vector<std::span<Story>>& kinds) {
  for (size_t mark = 0; mark < std::size(kMarks); ++mark) {
    std::printf("| %s |", kMarks[mark].name);
    for (std::span<Story> stories : kinds) {
      auto middle = [&](int Mark::*value) {
        return Middle(stories, [&](const Story& story) { return story.marks[mark].*value; });
      };
      std::printf(" %d / %d / %d |", middle(&Mark::round), middle(&Mark::unit), middle(&Mark::level));
    }
    std::printf("\n");
  }
  for (size_t kind = 0; kind < kinds.size(); ++kind) {
    std::printf("%s: %d rounds lost, nothing new in %d stretches of %d minutes\n", kKinds[kind].name,
                Middle(kinds[kind], [](const Story& story) { return story.lostRounds; }),
                Middle(kinds[kind], [](const Story& story) { return story.dullSteps; }), kStep);
  }
}

}  // namespace
}  // namespace cardefender

int main(int count, char** arguments) {
  using namespace cardefender;
  Print(LiveAll(count > 1 ? size_t(std::max(1, std::atoi(arguments[1]))) : 3));
}
