#include "games/shoot_merge/effects.h"

#include "framework/vibration.h"
#include "games/shoot_merge/level.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"

namespace merge2048 {

// --- Pulses ---

void TextTweener::Show(float time, float delay) {
  m_Value = 1;
  m_Play = true;
  m_Time = time;
  m_Delay = delay;
  m_Timer = m_DelayTimer = 0;
  object->SetActive(true);
}

void TextTweener::Init() {
  m_Play = false;
  Hide();
}

void TextTweener::OnFrame() {
  if (!m_Play) return;
  const bool isDue = m_Delay == 0 || m_DelayTimer >= m_Delay;
  m_PlayState = isDue && (m_Time == -1 || m_Timer < m_Time);
  m_DelayTimer += Time().step;
  if (!m_PlayState) return;
  m_Timer += Time().step;
  Step();
  if (m_Time <= m_Timer) m_Object->SetLocalScale(m_Value);
}

void TextTweener::Step() {
  if (m_Value > m_MaxValue) m_ChangeValue = -std::abs(m_ChangeValue);
  else if (m_Value < m_MinValue) m_ChangeValue = std::abs(m_ChangeValue);
  m_Object->SetLocalScale(m_Value);
  m_Value += m_ChangeValue;
}

void ScaleTweener::OnEnable() {
  object->SetLocalScale(1);
  Tween::ScaleTo(object, MaxScale, time)->Repeat(-1, true);
}

void StaysAt::OnLateFrame() {
  if (!thing) return;
  const Vec3 scale = thing->Scale(), around = object->Parent()->Scale();
  object->SetLocalScale({scale.x / around.x, scale.y / around.y, 1});
  object->SetPosition(thing->ToWorld(place));
}

void Hurry::OnFrame() {
  constexpr float kBeat = 0.12f;
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const float left = game->GameTime();
  const bool hurries = left < seconds && !game->GameWin;
  Color& shown = Get<Text>()->color;  // another look paints it, too
  if (hurries && shown != color) calm_ = std::exchange(shown, color);
  else if (!hurries && shown == color) shown = calm_;
  object->SetLocalScale(hurries && left > 0 ? 1 + kBeat * (left - std::floor(left)) : 1);
}

// --- The swing ---

void RedHit::Reset(bool plays) {
  object->SetLocalAngle(m_Angle = 0);
  m_Count = 0;
  m_Timer = 0;
  m_Play = plays;
  m_PlayState = false;
}

void RedHit::Play() {
  constexpr float kSwells = 1.2f, kSeconds = 0.4f;
  Reset(true);
  Tween::StopAll(object);
  object->SetLocalScale(1);
  Tween::ScaleTo(object, kSwells, kSeconds)->With(Ease::kLinear)->Repeat(-1, true);
}

void RedHit::Stop() {
  Reset(false);
  Tween::StopAll(object);
}

void RedHit::OnFrame() {
  if (!m_Play) return;
  if (m_PlayState) return Swing();
  m_Timer += Time().step;
  if (m_Timer < m_WaitingTime) return;
  m_Timer = 0;
  m_PlayState = true;
}

void RedHit::Swing() {
  const bool isAtTop = m_Angle >= m_MaxAnagel, isAtBottom = m_Angle <= m_MinAngle;
  if (isAtTop || isAtBottom) {
    m_ChangeValue = isAtTop ? -std::abs(m_ChangeValue) : std::abs(m_ChangeValue);
    ++m_Count;
  }
  m_Angle += m_ChangeValue;
  if (m_Count == 2 * m_Times && std::abs(m_Angle) < std::abs(m_ChangeValue)) {
    m_PlayState = false;
    m_Count = 0;
    m_Timer = 0;
  }
  object->SetLocalAngle(m_Angle);
}

// --- Numbers that float up ---

void ScoreTweener::Show(int number, Vec3 pos) {
  constexpr Vec3 kAbove{0, 280, 0};
  constexpr float kFades = 0.4f;    // part of the time
  constexpr float kLarger = 0.08f;  // with each doubling
  m_Score->text = Join("+", Grouped(number));
  object->SetLocalPosition(pos + kAbove);
  object->SetLocalScale(1 + kLarger * std::log2(float(number)));
  Tween::FadeTo(m_Score, 0, m_time * kFades)->After(m_time * (1 - kFades));
  Tween::MoveLocalTo(m_Score->object, m_Score->object->LocalPosition() + m_Offset, m_time)->Then([this] {
    object->Destroy();
  });
}

void ScoreHitManager::ShowScore(int score, Vec3 position) {
  Ref<Object> made = m_ScoreHit->Copy(object);
  made->SetActive(true);
  made->SetLocalScale(1);
  made->Get<ScoreTweener>()->Show(score, position);
}

// --- Bursts ---

namespace {

// By value; looks that are not listed get white sparks.
const std::map<SkinType, std::map<int, const char*>> skinEffectColor{{SkinType::DAY,
                                                                      {{2, "#56a034"},
                                                                       {4, "#279565"},
                                                                       {8, "#2b9fad"},
                                                                       {16, "#3a54ba"},
                                                                       {32, "#5a23c2"},
                                                                       {64, "#66239e"},
                                                                       {128, "#a620b7"},
                                                                       {256, "#d5224c"},
                                                                       {512, "#df3427"},
                                                                       {1024, "#cd4516"},
                                                                       {2048, "#e46515"},
                                                                       {4096, "#b6a931"},
                                                                       {8192, "#ffba00"}}}};

}  // namespace

void EffectManager::PlayEffect(Vec3 pos, int num) {
  constexpr float kSeconds = 2;
  if (num < 2 || num > GameConstant::BrickMaxValue || m_Effect->ChildCount() == 0 ||
      !m_Effect->Child(0)->Get<Particles>())
    return;
  Color color = kWhite;
  const auto colors = skinEffectColor.find(Saved()->UseSkinType());
  if (colors != skinEffectColor.end()) color = tool::HexcolorTofloat(colors->second.at(num));
  Ref<Object> effect = m_Effect->Copy(m_EffectRoot);
  effect->Child(0)->Get<Particles>()->colors = {color};
  effect->SetLocalPosition(pos);
  effect->SetActive(true);
  Tween::Pause(effect, kSeconds)->Then([effect] { effect->Destroy(); });
}

TweenRef EffectManager::ShowFor(const Ref<Object>& effect, float seconds, std::function<void()> call) {
  effect->SetActive(true);
  return Tween::Pause(effect, seconds)->Then([effect, call = std::move(call)] {
    effect->SetActive(false);
    if (call) call();
  });
}

void EffectManager::PlayFireworksDisplay(std::function<void()> call) {
  constexpr float kSeconds = 3;
  EndFireworks();
  fireworks_ = ShowFor(m_FireEffect, kSeconds, std::move(call));
}

void EffectManager::EndFireworks() {
  if (TweenRef running = std::exchange(fireworks_, nullptr)) running->Finish();
}

void EffectManager::PlayHeartDisplay(std::function<void()> call) {
  ShowFor(m_Heart, m_Heart->GetBelow<Particles>()->duration, std::move(call));
}

// --- Shakes ---

void ShakeManager::OnCreate() {
  SingletonMono::OnCreate();
  m_DefPos = object->LocalPosition();
}

void ShakeManager::DoShake() {
  ScreenShake();
  PhoneShake();
}

void ShakeManager::ScreenShake() {
  Tween::StopAll(object, "shake");
  object->SetLocalPosition(m_DefPos);
  Tween::ShakePosition(object, m_ShakeValue, m_ShakeTime)->Named("shake")->Then([this] {
    object->SetLocalPosition(m_DefPos);
  });
}

void ShakeManager::PhoneShake() {
  constexpr int64_t kMilliseconds = 400;
  if (!Saved()->PhoneShake()) return;
  Vibration::instance->Vibrate(kMilliseconds);
  LogWarning("shake");
}

REGISTER(TextTweener, m_Object, m_MinValue, m_MaxValue, m_ChangeValue, Show, Stop, Play, Hide, Init);
REGISTER(ScoreTweener, m_Score, m_time, m_Offset);
REGISTER(ScoreHitManager, m_ScoreHit);
REGISTER(ScaleTweener, MaxScale, time);
REGISTER(StaysAt, thing, place);
REGISTER(Hurry, seconds, color);
REGISTER(Spinner);
REGISTER(RedHit, m_MaxAnagel, m_MinAngle, m_ChangeValue, m_WaitingTime, m_Times, Play, Stop);
REGISTER(EffectManager, m_EffectRoot, m_Effect, m_FireEffect, m_Heart);
REGISTER(ShakeManager, m_ShakeTime, m_ShakeValue);

}  // namespace merge2048
