// How values of each kind are read, written and copied, and the REGISTER macros. Include types.h instead.
#pragma once

#include <cstring>
#include <type_traits>

#include "engine/scene/types.h"

namespace engine {

class Object;

namespace detail {

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
  using Thing = T;
};
template <class T>
struct IsVector : std::false_type {};
template <class T, class A>
struct IsVector<std::vector<T, A>> : std::true_type {};
template <class T>
struct IsMap : std::false_type {};
template <class T, class C, class A>
struct IsMap<std::map<std::string, T, C, A>> : std::true_type {};
template <class T>
struct IsOptional : std::false_type {};
template <class T>
struct IsOptional<std::optional<T>> : std::true_type {};
template <class T>
struct IsArray : std::false_type {};
template <class T, size_t N>
struct IsArray<std::array<T, N>> : std::true_type {};
template <class T>
struct IsEvent : std::false_type {};
template <class... A>
struct IsEvent<Event<A...>> : std::true_type {
  static void Bind(Event<A...>& event, const Resolver::Call& call);
};

bool DerivesFrom(const std::type_info& type, const std::type_info& ancestor);
bool ReadBool(const Data&);
double ReadNumber(const Data&);
std::vector<std::string> ReadCalls(const Data&);  // one or a list
int64_t ReadWhole(const Data&);                   // a fraction is rounded to the nearest
std::string ReadText(const Data&);
// Data as all sources see it that don't include data.h.
std::shared_ptr<Data> NewData();
std::shared_ptr<Data> ParsedData(std::string_view text);
bool IsNull(const Data&);
size_t CountOf(const Data& list, size_t wanted = 0);  // throws if it is no list, or not as long as wanted
const Data& ItemOf(const Data& list, size_t index);
std::vector<std::pair<std::string, const Data*>> MembersOf(const Data& object);
const Data* FindMember(const Data& object, std::string_view name);  // throws if it is no object
void MakeList(Data&);
void MakeObject(Data&);
Data& Append(Data& list);
Data& Member(Data& object, const std::string& name);
void Read(Vec2&, const Data&);
void Read(Vec3&, const Data&);
void Read(Rect&, const Data&);
void Read(Color&, const Data&);
void Read(Curve&, const Data&);
void Read(Gradient&, const Data&);
void Write(Data&, std::nullptr_t);
void Write(Data&, bool);
void Write(Data&, int64_t);
void Write(Data&, uint64_t);
void Write(Data&, double);
void Write(Data&, const std::string&);
void Write(Data&, Vec2);
void Write(Data&, Vec3);
void Write(Data&, const Rect&);
void Write(Data&, const Color&);
void Write(Data&, const Curve&);
void Write(Data&, const Gradient&);
int ReadEnum(const std::type_info&, const Data&);
void ReadRecord(void* record, const std::type_info&, const Data&, Resolver*);
void WriteRecord(Data&, const void* record, const std::type_info&);
void CopyRecord(void* to, const void* from, const std::type_info&, const Mapping&);
void CallMethod(const Resolver::Call&, Shared& target, std::span<const Argument> eventArguments);
[[noreturn]] void ThrowDataError(std::string_view expected, const Data& found);

template <class T>
concept Plain = std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3> || std::is_same_v<T, Rect> ||
    std::is_same_v<T, Color> || std::is_same_v<T, Curve> || std::is_same_v<T, Gradient>;

}  // namespace detail

