#include "tools/packer/tree.h"

#include <algorithm>
#include <charconv>

#include "engine/scene/component.h"

namespace packer {

using engine::Field;
using engine::Join;
using engine::Type;
using engine::Types;
using engine::Vec2;

// --- Nodes ---

Node* Node::Child(std::string_view childName) const {
  for (const auto& child : children) {
    if (child->name == childName) return child.get();
  }
  return nullptr;
}

Node* Node::Walk(std::string_view path, std::string* missing) {
  Node* node = this;
  while (!path.empty()) {
    size_t slash = std::min(path.find('/'), path.size());
    std::string_view step = path.substr(0, slash);
    path.remove_prefix(std::min(slash + 1, path.size()));
    if (step == "." || step.empty()) continue;
    Node* next = step == ".." ? node->parent : node->Child(step);
    if (!next) {
      std::vector<std::string> names;
      for (const auto& child : node->children) names.push_back(child->name);
      if (missing) *missing = Join("\"", node->name, "\" has no \"", step, "\"", Hint(step, names));
      return nullptr;
    }
    node = next;
  }
  return node;
}

const Part* Node::FindPart(const PartName& name) const {
  int number = name.number;
  for (const Part& part : parts) {
    for (const Type* type = part.type; type; type = type->Base()) {
      if (type->name != name.className && type->SimpleName() != name.className) continue;
      if (--number == 0) return &part;
      break;
    }
  }
  return nullptr;
}

std::string Node::PartNames() const {
  std::string names;
  for (const Part& part : parts) names += (names.empty() ? "" : ", ") + part.type->name;
  return names.empty() ? "no components" : names;
}

// --- Names ---

namespace {

// Takes the letters, digits and dots off the beginning.
std::string_view TakeWord(std::string_view& text) {
  auto isPart = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '.'; };
  std::string_view word =
      text.substr(0, size_t(std::find_if_not(text.begin(), text.end(), isPart) - text.begin()));
  text.remove_prefix(word.size());
  return word;
}
// Takes " 2" off the beginning; 1 when there is no number.
int TakeNumber(std::string_view& text) {
  int number = 1;
  if (!text.starts_with(' ')) return number;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), number);
  if (error == std::errc()) text.remove_prefix(size_t(end - text.data()));
  return number;
}

}  // namespace

std::optional<PartName> ReadPartName(std::string_view text) {
  PartName name{std::string(TakeWord(text)), TakeNumber(text)};
  if (name.className.empty() || !text.empty()) return std::nullopt;
  return name;
}

std::optional<MemberName> ReadMemberName(std::string_view text) {
  MemberName name;
  std::string_view word = TakeWord(text), behind = text;
  const int number = TakeNumber(behind);
  if (behind.size() > 1 && behind[0] == '.' && std::isalpha(uint8_t(behind[1]))) {
    name.part = {std::string(word), number};
    text = behind.substr(1);
    name.member = TakeWord(text);
  } else {
    const size_t dot = word.rfind('.');
    if (dot == word.npos) return std::nullopt;
    name.part.className = word.substr(0, dot);
    name.member = word.substr(dot + 1);
  }
  if (name.part.className.empty() || name.member.empty()) return std::nullopt;
  if (text.starts_with(' ')) name.rest = text.substr(1);
  else if (!text.empty()) return std::nullopt;
  return name;
}

// --- Building ---

