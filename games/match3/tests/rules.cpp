// The rules of the board, without a scene.
#include "games/match3/tests/player.h"

namespace duvovorarevuvuvi {
namespace {

TEST(Runs, EarnSpecialsByTheirShape) {
  struct Case {
    const char *shape, *board, *left;
  };
  const Case cases[] = {
      {"three", "b b b __", ""},
      {"four in a row", "__ b b b b", "0.1 b|"},
      {"four in a column", "__ b\n__ b\n__ b\n__ b", "0.1 b-"},
      {"five in a row", "b b b b b", "0.2 **"},
      {"five in a column", "__ b\n__ b\n__ b\n__ b\n__ b", "0.1 **"},
      {"six in a row", "b b b b b b", "0.2 **"},
      {"L", "b b b\nb __ __\nb __ __", "0.0 bo"},
      {"L in the middle", "__ __ __ __\n__ b b b\n__ b __ __\n__ b __ __", "1.1 bo"},
      {"T", "__ __ __\nb b b\n__ b __\n__ b __", "1.1 bx"},
      {"T at the upper rim", "b b b\n__ b __\n__ b __", "0.1 bo"},
      {"T upside down", "__ b __\n__ b __\nb b b\n__ __ __", "2.1 bx"},
      {"T on its side", "__ b __ __\n__ b b b\n__ b __ __", "1.1 bx"},
      {"plus", "__ b __\nb b b\n__ b __", "1.1 bx"},
      {"two apart", "b b b __\n__ __ __ __\n__ g g g", ""},
      {"a breaker among them keeps its colour", "b b- b b __", "0.0 b|"},
      {"gingerbread runs with its colour", "b b! b __", ""},
      {"what has no colour makes no run", "mm mm mm\nc1 c1 c1\nb^ b^ b^\n1# 1# 1#\n** ** **",
       "0.0 mm, 0.1 mm, 0.2 mm, 1.0 c1, 1.1 c1, 1.2 c1, 2.0 b^, 2.1 b^, 2.2 b^, 3.0 1#, 3.1 1#, 3.2 1#, "
       "4.0 **, 4.1 **, 4.2 **"},
  };
  for (const Case& one : cases) {
    Trial trial(one.board);
    trial.DestroyRuns();
    trial.DestroyMarked();
    EXPECT_EQ(trial.Lying(), one.left) << one.shape;
  }
}

TEST(Swaps, MarkTheirSpecialWhereTheFingerLetGo) {
  struct Case {
    const char* board;
    Vec2 from, to;  // row and column
    const char* left;
  };
  const Case cases[] = {
      {"__ b __ __\nb g b b\n__ __ __ __", {0, 1}, {1, 1}, "0.1 g, 1.1 b|"},  // downwards: a column breaker
      {"b __\ng b\nb __\nb __", {1, 1}, {1, 0}, "1.0 b-, 1.1 g"},             // sideways: a row breaker
      {"__ b __ __\nb g b b\n__ __ __ __", {1, 1}, {0, 1}, "0.1 g, 1.1 b|"},  // from the other side
      {"__ __ b __ __\nb b g b b", {0, 2}, {1, 2}, "0.2 g, 1.2 **"},
      {"__ b __\nb g b\n__ b __\n__ b __", {0, 1}, {1, 1}, "0.1 g, 1.1 bx"},
      {"__ __ __ __\nb g b b\ng b g g", {1, 1}, {2, 1}, "1.0 b|, 2.1 g|"},  // both sides
  };
  for (const Case& one : cases) {
    Trial trial(one.board);
    Node &from = trial.At(int(one.from.x), int(one.from.y)), &to = trial.At(int(one.to.x), int(one.to.y));
    ASSERT_TRUE(trial.IsMove(from, to)) << one.board;
    trial.Swap(from, to);
    trial.DestroyRuns();
    trial.DestroyMarked();
    EXPECT_EQ(trial.Lying(), one.left) << one.board;
  }
}

// Which cells are hit when two specials in the middle of a board are swapped. The dragged one ends at 3.3,
// the other at 3.2.
std::string Hit(const std::string& dragged, const std::string& other) {
  constexpr int kSize = 7;
  std::string board;
  for (int i = 0; i < kSize; ++i) {
    for (int j = 0; j < kSize; ++j) {
      const bool isMiddle = i == 3 && (j == 2 || j == 3);
      board += isMiddle ? (j == 2 ? dragged : other) : std::string(1, "goyr"[(j + 2 * i) % 4]);  // no runs
      board += ' ';
    }
    board += '\n';
  }
  Trial trial(board);
  trial.Swap(trial.At(3, 2), trial.At(3, 3));
  trial.DestroyMarked();
  std::string seen;
  for (const Node& node : trial.nodes) {
    seen += node.item ? '.' : 'x';
    if (node.j == kSize - 1) seen += ' ';
  }
  return seen;
}

TEST(Combinations, ReachTheirCells) {
  struct Case {
    const char *dragged, *other, *hit;
  };
  const char *cross = "...x... ...x... ...x... xxxxxxx ...x... ...x... ...x... ",
             *rows = "....... ....... xxxxxxx xxxxxxx xxxxxxx ....... ....... ",
             *star = "x..x..x .x.x.x. ..xxx.. xxxxxxx ..xxx.. .x.x.x. x..x..x ",
             *bombAndX = "x.....x .x...x. ..xxx.. ..xxx.. ..xxx.. .x...x. x.....x ";
  const Case cases[] = {
      {"b-", "p-", cross},
      {"b|", "p-", cross},
      {"b|", "p|", cross},
      {"bo", "po", "....... ....... .xxxx.. .xxxx.. .xxxx.. ....... ....... "},
      {"bx", "px", "x....xx xx..xx. .xxxx.. ..xx... .xxxx.. xx..xx. x....xx "},
      {"b-", "po", rows},
      {"bo", "p-", rows},
      {"b|", "po", "..xxx.. ..xxx.. ..xxx.. ..xxx.. ..xxx.. ..xxx.. ..xxx.. "},
      {"bo", "p|", ".xxx... .xxx... .xxx... .xxx... .xxx... .xxx... .xxx... "},  // where the breaker lies
      {"bx", "p-", star},
      {"b|", "px", star},
      {"bo", "px", bombAndX},
      {"bx", "po", bombAndX},
  };
  for (const Case& one : cases)
    EXPECT_EQ(Hit(one.dragged, one.other), one.hit) << one.dragged << " " << one.other;
}

TEST(Combinations, OfTheRainbow) {
  struct Case {
    const char *board, *left;  // 0.0 is dragged onto 0.1
  };
  const Case cases[] = {
      {"** b g b\ng b! g b^\nc1 bo o y", "0.2 g, 2.0 c1, 2.3 y"},  // all of a colour; the bomb goes off
      {"b ** g b", "0.2 g"},
      {"** bo g o\no y g b\nc1 y o g", "0.0 bo, 1.0 o, 1.1 y, 2.0 c1, 2.1 y"},  // 1.3 becomes a bomb
      {"** ** g o\nmm y c2 b", "1.2 c2"},
      {"** mm g o", "0.0 mm, 0.1 **, 0.2 g, 0.3 o"},  // nothing to combine with
  };
  for (const Case& one : cases) {
    Trial trial(one.board);
    trial.Swap(trial.At(0, 0), trial.At(0, 1));
    trial.DestroyMarked();
    EXPECT_EQ(trial.Lying(), one.left) << one.board;
  }
}

TEST(Blasts, StopAtWhatCannotBeHit) {
  Trial trial("g b| o\no c3 g\ng o 3#\n** y 1#\no b o");
  trial.At(4, 1).cage = CAGE_TYPE::CAGE_1;
  trial.At(0, 1).item->Destroy(false);
  trial.DestroyMarked();
  EXPECT_EQ(trial.Word(1, 1), "c3");
  EXPECT_EQ(trial.Word(4, 1), "b") << "its cage took the hit";
  EXPECT_EQ(trial.At(4, 1).cage, CAGE_TYPE::NONE);
  EXPECT_EQ(trial.Word(2, 2), "2#") << "beside a piece that went";
  EXPECT_EQ(trial.Word(3, 2), "  ") << "the last layer";
  trial.At(4, 1).item->Destroy(false);
  trial.DestroyMarked();
  EXPECT_EQ(trial.Word(4, 1), "  ");

  Level level = Drawn("g b- ** o\no g o y\ng y b g\ny o g o");
  level.cookieWeight = {0, 0, 0, 0, 0, 1};
  Trial chain(level);
  chain.At(0, 1).item->Destroy(false);
  chain.DestroyMarked();
  EXPECT_EQ(chain.Lying(), "1.0 o, 1.1 g, 1.2 o, 2.0 g, 2.2 b, 2.3 g, 3.1 o, 3.2 g, 3.3 o")
      << "the rainbow in the row clears a colour as well";
}

TEST(Falls, GoStraightThenAside) {
  struct Case {
    const char *about, *board, *lying;  // 'n' is a new piece
  };
  const Case cases[] = {
      {"straight down", "g o\n__ y\n__ r", "n o n y g r"},
      {"through what only lets pass", "g\n::\n__", "n :: g"},
      {"a hole stops them; below it nothing comes", "g\n..\n__", "g .. __"},
      {"aside from the upper left first", "g 1# o\ny __ r", "n 1# o y g r"},
      {"from the upper right below the rim", "1# g\n__ y", "1# n g y"},
      {"around a roof", "g .. o\ny __ r\nb __ p", "n .. o y n r b g p"},
  };
  for (const Case& one : cases) {
    Trial trial(one.board);
    Items old;
    for (Item* item : trial.GetListItems()) old.push_back(item);
    trial.Drop();
    std::string lying;
    for (Node& node : trial.nodes) {
      const bool isOld = std::find(old.begin(), old.end(), node.item) != old.end();
      const std::string word = !node.item ? WordOf(node) : isOld ? WordOf(node) : "n";
      lying += Join(lying.empty() ? "" : " ", word == "  " ? "__" : word);
    }
    EXPECT_EQ(lying, one.lying) << one.about;
  }
}

TEST(Goals, CountWhatServesThem) {
  struct Case {
    const char* board;  // 0.0 is hit
    TARGET_TYPE type;
    int color, left;  // of 3
  };
  const Case cases[] = {
      {"b", TARGET_TYPE::COOKIE, 1, 2},
      {"b", TARGET_TYPE::COOKIE, 2, 3},
      {"b|", TARGET_TYPE::COOKIE, 1, 3},
      {"b|", TARGET_TYPE::COLUMN_ROW_BREAKER, 0, 2},
      {"b-", TARGET_TYPE::COLUMN_ROW_BREAKER, 0, 2},
      {"bo", TARGET_TYPE::BOMB_BREAKER, 0, 2},
      {"bx", TARGET_TYPE::X_BREAKER, 0, 2},
      {"**", TARGET_TYPE::RAINBOW, 0, 2},
      {"b!", TARGET_TYPE::GINGERBREAD, 0, 2},
      {"g mm", TARGET_TYPE::MARSHMALLOW, 0, 2},
      {"mm mm", TARGET_TYPE::MARSHMALLOW, 0, 2},  // one does not take the other with it
      {"g 3#", TARGET_TYPE::CHOCOLATE, 0, 2},
      {"g g^", TARGET_TYPE::ROCK_CANDY, 0, 2},
      {"g b^", TARGET_TYPE::ROCK_CANDY, 0, 3},
  };
  for (const Case& one : cases) {
    Trial trial(Drawn(one.board, {{one.type, 3, one.color}}));
    trial.At(0, 0).item->Destroy(false);
    trial.DestroyMarked();
    EXPECT_EQ(trial.targetLeft[0], one.left) << one.board << ", goal " << int(one.type);
  }

  Trial two(Drawn("b b b", {{TARGET_TYPE::COOKIE, 1, 1}, {TARGET_TYPE::COOKIE, 5, 1}}));
  two.DestroyRuns();
  two.DestroyMarked();
  EXPECT_THAT(two.targetLeft, ::testing::ElementsAre(0, 3, 0, 0)) << "one goal after the other";

  Trial last(Drawn("g mm", {{TARGET_TYPE::MARSHMALLOW, 3}}));
  last.state = GAME_STATE::PRE_WIN_AUTO_PLAYING;
  last.At(0, 0).item->Destroy(false);
  last.DestroyMarked();
  EXPECT_EQ(last.Word(0, 1), "mm") << "while the moves that are left play themselves";
  EXPECT_EQ(last.score, last.finishedScoreItem);
}

TEST(Waffles, LoseALayerWithEachCookieOnThem) {
  Trial trial(Drawn("b b b mm", {{TARGET_TYPE::WAFFLE, 9}}));
  for (Node& node : trial.nodes) node.waffle = WAFFLE_TYPE::WAFFLE_2;
  trial.DestroyRuns();
  trial.DestroyMarked();
  EXPECT_EQ(trial.At(0, 0).waffle, WAFFLE_TYPE::WAFFLE_1);
  EXPECT_EQ(trial.At(0, 3).waffle, WAFFLE_TYPE::WAFFLE_2) << "under a marshmallow";
  EXPECT_EQ(trial.targetLeft[0], 6);
}

TEST(Collectibles, LeaveOneByOneWhileTheirGoalIsOpen) {
  Level level = Drawn("c2 g c2\nc2 c3 c2", {{TARGET_TYPE::COLLECTIBLE, 2, 2}});
  level.collectibleCollectColumnMarkers = {0, 1};
  level.collectibleCollectNodeMarkers = {2};
  Trial trial(level);
  EXPECT_TRUE(trial.CollectCollectible());
  EXPECT_TRUE(trial.CollectCollectible());
  EXPECT_FALSE(trial.CollectCollectible());
  trial.DestroyMarked();
  EXPECT_EQ(trial.Lying(), "0.0 c2, 0.1 g, 1.1 c3, 1.2 c2");
}

TEST(Gingerbread, ClimbsAndEscapes) {
  Level level = Drawn("b! g 1# y!\ng b! b! :: \ng b! o g!\ny g y o", {{TARGET_TYPE::GINGERBREAD, 5}});
  level.usingGingerbreads = {ITEM_TYPE::GINGERBREAD_3};
  level.gingerbreadWeight = {1};
  level.gingerbreadMarkers = {3};
  level.maxGingerbread = 6;
  Trial trial(level);
  EXPECT_TRUE(trial.MoveGingerbread());
  EXPECT_TRUE(trial.At(0, 0).item->IsCookie()) << "escaped from the top";
  EXPECT_EQ(trial.Word(0, 1) + trial.Word(1, 1) + trial.Word(2, 1), "b!b!g") << "each climbed one cell";
  EXPECT_EQ(trial.Word(1, 2), "b!") << "chocolate bars the way";
  EXPECT_FALSE(trial.MoveGingerbread()) << "once a turn";
  EXPECT_FALSE(trial.GenerateGingerbread()) << "not after an escape";

  int turns = 0;
  for (trial.BeginTurn(); !trial.GenerateGingerbread(); trial.BeginTurn()) ++turns;
  EXPECT_LE(turns, 2);
  EXPECT_EQ(trial.Word(3, 3), "o!");
  trial.At(3, 0).item->ChangeToGingerbread(ITEM_TYPE::NONE);
  EXPECT_EQ(trial.Word(3, 0), "y") << "where the level names no kind";
}

TEST(Hints, FindAMoveOrMakeOne) {
  struct Case {
    const char *board, *hint;  // the pieces of it
  };
  const Case cases[] = {
      {"b g b\ng b o", "1.1 0.0 0.2"},
      {"b g y b b\ng o r y g", ""},
      {"g o y\nb| b g\no b- y", ""},
      {"b| g o\ny r- y\no bx g", "2.1 1.1"},
      {"** mm\nc1 1#", ""},  // a rainbow beside things that it can't be swapped with
      {"** g\nc1 1#", "0.0"},
  };
  for (const Case& one : cases) {
    Trial trial(one.board);
    std::string hint;
    for (const Item* item : trial.FindHint())
      hint += Join(hint.empty() ? "" : " ", item->node->i, ".", item->node->j);
    EXPECT_EQ(hint, one.hint) << one.board;
  }

  Trial stuck("b g b mm\no y po 2#\nb g b g");
  ASSERT_TRUE(stuck.FindHint().empty());
  EXPECT_TRUE(stuck.NoMoveRegenerate());
  EXPECT_FALSE(stuck.FindHint().empty());
  EXPECT_EQ(stuck.Word(0, 3) + stuck.Word(1, 2) + stuck.Word(1, 3), "mmpo2#") << "only plain cookies change";
  EXPECT_TRUE(Trial("b 1# b\n1# b| 1#\nb g 1#").NoMoveRegenerate()) << "only a rainbow can help here";
  EXPECT_FALSE(Trial("b 1# b\n1# b 1#").NoMoveRegenerate()) << "nothing can";
}

// --- Levels ---

std::string Document(const std::string& change = "", const std::string& to = "") {
  std::string text = R"({"width": 3, "height": 2,
    "tilesets": [{"tiles": {"0": {"image": "art/light_tile.png"}, "1": {"image": "blue_x_breaker.png"},
                            "2": {"image": "random_item.png"}, "3": {"image": "unheard_of.png"}}}],
    "layers": [{"name": "tile_layer", "data": [1, 1, 1, 1, 1, "0"]},
               {"name": "item_layer", "data": [2, 3, 3, 3, 4, 0]},
               {"name": "waffle_layer", "data": [0, 0, 0, 0, 0, 0]},
               {"name": "cage_layer", "data": [0, 0, 0, 0, 0, 0]}, {"name": "notes", "data": []}],
    "properties": {"cookies": "1,1,0,1,0,1", "cookies_weight": "10,10,0,0,0,10", "moves": "20",
      "target_1": "2,10,1", "target_2": "5,3,7", "target_3": "3,10,1,9", "target_4": "0,0",
      "score_1_star": "100", "score_2_star": "200", "score_3_star": "300", "cake": "2", "target_text": "Go",
      "collectible_collect_marker": "0,,2", "gingerbread": ""}})";
  if (!change.empty()) text.replace(text.find(change), change.size(), to);
  return text;
}

