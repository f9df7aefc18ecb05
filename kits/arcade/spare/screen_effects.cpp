#include "kits/arcade/spare/screen_effects.h"

namespace arcade {

// --- Effects ---

Routine GUIEffect::StartEffect() {
  if (secondsToWaitToStart > 0) co_await RealSeconds(secondsToWaitToStart);
  co_await Effect();
}
Routine GUIEffect::Effect() { co_await NextFrame(); }
void GUIEffect::OnFrame() {
  if (isExecuting) EffectUpdate();
}

Routine LastingEffect::Effect() {
  isFinished = false;
  isExecuting = true;
  Begin();
  co_await NextFrame();
}
void LastingEffect::Finish() {
  isExecuting = false;
  isFinished = true;
}

void Enlarge::OnCreate() {
  const Ref<Enlarge> first = Get<Enlarge>();  // has made the element small by now
  finalSize_ = first.Get() == this ? object->LocalScale().xy() : first->finalSize_;
}
void Enlarge::OnEnable() { object->SetLocalScale(0); }
Routine Enlarge::StartEffect() {
  object->SetLocalScale(0);
  return Effect();
}
void Enlarge::EffectUpdate() {
  const float beyond = reachedMaxDilatation_ ? 0 : maxDilatationOffset;
  const Vec2 aim = finalSize_ + Vec2{beyond, beyond};
  const Vec2 scale = MoveTowards(object->LocalScale().xy(), aim, enlargmentVelocity * Time().realStep);
  object->SetLocalScale({scale, 1});
  if (scale != aim) return;
  if (reachedMaxDilatation_) OnFinalSize();
  else reachedMaxDilatation_ = true;
}

// --- Elements and their window ---

Routine GUIElement::Spawn() {
  co_await RealSeconds(secondsToWaitToStart);  // a frame at least: then its effects have seen its own size
  for (const Ref<GUIEffect>& effect : std::vector<Ref<GUIEffect>>(spawnEffects))
    co_await effect->StartEffect();
}
void GUIElement::Disappear() {
  if (!object->IsActive()) return;  // the game has hidden it
  for (const Ref<GUIEffect>& effect : spawnEffects) effect->isExecuting = false;
  if (disappearEffects.empty() && !originalAlpha_) {
    if (!Get<Group>()) Add<Group>();
    originalAlpha_ = std::exchange(Get<Group>()->alpha, 0);
  }
  for (const Ref<GUIEffect>& effect : disappearEffects) effect->Run(effect->StartEffect());
}
void GUIElement::Appear() {
  for (const Ref<GUIEffect>& effect : disappearEffects) {
    if (effect->isExecuting || effect->isFinished) effect->Reset();
    effect->isExecuting = false;
  }
  if (originalAlpha_) Get<Group>()->alpha = *std::exchange(originalAlpha_, std::nullopt);
  if (object->IsActive()) Run(Spawn());
}
void GUIElement::OnDisable() {
  for (const auto* effects : {&spawnEffects, &disappearEffects}) {
    for (const Ref<GUIEffect>& effect : *effects) effect->Reset();
  }
}

void GUICanvas::ActivateCanvas() {
  if (object->IsActiveSelf()) OnEnable();
  else object->SetActive(true);
}
void GUICanvas::OnEnable() {
  StopRoutines();
  SetInteractable(true);
  for (const Ref<GUIElement>& element : object->GetAllBelow<GUIElement>()) element->Appear();
}
void GUICanvas::DeactivateCanvas() { Run(Leave()); }
Routine GUICanvas::Leave() {
  SetInteractable(false);
  for (const Ref<GUIElement>& element : object->GetAllBelow<GUIElement>()) element->Disappear();
  co_await RealSeconds(secondsToWaitBeforeDeactivating);
  object->SetActive(false);
}
void GUICanvas::SetInteractable(bool interactable) {
  for (const Ref<Button>& button : object->GetAllBelow<Button>()) button->interactable = interactable;
}

// --- Menus ---

void MenuManager::OnCreate() {
  Latest::OnCreate();
  for (const auto& [name, menu] : menus) menu->SetActive(false);
  Open(startMenu);
}
void MenuManager::Open(const std::string& name) {
  auto menu = menus.find(name);
  if (menu == menus.end()) return LogError("There is no menu \"", name, "\"");
  menu->second->SetActive(true);
  if (std::find(current_.begin(), current_.end(), name) == current_.end()) current_.push_back(name);
}
void MenuManager::CloseByName(const std::string& name) {
  if (auto menu = menus.find(name); menu != menus.end()) menu->second->SetActive(false);
  std::erase(current_, name);
}
void MenuManager::CloseFirst() {
  if (!current_.empty()) CloseByName(std::string(current_.front()));
}
void MenuManager::CloseLast() {
  if (!current_.empty()) CloseByName(std::string(current_.back()));
}

REGISTER(GUIEffect, secondsToWaitToStart);
REGISTER(Enlarge, enlargmentVelocity, maxDilatationOffset);
REGISTER(Pulsate);
REGISTER(GUIElement, secondsToWaitToStart, spawnEffects, disappearEffects, Disappear);
REGISTER(GUICanvas, secondsToWaitBeforeDeactivating, ActivateCanvas, DeactivateCanvas);
REGISTER(MenuManager, menus, startMenu, Open, CloseByName, CloseFirst, CloseLast);

}  // namespace arcade
