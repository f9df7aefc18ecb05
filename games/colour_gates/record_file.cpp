#include "games/colour_gates/record_file.h"

#include "engine/core/numbers.h"
#include "engine/scene/data.h"
#include "games/colour_gates/binary_xml.h"

namespace zorvane {

namespace {

using Form = ValueKind::Form;

std::string SpaceOf(const Type& type) {
  constexpr std::string_view kContracts = "http://schemas.datacontract.org/2004/07/";
  return Join(kContracts, type.name.substr(0, type.name.rfind('.')));
}

std::vector<const Field*> SortedFields(const Type& type) {
  std::vector<const Field*> fields;
  for (const Field& field : type.fields) fields.push_back(&field);
  std::ranges::sort(fields, {}, &Field::name);
  return fields;
}

// Enumerations stand in the file by the names of their values, without the "k".
const Type* EnumOf(const ValueKind& kind) {
  const Type* type = Types::Find(*kind.type);
  return type && !type->values.empty() ? type : nullptr;
}

void WriteValue(XmlElement& element, const ValueKind& kind, const Data& value);

XmlElement ElementOf(const Type& type, const Data& record) {
  XmlElement element{.space = SpaceOf(type), .name = std::string(type.SimpleName())};
  for (const Field* field : SortedFields(type)) {
    element.children.push_back({.space = element.space, .name = field->name});
    WriteValue(element.children.back(), *field->kind, record.at(field->name));
  }
  return element;
}

void WriteValue(XmlElement& element, const ValueKind& kind, const Data& value) {
  if (kind.form == Form::kList) {
    const Type& item = *Types::Find(*kind.element->type);
    for (const Data& one : value) element.children.push_back(ElementOf(item, one));
    element.isNil = value.empty();
  } else if (kind.form == Form::kText) {
    element.text = value.get<std::string>();
    element.isNil = element.text.empty();
  } else if (const Type* type = EnumOf(kind)) {
    const auto found =
        std::ranges::find(type->values, value.get<int>(), [](const auto& one) { return one.second; });
    element.text = found->first.substr(1);
  } else {
    element.text = JsonText(value);  // a number, "true" or "false"
  }
}

Data ReadValue(const XmlElement& element, const ValueKind& kind);

Data RecordOf(const XmlElement& element, const Type& type) {
  Data record = Data::object();
  for (const Field& field : type.fields) {
    const XmlElement* value = element.Find(SpaceOf(type), field.name);
    if (!value) throw DataError(Join("expected \"", field.name, "\" in ", type.name));
    record[field.name] = ReadValue(*value, *field.kind);
  }
  return record;
}

Data ReadValue(const XmlElement& element, const ValueKind& kind) {
  if (kind.form == Form::kList) {
    const Type& item = *Types::Find(*kind.element->type);
    Data list = Data::array();
    for (const XmlElement& one : element.children) {
      if (one.name != item.SimpleName() || one.space != SpaceOf(item))
        throw DataError(Join("expected ", item.name, ", found ", one.name));
      list.push_back(RecordOf(one, item));
    }
    return list;
  }
  if (kind.form == Form::kText) return element.text;
  if (EnumOf(kind)) return element.text;
  if (*kind.type == typeid(bool)) {
    const bool isTrue = element.text == "true" || element.text == "1";
    if (!isTrue && element.text != "false" && element.text != "0")
      throw DataError(Join("expected true or false, found ", element.text));
    return isTrue;
  }
  const std::optional<int> number = ParseInt(element.text);
  if (!number) throw DataError(Join("expected a whole number, found ", element.text));
  return *number;
}

}  // namespace

std::string SerializeRecord(const void* record, const Type& type) {
  Data data;
  detail::WriteRecord(data, record, *type.id);
  return WriteBinaryXml(ElementOf(type, data));
}

void DeserializeRecord(void* record, const Type& type, std::string_view bytes) {
  const XmlElement root = ReadBinaryXml(bytes);
  if (root.name != type.SimpleName() || root.space != SpaceOf(type))
    throw DataError(Join("expected ", type.name, ", found ", root.name));
  detail::ReadRecord(record, *type.id, RecordOf(root, type), nullptr);
}

}  // namespace zorvane
