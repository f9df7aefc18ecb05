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
    return Write(text, name, false);
  }
  bool KeepFile(const std::string& text, const std::string& name) override { return Write(text, name, true); }
  int GetInt(const std::string& key, int byDefault) const override {
    return DataManager::instance->GetInt(key, byDefault);
  }
  void SetInt(const std::string& key, int value) override {
    if (GetInt(key, ~value) != value) DataManager::instance->SetInt(key, value);
  }

 private:
  bool Write(const std::string& text, const std::string& name, bool isKept) {
    if (const auto known = written_.find(name); known != written_.end() && known->second == text) return true;
    written_.erase(name);
    const bool isWritten =
        isKept ? DataManager::instance->Keep(text, name) : DataManager::instance->WriteFile(text, name);
    if (isWritten) written_[name] = text;
    return isWritten;
  }
  std::map<std::string, std::string> written_;
};

}  // namespace SolitaireVelisk
