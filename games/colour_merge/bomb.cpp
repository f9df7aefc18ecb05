#include "games/colour_merge/bomb.h"

#include "games/colour_merge/grid.h"
#include "games/colour_merge/run.h"

namespace merge {

// --- In the hand ---

void Bomb::OnFrame() {
  if (exploded_) return;
  if (!Time().IsHalted()) {
    if (Touches().WentDown() && IsClickingMe()) {
      Tween::StopAll(object);
      hasToFollowMouse_ = true;
      hasTravelled_ = false;
      SoundsManager::instance->Play(pickSound);
    }
    if (hasToFollowMouse_) FollowFinger();
  }
  if (hasToFollowMouse_ && !Touches().IsDown()) Release();  // also when a window takes it out of the hand
}

bool Bomb::IsClickingMe() const {
  constexpr float kReach = 1.2f;
  return !Touches().IsOverUi() &&
         Distance(Touches().Pointer().World().xy(), object->Position().xy()) <= kReach;
}

void Bomb::FollowFinger() {
  constexpr float kAboveFinger = 1, kDegreesPerSecond = 40;
  const Touch& finger = Touches().Pointer();
  hasTravelled_ = hasTravelled_ || Touches().IsDrag();
  if (!hasTravelled_) return;
  object->SetPosition(finger.World().xy() + Vec2{0, kAboveFinger});
  area->SetActive(true);
  area->Turn(kDegreesPerSecond * Time().step);
  piecesToDestroy_ = GetPiecesToDestroy();
  Grid::instance->ShowAimedAt(piecesToDestroy_);
}

// Beside the board it aims at nothing, so that it can be put back.
std::vector<Cell> Bomb::GetPiecesToDestroy() const {
  Ref<Grid> grid = Grid::instance;
  const Vec2 place = object->Position().xy();
  if (!grid->layout.Covers(place)) return {};
  return TouchedBy(grid->round.board, grid->layout, place, radius);
}

void Bomb::Release() {
  constexpr float kReturn = 0.1f;
  hasToFollowMouse_ = false;
  area->SetActive(false);
  if (Touches().Pointer().isCancelled) piecesToDestroy_.clear();
  Grid::instance->ShowAimedAt(piecesToDestroy_);
  if (piecesToDestroy_.empty()) Tween::MoveLocalTo(object, {}, kReturn);
  else Run(Explode());
}

// --- The blast ---

Routine Bomb::Explode() {
  constexpr float kFuse = 1.5f;
  exploded_ = true;
  object->SetParent(nullptr);  // it stays on the board when the window changes
  SoundsManager::instance->Play(fuseSound);
  animation->Play("bomb_pulsate");
  for (float left = kFuse; left > 0 && !Touches().WentDown(); left -= Time().step) co_await NextFrame();
  animation->Play("bomb_explosion_light");
}

void Bomb::OnBombExploded() {
  picture->SetActive(false);
  SoundsManager::instance->Play(blastSound);
  Ref<Grid> grid = Grid::instance;
  grid->ShowAimedAt({});
  grid->BlowAway(piecesToDestroy_);
  onBombExploded();
}

void Bomb::DestroySelf() { object->Destroy(); }

// --- The button ---

void BombButton::OnFrame() {
  Ref<PendryGameManager> run = PendryGameManager::instance;
  text->text = Join("x", run->currentMatch.bombsCount);
  Get<Button>()->interactable = run->CanSpawnBomb();
}

void BombButton::OnClick() {
  if (PendryGameManager::instance->CanSpawnBomb()) PendryGameManager::instance->SpawnBomb();
}

REGISTER(Bomb, picture, area, animation, radius, pickSound, fuseSound, blastSound, onBombExploded,
         OnBombExploded, DestroySelf);
REGISTER(BombButton, text, OnClick);

}  // namespace merge
