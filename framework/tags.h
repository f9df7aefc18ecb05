// Words by which games tell their objects apart: what touched the coin, where the board is.
#pragma once

#include "engine/scene/component.h"

namespace framework {
using namespace engine;

// The tag as a component, which wins over the object's own (`tag: Ball` in a scene). The first one counts.
// "MainCamera" is handed on to the stage.
class Tag : public Component {
 public:
  std::string value;

  void OnCreate() override {
    if (value == "MainCamera") object->tag = value;
  }
};

struct TagManager {
  static std::string GetTag(const Ref<Object>& object);  // empty without one
  // Active objects only, in the order of the scene.
  static Ref<Object> FindWithTag(std::string_view tag);
  static Ref<Object> FindObjectWithTag(std::string_view tag) { return FindWithTag(tag); }
  static std::vector<Ref<Object>> FindObjectsWithTag(std::string_view tag);
};

struct TagGameobjectExt {
  static std::string GetTagExternal(const Ref<Object>& object) { return TagManager::GetTag(object); }
  static bool CompareTagExternal(const Ref<Object>& object, std::string_view tag) {
    return TagManager::GetTag(object) == tag;
  }
};

}  // namespace framework
