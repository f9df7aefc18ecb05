#include "games/merge_defence/spare/scene_parts.h"

namespace cardefender {

void CollisionsSaver::OnStart() {
  constexpr size_t kLayers = 31;
  uint32_t* masks = Space().settings.masks;
  _collisionsBackup.assign(masks, masks + kLayers);
  std::copy_n(_collisions.begin(), std::min(_collisions.size(), kLayers), masks);
}

void CollisionsSaver::OnDestroy() {
  std::copy(_collisionsBackup.begin(), _collisionsBackup.end(), Space().settings.masks);
  Singleton::OnDestroy();
}

REGISTER(CollisionsSaver, _collisions);

}  // namespace cardefender
