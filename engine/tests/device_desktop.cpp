#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/device/desktop.h"
#include "engine/device/wall_clock.h"
#include "engine/store/files.h"

namespace engine {
namespace {

using testing::ElementsAre;

// An environment variable, put back at the end of the scope.
class Variable {
 public:
  Variable(const char* name, const std::string& value) : name_(name) {
    if (const char* old = std::getenv(name)) old_ = old;
    ::setenv(name, value.c_str(), 1);
  }
  ~Variable() { old_.empty() ? ::unsetenv(name_) : ::setenv(name_, old_.c_str(), 1); }

 private:
  const char* name_;
  std::string old_;
};

// Desktop programs that only write down their arguments, one a line.
class Programs {
 public:
  Programs() : path_("PATH", folder_.Path() + ":" + std::getenv("PATH")) {
    for (const char* name : {"xdg-open", "notify-send"}) {
      const std::string program = folder_.Path() + "/" + name, heard = program + ".heard";
      WriteFile(program, "#!/bin/sh\nprintf '%s\\n' \"$@\" > '" + heard + ".new'\nmv '" + heard + ".new' '" +
                             heard + "'\n");
      ::chmod(program.c_str(), 0755);
    }
  }
  std::string Heard(const std::string& name) const {
    const std::string path = folder_.Path() + "/" + name + ".heard";
    for (int i = 0; i < 1000 && !std::filesystem::exists(path); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    return ReadFile(path);
  }
  const std::string& Folder() const { return folder_.Path(); }

 private:
  TemporaryFolder folder_;
  Variable path_;
};

TEST(Desktop, OpensLinksWithoutAShell) {
  Programs programs;
  Desktop desktop(programs.Folder());
  const std::string address = "https://example.org/?a=1&b=$(touch${IFS}x);'\"`";
  EXPECT_TRUE(desktop.OpenLink(address));
  EXPECT_EQ(programs.Heard("xdg-open"), address + "\n");
}

TEST(Device, OpensOnlyLinksOfTheWebAndOfMail) {
  FakeDevice device;
  for (const char* refused :
       {"file:///etc/passwd", "javascript:alert(1)", "--help", "", "https://a b", "https://a\nb"})
    EXPECT_FALSE(device.OpenLink(refused)) << refused;
  EXPECT_TRUE(device.OpenLink("HTTPS://example.org"));
  EXPECT_TRUE(device.OpenLink("mailto:help@example.org?subject=Kivora"));
  EXPECT_THAT(device.openedLinks,
              ElementsAre("HTTPS://example.org", "mailto:help@example.org?subject=Kivora"));
}

TEST(Desktop, SavesASharedPictureAndShowsIt) {
  Programs programs;
  Variable home("HOME", programs.Folder()), config("XDG_CONFIG_HOME", "");
  WriteFile(programs.Folder() + "/.config/user-dirs.dirs", "# comment\nXDG_PICTURES_DIR=\"$HOME/Bilder\"\n");
  Desktop(programs.Folder()).SharePicture("the picture", "Look at this");
  std::string path = programs.Heard("xdg-open");
  path.pop_back();
  EXPECT_TRUE(path.starts_with(programs.Folder() + "/Bilder/Kivora 20")) << path;
  EXPECT_EQ(ReadFile(path), "the picture");
}

TEST(Desktop, KeepsItsIdAndWaitingNotices) {
  Programs programs;
  std::string id;
  {
    Desktop desktop(programs.Folder());
    id = desktop.Id();
    desktop.Schedule(
        {.id = 1, .title = "Kivora", .text = "-- \"Zeit\" für ein Spiel", .at = 500, .every = 100});
  }
  Desktop desktop(programs.Folder(), "/the/icon.svg");
  EXPECT_EQ(desktop.Id(), id);
  EXPECT_GE(id.size(), 32u);
  EXPECT_NE(Desktop(programs.Folder() + "/another").Id(), id);
  desktop.Update(1000);
  EXPECT_EQ(programs.Heard("notify-send"),
            "--app-name=Kivora\n--icon=/the/icon.svg\n--\nKivora\n-- \"Zeit\" für ein Spiel\n");
}

TEST(Device, ShowsNoticesWhenTheyAreDue) {
  FakeDevice device;
  auto shown = [&](double utc) {
    device.shownNotices.clear();
    device.Update(utc);
    std::string ids;
    for (const Notice& notice : device.shownNotices) ids += std::to_string(notice.id);
    return ids;
  };
  device.Schedule({.id = 1, .title = "daily", .at = 100, .every = 50});
  device.Schedule({.id = 2, .title = "once", .at = 100});
  device.Schedule({.id = 3, .title = "cancelled", .at = 100});
  device.Schedule({.id = 4, .title = "replaced", .at = 100});
  device.Schedule({.id = 4, .title = "later", .at = 400});
  device.CancelNotice(3);
  EXPECT_EQ(shown(99), "");
  EXPECT_EQ(shown(100), "12");
  EXPECT_EQ(shown(149), "");
  EXPECT_EQ(shown(320), "1");  // four times due, told once
  EXPECT_EQ(shown(349), "");
  EXPECT_EQ(shown(400), "14");
}

TEST(Desktop, SpeaksTheLanguageOfItsUser) {
  const std::pair<const char*, const char*> kCases[] = {
      {"de_AT.UTF-8", "de"},      {"uk_UA:ru:en", "uk"}, {"C.UTF-8", "en"},  {"POSIX", "en"},
      {"zh_TW.UTF-8", "zh-hant"}, {"zh_CN", "zh-hans"},  {"sr@latin", "sr"}, {"en", "en"}};
  TemporaryFolder folder;
  for (const auto& [locale, language] : kCases) {
    Variable variable("LANGUAGE", locale);
    EXPECT_EQ(Desktop(folder.Path()).Language(), language) << locale;
  }
}

TEST(Desktop, KeepsDataWhereTheDesktopWantsIt) {
  Variable home("HOME", "/home/ann");
  {
    Variable data("XDG_DATA_HOME", "/data");
    EXPECT_EQ(UserDataFolder("kivora"), "/data/kivora");
  }
  Variable data("XDG_DATA_HOME", "not/absolute");
  EXPECT_EQ(UserDataFolder("kivora"), "/home/ann/.local/share/kivora");
  Variable unknown("HOME", "");
  EXPECT_EQ(UserDataFolder("kivora"), std::string(getpwuid(getuid())->pw_dir) + "/.local/share/kivora");
}

TEST(Date, HasOneTextForm) {
  EXPECT_EQ(DateText(0), "01/01/1970 00:00:00");
  EXPECT_EQ(DateText(-0.5), "12/31/1969 23:59:59");
  EXPECT_EQ(ParseDate("01/01/2000"), 946684800);
  for (double seconds : {-62135596800.0, 951825599.0, 1735689599.0})
    EXPECT_EQ(ParseDate(DateText(seconds)), seconds);
  for (const char* text : {"", "02/29/2023", "13/01/2000", "01/01/2000 24:00:00", "01/01/2000 10:00",
                           "01/01/2000x", "2000-01-01"})
    EXPECT_FALSE(ParseDate(text)) << text;
}

TEST(WallClock, KnowsThePlayersZoneAtAnyTime) {
  {
    Variable zone("TZ", "CET-1CEST,M3.5.0,M10.5.0/3");
    ::tzset();
    EXPECT_EQ(SystemClock().LocalOffset(1735689600), 3600);  // in winter
    EXPECT_EQ(SystemClock().LocalOffset(1751328000), 7200);  // in summer
  }
  ::tzset();
  SettableClock clock(1000);
  clock.offset = -3600;
  for (int frame = 0; frame < 60 * 3600; ++frame) clock.Advance(1.0 / 60);
  EXPECT_NEAR(clock.UtcNow(), 4600, 1e-6);
  EXPECT_NEAR(clock.LocalNow(), 1000, 1e-6);
}

}  // namespace
}  // namespace engine
