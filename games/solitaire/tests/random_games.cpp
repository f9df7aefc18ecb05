// Thousands of games by players who do anything that the rules allow.

#include "engine/scene/data.h"
#include "games/solitaire/move_finder.h"
#include "games/solitaire/saved.h"
#include "games/solitaire/tests/table_checks.h"

namespace SolitaireVelisk {
namespace {

class RandomPlayer {
 public:
  explicit RandomPlayer(uint32_t seed) : dice_(SeededDice(seed)) {
    game.Deal(dice_(2) ? ShuffledDeal(dice_) : PartlyOrderedDeal(dice_));
  }

  void PlayWell() {
    const std::vector<Move> moves = FindMoves(game.Cards(), game.LastDroppedCard());
    auto best = std::find_if(moves.begin(), moves.end(), [&](const Move& move) {
      return game.Cards().isCanGrab(move.card) && move.priority < 9;
    });
    if (best == moves.end()) {
      game.TapStock(1);
    } else {
      EXPECT_TRUE(game.DropCardTo(best->card, best->to));
    }
  }

  void DoAnything() {
    int choice = dice_(100);
    if (choice < 30) {
      game.TapStock(dice_(2) ? 1 : 3);
    } else if (choice < 38) {
      game.Undo();
    } else if (choice < 85) {
      MoveLikeAPlayer();
    } else {
      TryAnyDrop();
    }
  }

  void MoveLikeAPlayer() {
    std::vector<Move> moves = FindMoves(game.Cards(), game.LastDroppedCard());
    std::erase_if(moves, [&](const Move& move) { return !game.Cards().isCanGrab(move.card); });
    if (moves.empty()) return;
    const Move& move = moves[dice_(std::min(3, int(moves.size())))];
    EXPECT_TRUE(game.DropCardTo(move.card, move.to));
  }

  void TryAnyDrop() {
    static const std::vector<CardData> deck = NewDeck();
    Holder to =
        dice_(2) ? Holder::Card(deck[dice_(52)]) : Holder::Place(CardPlaceType(dice_(5)), dice_(kPlaces));
    const CardData& card = deck[dice_(52)];
    if (game.Cards().isCanGrab(card)) game.DropCardTo(card, to);
  }

  Game game;

 private:
  Dice dice_;
};

Table FinishedByItself(Game game) {
  for (int i = 0; i < 300; ++i) {
    std::vector<Move> moves = FindMoves(game.Cards(), game.LastDroppedCard());
    if (moves.empty()) break;
    EXPECT_TRUE(game.DropCardTo(moves[0].card, moves[0].to));
  }
  EXPECT_TRUE(game.IsGameCompleted());
  return game.Cards();
}

TEST(RandomGames, NeverBreakTheTable) {
  int finished = 0;
  for (uint32_t seed = 0; seed < 10000; ++seed) {
    RandomPlayer player(seed);
    const Table dealt = player.game.Cards();
    for (int step = 0; step < 150 && !isAutoCompletePossible(player.game.Cards()); ++step) {
      seed % 4 ? player.DoAnything() : player.PlayWell();
      ASSERT_TRUE(IsSound(player.game.Cards())) << "game " << seed << ", step " << step;
    }
    if (isAutoCompletePossible(player.game.Cards())) {
      ++finished;
      ASSERT_TRUE(IsSound(FinishedByItself(player.game))) << seed;
    }

    while (player.game.Undo()) ASSERT_TRUE(IsSound(player.game.Cards())) << seed;
    for (int id = 0; id < kPlaces; ++id) ASSERT_EQ(player.game.Cards().Place(id), dealt.Place(id)) << seed;
  }
  EXPECT_GT(finished, 500);
}

TEST(RandomGames, HintsLeadOnAndNotInACircle) {
  constexpr int kGames = 400;
  int inACircle = 0;
  for (uint32_t seed = 0; seed < kGames; ++seed) {
    Game game;
    game.Deal(ShuffledDeal(SeededDice(seed)));
    const int cardsInDraw = seed % 2 ? 3 : 1;
    std::set<Table> seen;
    for (int taps = 0; !isAutoCompletePossible(game.Cards());) {
      const Hint hint = FindHint(game.Cards(), cardsInDraw, game.LastDroppedCard());
      if (hint.kind == Hint::kNoMoves) break;
      if (hint.kind != Hint::kMove) {
        game.TapStock(cardsInDraw);
        ASSERT_LT(++taps, 60) << "game " << seed << " sends for a card that never comes up";
        continue;
      }
      taps = 0;
      ASSERT_TRUE(game.DropCardTo(hint.move.card, hint.move.to)) << seed;
      if (seen.insert(game.Cards()).second) continue;
      ++inACircle;
      break;
    }
  }
  EXPECT_LE(inACircle, kGames / 100) << "only where the way on is very long";
}

TEST(RandomGames, UndoRestoresTheTableExactly) {
  for (uint32_t seed = 0; seed < 300; ++seed) {
    RandomPlayer player(seed);
    for (int step = 0; step < 100; ++step) {
      player.DoAnything();
      const Table before = player.game.Cards();
      const size_t moves = player.game.Saved().history.size();
      player.MoveLikeAPlayer();
      if (player.game.Saved().history.size() == moves) continue;
      Game undone = player.game;
      ASSERT_TRUE(undone.Undo());
      ASSERT_EQ(undone.Cards(), before) << "game " << seed << ", step " << step;
    }
  }
}

// A store in memory. The program is killed at one of its writes, or the disk has no room for some.
class Store : public TableStore {
 public:
  struct Killed {};
  std::map<std::string, std::string> files;
  std::map<std::string, int> numbers;
  int writesLeft = -1;
  std::function<bool()> isFull = [] { return false; };

