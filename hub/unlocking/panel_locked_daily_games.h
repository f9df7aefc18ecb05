// The games that open by themselves, as the catalogue announces them.
#pragma once

#include <string>
#include <vector>

#include "hub/unlocking/panel_daily_unlock_in_time.h"

namespace kivora {

// Lists the next locked games in the order of unlocking, each in a panel, and after them how many more will
// come. As long as the next game has not been made yet, it announces nothing.
class PanelLockedDailyGames : public Component {
 public:
  // --- Set in the scene ---
  Ref<PanelDailyUnlockInTime> _prefab;  // the first panel, and the template of the others beside it
  int columns = 1;
  int _visiblePanels = 10;  // unless a remote value has been heard of

  void GeneratePanels();
  void Generate();
  void UpdatePanels();
  void OnUnlock() { UpdatePanels(); }
  int ShownGames() const;
  void ShowRest(bool isShown);  // how many more there are: not where there is room for the panels alone

  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;

 private:
  int VisibleSaved() const;
  int VisibleRemote() const;
  void HearRemoteCount();
  void UpdateSoon();
  std::vector<std::string> LockedGames() const;

  std::vector<Ref<PanelDailyUnlockInTime>> _panels;
  Ref<PanelDailyUnlockInTime> _panelLast;
  bool showsRest_ = true;
  bool _isInited = false, _isPanelsGenerated = false;
  float _elmntHeight = 0;  // that this panel asks its layout for, for each row
};

}  // namespace kivora
