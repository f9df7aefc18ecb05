// Looks that no scene carries yet.
#pragma once

#include "engine/motion/animator.h"
#include "engine/ui/text.h"

namespace framework {
using namespace engine;

// Moves the pattern of a tiled image.
class MaterialScroller : public Component {
 public:
  Vec2 _speed;  // pictures per second
  void OnFrame() override;
};

// A film that takes memory only while it is seen: the clip of that path, played by the Animation beside it.
class VideoPlayerLoader : public Component {
 public:
  std::string pathRes;
  void OnEnable() override;
  void OnDisable() override;
};

// A second text that always says the same, such as a shadow.
class MeshTextShadow : public Component {
 public:
  Ref<Text> parentText;
  void OnFrame() override {
    if (parentText) Get<Text>()->text = parentText->text;
  }
};

}  // namespace framework
