// The player's switches.
#pragma once

#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

class SettingsController : public SingletonMono<SettingsController> {
 public:
  // One switch, read from the store at each use: a change counts from the next move on.
  class Setting {
   public:
    Event<bool> onChanged;

    Setting(std::string name, bool defaultValue, Event<>& onAnyChanged)
        : _name(std::move(name)), _defaultValue(defaultValue), _onChangedAction(onAnyChanged) {}
    bool value() const { return DataManager::instance->GetBool(_name, _defaultValue); }
    void SetValue(bool value) {
      if (value == this->value()) return;
      DataManager::instance->SetBool(_name, value);
      _onChangedAction();
      onChanged(value);
    }

   private:
    std::string _name;
    bool _defaultValue;
    Event<>& _onChangedAction;
  };

  Event<> onSettingsChanged;
  Setting sett_isThreeCardMove{"sett_isThreeCardMove", false, onSettingsChanged};
  Setting sett_isSound{"sett_isSound", true, onSettingsChanged};
  Setting sett_isTapToMove{"sett_isTapToMove", true, onSettingsChanged};
  Setting sett_isDragCard{"sett_isDragCard", true, onSettingsChanged};
  Setting sett_isAutoHints{"sett_isAutoHints", true, onSettingsChanged};
};

}  // namespace SolitaireVelisk
