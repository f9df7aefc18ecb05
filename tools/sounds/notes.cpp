#include "tools/sounds/notes.h"

#include <cmath>
#include <sstream>
#include <stdexcept>

namespace tools {

namespace {

int ReadPitch(const std::string& text, bool isMusic) {
  static const std::string kLetters = "C.D.EF.G.A";
  size_t semitone = text.empty() || text[0] == '.' ? std::string::npos : kLetters.find(text[0]);
  if (text.size() != 2 || semitone == std::string::npos || (text[0] == 'F' && !isMusic) || text[1] < '1' ||
      text[1] > '8')
    throw std::invalid_argument("'" + text + "' is no note; expected C, D, E, " + (isMusic ? "F, " : "") +
                                "G or A with an octave from 1 to 8");
  return 12 * (text[1] - '0' + 1) + int(semitone);
}

Note ReadNote(const std::string& text, bool isMusic) {
  size_t slide = text.find('>');
  int pitch = ReadPitch(text.substr(0, slide), isMusic);
  return {pitch, slide == std::string::npos ? pitch : ReadPitch(text.substr(slide + 1), isMusic)};
}

Step ReadStep(const std::string& text, bool isMusic) {
  if (text == ".") return {};
  if (text == "-") return {.notes = {}, .goesOn = true};
  Step step;
  for (size_t start = 0; start <= text.size();) {
    size_t end = std::min(text.find('+', start), text.size());
    step.notes.push_back(ReadNote(text.substr(start, end - start), isMusic));
    start = end + 1;
  }
  return step;
}

}  // namespace

std::vector<Step> ReadNotes(const std::string& text, bool isMusic) {
  std::istringstream words(text);
  std::vector<Step> steps;
  for (std::string word; words >> word;) steps.push_back(ReadStep(word, isMusic));
  if (steps.empty()) throw std::invalid_argument("expected notes, such as C5 E5 G5");
  return steps;
}

float Frequency(float pitch) { return 440 * std::exp2((pitch - 69) / 12); }

}  // namespace tools
