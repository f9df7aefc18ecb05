#include "engine/ui/back_key.h"

#include <tuple>

#include "engine/app.h"
#include "engine/ui/canvas.h"

namespace engine {

namespace {

// How high something lies on the screen. What stands on no canvas lies below all that does.
std::tuple<int, Layer, int> HeightOf(const Object& object) {
  Ref<Canvas> own, root;
  for (Ref<Canvas> canvas = object.GetAbove<Canvas>(); canvas;) {
    if (!own && (canvas->overridesSorting || canvas->IsRoot())) own = canvas;
    root = canvas;
    Ref<Object> above = canvas->object->Parent();
    canvas = above ? above->GetAbove<Canvas>() : nullptr;
  }
  if (!root) return {0, Layer::kGame, 0};
  return {root->camera ? 1 : 2, std::max(own->layer, root->layer), own->sortingOrder};
}

}  // namespace

bool detail::PressBackKey() {
  struct Candidate {
    std::tuple<int, Layer, int> height;
    Ref<Component> component;
  };
  std::vector<Candidate> candidates;
  Stage().Visit(false, [&](Object& object) {
    for (const Ref<Component>& component : object.Components()) {
      if (component && component->Has(Component::kBack) && component->IsActive() &&
          !App::Current().IsHeld(*component))
        candidates.push_back({HeightOf(object), component});
    }
    return false;
  });
  std::stable_sort(candidates.begin(), candidates.end(),
                   [](const Candidate& a, const Candidate& b) { return a.height < b.height; });
  for (size_t i = candidates.size(); i-- > 0;) {
    const Ref<Component>& component = candidates[i].component;
    bool isOwner = false;
    Guarded("back key", [&] { isOwner = component && component->IsActive() && component->OnBackKey(); });
    if (isOwner) return true;
  }
  return false;
}

bool BackKey::OnBackKey() {
  onBack();
  return true;
}

bool AskToLeave::OnBackKey() {
  Ask();
  return true;
}

void AskToLeave::Ask() {
  App& app = App::Current();
  if (app.common) app.common->Load<Object>("leave")->Copy();
  else app.RequestQuit();
}

void LeaveQuestion::Leave() {
  popup->Close();
  App::Current().RequestQuit();
}

REGISTER(BackKey, onBack);
REGISTER(AskToLeave);
REGISTER(LeaveQuestion, popup, Leave);

}  // namespace engine
