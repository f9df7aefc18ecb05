// Whole levels as a player plays them.
#include "engine/play.h"

#include "games/match3/board/bot.h"
#include "games/match3/board/run.h"
#include "games/match3/configure.h"
#include "games/match3/saved.h"
#include "games/match3/screens/tutorial.h"
#include "games/match3/tests/player.h"

namespace duvovorarevuvuvi {
namespace {

// A board on the screen, with a level of the game or one that is drawn here.
class Table {
 public:
  explicit Table(int number) : Table() {
    LevelLoader::instance->level = number;
    EXPECT_TRUE(LevelLoader::instance->LoadLevel());
    Open();
  }
  explicit Table(Level level) : Table() {
    level.scoreStar = {100, 200, 300};
    static_cast<Level&>(*LevelLoader::instance) = std::move(level);
    LevelLoader::instance->level = 40;
    Open();
  }

  Ref<Board> board() { return play.Get<Board>(); }
  Vec2 Place(const Node& node) { return Camera::Main()->ToScreen(node.LocalPosition()); }
  void Drag(const Node& from, const Node& to) { play.DragAt(Place(from), Place(to), 0.1s); }
  void Drag(int i, int j, int toI, int toJ) { Drag(*board()->GetNode(i, j), *board()->GetNode(toI, toJ)); }
  void Settle(std::chrono::duration<double> atMost = 60s) {
    play.Run(0.3s);
    play.RunUntil([&] { return board()->IsSettled() || board()->state == GAME_STATE::OPENING_POPUP; },
                  atMost);
  }
  std::string Word(int i, int j) { return WordOf(*board()->GetNode(i, j)); }

  Play play{"match3", "Board"};
  App::Scope scope{play.app()};

