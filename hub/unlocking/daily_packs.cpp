#include "hub/unlocking/daily_packs.h"

#include "engine/app.h"
#include "hub/host/loader.h"
#include "hub/unlocking/daily_packs_controller.h"
#include "hub/unlocking/panel_show_animation.h"

namespace kivora {

namespace {
Ref<DailyPacksController> Daily() { return DailyPacksController::instance; }
}  // namespace

// --- Timer and button ---

void DailyPacksTimer::OnStart() {
  isStarted_ = true;
  Refresh();
}
void DailyPacksTimer::OnEnable() {
  Every(0.25, [this] {
    if (IsEnabled()) Refresh();
  });
}
void DailyPacksTimer::Refresh() {
  if (!isStarted_) return;
  Get<Text>()->text = Daily()->isCanUnlockNewGame() ? "CLAIM" : Daily()->timeToNextPackString();
}

void DailyPacksButton::OnStart() {
  Check();
  if (object->IsActive()) Daily()->onUnlockPack.Add(this, &DailyPacksButton::Check);
}
void DailyPacksButton::Check() {
  const bool isUsed = Daily() && Daily()->isUseGamesUnlocking();
  if (!isUsed || Daily()->packsUnlocked() >= int(Daily()->gamePacks().size())) object->SetActive(false);
}

// --- One game, one pack ---

void DailyPacksGameOpenPanel::Activate(const std::string& gameId) {
  if (Ref<GameEntry> entry = Loader::instance->GetGameEntryByName(gameId)) {
    _textGame->text = entry->displayName;
    _imageGame->sprite = entry->icon;
  }
  object->SetActive(true);
}

void DailyPackItemPanel::Init(int index) {
  const GamesPack& pack = Daily()->gamePacks().at(size_t(index));
  const GamePackTypeData look = Daily()->GetPackTypeData(pack.type);
  _id = index;
  _textDay->text = Join("Day ", index + 1);
  _textPack->text = pack.name;
  _image->sprite = look.sprite;
  _imageBack->color = look.color;
  CheckState();
}

void DailyPackItemPanel::CheckState() {
  _claimedPanel->SetActive(_id < Daily()->packsUnlocked());
  SetEnlarged(_id == Daily()->packsUnlocked());
}

void DailyPackItemPanel::SetEnlarged(bool isSelected) {
  _imageBack->object->SetSize(isSelected ? _sizeSelected : _sizeNormal);
}

void DailyPackItemPanel::OnClickClose() {
  if (Ref<PanelShowAnimation> animation = Get<PanelShowAnimation>()) animation->Disable();
}

// --- The screen ---

void PanelDailyPacks::Generate() {
  for (int i = 0; i < int(Daily()->gamePacks().size()); ++i) {
    Ref<Object> card = _itemPrefab->object->Copy(_content);
    card->SetLocalScale(1);
    card->SetActive(true);
    _items.push_back(card->Get<DailyPackItemPanel>());
    _items.back()->Init(i);
  }
  CheckStates();
}

void PanelDailyPacks::OnEnable() {
  RefreshButton();
  Every(0.25, [this] { RefreshButton(); });
}

// The row of cards stands in the middle of a screen that is wider.
void PanelDailyPacks::OnFrame() {
  const Ref<Object>& view = _scroll->object;
  view->SetSize({std::min(object->Size().x, _content->Size().x), view->Size().y});
}

void PanelDailyPacks::RefreshButton() {
  if (!claimButton) return;
  claimButton->object->SetActive(Daily()->packsUnlocked() < int(Daily()->gamePacks().size()));
  claimButton->interactable = Daily()->isCanUnlockNewGame();
}

void PanelDailyPacks::CheckStates() {
  for (const Ref<DailyPackItemPanel>& item : _items) item->CheckState();
  if (_items.empty()) return;
  const float target = float(Daily()->packsUnlocked()) / float(_items.size());
  Log(_scroll->Normalized().x);
  Log(target);
  if (scrolling_) scrolling_->Stop();
  scrolling_ = Run(ScrollTo(target));
}

Routine PanelDailyPacks::ScrollTo(float target) {
  constexpr float kSeconds = 0.3f;
  for (float elapsed = 0; elapsed < kSeconds; elapsed += Time().step) {
    const Vec2 present = _scroll->Normalized();
    _scroll->SetNormalized({std::lerp(present.x, target, elapsed / kSeconds), present.y});
    co_await NextFrame();
  }
}

void PanelDailyPacks::OnClickClaim() {
  if (!Daily()->UnlockNewPack()) return;
  RefreshButton();
  Run(Present(Daily()->gamePacks().at(size_t(Daily()->packsUnlocked() - 1)).gameIds));
}

Routine PanelDailyPacks::Present(std::vector<std::string> gameIds) {
  for (size_t i = 0; i < gameIds.size(); ++i) {
    Log("i=", i);
    _panelOpenGame->Activate(gameIds[i]);
    CheckStates();
    while (_panelOpenGame->object->IsActive()) co_await NextFrame();
    co_await NextFrame();
  }
}

void PanelDailyPacks::OnClickClose() { Get<PanelShowAnimation>()->Disable(); }

REGISTER(DailyPacksTimer);
REGISTER(DailyPacksButton);
REGISTER(DailyPacksGameOpenPanel, _imageGame, _textGame, onClose);
REGISTER(DailyPackItemPanel, _textDay, _textPack, _image, _imageBack, _claimedPanel, _sizeNormal,
         _sizeSelected, OnClickClose);
REGISTER(PanelDailyPacks, _content, _itemPrefab, _panelOpenGame, _scroll, claimButton, OnClickClaim,
         OnClickClose);

}  // namespace kivora
