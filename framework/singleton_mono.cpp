#include "framework/singleton_mono.h"

namespace framework {

namespace {

Ref<Component> CopyOf(const Ref<Component>& loaded, const SingletonKind& kind) {
  const Ref<Object> copy = loaded->object->Copy();
  if (kind.rules.keepsCopies) copy->KeepAcrossScenes();
  for (const Ref<Component>& one : copy->Components()) {
    if (one && kind.isOfKind(*one)) return one;
  }
  return nullptr;
}

Ref<Component> FindOrMake(const SingletonKind& kind) {
  if (Ref<Component> found = Stage().FindKind(kind.isOfKind, false)) return found;
  if (kind.rules.copiesLoaded) {
    if (const auto loaded = Stage().FindAllOfKind(kind.isOfKind, true, true); !loaded.empty())
      return CopyOf(loaded.front(), kind);
  }
  const Type& type = kind.type();
  const Ref<Object> home =
      Object::Create(std::string(type.SimpleName()), kind.rules.belongsToHub ? hub->root : nullptr);
  home->KeepAcrossScenes();
  return home->Add(type);
}

}  // namespace

Ref<Component> InstanceOf(SingletonState& state, const SingletonKind& kind) {
  if (!state.instance && state.destroyedIn != Time().frame) state.instance = FindOrMake(kind);
  return state.instance;
}

}  // namespace framework