 private:
  Table() = default;
  void Open() {
    Configure::instance->hintDelay = 4;
    Stage().Load("Board");
    play.Run(2.5s);
    Help::instance->SelfDisactive();
    play.Frames(1);
  }
};

TEST(Levels, IsWonByDragging) {
  constexpr int kLevel = 8;  // brings nothing new, so nothing is explained
  Table table(kLevel);
  GameData::instance->SaveOpendedLevel(kLevel);
  table.play.Shot("match3/level");
  Random chance(3);
  const Ref<Board> board = table.board();
  while (board->moveLeft > 0 && !board->IsLevelCompleted()) {
    const auto swap = BestSwap(*board, chance);
    ASSERT_TRUE(swap);
    const int moves = board->moveLeft;
    table.Drag(*swap->first, *swap->second);
    table.Settle();
    ASSERT_EQ(board->moveLeft, moves - 1);
  }
  EXPECT_TRUE(board->IsLevelCompleted());
  table.play.RunUntil([&] { return board->moveLeft == 0 && board->state == GAME_STATE::OPENING_POPUP; },
                      120s);
  table.play.Run(1s);
  table.play.Shot("match3/won");
  EXPECT_EQ(GameData::instance->GetOpendedLevel(), kLevel + 1);
  EXPECT_EQ(GameData::instance->GetLevelStar(kLevel), board->star);
}

const char* const kCalm =
    "g o y r g o y\no b r g b o y\nb g b y o r g\ny r o b r y o\ng y g r o g y\nr o y o y b r";

TEST(Swaps, FollowTheFinger) {
  Table table(Drawn(kCalm));
  const Ref<Board> board = table.board();
  const int moves = board->moveLeft;
  table.play.TapAt(table.Place(*board->GetNode(1, 1)));
  table.Drag(0, 0, 0, 1);  // makes no run: it comes back
  table.Settle();
  EXPECT_EQ(table.Word(0, 0) + table.Word(0, 1), "go");
  EXPECT_EQ(board->moveLeft, moves);

  const Ref<Item> passed = board->GetNode(2, 1)->item;
  table.Drag(1, 1, 2, 1);
  table.play.Run(0.2s);
  EXPECT_LT((passed->object->LocalPosition() - board->NodeLocalPosition(1, 1)).Length(), 0.05f);
  EXPECT_FALSE(board->IsSettled());
  // The next swap is already drawn while pieces still fall, and comes as soon as they lie. The latest counts.
  const Ref<Item> forgotten = board->GetNode(5, 0)->item;
  table.Drag(5, 0, 5, 1);
  table.Drag(4, 3, 5, 3);
  table.Settle();
  EXPECT_EQ(table.Word(5, 0), "r");
  EXPECT_EQ(forgotten->object->LocalScale(), Vec3(1, 1, 1)) << "it is not held any more";
  EXPECT_EQ(board->moveLeft, moves - 1) << "and this one was none";
  EXPECT_EQ(table.Word(4, 3) + table.Word(5, 3), "ro");
  table.Drag(3, 3, 3, 4);
  table.play.Resize({1200, 800});
  const auto corner = [&] { return Camera::Main()->ToScreen(board->NodeLocalPosition(0, 0)); };
  const Vec2 first = corner();
  table.Settle();
  EXPECT_LT(Distance(corner(), first), 1) << "the board fits in the first frame";
  table.play.Shot("match3/wide");
}

TEST(Turns, TheLastPieceOfAGoalWinsWhateverComesAfterIt) {
  Table table(
      Drawn("b o y r g o b\no ** r g b o y\ng b y o r g o\ny r o b r y o", {{TARGET_TYPE::COOKIE, 5, 1}}));
  GameData::instance->SaveOpendedLevel(40);
  table.Drag(1, 1, 2, 1);
  table.play.RunUntil([&] { return table.board()->IsLevelCompleted(); });
  EXPECT_EQ(table.board()->state, GAME_STATE::DESTROYING_ITEMS);
  EXPECT_EQ(GameData::instance->GetOpendedLevel(), 41);
}

TEST(Turns, TwoRainbowsInOneBlastBringOneResult) {
  Level level = Drawn("g o ** r y\no p- r| y o\n** y ** o g\ny r y r y", {{TARGET_TYPE::COOKIE, 1, 6}});
  level.moves = 1;
  Table table(level);
  const Ref<Board> board = table.board();
  const int coins = GameData::instance->GetPlayerCoin();
  table.Drag(1, 1, 1, 2);  // its column holds two rainbows
  table.play.RunUntil([&] { return board->state == GAME_STATE::OPENING_POPUP; }, 60s);
  table.play.Run(10s);
  const std::array bonus = {0, 5, 10, 15};
  EXPECT_EQ(GameData::instance->GetPlayerCoin(), coins + bonus.at(size_t(board->star))) << "paid once";
  EXPECT_EQ(board->state, GAME_STATE::OPENING_POPUP);
}

// Another blast may open the way further down meanwhile.
TEST(Turns, APieceThatFallsFurtherThanItBeganToIsNeverSeenToJump) {
  Table table(Drawn(kCalm));
  const Ref<Board> board = table.board();
  const Ref<Item> piece = board->GetNode(0, 1)->item;
  const auto open = [&](int from, int to) {
    for (int i = from; i <= to; ++i) board->GetNode(i, 1)->item->Destroy(false);
    table.play.RunUntil([&] { return !board->GetNode(to, 1)->item; });
    board->Drop();
  };
  open(1, 4);
  open(5, 5);
  float y = piece->object->LocalPosition().y, longest = 0;
  table.play.RunUntil([&] {
    const float before = std::exchange(y, piece->object->LocalPosition().y);
    longest = std::max(longest, before - y);
    return !piece->dropping;
  });
  EXPECT_EQ(y, board->NodeLocalPosition(5, 1).y);
  EXPECT_LT(longest, Field::NodeSize() / 2);
}

TEST(Turns, ABoardWithoutMovesIsDealtAnew) {
  Table table(Drawn("b g b g\no y o y\nb g b g\no y o y"));
  const Ref<Board> board = table.board();
  table.play.RunUntil([&] { return board->state == GAME_STATE::NO_MATCHES_REGENERATING; }, 5s);
  board->Hint();  // as a lesson does that is closed now
  table.Settle();
  EXPECT_FALSE(board->FindHint().empty());
  EXPECT_EQ(board->object->LocalPosition(), Vec3());
  EXPECT_EQ(board->moveLeft, 20);
}

TEST(Turns, WhereNothingCanEverBeSwappedTheLevelIsLost) {
  Table table(Drawn("b 1# g\n1# 1# 1#\no 1# r"));
  table.play.RunUntil([&] { return bool(Popup::Opened("LosePopup(Clone)")); }, 10s);
  table.play.Run(0.5s);
  EXPECT_TRUE(table.play.IsVisible("Sheet/Skip"));
  EXPECT_FALSE(table.play.IsVisible("Sheet/Keep")) << "more moves would be of no use";
}

TEST(Turns, ALostLevelGoesOnWithMoreMoves) {
  Level level = Drawn(kCalm);
  level.moves = 1;
  Table table(level);
  const Ref<Board> board = table.board();
  table.Drag(1, 1, 2, 1);
  table.play.RunUntil([&] { return board->state == GAME_STATE::OPENING_POPUP; }, 60s);
  table.play.Run(1s);
  table.play.Tap("Keep");
  table.play.Run(0.5s);
  table.play.Tap("Boosters/Oven");
  table.play.Run(0.3s);
  table.play.TapAt(table.Place(*board->GetNode(0, 0)));
  table.play.Tap("Boosters/Oven");  // better not: hints go on
  const auto isTurned = [](const Node& node) {
    return node.item && std::abs(node.item->object->LocalAngle()) > 5;
  };
  table.play.RunUntil([&] { return std::any_of(board->nodes.begin(), board->nodes.end(), isTurned); }, 6s);
  table.play.Shot("match3/hint");
  EXPECT_EQ(board->moveLeft, 5);
}

TEST(Turns, ATouchHurriesTheMovesThatAreLeft) {
  enum { kWatched, kTouched, kLeft };
  std::map<int, double> seconds;
  for (const int player : {kWatched, kTouched, kLeft}) {
    Table table(50);
    const Ref<Board> board = table.board();
    board->targetLeft = {};
    board->moveLeft = 25;
    board->FindMatches();
    table.play.RunUntil([&] { return board->state == GAME_STATE::PRE_WIN_AUTO_PLAYING; });
    const double begin = Time().realNow;
    if (player != kWatched) table.play.TapAt({270, 30});
    table.play.Run(0.5s);
    if (player == kLeft) Stage().Load("Map");
    table.play.RunUntil([&] { return !board || board->state == GAME_STATE::OPENING_POPUP; }, 60s);
    seconds[player] = Time().realNow - begin;
    EXPECT_EQ(Time().scale, 1);
  }
  EXPECT_LT(seconds[kTouched], seconds[kWatched] / 4);
}

TEST(Turns, AHintLeavesThePieceInTheHandAsLargeAsItWas) {
  Table table(Drawn("** o y r\no b r g\nb g b y"));
  const Ref<Item> held = table.board()->GetNode(0, 0)->item;
  table.play.PressAt(table.Place(*held->node));
  table.play.RunUntil([&] { return std::abs(held->object->LocalAngle()) > 5; }, 6s);
  table.play.Release();
  table.play.Run(2s);
  EXPECT_EQ(held->object->LocalScale(), Vec3(1, 1, 1));
}

// They look like real pieces.
TEST(Turns, TheNextSwapWaitsForWhatFliesToTheGoals) {
  Table table(Drawn(kCalm, {{TARGET_TYPE::COOKIE, 99, 1}, {TARGET_TYPE::COOKIE, 99, 2}}));
  const Ref<Board> board = table.board();
  Random chance(2);
  for (int turn = 0; turn < 12; ++turn) {
    const auto swap = BestSwap(*board, chance);
    ASSERT_TRUE(swap);
    table.Drag(*swap->first, *swap->second);
    table.Settle();
    EXPECT_FALSE(Stage().FindObject("Flying")) << turn;
  }
  EXPECT_LT(board->targetLeft[0] + board->targetLeft[1], 190);
}

TEST(Turns, WhatFliesToTheGoalsHurriesWhileTheNextPieceIsHeld) {
  Table table(Drawn(kCalm, {{TARGET_TYPE::COOKIE, 99, 1}}));
  table.play.PressAt(table.Place(*table.board()->GetNode(1, 1)));
  table.play.MoveTo(table.Place(*table.board()->GetNode(2, 1)));
  table.play.Release();
  table.play.PressAt(table.Place(*table.board()->GetNode(5, 5)));
  table.play.RunUntil([] { return bool(Stage().FindObject("Flying")); });
  table.play.Run(0.2s);
  EXPECT_FALSE(Stage().FindObject("Flying"));
}

TEST(Turns, PraiseTakesNothingOutOfTheHandAndLeavesTheBackKey) {
  Table table(Drawn(kCalm));
  const Ref<Board> board = table.board();
  const int moves = board->moveLeft;
  table.play.PressAt(table.Place(*board->GetNode(1, 1)));
  board->greatPopup->OpenPopup();
  table.play.Frames(2);
  table.play.MoveTo(table.Place(*board->GetNode(2, 1)));
  table.play.Release();
  table.Settle();
  EXPECT_EQ(board->moveLeft, moves - 1);
  board->greatPopup->OpenPopup();
  table.play.Key(Key::kEscape);
  EXPECT_EQ(board->state, GAME_STATE::OPENING_POPUP) << "it halts the level";
}

TEST(Turns, NothingIsSwappedByAHandThatCameBackFromAnotherWindow) {
  Table table(Drawn(kCalm));
  const Ref<Board> board = table.board();
  const int moves = board->moveLeft;
  table.play.PressAt(table.Place(*board->GetNode(1, 1)));
  table.play.app().input->ReleaseAll();
  table.play.MoveTo(table.Place(*board->GetNode(2, 1)), 0s);
  table.Settle();
  EXPECT_EQ(board->moveLeft, moves);
}

TEST(Turns, GingerbreadClimbsBeforeThePlayerGoesOn) {
  Level level =
      Drawn("g o y r g o y\no b r g b o y\nb g b y o r g\ny r o b r p! o\ng y g r o g y\nr o y o y b r",
            {{TARGET_TYPE::GINGERBREAD, 5}});
  Table table(level);
  table.Drag(1, 1, 2, 1);
  table.Settle();
  EXPECT_EQ(table.Word(2, 5), "p!");
  EXPECT_EQ(table.Word(3, 5), "r");
}

TEST(Levels, KeepABeginBoosterThatFindsNoPiece) {
  Table table(Drawn("** bo g|\n1# 1# 1#"));
  const Ref<Configure> chosen = Configure::instance;
  chosen->beginFiveMoves = chosen->beginRainbow = chosen->beginBombBreaker = true;
  Stage().Load("Board");
  table.play.Run(1s);
  EXPECT_EQ(table.board()->moveLeft, 25);
  const Ref<GameData> stock = GameData::instance;
  EXPECT_EQ(stock->GetBeginFiveMoves(), 2);
  EXPECT_EQ(stock->GetBeginRainbow(), 3);
  EXPECT_EQ(stock->GetBeginBombBreaker(), 3);

  LevelLoader::instance->level = 5000;
  EXPECT_FALSE(LevelLoader::instance->LoadLevel());
  EXPECT_EQ(LevelLoader::instance->column, 3) << "what was loaded before stays";
}

TEST(Levels, AGoalThatDoesNotExistCountsNothing) {
  Table table(Drawn(kCalm, {{TARGET_TYPE::COOKIE, 9, 1}}));
  for (const int goal : {0, 1, 5}) table.board()->UITarget->UpdateTargetAmount(goal);
  EXPECT_EQ(table.board()->UITarget->targets[0]->amount->text, "8");
}

// Whatever a player swaps, the board comes to rest: each piece is seen in its cell, and nothing is left over.
TEST(Turns, LeaveASoundBoard) {
  constexpr int kTurns = 40;
  Random chance(5);
  for (int level : {999, 30, 50, 80, 97}) {
    Table table(level);
    const Ref<Board> board = table.board();
    GameData::instance->SaveOpendedLevel(100);
    for (int turn = 0; turn < kTurns; ++turn) {
      board->moveLeft = 20;
      board->targetLeft[0] = 50;  // it goes on
      std::vector<std::pair<Node*, Node*>> moves;
      for (Node& node : board->nodes) {
        for (Node* other : {node.RightNeighbor(), node.BottomNeighbor()}) {
          if (!other || !board->IsMove(node, *other)) continue;
          const int weight = IsSpecial(node.item->type) + IsSpecial(other->item->type);
          moves.insert(moves.end(), size_t(1 + 20 * weight), {&node, other});
        }
      }
      ASSERT_FALSE(moves.empty());
      const auto [from, to] = chance.Pick(moves);
      const std::string words = WordOf(*from) + " onto " + WordOf(*to);
      table.Drag(*from, *to);
      table.Settle(90s);
      ASSERT_TRUE(board->IsSettled());
      ASSERT_EQ(board->moveLeft, 19) << "level " << level << ", turn " << turn << ": " << words;
      std::string faults;
      for (const Node& node : board->nodes) {
        int shown = 0;
        for (const Ref<Object>& child : node.object->Children()) shown += child->Name() == "Item";
        const bool isHome =
            !node.item || (node.item->object->LocalPosition() - node.LocalPosition()).Length() < 0.02f;
        if (shown != bool(node.item) || !isHome || (node.item && node.item->destroying))
          faults += Join(" ", node.i, ".", node.j, ":", WordOf(node));
      }
      ASSERT_EQ(faults, "") << "level " << level << ", turn " << turn << ": " << words;
    }
  }
}

}  // namespace
}  // namespace duvovorarevuvuvi
