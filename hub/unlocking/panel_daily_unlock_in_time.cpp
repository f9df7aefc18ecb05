#include "hub/unlocking/panel_daily_unlock_in_time.h"

#include "engine/core/strings.h"
#include "hub/host/loader.h"
#include "hub/unlocking/daily_packs_controller.h"
#include "hub_services/ads/ad_networks_manager.h"

namespace kivora {

namespace {

constexpr double kRefreshSeconds = 0.25;

void Show(const Ref<Object>& part, bool isShown) {
  if (part) part->SetActive(isShown);
}
void Show(const Ref<Text>& part, bool isShown) {
  if (part) part->object->SetActive(isShown);
}
void Write(const Ref<Text>& to, const std::string& text) {
  if (to) to->text = text;
}

}  // namespace

void PanelDailyUnlockInTime::UpdateValues(const std::string& gameId, int order, bool isLast) {
  _gameId = gameId;
  _offset = order;
  Show(card, !isLast);
  Show(_textGameName, !isLast);
  Show(_textTimer, !isLast);
  Show(_textOther, isLast);
  if (_buttonUnlockNow) _buttonUnlockNow->object->SetActive(false);
  if (isLast) {
    if (counting_) counting_->Stop();
    return Write(_textOther, Replaced(Replaced(_strOther, "%COUNT%", std::to_string(order)), "\\n", "\n"));
  }
  Ref<GameEntry> entry = Loader::instance->GetGameEntryByName(gameId);
  if (!entry) {
    Log("No game ", gameId);
    return object->SetActive(false);
  }
  if (_imageGameIcon) _imageGameIcon->sprite = entry->icon;
  Write(_textGameName, UpperCase(entry->displayName));
  SetTime();
  if (!counting_ || !counting_->IsRunning())
    counting_ = Every(kRefreshSeconds, [this] { Count(); });  // ends when the panel is hidden
}

// Time has passed while a game ran.
void PanelDailyUnlockInTime::OnEnable() {
  if (!_gameId.empty()) SetTime();
}

void PanelDailyUnlockInTime::Count() {
  SetTime();
  if (DailyPacksController::instance->singleAutoUnlock()) CheckUnlock();
}

void PanelDailyUnlockInTime::SetTime() {
  DailyPacksController& daily = *DailyPacksController::instance;
  const bool isFirst = _offset == 0;
  const TimeSpan wait = std::chrono::seconds(daily.TimeForUnlockGame(_gameId));
  const TimeSpan left = isFirst ? daily.timeToNextUnlock() : wait;
  const bool isDue = isFirst && left <= TimeSpan(0);

  Write(_textTimer, isDue ? _strClaim : _strUnlocksIn + DailyPacksController::FormatTimeSpan(left));
  if (_textTimer && !isDue) _textTimer->color = isFirst ? _colorCounting : _colorTime;
  Write(caption, isDue ? captionClaim : isFirst ? captionCounting : captionLater);
  if (claimButton) claimButton->interactable = isDue;
  if (progress) {
    progress->object->Parent()->SetActive(isFirst);
    progress->fill =
        wait > TimeSpan(0) ? std::clamp(1 - float(left.count()) / float(wait.count()), 0.0f, 1.0f) : 1;
  }
  if (!_buttonUnlockNow) return;
  const bool isInTime = left <= std::chrono::seconds(daily.SECONDS_TO_ALLOW_REWARDED());
  _buttonUnlockNow->object->SetActive(isFirst && !isDue && isInTime && AdNetworksManager::instance &&
                                      AdNetworksManager::instance->RewardedVideoLoaded());
}

void PanelDailyUnlockInTime::CheckUnlock() {
  if (_offset == 0) DailyPacksController::instance->OfferIfDue(_gameId);
}

void PanelDailyUnlockInTime::OnUnlockNow() {
  const double left = framework::SecondsOf(DailyPacksController::instance->timeToNextUnlock());
  const int atMost = DailyPacksController::instance->SECONDS_TO_ALLOW_REWARDED();
  Log("###OnUnlockNow  ", left, "  ", atMost);
  if (left > atMost) return;
  Log("###OnUnlockNow  SHOW REWARDED");
  // By the time of the answer the panel may show the next game.
  AdNetworksManager::instance->ShowRewardedVideo([gameId = _gameId](bool isWatched) {
    if (!isWatched) return;
    DailyPacksController::instance->UnlockNewGame(true);
    DailyPacksController::instance->ShowUnlockedWindow(gameId);
  });
}

REGISTER(PanelDailyUnlockInTime, _imageGameIcon, _textGameName, _textTimer, _textOther, _buttonUnlockNow,
         _strClaim, _strUnlocksIn, _strOther, _colorCounting, _colorTime, card, claimButton, progress,
         caption, captionCounting, captionLater, captionClaim, OnClick, OnUnlockNow);

}  // namespace kivora
