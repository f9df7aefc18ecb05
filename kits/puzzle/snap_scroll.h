// Scrolling that comes to rest on pages, and lists of rows.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

struct ScaleItem {
  bool enabled = false;
  float scaleNormal = 1, scaleTo = 1, time = 0.2f;
};

// A scroll view whose content is as long as its pages together.
class SnapScrollRect : public ScrollView {
 public:
  int screens = 1;  // pages
  float speed = 100;
  bool hasFastSwipe = true;  // a flick turns the page, however short it was
  std::vector<Ref<Object>> indicators;
  Ref<Button> previous, next;  // turn a page
  Ref<Text> tabName;
  std::string tabNamePrefix;
  ScaleItem scaleItem;  // of the content's children, for the chosen one
  Event<int> onPageChanged;

  void InitPoints(int pages);
  void MoveToPage(int page);
  void SetPage(int page);  // without a way
  void NextPage();
  void PreviousPage();
  int Page() const { return index_; }

  void OnCreate() override;
  void OnFrame() override;
  bool Catch() override;  // it still comes to rest on its page
  void OnDragBegin(const Touch& touch) override;
  void OnDragEnd(const Touch& touch) override;
  void OnScroll(const Touch& touch) override;  // a notch of the wheel turns a page

 private:
  int FindNearest() const;
  int FindBySwipe(int direction) const;
  float Position() const;
  void SetPosition(float position);
  void Choose(int page);
  std::vector<float> points_;  // of the pages, 0..1
  int index_ = 0;
  bool isMoving_ = false;
  double dragBegin_ = 0;  // real time
  Ref<Task> choosing_;
};

// A tap on one of the items along its rectangle shows that page.
class ScrollViewContent : public Component {
 public:
  Ref<SnapScrollRect> snapScroll;
  int numItems = 1;
  void OnTap(const Touch& touch) override;
};

// Lays out the active ones of its items in a row or a column, and makes the root as long as they are.
class ListView {
 public:
  enum class Type { Verticle, Horizontal };
  explicit ListView(Ref<Component> behaviour) : behaviour_(std::move(behaviour)) {}
  void SetType(Type type) { type_ = type; }
  void SetSnapScroll(bool isSnapScroll) { isSnapScroll_ = isSnapScroll; }
  void SetItemSize(float itemSize) { itemSize_ = itemSize; }
  void SetRoot(const Ref<Object>& root);
  void Build() { UpdateList(); }
  void UpdateList();
  std::vector<Ref<Object>> GetActiveItems() const;
  int GetActiveItemsCount() const { return int(GetActiveItems().size()); }
  void DisappearItemsAfterTime(std::vector<Ref<Object>> items, float seconds);

 private:
  Type type_ = Type::Verticle;
  bool isSnapScroll_ = false;
  float itemSize_ = 100;
  Ref<Object> root_;
  std::vector<Ref<Object>> items_;
  Ref<Component> behaviour_;
};

// One highlight of several; the choice is kept.
class RadioGroup : public Component {
 public:
  std::vector<Ref<Image>> highlights;
  std::string preferenceKey;
  int selectedIndex = 0;
  void OnItemClick(int index);
  void SaveChanged() { Saved::SetInt(preferenceKey, selectedIndex); }
  int GetSelectedIndex() const { return selectedIndex; }
  void OnStart() override { OnItemClick(Saved::GetInt(preferenceKey)); }
};

}  // namespace puzzle
