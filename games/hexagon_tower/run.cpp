#include "games/hexagon_tower/run.h"

#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/one_more_chance.h"

namespace hexagon {

using arcade::OneMoreChanceController;
using kivora::NetworkStatsSender;
using enum BrickManager::GameStatus;

constexpr float kDropHeight = 1.2f;  // above the uppermost row

void BrickManager::OnStart() {
  BaseController::OnStart();
  tower->onTapped.Add(this, &BrickManager::OnBrickClick);
}

void BrickManager::OnFrame() {
  if (IsPlaying() && HasFallen()) OfferRevive();
}

void BrickManager::SwitchStatus(GameStatus status) {
  currStatus = status;
  onStatusChanged(status);
}

// --- A run ---

void BrickManager::Begin() {
  OneMoreChanceController::instance->ResetState();
  player->Begin({0, kDropHeight});
  moveCamera->ReturnToTop();
  tower->Build();
  bestBefore_ = MyUtils::GetBestScore();
  SetScore(0);
  SwitchStatus(PlayGame);
}

void BrickManager::GiveUp() {
  if (reviving_) reviving_->Stop();
  player->Hide();
  tower->ClearBricks();
  SwitchStatus(StartGame);
}

void BrickManager::OnBrickClick(const Ref<Brick>& brick) {
  if (IsPlaying() && tower->Break(brick)) SetScore(score_ + 1);
}

void BrickManager::SetScore(int score) {
  constexpr int kReportedSteps = 10;
  score_ = score;
  if (score > 0 && score % kReportedSteps == 0) NetworkStatsSender::instance->SubmitAmount(score, true);
  MyUtils::SetScore(score);
  onScoreChanged(score);
}

// --- The end of a run ---

// Off the side; or down beside the tower, too near to it to get there.
bool BrickManager::HasFallen() const {
  constexpr float kSide = 4.5f;
  return std::abs(player->object->Position().x) > kSide || moveCamera->HasLost(player->object);
}

void BrickManager::OfferRevive() {
  player->Burst();
  currStatus = PauseGame;  // the screen stays as it is, below the offer
  OneMoreChanceController::instance->Activate(
      this, [this] { reviving_ = Run(Revive()); }, [this] { GameOver(); });
}

// Whoever watched a video stands: on a full row of a fresh tower, whatever hung loose before.
Routine BrickManager::Revive() {
  constexpr float kGrowSeconds = 0.5f, kHangSeconds = 0.5f, kRadius = 0.9f;
  const float standing = moveCamera->object->Position().y + moveCamera->below;
  const int top = int(std::lround(standing - kRadius));
  player->Appear({0, float(top) + kDropHeight});
  tower->BuildBelow(top);
  SwitchStatus(PlayGame);
  for (float scale = 0; scale < 1;) {
    co_await NextFrame();
    scale = std::min(1.0f, scale + Time().step / kGrowSeconds);
    player->object->SetLocalScale(scale);
  }
  co_await Seconds(kHangSeconds);
  player->Drop();
}

void BrickManager::GameOver() {
  NetworkStatsSender::instance->SubmitScore(score_, true);
  Sound::instance->Play(Sound::GameOver);
  player->Hide();
  tower->Pale();
  SwitchStatus(StartGame);
}

REGISTER(BrickManager, tower, player, moveCamera, onStatusChanged, onScoreChanged);

}  // namespace hexagon
