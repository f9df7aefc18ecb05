#include "games/merge_defence/enums.h"

#include "games/merge_defence/framework.h"

namespace cardefender {

REGISTER_ENUM(MissionId, None, Merge, GetBonus, Tutorial, ReachLevel, Spin, ReachItems, UpgradeItem, BuyItem,
              TapOnItem, TapOnBox);
REGISTER_ENUM(TutorialId, None, HowToPlayGame, HowToTouchBox, HowToMerge, HowToTouchItemBack, HowToSpeedUp,
              HowToUpgradeEquipments, HowToUpgradeItems, HowToSpin);
REGISTER_ENUM(AbilityId, None, IncreaseEarnCoins, DiscountBuy, MultiRewardCoins, DiscountUpgradeItems,
              DiscountUpgradeFood, IncreaseEarnFood, IncreaseCritAmount, IncreaseCritRate, IncreaseDamage);
REGISTER_ENUM(LanguageId, English);
REGISTER_ENUM(SceneID, SceneEmpty, SceneDev, SceneInit, SceneLoading);
REGISTER_ENUM(EnemyId, Rock, Boss, Virus, Trap, None);
REGISTER_ENUM(CurrencyId, Diamonds, Coca, Cash, Ads, Lock);
REGISTER_ENUM(BonusId, None, X5RewardCoins, RandomBox, FreeDiamonds, FreeCash, X5Cash);
REGISTER_ENUM(BoxId, RandomBox, RewardBox, ShopBox);
REGISTER_ENUM(RewardId, X5RewardCoins, Diamonds, SpeedUp, Box, Cash);
REGISTER_ENUM(TimeJumpId, OneDay, SevenDay, FourteenDay, ThirtyDay);
REGISTER_ENUM(MusicId, None, Background, Background_SpeedUp);
REGISTER_ENUM(SoundId, None, ExploseGold, MergeCompleted, TapOnCraft, BoxOpen, BoxAppear, TapOnButton,
              Backward, Diamonds, Coins, Stars, LuckyRewardAppear, PopUpAppear, ChatBoxAppear, TapOnItem,
              PutItemsEarning, PutItemsBack, ItemTouchTalk, DialogAppear, WelcomeBackDialog, BalloonClick,
              UpgradeLevelUp, PlayerLevelUp, ClickSpin, OfflineGetCoins, NoticeMissionCompleted, ClaimReward,
              NewItems, FxHitEnemy, FxVirusEnemyExplode, Shoot, FxRockEnemyExplode, FxTrapEnemyExplode,
              FxBossEnemyExplode, FxRocketExplode, Breach, Round);
REGISTER_ENUM(PoolId, None, BaseItemMoving, BaseItemGrid, BaseItemBox, FxRaiseGold, FxExplode_Firework,
              FxSunshine, FxItem_Diamond, FxStarExp, FxItem_Coins, FxUIDisplaySpeedUp, Mission_Layout,
              Reward_Layout, FxTapUpgrade, InteractEquipmentView, FxUIRaiseGold, FxTapBox, FxTapDiamonds,
              InteractBoostView, FxTapCoins, FxTapFlower, FxLevelUp, FxTapButton, FxLevelUpItem, Bullet_1,
              Enemy, Muzzle, FxTextDamage, FxExplodeNormalBullet, FxVirusExplode, Boss_1, Boss_2,
              FxExplodeRocketBullet, Boss_3, FxTrapExplode, FxRocketExplode, FxTextCritDamage);

static const bool seriesAreKnown = [] {
  struct Series {
    const char* name;
    PoolId first;
    int from, to;
  };
  for (const Series& series : {Series{"Enemy_", PoolId::Enemy_1, 1, 8},
                               {"Item_", PoolId::Item_1, 1, 30},
                               {"Rock_Enemy_", PoolId::Rock_Enemy_1, 1, 3},
                               {"Bullet_", PoolId::Bullet_2, 2, 30},
                               {"TrapEnemy_", PoolId::TrapEnemy_1, 1, 10},
                               {"TrapEnemy_", PoolId::TrapEnemy_11, 11, 14}}) {
    for (int n = series.from; n <= series.to; ++n) {
      Types::Entry(typeid(PoolId)).values[Join(series.name, n)] = int(Nth(series.first, n - series.from));
    }
  }
  return true;
}();

}  // namespace cardefender
