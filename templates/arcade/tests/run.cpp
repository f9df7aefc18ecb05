// A run of an arcade game as a player meets it: the kit's scene, with a manager that the game would write.
#include <gmock/gmock.h>

#include "engine/play.h"
#include "framework/hub.h"
#include "templates/arcade/game_manager.h"
#include "templates/arcade/one_more_chance.h"
#include "templates/arcade/saved.h"
#include "templates/arcade/score_handler.h"
#include "templates/arcade/skin_shop.h"
#include "templates/arcade/sounds_manager.h"

namespace arcade {
namespace {

class Manager : public PendryGameManager {
 public:
  static constexpr LatestAs<Manager> instance{};
  std::vector<std::string> told;
  bool canResume = true;

  Manager() {
    using enum EndStep;
    ending = {kStop, kShowNoMoreMoves, kWait, kPlaySound, kOfferRevive, kShowGameOver, kReportScore};
  }
  void StartMatch(bool resumeMatch) override {
    if (resumeMatch && !canResume) throw std::runtime_error("torn");
    told.push_back(resumeMatch ? "resumed" : "new");
    SetHasToResumeGameState(true);
  }
  Routine Revive() override {
    told.push_back("revived");
    co_return;
  }
  void OnRunLost() override { told.push_back("lost"); }
};

struct Game : Play {
  Game() : Play("arcade", {}, Options()) {}
  static PlayOptions Options() {
    PlayOptions options;
    options.beforeScene = [](App& app) {
      app.scenes->onLoaded.Add([](const std::string&) { Object::Create("Manager")->Add<Manager>(); });
    };
    return options;
  }
  void Lose() {
    Manager::instance->GameOver();
    Manager::instance->GameOver();  // found by the move and by the new pieces
  }
};

TEST(Run, GoesFromTheMenuToItsEnd) {
  Game game;
  game.Shot("arcade-menu");
  game.Tap("Play");
  game.Run(0.5s);
  ScoreHandler::instance->IncreaseScore(2480);
  game.Run(1s);
  game.Shot("arcade-game");
  game.Tap("Pause/Face");
  game.Run(0.5s);
  game.Shot("arcade-pause");
  game.Tap("GoOn");
  game.Run(0.5s);
  game.Lose();
  game.Run(0.7s);
  game.Shot("arcade-no-more-moves");
  game.Run(3s);
  game.Shot("arcade-game-over");
  EXPECT_THAT(Manager::instance->told, testing::ElementsAre("new", "lost"));
}

TEST(Run, Chance) {
  Game game;
  game.Tap("Play");
  OneMoreChanceController::instance->isDebugMode = true;
  game.Lose();
  game.RunUntil([] { return OneMoreChanceController::instance->IsOpen(); });
  game.Run(3s);
  game.Shot("arcade-revive");
}

TEST(Run, Shop) {
  Game game;
  ScoreHandler::instance->IncreaseSpecialPoints(60);
  game.Tap("Keys/Shop");
  game.Run(1s);
  game.Shot("arcade-shop");
}

}  // namespace
}  // namespace arcade
