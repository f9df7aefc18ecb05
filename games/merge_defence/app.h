// What all screens share: one open panel at a time, prices, amounts as texts.
#pragma once

#include "games/merge_defence/events.h"
#include "games/merge_defence/messages.h"
#include "games/merge_defence/saved.h"
#include "games/merge_defence/sounds.h"
#include "games/merge_defence/tables.h"
#include "games/merge_defence/texts.h"

namespace cardefender {

// A panel over the field.
class IDialog {
 public:
  virtual ~IDialog() = default;
  virtual void EnableHud() = 0;
  virtual void DisableHud() = 0;
};

class ApplicationManager : public Singleton<ApplicationManager> {
 public:
  static inline const PerApp<bool> IsGameReady{false};  // the battle stands
  std::string storeAddress;

  // Closes the panel that is open; the grid takes no touches until the new one is closed.
  void SetDialog(IDialog* dialog);
  void UnSetDialog(IDialog* dialog);
  bool IsDialogEnable() const { return _IDialog; }
  void CloseDialog();

  // Pays when the player has so much; diamonds have no unit. Videos and what is locked cost nothing.
  bool IsMinusCurrency(Amount price, CurrencyId id);
  void AlertNotEnoughCurrency(CurrencyId currency);
  bool AlertLevelRequire(int level);  // true: the player is not there yet, and is told so
  void OpenUrlStore() { App::Current().device->OpenLink(storeAddress); }
  void LoadLevelParameter();
  int GetRandomItemReward() const;
  int GetRandomItemTouchBox() const;
  // Saves the coins, and the moment from which an absence counts. That stays while an earlier absence has not
  // been paid.
  void NoteOnline();
  bool isAbsenceUnpaid = false;

  void OnCreate() override;
  void OnStart() override;
  void OnPause(bool paused) override;

 private:
  IDialog* _IDialog = nullptr;
  std::optional<double> minimisedAt_;  // since then nobody is there, also if the window is closed hours later
};

inline bool IsDialogOpen() {
  auto app = ApplicationManager::InstanceAwake();
  return app && app->IsDialogEnable();
}

// "1234K", and with a dollar sign.
std::string AppendFromUnit(Amount amount, int decimals = 0);
std::string AppendFromCashUnit(Amount amount, int decimals = 0);

// A panel with its own manager. `view` is what is seen of it.
template <class T>
class Panel : public Singleton<T>, public IDialog {
 public:
  Ref<Popup> view;

  void EnableHud() override {
    if (isOpen_) return;
    ApplicationManager::InstanceAwake()->SetDialog(this);
    isOpen_ = true;
    view->Open();
    OnOpen();
  }
  void DisableHud() override {
    if (!std::exchange(isOpen_, false)) return;
    view->Close();
    if (auto app = ApplicationManager::InstanceAwake()) app->UnSetDialog(this);
    OnClose();
  }
  void InteractClose() {
    if (MayClose()) DisableHud();
  }
  bool IsEnable() const { return isOpen_; }
  void OnCreate() override {
    Singleton<T>::OnCreate();
    view->onEscape.Add(this, &Panel::InteractClose);
  }
  void OnDestroy() override {
    if (auto app = ApplicationManager::InstanceAwake()) app->UnSetDialog(this);
    Singleton<T>::OnDestroy();
  }

 protected:
  virtual bool MayClose() const { return true; }  // when the player wants to
  virtual void OnOpen() {}
  virtual void OnClose() {}  // for whatever reason: what the panel still owes is paid here

 private:
  bool isOpen_ = false;
};

// At once: nothing flies to the purse.
void GiveCoins(Amount coins);
// Shows a video, or says that there is none; `onWatched` runs only after one that was watched to its end.
void WatchVideo(std::function<void()> onWatched);

}  // namespace cardefender
