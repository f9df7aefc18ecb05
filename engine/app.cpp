#include "engine/app.h"

#include <SDL.h>

#include <csignal>
#include <mutex>
#include <stdexcept>

#include "engine/audio/audio.h"
#include "engine/core/pace.h"
#include "engine/device/desktop.h"
#include "engine/device/http.h"
#include "engine/device/wall_clock.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/physics/physics.h"
#include "engine/store/preferences.h"
#include "engine/ui/canvas.h"

// Of Xlib, whose own header defines words such as None.
struct _XDisplay;
extern "C" int (*XSetIOErrorHandler(int (*)(_XDisplay*)))(_XDisplay*);

namespace engine {

namespace {

thread_local App* running = nullptr;
size_t classValueCount = 0;

std::shared_ptr<void>& PlaceOf(size_t classValue) {
  std::vector<std::shared_ptr<void>>& values = App::Current().classValues;
  if (values.size() <= classValue) values.resize(classValueCount);
  return values[classValue];
}

}  // namespace

size_t detail::NewClassValue() { return classValueCount++; }
void* detail::ClassValue(size_t index) { return PlaceOf(index).get(); }
void* detail::KeepClassValue(size_t index, void* value, void (*end)(void*)) {
  PlaceOf(index) = std::shared_ptr<void>(value, end);
  return value;
}
void detail::ForgetClassValue(size_t index) { PlaceOf(index) = nullptr; }

struct App::Posted {
  std::mutex mutex;
  std::vector<std::function<void()>> actions;
};

App* App::Running() { return running; }
App& App::Current() {
  if (running) return *running;
  throw std::logic_error("this code runs outside of any app");
}
App::Scope::Scope(App& app) : previous_(std::exchange(running, &app)) {}
App::Scope::~Scope() { running = previous_; }

App::App(AppOptions given)
    : options(std::move(given)),
      random(options.seed),
      routines(std::make_unique<Routines>()),
      input(std::make_unique<Input>()),
      scenes(std::make_unique<Scenes>()),
      wallClock(options.wallClock ? options.wallClock : std::make_shared<SystemClock>()),
      network(options.network ? options.network : std::make_shared<Http>()),
      device(options.device
                 ? options.device
                 : std::make_shared<Desktop>(options.dataFolder, options.packagesFolder + "/icon.svg")),
      posted_(std::make_unique<Posted>()) {
  Scope scope(*this);
  if (options.seed == 0) random = Random(uint64_t(wallClock->UtcNow() * 1e6));
  preferences = std::make_unique<Preferences>(options.dataFolder + "/preferences");
  tweens = std::make_unique<Tweens>();
  physics = std::make_unique<Physics>();
  audio = std::make_unique<Audio>(options.hasWindow);
  screen = std::make_unique<Screen>(options);
  if (!options.packagesFolder.empty()) common = OpenPackage("common");
}

App::~App() {
  if (!hasQuit_) Kill();
  Scope scope(*this);
  routines->Clear();
  tweens->Clear();
  classValues.clear();
  for (const Ref<Package>& package : packages_) {
    if (package) package->Close();
  }
}

Ref<Package> App::OpenPackage(const std::string& nameOrPath) {
  Scope scope(*this);
  bool isPath = nameOrPath.find('/') != std::string::npos;
  std::erase_if(packages_, [](const Ref<Package>& package) { return !package; });
  packages_.push_back(
      Package::Open(isPath ? nameOrPath : options.packagesFolder + "/" + nameOrPath + ".pack"));
  return packages_.back();
}

// --- A frame ---

void App::RunFrame() {
  if (hasQuit_) return;
  Scope scope(*this);
  if (!holder_) isHolding_ = false;
  ++clock.frame;
  clock.realStep = 1.0f / float(clock.framesPerSecond);
  clock.realNow += 1.0 / clock.framesPerSecond;
  const double passed = isHolding_ || clock.IsHalted() ? 0 : double(clock.scale) / clock.framesPerSecond;
  clock.step = float(passed);
  clock.now += passed;

  RunPosted();
  Guarded("scene", [&] { scenes->BeginFrame(); });
  network->Update();
  input->BeginFrame();

  physicsDebt_ += passed;
  constexpr double kStep = 1.0 / 60, kRounding = 1e-6;
  for (; physicsDebt_ > kStep - kRounding && !isHolding_; physicsDebt_ -= kStep) {
    scenes->Call(Component::kPhysicsStep, &Component::OnPhysicsStep);
    physics->Step();
    routines->RunDue(Routines::Phase::kPhysicsStep);
  }
  scenes->StartNew();
  scenes->Call(Component::kFrame, &Component::OnFrame);
  routines->RunDue(Routines::Phase::kFrame);
  tweens->Update(clock.step, clock.realStep);
  scenes->StartNew();  // what routines and tweens have brought: nothing is seen before it has started
  scenes->Call(Component::kLateFrame, &Component::OnLateFrame);
  LayOut();
  routines->RunDue(Routines::Phase::kFrameEnd);
  scenes->DestroyRequested();
  audio->Update(clock.realStep);
  device->Update(wallClock->UtcNow());
  preferences->SaveSoon();
}

void App::LayOut() {
  Scope scope(*this);
  Guarded("layout", LayOutCanvases);
}
bool App::Draw() {
  Scope scope(*this);
  bool isShown = false;
  Guarded("drawing", [&] { isShown = screen->Draw(); });
  return isShown;
}

void App::Post(std::function<void()> action) {
  std::lock_guard lock(posted_->mutex);
  posted_->actions.push_back(std::move(action));
}

void App::RunPosted() {
  std::vector<std::function<void()>> actions;
  {
    std::lock_guard lock(posted_->mutex);
    actions.swap(posted_->actions);
  }
  for (const auto& action : actions) Guarded("posted work", action);
}

void App::HoldAllBut(const Ref<Object>& root) {
  if (root) input->Cancel();
  holder_ = root;
  isHolding_ = bool(root);
}
bool App::IsHeld(const Object& object) const {
  if (!isHolding_ || !holder_ || object.IsInside(holder_.Get())) return false;
  const Object* root = &object;
  while (Ref<Object> above = root->Parent()) root = above.Get();
  Ref<Canvas> canvas = root->Get<Canvas>();
  return !canvas || canvas->layer != Layer::kMessage;
}

// --- The program's life ---

void App::SetAway(bool away) {
  if (isAway_ == away || hasQuit_) return;
  Scope scope(*this);
  isAway_ = away;
  scenes->Broadcast([&](Component& component) { component.OnAway(away); });
}

void App::SetPaused(bool paused) {
  if (isPaused_ == paused || hasQuit_) return;
  Scope scope(*this);
  SetAway(paused);
  isPaused_ = paused;
  audio->SetPaused(paused);
  scenes->Broadcast([&](Component& component) {
    component.OnPause(paused);
    component.OnFocus(!paused);
  });
  preferences->Save();
}

void App::WakeUp() {
  const bool isBehind = isAway_;
  input->ReleaseAll();
  SetAway(true);
  isPaused_ = true;
  SetPaused(false);
  SetAway(isBehind);
}

void App::RequestQuit() {
  if (onQuitRequest) onQuitRequest();
  else Quit();
}

void App::Quit() {
  if (hasQuit_) return;
  Scope scope(*this);
  SetPaused(true);
  scenes->Broadcast([](Component& component) { component.OnQuit(); });
  scenes->DestroyEverything();
  hasQuit_ = true;
  routines->Clear();
  tweens->Clear();
  preferences->Save();
}

void App::Kill() {
  if (std::exchange(hasQuit_, true)) return;
  Scope scope(*this);
  scenes->DestroyEverything(false);
  routines->Clear();
  tweens->Clear();
}

// --- The window's loop ---

namespace {

Key FromSdl(SDL_Keycode code, bool& isKnown) {
  isKnown = true;
  if (code >= SDLK_a && code <= SDLK_z) return Key(int(Key::kA) + code - SDLK_a);
  if (code >= SDLK_0 && code <= SDLK_9) return Key(int(Key::k0) + code - SDLK_0);
  switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::kEscape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::kEnter;
    case SDLK_SPACE:
      return Key::kSpace;
    case SDLK_BACKSPACE:
      return Key::kBackspace;
    case SDLK_DELETE:
      return Key::kDelete;
    case SDLK_TAB:
      return Key::kTab;
    case SDLK_LEFT:
      return Key::kLeft;
    case SDLK_RIGHT:
      return Key::kRight;
    case SDLK_UP:
      return Key::kUp;
    case SDLK_DOWN:
      return Key::kDown;
    case SDLK_PAGEUP:
      return Key::kPageUp;
    case SDLK_PAGEDOWN:
      return Key::kPageDown;
    case SDLK_HOME:
      return Key::kHome;
    case SDLK_END:
      return Key::kEnd;
    case SDLK_F1:
      return Key::kF1;
    case SDLK_F12:
      return Key::kF12;
    default:
      isKnown = false;
      return Key::kEscape;
  }
}

}  // namespace

