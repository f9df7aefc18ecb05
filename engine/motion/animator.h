// Clips that were drawn by hand (key frames for places, scales, colours ...), and a small state player for
// them.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/curve.h"
#include "engine/core/event.h"
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"

namespace engine {

// What moves over time on an object and those below it, from a *.clip.yaml:
//
//   seconds: 0.4
//   loop: false
//   tracks:
//     - { path: Lid, what: angle, keys: [[0, 0], [0.4, 90]] }
//     - { what: scale, keys: [[0, 0], [0.3, 1.1], [0.4, 1]] }
//     - { path: Icon, what: sprite, frames: [pictures/a, pictures/b], rate: 12 }
//   events:
//     - { at: 0.2, call: OnLidOpen }
//
// `what`: x, y, position, scale, scaleX, scaleY, angle, alpha, color, fill, active, sprite, or "Class.field".
class AnimationClip : public Asset {
 public:
  struct Track {
    std::string path, what;
    Curve curve;
    std::vector<Curve> components;  // position, color: one curve each
    std::vector<Ref<Sprite>> frames;
    float rate = 0;
  };
  struct Moment {
    float at = 0;
    std::string call;  // a method by name on the object
  };
  float seconds = 0;
  bool loop = false;
  std::vector<Track> tracks;
  std::vector<Moment> moments;
};

// Plays clips by name.
class Animation : public Component {
 public:
  std::vector<Ref<AnimationClip>> clips;
  bool playsOnStart = false;  // the first one
  bool inRealTime = false;
  float speed = 1;

  void Play(const std::string& clip = {});  // from its beginning; empty: the first
  void Stop();
  void Rewind();  // to the pose at the beginning of the present clip
  bool IsPlaying(const std::string& clip = {}) const;
  float Length(const std::string& clip) const;  // 0 when unknown
  void AddClip(const Ref<AnimationClip>& clip);
  Event<const std::string&> onEnd;

  void OnStart() override;
  void OnLateFrame() override;

 private:
  Ref<AnimationClip> current_;
  float time_ = 0;
  bool isPlaying_ = false;
};

// A small state machine over clips. Switching its object on again begins anew.
//
//   states:
//     Idle: {}
//     Open: { clip: motions/open, then: Showed }
//     Showed: {}
//   moves:
//     - { from: Idle, on: show, to: Open }          # a trigger or a bool that is true; from: any
class Animator : public Component {
 public:
  struct State {
    std::string name;
    Ref<AnimationClip> clip;
    std::string then;  // where it goes when the clip has ended
    float speed = 1;
  };
  struct Move {
    std::string from, on, to;
    bool when = true;  // the bool's value
  };
  std::vector<State> states;  // the first is the entry
  std::vector<Move> moves;
  bool inRealTime = false;

  const std::string& CurrentState() const;
  void SetTrigger(const std::string& name);  // kept until a move takes it
  void SetBool(const std::string& name, bool value);
  bool GetBool(const std::string& name) const;
  void Play(const std::string& state);  // jumps
  Event<const std::string&> onStateEnd;

  void OnEnable() override;
  void OnLateFrame() override;

 private:
  void Enter(const std::string& state);
  size_t current_ = 0;
  float time_ = 0;
  bool hasEnded_ = false;
  std::map<std::string, bool> bools_;
  std::vector<std::string> triggers_;
};

}  // namespace engine
