#include "hub/unlocking/panel_locked_daily_games.h"

#include <algorithm>

#include "engine/store/preferences.h"
#include "engine/ui/layout.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/host/loader.h"
#include "hub/unlocking/daily_packs_controller.h"
#include "hub_services/analytics/remote_values.h"

namespace kivora {

namespace {
constexpr const char* kSavedCount = "gamesShow";
constexpr const char* kRemoteCount = "games_to_unlock_visible";
constexpr float kBelowLastCard = 24;  // its frame needs room, where no line of text follows

bool IsMade(const std::string& gameId) {
  Ref<GameEntry> entry = Loader::instance->GetGameEntryByName(gameId);
  return entry && Loader::IsAvailable(*entry);
}
}  // namespace

void PanelLockedDailyGames::OnCreate() {
  _prefab->object->SetActive(false);
  if (Ref<LayoutItem> item = Get<LayoutItem>()) _elmntHeight = item->minSize.y;
}

void PanelLockedDailyGames::OnStart() {
  _isInited = true;
  DailyPacksController::instance->onUnlockPack.Add(this, &PanelLockedDailyGames::OnUnlock);
  GeneratePanels();
  if (Remote().isUpdated) HearRemoteCount();
  else Remote().onUpdated.Add(this, &PanelLockedDailyGames::HearRemoteCount);
}

void PanelLockedDailyGames::OnEnable() {
  if (_isInited) UpdateSoon();
}

// A count may have been heard of while a game ran.
void PanelLockedDailyGames::UpdateSoon() {
  After(0, [this] { _isPanelsGenerated ? UpdatePanels() : GeneratePanels(); });
}

// --- How many there are ---

int PanelLockedDailyGames::VisibleSaved() const { return Stored().GetInt(kSavedCount, _visiblePanels); }
int PanelLockedDailyGames::VisibleRemote() const { return Remote().GetValue(kRemoteCount, VisibleSaved()); }

void PanelLockedDailyGames::HearRemoteCount() {
  Stored().SetInt(kSavedCount, VisibleRemote());
  UpdateSoon();
}

void PanelLockedDailyGames::GeneratePanels() {
  if (!_isPanelsGenerated || (VisibleRemote() != 0 && _panels.empty())) Generate();
  After(0, [this] { UpdatePanels(); });
}

void PanelLockedDailyGames::Generate() {
  if (const int visible = VisibleRemote(); visible > 0) {
    Log("panels=", visible);
    const DailyPacksController& daily = *DailyPacksController::instance;
    const int locked = int(daily.gamesToUnlock().size()) - daily.gamesUnlocked();
    auto copy = [this] {
      return _prefab->object->Copy(_prefab->object->Parent())->Get<PanelDailyUnlockInTime>();
    };
    _panels.clear();
    for (int i = 0; i < std::min(visible, locked); ++i) _panels.push_back(i == 0 ? _prefab : copy());
    if (!_panelLast) _panelLast = copy();
    _panelLast->object->MoveToFront();
    _isPanelsGenerated = true;
  }
  if (UIController::instance) UIController::instance->UpdatePanels();
  UpdatePanels();
}

// --- Which games they show ---

std::vector<std::string> PanelLockedDailyGames::LockedGames() const {
  std::vector<std::string> locked;
  for (const std::string& id : DailyPacksController::instance->gamesToUnlock()) {
    if (!DailyPacksController::instance->IsGameUnlocked(id)) locked.push_back(id);
  }
  if (!locked.empty() && Loader::instance->GetGameEntryByName(locked.front()) && !IsMade(locked.front()))
    locked.clear();
  return locked;
}

void PanelLockedDailyGames::UpdatePanels() {
  if (!_isPanelsGenerated) return Log("CANTUPDATE!!!!!!!!!");
  const std::vector<std::string> locked = LockedGames();
  const size_t shown = std::min({_panels.size(), locked.size(), size_t(std::max(0, VisibleRemote()))});
  for (size_t i = 0; i < _panels.size(); ++i) {
    _panels[i]->object->SetActive(i < shown);
    if (i < shown) _panels[i]->UpdateValues(locked[i], int(i), false);
  }
  const int more =
      int(std::count_if(locked.begin() + std::min(locked.size(), _panels.size()), locked.end(), IsMade));
  const bool areMore = showsRest_ && more > 0;
  _panelLast->object->SetActive(areMore);
  _panelLast->UpdateValues("", more, true);
  if (Ref<LineLayout> line = Get<LineLayout>())
    line->padding.bottom = shown > 0 && !areMore ? kBelowLastCard : 0;
  if (Ref<LayoutItem> item = Get<LayoutItem>())
    item->minSize.y = _elmntHeight * float(shown + (areMore ? 1 : 0)) / float(std::max(1, columns));
}

int PanelLockedDailyGames::ShownGames() const {
  return int(std::count_if(_panels.begin(), _panels.end(),
                           [](const auto& panel) { return panel->object->IsActive(); }));
}

void PanelLockedDailyGames::ShowRest(bool isShown) {
  showsRest_ = isShown;
  if (_isPanelsGenerated) UpdatePanels();
}

REGISTER(PanelLockedDailyGames, _prefab, columns, _visiblePanels);

}  // namespace kivora
