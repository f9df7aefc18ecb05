#include "kits/puzzle/promotes.h"

#include "kits/puzzle/cutils.h"
#include "kits/puzzle/progress.h"
#include "kits/puzzle/scene_flow.h"
#include "kits/puzzle/timers.h"

namespace puzzle {

void PromoteController::OnStart() {
  if (rootUrl.empty()) return;
  const std::string kept = Saved::GetString(Key());
  if (!kept.empty()) Take(kept);
  UpdatePromotion();
  Run(GetDataFromServer());
}

Routine PromoteController::GetDataFromServer() {
  auto request = App::Current().network->GetText(rootUrl + versionAPI + "/promote.txt");
  co_await UntilAnswered(request);
  if (request->HasFailed()) {
    Log("Error: GetDataFromServer - ", request->error);
    co_return;
  }
  if (!Take(request->body)) co_return;
  Saved::SetString(Key(), request->body);
  for (const Promote& promote : promotes) Run(CUtils::CachePicture(promote.featureUrl));
}

bool PromoteController::Take(const std::string& json) {
  return Guarded("the list of other games", [&] { promotes = FromJson<Promotes>(json).promotes; });
}

void PromoteController::UpdatePromotion() {
  for (const Promote& promote : promotes) {
    const std::string rewarded = promote.package + "_rewarded";
    const bool wasWanted = Saved::GetBool(promote.package + "_clicked_install");
    if (!wasWanted || Saved::GetBool(rewarded) || !CUtils::IsAppInstalled(promote.package)) continue;
    Saved::SetBool(rewarded, true);
    if (promote.rewardType != RewardType::Currency) continue;
    CurrencyController::CreditBalance(promote.rewardValue);
    if (Toast::instance) Toast::instance->ShowMessage(promote.rewardMessage, 2);
  }
}

std::optional<Promote> PromoteController::GetPromote(PromoteType type) const {
  std::vector<Promote> possible = promotes;
  std::erase_if(possible, [&](const Promote& promote) {
    return promote.type != type || CUtils::IsAppInstalled(promote.package) ||
           !CUtils::IsCacheExists(promote.featureUrl);
  });
  if (possible.empty()) return {};
  return CUtils::GetRandom(possible);
}

void PromotionDialog::OnStart() {
  if (PromoteController::instance) promote_ = PromoteController::instance->GetPromote(type_);
  if (!promote_) return;
  if (message) message->text = promote_->message;
  CUtils::LoadFromLocal([this](const Ref<Sprite>& picture) { feature->sprite = picture; },
                        CUtils::GetLocalPath(promote_->featureUrl));
}
void PromotionDialog::OnInstallClick() {
  if (!promote_) return;
  CUtils::OpenStore(promote_->package);
  Saved::SetBool(promote_->package + "_clicked_install", true);
  OnCloseClick();
}

void ShowPromoteDialog::Show() {
  Timer::Schedule(this, delay, [] {
    const Ref<PromoteController> games = PromoteController::instance;
    const bool isLeaving = ScreenFader::instance && ScreenFader::instance->IsCovering();
    if (!games || games->wasSeen || isLeaving || !games->GetPromote(PromoteType::PopupDialog)) return;
    games->wasSeen = true;
    const Ref<DialogController> dialogs = DialogController::instance;
    dialogs->ShowDialog(dialogs->GetDialog<PromoteDialog>());
  });
}

REGISTER_ENUM(PromoteType, QuitDialog, PopupDialog);
REGISTER_ENUM(RewardType, None, Reserved, Currency);
REGISTER_RECORD(Promote, type, package, featureUrl, featureWidth, featureHeight, message, rewardType,
                rewardValue, rewardMessage);
REGISTER_RECORD(Promotes, promotes);
REGISTER(PromoteController, rootUrl, versionAPI);
REGISTER(PromotionDialog, feature, OnInstallClick);
REGISTER(PromoteDialog);
REGISTER(PromoteQuitDialog, Quit);
REGISTER(ShowPromoteDialog, delay, Show);

}  // namespace puzzle
