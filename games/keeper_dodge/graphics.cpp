#include "games/keeper_dodge/graphics.h"

#include "games/keeper_dodge/character.h"

namespace keeper {

// --- The field's colours ---

void GraphicsManager::OnStart() {
  const int count = int(colorTemplates.size());
  if (count < 2) Log("not enough color templates");
  if (count == 0) return;
  const int first = Dice().Below(count);
  Paint(colorTemplates[first], colorTemplates[first], 0);
  if (count > 1) Run(ChangeColors(first));
}

Routine GraphicsManager::ChangeColors(int current) {
  for (;;) {
    co_await Seconds(changeBGTimer);
    int next = current;
    while (next == current) next = Dice().Below(int(colorTemplates.size()));
    for (float lerper = 0; lerper < 1;) {
      lerper += Time().step / bgLerperTime;
      Paint(colorTemplates[current], colorTemplates[next], lerper);
      co_await NextFrame();
    }
    current = next;
  }
}

void GraphicsManager::Paint(const BgColorTemplate& from, const BgColorTemplate& to, float part) {
  AlphaFade->color = Mix(from.colorBottom, to.colorBottom, part);
  cam->background = Mix(from.colorTop, to.colorTop, part);
}

void GraphicsManager::ShowEffect(const Ref<Object>& effect, Vec3 position, float angle) {
  constexpr float kShown = 3;
  Ref<Object> shown = effect->CopyAt(position, object);
  if (angle != 0) shown->SetAngle(angle);
  After(kShown, [shown] {
    if (shown) shown->Destroy();
  });
}

// --- Small things that move ---

void TextBumperEffect::OnCreate() {
  normalTextScale_ = object->LocalScale();
  savedText_ = Get<Text>()->text;
}
void TextBumperEffect::OnEnable() {
  constexpr float kOver = 1;
  time_ = onEnableTrigger ? 0 : kOver;
  object->SetLocalScale(normalTextScale_);
}
void TextBumperEffect::OnFrame() {
  constexpr float kGrows = 0.15f;
  if (savedText_ != Get<Text>()->text) {
    savedText_ = Get<Text>()->text;
    time_ = 0;
  }
  time_ += Time().step;
  const float part = std::max(0.0f, 1 - std::abs(time_ / kGrows - 1));
  object->SetLocalScale(normalTextScale_ + Vec3(1, 1, 1) * (bumpvalue * part));
}

void SliderController::OnFrame() {
  constexpr float kOneWay = 1.25f;
  time_ = Wrap(time_ + Time().realStep, 2 * kOneWay);
  slider->Set(1 - std::abs(time_ / kOneWay - 1));
}

void DragHint::OnFrame() {
  Ref<KeeperManager> keeper = KeeperManager::instance;
  Ref<CharacterHitManager> core = CharacterHitManager::instance;
  if (keeper && keeper->isInput) object->SetActive(false);
  Get<Group>()->alpha = core && core->hasBeenHit ? 0 : 1;
}

Routine EyeCloseManager::Blink() {
  for (;;) {
    co_await Seconds(Dice().Int(5, 8));
    blink->Play();
  }
}

REGISTER_RECORD(BgColorTemplate, colorBottom, colorTop);
REGISTER(GraphicsManager, hitParticle, specialHitRing, specialArrowParticle, plusOneEffect, colorTemplates,
         AlphaFade, changeBGTimer, bgLerperTime, cam);
REGISTER(TextBumperEffect, bumpvalue, onEnableTrigger);
REGISTER(SliderController, slider);
REGISTER(DragHint);
REGISTER(EyeCloseManager, blink);

}  // namespace keeper
