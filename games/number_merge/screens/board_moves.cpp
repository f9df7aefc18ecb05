// A move: what a card or a tool sets off, one thing after the other, until the board is at rest.
#include <algorithm>

#include "engine/motion/tween.h"
#include "games/number_merge/effects.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/screens/board.h"
#include "games/number_merge/screens/chain_glow.h"
#include "games/number_merge/screens/good_news.h"
#include "games/number_merge/screens/tutorial.h"
#include "games/number_merge/sounds.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace mergeblock {

namespace {
constexpr float EliminateTime = 0.3f;     // seconds
constexpr float kLastLookSeconds = 0.5f;  // at the board, when no card is left
}  // namespace

void UIGameRun::Begin(Routine move) {
  Game().isDrag = false;
  link_ = 0;
  Run(std::move(move));
}

Routine UIGameRun::OpenBoard() {
  co_await Seconds(MergeItemsDrop());
  co_await Resolve();
}

Routine UIGameRun::PlayCard(Ref<MergeItemCtrl> target) {
  GameManager& game = Game();
  const int number = game.cards.front();
  if (game.PlayCard(target->Place(), Dice())) DetectionDiamond(target->Place());
  SurplusCardReplace();
  co_await target->MergeNumber(number);
  DetectionNewNumber();
  co_await Resolve();
}

Routine UIGameRun::Resolve() {
  while (std::optional<Happening> next = Game().Next(Dice())) {
    switch (next->kind) {
      case Happening::kMerge:
        co_await MergeAnimation(*next);
        break;
      case Happening::kRemoval:
        co_await EliminateMerge(*next);
        break;
      case Happening::kRefill:
        co_await SurplusMergeItemsDrop();
        co_await SupplyMergeItem(*next);
        break;
    }
  }
  co_await Rest();
}

Routine UIGameRun::MergeAnimation(Happening merge) {
  const Chain& chain = merge.chain;
  CardCtrl::PutOffAds(0.3f);
  Log("merge anim ", chain.steps.size());
  kivora::NetworkStatsSender::instance->SubmitScore(1, true);
  DetectionDiamond(merge.diamond);
  glow->Show(chain);
  ShowGain(chain);
  Game().updateScore.CountTo(Game().curScore);
  ShowExperience(chain.Score());

  // The farthest blocks first.
  for (int distance = chain.stepCount; distance > 0; --distance) {
    for (const MergeStepData& step : chain.steps) {
      if (step.StepNumber == distance) Slide(step);
    }
    SoundManage::Instance()->PlayLink(link_++);
    co_await Seconds(MergeStepData::MergeTime);
  }
  co_await Seconds(0.1f);

  const Ref<MergeItemCtrl> target = Game().BlockAt(chain.target);
  target->MergeNumber();
  PlaySound(SoundManage::Merge);
  PlayMergeEffect(target->Number, target->gameobject, MergeEffectFrame);
  DetectionNewNumber();
  RemoveBlocks(merge.cells);
  glow->Show({});
  if (Game().cardCtrls.size() == Game().cards.size()) co_return;
  SupplyCard();
  // The stars pop out where the block comes to rest.
  const std::vector<Ref<MergeItemCtrl>>& column = Game().mergeItemCtrls[size_t(chain.target.column)];
  const int line = int(std::find(column.begin(), column.end(), target) - column.begin());
  const Vec3 place = MergeFrame->ToWorld(RestOf({chain.target.column, line}));
  GameEntityManager::Instance()
      ->Create(New<MergeStarCtrl>(), MergeEffectFrame, place)
      ->RunAnimation(CardFrame->ToWorld(DragCardPosition(Game().cards.size() - 1)), [this] {
        PlaySound(SoundManage::Fill);
        CardAppear();
      });
}

void UIGameRun::Slide(const MergeStepData& step) {
  const Ref<MergeItemCtrl> merge = Game().BlockAt(step.merge);
  const Ref<Object> target = Game().BlockAt(step.target)->gameobject;
  merge->gameobject->SetSiblingIndex(std::max(0, target->SiblingIndex() - 1));
  Tween::MoveLocalTo(merge->gameobject, RestOf(step.target), MergeStepData::MergeTime)->Then([merge] {
    Entities().RecoveryEntity(merge);
  });
}

// In the highest cell that becomes free: there other blocks come last.
void UIGameRun::ShowGain(const Chain& chain) {
  const MergeStepData& highest = *std::max_element(
      chain.steps.begin(), chain.steps.end(),
      [](const MergeStepData& a, const MergeStepData& b) { return a.merge.line < b.merge.line; });
  Entities().Create(New<MergeScoreCtrl>(chain.Score()), GainFrame,
                    MergeFrame->ToWorld(RestOf(highest.merge)));
}

Routine UIGameRun::EliminateMerge(Happening removal) {
  DetectionDiamond(removal.diamond);
  for (Cell cell : removal.cells) {
    const Ref<MergeItemCtrl> block = Game().BlockAt(cell);
    Entities().Create(New<EliminateEffectCtrl>(), MergeEffectFrame, block->gameobject->Position());
    block->uIAnimator->RunAnimation("Eliminate", [block] { Entities().RecoveryEntity(block); });
  }
  RemoveBlocks(removal.cells);
  co_await Seconds(EliminateTime);
}

// The rules have counted it already.
void UIGameRun::DetectionDiamond(std::optional<Cell> cell) {
  if (!cell) return;
  const Ref<MergeItemCtrl> block = Game().BlockAt(*cell);
  block->SetDiamond(false);
  player->GameToken += GameStaticData::MergeReward;
  GameEntityManager::Instance()
      ->Create(New<DiamondCtrl>(), MergeEffectFrame, block->gameobject->Position())
      ->FlyTo(diamondIcon->Position(), [] { Game().curToken.CountTo(player->GameToken); });
}

void UIGameRun::DetectionNewNumber() {
  const int highest = Game().curMaxNumber;
  if (std::exchange(highestSeen_, highest) < highest && UIGameMaxBox::Celebrates(highest))
    hasNewNumber_ = true;
}

Routine UIGameRun::Rest() {
  GameManager& game = Game();
  game.SaveMove();
  co_await TellGoodNews();
  if (game.isCourse) GuideLesson();
  if (game.cards.empty()) {
    co_await Seconds(kLastLookSeconds);
    co_await Uncovered();
    OpenRevive();
    co_return;
  }
  game.isDrag = true;
  game.cardCtrls.front()->DropWaiting();
}

Routine UIGameRun::TellGoodNews() {
  co_await Uncovered();
  if (std::exchange(hasNewLevel_, false)) Pages().ShowPage<UIGameLevelUp>();
  co_await Uncovered();
  if (std::exchange(hasNewNumber_, false)) Pages().ShowPage<UIGameMaxBox>();
  co_await Uncovered();
}

// Until no other page lies over the board, such as the pause.
Routine UIGameRun::Uncovered() {
  while (!Pages().IsOnTop(*this)) co_await NextFrame();
}

}  // namespace mergeblock
