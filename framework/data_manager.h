// What a game keeps on the disk, a file for each key:
//
//   using DataManager = framework::DataManagerOf<{.folder = "duel_data"}>;     // in the game's framework.h
//   DataManager::instance->Save(levels, "levels");
//   auto levels = DataManager::instance->Load<Levels>("levels");
//   DataManager::instance->SetBool("isSound", true);                           // many small values in one
//   file
#pragma once

#include "engine/app.h"
#include "engine/device/wall_clock.h"
#include "framework/cryptography.h"
#include "framework/decimal.h"
#include "framework/name.h"
#include "framework/time_span.h"

namespace framework {
using namespace engine;

struct DataSettings {
  Name folder;  // below the player's data
  // Enciphered stores also hide the keys. The password is the id of the device.
  TextCipher cipher = TextCipher::kNone;
  // Save keeps a list as SaveList does, and LoadList reads a text that holds none as an empty one.
  bool hasPlainLists = false;
  // A file that can't be read, or not even deciphered, is logged and set aside as "<file>.damaged", and its
  // key reads as never stored. What can't be written is logged and holds until the program ends; it follows
  // when there is room again. Otherwise the caller gets the error.
  bool setsDamagedAside = false;
};

// Records are REGISTER_RECORDs. A key that was never stored reads as 0, false, an empty text, list or record;
// Load<std::optional<T>> tells it from a stored one. A key is read with the operation that matches its
// writing. Files are replaced as a whole.
class DataStore {
 public:
  explicit DataStore(const DataSettings& settings) : settings_(settings), cryptography_(settings.cipher) {}
  ~DataStore();  // the last chance for what had to wait
  DataStore(const DataStore&) = delete;

  template <class T>
  void Save(const T& data, std::string_view key) {
    if constexpr (detail::IsVector<T>::value) {
      if (settings_.hasPlainLists) return SaveList(data, key);
    }
    Keep(Wrapped("value", data), key);
  }
  template <class T>
  T Load(std::string_view key) {
    if constexpr (std::is_same_v<T, Date>) return LoadDateTime(key);
    else if constexpr (std::is_same_v<T, TimeSpan>) return LoadTimeSpan(key);
    else if constexpr (std::is_same_v<T, Decimal>) return LoadDecimal(key);
    else return Read(key, T{}, [](const std::string& text) { return Unwrapped<T>(text, "value"); });
  }

  // Numbers with 15 digits, as bare texts.
  void Save(double data, std::string_view key);
  double LoadDouble(std::string_view key);
  void Save(const Decimal& data, std::string_view key);  // with all its digits
  Decimal LoadDecimal(std::string_view key);
  // Whole seconds. Never stored: the first day of year 1.
  void Save(const Date& data, std::string_view key);
  Date LoadDateTime(std::string_view key);
  void Save(TimeSpan data, std::string_view key);
  TimeSpan LoadTimeSpan(std::string_view key);

  template <class T>
  void SaveList(const std::vector<T>& data, std::string_view key) {
    Keep(ListText(data), key);
  }
  template <class T>
  std::vector<T> LoadList(std::string_view key) {
    return Read(key, std::vector<T>(), [this](const std::string& text) { return ListOf<T>(text); });
  }
  template <class T>
  void SaveArray(const std::vector<T>& data, std::string_view key) {
    SaveList(data, key);
  }
  template <class T>
  std::vector<T> LoadArray(std::string_view key) {
    return LoadList<T>(key);
  }

  template <class K, class V>
  void SaveDictionary(const std::map<K, V>& dict, std::string_view key) {
    Keep(SerealizeDictionary(dict), key);
  }
  template <class K, class V>
  std::map<K, V> LoadDictionary(std::string_view key) {
    return Read(key, std::map<K, V>(),
                [this](const std::string& text) { return DeserealizeDictionary<K, V>(text); });
  }
  template <class K, class V>
  std::string SerealizeDictionary(const std::map<K, V>& dict) const;
  // As many values as keys, or nothing is read.
  template <class K, class V>
  std::map<K, V> DeserealizeDictionary(const std::string& text) const;

  // Many small values in one file; it is read once. They have nothing to do with Save and Load. Damaged, it
  // is always set aside: nobody else could.
  void SetInt(std::string_view key, int value);
  int GetInt(std::string_view key, int defaultValue = 0);
  void SetBool(std::string_view key, bool value) { SetInt(Join("bool_", key), value); }
  bool GetBool(std::string_view key, bool defaultValue = false) {
    return GetInt(Join("bool_", key), defaultValue) == 1;
  }
  void SetString(std::string_view key, std::string_view value);
  std::string GetString(std::string_view key, std::string_view defaultValue = {});

