// Lists of rows, tabs, and one of several.
#pragma once

#include "kits/puzzle/dialogs.h"
#include "kits/puzzle/snap_scroll.h"

namespace puzzle {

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
  void OnStart() override { OnItemClick(Saved::GetInt(preferenceKey, selectedIndex)); }
};

// Contents of which one shows, with a button and a name each.
template <class Base>
class Tabbed : public Base {
 public:
  std::vector<Ref<Object>> tabButtons, tabContents, tabNameObjects, selectedTabs;
  std::vector<std::string> tabName;
  int currentTab = 0;

  void SetCurrentTab(int index) {
    if (index != currentTab) TabChanged(index);
  }
  void TabChanged(int index);

 protected:
  virtual void TabVisible(int) {}
  virtual void TabSelected(int index) { SwitchTab(index, true); }
  virtual void TabUnselected(int index) { SwitchTab(index, false); }

 private:
  void SwitchTab(int index, bool isOn);
};
class TabDialog : public Tabbed<Dialog> {};
class TabBehaviour : public Tabbed<Component> {
 public:
  void OnStart() override;  // begins with the tab whose content is on
};

}  // namespace puzzle
