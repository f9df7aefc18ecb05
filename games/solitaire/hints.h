// Help for the player: a hint, how many there are, and the end of a game that plays itself.
#pragma once

#include "engine/ui/text.h"
#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

class HintController : public SingletonMono<HintController> {
 public:
  float _timeToHint = 30;  // seconds without a move or a hint
  bool _isAutoHint = false;

  // Without a move, says so if asked to.
  void ShowHint(bool isCheckNoMoves);
  // Makes the best moves until none is left.
  void AutoMove();
  void StopAutoMove() {
    if (_isAutoMover) _isAutoMover->Stop();
  }
  bool isAutoMover() const { return _isAutoMover && _isAutoMover->IsRunning(); }

  void OnStart() override;

 private:
  void CheckAutoHint();
  Routine AutoMover();
  double _timeLastHint = 0;
  Ref<Task> _isAutoMover;
};

// Hints are counted over all games; each deal brings the count up to one. Further ones cost a video.
class HintsCountController : public SingletonMono<HintsCountController> {
 public:
  int _hintsCountDefault = 1;
  bool _isHintsForAds = true;
  int _hinsPerAdsWatch = 1;
  bool _isUseHintOnAdsWatched = true;  // one of them shows at once
  bool _isSetMinHintsOnStart = true;
  int _hintsCountOnStart = 1;
  bool _isCheckAdsAvailable = false;  // the video's sign shows only when one is there
  std::string _rewardedNameToUse;
  Ref<Text> _textCounter, _textMeshCounter;
  std::vector<Ref<Object>> _objectsCounter, _objectsHintForAds;  // one or the other is shown
  bool _isLog = false;
  Event<int> onChanged;

  int hintsCount() const;
  void SetHintsCount(int count);
  void ResetCount();
  bool isHintAvailable() const;  // a counted one, or a video that brings one
  // Neither callback runs when a video is needed and none is there.
  void ShowHint(std::function<void()> onHint, std::function<void()> onFail = {});

  void OnStart() override;
  void OnDestroy() override;

 private:
  Routine FollowVideos();
  void OnWatched(bool isWatched);
  void Trigger(bool isHint);
  void SetUi();
  bool isVideoNeeded() const;
  template <class... Parts>
  void Note(const Parts&... parts) const {
    if (_isLog) Log("### [HintsCountController]: ", parts...);
  }
  std::function<void()> _callbackHint, _callbackFail;
};

}  // namespace SolitaireVelisk
