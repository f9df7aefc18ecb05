// The board as it is played: shows the field, gives what happens there its time, and leads a level from its
// goals to its result.
#pragma once

#include "games/match3/board/rules.h"
#include "games/match3/screens/play_panels.h"
#include "games/match3/screens/popup.h"
#include "games/match3/sounds.h"

namespace duvovorarevuvuvi {

enum class BOOSTER_TYPE {
  NONE,
  SINGLE_BREAKER,
  COLUMN_BREAKER,
  ROW_BREAKER,
  RAINBOW_BREAKER,
  OVEN_BREAKER,
  BEGIN_FIVE_MOVES,
  BEGIN_RAINBOW_BREAKER,
  BEGIN_BOMB_BREAKER
};

// Stands at the world's origin. Screens that are missing are left out, so that a board also plays alone.
class Board : public Component, public Field {
 public:
  // --- Set in the scene ---
  Ref<duvovorarevuvuvi::UITarget> UITarget;
  Ref<duvovorarevuvuvi::UITop> UITop;
  Ref<PopupOpener> targetPopup, completedPopup, winPopup, losePopup, noMatchesPopup, plus5MovesPopup,
      amazingPopup, excellentPopup, greatPopup;
  // Effects, from the pool. Their white parts take the colour of the piece; outlines are what pieces break
  // into.
  Ref<Object> burst, blast, stripe, shimmer, crumbs, goldStar;
  std::vector<Ref<Sprite>> outlines;
  float borderPosition = 0.55f;  // of a tile's rims, from its middle

  // --- For the screens around it ---
  int star = 0;                               // of the result
  int bestScore = 0;                          // of this level before; 0: it has never been won
  BOOSTER_TYPE booster = BOOSTER_TYPE::NONE;  // armed: touches go to it instead of swapping

  // It is the player's turn and nothing is on its way: a popup may open, a booster may be armed.
  bool IsSettled() const;
  // Does it as soon as that is so, unless a window opens first. The latest wish counts.
  void WhenSettled(std::function<void()> wish);
  // Something that changes the board over time. The board is locked meanwhile; then runs and cascades are
  // resolved, and the last work to finish ends the turn.
  void Work(Routine work);
  void FindMatches() override { Work({}); }
  void Hint();  // after a while without a move; deals anew where there is none
  void HideHint();
  void KeepPlaying(int moves);  // a lost level goes on
  int Stars() const;            // for the score so far
  void SaveLevelInfo();         // stars, progress, the next level, and the coins for it
  void ShowAds();
  void TargetPopup();  // says once more what the level asks for
  Ref<Object> ShowEffect(const Ref<Object>& effect, Vec3 place, int color = 0);

  void OnStart() override;
  void OnFrame() override;

 private:
  // --- A level from its goals to its result (run.cpp) ---
  void BeginBooster();
  Routine StartTargetPopup();
  bool Teach();  // whether there is something to learn now
  bool IsDecided() const;
  void EndTurn();
  void KeepWin();
  void Win();
  void Lose();
  void ShowInspiringPopup();
  Routine InspiringPopup(Ref<PopupOpener> popup, std::string name);

  // --- The moves that are left play themselves (firework.cpp) ---
  Routine PreWinAutoPlay();
  Routine FireSpecials();
  Routine SendStar(Ref<Item> item);
  Items GetRandomItems(int number) const;
  Pieces GetAllSpecialItems() const;

  // --- Time (turns.cpp) ---
  Routine DestroyMatches(Routine work);
  Routine ResolveWaves();
  Wait UntilDestroyed() const;
  Wait UntilDropped() const;
  void Shrink(Item& item) override;
  void StopFalling(Item& item);
  void ResetDestroying(Item& item) override;
  void ChangeToBig(Item& item) override;
  Routine Grow(Ref<Item> item);
  void BeginList();
  void EndList();
  void DestroySameColorList(Items items) override;
  void DestroyChangingList(Items items) override;
  void DoubleRainbowDestroy() override;
  Routine ClearColor(Items items);
  Routine FireConverted(Items items);
  Routine DestroyWholeBoard();
  Routine Hinting();
  Routine DealAnew();

  // --- The player's finger (touches.cpp) ---
  Routine Grant(std::function<void()> wish);
  bool lockSwap() const { return _lockSwap || isItemsSwap; }
  void Touch();
  void Drag();
  void LetGo();
  Item* ItemAt(Vec2 world) const;
  void Swap(Ref<Item> dragged, Ref<Item> other);
  void SwapBack(Ref<Item> dragged, Ref<Item> other);
  void Exchange(Ref<Item> dragged, Ref<Item> other, std::function<void()> then);

  // --- What is seen and heard (looks.cpp) ---
  void OnCells() override;
  void OnWaffle(Node& node) override;
  void OnCage(Node& node) override;
  void OnMade(Item& item) override;
  void OnBecame(Item& item) override;
  void OnMoved(Item& item) override;
  void OnExplode(Item& item, Explosion explosion) override;
  void OnEarned(Item& item) override;
  void OnScored() override;
  void OnCollected(int target, const Node& from) override;
  void OnBaked(Item& item) override;
  void OnClimbed(Item& item, Item& passed) override;
  void OnEscaped(Item& item) override;
  void DropItems() override;
  void Fall(Item& item);
  void Land(Item& item);
  void Lift(Item& item, bool isUp);
  void PickUp(Item& item);
  void PutDown(Item& item);
  void Hear(void (AudioManager::*sound)());
  void ShowStripe(const Item& item, float degrees, float width);
  Routine CollectItemAnim(int target, Vec3 from);

  bool _lockSwap = false, isItemsSwap = false;  // by works, and by a swap on its way
  int matching = 0;                             // works that have not finished
  int lists_ = 0;                               // that are being destroyed one by one
  int destroyingItems = 0, droppingItems = 0, flyingItems = 0;
  bool showingInspiringPopup = false;
  int paidBonus_ = 0;
  bool isWon_ = false;

  Items hintItems;
  Ref<Task> hinting_;

  Ref<Task> granting_;
  Ref<Item> touchedItem_;
  Node* touchedNode_ = nullptr;  // where it lay
  Vec2 mousePostion_;            // where the drag began
  Vec2 swapDirection_;           // none until the finger has travelled
  Random asides_{1};             // for the ways of flying pictures: the rules have their own chance
};

}  // namespace duvovorarevuvuvi
