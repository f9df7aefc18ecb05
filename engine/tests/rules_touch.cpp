// Touches and what takes them: buttons, switches, lists, layouts.
#include "engine/audio/audio.h"
#include "engine/draw/screen.h"
#include "engine/tests/heart.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/widgets.h"

namespace engine {
namespace {

using testing::ElementsAre;

// A canvas over the whole screen; a unit is a pixel, and 0, 0 its middle.
class RulesOfTouch : public testing::Test {
 protected:
  RulesOfTouch() : sheet(Object::Create("Sheet")) {
    sheet->Add<Canvas>()->fit = Canvas::Fit::kPixels;
    heart.Frames(1);
  }
  static Ref<Object> Card(const char* name, Vec2 at, Vec2 size, const Ref<Object>& parent) {
    Ref<Object> card = Object::Create(name, parent);
    card->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, size});
    card->SetAnchoredPosition(at);
    card->Add<Image>();
    return card;
  }
  Vec2 Screen(Vec2 at) const { return heart.app.screen->Size() / 2 + at; }
  void Press(Vec2 at) {
    heart.app.input->PointerMoved(Screen(at));
    heart.app.input->PointerPressed(Screen(at));
    heart.Frames(1);
  }
  void Move(Vec2 from, Vec2 to, int frames = 10) {
    for (int i = 1; i <= frames; ++i) {
      heart.app.input->PointerMoved(Screen(Mix(from, to, float(i) / float(frames))));
      heart.Frames(1);
    }
  }
  void Release() {
    heart.app.input->PointerReleased(heart.app.input->Pointer().position);
    heart.Frames(1);
  }
  void Tap(Vec2 at) {
    Press(at);
    Release();
  }
  Heart heart;
  Ref<Object> sheet;
};

class Listener : public Component {
 public:
  std::vector<std::string> heard;
  void OnPress(const Touch&) override { heard.push_back("press"); }
  void OnRelease(const Touch&) override { heard.push_back("release"); }
  void OnTap(const Touch& touch) override { heard.push_back(touch.taps > 1 ? "double tap" : "tap"); }
  void OnDragBegin(const Touch&) override { heard.push_back("drag"); }
  void OnDragEnd(const Touch&) override { heard.push_back("dropped"); }
};
class Basket : public Component {
 public:
  Ref<Object> caught;
  void OnDrop(const Touch& touch) override { caught = touch.dragged; }
};

TEST_F(RulesOfTouch, PressReleaseAndTapBelongTogether) {
  Ref<Listener> card = Card("Card", {}, {100, 100}, sheet)->Add<Listener>();
  Card("Picture", {}, {50, 50}, card->object);  // touches go up to who listens
  Tap({});
  EXPECT_THAT(card->heard, ElementsAre("press", "release", "tap"));
  card->heard.clear();
  Tap({});
  EXPECT_EQ(card->heard.back(), "double tap");
  card->heard.clear();
  Press({});
  Move({}, {200, 0});
  Release();
  EXPECT_THAT(card->heard, ElementsAre("press", "drag", "release", "dropped"))
      << "released elsewhere: no tap";
  card->heard.clear();
  Press({200, 200});
  Move({200, 200}, {});
  Release();
  EXPECT_TRUE(card->heard.empty()) << "pressed elsewhere";
}

TEST_F(RulesOfTouch, BubblesMayBurstUnderThePointer) {
  struct Bubble : Component {
    void OnPointerEnter(const Touch&) override { object->DestroyNow(); }
  };
  for (float x : {0, 100, 200}) Card("Bubble", {x, 0}, {50, 50}, sheet)->Add<Bubble>();
  Move({-100, 0}, {100, 0});
  EXPECT_EQ(sheet->ChildCount(), 1);
}

TEST_F(RulesOfTouch, AFingerThatComesDownElsewhereHasNotMoved) {
  Tap({-100, 0});
  Press({100, 0});
  EXPECT_EQ(Touches().Pointer().moved, Vec2());
  Move({100, 0}, {130, 0}, 1);
  EXPECT_EQ(Touches().Pointer().moved, Vec2(30, 0));
}

