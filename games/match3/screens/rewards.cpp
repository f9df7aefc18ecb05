#include "games/match3/screens/rewards.h"

#include "engine/device/wall_clock.h"
#include "framework/time_span.h"
#include "games/match3/screens/shop.h"

namespace duvovorarevuvuvi {

namespace {

constexpr double kDay = 24 * 3600;

// A moment of UTC as the player's clock shows it, with that clock's distance from UTC:
// "2025-12-31T23:59:59.0000000+01:00".
std::string MomentText(double utc) {
  const int ahead = int(App::Current().wallClock->LocalOffset(utc)) / 60;
  const double local = utc + ahead * 60;
  const Date date = Date::At(std::floor(local));
  char text[48];
  std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02d.%07d%c%02d:%02d", date.year, date.month,
                date.day, date.hour, date.minute, date.second, int((local - std::floor(local)) * 1e7),
                ahead < 0 ? '-' : '+', std::abs(ahead) / 60, std::abs(ahead) % 60);
  return text;
}

std::optional<double> ParseMoment(const std::string& text) {
  Date date;
  int fraction = 0, hours = 0, minutes = 0;
  char sign = '+';
  if (std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d.%7d%c%2d:%2d", &date.year, &date.month, &date.day,
                  &date.hour, &date.minute, &date.second, &fraction, &sign, &hours, &minutes) != 10)
    return std::nullopt;
  const double ahead = (hours * 60 + minutes) * 60;
  return date.Seconds() + fraction / 1e7 - (sign == '-' ? -ahead : ahead);
}

}  // namespace

// --- DailyRewards ---

void DailyRewards::CheckRewards() {
  if (!std::exchange(isInitialized_, true)) timer = App::Current().wallClock->UtcNow();
  lastReward = PlayerPrefsManager::GetInt(LAST_REWARD);
  const std::optional<double> last = ParseMoment(PlayerPrefsManager::GetString(LAST_REWARD_TIME));
  lastRewardTime = last.value_or(0);
  const int days = int(std::abs(timer - lastRewardTime) / kDay);
  if (last && days == 0) {
    availableReward = 0;
    return;
  }
  const bool goesOn = last && days == 1 && lastReward > 0 && lastReward < int(rewards.size());
  if (!goesOn) lastReward = 0;
  availableReward = lastReward + 1;
}

void DailyRewards::ClaimPrize(int day) {
  if (day < 1) return;
  if (day == availableReward) {
    onClaimPrize(day);
    PlayerPrefsManager::SetInt(LAST_REWARD, day);
    KeepMoment(timer);
    AddCoins(rewards.at(size_t(day) - 1));
  } else if (day <= lastReward) {
    onPrizeAlreadyClaimed(day);
  }
  CheckRewards();
}

double DailyRewards::SecondsToNext() {
  return SecondsLeft(lastRewardTime, kDay, timer, [this](double now) { KeepMoment(lastRewardTime = now); });
}

void DailyRewards::KeepMoment(double moment) {
  PlayerPrefsManager::SetString(LAST_REWARD_TIME, MomentText(moment));
  PlayerPrefsManager::Save();
}

void DailyRewards::Reset() {
  PlayerPrefsManager::DeleteKey(LAST_REWARD);
  PlayerPrefsManager::DeleteKey(LAST_REWARD_TIME);
}

void DailyRewards::OnFrame() { timer += Time().realStep; }

// No frames came meanwhile.
void DailyRewards::OnPause(bool paused) {
  if (!paused) timer = App::Current().wallClock->UtcNow();
}

// --- DailyRewardUI ---

void DailyRewardUI::Refresh() {
  txtDay->text = Join("Day ", day);
  txtReward->text = Join(reward);
  if (isAvailable) imgBackground->color = availableColor;
  if (isClaimed) imgBackground->color = claimedColor;
  check->SetActive(isClaimed);
}

// --- DailyRewardsInterface ---

void DailyRewardsInterface::OnStart() {
  developer->SetActive(hub->isDeveloper);
  DailyRewards::instance->CheckRewards();
  DailyRewards::instance->onClaimPrize.Add(this, [this](int day) {
    panelReward->SetActive(true);
    txtReward->text = Join("You got ", DailyRewards::instance->rewards.at(size_t(day) - 1), " coins!");
  });
  UpdateUI();
}

void DailyRewardsInterface::UpdateUI() {
  const Ref<DailyRewards> daily = DailyRewards::instance;
  for (const Ref<Object>& tile : std::vector(dailyRewardsGroup->Children())) tile->DestroyNow();
  for (int day = 1; day <= int(daily->rewards.size()); ++day) {
    Ref<DailyRewardUI> tile = dailyRewardPrefab->Copy(dailyRewardsGroup)->Get<DailyRewardUI>();
    tile->day = day;
    tile->reward = daily->rewards[size_t(day) - 1];
    tile->isAvailable = day == daily->availableReward;
    tile->isClaimed = day <= daily->lastReward;
    tile->picture->sprite = pictures.at(size_t(day - 1) % pictures.size());
    tile->Refresh();
  }
  btnClaim->SetActive(daily->availableReward > 0);
  txtTimeDue->object->SetActive(daily->availableReward == 0);
}

void DailyRewardsInterface::OnClaimClick() {
  DailyRewards::instance->ClaimPrize(DailyRewards::instance->availableReward);
  UpdateUI();
}

void DailyRewardsInterface::OnFrame() {
  if (!txtTimeDue->object->IsActive()) return;
  const double remaining = DailyRewards::instance->SecondsToNext();
  txtTimeDue->text = "Return in " + CountdownText(remaining) + " to claim your reward";
  if (remaining <= 0) {
    DailyRewards::instance->CheckRewards();
    UpdateUI();
  }
}

void DailyRewardsInterface::OnResetClick() {
  DailyRewards::instance->Reset();
  Advance(0);
}
void DailyRewardsInterface::Advance(double seconds) {
  DailyRewards::instance->timer += seconds;
  DailyRewards::instance->CheckRewards();
  UpdateUI();
}

REGISTER(DailyRewards, rewards, onClaimPrize, onPrizeAlreadyClaimed, ClaimPrize);
REGISTER(DailyRewardUI, txtDay, txtReward, imgBackground, picture, check, availableColor, claimedColor);
REGISTER(DailyRewardsInterface, dailyRewardPrefab, dailyRewardsGroup, panelReward, btnClaim, developer,
         txtReward, txtTimeDue, pictures, OnClaimClick, OnCloseRewardsClick, OnResetClick, OnAdvanceDayClick,
         OnAdvanceHourClick);

}  // namespace duvovorarevuvuvi