  explicit Store(std::map<std::string, std::string> stored = {}) : files(std::move(stored)) {}
  std::string ReadFile(const std::string& name) const override {
    auto found = files.find(name);
    return found == files.end() ? "" : found->second;
  }
  bool WriteFile(const std::string& text, const std::string& name) override {
    Live();
    if (isFull()) return false;
    files[name] = text;
    return true;
  }
  int GetInt(const std::string& key, int byDefault) const override {
    auto found = numbers.find(key);
    return found == numbers.end() ? byDefault : found->second;
  }
  void SetInt(const std::string& key, int value) override {
    Live();
    numbers[key] = value;
  }

 private:
  void Live() {
    if (writesLeft-- == 0) throw Killed();
  }
};

TEST(Saver, AKilledProgramLosesAtMostTheLastMove) {
  for (uint32_t seed = 0; seed < 200; ++seed) {
    RandomPlayer player(seed);
    Store store;
    CardsSaver saver(store);
    saver.Save(player.game.Saved());
    const Table dealt = player.game.Cards();
    Table before;
    store.writesLeft = int(seed) * 2;
    try {
      for (int step = 0;; ++step) {
        before = player.game.Cards();
        player.DoAnything();
        step % 10 == 9 ? saver.Save(player.game.Saved()) : void(saver.SaveChange(player.game.Saved()));
      }
    } catch (const Store::Killed&) {
    }

    store.writesLeft = -1;
    Game game;
    ASSERT_TRUE(game.Restore(CardsSaver(store).LoadSaveData()));
    ASSERT_TRUE(game.Cards() == before || game.Cards() == player.game.Cards()) << seed;
    while (game.Undo()) ASSERT_TRUE(IsSound(game.Cards())) << seed;
    for (int id = 0; id < kPlaces; ++id) ASSERT_EQ(game.Cards().Place(id), dealt.Place(id)) << seed;
  }
}

TEST(Saver, AFullDiskKeepsSomeTableWhole) {
  for (uint32_t seed = 0; seed < 200; ++seed) {
    RandomPlayer player(seed);
    Store store;
    CardsSaver saver(store);
    saver.Save(player.game.Saved());
    std::vector<Table> seen{player.game.Cards()};
    std::mt19937 chance(seed);
    store.isFull = [&] { return chance() % 3 == 0; };
    for (int step = 0; step < 60; ++step) {
      player.DoAnything();
      seen.push_back(player.game.Cards());
      step % 5 == 4 ? saver.Save(player.game.Saved()) : void(saver.SaveChange(player.game.Saved()));
    }
    Game game;
    ASSERT_TRUE(game.Restore(CardsSaver(store).LoadSaveData()));
    ASSERT_NE(std::find(seen.begin(), seen.end(), game.Cards()), seen.end()) << seed;
    while (game.Undo()) ASSERT_TRUE(IsSound(game.Cards())) << seed;
    for (int id = 0; id < kPlaces; ++id) ASSERT_EQ(game.Cards().Place(id), seen[0].Place(id)) << seed;
  }
}

TEST(Saver, WritesTheTableInItsLists) {
  Store store;
  CardsSaver saver(store);
  Game game;
  SavedData table;
  for (int id = 0; id < 4; ++id) table.foundationsData[id] = Founded(Suits(id + 1), 11);
  table.placesData[2] = Cards("hK CQ");
  table.wasteData = Cards("DK HQ");
  table.handData = Cards("sK dQ sQ cK");
  ASSERT_TRUE(game.Restore(table));
  ASSERT_TRUE(game.DropCardTo(Named("CQ"), On("DK")) == false && game.DropCardTo(Named("CQ"), Foundation(3)));
  saver.Save(game.Saved());
  EXPECT_EQ(store.files["save_plc2"], R"({"array":[{"suit":1,"rank":13,"isOpen":true}]})");
  EXPECT_EQ(store.files["save_plc0"], R"({"array":[]})");
  EXPECT_EQ(store.files["save_wst"],
            R"({"array":[{"suit":3,"rank":13,"isOpen":true},{"suit":1,"rank":12,"isOpen":true}]})");
  EXPECT_EQ(store.files["history"], R"({"value":[{"card":{"suit":4,"rank":12,"isOpen":true},)"
                                    R"("to":{"isCard":true,"suit":1,"rank":13,"placePype":0,"id":0}}]})");
  EXPECT_EQ(store.numbers, (std::map<std::string, int>{{"save_fnd_cnt", 4}, {"save_plc_cnt", 7}}));

  saver.Save({});  // won
  EXPECT_FALSE(game.Restore(CardsSaver(store).LoadSaveData()));
}

TEST(Saver, WritesNoMoreInALongGame) {
  SavedData table;
  table.handData = NewDeck();
  std::swap(table.handData.back(), table.handData[25]);
  table.placesData[0] = {table.handData.back()};  // the king of spades, which goes to and fro
  table.handData.pop_back();
  Game game;
  ASSERT_TRUE(game.Restore(table));
  Store store;
  CardsSaver saver(store);
  size_t early = 0;
  for (int move = 1; move <= 1000; ++move) {
    ASSERT_TRUE(game.DropCardTo(Named("SK"), Place(move % 2)));
    saver.SaveChange(game.Saved());
    if (move == 10) early = store.files["save_all"].size();
    if (move % 10 == 0) saver.Save(game.Saved());
  }
  game.DropCardTo(Named("SK"), Place(1));
  saver.SaveChange(game.Saved());
  EXPECT_LE(store.files["save_all"].size(), early);
  EXPECT_EQ(CardsSaver(store).LoadSaveData().history, game.Saved().history);
}

TEST(Saver, ReadsTheNewestTableOfOlderVersions) {
  RandomPlayer player(3);
  while (player.game.Saved().history.size() < 5) player.PlayWell();
  const SavedData saved = player.game.Saved();
  Store store;
  CardsSaver(store).SaveChange(saved);
  const auto now = nlohmann::json::parse(store.files["save_all"])["value"];
  auto whole = now, last = now;
  whole["history"] = now["newestMoves"];
  last["newestMove"] = now["newestMoves"].back();
  for (auto* old : {&whole, &last}) old->erase("newestMoves");
  whole.erase("moves");

  auto wrapped = [](const nlohmann::json& value) { return nlohmann::json{{"value", value}}.dump(); };
  for (Store old : {Store({{"save_all", wrapped(whole)}}),
                    Store({{"save_all", wrapped(last)}, {"history", wrapped(now["newestMoves"])}})}) {
    const SavedData read = CardsSaver(old).LoadSaveData();
    EXPECT_EQ(read.history, saved.history);
    EXPECT_EQ(read.placesData, saved.placesData);
  }
}

TEST(Saver, MakesASoundTableOfDamagedData) {
  auto list = [](const char* suits, int from, int to) {
    std::string cards;
    for (const char* suit = suits; *suit; ++suit) {
      for (int rank = from; rank <= to; ++rank) {
        cards += (cards.empty() ? "" : ",") + std::string(R"({"suit":)") + *suit + R"(,"rank":)" +
                 std::to_string(rank) + R"(,"isOpen":true})";
      }
    }
    return R"({"array":[)" + cards + "]}";
  };
  struct Case {
    const char* what;
    std::map<std::string, std::string> files;
    bool isRestored;
  } cases[] = {
      {"nothing", {}, false},
      {"35 cards", {{"save_hnd", list("12345", 1, 7)}}, false},
      {"36 cards", {{"save_hnd", list("1234", 1, 9)}}, true},
      {"cards twice", {{"save_hnd", list("1234", 1, 13)}, {"save_plc1", list("2", 3, 9)}}, true},
      {"no cards", {{"save_hnd", list("12789", 1, 20)}}, true},
      {"a foundation from the two up",
       {{"save_fnd1", list("1", 2, 13)}, {"save_wst", list("34", 1, 13)}},
       true},
      {"broken text",
       {{"save_fnd0", "{\"arr"}, {"save_plc3", "{\"array\":7}"}, {"save_wst", list("234", 1, 13)}},
       true},
      {"another table's history",
       {{"save_hnd", list("1234", 1, 13)},
        {"history",
         R"({"value":[{"card":{"suit":1,"rank":1,"isOpen":true},"to":{"isCard":true,"suit":2,"rank":2,)"
         R"("placePype":0,"id":0}},{"card":{"suit":9,"rank":1,"isOpen":true},"to":{"isCard":false,)"
         R"("suit":0,"rank":0,"placePype":3,"id":99}}]})"}},
       true},
  };
  for (const Case& each : cases) {
    Store store;
    store.files = each.files;
    store.numbers = {{"save_fnd_cnt", 4}, {"save_plc_cnt", 7}};
    Game game;
    ASSERT_EQ(game.Restore(CardsSaver(store).LoadSaveData()), each.isRestored) << each.what;
    if (!each.isRestored) continue;
    EXPECT_TRUE(IsSound(game.Cards())) << each.what;
    EXPECT_FALSE(game.Undo()) << each.what;
    EXPECT_TRUE(IsSound(game.Cards())) << each.what;
  }
}

TEST(Saver, KeepsTheLastDeal) {
  Store store;
  CardsSaver saver(store);
  EXPECT_TRUE(saver.LoadLastDraw().empty());
  std::vector<CardData> deal = ShuffledDeal(SeededDice(5));
  saver.SaveDraw(deal);
  EXPECT_EQ(saver.LoadLastDraw(), deal);
}

}  // namespace
}  // namespace SolitaireVelisk
