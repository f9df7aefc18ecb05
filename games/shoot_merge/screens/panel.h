// What all panels have in common: how they come and go.
#pragma once

#include "games/shoot_merge/framework.h"

namespace merge2048 {

using Action = std::function<void()>;

// Parts of a panel that move. The start values are those on the screen, the end values those off it; times
// and delays are in seconds.
struct ShowMoveObject {
  Ref<Object> m_Object;
  Vec3 m_StartValue, m_EndValue;
  float m_Time = 0, m_Delay = 0;
};
struct ShowAphlaObject {
  Ref<Object> m_Object;  // fades with all that is below it
  Color m_StartColor, m_EndColor;
  float m_Time = 0, m_Delay = 0;
};
struct ShowScaleObject {
  Ref<Object> m_Object;
  Vec3 m_StartScale, m_EndScale;
  float m_Time = 0, m_Delay = 0;
};

// A panel counts as open from the first moment of its opening to the first moment of its closing. A new
// transition takes the place of one that still runs, whose callback then comes at once.
class GameShow : public Component {
 public:
  std::vector<ShowMoveObject> m_ShowList;
  std::vector<ShowAphlaObject> m_ShowAphlaList;
  std::vector<ShowScaleObject> m_ShowScaleList;
  Ease m_inEase = Ease::kOutQuad, m_outEase = Ease::kInQuad;
  Event<> onEscape;  // the harmless answer, for the back key

  bool Tweener() const { return m_Tweener; }  // it comes or goes just now
  bool UIState() const { return m_UIState; }

  virtual void Init();
  virtual void Out();  // to its place off the screen, at once
  virtual void FadeIn(Action callBack);
  virtual void FadeOut(Action callBack);
  virtual void Show() { object->SetActive(true); }
  virtual void Hide() { object->SetActive(false); }
  virtual void Open(Action callBack = {}, float dealy = 0);
  virtual void Close(Action callBack = {}, float dealy = 0);
  virtual void Refresh() {}  // before each opening
  virtual void UnlockSkin(SkinType type);
  bool OnBackKey() override;
  void ClearConfig();  // forgets parts that are gone

 protected:
  float m_Dealy = 0;

 private:
  void Move(bool isIn, Action callBack);
  void RestKeys(bool isIn);
  void End(bool isIn, int transition);
  bool m_Tweener = false, m_UIState = false;
  int transition_ = 0;
  Action callback_;
};

}  // namespace merge2048
