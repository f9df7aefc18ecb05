// Everything that is seen, in the order in which it is drawn. Only the stage includes this.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"
#include "engine/ui/canvas.h"

namespace engine {

// The tree is walked only after it has changed; a frame in which things merely move finds its order as it was
// and sorts only if a sorting value or a depth has changed the order.
class DrawingOrder {
 public:
  // On a sheet: a drawable, or its end, after everything below it.
  struct Element {
    Drawable* drawable;
    int group;
    bool isEnd;
  };
  // A canvas that has a place of its own, with the elements that follow its tree.
  struct Sheet {
    Canvas* canvas;
    Canvas* root;  // knows the camera
    std::vector<Element> elements;
    std::vector<Drawable*> masks;  // above it, on the sheets that it stands on
  };
  // What takes one place: a thing of the world, or a sheet.
  struct Place {
    uint64_t key;  // sorting layer, order, depth
    uint32_t tree;
    int sheet;  // -1: a thing of the world
    int group;
    Drawable* drawable;
    const Object* object;
    SpriteView* sprite;  // the drawable, if it is one: masks may hide it
    bool operator<(const Place& o) const { return key != o.key ? key < o.key : tree < o.tree; }
  };

  void Update();                                                    // brings all below up to date
  const std::vector<Place>& World() const { return world_; }        // and canvases of cameras
  const std::vector<Place>& Overlays() const { return overlays_; }  // canvases without a camera
  const Sheet& SheetOf(const Place& place) const { return sheets_[size_t(place.sheet)]; }
  const std::vector<Camera*>& Cameras() const { return cameras_; }  // switched on, as they stand in the tree
  const std::vector<SpriteMask*>& Masks() const { return masks_; }
  float Opacity(int group) const { return group < 0 ? 1 : groups_[size_t(group)].alpha; }
  bool LetsTouchesIn(int group) const { return group < 0 || groups_[size_t(group)].takesTouches; }

 private:
  struct GroupState {
    Group* group;
    int parent;
    float alpha = 1;
    bool takesTouches = true;
  };
  struct MaskAbove {
    Drawable* mask;
    const MaskAbove* next;
  };
  struct Surroundings {
    int sheet = -1, group = -1;
    Canvas* root = nullptr;
    const MaskAbove* masks = nullptr;
  };
  // A canvas may get or lose a place of its own, or its camera, without any change of the tree.
  struct Watched {
    const Canvas* canvas;
    bool hadOwnOrder, hadCamera;
    bool IsAsItWas() const;
  };
  void Walk(const Object& object, const Surroundings& around);
  void Rebuild();
  void Sort(std::vector<Place>& places);

  uint64_t treeChanges_ = ~uint64_t(0);
  std::vector<Place> world_, overlays_;
  std::vector<Sheet> sheets_;
  std::vector<Watched> canvases_;
  std::vector<GroupState> groups_;
  std::vector<Camera*> cameras_;
  std::vector<SpriteMask*> masks_;
  uint32_t nextPlace_ = 0;
};

}  // namespace engine
