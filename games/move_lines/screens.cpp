#include "games/move_lines/screens.h"

#include "framework/hub.h"
#include "games/move_lines/tutorial.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace line {
namespace {

constexpr int kOnPage = 12, kColumns = 3;
constexpr int kCoinsForLevel = 10, kUnlockCurrency = 5;
constexpr const char* kFolders[] = {"NormalMode/", "CopyMode/", "DoubleMode/"};
constexpr const char* kModeNames[] = {"normal_mode", "copy_mode", "double_mode"};

std::map<int, LevelModule> LoadAllLevel(const std::string& folder) {
  std::map<int, LevelModule> levels;
  const Ref<Package> package = framework::LoadedResources();
  for (const std::string& name : package->NamesIn("Assets/Line/Resources/LevelData/" + folder)) {
    int number = 0;
    for (char letter : name.substr(name.rfind('/') + 1)) {
      if (letter >= '0' && letter <= '9') number = number * 10 + (letter - '0');
    }
    try {
      if (auto asset = package->Load<TextAsset>(name)) levels[number] = ReadLevel(asset->text);
    } catch (const std::exception& e) {
      LogError(name, ": ", e.what());
    }
  }
  return levels;
}

}  // namespace

void ModeButton::Show(int reached, int levels) {
  const auto show = [this, levels](float number) {
    count->text = engine::Join(int(std::lround(number)), "/", levels);
    progress->fill = levels > 0 ? number / float(levels) : 0;
  };
  show(0);
  Tween::Value(Ref<Shared>(this), 0, float(reached), 0.5f, show);
}

void GameManager::OnStart() {
  data_ = DataSaveModule::Load();
  for (size_t i = 0; i < levels_.size(); ++i) levels_[i] = LoadAllLevel(kFolders[i]);
  for (int i = 0; i < kOnPage; ++i) {
    Ref<Button> button = levelButton->Copy(levelGrid)->Get<Button>();
    button->object->SetAnchoredPosition({float(i % kColumns - 1) * 300, 390 - float(i / kColumns) * 260});
    button->onClick.Add(this, [this, i] { StartLevel(mode_, page_ * kOnPage + i + 1); });
    buttons_.push_back(button);
  }
  App::Current().audio->effectsOn = data_.isSoundOn;
  soundToggle->SetSilently(data_.isSoundOn);
  musicToggle->SetSilently(data_.isMusicOn);
  kivora::ads::ShowBanner();
  SetState(GameState::Menu);
}

void GameManager::OnFrame() {
  for (const Ref<Text>& text : coinTexts) text->text = engine::Join(data_.coinCount);
  hintText->text = engine::Join(data_.hintCount);
}

bool GameManager::OnBackKey() {
  if (state_ == GameState::Playing) OnPauseClick();
  else if (state_ == GameState::SelectLevel) ShowMenu();
  else return false;
  return true;
}

void GameManager::SetState(GameState state) {
  state_ = state;
  const bool isOnBoard = state != GameState::Menu && state != GameState::SelectLevel;
  menu->SetActive(state == GameState::Menu);
  levels->SetActive(state == GameState::SelectLevel);
  play->SetActive(isOnBoard);
  board->SetActive(isOnBoard);
  for (auto [popup, its] : {std::pair{win, GameState::Win}, std::pair{pause, GameState::Pause},
                            std::pair{shop, GameState::Shopping}}) {
    if (state == its) popup->Open();
    else if (popup->object->IsActive()) popup->Close();
  }
  if (state == GameState::Menu) {
    PlayMusic(menuMusic);
    for (size_t i = 0; i < modes.size(); ++i) {
      const int count = int(levels_[i].size());
      modes[i]->Show(std::min(data_.levelMax[i], count), count);
    }
  }
  if (state == GameState::Shopping) coinButton->interactable = data_.coinCount >= hintPrice;
  if (state == GameState::Win) {
    Play(finishSound);
    wonLevel->text = Levels(mode_).at(currentLevel_).name;
    reward->SetActive(wasNew_);
    if (wasNew_) Play(coinSound);
    framework::KivoraEvents::OnGameOver();
    After(1, [this] {  // not into the next level
      if (state_ == GameState::Win) kivora::ads::ShowInterstitial([] { Log("Interstitial Shown"); });
    });
  }
}

// --- Levels ---

void GameManager::ChooseMode(int mode) {
  mode_ = GameMode(mode);
  ShowLevels();
}

void GameManager::ShowLevels() {
  tutorial->Stop();
  const int count = int(Levels(mode_).size());
  page_ = (std::clamp(Newest(), 1, std::max(count, 1)) - 1) / kOnPage;
  modeTitle->text = LanguageManager::GetText(kModeNames[size_t(mode_)]);
  SetState(GameState::SelectLevel);
  ShowPage();
}

