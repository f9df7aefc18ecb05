#include "games/number_merge/board_page.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "engine/ui/widgets.h"
#include "framework/wide_layout.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/effects.h"
#include "games/number_merge/run.h"
#include "games/number_merge/screens.h"
#include "games/number_merge/sounds.h"
#include "games/number_merge/timers.h"
#include "games/number_merge/tutorial.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace mergeblock {

namespace {

constexpr Vec2 kSize = MergeItemCtrl::size;

// Seconds
constexpr float MergeItemDropTimes = 0.3f, SurplusDropTimes = 0.3f;
constexpr float MergeDropColumnInterval = 0.025f, MergeDropLineInterval = 0.025f;
constexpr float CardMoveTimes = 0.1f, EliminateTime = 0.3f;
constexpr float HammerMoveTime = 0.3f, HammerAniTime = 1.1f, HammerMergeTime = 0.8f;
constexpr float RainbowTime = 1.4f, RainbowEliminateTime = 1.0f;
constexpr float UpdateLevelTimes = 0.5f;
constexpr float kLastLookSeconds = 0.5f;  // at the board, when no card is left

constexpr int kToolOrder = 2;  // above the mask

}  // namespace

// --- The page ---

void UIGameRun::OnCreate() {
  curLevelText = Part<Text>("Anchors_Up/Level/Text_LevelNow");
  nextLevelText = Part<Text>("Anchors_Up/Level/Text_LevelNext");
  levelBar = Part<Image>("Anchors_Up/Level/Image_ProgressBar");
  maxScoreText = Part<Text>("Anchors_Up/Text_MaxScore");
  curScoreText = Part<Text>("Anchors_Up/Text_Score");
  tokenText = Part<Text>("Anchors_UpRight/Diamond/Text_Num");
  freeTimeText = Part<Text>("Anchors_UpRight/Button_FreeDiamond/Text_Time");
  diamondIcon = Part("Anchors_UpRight/Diamond/Static_Image_Diamond");
  MergeFrame = Part("Anchors_Center/MergeFrame");
  GainFrame = Part("Anchors_Center/GainFrame");
  CardFrame = Part("Anchors_Center/CardFrame");
  MergeEffectFrame = Part("Anchors_Center/MergeEffectFrame");
  glow = Part<ChainGlow>("Anchors_Center/Glow");
  auto tool = [&](bool GameManager::*isArmed, int price, const char* path) {
    return Tool{isArmed, price, Part(path), Part(path)->Child("Button_Image")->Get<Animation>()};
  };
  hammer = tool(&GameManager::isHammer, GameStaticData::HammerPrice, "Anchors_Right/Button_Hammer");
  rainbow = tool(&GameManager::isRainbow, GameStaticData::RainbowPrice, "Anchors_Right/Button_Rainbow");

  Bind("Anchors_Right/Button_Hammer", [this] { Arm(hammer); });
  Bind("Anchors_Right/Button_Rainbow", [this] { Arm(rainbow); });
  Bind("Anchors_Right/Button_FillUp", [this] { FillTray(); });
  Bind("Anchors_Up/Button_Pause", [this] { PauseGame(); });
  Bind("Anchors_Center/Button_Delect", [this] { DeleteCard(); });
  Bind("Anchors_UpRight/Diamond/Button_Buy", [] { Pages().ShowPage<UIGameShop>(); });
  Bind("Anchors_UpRight/Button_FreeDiamond", &WatchForToken);
}

void UIGameRun::OnOpen() {
  StopMove();
  GameManager& game = Game();
  game.ClearBoard();
  game.curToken.Show(player->GameToken);
  game.updateScore.Show(game.curScore);
  highestSeen_ = game.curMaxNumber;
  hasNewLevel_ = hasNewNumber_ = false;
  maxScoreText->text = Grouped(player->MaxGameScore);
  maxScoreText->object->SetActive(player->MaxGameScore > 0);
  freeTimeText->text = "";
  Part("Anchors_Center/Button_Delect")->SetActive(*GameLogic::isDebug);
  SetLevelInfo();
  ShowFillsLeft();

  game.mergeItemCtrls.resize(game.columns.size());
  for (int column = 0; column < int(game.columns.size()); ++column) {
    for (int line = 0; line < GameStaticData::MergeLine; ++line) CreateBlock({column, line}, line);
  }
  for (size_t i = 0; i < game.cards.size(); ++i) CreateCard(i);
  ShowToolHints();
  Begin(OpenBoard());
}

void UIGameRun::OnTick() {
  if (std::exchange(isWide_, IsWideWindow()) != isWide_) SurplusCardReplace();
  Game().updateScore.Tick(curScoreText);
  Game().curToken.Tick(tokenText);
}

