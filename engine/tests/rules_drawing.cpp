// What stands in front of what, where cameras put it, and what a touch meets: by single pixels of small
// pictures.
#include "engine/draw/camera.h"
#include "engine/draw/lines.h"
#include "engine/draw/mesh.h"
#include "engine/draw/particles.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"
#include "engine/physics/physics.h"
#include "engine/scene/data.h"
#include "engine/store/archive.h"
#include "engine/tests/heart.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace engine {

// So that a failing test names colours.
static void PrintTo(const Color& c, std::ostream* out) {
  *out << "(" << std::round(c.r * 255) << " " << std::round(c.g * 255) << " " << std::round(c.b * 255) << " "
       << std::round(c.a * 255) << ")";
}

namespace {

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1}, kGrey{0.5f, 0.5f, 0.5f, 1};

MATCHER_P(IsColor, wanted, "") {
  constexpr float kOff = 2.5f / 255;
  return std::abs(arg.r - wanted.r) < kOff && std::abs(arg.g - wanted.g) < kOff &&
         std::abs(arg.b - wanted.b) < kOff && std::abs(arg.a - wanted.a) < kOff;
}

Picture Plain(int width, int height, Color color) {
  Picture picture{width, height, {}};
  for (int i = 0; i < width * height; ++i) {
    for (float part : {color.r, color.g, color.b, color.a})
      picture.pixels.push_back(uint8_t(part * 255 + 0.5f));
  }
  return picture;
}

// 100 x 100 pixels that show 10 x 10 units, 0, 0 in the middle.
class RulesOfDrawing : public testing::Test {
 protected:
  explicit RulesOfDrawing(bool hasWindow = false) : heart(hasWindow) {
    camera = Object::Create("Camera")->Add<Camera>();
    camera->object->tag = "MainCamera";
    camera->object->SetPosition({0, 0, -10});
    camera->halfHeight = 5;
    camera->background = kGrey;
    Screen().Resize({100, 100});
  }
  static engine::Screen& Screen() { return *App::Current().screen; }
  static Picture Look() { return Screen().Capture(); }

  // A plain square that covers so many units.
  static Ref<SpriteView> Square(Color color, Vec2 at, float units, const Ref<Object>& parent = nullptr) {
    static PerApp<Ref<Sprite>> white;
    if (!*white) white = Plain(8, 8, kWhite).ToSprite();
    Ref<SpriteView> view = Object::Create("Square", parent)->Add<SpriteView>();
    view->sprite = *white;
    view->color = color;
    view->size = {units, units};
    view->object->SetLocalPosition(at);
    return view;
  }
  static Color At(const Picture& picture, Vec2 world) {
    return picture.At(int(50 + world.x * 10), int(50 - world.y * 10));
  }

  Heart heart;
  Ref<Camera> camera;
};

TEST_F(RulesOfDrawing, SortingLayerThenOrderThenDepthThenTree) {
  struct Case {
    const char* name;
    std::function<void(SpriteView& first)> change;
    Color seen;
  };
  const Case cases[] = {
      {"later in the tree is in front", [](SpriteView&) {}, kGreen},
      {"nearer is in front",
       [](SpriteView& v) {
         v.object->SetPosition({0, 0, -1});
       },
       kRed},
      {"a higher order beats depth",
       [](SpriteView& v) {
         v.object->SetPosition({0, 0, 5}), v.sortingOrder = 1;
       },
       kRed},
      {"a higher layer beats order", [](SpriteView& v) { v.sortingOrder = -9, v.sortingLayer = 1; }, kRed},
      {"moved behind its sibling", [](SpriteView& v) { v.object->MoveToFront(); }, kRed},
  };
  for (const Case& c : cases) {
    Ref<SpriteView> first = Square(kRed, {}, 2), second = Square(kGreen, {}, 2);
    EXPECT_THAT(At(Look(), {}), IsColor(kGreen));
    c.change(*first);
    EXPECT_THAT(At(Look(), {}), IsColor(c.seen)) << c.name;
    first->object->DestroyNow();
    EXPECT_THAT(At(Look(), {}), IsColor(kGreen));
    second->SetEnabled(false);
    EXPECT_THAT(At(Look(), {}), IsColor(kGrey));
    second->object->DestroyNow();
  }
}