void App::HandleWindowEvents() {
  // The window's own units differ from pixels on dense displays, and its y axis points down.
  auto place = [&](int x, int y) {
    Vec2 units = screen->WindowSize(), pixels = screen->Size();
    return Vec2{float(x) * pixels.x / units.x, pixels.y - float(y) * pixels.y / units.y};
  };
  auto touched = [&](const SDL_TouchFingerEvent& finger) {  // in parts of the window
    return Vec2{finger.x, 1 - finger.y} * screen->Size();
  };
  for (SDL_Event event; SDL_PollEvent(&event);) {
    bool isKnown = false;
    switch (event.type) {
      case SDL_QUIT:
        Quit();
        return;
      case SDL_MOUSEMOTION:
        input->PointerMoved(place(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_RIGHT) input->KeyPressed(Key::kRightButton);
        if (event.button.button != SDL_BUTTON_LEFT) break;
        SDL_CaptureMouse(SDL_TRUE);
        input->PointerPressed(place(event.button.x, event.button.y));
        break;
      case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_RIGHT) input->KeyReleased(Key::kRightButton);
        if (event.button.button != SDL_BUTTON_LEFT) break;
        SDL_CaptureMouse(SDL_FALSE);
        input->PointerReleased(place(event.button.x, event.button.y));
        break;
      case SDL_FINGERDOWN:
        input->PointerPressed(touched(event.tfinger), event.tfinger.fingerId);
        break;
      case SDL_FINGERMOTION:
        input->PointerMoved(touched(event.tfinger), event.tfinger.fingerId);
        break;
      case SDL_FINGERUP:
        input->PointerReleased(touched(event.tfinger), event.tfinger.fingerId);
        break;
      case SDL_MOUSEWHEEL:
        input->Wheel({event.wheel.preciseX, event.wheel.preciseY});
        break;
      case SDL_KEYDOWN:
        if (event.key.repeat && event.key.keysym.sym != SDLK_BACKSPACE) break;  // a long press is one
        if (Key key = FromSdl(event.key.keysym.sym, isKnown); isKnown) input->KeyPressed(key);
        break;
      case SDL_KEYUP:
        if (Key key = FromSdl(event.key.keysym.sym, isKnown); isKnown) input->KeyReleased(key);
        break;
      case SDL_TEXTINPUT:
        input->TextTyped(event.text.text);
        break;
      case SDL_WINDOWEVENT:
        screen->WindowChanged();
        switch (event.window.event) {
          case SDL_WINDOWEVENT_MINIMIZED:
          case SDL_WINDOWEVENT_HIDDEN:
            SetPaused(true);
            break;
          case SDL_WINDOWEVENT_RESTORED:
          case SDL_WINDOWEVENT_SHOWN:
            SetPaused(false);
            break;
          case SDL_WINDOWEVENT_FOCUS_LOST:
            input->ReleaseAll();
            SetAway(true);
            break;
          case SDL_WINDOWEVENT_FOCUS_GAINED:
            SetAway(false);
            break;
        }
        break;
    }
  }
}

