#include "games/move_lines/screens.h"

#include "games/move_lines/saved.h"
#include "games/move_lines/sounds.h"
#include "games/move_lines/texts.h"
#include "hub_services/ads/ads.h"

namespace line {
namespace {

constexpr float kSlide = 0.4f, kNextAfter = 0.25f, kOvershoot = 0.6f;

// From below the screen to its place.
void SlideIn(const Ref<Object>& panel, float delay) {
  Tween::StopAll(panel, "slide");
  panel->SetAnchoredPosition({0, -panel->Parent()->Size().y});
  Tween::MoveAnchoredTo(panel, {0, 0}, kSlide)
      ->After(delay)
      ->With(Ease::kOutBack, kOvershoot)
      ->Named("slide");
}

void SlideOut(const Ref<Object>& panel) {
  panel->Get<Group>()->takesTouches = false;
  Tween::StopAll(panel, "slide");
  Tween::MoveAnchoredTo(panel, {0, panel->Parent()->Size().y}, kSlide)
      ->With(Ease::kInBack, kOvershoot)
      ->Named("slide")
      ->Then([panel] { panel->SetActive(false); });
}

// A solved figure is celebrated.
void Bounce(const Ref<Object>& sheet) {
  constexpr float kFrom = 0.5f;  // from less it would swing beyond the screen
  Tween::StopAll(sheet, "popup");
  sheet->SetLocalScale(kFrom);
  Tween::ScaleTo(sheet, 1, 1)->With(Ease::kOutElastic)->Named("popup");
}

const char* NameOf(GameMode mode) {
  constexpr const char* kNames[] = {"normal_mode", "copy_mode", "double_mode"};
  return kNames[size_t(mode)];
}

}  // namespace

// --- PopupManager ---

void PopupManager::ShowPopup(GameState state) {
  ShowPage(state == GameState::Menu ? menu : state == GameState::SelectLevel ? selectLevel : gamePlay);
  for (auto [popup, its] : {std::pair{win, GameState::Win}, std::pair{pause, GameState::Pause},
                            std::pair{shop, GameState::Shopping}}) {
    if (state != its) {
      popup->Close();
      continue;
    }
    popup->Open();
    if (popup == win) Bounce(popup->sheet);
    else SlideIn(popup->sheet, 0);
  }
}

void PopupManager::ShowPage(const Ref<Object>& page) {
  if (page == showingPage_) return;
  const Ref<Object> old = std::exchange(showingPage_, page);
  if (old) SlideOut(old);
  if (old == gamePlay) {
    Tween::MoveLocalY(board, 20, kSlide)->With(Ease::kInBack, kOvershoot)->Then([this] {
      board->SetActive(false);
    });
  }
  page->SetActive(false);  // it may still be leaving
  page->SetActive(true);
  page->Get<Group>()->takesTouches = true;
  if (page == gamePlay) {  // the level brings itself in
    Tween::StopAll(page, "slide");
    Tween::StopAll(board);
    page->SetAnchoredPosition({0, 0});
    board->SetLocalPosition({0, 0, 0});
    board->SetActive(true);
  } else {
    SlideIn(page, old ? kNextAfter : 0);
  }
  const float aside = page == gamePlay ? 600 : 0;
  Tween::MoveAnchoredTo(balance, {aside, 0}, kSlide);
}

// --- BackgroundControl ---

void BackgroundControl::ChangeBackground(GameMode mode, bool isBlur, float seconds) {
  const Ref<Sprite>& wanted = (isBlur ? blurred : sharp)[size_t(mode)];
  if (shown->sprite == wanted) return;
  std::swap(shown, hidden);
  shown->sprite = wanted;
  for (auto [image, alpha] : {std::pair{shown, 1.0f}, std::pair{hidden, 0.0f}}) {
    Tween::StopAll(image);
    Tween::FadeTo(image, alpha, seconds);
  }
}

// --- ModeButton ---

void ModeButton::OnEnable() {
  Show(0);
  const int reached = std::min(DataSave().Newest(mode), int(LevelsOf(mode).size()));
  Tween::StopAll(Ref<Shared>(this));
  Tween::Value(Ref<Shared>(this), 0, float(reached), 0.5f, [this](float number) { Show(number); })->After(1);
}

void ModeButton::Show(float reached) {
  const int levels = int(LevelsOf(mode).size());
  count->text = Join(int(std::lround(reached)), "/", levels);
  progress->fill = levels > 0 ? reached / float(levels) : 0;
}

// --- LevelChooser ---

constexpr int kOnPage = 12, kColumns = 3;

void LevelChooser::OnCreate() {
  for (int i = 0; i < kOnPage; ++i) {
    Ref<Button> button = levelButton->Copy(grid)->Get<Button>();
    button->object->SetAnchoredPosition({float(i % kColumns - 1) * 300, 390 - float(i / kColumns) * 260});
    button->onClick.Add(this, [this, i] {
      GameManager::instance->StartLevel(GameManager::instance->Mode(), shownPage_ * kOnPage + i + 1);
    });
    button->onRefused.Add(this, [this, sound = button->sound] { Play(sound); });
    buttons_.push_back(button);
  }
}

int LevelChooser::Pages() const {
  return (int(LevelsOf(GameManager::instance->Mode()).size()) + kOnPage - 1) / kOnPage;
}

void LevelChooser::OnEnable() {
  const GameMode mode = GameManager::instance->Mode();
  title->text = LanguageManager::GetText(NameOf(mode));
  const Color color = game->listLineColors[size_t(Dice().Below(int(game->listLineColors.size())))];
  for (const Ref<Button>& button : buttons_) button->object->Child("Newest")->Get<Image>()->color = color;
  ShowPage(std::clamp((DataSave().Newest(mode) - 1) / kOnPage, 0, Pages() - 1));
}

void LevelChooser::ShowPage(int page) {
  const GameMode mode = GameManager::instance->Mode();
  const int newest = DataSave().Newest(mode);
  page_ = shownPage_ = page;
  for (int i = 0; i < kOnPage; ++i) {
    const Ref<Button>& button = buttons_[size_t(i)];
    const int number = page * kOnPage + i + 1;
    button->object->SetName(Join("Level ", number));
    button->object->SetActive(LevelsOf(mode).contains(number));
    button->interactable = number <= newest;
    button->label->text = Join(number);
    button->object->Child("Newest")->SetActive(number == newest);
    button->object->Child("Solved")->SetActive(number < newest);
  }
  previousPage->interactable = page > 0;
  nextPage->interactable = page + 1 < Pages();
  pageText->text = Join(page + 1, "/", Pages());
}

void LevelChooser::TurnPage(int by) {
  const int page = std::clamp(page_ + by, 0, Pages() - 1);
  if (page == page_) return;
  page_ = page;
  const float out = by > 0 ? -800 : 800;
  Tween::StopAll(grid);
  Tween::FadeTo(grid->Get<Group>(), 0, 0.2f);
  Tween::MoveAnchoredTo(grid, {out, 0}, 0.2f)->With(Ease::kInQuad)->Then([this, out] {
    ShowPage(page_);
    grid->SetAnchoredPosition({-out, 0});
    Tween::FadeTo(grid->Get<Group>(), 1, 0.2f);
    Tween::MoveAnchoredTo(grid, {0, 0}, 0.4f)->With(Ease::kOutBack, kOvershoot);
  });
}

// --- PlayPanel ---

void PlayPanel::ShowLevel(GameMode mode, int number) {
  levelText->text = LanguageManager::GetText("level") + Join(number);
  switchText->object->SetActive(mode == GameMode::Double && number > 1);
}

void PlayPanel::SlideIn(float delay, float seconds) {
  for (auto [bar, from] : {std::pair{topBar, 400.0f}, std::pair{bottomBar, -1300.0f}}) {
    Tween::StopAll(bar);
    bar->SetAnchoredPosition({0, from});
    Tween::MoveAnchoredTo(bar, {0, 0}, seconds)->After(delay)->With(Ease::kOutQuad);
  }
}

void PlayPanel::SlideOut(float seconds) {
  for (auto [bar, to] : {std::pair{topBar, 400.0f}, std::pair{bottomBar, -1300.0f}}) {
    Tween::StopAll(bar);
    Tween::MoveAnchoredTo(bar, {0, to}, seconds)->With(Ease::kOutQuad);
  }
}

// --- WinPanel ---

void WinPanel::OnEnable() {
  const Ref<GameManager> run = GameManager::instance;
  const int number = run->CurrentLevel();
  levelText->text =
      LanguageManager::GetText("level") + Join(number, ": ", LevelsOf(run->Mode()).at(number).name);
  reward->SetActive(run->WasNewLevel());
  constexpr float kAfterFanfare = 0.6f;
  if (run->WasNewLevel())
    After(kAfterFanfare, [] { AudioManager::instance->PlaySound(AudioClipType::AC_GET_COIN); });
  After(1, [] {  // between two levels only
    if (GameManager::instance->State() == GameState::Win)
      kivora::ads::ShowInterstitial([] { Log("Interstitial Shown"); });
  });
}

// --- PausePanel ---

void PausePanel::OnEnable() {
  soundToggle->SetSilently(DataSave().isSoundOn);
  musicToggle->SetSilently(DataSave().isMusicOn);
}

// --- ShopControl ---

void ShopControl::OnCreate() {
  for (const Ref<Button>& button : {coinButton, videoButton})
    button->onRefused.Add(this, [this, sound = button->sound] { Play(sound); });
}

void ShopControl::OnFrame() {
  coinButton->interactable = DataSave().coinCount >= buy3HintPrice;
  videoButton->interactable = kivora::ads::RewardedVideoLoaded();
}

void ShopControl::BuyHint() {
  if (DataSave().coinCount < buy3HintPrice) return;
  DataSave().coinCount -= buy3HintPrice;
  AddHint();
}

void ShopControl::WatchForHint() {
  kivora::ads::ShowRewardedVideo([shop = Ref<ShopControl>(this)](bool watched) {
    if (!shop) return;
    if (watched) shop->AddHint();
    else GameManager::instance->SetState(GameState::Playing);
  });
}

void ShopControl::AddHint() {
  ++DataSave().hintCount;
  DataSave().Save();
  GameManager::instance->SetState(GameState::Playing);
}

// --- BalanceText ---

void BalanceText::OnFrame() {
  Get<Text>()->text = Join(kind == Kind::coins ? DataSave().coinCount : DataSave().hintCount);
}

REGISTER(PopupManager, menu, selectLevel, gamePlay, board, win, pause, shop, balance);
REGISTER(BackgroundControl, sharp, blurred, shown, hidden);
REGISTER_ENUM(GameMode, Normal, Copy, Double);
REGISTER(ModeButton, mode, count, progress);
REGISTER(LevelChooser, levelButton, grid, previousPage, nextPage, title, pageText, game, TurnPage);
REGISTER(PlayPanel, topBar, bottomBar, levelText, switchText);
REGISTER(WinPanel, levelText, reward);
REGISTER(PausePanel, soundToggle, musicToggle);
REGISTER(ShopControl, buy3HintPrice, coinButton, videoButton, BuyHint, WatchForHint);
REGISTER_ENUM(BalanceText::Kind, coins, hints);
REGISTER(BalanceText, kind);

}  // namespace line
