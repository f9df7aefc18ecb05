// The real game, played by a player's hands.
#include <gmock/gmock.h>

#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/play.h"
#include "games/solitaire/card_controller.h"
#include "games/solitaire/gameplay_controller.h"
#include "games/solitaire/hints.h"
#include "games/solitaire/tests/table_checks.h"
#include "games/solitaire/themes.h"
#include "games/solitaire/ui_controller.h"
#include "hub_services/ads/scripted_ads.h"

namespace SolitaireVelisk {
namespace {

using engine::Play;
using namespace std::chrono_literals;

class Solitaire : public testing::Test {
 protected:
  // Past the tutorial of the first start, with all cards dealt.
  static void Open(Play& play) {
    if (play.IsVisible("Panels/Tutorial")) play.Tap("Tutorial/Sheet/Play");
    play.RunUntil([&] {
      return GameplayController::instance->state() == GameState::PLAYING && !Table().isDealingCards();
    });
    play.Run(0.4s);
  }
  static CardController& Table() { return *Ref<CardController>(CardController::instance); }
  static const SolitaireVelisk::Table& Cards() { return Table().game().Cards(); }
  static Ref<Object> ObjectOf(const std::string& name) { return Table().FindCard(Named(name))->object; }

  // Stores a table before the game begins.
  static engine::PlayOptions With(const SavedData& table, int points = 0) {
    return {.beforeScene = [table, points](engine::App&) {
      DataManagerStore store;
      CardsSaver(store).Save(table);
      DataManager::instance->SetInt("points", points);
    }};
  }
};

// Every card lies on the screen where the table says, on the right side, and inside the screen.
testing::AssertionResult IsShownAsItLies(Play& play) {
  const CardController& table = *Ref<CardController>(CardController::instance);
  const engine::Vec2 size = play.app().screen->Size();
  for (const CardData& card : NewDeck()) {
    Ref<Card> shown = table.FindCard(card);
    const Table::Spot spot = table.game().Cards().Find(card);
    const CardData& lies = table.game().Cards().PileAt(spot)[size_t(spot.index)];
    if (shown->_cc->isOpenNow() != lies.isOpen)
      return testing::AssertionFailure() << shown->object->Name() << " shows the wrong side";
    if (Distance(shown->position(), shown->GetRest().at) > 1)
      return testing::AssertionFailure() << shown->object->Name() << " is not where it belongs";
    for (const engine::Vec3& corner : shown->object->Corners()) {
      const engine::Vec2 at = engine::Camera::Main()->ToScreen(corner);
      if (at.x < 0 || at.y < 0 || at.x > size.x || at.y > size.y)
        return testing::AssertionFailure() << shown->object->Name() << " leaves the screen";
    }
  }
  return IsSound(table.game().Cards());
}

TEST_F(Solitaire, DealsDrawsTurnsOverAndDrawsTheSameAgain) {
  Play play("solitaire");
  Open(play);
  play.Shot("solitaire/deal");
  EXPECT_TRUE(IsShownAsItLies(play));
  int open = 0;
  for (const CardData& card : NewDeck()) open += Table().FindCard(card)->_cc->isOpenNow();
  EXPECT_EQ(open, 7);
  EXPECT_EQ(Cards().Hand().size(), 24u);

  std::vector<CardData> rounds[2];
  for (auto& round : rounds) {
    while (!Cards().Hand().empty()) {
      play.Tap("Table/Stock");
      round.push_back(Cards().Waste().back());
    }
    play.Run(0.3s);
    play.Tap("Table/Stock");
    play.Run(0.6s);
  }
  EXPECT_EQ(rounds[0].size(), 24u);
  EXPECT_EQ(rounds[0], rounds[1]);
  EXPECT_TRUE(IsShownAsItLies(play));
  EXPECT_EQ(play.TextOf("Counts/Moves"), "50");
}

}  // namespace
}  // namespace SolitaireVelisk
