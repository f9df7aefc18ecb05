// What listeners notice of a finished sound.
#pragma once

#include "tools/sounds/samples.h"

namespace tools {

// LUFS after EBU R 128: of all of it, for music; of its loudest moment, for an effect.
double MeanLufs(const Stereo& sound);
double HighestLufs(const Samples& sound);
float Gain(double decibels);  // the factor that makes a sound so much louder

// How much of it is missing on a small speaker, in dB.
double LostOnSmallSpeaker(const Samples& sound);

// Seconds until it is to be heard.
double Onset(const Samples& sound);

}  // namespace tools
