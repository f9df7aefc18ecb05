#include "engine/scene/component.h"

#include "engine/app.h"
#include "engine/audio/audio.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (!object || !object->IsActive()) return;
  if (enabled) Stage().Activate(*this);
  else Stage().Deactivate(*this);
}

void Component::Destroy() { Stage().componentsToDestroy_.push_back(this); }
void Component::DestroyNow() {
  if (IsDestroyed()) return;
  Ref<Component> keeper(this);
  Stage().EndComponent(*this);
  MarkDestroyed();
  Stage().TreeChanged();
  std::erase_if(object.Memory()->components_, [this](const Ref<Component>& c) { return c.Memory() == this; });
}

Ref<Task> Component::Run(Routine routine) {
  hasRoutines_ = true;
  return App::Current().routines->Start(this, std::move(routine));
}
Ref<Task> Component::Run(std::function<Routine()> routine) {
  hasRoutines_ = true;
  return App::Current().routines->Start(this, std::move(routine));
}
Ref<Task> Component::After(double seconds, std::function<void()> action) {
  return Run([seconds, action = std::move(action)]() -> Routine {
    co_await Seconds(seconds);
    action();
  });
}
Ref<Task> Component::Every(double seconds, std::function<void()> action) {
  return Run([seconds, action = std::move(action)]() -> Routine {
    for (;;) {
      co_await Seconds(seconds);
      action();
    }
  });
}
void Component::StopRoutines() {
  if (hasRoutines_) App::Current().routines->StopAllOf(this);
}

void Component::Play(const Ref<Clip>& clip, float volume) {
  if (clip) App::Current().audio->PlayOnce(clip, volume);
}

}  // namespace engine