void GameManager::TurnPage(int by) {
  page_ += by;
  ShowPage();
}

void GameManager::ShowPage() {
  const int count = int(Levels(mode_).size()), pages = std::max(1, (count + kOnPage - 1) / kOnPage);
  page_ = std::clamp(page_, 0, pages - 1);
  for (int i = 0; i < kOnPage; ++i) {
    const Ref<Button>& button = buttons_[size_t(i)];
    const int number = page_ * kOnPage + i + 1;
    button->object->SetName(engine::Join("Level ", number));
    button->object->SetActive(Levels(mode_).contains(number));
    button->interactable = number <= Newest();
    button->label->Get<Text>()->text = engine::Join(number);
    button->object->Child("Newest")->SetActive(number == Newest());
    button->object->Child("Solved")->SetActive(number < Newest());
  }
  previousPage->interactable = page_ > 0;
  nextPage->interactable = page_ + 1 < pages;
  pageText->text = engine::Join(page_ + 1, "/", pages);
}

void GameManager::StartLevel(GameMode mode, int number) {
  mode_ = mode;
  const auto found = Levels(mode).find(number);
  if (found == Levels(mode).end()) return SetState(GameState::Menu);
  currentLevel_ = number;
  tutorial->Stop();
  SetState(GameState::Playing);
  PlayMusic(Dice().Int(0, 100) < 51 ? gameMusic2 : gameMusic1);
  levelText->text = LanguageManager::GetText("level") + engine::Join(number);
  switchText->object->SetActive(mode == GameMode::Double && number > 1);
  game->StartLevel(found->second, mode, number);
  if (number == 1) tutorial->StartTutorial(mode);
}

// What was won is kept at once, whatever the player does before the panel opens.
void GameManager::CompleteLevel() {
  Log("### Level completed!");
  wasNew_ = currentLevel_ >= Newest();
  if (wasNew_) {
    Log("### NEW LEVEL!");
    framework::KivoraEvents::AddCurrencyToUnlockGames(kUnlockCurrency);
    Newest() = currentLevel_ + 1;
    data_.coinCount += kCoinsForLevel;
    data_.Save();
  }
  PlayerPrefsManager::SetInt("completed_levels", data_.LevelsCompleted());
  PlayerPrefsManager::Save();
  if (auto sender = kivora::NetworkStatsSender::instance) sender->SubmitScore(data_.LevelsCompleted(), true);
}

void GameManager::OnNextClick() { StartLevel(mode_, currentLevel_ + 1); }

void GameManager::OnPauseClick() {
  if (state_ == GameState::Playing && !tutorial->IsRunning() && !game->IsWon()) SetState(GameState::Pause);
}

// --- Hints ---

bool GameManager::TakeHint() {
  if (data_.hintCount < 1) {
    SetState(GameState::Shopping);
    return false;
  }
  --data_.hintCount;
  data_.Save();
  return true;
}

void GameManager::BuyHint() {
  if (data_.coinCount < hintPrice) return;
  data_.coinCount -= hintPrice;
  ++data_.hintCount;
  data_.Save();
  SetState(GameState::Playing);
}

void GameManager::WatchForHint() {
  kivora::ads::ShowRewardedVideo([self = Ref<GameManager>(this)](bool watched) {
    if (!self) return;
    if (watched) {
      ++self->data_.hintCount;
      self->data_.Save();
    }
    self->SetState(GameState::Playing);
  });
}

// --- Sound ---

void GameManager::PlayMusic(const Ref<Clip>& clip) {
  music_ = clip;
  if (data_.isMusicOn) App::Current().audio->PlayMusic(clip);
  else App::Current().audio->StopMusic();
}

void GameManager::SetSound(bool isOn) {
  Log("Sound is : ", isOn);
  data_.isSoundOn = isOn;
  data_.Save();
  App::Current().audio->effectsOn = isOn;
}

void GameManager::SetMusic(bool isOn) {
  Log("Music is : ", isOn);
  data_.isMusicOn = isOn;
  data_.Save();
  PlayMusic(music_);
}

REGISTER(ModeButton, count, progress);
REGISTER(GameManager, game, tutorial, board, menu, levels, play, win, pause, shop, modes, levelButton,
         levelGrid, previousPage, nextPage, coinButton, modeTitle, pageText, levelText, switchText, wonLevel,
         hintText, coinTexts, reward, soundToggle, musicToggle, changeLineSound, correctSound, finishSound,
         coinSound, menuMusic, gameMusic1, gameMusic2, hintPrice, ChooseMode, TurnPage, ShowMenu, ShowLevels,
         OnPauseClick, OnContinueClick, OnNextClick, BuyHint, WatchForHint, SetSound, SetMusic);

}  // namespace line