// Games look at the pointer once per frame, and take what lies under it when it comes down.
TEST_F(RulesOfTouch, AQuickFingerIsSeenWhereItCameDown) {
  Input& input = *heart.app.input;
  input.PointerPressed(Screen({}));
  input.PointerMoved(Screen({40, 0}));
  input.PointerReleased(Screen({80, 0}));
  heart.Frames(1);
  EXPECT_TRUE(input.WentDown());
  EXPECT_EQ(input.Pointer().position, Screen({}));
  heart.Frames(1);
  EXPECT_TRUE(input.WentUp());
  EXPECT_EQ(input.Pointer().moved, Vec2(80, 0));
}

TEST_F(RulesOfTouch, AFingerLeapsNotWherePicturesAreRare) {
  Press({});
  Input& input = *heart.app.input;
  for (float x : {10, 20, 30, 40, 50, 60}) input.PointerMoved(Screen({x, 0}));
  input.PointerReleased(Screen({60, 0}));
  std::vector<float> ways;
  for (input.framesToCome = 4; input.framesToCome > 0; --input.framesToCome) {
    heart.Frames(1);
    ways.push_back(input.Pointer().moved.x);
  }
  EXPECT_THAT(ways, ElementsAre(20, 20, 20, 0));
  EXPECT_TRUE(input.WentUp());
}

TEST_F(RulesOfTouch, FineScreensNeedLongerDrags) {
  for (auto [dots, threshold] : {std::pair(480.0f, 30.0f), std::pair(120.0f, 10.0f)}) {
    const_cast<float&>(heart.app.options.dotsPerInch) = dots;
    Press({});
    Move({}, {threshold - 1, 0});
    EXPECT_FALSE(Touches().IsDrag()) << dots;
    Move({}, {threshold, 0});
    EXPECT_TRUE(Touches().IsDrag()) << dots;
    Release();
  }
}

TEST_F(RulesOfTouch, TheNextFingerTakesOverFromOneThatHasTapped) {
  Ref<Listener> left = Card("Left", {-150, 0}, {100, 100}, sheet)->Add<Listener>(),
                right = Card("Right", {150, 0}, {100, 100}, sheet)->Add<Listener>();
  Input& input = *heart.app.input;
  auto useBoth = [&](Vec2 leftMoves) {
    input.PointerPressed(Screen({-150, 0}), 1);
    input.PointerMoved(Screen({-150, 0}) + leftMoves, 1);
    input.PointerPressed(Screen({150, 0}), 2);
    heart.Frames(3);
    input.PointerReleased(Screen({150, 0}), 2);
    input.PointerReleased(Screen({-150, 0}) + leftMoves, 1);
    heart.Frames(2);
  };
  useBoth({});
  EXPECT_THAT(left->heard, ElementsAre("press", "release", "tap"));
  EXPECT_THAT(right->heard, ElementsAre("press", "release", "tap"));
  right->heard.clear();
  useBoth({30, 0});
  EXPECT_TRUE(right->heard.empty()) << "one that draws stays";
  input.PointerPressed(Screen({-150, 0}), 1);
  input.PointerMoved(Screen({-100, 0}), 1);
  input.PointerPressed(Screen({150, 0}), 2);
  heart.Frames(3);
  input.PointerReleased(Screen({-100, 0}), 1);
  input.PointerMoved(Screen({160, 0}), 2);
  input.PointerReleased(Screen({160, 0}), 2);
  heart.Frames(1);
  EXPECT_EQ(input.Pointer().position, Screen({-100, 0})) << "where it was let go";
  heart.Frames(2);
  EXPECT_THAT(right->heard, ElementsAre("press", "release", "tap")) << "but the next has its turn";
}

TEST_F(RulesOfTouch, TheFirstFingerThatIsOnNoControlSteers) {
  Card("Pause", {150, 0}, {100, 100}, sheet)->Add<Button>();
  Input& input = *heart.app.input;
  const std::vector<Vec2> places{Screen({150, 0}), Screen({-150, 0}), Screen({0, 150}), Screen({0, -150})};
  for (int i = 0; i < 4; ++i) input.PointerPressed(places[size_t(i)], 9 - i);
  heart.Frames(8);
  EXPECT_EQ(input.Fingers().size(), 4u);
  EXPECT_EQ(input.Steering()->position, places[1]);
  input.PointerReleased(places[1], 8);
  heart.Frames(1);
  EXPECT_EQ(input.Steering()->position, places[2]) << "then the next one";
  for (int finger : {6, 7}) input.PointerReleased({}, finger);
  heart.Frames(1);
  EXPECT_FALSE(input.Steering()) << "at once";
}

