#include "engine/draw/strokes.h"

#include <cstring>

namespace engine {

static_assert(std::has_unique_object_representations_v<Strokes::Stroke>, "they are compared as bytes");

bool Strokes::operator==(const Strokes& other) const {
  size_t vertexCount = 0, indexCount = 0;
  for (const Stroke& stroke : strokes) {
    vertexCount += size_t(stroke.vertices);
    indexCount += size_t(stroke.indices);
  }
  auto same = [](const auto& a, const auto& b, size_t count) {
    return std::memcmp(a.data(), b.data(), count * sizeof(a[0])) == 0;
  };
  return strokes.size() == other.strokes.size() && same(strokes, other.strokes, strokes.size()) &&
         same(vertices, other.vertices, vertexCount) && same(indices, other.indices, indexCount);
}

namespace {

// For renderers without blend modes of our own: the target keeps what the texture covers, or loses it.
void CutByProcessor(const Strokes::Stroke& stroke, const std::shared_ptr<Graphics>& graphics) {
  Picture content = graphics->Read(stroke.target, stroke.clip),
          shape = graphics->Read(stroke.texture, stroke.clip);
  for (size_t i = 3; i < content.pixels.size(); i += 4) {
    int share = stroke.blend == graphics->erase ? 255 - shape.pixels[i] : shape.pixels[i];
    content.pixels[i] = uint8_t(content.pixels[i] * share / 255);
  }
  Ref<Texture> texture = New<Texture>(std::move(content));
  if (SDL_Texture* handle = graphics->On(*texture, graphics)) {
    SDL_SetTextureBlendMode(handle, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(graphics->renderer, handle, nullptr, &stroke.clip);
    SDL_RenderFlush(graphics->renderer);
  }
}

}  // namespace

void Strokes::Paint(const std::shared_ptr<Graphics>& graphics) const {
  SDL_Renderer* renderer = graphics->renderer;
  const SDL_Vertex* vertex = vertices.data();
  const int* index = indices.data();
  const Stroke& ground = strokes.front();  // fills the whole picture; to clear and not to clip costs less
  for (const Stroke& stroke : strokes) {
    SDL_SetRenderTarget(renderer, stroke.target);
    // SDL forgets it with every change of target.
    SDL_RenderSetClipRect(renderer, SDL_RectEquals(&stroke.clip, &ground.clip) ? nullptr : &stroke.clip);
    if (!graphics->isPremultiplied && (stroke.blend == graphics->keep || stroke.blend == graphics->erase)) {
      CutByProcessor(stroke, graphics);
      continue;
    }
    if (stroke.texture) SDL_SetTextureBlendMode(stroke.texture, stroke.blend);
    else SDL_SetRenderDrawBlendMode(renderer, stroke.blend);
    if (stroke.indices > 0) {
      SDL_RenderGeometry(renderer, stroke.texture, vertex, stroke.vertices, index, stroke.indices);
    } else if (stroke.texture) {
      SDL_RenderCopy(renderer, stroke.texture, &stroke.clip, &stroke.clip);
    } else {
      SDL_SetRenderDrawColor(renderer, stroke.color.r, stroke.color.g, stroke.color.b, stroke.color.a);
      if (&stroke == &ground) SDL_RenderClear(renderer);
      else SDL_RenderFillRect(renderer, &stroke.clip);
    }
    vertex += stroke.vertices;
    index += stroke.indices;
  }
  SDL_RenderSetClipRect(renderer, nullptr);
  SDL_SetRenderTarget(renderer, nullptr);
}

}  // namespace engine
