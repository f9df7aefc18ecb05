// Lists how loud the written sounds below some folders are, loudest first:
//
//   build/bin/measure_sounds content games
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "tools/sounds/effect.h"
#include "tools/sounds/measures.h"
#include "tools/sounds/score.h"

int main(int count, char** folders) {
  using namespace tools;
  struct Line {
    double lufs;
    std::string text;
  };
  std::vector<Line> lines;
  for (int i = 1; i < count; ++i) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folders[i])) {
      const std::string path = entry.path();
      char text[200];
      if (path.ends_with(".score.yaml")) {
        const double lufs = MeanLufs(RenderScore(ReadSource(path)));
        std::snprintf(text, sizeof text, "%6.1f  music                       %s", lufs, path.c_str());
        lines.push_back({lufs, text});
      } else if (path.ends_with(".sound.yaml")) {
        const Samples sound = RenderEffect(ReadSource(path));
        const double lufs = HighestLufs(sound);
        std::snprintf(text, sizeof text, "%6.1f  begins %4.1f ms  loses %4.1f  %s", lufs, Onset(sound) * 1000,
                      LostOnSmallSpeaker(sound), path.c_str());
        lines.push_back({lufs, text});
      }
    }
  }
  std::sort(lines.begin(), lines.end(), [](const Line& a, const Line& b) { return a.lufs > b.lufs; });
  std::puts("  LUFS");
  for (const Line& line : lines) std::puts(line.text.c_str());
}
