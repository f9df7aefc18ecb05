// The saver's files stand in the game's data store.
#pragma once

#include "games/solitaire/framework.h"
#include "games/solitaire/saver.h"

namespace SolitaireVelisk {

class DataManagerStore : public TableStore {
 public:
  std::string ReadFile(const std::string& name) const override {
    return DataManager::instance->ReadTextFile(name);
  }
  void WriteFile(const std::string& text, const std::string& name) override {
    DataManager::instance->WriteFile(text, name);
  }
  int GetInt(const std::string& key, int byDefault) const override {
    return DataManager::instance->GetInt(key, byDefault);
  }
  void SetInt(const std::string& key, int value) override { DataManager::instance->SetInt(key, value); }
};

}  // namespace SolitaireVelisk
