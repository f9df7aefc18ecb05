// The painter of the screen and of captured pictures. Only engine/draw includes this.
#pragma once

#include <memory>
#include <vector>

#include "engine/draw/painter.h"
#include "engine/draw/strokes.h"
#include "engine/draw/view.h"

namespace engine {

// Collects what shares a texture and a clip into one batch. Clips of upright rectangles cost nothing; turned
// ones and shapes are painted on a layer of their own, which is cut and laid over the rest.
class ScreenPainter : public Painter {
 public:
  explicit ScreenPainter(std::shared_ptr<Graphics> graphics);
  ~ScreenPainter() override;

  // nullptr: the window.
  void Begin(SDL_Texture* target, int width, int height);
  void SetView(const View& view);
  void Fill(Color color);           // the view; before there is one, the whole picture
  bool End(bool isWanted = false);  // false: the window shows it already; then it is painted if wanted
  void Forget() { shown_.strokes.clear(); }  // the window has lost its picture

  void Quad(const Texture* texture, const Matrix& matrix, const Rect& rect, const Rect& uv,
            Color color) override;
  void Triangles(const Texture* texture, std::span<const Vertex> vertices,
                 std::span<const int> indices) override;
  void Solid(const Matrix& matrix, std::span<const Vec3> points, std::span<const Face> faces,
             Color color) override;
  void PushClip(const Matrix& matrix, const Rect& rect) override;
  void PushMask(const Sprite& shape, const Matrix& matrix, const Rect& rect, bool inverted) override;
  void Pop() override;
  float PixelsPerUnit(const Matrix& matrix) const override;
  Matrix SnapToPixels(const Matrix& matrix) const override;
  Rect VisibleWorld() const override { return visible_; }

  // Several shapes that work as one: what is painted shows where any of them stands, or where none does.
  struct Shape {
    Ref<const Sprite> sprite;  // none: the rectangle itself
    Matrix matrix;
    Rect rect;
  };
  void PushShapes(std::vector<Shape> shapes, bool inverted);

 private:
  struct Cut {      // what a pop goes back to
    SDL_Rect clip;  // of what was painted before
    bool hasLayer = false, inverted = false;
    SDL_Texture* parent = nullptr;
    std::vector<Shape> shapes;
  };
  struct SolidFace {
    float farthest, middle;
    SDL_Vertex corners[3];
  };

  void Use(const Texture* texture) {
    if (texture != texture_ || !solids_.empty()) Switch(texture);
  }
  void Switch(const Texture* texture);
  // For so many more in the batch.
  SDL_Vertex* Room(size_t vertices, size_t indices) {
    if (vertexCount_ + vertices > vertices_.size() || indexCount_ + indices > indices_.size()) {
      MakeRoom(vertices, indices);
    }
    return &vertices_[vertexCount_];
  }
  void MakeRoom(size_t vertices, size_t indices);
  void Send();  // the batch
  void SendSolids();
  bool CoversAll(const Rect& pixels) const;  // of the picture, not of a layer
  void Discard();                            // what has been painted so far
  void SetClip(const SDL_Rect& clip);
  void Aim(SDL_Texture* target, const SDL_Rect& clip);
  SDL_Color Pack(Color color) {  // neighbours often share theirs
    if (color == color_) return packed_;
    color_ = color;
    return packed_ = PackNew(color);
  }
  SDL_Color PackNew(Color color) const;
  void TriangleInSpace(const Vertex (&corners)[3]);
  void LayOver(const Cut& cut);
  void Cover(SDL_Texture* layer, SDL_BlendMode blend);  // the clip, with what lies there on a layer
  void PaintShapes(const Cut& cut, SDL_BlendMode blend);

  std::shared_ptr<Graphics> graphics_;
  View view_;
  Rect visible_;
  SDL_Texture* target_ = nullptr;
  int width_ = 0, height_ = 0;
  SDL_Rect clip_{0, 0, 0, 0};
  float left_ = 0, top_ = 0, right_ = 0,
        bottom_ = 0;  // its edges; nothing lies between those of an empty one

  const Texture* texture_ = nullptr;  // of the batch
  SDL_BlendMode blend_;
  Color color_{0, 0, 0, 0};  // the last one, and what the card takes for it
  SDL_Color packed_{0, 0, 0, 0};
  Strokes picture_, shown_;               // this one, and the one in the window
  std::vector<Ref<const Texture>> used_;  // stay until the picture is painted
  std::span<SDL_Vertex> vertices_;        // of the picture: the batch, and room behind it
  std::span<int> indices_;
  size_t vertexCount_ = 0, indexCount_ = 0;  // of the batch
  std::vector<SolidFace> solids_;
  std::vector<Vec3> seen_;  // of a solid thing: its points as the camera sees them

  std::vector<Cut> cuts_;
  std::vector<SDL_Texture*> layers_;  // one for each depth of nesting
  size_t layersInUse_ = 0;
  SDL_Texture* stencil_ = nullptr;
};

}  // namespace engine
