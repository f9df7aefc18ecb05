#include "engine/draw/screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <chrono>
#include <stdexcept>
#include <thread>

#include "engine/app.h"
#include "engine/draw/drawing_order.h"
#include "engine/draw/screen_painter.h"
#include "engine/physics/physics.h"

namespace engine {

namespace {

constexpr Color kGround = Color::Hex(0xEEF1F8);  // where no camera draws
constexpr Vec2 kReference{1080, 1920};           // the screen that atlases of density 1 are made for

using Place = DrawingOrder::Place;

}  // namespace

struct Screen::Native {
  SDL_Window* window = nullptr;
  std::shared_ptr<Graphics> graphics;
  std::unique_ptr<ScreenPainter> painter;
  SDL_Texture* surface = nullptr;  // what stands for the window where there is none
  int width = 0, height = 0;       // of the surface
  std::chrono::steady_clock::time_point lastShown, lastNew, movesUntil;
  int early = 0;  // pictures in a row that the display took before their time

  ~Native() {
    painter.reset();
    graphics.reset();
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  int Beat() const {  // of the display that the window is on, in microseconds
    SDL_DisplayMode mode;
    const bool isKnown = SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) == 0;
    return 1000000 / (isKnown && mode.refresh_rate > 0 ? mode.refresh_rate : 60);
  }
  SDL_Texture* Surface(int wantedWidth, int wantedHeight) {
    if (!surface || width != wantedWidth || height != wantedHeight) {
      if (surface) SDL_DestroyTexture(surface);
      surface = graphics->NewTarget(wantedWidth, wantedHeight);
      width = wantedWidth;
      height = wantedHeight;
    }
    return surface;
  }
};

Screen::Screen(const AppOptions& options)
    : size_(options.screenSize), order_(std::make_unique<DrawingOrder>()), overlayCamera_(New<Camera>()) {
  overlayCamera_->clears = false;
  if (options.hasWindow) {
    native_ = std::make_unique<Native>();
    // Or the library treats it like a film: the desktop never locks, and KDE's loses its effects.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // it would follow the first finger only
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(Join("no display: ", SDL_GetError()));
    // Without a display SDL would draw for nobody, for ever.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
        (driver == "offscreen" || driver == "dummy" || driver == "evdev"))
      throw std::runtime_error("There is no display to open a window on.");
    // Few window managers shorten a window that is higher than the desktop: its title bar would be gone.
    constexpr float kFrame = 80;  // for the title bar, and a panel that nobody tells of
    SDL_Rect desk;
    if (SDL_GetDisplayUsableBounds(0, &desk) == 0)
      size_ = size_ * std::min({1.0f, float(desk.w) / size_.x, (float(desk.h) - kFrame) / size_.y});
    native_->window =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size_.x),
                         int(size_.y), SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!native_->window) throw std::runtime_error(Join("no window: ", SDL_GetError()));
    SDL_SetWindowMinimumSize(native_->window, 270, 270);
    if (SDL_Surface* icon = IMG_Load((options.packagesFolder + "/icon.svg").c_str())) {
      SDL_SetWindowIcon(native_->window, icon);
      SDL_FreeSurface(icon);
    }
    ReadyToDraw();  // where nothing can draw, the program says so and ends
  }
}
Screen::~Screen() = default;

Screen::Native& Screen::ReadyToDraw() {
  if (!native_) {
    auto native = std::make_unique<Native>();
    // No display is asked for: the same code draws into memory.
    const char* wish = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    if (!wish && !SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen,dummy");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(Join("no video: ", SDL_GetError()));
    native->window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_HIDDEN | SDL_WINDOW_OPENGL);
    if (!native->window) native->window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_HIDDEN);
    if (!native->window) throw std::runtime_error(Join("nothing to draw on: ", SDL_GetError()));
    native_ = std::move(native);
  }
  if (!native_->graphics) {
    bool hasWindow = App::Current().options.hasWindow;
    native_->graphics = std::make_shared<Graphics>(native_->window, hasWindow);
    native_->painter = std::make_unique<ScreenPainter>(native_->graphics);
    if (hasWindow) WindowChanged();
  }
  native_->graphics->scale = std::min(size_.x / kReference.x, size_.y / kReference.y);
  return *native_;
}

