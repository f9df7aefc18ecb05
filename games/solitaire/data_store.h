// The saver's files stand in the game's data store.
#pragma once

#include <map>

#include "games/solitaire/framework.h"
#include "games/solitaire/saved.h"

namespace SolitaireVelisk {

// What has not changed is not written again: most piles stay as they are from save to save.
class DataManagerStore : public TableStore {
 public:
  std::string ReadFile(const std::string& name) const override {
    return DataManager::instance->ReadTextFile(name);
  }
  bool WriteFile(const std::string& text, const std::string& name) override {
    const auto known = written_.find(name);
    if (known != written_.end() && known->second == text) return true;
    if (!DataManager::instance->WriteFile(text, name)) return false;
    written_[name] = text;
    return true;
  }
  bool KeepFile(const std::string& text, const std::string& name) override {
    if (const auto known = written_.find(name); known != written_.end() && known->second == text) return true;
    written_.erase(name);
    if (!DataManager::instance->Keep(text, name)) return false;
    written_[name] = text;
    return true;
  }
  int GetInt(const std::string& key, int byDefault) const override {
    return DataManager::instance->GetInt(key, byDefault);
  }
  void SetInt(const std::string& key, int value) override {
    if (GetInt(key, ~value) != value) DataManager::instance->SetInt(key, value);
  }

 private:
  std::map<std::string, std::string> written_;
};

}  // namespace SolitaireVelisk
