#include "games/quiz_ladder/lifelines.h"

#include "hub_services/ads/ads.h"

namespace triviamillion {

namespace ads = kivora::ads;

void Hint::OnCreate() {
  GameplayController::instance->onGameReset.Add(this, [this] {
    isCanUseHint = true;
    Refresh();
  });
  button->onRefused.Add(this, [this] {
    if (isReady_) return;  // an answer was chosen, and counts
    UiController::instance->ShowToast(Localized(isCanUseHint ? "no_video" : "already_used"));
  });
}

void Hint::OnFocus(bool focused) {
  constexpr double kCheckSeconds = 0.5;
  if (checking_) checking_->Stop();
  if (!focused) return;
  Refresh();
  checking_ = Every(kCheckSeconds, [this] { Refresh(); });
}

void Hint::Refresh() {
  isReady_ = isCanUseHint && ads::RewardedVideoLoaded();
  notAvailable->SetActive(!isCanUseHint);
}

void Hint::OnFrame() { button->interactable = isReady_ && UiController::instance->CanBeHelped(); }

void Hint::OnClick() {
  if (!isCanUseHint || !UiController::instance->CanBeHelped()) return;
  ads::ShowRewardedVideo([hint = Ref(this)](bool watched) {
    if (hint && watched) hint->Use();
  });
}

void Hint::Use() {
  if (!isCanUseHint || !UiController::instance->CanBeHelped()) return;
  isCanUseHint = false;
  Refresh();
  (*OnUseHint)(_hintType);
}

std::vector<int> AudienceShares(int answers) {
  std::vector<int> shares;
  int rest = 100;
  for (int i = 0; i < answers; ++i) {
    const int share = i == answers - 1 ? rest
                      : i == 0         ? Dice().Int(rest / 2, rest - 10)
                                       : Dice().Int(1, rest / (answers - i));
    shares.push_back(share);
    rest -= share;
  }
  return shares;
}

void HintController::OnCreate() {
  Latest::OnCreate();
  Hint::OnUseHint->Add(this, &HintController::Use);
  AnswerItem::OnAnswerItemClicked->Add(this, [this](bool) { HidePanels(); });
  Level::onQuestionChanged->Add(this, [this](const QuestionItem&) {
    HidePanels();
    Tween::FinishAll(question);  // a new one stands in its place
  });
  GameplayController::instance->onGameReset.Add(this, &HintController::HidePanels);
}

void HintController::Use(HintType type) {
  HidePanels();
  switch (type) {
    case HintType::Half:
      return RemoveTwoWrong();
    case HintType::Zelmorie:
      return AskExpert();
    case HintType::Audience:
      return AskAudience();
    case HintType::Another:
      return GameplayController::instance->level().PickOneQuestion();
  }
}

// The question glides up and makes room for what stands below it, or back.
void HintController::LeaveRoom(float part) {
  constexpr float kSeconds = 0.15f;
  Tween::StopAll(question);
  Tween::Value(question, question->GetAnchors().min.y, part, kSeconds, [moved = question](float now) {
    Anchors anchors = moved->GetAnchors();
    anchors.min.y = now;
    moved->SetAnchors(anchors);
  });
}

void HintController::ShowPanel(const Ref<Object>& panel) {
  container->SetActive(true);
  panel->SetActive(true);
  LeaveRoom(0.46f);  // of the card
}

void HintController::HidePanels() {
  LeaveRoom(0);
  container->SetActive(false);
  AudienceContainer->SetActive(false);
  ZelmoriContainer->SetActive(false);
}

void HintController::RemoveTwoWrong() {
  int removed = 0;
  for (const Ref<AnswerItem>& item : UiController::instance->GetAnswerItems()) {
    if (!item->_answerParameter.isCorrect && removed < 2) item->MoveOff(removed++ == 1);
  }
}

void HintController::AskExpert() {
  for (const Ref<AnswerItem>& item : UiController::instance->GetAnswerItems()) {
    if (item->_answerParameter.isCorrect) letter->text = item->_answerParameter.letter;
  }
  phrase->text = Localized(Join("zelmori_phrase_", 1 + Dice().Below(4))) + ":";
  ShowPanel(ZelmoriContainer);
}

void HintController::AskAudience() {
  constexpr float kSeconds = 0.4f;
  while (bars->ChildCount() > 0) bars->Child(0)->DestroyNow();
  std::vector<Ref<AnswerItem>> items = UiController::instance->GetAnswerItems();
  std::erase_if(items, [](const Ref<AnswerItem>& item) { return !item->IsOnBoard(); });
  const std::vector<int> shares = AudienceShares(int(items.size()));
  size_t next = 1;
  for (const Ref<AnswerItem>& item : items) {
    const int share = shares[item->_answerParameter.isCorrect ? 0 : next++];
    Ref<Object> one = bar->Copy(bars);
    one->Child("Share")->Get<Text>()->text = Join(share, "%");
    one->Child("Letter")->Get<Text>()->text = item->_answerParameter.letter;
    const Ref<Image> fill = one->Child("Track/Fill")->Get<Image>();
    fill->fill = 0;
    Tween::FillTo(fill, float(share) / 100, kSeconds)->With(Ease::kOutCubic);
  }
  ShowPanel(AudienceContainer);
}

REGISTER_ENUM(HintType, Half, Zelmorie, Audience, Another);
REGISTER(Hint, _hintType, notAvailable, button, OnClick);
REGISTER(HintController, question, container, AudienceContainer, ZelmoriContainer, bars, bar, letter, phrase);

}  // namespace triviamillion
