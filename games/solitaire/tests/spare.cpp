// Helpers that no scene uses yet.
#include <gtest/gtest.h>

#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"
#include "engine/play.h"
#include "framework/scene_helpers.h"
#include "games/solitaire/card_controller.h"
#include "games/solitaire/skins.h"
#include "games/solitaire/sounds.h"
#include "games/solitaire/spare/scene_utilities.h"

namespace SolitaireVelisk {
namespace {

using namespace std::chrono_literals;

class SceneUtilities : public testing::Test {
 protected:
  Ref<Object> New(const std::string& name) {
    Ref<Object> object = Object::Create(name, play.Find("Screen"));
    object->SetSize({100, 100});
    return object;
  }
  engine::Play play{"solitaire"};
};

TEST_F(SceneUtilities, SwitchOffAfterAWhile) {
  Ref<Object> note = New("Note"), row = New("Row");
  note->Add<framework::DisableByTimer>();
  Ref<LineLayout> layout = row->Add<LineLayout>();
  row->Add<LayoutGroupDisable>();
  play.Run(0.5s);
  EXPECT_TRUE(note->IsActive());
  EXPECT_FALSE(layout->IsEnabled());
  play.Run(0.6s);
  EXPECT_FALSE(note->IsActive());
}

TEST_F(SceneUtilities, FollowTheirControl) {
  Ref<Object> control = New("Switch"), picture = Object::Create("Picture", control);
  Ref<Toggle> toggle = control->Add<Toggle>();
  Ref<Image> image = picture->Add<Image>();
  picture->Add<ToggleImageState>();
  EXPECT_EQ(image->IsEnabled(), toggle->isOn);
  toggle->Set(!toggle->isOn);
  EXPECT_EQ(image->IsEnabled(), toggle->isOn);

  Ref<Object> button = New("Button");
  Ref<Text> text = Object::Create("Label", button)->Add<Text>();
  Ref<ColorSetter> setter = button->Add<ColorSetter>();
  EXPECT_EQ(text->color, kBlack);
  setter->OnSelect();
  EXPECT_EQ(text->color, kWhite);
  setter->OnDeselect();
  EXPECT_EQ(text->color, kBlack);

  Ref<Button> tapped = button->Add<Button>();
  button->Add<ButtonSound>();
  tapped->onClick();
  EXPECT_EQ(play.app().audio->PlayedCount("sounds/tap"), 1);
}

TEST_F(SceneUtilities, FitTheScreen) {
  Ref<Object> backdrop = Object::Create("Backdrop"), stripe = New("Stripe"), frame = New("Frame");
  backdrop->Add<SpriteView>()->sprite = LoadedResources()->Load<Sprite>("pictures/felt");
  backdrop->Add<SpriteFitCamera>();
  frame->SetSize({300, 400});
  stripe->Add<framework::ShadowRotate>()->reference = frame;
  play.Frames(4);
  const Vec2 seen = Camera::Main()->VisibleWorld().Size();
  const Vec2 size = backdrop->Get<SpriteView>()->sprite->WorldSize();
  EXPECT_NEAR(size.x * backdrop->LocalScale().x, seen.x, 1e-3);
  EXPECT_NEAR(size.y * backdrop->LocalScale().y, seen.y, 1e-3);
  EXPECT_NEAR(stripe->Size().x, 500, 1e-3) << "the diagonal";
  EXPECT_NEAR(stripe->LocalAngle(), 53.13f, 0.01f);

  Ref<Object> camera = Camera::Main()->object, ground = Object::Create("Ground");
  ground->SetPosition({0, 3, 0});
  Ref<Object> overlay = Object::Create("Overlay"), mark = Object::Create("Mark", overlay);
  overlay->Add<Canvas>();
  mark->SetAnchoredPosition({0, 500});
  for (const Ref<Object>& element : {frame, mark}) {
    Ref<CameraAligner> aligner = camera->Add<CameraAligner>();
    aligner->_t = ground;
    aligner->_align = element;
    play.Run(0.3s);
    EXPECT_NEAR(Camera::Main()->ToWorld(play.ScreenPlace(element)).y, 3, 1e-3);
  }
}

TEST_F(SceneUtilities, PickTheLookOfTheCards) {
  const Ref<Object> panel = play.Find("Panels/Skins");
  panel->SetActive(true);
  panel->Send("OnCardFacesItemClick", 1);
  panel->SetActive(false);
  EXPECT_EQ(ThemeManager::instance->cardFacesIndex(), 1);
}

TEST_F(SceneUtilities, MoveACard) {
  play.Tap("Tutorial/Sheet/Play");
  play.Run(7s);
  const Ref<Card> card = CardController::instance->FindCard({Suits::HEART, Ranks::A});
  const bool wasOpen = card->_cc->isOpenNow();
  card->ShakeCard();
  play.Frames(3);
  EXPECT_NE(card->object->LocalPosition().x, card->GetRest().at.x);
  play.Run(30s);
  EXPECT_EQ(card->object->LocalPosition().x, card->GetRest().at.x) << "it comes to rest";
  card->Flip();
  play.Frames(3);
  card->Flip();  // it turns already
  play.Run(1s);
  EXPECT_NE(card->_cc->isOpenNow(), wasOpen);

  play.Tap("Table/Stock");
  const Ref<Card> drawn =
      CardController::instance->FindCard(CardController::instance->game().Cards().Waste().back());
  drawn->ShakeCard();
  play.Run(0.5s);
  EXPECT_NE(drawn->object->LocalPosition().x, drawn->GetRest().at.x) << "as soon as it lies there";
  play.Tap("Table/Stock");
  play.Run(0.5s);
  EXPECT_EQ(drawn->object->LocalPosition().x, drawn->GetRest().at.x) << "until it moves";
}

}  // namespace
}  // namespace SolitaireVelisk
