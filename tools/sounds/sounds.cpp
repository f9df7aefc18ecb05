#include "tools/sounds/sounds.h"

#include <stdexcept>

#include "tools/sounds/effect.h"
#include "tools/sounds/encode.h"
#include "tools/sounds/score.h"
#include "tools/sounds/source.h"

namespace tools {

SoundFile RenderSound(const std::filesystem::path& source) {
  std::string name = source.filename();
  if (name.ends_with(".sound.yaml")) {
    Samples effect = RenderEffect(ReadSource(source));
    return {"wav", EncodeWav(effect), float(effect.size()) / kRate};
  }
  if (name.ends_with(".score.yaml")) {
    Stereo music = RenderScore(ReadSource(source));
    return {"ogg", EncodeOgg(music), float(music.left.size()) / kRate};
  }
  throw std::runtime_error(source.string() + ": expected a name that ends in .sound.yaml or .score.yaml");
}

}  // namespace tools
