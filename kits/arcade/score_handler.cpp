#include "kits/arcade/score_handler.h"

#include <limits>

#include "engine/store/preferences.h"
#include "framework/hub.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/best_score.h"

namespace arcade {

namespace {

constexpr std::string_view kBest = "HIGHSCORE", kLifetime = "LIFETIMESCORE", kGames = "NUMBEROFGAMES",
                           kSpecialPoints = "SPECIALPOINTS";

// The largest number stays the largest.
int Sum(int a, int b) {
  using Limits = std::numeric_limits<int>;
  return int(std::clamp<int64_t>(int64_t(a) + b, Limits::min(), Limits::max()));
}

// For a while each of the games that share their points kept its own.
void AddUpSharedPoints() {
  for (const std::string_view game : {"keeper", "plane", "blocks"}) {
    const std::string own = Join(game, "_", kSpecialPoints);
    if (!Stored().Has(own)) continue;
    SharedPrefs::SetInt(kSpecialPoints,
                        Sum(SharedPrefs::GetInt(kSpecialPoints), std::max(0, Stored().GetInt(own))));
    Stored().Delete(own);
  }
}

}  // namespace

void ScoreHandler::OnCreate() {
  Latest::OnCreate();
  if (sharesPoints) AddUpSharedPoints();
}

void ScoreHandler::IncreaseScore(int valueToAdd) {
  Saved::SetInt(kLifetime, Sum(LifetimeScore(), valueToAdd));
  SetScore(Sum(score_, valueToAdd));
  if (reportsEvery > 0 && score_ > 0 && score_ % reportsEvery == 0) {
    kivora::NetworkStatsSender::instance->SubmitAmount(score_, true);
  }
}

void ScoreHandler::SetScore(int value) {
  score_ = value;
  const int best = HighScore();
  if (score_ <= best) return;
  Saved::SetInt(kBest, score_);
  if (std::exchange(isBestPassed_, true)) return;
  hasBeatenABest_ = best > 0;
  onScoredHighscore(score_);
}

void ScoreHandler::Reset() {
  score_ = secondaryScore = earnedStars_ = 0;
  isBestPassed_ = hasBeatenABest_ = false;
}

void ScoreHandler::PayForBestScore(int part) {
  if (score_ < HighScore()) return;
  // A game that runs alone has no hub that keeps them.
  if (framework::hub->onUnlockCurrency.HasHandlers()) earnedStars_ += score_ / part;
  framework::KivoraEvents::AddCurrencyToUnlockGames(score_ / part);
}

// Who takes back the move that has beaten the best, and makes it again, has still beaten it.
void ScoreHandler::Deserialize(const ScoreHandlerData& data) {
  SetScore(data.score);
  isBestPassed_ |= data.highScoreScoredInThisSession;
  hasBeatenABest_ = isBestPassed_ && NumberOfGames() > 1;
}

void ScoreHandler::Resume(int score) { Deserialize({score, score > 0 && score >= HighScore()}); }

int ScoreHandler::HighScore() const { return Saved::GetInt(kBest); }
int ScoreHandler::LifetimeScore() const { return Saved::GetInt(kLifetime); }
int ScoreHandler::NumberOfGames() const { return Saved::GetInt(kGames); }
void ScoreHandler::IncrementNumberOfGames() { Saved::SetInt(kGames, Sum(NumberOfGames(), 1)); }
int ScoreHandler::SpecialPoints() const {
  return sharesPoints ? SharedPrefs::GetInt(kSpecialPoints) : Saved::GetInt(kSpecialPoints);
}
void ScoreHandler::IncreaseSpecialPoints(int valueToAdd) {
  const int sum = Sum(SpecialPoints(), valueToAdd);
  if (sharesPoints) SharedPrefs::SetInt(kSpecialPoints, sum);
  else Saved::SetInt(kSpecialPoints, sum);
}

void ScoreLabel::OnCreate() { caption_ = Get<Text>()->text; }
// The score goes on from what was seen of it last: that of a resumed run counts up, too.
void ScoreLabel::OnEnable() {
  if (startsAtZero) shown_ = aim_ = 0;
  const bool goesOn = countSeconds > 0 && (startsAtZero || shows == Shows::kScore);
  if (!goesOn || Value() <= aim_) return ShowAtOnce();
  Get<Text>()->text = caption_ + Grouped(int64_t(std::ceil(shown_)));
}

int ScoreLabel::Value() const {
  Ref<ScoreHandler> scores = ScoreHandler::instance;
  if (!scores) return 0;
  switch (shows) {
    case Shows::kScore:
      return scores->Score();
    case Shows::kBest:
      return scores->HighScore();
    case Shows::kGames:
      return scores->NumberOfGames();
    case Shows::kSpecialPoints:
      return scores->SpecialPoints();
  }
  return 0;
}

void ScoreLabel::ShowAtOnce() {
  shown_ = aim_ = Value();
  Get<Text>()->text = caption_ + (shows == Shows::kBest ? BestText(aim_) : Grouped(aim_));
}

void ScoreLabel::OnFrame() {
  int value = Value();
  if (value == aim_ && shown_ == aim_) return;
  // It counts upwards only: a lower value is that of another run, or of a move that was taken back.
  if (countSeconds <= 0 || value < aim_) return ShowAtOnce();
  if (value != aim_) {
    aim_ = value;
    perSecond_ = (aim_ - shown_) / countSeconds;
  }
  shown_ = std::min(double(aim_), shown_ + perSecond_ * Time().step);
  Get<Text>()->text = caption_ + Grouped(int64_t(std::ceil(shown_)));  // so that it answers at once
}

REGISTER_RECORD(ScoreHandlerData, score, highScoreScoredInThisSession);
REGISTER(ScoreHandler, reportsEvery, sharesPoints, onScoredHighscore, IncreaseScore, IncreaseSecondaryScore,
         IncreaseSpecialPoints, RemoveSpecialPoints);
REGISTER_ENUM(ScoreLabel::Shows, kScore, kBest, kGames, kSpecialPoints);
REGISTER(ScoreLabel, shows, countSeconds, startsAtZero, ShowAtOnce);

}  // namespace arcade
