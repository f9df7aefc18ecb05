// Keeps the table and the last deal in the game's data store. The counters, such as the best score, keep
// themselves: they are CardController's.
#pragma once

#include <string>
#include <vector>

#include "games/solitaire/table.h"

namespace SolitaireVelisk {

// What the saver needs of the data store. A file is written whole or not at all.
class TableStore {
 public:
  virtual ~TableStore() = default;
  virtual std::string ReadFile(const std::string& name) const = 0;               // "" when there is none
  virtual bool WriteFile(const std::string& text, const std::string& name) = 0;  // false: the disk is full
  // The same for a file that stands alone: what can't be written is read all the same until the program ends.
  virtual bool KeepFile(const std::string& text, const std::string& name) { return WriteFile(text, name); }
  virtual int GetInt(const std::string& key, int byDefault) const = 0;
  virtual void SetInt(const std::string& key, int value) = 0;
};

// The table is spread over many files, and a program can be killed between two of them. So after each change
// all cards are written into one more file, which counts as long as it is there. It also has the moves that
// the history's own file doesn't know yet: a change costs the same however long the game lasts. On a full
// disk the last table that could be written stays whole.
class CardsSaver {
 public:
  explicit CardsSaver(TableStore& store) : store_(store) {}

  bool SaveChange(const SavedData& table);  // whether it could be written
  // Now and then, when the game is left, right after a deal; an empty table after a win.
  void Save(const SavedData& table);
  // An empty table when nothing usable is stored.
  SavedData LoadSaveData();

  void SaveDraw(const std::vector<CardData>& deal);
  // To be dealt again; none when no whole deal is stored.
  std::vector<CardData> LoadLastDraw() const;

 private:
  TableStore& store_;
  std::vector<MoveData> history_;  // in its own file
};

}  // namespace SolitaireVelisk