void App::Run() {
  Scope scope(*this);
  // A closed terminal (but for nohup) ends the program like a closed window, and so does a display that goes
  // first, as when the player logs out.
  if (std::signal(SIGHUP, SIG_IGN) != SIG_IGN) std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
  XSetIOErrorHandler([](_XDisplay*) {
    if (running) running->Quit();
    return 0;
  });
  using Seconds = std::chrono::duration<double>;
  constexpr double kAsleep = 10;  // seconds
  auto last = std::chrono::steady_clock::now();
  double awake = wallClock->UtcNow();  // the other clock stands still while the computer sleeps
  Pace pace;
  bool wasShown = true;
  while (!hasQuit_) {
    HandleWindowEvents();
    const double utc = wallClock->UtcNow();
    if (utc - std::exchange(awake, utc) > kAsleep && !isPaused_) WakeUp();
    if (isPaused_) {  // downloads, notices and a second start's call go on behind a minimised window
      RunPosted();
      network->Update();
      device->Update(wallClock->UtcNow());
      SDL_Delay(50);
    }
    const auto now = std::chrono::steady_clock::now(), before = std::exchange(last, now);
    if (isPaused_) continue;
    const double passed = Seconds(now - before).count();
    for (int due = pace.FramesDue(passed, 1.0 / clock.framesPerSecond, wasShown); due > 0; --due) {
      input->framesToCome = due;
      RunFrame();
    }
    if (!hasQuit_) wasShown = Draw();
  }
}

}  // namespace engine