TEST_F(RulesOfDrawing, SpritesTurnScaleFlipAndFade) {
  Picture halves = Plain(2, 1, kRed);
  halves.pixels[4] = 0, halves.pixels[6] = 255;  // the right one is blue
  Ref<SpriteView> view = Object::Create("Halves")->Add<SpriteView>();
  view->sprite = halves.ToSprite();
  view->size = {4, 4};
  EXPECT_THAT(At(Look(), {-1.5f, 0}), IsColor(kRed));
  EXPECT_THAT(At(Look(), {1.5f, 0}), IsColor(kBlue));
  view->flipX = true;
  EXPECT_THAT(At(Look(), {-1.5f, 0}), IsColor(kBlue));
  view->object->SetLocalAngle(90);  // its left is now below
  EXPECT_THAT(At(Look(), {0, -1.5f}), IsColor(kBlue));
  view->object->SetLocalScale({2, 1, 1});
  EXPECT_THAT(At(Look(), {0, -3.5f}), IsColor(kBlue));
  view->color.a = 0.5f;
  EXPECT_THAT(At(Look(), {0, -3.5f}), IsColor(Color{0.25f, 0.25f, 0.75f, 1}));
}

TEST_F(RulesOfDrawing, LettersAreAsHighAsTheyShould) {
  Ref<Text> text = Object::Create("Text")->Add<Text>();
  text->text = "I";
  text->color = kRed;
  text->size = 1000;  // ten units, the whole height
  for (float side : {100, 1000}) {
    Screen().Resize({side, side});
    EXPECT_THAT(Look().At(int(side / 2), int(side / 4)), IsColor(kRed)) << side;
  }
}

// A scaled picture with a soft edge must not get darker where it ends.
TEST_F(RulesOfDrawing, EdgesHaveNoDarkFringe) {
  Picture dot = Plain(3, 3, {0, 0, 0, 0});
  for (int i = 0; i < 4; ++i) dot.pixels[4 * 4 + size_t(i)] = 255;
  camera->background = kWhite;
  Ref<SpriteView> view = Object::Create("Dot")->Add<SpriteView>();
  view->sprite = dot.ToSprite();
  view->size = {9, 9};
  Picture picture = Look();
  for (float x = -4; x <= 4; x += 0.5f) EXPECT_THAT(At(picture, {x, 0}), IsColor(kWhite)) << x;
}

TEST_F(RulesOfDrawing, CamerasPlaceTheWorldOnTheScreen) {
  EXPECT_EQ(Camera::Main(), camera);
  camera->object->SetPosition({2, 1, -10});
  EXPECT_NEAR(Distance(camera->ToScreen({2, 1}), Vec2{50, 50}), 0, 1e-3);
  EXPECT_NEAR(Distance(camera->ToScreen({3, 3}), Vec2{60, 70}), 0, 1e-3);
  EXPECT_NEAR(Distance(camera->ToWorld({60, 70}, 4), Vec3{3, 3, 4}), 0, 1e-3);
  EXPECT_NEAR(Distance(camera->ToViewport({-3, 6}), Vec2{0, 1}), 0, 1e-3);
  Screen().Resize({50, 100});
  camera->minHalfWidth = 5;
  EXPECT_FLOAT_EQ(camera->HalfHeight(), 10) << "it shows more above and below instead of cutting the sides";
  EXPECT_FLOAT_EQ(camera->VisibleWorld().width, 10);
  camera->viewport = {0, 0.5f, 1, 0.5f};
  EXPECT_NEAR(Distance(camera->ToScreen({2, 1}), Vec2{25, 75}), 0, 1e-3);

  camera->viewport = {0, 0, 1, 1};
  camera->isPerspective = true;
  camera->fieldOfView = 90;
  EXPECT_NEAR(Distance(camera->ToScreen({7, 1, 0}), Vec2{50, 50}), 0, 1e-3) << "half as far aside as ahead";
  EXPECT_NEAR(Distance(camera->ToWorld({50, 50}, 0), Vec3{7, 1, 0}), 0, 1e-3);
}

