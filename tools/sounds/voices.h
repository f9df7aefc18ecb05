// The small objects that effects are struck on.
#pragma once

#include <string>
#include <vector>

#include "tools/sounds/notes.h"
#include "tools/sounds/samples.h"

namespace tools {

// A body rings in several tones at once, its partials, and the blow itself is a little noise.
struct Voice {
  struct Partial {
    float ratio;  // to the note's frequency
    float level;
    float tail;  // share of the note's
  };
  struct Noise {
    float level = 0;
    float ratio = 1;   // middle of the band, to the note's frequency
    float narrow = 1;  // from 0.5, a wide rush, to 8, nearly a whistle
    float tail = 1;
  };
  std::string name;
  float tail;      // seconds until a note has died away
  float rise;      // seconds until it is at its loudest
  float bend = 0;  // how far above (or below) its pitch it begins, in octaves
  std::vector<Partial> partials;
  Noise noise;
};

extern const std::vector<Voice> kVoices;

// One note at the common loudness, silent at both ends.
Samples Strike(const Voice& voice, const Note& note, float tail, float rise);

}  // namespace tools
