#include "tools/sounds/effect.h"

#include <algorithm>
#include <cmath>

#include "tools/sounds/measures.h"
#include "tools/sounds/voices.h"

namespace tools {

namespace {

const Voice* FindVoice(const std::string& name) {
  std::vector<std::string> names;
  for (const Voice& voice : kVoices) {
    if (voice.name == name) return &voice;
    names.push_back(voice.name);
  }
  throw std::invalid_argument("unknown voice '" + name + "'; expected one of " + Listed(names));
}

void PlayLayer(const Source& layer, Samples& mix) {
  layer.ExpectKeys({"voice", "notes", "every", "at", "loud", "tail", "rise"});
  const Voice& voice = *layer["voice"].As(FindVoice);
  std::vector<Step> steps = layer["notes"].As([](const std::string& text) { return ReadNotes(text); });
  float every = layer.Number("every", 0.08f, 0.01f, 1);
  float time = layer.Number("at", 0, 0, 2);
  float loud = layer.Number("loud", 1, 0.01f, 1);
  float tail = layer.Number("tail", voice.tail, 0.02f, 2);
  float rise = layer.Number("rise", std::min(voice.rise, tail / 2), 0.001f, tail);
  for (const Step& step : steps) {
    for (const Note& note : step.notes) {
      Samples sound = Strike(voice, note, tail, rise);
      Scale(sound, loud / std::sqrt(float(step.notes.size())));
      MixIn(mix, sound, size_t(time * kRate));
    }
    time += every;
  }
}

}  // namespace

Samples RenderEffect(const Source& source) {
  Samples mix;
  for (const Source& layer : source.Entries()) PlayLayer(layer, mix);
  if (mix.empty()) source.Fail("there is no note to hear");
  Scale(mix, std::min({1.0f, kHighestPeak / Peak(mix), Gain(kHighestLufs - HighestLufs(mix))}));
  return mix;
}

}  // namespace tools
