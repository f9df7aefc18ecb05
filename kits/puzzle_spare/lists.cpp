#include "kits/puzzle_spare/lists.h"

#include "kits/puzzle/players.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

void ScrollViewContent::OnTap(const Touch& touch) {
  const Rect rect = object->LocalRect();
  const float along = touch.LocalOn(*object).x - rect.x;
  snapScroll->MoveToPage(int(along / (rect.width / float(numItems))));
}

// --- Lists ---

void ListView::SetRoot(const Ref<Object>& root) {
  root_ = root;
  items_ = root->Children();
}
std::vector<Ref<Object>> ListView::GetActiveItems() const {
  std::vector<Ref<Object>> active = items_;
  std::erase_if(active, [](const Ref<Object>& item) { return !item || !item->IsActiveSelf(); });
  return active;
}
void ListView::UpdateList() {
  const std::vector<Ref<Object>> active = GetActiveItems();
  const float extra = isSnapScroll_ ? itemSize_ : 0;
  const float length = extra + itemSize_ * float(active.size());
  const Vec2 size = root_->Size();
  root_->SetSize(type_ == Type::Horizontal ? Vec2{length, size.y} : Vec2{size.x, length});
  for (size_t i = 0; i < active.size(); ++i) {
    const float before = extra / 2 + itemSize_ * float(i);
    Vec3 place = active[i]->LocalPosition();
    if (type_ == Type::Horizontal) place.x = before + active[i]->Size().x / 2;
    else place.y = -before - active[i]->Size().y / 2;
    active[i]->SetLocalPosition(place);
  }
}
void ListView::DisappearItemsAfterTime(std::vector<Ref<Object>> items, float seconds) {
  Timer::Schedule(behaviour_, seconds, [items] {
    for (const Ref<Object>& item : items) {
      if (item) item->SetActive(false);
    }
  });
}

void RadioGroup::OnItemClick(int index) {
  selectedIndex = index;
  for (int i = 0; i < int(highlights.size()); ++i) highlights[size_t(i)]->SetEnabled(i == index);
}

// --- Tabs ---

template <class Base>
void Tabbed<Base>::TabChanged(int index) {
  Sound::Click();
  currentTab = index;
  for (int i = 0; i < int(tabButtons.size()); ++i) {
    TabVisible(i);
    if (i == index) TabSelected(i);
    else TabUnselected(i);
  }
}
template <class Base>
void Tabbed<Base>::SwitchTab(int index, bool isOn) {
  for (const auto* objects : {&tabContents, &selectedTabs}) {
    if (index < int(objects->size()) && (*objects)[size_t(index)]) (*objects)[size_t(index)]->SetActive(isOn);
  }
}
template class Tabbed<Dialog>;
template class Tabbed<Component>;

void TabBehaviour::OnStart() {
  for (size_t i = 0; i < tabContents.size(); ++i) {
    if (tabContents[i]->IsActiveSelf()) currentTab = int(i);
  }
}

REGISTER(ScrollViewContent, snapScroll, numItems);
REGISTER(RadioGroup, highlights, preferenceKey, selectedIndex, OnItemClick, SaveChanged);
REGISTER(TabDialog, tabButtons, tabContents, tabNameObjects, tabName, currentTab, SetCurrentTab);
REGISTER(TabBehaviour, tabButtons, tabContents, tabNameObjects, selectedTabs, tabName, currentTab,
         SetCurrentTab);

}  // namespace puzzle
