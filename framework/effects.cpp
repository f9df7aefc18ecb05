#include "framework/effects.h"

#include "framework/hub.h"

namespace framework {

Routine ScaleAnimation::Pulsing() {
  _timer = _time;
  while (_timer > 0 && !isPulsate) {
    object->SetLocalScale(_scale * (_pulse.At(1 - _timer / _time) * _power));
    co_await NextFrame();
    _timer -= Time().step;
  }
  if (!isPulsate) object->SetLocalScale(_scale);
}

void SliderSet::SetColor(Color color) {
  for (const Ref<Image>& image : _setColor) image->color = color;
}

void MaterialScroller::OnFrame() {
  Vec2& offset = Get<Image>()->uvOffset;
  offset += _speed * Time().step;
  offset = {Wrap(offset.x, 1), Wrap(offset.y, 1)};
}

void VideoPlayerLoader::OnEnable() {
  Ref<AnimationClip> clip = LoadedResources()->Load<AnimationClip>(pathRes);
  if (!clip) return LogError("expected an animation clip ", pathRes, " for ", object->Path(), ", found none");
  Get<Animation>()->clips = {clip};
  Get<Animation>()->Play();
}
void VideoPlayerLoader::OnDisable() {
  Get<Animation>()->Stop();
  Get<Animation>()->clips.clear();
}

REGISTER(ScaleAnimation, _pulse, _time, _power, isPulsate, Pulse);
REGISTER(SliderSet, _setColor);
REGISTER(MaterialScroller, _speed);
REGISTER(VideoPlayerLoader, pathRes);
REGISTER(MeshTextShadow, parentText);

}  // namespace framework
