// Other games of the same makers, presented in dialogs. The list comes from the web, and is kept.
#pragma once

#include "kits/puzzle/dialogs.h"

namespace puzzle {

enum class PromoteType { QuitDialog, PopupDialog };
enum class RewardType { None, Reserved, Currency };
struct Promote {
  PromoteType type = PromoteType::QuitDialog;
  std::string package, featureUrl, message, rewardMessage;
  int featureWidth = 0, featureHeight = 0;
  RewardType rewardType = RewardType::None;
  int rewardValue = 0;
};
struct Promotes {
  std::vector<Promote> promotes;
};

class PromoteController : public framework::OneOfScene<PromoteController> {
 public:
  std::string rootUrl, versionAPI;  // empty: there is nothing to present
  std::vector<Promote> promotes;

  // One whose game is not installed and whose picture is there.
  std::optional<Promote> GetPromote(PromoteType type) const;
  void UpdatePromotion();  // pays for games that were installed
  void OnStart() override;
  void OnPause(bool paused) override {
    if (!paused) UpdatePromotion();
  }

 private:
  Routine GetDataFromServer();
  void Take(const std::string& json);
  std::string Key() const { return Join("promotes_", versionAPI); }
};

class PromoteDialog : public Dialog {
 public:
  Ref<Image> feature;
  PromoteType type = PromoteType::PopupDialog;
  void OnInstallClick();
  void OnStart() override;

 private:
  std::optional<Promote> promote_;
};
class PromoteQuitDialog : public PromoteDialog {
 public:
  PromoteQuitDialog() { type = PromoteType::QuitDialog; }
};

// Opens the dialog a moment after the scene has begun, when there is something to present.
class ShowPromoteDialog : public Component {
 public:
  float delay = 1;
  void Show();
};

}  // namespace puzzle
