// The clock of a game, which goes on over restarts.
#pragma once

#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

// Counts game time: what an ad takes is not the player's. Saved while it runs, it goes on as if it had never
// stopped: the time until the game is opened again counts, too, unless the game is over.
class TimeCounter {
 public:
  TimeCounter(bool isStartNow, bool isReset, bool isLoad);

  void Load();
  void Save(bool isOver = false) const;
  void Start();
  void Stop();
  void Reset();  // to zero; a running clock runs on

  TimeSpan current() const;
  TimeSpan best() const;  // zero: none yet
  void CheckBest();       // keeps the present time if it is the best

 private:
  TimeSpan _spanAdditional{0};  // up to the last start
  double since_ = 0;            // the last start, in game time
  bool _isCounting = false;
};

}  // namespace SolitaireVelisk
