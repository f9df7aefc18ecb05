// Displays with a beat of their own, which no test machine has: here the library believes in them. The clock
// that the program reads is as little real: it goes on by what the program sleeps.
#include <SDL.h>
#include <dlfcn.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cmath>
#include <ctime>

#include "engine/draw/camera.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"
#include "engine/tests/heart.h"

namespace {

struct Display {
  int beats;               // a second
  double ahead;            // pictures that it takes before their time
  double drawing = 0.002;  // seconds that a picture takes before it is there
};
// Two belong to slow machines. The last one only says that it has a beat.
constexpr Display kDisplays[] = {{60, 0},  {144, 2},       {60, 2},        {75, 1},  {120, 1},
                                 {500, 2}, {60, 0, 0.099}, {144, 1, 0.03}, {60, 1e9}};

thread_local const Display* display = nullptr;  // none: the real one, and the real time
double now = 1e6;                               // seconds
double lastSeen = 0;                            // the beat at which the latest picture is seen
int pictures = 0;

template <class F>
F* OfTheLibrary(F*, const char* name) {
  return reinterpret_cast<F*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

extern "C" {
int clock_gettime(clockid_t clock, timespec* time) noexcept {
  if (!display || clock != CLOCK_MONOTONIC) return int(syscall(SYS_clock_gettime, clock, time));
  *time = {time_t(now), long((now - std::floor(now)) * 1e9)};
  return 0;
}
int nanosleep(const timespec* time, timespec* left) {
  if (!display) return int(syscall(SYS_nanosleep, time, left));
  now += double(time->tv_sec) + double(time->tv_nsec) * 1e-9 + 1e-4;  // nobody wakes up in time
  return 0;
}
int SDL_GetRendererInfo(SDL_Renderer* renderer, SDL_RendererInfo* info) {
  const int result = OfTheLibrary(SDL_GetRendererInfo, "SDL_GetRendererInfo")(renderer, info);
  if (display) info->flags |= SDL_RENDERER_PRESENTVSYNC;
  return result;
}
int SDL_GL_GetSwapInterval() {
  return display ? 1 : OfTheLibrary(SDL_GL_GetSwapInterval, "SDL_GL_GetSwapInterval")();
}
int SDL_GetCurrentDisplayMode(int index, SDL_DisplayMode* mode) {
  const int result = OfTheLibrary(SDL_GetCurrentDisplayMode, "SDL_GetCurrentDisplayMode")(index, mode);
  if (display) mode->refresh_rate = display->beats;
  return result;
}
void SDL_RenderPresent(SDL_Renderer* renderer) {
  if (!display) return OfTheLibrary(SDL_RenderPresent, "SDL_RenderPresent")(renderer);
  SDL_RenderFlush(renderer);
  ++pictures;
  now += display->drawing;
  lastSeen = std::max(std::ceil(now * display->beats), lastSeen + 1);
  now = std::max(now, (lastSeen - display->ahead) / display->beats);
}
}

namespace engine {
namespace {

// Moves and rests in turn, while the window goes from display to display.
class Wanderer : public Component {
 public:
  int moving = 1, resting = 0;  // frames
  void OnFrame() override {
    constexpr double kStay = 5;  // seconds
    if (now - came_ > kStay) {
      if (came_ > 0) Judge();
      if (came_ > 0 && ++display == std::end(kDisplays)) {
        --display;
        return App::Current().Quit();
      }
      came_ = now;
      first_ = frames_;
      lastSeen = changes_ = pictures = 0;
    }
    if (frames_++ % (moving + resting) >= moving) return;
    object->SetPosition({float(++changes_ % 2), 0});
  }

 private:
  void Judge() const {
    const double speed = (frames_ - first_) / (now - came_) / Time().framesPerSecond;
    EXPECT_NEAR(speed, 1, 0.04) << display->beats << " Hz, " << display->ahead << " pictures ahead";
    const bool isCalm = resting > 10 * moving;
    const int most = isCalm ? changes_ + 1 : int((now - came_) * display->beats) + 10;
    EXPECT_LE(pictures, most) << display->beats << " Hz, " << display->ahead << " pictures ahead";
  }
  double came_ = 0;
  int frames_ = 30, first_ = 0, changes_ = 0;
};

TEST(RulesOfTheDisplay, ItNeitherQuickensNorSlowsTheGame) {
  struct Case {
    const char* name;
    int framesPerSecond, moving, resting;
  };
  for (const Case& c : {Case{"all moves", 60, 1, 0}, Case{"frames that last longer than the beat", 30, 1, 0},
                        Case{"now and then something moves", 60, 20, 70}, Case{"a clock", 60, 1, 59}}) {
    SCOPED_TRACE(c.name);
    display = kDisplays;
    {
      Heart heart(true);
      Time().framesPerSecond = c.framesPerSecond;
      Ref<Camera> camera = Object::Create("Camera")->Add<Camera>();
      camera->object->tag = "MainCamera";
      camera->object->SetPosition({0, 0, -10});
      Ref<SpriteView> view = Object::Create("Square")->Add<SpriteView>();
      view->sprite = Picture{1, 1, std::vector<uint8_t>(4, 255)}.ToSprite();
      view->size = {1, 1};
      Ref<Wanderer> wanderer = view->object->Add<Wanderer>();
      wanderer->moving = c.moving;
      wanderer->resting = c.resting;
      heart.app.Run();
    }
    display = nullptr;
  }
}

}  // namespace
}  // namespace engine
