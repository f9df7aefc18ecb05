#include "games/merge_defence/battle/effects.h"

#include "games/merge_defence/app.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/unlocks.h"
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

void ShowUpgraded(const Ref<Object>& object) {
  Tween::FinishAll(object);
  Tween::PunchScale(object, {0.1f, 0.1f}, Durations::DurationShakeScale);
  ShowText(PoolId::FxLevelUp, object->Position().xy(), Say("Text_label_level_up_upgrade"));
  PlayAudioSound(SoundId::UpgradeLevelUp);
}

void FXCoin::Enable(Vec2 position, const std::string& text) {
  constexpr float kRises = 1;
  _TextCoins->text = text;
  Tween::StopAll(object);
  object->SetPosition(position);
  _TextCoins->color.a = 1;
  if (grows) {
    object->SetLocalScale(0.5f);
    Tween::ScaleTo(object, 1, Durations::DurationMovingUpFx / 2)->With(Ease::kOutBack);
  }
  Tween::FadeTo(_TextCoins, 0, Durations::DurationMovingUpFx)->With(Ease::kInCubic);
  Tween::MoveTo(object, position + Vec2{0, kRises}, Durations::DurationMovingUpFx)->Then([this] {
    Get<PoolComponent>()->ReturnPools();
  });
}

void FxShakeCamera() {
  constexpr float kSeconds = 0.3f;
  const Ref<Object>& camera = Camera::Main()->object;
  if (!Tween::IsAnyRunning(camera)) Tween::ShakePosition(camera, {0.08f, 0.08f}, kSeconds);
}

// --- Flights ---

void GameActionManager::Fly(PoolId pool, Way way, int turn, std::function<void()> land) {
  constexpr float kApart = 0.2f / 3, kScatter = 1;
  Ref<Object> thing = GetPool(pool);
  if (!thing) return land();
  flights_.push_back({pool, thing, std::move(land)});
  const Vec2 aside =
      turn < 0 ? Vec2() : Vec2{Dice().Float(-kScatter, kScatter), Dice().Float(-kScatter, kScatter)};
  Tween::StopAll(thing);
  thing->MoveToFront();
  thing->SetPosition(way.from + aside);
  thing->SetLocalScale(way.appears > 0 ? 0.0f : 1.0f);
  const float begins = float(std::max(0, turn)) * kApart;
  Tween::ScaleTo(thing, 1, way.appears)->After(begins)->With(Ease::kOutBack);
  Tween::MoveTo(thing, way.to, way.flies)
      ->After(begins + way.appears + way.waits)
      ->With(Ease::kInBack, 0.8f)
      ->Then([this, thing] { Land(thing); });
}

void GameActionManager::Land(const Ref<Object>& thing) {
  auto landed =
      std::find_if(flights_.begin(), flights_.end(), [&](const Flight& one) { return one.thing == thing; });
  if (landed == flights_.end()) return;
  const Flight flight = *landed;
  flights_.erase(landed);
  ShowEffect(PoolId::FxExplode_Firework, thing->Position().xy());
  SetPool(flight.pool, thing);
  flight.land();
}

void GameActionManager::LandAll() {
  while (!flights_.empty()) {
    const Flight flight = flights_.back();
    flights_.pop_back();
    if (flight.thing) {
      Tween::StopAll(flight.thing);
      SetPool(flight.pool, flight.thing);
    }
    flight.land();
  }
  player->Coins.Save();
}

void GameActionManager::InstanceFxCoins(Vec2 from, Amount coins) {
  constexpr int kMost = 6;
  const int count = coins.In(0) >= kMost ? kMost : int(coins.In(0));
  for (int i = 0; i < count; ++i) {
    const Way way{from, UIGameManager::Anchor(UIGameManager::kCoins), 0.1f, 0.1f, 0.5f};
    Fly(PoolId::FxItem_Coins, way, i, [share = coins.Times(1.0 / count), isLast = i == count - 1] {
      player->Coins.AddValue(share);
      if (isLast) player->Coins.Save();
      PostActionEvent(ActionID::RefreshUICoins);
      PlayAudioSound(SoundId::Coins);
    });
  }
}

void GameActionManager::InstanceFxDiamonds(Vec2 from, int diamonds) {
  constexpr int kMost = 10;
  const int count = std::min(diamonds, kMost), share = count > 0 ? diamonds / count : 0;
  if (count > 0) player->Diamonds += diamonds - share * count;
  for (int i = 0; i < count; ++i) {
    const Way way{from, UIGameManager::Anchor(UIGameManager::kDiamonds), 0.2f, 0.2f, 1};
    Fly(PoolId::FxItem_Diamond, way, i, [share] {
      player->Diamonds += share;
      PostActionEvent(ActionID::RefreshUIDiamonds);
      PlayAudioSound(SoundId::Diamonds);
    });
  }
}

void GameActionManager::FxStarsExp(Vec2 from, std::function<void()> arrived) {
  Fly(PoolId::FxStarExp,
      {from, UIGameManager::Anchor(UIGameManager::kExp), 0, 0, Durations::DurationMovingLine}, -1,
      std::move(arrived));
}

// --- The player's level ---

void GameActionManager::SetExp(int experience) {
  if (player->Level == GameData::Instance().GetMaxLevel()) return;
  player->Exp += experience;
  if (player->Exp >= contains->ExpNeedReach) {
    player->Exp += -contains->ExpNeedReach;
    LevelUp();
  }
  if (auto hud = UIGameManager::InstanceAwake()) hud->UpdateTextExp();
}

void GameActionManager::LevelUp() {
  constexpr int kMissionsFrom = 3;
  player->Level = std::min(player->Level + 1, GameData::Instance().GetMaxLevel());
  ApplicationManager::InstanceAwake()->LoadLevelParameter();
  if (auto game = GameManager::InstanceAwake()) game->InstanceBase();
  if (auto hud = UIGameManager::InstanceAwake()) hud->UpdateTextLevel();
  if (auto levels = LevelPlayerManager::InstanceAwake()) levels->Init(player->Level);
  if (player->Level >= kMissionsFrom) PostMissionEvent(MissionId::ReachLevel);
}

REGISTER(Burst, seconds, from, to);
REGISTER(FXCoin, _TextCoins, grows);
REGISTER(GameActionManager);

}  // namespace cardefender
