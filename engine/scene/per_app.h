// Values that a class has once, not once per object. Two apps in one process each have their own.
#pragma once

#include <cstddef>
#include <utility>

namespace engine {

namespace detail {
size_t NewClassValue();
// In the running app; nullptr until it is kept.
void* ClassValue(size_t index);
void* KeepClassValue(size_t index, void* value, void (*end)(void*));
void ForgetClassValue(size_t index);
}  // namespace detail

// Stands where a static member would:
//
//   static inline PerApp<int> bestScore{0};      // in the class
//   *bestScore += 5;
//
// The value lives as long as the app, through every return to the hub; references in it read as none once the
// thing is gone.
template <class T>
class PerApp {
 public:
  PerApp() = default;
  explicit PerApp(T initial) : initial_(std::move(initial)) {}
  PerApp(const PerApp&) = delete;

  T& operator*() const {
    void* value = detail::ClassValue(index_);
    if (!value) {
      value = detail::KeepClassValue(index_, new T(initial_), [](void* old) { delete static_cast<T*>(old); });
    }
    return *static_cast<T*>(value);
  }
  T* operator->() const { return &**this; }
  const PerApp& operator=(T value) const {
    **this = std::move(value);
    return *this;
  }
  // Back to what it is when the app starts.
  void Reset() const { detail::ForgetClassValue(index_); }

 private:
  T initial_{};
  size_t index_ = detail::NewClassValue();
};

}  // namespace engine