TEST_F(RulesOfTouch, ADoubleClickMeansNoOtherButton) {
  Ref<Listener> field = Card("Field", {}, {100, 100}, sheet)->Add<Listener>();
  Ref<Button> buy = Card("Buy", {}, {100, 100}, sheet)->Add<Button>(),
              open = Card("Open", {}, {100, 100}, sheet)->Add<Button>();
  int bought = 0;
  open->onClick.Add([&] { open->object->SetActive(false); });
  buy->onClick.Add([&] { ++bought; });
  Tap({});
  Tap({});
  EXPECT_EQ(bought, 0) << "it has only just come to light";
  heart.Frames(20);
  Tap({});
  EXPECT_EQ(bought, 1);
  buy->object->SetActive(false);
  Tap({});
  EXPECT_FALSE(field->heard.empty()) << "a field is never deaf";
}

TEST_F(RulesOfTouch, ADoubleClickBuysOnce) {
  Ref<Button> hint = Card("Hint", {}, {100, 100}, sheet)->Add<Button>();
  int clicks = 0;
  hint->onClick.Add([&] { ++clicks; });
  for (bool spends : {false, true}) {
    hint->spends = spends;
    clicks = 0;
    for (int i = 0; i < 2; ++i) Tap({});
    EXPECT_EQ(clicks, spends ? 1 : 2);
    heart.Frames(30);
    Tap({});
    EXPECT_EQ(clicks, spends ? 2 : 3) << "who clicks again later buys again";
    heart.Frames(30);
  }
}

TEST_F(RulesOfTouch, WhatIsDraggedIsDroppedOnWhatLiesThere) {
  Ref<Basket> basket = Card("Basket", {150, 0}, {100, 100}, sheet)->Add<Basket>();
  Ref<Object> egg = Card("Egg", {}, {40, 40}, sheet);
  egg->Add<Listener>();
  Press({});
  Move({}, {150, 0});
  Release();
  EXPECT_EQ(basket->caught, egg);
}

TEST_F(RulesOfTouch, ButtonsCountOnlyWhenTheyCanBeUsed) {
  Ref<Button> button = Card("Button", {}, {100, 100}, sheet)->Add<Button>();
  int clicks = 0, refusals = 0;
  button->onClick.Add([&] { ++clicks; });
  button->onRefused.Add([&] { ++refusals; });
  button->tinted = button->Get<Image>();
  button->disabledColor = kBlack;
  button->icon = Card("Icon", {}, {20, 20}, button->object)->Get<Image>();
  Ref<Group> group = sheet->Add<Group>();
  Tap({});
  button->interactable = false;
  Tap({});
  EXPECT_EQ(button->tinted->color, kBlack);
  EXPECT_NE(button->icon->color, kWhite) << "a white sign can't be seen on a grey face";
  button->interactable = true;
  group->isInteractable = false;
  Tap({});
  EXPECT_NE(button->tinted->color, kBlack) << "a window that closes does not turn grey";
  EXPECT_EQ(button->icon->color, kWhite);
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(refusals, 2);
  Card("Cover", {}, {200, 200}, sheet);
  group->isInteractable = true;
  Tap({});
  EXPECT_EQ(clicks, 1) << "it is covered";
}

TEST_F(RulesOfTouch, ASwitchForSoundsIsHeardAsTheyComeBack) {
  Audio& audio = *heart.app.audio;
  Ref<Button> key = Card("Key", {}, {100, 100}, sheet)->Add<Button>();
  key->sound = New<Clip>();
  key->clicksLast = true;
  key->onClick.Add([&] {
    EXPECT_TRUE(Control::HasClicked());
    audio.effectsOn = !audio.effectsOn;
  });
  std::vector<int> heard;
  for (int i = 0; i < 2; ++i) {
    Tap({});
    heard.push_back(audio.PlayedCount(""));
  }
  EXPECT_THAT(heard, ElementsAre(0, 1));
}

