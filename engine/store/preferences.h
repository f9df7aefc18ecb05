// What the program remembers between two runs: small typed values by name.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// A value keeps its type: asking for another one gives the fallback, as for a name that is not there.
// Changes stay in memory until they are saved; the file is always replaced as a whole.
class Preferences {
 public:
  // A damaged file is set aside as "<path>.damaged" and logged; the values then begin empty.
  explicit Preferences(std::string path);
  ~Preferences();  // waits for a write that is under way, and saves nothing more

  int GetInt(std::string_view name, int fallback = 0) const;
  float GetFloat(std::string_view name, float fallback = 0) const;
  std::string GetText(std::string_view name, std::string_view fallback = {}) const;
  void SetInt(std::string_view name, int value) { Set(name, value); }
  void SetFloat(std::string_view name, float value) { Set(name, value); }
  void SetText(std::string_view name, std::string_view value) { Set(name, std::string(value)); }

  bool Has(std::string_view name) const { return values_.contains(name); }
  void Delete(std::string_view name);
  void DeleteAll();

  // Returns when all changes are on the disk; false (and a logged error) when they can't be written.
  bool Save();
  // The same without waiting, for every frame: costs nothing while nothing has changed.
  void SaveSoon();

 private:
  using Value = std::variant<int, float, std::string>;
  using Values = std::map<std::string, Value, std::less<>>;
  struct Reader;  // of the file
  void Load();
  void Set(std::string_view name, Value value);
  void StartWriting(bool inBackground);
  void FinishWriting();

  std::string path_;
  Values values_;
  struct Writing;  // a write that has begun
  std::unique_ptr<Writing> writing_;
  // Numbers of changes: made, in the newest write, and known to be on the disk.
  uint64_t made_ = 0, sent_ = 0, saved_ = 0;
  bool isFailing_ = false;
};

}  // namespace engine
