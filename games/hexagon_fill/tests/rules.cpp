// Cells, levels and hints without a screen.
#include <gmock/gmock.h>

#include <set>

#include "engine/play.h"
#include "games/hexagon_fill/saved.h"

namespace hexa {
namespace {

using testing::ElementsAre;

TEST(Shapes, KeepTheirFormInEveryColumn) {
  const Cells bow{{2, 1}, {3, 0}, {3, 1}, {4, 1}};
  for (Cell at : {Cell{2, 1}, {3, 4}, {4, 0}, {5, 2}, {0, 3}}) {
    const Cells moved = GetMatchPositions(bow, at);
    for (size_t i = 0; i < bow.size(); ++i) {
      const Vec2 before = GetLocalPosition(bow[i]) - GetLocalPosition(bow[0]);
      const Vec2 after = GetLocalPosition(moved[i]) - GetLocalPosition(at);
      EXPECT_NEAR(Distance(before, after), 0, 0.01f) << "cell " << i << " at " << at.x << "," << at.y;
    }
  }
  for (Cell cell : {Cell{2, 3}, {3, 3}})
    for (Cell next : Neighbours(cell))
      EXPECT_NEAR(Distance(GetLocalPosition(cell), GetLocalPosition(next)), Hexagon::HEIGHT, 0.1f);
}

TEST(Levels, AreReadAsTheyAreWritten) {
  const GameLevel level = GameLevel::Read("0,0|0,1|1,0,s|\n0,0-0,1-2,0|5,5-1,2-r\n");
  EXPECT_EQ(level.free.size(), 2u);
  EXPECT_THAT(level.stones, ElementsAre(Cell{1, 0}));
  EXPECT_THAT(level.pieces[0].defaultPositions, ElementsAre(Cell{0, 0}, Cell{0, 1}));
  EXPECT_EQ(level.pieces[0].bottomPosition, (Cell{2, 0}));
  EXPECT_FALSE(level.pieces[0].isExtra);
  EXPECT_TRUE(level.pieces[1].isExtra);
  EXPECT_EQ(GameLevel::Read(level.Write()).Write(), level.Write());
  for (const char* broken : {"", "0,0", "0,x\n0,0-0,0", "0,0\n0,0", "0\n0,0-0,0", "0,0\n0,0-0,0,0"})
    EXPECT_THROW(GameLevel::Read(broken), DataError) << broken;
}

TEST(Levels, CanAllBeSolvedAndGrow) {
  Play play("hexagon_fill");
  for (int world = 1; world <= 4; ++world) {
    size_t cells = 0;
    int extras = 0;
    for (int number = 1; number <= Const::MAX_LEVEL; ++number) {
      SCOPED_TRACE(Join("world ", world, ", level ", number));
      const Ref<TextAsset> record = Utils::GetLevel("Levels", world, number);
      ASSERT_TRUE(record);
      const GameLevel level = GameLevel::Read(record->text);
      std::set<Cell> free(level.free.begin(), level.free.end()), tray;
      for (const PieceRecord& piece : level.pieces) {
        for (Cell cell : piece.defaultPositions) EXPECT_TRUE(piece.isExtra || free.erase(cell));
        extras += piece.isExtra;
        for (Cell cell : GetMatchPositions(piece.defaultPositions, piece.bottomPosition))
          EXPECT_TRUE(tray.insert(cell).second) << "two pieces in one place of the tray";
      }
      EXPECT_TRUE(free.empty());
      EXPECT_LE(level.pieces.size(), 10u);
      EXPECT_GE(level.free.size(), cells);
      cells = level.free.size();
    }
    EXPECT_EQ(extras > 0, world >= 3);
  }
}

TEST(Progress, IsDroppedWhenItDoesNotFit) {
  const GameLevel level = GameLevel::Read("0,0|0,1|0,2|0,3\n0,0-0,1-0,0|0,2-0,3-2,0\n");
  const std::string solved =
      R"({"piecesPrefs":[{"id":0,"boardPosition":"0,2"},{"id":1,"boardPosition":"0,0"}]})";
  EXPECT_TRUE(LevelPrefs::Read(solved).Fits(level));
  EXPECT_EQ(LevelPrefs::Read(solved).Write(), solved);
  for (LevelPrefs prefs : {LevelPrefs{{{0, {0, 3}}}}, {{{0, {0, 0}}, {1, {0, 1}}}}, {{{7, {0, 0}}}}})
    EXPECT_FALSE(prefs.Fits(level));
  for (const char* broken :
       {"", "{", "[]", R"({"piecesPrefs":[{"id":0}]})", R"({"piecesPrefs":[{"id":0,"boardPosition":"a"}]})"})
    EXPECT_TRUE(LevelPrefs::Read(broken).piecesPrefs.empty()) << broken;
}

TEST(Hints, ShowWhatLiesWrongThenWhatIsMissing) {
  // 0 and 1 are alike and can stand for each other; 2 is another shape, 3 is not needed.
  const std::vector<PieceRecord> pieces =
      GameLevel::Read("0,0\n0,0-0,1-0,0|2,0-2,1-0,0|4,0-4,1-4,2-0,0|6,0-0,0-r\n").pieces;
  const PieceState tray{.isInTray = true}, hinted{.isInTray = true, .isHinted = true};
  const PieceState outlined{.onBoard = Cell{2, 0}, .isOutlined = true};
  auto at = [](int x, int y) { return PieceState{.onBoard = Cell{x, y}}; };
  struct Case {
    const char* what;
    std::vector<PieceState> states;
    int piece, place;  // -1: none
  };
  for (const Case& c : std::vector<Case>{{"the first one", {tray, tray, tray, tray}, 0, 0},
                                         {"hinted already", {hinted, tray, tray, tray}, 1, 1},
                                         {"wrong before missing", {tray, tray, at(0, 0), tray}, 2, 2},
                                         {"in its like's place", {at(2, 0), tray, tray, tray}, 1, 0},
                                         {"its own is outlined", {outlined, tray, tray, tray}, 2, 2},
                                         {"exchanged", {at(2, 0), at(0, 0), tray, tray}, 2, 2},
                                         {"all right", {at(2, 0), at(0, 0), at(4, 0), tray}, -1, -1},
                                         {"all hinted", {hinted, hinted, hinted, tray}, -1, -1}}) {
    const std::optional<Hint> hint = ChooseHint(pieces, c.states);
    EXPECT_EQ(hint ? hint->piece : -1, c.piece) << c.what;
    EXPECT_EQ(hint ? hint->place : -1, c.place) << c.what;
  }
}

}  // namespace
}  // namespace hexa
