#include "games/merge_defence/battle/effects.h"

#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/hud.h"

namespace cardefender {

void ShowEffect(PoolId effect, Vec2 position, float angle) {
  Ref<Object> shown = GetPool(effect, false);
  if (!shown) return;
  shown->SetPosition(position);
  shown->SetLocalAngle(angle);
  shown->SetActive(true);
}

void ShowText(PoolId effect, Vec2 position, const std::string& text) {
  if (Ref<Object> shown = GetPool(effect)) shown->Get<FXCoin>()->Enable(position, text);
}

void Burst::OnEnable() {
  Ref<SpriteView> picture = Get<SpriteView>();
  picture->color.a = 1;
  object->SetLocalScale(from);
  Tween::ScaleTo(object, to, seconds)->With(Ease::kOutCubic);
  Tween::FadeTo(picture, 0, seconds)->With(Ease::kInCubic)->Then([this] {
    Get<PoolComponent>()->ReturnPools();
  });
}

void ShowUpgraded(const Ref<Object>& object, Vec2 aside) {
  Tween::FinishAll(object);
  Tween::PunchScale(object, {0.1f, 0.1f}, Durations::DurationShakeScale);
  ShowText(PoolId::FxLevelUp, object->WorldBounds().Center() + aside, Say("Text_label_level_up_upgrade"));
  PlayAudioSound(SoundId::UpgradeLevelUp);
}

void FXCoin::Enable(Vec2 position, const std::string& text) {
  constexpr float kRises = 1;
  _TextCoins->text = text;
  Tween::StopAll(object);
  object->SetPosition(position);
  object->SetLocalScale(from);
  Tween::ScaleTo(object, 1, seconds)->With(Ease::kOutBack);
  _TextCoins->color.a = 1;
  Tween::FadeTo(_TextCoins, 0, seconds)->With(Ease::kInCubic);
  Tween::MoveTo(object, position + Vec2{0, kRises}, seconds)->Then([this] {
    Get<PoolComponent>()->ReturnPools();
  });
}

void FxShakeCamera() {
  constexpr float kSeconds = 0.3f;
  const Ref<Object>& camera = Camera::Main()->object;
  if (!Tween::IsAnyRunning(camera)) Tween::ShakePosition(camera, {0.08f, 0.08f}, kSeconds);
}

// --- Flights ---

namespace {
// Around a place in the field, but neither over the keys below it nor beyond the window.
Vec2 Scatter(Vec2 from, float reach) {
  constexpr Vec2 kEdge{4.6f, 6.3f};
  auto near = [reach](float at, float edge) {
    return Dice().Float(std::max(at - reach, -edge), std::min(at + reach, edge));
  };
  return {near(from.x, kEdge.x), near(from.y, kEdge.y)};
}
}  // namespace

void GameActionManager::Fly(PoolId pool, Way way, int turn, std::function<void()> land) {
  constexpr float kApart = 0.2f / 3;
  Ref<Object> thing = GetPool(pool);
  if (!thing) return land();
  const float begins = float(turn) * kApart;
  Tween::StopAll(thing);
  thing->MoveToFront();
  thing->SetPosition(Scatter(way.from, way.scatters));
  thing->SetLocalScale(way.appears > 0 ? 0.0f : 1.0f);
  Tween::ScaleTo(thing, 1, way.appears)->After(begins)->With(Ease::kOutBack);
  Tween::MoveTo(thing, way.to, way.flies)
      ->After(begins + way.appears + way.waits)
      ->With(Ease::kInBack, 0.8f)
      ->Then([pool, thing, land = std::move(land)] {
        ShowEffect(PoolId::FxExplode_Firework, thing->Position().xy());
        SetPool(pool, thing);
        land();
      });
}

void GameActionManager::InstanceFxCoins(Vec2 from, Amount coins) {
  constexpr int kMost = 6;
  const int count = coins.In(0) >= kMost ? kMost : int(coins.In(0));
  if (count == 0) return;
  player->Coins.AddValue(coins);
  player->Coins.Save();
  coinsOnTheirWay.AddValue(coins);
  for (int i = 0; i < count; ++i) {
    const Way way{from, UIGameManager::Anchor(UIGameManager::kCoins), 0.1f, 0.1f, 0.5f, 2};
    Fly(PoolId::FxItem_Coins, way, i, [this, share = coins.Times(1.0 / count)] {
      coinsOnTheirWay = coinsOnTheirWay.MinusValue(share);
      PostActionEvent(ActionID::RefreshUICoins);
      PlayAudioSound(SoundId::Coins);
    });
  }
}

void GameActionManager::InstanceFxDiamonds(Vec2 from, int diamonds) {
  constexpr int kMost = 10;
  const int count = std::min(diamonds, kMost);
  if (count <= 0) return;
  player->Diamonds += diamonds;
  const int share = diamonds / count;
  diamondsOnTheirWay += share * count;
  PostActionEvent(ActionID::RefreshUIDiamonds);
  for (int i = 0; i < count; ++i) {
    const Way way{from, UIGameManager::Anchor(UIGameManager::kDiamonds), 0.2f, 0.2f, 1, 2};
    Fly(PoolId::FxItem_Diamond, way, i, [this, share] {
      diamondsOnTheirWay -= share;
      PostActionEvent(ActionID::RefreshUIDiamonds);
      PlayAudioSound(SoundId::Diamonds);
      if (auto hud = UIGameManager::InstanceAwake()) hud->FxShakeDiamonds();
    });
  }
}

void GameActionManager::FxStarsExp(Vec2 from) {
  const Way way{from, UIGameManager::Anchor(UIGameManager::kExp), 0, 0, Durations::DurationMovingLine, 0};
  Fly(PoolId::FxStarExp, way, 0, [this] {
    RefreshExp();
    PlayAudioSound(SoundId::Stars);
  });
}

// --- The player's level ---

void GameActionManager::RefreshExp() {
  const int need = contains->ExpNeedReach;
  if (need > 0 && player->Exp >= need) {
    player->Exp += -need;
    LevelUp();
  }
  if (auto hud = UIGameManager::InstanceAwake()) hud->UpdateTextExp();
}

void GameActionManager::LevelUp() {
  player->Level = std::min(player->Level + 1, GameData::Instance().GetMaxLevel());
  ApplicationManager::InstanceAwake()->LoadLevelParameter();
  if (auto game = GameManager::InstanceAwake()) game->InstanceBase();
  if (auto hud = UIGameManager::InstanceAwake()) hud->UpdateTextLevel();
  PostMissionEvent(MissionId::ReachLevel);
}

REGISTER(Burst, seconds, from, to);
REGISTER(FXCoin, _TextCoins, seconds, from);
REGISTER(GameActionManager);

}  // namespace cardefender