template <class T>
void ReadValue(T& value, const Data& data, Resolver* resolver) {
  using namespace detail;
  if constexpr (std::is_same_v<T, bool>) value = ReadBool(data);
  else if constexpr (std::is_same_v<T, Data>) value = data;
  else if constexpr (std::is_integral_v<T>) {
    value = T(ReadWhole(data));
  } else if constexpr (std::is_floating_point_v<T>) value = T(ReadNumber(data));
  else if constexpr (std::is_same_v<T, std::string>) value = ReadText(data);
  else if constexpr (std::is_enum_v<T>) value = T(ReadEnum(typeid(T), data));
  else if constexpr (Plain<T>) Read(value, data);
  else if constexpr (IsRef<T>::value) {
    using Thing = typename IsRef<T>::Thing;
    if (IsNull(data)) value = nullptr;
    else if (resolver) value = resolver->Find(ReadText(data), typeid(Thing)).template As<Thing>();
    else ThrowDataError("a value that needs no scene", data);
  } else if constexpr (IsVector<T>::value) {
    value.clear();
    for (size_t i = 0, count = CountOf(data); i < count; ++i) {
      typename T::value_type element{};
      ReadValue(element, ItemOf(data, i), resolver);
      value.push_back(std::move(element));
    }
  } else if constexpr (IsArray<T>::value) {
    CountOf(data, value.size());
    for (size_t i = 0; i < value.size(); ++i) ReadValue(value[i], ItemOf(data, i), resolver);
  } else if constexpr (IsMap<T>::value) {
    value.clear();
    for (const auto& [key, item] : MembersOf(data)) ReadValue(value[key], *item, resolver);
  } else if constexpr (IsOptional<T>::value) {
    if (IsNull(data)) value.reset();
    else ReadValue(value.emplace(), data, resolver);
  } else if constexpr (IsEvent<T>::value) {
    if (!resolver) ThrowDataError("a value that needs no scene", data);
    value = T();
    for (const std::string& call : ReadCalls(data)) IsEvent<T>::Bind(value, resolver->FindCall(call));
  } else ReadRecord(&value, typeid(T), data, resolver);
}

template <class T>
void WriteValue(Data& data, const T& value) {
  using namespace detail;
  if constexpr (std::is_same_v<T, Data>) data = value;
  else if constexpr (std::is_same_v<T, bool>) Write(data, value);
  else if constexpr (std::is_floating_point_v<T>) Write(data, double(value));
  else if constexpr (std::is_unsigned_v<T>) Write(data, uint64_t(value));
  else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) Write(data, int64_t(value));
  else if constexpr (std::is_convertible_v<T, std::string_view>)
    Write(data, std::string(std::string_view(value)));
  else if constexpr (Plain<T>) Write(data, value);
  else if constexpr (IsRef<T>::value || IsEvent<T>::value)
    Write(data, nullptr);  // things do not outlive the program
  else if constexpr (IsVector<T>::value || IsArray<T>::value) {
    MakeList(data);
    for (const auto& item : value) WriteValue<typename T::value_type>(Append(data), item);
  } else if constexpr (IsMap<T>::value) {
    MakeObject(data);
    for (const auto& [key, item] : value) WriteValue(Member(data, key), item);
  } else if constexpr (IsOptional<T>::value) {
    if (value) WriteValue(data, *value);
    else Write(data, nullptr);
  } else WriteRecord(data, &value, typeid(T));
}

template <class T>
T FromJson(std::string_view text) {
  T value{};
  ReadValue(value, *detail::ParsedData(text));
  return value;
}

template <class T>
std::string ToJson(const T& value) {
  auto data = detail::NewData();
  WriteValue(*data, value);
  return JsonText(*data);
}

template <class T>
void CopyValue(T& to, const T& from, const Mapping& mapping) {
  using namespace detail;
  if constexpr (IsRef<T>::value) {
    to = from ? mapping(Ref<Shared>(from)).template As<typename IsRef<T>::Thing>() : nullptr;
  } else if constexpr (IsEvent<T>::value) {
    to = T();
    to.CopyBound(from, mapping);
  } else if constexpr (IsVector<T>::value) {
    if constexpr (std::is_same_v<typename T::value_type, bool>) to = from;
    else {
      to.resize(from.size());
      for (size_t i = 0; i < from.size(); ++i) CopyValue(to[i], from[i], mapping);
    }
  } else if constexpr (IsMap<T>::value) {
    to.clear();
    for (const auto& [key, item] : from) CopyValue(to[key], item, mapping);
  } else if constexpr (std::is_class_v<T> && !Plain<T> && !std::is_same_v<T, std::string> &&
                       !std::is_same_v<T, Data> && !IsOptional<T>::value && !IsArray<T>::value) {
    to = from;
    CopyRecord(&to, &from, typeid(T), mapping);
  } else to = from;
}

template <class T>
Argument::Argument(const T& value) {
  if constexpr (detail::IsRef<T>::value) thing = value;
  else if constexpr (std::is_convertible_v<T, const Shared*>) thing = value;
  else {
    auto written = detail::NewData();
    WriteValue(*written, value);
    data = std::move(written);
  }
}

