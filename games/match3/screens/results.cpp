#include "games/match3/screens/results.h"

#include "games/match3/board/run.h"
#include "games/match3/screens/level_popup.h"
#include "games/match3/screens/shop.h"

namespace duvovorarevuvuvi {

// --- UIWinPopup ---

void UIWinPopup::OnStart() {
  const Ref<Configure> config = Configure::instance;
  const Ref<Board> board = Find<Board>();
  const int level = LevelLoader::instance->level;
  const int coins =
      std::array{0, config->bonus1Star, config->bonus2Star, config->bonus3Star}.at(size_t(board->star));
  levelText->text = Join("Level ", level);
  scoreText->text = Join("Score: ", Grouped(board->score));
  bonusText->text = Join(coins);
  cake->sprite = CakePicture(4);
  if (level == config->maxLevel) buttonText->text = "Close";
  newBest->SetActive(board->bestScore > 0 && board->score > board->bestScore);
  button->SetActive(false);
  for (const Ref<Object>& star : stars) star->SetActive(false);
  Run(ShowStars(board->star));
}

Routine UIWinPopup::ShowStars(int earned) {
  constexpr void (AudioManager::*kSounds[])() = {&AudioManager::Star1Audio, &AudioManager::Star2Audio,
                                                 &AudioManager::Star3Audio};
  co_await Glance(1);
  for (int i = 0; i < earned; ++i) {
    if (i > 0) co_await Glance(0.5);
    const Ref<Object>& star = stars[size_t(i)];
    star->SetActive(true);
    star->SetLocalScale(1.6f);
    Tween::ScaleTo(star, 1, 0.22f)->With(Ease::kOutBack);
    burst->CopyAt(star->Position(), star);
    ((*AudioManager::instance).*kSounds[i])();
  }
  confetti->SetActive(earned > 0);
  co_await Glance(1);
  Find<Board>()->ShowAds();
  co_await Glance(1);
  button->SetActive(true);
}

void UIWinPopup::MapAutoPopup() {
  Settle();
  Configure::instance->autoPopup = LevelLoader::instance->level + 1;
  toMap->PerformTransition();
}

// --- UILosePopup ---

void UILosePopup::OnStart() {
  PassFirstTaps(Get<Group>());  // the next swap may be under way already
  keepCost->text = Join(Configure::instance->keepPlayingCost);
  skipCost->text = Join(Configure::instance->skipLevelCost);
  const Ref<Board> board = Find<Board>();
  // With moves left it is lost because nothing can be swapped: more of them won't help.
  keepButton->SetActive(board->moveLeft <= 0);
  // Where it opens no further level it can only bring stars.
  const int level = LevelLoader::instance->level;
  const bool opensNext =
      level >= GameData::instance->GetOpendedLevel() && level < Configure::instance->maxLevel;
  skipButton->SetActive(opensNext || board->Stars() > GameData::instance->GetLevelStar(level));
}

void UILosePopup::KeepButtonClick() {
  constexpr int kMoves = 5;
  if (!PayCoins(Configure::instance->keepPlayingCost)) return shopPopup->OpenPopup();
  const Ref<Board> board = Find<Board>();
  board->UITop->Set5Moves();
  board->KeepPlaying(kMoves);
  Close();
}

void UILosePopup::SkipButtonClick() {
  if (!PayCoins(Configure::instance->skipLevelCost)) return shopPopup->OpenPopup();
  Find<Board>()->SaveLevelInfo();
  AudioManager::instance->PopupLevelSkippedAudio();
  Leave(LevelLoader::instance->level + 1);
}

void UILosePopup::ReplayButtonClick() { Leave(LevelLoader::instance->level); }
void UILosePopup::ExitButtonClick() { Leave(0); }

void UILosePopup::Leave(int nextLevel) {
  Settle();
  Configure::instance->autoPopup = nextLevel;
  toMap->PerformTransition();
}

REGISTER(UIWinPopup, levelText, scoreText, bonusText, buttonText, cake, button, bonus, newBest, stars, burst,
         confetti, toMap, MapAutoPopup);
REGISTER(UILosePopup, toMap, keepButton, skipButton, keepCost, skipCost, shopPopup, ExitButtonClick,
         ReplayButtonClick, KeepButtonClick, SkipButtonClick);

}  // namespace duvovorarevuvuvi
