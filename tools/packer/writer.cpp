#include "tools/packer/writer.h"

#include <algorithm>

#include "tools/packer/picture.h"

namespace packer {

using engine::Join;
using engine::Vec2;
using engine::Vec3;

namespace {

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

}  // namespace packer
