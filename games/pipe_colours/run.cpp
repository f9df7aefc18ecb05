#include "games/pipe_colours/run.h"

#include "engine/ui/canvas.h"
#include "framework/hub.h"
#include "games/pipe_colours/saved.h"
#include "games/pipe_colours/screens.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace harvask {

namespace {

constexpr float kCell = 156;  // of the pictures
constexpr const char* kColorNames[]{"none", "a", "b", "c", "ab", "ac", "bc", "abc"};

void PlayClick() { Sound::instance->PlayButton(); }
void SayTooPoor() { Toast::instance->ShowMessage("You don't have enough coins", 1.5f); }

}  // namespace

// --- A cell ---

void CellView::SetUp(int newIndex, const Board::Cell& cell) {
  index_ = newIndex;
  quarters_ = cell.rotation;
  for (size_t i = 0; i < cell.Kind().pipes.size(); ++i) {
    Ref<Image> one = pipe->Copy(pipeParent)->Get<Image>();
    // The second of two corners is the first one, turned by half.
    if (i == 1 && cell.Kind().pictures[0] == cell.Kind().pictures[1]) one->object->SetLocalAngle(180);
    pipes_.push_back(one);
  }
  pipeParent->SetLocalAngle(-90.0f * float(quarters_));
}

void CellView::ApplyRotationOnImage(int rotation, float seconds) {
  constexpr float kSinks = 6;
  const int step = (rotation - quarters_ % 4 + 6) % 4 - 2;  // -2..1: back by one, or on
  quarters_ += step == -2 ? 2 : step;
  Tween::StopAll(pipeParent);
  Tween::TurnTo(pipeParent, -90.0f * float(quarters_), seconds)->With(Ease::kOutQuad);
  Tween::StopAll(face);
  face->SetAnchoredPosition({0, -kSinks});
  Tween::MoveAnchoredTo(face, {0, 0}, seconds * 1.5f);
}

void CellView::ShowHinted() { background->sprite = hinted; }

void CellView::Show(size_t pipe, const Ref<Sprite>& picture, float delay) {
  constexpr float kSeconds = 0.1f;
  const Ref<Image> image = pipes_[pipe];
  if (delay < 0) {
    image->sprite = picture;
    return;
  }
  // The new colour comes in over the old one.
  Ref<Object> above = image->object->Copy(image->object->Parent());
  above->SetLocalAngle(image->object->LocalAngle());
  const Ref<Image> fresh = above->Get<Image>();
  fresh->sprite = picture;
  fresh->color.a = 0;
  Tween::FadeTo(fresh, 1, kSeconds)->After(delay)->Then([image, picture, above] {
    image->sprite = picture;
    above->Destroy();
  });
}

void CellView::Pop() {
  constexpr float kStrength = 0.12f, kSeconds = 0.24f;
  Tween::PunchScale(face, {kStrength, kStrength, 0}, kSeconds, 1);
}

void CellView::Fall() {
  constexpr float kFar = 1800, kSeconds = 1.1f;
  object->MoveToFront();
  const Vec2 place = object->AnchoredPosition();
  Tween::MoveAnchoredTo(object, place + Vec2{Dice().Float(-260, 260), -kFar}, kSeconds)->With(Ease::kInQuad);
  Tween::TurnTo(object, Dice().Float(-120, 120), kSeconds);
}

// --- The board ---

void GamePlayManager::OnStart() {
  BaseController::OnStart();
  const LevelGroup& pack = GameManager::CurrentLevelGroup();
  const GameConfig& config = ConfigController::Config();
  hintPrice->text = Join(config.numCoinForHint);
  skipPrice->text = Join(config.numCoinForSkipGame);
  title->text = Join("Level ", GameManager::CurrentLevelNo());
  group->text = pack.LevelGroupName;
  undo->interactable = false;
  CUtils::ShowBannerAd();
  try {
    level_ = pack.Load(GameManager::CurrentLevelNo());
  } catch (const std::exception& error) {
    LogError("Level Not Found at : ", pack.ResourcesFolderPath(), GameManager::CurrentLevelNo(), ": ",
             error.what());
    return CUtils::LoadScene(SceneNumber::kLevels);
  }
  const std::vector<std::string> messages = CUtils::SeparateLines(CUtils::ReadFileContent("Levels/messages"));
  const int index = level_.messagePopupIndex;
  message->text = index >= 0 && index < int(messages.size()) ? messages[size_t(index)] : "";
  BuildBoard(level_);
  startTime_ = Time().now;
  if (board_->IsSolved()) Solved();
}

