// How managers tell each other what has happened, without knowing each other.
//
//   RegisterActionEvent(ActionID::RefreshUICoins, this, &UIGameManager::UpdateTextCoins);
//   PostActionEvent(ActionID::RefreshUICoins);
#pragma once

#include "games/merge_defence/enums.h"
#include "games/merge_defence/framework.h"

namespace cardefender {

// Handlers by kind of event. They get one number, whose meaning stands beside the kind; they end with their
// owner, and all of them with the scene.
template <class Dispatcher, class Id, const auto& keys>
class EventDispatcher : public Singleton<Dispatcher> {
 public:
  template <class T, class Method>
  void Register(Id id, T* owner, Method method) {
    _PoolEvent[keys.GetKey(id)].Add(owner, method);
  }
  template <class T, class Method>
  void Remove(Id id, T* owner, Method method) {
    if (auto event = _PoolEvent.find(keys.GetKey(id)); event != _PoolEvent.end())
      event->second.Remove(owner, method);
  }
  void Post(Id id, int param) {
    auto event = _PoolEvent.find(keys.GetKey(id));
    if (event == _PoolEvent.end()) return;
    if (event->second.HasHandlers()) Event<int>(event->second)(param);  // a handler may register another
    else _PoolEvent.erase(event);
  }

 private:
  std::map<std::string_view, Event<int>> _PoolEvent;
};

class ActionEventDispatcher : public EventDispatcher<ActionEventDispatcher, ActionID, ActionEnums> {
 public:
  void OnDestroy() override {
    Log("CLEARED POOL EVENT");
    EventDispatcher::OnDestroy();
  }
};
class MissionEventDispatcher : public EventDispatcher<MissionEventDispatcher, MissionId, MissionEnums> {};

template <class T, class Method>
void RegisterActionEvent(ActionID id, T* owner, Method method) {
  if (auto bus = ActionEventDispatcher::InstanceAwake()) bus->Register(id, owner, method);
}
inline void PostActionEvent(ActionID id, int param = 0) {
  if (auto bus = ActionEventDispatcher::InstanceAwake()) bus->Post(id, param);
}
template <class T, class Method>
void RegisterMissionEvent(MissionId id, T* owner, Method method) {
  if (auto bus = MissionEventDispatcher::InstanceAwake()) bus->Register(id, owner, method);
}
void PostMissionEvent(MissionId id, int param = 0);  // once missions are open to the player

}  // namespace cardefender
