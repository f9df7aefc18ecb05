// Written notes: `C5`, together `C5+E5`, sliding `C4>C5`, silence `.`, and `-` while the note before goes on.
#pragma once

#include <string>
#include <vector>

namespace tools {

// Pitches are counted in semitones; 60 is the middle C, `C4`.
struct Note {
  int pitch, slidesTo;
};

struct Step {
  std::vector<Note> notes;  // none: silence
  bool goesOn = false;
};

// A wrong note is a std::invalid_argument. Effects know only C D E G A, so that whatever sounds together
// agrees; music has F besides, to leave home.
std::vector<Step> ReadNotes(const std::string& text, bool isMusic = false);

float Frequency(float pitch);  // Hz

}  // namespace tools