TEST_F(RulesOfDrawing, CamerasDrawOverEachOtherByDepthAndShowTheirLayers) {
  Ref<SpriteView> near = Square(kRed, {}, 2), hidden = Square(kBlue, {4, 0}, 1);
  near->object->layer = 3;
  Ref<Camera> second = Object::Create("Second")->Add<Camera>();
  second->halfHeight = 5;
  second->background = kGreen;
  second->viewport = {0, 0, 0.5f, 1};
  second->layers = 1u << 3;
  second->depth = -1;
  EXPECT_THAT(Look().At(25, 50), IsColor(kGrey)) << "drawn first, and covered";
  second->depth = 1;
  EXPECT_THAT(Look().At(25, 50), IsColor(kRed)) << "the middle of its half";
  EXPECT_THAT(Look().At(25, 90), IsColor(kGreen));
  EXPECT_THAT(Look().At(90, 50), IsColor(kBlue)) << "the other half is the first camera's";
  second->clears = false;
  EXPECT_THAT(Look().At(25, 90), IsColor(kGrey));

  camera->object->SetActive(false);
  EXPECT_EQ(Camera::Main(), second);
  EXPECT_THAT(camera->Capture(20, 10).At(10, 5), IsColor(kRed)) << "also when it is off";
  second->object->SetActive(false);
  EXPECT_FALSE(Camera::Main());
}

// Each kind of mask, on a grey ground: what shows in its middle, and outside.
TEST_F(RulesOfDrawing, MasksCutWhatAsksForIt) {
  Ref<SpriteMask> mask = Object::Create("Mask")->Add<SpriteMask>();
  mask->sprite = Plain(200, 200, kWhite).ToSprite();
  Ref<SpriteView> square = Square(kRed, {}, 8);
  EXPECT_THAT(At(Look(), {3, 0}), IsColor(kRed)) << "it does not ask";
  square->masking = SpriteView::Masking::kVisibleInside;
  EXPECT_THAT(At(Look(), {}), IsColor(kRed));
  EXPECT_THAT(At(Look(), {3, 0}), IsColor(kGrey));
  mask->object->SetLocalAngle(45);
  EXPECT_THAT(At(Look(), {1.3f, 0}), IsColor(kRed)) << "the mask's corner";
  EXPECT_THAT(At(Look(), {0.9f, 0.9f}), IsColor(kGrey));
  Ref<Object> other = mask->object->CopyAt({3, 0});
  EXPECT_THAT(At(Look(), {3, 0}), IsColor(kRed)) << "either mask will do";
  square->masking = SpriteView::Masking::kVisibleOutside;
  EXPECT_THAT(At(Look(), {}), IsColor(kGrey));
  EXPECT_THAT(At(Look(), {3, 0}), IsColor(kGrey));
  EXPECT_THAT(At(Look(), {0, 3}), IsColor(kRed));
  mask->toOrder = -1;
  EXPECT_THAT(At(Look(), {}), IsColor(kRed)) << "not its order";
}

struct RulesWithoutGraphicsCard : RulesOfDrawing {
  RulesWithoutGraphicsCard() { setenv("SDL_RENDER_DRIVER", "software", 1); }
  ~RulesWithoutGraphicsCard() override { unsetenv("SDL_RENDER_DRIVER"); }
};

TEST_F(RulesWithoutGraphicsCard, LargePicturesStayInPlaceAndMasksCutThem) {
  Picture halves = Plain(512, 8, kRed);
  for (size_t i = 0; i < halves.pixels.size(); i += 4) {
    if (i / 4 % 512 >= 256) std::swap(halves.pixels[i], halves.pixels[i + 2]);
  }
  Ref<SpriteView> view = Object::Create("Halves")->Add<SpriteView>();
  view->sprite = halves.ToSprite();
  view->size = {400, 400};
  EXPECT_THAT(At(Look(), {-3, 0}), IsColor(kRed));
  EXPECT_THAT(At(Look(), {3, 0}), IsColor(kBlue));
  view->masking = SpriteView::Masking::kVisibleInside;
  Object::Create("Mask")->Add<SpriteMask>()->sprite = Plain(200, 200, kWhite).ToSprite();
  EXPECT_THAT(At(Look(), {0.5f, 0}), IsColor(kBlue));
  EXPECT_THAT(At(Look(), {3, 0}), IsColor(kGrey));
}

