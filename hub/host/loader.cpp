#include "hub/host/loader.h"

#include <algorithm>
#include <filesystem>

#include "engine/device/desktop.h"
#include "engine/store/archive.h"
#include "engine/ui/alert.h"
#include "hub/host/back_button.h"
#include "hub/host/game_downloader.h"
#include "hub/host/kivora_data_manager.h"
#include "hub/host/promoted_games_controller.h"
#include "hub_services/ads/ad_networks_manager.h"
#include "hub_services/ads/house_ads.h"
#include "hub_services/analytics/experiments.h"
#include "hub_services/hub_events.h"

namespace kivora {

using framework::hub;

namespace fs = std::filesystem;

namespace {

constexpr int kNeverForced = 999;  // game overs
constexpr int kMostHighscoreWindows = 2;

int Saturated(int64_t value) { return int(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX)); }

void Forward(Loader& loader, Loader::OfGame& from, HubEvents::OfGame HubEvents::*to) {
  from.Add(&loader, [to](const Ref<GameEntry>& entry) { ((*hubEvents).*to)(entry->gameID); });
}

// Whatever was here before may have hidden it.
void ShowBanner() {
  Ref<AdNetworksManager> ads = AdNetworksManager::instance;
  if (ads && ads->IsInitialized()) ads->ShowBanner("", "", true);
}

}  // namespace

// --- Folders of games ---

bool IsGameFolderName(const std::string& gameID) {
  auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
  bool isStore =
      gameID == "data" || gameID == "preferences" || gameID == "device-id" || gameID.ends_with("_data");
  return !gameID.empty() && !isStore && std::all_of(gameID.begin(), gameID.end(), isPlain);
}

std::string GetGameSavePath(const GameEntry& entry) {
  if (!IsGameFolderName(entry.gameID))
    throw DataError(Join("expected a gameID of letters, digits, _ and -, and not that of a store; found \"",
                         entry.gameID, "\""));
  return App::Current().options.dataFolder + "/" + entry.gameID;
}

namespace {

void DeleteGame(const GameEntry& entry) {
  Guarded("deleting a game", [&] { fs::remove_all(GetGameSavePath(entry)); });
}

// The zip among the program's own files; none for a game that comes from the network.
fs::path OwnPackage(const GameEntry& entry) {
  fs::path zip = App::Current().options.packagesFolder + "/" + entry.Location();
  std::error_code ignored;
  return entry.loadFromStreamingAssets && fs::exists(zip, ignored) ? zip : fs::path();
}

// Unpacked, whole, and still the one that belongs to this program: the archive carries the time of its zip.
bool IsInstalled(const GameEntry& entry) {
  if (!IsGameFolderName(entry.gameID) || !fs::exists(GetGameSavePath(entry))) return false;
  const fs::path zip = OwnPackage(entry), folder = GetGameSavePath(entry),
                 archive = folder / entry.ArchiveName();
  const bool isWhole = fs::exists(archive) && fs::exists(folder / entry.resourcesAssetBundleName);
  constexpr std::chrono::seconds kStep(2);  // some file systems know no finer times
  if (isWhole && (zip.empty() || abs(fs::last_write_time(archive) - fs::last_write_time(zip)) <= kStep))
    return true;
  DeleteGame(entry);
  return false;
}

}  // namespace

// --- The program starts ---

void Loader::OnRegistered() {
  hubPackage_ = Stage().Home();
  games = object->Root()->GetAllBelow<GameEntry>();
  for (const Ref<GameEntry>& entry : games) {
    if (_isFreeGames) entry->balanceRequiredToUnlock = 0;
    if (isUnlockAll) entry->minutesToUnlock = 0;
  }
  KivoraDataManager::mainMenuOpeningCounts.Increase();
  if (KivoraDataManager::savedInternalVersion != internalVersion) {
    for (const Ref<GameEntry>& entry : games) DeleteGame(*entry);
    KivoraDataManager::savedInternalVersion = internalVersion;
  }
  saver.Save();

  hub->isBackButtonKnown = KivoraBackButton::IsKnown();
  hub->onBackPressed.Add(this, [] { KivoraBackButton::OnClick(); });
  hub->onCached.Add(this,
                    [](const Ref<Shared>& thing) { CacheResourcesManager::instance->AddToCache(thing); });
  hub->onUnlockCurrency.Add(this, [this](int valueToAdd) {
    SetBalanceToUnlockGames(Saturated(int64_t(balanceToUnlockGames()) + valueToAdd));
  });
}

