// The pieces that wait below the board, and how a finger carries them.
#pragma once

#include "games/block_placement/shapes.h"
#include "games/block_placement/tetrimo_piece.h"

namespace blocks {

class TetrimoSpawnPoint;

// A piece. Its template in the package has the name of its shape and says its colours.
class Tetrimo : public Component {
 public:
  Color color, lip;
  Ref<Object> block, blockShadow;  // templates: of its blocks, and of what lies below them in the hand

  Ref<TetrimoSpawnPoint> assignedSpawnPoint;
  PieceColors Colors() const { return {color, lip}; }
  // Its blocks' centres in the world, in the order of its shape.
  std::vector<Vec2> Centers() const;
  float HalfHeight() const;  // from its middle to its lowest block's centre
  void SetSortingOrder(int order);

  void OnDrag();  // floats above the finger until it returns or is placed
  void ReturnToSpawnPoint(float seconds);

  // Takes its place at a spawn point, waiting in a smaller size.
  void Wait(const Ref<TetrimoSpawnPoint>& point, float scale);
  // Hides beside its place, to come in by ReturnToSpawnPoint.
  void WaitOutside();

 private:
  void Build();
  Routine FollowFinger();
  Routine Return(float seconds);
  Vec3 PlaceAboveFinger() const;
  void SetLifted(bool lifted);
  std::vector<Ref<TetrimoPiece>> blocks_;
  std::vector<Ref<Object>> shadows_;
  Ref<Task> moving_;
  float waitingScale_ = 1;
};

// Where a piece waits. A touch anywhere in its area picks the piece.
class TetrimoSpawnPoint : public Component {
 public:
  Vec2 area{3.3f, 3.6f};
  Ref<Tetrimo> assignedTetrimo;
  bool Covers(Vec2 world) const;
};

// Shows the round's tray: three spawn points, filled anew when all are empty.
class TetrimoSpawner : public Latest<TetrimoSpawner> {
 public:
  float scaleFactorOnSpawnPoint = 0.78f;

  void DealNewTetrimos(bool saveState, bool playSpawnSound);
  void ShowTray();  // at once, as after a resume
  void Clear();     // a deal that is coming in stops
  const std::vector<Ref<TetrimoSpawnPoint>>& TetrimoSpawnPoints() const { return points_; }
  int SlotOf(const Ref<TetrimoSpawnPoint>& point) const;
  PieceColors ColorsOf(Content number) const { return spawnableTetrimos_.at(number)->Colors(); }

  void OnCreate() override;

 private:
  Routine TetrimoSpawnRoutine(bool saveState, bool playSpawnSound);
  std::vector<Ref<TetrimoSpawnPoint>> points_;
  std::map<Content, Ref<Tetrimo>> spawnableTetrimos_;
  Ref<Task> deal_;
};

}  // namespace blocks
