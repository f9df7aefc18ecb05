#include "games/colour_merge/tutorial.h"

#include "games/colour_merge/run.h"

namespace merge {

void TutorialPopup::Show() {
  const std::pair<int, Ref<Object>> contents[] = {{3, contentX3}, {4, contentX4}, {5, contentX5}};
  for (const auto& [size, content] : contents) {
    content->SetActive(size == kMinInterlockedPiecesToTriggerMerge);
  }
  object->SetActive(true);
}

void TutorialManager::ShowPopupTutorial() {
  SetTutorialShown();
  if (!IsShowingTutorial()) popup->Show();
}

void TutorialManager::Undo() {
  if (std::exchange(canClickUndo, false)) PendryGameManager::instance->LoadGameData(serializedState);
}

Routine TutorialManager::TutorialRoutine() {
  PendryGameManager::instance->RemoveBomb();  // it is back when the run goes on
  ShowTutorialMessage(0);
  co_await AskFor(0);
  co_await Tell(1);

  ShowTutorialMessage(2);
  co_await AskFor(1);
  co_await Tell(3);
  HideTutorialMessages();
  co_await Clear();

  ShowTutorialMessage(4);
  co_await AskFor(2);
  co_await Tell(5);
  HideTutorialMessages();
  co_await Clear();
  co_await Seconds(0.5);
  co_await Tell(6);
}

REGISTER(TutorialPopup, contentX3, contentX4, contentX5, Show, Hide);
REGISTER(TutorialManager, popup, canClickUndo, serializedState, ShowPopupTutorial);

}  // namespace merge