  bool HasKey(std::string_view key) const { return !ReadTextFile(key).empty(); }

  // The text of a key as it is.
  std::string ReadTextFile(std::string_view key) const;               // empty when there is none
  bool WriteFile(std::string_view text, std::string_view key) const;  // false: it could not be written
  bool Keep(const std::string& text, std::string_view key);  // the same, and what could not be written holds

 private:
  static constexpr std::string_view DICTIONARY_DIVIDER = "-dict-";

  std::string PathOf(std::string_view key) const;
  void SetAside(std::string_view key, const std::exception& why) const;

  template <class T>
  static std::string Wrapped(const char* member, const T& value) {  // {"value":150}
    const std::shared_ptr<Data> wrapper = detail::NewData();
    WriteValue(detail::Member(*wrapper, member), value);
    return TextOf(*wrapper);
  }
  static std::string TextOf(const Data& wrapper);
  template <class T>
  static T Unwrapped(const std::string& text, const char* member) {
    T value{};
    const std::shared_ptr<Data> wrapper = detail::ParsedData(text);
    if (const Data* found = detail::FindMember(*wrapper, member)) ReadValue(value, *found);
    return value;
  }
  template <class T>
  static std::string ListText(const std::vector<T>& list) {
    return Wrapped("array", list);
  }
  template <class T>
  std::vector<T> ListOf(const std::string& text) const {
    auto list = Unwrapped<std::optional<std::vector<T>>>(text, "array");
    if (!list && !settings_.hasPlainLists) throw DataError("expected a list, found none in " + text);
    return std::move(list).value_or(std::vector<T>());
  }
  template <class T, class Parse>
  T Read(std::string_view key, T fallback, Parse parse) {
    try {
      std::string text = ReadTextFile(key);
      return text.empty() ? fallback : T(parse(text));
    } catch (const std::exception& e) {
      if (!settings_.setsDamagedAside)
        throw DataError(Join("the stored \"", key, "\" can't be read: ", e.what()));
      SetAside(key, e);
      return fallback;
    }
  }
  template <class T>
  std::map<std::string, T>& Small(std::optional<std::map<std::string, T>>& values, std::string_view key);

  mutable bool isFailing_ = false;
  std::map<std::string, std::string, std::less<>> unsaved_;  // by key: what the disk had no room for
  DataSettings settings_;
  Cryptography cryptography_;
  std::optional<std::map<std::string, int>> ints_;
  std::optional<std::map<std::string, std::string>> texts_;
};

template <DataSettings settings>
class DataManagerOf {
  static inline const PerApp<std::shared_ptr<DataStore>> theOne_;
  struct Access {
    std::shared_ptr<DataStore> operator->() const {
      if (!*theOne_) theOne_ = std::make_shared<DataStore>(settings);
      return *theOne_;
    }
  };

 public:
  static constexpr Access instance{};
  static void Dispose() { theOne_.Reset(); }  // the next use reads everything anew
};

// The hub's own.
using DataManager = DataManagerOf<DataSettings{.folder = "data", .setsDamagedAside = true}>;

template <class K, class V>
std::string DataStore::SerealizeDictionary(const std::map<K, V>& dict) const {
  std::vector<K> keys;
  std::vector<V> values;
  for (const auto& [key, value] : dict) {
    keys.push_back(key);
    values.push_back(value);
  }
  return Join(ListText(keys), DICTIONARY_DIVIDER, ListText(values));
}

template <class K, class V>
std::map<K, V> DataStore::DeserealizeDictionary(const std::string& text) const {
  std::map<K, V> dict;
  if (text.empty()) return dict;
  size_t divider = text.find(DICTIONARY_DIVIDER);
  if (divider == text.npos) throw DataError("expected keys and values, found " + text);
  std::vector<K> keys = ListOf<K>(text.substr(0, divider));
  std::vector<V> values = ListOf<V>(text.substr(divider + DICTIONARY_DIVIDER.size()));
  if (keys.size() != values.size()) return dict;
  for (size_t i = 0; i < keys.size(); ++i) {
    if (!dict.emplace(keys[i], values[i]).second) throw DataError("a key stands twice in " + text);
  }
  return dict;
}

}  // namespace framework
