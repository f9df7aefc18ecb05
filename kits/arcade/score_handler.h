// The score of a run, and what is kept beyond it.
#pragma once

#include "kits/arcade/framework.h"

namespace arcade {

// What several games have in common. It stands under the name of match three: players have it there.
using SharedPrefs = framework::PlayerPrefsOf<"duvovorarevuvuvi">;

// The part of the score that a saved run holds.
struct ScoreHandlerData {
  int score = 0;
  bool highScoreScoredInThisSession = false;
};

// The best score follows the score at once, so at the end of a run `Score() >= HighScore()` means a new or an
// equalled best.
class ScoreHandler : public Latest<ScoreHandler> {
 public:
  // Every multiple of it that the score reaches is reported to the hub; one that is jumped over is not.
  int reportsEvery = 0;          // 0: none
  bool sharesPoints = false;     // one balance of special points for all games that say so
  Event<int> onScoredHighscore;  // once in a run, when it first passes the best

  int Score() const { return score_; }
  virtual void IncreaseScore(int valueToAdd);      // counts for the lifetime score too
  void SetScore(int value);                        // to that of a saved run, for example
  void ShowMore(int points) { score_ += points; }  // in a lesson, which sets no record
  bool HighscoreScoredInThisSession() const { return isBestPassed_; }
  // Which the very first run can't. The move that did it may be taken back.
  bool HasBeatenABest() const { return hasBeatenABest_ && score_ >= HighScore(); }
  int secondaryScore = 0;  // whatever else a game counts in a run
  void IncreaseSecondaryScore(int valueToAdd) { secondaryScore += valueToAdd; }
  void Reset();  // for a new run
  // A run that reached the best score gives this part of its score to the balance that unlocks games.
  void PayForBestScore(int part);
  int EarnedStars() const { return earnedStars_; }  // what this run has given to it so far

  int HighScore() const;
  int LifetimeScore() const;
  int NumberOfGames() const;
  void IncrementNumberOfGames();

  // The currency of the skin shop.
  int SpecialPoints() const;
  virtual void IncreaseSpecialPoints(int valueToAdd);
  void RemoveSpecialPoints(int specialPointsToRemove) { IncreaseSpecialPoints(-specialPointsToRemove); }

  void OnCreate() override;
  ScoreHandlerData Serialize() const { return {score_, isBestPassed_}; }
  void Deserialize(const ScoreHandlerData& data);
  // For a run that keeps only its score: one that stands at the best has set it.
  void Resume(int score);

 private:
  int score_ = 0, earnedStars_ = 0;
  bool isBestPassed_ = false, hasBeatenABest_ = false;
};

// Shows one of these values behind the text that its object began with.
class ScoreLabel : public Component {
 public:
  enum class Shows { kScore, kBest, kGames, kSpecialPoints } shows = Shows::kScore;
  float countSeconds = 0;     // how long it counts towards a new value; 0: shows it at once
  bool startsAtZero = false;  // whenever it is switched on
  void ShowAtOnce();

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;

 private:
  int Value() const;
  std::string caption_;
  double shown_ = 0, perSecond_ = 0;
  int aim_ = 0;
};

}  // namespace arcade
