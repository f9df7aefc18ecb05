#include "engine/motion/animator.h"

#include "engine/app.h"
#include "engine/scene/data.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace engine {

namespace {

template <class T, class Set>
void ChangeOn(Object& object, const Set& set) {
  if (Ref<T> found = object.Get<T>()) set(*found);
}

// Puts one value where a track says.
void Apply(Object& root, const AnimationClip::Track& track, float time) {
  Ref<Object> target = track.path.empty() ? Ref<Object>(&root) : root.Child(track.path);
  if (!target) return;
  Object& o = *target;
  float v = track.curve.At(time);
  const std::string& what = track.what;
  Vec3 place = o.LocalPosition(), scale = o.LocalScale();
  if (what == "x") o.SetLocalPosition({v, place.y, place.z});
  else if (what == "y") o.SetLocalPosition({place.x, v, place.z});
  else if (what == "position")
    o.SetLocalPosition({track.components.at(0).At(time), track.components.at(1).At(time), place.z});
  else if (what == "scale") o.SetLocalScale(v);
  else if (what == "scaleX") o.SetLocalScale({v, scale.y, scale.z});
  else if (what == "scaleY") o.SetLocalScale({scale.x, v, scale.z});
  else if (what == "angle") o.SetLocalAngle(v);
  else if (what == "active") o.SetActive(v > 0.5f);
  else if (what == "fill") ChangeOn<Image>(o, [&](Image& image) { image.fill = v; });
  else if (what == "alpha") {
    if (Ref<Group> group = o.Get<Group>()) group->alpha = v;
    else ChangeOn<Drawable>(o, [&](Drawable& drawable) { drawable.color.a = v; });
  } else if (what == "color") {
    auto part = [&](size_t i) { return track.components.at(i).At(time); };
    ChangeOn<Drawable>(o, [&](Drawable& drawable) { drawable.color = {part(0), part(1), part(2), part(3)}; });
  } else if (what == "sprite" && !track.frames.empty()) {
    const Ref<Sprite>& frame = track.frames[std::min(size_t(time * track.rate), track.frames.size() - 1)];
    ChangeOn<Image>(o, [&](Image& image) { image.sprite = frame; });
    ChangeOn<SpriteView>(o, [&](SpriteView& view) { view.sprite = frame; });
  } else if (size_t dot = what.rfind('.'); dot != what.npos) {
    for (const Ref<Component>& component : o.Components()) {
      const Type& type = component->GetType();
      if (type.name != what.substr(0, dot) && type.SimpleName() != what.substr(0, dot)) continue;
      if (const Field* field = type.FindField(what.substr(dot + 1))) {
        field->Read(static_cast<Shared*>(component.Get()), v, nullptr);
      }
    }
  }
}

void Pose(Object& object, const AnimationClip& clip, float time) {
  for (const AnimationClip::Track& track : clip.tracks) Apply(object, track, time);
}

// Moves a clip on; moments that are passed call their methods. Whether it has ended.
bool Advance(Object& object, const AnimationClip& clip, float& time, float step) {
  const float before = time, now = before + step;
  time = now;
  bool hasEnded = !clip.loop && time >= clip.seconds;
  float shown = clip.loop && clip.seconds > 0 ? Wrap(time, clip.seconds) : std::min(time, clip.seconds);
  Pose(object, clip, shown);
  for (const AnimationClip::Moment& moment : clip.moments) {
    bool isFirst = before == 0 && moment.at == 0;
    if (isFirst || (moment.at > before && moment.at <= time)) object.Send(moment.call);
  }
  if (clip.loop && clip.seconds > 0 && time >= clip.seconds) time = Wrap(time, clip.seconds);
  return hasEnded && time == now;  // one of them may have begun it anew
}

Ref<AnimationClip> Named(const std::vector<Ref<AnimationClip>>& clips, const std::string& name) {
  for (const Ref<AnimationClip>& clip : clips) {
    if (clip && (clip->Name() == name || clip->ShortName() == name)) return clip;
  }
  return nullptr;
}

Ref<Asset> LoadAnimation(Package& package, const Data& entry) {
  const Data& content = entry.at("content");
  auto clip = New<AnimationClip>();
  clip->loop = content.value("loop", false);
  for (const Data& source : content.value("tracks", Data::array())) {
    AnimationClip::Track track;
    track.path = source.value("path", "");
    track.what = source.at("what").get<std::string>();
    track.rate = source.value("rate", 12.0f);
    for (const Data& frame : source.value("frames", Data::array())) {
      std::string name = frame.get<std::string>();
      track.frames.push_back(package.Load<Sprite>(name.starts_with('@') ? name.substr(1) : name));
    }
    if (!track.frames.empty())
      clip->seconds = std::max(clip->seconds, float(track.frames.size()) / track.rate);
    if (source.contains("keys")) {
      const Data& keys = source["keys"];
      if (track.what == "position" || track.what == "color") {
        // Keys of [time, value]: one curve for each part of the value.
        size_t parts = track.what == "color" ? 4 : 2;
        std::vector<std::vector<Curve::Key>> curves(parts);
        for (const Data& key : keys) {
          Color color;
          Vec2 place;
          if (parts == 4) ReadValue(color, key[1]);
          else ReadValue(place, key[1]);
          const float values[] = {parts == 4 ? color.r : place.x, parts == 4 ? color.g : place.y, color.b,
                                  color.a};
          for (size_t i = 0; i < parts; ++i) curves[i].push_back({key[0].get<float>(), values[i]});
        }
        for (auto& curve : curves) track.components.emplace_back(std::move(curve));
        clip->seconds = std::max(clip->seconds, track.components[0].Length());
      } else {
        ReadValue(track.curve, keys);
        clip->seconds = std::max(clip->seconds, track.curve.Length());
      }
    }
    clip->tracks.push_back(std::move(track));
  }
  clip->seconds = content.value("seconds", clip->seconds);
  for (const Data& moment : content.value("events", Data::array())) {
    clip->moments.push_back({moment.at("at").get<float>(), moment.at("call").get<std::string>()});
  }
  return clip;
}

const bool isLoaderAdded = (AddAssetLoader("animation", LoadAnimation), true);

}  // namespace

