// What may be done with the lines, and when a figure is the goal.
#include "games/move_lines/rules.h"

#include <gtest/gtest.h>

#include "games/move_lines/level.h"

namespace line {
namespace {

TEST(LineRules, RefuseABentLineThatMeetsAnother) {
  struct Case {
    const char* what;
    Figure others;
    Pull pull;
    bool isAllowed;
  };
  for (const Case& c : {Case{"free", {}, {6, 8, 2}, true},
                        {"onto its own end", {}, {6, 8, 8}, false},
                        {"across another", {{5, 3}}, {6, 8, 2}, false},
                        {"touching at an end", {{2, 4}, {6, 16}}, {6, 8, 2}, true},
                        {"a half is there already", {{6, 2}}, {6, 8, 2}, false},
                        {"a half lies on another", {{10, 2}}, {6, 8, 2}, false},
                        {"a half contains another", {{0, 6}}, {12, 8, 0}, false},
                        {"a half overlaps only partly", {{10, 12}}, {11, 3, 14}, true},
                        {"upright lines cross level ones", {{7, 17}}, {11, 21, 13}, false}}) {
    Figure figure = c.others;
    figure.push_back({c.pull.a, c.pull.b});
    EXPECT_EQ(Apply(figure, c.pull), c.isAllowed) << c.what;
    EXPECT_EQ(figure.size(), c.others.size() + (c.isAllowed ? 2 : 1)) << c.what;
  }
}

TEST(LineRules, CompareFiguresLineByLine) {
  const Figure goal{{0, 4}, {4, 24}};
  EXPECT_TRUE(IsSolved(goal, {{4, 0}, {24, 4}}));
  EXPECT_TRUE(IsSolved(goal, {{0, 2}, {2, 4}, {4, 14}, {14, 24}})) << "in pieces";
  EXPECT_FALSE(IsSolved(goal, {{0, 4}})) << "one is missing";
  EXPECT_FALSE(IsSolved(goal, {{0, 4}, {4, 14}})) << "one is too short";
  EXPECT_FALSE(IsSolved(goal, {{0, 4}, {4, 24}, {0, 24}})) << "one too many";
}

TEST(LineRules, ReadLevelsAndRefuseBrokenOnes) {
  const std::string text = R"({"goal_line":[[6,2],[2,8]],"init_line":[[6,8]],"tips":[[6,8,2]]})";
  EXPECT_TRUE(IsSound(ReadLevel(text)));
  for (const char* broken :
       {"", "[]", R"({"goal_line":[],"init_line":[]})", R"({"goal_line":[[1,25]],"init_line":[],"tips":[]})",
        R"({"goal_line":[[1]],"init_line":[],"tips":[]})",
        R"({"goal_line":[["1",2]],"init_line":[],"tips":[]})"})
    EXPECT_THROW(ReadLevel(broken), std::runtime_error) << broken;
}

}  // namespace
}  // namespace line
