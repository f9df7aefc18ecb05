#include "tools/sounds/score.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <sstream>

#include "tools/sounds/measures.h"
#include "tools/sounds/notes.h"

namespace tools {

namespace {

constexpr char kFont[] = "/usr/share/sounds/sf2/FluidR3_GM.sf2";

struct Instrument {
  const char* name;
  int program;  // in the General MIDI order, from 0
  bool rings;   // a struck note dies away by itself; others sound as long as they are written
};

constexpr Instrument kInstruments[] = {
    {"piano", 0, true},       {"soft piano", 4, true}, {"celesta", 8, true},   {"music box", 10, true},
    {"vibraphone", 11, true}, {"marimba", 12, true},   {"guitar", 24, true},   {"bass", 32, false},
    {"plucked", 45, true},    {"harp", 46, true},      {"strings", 48, false}, {"flute", 73, false},
    {"pad", 89, false},       {"kalimba", 108, true},
};

struct Event {
  size_t time;  // in samples
  int pitch;
  int strength;  // 0 lets go
};

struct Part {
  Instrument instrument;
  float loud;
  std::vector<std::vector<Step>> bars;
};

const Instrument& FindInstrument(const std::string& name) {
  std::vector<std::string> names;
  for (const Instrument& instrument : kInstruments) {
    if (instrument.name == name) return instrument;
    names.push_back(instrument.name);
  }
  throw std::invalid_argument("unknown instrument '" + name + "'; expected one of " + Listed(names));
}

std::string Trimmed(const std::string& text) {
  size_t first = text.find_first_not_of(" \t\n");
  return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\n") + 1 - first);
}

// Bars stand between `|`; `%` is the bar before once more.
std::vector<std::vector<Step>> ReadBars(const std::string& text) {
  std::vector<std::vector<Step>> bars;
  std::istringstream lines(text);
  for (std::string bar; std::getline(lines, bar, '|');) {
    bar = Trimmed(bar);
    if (bar.empty()) continue;
    if (bar == "%" && !bars.empty()) {
      bars.push_back(bars.back());
      continue;
    }
    try {
      std::vector<Step> steps = ReadNotes(bar, true);
      for (const Step& step : steps)
        for (const Note& note : step.notes)
          if (note.pitch != note.slidesTo) throw std::invalid_argument("notes cannot slide in a score");
      bars.push_back(std::move(steps));
    } catch (const std::invalid_argument& mistake) {
      throw std::invalid_argument("bar " + std::to_string(bars.size() + 1) + ": " + mistake.what());
    }
  }
  if (bars.empty()) throw std::invalid_argument("expected bars of notes, such as C4 E4 G4 . | A4 - - -");
  return bars;
}

Part ReadPart(const Source& source) {
  source.ExpectKeys({"instrument", "loud", "notes"});
  return {source["instrument"].As(FindInstrument), source.Number("loud", 1, 0.01f, 1),
          source["notes"].As(ReadBars)};
}

// The first note of a bar is struck a little harder than the others, and those between the beats softer.
int Strength(size_t step, size_t steps, int beats) {
  if (step == 0) return 74;
  return step * size_t(beats) % steps == 0 ? 68 : 63;
}

std::vector<Event> EventsOf(const Part& part, size_t barCount, int beats, double barSamples) {
  std::vector<Event> events;
  std::vector<int> sounding;
  auto letGo = [&](size_t time) {
    for (int pitch : sounding) events.push_back({time, pitch, 0});
    sounding.clear();
  };
  for (size_t bar = 0; bar < barCount; ++bar) {
    const std::vector<Step>& steps = part.bars[bar % part.bars.size()];
    for (size_t i = 0; i < steps.size(); ++i) {
      if (steps[i].goesOn) continue;
      auto time = size_t(std::lround((double(bar) + double(i) / double(steps.size())) * barSamples));
      letGo(time);
      for (const Note& note : steps[i].notes) {
        events.push_back({time, note.pitch, Strength(i, steps.size(), beats)});
        sounding.push_back(note.pitch);
      }
    }
  }
  letGo(size_t(std::lround(double(barCount) * barSamples)));
  return events;
}

// One instrument of the sound font in a small room.
class Player {
 public:
  explicit Player(const Instrument& instrument) {
    for (int level : {FLUID_ERR, FLUID_WARN, FLUID_INFO}) fluid_set_log_function(level, nullptr, nullptr);
    fluid_settings_setnum(settings_.get(), "synth.sample-rate", kRate);
    fluid_settings_setint(settings_.get(), "synth.dynamic-sample-loading", 1);
    fluid_settings_setint(settings_.get(), "synth.chorus.active", 0);
    synth_.reset(new_fluid_synth(settings_.get()));
    if (!synth_ || fluid_synth_sfload(synth_.get(), kFont, 1) == FLUID_FAILED)
      throw std::runtime_error(std::string(kFont) +
                               ": cannot be read; the package fluid-soundfont-gm holds it");
    fluid_synth_program_change(synth_.get(), 0, instrument.program);
    SetPedal(instrument.rings);
  }