TEST_F(RulesOfTouch, OneTogglePerGroupAndEventsOnlyForChanges) {
  Ref<ToggleGroup> group = sheet->Add<ToggleGroup>();
  std::vector<std::string> changes;
  Ref<Toggle> toggles[2];
  for (int i = 0; i < 2; ++i) {
    toggles[i] = Card("Toggle", {float(i) * 100, 0}, {80, 80}, sheet)->Add<Toggle>();
    toggles[i]->group = group;
    toggles[i]->onChanged.Add([&, i](bool on) { changes.push_back(Join(i, on ? " on" : " off")); });
  }
  toggles[0]->SetSilently(true);
  Tap({100, 0});
  Tap({100, 0});  // one stays on
  EXPECT_THAT(changes, ElementsAre("0 off", "1 on"));
  EXPECT_EQ(group->Chosen(), toggles[1]);
}

TEST_F(RulesOfTouch, ListsScrollWithinTheirEndsAndLetButtonsBeTapped) {
  Ref<Object> window = Card("Window", {}, {200, 200}, sheet);
  Ref<Object> content = Card("Content", {}, {200, 600}, window);
  Ref<ScrollView> list = window->Add<ScrollView>();
  list->content = content;
  list->SetNormalized({0, 1});
  EXPECT_NEAR(content->AnchoredPosition().y, -200, 0.1f);
  Ref<Button> button = Card("Button", {0, 200}, {100, 100}, content)->Add<Button>();
  int clicks = 0;
  button->onClick.Add([&] { ++clicks; });
  Tap({});
  EXPECT_EQ(clicks, 1);
  Press({});
  Move({}, {0, 80});
  EXPECT_FALSE(button->IsPressed()) << "the drag belongs to the list";
  EXPECT_NEAR(content->AnchoredPosition().y, -200 + 80, 20);
  heart.Frames(20);
  Release();
  EXPECT_EQ(clicks, 1);
  EXPECT_LT(list->velocity.Length(), 1) << "the finger had come to rest";
  heart.app.input->Wheel({0, -100});
  heart.Frames(2);
  EXPECT_NEAR(list->Normalized().y, 0, 0.01f) << "the wheel stops at the end";
  list->ScrollTo(button->object, 0.5f);
  heart.Frames(5);
  list->ScrollTo(content, 0.1f);
  heart.Frames(40);
  EXPECT_NEAR(list->Normalized().y, 0.5f, 0.01f) << "the later way counts";
  list->ScrollTo(button->object, 0.5f);
  heart.Frames(5);
  heart.app.input->Wheel({0, -100});
  heart.Frames(40);
  EXPECT_NEAR(list->Normalized().y, 0, 0.01f) << "and takes over from a glide";
  for (int frames : {1, 10}) {
    Press({});
    Move({}, {0, 90}, frames);
    EXPECT_LT(content->AnchoredPosition().y, 200 + 60) << "beyond the end it resists";
    Release();
    heart.Frames(60);
    EXPECT_NEAR(content->AnchoredPosition().y, 200, 1) << "and springs back";
  }
}

TEST_F(RulesOfTouch, PagesComeToRestOnOne) {
  Ref<Object> window = Card("Window", {}, {200, 200}, sheet);
  Ref<Object> row = Card("Row", {200, 0}, {600, 200}, window);
  for (int i = 0; i < 3; ++i) Card("Page", {float(i - 1) * 200, 0}, {200, 200}, row);
  Ref<Pages> pages = window->Add<Pages>();
  pages->content = row;
  pages->horizontal = true;
  pages->vertical = false;
  std::vector<int> shown;
  pages->onPage.Add([&](int page) { shown.push_back(page); });
  Press({});
  Move({}, {-60, 0}, 4);  // a flick
  Release();
  heart.Frames(30);
  EXPECT_NEAR(row->AnchoredPosition().x, 0, 0.5f);
  pages->hasInertia = false;  // they turn all the same
  Press({});
  for (float x : {20, 60}) heart.app.input->PointerMoved(Screen({x, 0}));  // in one frame: a slow machine
  Release();
  heart.Frames(30);
  EXPECT_NEAR(row->AnchoredPosition().x, 200, 0.5f);
  pages->Show(7);
  heart.Frames(30);
  EXPECT_THAT(shown, ElementsAre(1, 0, 2));
  EXPECT_NEAR(row->AnchoredPosition().x, -200, 0.5f);
  pages->isFree = pages->hasInertia = true;
  Press({});
  Move({}, {90, 0}, 4);
  Release();
  heart.Frames(60);
  EXPECT_EQ(pages->Page(), 0) << "a flick passes one";
  EXPECT_NEAR(row->AnchoredPosition().x, 200, 0.5f);
  pages->Show(2, true);
  row->Child(2)->SetActive(false);
  heart.Frames(30);
  EXPECT_NEAR(row->AnchoredPosition().x, 0, 0.5f) << "the one that showed has gone";
  pages->Show(0);
  row->DestroyNow();
  EXPECT_NO_THROW(Press({})) << "they have all gone on the way";
}