void Loader::OnStart() {
  DownloadError.Add(this, &Loader::OnDownloadError);
  BalanceToUnlockGamesIncreased.Add(this, &Loader::OnBalanceToUnlockGamesIncreased);
  Forward(*this, DownloadStarted, &HubEvents::DownloadStarted);
  Forward(*this, DownloadSuccess, &HubEvents::DownloadSuccess);
  Forward(*this, DownloadError, &HubEvents::DownloadError);
  Forward(*this, LoadGameStarted, &HubEvents::LoadGameStarted);
  Forward(*this, GameSuccesfullyLaunched, &HubEvents::GameSuccesfullyLaunched);
  Forward(*this, BackButtonFromGamePressed, &HubEvents::BackButtonFromGamePressed);
  Forward(*this, ForceBackToMainMenu, &HubEvents::ForceBackToMainMenu);
  FirstOpen.Add(this, [] { hubEvents->FirstOpen(); });
  advertisedGames->onOpen.Add(this, [this](const std::string& gameID) {
    nextLaunch_ = nullptr;  // the ad may have come on the way to another game: this one was chosen last
    LoadGame(GetGameEntryByName(gameID), true);
  });
  Stage().onFailed.Add(this, [this] { Run(OnSceneFailed()); });
  Run(Open());
}

Routine Loader::Open() {
  co_await Seconds(0.2);
  if (KivoraDataManager::openCount == 0) FirstOpen();
  KivoraDataManager::openCount.Increase();

  co_await Until([] { return AdNetworksManager::instance && AdNetworksManager::instance->IsInitialized(); });
  co_await Until([] {
    Ref<BannerAdUnit> banner = AdNetworksManager::instance->GetBanner();
    return !banner || banner->IsLoaded();
  });
  co_await Seconds(1);
  // A quick player is in a game by now, which may want none, or has asked when there was none yet.
  const bool isInCatalogue = !isLaunching_ && !isPlaying_;
  if (isInCatalogue || AdNetworksManager::instance->IsBannerWanted()) ShowBanner();
}

// --- To the game ---

void Loader::LoadGame(const Ref<GameEntry>& entry, bool isNoCheck) {
  if (!entry) return LogWarning("there is no such game in the catalogue");
  if (isPlaying_ || isReturning_) {
    if (nextLaunch_) return;
    nextLaunch_ = [=, this] { LoadGame(entry, isNoCheck); };
    return BackToMainMenu(0);
  }
  if (isLaunching_) return;

  KivoraDataManager::Counts counts = KivoraDataManager::gamesOpenCount();
  int& count = counts[entry->gameID];
  count = Saturated(int64_t(count) + 1);
  KivoraDataManager::SetGamesOpenCount(counts);
  // The first launch may have failed.
  const bool isSecondTime = count == 2 && PlayedGameIds().Contains(entry->gameID);
  if (!isNoCheck && isSecondTime && KivoraDataManager::highscoreWindowShowCount <= kMostHighscoreWindows)
    return GamePlayedSecondTime(entry);

  LoadGameStarted(entry);
  if (const PromotedGameSettings& promoted = entry->promotedGameSettings; promoted.isPromotedGame) {
    Log("Opening promoted game url: ", promoted.promotedURL);
    PromotedGamesController::instance->LoadPromotedGame(promoted.promotedURL, promoted.packageName,
                                                        [](const std::string& address) {
                                                          Log("Promoted game retrived url is: ", address);
                                                          App::Current().device->OpenLink(address);
                                                        });
    return;
  }
  isLaunching_ = true;
  launch_ = Run(Launch(entry));
}

bool Loader::IsAvailable(const GameEntry& entry) {
  return !entry.loadFromStreamingAssets || entry.IsInCloud() || entry.promotedGameSettings.isPromotedGame ||
         !OwnPackage(entry).empty();
}

Routine Loader::Launch(Ref<GameEntry> entry) {
  isFetched_ = false;
  bool isReady = false;
  Guarded("an installed game", [&] { isReady = IsInstalled(*entry); });
  if (isReady) {
    DownloadProgressChanged(1);
    GameAlreadyDownloaded(entry);
  } else {
    auto downloader = New<GameDownloader>(entry);
    downloader->DownloadStarted = DownloadStarted;
    downloader->DownloadProgressChanged = DownloadProgressChanged;
    downloader->DownloadSuccess = DownloadSuccess;
    downloader->DownloadError = DownloadError;
    isFetched_ = true;
    co_await downloader->DownloadGame();
    if (downloader->error) Log("Can't load game. Error in downloader");
    else isReady = Install(*entry, downloader->downloadedData);
    if (!isReady && !downloader->error) DownloadError(entry);
  }
  Log("Launching Game...");
  if (isReady) co_await LaunchGame(entry);
  isLaunching_ = false;
  if (!isPlaying_) MainMenuReloaded();
}

