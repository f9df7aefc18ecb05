// What the program asks of the machine it runs on: who and where it is, links, notices, pictures to share.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A message of the desktop, shown also while the window is minimised.
struct Notice {
  int id = 0;  // a new one replaces that of the same number
  std::string title{}, text{};
  double at = 0;     // seconds of UTC since 1970, as WallClock gives them; 0: at once
  double every = 0;  // seconds until it comes again; 0: once
};

// How a vibration feels.
enum class Haptic { kSelection, kSuccess, kWarning, kFailure, kLight, kMedium, kHeavy };

class Device {
 public:
  virtual ~Device() = default;

  // The same text on every start; no other device has it.
  virtual std::string Id() = 0;
  // Of the user, as "en" or "de"; Chinese is "zh-hans" or "zh-hant".
  virtual std::string Language() const = 0;
  // Hands an https or mailto address to the user's browser or mail program. False when it is of another kind,
  // or nothing can open it.
  bool OpenLink(const std::string& address);
  // Gives a picture to the user to pass on, with a text that a device may send along.
  virtual void SharePicture(const std::string& png, const std::string& text) = 0;
  virtual void Vibrate(Haptic haptic) = 0;

  // Notices wait over restarts, but nothing shows while the program does not run.
  void Schedule(const Notice& notice);
  void CancelNotice(int id);
  const std::vector<Notice>& Notices() const { return notices_; }  // that wait
  virtual void Update(double utc);  // shows what is due; once a frame, also while the window is minimised

 protected:
  virtual bool Open(const std::string& address) = 0;
  virtual void Show(const Notice& notice) = 0;
  virtual void KeepNotices() {}  // they have changed
  std::vector<Notice> notices_;
};

// The real desktop. What it lacks (a browser, notices, vibration) is passed over in silence.
class Desktop : public Device {
 public:
  // The icon, a picture file, stands beside its notices.
  explicit Desktop(std::string dataFolder, std::string icon = {});
  ~Desktop() override;
  std::string Id() override;
  std::string Language() const override;
  void SharePicture(const std::string& png, const std::string& text) override;  // saves it and shows it
  void Vibrate(Haptic) override {}
  void Update(double utc) override;

 protected:
  bool Open(const std::string& address) override;
  void Show(const Notice& notice) override;
  void KeepNotices() override;

 private:
  bool Start(const std::vector<std::string>& command);
  std::string dataFolder_, icon_, id_;
  bool isFailing_ = false;     // to save the notices
  std::vector<int> children_;  // processes that may still run
};

// Notes what would have happened: for tests.
class FakeDevice : public Device {
 public:
  std::string id = "test-device", language = "en";
  bool canOpenLinks = true;
  struct SharedPicture {
    std::string png, text;
  };
  std::vector<std::string> openedLinks;
  std::vector<SharedPicture> sharedPictures;
  std::vector<Haptic> vibrations;
  std::vector<Notice> shownNotices;

  std::string Id() override { return id; }
  std::string Language() const override { return language; }
  void SharePicture(const std::string& png, const std::string& text) override {
    sharedPictures.push_back({png, text});
  }
  void Vibrate(Haptic haptic) override { vibrations.push_back(haptic); }

 protected:
  bool Open(const std::string& address) override;
  void Show(const Notice& notice) override { shownNotices.push_back(notice); }
};

// Where a program keeps what belongs to this user: $XDG_DATA_HOME/<program>, as a rule
// ~/.local/share/<program>.
std::string UserDataFolder(std::string_view program);

}  // namespace engine
