// Kivora's own way to ask what may be done with the player's data.
#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/widgets.h"
#include "hub_services/analytics/outside.h"

namespace kivora {

// What the player has answered; kept for all later runs.
struct ConsentAnswer {
  bool ads = false, analytics = false;

  static std::optional<ConsentAnswer> Load();
  void Save() const;  // a test or a tool that saves it before the start sees no dialog
};

// Shows the dialog on the first run; later the stored answer comes at once.
class ConsentDialogPlugin : public ConsentPlugin {
 public:
  bool NeedsNetwork() const override { return false; }
  void GetUserConsent(const std::string& publisherId, const std::string& objectName) override;
};

// Two switches that begin switched off, and a button.
class ConsentDialog : public engine::Component {
 public:
  engine::Ref<engine::Toggle> ads, analytics;
  engine::Ref<engine::Popup> popup;
  std::function<void(const ConsentAnswer&)> onAnswered;
  bool hasAnswerAlready = false;  // then leaving changes nothing

  void Accept();  // what is switched on
  void Refuse();  // everything
  void Leave();   // without a word: by the back key
  void End() { object->Destroy(); }

 private:
  void Answer(const ConsentAnswer& answer);
};

}  // namespace kivora
