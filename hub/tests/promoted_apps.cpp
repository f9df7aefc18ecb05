#include "hub/host/promoted_games_controller.h"
#include "hub/tests/trial.h"

namespace kivora {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* kLink = "https://ads.example.org/1";
constexpr const char* kStore = "https://play.google.com/store/apps/details?id=com.example.boats";

struct Promoted : Trial {
  explicit Promoted(const std::shared_ptr<FakeNetwork>& network) : Trial({.network = network}) {
    network->answers[kLink] = {"", 0};
    Entry("bell")->promotedGameSettings = {true, {}, kLink, "com.example.boats"};
    Tap("Screen/Bell");
    Run(0.1s);
  }
};

TEST(PromotedApp, StartsWhereItIsInstalled) {
  Trial trial;
  std::vector<std::string> started;
  PromotedGamesController::instance->startInstalledApp = [&](const std::string& name) {
    started.push_back(name);
    return true;
  };
  trial.Entry("bell")->promotedGameSettings = {true, {}, kLink, "com.example.boats"};
  trial.Tap("Screen/Bell");
  trial.WaitForCatalogue();
  EXPECT_THAT(started, ElementsAre("com.example.boats"));
  EXPECT_THAT(trial.Told(), ElementsAre("LoadGameStarted bell", "MainMenuReloadBegin", "MainMenuReloaded"));
}

TEST(PromotedApp, ItsLinkIsFollowedToTheStoreAndNowhereElse) {
  auto network = std::make_shared<FakeNetwork>();
  Promoted trial(network);
  network->answers[kLink].visited = {
      kLink, "http://count.example.org",
      "https://evil.example.org/?to=https://play.google.com/store/apps/details?id="};
  trial.Run(0.1s);
  EXPECT_THAT(trial.device().openedLinks, IsEmpty());
  network->answers[kLink].visited.push_back(kStore);
  trial.Run(0.1s);
  EXPECT_THAT(trial.device().openedLinks, ElementsAre(kStore));
  EXPECT_TRUE(network->requests.at(0)->isFinished);
  trial.Run(10s);
  EXPECT_FALSE(trial.Find("alert(Clone)"));
}

TEST(PromotedApp, ALateStoreOpensAfterTheMessageButNeverOverAGame) {
  for (bool plays : {false, true}) {
    auto network = std::make_shared<FakeNetwork>();
    Promoted trial(network);
    trial.Run(7.8s);
    EXPECT_FALSE(trial.Find("alert(Clone)"));
    trial.Run(0.3s);
    trial.AnswerAlert();
    trial.WaitForCatalogue();
    if (plays) trial.Launch("lantern");
    network->answers[kLink].visited = {kStore};
    trial.Run(0.2s);
    EXPECT_EQ(trial.device().openedLinks.size(), plays ? 0u : 1u);
    EXPECT_EQ(trial.host().isPlayingGame(), plays);
  }
}

}  // namespace
}  // namespace kivora