// --- Size ---

float Screen::DotsPerInch() const {
  constexpr float kOfPhone = 500;  // with 1080 x 1920 pixels
  float given = App::Current().options.dotsPerInch;
  return given > 0 ? given : kOfPhone * std::min(size_.x / 1080, size_.y / 1920);
}

void Screen::Resize(Vec2 pixels) {
  if (native_ && App::Current().options.hasWindow) {
    Vec2 units = WindowSize();
    SDL_SetWindowSize(native_->window, int(pixels.x * units.x / size_.x), int(pixels.y * units.y / size_.y));
    return WindowChanged();
  }
  size_ = pixels;
  App::Current().LayOut();
}

Vec2 Screen::WindowSize() const {
  if (!native_ || !native_->window || (SDL_GetWindowFlags(native_->window) & SDL_WINDOW_HIDDEN)) return size_;
  int width = 0, height = 0;
  SDL_GetWindowSize(native_->window, &width, &height);
  return {float(std::max(width, 1)), float(std::max(height, 1))};
}

void Screen::ComeForward() {
  if (!native_) return;
  SDL_RestoreWindow(native_->window);
  SDL_RaiseWindow(native_->window);
}
void Screen::WindowChanged() {
  if (native_->painter) native_->painter->Forget();
  int width = 0, height = 0;
  if (native_->graphics) SDL_GetRendererOutputSize(native_->graphics->renderer, &width, &height);
  else SDL_GetWindowSizeInPixels(native_->window, &width, &height);
  if (width <= 0 || height <= 0) return;  // minimised
  size_ = {float(width), float(height)};
  App::Current().LayOut();  // whoever follows others in the next frame finds them in their new places
}

// --- Drawing ---

const DrawingOrder& Screen::Order() const {
  order_->Update();
  return *order_;
}

namespace {

// One pass over the order through one camera.
class Pass {
 public:
  Pass(const DrawingOrder& order, ScreenPainter& painter, const Camera* camera)
      : order_(order), painter_(painter), camera_(camera) {}

  void Draw(const std::vector<Place>& places) {
    for (const Place& place : places) {
      if (place.sheet >= 0) {
        if (isMasking_) Mask(nullptr);
        DrawSheet(order_.SheetOf(place));
        continue;
      }
      if (!place.drawable->IsEnabled()) continue;
      if (camera_->layers != ~0u && !(camera_->layers >> (place.object->layer & 31) & 1)) continue;
      bool isMasked = place.sprite && place.sprite->masking != SpriteView::Masking::kNone;
      if (isMasked || isMasking_) Mask(isMasked ? place.sprite : nullptr);
      Draw(*place.drawable, place.group);
    }
    if (isMasking_) Mask(nullptr);
  }

 private:
  void Draw(Drawable& drawable, int group) {
    Color tint = drawable.color;
    tint.a = std::clamp(tint.a * order_.Opacity(group), 0.0f, 1.0f);  // smooth clips swing beyond their keys
    try {
      drawable.Draw(painter_, tint);
    } catch (const std::exception& e) {
      LogError(drawable.object->Path(), " ", drawable.GetType().name, " can't be drawn: ", e.what());
    }
  }