namespace {

const char* const kOwnKeys[] = {"at",      "angle",  "angles", "scale", "size",     "anchor", "pivot",
                                "margins", "active", "tag",    "layer", "children", "use"};

bool IsStretched(const std::array<float, 4>& anchors, int axis) { return anchors[axis] != anchors[axis + 2]; }

// "top-left", "stretch", "stretch-x-top": where a rectangle holds on.
std::optional<std::array<float, 4>> AnchorsByName(const std::string& name) {
  std::array<float, 4> anchors{0.5f, 0.5f, 0.5f, 0.5f};
  bool isSideGiven[2] = {false, false};
  auto hold = [&](int axis, float at) {
    if (isSideGiven[axis]) return false;
    isSideGiven[axis] = true;
    anchors[axis] = anchors[axis + 2] = at;
    return true;
  };
  std::string_view rest = name;
  if (rest.starts_with("stretch")) {
    rest.remove_prefix(7);
    bool x = !rest.starts_with("-y"), y = !rest.starts_with("-x");
    if (x != y) rest.remove_prefix(2);
    if (x) isSideGiven[0] = true, anchors[0] = 0, anchors[2] = 1;
    if (y) isSideGiven[1] = true, anchors[1] = 0, anchors[3] = 1;
    if (rest.empty()) return anchors;
    if (rest[0] != '-') return std::nullopt;
    rest.remove_prefix(1);
  }
  while (!rest.empty()) {
    size_t dash = std::min(rest.find('-'), rest.size());
    std::string_view word = rest.substr(0, dash);
    rest.remove_prefix(std::min(dash + 1, rest.size()));
    bool isKnown = word == "left"     ? hold(0, 0)
                   : word == "right"  ? hold(0, 1)
                   : word == "bottom" ? hold(1, 0)
                   : word == "top"    ? hold(1, 1)
                                      : word == "center";
    if (!isKnown) return std::nullopt;
  }
  return anchors;
}

// "Icon Image.color", "Panel/Label Text 2.text", ". size": what a parameter of a template sets.
struct Target {
  Node* node = nullptr;
  std::optional<MemberName> field;
  std::string key;  // instead of a field
};
std::optional<Target> ParseTarget(Node& from, const std::string& text) {
  for (size_t blank = text.find(' '); blank != text.npos; blank = text.find(' ', blank + 1)) {
    Node* node = from.Walk(text.substr(0, blank));
    if (!node) continue;
    std::string rest = text.substr(blank + 1);
    if (auto field = ReadMemberName(rest); field && !field->rest) return Target{node, field, {}};
    if (!rest.empty() && rest.find(' ') == rest.npos) return Target{node, {}, rest};
  }
  return std::nullopt;
}

std::vector<std::string> FieldNames(const Type& type) {
  std::vector<std::string> names;
  for (const Type* t = &type; t; t = t->Base()) {
    for (const Field& field : t->fields) names.push_back(field.name);
  }
  return names;
}

}  // namespace

std::vector<std::unique_ptr<Node>> TreeBuilder::BuildScene(const Value& source) {
  Node top;  // holds the roots while they are built
  AddChildren(top, source);
  for (const auto& root : top.children) root->parent = nullptr;
  return std::move(top.children);
}

std::unique_ptr<Node> TreeBuilder::BuildTemplate(const std::string& name, const Value& source) {
  auto node = std::make_unique<Node>();
  node->name = name.substr(name.rfind('/') + 1);
  node->place = source.place;
  inUse_.push_back(&source);
  Apply(*node, source, true);
  inUse_.pop_back();
  return node;
}

void TreeBuilder::AddChildren(Node& node, const Value& children) {
  if (children.kind != Value::Kind::kMap && !children.IsNone()) {
    mistakes_.Add(children.place, Join("expected objects by name, found ", children.Shown()));
  }
  for (const Value::Member& member : children.members) {
    Node* child = node.Child(member.key);
    if (!child) {
      if (member.key.empty() || member.key == "." || member.key == ".." ||
          member.key.find('/') != std::string::npos) {
        mistakes_.Add(member.place, Join("expected a name without \"/\", found \"", member.key, "\""));
        continue;
      }
      child = node.children.emplace_back(std::make_unique<Node>()).get();
      child->name = member.key;
      child->parent = &node;
      child->place = member.place;
    }
    Apply(*child, member.value, false);
  }
}

void TreeBuilder::ApplyTemplate(Node& node, const Value& name) {
  if (!node.parts.empty() || !node.children.empty() || !node.offers.empty()) {
    mistakes_.Add(name.place,
                  Join("\"", node.name, "\" is there already and can't begin as a copy of ", name.Shown()));
    return;
  }
  const Value* source = templates_.FindTemplate(name);
  if (!source) return;
  if (std::find(inUse_.begin(), inUse_.end(), source) != inUse_.end()) {
    mistakes_.Add(name.place, Join(name.Shown(), " uses itself"));
    return;
  }
  inUse_.push_back(source);
  Apply(node, *source, true);
  inUse_.pop_back();
  node.madeFrom = name.text;
}

