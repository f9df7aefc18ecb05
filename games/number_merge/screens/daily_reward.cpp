#include "games/number_merge/screens/daily_reward.h"

#include "engine/device/wall_clock.h"
#include "engine/ui/text.h"
#include "framework/time_span.h"
#include "games/number_merge/effects.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/run.h"

namespace mergeblock {

namespace {
constexpr double kDay = 24 * 3600;
constexpr int kWeek = 7;

double LocalNow() { return App::Current().wallClock->LocalNow(); }

// The day that the player has reached; 0 when none is due.
int DayDue(bool mustBeContinuous) {
  const GamePlayerPrefsManager::SignIn last = Saved().GetSignInData();
  const std::optional<double> time = ParseDate(last.SignInTime);
  if (!time) return 1;
  const double now = LocalNow();
  const auto store = [&](double moment) { Saved().SaveSignInData({DateText(moment), last.SignInCount}); };
  if (SecondsLeft(*time, kDay, now, store) > 0) return 0;
  return mustBeContinuous && now - *time >= 2 * kDay ? 1 : last.SignInCount + 1;
}

void ShowDay(int day) {
  if (day > 0) Pages().ShowPage<UIGameDailyReward>(day);
}

}  // namespace

void GameStateStart::DetectionSignIn_Gap() { ShowDay(DayDue(false)); }
void GameStateStart::DetectionSignIn_Continuous() { ShowDay(DayDue(true)); }

void UIGameDailyReward::OnCreate() {
  Bind("Button", [this] { Claim(); });
  if (!*GameStaticDataManager::dailyRewardDataDic) GameStaticDataManager::LoadDailyRewards();
  const Table<GameDailyReward>& table = *GameStaticDataManager::dailyRewardDataDic;
  if (!table) return;
  for (const auto& [id, reward] : *table) {
    const Ref<Object> row = Part("Content")->Child(id - 1);
    row->Child("Static_Text")->Get<TextUILocalizator>()->value = std::to_string(reward.Days);
    row->Child("Text_Coins")->Get<Text>()->text = Join("+", reward.GetGoldCoins);
    dayDic[reward.Days] = row;
  }
}

// Those that have been taken are ticked.
void UIGameDailyReward::OnOpen() {
  const int today = (data.number - 1) % kWeek + 1;
  for (const auto& [day, row] : dayDic) {
    row->Child("Static_Image")->SetActive(day < today);
    row->Child("Today")->SetActive(day == today);
  }
  Game().curToken.Show(player->GameToken);
}

void UIGameDailyReward::OnTick() { Game().curToken.Tick(Part<Text>("GoldPos/Text_Num")); }

void UIGameDailyReward::Claim() {
  const int day = data.number, today = (day - 1) % kWeek + 1;
  const std::optional<GameDailyReward> reward = GameStaticDataManager::GetDailyRewardBaseDays(today);
  const Ref<Object> tick = dayDic.contains(today) ? dayDic[today]->Child("Static_Image") : nullptr;
  if (!reward || !tick || tick->IsActiveSelf()) return;
  tick->SetActive(true);
  Saved().SaveSignInData({DateText(LocalNow()), day});
  Game().ChangeToken(reward->GetGoldCoins);
  Run(Collect(dayDic[today]));
}

Routine UIGameDailyReward::Collect(Ref<Object> row) {
  co_await Seconds(0.2);
  Entities()
      .Create(New<DiamondCtrl>(), gameobject, row->Position())
      ->FlyTo(Part("GoldPos/Static_Image_Diamond")->Position(),
              [] { Game().curToken.CountTo(player->GameToken); });
  co_await Seconds(1.4);
  Close();
}

bool UIGameDailyReward::OnBack() {
  Close();
  return true;
}

}  // namespace mergeblock