// --- Canvases ---

class RulesOfCanvases : public RulesOfDrawing {
 protected:
  // 1000 units are the 10 world units that the camera shows.
  Ref<Canvas> Sheet(const char* name, bool isOverlay = false) {
    Ref<Canvas> canvas = Object::Create(name)->Add<Canvas>();
    canvas->reference = {1000, 1000};
    canvas->sortingOrder = 0;
    if (!isOverlay) canvas->camera = camera;
    canvas->Fill();
    return canvas;
  }
  static Ref<Image> Card(const char* name, Color color, Vec2 at, Vec2 size, const Ref<Object>& parent) {
    Ref<Object> object = Object::Create(name, parent);
    object->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, size});
    object->SetAnchoredPosition(at);
    Ref<Image> image = object->Add<Image>();
    image->color = color;
    return image;
  }
  static std::vector<std::string> Hits(Vec2 world) {
    std::vector<std::string> names;
    for (const Screen::Hit& hit : App::Current().screen->HitsAt(Vec2{50, 50} + world * 10)) {
      names.push_back(hit.object->Name());
    }
    return names;
  }
  static Ref<BoxCollider> Solid(const char* name, const Ref<Object>& object) {
    object->SetName(name);
    Ref<BoxCollider> collider = object->Add<BoxCollider>();
    collider->size = {2, 2};
    return collider;
  }
};

TEST_F(RulesOfCanvases, ACanvasTakesOnePlaceInTheOrderAndOverlaysComeLast) {
  Ref<Canvas> sheet = Sheet("Sheet");
  Ref<Image> card = Card("Card", kRed, {}, {200, 200}, sheet->object);
  card->sortingOrder = 99;  // counts for nothing here
  Ref<SpriteView> square = Square(kGreen, {}, 2);
  EXPECT_THAT(At(Look(), {}), IsColor(kGreen));
  sheet->sortingOrder = 1;
  EXPECT_THAT(At(Look(), {}), IsColor(kRed));
  square->masking = SpriteView::Masking::kVisibleInside;
  EXPECT_THAT(At(Look(), {}), IsColor(kRed)) << "not cut by the masks of what lies below it";
  square->masking = SpriteView::Masking::kNone;
  Ref<Canvas> lifted = Object::Create("Lifted", sheet->object)->Add<Canvas>();
  Card("Own", kBlue, {}, {200, 200}, lifted->object);
  square->sortingOrder = 5;
  EXPECT_THAT(At(Look(), {}), IsColor(kGreen));
  lifted->overridesSorting = true;
  lifted->sortingOrder = 6;
  EXPECT_THAT(At(Look(), {}), IsColor(kBlue)) << "a canvas on a canvas may have its own place";
  Ref<Canvas> overlay = Sheet("Overlay", true);
  overlay->sortingOrder = -5;
  Card("Top", kRed, {}, {200, 200}, overlay->object);
  EXPECT_THAT(At(Look(), {}), IsColor(kRed));
  EXPECT_THAT(At(Look(), {1.5f, 0}), IsColor(kGrey));
}

