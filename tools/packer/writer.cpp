#include "tools/packer/writer.h"

#include <algorithm>

#include "engine/audio/audio.h"
#include "engine/draw/sprite.h"
#include "engine/motion/animator.h"
#include "engine/scene/component.h"
#include "tools/packer/picture.h"

namespace packer {

using engine::Field;
using engine::Join;
using engine::Type;
using engine::Types;
using engine::Vec2;
using engine::Vec3;
using engine::detail::DerivesFrom;
using engine::detail::ReadableName;
using Form = engine::ValueKind::Form;

namespace {

// What an asset of a kind is in the program.
const std::type_info& ThingOf(Source::Kind kind) {
  switch (kind) {
    case Source::Kind::kSprite:
      return typeid(engine::Sprite);
    case Source::Kind::kClip:
      return typeid(engine::Clip);
    case Source::Kind::kAnimation:
      return typeid(engine::AnimationClip);
    case Source::Kind::kText:
      return typeid(engine::TextAsset);
    default:
      return typeid(engine::Object);
  }
}

std::string Named(const std::type_info& wanted) {
  std::string name = ReadableName(wanted);
  return Join(std::string("AEIOU").find(name[0]) == std::string::npos ? "a " : "an ", name);
}

// "duel.Bell", or "duel.Bell#2" for the second one on its object.
std::string PartReference(const Node& node, const Part& part) {
  int number = 0;
  for (const Part& one : node.parts) {
    if (one.type == part.type) ++number;
    if (&one == &part) break;
  }
  return number > 1 ? Join(part.type->name, "#", number) : part.type->name;
}

const Part* FirstPart(const Node& node, const std::type_info& wanted) {
  for (const Part& part : node.parts) {
    if (DerivesFrom(*part.type->id, wanted)) return &part;
  }
  return nullptr;
}

bool HasPart(const Node& node, std::initializer_list<std::string_view> classes) {
  return std::any_of(classes.begin(), classes.end(),
                     [&](std::string_view name) { return node.FindPart({std::string(name)}); });
}

Data Numbers(std::initializer_list<float> numbers) {
  Data list = Data::array();
  for (float number : numbers) {
    if (number == std::floor(number)) list.push_back(int(number));
    else list.push_back(number);
  }
  return list;
}

}  // namespace

// --- Objects ---

Data Writer::Scene(const std::vector<std::unique_ptr<Node>>& roots) {
  roots_ = &roots;
  Data objects = Data::array();
  for (const auto& root : roots) objects.push_back(Object(*root, false));
  roots_ = nullptr;
  return objects;
}
Data Writer::Template(Node& root) { return Object(root, false); }

Data Writer::Object(Node& node, bool isOnRect) {
  Data object = {{"name", node.name}};
  if (node.at != Vec3()) object["at"] = Numbers({node.at.x, node.at.y, node.at.z});
  if (node.angles != Vec3()) object["angles"] = Numbers({node.angles.x, node.angles.y, node.angles.z});
  if (node.scale != Vec3(1, 1, 1)) object["scale"] = Numbers({node.scale.x, node.scale.y, node.scale.z});
  if (!node.isActive) object["active"] = false;
  if (!node.tag.empty()) object["tag"] = node.tag;
  if (node.layer != 0) object["layer"] = node.layer;
  Data components = Data::array();
  for (const Part& part : node.parts) {
    Data component = {{"type", part.type->name}};
    if (part.order) component["order"] = *part.order;
    if (!part.isEnabled) component["enabled"] = false;
    for (const auto& [field, setting] : part.values) {
      component["values"][field->name] = Encode(*field->kind, *setting.value, setting.seenFrom, &node);
    }
    components.push_back(std::move(component));
  }
  const bool isRect = isOnRect || node.anchors || node.pivot || node.size[0] || node.size[1] ||
                      node.margins ||
                      HasPart(node, {"Canvas", "Image", "ScrollView", "LineLayout", "GridLayout"});
  if (isRect) {
    // What gives it its size stands behind the components, so that a picture's own size is known.
    const Vec2 natural = NaturalSize(components);
    Node sized;
    sized.at = node.at, sized.anchors = node.anchors, sized.pivot = node.pivot, sized.margins = node.margins;
    sized.place = node.place;
    auto isFixed = [&](int axis) {
      return !node.anchors || (*node.anchors)[axis] == (*node.anchors)[axis + 2];
    };
    sized.size = {node.size[0].value_or(isFixed(0) ? natural.x : 0),
                  node.size[1].value_or(isFixed(1) ? natural.y : 0)};
    AddRect(object, sized);
  }
  if (!components.empty()) object["components"] = std::move(components);
  for (const auto& child : node.children) object["children"].push_back(Object(*child, isRect));
  return object;
}

void Writer::AddRect(Data& object, const Node& node) {
  const auto a = node.anchors.value_or(std::array<float, 4>{0.5f, 0.5f, 0.5f, 0.5f});
  float pivot[2], size[2] = {*node.size[0], *node.size[1]}, at[2] = {node.at.x, node.at.y};
  for (int axis : {0, 1}) {
    bool isStretched = a[axis] != a[axis + 2];
    pivot[axis] = isStretched ? 0.5f : a[axis];
    if (node.pivot) pivot[axis] = axis == 0 ? node.pivot->x : node.pivot->y;
    if (!node.margins) continue;
    const auto& m = *node.margins;
    float before = axis == 0 ? m[0] : m[3], after = axis == 0 ? m[2] : m[1];
    if (isStretched) {
      size[axis] = -(before + after);
      at[axis] = before * (1 - pivot[axis]) - after * pivot[axis];
    } else if (before != 0 || after != 0) {
      mistakes_.Add(node.place, Join("margins: expected 0 at the sides where it is not stretched, found ",
                                     before != 0 ? before : after));
    }
  }
  if (at[0] != 0 || at[1] != 0 || object.contains("at")) object["at"] = Numbers({at[0], at[1], node.at.z});
  object["rect"] = Numbers({a[0], a[1], a[2], a[3], pivot[0], pivot[1], size[0], size[1]});
}

// An image is as large as its picture unless told otherwise.
Vec2 Writer::NaturalSize(const Data& components) const {
  for (const Data& component : components) {
    if (component["type"] != "Image" || !component.contains("values")) continue;
    const Data sprite = component["values"].value("sprite", Data());
    if (!sprite.is_string()) continue;
    auto found = library_.Find(sprite.get_ref<const std::string&>().substr(1), nullptr);
    if (found && found->source->kind == Source::Kind::kSprite)
      return ReadPictureFrame(found->source->file).size;
  }
  return {};
}

// --- Values ---

bool Writer::Check(const Kind& kind, const Data& data, const Value& value) {
  try {
    kind.check(data);
    return true;
  } catch (const std::exception& error) {
    mistakes_.Add(value.place, error.what());
    return false;
  }
}

Data Writer::Encode(const Kind& kind, const Value& value, Node* from, Node* owner) {
  switch (kind.form) {
    case Form::kFree:
      return value.ToData();
    case Form::kText:
      return EncodeText(value);
    case Form::kColors: {
      Data colors = EncodeColors(value);
      if (value.IsNone())
        mistakes_.Add(value.place, "expected a colour, found nothing: \"#...\" needs its quotes");
      else if (!colors.is_null()) Check(kind, colors, value);
      return colors;
    }
    case Form::kPlain: {
      Data data = value.ToData();
      Check(kind, data, value);
      return data;
    }
    case Form::kReference:
      if (value.IsNone()) return nullptr;
      if (value.kind == Value::Kind::kScalar)
        return EncodeReference(*kind.type, value, value.text, from, owner);
      mistakes_.Add(value.place, Join("expected ", Named(*kind.type), ", found ", value.Shown()));
      return nullptr;
    case Form::kCalls: {
      Data calls = Data::array();
      if (value.kind == Value::Kind::kScalar) calls.push_back(EncodeCall(value, from, owner));
      for (const Value& item : value.items) calls.push_back(EncodeCall(item, from, owner));
      if (value.kind == Value::Kind::kMap) {
        mistakes_.Add(value.place, Join("expected calls, found ", value.Shown()));
      }
      return calls;
    }
    case Form::kOptional:
      return value.IsNone() ? Data() : Encode(*kind.element, value, from, owner);
    case Form::kList: {
      Data list = Data::array();
      // Records by name: each takes its key as its name.
      const Type* record = kind.element->form == Form::kRecord ? Types::Find(*kind.element->type) : nullptr;
      if (value.kind == Value::Kind::kMap && record && record->FindField("name")) {
        for (const Value::Member& member : value.members) {
          Data item = {{"name", member.key}};
          if (!member.value.IsNone()) item.update(EncodeRecord(*kind.element, member.value, from, owner));
          list.push_back(std::move(item));
        }
      } else if (value.kind == Value::Kind::kList) {
        for (const Value& item : value.items) list.push_back(Encode(*kind.element, item, from, owner));
      } else if (!value.IsNone()) {
        mistakes_.Add(value.place, Join("expected a list, found ", value.Shown()));
        return list;
      }
      if (kind.length > 0 && kind.length != list.size()) {
        mistakes_.Add(value.place, Join("expected a list of ", kind.length, ", found ", list.size()));
      }
      return list;
    }
    case Form::kNames: {
      Data map = Data::object();
      if (value.kind != Value::Kind::kMap && !value.IsNone()) {
        mistakes_.Add(value.place, Join("expected names with values, found ", value.Shown()));
      }
      for (const Value::Member& member : value.members) {
        map[member.key] = Encode(*kind.element, member.value, from, owner);
      }
      return map;
    }
    case Form::kRecord:
      return EncodeRecord(kind, value, from, owner);
  }
  return nullptr;
}

Data Writer::EncodeRecord(const Kind& kind, const Value& value, Node* from, Node* owner) {
  Data record = Data::object();
  const Type* type = Types::Find(*kind.type);
  if (!type || type->fields.empty()) {
    mistakes_.Add(value.place, Join(ReadableName(*kind.type), " is not registered with its fields"));
    return record;
  }
  // In the order of its fields, or by their names.
  if (value.kind == Value::Kind::kList && value.items.size() <= type->fields.size()) {
    for (size_t i = 0; i < value.items.size(); ++i) {
      record[type->fields[i].name] = Encode(*type->fields[i].kind, value.items[i], from, owner);
    }
    return record;
  }
  if (value.kind != Value::Kind::kMap && !value.IsNone()) {
    mistakes_.Add(value.place, Join("expected the members of ", type->name, ", found ", value.Shown()));
  }
  for (const Value::Member& member : value.members) {
    if (const Field* field = type->FindField(member.key)) {
      record[member.key] = Encode(*field->kind, member.value, from, owner);
      continue;
    }
    std::vector<std::string> names;
    for (const Field& one : type->fields) names.push_back(one.name);
    mistakes_.Add(member.place, Join("expected a member of ", type->name, ", found \"", member.key, "\"",
                                     Hint(member.key, names)));
  }
  return record;
}

// A text is a colour; in lists and gradients each text in it.
Data Writer::EncodeColors(const Value& value) {
  if (value.kind == Value::Kind::kList) {
    Data list = Data::array();
    for (const Value& item : value.items) list.push_back(EncodeColors(item));
    return list;
  }
  if (value.kind != Value::Kind::kScalar || value.ToData().is_number()) return value.ToData();
  if (std::optional<std::string> color = colors_.Find(value.text)) return *color;
  std::vector<std::string> names;
  for (const auto& [name, color] : colors_.AllAsData().items()) names.push_back(name);
  mistakes_.Add(value.place, Join("expected a colour, found ", value.Shown(), Hint(value.text, names)));
  return nullptr;
}

std::string Writer::EncodeText(const Value& value) {
  if (value.kind != Value::Kind::kScalar) {
    if (!value.IsNone()) mistakes_.Add(value.place, Join("expected a text, found ", value.Shown()));
    return {};
  }
  // Colours in marked text may be named too.
  std::string text = value.text;
  constexpr std::string_view kMark = "<color=";
  for (size_t at = text.find(kMark); at != text.npos; at = text.find(kMark, at + 1)) {
    size_t begin = at + kMark.size(), end = text.find('>', begin);
    if (end == text.npos) break;
    std::string name = text.substr(begin, end - begin);
    if (std::optional<std::string> color = colors_.Find(name)) text.replace(begin, end - begin, *color);
    else mistakes_.Add(value.place, Join("expected a colour in <color=...>, found \"", name, "\""));
  }
  return text;
}

// --- References ---

Node* Writer::FindNode(std::string_view path, Node* from, std::string* missing) const {
  if (!path.starts_with('/')) return from ? from->Walk(path, missing) : nullptr;
  if (!roots_) {
    if (missing) *missing = "a template sees only what stands in it";
    return nullptr;
  }
  path.remove_prefix(1);
  size_t slash = std::min(path.find('/'), path.size());
  std::vector<std::string> names;
  for (const auto& root : *roots_) {
    if (root->name == path.substr(0, slash)) {
      return root->Walk(path.substr(std::min(slash + 1, path.size())), missing);
    }
    names.push_back(root->name);
  }
  if (missing)
    *missing = Join("the scene has no \"", path.substr(0, slash), "\"", Hint(path.substr(0, slash), names));
  return nullptr;
}

std::string Writer::PathTo(const Node* target, const Node* owner) const {
  std::string up, down;
  for (const Node* common = owner; common; common = common->parent) {
    down.clear();
    for (const Node* node = target; node; node = node->parent) {
      if (node == common) {
        std::string path = up + down;
        if (path.empty()) return ".";
        path.pop_back();
        return path;
      }
      down = Join(node->name, "/", down);
    }
    up += "../";
  }
  down.pop_back();
  return "/" + down;
}

Data Writer::EncodeReference(const std::type_info& wanted, const Value& value, const std::string& text,
                             Node* from, Node* owner) {
  if (text.empty()) return nullptr;
  std::string problem;
  if (!DerivesFrom(wanted, typeid(engine::Asset))) {
    const bool wantsObject = DerivesFrom(typeid(engine::Object), wanted);
    if (Node* node = FindNode(text, from, &problem)) {
      if (wantsObject || FirstPart(*node, wanted)) return PathTo(node, owner);
      mistakes_.Add(value.place,
                    Join("expected ", Named(wanted), ", found \"", text, "\" with ", node->PartNames()));
      return nullptr;
    }
    // "/Tower Bell", "/Tower Image 2"
    for (size_t blank = text.find(' '); blank != text.npos; blank = text.find(' ', blank + 1)) {
      std::string missing, rest = text.substr(blank + 1);
      const std::optional<PartName> name = ReadPartName(rest);
      if (!name) continue;
      Node* node = FindNode(std::string_view(text).substr(0, blank), from, &missing);
      if (!node) {
        problem = missing;
        continue;
      }
      std::string path = PathTo(node, owner);
      if (rest == "Object" && wantsObject) return path;
      const Part* part = node->FindPart(*name);
      if (part && DerivesFrom(*part->type->id, wanted)) return Join(path, " ", PartReference(*node, *part));
      mistakes_.Add(value.place, Join("expected ", Named(wanted), ", found \"", text, "\"; \"", node->name,
                                      "\" has ", node->PartNames()));
      return nullptr;
    }
  }
  if (auto asset = library_.Find(text, value.content)) {
    const Source& source = *asset->source;
    bool fits = DerivesFrom(ThingOf(source.kind), wanted);
    if (source.kind == Source::Kind::kObject) {
      fits = fits || FirstPart(library_.TemplateTree(source), wanted);
      if (library_.IsShared(source)) library_.Borrow(source);
    }
    if (fits) return asset->reference;
    mistakes_.Add(value.place, Join("expected ", Named(wanted), ", found \"", text, "\", ",
                                    source.kind == Source::Kind::kObject
                                        ? Join("a template with ", library_.TemplateTree(source).PartNames())
                                        : Named(ThingOf(source.kind))));
    return nullptr;
  }
  bool looksLikePath = text[0] == '/' || text[0] == '.';
  mistakes_.Add(value.place,
                Join("expected ", Named(wanted), ", found \"", text, "\"",
                     looksLikePath && !problem.empty() ? Join(": ", problem)
                                                       : Hint(text, library_.NamesSeenFrom(value.content))));
  return nullptr;
}

Data Writer::EncodeCall(const Value& value, Node* from, Node* owner) {
  const std::string& text = value.text;
  std::string problem;
  for (size_t blank = text.find(' '); blank != text.npos; blank = text.find(' ', blank + 1)) {
    const std::optional<MemberName> call = ReadMemberName(std::string_view(text).substr(blank + 1));
    if (!call) continue;
    std::string missing;
    Node* node = FindNode(std::string_view(text).substr(0, blank), from, &missing);
    if (!node) {
      if (problem.empty()) problem = missing;
      continue;
    }
    const Part* part = node->FindPart(call->part);
    const bool isObject = call->part.className == "Object";
    const Type* type = part ? part->type : isObject ? Types::Find(typeid(engine::Object)) : nullptr;
    if (!type) {
      mistakes_.Add(value.place, Join("expected a ", call->part.className, " on \"", node->name, "\", found ",
                                      node->PartNames()));
      return nullptr;
    }
    const engine::Method* method = type->FindMethod(call->member);
    if (!method) {
      std::vector<std::string> names;
      for (const Type* t = type; t; t = t->Base()) {
        for (const engine::Method& one : t->methods) names.push_back(one.name);
      }
      mistakes_.Add(value.place, Join("expected a method of ", type->name, ", found \"", call->member, "\"",
                                      Hint(call->member, names)));
      return nullptr;
    }
    std::string packed =
        Join(PathTo(node, owner), " ", part ? PartReference(*node, *part) : "Object", ".", method->name);
    if (!call->rest) return packed;
    if (method->parameters.empty()) {
      mistakes_.Add(value.place, Join("expected nothing behind ", type->name, ".", method->name, ", found \"",
                                      *call->rest, "\""));
      return packed;
    }
    auto constant = EncodeConstant(*method->parameters[0], value, *call->rest, from, owner);
    return constant ? Join(packed, " ", *constant) : packed;
  }
  mistakes_.Add(value.place, Join("expected a call such as \"/Tower Bell.Pull\", found ", value.Shown(),
                                  problem.empty() ? "" : ": " + problem));
  return nullptr;
}

// The value behind a call: JSON, or a thing that begins with "./", "/" or "@".
std::optional<std::string> Writer::EncodeConstant(const Kind& kind, const Value& call,
                                                  const std::string& text, Node* from, Node* owner) {
  if (kind.form == Form::kReference) {
    Data reference = EncodeReference(*kind.type, call, text, from, owner);
    if (!reference.is_string()) return std::nullopt;
    std::string path = reference.get<std::string>();
    if (path[0] == '@' || path[0] == '/') return path;
    // A component is named, since the call does not know what the method wants.
    Node* node = FindNode(path, owner);
    const Part* part = node ? FirstPart(*node, *kind.type) : nullptr;
    return Join("./", path, part ? " " + PartReference(*node, *part) : "");
  }
  Value value = call;
  value.text = text;
  value.isQuoted = text.size() > 1 && text[0] == '"' && text.back() == '"';
  if (value.isQuoted) value.text = text.substr(1, text.size() - 2);
  return Encode(kind, value, from, owner).dump();
}

// --- Animation clips ---

namespace {

// How an animation clip is written.
struct WrittenTrack {
  std::string path, what;
  Data keys;
  std::vector<engine::Ref<engine::Sprite>> frames;
  float rate = 12;
};
struct WrittenMoment {
  float at = 0;
  std::string call;
};
struct WrittenClip {
  float seconds = 0;
  bool loop = false;
  std::vector<WrittenTrack> tracks;
  std::vector<WrittenMoment> events;
};
REGISTER_RECORD(WrittenTrack, path, what, keys, frames, rate);
REGISTER_RECORD(WrittenMoment, at, call);
REGISTER_RECORD(WrittenClip, seconds, loop, tracks, events);

const std::vector<std::string> kMovable = {"x",     "y",     "position", "scale", "scaleX", "scaleY",
                                           "angle", "alpha", "color",    "fill",  "active", "sprite"};

bool IsMovable(const std::string& what) {
  if (std::find(kMovable.begin(), kMovable.end(), what) != kMovable.end()) return true;
  size_t dot = what.rfind('.');
  if (dot == what.npos) return false;
  for (const Type* type : Types::All()) {
    bool isMeant = type->name == what.substr(0, dot) || type->SimpleName() == what.substr(0, dot);
    if (isMeant && type->FindField(what.substr(dot + 1))) return true;
  }
  return false;
}

}  // namespace

Data Writer::AnimationClip(const Value& source) {
  Data clip = EncodeRecord(engine::detail::KindOf<WrittenClip>(), source, nullptr, nullptr);
  const Value* tracks = source.Find("tracks");
  for (size_t i = 0; tracks && i < tracks->items.size(); ++i) {
    const Value& track = tracks->items[i];
    const Value *what = track.Find("what"), *keys = track.Find("keys");
    if (!what || !IsMovable(what->text)) {
      mistakes_.Add(what ? what->place : track.place,
                    Join("expected what the track moves, found ", what ? what->Shown() : "nothing",
                         what ? Hint(what->text, kMovable) : ""));
      continue;
    }
    const bool isColor = what->text == "color", isPosition = what->text == "position";
    if (!keys) {
      if (!track.Find("frames")) mistakes_.Add(track.place, "expected keys or frames, found neither");
    } else if (!isColor && !isPosition) {
      Check(engine::detail::KindOf<engine::Curve>(), keys->ToData(), *keys);
    } else {
      for (size_t k = 0; k < keys->items.size(); ++k) {
        const Value& key = keys->items[k];
        if (key.items.size() != 2 || !key.items[0].ToData().is_number()) {
          mistakes_.Add(key.place,
                        Join("expected [time, ", isColor ? "colour" : "[x, y]", "], found ", key.Shown()));
        } else if (isColor) {
          clip["tracks"][i]["keys"][k][1] = EncodeColors(key.items[1]);
        } else {
          Check(engine::detail::KindOf<Vec2>(), key.items[1].ToData(), key.items[1]);
        }
      }
    }
  }
  return clip;
}

}  // namespace packer
