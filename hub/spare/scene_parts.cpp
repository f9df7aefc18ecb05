#include "hub/spare/scene_parts.h"

#include <map>

#include "engine/app.h"
#include "engine/scene/data.h"

namespace kivora {

void GravitySet::OnCreate() {
  if (*instance) return object->Destroy();
  instance = this;
  object->KeepAcrossScenes();
  _gravityDefault = std::exchange(Space().settings.gravity, gravity);
}

void GravitySet::OnDestroy() {
  if (instance->Memory() != this) return;
  Space().settings.gravity = _gravityDefault;
  instance = nullptr;
}

void LineResetter::Reset() {
  static const PerApp<std::map<const Field*, Data>> originals;
  bool isFirst = originals->empty();
  for (const Type* type : Types::All()) {
    if (!type->name.starts_with("line.")) continue;
    for (const Field& field : type->fields) {
      if (!field.IsClassWide()) continue;
      Guarded(Join("the original value of ", type->name, ".", field.name), [&] {
        if (isFirst) (*originals)[&field] = field.Write(nullptr);
        else if (originals->contains(&field)) field.Read(nullptr, originals->at(&field), nullptr);
      });
    }
  }
}

REGISTER(CameraAdaptiveScaler);
REGISTER(CanvasAdaptiveScaler);
REGISTER(GravitySet, gravity);
REGISTER(LineResetter, Reset);

}  // namespace kivora