// --- Clips by name ---

void Animation::Play(const std::string& name) {
  current_ = name.empty() ? (clips.empty() ? nullptr : clips[0]) : Named(clips, name);
  time_ = 0;
  isPlaying_ = bool(current_);
  if (current_) Pose(*object, *current_, 0);
  else LogWarning(object->Path(), " has no clip \"", name, "\"");
}
void Animation::Stop() { isPlaying_ = false; }
void Animation::Rewind() {
  time_ = 0;
  if (current_) Pose(*object, *current_, 0);
}
bool Animation::IsPlaying(const std::string& name) const {
  return isPlaying_ && (name.empty() || current_ == Named(clips, name));
}
float Animation::Length(const std::string& name) const {
  Ref<AnimationClip> clip = Named(clips, name);
  return clip ? clip->seconds : 0;
}
void Animation::AddClip(const Ref<AnimationClip>& clip) {
  if (clip && !Named(clips, clip->Name())) clips.push_back(clip);
}
void Animation::OnStart() {
  if (playsOnStart) Play();
}
void Animation::OnLateFrame() {
  if (!isPlaying_ || !current_) return;
  Ref<AnimationClip> clip = current_;
  if (!Advance(*object, *clip, time_, (inRealTime ? Time().realStep : Time().step) * speed)) return;
  if (current_ != clip) return;  // an event has begun another
  isPlaying_ = false;
  onEnd(clip->ShortName());
}

// --- States ---

const std::string& Animator::CurrentState() const {
  static const std::string kNone;
  return current_ < states.size() ? states[current_].name : kNone;
}

void Animator::Enter(const std::string& name) {
  auto found =
      std::find_if(states.begin(), states.end(), [&](const State& state) { return state.name == name; });
  if (found == states.end()) return LogWarning(object->Path(), " has no state \"", name, "\"");
  current_ = size_t(found - states.begin());
  time_ = 0;
  hasEnded_ = false;
  if (found->clip) Pose(*object, *found->clip, 0);
}
void Animator::Play(const std::string& state) { Enter(state); }

void Animator::SetTrigger(const std::string& name) {
  if (std::find(triggers_.begin(), triggers_.end(), name) == triggers_.end()) triggers_.push_back(name);
}
void Animator::SetBool(const std::string& name, bool value) { bools_[name] = value; }
bool Animator::GetBool(const std::string& name) const { return bools_.contains(name) && bools_.at(name); }

void Animator::OnEnable() {
  triggers_.clear();
  if (!states.empty()) Enter(states[0].name);
}

void Animator::OnLateFrame() {
  if (current_ >= states.size()) return;
  for (const Move& move : moves) {
    if (move.from != "any" && move.from != CurrentState()) continue;
    if (move.from == "any" && move.to == CurrentState()) continue;
    bool isTriggered = std::erase(triggers_, move.on) > 0;
    bool isBool = bools_.contains(move.on) && bools_[move.on] == move.when;
    if (!isTriggered && !isBool) continue;
    Enter(move.to);
    break;
  }
  State state = states[current_];
  if (hasEnded_) return;
  float step = (inRealTime ? Time().realStep : Time().step) * state.speed;
  if (state.clip && !Advance(*object, *state.clip, time_, step)) return;
  if (state.name != CurrentState()) return;  // an event of the clip has gone elsewhere
  hasEnded_ = true;
  if (!state.then.empty()) Enter(state.then);
  if (state.clip) onStateEnd(state.name);
}

REGISTER_RECORD(Animator::State, name, clip, then, speed);
REGISTER_RECORD(Animator::Move, from, on, to, when);
REGISTER(Animation, clips, playsOnStart, inRealTime, speed, onEnd, Play, Stop, Rewind);
REGISTER(Animator, states, moves, inRealTime, onStateEnd, SetTrigger, SetBool, Play);

}  // namespace engine