  void DrawSheet(const DrawingOrder::Sheet& sheet) {
    const Ref<Camera>& camera = sheet.root->camera;
    if (!sheet.canvas->IsEnabled() || !sheet.root->IsEnabled()) return;
    if (camera ? camera != camera_ : camera_->object.Memory() != nullptr) return;
    for (size_t i = sheet.masks.size(); i-- > 0;) {
      if (sheet.masks[i]->IsEnabled()) sheet.masks[i]->Draw(painter_, kWhite);
    }
    for (const DrawingOrder::Element& element : sheet.elements) {
      if (!element.drawable->IsEnabled()) continue;
      if (element.isEnd) element.drawable->DrawAfterChildren(painter_);
      else Draw(*element.drawable, element.group);
    }
    for (Drawable* mask : sheet.masks) {
      if (mask->IsEnabled()) mask->DrawAfterChildren(painter_);
    }
  }

  // Neighbours that are masked in the same way share one layer.
  void Mask(const SpriteView* sprite) {
    int order = sprite ? sprite->sortingOrder : 0;
    bool inverted = sprite && sprite->masking == SpriteView::Masking::kVisibleOutside;
    if (isMasking_ && sprite && order == maskedOrder_ && inverted == isInverted_) return;
    if (isMasking_) painter_.Pop();
    isMasking_ = sprite != nullptr;
    if (!sprite) return;
    maskedOrder_ = order;
    isInverted_ = inverted;
    std::vector<ScreenPainter::Shape> shapes;
    for (const SpriteMask* mask : order_.Masks()) {
      if (!mask->IsEnabled() || !mask->sprite || order < mask->fromOrder || order > mask->toOrder) continue;
      Vec2 size = mask->sprite->WorldSize();
      Vec2 corner = -(size * mask->sprite->pivot);
      shapes.push_back({mask->sprite, mask->object->WorldMatrix(), {corner.x, corner.y, size.x, size.y}});
    }
    painter_.PushShapes(std::move(shapes), inverted);
  }

