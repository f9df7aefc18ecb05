// Four kinds of help, each once in a game and each for a video.
#pragma once

#include "games/quiz_ladder/screens.h"

namespace triviamillion {

enum class HintType { Half = 1, Zelmorie = 2, Audience = 3, Another = 4 };  // Zelmorie is the expert

// The button of one of them.
class Hint : public Component {
 public:
  HintType _hintType = HintType::Half;
  Ref<Object> notAvailable;
  Ref<Button> button;
  bool isCanUseHint = true;
  static inline const PerApp<Event<HintType>> OnUseHint;

  void OnClick();
  void OnCreate() override;
  void OnEnable() override { OnFocus(true); }
  void OnDisable() override { OnFocus(false); }
  void OnFocus(bool focused) override;
  void OnFrame() override;

 private:
  void Use();
  void Refresh();
  bool isReady_ = false;
  Ref<Task> checking_;
};

// What the audience thinks, in percent; the first share is that of the correct answer.
std::vector<int> AudienceShares(int answers);

class HintController : public Latest<HintController> {
 public:
  Ref<Object> question, container, AudienceContainer, ZelmoriContainer, bars, bar;
  Ref<Text> letter, phrase;
  void OnCreate() override;

 private:
  void Use(HintType type);
  void RemoveTwoWrong();
  void AskExpert();
  void AskAudience();
  void LeaveRoom(float part);
  void ShowPanel(const Ref<Object>& panel);
  void HidePanels();
};

}  // namespace triviamillion
