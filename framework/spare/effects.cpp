#include "framework/spare/effects.h"

#include "framework/hub.h"

namespace framework {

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

REGISTER(MaterialScroller, _speed);
REGISTER(VideoPlayerLoader, pathRes);
REGISTER(MeshTextShadow, parentText);

}  // namespace framework
