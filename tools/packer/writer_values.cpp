// Values as the fields want them.
#include "engine/scene/component.h"
#include "tools/packer/writer.h"

namespace packer {

using engine::Field;
using engine::Join;
using engine::Type;
using engine::Types;
using engine::detail::ReadableName;
using Form = engine::ValueKind::Form;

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

}  // namespace packer
