// What the game counts, names and tells apart.
#pragma once

#include <array>
#include <string_view>

namespace cardefender {

enum class ActionID {
  None,
  SpeedUp,  // whether it runs
  UpdateEarningCoins,
  RefreshUICoins,
  RefreshUICoca,
  RefreshUIDiamonds,
  RefreshRunLineOffer,
  AdLoadingCompleted,
  UpdateDiscountBuy,
  UpdateIncreaseRewardCoins,
  SetStateInteractUI,    // whether the buttons around the field work
  SetStateInteractGame,  // whether units can be merged and swapped
  RefreshUIEquipments,   // an AbilityId
  RefreshLanguage,
  RefreshLayoutMission,  // a MissionId
  RefreshUICompleteMission,
  UpdateMissionValue,   // a MissionId
  RefreshUpgradeItems,  // a unit's level
  RefreshEquipmentData,
  MoreCash,  // whether it runs
};
enum class MissionId {
  None,
  Merge,
  GetBonus,
  Tutorial,
  ReachLevel,
  Spin,
  ReachItems,
  UpgradeItem,
  BuyItem,
  TapOnItem,
  TapOnBox,
};
enum class TutorialId {
  None,
  HowToPlayGame,
  HowToTouchBox,
  HowToMerge,
  HowToTouchItemBack,
  HowToSpeedUp,
  HowToUpgradeEquipments,
  HowToUpgradeItems,
  HowToSpin,
};
enum class AbilityId {
  None,
  IncreaseEarnCoins,
  DiscountBuy,
  MultiRewardCoins,
  DiscountUpgradeItems,
  DiscountUpgradeFood,
  IncreaseEarnFood,
  IncreaseCritAmount,
  IncreaseCritRate,
  IncreaseDamage,
};
enum class LanguageId { English };
enum class SceneID { SceneEmpty, SceneDev, SceneInit, SceneLoading };
enum class TagId { Enemy, DeathBox };

enum class EnemyId { Rock, Boss, Virus, Trap, None };
enum class CurrencyId { Diamonds, Coca, Cash, Ads, Lock };
enum class BonusId { None, X5RewardCoins, RandomBox, FreeDiamonds, FreeCash, X5Cash };
enum class BoxId { RandomBox, RewardBox, ShopBox };
enum class DirectionId { None, Left, Right, Down, Up };
enum class RewardId { X5RewardCoins, Diamonds, SpeedUp, Box, Cash };
enum class TimeJumpId { OneDay, SevenDay, FourteenDay, ThirtyDay };
enum class MusicId { None, Background, Background_SpeedUp };
enum class SoundId {
  None,
  ExploseGold,
  MergeCompleted,
  TapOnCraft,
  BoxOpen,
  BoxAppear,
  TapOnButton,
  Backward,
  Diamonds,
  Coins,
  Stars,
  LuckyRewardAppear,
  PopUpAppear,
  ChatBoxAppear,
  TapOnItem,
  PutItemsEarning,
  PutItemsBack,
  ItemTouchTalk,
  DialogAppear,
  WelcomeBackDialog,
  BalloonClick,
  UpgradeLevelUp,
  PlayerLevelUp,
  ClickSpin,
  OfflineGetCoins,
  NoticeMissionCompleted,
  ClaimReward,
  NewItems,
  FxHitEnemy,
  FxVirusEnemyExplode,
  Shoot,
  FxRockEnemyExplode,
  FxTrapEnemyExplode,
  FxBossEnemyExplode,
  FxRocketExplode,
  Breach,  // an enemy got through
  Round,   // the next one begins
};

// What comes from a pool. Of a series only its ends stand here; scenes and tables know every name (Item_7).
enum class PoolId {
  None,
  BaseItemMoving,
  BaseItemGrid,
  BaseItemBox,
  FxRaiseGold,
  FxExplode_Firework,
  FxSunshine,
  FxItem_Diamond,
  FxStarExp,
  FxItem_Coins,
  FxUIDisplaySpeedUp,
  Mission_Layout,
  Reward_Layout,
  FxTapUpgrade,
  InteractEquipmentView,
  FxUIRaiseGold,
  FxTapBox,
  FxTapDiamonds,
  InteractBoostView,
  FxTapCoins,
  FxTapFlower,
  FxLevelUp,
  FxTapButton,
  FxLevelUpItem,
  Bullet_1,
  Enemy,
  Muzzle,
  FxTextDamage,
  FxExplodeNormalBullet,
  Enemy_1,
  Enemy_8 = Enemy_1 + 7,
  FxVirusExplode,
  Item_1,
  Item_30 = Item_1 + 29,
  Rock_Enemy_1,
  Rock_Enemy_3 = Rock_Enemy_1 + 2,
  Boss_1,
  Boss_2,
  FxExplodeRocketBullet,
  Bullet_2,
  Bullet_30 = Bullet_2 + 28,
  Boss_3,
  TrapEnemy_1,
  TrapEnemy_10 = TrapEnemy_1 + 9,
  FxTrapExplode,
  TrapEnemy_11,
  TrapEnemy_14 = TrapEnemy_11 + 3,
  FxRocketExplode,
  FxTextCritDamage,
};

static_assert(int(PoolId::FxTextCritDamage) == 120);

// The texts of an enumeration, in its order: what is stored, posted or looked up by name.
template <class Id, size_t size>
struct KeyTexts {
  std::array<std::string_view, size> texts;

