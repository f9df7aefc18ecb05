// The game host: from the tap on a tile to the running game, and back to the catalogue.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/one_of_scene.h"
#include "hub/host/game_entry.h"
#include "hub/host/return_road.h"

namespace kivora {

// Lives as long as the program. One game at a time is launched, played or left; whatever fails on the way
// ends in a message and the catalogue.
class Loader : public framework::OneOfScene<Loader> {
 public:
  // --- Set in the scene ---
  float internalVersion = 10;  // of the games' content: another one than last time fetches all games anew
  bool _isFreeGames = false;   // no game costs balance
  bool isUnlockAll = false;    // no game waits for its day

  std::vector<Ref<GameEntry>> games;  // the catalogue: all records below the hub's root

  // --- What happens ---
  using OfGame = Event<const Ref<GameEntry>&>;
  OfGame LoadGameStarted;  // every request that is not held back, also for a promoted app
  OfGame DownloadStarted, DownloadSuccess, DownloadError;
  Event<float> DownloadProgressChanged;  // 0..1
  OfGame GameAlreadyDownloaded;
  OfGame GameSuccesfullyLaunched;  // its first scene stands
  OfGame GamePlayedSecondTime;  // in place of its second launch: ask for a new best score, then load it again
  OfGame BackButtonFromGamePressed;          // the player leaves the game
  OfGame ForceBackToMainMenu;                // the hub ends it, to show the other games
  Event<> MainMenuReloadBegin;               // every return: the game ends soon, the catalogue may come up
  Event<> MainMenuReloaded;                  // it has ended, or its launch has failed
  OfGame ReloadedFromGameUnlockedWindow;     // raised by that window
  Event<int> BalanceToUnlockGamesChanged;    // the balance
  Event<int> BalanceToUnlockGamesIncreased;  // by how much
  Event<const std::vector<Ref<GameEntry>>&> GamesBecomeAvailable;  // that can be paid for now
  Event<> FirstOpen;                                               // of the program, ever

  // While a game runs, it is left first. A request during another launch does nothing.
  // `isNoCheck`: never raises GamePlayedSecondTime.
  void LoadGame(const Ref<GameEntry>& entry, bool isNoCheck = false);
  void LoadGameByName(const std::string& gameID) { LoadGame(GetGameEntryByName(gameID)); }
  // Ends the game after so many seconds. During a return only the callback is added; it runs when the
  // catalogue is back.
  void BackToMainMenu(float delay, std::function<void()> callback = {}, bool showInterstitial = true);

  int balanceToUnlockGames() const;
  void SetBalanceToUnlockGames(int balance);

  Ref<GameEntry> GetGameEntryByName(const std::string& gameID) const;
  std::vector<Ref<GameEntry>> unplayedGameEntries() const;
  // Whether there is anything to launch: a game's own package may not have been made yet.
  static bool IsAvailable(const GameEntry& entry);

  bool isLaunchingGame() const { return isLaunching_; }  // download included
  bool isPlayingGame() const { return isPlaying_; }
  bool isReturning() const { return isReturning_; }
  bool isSwitching() const { return bool(nextLaunch_); }  // from one game to another
  int gameLaunchCount() const { return launchesInThisRun_; }
  Ref<GameEntry> loadedGameEntry;                         // being launched or played
  Ref<Package> loadedSceneBundle, loadedResourcesBundle;  // of that game
  SettingsSaver saver;

  void OnStart() override;
  void OnLateFrame() override;

 protected:
  void OnRegistered() override;

 private:
  Routine Open();
  Routine Launch(Ref<GameEntry> entry);
  bool Install(const GameEntry& entry, const std::string& zip);
  Routine LaunchGame(Ref<GameEntry> entry);
  Routine Return(float delay, bool showInterstitial);
  void CloseGame();

  Routine OnSceneFailed();
  void OnDownloadError(const Ref<GameEntry>& entry);
  void OnGameOver();
  void OnBalanceToUnlockGamesIncreased(int increment);

  friend class KivoraReloader;
  Ref<Package> hubPackage_;
  bool isFetched_ = false;  // by this launch: what is wrong with the package is then the connection's fault
  bool isLaunching_ = false, isPlaying_ = false, isReturning_ = false;
  Ref<Task> launch_;
  std::function<void()> nextLaunch_;  // as soon as the return is over
  std::vector<std::function<void()>> afterReturn_;
  int launchesInThisRun_ = 0;
};

// Whether the id can name nothing else in the player's folder than an unpacked game.
bool IsGameFolderName(const std::string& gameID);
// Where that game lies. Throws for any other id: nothing is ever written or deleted under it.
std::string GetGameSavePath(const GameEntry& entry);

}  // namespace kivora
