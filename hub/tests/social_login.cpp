#include "hub/unlocking/social_login.h"

#include "hub/catalogue/ui_controller.h"
#include "hub/tests/trial.h"
#include "hub_services/analytics/consent_dialog.h"
#include "hub_services/analytics/outside.h"

namespace kivora {
namespace {

struct TrialNetwork : SocialNetwork {
  std::vector<std::string> asked;
  bool grants = false;
  void LogInWithReadPermissions(const std::vector<std::string>& permissions,
                                std::function<void(bool)> result) override {
    asked = permissions;
    result(grants);
  }
};

TEST(SocialLogin, IsOfferedLaterAndUntilItHasSucceeded) {
  constexpr const char* kTile = "Open/LogIn";
  auto social = std::make_shared<TrialNetwork>();
  auto network = std::make_shared<FakeNetwork>();
  Play play("hub", "CatalogueTrial", {.network = network, .beforeScene = [&](App&) {
                                        ConsentAnswer{}.Save();
                                        Outside().socialNetwork = social;
                                      }});
  for (int start = 1; start <= 3; ++start) {
    play.Run(0.5s);
    EXPECT_FALSE(play.IsVisible(kTile)) << start;
    play.Restart();
  }
  play.Run(0.5s);
  play.Shot("unlocking/log-in");
  EXPECT_EQ(play.Find(kTile)->SiblingIndex(), 0);
  EXPECT_TRUE(play.IsVisible("LogIn/Hand"));
  play.Run(10s);
  EXPECT_FALSE(play.IsVisible("LogIn/Hand"));
  play.Restart();
  play.Run(0.5s);
  for (bool isShown : {false, true}) UIController::instance->kivoraMainMenu->SetActive(isShown);  // a game
  play.Run(10s);
  EXPECT_FALSE(play.IsVisible("LogIn/Hand"));

  Ref<VeliskFacebookLoginButton> button = play.Get<VeliskFacebookLoginButton>();
  button->statsAddress = "https://stats.example.org";
  button->packageName = "kivora & more";
  Ref<Object> other = button->object->Copy(play.Find("Soon/Games"));
  play.Tap(kTile);
  EXPECT_THAT(social->asked, testing::ElementsAre("public_profile", "email"));
  EXPECT_TRUE(play.IsVisible(kTile));
  social->grants = true;
  play.Tap(kTile);
  EXPECT_FALSE(play.IsVisible(kTile));
  EXPECT_FALSE(other->IsActive());
  EXPECT_EQ(network->requests.back()->url,
            "https://stats.example.org/game_progress?game_id=kivora%20%26%20more&gaid=&type=fb_login");
  play.Restart();
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible(kTile));
}

TEST(SocialLogin, MakesRoomForAFreeGameThatIsNear) {
  auto social = std::make_shared<TrialNetwork>();
  Play play("hub", "CatalogueTrial", {.beforeScene = [&](App& app) {
              ConsentAnswer{}.Save();
              Outside().socialNetwork = social;
              framework::DataManager::instance->SetInt("launches_counter", 3);
              framework::DataManager::instance->Save(Date::At(app.wallClock->UtcNow() + 540),
                                                     "nextPackUnlockTime");
            }});
  play.Run(0.5s);
  EXPECT_FALSE(play.IsVisible("Open/LogIn"));
}

}  // namespace
}  // namespace kivora
