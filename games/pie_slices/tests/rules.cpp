// Which pieces come, where they fit, and what is kept of a board.
#include <gmock/gmock.h>

#include "engine/play.h"
#include "games/pie_slices/framework.h"
#include "games/pie_slices/saved.h"

namespace slices {
namespace {

constexpr auto kAnywhere = [](const Turn&) { return true; };
constexpr auto kNowhere = [](const Turn&) { return false; };

TEST(Pieces, FitWhereAllTheirPlacesAreFree) {
  const Places taken{true, false, false, true, false, false};
  const struct {
    Turn turn;
    bool fits;
  } cases[] = {
      {{Slice::Slice1, 0}, false},  {{Slice::Slice1, 5}, true},
      {{Slice::Slice2, 1}, true},   {{Slice::Slice2, 2}, false},
      {{Slice::Slice2, 4}, true},   {{Slice::Slice2, 5}, false},  // not round to 0
      {{Slice::Slice3, 1}, false},  {{Slice::Slice1, 6}, false},
      {{Slice::Slice1, -1}, false},
  };
  for (const auto& one : cases)
    EXPECT_EQ(Fits(one.turn, taken), one.fits) << int(one.turn.type) << " at " << one.turn.angle;
  EXPECT_FALSE(Fits({Slice::Slice3, 4}, {}));
}

TEST(Pieces, AreLargeOnlyNowAndThenAndWhenTheyFit) {
  Play play("pie_slices");
  const struct {
    float roll;
    Slice::Type type;
  } cases[] = {{0, Slice::Slice1},     {0.96f, Slice::Slice1},  {0.97f, Slice::Slice2},
               {0.98f, Slice::Slice2}, {0.985f, Slice::Slice1}, {0.99f, Slice::Slice1},
               {0.995f, Slice::Slice3}};
  for (const auto& one : cases) {
    for (int i = 0; i < 30; ++i) {
      TurnSource turns;
      EXPECT_EQ(turns.GetNewTurn(one.roll, kAnywhere).type, one.type) << one.roll;
      EXPECT_EQ(turns.GetNewTurn(one.roll, kNowhere).type, Slice::Slice1) << one.roll;
      const auto onEmptyPlate = [](const Turn& turn) { return Fits(turn, {}); };
      EXPECT_TRUE(Fits(turns.GetNewTurn(one.roll, onEmptyPlate), {})) << one.roll;
    }
  }
}

TEST(Pieces, DoNotComeToOnePlaceThreeTimesInARow) {
  Play play("pie_slices");
  TurnSource turns;
  turns.SubmitSlice({Slice::Slice2, 2});
  turns.SubmitSlice({Slice::Slice1, 3});
  EXPECT_FALSE(turns.CheckSlice(3));
  EXPECT_TRUE(turns.CheckSlice(2));
  EXPECT_EQ(turns.GetOtherSliceAngle(2), 2);
  turns.SubmitSlice({Slice::Slice1, 5});
  EXPECT_TRUE(turns.CheckSlice(3)) << "only the last two count";

  turns.Clear();
  int rows = 0;
  std::vector<int> angles(2, -1);
  for (int i = 0; i < 20000; ++i) {
    angles.push_back(turns.GetNewTurn(0, kAnywhere).angle);
    if (angles[size_t(i)] == angles.back() && angles[size_t(i) + 1] == angles.back()) ++rows;
  }
  EXPECT_LE(rows, 3) << "after six unlucky draws it may";
}

TEST(Levels, NeedAFifthMoreEachTime) {
  EXPECT_EQ(GetFullScore(20, 1), 20);
  EXPECT_EQ(GetFullScore(20, 2), 24);
  EXPECT_EQ(GetFullScore(20, 3), 28);
  EXPECT_EQ(GetFullScore(20, 500), std::numeric_limits<int>::max());
}

TEST(Boards, AreReadAsTheyWereWrittenOrNotAtAll) {
  SavedData board{{Slice::Slice1, 3}, {Slice::Slice2, 0}, std::vector<SlotData>(6)};
  board.slotDatas[0].sliceDatas = {{Slice::Slice1, 2}, {Slice::Slice3, 3}};
  const std::string json = WriteBoard(board);
  EXPECT_THAT(json,
              testing::StartsWith(R"({"currentTurn":{"type":0,"angle":3},"nextTurn":{"type":1,"angle":0},)"
                                  R"("slotDatas":[{"sliceDatas":[{"type":0,"angle":2},)"));
  std::optional<SavedData> read = ReadBoard(json);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->nextTurn, board.nextTurn);
  EXPECT_EQ(read->slotDatas[0].sliceDatas, board.slotDatas[0].sliceDatas);

  SavedData overlapping = board, short_ = board;
  overlapping.slotDatas[0].sliceDatas.push_back({Slice::Slice1, 5});
  short_.slotDatas.pop_back();
  for (const std::string& bad : {std::string(), std::string("{\"curr"), std::string("{}"), std::string("[]"),
                                 WriteBoard(overlapping), WriteBoard(short_)})
    EXPECT_FALSE(ReadBoard(bad)) << bad;
}

}  // namespace
}  // namespace slices
