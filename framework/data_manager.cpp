#include "framework/data_manager.h"

#include <filesystem>

#include "engine/core/numbers.h"
#include "engine/device/desktop.h"
#include "engine/scene/data.h"
#include "engine/store/files.h"

namespace framework {

namespace {

constexpr std::string_view kSmallInts = "_dictInt", kSmallTexts = "_dictStr";
constexpr Date kNoDate{1, 1, 1};

std::string Password() { return App::Current().device->Id(); }

}  // namespace

std::string DataStore::PathOf(std::string_view key) const {
  return Join(App::Current().options.dataFolder, "/", std::string_view(settings_.folder), "/",
              cryptography_.ToBase64(key));
}

std::string DataStore::ReadTextFile(std::string_view key) const {
  if (const auto unsaved = unsaved_.find(key); unsaved != unsaved_.end()) return unsaved->second;
  std::string path = PathOf(key);
  if (!std::filesystem::exists(path)) return "";
  try {
    return cryptography_.DecryptString(ReadFile(path), Password());
  } catch (const std::exception& e) {
    if (!settings_.setsDamagedAside) throw;
    SetAside(key, e);
    return "";
  }
}

// Saved often, in the middle of play: nobody waits for the disk, and a full one doesn't end the move that is
// being saved.
bool DataStore::WriteFile(std::string_view text, std::string_view key) const {
  const auto write = [&] {
    engine::WriteFile(PathOf(key), cryptography_.EncryptString(text, Password()), false);
  };
  if (settings_.setsDamagedAside)
    return GuardedEachTime("the game goes on, but is not saved", isFailing_, write);
  write();
  return true;
}

DataStore::~DataStore() {
  for (const auto& [key, text] : unsaved_) WriteFile(text, key);
}

bool DataStore::Keep(const std::string& text, std::string_view key) {
  if (!WriteFile(text, key)) {
    unsaved_.insert_or_assign(std::string(key), text);
    return false;
  }
  unsaved_.erase(std::string(key));
  isFailing_ = !unsaved_.empty();  // those that still wait have been told
  while (!unsaved_.empty() && WriteFile(unsaved_.begin()->second, unsaved_.begin()->first))
    unsaved_.erase(unsaved_.begin());
  return true;
}

void DataStore::SetAside(std::string_view key, const std::exception& why) const {
  engine::SetAside(PathOf(key));
  LogError("the stored \"", key, "\" can't be read and begins anew: ", why.what());
}

std::string DataStore::TextOf(const Data& wrapper) {
  return wrapper.dump(-1, ' ', false, Data::error_handler_t::replace);
}

// --- Numbers and times ---

void DataStore::Save(double data, std::string_view key) { Keep(NumberText(data), key); }
double DataStore::LoadDouble(std::string_view key) {
  return Read(key, 0.0, [](const std::string& text) {
    std::optional<double> number = ParseNumber(text);
    if (!number) Log("Can't parse to double: ", text);
    return number.value_or(0);
  });
}

void DataStore::Save(const Decimal& data, std::string_view key) { Keep(data.Text(), key); }
Decimal DataStore::LoadDecimal(std::string_view key) {
  return Read(key, Decimal(), [](const std::string& text) {
    std::optional<Decimal> number = Decimal::Parse(text);
    if (!number) Log("Can't parse to decimal: ", text);
    return number.value_or(Decimal());
  });
}

void DataStore::Save(const Date& data, std::string_view key) { Save(DateText(data.Seconds()), key); }
Date DataStore::LoadDateTime(std::string_view key) {
  return Read(key, kNoDate, [](const std::string& text) {
    std::optional<double> seconds = ParseDate(Unwrapped<std::string>(text, "value"));
    return seconds ? Date::At(*seconds) : kNoDate;
  });
}

void DataStore::Save(TimeSpan data, std::string_view key) { Save(TimeSpanText(data), key); }
TimeSpan DataStore::LoadTimeSpan(std::string_view key) {
  return Read(key, TimeSpan(0), [](const std::string& text) {
    return ParseTimeSpan(Unwrapped<std::string>(text, "value")).value_or(TimeSpan(0));
  });
}

// --- Many small values in one file ---

template <class T>
std::map<std::string, T>& DataStore::Small(std::optional<std::map<std::string, T>>& values,
                                           std::string_view key) {
  if (!values) {
    try {
      values = DeserealizeDictionary<std::string, T>(ReadTextFile(key));
    } catch (const std::exception& e) {
      SetAside(key, e);
      values.emplace();
    }
  }
  return *values;
}

void DataStore::SetInt(std::string_view key, int value) {
  Small(ints_, kSmallInts)[std::string(key)] = value;
  SaveDictionary(*ints_, kSmallInts);
}
int DataStore::GetInt(std::string_view key, int defaultValue) {
  const auto& values = Small(ints_, kSmallInts);
  auto found = values.find(std::string(key));
  return found == values.end() ? defaultValue : found->second;
}

void DataStore::SetString(std::string_view key, std::string_view value) {
  Small(texts_, kSmallTexts)[std::string(key)] = value;
  SaveDictionary(*texts_, kSmallTexts);
}
std::string DataStore::GetString(std::string_view key, std::string_view defaultValue) {
  const auto& values = Small(texts_, kSmallTexts);
  auto found = values.find(std::string(key));
  return found == values.end() ? std::string(defaultValue) : found->second;
}

}  // namespace framework
