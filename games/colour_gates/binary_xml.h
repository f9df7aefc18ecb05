// XML documents in their binary form, which keeps every element and attribute as a record of its own.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace zorvane {

struct XmlElement {
  std::string space{}, name{};  // its namespace and its name in it
  std::string text{};
  bool isNil = false;  // stands for no value at all
  std::vector<XmlElement> children{};

  const XmlElement* Find(std::string_view space, std::string_view name) const;
};

std::string WriteBinaryXml(const XmlElement& root);
// Throws an engine::DataError for anything that is damaged.
XmlElement ReadBinaryXml(std::string_view bytes);

}  // namespace zorvane
