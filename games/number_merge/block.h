// The numbered blocks of the board, and the pictures of all numbers.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/image.h"
#include "games/number_merge/game_manager.h"

namespace mergeblock {

// Pictures by group and name. They are shown larger than they were drawn.
class DynamicUISpriteManager : public Singletion<DynamicUISpriteManager> {
 public:
  void LoadSprite();
  Ref<Sprite> BaseNameAndTypeGetSprite(const std::string& type, const std::string& name);

 private:
  std::map<std::string, std::map<std::string, Ref<Sprite>>> spriteDic;
};

Ref<Sprite> NumberPicture(int number);     // of a block
Ref<Sprite> HighlightPicture(int number);  // the same, lit
Ref<Sprite> CardPicture(int number);       // +1, -2

class MergeItemCtrl : public BaseCtrl {
 public:
  static constexpr Vec2 size{238, 238};  // of its cell

  explicit MergeItemCtrl(const Block& block, Ref<Object> effectFrame);
  int ColumnIndex = 0, LineIndex = 0;
  int Number = 0;
  bool isDiamond = false;
  Ref<Object> effectFrame;  // parent of its effects

  Cell Place() const { return {ColumnIndex, LineIndex}; }
  void SetPlace(Cell cell) { ColumnIndex = cell.column, LineIndex = cell.line; }
  void SetHighLight(bool isLit);
  void SetDiamond(bool has);
  void SetButtonClick(std::function<void()> action);
  void MergeNumber();               // the others have merged into it
  Routine MergeNumber(int number);  // a card has fallen on it; ends when the new number stands

  void OnBegin() override;
  void OnRelease() override;

 private:
  void ShowNumber();
  Ref<Image> image, highLight;
  Ref<Button> button;
  Ref<Object> diamond;
};

// Marks a block's object, so that a card finds the block below it.
class MergeRaycast : public Component {
 public:
  Ref<MergeItemCtrl> mergeItem;
};

}  // namespace mergeblock