void TreeBuilder::Apply(Node& node, const Value& keys, bool isTemplate) {
  if (keys.kind != Value::Kind::kMap && !keys.IsNone()) {
    mistakes_.Add(keys.place, Join("expected the keys of an object, found ", keys.Shown()));
    return;
  }
  if (const Value* use = keys.Find("use")) ApplyTemplate(node, *use);
  // Anchors decide what the size means; the other keys come in their order.
  const size_t level = node.offers.size();
  for (bool wantsAnchor : {true, false}) {
    for (const Value::Member& member : keys.members) {
      if ((member.key == "anchor") != wantsAnchor || member.key == "use") continue;
      if (member.key == "parameters" && isTemplate) continue;
      Set(node, member.key, member.place, {&member.value, &node}, level);
    }
  }
  if (const Value* offers = keys.Find("parameters"); offers && isTemplate) {
    CheckOffers(node, *offers);
    node.offers.push_back(offers);
  }
}

void TreeBuilder::Set(Node& node, const std::string& key, const Place& place, Setting setting, size_t level) {
  for (size_t i = level; i-- > 0;) {
    const Value* targets = node.offers[i]->Find(key);
    if (!targets) continue;
    if (targets->kind == Value::Kind::kList) {
      for (const Value& target : targets->items) SetOffered(node, target, setting, i);
    } else {
      SetOffered(node, *targets, setting, i);
    }
    return;
  }
  if (SetOwn(node, key, *setting.value)) return;
  const std::optional<PartName> part = ReadPartName(key);
  const Type* type = part ? Types::Find(part->className) : nullptr;
  if (type && type->create) {
    SetPart(node, *type, part->number, place, setting);
  } else if (type) {
    mistakes_.Add(place,
                  Join("expected a component class, found \"", key, "\", which can't stand on an object"));
  } else {
    mistakes_.Add(place, Join("expected ", KnownKeys(node, key, level)));
  }
}

std::string TreeBuilder::KnownKeys(const Node& node, const std::string& wrong, size_t level) const {
  std::string offered;
  std::vector<std::string> candidates(std::begin(kOwnKeys), std::end(kOwnKeys));
  for (size_t i = level; i-- > 0;) {
    for (const Value::Member& offer : node.offers[i]->members) {
      offered += (offered.empty() ? "" : ", ") + offer.key;
      candidates.push_back(offer.key);
    }
  }
  // "Bell" is most likely "duel.Bell".
  std::vector<std::string> sameName;
  for (const Type* type : Types::All()) {
    if (!type->create) continue;
    if (type->SimpleName() == wrong) sameName.push_back(type->name);
    candidates.push_back(type->name);
  }
  return Join("a component class",
              offered.empty() ? "" : Join(", a parameter of ", node.madeFrom, " (", offered, ")"),
              " or a key of objects, found \"", wrong, "\"",
              sameName.empty() ? HintOfCode(wrong, candidates) : Join(" (did you mean ", sameName[0], "?)"));
}

void TreeBuilder::SetOffered(Node& node, const Value& text, Setting setting, size_t level) {
  std::optional<Target> target = ParseTarget(node, text.text);
  if (!target) return;  // CheckOffers has noted it
  if (!target->key.empty()) {
    Set(*target->node, target->key, setting.value->place, setting,
        target->node == &node ? level : target->node->offers.size());
  } else if (const Part* part = target->node->FindPart(target->field->part)) {
    SetField(const_cast<Part&>(*part), target->field->member, setting.value->place, setting);
  }
}

