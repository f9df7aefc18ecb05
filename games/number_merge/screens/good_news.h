// Good news that goes by itself, or at a touch.
#pragma once

#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class Celebration : public BaseUIPage {
 public:
  Celebration() : BaseUIPage(UIPageType::kPopUp, UIPageMode::kNeedBack) {}
  void OnCreate() override;
  void OnOpen() override;
  bool OnBack() override { return isSeen = true; }

 protected:
  virtual void Fill() = 0;
  virtual void OnSeen() {}
  virtual void OnOver() {}

 private:
  Routine Celebrate();
  bool isSeen = false;
};

class UIGameNewRecord : public Celebration {
  void Fill() override;
  void OnOver() override;
};
class UIGameLevelUp : public Celebration {
  void Fill() override;
  void OnSeen() override;
};
class UIGameMaxBox : public Celebration {
 public:
  // Higher than ever before, and a round number.
  static bool Celebrates(int number);

 private:
  void Fill() override;
};

}  // namespace mergeblock