void UIGameRun::StopMove() {
  StopRoutines();
  glow->Show({});
  for (const Tool& tool : {hammer, rainbow}) {
    if (Game().*tool.isArmed) LayDown(tool);
  }
}

void UIGameRun::Hide() {
  StopMove();
  BaseUIPage::Hide();
}

bool UIGameRun::OnBack() {
  for (const Tool& tool : {hammer, rainbow}) {
    if (!(Game().*tool.isArmed)) continue;
    Arm(tool);
    return true;
  }
  return false;
}

void UIGameRun::SetLevelInfo() {
  curLevelText->text = std::to_string(player->Level);
  nextLevelText->text = std::to_string(player->Level + 1);
  Tween::StopAll(levelBar);
  levelBar->fill = LevelShare();
}

// --- Blocks ---

Vec3 UIGameRun::RestOf(Cell cell) const {
  const Vec2 firstCell = (kSize - MergeFrame->Size()) / 2;
  return firstCell + Vec2{kSize.x * float(cell.column), kSize.y * float(cell.line)};
}

Ref<MergeItemCtrl> UIGameRun::CreateBlock(Cell cell, int height) {
  const Ref<MergeItemCtrl> block =
      Entities().Create(New<MergeItemCtrl>(Game().At(cell), MergeEffectFrame), MergeFrame);
  block->SetPlace(cell);
  block->SetButtonClick([this, block] { MergeClick(block); });
  block->gameobject->SetLocalPosition(RestOf({cell.column, GameStaticData::MergeLine + height}));
  Game().mergeItemCtrls[size_t(cell.column)].push_back(block);
  return block;
}

void UIGameRun::DropBlock(const Ref<MergeItemCtrl>& block, float delay) {
  Tween::MoveLocalY(block->gameobject, RestOf(block->Place()).y, MergeItemDropTimes)
      ->With(Ease::kInOutQuad)
      ->After(delay);
}

float UIGameRun::MergeItemsDrop() {
  float latest = 0;
  for (const auto& column : Game().mergeItemCtrls) {
    for (const Ref<MergeItemCtrl>& block : column) {
      const float delay = float(block->ColumnIndex) * MergeDropColumnInterval +
                          float(block->LineIndex) * MergeDropLineInterval;
      DropBlock(block, delay);
      latest = std::max(latest, delay);
    }
  }
  return latest + MergeItemDropTimes;
}

void UIGameRun::RemoveBlocks(const std::vector<Cell>& cells) {
  for (std::vector<Ref<MergeItemCtrl>>& column : Game().mergeItemCtrls) {
    std::erase_if(column, [&](const Ref<MergeItemCtrl>& block) {
      return !block || std::find(cells.begin(), cells.end(), block->Place()) != cells.end();
    });
  }
}

// --- A move ---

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
  ShowToolHints();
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
        ShowToolHints();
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

// In the highest cell that becomes free: there it is seen longest before other blocks fall over it.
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

Routine UIGameRun::SurplusMergeItemsDrop() {
  for (const std::vector<Ref<MergeItemCtrl>>& column : Game().mergeItemCtrls) {
    if (column.size() == GameStaticData::MergeLine) continue;
    for (int line = 0; line < int(column.size()); ++line) {
      const Ref<MergeItemCtrl>& block = column[size_t(line)];
      if (block->LineIndex == line) continue;
      block->LineIndex = line;
      DropBlock(block, 0);
    }
  }
  co_await Seconds(SurplusDropTimes);
}