TEST_F(RulesOfTouch, AFingerStopsAMovingListAndTheWheelTurnsPages) {
  Ref<Object> window = Card("Window", {}, {200, 200}, sheet),
              content = Card("Content", {}, {200, 5000}, window);
  Ref<ScrollView> list = window->Add<ScrollView>();
  list->content = content;
  list->SetNormalized({0, 1});
  Ref<Button> tile = Card("Tile", {}, {200, 5000}, content)->Add<Button>();
  int clicks = 0;
  tile->onClick.Add([&] { ++clicks; });
  Press({});
  Move({}, {0, 90}, 4);
  Release();
  heart.Frames(5);
  ASSERT_GT(list->velocity.y, 300);
  Tap({});
  EXPECT_EQ(clicks, 0);
  const float rest = content->AnchoredPosition().y;
  heart.Frames(30);
  EXPECT_EQ(content->AnchoredPosition().y, rest);
  Tap({});
  EXPECT_EQ(clicks, 1);
  for (const auto& [way, elasticity] : {std::pair(Vec2{90, 0}, 0.1f), {Vec2{0, -90}, 0.0f}}) {
    list->elasticity = elasticity;
    clicks = 0;
    Press({});
    Move({}, way, 4);
    Release();
    heart.Frames(20);
    Tap({});
    EXPECT_EQ(clicks, 1) << "it stands still after a swipe across it, and at its end";
  }

  window->DestroyNow();
  window = Card("Window", {}, {200, 200}, sheet);
  Ref<Object> row = Card("Row", {200, 0}, {600, 200}, window);
  for (int i = 0; i < 3; ++i) Card("Page", {float(i - 1) * 200, 0}, {200, 200}, row);
  Ref<Pages> pages = window->Add<Pages>();
  pages->content = row;
  pages->horizontal = true;
  for (auto [wheel, page] : {std::pair(-1.0f, 1), {-0.5f, 1}, {-0.5f, 2}, {1.0f, 1}, {1.0f, 0}}) {
    heart.app.input->Wheel({0, wheel});
    heart.Frames(30);
    EXPECT_EQ(pages->Page(), page);
    EXPECT_NEAR(row->AnchoredPosition().x, 200 - 200 * float(page), 0.5f);
  }
  for (int notch = 0; notch < 12; ++notch) {
    heart.app.input->Wheel({0, -1});
    heart.Frames(1);
  }
  EXPECT_EQ(pages->Page(), 1) << "a sweep on a touchpad turns one, too";
}

TEST_F(RulesOfTouch, ADialogOrAnotherWindowEndsATouch) {
  Ref<Listener> piece = Card("Piece", {}, {100, 100}, sheet)->Add<Listener>();
  Ref<Basket> basket = Card("Basket", {150, 0}, {100, 100}, sheet)->Add<Basket>();
  Ref<Object> dialog = Card("Dialog", {}, {400, 400}, sheet);
  dialog->SetActive(false);
  dialog->Add<Popup>();
  for (bool isDialog : {false, true}) {
    piece->heard.clear();
    Press({});
    Move({}, {150, 0});
    if (isDialog) dialog->SetActive(true);
    else heart.app.input->ReleaseAll();
    Release();
    EXPECT_THAT(piece->heard, ElementsAre("press", "drag", "release", "dropped"));
    EXPECT_TRUE(Touches().Pointer().isCancelled);
    EXPECT_FALSE(basket->caught);
  }
}

TEST_F(RulesOfTouch, ADialogThatOpensAgainWhileItClosesStaysInSight) {
  Ref<Popup> popup = Card("Popup", {}, {10, 10}, sheet)->Add<Popup>();
  const Ref<Group> group = popup->object->Add<Group>();
  popup->Close();
  heart.Frames(2);
  popup->Open();
  heart.Frames(1);
  EXPECT_GT(group->alpha, 0.8f);
}