// Whatever goes wrong, the game's folder appears whole or not at all.
bool Loader::Install(const GameEntry& entry, const std::string& zip) {
  const fs::path staging = App::Current().options.dataFolder + "/.unpacking";
  bool isInstalled = Guarded(Join("the package of \"", entry.gameID, "\""), [&] {
    const std::string target = GetGameSavePath(entry);
    fs::remove_all(staging);
    try {
      ZipUtils::ExtractZipFile(zip, staging.string());
    } catch (const engine::DiskError&) {
      isFetched_ = false;
      throw;
    }
    for (const std::string& archive : {entry.ArchiveName(), entry.resourcesAssetBundleName}) {
      if (!archive.empty() && !fs::is_regular_file(staging / entry.gameID / archive))
        throw DataError(Join("expected a file ", entry.gameID, "/", archive, ", found none"));
    }
    if (const fs::path own = OwnPackage(entry); !own.empty())
      fs::last_write_time(staging / entry.gameID / entry.ArchiveName(), fs::last_write_time(own));
    fs::rename(staging / entry.gameID, target);
  });
  std::error_code ignored;
  fs::remove_all(staging, ignored);
  return isInstalled;
}

Routine Loader::LaunchGame(Ref<GameEntry> entry) {
  loadedGameEntry = entry;
  hub->gameId = entry->gameID;
  hub->gamePackageName = entry->gamePackageName;
  entry->OnBeforeSceneLoad();
  ++launchesInThisRun_;
  ShowBanner();  // a game that wants none hides it

  Ref<SceneLoad> load;
  Guarded(Join("the game \"", entry->gameID, "\""), [&] {
    const std::string folder = GetGameSavePath(*entry) + "/";
    loadedSceneBundle = App::Current().OpenPackage(folder + entry->ArchiveName());
    if (const std::string& name = loadedSceneBundle->Name(); name != entry->gameID)
      throw DataError(Join("expected its package, found that of \"", name, "\""));
    if (!entry->resourcesAssetBundleName.empty())
      loadedResourcesBundle = App::Current().OpenPackage(folder + entry->resourcesAssetBundleName);
    hub->gameResources = loadedResourcesBundle;
    KivoraDataManager::lastLoadedGameName = entry->gameID;
    Stage().SetHome(loadedSceneBundle);
    const std::vector<std::string>& scenes = loadedSceneBundle->SceneNames();
    bool isFirst = entry->openingSceneName.empty() && !scenes.empty();
    load = Stage().LoadAsync(isFirst ? scenes[0] : entry->openingSceneName);
  });
  while (load && !load->isDone) co_await NextFrame();
  if (!load || !load->error.empty()) {
    KivoraDataManager::lastLoadedGameName = "";
    DownloadError(entry);
    CloseGame();
    co_return;
  }

  if (PlayedGameIds played; !played.Contains(entry->gameID)) played.Add(entry->gameID);
  KivoraDataManager::gameLaunches.Increase();
  GameSuccesfullyLaunched(entry);
  framework::KivoraEvents::Reset();
  hub->onGameOver.Add(this, &Loader::OnGameOver);
  App::Current().onQuitRequest = [] { KivoraBackButton::OnClick(); };
  isPlaying_ = true;
}

// One of a game's later scenes can't be opened: its package is damaged, or older than this program.
Routine Loader::OnSceneFailed() {
  co_await Until([this] { return !isLaunching_; });  // its first scene may ask for the next one at once
  if (!isPlaying_ || isReturning_) co_return;
  KivoraDataManager::lastLoadedGameName = "";
  DownloadError(loadedGameEntry);
}

void Loader::OnDownloadError(const Ref<GameEntry>& entry) {
  const bool isNetworkAtFault = isFetched_ && !entry->loadFromStreamingAssets;
  Alert::Show(App::Current().options.title,
              isNetworkAtFault
                  ? "Please check your internet connection and retry"
                  : "This game can't be opened. Please check that there is room on your disk, and retry",
              "Ok", [] { Loader::instance->BackToMainMenu(0); });
  if (IsGameFolderName(entry->gameID)) DeleteGame(*entry);
}

// --- Back to the catalogue ---

void Loader::OnLateFrame() {
  // Late: what lies on the screen has had its chance.
  if (Touches().WentDown(Key::kEscape)) KivoraBackButton::OnClick();
}

void Loader::BackToMainMenu(float delay, std::function<void()> callback, bool showInterstitial) {
  if (callback) afterReturn_.push_back(std::move(callback));
  if (isReturning_) return;
  isReturning_ = true;
  Run(Return(delay, showInterstitial));
}

