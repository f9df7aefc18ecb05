// Classes, fields and methods by name, for code that must not know them: whatever is REGISTERed can be found.
#pragma once

#include "engine/app.h"
#include "engine/scene/data.h"

namespace framework {
using namespace engine;

struct ReflectionHelper {
  // By its name without the namespace; nullptr when there is none.
  static const Type* FindClass(std::string_view classname);
  static Ref<Component> FindClassObject(std::string_view classname);  // the first active one
  static std::vector<Ref<Component>> FindClassObjects(std::string_view classname);
  // What the class has once. An unknown name gives the empty value.
  template <class T>
  static T GetStaticFieldValue(const Type& type, std::string_view name) {
    const Field* field = type.FindField(name);
    T value{};
    if (field && field->IsClassWide()) ReadValue(value, field->Write(nullptr));
    return value;
  }
};

struct ReflectionHelperExtension {
  // Throws a DataError when the object has no such field.
  template <class T>
  static T GetFieldValue(const Ref<Component>& o, std::string_view name) {
    T value{};
    ReadValue(value, FieldOf(*o, name).Write(Address(o)));
    return value;
  }
  template <class T>
  static void SetFieldValue(const Ref<Component>& o, std::string_view name, const T& value) {
    FieldOf(*o, name).Read(Address(o), ToData(value), nullptr);
  }
  template <class T>
  static T GetStaticFieldValue(const Ref<Component>& o, std::string_view name) {
    return ReflectionHelper::GetStaticFieldValue<T>(o->GetType(), name);
  }
  template <class T>
  static void SetStaticFieldValue(const Ref<Component>& o, std::string_view name, const T& value) {
    const Field* field = o->GetType().FindField(name);
    if (field && field->IsClassWide()) field->Read(nullptr, ToData(value), nullptr);
  }
  // Also of an ancestor; nullptr when there is none. Called with `method->Call(nullptr, {})`.
  static const Method* GetStaticMethod(const Type& type, std::string_view methodName) {
    return type.FindMethod(methodName);
  }

 private:
  static const Field& FieldOf(const Component& o, std::string_view name);
  static void* Address(const Ref<Component>& o) { return static_cast<Shared*>(o.Get()); }
};

}  // namespace framework
