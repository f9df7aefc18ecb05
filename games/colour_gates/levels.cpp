#include "games/colour_gates/levels.h"

#include "games/colour_gates/characters.h"
#include "games/colour_gates/saved.h"
#include "hub_services/ads/ads.h"

namespace zorvane {

namespace {

// What a scene does not have is passed over.
void SetText(const std::string& name, const std::string& text) {
  if (Ref<Object> place = Stage().FindObject(name)) place->Get<Text>()->text = text;
}
void SwitchChild(const Ref<Object>& button, const std::string& name, bool isShown) {
  if (Ref<Object> child = button->Child(name)) child->SetActive(isShown);
}

// Whoever plays on after the last level has still finished no more than there are.
int Finished(const LevelMode& mode) {
  const size_t levels = (SaveLoad::SavedGame().*mode.levels).size();
  return std::min(SaveLoad::GetCurrentLevel(mode.word), int(levels));
}

}  // namespace

void LevelManager::OnStart() {
  gameMode = SaveLoad::SavedGame().lastGameMode;
  const LevelMode* mode = LevelMode::Find(gameMode);
  if (levelType == LevelType::kCharacter) GeneratePlayButtons();
  else if (mode) GenerateLevels(*mode);
  if (Ref<ScrollView> list = object->GetAbove<ScrollView>()) list->SetNormalized({0, 1});
}

bool LevelManager::OnBackKey() {
  BackToPreviousScene();
  return true;
}

void LevelManager::BackToPreviousScene() {
  const std::string scene = SaveLoad::GetLastScene();
  LoadSoftly(scene.empty() ? "HomeScene" : scene);
}

void LevelManager::RateToUnlock() { SaveLoad::SaveIsRate(1); }

// --- Levels ---

void LevelManager::GenerateLevels(const LevelMode& mode) {
  const std::vector<LevelItem>& levels = SaveLoad::SavedGame().*mode.levels;
  currentLevel = SaveLoad::GetCurrentLevel(mode.word);
  if (titleText) titleText->text = mode.title;
  if (levelText) levelText->text = Join(Finished(mode), "/", levels.size());
  if (!uiLevelButton) return;
  for (size_t i = 0; i < levels.size(); ++i) {
    Ref<Object> button = uiLevelButton->Copy(object);
    button->Get<Button>()->onClick.Add(this, [this, i] { GotoLevelScene(int(i)); });
    ShowLevel(button, levels[i]);
  }
  const int next = currentLevel + 1;
  const bool isStuck = SaveLoad::GetActiveLevel() == next && next <= int(levels.size());
  skipButton->object->SetActive(isStuck && kivora::ads::RewardedVideoLoaded());
  skipButton->label->text = Join("Skip level ", next);
}

void LevelManager::ShowLevel(const Ref<Object>& button, const LevelItem& level) {
  const bool isFinished = !level._isLocked, isNext = !isFinished && level._value == currentLevel + 1;
  button->Get<Image>()->sprite = isFinished ? unlockSprite : isNext ? activeSprite : lockSprite;
  button->Get<Button>()->interactable = isFinished || isNext;
  SwitchChild(button, "Text", isFinished || isNext);
  SwitchChild(button, "Checked", isFinished);
  Ref<Text> number = button->Child("Text")->Get<Text>();
  number->text = Join(level._value);
  if (isNext) number->color = kWhite;
}

void LevelManager::GotoLevelScene(int charIndex) {
  SaveLoad::SaveActiveLevel(charIndex + 1);
  ContinuePlay();
}
void LevelManager::ContinuePlay() {
  if (const LevelMode* mode = LevelMode::Find(gameMode)) LoadSoftly(mode->scene);
}
void LevelManager::UnlockByVideoAds() {
  const LevelMode* mode = LevelMode::Find(gameMode);
  if (!mode) return;
  SaveLoad::SaveCurrentLevel(mode->word, SaveLoad::GetActiveLevel());
  SaveLoad::UnlockLevel(mode->word, SaveLoad::GetActiveLevel());
}

void LevelManager::SkipLevel() {
  kivora::ads::ShowRewardedVideo([self = Ref(this)](bool isWatched) {
    if (!isWatched || !self) return;
    self->UnlockByVideoAds();
    ReloadSoftly();
  });
}

// --- Characters ---

void LevelManager::UpdateScoreText() { SetText("CoinText", Grouped(SaveLoad::SavedGame().coins)); }

void LevelManager::GeneratePlayButtons() {
  UpdateScoreText();
  if (!uiButton) return;
  for (int i = 0; i < int(SaveLoad::SavedGame().charInfos.size()); ++i) {
    Ref<Object> button = uiButton->Copy(object);
    button->Get<Button>()->onClick.Add(this, [this, i] { UnlockCharacter(i); });
    ShowCharacter(button, i);
  }
}

void LevelManager::ShowCharacter(const Ref<Object>& button, int charIndex) {
  const CharacterInfo& character = SaveLoad::SavedGame().charInfos.at(size_t(charIndex));
  SwitchChild(button, "PlayerImage", character.isUnlocked);
  SwitchChild(button, "LockPanel", !character.isUnlocked);
  SwitchChild(button, "Chosen", character.id == SaveLoad::GetCurrentCharId());
  for (const char* face : {"PlayerImage/Face", "LockPanel/Face"})
    button->Child(face)->Get<Image>()->sprite = CharacterManager::PictureOf(charIndex);
  button->Child("LockPanel/Text")->Get<Text>()->text = Join(character.price);
}

void LevelManager::Refuse(const Ref<Object>& button) {
  constexpr float kSeconds = 0.24f;
  Tween::ShakeAngles(button, {0, 0, 4}, kSeconds, 3);
  Play(soundRefused);
}

// Buys it, or wears what is bought.
void LevelManager::UnlockCharacter(int charIndex) {
  const CharacterInfo character = SaveLoad::SavedGame().charInfos.at(size_t(charIndex));
  if (!character.isUnlocked) {
    if (SaveLoad::SavedGame().coins < character.price) return Refuse(object->Child(charIndex));
    SaveLoad::Earn(-character.price);
    SaveLoad::UnlockCharacter(character.id);
    Play(soundBought);
  }
  SaveLoad::SaveCurrentCharId(character.id);
  if (character.isUnlocked) return BackToPreviousScene();
  for (int i = 0; i < object->ChildCount(); ++i) ShowCharacter(object->Child(i), i);
  UpdateScoreText();
}

// --- The mode menu ---

int GameModeScript::levelsCompletedTotal() const {
  int total = 0;
  for (const LevelMode& mode : LevelMode::All()) total += Finished(mode);
  return total;
}

void GameModeScript::OnStart() {
  size_t levels = 0;
  for (const LevelMode& mode : LevelMode::All()) {
    const size_t total = (SaveLoad::SavedGame().*mode.levels).size();
    const int finished = Finished(mode);
    const std::string word = mode.mode == GameMode::kFlyMode ? "Fly" : mode.word;
    SetText(word + "PercentText", Join(100 * finished / std::max(int(total), 1), "%"));
    SetText(word + "LevelText", Join(finished, "/", total));
    levels += total;
  }
  SetText("StatText", Join("TOTAL: ", levelsCompletedTotal(), "/", levels));
}

REGISTER_ENUM(LevelType, kCharacter, kGamePlay);
REGISTER(LevelManager, soundBought, soundRefused, levelType, uiButton, uiLevelButton, activeSprite,
         unlockSprite, lockSprite, levelText, titleText, skipButton, gameMode, currentLevel, GotoLevelScene,
         UnlockCharacter, UnlockByVideoAds, SkipLevel, ContinuePlay, RateToUnlock, BackToPreviousScene);
REGISTER(GameModeScript);
REGISTER(CharacterManager, characterSprites);

}  // namespace zorvane
