// References to objects, components and assets, and the calls that events hold.
#include "engine/audio/audio.h"
#include "engine/draw/sprite.h"
#include "engine/motion/animator.h"
#include "engine/scene/component.h"
#include "tools/packer/writer.h"

namespace packer {

using engine::Join;
using engine::Type;
using engine::Types;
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

}  // namespace

std::string Named(const std::type_info& wanted) {
  std::string name = ReadableName(wanted);
  return Join(std::string("AEIOU").find(name[0]) == std::string::npos ? "a " : "an ", name);
}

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
                                      HintOfCode(call->member, names)));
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

}  // namespace packer