Routine Loader::Return(float delay, bool showInterstitial) {
  if (std::exchange(isLaunching_, false) && launch_) launch_->Stop();
  // Many games save only when the program pauses; while they still have all that they need for it.
  Stage().Broadcast([](Component& component) {
    if (!component.object->IsInside(hub->root.Get())) component.OnPause(true);
  });
  hub->onReturnBegins();
  hub->onReturnBegins.Clear();
  Time().scale = 0;  // or it plays on below the catalogue, and may lose what it has just kept
  MainMenuReloadBegin();
  co_await RealSeconds(delay);

  Ref<AdNetworksManager> ads = AdNetworksManager::instance;
  if (showInterstitial && ads && ads->IsInitialized())
    ads->ShowInterstitial([] { Log("Interstitial Shown"); });
  KivoraReloader::Reload();
  co_await Until([] { return !KivoraReloader::isReloading(); });

  isPlaying_ = false;
  ShowBanner();
  MainMenuReloaded();
  for (const auto& callback : std::exchange(afterReturn_, {})) Guarded("after the return", callback);
  saver.Restore();
  CacheResourcesManager::instance->ClearCache();
  isReturning_ = false;
  if (auto next = std::exchange(nextLaunch_, nullptr)) next();
}

void Loader::CloseGame() {
  for (Ref<Package>* package : {&loadedSceneBundle, &loadedResourcesBundle}) {
    if (*package) (*package)->Close();
    *package = nullptr;
  }
  loadedGameEntry = nullptr;
  hub->gameResources = nullptr;
  hub->gameId.clear();
  hub->gamePackageName.clear();
  Stage().SetHome(hubPackage_);
  App::Current().onQuitRequest = nullptr;
}

void Loader::OnGameOver() {
  KivoraDataManager::globalGameOversCount.Increase();
  Ref<ExperimentsController> experiments = ExperimentsController::instance;
  int threshold = experiments ? experiments->gameOversToForceMainMenu.assignedVariant.value : kNeverForced;
  if (isReturning_ || KivoraDataManager::globalGameOversCount != threshold ||
      !KivoraDataManager::playedOnlyOneGame())
    return;
  ForceBackToMainMenu(loadedGameEntry);
  KivoraDataManager::lastLoadedGameName = "";
  BackToMainMenu(0.6f);
}

// --- What games cost ---

int Loader::balanceToUnlockGames() const { return KivoraDataManager::balanceToUnlockGames; }

void Loader::SetBalanceToUnlockGames(int balance) {
  int64_t gain = int64_t(balance) - balanceToUnlockGames();
  KivoraDataManager::balanceToUnlockGames = balance;
  BalanceToUnlockGamesChanged(balanceToUnlockGames());
  if (gain > 0) BalanceToUnlockGamesIncreased(Saturated(gain));
}

void Loader::OnBalanceToUnlockGamesIncreased(int increment) {
  int64_t now = balanceToUnlockGames();
  std::vector<Ref<GameEntry>> affordable;
  for (const Ref<GameEntry>& entry : games) {
    int price = entry->balanceRequiredToUnlock;
    if (price <= now && price > now - increment) affordable.push_back(entry);
  }
  if (affordable.empty()) return;
  Log("Game unlocked! ", affordable[0]->displayName);
  affordable[0]->OnBecomeUnlocked();
  GamesBecomeAvailable(affordable);
}

// --- The catalogue ---

Ref<GameEntry> Loader::GetGameEntryByName(const std::string& gameID) const {
  for (const Ref<GameEntry>& entry : games) {
    if (entry->gameID == gameID) return entry;
  }
  return nullptr;
}

std::vector<Ref<GameEntry>> Loader::unplayedGameEntries() const {
  PlayedGameIds played;
  std::vector<Ref<GameEntry>> unplayed;
  for (const Ref<GameEntry>& entry : games) {
    if (!played.Contains(entry->gameID)) unplayed.push_back(entry);
  }
  return unplayed;
}

REGISTER(Loader, internalVersion, _isFreeGames, isUnlockAll, LoadGameByName, LoadGameStarted, DownloadStarted,
         DownloadSuccess, DownloadError, DownloadProgressChanged, GameAlreadyDownloaded,
         GameSuccesfullyLaunched, GamePlayedSecondTime, BackButtonFromGamePressed, ForceBackToMainMenu,
         MainMenuReloadBegin, MainMenuReloaded, ReloadedFromGameUnlockedWindow, BalanceToUnlockGamesChanged,
         BalanceToUnlockGamesIncreased, GamesBecomeAvailable, FirstOpen);

}  // namespace kivora
