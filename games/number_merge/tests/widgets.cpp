// Small parts for templates, also those that no page has yet.
#include "games/number_merge/spare/widgets.h"

#include <numeric>

#include "engine/device/desktop.h"
#include "games/number_merge/decorations.h"
#include "games/number_merge/spare/contacts.h"
#include "games/number_merge/spare/decorations.h"
#include "games/number_merge/tests/player.h"

namespace mergeblock {
namespace {

using NumberMergeWidgets = Player;

TEST_F(NumberMergeWidgets, SwitchesDiscsAndDials) {
  const Ref<ToggleWitch> toggle = Element("Toggle")->Add<ToggleWitch>();
  for (const char* state : {"Off", "On", "Spare"}) Object::Create(state, toggle->object);
  std::string told;
  toggle->onValueChanged.Add([&](bool on) { told += on ? '1' : '0'; });
  toggle->isOn = true;
  play.Frames(1);
  toggle->SetOn(true);
  toggle->OnTap({});
  EXPECT_EQ(told, "110");
  EXPECT_TRUE(toggle->object->Child("Off")->IsActiveSelf());
  EXPECT_FALSE(toggle->object->Child("Spare")->IsActiveSelf());

  const Ref<DrawSquald> disc = Element("Disc")->Add<DrawSquald>();
  disc->segments = 4;
  for (auto [part, points] : {std::pair{0.0f, 0u}, {0.3f, 0u}, {0.5f, 2u}, {1.0f, 5u}}) {
    disc->object->Send("FillAmount", part);  // as a slider would
    EXPECT_EQ(disc->Outline().size(), points) << part;
  }

  const Ref<Object> pad = Element("Pad", {1000, 1000}), dial = Object::Create("Dial", pad);
  dial->SetSize({200, 200});
  const Ref<TouchCompoment> knob = pad->Add<TouchCompoment>();
  knob->content = dial;
  knob->icon = Object::Create("Knob", dial);
  knob->icon->SetSize({10, 10});
  float angle = 0;
  knob->OnAngleChangle.Add([&](float degrees) { angle = degrees; });
  pad->Add<Image>();
  play.Frames(2);
  const engine::Vec2 middle = play.ScreenPlace(pad);
  for (auto [way, degrees] : {std::pair{engine::Vec2{0, 90}, 0.0f}, {{90, 0}, 90.0f}, {{-90, 0}, -90.0f}}) {
    play.PressAt(middle);
    play.MoveTo(middle + way);
    EXPECT_NEAR(angle, degrees, 1);
    EXPECT_NEAR(engine::Distance({}, knob->icon->LocalPosition().xy()), 20, 0.1f) << "not beyond its reach";
    play.Release();
    EXPECT_FALSE(dial->IsActiveSelf());
  }
}

TEST_F(NumberMergeWidgets, PicturesToTapThrough) {
  const Ref<UISpritesWitch> pictures = Element("Pictures")->Add<UISpritesWitch>();
  const Ref<Image> shown = Object::Create("Shown", pictures->object)->Add<Image>();
  pictures->Sprites = {NumberPicture(1), NumberPicture(2), NumberPicture(3)};
  pictures->SpriteState = 5;
  std::string told;
  pictures->pointerCallback.Add([&](int state) { told += std::to_string(state); });
  play.Frames(1);
  EXPECT_EQ(shown->sprite, NumberPicture(1)) << "a state that it doesn't have";
  for (int tap = 0; tap < 4; ++tap) pictures->OnTap({});
  EXPECT_EQ(told, "1201");
  EXPECT_EQ(shown->sprite, NumberPicture(2));

  const Ref<UICommonList> list = Element("List")->Add<UICommonList>();
  list->parent = list->object;
  list->item = Object::Create("Row", list->object);
  play.Frames(1);
  EXPECT_FALSE(list->item->IsActive());
  EXPECT_EQ(list->CreateItem(7)->Name(), "Row(Clone)7");
}

// A cover over three things: all of them hear of a tap, or only those above the one that is meant.
TEST_F(NumberMergeWidgets, TapsGoThroughACover) {
  std::string told;
  std::vector<Ref<Object>> things;
  for (const char* name : {"c", "b", "a"}) {
    things.push_back(Element(name));
    things.back()->Add<Image>();
    things.back()->Add<Button>()->onClick.Add([&told, name] { told += name; });
  }
  const Ref<Object> cover = Element("Cover", {300, 300});
  cover->Add<Image>();
  const Ref<TouchIgnore> hole = cover->Add<TouchIgnore>();
  hole->SetTarget(things[1]);
  play.Frames(1);
  play.Tap(cover);
  EXPECT_EQ(told, "ab");
  hole->DestroyNow();
  cover->Add<UIEventPasser>();
  play.Tap(cover);
  EXPECT_EQ(told, "ababc");

  const Ref<Object> second = Element("Second", {300, 300}), picture = Object::Create("Picture", second);
  picture->SetSize({200, 200});
  for (const Ref<Object>& part : {second, picture}) part->Add<Image>();
  second->Add<UIEventPasser>();
  play.Frames(1);
  play.Tap(picture);
  EXPECT_EQ(told, "ababcabc") << "once, also through two covers";
}

TEST_F(NumberMergeWidgets, FingersAndLinks) {
  const Ref<Object> pad = Element("Pad", {800, 800});
  pad->Add<Image>();
  std::vector<float> ways;
  int taps = 0;
  pad->Add<DrawCompoment>()->OnAngleChangle.Add([&](float pixels) { ways.push_back(pixels); });
  pad->Add<UISamsungTouch>()->SetTouchCallback([&] { ++taps; });
  play.Frames(1);
  const engine::Vec2 middle = play.ScreenPlace(pad);
  play.DragAt(middle, middle + engine::Vec2{60, 30});
  EXPECT_NEAR(std::accumulate(ways.begin(), ways.end(), 0.0f), 60, 12) << "from where it became a drag";
  EXPECT_EQ(ways.back(), 0);
  EXPECT_EQ(taps, 0) << "let go elsewhere";
  play.Tap(pad);
  EXPECT_EQ(taps, 1);
  pad->Add<UIOpenURL>()->Url = "https://example.com/a";
  play.Tap(pad);
  EXPECT_EQ(play.device().openedLinks, std::vector<std::string>{"https://example.com/a"});

  pad->Add<UIDownHide>();
  play.PressAt(middle);
  EXPECT_FALSE(pad->IsActive());
}

TEST_F(NumberMergeWidgets, APromotionShowsAsSoonAsItHasALink) {
  play.Run(0.4s);
  play.Tap("Button_Shop");
  play.Run(0.4s);
  EXPECT_FALSE(play.IsVisible("Promotion"));
  const Ref<SmallReferences> tile = play.Get<SmallReferences>();
  tile->UrlApp = "https://example.com/b";
  tile->OnStart();
  tile->object->SetActive(true);
  play.Frames(1);
  play.Tap("Promotion");
  EXPECT_EQ(play.device().openedLinks, std::vector<std::string>{"https://example.com/b"});
  play.Shot("number_merge/promotion");
}

TEST_F(NumberMergeWidgets, BubblesRiseAndAreUsedAgain) {
  const Ref<Object> spring = Element("Spring");
  const Ref<Object> prefab = Object::Create("Prefabs", spring);
  prefab->Add<Image>();
  prefab->SetActive(false);
  spring->SetActive(false);
  const Ref<UIBubblingEffect> bubbles = spring->Add<UIBubblingEffect>();
  bubbles->sprites = {NumberPicture(1), NumberPicture(2)};
  bubbles->intervalTime = 0.2f;
  bubbles->minDuration = bubbles->maxDuration = 0.5f;
  spring->SetActive(true);
  play.Run(4s);
  EXPECT_GE(bubbles->Count(), 1);
  EXPECT_LE(spring->ChildCount(), 20) << "forty or so have risen";
  for (int frame = 0; frame < 60; ++frame) {
    play.Frames(1);
    for (const Ref<Object>& bubble : spring->Children()) {
      if (!bubble->IsActiveSelf() || bubble->LocalPosition().y != -bubble->Size().y) continue;
      EXPECT_EQ(bubble->Get<Image>()->color.a, 1) << "none begins as faint as it ended";
    }
  }
  bubbles->SetEnabled(false);
  play.Run(1s);
  EXPECT_EQ(bubbles->Count(), 0) << "none comes while it is off";
  bubbles->SetEnabled(true);
  spring->SetActive(false);
  EXPECT_EQ(bubbles->Count(), 0);
  bubbles->sprites.clear();
  play.ExpectError("something to pick from");
  spring->SetActive(true);
  play.Frames(1);
}

TEST_F(NumberMergeWidgets, AMarkerBobsForEver) {
  const Ref<Object> marker = Element("Marker");
  marker->SetAnchoredPosition({169, 160});
  marker->Add<UIFactoryProductEffect>();
  play.Run(0.2s);
  marker->SetActive(false);
  play.Run(0.1s);
  marker->SetActive(true);
  play.Run(0.2s);
  for (int round = 0; round < 3; ++round) {
    for (float height : {145.0f, 175.0f}) {
      play.Run(0.78s);
      EXPECT_NEAR(marker->AnchoredPosition().y, height, 3) << round;
      play.Run(0.02s);
    }
  }
}

TEST_F(NumberMergeWidgets, ATiltedThingTurnsAboutItsOwnAxis) {
  const Ref<Object> thing = Element("Thing");
  thing->SetLocalAngles({90, 0, 0});
  const engine::Vec3 axis = thing->ToWorld({0, 1, 0}), side = thing->ToWorld({1, 0, 0});
  thing->Add<UISelfRotate>()->angle = {0, 200, 0};
  play.Run(1s);
  EXPECT_NEAR((thing->ToWorld({0, 1, 0}) - axis).Length(), 0, 0.001f);
  EXPECT_GT((thing->ToWorld({1, 0, 0}) - side).Length(), (side - thing->Position()).Length());
}

TEST_F(NumberMergeWidgets, ASpotlightClosesInOnItsTarget) {
  const Ref<Object> target = Element("Target", {200, 150});
  target->SetLocalPosition({250, 300});
  int clicks = 0;
  target->Add<Image>();
  target->Add<Button>()->onClick.Add([&] { ++clicks; });

  const Ref<Object> sheet = Stage().Home()->Load<Object>("parts/guide")->Copy(Pages().popupRoot);
  const Ref<UIGuide> guide = sheet->Get<UIGuide>();
  sheet->SetActive(false);
  guide->SetTarget(target, 1.2f);
  guide->StartGuide(0.1f);
  guide->Play(0.2f);
  guide->ShowHand(target->Position().x, target->Position().y, 0.2f);
  play.Run(0.15s);
  EXPECT_GT(guide->Radius(), 500) << "from the whole screen";
  EXPECT_FALSE(sheet->Child("Panel")->IsActive());
  play.Run(2s);
  EXPECT_NEAR(guide->Radius(), 150, 2) << "half the diagonal of the target, enlarged";
  EXPECT_TRUE(sheet->Child("Panel")->IsActive());
  play.Shot("number_merge/spotlight");
  play.Tap(guide->target);
  EXPECT_EQ(clicks, 1);

  const Ref<Object> corner = play.Find("Anchors_UpRight/Diamond/Button_Buy");
  guide->SetTarget(corner, 1);
  play.Resize({1280, 720});
  play.Run(0.5s);
  EXPECT_NEAR(Distance(play.ScreenPlace(guide->target), play.ScreenPlace(corner)), 0, 1)
      << "wherever the window puts it";
  guide->SetTarget(play.Find("Button_Shop"), 1);
  play.Run(0.5s);
  play.Tap(guide->target);
  play.Run(0.4s);
  EXPECT_TRUE(play.IsVisible("UIGameShop(Clone)"));
}

TEST_F(NumberMergeWidgets, AWindowPopsUpAnew) {
  const Ref<Object> window = Element("Window"), mask = Object::Create("Mask", window);
  mask->Add<Image>();
  const Ref<UIWindowOpenAnimation> animation = window->Add<UIWindowOpenAnimation>();
  for (auto wait : {0.2s, 0.1s, 0.6s}) {  // the first two are cut off
    animation->PlayOpenAnimation();
    play.Run(0.07s);
    EXPECT_LT(window->LocalScale().x, 0.9f);
    EXPECT_EQ(mask->Get<Image>()->color.a, 0);
    play.Run(wait);
  }
  EXPECT_EQ(window->LocalScale().x, 1);
  EXPECT_NEAR(mask->Get<Image>()->color.a, 0.647f, 0.001f);
}

TEST_F(NumberMergeWidgets, AFreeTokenIsWaitedFor) {
  const Ref<Object> button = play.Find("Button_FreeDiamond"), face = button->Child("Button_Image");
  const Ref<FreeTokenRest> rest = button->Add<FreeTokenRest>();
  rest->time = button->Child("Text_Time")->Get<Text>();
  rest->attention = face->Get<Animation>();
  play.Run(0.2s);  // its picture is larger now
  Game().nextFreeDate = play.wallClock().UtcNow() + 65;
  play.Frames(2);
  EXPECT_EQ(rest->time->text, "1:05");
  EXPECT_EQ(face->LocalScale().x, 1);
  const int before = player->GameToken;
  play.Tap(button);
  play.Run(0.3s);
  EXPECT_EQ(player->GameToken, before);
  play.wallClock().Advance(65);
  play.Run(0.2s);
  EXPECT_EQ(rest->time->text, "");
  EXPECT_NE(face->LocalScale().x, 1);
  play.Tap(button);
  play.Run(0.3s);
  EXPECT_EQ(player->GameToken, before + 1);
}

TEST_F(NumberMergeWidgets, LogosMoveToTheirPlaces) {
  const Ref<Object> splash = Element("Splash");
  for (const char* part : {"Background", "Logo"}) Object::Create(part, splash)->Add<Image>();
  const Ref<LogoCtrl> logos = splash->Add<LogoCtrl>();
  logos->logoDatas = {{.logo = NumberPicture(5)},
                      {.logo = NumberPicture(6), .isNativeSize = false, .logoSize = {50, 40}}};
  logos->logoAnimationData = {.animationTimes = 0.5f, .isUseMove = true, .endPosition = {0, 200}};
  play.Run(0.45s);
  const Ref<Object> last = splash->Child(splash->ChildCount() - 1);
  EXPECT_EQ(splash->ChildCount(), 4);
  EXPECT_EQ(last->Size(), (engine::Vec2{50, 40}));
  EXPECT_GT(last->LocalPosition().y, 150);
  splash->Destroy();  // before the next scene opens: this game has one
}

TEST_F(NumberMergeWidgets, ThingsTellWhatTheyTouch) {
  struct Heard : IContactCtrl {
    std::string told;
    void OnEnter(const Ref<BaseCollisionComponent>& other) override { told += "enter " + other->tagType; }
    void OnStay(const Ref<BaseCollisionComponent>&) override { ++stays; }
    void OnExit(const Ref<BaseCollisionComponent>&) override { told += ", exit"; }
    int stays = 0;
  } heard;
  auto box = [](const char* name, float x) {
    const Ref<Object> object = Object::Create(name);
    object->SetPosition({x, 50});
    object->Add<BoxCollider>()->isTrigger = true;
    return object;
  };
  const Ref<Object> wall = box("Wall", 0), plain = box("Plain", 0), moving = box("Moving", 3);
  wall->Add<BoxTriggerComponent>()->tagType = "wall";
  moving->Add<Body>()->kind = Body::Kind::kKinematic;
  moving->Add<BoxTriggerComponent>()->receiver = &heard;
  play.Frames(3);
  for (float x : {0.0f, 3.0f}) {
    moving->SetPosition({x, 50});
    play.Frames(5);
  }
  EXPECT_EQ(heard.told, "enter wall, exit") << "a thing without such a part is none of its business";
  EXPECT_GT(heard.stays, 2);

  moving->SetPosition({0, 50});
  play.Frames(3);
  moving->SetActive(false);
  moving->SetPosition({3, 50});
  play.Frames(3);
  moving->SetActive(true);
  heard.stays = 0;
  play.Frames(3);
  EXPECT_EQ(heard.stays, 0) << "it was taken away while it was off";
}

}  // namespace
}  // namespace mergeblock
