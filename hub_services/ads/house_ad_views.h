// What house ads look like: the banner strip and the full-screen pages.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/image.h"
#include "engine/ui/widgets.h"
#include "hub_services/ads/house_ads.h"

namespace kivora {

// Presents one game.
class HouseAd : public Component {
 public:
  Ref<Image> picture;
  Ref<Text> gameName, sentence;
  Ref<Object> openButton;  // hidden when nobody opens games
  Event<> onClicked;

  void Present(const AdvertisedGame& game);
  const std::string& GameId() const { return game_.id; }
  virtual void Open();

 protected:
  AdvertisedGame game_;
};

// The strip lies over the game's own canvases, so it darkens by itself with their scrims. It stands beside a
// run that may be lost: whoever taps it is asked first.
class HouseBanner : public HouseAd {
 public:
  Ref<Image> shade;
  Ref<Object> question;  // the template of a HouseAd that opens the game

  void Open() override;
  void OnEnable() override { OnLateFrame(); }  // an open window darkens it from its first frame on
  void OnLateFrame() override;
};

// Covers the screen until it is closed. The one with a reward can be closed before it is earned, too.
class HouseAdPage : public HouseAd {
 public:
  float secondsToReward = 0;  // 0: there is none
  Ref<Text> countdown;
  Ref<Image> progress;
  Ref<Button> collect;  // closes the page once the reward is earned
  Event<> onEarned, onClosed;

  void Close();
  void Open() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnQuit() override;  // whoever has watched it to its end gets the reward
  bool OnBackKey() override;

 private:
  bool IsEarned() const { return watched_ >= secondsToReward; }
  float watched_ = 0;  // real seconds
  bool isClosed_ = false;
};

}  // namespace kivora