  const DrawingOrder& order_;
  ScreenPainter& painter_;
  const Camera* camera_;
  bool isMasking_ = false, isInverted_ = false;
  int maskedOrder_ = 0;
};

std::vector<Camera*> InDepthOrder(const DrawingOrder& order) {
  std::vector<Camera*> cameras;
  for (Camera* camera : order.Cameras()) {
    if (camera->IsEnabled()) cameras.push_back(camera);
  }
  std::stable_sort(cameras.begin(), cameras.end(),
                   [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
  return cameras;
}

// False: the window shows it already; then it is painted only if that is wanted.
bool DrawAll(const DrawingOrder& order, ScreenPainter& painter, SDL_Texture* target, Vec2 size,
             const Camera& overlay, bool isWanted) {
  painter.Begin(target, int(size.x), int(size.y));
  std::vector<Camera*> cameras = InDepthOrder(order);
  bool isCleared = false;
  for (const Camera* camera : cameras) {
    if (!isCleared) painter.Fill(camera->background.WithAlpha(1));
    painter.SetView(ViewOf(*camera, size));
    if (camera->clears && isCleared) painter.Fill(camera->background);
    isCleared = true;
    Pass(order, painter, camera).Draw(order.World());
  }
  if (!isCleared) painter.Fill(kGround);
  painter.SetView(ViewOf(overlay, size));
  Pass(order, painter, &overlay).Draw(order.Overlays());
  return painter.End(isWanted);
}

}  // namespace

bool Screen::Draw() {
  Native& native = ReadyToDraw();
  bool hasWindow = App::Current().options.hasWindow;
  SDL_Texture* target = hasWindow ? nullptr : native.Surface(int(size_.x), int(size_.y));
  // A display that gives the beat gets its pictures while new ones follow each other, and for a moment
  // longer, also the same one again: else it would lose the beat in a game whose frames last longer than its
  // own.
  constexpr auto kMoment = std::chrono::milliseconds(100);
  const bool waits = native.graphics->waits, isMoving = waits && native.lastShown < native.movesUntil;
  const bool isNew = DrawAll(Order(), *native.painter, target, size_, *overlayCamera_, isMoving);
  if (!hasWindow) {
    SDL_RenderFlush(native.graphics->renderer);
    return true;
  }
  const bool isShown = isNew || isMoving;
  if (isShown) SDL_RenderPresent(native.graphics->renderer);
  // Where nothing moves, or no display gives a beat, or one only says so and takes whatever comes (a covered
  // window), this gives it.
  constexpr int kMostAhead = 4;
  const auto beat = std::chrono::microseconds(waits ? native.Beat() : 16667);
  const bool isEarly = isMoving && std::chrono::steady_clock::now() - native.lastShown < beat / 2;
  native.early = isEarly ? native.early + 1 : 0;
  const auto shortest = isMoving && native.early <= kMostAhead ? std::chrono::microseconds(5000) : beat;
  const auto due = native.lastShown + shortest;
  std::this_thread::sleep_until(due);
  // From beat to beat: what a wake-up is late does not add up.
  const auto now = std::chrono::steady_clock::now();
  native.lastShown = now - due < shortest / 2 ? due : now;
  if (isNew) {
    const auto before = std::exchange(native.lastNew, native.lastShown);
    if (native.lastNew - before < kMoment) native.movesUntil = native.lastNew + kMoment;
  }
  return isShown;
}

Picture Screen::Capture() {
  Native& native = ReadyToDraw();
  int width = int(size_.x), height = int(size_.y);
  SDL_Texture* target = native.Surface(width, height);
  DrawAll(Order(), *native.painter, target, size_, *overlayCamera_, true);
  return native.graphics->Read(target, {0, 0, width, height});
}

Picture Screen::Capture(const Camera& camera, int width, int height) {
  if (width <= 0 || height <= 0) throw std::invalid_argument(Join("no picture is ", width, " x ", height));
  Native& native = ReadyToDraw();
  const DrawingOrder& order = Order();
  SDL_Texture* target = native.graphics->NewTarget(width, height);
  ScreenPainter& painter = *native.painter;
  painter.Begin(target, width, height);
  painter.Fill(camera.background);
  painter.SetView(ViewOf(camera, {float(width), float(height)}, true));
  Pass(order, painter, &camera).Draw(order.World());
  painter.End();
  Picture picture = native.graphics->Read(target, {0, 0, width, height});
  SDL_DestroyTexture(target);
  return picture;
}

// --- Touches ---

const Camera* Screen::CameraOf(const Object& object) const {
  Ref<Canvas> root;
  for (Ref<Object> above(const_cast<Object*>(&object)); above; above = above->Parent()) {
    if (Ref<Canvas> canvas = above->Get<Canvas>()) root = canvas;
  }
  if (!root) return Camera::Main().Get();
  return root->camera ? root->camera.Get() : overlayCamera_.Get();
}

namespace {

// What lies under one pixel, as one camera shows it.
class Touching {
 public:
  Touching(const DrawingOrder& order, const Camera* camera, Vec2 screen, Vec2 size,
           std::vector<Screen::Hit>& hits)
      : order_(order),
        camera_(camera),
        view_(ViewOf(*camera, size)),
        pixel_{screen.x, size.y - screen.y},
        hits_(hits) {}

  bool IsInView() const {
    const Rect& view = view_.pixels;
    return pixel_.x >= view.x && pixel_.y >= view.y && pixel_.x < view.x + view.width &&
           pixel_.y < view.y + view.height;
  }

  // A collider lies where it is drawn; one that nobody draws lies behind everything. Solid things rest a hair
  // apart: a finger between them touches them all the same.
  void AddColliders(const Physics& physics) {
    constexpr float kHair = 0.02f;
    View::Ray ray = view_.RayAt(pixel_);
    if (view_.isPerspective || ray.direction.z == 0) return;
    Vec3 at = ray.from - ray.direction * (ray.from.z / ray.direction.z);
    std::vector<Ref<Collider>> touched = physics.AllAt(at.xy(), camera_->layers);
    if (touched.empty()) touched = physics.InCircle(at.xy(), kHair, camera_->layers);
    for (const Ref<Collider>& collider : touched) {
      Ref<Object> object = collider->object;
      Ref<Drawable> drawn = object->GetBelow<Drawable>(false);
      if (!drawn && object->Parent()) drawn = object->Parent()->Get<Drawable>();
      colliders_.push_back({object, drawn.Get()});
    }
  }

  void Collect(const std::vector<Place>& places) {
    for (size_t i = places.size(); i-- > 0;) {
      if (places[i].sheet >= 0) CollectSheet(order_.SheetOf(places[i]));
      else if (!colliders_.empty()) CollectColliders(places[i].drawable);
    }
    for (const Solid& solid : colliders_) {
      if (solid.object) hits_.push_back({solid.object, nullptr, camera_, false});
    }
  }

 private:
  struct Solid {
    Ref<Object> object;  // none once it has been collected
    const Drawable* drawn;
  };

  void CollectColliders(const Drawable* drawn) {
    for (Solid& solid : colliders_) {
      if (solid.object && solid.drawn == drawn) {
        hits_.push_back({std::exchange(solid.object, nullptr), nullptr, camera_, false});
      }
    }
  }

  void CollectSheet(const DrawingOrder::Sheet& sheet) {
    const Ref<Camera>& camera = sheet.root->camera;
    if (!sheet.canvas->IsEnabled() || !sheet.root->IsEnabled()) return;
    if (camera ? camera != camera_ : camera_->object.Memory() != nullptr) return;
    bool takesTouches = sheet.canvas->takesTouches && sheet.root->takesTouches;
    for (size_t i = sheet.elements.size(); i-- > 0;) {
      const DrawingOrder::Element& element = sheet.elements[i];
      if (element.isEnd) continue;
      Drawable& drawable = *element.drawable;
      if (!colliders_.empty()) CollectColliders(&drawable);
      if (!takesTouches || !drawable.takesTouches || !drawable.IsEnabled()) continue;
      if (!order_.LetsTouchesIn(element.group)) continue;
      if (!hits_.empty() && hits_.back().object == drawable.object) continue;  // a mask with a picture
      std::optional<Vec2> local = view_.LocalAt(pixel_, drawable.object->WorldMatrix());
      if (!local || !drawable.IsHit(*local) || IsMaskedAway(drawable)) continue;
      hits_.push_back({drawable.object, &drawable, camera_, true});
    }
  }

  bool IsMaskedAway(const Drawable& drawable) const {
    for (Ref<Object> above = drawable.object->Parent(); above; above = above->Parent()) {
      Ref<engine::Mask> mask = above->Get<engine::Mask>();
      if (!mask || !mask->IsEnabled()) continue;
      std::optional<Vec2> local = view_.LocalAt(pixel_, above->WorldMatrix());
      if (!local || above->LocalRect().Contains(*local) == mask->inverted) return true;
    }
    return false;
  }

  const DrawingOrder& order_;
  const Camera* camera_;
  View view_;
  Vec2 pixel_;
  std::vector<Screen::Hit>& hits_;
  std::vector<Solid> colliders_;
};

}  // namespace

std::vector<Screen::Hit> Screen::HitsAt(Vec2 screen) const {
  std::vector<Hit> hits;
  const DrawingOrder& order = Order();
  Touching(order, overlayCamera_.Get(), screen, size_, hits).Collect(order.Overlays());
  std::vector<Camera*> cameras = InDepthOrder(order);
  for (size_t i = cameras.size(); i-- > 0;) {
    Touching touching(order, cameras[i], screen, size_, hits);
    if (!touching.IsInView()) continue;
    touching.AddColliders(*App::Current().physics);
    touching.Collect(order.World());
    if (cameras[i]->clears) break;  // it covers what the cameras before it have drawn
  }
  std::erase_if(hits, [](const Hit& hit) { return App::Current().IsHeld(*hit.object); });
  return hits;
}

}  // namespace engine
