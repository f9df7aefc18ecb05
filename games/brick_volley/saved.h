// The run as it stood after the last turn: to go on with later, and to take a turn back.
#pragma once

#include "games/brick_volley/framework.h"

namespace ballhit {
struct BlockSaveable {
  int hp = 0;  // of a brick
  bool isDouble = false;
  float posx = 0;
  int type = 0;  // RowObject::ObjectType
};
struct RowSaveable {
  std::vector<BlockSaveable> blocks;
  float posy = 0;
};
struct SaveData {
  int score = 0, balls = 0, coins = 0;
  float pointerPosX = 0;
  std::vector<RowSaveable> data;  // the oldest row first
};

// Keeps the run after each turn, whatever ends the program. Whoever leaves during a volley finds the field
// and the coins as they were before it.
class SaveStateController : public Latest<SaveStateController> {
 public:
  void ReadCurrentState();
  void DeleteSave();
  bool IsSaveAvailable() const { return SavedRun().has_value(); }  // with rows to go on with
  bool Load();

  bool IsPrevStateAvailable() const { return !previous_.data.empty(); }
  void Undo();                                       // the last turn; not twice in a row
  void ForgetTurns() { previous_ = current_ = {}; }  // those of another run

 private:
  static std::optional<SaveData> SavedRun();
  void Save(const SaveData& run);
  bool ApplyState(const SaveData& state);
  SaveData previous_, current_;
};

}  // namespace ballhit
