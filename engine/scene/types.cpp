#include "engine/scene/types.h"

#include <cxxabi.h>

#include <cctype>
#include <charconv>
#include <cstdlib>
#include <memory>

#include "engine/scene/component.h"
#include "engine/scene/data.h"

template class nlohmann::basic_json<nlohmann::ordered_map>;

namespace engine {

Data ParseData(std::string_view text) {
  constexpr int kMostDepth = 100;  // each level takes stack
  return Data::parse(text, [](int depth, Data::parse_event_t, const Data&) {
    if (depth > kMostDepth) throw DataError("the data is nested too deeply");
    return true;
  });
}
Data ParseObject(std::string_view text) {
  try {
    if (Data data = ParseData(text); data.is_object()) return data;
  } catch (const std::exception&) {
  }
  return nullptr;
}
std::string JsonText(const Data& data) { return data.dump(); }

// --- The register ---

namespace {

using Register = std::map<std::type_index, std::unique_ptr<Type>>;
Register& AllTypes() {
  static Register types;
  return types;
}

// What the compiler knows of a class's ancestors.
template <class Visit>
bool VisitBases(const std::type_info& type, const Visit& visit) {
  if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type)) {
    return visit(*single->__base_type) || VisitBases(*single->__base_type, visit);
  }
  if (auto* many = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
    for (unsigned i = 0; i < many->__base_count; ++i) {
      const std::type_info& base = *many->__base_info[i].__base_type;
      if (visit(base) || VisitBases(base, visit)) return true;
    }
  }
  return false;
}

bool SameWord(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](char x, char y) { return std::tolower(uint8_t(x)) == std::tolower(uint8_t(y)); });
}

}  // namespace

std::string detail::ReadableName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                              std::free);
  std::string name = text ? text.get() : type.name();
  for (size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
  constexpr std::string_view kStage = "engine.";
  return name.starts_with(kStage) ? name.substr(kStage.size()) : name;
}

bool detail::DerivesFrom(const std::type_info& type, const std::type_info& ancestor) {
  return type == ancestor || VisitBases(type, [&](const std::type_info& base) { return base == ancestor; });
}

Type& Types::Entry(const std::type_info& id) {
  std::unique_ptr<Type>& type = AllTypes()[id];
  if (!type) {
    type = std::make_unique<Type>();
    type->id = &id;
    type->name = detail::ReadableName(id);
  }
  return *type;
}

const Type* Types::Find(const std::type_info& id) {
  auto found = AllTypes().find(id);
  return found == AllTypes().end() ? nullptr : found->second.get();
}