// Colours are dealt anew until there is no run; a bomb that was taken along stays one.
TEST(Levels, BeginWithWhatWasTakenAlong) {
  const Level level = Drawn("++ ++ ++ ++\n++ ++ ++ ++\n++ ++ ++ ++\n++ ++ ++ ++");
  for (uint64_t seed = 1; seed <= 100; ++seed) {
    Random chance(seed);
    Field field;
    field.GenerateBoard(level, chance);
    Item& taken = *field.GetNode(1, 2)->item;
    taken.ChangeToBombBreaker();
    field.GenerateNoMatches();
    EXPECT_TRUE(IsBombBreaker(taken.type)) << seed;
    EXPECT_TRUE(field.GetMatches().empty()) << seed;
  }
}

TEST(Levels, AreRead) {
  std::map<std::string, std::string> names;
  const Level level = ReadLevel(Document(), names);
  EXPECT_THAT(level.itemLayerData,
              ::testing::ElementsAre(ITEM_TYPE::COOKIE_1_X_BREAKER, ITEM_TYPE::COOKIE_RAMDOM,
                                     ITEM_TYPE::COOKIE_RAMDOM, ITEM_TYPE::COOKIE_RAMDOM, ITEM_TYPE::NONE,
                                     ITEM_TYPE::NONE));
  EXPECT_EQ(level.tileLayerData[5], TILE_TYPE::NONE);
  EXPECT_THAT(level.usingColors, ::testing::ElementsAre(1, 2, 4, 6));
  EXPECT_EQ(level.targets[1].color, 7);
  EXPECT_EQ(level.targets[2].color, 0) << "more parts than a goal has";
  EXPECT_THAT(level.collectibleCollectColumnMarkers, ::testing::ElementsAre(0, 2));

  Random dice;
  std::map<int, int> drawn;
  for (int k = 0; k < 3000; ++k) ++drawn[level.RandomColor(dice)];
  EXPECT_EQ(drawn[4], 0) << "a colour of weight 0";
  for (int color : {1, 2, 6}) EXPECT_NEAR(drawn[color], 1000, 100);

  // Ids keep the names of the first file.
  const Level next = ReadLevel(Document("blue_x_breaker", "rainbow"), names);
  EXPECT_EQ(next.itemLayerData[0], ITEM_TYPE::COOKIE_1_X_BREAKER);
  EXPECT_NO_THROW(ReadLevel(Document("3, 4, 0]", "2, 2, 2]"), names)) << "no run: it ends over a hole";
}

TEST(Levels, AreRefusedWhenTheyCouldNotBePlayed) {
  const std::pair<const char*, const char*> faults[] = {
      {"\"score_2_star\": \"200\"", "\"score_2_star\": \"100\""},  // would divide by zero
      {"\"moves\": \"20\"", "\"moves\": \"many\""},
      {"\"moves\": \"20\",", ""},
      {"[2, 3, 3, 3, 4, 0]", "[2, 3, 3]"},
      {"1,1,0,1,0,1", "1,1,0,0,0,0"},
      {"10,10,0,0,0,10", "10,10"},
      {"2,10,1\"", "14,5\""},
      {"5,3,7", "5,3"},
      {"0,,2", "3"},
      {"[2, 3, 3, 3, 4, 0]", "[2, 2, 2, 3, 3, 3]"},
      {"\"width\": 3", "\"width\": 0"},
      {"{\"width\"", "\"width\""},
  };
  for (const auto& [from, to] : faults) {
    std::map<std::string, std::string> names;
    EXPECT_THROW(ReadLevel(Document(from, to), names), DataError) << to;
  }
}

}  // namespace
}  // namespace duvovorarevuvuvi
