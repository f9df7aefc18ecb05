// Frames of 20,000 moving sprites from one atlas, beside the bare library painting the same quads.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/app.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/draw/sprite.h"

namespace {

using namespace engine;

constexpr int kSprites = 20000, kCell = 16, kCells = 16;
constexpr int kWidth = 540, kHeight = 960;

struct Mover {
  Vec2 at, way;
  float angle, spin;
  int picture;

  // In units of the world, of which 19.2 are seen from top to bottom.
  void Move() {
    at += way;
    if (std::abs(at.x) > 5.4f) way.x = -way.x;
    if (std::abs(at.y) > 9.6f) way.y = -way.y;
    angle += spin;
  }
};

std::vector<Mover> Movers() {
  Random chance(7);
  std::vector<Mover> movers(kSprites);
  for (Mover& mover : movers) {
    mover = {{chance.Float(-5, 5), chance.Float(-9, 9)},
             {chance.Float(-0.05f, 0.05f), chance.Float(-0.05f, 0.05f)},
             chance.Float(0, 360),
             chance.Float(-3, 3),
             chance.Below(kCells * kCells)};
  }
  return movers;
}

Picture Atlas() {
  int size = kCell * kCells;
  Picture picture{size, size, std::vector<uint8_t>(size_t(size * size) * 4, 255)};
  for (int i = 0; i < size * size; ++i) {
    picture.pixels[size_t(i) * 4] = uint8_t(i % size);
    picture.pixels[size_t(i) * 4 + 1] = uint8_t(i / size);
  }
  return picture;
}

Rect PlaceOf(int picture) {
  float cell = 1.0f / kCells;
  return {float(picture % kCells) * cell, float(picture / kCells) * cell, cell, cell};
}

void Stage(benchmark::State& state) {
  AppOptions options;
  options.dataFolder = std::filesystem::temp_directory_path() / "kivora-bench";
  options.seed = 1;
  options.hasWindow = false;
  options.screenSize = {kWidth, kHeight};
  App app(options);
  App::Scope scope(app);
  Object::Create("Camera")->Add<Camera>();
  Ref<Texture> atlas = New<Texture>(Atlas());
  std::vector<Ref<Sprite>> sprites;
  for (int i = 0; i < kCells * kCells; ++i) {
    auto sprite = New<Sprite>();
    sprite->texture = atlas;
    sprite->uv = PlaceOf(i);
    sprite->size = {2 * kCell, 2 * kCell};
    sprite->trimmed = {0, 0, 2 * kCell, 2 * kCell};
    sprites.push_back(sprite);
  }
  std::vector<Mover> movers = Movers();
  std::vector<Ref<Object>> objects;
  for (const Mover& mover : movers) {
    objects.push_back(Object::Create("Sprite"));
    objects.back()->Add<SpriteView>()->sprite = sprites[size_t(mover.picture)];
  }
  app.RunFrame();
  for (auto _ : state) {
    for (size_t i = 0; i < movers.size(); ++i) {
      movers[i].Move();
      objects[i]->SetLocalPosition(movers[i].at);
      objects[i]->SetLocalAngle(movers[i].angle);
    }
    app.Draw();
  }
}

void Bare(benchmark::State& state) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen,dummy");
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_HIDDEN | SDL_WINDOW_OPENGL);
  SDL_Renderer* renderer =
      SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE);
  SDL_Texture* target =
      SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, kWidth, kHeight);
  Picture picture = Atlas();
  SDL_Texture* atlas = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                         picture.width, picture.height);
  SDL_UpdateTexture(atlas, nullptr, picture.pixels.data(), picture.width * 4);
  SDL_SetTextureBlendMode(atlas, SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(atlas, SDL_ScaleModeLinear);
  std::vector<Mover> movers = Movers();
  std::vector<SDL_Vertex> vertices(kSprites * 4);
  std::vector<int> indices;
  for (int i = 0; i < kSprites; ++i) {
    for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(4 * i + corner);
  }
  constexpr float kScale = kHeight / 19.2f, kHalf = 0.16f * kScale;
  for (auto _ : state) {
    for (size_t i = 0; i < movers.size(); ++i) {
      Mover& mover = movers[i];
      mover.Move();
      float c = std::cos(Radians(mover.angle)) * kHalf, s = std::sin(Radians(mover.angle)) * kHalf;
      Vec2 at{kWidth / 2 + mover.at.x * kScale, kHeight / 2 - mover.at.y * kScale};
      Rect uv = PlaceOf(mover.picture);
      SDL_Vertex* corner = &vertices[i * 4];
      constexpr SDL_Color kPlain{255, 255, 255, 255};
      corner[0] = {{at.x - c + s, at.y + s + c}, kPlain, {uv.x, uv.y + uv.height}};
      corner[1] = {{at.x - c - s, at.y + s - c}, kPlain, {uv.x, uv.y}};
      corner[2] = {{at.x + c - s, at.y - s - c}, kPlain, {uv.x + uv.width, uv.y}};
      corner[3] = {{at.x + c + s, at.y - s + c}, kPlain, {uv.x + uv.width, uv.y + uv.height}};
    }
    SDL_SetRenderTarget(renderer, target);
    SDL_SetRenderDrawColor(renderer, 238, 241, 248, 255);
    SDL_RenderClear(renderer);
    SDL_RenderGeometry(renderer, atlas, vertices.data(), int(vertices.size()), indices.data(),
                       int(indices.size()));
    SDL_RenderFlush(renderer);
  }
  SDL_DestroyRenderer(renderer);
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

const bool isKnown = [] {
  for (auto [name, run] :
       {std::pair{"20000 moving sprites/stage", &Stage}, {"20000 moving sprites/bare", &Bare}}) {
    benchmark::RegisterBenchmark(name, run)->Unit(benchmark::kMillisecond)->UseRealTime();
  }
  return true;
}();

}  // namespace
