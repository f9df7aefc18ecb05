// The pages of levels.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

// A level to choose.
class CellObject : public Component {
 public:
  Ref<Object> m_Lock, m_UnLock;
  Ref<Text> m_text;  // the level's number

  void onclickUnlock();
  void onclickLock() {}
  void OnEnable() override;

 private:
  int Number() const { return ParseInt(m_text->text).value_or(0); }
  bool m_unlock = false;
};

// The window on the pages.
class LevelPages : public ScrollView {
 public:
  Event<int> onNotch;  // of the wheel; 1 is towards the next page
  void OnScroll(const Touch& touch) override;

 private:
  PageWheel wheel_;
};

class LevelSelectPanel : public GameShow {
 public:
  static constexpr float UIHidePageAlpha = 0.4f, MoveSpeed = 8;
  static constexpr int GridCount = 25, PerPageCount = 1;
  Ref<Button> m_nextBtn, m_prevBtn;
  Ref<Object> m_middleRoot, m_buttomRoot;  // hold the pages, and a number for each
  Ref<ScrollView> m_GridRoot;

  void Init() override;
  void Open(Action callBack = {}, float dealy = 0) override;
  void OnClickCloseSelf();
  void BtnLeftGo() { Turn(-1); }
  void BtnRightGo() { Turn(1); }
  void OnNotch(int way);
  void OnBeginDrag() { m_isDrag = true; }
  void OnValueChage(Vec2 pos);
  void OnEndDrag();
  void SetTextColor(Color levelNumColor, Color btnColor);
  int Page() const { return m_CurIndex; }
  void OnFrame() override;

 private:
  void initLevel();
  void ListPageValueInit();
  void changePage(int num);
  void Turn(int by);
  void Settle();  // on the page that was chosen
  int LastPage() const { return std::max(int(listPageValue.size()) - 1, 0); }

  std::vector<Ref<Object>> m_GridList;
  std::vector<Ref<CellObject>> m_CellList;
  std::vector<float> listPageValue;  // where the view stands at each page, 0 to 1
  bool m_isDrag = false;
  float targetPos = 0;
  int m_targetIndex = 0, m_CurIndex = 0;
};

}  // namespace merge2048
