// Which enemies a round sends, one after the other, and when it is won.
#pragma once

#include "games/merge_defence/tables.h"

namespace cardefender {

// A round has several waves; a wave is over when as many enemies are gone as it has sent.
class Waves {
 public:
  void Begin(const GameData& data, int levelRound);
  int LevelRound() const { return levelRound_; }
  int WaveLevel() const { return waveLevel_; }
  int MostOnScreen() const;

  // None when all of the wave have come.
  EnemyId Next() const;
  void CountSent();
  void SendAgain(EnemyId kind) { again_.push_back(kind); }  // one that went by unharmed

  enum class Then { kGoesOn, kNextWave, kRoundWon };
  Then CountGone();

 private:
  const WaveEnemyData& Wave() const { return data_->GetWaveLevel(waveLevel_); }
  void BeginWave(int waveLevel);
  const GameData* data_ = nullptr;
  int levelRound_ = 1, waveLevel_ = 1;
  size_t entry_ = 0;
  int sentOfEntry_ = 0, gone_ = 0;
  std::vector<EnemyId> again_;
};

}  // namespace cardefender