TEST_F(RulesOfCanvases, GroupsFadeAndMasksCutWhatIsBelowThem) {
  Ref<Canvas> sheet = Sheet("Sheet");
  Ref<Object> window = Card("Window", kGrey, {}, {400, 200}, sheet->object)->object;
  Ref<Mask> mask = window->Add<Mask>();
  Ref<Image> card = Card("Card", kRed, {}, {800, 800}, window);
  EXPECT_THAT(At(Look(), {1.5f, 0}), IsColor(kRed));
  EXPECT_THAT(At(Look(), {0, 1.5f}), IsColor(kGrey));
  EXPECT_THAT(Hits({0, 1.5f}), testing::IsEmpty()) << "what is cut away can't be touched";
  window->SetLocalAngle(45);
  EXPECT_THAT(At(Look(), {1.2f, 1.2f}), IsColor(kRed)) << "turned";
  EXPECT_THAT(At(Look(), {1.2f, -1.2f}), IsColor(kGrey));
  EXPECT_THAT(Hits({1.2f, 1.2f}), testing::ElementsAre("Card", "Window"));
  Ref<Mask> inner = Object::Create("Inner", window)->Add<Mask>();
  inner->object->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {100, 100}});
  inner->shape = Plain(4, 4, kWhite).ToSprite();
  inner->inverted = true;
  card->object->SetParent(inner->object);
  EXPECT_THAT(At(Look(), {}), IsColor(kGrey)) << "a hole in the window";
  EXPECT_THAT(At(Look(), {1.2f, 1.2f}), IsColor(kRed));
  EXPECT_THAT(At(Look(), {1.2f, -1.2f}), IsColor(kGrey));

  Ref<Group> group = sheet->object->Add<Group>();
  group->alpha = 0.5f;
  EXPECT_THAT(At(Look(), {1.2f, 1.2f}), IsColor(Color{0.75f, 0.25f, 0.25f, 1}));
  group->alpha = 1.2f;
  EXPECT_THAT(At(Look(), {}), IsColor(kGrey)) << "a smooth clip swings beyond its keys";
  group->takesTouches = false;
  EXPECT_THAT(Hits({1.2f, 1.2f}), testing::IsEmpty());
}

TEST_F(RulesOfCanvases, TouchesMeetWhatIsSeenOnTop) {
  Ref<Canvas> sheet = Sheet("Sheet");
  Ref<Image> back = Card("Back", kRed, {}, {1000, 1000}, sheet->object);
  Card("Front", kBlue, {}, {200, 200}, sheet->object);
  Ref<SpriteView> square = Square(kGreen, {1, 0}, 2);
  Solid("Ball", square->object);
  Ref<Object> effect = Object::Create("Effect", sheet->object);
  effect->Add<Particles>();
  effect->SetPosition({0.5f, 0});
  EXPECT_THAT(Hits({0.5f, 0}), testing::ElementsAre("Ball", "Front", "Back")) << "as they are drawn";
  sheet->sortingOrder = 1;
  EXPECT_THAT(Hits({0.5f, 0}), testing::ElementsAre("Front", "Back", "Ball"));
  back->takesTouches = false;
  EXPECT_THAT(Hits({1.5f, 0}), testing::ElementsAre("Ball"));
  back->object->SetLocalScale(0);
  back->takesTouches = true;
  EXPECT_THAT(Hits({-3, 0}), testing::IsEmpty()) << "too small to be hit";
  EXPECT_EQ(App::Current().screen->CameraOf(*back->object), camera.Get());

  Ref<Camera> shop = Object::Create("Shop")->Add<Camera>();
  shop->halfHeight = 5;
  shop->depth = 1;
  shop->layers = 0;
  EXPECT_THAT(Hits({0.5f, 0}), testing::IsEmpty()) << "another camera covers it all";
}

// --- Shapes ---

TEST_F(RulesOfDrawing, HalfClearLinesPaintNoPlaceTwice) {
  Ref<Line> line = Object::Create("Line")->Add<Line>();
  line->points = {{-3, -3}, {3, -3}, {3, 3}, {-3, 3}};
  line->width = 1;
  line->color = kRed.WithAlpha(0.5f);
  line->isClosed = true;
  Picture picture = Look();
  Color half{0.75f, 0.25f, 0.25f, 1};
  for (Vec2 at : {Vec2{0, -3}, {-3, 0}, {3, 3}, {2.8f, -2.8f}, {-2.8f, -2.8f}, {-3, 3}, {-3.2f, 3.2f}}) {
    EXPECT_THAT(At(picture, at), IsColor(half)) << at.x << " " << at.y;
  }
  EXPECT_THAT(At(picture, {}), IsColor(kGrey));
  EXPECT_TRUE(line->IsHit({-3.3f, 0}));
  EXPECT_FALSE(line->IsHit({}));
}

