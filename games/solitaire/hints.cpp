#include "games/solitaire/hints.h"

#include "games/solitaire/ads.h"
#include "games/solitaire/card_controller.h"
#include "games/solitaire/gameplay_controller.h"
#include "games/solitaire/screens.h"
#include "games/solitaire/settings.h"
#include "games/solitaire/sounds.h"
#include "hub_services/ads/ad_networks_manager.h"

namespace SolitaireVelisk {

using kivora::AdNetworksManager;

// --- Hints ---

void HintController::OnStart() {
  if (_isAutoHint) Every(1, [this] { CheckAutoHint(); });
}

void HintController::CheckAutoHint() {
  const Ref<CardController> table = CardController::instance;
  const double since = std::max(table->lastMoveTime, _timeLastHint);
  const bool isPlaying = GameplayController::instance->state() == GameState::PLAYING;
  if (!isPlaying || !Popup::AllOpen().empty() || !table->isCheckActionAllowed() ||
      Time().now - since <= _timeToHint)
    return;
  if (SettingsController::instance->sett_isAutoHints.value()) ShowHint(false);
}

void HintController::ShowHint(bool isCheckNoMoves) {
  const Ref<CardController> table = CardController::instance;
  if (table->isHintShowing()) return;
  _timeLastHint = Time().now;
  const Hint hint = table->FindHint();
  const Ref<UIController> ui = UIController::instance;
  switch (hint.kind) {
    case Hint::kNoMoves:
      if (isCheckNoMoves) table->NoMoreMoves();
      return;
    case Hint::kMove:
      ui->ShowHint(hint.move);
      table->FindCard(hint.move.card)->SetGlow(true);
      break;
    case Hint::kDraw:
      ui->ShowHint(*table->_hand, *table->_waste);
      break;
    case Hint::kResetWaste:
      ui->ShowHint(table->strHintResetWaste);
      table->_hand->SetGlow(true);
      break;
  }
  AudioController::instance->PlayHint();
}

// --- Finishing by itself ---

void HintController::AutoMove() {
  if (!isAutoMover()) _isAutoMover = Run(AutoMover());
}

Routine HintController::AutoMover() {
  Log("STArt autoPlay");
  const Ref<CardController> table = CardController::instance;
  constexpr int kMostMoves = 500;
  auto isReady = [] {
    return GameplayController::instance->state() == GameState::PLAYING &&
           !CardController::instance->isCardMoving();
  };
  for (int made = 0; made < kMostMoves; ++made) {
    co_await NextFrame();
    co_await Until(isReady);
    const std::vector<Move> moves = table->FindMoves();
    if (moves.empty() || !table->DropCardTo(table->FindCard(moves.front().card), moves.front().to)) break;
  }
}

// --- How many there are ---

void HintsCountController::OnStart() {
  Note("Initialize...");
  if (_isCheckAdsAvailable) Run(FollowVideos());
  ResetCount();
  SetUi();
}

Routine HintsCountController::FollowVideos() {
  while (!AdNetworksManager::instance || !AdNetworksManager::instance->GetRewardedVideo())
    co_await RealSeconds(0.33);
  Note("Subscribe to rewardedVideo status change");
  AdNetworksManager::instance->GetRewardedVideo()->onStatusChanged.Add(this, &HintsCountController::SetUi);
  SetUi();
}

void HintsCountController::OnDestroy() {
  SingletonMono::OnDestroy();
  if (!_isCheckAdsAvailable || !AdNetworksManager::instance) return;
  if (Ref<kivora::RewardedAdUnit> video = AdNetworksManager::instance->GetRewardedVideo())
    video->onStatusChanged.Remove(this, &HintsCountController::SetUi);
}

int HintsCountController::hintsCount() const {
  return DataManager::instance->GetInt("hintsCount", _hintsCountDefault);
}

void HintsCountController::SetHintsCount(int count) {
  count = std::max(count, 0);
  Note("Set hints count to ", count);
  DataManager::instance->SetInt("hintsCount", count);
  onChanged(count);
  SetUi();
}

void HintsCountController::ResetCount() {
  if (_isSetMinHintsOnStart && hintsCount() < _hintsCountOnStart) SetHintsCount(_hintsCountOnStart);
}

bool HintsCountController::isHintAvailable() const {
  const bool isVideoThere = AdNetworksManager::instance && AdNetworksManager::instance->RewardedVideoLoaded();
  return hintsCount() > 0 || (_isHintsForAds && isVideoThere);
}

void HintsCountController::ShowHint(std::function<void()> onHint, std::function<void()> onFail) {
  Note("Request Show hint!");
  _callbackHint = std::move(onHint);
  _callbackFail = std::move(onFail);
  if (hintsCount() > 0) {
    Note("Use 1 hint and show!");
    SetHintsCount(hintsCount() - 1);
    Trigger(true);
  } else if (_isHintsForAds) {
    Note("Show ads for hints!");
    AdNetworksManagerScore::instance->ShowRewardedVideo(
        [self = Ref<HintsCountController>(this)](bool isWatched) {
          if (self) self->OnWatched(isWatched);
        },
        _rewardedNameToUse);
  } else {
    Note("Can't show hints!");
    Trigger(false);
  }
}

void HintsCountController::OnWatched(bool isWatched) {
  Note(isWatched ? "Ads watched!" : "Ads NOT watched!");
  if (!isWatched) return Trigger(false);
  if (_isUseHintOnAdsWatched) Trigger(true);
  const int toAdd = _hinsPerAdsWatch - (_isUseHintOnAdsWatched ? 1 : 0);
  if (toAdd > 0) SetHintsCount(hintsCount() + toAdd);
}

void HintsCountController::Trigger(bool isHint) {
  Note("Trigger Hint ", isHint ? "Show" : "Fail", " callback");
  const std::function<void()> callback = isHint ? _callbackHint : _callbackFail;
  _callbackHint = _callbackFail = nullptr;
  if (callback) callback();
}

bool HintsCountController::isVideoNeeded() const {
  if (!_isHintsForAds || hintsCount() > 0) return false;
  return !_isCheckAdsAvailable ||
         (AdNetworksManager::instance && AdNetworksManager::instance->RewardedVideoLoaded());
}

void HintsCountController::SetUi() {
  const std::string count = std::to_string(hintsCount());
  if (_textCounter) _textCounter->text = count;
  if (_textMeshCounter) _textMeshCounter->text = count;
  const bool isVideo = isVideoNeeded();
  for (const Ref<Object>& shown : _objectsCounter) shown->SetActive(!isVideo);
  for (const Ref<Object>& shown : _objectsHintForAds) shown->SetActive(isVideo);
}

REGISTER(HintController, _timeToHint, _isAutoHint, AutoMove);
REGISTER(HintsCountController, _hintsCountDefault, _isHintsForAds, _hinsPerAdsWatch, _isUseHintOnAdsWatched,
         _isSetMinHintsOnStart, _hintsCountOnStart, _isCheckAdsAvailable, _rewardedNameToUse, _textCounter,
         _textMeshCounter, _objectsCounter, _objectsHintForAds, _isLog, onChanged);

}  // namespace SolitaireVelisk
