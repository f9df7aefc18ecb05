#include "games/colour_gates/wheel.h"

#include "games/colour_gates/characters.h"
#include "games/colour_gates/saved.h"
#include "games/colour_gates/sounds.h"

namespace zorvane {

void WheelManager::OnStart() {
  if (coinText) coinText->text = Grouped(SaveLoad::SavedGame().coins);
  if (titleText) titleText->text = "Come back every 06h to spin the wheel and win prize!";
  randomSpeed = Dice().Int(1, 20);
  const bool isLocked = !SaveLoad::CanUsePrizeWheel();
  lockPanel->SetActive(isLocked);
  if (!isLocked) return;
  CountDownTime();
  Every(1, [this] { CountDownTime(); });
}

void WheelManager::CountDownTime() {
  const std::optional<double> last = SaveLoad::GetLastPrizeDate();
  if (!last) return;
  const int left = std::max(0, int(*last + SaveLoad::kPrizeSeconds - Now()));
  auto two = [](int value) { return FormatNumber(value, "00"); };
  hourText->text = Join(two(left / 3600), ":", two(left / 60 % 60), ":", two(left % 60));
}

void WheelManager::ButtonSpinStart() {
  if (spinState != SpinState::kEmpty) return;
  spinState = SpinState::kRunning;
  if (spinButton) spinButton->interactable = false;
}

// Gathers speed, and then comes to rest.
void WheelManager::OnLateFrame() {
  constexpr float kSlowest = 1;
  if (spinState != SpinState::kRunning) return;
  isDecVelocity_ |= currentSpeed > float(randomSpeed + 9);
  currentSpeed = Mix(currentSpeed, isDecVelocity_ ? 0 : float(randomSpeed + 10), Time().step);
  wheelGO->Turn(-currentSpeed);
  if (currentSpeed <= kSlowest) Stop();
}

void WheelManager::Stop() {
  spinState = SpinState::kFinished;
  SaveLoad::SaveLastPrizeDate(Now());
  wheelPanel->SetActive(false);
  resultPanel->SetActive(true);
  Award(Wrap(wheelGO->LocalAngle(), 360));
  SaveLoad::SaveCoin();
  if (coinText) coinText->text = Grouped(SaveLoad::SavedGame().coins);
  PlayFrom(soundSourceTag, soundPrize);
}

// Eight slices, as they are painted.
void WheelManager::Award(float angle) {
  constexpr int kCoins[] = {0, 10, 25, 0, 99, 50, 25, 0}, kInsteadOfCharacter = 99;
  const int slice = std::min(int(angle / 45), 7);
  const CharacterInfo* character = slice == 0 ? SaveLoad::GetFirstLockCharacter() : nullptr;
  const int coins = slice == 0 ? kInsteadOfCharacter : kCoins[slice];
  if (character) return AwardCharacter(character->id);
  prizeText->text = Join(coins, " STARS");
  SaveLoad::Earn(coins);
}

void WheelManager::AwardCharacter(const std::string& id) {
  prizeText->text = "Lucky! You have unlock new character.";
  const std::optional<int> number = ParseInt(id);
  if (!number) return;
  characterImage->Get<Image>()->sprite = CharacterManager::PictureOf(*number - 1);
  characterImage->SetActive(true);
  SaveLoad::UnlockCharacter(id);
}

bool WheelManager::OnBackKey() {
  GoToHomeScene();
  return true;
}

void WheelManager::GoToHomeScene() {
  Time().scale = 1;
  PlayFrom(soundSourceTag, soundLoad);
  Stage().Load(homeSceneName);
}

REGISTER_ENUM(SpinState, kEmpty, kRunning, kFinished);
REGISTER(WheelManager, currentSpeed, wheelGO, wheelPanel, resultPanel, lockPanel, characterImage, spinButton,
         prizeText, coinText, hourText, titleText, homeSceneName, soundSourceTag, soundLoad, soundPrize,
         spinState, randomSpeed, ButtonSpinStart, GoToHomeScene, CountDownTime);

}  // namespace zorvane