const Type* Types::Find(std::string_view name) {
  static std::map<std::string, const Type*, std::less<>> byName;
  static size_t known = 0;
  if (known != AllTypes().size()) {
    for (const auto& [id, type] : AllTypes()) byName[type->name] = type.get();
    known = AllTypes().size();
  }
  auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

std::vector<const Type*> Types::All() {
  std::vector<const Type*> all;
  for (const auto& [id, type] : AllTypes()) all.push_back(type.get());
  return all;
}

const Type* Type::Base() const {
  const Type* base = nullptr;
  VisitBases(*id, [&](const std::type_info& ancestor) { return (base = Types::Find(ancestor)) != nullptr; });
  return base;
}
bool Type::Is(const Type& other) const { return detail::DerivesFrom(*id, *other.id); }

const Field* Type::FindField(std::string_view wanted) const {
  for (const Type* type = this; type; type = type->Base()) {
    for (const Field& field : type->fields) {
      if (field.name == wanted) return &field;
    }
  }
  return nullptr;
}
const Method* Type::FindMethod(std::string_view wanted) const {
  for (const Type* type = this; type; type = type->Base()) {
    for (const Method& method : type->methods) {
      if (method.name == wanted) return &method;
    }
  }
  return nullptr;
}
std::string_view Type::SimpleName() const { return std::string_view(name).substr(name.rfind('.') + 1); }

// --- Values ---

Data Field::Write(const void* owner) const {
  Data data;
  kind->write(data, In(const_cast<void*>(owner)));
  return data;
}

bool Argument::IsNothing() const { return !thing && (!data || data->is_null()); }

namespace detail {

void ThrowDataError(std::string_view expected, const Data& found) {
  throw DataError(Join("expected ", expected, ", found ", found.dump()));
}

bool ReadBool(const Data& data) {
  if (data.is_boolean()) return data.get<bool>();
  if (data.is_number()) return data.get<double>() != 0;
  if (data.is_string()) {
    if (SameWord(data.get_ref<const std::string&>(), "true")) return true;
    if (SameWord(data.get_ref<const std::string&>(), "false")) return false;
  }
  ThrowDataError("true or false", data);
}

double ReadNumber(const Data& data) {
  if (data.is_number()) return data.get<double>();
  if (data.is_boolean()) return data.get<bool>();
  if (data.is_string()) {
    const std::string& text = data.get_ref<const std::string&>();
    double value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error == std::errc() && end == text.data() + text.size() && !text.empty()) return value;
  }
  ThrowDataError("a number", data);
}

int64_t ReadWhole(const Data& data) {
  if (data.is_number_unsigned()) return int64_t(data.get<uint64_t>());
  return data.is_number_integer() ? data.get<int64_t>() : std::llround(ReadNumber(data));
}

std::shared_ptr<Data> NewData() { return std::make_shared<Data>(); }
std::shared_ptr<Data> ParsedData(std::string_view text) { return std::make_shared<Data>(ParseData(text)); }
bool IsNull(const Data& data) { return data.is_null(); }
size_t CountOf(const Data& list, size_t wanted) {
  if (list.is_null() && wanted == 0) return 0;
  if (!list.is_array()) ThrowDataError("a list", list);
  if (wanted > 0 && list.size() != wanted) ThrowDataError(Join("a list of ", wanted), list);
  return list.size();
}
const Data& ItemOf(const Data& list, size_t index) { return list[index]; }
std::vector<std::pair<std::string, const Data*>> MembersOf(const Data& object) {
  if (!object.is_object()) ThrowDataError("names with values", object);
  std::vector<std::pair<std::string, const Data*>> members;
  for (const auto& [name, value] : object.items()) members.push_back({name, &value});
  return members;
}
const Data* FindMember(const Data& object, std::string_view name) {
  if (!object.is_object()) ThrowDataError(Join("an object with \"", name, "\""), object);
  auto found = object.find(name);
  return found == object.end() ? nullptr : &*found;
}
void MakeList(Data& data) { data = Data::array(); }
void MakeObject(Data& data) { data = Data::object(); }
Data& Append(Data& list) { return list.emplace_back(); }
Data& Member(Data& object, const std::string& name) { return object[name]; }

std::vector<std::string> ReadCalls(const Data& data) {
  std::vector<std::string> calls;
  if (!data.is_null() && !data.is_array()) calls.push_back(ReadText(data));
  else
    for (const Data& call : data) calls.push_back(ReadText(call));
  return calls;
}

std::string ReadText(const Data& data) {
  if (data.is_string()) return data.get<std::string>();
  if (data.is_null()) return {};
  if (data.is_number() || data.is_boolean()) return data.dump();
  ThrowDataError("a text", data);
}

namespace {
std::vector<float> ReadNumbers(const Data& data, size_t least, size_t most, std::string_view expected) {
  if (!data.is_array() || data.size() < least || data.size() > most) ThrowDataError(expected, data);
  std::vector<float> numbers;
  for (const Data& number : data) numbers.push_back(float(ReadNumber(number)));
  numbers.resize(most);
  return numbers;
}
}  // namespace

void Read(Vec2& value, const Data& data) {
  if (data.is_number()) return void(value = {data.get<float>(), data.get<float>()});
  auto n = ReadNumbers(data, 2, 2, "[x, y]");
  value = {n[0], n[1]};
}
void Read(Vec3& value, const Data& data) {
  if (data.is_number()) return void(value = {data.get<float>(), data.get<float>(), data.get<float>()});
  auto n = ReadNumbers(data, 2, 3, "[x, y] or [x, y, z]");
  value = {n[0], n[1], n[2]};
}
void Read(Rect& value, const Data& data) {
  auto n = ReadNumbers(data, 4, 4, "[x, y, width, height]");
  value = {n[0], n[1], n[2], n[3]};
}
void Read(Color& value, const Data& data) {
  if (data.is_array()) {
    auto n = ReadNumbers(data, 3, 4, "a colour");
    value = {n[0], n[1], n[2], data.size() == 4 ? n[3] : 1};
  } else {
    value = Color::Parse(ReadText(data));
  }
}
void Read(Curve& value, const Data& data) {
  if (data.is_number()) return void(value = Curve::Constant(data.get<float>()));
  if (data.is_string()) return void(value = Curve::FromEase(Ease(ReadEnum(typeid(Ease), data))));
  if (!data.is_array()) ThrowDataError("a curve: [[time, value], ...] or an easing's name", data);
  std::vector<Curve::Key> keys;
  for (const Data& key : data) {
    auto n = ReadNumbers(key, 2, 4, "[time, value] or [time, value, slope before, slope after]");
    keys.push_back({n[0], n[1], key.size() > 2 ? n[2] : Curve::kAuto,
                    key.size() > 3   ? n[3]
                    : key.size() > 2 ? n[2]
                                     : Curve::kAuto});
  }
  value = Curve(std::move(keys));
}
void Read(Gradient& value, const Data& data) {
  if (!data.is_array()) ThrowDataError("a list of colours", data);
  std::vector<Gradient::Stop> stops;
  for (size_t i = 0; i < data.size(); ++i) {
    Gradient::Stop stop{data.size() > 1 ? float(i) / float(data.size() - 1) : 0, {}};
    bool isPlaced = data[i].is_array() && data[i].size() == 2;
    if (isPlaced) stop.at = float(ReadNumber(data[i][0]));
    Read(stop.color, isPlaced ? data[i][1] : data[i]);
    stops.push_back(stop);
  }
  value = Gradient(std::move(stops));
}

void Write(Data& data, std::nullptr_t) { data = nullptr; }
void Write(Data& data, bool value) { data = value; }
void Write(Data& data, int64_t value) { data = value; }
void Write(Data& data, uint64_t value) { data = value; }
void Write(Data& data, double value) { data = value; }
void Write(Data& data, const std::string& value) { data = value; }
void Write(Data& data, Vec2 v) { data = {v.x, v.y}; }
void Write(Data& data, Vec3 v) { data = {v.x, v.y, v.z}; }
void Write(Data& data, const Rect& r) { data = {r.x, r.y, r.width, r.height}; }
void Write(Data& data, const Color& c) { data = {c.r, c.g, c.b, c.a}; }
void Write(Data& data, const Curve& curve) {
  data = Data::array();
  for (const Curve::Key& key : curve.Keys()) data.push_back({key.time, key.value, key.in, key.out});
}
void Write(Data& data, const Gradient& gradient) {
  data = Data::array();
  for (const Gradient::Stop& stop : gradient.Stops()) data.push_back({stop.at, ToData(stop.color)});
}

int ReadEnum(const std::type_info& id, const Data& data) {
  if (data.is_number()) return int(std::llround(data.get<double>()));
  const Type* type = Types::Find(id);
  std::string text = ReadText(data), known;
  if (type) {
    for (const auto& [name, value] : type->values) {
      std::string_view plain = name;
      if (plain.size() > 1 && plain[0] == 'k' && std::isupper(uint8_t(plain[1]))) plain.remove_prefix(1);
      if (SameWord(text, name) || SameWord(text, plain)) return value;
      known += (known.empty() ? "" : ", ") + std::string(plain);
    }
  }
  ThrowDataError(Join("one of ", known), data);
}

namespace {
const Type& KnownRecord(const std::type_info& id) {
  if (const Type* type = Types::Find(id)) return *type;
  throw DataError(ReadableName(id) + " is not registered with REGISTER_RECORD");
}
}  // namespace

void ReadRecord(void* record, const std::type_info& id, const Data& data, Resolver* resolver) {
  const Type& type = KnownRecord(id);
  if (!data.is_object()) ThrowDataError(Join("the members of ", type.name), data);
  for (const auto& [name, value] : data.items()) {
    if (const Field* field = type.FindField(name)) field->Read(record, value, resolver);
  }
}
void WriteRecord(Data& data, const void* record, const std::type_info& id) {
  data = Data::object();
  for (const Field& field : KnownRecord(id).fields) data[field.name] = field.Write(record);
}
void CopyRecord(void* to, const void* from, const std::type_info& id, const Mapping& mapping) {
  const Type* type = Types::Find(id);
  for (; type; type = type->Base()) {
    for (const Field& field : type->fields) field.Copy(to, from, mapping);
  }
}

void CallMethod(const Resolver::Call& call, Shared& target, std::span<const Argument> eventArguments) {
  auto* component = dynamic_cast<Component*>(&target);
  const Type* type = component ? &component->GetType() : Types::Find(typeid(Object));
  const Method* method = type ? type->FindMethod(call.method) : nullptr;
  if (!method) throw DataError(Join(ReadableName(typeid(target)), " has no method ", call.method));
  if (call.constant) method->Call(&target, std::span(&*call.constant, 1));
  else method->Call(&target, eventArguments);
}

void StartRoutine(Shared* host, Routine routine) {
  if (auto* component = dynamic_cast<Component*>(host)) component->Run(std::move(routine));
}

#define ENGINE_DEFINE_KIND(...)                            \
  template <>                                              \
  const ValueKind& KindOf<__VA_ARGS__>() {                 \
    static const ValueKind kind = MakeKind<__VA_ARGS__>(); \
    return kind;                                           \
  }
ENGINE_FREQUENT_KINDS(ENGINE_DEFINE_KIND)

}  // namespace detail

REGISTER_ENUM(Ease, kLinear, kInSine, kOutSine, kInOutSine, kInQuad, kOutQuad, kInOutQuad, kInCubic,
              kOutCubic, kInOutCubic, kInQuart, kOutQuart, kInOutQuart, kInQuint, kOutQuint, kInOutQuint,
              kInExpo, kOutExpo, kInOutExpo, kInCirc, kOutCirc, kInOutCirc, kInBack, kOutBack, kInOutBack,
              kInElastic, kOutElastic, kInOutElastic, kInBounce, kOutBounce, kInOutBounce, kSmooth);

}  // namespace engine
