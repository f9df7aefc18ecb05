// The round that is being played, with all that stands on its board.
#pragma once

#include <vector>

#include "games/number_merge/entities.h"
#include "games/number_merge/rules.h"
#include "games/number_merge/saved.h"

namespace engine {
class Text;
}

namespace mergeblock {

class CardCtrl;
class MergeItemCtrl;

// A number on the screen that runs to its new value in about a second.
class CountingNumber {
 public:
  void Show(int value) { shown_ = aim_ = value; }  // at once
  void CountTo(int value);
  void Tick(const Ref<Text>& text);  // each frame

 private:
  int aim_ = 0;
  float shown_ = 0, interval_ = 0;  // a frame's step
};

enum class GameType { kNone, kNormal, kChallenge };

// Its numbers are those of the rules (Round); the blocks and cards follow them. A move that is cut off never
// happened: only SaveMove() makes it count.
class GameManager : public Singletion<GameManager>, public Round {
 public:
  GameType gameType = GameType::kNone;
  bool isRun = false, isPause = false;
  bool isFinish = false;  // from the end of the round to the next one
  bool isRevice = false;  // a revive is on offer
  bool isCourse = false;  // the first lesson
  int CourseStep = 0;
  bool isDrag = false;  // the board is at rest: a card may be dropped, a tool taken
  bool isHammer = false, isRainbow = false;

  std::vector<std::vector<Ref<MergeItemCtrl>>>
      mergeItemCtrls;                    // columns from the left, blocks from the bottom
  std::vector<Ref<CardCtrl>> cardCtrls;  // the front one first

  CountingNumber curToken, updateScore;

  // Moments on the wall's clock, in seconds.
  double nextFreeDate = 0, lastInterstitialDate = 0, levelUpInterstitialDate = 0;
  static bool RenewAfter(double& last, int seconds);  // becomes now if it is so long ago

  // --- The player's record ---
  void GetGameData();             // at the start of the game
  void ChangeToken(int by);       // at once and for good, also during a move
  bool GainExperience(int gain);  // whether that completed the level

  // --- The round ---
  void Adopt(const Round& round) { static_cast<Round&>(*this) = round; }
  void SaveMove();  // all that it changed, together
  void UndoMove();  // back to what was saved last
  void SaveRecords();
  void ClearBoard();  // blocks, cards and all that flies about
  void SendScore();   // at most every 30 s

  bool DetectionCourse(const Ref<MergeItemCtrl>& target) const;  // whether the lesson wants a card there
  Ref<MergeItemCtrl> BlockAt(Cell cell) const {
    return mergeItemCtrls[size_t(cell.column)][size_t(cell.line)];
  }

 private:
  double timeLastSend = -30;
};

inline GameManager& Game() { return *GameManager::Instance(); }

}  // namespace mergeblock