TEST_F(RulesOfTouch, AKeyPressedAgainWithinAFrameIsHeld) {
  Input& input = *heart.app.input;
  input.KeyPressed(Key::kDown);
  heart.Frames(1);
  input.KeyReleased(Key::kDown);
  input.KeyPressed(Key::kDown);
  heart.Frames(1);
  EXPECT_TRUE(input.IsDown(Key::kDown));
}

// --- The back key ---

class Page : public Component {
 public:
  bool isOwner = true;
  int presses = 0;
  bool OnBackKey() override { return isOwner && ++presses > 0; }
};

TEST_F(RulesOfTouch, TheBackKeyBelongsToTheTopmostThing) {
  auto press = [&] {
    heart.app.input->KeyPressed(Key::kEscape);
    heart.Frames(1);
    const bool isLeft = Touches().WentDown(Key::kEscape);
    heart.app.input->KeyReleased(Key::kEscape);
    heart.Frames(1);
    return isLeft;
  };
  Ref<Object> over = Object::Create("Over");  // before the sheet's later pages in the tree, but above them
  over->Add<Canvas>()->layer = Layer::kDialog;
  Ref<Page> top = over->Add<Page>(), game = Object::Create("Game")->Add<Page>(),
            lower = Card("Lower", {}, {10, 10}, sheet)->Add<Page>(),
            upper = Card("Upper", {}, {10, 10}, sheet)->Add<Page>();
  for (const Ref<Page>& owner : {top, upper, lower, game}) {
    EXPECT_FALSE(press());
    EXPECT_EQ(owner->presses, 1) << owner->object->Name();
    owner->isOwner = false;
  }
  EXPECT_TRUE(press()) << "nobody wants it: the hub has it";

  Ref<Popup> popups[2];
  for (Ref<Popup>& popup : popups) popup = Card("Popup", {}, {10, 10}, sheet)->Add<Popup>();
  EXPECT_FALSE(press());
  EXPECT_TRUE(popups[1]->IsClosing() && !popups[0]->IsClosing());
  EXPECT_FALSE(press()) << "a closing one still owns it";
  EXPECT_FALSE(popups[0]->IsClosing());
  heart.Frames(30);
  popups[0]->closesOnEscape = false;
  EXPECT_FALSE(press()) << "whether it reacts or not";
  EXPECT_TRUE(popups[0]->object->IsActive());
}

TEST_F(RulesOfTouch, SlidersFollowTheFinger) {
  Ref<Slider> slider = Card("Slider", {}, {200, 40}, sheet)->Add<Slider>();
  slider->max = 10;
  slider->wholeNumbers = true;
  Press({-100, 0});
  Move({-100, 0}, {42, 0});
  EXPECT_EQ(slider->value, 7);
  Move({42, 0}, {400, 0});
  EXPECT_EQ(slider->value, 10);
}

TEST_F(RulesOfTouch, OneFieldIsWrittenInAtATime) {
  Ref<TextField> fields[2];
  for (int i = 0; i < 2; ++i)
    fields[i] = Card("Field", {float(i) * 100, 0}, {80, 80}, sheet)->Add<TextField>();
  Tap({});
  fields[0]->object->SetActive(false);
  Tap({100, 0});
  fields[0]->object->SetActive(true);
  heart.app.input->TextTyped("a");
  heart.Frames(1);
  EXPECT_EQ(fields[0]->text, "") << "its window was closed while it was written in";
  EXPECT_EQ(fields[1]->text, "a");
  fields[1]->maxLength = 2;
  heart.app.input->TextTyped("\u00E4");
  heart.Frames(1);
  EXPECT_EQ(fields[1]->text, "a\u00E4") << "letters count, however they are kept";
}

