// The real host with two small games, for tests.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/device/desktop.h"
#include "engine/device/http.h"
#include "engine/play.h"
#include "engine/store/archive.h"
#include "engine/store/files.h"
#include "hub/host/kivora_data_manager.h"
#include "hub/host/loader.h"
#include "hub_services/analytics/consent_dialog.h"
#include "tests/lantern/lantern.h"

namespace kivora {

// For a player who has answered the first question.
inline PlayOptions Answered(PlayOptions options = {}) {
  options.beforeScene = [before = options.beforeScene](App& app) {
    ConsentAnswer{}.Save();
    if (before) before(app);
  };
  return options;
}

struct Trial : Play {
  explicit Trial(PlayOptions options = {}) : Play("hub", "HostTrial", std::move(options)) {
    ExpectError("the lantern fell");  // one of its last callbacks fails
    Listen();
  }

  Loader& host() { return *Loader::instance; }
  Ref<GameEntry> Entry(const std::string& id) { return host().GetGameEntryByName(id); }
  std::string Folder(const std::string& name) const { return app().options.dataFolder + "/" + name; }
  std::string StoredText(const std::string& key) const { return ReadFile(Folder("data/" + key)); }

  void Launch(const std::string& id) {
    host().LoadGame(Entry(id), true);
    RunUntil([&] { return host().isPlayingGame(); }, 5s);
  }
  void WaitForCatalogue() {
    RunUntil([&] { return !host().isReturning() && IsVisible("Screen/Bell"); }, 5s);
  }
  void AnswerAlert() {
    Run(0.3s);
    Tap("alert(Clone)/Dialog/Sheet/Button");
  }

  // What the host has told since the last look, such as "LoadGameStarted bell".
  std::vector<std::string> Told() { return std::exchange(told_, {}); }

 private:
  void Listen() {
    auto tell = [this](Loader::OfGame& event, const char* name) {
      event.Add([this, name](const Ref<GameEntry>& game) { told_.push_back(Join(name, " ", game->gameID)); });
    };
    tell(host().LoadGameStarted, "LoadGameStarted");
    tell(host().DownloadStarted, "DownloadStarted");
    tell(host().DownloadSuccess, "DownloadSuccess");
    tell(host().DownloadError, "DownloadError");
    tell(host().GameAlreadyDownloaded, "GameAlreadyDownloaded");
    tell(host().GameSuccesfullyLaunched, "GameSuccesfullyLaunched");
    tell(host().GamePlayedSecondTime, "GamePlayedSecondTime");
    tell(host().BackButtonFromGamePressed, "BackButtonFromGamePressed");
    tell(host().ForceBackToMainMenu, "ForceBackToMainMenu");
    host().MainMenuReloadBegin.Add([this] { told_.push_back("MainMenuReloadBegin"); });
    host().MainMenuReloaded.Add([this] { told_.push_back("MainMenuReloaded"); });
    host().BalanceToUnlockGamesChanged.Add([this](int now) { told_.push_back(Join("Balance ", now)); });
    host().BalanceToUnlockGamesIncreased.Add([this](int by) { told_.push_back(Join("Increased ", by)); });
    host().GamesBecomeAvailable.Add([this](const std::vector<Ref<GameEntry>>& games) {
      std::string line = "Available";
      for (const Ref<GameEntry>& game : games) line += " " + game->gameID;
      told_.push_back(line);
    });
  }
  std::vector<std::string> told_;
};

}  // namespace kivora