namespace detail {

template <class... A>
void IsEvent<Event<A...>>::Bind(Event<A...>& event, const Resolver::Call& call) {
  event.Bind(call.target, [call](Shared& target, A... args) {
    std::vector<Argument> values{Argument(std::decay_t<A>(args))...};
    CallMethod(call, target, values);
  });
}

template <class T>
const ValueKind& KindOf();

template <class T>
ValueKind MakeKind() {
  using Form = ValueKind::Form;
  ValueKind k{Form::kRecord, &typeid(T)};
  if constexpr (std::is_same_v<T, Data>) k.form = Form::kFree;
  else if constexpr (std::is_same_v<T, std::string>) k.form = Form::kText;
  else if constexpr (IsEvent<T>::value) k.form = Form::kCalls;
  else if constexpr (IsRef<T>::value) k.form = Form::kReference, k.type = &typeid(typename IsRef<T>::Thing);
  else if constexpr (IsOptional<T>::value) {
    k.form = Form::kOptional, k.element = &KindOf<typename T::value_type>();
  } else if constexpr (IsVector<T>::value || IsArray<T>::value) {
    k.form = Form::kList, k.element = &KindOf<typename T::value_type>();
    if constexpr (IsArray<T>::value) k.length = std::tuple_size_v<T>;
  } else if constexpr (IsMap<T>::value) {
    k.form = Form::kNames, k.element = &KindOf<typename T::mapped_type>();
  } else if constexpr (Plain<T> || std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    bool hasColors = std::is_same_v<T, Color> || std::is_same_v<T, Gradient>;
    k.form = hasColors ? Form::kColors : Form::kPlain;
    k.check = [](const Data& data) {
      T value{};
      ReadValue(value, data);
    };
  }
  k.read = [](void* value, const Data& data, Resolver* resolver) {
    ReadValue(*static_cast<T*>(value), data, resolver);
  };
  k.write = [](Data& data, const void* value) { WriteValue(data, *static_cast<const T*>(value)); };
  k.copy = [](void* to, const void* from, const Mapping& mapping) {
    CopyValue(*static_cast<T*>(to), *static_cast<const T*>(from), mapping);
  };
  return k;
}

template <class T>
const ValueKind& KindOf() {
  static const ValueKind kind = MakeKind<T>();
  return kind;
}
// The most frequent ones are made once, in the stage.
#define ENGINE_FREQUENT_KINDS(each)                                                                \
  each(bool) each(int) each(float) each(double) each(std::string) each(Data) each(Vec2) each(Vec3) \
      each(Color) each(Curve) each(Gradient) each(std::vector<int>) each(std::vector<float>)       \
          each(std::vector<std::string>) each(std::vector<bool>) each(Ref<Object>)                 \
              each(std::vector<Ref<Object>>) each(Event<>)
#define ENGINE_DECLARE_KIND(...) \
  template <>                    \
  const ValueKind& KindOf<__VA_ARGS__>();
ENGINE_FREQUENT_KINDS(ENGINE_DECLARE_KIND)

template <class T>
std::decay_t<T> Take(std::span<const Argument> arguments, size_t index) {
  std::decay_t<T> value{};
  if (index >= arguments.size()) return value;
  if constexpr (IsRef<std::decay_t<T>>::value) {
    value = arguments[index].thing.template As<typename IsRef<std::decay_t<T>>::Thing>();
  } else if (arguments[index].data && !IsNull(*arguments[index].data)) {
    ReadValue(value, *arguments[index].data);
  }
  return value;
}

void StartRoutine(Shared* host, Routine routine);

template <class R, class... P, class Pointer, class Invoke>
void AddMethod(Type& type, std::string name, Pointer pointer, Invoke) {
  Method method{std::move(name), {&KindOf<std::decay_t<P>>()...}};
  static_assert(sizeof pointer <= sizeof method.pointer);
  std::memcpy(method.pointer.data(), &pointer, sizeof pointer);
  method.caller = [](const Method& self, Shared* target, std::span<const Argument> arguments) {
    Pointer known;
    std::memcpy(&known, self.pointer.data(), sizeof known);
    [&]<size_t... I>(std::index_sequence<I...>) {
      if constexpr (std::is_same_v<R, Routine>)
        StartRoutine(target, Invoke()(known, target, Take<P>(arguments, I)...));
      else (void)Invoke()(known, target, Take<P>(arguments, I)...);
    }
    (std::index_sequence_for<P...>());
  };
  type.methods.push_back(std::move(method));
}

// What a member pointer says of a member: a field, a class-wide value or a method.
template <class T, class C>
void AddMember(Type& type, std::string name, T C::*field) {
  // No object is needed to learn where a field lies in one; this address is only reckoned with.
  C* somewhere = reinterpret_cast<C*>(0x100000);
  const char* start = reinterpret_cast<const char*>(somewhere);
  if constexpr (std::is_base_of_v<Shared, C>)
    start = reinterpret_cast<const char*>(static_cast<Shared*>(somewhere));
  size_t offset = size_t(reinterpret_cast<const char*>(&(somewhere->*field)) - start);
  type.fields.push_back({std::move(name), &KindOf<T>(), offset});
}
template <class C, class R, class... P>
void AddMember(Type& type, std::string name, R (C::*method)(P...)) {
  AddMethod<R, P...>(
      type, std::move(name), method, [](auto known, Shared* target, auto&&... arguments) -> decltype(auto) {
        return (static_cast<C*>(target)->*known)(std::forward<decltype(arguments)>(arguments)...);
      });
}
template <class C, class R, class... P>
void AddMember(Type& type, std::string name, R (C::*method)(P...) const) {
  AddMethod<R, P...>(
      type, std::move(name), method, [](auto known, Shared* target, auto&&... arguments) -> decltype(auto) {
        return (static_cast<C*>(target)->*known)(std::forward<decltype(arguments)>(arguments)...);
      });
}
template <class R, class... P>
void AddMember(Type& type, std::string name, R (*function)(P...)) {
  AddMethod<R, P...>(type, std::move(name), function,
                     [](auto known, Shared*, auto&&... arguments) -> decltype(auto) {
                       return known(std::forward<decltype(arguments)>(arguments)...);
                     });
}
template <class T>
void AddMember(Type& type, std::string name, PerApp<T>* value) {
  type.fields.push_back({std::move(name), &KindOf<T>(), 0, value,
                         [](const void* self) -> void* { return &**static_cast<const PerApp<T>*>(self); },
                         [](const void* self) { static_cast<const PerApp<T>*>(self)->Reset(); }});
}

template <class T>
Type& Describe();  // component.h: also says how to create a T and which callbacks it has

}  // namespace detail
}  // namespace engine

