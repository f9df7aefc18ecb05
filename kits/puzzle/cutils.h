// Small helpers that the puzzle games share: scenes by number, actions that need a rest, links, ads,
// pictures from the web, chance, texts. More of them, which no game calls yet, are in
// kits/puzzle_spare/utils.h.
#pragma once

#include "kits/puzzle/settings.h"

namespace puzzle {

struct CUtils {
  // --- Scenes, by name or by their number in the game ---
  static void LoadScene(int sceneIndex, bool useScreenFader = false);
  static void LoadScene(const std::string& sceneName, bool useScreenFader = false);
  static void ReloadScene(bool useScreenFader = false);
  // Remembers the number of the scene that is left.
  static void LoadLevel(int sceneIndex, bool useScreenFader = false);
  static void SetPreviousScene();  // the present one
  static void SetPreviousScene(int index) { Saved::SetInt("previous_scene", index); }
  static int GetPreviousScene() { return Saved::GetInt("previous_scene"); }
  static int GetNumofEnterScene(const std::string& sceneName);
  static void SetNumofEnterScene(const std::string& sceneName, int count);
  static int IncreaseNumofEnterScene(const std::string& sceneName);

  // --- Actions that need a rest: ads, gifts, videos. By the player's own clock ---
  static double GetCurrentTime() { return App::Current().wallClock->LocalNow(); }  // seconds since 1970
  static double GetCurrentTimeInDays() { return GetCurrentTime() / 86400; }
  static void SetActionTime(std::string_view action) { SetActionTime(action, GetCurrentTime()); }
  static void SetActionTime(std::string_view action, double time) { SetDouble(Join(action, "_time"), time); }
  static double GetActionTime(std::string_view action) { return GetDouble(Join(action, "_time")); }
  static double GetActionDeltaTime(std::string_view action);  // seconds since then; 0 when there was none
  // Whether that many whole seconds have passed. What was never done is available, or else its rest begins
  // now.
  static bool IsActionAvailable(std::string_view action, int seconds, bool availableFirstTime = true);

  static void SetDouble(std::string_view key, double value) { Saved::SetDouble(key, value); }
  static double GetDouble(std::string_view key, double otherwise = 0) {
    return Saved::GetDouble(key, otherwise);
  }
  static void SetBool(std::string_view key, bool value) { Saved::SetBool(key, value); }
  static bool GetBool(std::string_view key, bool otherwise = false) { return Saved::GetBool(key, otherwise); }

  // --- Ads ---
  static void ShowInterstitialAd();  // when the game's pacing allows it
  static void ShowBannerAd();
  static void CloseBannerAd();

  // --- Links ---
  static void OpenStore();  // the game's own page
  static void OpenStore(const std::string& packageName);
  static void RateGame();
  static bool IsAppInstalled(const std::string&) { return false; }  // nobody can tell
  static bool IsGameRated() { return Saved::GetBool("rate_game"); }
  static void SetRateGame(bool rated = true) { Saved::SetBool("rate_game", rated); }
  static void LikeFacebookPage(const std::string& pageId);
  static bool IsLikedFbPage(const std::string& pageId) { return Saved::GetBool(Join("like_page_", pageId)); }
  static void SetLikeFbPage(const std::string& pageId) { Saved::SetBool(Join("like_page_", pageId), true); }

  // --- Pictures from the web, kept in a folder of their own ---
  using PictureCallback = std::function<void(const Ref<Sprite>&)>;
  // Where the picture of an address is kept; empty for an address that doesn't end in the plain name of one.
  static std::string GetLocalPath(const std::string& url);
  static bool IsCacheExists(const std::string& url);
  // Whether it was there; pictures end when the player returns to the hub.
  static bool LoadFromLocal(const PictureCallback& callback, const std::string& path);
  // From the web, and without it the one that was kept; with `useCache` the other way round.
  static Routine LoadPicture(std::string url, PictureCallback callback, bool useCache = true);
  static Routine CachePicture(std::string url, std::function<void(bool)> callback = {});

  // --- What is noted about the game itself ---
  static bool IsGameInitialzied() { return Saved::GetBool("init_game"); }
  static void SetInitGame(bool done = true) { Saved::SetBool("init_game", done); }
  static int GetLeaderboardScore() { return Saved::GetInt("leaderboard_score"); }
  static void SetLeaderboardScore(int score) { Saved::SetInt("leaderboard_score", score); }

  // --- Chance ---
  template <class T>
  static const T& GetRandom(const std::vector<T>& items) {
    return items.at(size_t(Dice().Below(int(items.size()))));
  }
  template <class T>
  static void Shuffle(std::vector<T>& items) {
    for (T& item : items) std::swap(item, items[size_t(Dice().Below(int(items.size())))]);
  }

  // --- Texts and assets ---
  static std::string ReadFileContent(std::string_view path);  // empty when there is no such text
  static std::vector<std::string> SeparateLines(const std::string& text);
  // Empty parts are left out.
  template <class T = std::string>
  static std::vector<T> BuildListFromString(std::string_view text, char separator = '|');
  template <class T>
  static std::string BuildStringFromCollection(const std::vector<T>& items, char separator = '|') {
    std::string text;
    for (size_t i = 0; i < items.size(); ++i) {
      if (i > 0) text += separator;
      text += Join(items[i]);
    }
    return text;
  }

  // --- Places ---
  // Between a and b, moved by `height` to the left of the way from a to b: for curved flights.
  static Vec3 GetMiddlePoint(Vec3 a, Vec3 b, float height);
};

// For routines: until a request has ended, one way or the other.
Wait UntilAnswered(const std::shared_ptr<HttpRequest>& request);

// Texts of objects, whether they have one or not.
struct CExtension {
  static void SetText(const Ref<Object>& object, const std::string& text);
  static void SetText(const Ref<Text>& component, const std::string& text) { component->text = text; }
  static void SetTimeText(const Ref<Text>& component, const std::string& prefix,
                          int seconds);  // "Left 02:05"
};

template <class T>
std::vector<T> CUtils::BuildListFromString(std::string_view text, char separator) {
  std::vector<T> list;
  while (!text.empty()) {
    size_t end = std::min(text.find(separator), text.size());
    std::string part(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    if (part.empty()) continue;
    if constexpr (std::is_convertible_v<std::string, T>) list.push_back(part);
    else if (std::optional<double> number = ParseNumber(part)) list.push_back(T(*number));
    else throw DataError(Join("expected a number, found \"", part, "\""));
  }
  return list;
}

}  // namespace puzzle