  constexpr std::string_view GetKey(Id id) const { return texts.at(size_t(id)); }
  constexpr int GetSize() const { return int(size); }
  // The first one for a text that is no key.
  constexpr Id GetId(std::string_view text) const {
    for (size_t i = 0; i < size; ++i) {
      if (texts[i] == text) return Id(i);
    }
    return Id(0);
  }
};
template <class Id, class... Texts>
constexpr auto KeysOf(Texts... texts) {
  return KeyTexts<Id, sizeof...(Texts)>{{texts...}};
}

inline constexpr auto ActionEnums = KeysOf<ActionID>(
    "None", "speed_up", "update_earning_coins", "refresh_ui_coins", "refresh_ui_coca", "refresh_ui_diamonds",
    "refresh_run_line_offer", "ad_loading_completed", "update_discount_buy", "update_increase_reward_coins",
    "set_state_interact_ui", "set_state_interact_Game", "refresh_ui_equipments", "refresh_language",
    "refresh_layout_mission", "refresh_ui_complete_mission", "update_mission_value", "refresh_upgrade_cat",
    "refresh_equipment_data", "more_cash");
inline constexpr auto MissionEnums =
    KeysOf<MissionId>("none", "merge", "get_bonus", "tutorial", "reach_level", "spin", "reach_items",
                      "upgrade_item", "buy_item", "tap_item", "tap_box");
inline constexpr auto TutorialEnums = KeysOf<TutorialId>(
    "none", "how_to_play_game", "how_to_touch_box", "how_to_merge", "how_to_touch_item_back",
    "how_to_speed_up", "how_to_upgrade_equipments", "how_to_upgrade_items", "how_to_spin");
inline constexpr auto EquipmentEnums =
    KeysOf<AbilityId>("none", "increase_earn_coins", "discount_buy", "multi_reward_coins",
                      "discount_upgrade_items", "discount_upgrade_food", "increase_earn_food",
                      "increase_crit_amount", "increase_crit_rate", "increase_damage");
inline constexpr auto LanguageEnums = KeysOf<LanguageId>("en");
inline constexpr auto SceneEnums = KeysOf<SceneID>("Scene-Empty", "Scene-Dev", "Scene-Init", "Scene-Loading");
inline constexpr auto TagEnums = KeysOf<TagId>("Enemy", "DeathBox");

// The n-th of a series of pools, from 0.
constexpr PoolId Nth(PoolId first, int n) { return PoolId(int(first) + n); }

// Seconds that things take.
struct Durations {
  static constexpr float DurationMovingMerge = 0.2f, DurationMoving = 0.1f, DurationMovingLine = 0.5f,
                         DurationShakeScale = 0.2f, DurationShake = 0.1f, DurationFillAmount = 0.2f,
                         DurationTimeScale = 0.1f, DurationScale = 0.2f, DurationDrop = 0.2f,
                         DurationMovingUpFx = 0.5f, DurationMovingBack = 1, DurationFade = 0.35f,
                         DurationMovingHand = 1;
};

struct GameConfig {
  static constexpr int TimeSpeedUp = 150, TimeMoreCash = 900;                // seconds for each purchase
  static constexpr int MaxTimeSpeedUp = 480, MaxTimeMultiRewardCoins = 120;  // seconds
  static constexpr float PercentDecreaseOfSpeedUp = 0.25f;
  static constexpr int RevenueCanGetFromMoreCash = 3, RevenueCanGetFromAds = 7, RevenueCanGetFromDiamond = 3;
  static constexpr int DiamondUseForRevenueOffline = 5, _DiamondBuySpeedUp = 3, DiamondsForSpin = 2;
  static constexpr int NextTimeWaitingForSpin = 600, MaxNumberTurnForSpin = 3;
  static constexpr int MaxTimeWaitingAdsForFreeDiamonds = 120, MaxTimeWaitingAppearCurrency = 30;
  static constexpr int MaxTimeForNextDailyQuest = 86400;
  static constexpr double PercentCoinEarnFromHitItem = 0.1;
  static constexpr double CoinExchange = 10000;  // coins for one of the second currency
  static constexpr int UnlockLuckyWheelLevel = 2, UnlockBoosterLevel = 3,
                       UnlockMissionLevel = 3;  // of the player
  static constexpr int MaxEnemyOnScreen = 10;
  static constexpr int MaxEnemyIncreased = 100;  // numbers that grow with each round stop here
  static constexpr int TotalItem = 30;           // levels of units
};

}  // namespace cardefender
