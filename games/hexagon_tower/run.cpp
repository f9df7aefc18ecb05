#include "games/hexagon_tower/run.h"

#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/one_more_chance.h"

namespace hexagon {

using arcade::OneMoreChanceController;
using kivora::NetworkStatsSender;
using enum BrickManager::GameStatus;

namespace {

double RealMilliseconds() { return Time().realNow * 1000; }

}  // namespace

void BrickManager::OnCreate() {
  BaseController::OnCreate();
  instance = this;
  constexpr int kColors = 30;
  for (int i = 0; i < kColors; ++i) listColors.push_back(HSBColor{float(i) / kColors, 0.3f, 0.8f}.ToColor());
}

void BrickManager::OnStart() {
  BaseController::OnStart();
  scoreTxt->text = Join(MyUtils::GetScore());
  bestTxt->text = Join(MyUtils::GetBestScore());
  ShowSound();
  CUtils::ShowBannerAd();
}

void BrickManager::OnDestroy() { Time().scale = 1; }

void BrickManager::OnFrame() {
  DropLostBricks();
  if (IsPlaying()) HasFallen() ? OfferRevive() : GrowTower();
}

// --- Screens ---

void BrickManager::SwitchStatus(GameStatus status) {
  currStatus = status;
  startPanel->SetActive(status == StartGame);
  pausePanel->SetActive(status == PauseGame);
  playPanel->SetActive(status == PlayGame);
  if (status == PlayGame) {
    CUtils::CloseBannerAd();
  } else {
    CUtils::ShowInterstitialAd();
    CUtils::ShowBannerAd();
  }
}

void BrickManager::OnPlayClick() {
  Sound::instance->PlayButton();
  ResetGame();
  SetupGame();
  SwitchStatus(PlayGame);
}

void BrickManager::OnPauseClick() {
  if (!IsPlaying()) return;
  Sound::instance->PlayButton();
  SwitchStatus(PauseGame);
  Time().scale = 0;
}

void BrickManager::OnResumeClick() {
  Sound::instance->PlayButton();
  Time().scale = 1;
  SwitchStatus(PlayGame);
}

void BrickManager::OnHomeClick() {
  Sound::instance->PlayButton();
  Time().scale = 1;
  if (reviving_) reviving_->Stop();
  player->Hide();
  ClearBricks();
  SwitchStatus(StartGame);
}

void BrickManager::OnSoundClick() {
  Sound::instance->SetEnabled(!Sound::IsEnabled());
  ShowSound();
  PlayerPrefsManager::Save();
}

void BrickManager::ShowSound() {
  for (const Ref<Toggle>& toggle : {sound1, sound2}) toggle->SetSilently(Sound::IsEnabled());
}

// The second press within the toast's time keeps its promise.
void BrickManager::OnBackClick() {
  if (IsPlaying()) return AskToLeave::Ask();
  constexpr double kBetweenToasts = 4000;
  const double now = RealMilliseconds();
  if (now - lastBackTime_ <= kBetweenToasts) return App::Current().RequestQuit();
  lastBackTime_ = now;
  Toast::instance->ShowMessage("Press back again to quit!", 1.5f);
}

// --- The tower ---

void BrickManager::ResetGame() {
  SetScore(0);
  colorIndex = Dice().Below(int(listColors.size()));
  OneMoreChanceController::instance->ResetState();
  player->Begin({0, 1.2f});
  moveCamera->ReturnToTop();
  ClearBricks();
}

void BrickManager::SetupGame() {
  constexpr int kPatternsAtStart = 10;
  currentRow = 0;
  for (int i = 0; i < kPatternsAtStart; ++i) SpawnARow();
}

void BrickManager::ClearBricks() {
  for (const Ref<Brick>& one : listBricks) one->object->Destroy();
  listBricks.clear();
}

void BrickManager::SpawnARow() {
  std::string pattern(Dice().Pick(brickResources));
  if (Dice().Chance(0.5)) pattern = Reverse(pattern);
  SpawnBricks(pattern, currentRow);
  currentRow -= CountRows(pattern);
  colorIndex = (colorIndex + 1) % int(listColors.size());
}

void BrickManager::SpawnBricks(std::string_view pattern, int row) {
  for (const BrickInfo& info : GetBricks(pattern)) {
    const Vec2 corner{info.position.x - kColumns / 2.0f, info.position.y + float(row)};
    Ref<Brick> made = brick->CopyAt(corner, brickRegion)->Get<Brick>();
    made->row = row;
    made->InitBrick(info.cells, info.position, listColors[size_t(colorIndex)]);
    made->SetLive(IsNear(made));
    made->onClicked.Add(this, &BrickManager::OnBrickClick);
    listBricks.push_back(made);
  }
}

float BrickManager::DepthBelowPlayer(const Ref<Brick>& one) const {
  return player->object->Position().y - one->object->Position().y;
}
bool BrickManager::IsNear(const Ref<Brick>& one) const {
  constexpr float kReach = 7;
  return DepthBelowPlayer(one) < kReach;
}

void BrickManager::OnBrickClick(const Ref<Brick>& one) {
  if (!IsPlaying()) return;
  Sound::instance->Play(Sound::Break);
  ShowExplodeEffect(one);
  RemoveBrick(one, true);
}

void BrickManager::RemoveBrick(const Ref<Brick>& one, bool isTapped) {
  if (std::erase(listBricks, one) == 0) return;  // tapped twice within a frame
  one->object->Destroy();
  if (isTapped) SetScore(score_ + 1);
  UpdateBricks();
}

void BrickManager::UpdateBricks() {
  if (listBricks.empty()) return LogWarning("Count = 0!");
  for (const Ref<Brick>& one : listBricks) {
    if (!one->isLive && IsNear(one)) one->SetLive(true);
  }
  GrowTower();
}

// Also between two taps: the hexagon may come down several rows at once, from a pillar that is left.
void BrickManager::GrowTower() {
  constexpr float kTowerBelowPlayer = 10;
  while (!listBricks.empty() && DepthBelowPlayer(listBricks.back()) < kTowerBelowPlayer) SpawnARow();
}

void BrickManager::DropLostBricks() {
  constexpr float kOutOfReach = 20;
  if (!player->object->IsActive()) return;
  std::vector<Ref<Brick>> lost;
  for (const Ref<Brick>& one : listBricks) {
    if (one->isLive && DepthBelowPlayer(one) > kOutOfReach) lost.push_back(one);
  }
  for (const Ref<Brick>& one : lost) RemoveBrick(one, false);
}

void BrickManager::ShowExplodeEffect(const Ref<Brick>& one) {
  for (const Ref<Cell>& cell : one->listCells) Burst(cell->object->Position(), one->GetColor());
}

Ref<Particles> BrickManager::Burst(Vec3 place, Color color) {
  Ref<Particles> bits = burst->CopyAt(place, brickRegion)->Get<Particles>();
  bits->color = color;
  return bits;
}

void BrickManager::SetScore(int score) {
  constexpr int kReportedSteps = 10;
  score_ = score;
  if (score > 0 && score % kReportedSteps == 0) NetworkStatsSender::instance->SubmitAmount(score, true);
  MyUtils::SetScore(score);
  scoreTxt->text = Join(score);
  bestTxt->text = Join(MyUtils::GetBestScore());
  if (score == 0) return;
  Tween::StopAll(scoreTxt->object);
  scoreTxt->object->SetLocalScale(1.12f);
  Tween::ScaleTo(scoreTxt->object, 1, 0.14f);
}

void BrickManager::PlayCollisSound() {
  constexpr double kBetweenSounds = 200;
  const double now = RealMilliseconds();
  if (now - lastTime_ <= kBetweenSounds) return;
  lastTime_ = now;
  Sound::instance->Play(Sound::Collis);
}

// --- The end of a run ---

// Off the side; or down beside the tower, too near to it to get there.
bool BrickManager::HasFallen() const {
  constexpr float kSide = 4.5f;
  return std::abs(player->object->Position().x) > kSide || moveCamera->HasLost(player->object);
}

void BrickManager::OfferRevive() {
  constexpr int kBits = 24;
  Burst(player->object->Position(), player->image->color)->Emit(kBits);
  player->Hide();
  currStatus = PauseGame;  // the screen stays as it is, below the offer
  OneMoreChanceController::instance->Activate(
      this, [this] { reviving_ = Run(Revive()); }, [this] { GameOver(); });
}

// Whoever watched a video stands: on a full row of a fresh tower, whatever hung loose before.
Routine BrickManager::Revive() {
  constexpr float kGrowSeconds = 0.5f, kHangSeconds = 0.5f, kRadius = 0.9f;
  const float standing = moveCamera->object->Position().y + moveCamera->below;
  const int top = int(std::lround(standing - kRadius));
  for (const Ref<Brick>& one : listBricks) {
    if (one->isLive) ShowExplodeEffect(one);
  }
  ClearBricks();
  SpawnBricks(brickResources[0], top);
  currentRow = top - 1;
  player->Appear({0, float(top) + 1.2f});
  GrowTower();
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
  SwitchStatus(StartGame);
  for (const Ref<Brick>& one : listBricks) one->Pale();
}

REGISTER(BrickManager, brick, burst, brickRegion, player, startPanel, pausePanel, playPanel, scoreTxt,
         bestTxt, sound1, sound2, moveCamera, OnPlayClick, OnPauseClick, OnResumeClick, OnHomeClick,
         OnSoundClick, OnBackClick);

}  // namespace hexagon
