// Scenes and templates as trees of objects, with every `use` carried out.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/types.h"
#include "tools/packer/source.h"

namespace packer {

struct Node;

// Which of an object's components: "Bell", "duel.Bell", "Image 2".
struct PartName {
  std::string className;
  int number = 1;
};
std::optional<PartName> ReadPartName(std::string_view text);

// A value and the object that its relative references are seen from.
struct Setting {
  const Value* value = nullptr;
  Node* seenFrom = nullptr;
};

struct Part {
  const engine::Type* type = nullptr;
  std::vector<std::pair<const engine::Field*, Setting>> values;
  std::optional<int> order;
  bool isEnabled = true;
};

struct Node {
  std::string name;
  Place place;
  Node* parent = nullptr;
  std::vector<std::unique_ptr<Node>> children;
  std::vector<Part> parts;

  engine::Vec3 at, angles, scale{1, 1, 1};
  std::optional<std::array<float, 4>> anchors;  // min x, min y, max x, max y
  std::optional<engine::Vec2> pivot;
  std::array<std::optional<float>, 2> size;
  std::optional<std::array<float, 4>> margins;  // left, top, right, bottom
  bool isActive = true;
  std::string tag;
  int layer = 0;

  // What the templates offer that it was made from: the innermost first.
  std::vector<const Value*> offers;
  std::string madeFrom;  // the outermost template

  Node* Child(std::string_view childName) const;
  // The node at "Panel/Label", "..", "." below this one; `missing` gets the step that is not there.
  Node* Walk(std::string_view path, std::string* missing = nullptr);
  // By the class's full or simple name, or an ancestor's.
  const Part* FindPart(const PartName& name) const;
  std::string PartNames() const;
};

// A field or method of one, and what stands behind it: "Image 2.color", "Bell.PullBy 3".
struct MemberName {
  PartName part;
  std::string member;
  std::optional<std::string> rest;
};
std::optional<MemberName> ReadMemberName(std::string_view text);

// Where names of templates lead.
class Templates {
 public:
  virtual ~Templates() = default;
  // The top of a template's file, or nullptr; the mistake is noted.
  virtual const Value* FindTemplate(const Value& name) = 0;
};

class TreeBuilder {
 public:
  TreeBuilder(Templates& templates, Mistakes& mistakes) : templates_(templates), mistakes_(mistakes) {}

  std::vector<std::unique_ptr<Node>> BuildScene(const Value& source);
  std::unique_ptr<Node> BuildTemplate(const std::string& name, const Value& source);

 private:
  void Apply(Node& node, const Value& keys, bool isTemplate);
  void ApplyTemplate(Node& node, const Value& name);
  void AddChildren(Node& node, const Value& children);
  // One key of an object. `level`: how many of the node's offers are in view.
  void Set(Node& node, const std::string& key, const Place& place, Setting setting, size_t level);
  bool SetOwn(Node& node, const std::string& key, const Value& value);
  void SetPart(Node& node, const engine::Type& type, int number, const Place& place, Setting setting);
  void SetField(Part& part, const std::string& field, const Place& place, Setting setting);
  void SetOffered(Node& node, const Value& target, Setting setting, size_t level);
  void CheckOffers(Node& node, const Value& offers);
  std::string KnownKeys(const Node& node, const std::string& wrong, size_t level) const;

  Templates& templates_;
  Mistakes& mistakes_;
  std::vector<const Value*> inUse_;  // templates that are being applied, to find circles
};

}  // namespace packer
