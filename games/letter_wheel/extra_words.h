// Words that count although the crossword doesn't ask for them: so many of them are worth rubies.
#pragma once

#include "games/letter_wheel/framework.h"

namespace words {

class ExtraWord : public framework::OneOfScene<ExtraWord> {
 public:
  Ref<Image> jar;
  std::vector<Ref<Sprite>> jars;  // from empty to full
  Ref<Object> lightOpenEffect;    // a claim waits
  Ref<Object> lightEffect;        // a word arrives
  Ref<Group> existMessage;        // it was found before
  Ref<Text> count;
  Ref<Object> letter;  // the template of a letter that flies here
  Ref<Object> beginPoint;

  std::vector<std::string> extraWords;  // of this level, in capitals

  void Load(int newLevel);
  void ProcessWorld(const std::string& word);
  void UpdateUI();
  void OnClick();

 private:
  void Fly(const std::string& word);
  void Arrive();
  void ShowMessage();
  int level_ = 0;
  bool isMessageShowing_ = false;
};

class ExtraWordDialog : public Dialog {
 public:
  Ref<Image> progress;
  Ref<Text> progressText;
  Ref<Button> claimButton;
  Ref<Text> claimText;
  Ref<FlightTarget> rubies;

  void Show() override;
  void Claim();

 private:
  void Refresh();
  void CloseGap(float seconds);
};

}  // namespace words
