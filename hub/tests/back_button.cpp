#include "hub/host/back_button.h"

#include "engine/ui/canvas.h"
#include "hub/tests/trial.h"

namespace kivora {
namespace {

TEST(BackButton, StandsAtEveryMarkOfAGame) {
  Trial trial;
  trial.Launch("lantern");
  trial.Run(0.6s);
  trial.Shot("host/back-button");
  EXPECT_TRUE(trial.CanTap("#BackToKivoraButton/back-button(Clone)/Key"));

  Ref<Object> outer = Object::Create("Old #BackToKivoraButtonSmall", trial.Find("Screen/Title")->Parent());
  Ref<Object> inner = Object::Create("#BackToKivoraButton", outer);
  Object::Create("Decoration", inner);
  trial.Get<BackToKivoraButtonSetter>()->SearchAndSet();
  trial.Frames(1);
  ASSERT_EQ(outer->ChildCount(), 1) << "the outer mark wins";
  EXPECT_EQ(outer->Child(0)->Name(), "back-button-small(Clone)");
}

TEST(BackButton, HearsATapDuringTheSecondLook) {
  Trial trial;
  trial.Launch("lantern");
  trial.Press("#BackToKivoraButton/back-button(Clone)/Key");
  trial.Run(0.6s);  // half a second after the start all buttons are placed anew
  trial.Release();
  EXPECT_TRUE(trial.host().isReturning());
  trial.WaitForCatalogue();
}

TEST(BackButton, DrawsTheEyeUntilItIsKnown) {
  Trial trial;
  for (const char* state : {"attention", "attention", "idle"}) {
    trial.Launch("lantern");
    trial.Run(0.2s);
    EXPECT_EQ(trial.Get<framework::BackToKivoraButton>()->Get<Animator>()->CurrentState(), state);
    trial.Tap("#BackToKivoraButton/back-button(Clone)/Key");
    trial.WaitForCatalogue();
  }
  EXPECT_EQ(Stored().GetInt("quenlo_back_button_clicks"), 3);
}

TEST(BackButton, LiesOverTheCanvasesOfTheGameThatHasMany) {
  Trial trial;
  trial.Launch("lantern");
  for (const char* id : {"lantern", "blocks"}) {
    framework::hub->gameId = id;
    trial.Get<BackToKivoraButtonSetter>()->SearchAndSet();
    trial.Frames(2);
    Ref<Canvas> canvas = trial.Get<framework::BackToKivoraButton>()->Get<Canvas>();
    EXPECT_EQ(canvas ? canvas->sortingOrder : 0, id == std::string("blocks") ? 20000 : 0);
    EXPECT_TRUE(trial.CanTap("#BackToKivoraButton/back-button(Clone)/Key"));
  }
}

}  // namespace
}  // namespace kivora
