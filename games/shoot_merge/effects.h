// What only pleases the eye: bursts, shakes, pulses, numbers that float up.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

// Lets a thing swell and shrink, a step in each frame.
class TextTweener : public Component {
 public:
  Ref<Object> m_Object;
  float m_MinValue = 1, m_MaxValue = 1, m_ChangeValue = 1;

  void Show(float time, float delay);  // seconds; -1: until it is stopped
  void Stop() { m_Play = false; }      // the thing keeps its size
  void Play() { m_Play = true; }
  void Hide() { object->SetActive(false); }
  void Init();
  void OnFrame() override;

 private:
  void Step();
  float m_Value = 1, m_Time = -1, m_Delay = 0, m_Timer = 0, m_DelayTimer = 0;
  bool m_Play = false, m_PlayState = true;
};

// "+16": rises and is gone.
class ScoreTweener : public Component {
 public:
  Ref<Text> m_Score;
  float m_time = 1;
  Vec3 m_Offset;
  void Show(int number, Vec3 pos);
};

class ScoreHitManager : public SingletonMono<ScoreHitManager> {
 public:
  Ref<Object> m_ScoreHit;  // template
  void ShowScore(int score, Vec3 position);
};

// Breathes as long as it is seen.
class ScaleTweener : public Component {
 public:
  float MaxScale = 1.2f, time = 0.5f;
  void OnEnable() override;
  void OnDisable() override { Tween::StopAll(object); }
};

// Stands at another thing, wherever a window of another shape puts that.
class StaysAt : public Component {
 public:
  Ref<Object> thing;
  Vec2 place;  // in the units of the thing, whose scale it takes
  void OnEnable() override { OnLateFrame(); }
  void OnLateFrame() override;
};

// The last seconds of a level: the text on its object beats, in another colour.
class Hurry : public Component {
 public:
  float seconds = 10;
  Color color;
  void OnFrame() override;

 private:
  Color calm_;
};

// Turns without end: something is on its way.
class Spinner : public Component {
 public:
  void OnFrame() override { object->Turn(-360 * Time().step); }
};

// Draws the eye to an offer: pulses all the time, and swings every few seconds.
class RedHit : public Component {
 public:
  float m_MaxAnagel = 30, m_MinAngle = -30, m_ChangeValue = 3;  // degrees; the last one in each frame
  float m_WaitingTime = 5;
  int m_Times = 2;  // swings

  void Play();
  void Stop();
  void OnFrame() override;
  void OnDisable() override { Stop(); }

 private:
  void Reset(bool plays);
  void Swing();
  bool m_Play = false, m_PlayState = false;
  float m_Angle = 0, m_Timer = 0;
  int m_Count = 0;
};

class EffectManager : public SingletonMono<EffectManager> {
 public:
  Ref<Object> m_EffectRoot, m_Effect;  // the latter a template; its first child throws the particles
  Ref<Object> m_FireEffect, m_Heart;

  void PlayEffect(Vec3 pos, int num);  // of a merge of bricks of this value
  void PlayFireworksDisplay(std::function<void()> call = {});
  void EndFireworks();  // at once
  void PlayHeartDisplay(std::function<void()> call = {});

 private:
  TweenRef ShowFor(const Ref<Object>& effect, float seconds, std::function<void()> call);
  TweenRef fireworks_;
};

class ShakeManager : public SingletonMono<ShakeManager> {
 public:
  float m_ShakeTime = 0;
  Vec3 m_ShakeValue;

  void DoShake();
  void ScreenShake();
  void PhoneShake();  // if the player allows it
  void OnCreate() override;

 private:
  Vec3 m_DefPos;
};

}  // namespace merge2048
