#include "games/colour_gates/wheel.h"

#include "framework/time_span.h"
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
  const double left = SaveLoad::SecondsUntilPrize();
  hourText->text = framework::CountdownText(left);
  if (left <= 0) lockPanel->SetActive(false);
}

// --- A spin ---

void WheelManager::ButtonSpinStart() {
  if (spinState != SpinState::kEmpty) return;
  spinState = SpinState::kRunning;
  if (spinButton) spinButton->interactable = false;
  SaveLoad::SaveLastPrizeDate(Now());
  Award(Wrap(AngleAtRest(), 360));
}

// Gathers speed, and then comes to rest.
bool WheelManager::ChangeSpeed(float& speed, bool& isSlowing) const {
  constexpr float kPart = 1 / 60.0f, kSlowest = 1;
  isSlowing |= speed > float(randomSpeed + 9);
  speed = Mix(speed, isSlowing ? 0 : float(randomSpeed + 10), kPart);
  return speed > kSlowest;
}

float WheelManager::AngleAtRest() const {
  float angle = wheelGO->LocalAngle(), speed = currentSpeed;
  for (bool isSlowing = false, turns = true; turns; angle -= speed) turns = ChangeSpeed(speed, isSlowing);
  return angle;
}

void WheelManager::OnLateFrame() {
  if (spinState != SpinState::kRunning) return;
  const bool turns = ChangeSpeed(currentSpeed, isDecVelocity_);
  wheelGO->Turn(-currentSpeed);
  if (!turns) ShowPrize();
}

void WheelManager::ShowPrize() {
  spinState = SpinState::kFinished;
  wheelPanel->SetActive(false);
  resultPanel->SetActive(true);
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
  characterImage->Child("Face")->Get<Image>()->sprite = CharacterManager::PictureOf(*number - 1);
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
  LoadSoftly(homeSceneName);
}

REGISTER_ENUM(SpinState, kEmpty, kRunning, kFinished);
REGISTER(WheelManager, currentSpeed, wheelGO, wheelPanel, resultPanel, lockPanel, characterImage, spinButton,
         prizeText, coinText, hourText, titleText, homeSceneName, soundSourceTag, soundLoad, soundPrize,
         spinState, randomSpeed, ButtonSpinStart, GoToHomeScene, CountDownTime);

}  // namespace zorvane
