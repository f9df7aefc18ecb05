// Events: something happened, and whoever subscribed hears of it.
#pragma once

#include <algorithm>
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/ref.h"

namespace engine {

// Handlers run in the order in which they subscribed, on a snapshot: one that is removed during a raise is
// still called in it. A handler whose owner is destroyed is skipped. An exception is logged and ends that
// handler only.
//
//   menu->onClosed.Add(this, &Hub::ShowTiles);          // removed with the same words
//   menu->onClosed.Add(this, [this] { ... });           // removed with RemoveAll(this)
//   onClosed();                                         // raises
template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  template <class T, class Owner, class R, class... Taken>
  requires std::is_base_of_v<Owner, T>
  void Add(T* owner, R (Owner::*method)(Taken...)) {
    Handler call = [owner, method](Args... args) {
      if constexpr (sizeof...(Taken) == 0) (owner->*method)();
      else (owner->*method)(args...);
    };
    Push({Ref<const Shared>(owner), MethodId(method), std::make_shared<Handler>(std::move(call))});
  }
  template <class T, class Method>
  requires std::is_member_function_pointer_v<Method>
  void Add(const Ref<T>& owner, Method method) { Add(&*owner, method); }
  // A handler that lives as long as its owner.
  template <class T>
  requires std::is_base_of_v<Shared, T>
  void Add(T* owner, Handler handler) {
    Push({Ref<const Shared>(owner), {}, std::make_shared<Handler>(std::move(handler))});
  }
  template <class T>
  void Add(const Ref<T>& owner, Handler handler) {
    Add(owner.Get(), std::move(handler));
  }
  // A handler of nobody: it lives as long as the event. A plain function can be removed again.
  void Add(Handler handler) {
    std::string id;
    if (auto* function = handler.template target<void (*)(Args...)>()) id = MethodId(*function);
    Push({{}, id, std::make_shared<Handler>(std::move(handler)), true});
  }

  // A handler that a scene has bound: copies of the object that holds this event get it too, with `target`
  // mapped to its copy.
  using Bound = std::function<void(Shared& target, Args...)>;
  void Bind(Ref<Shared> target, Bound call) {
    bound_.push_back({std::move(target), std::make_shared<Bound>(std::move(call))});
  }
  template <class Mapping>
  void CopyBound(const Event& from, Mapping&& mapped) {
    for (const BoundEntry& entry : from.bound_) bound_.push_back({mapped(entry.target), entry.call});
  }

  // Removes the latest such subscription; without one, nothing happens.
  template <class T, class Owner, class R, class... Taken>
  void Remove(T* owner, R (Owner::*method)(Taken...)) {
    RemoveLast(owner, MethodId(method));
  }
  template <class T, class Method>
  void Remove(const Ref<T>& owner, Method method) {
    if (owner) Remove(&*owner, method);
  }
  void Remove(void (*function)(Args...)) { RemoveLast(nullptr, MethodId(function)); }
  void RemoveAll(const Shared* owner) {
    std::erase_if(handlers_, [&](const Entry& e) { return e.owner.Memory() == owner; });
  }
  void Clear() {
    handlers_.clear();
    bound_.clear();
  }

  bool HasHandlers() const {
    return !bound_.empty() ||
           std::any_of(handlers_.begin(), handlers_.end(), [](const Entry& e) { return e.IsAlive(); });
  }

  void operator()(Args... args) const {
    // Both lists first: whoever hears of it may end what holds this event.
    const std::vector<BoundEntry> bound(bound_);
    const std::vector<Entry> handlers(handlers_);
    for (const BoundEntry& entry : bound) {
      if (entry.target) Tell(entry.target, [&] { (*entry.call)(*entry.target, args...); });
    }
    for (const Entry& entry : handlers) {
      if (entry.IsAlive()) Tell(entry.owner, [&] { (*entry.call)(args...); });
    }
  }

 private:
  struct Entry {
    Ref<const Shared> owner;
    std::string id;  // which method or function; empty for a closure
    std::shared_ptr<Handler> call;
    bool ownerless = false;
    bool IsAlive() const { return ownerless || bool(owner); }
  };
  struct BoundEntry {
    Ref<Shared> target;
    std::shared_ptr<Bound> call;
  };
  template <class Call>
  static void Tell(const Ref<const Shared>& owner, const Call& call) {
    try {
      call();
    } catch (const std::exception& e) {
      const Shared* whose = owner.Memory();
      LogError("event handler", whose ? " of " + detail::ReadableName(typeid(*whose)) : "", ": ", e.what());
    }
  }
  void Push(Entry entry) {
    // Before the list grows: those whose owner is gone would keep its memory for ever.
    if (handlers_.size() == handlers_.capacity())
      std::erase_if(handlers_, [](const Entry& e) { return !e.IsAlive(); });
    handlers_.push_back(std::move(entry));
  }
  // Its bytes. Virtual methods of two classes can share theirs, those of one owner never do; entries are told
  // apart by both.
  template <class Method>
  static std::string MethodId(Method method) {
    return std::string(reinterpret_cast<const char*>(&method), sizeof method);
  }
  void RemoveLast(const Shared* owner, const std::string& id) {
    for (auto it = handlers_.rbegin(); it != handlers_.rend(); ++it) {
      if (it->owner.Memory() == owner && it->id == id) {
        handlers_.erase(std::next(it).base());
        return;
      }
    }
  }
  std::vector<BoundEntry> bound_;
  std::vector<Entry> handlers_;
};

}  // namespace engine
