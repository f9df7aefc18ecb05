// How long a player waits for the catalogue, and how it scrolls. The numbers are printed.
#include <SDL.h>
#include <SDL_image.h>

#include <chrono>
#include <ctime>
#include <iostream>

#include "hub/catalogue/ui_controller.h"
#include "hub/tests/trial.h"

namespace kivora {
namespace {

constexpr double kFrame = 1000.0 / 60;  // ms

double Milliseconds(const std::function<void()>& work) {
  auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Of the processor alone: a busy machine is no slow catalogue.
double WorkMilliseconds(const std::function<void()>& work) {
  const std::clock_t start = std::clock();
  work();
  return 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC;
}

// What any program needs: a window with one picture.
double BareWindow(Picture picture) {
  std::string png = picture.ToPng();
  return Milliseconds([&] {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("bare", 0, 0, 540, 960, 0);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
    SDL_Texture* texture =
        IMG_LoadTexture_RW(renderer, SDL_RWFromConstMem(png.data(), int(png.size())), /*freesrc=*/1);
    SDL_RenderCopy(renderer, texture, nullptr, nullptr);
    SDL_RenderPresent(renderer);
    SDL_DestroyTexture(texture);
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
  });
}

TEST(Speed, TheCatalogueCanBeUsedAtOnce) {
  std::unique_ptr<Play> play;
  double waited = Milliseconds([&] {
    play = std::make_unique<Play>("hub", "", Answered());
    play->app().Draw();
  });
  double work = waited;
  int frames = 3;
  while (!UIController::instance || !play->CanTap("Row/Settings") ||
         !play->IsVisible("tile(Clone)/Picture/Icon")) {
    double frame = Milliseconds([&] {
      play->Frames(1);
      play->app().Draw();
    });
    work += frame;
    waited += std::max(frame, kFrame);
    ASSERT_LT(++frames, 18) << "0.3 s have passed";
  }
  std::cout << "to a usable catalogue: " << waited << " ms, of which " << work
            << " ms are work; a bare window with one picture: " << BareWindow(play->Look()) << " ms\n";
}

TEST(Speed, TheCatalogueScrollsAtFullRate) {
  Play play("hub", "Catalogue", Answered());
  play.Run(0.5s);
  play.app().Draw();
  std::vector<double> frames;
  for (int i = 0; i < 240; ++i) {
    if (i % 20 == 0) play.app().input->Wheel({0, i < 120 ? -1.0f : 1.0f});
    frames.push_back(WorkMilliseconds([&] {
      play.Frames(1);
      play.app().Draw();
    }));
  }
  std::sort(frames.begin(), frames.end());
  const double usual = frames[frames.size() / 2], slow = frames[frames.size() * 95 / 100];
  std::cout << "a frame of scrolling: " << usual << " ms; 95 of 100 take less than " << slow << " ms\n";
  EXPECT_LT(usual, kFrame);
}

}  // namespace
}  // namespace kivora