TEST_F(RulesOfDrawing, SolidThingsHideWhatIsBehindThem) {
  camera->isPerspective = true;
  camera->fieldOfView = 90;
  Ref<Mesh3D> near = Object::Create("Near")->Add<Mesh3D>(), far = Object::Create("Far")->Add<Mesh3D>();
  near->color = kRed;
  far->color = kGreen;
  far->size = {10, 10, 1};
  near->object->SetPosition({0, 0, -8});
  far->object->SetPosition({0, 0, -2});
  Ref<Mesh3D> behind = Object::Create("Behind the camera")->Add<Mesh3D>();
  behind->size = {50, 50, 1};
  behind->object->SetPosition({0, 0, -12});
  Picture picture = Look();
  EXPECT_GT(picture.At(50, 50).r, 0.6f);
  EXPECT_EQ(picture.At(50, 50).g, 0);
  EXPECT_GT(picture.At(50, 25).g, 0.6f);
  EXPECT_THAT(picture.At(50, 5), IsColor(kGrey));
}

TEST_F(RulesOfDrawing, ParticlesComeFlyAndEndWithoutTouchingTheRulesChance) {
  Ref<Particles> sparks = Object::Create("Sparks")->Add<Particles>();
  sparks->duration = 0.5f;
  sparks->rate = 60;
  sparks->bursts = {{0, 5}};
  sparks->life = {0.2f, 0.2f};
  sparks->speed = {10, 10};
  sparks->spread = 0;
  sparks->atEnd = Particles::AtEnd::kSwitchOff;
  uint64_t next = Random(Dice()).Next();
  sparks->Play();
  EXPECT_EQ(sparks->Count(), 5);
  heart.Frames(6);
  EXPECT_EQ(sparks->Count(), 11);
  EXPECT_THAT(At(Look(), {0, 1}), testing::Not(IsColor(kGrey))) << "they fly upwards";
  EXPECT_EQ(Random(Dice()).Next(), next);
  Time().scale = 0;
  heart.Frames(30);
  EXPECT_EQ(sparks->Count(), 11) << "game time stands still";
  Time().scale = 1;
  heart.Frames(28);
  EXPECT_TRUE(sparks->IsPlaying());
  EXPECT_FALSE(sparks->IsEmitting());
  heart.Frames(12);
  EXPECT_FALSE(sparks->IsPlaying());
  EXPECT_FALSE(sparks->object->IsActive());
}

// --- Pictures ---

TEST_F(RulesOfDrawing, PicturesSurviveAPng) {
  Picture picture = Plain(3, 2, {1, 0.5f, 0, 0.5f});
  picture.pixels[0] = 7;
  Picture read = Picture::FromPng(picture.ToPng());
  EXPECT_EQ(read.width, 3);
  EXPECT_EQ(read.pixels, picture.pixels);
  EXPECT_EQ(picture.Cut(1, 1, 9, 9).width, 2);
  EXPECT_THROW(Picture::FromPng("no picture"), std::runtime_error);

  std::string huge = picture.ToPng();
  huge[17] = huge[21] = 1;  // 65539 x 65538
  EXPECT_THAT([&] { Picture::FromPng(huge); },
              testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("too large")));
}

TEST_F(RulesOfDrawing, AtlasesFitWhatIsSeen) {
  // One sprite in the right half of the atlas; red where the atlas is small, blue where it is large.
  Data index{{"name", "test"},
             {"atlases", {{{"size", {8, 4}}}}},
             {"assets",
              {{{"name", "half"},
                {"kind", "sprite"},
                {"atlas", 0},
                {"place", {4, 0, 4, 4}},
                {"size", {400, 400}}}}}};
  std::vector<uint8_t> cbor = Data::to_cbor(index);
  std::string path = heart.app.options.dataFolder + "/test.pack";
  WriteArchive(path, {{"package", std::string(cbor.begin(), cbor.end())},
                      {"atlas-0@0.5.png", Plain(4, 2, kRed).ToPng()},
                      {"atlas-0@1.png", Plain(8, 4, kBlue).ToPng()}});
  Ref<Package> package = heart.app.OpenPackage(path);
  Ref<SpriteView> view = Object::Create("Half")->Add<SpriteView>();
  view->sprite = package->Load<Sprite>("half");
  struct Case {
    Vec2 screen;
    Color seen;
    float enlarged = 1, zoom = 1;
  };
  for (const Case& c : {Case{{540, 960}, kRed},
                        {{1080, 1920}, kBlue},
                        {{1600, 900}, kBlue, 1.5f},
                        {{1600, 900}, kBlue, 1.2f, 1.3f},
                        {{1600, 900}, kRed, 1.2f}}) {
    Screen().Resize(c.screen);
    view->sprite->texture->enlarged = c.enlarged;
    view->sprite->texture->zoom = c.zoom;
    Picture picture = Look();
    EXPECT_THAT(picture.At(picture.width / 2, picture.height / 2), IsColor(c.seen)) << c.screen.x;
  }
  package->Close();
  EXPECT_THAT(Look().At(800, 450), IsColor(kGrey)) << "its pictures have gone with it";
}

