// The register of classes: what scenes may set, call and find by name, and how records become JSON.
//
//   REGISTER(Bell, restSeconds, sound, Pull);        // a component: fields and methods, in any order
//   REGISTER_RECORD(Score, points, level);           // a plain struct: usable in fields, lists and saves
//   REGISTER_ENUM(Suit, kHearts, kSpades);           // by name ("kHearts", "Hearts" or "hearts") or number
//
// They stand in the .cpp, in the class's namespace. A class is known as "duel.Bell"; the stage's own without
// "engine.".
#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <span>
#include <string>
#include <typeindex>
#include <typeinfo>
#include <vector>

#include "engine/core/curve.h"
#include "engine/core/event.h"
#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/scene/per_app.h"

namespace engine {

class Component;
class Routine;
struct Type;

// JSON whose members keep their order. Scenes, saves and records are all made of it. Only who looks inside
// includes engine/scene/data.h: it takes the compiler seconds.
using Data = nlohmann::ordered_json;
std::string JsonText(const Data& data);  // on one line

// A value on its way to a method or field: plain data, or a thing.
struct Argument {
  std::shared_ptr<const Data> data;
  Ref<Shared> thing;

  Argument() = default;
  template <class T>
  Argument(const T& value);
  bool IsNothing() const;
};

// Turns the texts of a scene into things: "/Tower/Rope", "../Label", "pictures/star".
class Resolver {
 public:
  virtual ~Resolver() = default;
  // None for an empty text; throws DataError when nothing of the wanted kind stands there.
  virtual Ref<Shared> Find(const std::string& text, const std::type_info& wanted) = 0;
  struct Call {
    Ref<Shared> target;
    std::string method;
    std::optional<Argument> constant;
  };
  // "/Tower Bell.Pull" or "/Tower Bell.PullBy 3".
  virtual Call FindCall(const std::string& text) = 0;
};

// Says what was expected, what was found and where.
struct DataError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Maps a thing to its copy while an object is being copied; things outside it map to themselves.
using Mapping = std::function<Ref<Shared>(const Ref<Shared>&)>;

// What values of a type look like: enough to check and rewrite them without an object that holds them.
struct ValueKind {
  enum class Form {
    kPlain,  // numbers, enumerations, vectors, curves: `check` knows
    kText,
    kColors,     // a colour, or a gradient with colours in it
    kReference,  // to a thing of `type`
    kCalls,      // of an event
    kOptional,   // nothing, or an `element`
    kList,       // of `element`, exactly `length` long unless that is 0
    kNames,      // an `element` under each name
    kRecord,     // the fields of `type`
    kFree,       // any data
  } form;
  const std::type_info* type;
  const ValueKind* element = nullptr;
  size_t length = 0;
  void (*check)(const Data&) = nullptr;  // throws DataError; of plain values and colours

  void (*read)(void* value, const Data&, Resolver*) = nullptr;
  void (*write)(Data& data, const void* value) = nullptr;
  void (*copy)(void* to, const void* from, const Mapping&) = nullptr;
};

// One field of a class. `owner` is the address of the Shared for components, of the struct for records.
struct Field {
  std::string name;
  const ValueKind* kind = nullptr;
  size_t offset = 0;  // from the owner
  // Of a class-wide value, which each app has once; `owner` is ignored then.
  const void* classWide = nullptr;
  void* (*find)(const void* classWide) = nullptr;
  void (*resetTo)(const void* classWide) = nullptr;

  bool IsClassWide() const { return classWide; }
  void* In(void* owner) const { return classWide ? find(classWide) : static_cast<char*>(owner) + offset; }
  void Read(void* owner, const Data& data, Resolver* resolver) const {
    kind->read(In(owner), data, resolver);
  }
  Data Write(const void* owner) const;
  void Copy(void* to, const void* from, const Mapping& mapping) const {
    if (!classWide) kind->copy(In(to), In(const_cast<void*>(from)), mapping);
  }
  void Reset() const { resetTo(classWide); }  // a class-wide value: back to what it was when the app started
};

struct Method {
  std::string name;
  std::vector<const ValueKind*> parameters;
  // The pointer to the method, and what knows its type.
  std::array<char, 2 * sizeof(void*)> pointer{};
  void (*caller)(const Method&, Shared* target, std::span<const Argument>) = nullptr;

  // Missing arguments get their type's default value. A routine is started on the target.
  void Call(Shared* target, std::span<const Argument> arguments) const { caller(*this, target, arguments); }
};

struct Type {
  std::string name;  // "duel.Bell"
  const std::type_info* id = nullptr;
  Ref<Component> (*create)() = nullptr;  // none for records and abstract classes
  std::vector<Field> fields;             // its own, in the order of REGISTER
  std::vector<Method> methods;
  std::map<std::string, int> values;  // of an enumeration
  uint32_t callbacks = 0;             // which callbacks the class has; see component.h

  const Type* Base() const;  // the nearest registered ancestor
  bool Is(const Type& other) const;
  // Through the ancestors too; nullptr when there is none.
  const Field* FindField(std::string_view name) const;
  const Method* FindMethod(std::string_view name) const;
  std::string_view SimpleName() const;  // "Bell"
};

class Types {
 public:
  static const Type* Find(std::string_view name);  // "duel.Bell", "Image"
  static const Type* Find(const std::type_info& id);
  static std::vector<const Type*> All();
  // The entry of a class, made when it is new.
  static Type& Entry(const std::type_info& id);
};

// --- Values ---

template <class T>
void ReadValue(T& value, const Data& data, Resolver* resolver = nullptr);
template <class T>
void WriteValue(Data& data, const T& value);
// Copies a value of a copied object; references inside it follow the mapping.
template <class T>
void CopyValue(T& to, const T& from, const Mapping& mapping);

// A record from and to JSON text, fields in the order of REGISTER_RECORD. Members that are missing keep their
// value. Throws nlohmann::json::exception for what is no JSON, DataError for other values than wanted.
template <class T>
T FromJson(std::string_view text);
template <class T>
std::string ToJson(const T& value);

}  // namespace engine

#include "engine/scene/types_detail.h"
