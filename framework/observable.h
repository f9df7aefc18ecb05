// Values that tell when they change.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/event.h"

namespace framework {
using namespace engine;

// A list that tells when something was added or removed. All else that a vector can do changes it in silence.
template <class T>
class ObservableList : public std::vector<T> {
 public:
  Event<> onListChanged;

  ObservableList() = default;
  explicit ObservableList(const std::vector<T>& array) : std::vector<T>(array) {}

  void Populate(const std::vector<T>& array) { ToList() = array; }  // in silence
  void Add(const T& item) {
    this->push_back(item);
    onListChanged();
  }
  void Remove(const T& item) {  // the first such one; tells also when there was none
    if (auto found = std::find(this->begin(), this->end(), item); found != this->end()) this->erase(found);
    onListChanged();
  }
  std::vector<T>& ToList() { return *this; }  // no copy
};

// A value with a name. Kinds that keep it within bounds, or over restarts, override the three steps.
template <class T>
class Value {
 public:
  Event<T> onChanged;

  explicit Value(std::string name = {}) : name_(std::move(name)) {}
  virtual ~Value() = default;

  const T& value() const { return value_; }
  // Whoever hears of it finds it within its bounds and stored.
  void SetValue(T value) {
    value_ = std::move(value);
    CheckFixValue();
    Save();
    onChanged(value_);
  }

 protected:
  virtual void CheckFixValue() {}
  virtual void Save() {}
  virtual void Load() {}

  std::string name_;  // empty: never stored
  T value_{};
};

// A number from 0 up, kept in a game's store: using ValueInt = framework::ValueIntIn<DataManager>;
template <class DataManager>
class ValueIntIn final : public Value<int> {
 public:
  explicit ValueIntIn(std::string name) : Value(std::move(name)) { Load(); }

 private:
  void CheckFixValue() override { value_ = std::max(value_, 0); }
  void Save() override {
    if (!name_.empty()) DataManager::instance->SetInt(name_, value_);
  }
  void Load() override {
    if (!name_.empty()) value_ = DataManager::instance->GetInt(name_);
  }
};

}  // namespace framework
