// Scrolling that comes to rest on pages.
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
  float Along(Vec2 way) const { return horizontal ? way.x : way.y; }
  float Position() const { return Along(Normalized()); }
  void SetPosition(float position);
  void Choose(int page);
  std::vector<float> points_;  // of the pages, 0..1
  int index_ = 0;
  bool isMoving_ = false;
  double dragBegin_ = 0;  // real time
  PageWheel wheel_;
  Ref<Task> choosing_;
};

}  // namespace puzzle
