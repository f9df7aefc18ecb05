#include "hub/host/promoted_games_controller.h"

#include "engine/ui/alert.h"
#include "hub/host/loader.h"

namespace kivora {

namespace {
void ReturnToCatalogue() { Loader::instance->BackToMainMenu(0); }

// The player may have begun a game in the meantime.
bool IsInGame() { return Loader::instance->isPlayingGame() || Loader::instance->isLaunchingGame(); }
}  // namespace

void PromotedGamesController::LoadPromotedGame(const std::string& url, const std::string& packageName,
                                               std::function<void(const std::string&)> loadedCallback) {
  bool isStarted = false;
  Guarded("starting a promoted app",
          [&] { isStarted = startInstalledApp && startInstalledApp(packageName); });
  if (isStarted) return ReturnToCatalogue();

  StoreUrlLoaded_ = std::move(loadedCallback);
  Log("PromotedGamesController: calling url");
  for (const Ref<Task>& task : {following_, counting_}) {
    if (task) task->Stop();
  }
  counting_ = Run(CountTime());
  if (url.starts_with("https://") || url.starts_with("http://"))
    following_ = Run(Follow(App::Current().network->Get(url)));
}

Routine PromotedGamesController::Follow(std::shared_ptr<HttpRequest> request) {
  for (size_t seen = 0; !request->isFinished || seen < request->visited.size();) {
    for (; seen < request->visited.size(); ++seen) {
      const std::string address = request->visited[seen];
      Log("WebView loaded url: ", address);
      if (!address.starts_with(storePage)) continue;
      request->Abort();
      if (counting_) counting_->Stop();
      if (IsInGame()) co_return;
      StoreUrlLoaded_(address);
      ReturnToCatalogue();
      co_return;
    }
    co_await NextFrame();
  }
}

Routine PromotedGamesController::CountTime() {
  Log("PromotedGamesController: timout count started");
  for (float elapsed = 0; elapsed < urlLoadTimeout; elapsed += Time().realStep) {
    Log("PromotedGamesController: timoutProgress = ", elapsed);
    co_await FrameEnd();
  }
  Log("PromotedGamesController: timout count finished");
  if (IsInGame()) co_return;
  Alert::Show(App::Current().options.title, "Please check your internet connection and retry", "Ok",
              ReturnToCatalogue);
}

REGISTER(PromotedGamesController, urlLoadTimeout, storePage, offerLinksAddress, promotedGames,
         PromotedGamesReady);

}  // namespace kivora
