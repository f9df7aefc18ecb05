// Animation clips: which things their tracks may move.
#include <algorithm>

#include "engine/draw/sprite.h"
#include "engine/motion/animator.h"
#include "engine/scene/component.h"
#include "tools/packer/writer.h"

namespace packer {

using engine::Join;
using engine::Type;
using engine::Types;
using engine::Vec2;

namespace {

// How an animation clip is written.
struct WrittenTrack {
  std::string path, what;
  Data keys;
  std::vector<engine::Ref<engine::Sprite>> frames;
  float rate = 12;
};
struct WrittenMoment {
  float at = 0;
  std::string call;
};
struct WrittenClip {
  float seconds = 0;
  bool loop = false;
  std::vector<WrittenTrack> tracks;
  std::vector<WrittenMoment> events;
};
REGISTER_RECORD(WrittenTrack, path, what, keys, frames, rate);
REGISTER_RECORD(WrittenMoment, at, call);
REGISTER_RECORD(WrittenClip, seconds, loop, tracks, events);

const std::vector<std::string> kMovable = {"x",     "y",     "position", "scale", "scaleX", "scaleY",
                                           "angle", "alpha", "color",    "fill",  "active", "sprite"};

bool IsMovable(const std::string& what) {
  if (std::find(kMovable.begin(), kMovable.end(), what) != kMovable.end()) return true;
  size_t dot = what.rfind('.');
  if (dot == what.npos) return false;
  for (const Type* type : Types::All()) {
    bool isMeant = type->name == what.substr(0, dot) || type->SimpleName() == what.substr(0, dot);
    if (isMeant && type->FindField(what.substr(dot + 1))) return true;
  }
  return false;
}

}  // namespace

Data Writer::AnimationClip(const Value& source) {
  Data clip = EncodeRecord(engine::detail::KindOf<WrittenClip>(), source, nullptr, nullptr);
  const Value* tracks = source.Find("tracks");
  for (size_t i = 0; tracks && i < tracks->items.size(); ++i) {
    const Value& track = tracks->items[i];
    const Value *what = track.Find("what"), *keys = track.Find("keys");
    if (!what || !IsMovable(what->text)) {
      mistakes_.Add(what ? what->place : track.place,
                    Join("expected what the track moves, found ", what ? what->Shown() : "nothing",
                         what ? Hint(what->text, kMovable) : ""));
      continue;
    }
    const bool isColor = what->text == "color", isPosition = what->text == "position";
    if (!keys) {
      if (!track.Find("frames")) mistakes_.Add(track.place, "expected keys or frames, found neither");
    } else if (!isColor && !isPosition) {
      Check(engine::detail::KindOf<engine::Curve>(), keys->ToData(), *keys);
    } else {
      for (size_t k = 0; k < keys->items.size(); ++k) {
        const Value& key = keys->items[k];
        if (key.items.size() != 2 || !key.items[0].ToData().is_number()) {
          mistakes_.Add(key.place,
                        Join("expected [time, ", isColor ? "colour" : "[x, y]", "], found ", key.Shown()));
        } else if (isColor) {
          clip["tracks"][i]["keys"][k][1] = EncodeColors(key.items[1]);
        } else {
          Check(engine::detail::KindOf<Vec2>(), key.items[1].ToData(), key.items[1]);
        }
      }
    }
  }
  return clip;
}

}  // namespace packer
