#include "kits/puzzle_spare/utils.h"

#include "engine/core/strings.h"
#include "framework/hub.h"
#include "kits/puzzle/scene_flow.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

// --- Is there a connection? ---

void SpareUtils::CheckConnection(const Ref<Component>& host, std::function<void(int)> callback) {
  host->Run([callback]() -> Routine {
    auto request = App::Current().network->Get(GameSettings().probeLink);
    co_await UntilAnswered(request);
    callback(request->HasFailed() ? 1 : request->body.empty() ? 2 : 0);
  });
}

void SpareUtils::CheckDisconnection(const Ref<Component>& host, std::function<void()> callback) {
  host->Run([callback]() -> Routine {
    constexpr float kBetweenTries = 2;  // seconds
    for (int tries = 0; tries < 2; ++tries) {
      if (tries > 0) co_await Seconds(kBetweenTries);
      auto request = App::Current().network->Get(GameSettings().probeLink);
      co_await UntilAnswered(request);
      if (!request->HasFailed()) co_return;
    }
    callback();
  });
}

// --- All others ---

void SpareUtils::ShowFixedBannerAd() {
  if (JobWorker::instance) JobWorker::instance->onShowFixedBanner();
}

int SpareUtils::ChooseRandomWithProbs(const std::vector<float>& weights) {
  float total = 0;
  for (float weight : weights) total += weight;
  float rest = Dice().Float() * total;
  for (size_t i = 0; i < weights.size(); ++i) {
    if (rest < weights[i]) return int(i);
    rest -= weights[i];
  }
  return int(weights.size()) - 1;
}

Ref<Sprite> SpareUtils::GetSprite(std::string_view folder, std::string_view name) {
  for (const Ref<Sprite>& sprite : framework::LoadedResources()->LoadAll<Sprite>(folder)) {
    if (LowerCase(sprite->ShortName()) == LowerCase(name)) return sprite;
  }
  return nullptr;
}

void SpareUtils::ShowToast(const std::string& message) {
  if (Toast::instance) Toast::instance->ShowMessage(message);
}

std::vector<Ref<Object>> SpareUtils::GetActiveChildren(const Ref<Object>& object) {
  std::vector<Ref<Object>> active = object->Children();
  std::erase_if(active, [](const Ref<Object>& child) { return !child->IsActiveSelf(); });
  return active;
}

void SpareUtils::ChangeSortingLayerRecursively(const Ref<Object>& object, int layer, int offset) {
  for (const Ref<Drawable>& drawable : object->GetAllBelow<Drawable>()) {
    drawable->sortingLayer = layer;
    drawable->sortingOrder += offset;
  }
}

void SpareUtils::ChangeRendererColorRecursively(const Ref<Object>& object, Color color) {
  for (const Ref<SpriteView>& view : object->GetAllBelow<SpriteView>()) view->color = color;
}

void SpareUtils::ChangeImageColorRecursively(const Ref<Object>& object, Color color) {
  for (const Ref<Image>& image : object->GetAllBelow<Image>()) image->color = color;
}

Ref<AnimationClip> SpareUtils::GetAnimationClip(const Ref<Animator>& animator, const std::string& name) {
  for (const Animator::State& state : animator->states) {
    if (state.clip && LowerCase(state.clip->ShortName()) == LowerCase(name)) return state.clip;
  }
  return nullptr;
}

Vec3 SpareUtils::RotatePointAroundPivot(Vec3 point, Vec3 pivot, Vec3 degrees) {
  return pivot + Matrix::Of({}, degrees, {1, 1, 1}).Turned(point - pivot);
}

bool SpareUtils::EqualVector3(Vec3 a, Vec3 b) { return (a - b).LengthSquared() < 1e-7f; }

bool SpareUtils::IsObjectSeenByCamera(const Ref<Camera>& camera, const Ref<Object>& object, float margin) {
  const bool isAhead = !camera->isPerspective || camera->object->ToLocal(object->Position()).z > 0;
  const Vec2 place = camera->ToViewport(object->Position());
  return isAhead && place.x > -margin && place.x < 1 + margin && place.y > -margin && place.y < 1 + margin;
}

bool SpareUtils::IsOutOfScreen(float x, float y, float margin) {
  Vec2 half = Camera::Main()->VisibleWorld().Size() / 2;
  return std::abs(x) > half.x + margin || std::abs(y) > half.y + margin;
}

}  // namespace puzzle