struct RulesOfTheWindow : RulesOfDrawing {
  RulesOfTheWindow() : RulesOfDrawing(true) {}
};

// A board that waits for its player must not keep the machine busy, and nobody may see an old picture.
TEST_F(RulesOfTheWindow, ItIsPaintedWhenItsPictureChanges) {
  Ref<SpriteView> view = Square(kRed, {}, 2), masked = Square(kBlue, {3, 0}, 2);
  masked->masking = SpriteView::Masking::kVisibleInside;
  Ref<SpriteMask> mask = Object::Create("Mask")->Add<SpriteMask>();
  mask->sprite = view->sprite;
  mask->object->SetPosition({3, 0});
  mask->object->SetLocalScale({10, 10, 1});
  Ref<Text> text = Object::Create("Text")->Add<Text>();
  text->text = "1";
  Ref<Object> page = Object::Create("Page", Object::Create("Canvas")->Add<Canvas>()->object);
  page->SetAnchors({{0, 0}, {1, 1}, {0.5f, 0.5f}, {}});
  page->Add<Image>()->color = kBlue;
  page->SetActive(false);
  struct Case {
    const char* name;
    std::function<void()> change;
    bool isSeen = true;
  };
  const Case cases[] = {
      {"the first picture", [] {}},
      {"frames pass", [&] { heart.Frames(3); }, false},
      {"a thing moves",
       [&] {
         view->object->SetPosition({-1, 0});
       }},
      {"less than a step of colour", [&] { view->color.r -= 0.1f / 255; }, false},
      {"new pixels", [&] { view->sprite->texture->Change(2, 2, Plain(4, 4, kGreen)); }},
      {"a letter that was never drawn", [&] { text->text = "2"; }},
      {"one that was", [&] { text->text = "1"; }},
      {"a mask moves",
       [&] {
         mask->object->SetPosition({3.5f, 0});
       }},
      {"another ground", [&] { camera->background = kGreen; }},
      {"a thing goes", [&] { view->SetEnabled(false); }},
      {"it moves where nobody sees it",
       [&] {
         view->object->SetPosition({2, 0});
       },
       false},
      {"a page covers everything", [&] { page->SetActive(true); }},
      {"things move behind it",
       [&] {
         view->SetEnabled(true);
         mask->object->SetPosition({3, 0});
       },
       false},
      {"it lets them be seen", [&] { page->Get<Image>()->color.a = 0.9f; }},
  };
  auto rest = [] {
    for (int picture = 0; picture < 60 && Screen().Draw(); ++picture) continue;
  };
  Picture before;
  for (const Case& c : cases) {
    if (!before.pixels.empty()) rest();
    c.change();
    EXPECT_EQ(Screen().Draw(), c.isSeen) << c.name;
    Picture now = Look();
    EXPECT_EQ(now.pixels != before.pixels, c.isSeen) << c.name;
    before = std::move(now);
  }
  rest();
  EXPECT_FALSE(Screen().Draw()) << "captured pictures are none of the window's";
  Screen().WindowChanged();
  EXPECT_TRUE(Screen().Draw()) << "what covered it has gone";
}

}  // namespace
}  // namespace engine
