#include "hub_services/analytics/remote_values.h"

#include <algorithm>
#include <cstdlib>

#include "engine/core/numbers.h"
#include "engine/scene/per_app.h"

namespace kivora {

const std::string* RemoteValues::Find(const std::string& key) const {
  for (const auto* values : {&fetched, &defaults}) {
    if (auto found = values->find(key); found != values->end()) return &found->second;
  }
  return nullptr;
}

std::string RemoteValues::GetValue(const std::string& key, const std::string& defValue) const {
  const std::string* text = Find(key);
  return text ? *text : defValue;
}
float RemoteValues::GetValue(const std::string& key, float defValue) const {
  return float(GetValue(key, double(defValue)));
}
double RemoteValues::GetValue(const std::string& key, double defValue) const {
  const std::string* known = Find(key);
  if (!known) return defValue;
  std::string text = *known;
  std::replace(text.begin(), text.end(), ',', '.');  // some write 0,75
  return engine::ParseNumber(text).value_or(0);
}
int RemoteValues::GetValue(const std::string& key, int defValue) const {
  const std::string* text = Find(key);
  return text ? engine::ParseInt(*text).value_or(0) : defValue;
}
int64_t RemoteValues::GetValue(const std::string& key, int64_t defValue) const {
  const std::string* text = Find(key);
  return text ? std::strtoll(text->c_str(), nullptr, 10) : defValue;
}
bool RemoteValues::GetValue(const std::string& key, bool defValue) const {
  const std::string* text = Find(key);
  return text ? *text == "true" || *text == "True" || *text == "1" : defValue;
}

RemoteValues& Remote() {
  static const engine::PerApp<RemoteValues> values;
  return *values;
}

}  // namespace kivora
