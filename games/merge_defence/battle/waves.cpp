#include "games/merge_defence/battle/waves.h"

namespace cardefender {

void Waves::Begin(const GameData& data, int levelRound) {
  data_ = &data;
  levelRound_ = levelRound;
  BeginWave(1);
}

void Waves::BeginWave(int waveLevel) {
  waveLevel_ = waveLevel;
  entry_ = 0;
  sentOfEntry_ = gone_ = 0;
  again_.clear();
}

int Waves::MostOnScreen() const {
  const int64_t most = int64_t(Wave().MaxEnemyOnScreen) * levelRound_;
  return int(std::min<int64_t>(most, GameConfig::MaxEnemyOnScreen));
}

EnemyId Waves::Next() const {
  const std::vector<WaveProperty>& entries = Wave().wave_properties;
  if (entry_ < entries.size()) {
    const EnemyId named = entries[entry_].EnemyId;
    return named == EnemyId::None ? EnemyId::Virus : named;
  }
  return again_.empty() ? EnemyId::None : again_.back();
}

void Waves::CountSent() {
  const std::vector<WaveProperty>& entries = Wave().wave_properties;
  if (entry_ >= entries.size()) return again_.pop_back();
  if (++sentOfEntry_ < entries[entry_].AmountIn(levelRound_)) return;
  ++entry_;
  sentOfEntry_ = 0;
}

Waves::Then Waves::CountGone() {
  if (++gone_ < Wave().GetTotalEnemy(levelRound_)) return Then::kGoesOn;
  if (data_->IsLastedLevel(waveLevel_ + 1)) return Then::kRoundWon;
  BeginWave(waveLevel_ + 1);
  return Then::kNextWave;
}

}  // namespace cardefender
