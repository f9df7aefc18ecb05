#include "kits/puzzle/levels/choice.h"

#include "kits/puzzle/timers.h"

namespace puzzle {

namespace {

void Switch(const std::vector<Ref<Object>>& objects, bool isOn) {
  for (const Ref<Object>& object : objects) object->SetActive(isOn);
}

}  // namespace

void LevelButton::Show(const LevelRoad& road, int newLevel) {
  level = newLevel;
  const bool isSolved = road.IsSolved(level), isOpen = road.IsOpen(level);
  number->text = Join(level - road.first + firstNumber);
  button->interactable = isOpen;
  if (group) group->alpha = isOpen ? 1 : lockedAlpha;
  Switch(whenSolved, isSolved);
  Switch(whenNewest, isOpen && !isSolved);
  Switch(whenOpen, isOpen);
  Switch(whenLocked, !isOpen);
  const int earned = isSolved ? road.Stars(level, leastStars) : 0;
  for (int i = 0; i < int(stars.size()); ++i) stars[size_t(i)]->SetActive(i < earned);
}

void LevelChoice::Show(const LevelRoad& road) {
  for (const Ref<LevelButton>& shown : object->GetAllBelow<LevelButton>()) {
    if (shown->object != button) shown->object->DestroyNow();
  }
  for (int i = 0; i < road.count; ++i) {
    Ref<LevelButton> copy = button->Copy(object)->Get<LevelButton>();
    copy->object->SetName(Join("Level ", road.first + i));
    if (pages) {
      const int column = i % columns, row = i / columns % rows, page = i / (columns * rows);
      copy->object->SetAnchors({{0, 0.5f}, {0, 0.5f}, {0.5f, 0.5f}, copy->object->Size()});
      copy->object->SetAnchoredPosition(
          firstPlace + Vec2{step.x * float(column) + pageWidth * float(page), step.y * float(row)});
    }
    copy->Show(road, road.first + i);
    copy->button->onClick.Add(this, [this, level = copy->level] { onChosen(level); });
    copy->button->onRefused.Add(this, [newest = road.Newest() - road.first + copy->firstNumber] {
      if (Toast::instance && !Toast::instance->IsShowing())
        Toast::instance->ShowMessage(Join("Solve level ", newest, " first"));
    });
  }
  BringIntoView(road);
  StopRoutines();
  if (pages) return;
  Run([this, road]() -> Routine {  // in a window of another shape the levels stand elsewhere
    while (true) {
      const float width = object->Size().x;
      auto hasChanged = [this, width] { return object->Size().x != width; };
      co_await Until(hasChanged);
      BringIntoView(road);
    }
  });
}

void LevelChoice::BringIntoView(const LevelRoad& road) {
  const int newest = std::min(road.Newest(), road.Last()) - road.first;
  if (pages) {
    pages->InitPoints(Pages(road));
    pages->SetPage(newest / (columns * rows));
  } else if (Ref<ScrollView> list = object->GetAbove<ScrollView>(); list && !beginsAtTop) {
    list->ScrollTo(object->Child(newest));
  }
}

void WorldButton::Show(bool isOpen, const std::string& newProgress, int newStarsNeeded) {
  Switch(whenOpen, isOpen);
  Switch(whenLocked, !isOpen);
  if (progress) progress->text = newProgress;
  if (starsNeeded) starsNeeded->text = Join(newStarsNeeded);
  if (button) button->interactable = isOpen;
}

REGISTER(LevelButton, button, number, firstNumber, group, lockedAlpha, whenSolved, whenNewest, whenOpen,
         whenLocked, stars, leastStars);
REGISTER(LevelChoice, button, pages, columns, rows, firstPlace, step, pageWidth, beginsAtTop, onChosen);
REGISTER(WorldButton, whenOpen, whenLocked, progress, starsNeeded, button);

}  // namespace puzzle
