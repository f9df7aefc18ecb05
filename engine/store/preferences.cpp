#include "engine/store/preferences.h"

#include <chrono>
#include <filesystem>
#include <future>

#include "engine/core/log.h"
#include "engine/scene/data.h"
#include "engine/store/files.h"

namespace engine {

struct Preferences::Writing {
  std::future<void> end;
};

Preferences::Preferences(std::string path) : path_(std::move(path)) {
  if (!std::filesystem::exists(path_)) return;
  try {
    Load();
  } catch (const std::exception& e) {
    values_.clear();
    SetAside(path_);
    LogError("the preferences can't be read and begin anew: ", e.what());
  }
}
Preferences::~Preferences() { FinishWriting(); }

// Takes a flat list of values, and stops at anything else: the library would follow lists in lists until the
// stack ends.
struct Preferences::Reader : nlohmann::json_sax<nlohmann::json> {
  explicit Reader(Values& values) : values(values) {}
  Values& values;
  std::string name, mistake = "expected numbers and texts by name";
  bool isOpen = false;

  bool Take(Value value) {
    if (isOpen) values[name] = std::move(value);
    return isOpen;
  }
  bool number_integer(number_integer_t value) override { return Take(int(value)); }
  bool number_unsigned(number_unsigned_t value) override { return Take(int(value)); }
  bool number_float(number_float_t value, const string_t&) override { return Take(float(value)); }
  bool string(string_t& value) override { return Take(std::move(value)); }
  bool key(string_t& value) override { return name = std::move(value), true; }
  bool start_object(size_t) override { return !std::exchange(isOpen, true); }
  bool end_object() override { return true; }
  bool null() override { return false; }
  bool boolean(bool) override { return false; }
  bool binary(binary_t&) override { return false; }
  bool start_array(size_t) override { return false; }
  bool end_array() override { return false; }
  bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) override {
    return mistake = error.what(), false;
  }
};

// CBOR keeps the type of every number, each bit of a float, and texts of any bytes.
void Preferences::Load() {
  Reader reader(values_);
  if (!nlohmann::json::sax_parse(ReadFile(path_), &reader, nlohmann::json::input_format_t::cbor))
    throw FileError(reader.mistake);
}

int Preferences::GetInt(std::string_view name, int fallback) const {
  auto found = values_.find(name);
  const int* value = found == values_.end() ? nullptr : std::get_if<int>(&found->second);
  return value ? *value : fallback;
}
float Preferences::GetFloat(std::string_view name, float fallback) const {
  auto found = values_.find(name);
  const float* value = found == values_.end() ? nullptr : std::get_if<float>(&found->second);
  return value ? *value : fallback;
}
std::string Preferences::GetText(std::string_view name, std::string_view fallback) const {
  auto found = values_.find(name);
  const std::string* value = found == values_.end() ? nullptr : std::get_if<std::string>(&found->second);
  return value ? *value : std::string(fallback);
}

void Preferences::Set(std::string_view name, Value value) {
  auto found = values_.find(name);
  if (found == values_.end()) values_.emplace(name, std::move(value));
  else if (found->second == value) return;
  else found->second = std::move(value);
  ++made_;
}
void Preferences::Delete(std::string_view name) {
  auto found = values_.find(name);
  if (found == values_.end()) return;
  values_.erase(found);
  ++made_;
}
void Preferences::DeleteAll() {
  values_.clear();
  ++made_;
}

bool Preferences::Save() {
  FinishWriting();
  if (saved_ != made_) {
    StartWriting(false);
    FinishWriting();
  }
  return saved_ == made_;
}

void Preferences::SaveSoon() {
  if (writing_) {
    if (writing_->end.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) return;
    FinishWriting();
  }
  if (sent_ != made_) StartWriting(true);
}

void Preferences::StartWriting(bool inBackground) {
  nlohmann::json all = nlohmann::json::object();
  for (const auto& [name, value] : values_) std::visit([&](const auto& v) { all[name] = v; }, value);
  std::string bytes;
  nlohmann::json::to_cbor(all, bytes);
  sent_ = made_;
  auto write = [path = path_, bytes = std::move(bytes)] { WriteFile(path, bytes); };
  // In the background, unless the machine has no further thread to give.
  auto policy = inBackground ? std::launch::async | std::launch::deferred : std::launch::deferred;
  writing_ = std::make_unique<Writing>(Writing{std::async(policy, std::move(write))});
}

void Preferences::FinishWriting() {
  if (!writing_) return;
  GuardedEachTime("the preferences are not saved", isFailing_, [&] {
    std::exchange(writing_, nullptr)->end.get();
    saved_ = sent_;
  });
}

}  // namespace engine
