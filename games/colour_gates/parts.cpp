#include "games/colour_gates/parts.h"

#include "games/colour_gates/ball.h"
#include "games/colour_gates/run.h"
#include "games/colour_gates/sounds.h"

namespace zorvane {

void Touchable::OnTriggerEnter(const Contact& contact) {
  if (TagManager::GetTag(contact.otherObject) == touchTargetTag) Touch(contact.otherObject);
}

// --- Parts of gates ---

bool Obstacle::IsOfCourse() const { return bool(object->GetAbove<SectionItem>()); }

void Block::SetColor(int index) {
  colorIndex = index;
  look->Wear(index);
}

// The colour of the first ball decides, whichever touches.
void Block::Touch(const Ref<Object>& toucher) {
  Ref<PlayerController> ball = PlayerController::instance;
  if (!ball) return;
  if (ball->colorIndex == colorIndex) {
    passed_ = Time().now;
    if (Ref<GateTune> tune = GateTune::instance; tune && toucher == ball->object) tune->PlayNext();
    return;
  }
  Log("Play 1 died at X:", ball->object->Position().x);
  if (Ref<PlayerController2> second = PlayerController2::instance)
    Log("Play 2 at X:", second->object->Position().x);
  toucher->Send("Die", object);
}

// Breathes while the ball is near, and flashes when it passes.
void Block::OnLateFrame() {
  constexpr float kNear = 4.6f, kFade = 1, kBreaths = 0.6f, kFlashSeconds = 0.3f;
  Ref<PlayerController> ball = PlayerController::instance;
  const bool isOpen = ball && ball->colorIndex == colorIndex;
  glow->SetEnabled(isOpen);
  if (!isOpen) return;
  const float away = Distance(ball->object->Position(), object->Position());
  const float breath = 0.75f + 0.25f * std::sin(float(Time().now) * kBreaths * 2 * kPi);
  const float flash = std::max(0.0f, 1 - float(Time().now - passed_) / kFlashSeconds);
  glow->color.a = std::max(flash, breath * std::clamp((kNear - away) / kFade, 0.0f, 1.0f));
}

void ObstacleBlock::Touch(const Ref<Object>& toucher) { toucher->Send("Die", object); }

// --- Things to take ---

void Pickup::OnStart() {
  if (Ref<GameController> run = GameController::instance) run->onGameOver.Add(this, &Pickup::OnGameOver);
}
void Pickup::ShowEffect() const {
  if (pickupEffect) pickupEffect->CopyAt(object->Position());
}

void ColorBall::OnStart() {
  Pickup::OnStart();
  std::set<int> numbers;
  for (int index : possibleColors) numbers.insert(GameController::instance->PaintOf(index).pattern + 1);
  std::string name = "changer-";
  for (int number : numbers) name += Join(number);
  const auto found = std::ranges::find(faces, name, [](const Ref<Sprite>& one) { return one->ShortName(); });
  if (found != faces.end()) face->sprite = *found;
}

void ColorBall::Touch(const Ref<Object>& toucher) {
  if (!Take()) return;
  toucher->Send("RandomColor", possibleColors);
  ShowEffect();
  GameController::GiveBack(object);
}

void Item::OnEnable() {
  Pickup::OnEnable();
  Run(PlayAnimation());
}

Routine Item::PlayAnimation() {
  Ref<Animation> player = Get<Animation>();
  if (!player) co_return;
  for (const Ref<AnimationClip>& clip : {spawnAnimation, idleAnimation}) player->AddClip(clip);
  if (spawnAnimation) {
    isSpawning = true;
    player->Play(spawnAnimation->Name());
    co_await Seconds(spawnAnimation->seconds);
    isSpawning = false;
  }
  if (idleAnimation) player->Play(idleAnimation->Name());
}

void Item::Touch(const Ref<Object>& toucher) {
  if (!Take()) return;
  for (const TouchFunction& call : touchFunctions) {
    if (call.functionName.empty() || call.targetTag.empty()) continue;
    if (call.targetTag == "TouchTarget") toucher->Send(call.functionName, object);
    else if (Ref<Object> target = TagManager::FindWithTag(call.targetTag))
      target->Send(call.functionName, call.functionParameter);
  }
  ShowEffect();
  PlayFrom(soundSourceTag, soundPickup);
  if (removeOnPickup) GameController::GiveBack(object);
}

void FinishBlock::Touch(const Ref<Object>&) {
  constexpr float kSeen = 0.5f;
  Ref<GameController> run = GameController::instance;
  if (!run || run->gameState != GameState::kRunning) return;
  run->gameState = GameState::kFinished;
  run->object->Send("Finish", kSeen);
  TagManager::FindWithTag("Player")->Send("BallExplode");
}

REGISTER(Touchable, touchTargetTag);
REGISTER(Block, colorIndex, look, glow);
REGISTER(ObstacleBlock);
REGISTER(Pickup, pickupEffect);
REGISTER(ColorBall, possibleColors, face, faces);
REGISTER_RECORD(TouchFunction, functionName, targetTag, functionParameter);
REGISTER(Item, touchFunctions, removeOnPickup, spawnAnimation, idleAnimation, isSpawning, soundPickup,
         soundSourceTag);
REGISTER(FinishBlock);

}  // namespace zorvane
