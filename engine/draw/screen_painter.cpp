#include "engine/draw/screen_painter.h"

#include "engine/core/log.h"

namespace engine {

namespace {

constexpr float kUpright = 1e-3f;  // pixels by which an edge may lean and still count as upright

uint8_t Byte(float value) { return uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }

// SDL refuses a whole batch for one point that lies a rounding error outside of its texture.
float Within(float uv) { return std::clamp(uv, 0.0f, 1.0f); }

SDL_Rect Bounds(const Rect& rect) {
  auto pixel = [](float value) { return int(std::lround(std::clamp(value, -1e6f, 1e6f))); };
  int left = pixel(rect.x), top = pixel(rect.y);
  return {left, top, pixel(rect.x + rect.width) - left, pixel(rect.y + rect.height) - top};
}

// SDL gives an empty intersection whatever place it likes.
SDL_Rect Common(const SDL_Rect& a, const SDL_Rect& b) {
  SDL_Rect both;
  return SDL_IntersectRect(&a, &b, &both) ? both : SDL_Rect{a.x, a.y, 0, 0};
}

}  // namespace

ScreenPainter::ScreenPainter(std::shared_ptr<Graphics> graphics)
    : graphics_(std::move(graphics)), blend_(graphics_->over) {}
ScreenPainter::~ScreenPainter() {
  for (SDL_Texture* layer : layers_) SDL_DestroyTexture(layer);
  if (stencil_) SDL_DestroyTexture(stencil_);
}

void ScreenPainter::Begin(SDL_Texture* target, int width, int height) {
  if (width != width_ || height != height_) {
    for (SDL_Texture* layer : layers_) SDL_DestroyTexture(layer);
    layers_.clear();
    if (stencil_) SDL_DestroyTexture(std::exchange(stencil_, nullptr));
  }
  width_ = width;
  height_ = height;
  cuts_.clear();
  layersInUse_ = 0;
  Discard();
  Aim(target, {0, 0, width, height});
}

bool ScreenPainter::End(bool isWanted) {
  while (!cuts_.empty()) Pop();  // a component that failed while it painted
  Switch(nullptr);
  const bool isWindow = !target_, isNew = !isWindow || !(picture_ == shown_);
  if (isNew || isWanted) picture_.Paint(graphics_);
  if (isWindow) std::swap(picture_, shown_);
  used_.clear();
  return isNew;
}

void ScreenPainter::SetView(const View& view) {
  while (!cuts_.empty()) Pop();
  Send();
  view_ = view;
  SetClip(Common({0, 0, width_, height_}, Bounds(view.pixels)));
  Vec2 low{1e30f, 1e30f}, high = -low;
  for (Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
    View::Ray ray = view.RayAt(view.pixels.Min() + view.pixels.Size() * corner);
    float distance = ray.direction.z == 0 ? 0 : -ray.from.z / ray.direction.z;
    Vec3 point = ray.from + ray.direction * distance;
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  visible_ = {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool ScreenPainter::CoversAll(const Rect& pixels) const {
  constexpr float kEdge = 0.25f;  // the middle of each pixel is covered all the same
  return pixels.x < kEdge && pixels.y < kEdge && pixels.x + pixels.width > float(width_) - kEdge &&
         pixels.y + pixels.height > float(height_) - kEdge && clip_.w == width_ && clip_.h == height_ &&
         !picture_.strokes.empty() && target_ == picture_.strokes[0].target;
}

void ScreenPainter::Discard() {
  solids_.clear();
  picture_.strokes.clear();
  vertexCount_ = indexCount_ = 0;
  vertices_ = picture_.vertices;
  indices_ = picture_.indices;
}

void ScreenPainter::Fill(Color color) {
  Send();
  picture_.strokes.push_back({target_, nullptr, clip_, SDL_BLENDMODE_NONE, Pack(color)});
}

void ScreenPainter::Cover(SDL_Texture* layer, SDL_BlendMode blend) {
  Send();
  picture_.strokes.push_back({target_, layer, clip_, blend, {}});
}

// --- Batches ---

SDL_Color ScreenPainter::PackNew(Color color) const {
  float factor = graphics_->isPremultiplied ? color.a : 1;
  return {Byte(color.r * factor), Byte(color.g * factor), Byte(color.b * factor), Byte(color.a)};
}

void ScreenPainter::Switch(const Texture* texture) {
  Send();
  texture_ = texture;
  if (texture) used_.push_back(texture);
}

void ScreenPainter::MakeRoom(size_t vertices, size_t indices) {
  auto grow = [](auto& all, auto& batch, size_t more) {
    const size_t first = all.size() - batch.size();
    all.resize(2 * all.size() + more);
    batch = std::span(all).subspan(first);
  };
  grow(picture_.vertices, vertices_, vertices);
  grow(picture_.indices, indices_, indices);
}

void ScreenPainter::Send() {
  if (!solids_.empty()) SendSolids();
  if (indexCount_ == 0) return;
  SDL_Texture* texture = texture_ ? graphics_->On(*texture_, graphics_) : nullptr;
  if (texture || !texture_) {
    const uint64_t version = texture ? texture_->native->version : 0;
    const int vertices = int(vertexCount_), indices = int(indexCount_);
    picture_.strokes.push_back({target_, texture, clip_, blend_, {}, vertices, indices, version});
    vertices_ = vertices_.subspan(vertexCount_);
    indices_ = indices_.subspan(indexCount_);
  }
  vertexCount_ = indexCount_ = 0;
}

void ScreenPainter::SetClip(const SDL_Rect& clip) {
  if (SDL_RectEquals(&clip, &clip_)) return;
  Send();
  clip_ = clip;
  bool isEmpty = clip.w <= 0 || clip.h <= 0;
  left_ = isEmpty ? 1e30f : float(clip.x);
  top_ = isEmpty ? 1e30f : float(clip.y);
  right_ = isEmpty ? -1e30f : float(clip.x + clip.w);
  bottom_ = isEmpty ? -1e30f : float(clip.y + clip.h);
}

void ScreenPainter::Aim(SDL_Texture* target, const SDL_Rect& clip) {
  Send();
  target_ = target;
  SetClip(clip);
}

void ScreenPainter::Quad(const Texture* texture, const Matrix& m, const Rect& rect, const Rect& uv,
                         Color color) {
  if (color.a <= 0) return;  // what only takes touches: it would break the batch, too
  if (view_.isPerspective) {
    const Vertex corners[4] = {
        {m * Vec3(rect.x, rect.y), color, {uv.x, uv.y + uv.height}},
        {m * Vec3(rect.x, rect.y + rect.height), color, {uv.x, uv.y}},
        {m * Vec3(rect.x + rect.width, rect.y + rect.height), color, {uv.x + uv.width, uv.y}},
        {m * Vec3(rect.x + rect.width, rect.y), color, {uv.x + uv.width, uv.y + uv.height}}};
    const int indices[6] = {0, 1, 2, 0, 2, 3};
    Triangles(texture, corners, indices);
    return;
  }
  auto lead = [this](Vec3 axis) { return view_.x * axis.x + view_.y * axis.y + view_.z * axis.z; };
  Vec2 x = lead(m.x), y = lead(m.y);
  Vec2 a = view_.origin + lead(m.origin) + x * rect.x + y * rect.y;
  Vec2 across = x * rect.width, up = y * rect.height;
  Vec2 low{a.x + std::min(across.x, 0.0f) + std::min(up.x, 0.0f),
           a.y + std::min(across.y, 0.0f) + std::min(up.y, 0.0f)};
  Vec2 size{std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)};
  if (low.x + size.x <= left_ || low.x >= right_ || low.y + size.y <= top_ || low.y >= bottom_) return;
  if (!texture && color.a >= 1 && across.y == 0 && up.x == 0 && CoversAll({low.x, low.y, size.x, size.y})) {
    Discard();  // what a page hides from edge to edge may then move without a new picture
    return Fill(color);
  }
  // Without a graphics card, the library finds the wrong place of a large texture in large triangles. Parts
  // don't join as neatly: there are no more of them than it takes.
  constexpr float kMost = 1 << 29, kEndless = 1e12f;  // it reckons with 32 bits, in quarters of a pixel
  const float area = size.x * size.y, texels = texture ? std::max(texture->pixels.x, texture->pixels.y) : 0;
  if (!graphics_->isPremultiplied && area * texels > kMost && area < kEndless) {
    const Vec2 half = rect.Size() / 2, halfUv = uv.Size() / 2;
    for (Vec2 part : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
      Quad(texture, m, {rect.x + part.x * half.x, rect.y + part.y * half.y, half.x, half.y},
           {uv.x + part.x * halfUv.x, uv.y + (1 - part.y) * halfUv.y, halfUv.x, halfUv.y}, color);
    }
    return;
  }
  Vec2 b = a + up, c = b + across, d = a + across;
  Use(texture);
  SDL_Vertex* corner = Room(4, 6);
  SDL_Color packed = Pack(color);
  float left = Within(uv.x), top = Within(uv.y);
  float right = Within(uv.x + uv.width), bottom = Within(uv.y + uv.height);
  corner[0] = {{a.x, a.y}, packed, {left, bottom}};
  corner[1] = {{b.x, b.y}, packed, {left, top}};
  corner[2] = {{c.x, c.y}, packed, {right, top}};
  corner[3] = {{d.x, d.y}, packed, {right, bottom}};
  int first = int(vertexCount_);
  int* index = &indices_[indexCount_];
  index[0] = index[3] = first;
  index[1] = first + 1;
  index[2] = index[4] = first + 2;
  index[5] = first + 3;
  vertexCount_ += 4;
  indexCount_ += 6;
}

void ScreenPainter::Triangles(const Texture* texture, std::span<const Vertex> vertices,
                              std::span<const int> indices) {
  if (clip_.w == 0 || clip_.h == 0) return;
  Use(texture);
  if (view_.isPerspective) {
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
      TriangleInSpace(
          {vertices[size_t(indices[i])], vertices[size_t(indices[i + 1])], vertices[size_t(indices[i + 2])]});
    }
    return;
  }
  SDL_Vertex* corner = Room(vertices.size(), indices.size());
  for (const Vertex& vertex : vertices) {
    Vec2 at = view_.Project(vertex.position);
    *corner++ = {{at.x, at.y}, Pack(vertex.color), {Within(vertex.uv.x), Within(vertex.uv.y)}};
  }
  for (size_t i = 0; i < indices.size(); ++i) indices_[indexCount_ + i] = int(vertexCount_) + indices[i];
  vertexCount_ += vertices.size();
  indexCount_ += indices.size();
}

// --- Space ---

namespace {

struct Seen {
  Vec3 at;
  Color color;
  Vec2 uv;
};

// The part of a triangle beyond the near plane: none, three or four corners.
int CutNear(const Seen (&corners)[3], float nearDistance, Seen (&out)[4]) {
  int count = 0;
  for (int i = 0; i < 3; ++i) {
    const Seen &a = corners[i], &b = corners[(i + 1) % 3];
    if (a.at.z >= nearDistance) out[count++] = a;
    if ((a.at.z >= nearDistance) != (b.at.z >= nearDistance)) {
      float t = (nearDistance - a.at.z) / (b.at.z - a.at.z);
      out[count++] = {MixUnclamped(a.at, b.at, t), MixUnclamped(a.color, b.color, t),
                      MixUnclamped(a.uv, b.uv, t)};
    }
  }
  return count;
}

}  // namespace

void ScreenPainter::TriangleInSpace(const Vertex (&corners)[3]) {
  Seen in[3], out[4];
  for (int i = 0; i < 3; ++i) in[i] = {view_.toCamera * corners[i].position, corners[i].color, corners[i].uv};
  int count = CutNear(in, view_.nearDistance, out);
  if (count == 0) return;
  SDL_Vertex* corner = Room(4, 6);
  for (int i = 0; i < count; ++i) {
    float factor = view_.scale / out[i].at.z;
    corner[i] = {{view_.center.x + out[i].at.x * factor, view_.center.y - out[i].at.y * factor},
                 Pack(out[i].color),
                 {Within(out[i].uv.x), Within(out[i].uv.y)}};
  }
  for (int i = 2; i < count; ++i) {
    for (int index : {0, i - 1, i}) indices_[indexCount_++] = int(vertexCount_) + index;
  }
  vertexCount_ += size_t(count);
}

void ScreenPainter::Solid(const Matrix& matrix, std::span<const Vec3> points, std::span<const Face> faces,
                          Color tint) {
  if (indexCount_ > 0) Send();
  // The light comes from the upper left, from behind the camera.
  static const Vec3 light = Vec3(-0.45f, 0.7f, -0.55f).Normalized();
  Matrix toCamera = view_.toCamera * matrix;
  bool isMirrored = Dot(Cross(toCamera.x, toCamera.y), toCamera.z) < 0;
  seen_.clear();
  for (Vec3 point : points) seen_.push_back(toCamera * point);
  float nearDistance = view_.isPerspective ? view_.nearDistance : -1e30f;
  for (const Face& face : faces) {
    Vec3 a = seen_[size_t(face.a)], b = seen_[size_t(face.b)], c = seen_[size_t(face.c)];
    if (isMirrored) std::swap(b, c);
    if (std::max({a.z, b.z, c.z}) <= nearDistance) continue;
    Vec3 normal = Cross(c - a, b - a);  // towards the side that is seen
    if (Dot(normal, view_.isPerspective ? a : Vec3(0, 0, 1)) >= 0) continue;
    float shade = 0.66f + 0.34f * std::max(0.0f, Dot(normal.Normalized(), light));
    Color color = face.color * tint * Color{shade, shade, shade, 1};
    Seen in[3] = {{a, color, {}}, {b, color, {}}, {c, color, {}}}, out[4];
    int count = CutNear(in, nearDistance, out);
    float farthest = std::max({a.z, b.z, c.z});
    SDL_Vertex corners[4];
    for (int i = 0; i < count; ++i) {
      Seen& corner = out[i];
      float factor = view_.isPerspective ? view_.scale / corner.at.z : view_.scale;
      if (view_.farDistance > 0) {
        float fog = std::clamp(corner.at.z / view_.farDistance, 0.0f, 1.0f);
        corner.color = Mix(corner.color, view_.background.WithAlpha(corner.color.a), fog * fog);
      }
      corners[i] = {{view_.center.x + corner.at.x * factor, view_.center.y - corner.at.y * factor},
                    Pack(corner.color),
                    {0, 0}};
    }
    for (int i = 2; i < count; ++i) {
      solids_.push_back({farthest, a.z + b.z + c.z, {corners[0], corners[i - 1], corners[i]}});
    }
  }
}

void ScreenPainter::SendSolids() {
  std::vector<SolidFace> solids;
  solids.swap(solids_);
  std::stable_sort(solids.begin(), solids.end(), [](const SolidFace& a, const SolidFace& b) {
    return a.farthest != b.farthest ? a.farthest > b.farthest : a.middle > b.middle;
  });
  texture_ = nullptr;
  for (const SolidFace& face : solids) {
    SDL_Vertex* corner = Room(3, 3);
    for (const SDL_Vertex& from : face.corners) {
      *corner++ = from;
      indices_[indexCount_++] = int(vertexCount_++);
    }
  }
  solids.clear();
  solids_.swap(solids);  // keeps its memory
}

// --- Masks ---

void ScreenPainter::PushClip(const Matrix& matrix, const Rect& rect) {
  Vec2 low = view_.Project(matrix * Vec3(rect.Min())), high = view_.Project(matrix * Vec3(rect.Max()));
  Vec2 side = view_.Project(matrix * Vec3(rect.x, rect.y + rect.height));
  bool isUpright = (std::abs(side.x - low.x) < kUpright && std::abs(side.y - high.y) < kUpright) ||
                   (std::abs(side.y - low.y) < kUpright && std::abs(side.x - high.x) < kUpright);
  if (view_.isPerspective || !isUpright) {
    PushShapes({{nullptr, matrix, rect}}, false);
    return;
  }
  cuts_.push_back({clip_, false, false, nullptr, {}});
  SetClip(Common(clip_, Bounds({std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x),
                                std::abs(high.y - low.y)})));
}

void ScreenPainter::PushMask(const Sprite& shape, const Matrix& matrix, const Rect& rect, bool inverted) {
  PushShapes({{&shape, matrix, rect}}, inverted);
}

void ScreenPainter::PushShapes(std::vector<Shape> shapes, bool inverted) {
  SDL_Rect part = clip_;
  if (!inverted) {  // only where the shapes stand is anything seen
    Vec2 low{1e30f, 1e30f}, high = -low;
    for (const Shape& shape : shapes) {
      for (Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 0}, Vec2{1, 1}}) {
        Vec2 at = view_.Project(shape.matrix * Vec3(shape.rect.Min() + shape.rect.Size() * corner));
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
      }
    }
    auto pixel = [](float value) { return int(std::clamp(value, -1e6f, 1e6f)); };
    int left = pixel(low.x) - 2, top = pixel(low.y) - 2;
    part = shapes.empty() ? SDL_Rect{clip_.x, clip_.y, 0, 0}
                          : Common(clip_, {left, top, pixel(high.x) + 3 - left, pixel(high.y) + 3 - top});
  }
  Send();
  cuts_.push_back({clip_, true, inverted, target_, std::move(shapes)});
  if (layersInUse_ == layers_.size()) layers_.push_back(graphics_->NewTarget(width_, height_));
  Aim(layers_[layersInUse_++], part);
  if (part.w > 0 && part.h > 0) Fill({0, 0, 0, 0});
}