// REGISTER(Class, members...): up to 250 members.
#define ENGINE_EXPAND(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
#define ENGINE_PARENS ()
#define ENGINE_EACH(macro, type, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH_ONE(macro, type, __VA_ARGS__)))
#define ENGINE_EACH_ONE(macro, type, member, ...) \
  macro(type, member) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro, type, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_ONE
#define ENGINE_MEMBER(Class, member) engine::detail::AddMember(type, #member, &Class::member);
#define ENGINE_VALUE(Enum, value) type.values[#value] = int(Enum::value);
#define ENGINE_JOIN(a, b) ENGINE_JOIN1(a, b)
#define ENGINE_JOIN1(a, b) a##b

#define REGISTER(Class, ...)                                                      \
  [[maybe_unused]] static const bool ENGINE_JOIN(registered_, __COUNTER__) = [] { \
    [[maybe_unused]] engine::Type& type = engine::detail::Describe<Class>();      \
    ENGINE_EACH(ENGINE_MEMBER, Class, __VA_ARGS__)                                \
    return true;                                                                  \
  }()
#define REGISTER_RECORD(Struct, ...)                                              \
  [[maybe_unused]] static const bool ENGINE_JOIN(registered_, __COUNTER__) = [] { \
    [[maybe_unused]] engine::Type& type = engine::Types::Entry(typeid(Struct));   \
    ENGINE_EACH(ENGINE_MEMBER, Struct, __VA_ARGS__)                               \
    return true;                                                                  \
  }()
#define REGISTER_ENUM(Enum, ...)                                                  \
  [[maybe_unused]] static const bool ENGINE_JOIN(registered_, __COUNTER__) = [] { \
    [[maybe_unused]] engine::Type& type = engine::Types::Entry(typeid(Enum));     \
    ENGINE_EACH(ENGINE_VALUE, Enum, __VA_ARGS__)                                  \
    return true;                                                                  \
  }()
