// A display with a beat of its own, which no test machine has: here the library believes in one that takes
// two pictures ahead of their time, as desktops do.
#include <SDL.h>
#include <dlfcn.h>

#include <cmath>
#include <thread>

#include "engine/draw/camera.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"
#include "engine/tests/heart.h"

namespace {

using Beats = std::chrono::duration<double, std::ratio<1, 60>>;

bool hasBeat = false;

template <class F>
F* OfTheLibrary(F*, const char* name) {
  return reinterpret_cast<F*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

extern "C" {
int SDL_GetRendererInfo(SDL_Renderer* renderer, SDL_RendererInfo* info) {
  const int result = OfTheLibrary(SDL_GetRendererInfo, "SDL_GetRendererInfo")(renderer, info);
  if (hasBeat) info->flags |= SDL_RENDERER_PRESENTVSYNC;
  return result;
}
int SDL_GL_GetSwapInterval() {
  return hasBeat ? 1 : OfTheLibrary(SDL_GL_GetSwapInterval, "SDL_GL_GetSwapInterval")();
}
void SDL_RenderPresent(SDL_Renderer* renderer) {
  if (!hasBeat) return OfTheLibrary(SDL_RenderPresent, "SDL_RenderPresent")(renderer);
  constexpr double kAhead = 2;
  static double last = 0;  // the beat at which the latest picture is seen
  SDL_RenderFlush(renderer);
  last = std::max(std::ceil(Beats(std::chrono::steady_clock::now().time_since_epoch()).count()), last + 1);
  std::this_thread::sleep_until(std::chrono::steady_clock::time_point(
      std::chrono::duration_cast<std::chrono::steady_clock::duration>(Beats(last - kAhead))));
}
}

namespace engine {
namespace {

class Stepper : public Component {
 public:
  int framesEach = 1;       // until it moves
  double* speed = nullptr;  // frames a second, as measured
  void OnFrame() override {
    constexpr int kFirst = 30, kLast = 120;
    const auto now = std::chrono::steady_clock::now();
    if (++frames_ == kFirst) began_ = now;
    if (frames_ == kLast) {
      *speed = (kLast - kFirst) / std::chrono::duration<double>(now - began_).count();
      App::Current().Quit();
    }
    if (frames_ % framesEach == 0) object->SetPosition({float(frames_ % 4), 0});
  }

 private:
  int frames_ = 0;
  std::chrono::steady_clock::time_point began_;
};

TEST(RulesOfTheDisplay, ItNeverQuickensTheGame) {
  struct Case {
    const char* name;
    int framesPerSecond, framesEach;
  };
  hasBeat = true;
  for (const Case& c :
       {Case{"frames that last longer than its beat", 30, 1}, {"pictures that rest", 60, 10}}) {
    Heart heart(true);
    Time().framesPerSecond = c.framesPerSecond;
    Ref<Camera> camera = Object::Create("Camera")->Add<Camera>();
    camera->object->tag = "MainCamera";
    camera->object->SetPosition({0, 0, -10});
    Ref<SpriteView> view = Object::Create("Square")->Add<SpriteView>();
    view->sprite = Picture{1, 1, std::vector<uint8_t>(4, 255)}.ToSprite();
    view->size = {1, 1};
    Ref<Stepper> stepper = view->object->Add<Stepper>();
    double speed = 0;
    stepper->framesEach = c.framesEach;
    stepper->speed = &speed;
    heart.app.Run();
    // A busy machine may be slower.
    EXPECT_LT(speed, c.framesPerSecond * 1.06) << c.name;
    EXPECT_GT(speed, 0) << c.name;
  }
  hasBeat = false;
}

}  // namespace
}  // namespace engine