void GamePlayManager::BuildBoard(const Level& level) {
  for (const Ref<Sprite>& sprite : framework::LoadedResources()->LoadAll<Sprite>("pictures/pipes"))
    pictures_[sprite->ShortName()] = sprite;
  board_.emplace(level);
  const float size = std::min({room.x / float(level.column), room.y / float(level.row), level.maxCellSize});
  levelContainer->SetLocalScale(size / kCell);
  shown_.resize(size_t(board_->Count()));
  for (int i = 0; i < board_->Count(); ++i) {
    const Board::Cell& one = board_->At(i);
    views_.push_back(nullptr);
    if (one.Kind().type == CellType::Blank) continue;
    const int x = i % level.column, y = i / level.column;
    Ref<CellView> view = cell->Copy(levelContainer)->Get<CellView>();
    view->object->SetName(Join(y, " ", x));
    view->object->SetAnchoredPosition(
        Vec2{float(x) - float(level.column - 1) / 2, float(level.row - 1) / 2 - float(y)} * kCell);
    view->SetUp(i, one);
    view->onTap.Add(this, &GamePlayManager::OnButtonClick);
    views_.back() = view;
    shown_[size_t(i)].resize(one.fill.size());
  }
  ShowColors(false);
}

Ref<Sprite> GamePlayManager::PictureOf(int index, size_t pipe) const {
  const Board::Cell& one = board_->At(index);
  const bool isFull = one.Kind().type == CellType::End && board_->HasItsColor(index);
  const std::string name = Join(isFull ? "end-full" : one.Kind().pictures[pipe], "-",
                                kColorNames[size_t(board_->ColorOf(index, pipe))]);
  const auto found = pictures_.find(name);
  return found == pictures_.end() ? nullptr : found->second;
}

// Colour pours in pipe by pipe, from its source on; what it has left is empty at once.
void GamePlayManager::ShowColors(bool pours) {
  constexpr float kTurn = 0.08f, kApart = 0.04f;
  int fresh = 0;
  for (int i = 0; i < board_->Count(); ++i) {
    if (!views_[size_t(i)]) continue;
    const Board::Cell& one = board_->At(i);
    for (size_t pipe = 0; pipe < one.fill.size(); ++pipe) {
      Ref<Sprite>& shown = shown_[size_t(i)][pipe];
      const Ref<Sprite> picture = PictureOf(i, pipe);
      if (picture == shown) continue;
      shown = picture;
      const bool comesIn = pours && one.fill[pipe] != 0;
      const float delay = kTurn + kApart * float(one.reached[pipe]);
      views_[size_t(i)]->Show(pipe, picture, comesIn ? delay : -1);
      if (!comesIn) continue;
      ++fresh;
      if (one.Kind().type != CellType::End) continue;
      After(delay, [view = views_[size_t(i)]] {
        view->Pop();
        Sound::instance->Play(Sound::Full);
      });
    }
  }
  constexpr int kNotes = 6;
  constexpr float kBetweenNotes = 0.07f;
  for (int i = 0; i < std::min(fresh, kNotes); ++i)
    After(kTurn + kBetweenNotes * float(i), [i] { Sound::instance->Play(Sound::FirstFill + i); });
}

// --- Turning ---

// Turns count at once, also while others are still to be seen.
void GamePlayManager::OnButtonClick(int index) {
  constexpr float kSeconds = 0.1f;
  if (isGameOver) return;
  const Board::Cell& one = board_->At(index);
  const Ref<CellView> view = views_[size_t(index)];
  if (one.isHint) {
    constexpr float kSwing = 8, kShake = 0.24f;
    Tween::ShakePosition(view->face, {kSwing, 0, 0}, kShake, 3);
    return;
  }
  undoList_.push_back({index, one.rotation});
  Sound::instance->Play(Sound::Turn);
  board_->Turn(index, one.rotation + 1);
  view->ApplyRotationOnImage(one.rotation, kSeconds);
  Changed();
}

void GamePlayManager::Undo() {
  constexpr float kSeconds = 0.1f;
  PlayClick();
  if (isGameOver || undoList_.empty()) return;
  const UndoAction last = undoList_.back();
  undoList_.pop_back();
  board_->Turn(last.cell, last.rotation);
  views_[size_t(last.cell)]->ApplyRotationOnImage(board_->At(last.cell).rotation, kSeconds);
  Changed();
}

void GamePlayManager::Changed() {
  undo->interactable = !undoList_.empty();
  ShowColors(true);
  if (board_->IsSolved()) Solved();
}

void GamePlayManager::GiveHint() {
  constexpr float kSeconds = 0.05f;
  PlayClick();
  if (isGameOver) return;
  if (!CurrencyController::DebitBalance(ConfigController::Config().numCoinForHint)) return SayTooPoor();
  for (int i = 0; i < GameManager::CurrentLevelGroup().NoOfHint; ++i) {
    const std::vector<int> candidates = board_->HintCandidates();
    if (candidates.empty()) break;
    const int chosen = Dice().Pick(candidates);
    board_->Hint(chosen);
    views_[size_t(chosen)]->ApplyRotationOnImage(board_->At(chosen).rotation, kSeconds);
    views_[size_t(chosen)]->ShowHinted();
  }
  Changed();
}

