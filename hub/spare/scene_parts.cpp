#include "hub/spare/scene_parts.h"

#include <map>
#include <optional>

#include "engine/app.h"
#include "engine/motion/tween.h"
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
  static const PerApp<std::optional<std::map<const Field*, Data>>> originals;
  const bool isFirst = !*originals;
  if (isFirst) originals->emplace();
  for (const Type* type : Types::All()) {
    if (!type->name.starts_with("line.")) continue;
    for (const Field& field : type->fields) {
      if (!field.IsClassWide()) continue;
      Guarded(Join("the original value of ", type->name, ".", field.name), [&] {
        if (isFirst) (**originals)[&field] = field.Write(nullptr);
        else if ((*originals)->contains(&field)) field.Read(nullptr, (*originals)->at(&field), nullptr);
      });
    }
  }
  if (!isFirst) App::Current().tweens->Clear();
}

REGISTER(CameraAdaptiveScaler);
REGISTER(CanvasAdaptiveScaler);
REGISTER(GravitySet, gravity);
REGISTER(LineResetter, Reset);

}  // namespace kivora
