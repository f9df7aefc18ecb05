// The page on which the game is played. It shows the round that GameManager holds: the rules say what a move
// comes to, and the page plays it, one thing after the other, until the board is at rest.
#pragma once

#include "engine/motion/animator.h"
#include "games/number_merge/block.h"
#include "games/number_merge/card.h"
#include "games/number_merge/screens/pages.h"

namespace mergeblock {

class ChainGlow;

class UIGameRun : public BaseUIPage {
 public:
  UIGameRun() : BaseUIPage(UIPageType::kNormal, UIPageMode::kHideOther) {}

  // Places in the tray, the front one first. The others lie to its left, or below it where the tray stands
  // beside the board.
  static Vec3 DragCardPosition(size_t index);

  void SupplyCardFull();  // tops the tray up
  void SetLevelInfo();
  void StopMove();  // what was going on is dropped

  void OnCreate() override;
  void OnOpen() override;
  void OnTick() override;
  void Hide() override;
  bool OnBack() override;  // lays an armed tool down

 private:
  // --- The board ---
  Vec3 RestOf(Cell cell) const;  // in the frame
  // Above the frame, `height` cells over its upper line.
  Ref<MergeItemCtrl> CreateBlock(Cell cell, int height);
  void DropBlock(const Ref<MergeItemCtrl>& block, float delay);
  float MergeItemsDrop();  // all of them; returns how long it takes
  void RemoveBlocks(const std::vector<Cell>& cells);

  // --- A move ---
  void Begin(Routine move);
  Routine OpenBoard();
  Routine PlayCard(Ref<MergeItemCtrl> target);
  Routine Resolve();  // what follows from a change, until the board is at rest
  Routine MergeAnimation(Happening merge);
  void Slide(const MergeStepData& step);
  void ShowGain(const Chain& chain);
  Routine EliminateMerge(Happening removal);
  Routine SupplyMergeItem(Happening refill);
  Routine SurplusMergeItemsDrop();
  void DetectionDiamond(std::optional<Cell> cell);
  void DetectionNewNumber();
  void ShowExperience(int gain);
  void SetUpdataLevel(float value);
  Routine ShowNewLevel();
  Routine Rest();
  Routine TellGoodNews();
  Routine Uncovered();
  void OpenRevive();

  // --- The tray ---
  void CreateCard(size_t index);
  void SurplusCardReplace();  // the cards move up
  void MakeFront(const Ref<CardCtrl>& card, bool atOnce);
  void SupplyCard();  // hidden, until the stars of the chain bring it
  void CardAppear();

  // --- Buttons ---
  struct Tool {
    bool GameManager::*isArmed;
    int price;
    Ref<Object> button;
    Ref<Animation> hint;
  };
  void Arm(const Tool& tool);
  void LayDown(const Tool& tool);
  void MergeClick(const Ref<MergeItemCtrl>& block);
  Routine HammerMove(Ref<MergeItemCtrl> block);
  Routine RainbowMove(Ref<MergeItemCtrl> block);
  void PauseGame();
  void FillTray();
  void ShowWhatCanBeUsed();
  void FillCallback();
  void DeleteCard();

  Ref<Text> curLevelText, nextLevelText, maxScoreText, curScoreText, tokenText, freeTimeText;
  Ref<Image> levelBar;
  Ref<Object> MergeFrame, CardFrame, MergeEffectFrame, GainFrame, diamondIcon;
  Ref<ChainGlow> glow;
  Tool hammer, rainbow;
  bool isWide_ = false;  // the window, as the tray is laid out
  float busyFor_ = 0;    // seconds that the board has moved for
  int link_ = 0;         // of all chains of this move
  int highestSeen_ = 0;  // number
  // Good news would cover the chain that brings it, so it waits until the board is at rest.
  bool hasNewLevel_ = false, hasNewNumber_ = false;
};

}  // namespace mergeblock
