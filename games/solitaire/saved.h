// Keeps the table and the last deal in the game's data store.
#pragma once

#include <string>
#include <vector>

#include "games/solitaire/table.h"

namespace SolitaireVelisk {

// What the saver needs of the data store. A file is written whole or not at all.
class TableStore {
 public:
  virtual ~TableStore() = default;
  virtual std::string ReadFile(const std::string& name) const = 0;  // "" when there is none
  virtual void WriteFile(const std::string& text, const std::string& name) = 0;
  virtual int GetInt(const std::string& key, int byDefault) const = 0;
  virtual void SetInt(const std::string& key, int value) = 0;
};

// The text of the stored history. It grows with the game, so only what has changed at its end is written
// anew.
class HistoryText {
 public:
  // False: it says so already.
  bool Set(const std::vector<MoveData>& history);
  std::string Whole() const;

 private:
  std::vector<MoveData> moves_;
  std::string text_;          // of all moves, with commas between them
  std::vector<size_t> ends_;  // of each one in the text
};

// The table is spread over many files, and a program can be killed between two of them. So all cards are
// first written into one more file, which counts as long as it is there. It also has the newest move, since
// the history's own file can be that one behind.
class CardsSaver {
 public:
  explicit CardsSaver(TableStore& store) : store_(store) {}

  // After each change: one or two files.
  void SaveChange(const SavedData& table);
  // Now and then, when the game is left, right after a deal; an empty table after a win.
  void Save(const SavedData& table);
  // An empty table when nothing usable is stored.
  SavedData LoadSaveData() const;

  void SaveDraw(const std::vector<CardData>& deal);
  // To be dealt again; none when no whole deal is stored.
  std::vector<CardData> LoadLastDraw() const;

 private:
  TableStore& store_;
  HistoryText history_;
  bool isHistoryStored_ = false;
};

}  // namespace SolitaireVelisk
