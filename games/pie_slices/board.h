// The plates, and the pieces on their way to them.
#pragma once

#include "games/pie_slices/saved.h"
#include "games/pie_slices/slot.h"

namespace slices {

// Six plates stand in a ring around the piece to play; the next one waits beside it. The board lays a piece
// where it is told to, or brings it back, and bursts full plates. What a laid piece is worth and what comes
// after it is the run's business.
class Board : public Component {
 public:
  std::vector<Ref<Slot>> slots;           // in the order of the ring
  std::vector<Ref<Object>> slicePrefabs;  // by Slice::Type
  std::vector<Ref<Object>> nextPrefabs;   // of the piece that waits; none: the same
  Ref<Object> centerTr, comingUpTr;       // where the present and the next piece wait
  Ref<Clip> touchClip, addToSlotClip, explosionClip, cannotClip;
  Event<int> onLaid;  // so many sixths; the next piece is still to come

  Turn currentTurn, nextTurn;
  Ref<Slice> currentSlice, nextSlice;  // their pictures

  void Deal();      // two pieces, to empty plates
  void ShowTurn();  // the two pieces
  void MoveOn();    // the next piece becomes the present one
  bool IsDealt() const { return bool(nextSlice); }
  bool HasMove(const Turn& turn) const;
  bool HasMove() const { return HasMove(currentTurn); }

  bool CanLay() const { return currentSlice && !isFlying_; }
  void Lay(const Ref<Slot>& slot);
  void PointOutWhatIsInTheWay() const;  // of the present piece, which fits nowhere
  void BurstAll();                      // room again, for the piece that had none
  void Clear();

  SavedData GetData() const;
  void SetData(const SavedData& board);
  void SetSliceSprite(const Ref<Sprite>& skin);  // of all pieces, also of those to come

 private:
  Routine Fly(Ref<Slot> slot);
  void BounceBack();
  bool CheckExplosion(const Ref<Slot>& slot);
  Ref<Slice> MakeSlice(const Turn& turn, const Ref<Object>& parent, bool waits = false);
  Turn GetNewTurn();

  TurnSource turns_;
  Ref<Sprite> skin_;
  Ref<Task> flying_;
  bool isFlying_ = false;
};

}  // namespace slices
