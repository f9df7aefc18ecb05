// Makes objects from the packed form of a scene or template.
#pragma once

#include <vector>

#include "engine/scene/object.h"
#include "engine/scene/types.h"

namespace engine {

class Package;

class SceneBuilder {
 public:
  explicit SceneBuilder(Ref<Package> package) : package_(std::move(package)) {}

  // All objects and components, with their places but without their values; none is active yet.
  std::vector<Ref<Object>> Build(const Data& objects);
  // The components' values, whose references may point anywhere below these roots.
  void ReadValues(const std::vector<Ref<Object>>& roots);

 private:
  Ref<Object> BuildObject(const Data& data);
  Ref<Package> package_;
  struct Pending {
    Ref<Component> component;
    const Data* values;
  };
  std::vector<Pending> pending_;
};

}  // namespace engine
