#include "kits/puzzle/spare/promotes.h"

#include "kits/puzzle/progress.h"
#include "kits/puzzle/spare/utils.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

void PromoteController::OnStart() {
  Take(Saved::GetString(Key()));
  UpdatePromotion();
  if (!rootUrl.empty()) Run(GetDataFromServer());
}

Routine PromoteController::GetDataFromServer() {
  auto request = App::Current().network->Get(rootUrl + versionAPI + "/promote.txt");
  co_await UntilAnswered(request);
  if (request->HasFailed()) {
    Log("Error: GetDataFromServer - ", request->error);
    co_return;
  }
  Saved::SetString(Key(), request->body);
  Take(request->body);
  for (const Promote& promote : promotes) Run(SpareUtils::CachePicture(promote.featureUrl));
}

void PromoteController::Take(const std::string& json) {
  if (json.empty()) return;
  Guarded("the list of other games", [&] { promotes = FromJson<Promotes>(json).promotes; });
}

void PromoteController::UpdatePromotion() {
  for (const Promote& promote : promotes) {
    const std::string rewarded = promote.package + "_rewarded";
    const bool wasWanted = Saved::GetBool(promote.package + "_clicked_install");
    if (!wasWanted || Saved::GetBool(rewarded) || !SpareUtils::IsAppInstalled(promote.package)) continue;
    Saved::SetBool(rewarded, true);
    if (promote.rewardType != RewardType::Currency) continue;
    CurrencyController::CreditBalance(promote.rewardValue);
    if (Toast::instance) Toast::instance->ShowMessage(promote.rewardMessage, 2);
  }
}

std::optional<Promote> PromoteController::GetPromote(PromoteType type) const {
  std::vector<Promote> possible = promotes;
  std::erase_if(possible, [&](const Promote& promote) {
    return promote.type != type || SpareUtils::IsAppInstalled(promote.package) ||
           !SpareUtils::IsCacheExists(promote.featureUrl);
  });
  if (possible.empty()) return {};
  return CUtils::GetRandom(possible);
}

void PromoteDialog::OnStart() {
  if (PromoteController::instance) promote_ = PromoteController::instance->GetPromote(type);
  if (!promote_) return;
  if (message) message->text = promote_->message;
  SpareUtils::LoadFromLocal([this](const Ref<Sprite>& picture) { feature->sprite = picture; },
                            SpareUtils::GetLocalPath(promote_->featureUrl));
}
void PromoteDialog::OnInstallClick() {
  if (!promote_) return;
  CUtils::OpenStore(promote_->package);
  Saved::SetBool(promote_->package + "_clicked_install", true);
  OnCloseClick();
}

void ShowPromoteDialog::Show() {
  Ref<PromoteController> controller = PromoteController::instance;
  if (!controller || !controller->GetPromote(PromoteType::PopupDialog)) return;
  Timer::Schedule(this, delay, [] {
    Ref<DialogController> dialogs = DialogController::instance;
    dialogs->ShowDialog(dialogs->GetDialog<PromoteDialog>());
  });
}

REGISTER_ENUM(PromoteType, QuitDialog, PopupDialog);
REGISTER_ENUM(RewardType, None, Reserved, Currency);
REGISTER_RECORD(Promote, type, package, featureUrl, featureWidth, featureHeight, message, rewardType,
                rewardValue, rewardMessage);
REGISTER_RECORD(Promotes, promotes);
REGISTER(PromoteController, rootUrl, versionAPI);
REGISTER(PromoteDialog, feature, type, OnInstallClick);
REGISTER(PromoteQuitDialog);
REGISTER(ShowPromoteDialog, delay, Show);

}  // namespace puzzle
