#include "games/solitaire/tests/table_checks.h"
#include "games/solitaire/way_on.h"

namespace SolitaireVelisk {
namespace {

// A table with these columns; what isn't named lies in the stock.
Game Playing(SavedData table) {
  Game game;
  if (table.TotalCards() < 36) {
    for (const CardData& card : NewDeck()) table.handData.push_back(card);
  }
  EXPECT_TRUE(game.Restore(table));
  EXPECT_TRUE(IsSound(game.Cards()));
  return game;
}

TEST(Deal, LaysOut28CardsInRowsAndLeaves24InTheStock) {
  std::vector<CardData> deal = ShuffledDeal(SeededDice(7));
  Game game;
  game.Deal(deal);
  ASSERT_TRUE(IsSound(game.Cards()));
  EXPECT_EQ(game.Cards().Hand(), Pile(deal.begin() + 28, deal.end()));
  for (int id = 0; id < kPlaces; ++id) {
    const Pile& pile = game.Cards().Place(id);
    ASSERT_EQ(int(pile.size()), id + 1);
    EXPECT_TRUE(pile[0].Is(deal[id]));
    for (int i = 0; i < id; ++i) EXPECT_FALSE(pile[i].isOpen);
  }
  EXPECT_EQ(RepeatedDeal(deal), deal);
  deal[3] = deal[4];
  EXPECT_TRUE(RepeatedDeal(deal).empty());
}

TEST(Deal, ThePartlyOrderedKindKeepsTheColumnsInDeckOrder) {
  std::vector<CardData> deck = NewDeck(), deal = PartlyOrderedDeal(SeededDice(7));
  auto position = [&](const CardData& card) {
    return std::find_if(deck.begin(), deck.end(), [&](const CardData& other) { return other.Is(card); });
  };
  ASSERT_FALSE(RepeatedDeal(deal).empty());
  for (int i = 1; i < 28; ++i) EXPECT_GT(position(deal[i - 1]), position(deal[i])) << i;
  bool isStockInOrder =
      std::is_sorted(deal.begin() + 28, deal.end(),
                     [&](const CardData& a, const CardData& b) { return position(a) > position(b); });
  EXPECT_FALSE(isStockInOrder);
}

TEST(Rules, SayWhichCardMayGoWhere) {
  SavedData table;
  table.foundationsData[0] = Cards("HA H2");
  table.placesData = {Cards("SK DQ"), Cards("s9 H8 S7 D6"), Cards("C9"), Cards("h9 S3 H3"),
                      Cards("DK"),    Cards("D9"),          {}};
  table.wasteData = Cards("CA SA");
  Game game = Playing(table);
  struct Case {
    const char* card;
    Holder to;
    bool isAllowed;
  } cases[] = {
      {"H8", On("C9"), true},        // with its run
      {"H8", On("D9"), false},       // same colour
      {"S7", On("C9"), false},       // not the next rank
      {"D6", On("S7"), true},        // back where it lies
      {"H8", On("D6"), false},       // onto its own run
      {"H8", On("H8"), false},       // onto itself
      {"D6", On("H8"), false},       // into the middle of a column
      {"s9", Place(6), false},       // closed
      {"SK", Place(6), true},        //
      {"DQ", Place(6), false},       // only kings begin a column
      {"H3", Foundation(0), true},   //
      {"H3", Foundation(1), false},  //
      {"SA", Foundation(1), true},   //
      {"SA", Foundation(0), false},  //
      {"SK", Foundation(1), false},  //
      {"HA", Foundation(1), false},  // covered
      {"H2", Foundation(0), false},  // onto itself
      {"H2", On("S3"), false},       // covered
      {"D6", Holder::Place(CardPlaceType::HAND), false},
      {"D6", Holder::Place(CardPlaceType::WASTE), false},
      {"D6", Place(12), false},
  };
  for (const Case& each : cases) {
    Game copy = game;
    EXPECT_EQ(copy.DropCardTo(Named(each.card), each.to), each.isAllowed) << each.card;
    EXPECT_EQ(copy.moves, each.isAllowed ? 1 : 0);
    EXPECT_TRUE(IsSound(copy.Cards()));
  }
  for (const char* card : {"SA", "H8", "D6", "H2"}) EXPECT_TRUE(game.Cards().isCanGrab(Named(card))) << card;
  for (const char* card : {"CA", "s9", "HA", "S3"}) EXPECT_FALSE(game.Cards().isCanGrab(Named(card))) << card;
  game.SetPlayableInWaste(3);
  EXPECT_TRUE(game.Cards().isCanGrab(Named("CA")));
}

TEST(Stock, DrawsTheSameCardsInTheSameOrderAgain) {
  for (int cards : {1, 3}) {
    Game game;
    game.Deal(ShuffledDeal(SeededDice(3)));
    const Pile stock = game.Cards().Hand();
    const int taps = 24 / cards;
    for (int round = 1; round <= 2; ++round) {
      for (int tap = 0; tap < taps; ++tap) EXPECT_EQ(game.TapStock(cards), Game::StockTap::kDrawn);
      EXPECT_EQ(game.TapStock(cards), Game::StockTap::kRecycled);
      EXPECT_EQ(game.Cards().Hand(), stock);
      EXPECT_EQ(game.moves, round * 25);
    }
  }
}

TEST(Stock, GivesWhatIsLeftAndThenNothing) {
  SavedData table;
  for (int id = 0; id < 4; ++id) table.foundationsData[id] = Founded(Suits(id + 1), 12);
  table.handData = Cards("hK sK dK cK");
  Game game = Playing(table);
  EXPECT_EQ(game.TapStock(3), Game::StockTap::kDrawn);
  EXPECT_EQ(game.TapStock(3), Game::StockTap::kDrawn);
  EXPECT_EQ(game.moves, 4);
  for (const char* king : {"HK", "SK", "DK", "CK"}) {
    EXPECT_TRUE(game.DropCardTo(Named(king), Foundation(int(Named(king).suit) - 1)));
  }
  EXPECT_EQ(game.TapStock(3), Game::StockTap::kNothing);
  EXPECT_EQ(game.moves, 8);
}

TEST(Score, CountsFoundationsAndNewNeighbours) {
  SavedData table;
  table.placesData = {Cards("C9"), Cards("S9"), Cards("s2 D8"), Cards("HA"), Cards("SK"), {}, {}};
  Game game = Playing(table);
  struct Step {
    const char* card;  // none: undo
    Holder to;
    int points;
  } steps[] = {
      {"D8", On("C9"), 5},        // turns up a two
      {"D8", On("S9"), 10},       //
      {"D8", On("C9"), 10},       // it lay there before
      {"SK", Place(5), 10},       // an empty column
      {"HA", Foundation(0), 20},  //
      {"HA", On("S2"), 10},       //
      {"HA", Foundation(1), 20},  //
      {nullptr, {}, 10},          //
      {nullptr, {}, 20},          // back up
      {nullptr, {}, 10},          //
      {nullptr, {}, 10},          // the rest keeps its points
      {nullptr, {}, 10},          //
      {nullptr, {}, 10},          //
      {nullptr, {}, 10},          //
  };
  int moves = 0;
  for (const Step& step : steps) {
    if (step.card) {
      ASSERT_TRUE(game.DropCardTo(Named(step.card), step.to)) << moves;
    } else {
      ASSERT_TRUE(game.Undo()) << moves;
    }
    EXPECT_EQ(game.points, step.points) << moves;
    EXPECT_EQ(game.moves, ++moves);
  }
  EXPECT_FALSE(game.Undo());
  EXPECT_EQ(game.moves, moves);

  game.points = 4;
  ASSERT_TRUE(game.DropCardTo(Named("HA"), Foundation(0)));
  game.points = 4;
  game.Undo();
  EXPECT_EQ(game.points, 0);
}

TEST(Score, AWinSetsTheBestValues) {
  Game game;
  for (auto [moves, points, movesBest, pointsBest] :
       {std::array{120, 500, 120, 3500}, {150, 600, 120, 3600}, {90, 100, 90, 3600}}) {
    game.moves = moves, game.points = points;
    const int bestBefore = game.pointsBest;
    EXPECT_EQ(game.CountWin(), pointsBest > bestBefore);
    EXPECT_EQ(game.movesBest, movesBest);
    EXPECT_EQ(game.pointsBest, pointsBest);
  }
}

TEST(Undo, CoversACardAgainEvenWhenTheReturningOneFitsOnIt) {
  Game game;
  // The second column is dealt as a red eight below a black seven.
  std::vector<CardData> deal = NewDeck();
  auto bring = [&](int position, const char* card) {
    auto found = std::find_if(deal.begin(), deal.end(), [&](const CardData& c) { return c.Is(Named(card)); });
    std::swap(*found, deal[position]);
  };
  bring(0, "D8"), bring(1, "H8"), bring(7, "S7");
  game.Deal(RepeatedDeal(deal));
  const Table dealt = game.Cards();
  for (bool isReloaded : {false, true}) {
    ASSERT_TRUE(game.DropCardTo(Named("S7"), On("D8")));
    EXPECT_TRUE(game.Cards().Place(1)[0].isOpen);
    if (isReloaded) game.Restore(game.Saved());
    game.Undo();
    EXPECT_EQ(game.Cards(), dealt);
  }
}

TEST(Undo, GivesACardBackToTheStockItWasTakenFrom) {
  SavedData table;
  table.foundationsData[0] = Founded(Suits::HEART, 4);
  table.handData = Cards("h5 s5 c5");
  Game game = Playing(table);
  ASSERT_TRUE(game.DropCardTo(Named("H5"), Foundation(0)));
  EXPECT_EQ(game.Undo()->to, Holder::Place(CardPlaceType::HAND));
  EXPECT_EQ(game.Cards().Hand().back(), Named("h5"));
  EXPECT_TRUE(IsSound(game.Cards()));
}

TEST(MoveFinder, SendsATappedCardToItsBestPlace) {
  SavedData table;
  table.foundationsData[0] = Cards("HA");
  table.placesData = {Cards("S3 H2"), Cards("C3"), Cards("S9 D8"), Cards("C9"), Cards("c2 SK"),
                      Cards("DK"),    {}};
  table.wasteData = Cards("H8");
  struct Case {
    const char* card;
    std::optional<Holder> to;
  } cases[] = {
      {"H2", Foundation(0)},  // a foundation comes first
      {"D8", std::nullopt},   // another black nine is no better than this one
      {"H8", On("C9")},       // coming from the waste, it is
      {"SK", Place(6)},       // uncovers a card
      {"DK", std::nullopt},   // lies at the bottom already
      {"S3", std::nullopt},   // a run does not go up
  };
  const Table cards = Playing(table).Cards();
  for (const Case& each : cases) EXPECT_EQ(FindMoveForCard(cards, Named(each.card)), each.to) << each.card;

  table.foundationsData[1] = Founded(Suits::SPADE, 8);
  EXPECT_EQ(FindMoveForCard(Playing(table).Cards(), Named("D8")), On("C9")) << "frees the nine of spades";
}

// Tens are up, the ten of clubs is covered: only jacks can move.
SavedData OnlyJacksLeft(const std::string& covered, const std::string& column, const std::string& waste,
                        const std::string& hand) {
  SavedData table;
  for (int id = 0; id < 4; ++id) table.foundationsData[id] = Founded(Suits(id + 1), 10);
  table.foundationsData[3].pop_back();
  table.placesData = {Cards("hK hQ c0 " + covered + " SQ"), Cards("dK dQ CQ"), Cards("SK"), Cards("CK"),
                      Cards(column)};
  table.wasteData = Cards(waste);
  table.handData = Cards(hand);
  return table;
}

TEST(MoveFinder, HintsAtTheBestMoveOrWhereItIsBuried) {
  struct Case {
    const char *covered, *column, *waste, *hand;
    Hint::Kind kind;
    const char* card;
  } cases[] = {
      {"", "SJ", "DJ CJ HJ", "", Hint::kMove, "SJ"},  // a column comes before the waste
      {"", "", "HJ DJ CJ SJ", "", Hint::kMove, "SJ"},
      {"", "", "HJ DJ CJ", "sJ", Hint::kDraw, "SJ"},
      {"", "", "HJ DJ SJ CJ", "", Hint::kResetWaste, "SJ"},
      {"hJ dJ sJ", "", "CJ", "", Hint::kNoMoves, nullptr},
  };
  for (const Case& each : cases) {
    const Table cards = Playing(OnlyJacksLeft(each.covered, each.column, each.waste, each.hand)).Cards();
    Hint hint = FindHint(cards, 1);
    EXPECT_EQ(hint.kind, each.kind) << each.waste;
    EXPECT_TRUE(!each.card || hint.move.card.Is(Named(each.card))) << each.waste;
  }
}

TEST(MoveFinder, OfStockAndWasteOnlyWhatComesUpIsAMoveThatIsLeft) {
  struct Case {
    const char *waste, *hand;  // the three of clubs alone has a place to go
    int cardsInDraw;
    bool isLeft;
  } cases[] = {
      {"", "d5 d6 C3", 3, false},      // the two that are drawn with it always lie on it
      {"", "d5 d6 C3", 1, true},       //
      {"", "c3 d5 d6", 3, true},       //
      {"D5", "d8 c3 d7 d6", 3, true},  // only in this pass
      {"D5 D6 C3 D7", "", 3, true},    // only in the next
      {"D5 C3 D6 D7", "", 3, false},   //
      {"C3 D5", "", 3, false},         //
  };
  for (const Case& each : cases) {
    const Table cards = Playing(AllRed(each.waste, each.hand)).Cards();
    EXPECT_EQ(isAnyMoveLeft(cards, each.cardsInDraw), each.isLeft) << each.waste << " / " << each.hand;
  }
}

TEST(MoveFinder, ACardThatComesBackFromAFoundationIsAMoveThatIsLeftIfItHelps) {
  // The five of clubs can come back onto the six of diamonds.
  auto isLeft = [](const std::string& column, const std::string& waste) {
    SavedData table;
    table.foundationsData[0] = Founded(Suits::CLUB, 5);
    table.wasteData = Cards(waste);
    table.placesData = {Cards("D6"), Cards(column), Cards("HK"), Cards("HJ"),
                        Cards("H9"), Cards("H7"),   NewDeck()};
    Pile& others = table.placesData.back();
    for (const CardData& card : Cards("CA C2 C3 C4 C5 D6 HK HJ H9 H7 DK " + column + " " + waste))
      std::erase_if(others, [&](const CardData& other) { return other.Is(card); });
    others.push_back(Named("DK"));
    const std::optional<WayOn> wayOn = FindWayOn(Playing(table).Cards(), 1);
    EXPECT_TRUE(!wayOn || wayOn->begin.card.Is(Named("C5"))) << "a hint shows it";
    return bool(wayOn);
  };
  EXPECT_TRUE(isLeft("HQ", "D4")) << "the waste's card then lies on it";
  EXPECT_FALSE(isLeft("HQ", "D0"));
  EXPECT_TRUE(isLeft("s0 D4", "D0")) << "a covered card turns up";
  EXPECT_FALSE(isLeft("H6 S5 H4", "D0")) << "only to and fro";
}

TEST(MoveFinder, OffersTheCardLastPutUpOnlyWhenNothingElseMoves) {
  const Table alone = Playing(OnlyJacksLeft("hJ sJ", "DJ", "CJ", "")).Cards();
  ASSERT_FALSE(FindMoves(alone, Named("DJ")).empty());
  EXPECT_TRUE(FindMoves(alone, Named("DJ"))[0].card.Is(Named("DJ")));

  const Table withOther = Playing(OnlyJacksLeft("sJ", "DJ", "CJ HJ", "")).Cards();
  for (const Move& move : FindMoves(withOther, Named("DJ"))) EXPECT_FALSE(move.card.Is(Named("DJ")));
}

}  // namespace
}  // namespace SolitaireVelisk