void TreeBuilder::CheckOffers(Node& node, const Value& offers) {
  auto check = [&](const Value& text) {
    std::optional<Target> target = ParseTarget(node, text.text);
    if (!target) {
      mistakes_.Add(text.place, Join("expected what the parameter sets, such as \"Label Text.text\", found ",
                                     text.Shown()));
    } else if (target->key.empty()) {
      const Part* part = target->node->FindPart(target->field->part);
      if (!part) {
        mistakes_.Add(text.place, Join("expected a ", target->field->part.className, " on \"",
                                       target->node->name, "\", found ", target->node->PartNames()));
      } else if (!part->type->FindField(target->field->member)) {
        mistakes_.Add(text.place,
                      Join("expected a field of ", part->type->name, ", found \"", target->field->member,
                           "\"", Hint(target->field->member, FieldNames(*part->type))));
      }
    }
  };
  for (const Value::Member& offer : offers.members) {
    if (offer.value.kind == Value::Kind::kList) {
      for (const Value& target : offer.value.items) check(target);
    } else {
      check(offer.value);
    }
  }
}

void TreeBuilder::SetPart(Node& node, const Type& type, int number, const Place& place, Setting setting) {
  Part* part = nullptr;
  int count = 0;
  for (Part& one : node.parts) {
    if (one.type == &type && ++count == number) part = &one;
  }
  if (!part) {
    if (number != count + 1) {
      mistakes_.Add(place, Join("expected ", type.name, count ? Join(" ", count + 1) : "", ", found \"",
                                type.name, " ", number, "\""));
      return;
    }
    part = &node.parts.emplace_back();
    part->type = &type;
  }
  const Value& fields = *setting.value;
  if (fields.kind != Value::Kind::kMap && !fields.IsNone()) {
    mistakes_.Add(fields.place, Join("expected the fields of ", type.name, ", found ", fields.Shown()));
  }
  for (const Value::Member& member : fields.members) {
    SetField(*part, member.key, member.place, {&member.value, setting.seenFrom});
  }
}

void TreeBuilder::SetField(Part& part, const std::string& name, const Place& place, Setting setting) {
  const Field* field = part.type->FindField(name);
  if (!field) {
    // Every component has these two.
    const Data value = setting.value->ToData();
    if (name == "order" && value.is_number_integer()) part.order = value.get<int>();
    else if (name == "enabled" && value.is_boolean()) part.isEnabled = value.get<bool>();
    else {
      mistakes_.Add(place, Join("expected a field of ", part.type->name, ", found \"", name, "\"",
                                HintOfCode(name, FieldNames(*part.type))));
    }
    return;
  }
  for (auto& [known, value] : part.values) {
    if (known == field) return void(value = setting);
  }
  part.values.push_back({field, setting});
}

// The keys that every object has. Whether this is one of them.
bool TreeBuilder::SetOwn(Node& node, const std::string& key, const Value& value) {
  auto read = [&](auto& target) {
    try {
      engine::ReadValue(target, value.ToData());
      return true;
    } catch (const std::exception& error) {
      mistakes_.Add(value.place, Join(key, ": ", error.what()));
      return false;
    }
  };
  if (key == "at") read(node.at);
  else if (key == "angle") read(node.angles.z);
  else if (key == "angles") read(node.angles);
  else if (key == "scale") {
    if (read(node.scale) && value.items.size() == 2) node.scale.z = 1;
  } else if (key == "size") {
    if (Vec2 size; read(size)) node.size = {size.x, size.y};
  } else if (key == "pivot") {
    if (Vec2 pivot; read(pivot)) node.pivot = pivot;
  } else if (key == "margins") {
    if (std::array<float, 4> margins; read(margins)) node.margins = margins;
  } else if (key == "active") read(node.isActive);
  else if (key == "tag") read(node.tag);
  else if (key == "layer") read(node.layer);
  else if (key == "anchor") {
    std::array<float, 4> anchors;
    if (value.kind == Value::Kind::kScalar) {
      std::optional<std::array<float, 4>> named = AnchorsByName(value.text);
      if (!named) {
        mistakes_.Add(
            value.place,
            Join("expected an anchor such as top-left, stretch or stretch-x-top, found ", value.Shown()));
        return true;
      }
      anchors = *named;
    } else if (!read(anchors)) {
      return true;
    }
    // Stretched anew, it is as long as its parent until a size is given.
    for (int axis : {0, 1}) {
      if (IsStretched(anchors, axis) && !(node.anchors && IsStretched(*node.anchors, axis)))
        node.size[axis].reset();
    }
    node.anchors = anchors;
  } else if (key == "children") AddChildren(node, value);
  else return false;
  return true;
}

}  // namespace packer