// --- The end of a level ---

void GamePlayManager::Solved() {
  if (std::exchange(isGameOver, true)) return;
  constexpr float kUntilEnd = 0.7f, kWithFall = 1.3f, kForPraise = 0.6f, kWatch = 0.5f;
  const int rank = GameManager::StarLevel(), coins = CurrencyController::GetBalance();
  const float progress = GameManager::StarLevelProgress();
  Record(true);

  float delay = kUntilEnd;
  for (int i = 0; i < board_->Count(); ++i) {
    if (board_->At(i).Kind().type != CellType::Middle || board_->At(i).HasAnyColor()) continue;
    After(kWatch, [view = views_[size_t(i)]] { view->Fall(); });
    delay = kWithFall;
  }
  if (level_.complimentType > 0) {
    Compliment::instance->Show(level_.complimentType);
    delay += kForPraise;
  }
  message->text = "";
  ShowEnd(delay + kWatch, rank, progress, CurrencyController::GetBalance() - coins);
}

// All that a level earns is kept at once: whoever leaves while it is celebrated neither loses it nor gets it
// twice.
void GamePlayManager::Record(bool paysStars) {
  constexpr int kReward = 5, kLeastCoins = 30, kMostCoins = 44;
  const LevelGroup& pack = GameManager::CurrentLevelGroup();
  const int level = GameManager::CurrentLevelNo();
  const bool isNew = !pack.Road().IsSolved(level);
  kivora::NetworkStatsSender::instance->SubmitScore(GameManager::TotalCompletedLevels(), true);
  if (isNew && paysStars) {
    const int rank = GameManager::StarLevel();
    GameManager::AddStar(pack.StarXPReward);
    if (GameManager::StarLevel() > rank)
      CurrencyController::CreditBalance(Dice().Int(kLeastCoins, kMostCoins));
    framework::KivoraEvents::AddCurrencyToUnlockGames(kReward);
  }
  pack.SetLevelCompleted(level, float(Time().now - startTime_));
}

void GamePlayManager::ShowEnd(float delay, int rankBefore, float progressBefore, int coins) {
  After(delay, [=] {
    const Ref<GameOverDialog> end =
        DialogController::instance->GetDialog<GameOverDialog>(DialogType::GameOver);
    end->SetInfo(rankBefore, progressBefore, coins);
    DialogController::instance->ShowDialog(end, DialogShow::REPLACE_CURRENT);
    Sound::instance->Play(Sound::Win);
  });
}

void GamePlayManager::GoOn() {
  const int level = GameManager::CurrentLevelNo();
  if (level >= GameManager::CurrentLevelGroup().TotalLevel) return GoToLevels();
  GameManager::SetCurrentLevelNo(level + 1);
  CUtils::LoadScene(SceneNumber::kGame, true);
}
void GamePlayManager::GoToLevels() { CUtils::LoadScene(SceneNumber::kLevels, true); }

void GamePlayManager::NextGame() {
  PlayClick();
  if (isGameOver) return;
  if (GameManager::CurrentLevelGroup().Road().IsSolved(GameManager::CurrentLevelNo())) return GoOn();
  const int price = ConfigController::Config().numCoinForSkipGame;
  DialogController::instance->ShowYesNoDialog(
      "Skip this level?", Join("Go on to the next level for ", price, " coins."), [game = Ref(this)] {
        if (game) game->Skip();
      });
}

void GamePlayManager::Skip() {
  if (isGameOver) return;
  if (!CurrencyController::DebitBalance(ConfigController::Config().numCoinForSkipGame)) return SayTooPoor();
  isGameOver = true;
  Record(false);
  GoOn();
}

// --- Around it ---

void GamePlayManager::OnPauseClick() {
  PlayClick();
  DialogController::instance->ShowDialog(DialogType::Pause, DialogShow::REPLACE_CURRENT);
}
void GamePlayManager::OnRestart() {
  PlayClick();
  if (!isGameOver) CUtils::LoadScene(SceneNumber::kGame);
}
void GamePlayManager::OnVideoRewarded(int coins) {
  CurrencyController::CreditBalance(coins);
  Toast::instance->ShowMessage(Join("You got ", coins, " free coins"), 1.5f);
}

REGISTER_RECORD(GameConfig, interstitialAdPeriod, rewardedVideoPeriod, rewardedVideoAmount, numCoinForHint,
                numCoinForSkipGame);
REGISTER(ConfigController, config);
REGISTER(CellView, face, pipeParent, background, normal, hinted, pipe, onTap);
REGISTER(GamePlayManager, levelContainer, cell, title, group, message, hintPrice, skipPrice, undo, room, Undo,
         GiveHint, NextGame, OnPauseClick, OnRestart, OnVideoRewarded);

}  // namespace harvask
