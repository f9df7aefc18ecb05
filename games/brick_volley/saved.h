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

// Takes a snapshot after each turn. It is written when the player may not come back: the window is minimised
// or closed, or the hub takes over.
class SaveStateController : public Latest<SaveStateController> {
 public:
  void ReadCurrentState();
  void BeginTurn() { isTurnKept_ = false; }  // a new row comes
  // When the rows stand, or when the next volley leaves before that.
  void KeepTurn() {
    if (!isTurnKept_) ReadCurrentState();
  }
  void Save();
  void DeleteSave();
  bool IsSaveAvailable() const { return SavedRun().has_value(); }  // with rows to go on with
  bool Load();

  bool IsPrevStateAvailable() const { return !previous_.data.empty(); }
  void Undo();                                       // the last turn; not twice in a row
  void ForgetTurns() { previous_ = current_ = {}; }  // those of another run

  void OnCreate() override;
  void OnPause(bool isPaused) override {
    if (isPaused) Save();
  }
  void OnQuit() override { Save(); }

 private:
  static std::optional<SaveData> SavedRun();
  bool ApplyState(const SaveData& state);
  void UpdateCoins();
  SaveData previous_, current_;
  bool isTurnKept_ = false;
  std::string json_;  // of the current state; empty when there is nothing to go on with
};

}  // namespace ballhit
