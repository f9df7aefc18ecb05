#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

namespace {

constexpr const char *kTransition = "panel", *kRest = "rest";

Ref<Group> GroupOf(const Ref<Object>& part) {
  const Ref<Group> group = part->Get<Group>();
  return group ? group : part->Add<Group>();
}

}  // namespace

void GameShow::Init() {
  Out();
  Hide();
}

void GameShow::Out() {
  for (const ShowMoveObject& part : m_ShowList) {
    if (part.m_Object) part.m_Object->SetLocalPosition(part.m_EndValue);
  }
  for (const ShowScaleObject& part : m_ShowScaleList) {
    if (part.m_Object) part.m_Object->SetLocalScale(part.m_EndScale);
  }
  for (const ShowAphlaObject& part : m_ShowAphlaList) {
    if (part.m_Object) GroupOf(part.m_Object)->alpha = std::clamp(part.m_EndColor.a, 0.f, 1.f);
  }
}

void GameShow::Open(Action callBack, float dealy) {
  Refresh();
  m_Dealy = dealy;
  FadeIn(std::move(callBack));
}

void GameShow::Close(Action callBack, float dealy) {
  m_Dealy = dealy;
  FadeOut(std::move(callBack));
}

void GameShow::UnlockSkin(SkinType) {
  if (m_UIState) Refresh();
}

void GameShow::FadeIn(Action callBack) {
  if (m_Tweener && m_UIState) return;
  m_UIState = true;
  Out();
  Show();
  Move(true, std::move(callBack));
}

void GameShow::FadeOut(Action callBack) {
  if (m_Tweener && !m_UIState) return;
  m_UIState = false;
  Move(false, std::move(callBack));
}

void GameShow::Move(bool isIn, Action callBack) {
  const Action interrupted = std::exchange(callback_, std::move(callBack));
  const int transition = ++transition_;
  const Ease ease = isIn ? m_inEase : m_outEase;
  float longest = 0;
  const auto start = [&](const auto& part, const TweenRef& tween, Ease how) {
    longest = std::max(longest, part.m_Time + part.m_Delay);
    tween->With(how)->After(part.m_Delay + m_Dealy)->Named(kTransition);
  };
  // Before the first one starts: a part may stand in several lists.
  const auto stop = [](const auto& parts) {
    for (const auto& part : parts) {
      if (part.m_Object) Tween::StopAll(part.m_Object, kTransition);
    }
  };
  stop(m_ShowList), stop(m_ShowAphlaList), stop(m_ShowScaleList);
  m_Tweener = true;
  for (const ShowMoveObject& part : m_ShowList) {
    if (!part.m_Object) continue;
    start(part, Tween::MoveLocalTo(part.m_Object, isIn ? part.m_StartValue : part.m_EndValue, part.m_Time),
          ease);
  }
  for (const ShowAphlaObject& part : m_ShowAphlaList) {
    if (!part.m_Object) continue;
    const Ref<Group> group = GroupOf(part.m_Object);
    start(part, Tween::FadeTo(group, (isIn ? part.m_StartColor : part.m_EndColor).a, part.m_Time), ease);
  }
  for (const ShowScaleObject& part : m_ShowScaleList) {
    if (!part.m_Object) continue;
    start(part, Tween::ScaleTo(part.m_Object, isIn ? part.m_StartScale : part.m_EndScale, part.m_Time),
          isIn ? Ease::kInOutBack : Ease::kInBack);
  }
  RestKeys(isIn);
  Tween::Pause(this, longest + m_Dealy)->Then([this, isIn, transition] { End(isIn, transition); });
  if (interrupted) interrupted();
}

// They lie where a finger has just tapped, maybe twice.
void GameShow::RestKeys(bool isIn) {
  constexpr float kSeconds = 0.4f;
  const Ref<Group> keys = GroupOf(object);
  keys->isInteractable = false;
  Tween::StopAll(keys, kRest);
  if (!isIn) return;
  Tween::Pause(keys, m_Dealy + kSeconds)->Named(kRest)->Then([keys] { keys->isInteractable = true; });
}

void GameShow::End(bool isIn, int transition) {
  if (transition != transition_) return;
  if (const Action callBack = std::exchange(callback_, {})) callBack();
  if (transition != transition_) return;  // the callback has begun another one
  if (!isIn) Hide();
  m_Tweener = false;
}

bool GameShow::OnBackKey() {
  if (!m_Tweener) onEscape();
  return true;
}

void GameShow::ClearConfig() {
  const auto isGone = [](const auto& part) { return !part.m_Object; };
  std::erase_if(m_ShowList, isGone);
  std::erase_if(m_ShowAphlaList, isGone);
  std::erase_if(m_ShowScaleList, isGone);
}

REGISTER_RECORD(ShowMoveObject, m_Object, m_StartValue, m_EndValue, m_Time, m_Delay);
REGISTER_RECORD(ShowAphlaObject, m_Object, m_StartColor, m_EndColor, m_Time, m_Delay);
REGISTER_RECORD(ShowScaleObject, m_Object, m_StartScale, m_EndScale, m_Time, m_Delay);
REGISTER(GameShow, m_ShowList, m_ShowAphlaList, m_ShowScaleList, m_inEase, m_outEase, onEscape);

}  // namespace merge2048
