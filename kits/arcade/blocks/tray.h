// The pieces that wait below the board, and how a finger carries them.
#pragma once

#include "kits/arcade/blocks/round.h"
#include "kits/arcade/blocks/tetrimo_piece.h"

namespace arcade {

class TetrimoSpawnPoint;

// A piece, built from its blocks.
class Tetrimo : public Component {
 public:
  Ref<Object> block, blockShadow;  // templates: of its blocks, and of what lies below them in the hand

  Ref<TetrimoSpawnPoint> assignedSpawnPoint;
  const Piece& Shape() const { return shape_; }
  // Its blocks' centres in the world, in the order of its shape.
  std::vector<Vec2> Centers() const;
  void SetSortingOrder(int order);

  void OnDrag();  // floats above the finger until it returns or is placed
  float HeightAboveFinger() const;
  void ReturnToSpawnPoint(float seconds);
  bool IsMoving() const { return moving_ && moving_->IsRunning(); }  // in the hand, or on its way back
  // Lets go of its spawn point for another parent. It stays lifted until it lies on the board.
  void Leave(const Ref<Object>& parent);
  // Until its first block is there.
  Routine GlideTo(Vec2 center, float unitsPerSecond);

  // Takes its place at a spawn point, waiting in a smaller size.
  void Wait(const Piece& shape, const Ref<TetrimoSpawnPoint>& point, float scale);
  // Hides beside the window, to come in by ReturnToSpawnPoint.
  void WaitOutside();
  bool IsOutside() const { return isOutside_; }

 private:
  void Build();
  Routine FollowFinger();
  Routine Return(float seconds);
  float HalfHeight() const;  // from its middle to its lowest block's centre
  Vec3 PlaceAboveFinger() const;
  void SetLifted(bool lifted);
  Piece shape_;
  std::vector<Ref<TetrimoPiece>> blocks_;
  std::vector<Ref<Object>> shadows_;
  Ref<Task> moving_;
  float waitingScale_ = 1;
  bool isOutside_ = false;
};

// Where a piece waits. A touch anywhere in its area picks the piece.
class TetrimoSpawnPoint : public Component {
 public:
  Vec2 area{3.3f, 3.6f};
  Ref<Tetrimo> assignedTetrimo;
  bool Covers(Vec2 world) const;
};

// Shows the round's tray: three spawn points, filled anew when all are empty. Each game says what its pieces
// look like.
class TetrimoSpawner : public Latest<TetrimoSpawner> {
 public:
  float scaleFactorOnSpawnPoint = 0.78f;

  void DealNewTetrimos(bool playSpawnSound);
  bool IsDealing() const { return deal_ && deal_->IsRunning(); }  // they are still on their way
  void ShowTray();                                                // at once, as after a resume
  void Clear();                                                   // a deal that is coming in stops
  void ShowStuck();  // all that waits shakes: nothing fits any more
  const std::vector<Ref<TetrimoSpawnPoint>>& TetrimoSpawnPoints() const { return points_; }
  int SlotOf(const Ref<TetrimoSpawnPoint>& point) const;
  std::vector<Vec2> Places() const;  // of the spawn points
  virtual BlockLook LookOf(Content content) const = 0;

  void OnCreate() override;

 protected:
  virtual Ref<Tetrimo> TemplateOf(const Piece& piece) const = 0;

 private:
  Routine TetrimoSpawnRoutine(bool playSpawnSound);
  void MakeTetrimos();
  std::vector<Ref<TetrimoSpawnPoint>> points_;
  Ref<Task> deal_;
};

}  // namespace arcade
