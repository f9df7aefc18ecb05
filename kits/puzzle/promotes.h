// Other games of the same makers, presented in dialogs: one on the home screen, and one to whoever is about
// to leave. The list comes from the web, and is kept.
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

// Belongs on the game master. Without an address there is nothing to present.
class PromoteController : public framework::OneOfScene<PromoteController> {
 public:
  std::string rootUrl, versionAPI;  // of <rootUrl><versionAPI>/promote.txt
  std::vector<Promote> promotes;
  bool wasSeen = false;  // one game is enough for each time that this one is played

  // One whose game is not installed and whose picture is there.
  std::optional<Promote> GetPromote(PromoteType type) const;
  void UpdatePromotion();  // pays for games that were installed
  void OnStart() override;
  void OnPause(bool paused) override {
    if (!paused) UpdatePromotion();
  }

 private:
  Routine GetDataFromServer();
  bool Take(const std::string& json);
  std::string Key() const { return Join("promotes_", versionAPI); }
};

// Shows one of them, with the way to its page.
class PromotionDialog : public Dialog {
 public:
  Ref<Image> feature;
  void OnInstallClick();
  void OnStart() override;

 protected:
  PromoteType type_ = PromoteType::PopupDialog;

 private:
  std::optional<Promote> promote_;
};
class PromoteDialog : public PromotionDialog {};
class PromoteQuitDialog : public PromotionDialog {  // for whoever is about to leave
 public:
  PromoteQuitDialog() { type_ = PromoteType::QuitDialog; }
  void Quit() { App::Current().RequestQuit(); }
};

// Opens the dialog a moment after the scene has begun, when there is something to present.
class ShowPromoteDialog : public Component {
 public:
  float delay = 1;
  void Show();
  void OnStart() override { Show(); }
};

}  // namespace puzzle
