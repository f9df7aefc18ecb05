#include "tools/packer/colors.h"

#include <algorithm>
#include <cmath>

namespace packer {

using engine::Color;
using engine::Join;
using engine::Mix;

namespace {

std::string Plain(std::string_view name) {
  std::string plain = LowerCase(name);
  std::erase_if(plain, [](char c) { return c == ' ' || c == '-' || c == '_'; });
  return plain;
}

std::string ToText(Color color) {
  char text[10];
  auto byte = [](float part) { return unsigned(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
  std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b),
                byte(color.a));
  return text;
}

Color ParseOr(const Value& value, Color fallback, Mistakes& mistakes) {
  try {
    return Color::Parse(value.text);
  } catch (const std::exception&) {
    mistakes.Add(value.place, Join("expected a colour such as \"#2B3052\", found ", value.Shown()));
    return fallback;
  }
}

struct Family {
  Color light, dark, tint, label;
};
Family ReadFamily(const Value& source, Mistakes& mistakes) {
  Family family;
  auto read = [&](const char* name, Color& color) {
    const Value* value = source.Find(name);
    if (value) color = ParseOr(*value, color, mistakes);
    else mistakes.Add(source.place, Join("expected a colour \"", name, "\""));
  };
  read("light", family.light);
  read("dark", family.dark);
  read("tint", family.tint);
  read("label", family.label);
  return family;
}

}  // namespace

void Colors::Add(const std::string& name, Color color) { all_[name] = byName_[Plain(name)] = ToText(color); }

Colors::Colors(const Value& source, const Value* theme, Mistakes& mistakes) {
  std::string wanted = theme ? theme->text : "hub";
  std::vector<std::string> known;
  if (const Value* themes = source.Find("themes")) {
    for (const Value::Member& entry : themes->members) known.push_back(entry.key);
  }
  if (theme && std::find(known.begin(), known.end(), wanted) == known.end()) {
    mistakes.Add(theme->place,
                 Join("expected a theme of colors.yaml, found ", theme->Shown(), Hint(wanted, known)));
    if (!known.empty()) wanted = known[0];  // its colours are no further mistakes
  }
  for (const Value::Member& member : source.members) {
    if (member.key != "themes") {
      Add(member.key, ParseOr(member.value, engine::kWhite, mistakes));
      continue;
    }
    for (const Value::Member& entry : member.value.members) {
      Family f = ReadFamily(entry.value, mistakes);
      Add(entry.key + " light", f.light);
      Add(entry.key + " dark", f.dark);
      Add(entry.key + " tint", f.tint);
      Add(entry.key + " label", f.label);
      if (entry.key != wanted) continue;
      // A softer second piece of the same family.
      Color soft = Mix(engine::kWhite, f.light, 0.6f), softLip = Mix(f.dark, f.light, 0.7f);
      for (const auto& [name, color] :
           std::initializer_list<std::pair<const char*, Color>>{{"light", f.light},
                                                                {"dark", f.dark},
                                                                {"tint", f.tint},
                                                                {"label", f.label},
                                                                {"soft", soft},
                                                                {"softLip", softLip}}) {
        Add(name, color);
        theme_[name] = ToText(color);
      }
    }
  }
}

std::optional<std::string> Colors::Find(std::string_view text) const {
  float opacity = 1;
  if (text.ends_with('%')) {
    size_t blank = text.rfind(' ');
    if (blank == text.npos) return std::nullopt;
    opacity = float(std::atof(std::string(text.substr(blank + 1)).c_str())) / 100;
    text = text.substr(0, blank);
  }
  auto named = byName_.find(Plain(text));
  try {
    Color color = Color::Parse(named == byName_.end() ? text : std::string_view(named->second));
    return ToText(color.WithAlpha(color.a * opacity));
  } catch (const std::exception&) {
    return std::nullopt;
  }
}

}  // namespace packer
