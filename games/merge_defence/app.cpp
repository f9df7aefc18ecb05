#include "games/merge_defence/app.h"

#include "games/merge_defence/reminders.h"
#include "hub_services/ads/ads.h"
#include "hub_services/ads/counted_ads.h"

namespace cardefender {

void ApplicationManager::OnCreate() {
  Singleton::OnCreate();
  Time().framesPerSecond = Contains::IsBatteryOn ? 30 : 60;
  Touches().multiTouch = false;
  IsGameReady = false;
  LoadLevelParameter();
}

void ApplicationManager::OnStart() {
  constexpr float kNoted = 3;
  LocalNotification::DisableRetentionNotification();  // planned when the player left
  kivora::ads::ShowBanner();
  Every(kNoted, [this] { NoteOnline(); });
}

void ApplicationManager::OnPause(bool paused) {
  if (paused) {
    minimisedAt_ = GetUtcTime();
    NoteOnline();
    LocalNotification::EnableRetentionNotification();
  } else {
    minimisedAt_.reset();
    LocalNotification::DisableRetentionNotification();
    kivora::ads::ShowBanner();
  }
}

void ApplicationManager::NoteOnline() {
  player->Coins.Save();
  if (!isAbsenceUnpaid) player->_LastTimeOnline.Set(minimisedAt_.value_or(GetUtcTime()));
}

void ApplicationManager::LoadLevelParameter() {
  const GameData& data = GameData::Instance();
  contains->ExpNeedReach = player->Level < data.GetMaxLevel() ? data.GetExpWithLevel(player->Level) : 0;
}

// --- Panels ---

void ApplicationManager::SetDialog(IDialog* dialog) {
  CloseDialog();
  _IDialog = dialog;
  kivora::ads::ShowBanner();
}
void ApplicationManager::UnSetDialog(IDialog* dialog) {
  if (_IDialog == dialog) _IDialog = nullptr;
}
void ApplicationManager::CloseDialog() {
  if (IDialog* open = std::exchange(_IDialog, nullptr)) open->DisableHud();
}

// --- Money ---

bool ApplicationManager::IsMinusCurrency(Amount price, CurrencyId id) {
  if (!price.IsSound()) return false;
  auto payFrom = [&](StoredAmount& purse, ActionID refresh) {
    if (purse < price) return false;
    purse = purse.MinusValue(price);
    purse.Save();
    PostActionEvent(refresh);
    return true;
  };
  switch (id) {
    case CurrencyId::Diamonds:
      if (player->Diamonds < price.value) return false;
      player->Diamonds += -int(price.value);
      PostActionEvent(ActionID::RefreshUIDiamonds);
      return true;
    case CurrencyId::Coca:
      return payFrom(player->Coca, ActionID::RefreshUICoca);
    case CurrencyId::Cash:
      return payFrom(player->Coins, ActionID::RefreshUICoins);
    case CurrencyId::Ads:
      return true;
    case CurrencyId::Lock:
      return false;
  }
  throw std::out_of_range("id");
}

void ApplicationManager::AlertNotEnoughCurrency(CurrencyId currency) {
  static constexpr const char* kAlerts[] = {
      "Text_description_not_enough_diamonds", "Text_description_not_enough_coca",
      "Text_description_not_enough_cash", nullptr, "Text_description_locked"};
  if (const char* alert = kAlerts[int(currency)]) ShowMessage(Say(alert));
}

bool ApplicationManager::AlertLevelRequire(int level) {
  if (player->Level >= level) return false;
  ShowMessage(Say("Text_description_require_level", {std::to_string(level)}));
  return true;
}

int ApplicationManager::GetRandomItemReward() const {
  return GameData::GetRandomItemLevel(GameData::Instance().RandomReward._RandomReward,
                                      player->LastLevelUnlocked, Dice());
}
int ApplicationManager::GetRandomItemTouchBox() const {
  return GameData::GetRandomItemLevel(GameData::Instance().RandomReward._RandomTouchBox,
                                      player->LastLevelUnlocked, Dice());
}

// --- Texts ---

namespace {
// Long numbers have a narrow gap before their last three digits. Above a million four digits are enough.
std::string AmountText(std::string_view before, Amount amount, int decimals) {
  constexpr double kLeast = 1000, kLong = 10000;
  constexpr std::string_view kGap = "\u2009";
  static const PerApp<StringFast> builder;
  amount.FixUnit().FixNumber(kLeast);
  if (amount.unit > 0 && amount.value >= kLong) {
    amount = {amount.value / 1000, amount.unit + 1};
    decimals = amount.value < 100 ? 2 : 1;
  }
  builder->Clear().Append(before).Append(amount.value, amount.value < kLong ? decimals : 0);
  std::string text = builder->ToString();
  if (amount.value >= kLong) text.insert(text.size() - 3, kGap);
  if (amount.unit > 0) text += GameData::Instance().GetExtensionWithIndex(amount.unit - 1);
  return text;
}
}  // namespace

std::string AppendFromUnit(Amount amount, int decimals) { return AmountText("", amount, decimals); }
std::string AppendFromCashUnit(Amount amount, int decimals) { return AmountText("$", amount, decimals); }

void GiveCoins(Amount coins) {
  player->Coins.AddValue(coins);
  player->Coins.Save();
  PostActionEvent(ActionID::RefreshUICoins);
}

void WatchVideo(std::function<void()> onWatched) {
  if (!kivora::ads::RewardedVideoLoaded()) return ShowMessage(Say("Text_description_no_more_ads"));
  kivora::ads::ShowCountedRewardedVideo([onWatched = std::move(onWatched)](bool watched) {
    if (watched) onWatched();
  });
}

REGISTER(ApplicationManager, storeAddress);

}  // namespace cardefender
