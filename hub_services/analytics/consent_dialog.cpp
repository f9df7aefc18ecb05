#include "hub_services/analytics/consent_dialog.h"

#include "engine/app.h"
#include "engine/store/preferences.h"
#include "framework/hub.h"
#include "hub_services/services.h"

namespace kivora {

using namespace engine;

namespace {

constexpr const char *kAdsKey = "consent_ads", *kAnalyticsKey = "consent_analytics";

void Tell(const std::string& objectName, const ConsentAnswer& answer) {
  Ref<Object> listener = Stage().FindObject(objectName);
  if (!listener) return;
  listener->Send("submitUserConsentAds", std::string(answer.ads ? "true" : "false"));
  listener->Send("submitUserConsentAnalytics", std::string(answer.analytics ? "true" : "false"));
}

}  // namespace

std::optional<ConsentAnswer> ConsentAnswer::Load() {
  if (!Stored().Has(kAdsKey) || !Stored().Has(kAnalyticsKey)) return std::nullopt;
  return ConsentAnswer{Stored().GetInt(kAdsKey) == 1, Stored().GetInt(kAnalyticsKey) == 1};
}
void ConsentAnswer::Save() const {
  Stored().SetInt(kAdsKey, ads);
  Stored().SetInt(kAnalyticsKey, analytics);
}

void ConsentDialogPlugin::GetUserConsent(const std::string&, const std::string& objectName) {
  if (auto answer = ConsentAnswer::Load()) return Tell(objectName, *answer);
  Ref<Object> dialog = ServicesContent()->Load<Object>("consent")->Copy(framework::hub->root);
  dialog->Get<ConsentDialog>()->onAnswered = [objectName](const ConsentAnswer& answer) {
    answer.Save();
    Tell(objectName, answer);
  };
}

void ConsentDialog::Accept() { Answer({ads->isOn, analytics->isOn}); }
void ConsentDialog::Refuse() { Answer({false, false}); }
void ConsentDialog::Leave() {
  if (hasAnswerAlready) popup->Close();
  else Refuse();
}

void ConsentDialog::Answer(const ConsentAnswer& answer) {
  if (popup->IsClosing()) return;
  popup->Close();
  if (onAnswered) onAnswered(answer);
}

REGISTER(ConsentDialog, ads, analytics, popup, Accept, Refuse, Leave, End);

}  // namespace kivora
