#include "hub/catalogue/hub_settings.h"

#include "engine/app.h"
#include "engine/audio/audio.h"
#include "engine/store/preferences.h"
#include "hub/host/loader.h"
#include "hub_services/analytics/consent.h"
#include "hub_services/analytics/consent_dialog.h"
#include "hub_services/services.h"

namespace kivora {

namespace {
constexpr const char* kSoundKey = "hub_sound";
}

bool HubSettings::IsSoundOn() { return Stored().GetInt(kSoundKey, 1) == 1; }

void HubSettings::OnStart() {
  sound->SetSilently(IsSoundOn());
  SetSound(IsSoundOn());
}

void HubSettings::SetSound(bool isOn) {
  Stored().SetInt(kSoundKey, isOn ? 1 : 0);
  App::Current().audio->isOn = isOn;
}

void HubSettings::AskForConsent() {
  Ref<ConsentDialog> dialog =
      ServicesContent()->Load<Object>("consent")->Copy(framework::hub->root)->Get<ConsentDialog>();
  ConsentAnswer answer = ConsentAnswer::Load().value_or(ConsentAnswer{});
  dialog->ads->SetSilently(answer.ads);
  dialog->analytics->SetSilently(answer.analytics);
  dialog->hasAnswerAlready = true;
  Loader::instance->LoadGameStarted.Add(dialog, &ConsentDialog::Leave);  // an ad may lead past its question
  dialog->onAnswered = [](const ConsentAnswer& changed) {
    changed.Save();
    Ref<GDPRConsent> consent = GDPRConsent::instance;
    if (!consent) return;
    consent->submitUserConsentAds(changed.ads ? "true" : "false");
    consent->submitUserConsentAnalytics(changed.analytics ? "true" : "false");
  };
}

REGISTER(HubSettings, sound, SetSound, AskForConsent);

}  // namespace kivora