void ScreenPainter::Pop() {
  if (cuts_.empty()) {
    LogError("a mask ends that has not begun");
    return;
  }
  Send();
  Cut cut = std::move(cuts_.back());
  cuts_.pop_back();
  if (cut.hasLayer) LayOver(cut);
  else SetClip(cut.clip);
}

void ScreenPainter::PaintShapes(const Cut& cut, SDL_BlendMode blend) {
  blend_ = blend;
  for (const Shape& shape : cut.shapes) {
    if (shape.sprite) DrawSprite(*this, *shape.sprite, shape.matrix, shape.rect, kWhite);
    else Quad(nullptr, shape.matrix, shape.rect, {0, 0, 1, 1}, kWhite);
  }
  Send();
  blend_ = graphics_->over;
}

void ScreenPainter::LayOver(const Cut& cut) {
  SDL_Texture* layer = target_;
  SDL_Rect part = clip_;
  --layersInUse_;
  if (part.w > 0 && part.h > 0) {
    if (cut.inverted && graphics_->isPremultiplied) {
      PaintShapes(cut, graphics_->erase);
    } else {
      if (!stencil_) stencil_ = graphics_->NewTarget(width_, height_);
      Aim(stencil_, part);
      Fill({0, 0, 0, 0});
      PaintShapes(cut, graphics_->over);
      Aim(layer, part);
      Cover(stencil_, cut.inverted ? graphics_->erase : graphics_->keep);
    }
    Aim(cut.parent, part);
    Cover(layer, graphics_->over);
  }
  Aim(cut.parent, cut.clip);
}

// --- Sharpness ---

float ScreenPainter::PixelsPerUnit(const Matrix& matrix) const {
  float size = std::sqrt(std::sqrt(Cross(matrix.x, matrix.y).LengthSquared()));
  if (!view_.isPerspective) return size * view_.scale;
  return size * view_.scale / std::max((view_.toCamera * matrix.origin).z, view_.nearDistance);
}

Matrix ScreenPainter::SnapToPixels(const Matrix& matrix) const {
  if (view_.isPerspective || view_.x.y != 0 || view_.y.x != 0) return matrix;
  bool isUpright = matrix.x.y == 0 && matrix.y.x == 0;
  if (!isUpright) return matrix;
  Vec2 at = view_.Project(matrix.origin);
  Vec2 off{std::round(at.x) - at.x, std::round(at.y) - at.y};
  Matrix snapped = matrix;
  snapped.origin += Vec3(off.x / view_.x.x, off.y / view_.y.y);
  return snapped;
}

}  // namespace engine