TEST_F(RulesOfTouch, RowsAndGridsPlaceTheirActiveChildren) {
  Ref<Object> row = Card("Row", {}, {300, 100}, sheet);
  Ref<LineLayout> line = row->Add<LineLayout>();
  line->gap = 10;
  Ref<Object> a = Card("A", {}, {50, 20}, row), hidden = Card("Hidden", {}, {90, 90}, row),
              b = Card("B", {}, {40, 20}, row);
  hidden->SetActive(false);
  heart.Frames(1);
  EXPECT_NEAR(row->ToLocal(a->Position()).x, -25, 0.01f);
  EXPECT_NEAR(row->ToLocal(b->Position()).x, 30, 0.01f);
  b->Add<LayoutItem>()->share = 1;
  heart.Frames(1);
  EXPECT_NEAR(b->Size().x, 240, 0.01f) << "takes what is left";
  hidden->SetActive(true);
  heart.Frames(1);
  EXPECT_NEAR(b->Size().x, 140, 0.01f) << "and makes room for one that comes";
  hidden->SetActive(false);
  a->Add<LayoutItem>()->place = 1;
  heart.Frames(1);
  EXPECT_LT(b->Position().x, a->Position().x) << "the last one, wherever it stands among the children";

  Ref<Object> grid = Card("Grid", {}, {230, 100}, sheet);
  Ref<GridLayout> cells = grid->Add<GridLayout>();
  cells->cell = {100, 50};
  cells->gap = {10, 10};
  cells->fitsContent = true;
  heart.Frames(1);
  EXPECT_EQ(grid->Size().y, 0);
  for (int i = 0; i < 5; ++i) Card("Cell", {}, {10, 10}, grid);
  heart.Frames(1);
  EXPECT_NEAR(grid->Size().y, 170, 0.01f);
  EXPECT_NEAR(grid->ToLocal(grid->Child(4)->Position()).x, -55, 0.01f);
  EXPECT_NEAR(grid->ToLocal(grid->Child(4)->Position()).y, -60, 0.01f);

  const Ref<Object> page = Card("Page", {}, {230, 400}, sheet), column = Card("Column", {}, {10, 10}, page),
                    tiles = Card("Tiles", {}, {10, 10}, column);
  for (const Ref<Object>& outer : {page, column}) {
    const Ref<LineLayout> lines = outer->Add<LineLayout>();
    lines->isVertical = lines->stretchesAcross = true;
  }
  tiles->Add<GridLayout>()->cell = {100, 40};
  const Ref<Object> first = Card("First", {}, {1, 1}, tiles), second = Card("Second", {}, {1, 1}, tiles);
  heart.Frames(1);
  EXPECT_EQ(first->Position().y, second->Position().y) << "at once, with the width that the page gives";
}

TEST_F(RulesOfTouch, CanvasesFitEveryScreen) {
  struct Case {
    Canvas::Fit fit;
    Vec2 screen, size;
  };
  const Case cases[] = {
      {Canvas::Fit::kExpand, {540, 960}, {1080, 1920}},
      {Canvas::Fit::kExpand, {1600, 900}, {3413.33f, 1920}},
      {Canvas::Fit::kWidth, {1600, 900}, {1080, 607.5f}},
      {Canvas::Fit::kHeight, {540, 1200}, {864, 1920}},
      {Canvas::Fit::kLetterbox, {1600, 900}, {1080, 1920}},
  };
  Ref<Canvas> canvas = sheet->Get<Canvas>();
  for (const Case& c : cases) {
    canvas->fit = c.fit;
    heart.app.screen->Resize(c.screen);
    heart.Frames(1);
    EXPECT_NEAR(sheet->Size().x, c.size.x, 0.1f) << int(c.fit);
    EXPECT_NEAR(sheet->Size().y, c.size.y, 0.1f) << int(c.fit);
  }
  Vec2 followed;
  canvas->After(0, [&] { followed = sheet->Size(); });
  heart.app.screen->Resize({1000, 1000});
  heart.Frames(1);
  EXPECT_EQ(followed, sheet->Size()) << "what follows others finds them in their new places";
}

TEST_F(RulesOfTouch, NumbersReadWell) {
  const std::pair<int64_t, const char*> cases[] = {{0, "0"},
                                                   {999, "999"},
                                                   {9120,
                                                    "9\u2009"
                                                    "120"},
                                                   {99999,
                                                    "99\u2009"
                                                    "999"},
                                                   {100000, "100K"},
                                                   {1234567, "1.2M"},
                                                   {-2480,
                                                    "-2\u2009"
                                                    "480"},
                                                   {999960, "1M"}};
  for (auto [value, text] : cases) EXPECT_EQ(Grouped(value), text);
}

}  // namespace
}  // namespace engine