// None of them starts before one that was made earlier.
Routine UIGameRun::SupplyMergeItem(Happening refill) {
  float latest = 0;
  int incomplete = 0, height = 0, column = -1;
  for (Cell cell : refill.cells) {
    if (std::exchange(column, cell.column) != cell.column) ++incomplete, height = 0;
    latest =
        std::max(latest, float(incomplete) * MergeDropColumnInterval + float(height) * MergeDropLineInterval);
    DropBlock(CreateBlock(cell, height++), latest);
  }
  co_await Seconds(latest + MergeItemDropTimes);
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

// --- Experience ---

void UIGameRun::ShowExperience(int gain) {
  const bool isLevelUp = Game().GainExperience(gain);
  SetUpdataLevel(isLevelUp ? 1 : LevelShare());
  if (!isLevelUp) return;
  hasNewLevel_ = true;
  Run(ShowNewLevel());
}

void UIGameRun::SetUpdataLevel(float value) {
  if (value > levelBar->fill) Tween::FillTo(levelBar, value, UpdateLevelTimes)->With(Ease::kLinear);
  else levelBar->fill = value;
}

Routine UIGameRun::ShowNewLevel() {
  co_await Seconds(UpdateLevelTimes);
  SetLevelInfo();
}

// --- The tray ---

Vec3 UIGameRun::DragCardPosition(size_t index) {
  static constexpr Vec3 kUsual[]{{0, 46}, {-166, 0}, {-287, 0}, {-408, 0}, {-529, 0}};
  static constexpr Vec3 kWide[]{{0, 46}, {-162, -215}, {-54, -215}, {54, -215}, {162, -215}};
  return IsWideWindow() ? kWide[index] : kUsual[index];
}

void UIGameRun::CreateCard(size_t index) {
  const Ref<CardCtrl> card = Entities().Create(New<CardCtrl>(Game().cards[index]), CardFrame);
  card->gameobject->SetLocalPosition(DragCardPosition(index));
  Game().cardCtrls.push_back(card);
  if (index == 0) MakeFront(card, true);
}

void UIGameRun::MakeFront(const Ref<CardCtrl>& card, bool atOnce) {
  if (atOnce) card->gameobject->SetLocalScale(CardCtrl::kFrontScale);
  else Tween::ScaleTo(card->gameobject, CardCtrl::kFrontScale, CardMoveTimes);
  card->SetDrag([this](const Ref<MergeItemCtrl>& target) { Begin(PlayCard(target)); });
}

void UIGameRun::SurplusCardReplace() {
  const std::vector<Ref<CardCtrl>>& cards = Game().cardCtrls;
  for (size_t i = 0; i < cards.size() && cards[i]->gameobject->IsActive(); ++i) {
    Tween::MoveLocalTo(cards[i]->gameobject, DragCardPosition(i), CardMoveTimes);
    if (i == 0) MakeFront(cards[i], false);
  }
}

void UIGameRun::SupplyCard() {
  const size_t index = Game().cardCtrls.size();
  const Ref<CardCtrl> card = Entities().Create(New<CardCtrl>(Game().cards[index]), CardFrame);
  card->gameobject->SetLocalPosition(DragCardPosition(GameStaticData::CardCount - 1));
  card->gameobject->SetActive(false);
  Game().cardCtrls.push_back(card);
}

void UIGameRun::CardAppear() {
  const std::vector<Ref<CardCtrl>>& cards = Game().cardCtrls;
  for (size_t i = 0; i < cards.size(); ++i) {
    if (cards[i]->gameobject->IsActiveSelf()) continue;
    cards[i]->gameobject->SetActive(true);
    cards[i]->uIAnimator->RunAnimation("Appear");
    Tween::MoveLocalTo(cards[i]->gameobject, DragCardPosition(i), CardMoveTimes);
    if (i == 0) MakeFront(cards[i], false);
    return;
  }
}

void UIGameRun::SupplyCardFull() {
  PlaySound(SoundManage::Fill);
  Game().DealCards(Dice());
  for (size_t i = Game().cardCtrls.size(); i < Game().cards.size(); ++i) CreateCard(i);
  Game().SaveMove();
  ShowToolHints(false);
}

// The tools draw attention to themselves when cards run short.
void UIGameRun::ShowToolHints(bool canShow) {
  const bool areShown = canShow && Game().cards.size() <= 2;
  for (const Tool& tool : {hammer, rainbow}) {
    tool.hint->SetEnabled(areShown);
    if (!areShown) tool.hint->object->SetLocalScale(1);
  }
}

// --- Tools ---

void UIGameRun::Arm(const Tool& tool) {
  GameManager& game = Game();
  if (game.*tool.isArmed) {
    LayDown(tool);
    game.isDrag = true;
    return;
  }
  if (!game.isDrag) return;
  if (player->GameToken < tool.price) return Pages().ShowPage<UIGameShop>();
  game.*tool.isArmed = true;
  game.isDrag = false;
  Pages().ShowPage<UIGameMask>();
  Raise(tool.button, kToolOrder);
  Raise(MergeFrame, kToolOrder);
}

void UIGameRun::LayDown(const Tool& tool) {
  Game().*tool.isArmed = false;
  Pages().ClosePage<UIGameMask>();
  Lower(tool.button);
  Lower(MergeFrame);
}

void UIGameRun::MergeClick(const Ref<MergeItemCtrl>& block) {
  const GameManager& game = Game();
  if (game.isFinish || !(game.isHammer || game.isRainbow)) return;
  const bool isHammer = game.isHammer;
  const Tool& tool = isHammer ? hammer : rainbow;
  // Paid with the move: whoever leaves before it has ended has spent nothing.
  player->GameToken -= tool.price;
  Game().curToken.CountTo(player->GameToken);
  LayDown(tool);
  Begin(isHammer ? HammerMove(block) : RainbowMove(block));
}

Routine UIGameRun::HammerMove(Ref<MergeItemCtrl> block) {
  const Ref<BaseCtrl> flying =
      Entities().Create(New<BaseCtrl>(EntityKind::kHammer), MergeEffectFrame, hammer.button->Position());
  flying->gameobject->GetBelow<Animation>()->Play();
  Tween::MoveTo(flying->gameobject, block->gameobject->Position(), HammerMoveTime);
  Delay(flying->gameobject, HammerAniTime, [this, flying] {
    if (!flying) return;
    const float outside = MergeEffectFrame->ToLocal(gameobject->Corners()[0]).x - kSize.x / 2;
    Tween::MoveLocalX(flying->gameobject, outside, HammerMoveTime)->Then([flying] {
      Entities().RecoveryEntity(flying);
    });
  });
  block->SetHighLight(true);
  co_await Seconds(HammerMergeTime);
  PlaySound(SoundManage::Hammer);
  const Happening removal = Game().Remove({block->Place()}, Dice());
  co_await EliminateMerge(removal);
  co_await Resolve();
}

Routine UIGameRun::RainbowMove(Ref<MergeItemCtrl> block) {
  const Ref<BaseCtrl> shining =
      Entities().Create(New<BaseCtrl>(EntityKind::kRainbow), MergeEffectFrame, MergeFrame->Position());
  shining->gameobject->Get<Animation>()->Play();
  Delay(shining->gameobject, RainbowTime, [shining] { Entities().RecoveryEntity(shining); });
  const std::vector<Cell> cells = Game().CellsWith(block->Number);
  for (Cell cell : cells) Game().BlockAt(cell)->SetHighLight(true);
  co_await Seconds(RainbowEliminateTime);
  PlaySound(SoundManage::Rainbow);
  const Happening removal = Game().Remove(cells, Dice());
  co_await EliminateMerge(removal);
  co_await Resolve();
}

// --- Other buttons ---

void UIGameRun::PauseGame() {
  if (Game().isCourse) return;
  GameManager::RenewAfter(Game().lastInterstitialDate, GameStaticData::AgainInterstitialInterval);
  GameSdkManager::Instance()->SDKCallBack("Interstitial Pause");
}

void UIGameRun::FillTray() {
  const GameManager& game = Game();
  if (game.isCourse || !game.isDrag) return;
  if (game.cards.size() == GameStaticData::CardCount)
    return Pages().ShowPage<UIGameTips>(GameStaticData::FillTips);
  AdsControl::instance->ShowRewardedVideo([self = Ref(this)] { self->FillCallback(); });
}

void UIGameRun::FillCallback() {
  --Game().FillCount;
  ShowFillsLeft();
  SupplyCardFull();
}

void UIGameRun::ShowFillsLeft() {
  Part<Button>("Anchors_Right/Button_FillUp")->interactable = Game().FillCount >= 0;
}

// For developers: the front card goes.
void UIGameRun::DeleteCard() {
  GameManager& game = Game();
  if (game.isCourse || !game.isDrag) return;
  game.cards.erase(game.cards.begin());
  const Ref<CardCtrl> card = game.cardCtrls.front();
  game.cardCtrls.erase(game.cardCtrls.begin());
  Entities().RecoveryEntity(card);
  SurplusCardReplace();
  Begin(Rest());
}

// --- The end of a round ---

void UIGameRun::OpenRevive() {
  Log("Failed. OpenRevive");
  kivora::ads::ShowInterstitial();
  PlaySound(SoundManage::Failure);
  GameManager& game = Game();
  game.isFinish = true;
  Saved().Together([&] {
    game.SaveMove();
    game.SaveRecords();
    Saved().SaveData("HaveGame", 0);
  });
  if (game.ReviveCount >= 1 && game.gameType == GameType::kNormal)
    return Pages().ShowPage<UIGameResurrection>();
  GameManager::RenewAfter(game.lastInterstitialDate, GameStaticData::AgainInterstitialInterval);
  GameSdkManager::Instance()->SDKCallBack("Interstitial Result");
}

// --- The light under a chain ---

void ChainGlow::Show(const Chain& chain) { chain_ = chain; }

void ChainGlow::Draw(Painter& painter, Color tint) {
  if (chain_.steps.empty()) return;
  const Vec2 first = (kSize - object->Size()) / 2;
  auto paint = [&](const Ref<Sprite>& sprite, Cell from, Cell to) {
    const Vec2 middle = first + kSize * Vec2{float(from.column + to.column), float(from.line + to.line)} / 2;
    const Vec2 size =
        (from.column == to.column ? sprite->size : Vec2{sprite->size.y, sprite->size.x}) * 1.25f;
    DrawSprite(painter, *sprite, object->WorldMatrix(),
               {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, tint);
  };
  paint(cell, chain_.target, chain_.target);
  for (const MergeStepData& step : chain_.steps) {
    paint(cell, step.merge, step.merge);
    paint(join, step.merge, step.target);
  }
}

REGISTER(ChainGlow, cell, join, color);

}  // namespace mergeblock
