// The road of levels, and what can be opened from there.
#pragma once

#include "engine/ui/layout.h"
#include "games/match3/screens/popup.h"

namespace duvovorarevuvuvi {

enum MAP_LEVEL_STATUS { LOCKED, CURRENT, OPENED };

// A level on the road. Its number is its place among its siblings.
class UILevel : public Component {
 public:
  int level = 0;
  MAP_LEVEL_STATUS status = LOCKED;
  Ref<Image> background;
  Ref<Text> number;
  std::vector<Ref<Image>> stars;
  Ref<Sprite> openedBackgroundSprite, currentBackgroundSprite, lockedBackgroundSprite;
  std::vector<Color> numberColors;  // locked, current, opened
  Ref<Sprite> starGoldSprite, starGreySprite;

  void LevelClick();
  void Refuse();  // a locked one was tapped
  void OnStart() override;

 private:
  void CallPerson();
  Routine Bob(Ref<Object> person, Vec2 place);
};

class MapScene : public Component {
 public:
  Ref<PopupOpener> levelPopup, shopPopup, lifePopup, dailyRewardsPopup, luckySpinPopup, packagePopup;
  Ref<Text> starText;
  Ref<Object> foundTarget;  // leads back to the current level
  Ref<Object> levels;       // child n is the button of level n
  Ref<ScrollView> scroll;

  void CoinButtonClick() { OpenOnce(shopPopup); }
  void LifeButtonClick();
  void DailyRewardsButtonClick() { OpenOnce(dailyRewardsPopup); }
  void LuckySpinButtonClick() { OpenOnce(luckySpinPopup); }
  void PackageButtonClick() { OpenOnce(packagePopup); }
  void FoundTargetButtonClick();
  void OpenLevel(int level);  // unless its file is broken

  void OnStart() override;
  void OnFrame() override;
  bool OnBackKey() override;

 private:
  static void OpenOnce(const Ref<PopupOpener>& popup) {
    if (!popup->IsOpen()) popup->OpenPopup();
  }
  Ref<Object> CurrentLevel() const;
};

// Makes the land and the road from a table that says what stands where. It begins anew above its end and
// on both sides, so that it fills windows of any width. Its parent, which scrolls, becomes as high as the
// road.
class MapLand : public Component {
 public:
  Ref<TextAsset> layout;
  Ref<Object> levels, levelButton;  // where the buttons go; the template of one
  void OnCreate() override;

 private:
  struct Thing {
    std::string kind, what;  // a picture or, of the ground, a colour
    Vec2 place;              // canvas units, from the middle of the road's foot
    bool isMirrored;
  };
  std::vector<Thing> ReadLayout() const;
  void Put(const Thing& thing, float up);
};

}  // namespace duvovorarevuvuvi
