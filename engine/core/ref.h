// References to things that may be destroyed while others still hold them: objects, components, assets.
//
// A Ref keeps the memory, not the life. Once the thing is destroyed every Ref to it reads as none, wherever
// it stands (a field, a list, a class-wide value, a captured callback); the memory goes with the last holder.
// Everything here belongs to the main thread.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>

namespace engine {

// Base of everything that a Ref can hold.
class Shared {
 public:
  Shared() = default;
  Shared(const Shared&) = delete;
  Shared& operator=(const Shared&) = delete;
  virtual ~Shared() = default;

  bool IsDestroyed() const { return destroyed_; }

 protected:
  void MarkDestroyed() { destroyed_ = true; }

 private:
  template <class>
  friend class Ref;
  void Hold() const { ++holders_; }
  void Release() const {
    if (--holders_ == 0) delete this;
  }
  mutable uint32_t holders_ = 0;
  bool destroyed_ = false;
};

namespace detail {
std::string ReadableName(const std::type_info&);  // "duel.Bell"
}

// Thrown by the use of a reference that reads as none. The stage logs it and ends the callback it happened
// in.
struct NoneError : std::logic_error {
  explicit NoneError(const std::type_info& type);
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* thing) : shared_(const_cast<std::remove_const_t<T>*>(thing)) { Hold(); }
  Ref(const Ref& o) : shared_(o.shared_) { Hold(); }
  Ref(Ref&& o) noexcept : shared_(std::exchange(o.shared_, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& o) : Ref(static_cast<T*>(o.Get())) {}
  ~Ref() {
    if (shared_) shared_->Release();
  }
  Ref& operator=(Ref o) noexcept {
    std::swap(shared_, o.shared_);
    return *this;
  }

  // The thing, or nullptr when there is none or it has been destroyed.
  T* Get() const { return shared_ && !shared_->IsDestroyed() ? static_cast<T*>(shared_) : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* thing = Get()) return *thing;
    throw NoneError(typeid(T));
  }
  explicit operator bool() const { return shared_ && !shared_->IsDestroyed(); }

  // The same thing seen as another kind, or none.
  template <class U>
  Ref<U> As() const {
    return dynamic_cast<U*>(Get());
  }

  // Memory that may belong to a destroyed thing: only its plain fields may still be read.
  T* Memory() const { return static_cast<T*>(shared_); }

  // Two references that read as none are equal.
  friend bool operator==(const Ref& a, const Ref& b) { return a.Address() == b.Address(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
  friend bool operator==(const Ref& a, const T* b) { return a.Address() == b; }
  friend bool operator<(const Ref& a, const Ref& b) { return std::less<>()(a.Address(), b.Address()); }

 private:
  void Hold() {
    if (shared_) shared_->Hold();
  }
  const Shared* Address() const { return shared_ && !shared_->IsDestroyed() ? shared_ : nullptr; }
  Shared* shared_ = nullptr;
};
template <class T>
Ref(T*) -> Ref<T>;

template <class T, class... Args>
Ref<T> New(Args&&... args) {
  return Ref<T>(new T(std::forward<Args>(args)...));
}

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& ref) const { return std::hash<const void*>()(ref.Get()); }
};
