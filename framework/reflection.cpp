#include "framework/reflection.h"

namespace framework {

const Type* ReflectionHelper::FindClass(std::string_view classname) {
  for (const Type* type : Types::All()) {
    if (type->SimpleName() == classname) return type;
  }
  return nullptr;
}

std::vector<Ref<Component>> ReflectionHelper::FindClassObjects(std::string_view classname) {
  std::vector<Ref<Component>> found;
  const Type* type = FindClass(classname);
  if (!type) return found;
  for (const Ref<Component>& component : Stage().FindAll<Component>()) {
    if (component->GetType().Is(*type)) found.push_back(component);
  }
  return found;
}

Ref<Component> ReflectionHelper::FindClassObject(std::string_view classname) {
  std::vector<Ref<Component>> found = FindClassObjects(classname);
  return found.empty() ? nullptr : found.front();
}

const Field& ReflectionHelperExtension::FieldOf(const Component& o, std::string_view name) {
  if (const Field* field = o.GetType().FindField(name)) return *field;
  throw DataError(Join(o.GetType().name, " has no field ", name));
}

}  // namespace framework
