// The screens on which a player chooses a world and a level.
#pragma once

#include "kits/puzzle/levels/road.h"
#include "kits/puzzle/snap_scroll.h"

namespace puzzle {

class LevelChoice;

// One level to choose: solved, the newest open one, or locked. A game derives it to show more, such as a
// small picture of the level.
class LevelButton : public Component {
 public:
  Ref<Button> button;
  Ref<Text> number;
  int firstNumber = 1;  // what the first level is called
  Ref<Group> group;
  float lockedAlpha = 1;
  std::vector<Ref<Object>> whenSolved, whenNewest, whenOpen,
      whenLocked;                  // what shows; open: both of the others
  std::vector<Ref<Object>> stars;  // of a solved level
  int leastStars = 0;              // of a solved level that has none

  int level = 0;
  virtual void Show(const LevelRoad& road, int newLevel);
};

// Makes a button for each level of a road, on pages or in one list, and brings the newest one into view,
// unless the list begins at its top.
class LevelChoice : public Component {
 public:
  Ref<Object> button;         // the template, with a LevelButton
  Ref<SnapScrollRect> pages;  // none: the buttons stand as this object's layout places them
  int columns = 4, rows = 4;  // of a page
  Vec2 firstPlace, step;      // of a page's first button, from the left middle; from one to the next
  float pageWidth = 1080;
  bool beginsAtTop = false;
  Event<int> onChosen;  // an open level

  void Show(const LevelRoad& road);
  int Pages(const LevelRoad& road) const { return (road.count + columns * rows - 1) / (columns * rows); }

 private:
  void BringIntoView(const LevelRoad& road);
};

// One world to choose. It can be tapped while it is locked, too: the game says what opens it.
class WorldButton : public Component {
 public:
  std::vector<Ref<Object>> whenOpen, whenLocked;
  Ref<Text> progress, starsNeeded;
  Ref<Button> button;

  void Show(bool isOpen, const std::string& newProgress, int newStarsNeeded = 0);
};

}  // namespace puzzle
