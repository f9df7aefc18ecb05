// Patterns, the bricks in them, and colours.
#include <gmock/gmock.h>

#include "games/hexagon_tower/hsb_color.h"
#include "games/hexagon_tower/patterns.h"

namespace hexagon {
namespace {

// "1(0,0): 0 1 2+" - id, corner, and the cells' columns; a half cell has a plus, rows are separated by "/".
std::string Describe(const std::string& pattern) {
  std::ostringstream text;
  for (const BrickInfo& brick : GetBricks(pattern)) {
    text << brick.id << "(" << brick.position.x << "," << brick.position.y << "):";
    float y = 0;
    for (const CellInfo& cell : brick.cells) {
      for (; y > cell.position.y; --y) text << " /";
      text << " " << cell.position.x << (cell.size < 1 ? "+" : "");
    }
    text << "; ";
  }
  return text.str();
}

TEST(HexagonPatterns, BecomeBricks) {
  const std::string half = "1 1 1-2 2 2", twoRows = "1 1 3 3 3.1 2 2 4 4";
  EXPECT_EQ(Describe(half), "1(0,0): 0 1 2+; 2(2.5,0): 2.5+ 3 4; ");
  EXPECT_EQ(Describe(Reverse(half)), "2(0,0): 0 1 2+; 1(2.5,0): 2.5+ 3 4; ");
  EXPECT_EQ(Describe(twoRows), "1(0,0): 0 1 / 0; 3(2,0): 2 3 4; 2(1,-1): / 1 2; 4(3,-1): / 3 4; ");
  EXPECT_EQ(Describe(Reverse(twoRows)), "4(0,0): 0 1; 2(2,0): 2 3; 1(3,0): 4 / 3 4; 3(0,-1): / 0 1 2; ");
  // A corner that no cell fills.
  EXPECT_EQ(Describe("1 2.2 2"), "1(0,0): 0; 2(0,0): 1 / 0 1; ");
}

TEST(HexagonPatterns, FillTheWholeTowerWithBricksInOnePiece) {
  for (std::string_view pattern : brickResources) {
    SCOPED_TRACE(pattern);
    float area = 0;
    for (const BrickInfo& brick : GetBricks(pattern)) {
      for (const CellInfo& cell : brick.cells) area += cell.size;
      EXPECT_EQ(Outlines(OuterEdges(brick.cells), 0).size(), 1u) << brick.id;
    }
    EXPECT_EQ(area, float(kColumns * CountRows(pattern)));
  }
}

TEST(HexagonPatterns, AreOutlinedInsideTheBrick) {
  const std::vector<BrickInfo> bricks = GetBricks("1 1.1 2");
  const std::vector<std::vector<Vec2>> outlines = Outlines(OuterEdges(bricks[0].cells), 0.1f);
  ASSERT_EQ(outlines.size(), 1u);
  std::vector<std::string> corners;
  for (Vec2 corner : outlines[0]) {
    std::ostringstream text;
    text << std::round(corner.x * 10) << " " << std::round(corner.y * 10);
    corners.push_back(text.str());
  }
  EXPECT_THAT(corners, testing::UnorderedElementsAre("1 -1", "19 -1", "19 -9", "9 -9", "9 -19", "1 -19"));
}

TEST(HexagonColors, ConvertBothWays) {
  const std::pair<HSBColor, Color> cases[]{{{0, 1, 1}, {1, 0, 0}},
                                           {{1 / 3.0f, 0.5f, 0.8f}, {0.4f, 0.8f, 0.4f}},
                                           {{0.5f, 1, 1}, {0, 1, 1}},
                                           {{0.75f, 1, 1, 0.5f}, {0.5f, 0, 1, 0.5f}},
                                           {{0, 0, 0.3f}, {0.3f, 0.3f, 0.3f}}};
  for (const auto& [hsb, rgb] : cases) {
    const Color color = hsb.ToColor();
    const HSBColor back = HSBColor::FromColor(rgb);
    SCOPED_TRACE(hsb.h);
    EXPECT_NEAR(color.r, rgb.r, 1e-5f);
    EXPECT_NEAR(color.g, rgb.g, 1e-5f);
    EXPECT_NEAR(color.b, rgb.b, 1e-5f);
    EXPECT_EQ(color.a, rgb.a);
    EXPECT_NEAR(back.h, hsb.h, 1e-5f);
    EXPECT_NEAR(back.s, hsb.s, 1e-5f);
    EXPECT_NEAR(back.b, hsb.b, 1e-5f);
  }
  EXPECT_NEAR(HSBColor::Lerp({0.9f, 0, 0}, {0.1f, 1, 1}, 0.75f).h, 0.05f, 1e-5f) << "past red";
}

}  // namespace
}  // namespace hexagon