  void SetPedal(bool isDown) { fluid_synth_cc(synth_.get(), 0, 64, isDown ? 127 : 0); }

  void Send(const Event& event) {
    if (event.strength > 0) fluid_synth_noteon(synth_.get(), 0, event.pitch, event.strength);
    else fluid_synth_noteoff(synth_.get(), 0, event.pitch);
  }

  void PlayUntil(size_t time, Stereo& sound) {
    size_t start = sound.left.size();
    if (time <= start) return;
    sound.left.resize(time);
    sound.right.resize(time);
    fluid_synth_write_float(synth_.get(), int(time - start), &sound.left[start], 0, 1, &sound.right[start], 0,
                            1);
  }

 private:
  struct Delete {
    void operator()(fluid_settings_t* settings) const { delete_fluid_settings(settings); }
    void operator()(fluid_synth_t* synth) const { delete_fluid_synth(synth); }
  };
  std::unique_ptr<fluid_settings_t, Delete> settings_{new_fluid_settings()};
  std::unique_ptr<fluid_synth_t, Delete> synth_;
};

// Some recordings of the font do not lie around zero. Takes away what is too low to hear; the second round
// begins as the first one ended, so that the end still meets the beginning.
void CutBelowHearing(Samples& circle) {
  constexpr float kFollow = 2 * 3.14159f * 25 / kRate;  // 25 Hz
  float low = 0;
  for (float sample : circle) low += kFollow * (sample - low);
  for (float& sample : circle) {
    low += kFollow * (sample - low);
    sample -= low;
  }
}

// Plays `events` and lays what rings on after `length` over the beginning.
Stereo PlayInCircle(const Instrument& instrument, const std::vector<Event>& events, size_t length) {
  constexpr size_t kRingOn = 4 * kRate, kDieAway = 4 * kRate;
  Player player(instrument);
  Stereo sound;
  for (const Event& event : events) {
    player.PlayUntil(event.time, sound);
    player.Send(event);
  }
  player.PlayUntil(length + kRingOn, sound);
  player.SetPedal(false);
  player.PlayUntil(length + kRingOn + kDieAway, sound);
  for (Samples* side : {&sound.left, &sound.right}) {
    for (size_t i = length; i < side->size(); ++i) (*side)[i % length] += (*side)[i];
    side->resize(length);
    CutBelowHearing(*side);
  }
  return sound;
}

}  // namespace

Stereo RenderScore(const Source& source) {
  source.ExpectKeys({"tempo", "beats", "parts"});
  float tempo = source.Number("tempo", 72, 30, 200);
  int beats = int(source.Number("beats", 4, 2, 12));
  std::vector<Source> entries = source["parts"].Entries();
  std::vector<Part> parts;
  for (const Source& entry : entries) parts.push_back(ReadPart(entry));

  size_t barCount = 0;
  for (const Part& part : parts) barCount = std::max(barCount, part.bars.size());
  for (size_t i = 0; i < parts.size(); ++i)
    if (barCount % parts[i].bars.size() != 0)
      entries[i].Fail("this part has " + std::to_string(parts[i].bars.size()) +
                      " bars and does not fit into the " + std::to_string(barCount) + " of the longest");

  double barSamples = 60.0 / tempo * beats * kRate;
  auto length = size_t(std::lround(double(barCount) * barSamples));
  Stereo mix{Samples(length), Samples(length)};
  for (const Part& part : parts) {
    Stereo sound = PlayInCircle(part.instrument, EventsOf(part, barCount, beats, barSamples), length);
    float loudness = Loudness(sound);
    if (loudness == 0) continue;
    Scale(sound, part.loud / loudness);
    MixIn(mix.left, sound.left, 0);
    MixIn(mix.right, sound.right, 0);
  }
  const double lufs = MeanLufs(mix);
  if (!std::isfinite(lufs)) source.Fail("there is no note to hear");
  Scale(mix, Gain(kMusicLufs - lufs));
  return mix;
}

}  // namespace tools
