#include "games/match3/screens/popup.h"

#include "engine/motion/tween.h"

namespace duvovorarevuvuvi {

// --- Popup ---

void Popup::OnCreate() {
  Get<engine::Popup>()->onClosed.Add(this, [this] { object->Destroy(); });
}

Ref<Popup> Popup::Opened(std::string_view name) {
  for (const Ref<engine::Popup>& open : engine::Popup::AllOpen()) {
    if (open && !open->IsClosing() && open->object->Name() == name) return open->Get<Popup>();
  }
  return nullptr;
}

Wait Glance(double seconds) {
  return Until([end = Time().now + seconds] { return Time().now >= end || Touches().WentDown(); });
}

void PopupOpener::OpenPopup() {
  if (!m_canvas) m_canvas = Stage().FindObject("Canvas");
  const Ref<Object> popup = popupPrefab->Copy(m_canvas);
  popup->SetName(object->Name() + "(Clone)");
}

// --- Transition ---

void Transition::LoadLevel(const std::string& level, float duration, Color color) {
  if (*m_canvas) return;
  Ref<Object> cover = Object::Create("TransitionCanvas");
  m_canvas = cover;
  cover->KeepAcrossScenes();
  cover->Add<Canvas>()->layer = Layer::kFader;
  cover->Add<Group>()->alpha = 0;
  Ref<Object> layer = Object::Create("Background Layer", cover);
  layer->SetAnchors({{0, 0}, {1, 1}, {0.5f, 0.5f}, {}});
  layer->Add<Image>()->color = color;
  // Its ground is a second cover: the scene fades sooner than the picture appears.
  if (const Ref<Object> panel = Stage().Home()->Load<Object>("loading")) {
    if (const Ref<Image> ground = panel->Copy(cover)->Get<Image>()) ground->color = color;
  }
  Ref<Transition> transition = cover->Add<Transition>();
  transition->Run(transition->RunFade(level, duration));
}

Routine Transition::RunFade(std::string level, float duration) {
  co_await Fade(1, duration / 2);
  Stage().Load(level);
  co_await NextFrame();
  co_await NextFrame();  // the first one of a scene lasts longer
  co_await Fade(0, duration / 2);
  object->Destroy();
}

Routine Transition::Fade(float alpha, float seconds) {
  TweenRef fade = Tween::FadeTo(Get<Group>(), alpha, seconds)->With(Ease::kLinear)->InRealTime();
  while (fade->IsRunning()) co_await NextFrame();
}

REGISTER(Popup);
REGISTER(PopupOpener, popupPrefab, m_canvas, OpenPopup);
REGISTER(SceneTransition, scene, duration, color, PerformTransition);
REGISTER(SplashScene, TouchStartClick);

}  // namespace duvovorarevuvuvi
