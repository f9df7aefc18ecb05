// Numbers and names that the whole game shares.
#pragma once

#include <array>

namespace merge2048 {

enum GameMode { kClassicMode, kHardMode, kLevelMode };

enum class SkinType { unkown, DAY, NIGHT, Crop, Crystal, Flat };

// Lengths are in units of a canvas of 640 x 1136.
struct GameConstant {
  static constexpr int GameFrameRate = 60, HighLevelFrameRate = 60, MidLevelFrameRate = 45,
                       LowLevelFrameRate = 30;
  static constexpr int BrickSize = 105;        // from one brick's middle to the next
  static constexpr int BrickMaxValue = 8192;   // what is made beyond it clears the board
  static constexpr int GameOverHeight = -744;  // no column may reach down to this line
  static constexpr SkinType DefType = SkinType::DAY;
};

inline constexpr int kColumns = 5;
inline constexpr float kPictureSize = 101;  // of a brick

// How the board moves.
inline constexpr float kDownSpeed = 2.4f;  // of a fresh game; a sixth of the units it sinks in a second
// Of the speed steps 1 to 4.
inline constexpr std::array<float, 4> kSpeedScale{1, 1.2f, 1.5f, 1.8f};
inline constexpr int kHardSpeed = 2;  // the step that a hard game begins with

}  // namespace merge2048
