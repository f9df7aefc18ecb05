// Values that can be changed from outside, without a new version of the program. Whoever fetches them puts
// them here; readers bring a default of their own, which holds until then and for every unknown key.
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/core/event.h"

namespace kivora {

class RemoteValues {
 public:
  std::map<std::string, std::string> defaults, fetched;
  bool isUpdated = false;     // values were fetched in this run
  engine::Event<> onUpdated;  // raised once they are in place

  // Known from now on; the first registration of a key wins.
  void AddDefault(const std::string& key, const std::string& value) { defaults.emplace(key, value); }

  // A known text that is no number reads as 0, one that is not "true" as false.
  std::string GetValue(const std::string& key, const std::string& defValue) const;
  std::string GetValue(const std::string& key, const char* defValue) const {
    return GetValue(key, std::string(defValue));  // or the compiler takes it for a bool
  }
  float GetValue(const std::string& key, float defValue) const;
  double GetValue(const std::string& key, double defValue) const;
  int GetValue(const std::string& key, int defValue) const;
  int64_t GetValue(const std::string& key, int64_t defValue) const;
  bool GetValue(const std::string& key, bool defValue) const;

 private:
  const std::string* Find(const std::string& key) const;
};

// Those of the running app.
RemoteValues& Remote();

}  // namespace kivora
