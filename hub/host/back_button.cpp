#include "hub/host/back_button.h"

#include "engine/store/preferences.h"
#include "engine/ui/controls.h"
#include "hub/host/kivora_data_manager.h"
#include "hub/host/loader.h"

namespace kivora {

namespace {
constexpr const char* kClicks = "quenlo_back_button_clicks";
constexpr float kSecondLook = 0.5f;  // seconds
}  // namespace

int KivoraBackButton::globalClicksCount() { return Stored().GetInt(kClicks); }

void KivoraBackButton::OnClick() {
  Ref<Loader> host = Loader::instance;
  if (!host || !host->isPlayingGame() || host->isReturning()) return;
  if (globalClicksCount() < std::numeric_limits<int>::max())
    Stored().SetInt(kClicks, globalClicksCount() + 1);
  framework::hub->isBackButtonKnown = IsKnown();
  KivoraDataManager::lastLoadedGameName = "";
  host->BackButtonFromGamePressed(host->loadedGameEntry);
  host->BackToMainMenu(1.5f);
}

void BackToKivoraButtonSetter::OnStart() {
  framework::hub->onBackButtonShown.Add(this, &BackToKivoraButtonSetter::HandleParent);
  Stage().onLoaded.Add(this, [this](const std::string&) {
    After(kSecondLook, [this] { SearchAndSet(); });
    SearchAndSet();
  });
  After(kSecondLook, [this] { SearchAndSet(); });
  SearchAndSet();
}

void BackToKivoraButtonSetter::SearchAndSet() {
  for (const Ref<Scene>& scene : {Stage().Active(), object->GetScene()}) {
    if (!scene) continue;
    for (const Ref<Object>& root : std::vector<Ref<Object>>(scene->Roots())) HandleParent(root);
  }
}

void BackToKivoraButtonSetter::HandleParent(const Ref<Object>& parent) {
  for (const Ref<Object>& child : std::vector<Ref<Object>>(parent->Children())) HandleParent(child);
  const std::string& name = parent->Name();
  if (name.find("#BackToKivoraButtonSmall") != name.npos) Spawn(_prefabButtonSmall, parent);
  else if (name.find("#BackToKivoraButton") != name.npos) Spawn(_prefabButton, parent);
}

void BackToKivoraButtonSetter::Spawn(const Ref<Object>& button, const Ref<Object>& parent) {
  // Under a finger the old one stays, or the tap would lead nowhere.
  if (Ref<Control> old = parent->GetBelow<Control>(); old && old->IsPressed()) return;
  for (const Ref<Object>& child : parent->Children()) child->Destroy();
  Ref<Object> spawned = button->Copy(parent);
  spawned->SetAnchoredPosition({0, 0});
  spawned->SetLocalScale({2.5f, 2.5f, 1});
}

REGISTER(KivoraBackButton, OnClick);
REGISTER(BackToKivoraButtonSetter, _prefabButton, _prefabButtonSmall);

}  // namespace kivora
