#include "games/idle_bounce/screens.h"

#include "framework/number_texts.h"
#include "framework/wide_layout.h"
#include "games/idle_bounce/field.h"
#include "games/idle_bounce/sounds.h"
#include "hub_services/ads/ads.h"

namespace duzovovav {

namespace {

CurrencyController& Money() { return *CurrencyController::instance; }
std::string AmountText(double value) { return value < 0.5 ? "0" : NumsExt::Shorten(value); }

}  // namespace

// --- The card of an upgrade ---

void UpgradePanel::Init(const Ref<Upgradeable>& upgradeable) {
  upgradeable_ = upgradeable;
  object->SetName(upgradeable->object->Name());
  textName->text = upgradeable->isTap ? "Tap" : upgradeable->object->Name();
  imageIcon->sprite = upgradeable->sprite;
  upgradeable->onStatsChanged.Add(this, &UpgradePanel::ReadParameters);
  GameFieldController::instance->onLevelUp.Add(this, [this](int) { ReadParameters(); });
  ReadParameters();
}

void UpgradePanel::SetTutorialText(std::string text) {
  tutorialText_ = std::move(text);
  ReadParameters();
}

void UpgradePanel::ReadParameters() {
  constexpr float kPriceSize = 42, kTutorialSize = 34;
  const int level = upgradeable_->level();
  textLevel->text = upgradeable_->isTap ? Join("lvl ", level + 1) : level > 0 ? Join("lvl ", level) : "";
  textDamage->text = "Power: " + NumsExt::Shorten(upgradeable_->damageCurrentBoosted());
  textDamage->color = upgradeable_->boosterPower.isActiveNow() ? colorDamageBoosted : colorDamageDefault;
  const bool isPriced = tutorialText_.empty() && upgradeable_->isUnlockable();
  coin->SetActive(isPriced);
  textPrice->size = tutorialText_.empty() ? kPriceSize : kTutorialSize;
  textPrice->text = isPriced                 ? NumsExt::Shorten(upgradeable_->spinPrice())
                    : !tutorialText_.empty() ? tutorialText_
                                             : Join(upgradeable_->requiredLevel + 1, " lvl");
  const bool isLocked = !upgradeable_->isTap && level == 0;
  const ButtonLook& look = !tutorialText_.empty() ? tapHere : isLocked ? unlock : upgrade;
  if (!look.normal) return;
  buttonUpgrade->normalSprite = look.normal;
  buttonUpgrade->disabledSprite = look.off;
  buttonUpgrade->pressedSprite = look.pressed;
}

bool UpgradePanel::IsOwned() const {
  constexpr int kBeforeTap = 2;  // the first purchases are balls
  return upgradeable_->isTap ? SlotsController::tutorialCounter() > kBeforeTap : upgradeable_->level() > 0;
}

bool UpgradePanel::CanBuy() const {
  if (upgradeable_->isTap && !IsOwned()) return false;
  return upgradeable_->isUnlockable() && Money().credits.count() >= upgradeable_->spinPrice();
}

void UpgradePanel::OnFrame() {
  constexpr float kUntilFirst = 0.6f, kBetween = 0.1f;
  buttonUpgrade->interactable = buttonRect->interactable = CanBuy();
  ShowBonuses();
  ShowBoost();
  if (upgradeable_->isTap) ReadParameters();  // its booster ends by itself
  held_ = IsHeld() ? held_ + Time().realStep : 0;
  if (held_ < kUntilFirst) return;
  held_ -= kBetween;
  if (CanBuy() && !upgradeable_->isNewStart() && SlotsController::Spin(upgradeable_))
    Play(buttonUpgrade->sound);
}

// Also while another finger taps circles, though that one ends the press.
bool UpgradePanel::IsHeld() {
  const Touch& pointer = Touches().Pointer();
  if (buttonUpgrade->IsPressed() || buttonRect->IsPressed()) finger_ = pointer.id;
  const std::vector<Finger> fingers = Touches().Fingers();
  const bool isGone = std::ranges::find(fingers, finger_, &Finger::id) == fingers.end();
  if (isGone || (finger_ == pointer.id && pointer.dragged)) finger_.reset();
  return finger_.has_value();
}

void UpgradePanel::ShowBoost() {
  const int seconds = upgradeable_->boosterPower.secondsRemaining();
  const bool isBoosted = upgradeable_->boosterPower.isActiveNow();
  const bool isOffered = IsOwned() && kivora::ads::RewardedVideoLoaded();
  buttonBoost->object->SetActive(isBoosted ? !bonusesPanel->IsActiveSelf() : isOffered);
  buttonBoost->interactable = !isBoosted;
  iconBoost->SetActive(!isBoosted);
  textBoost->text = isBoosted ? Join(seconds) : "";
  if (std::exchange(isBoosted_, isBoosted) != isBoosted) ReadParameters();
}

// In the grid of a wide window all cards are alike: there the key alone tells the time.
void UpgradePanel::ShowBonuses() {
  constexpr float kSeconds = 0.15f;
  // The booster of all taps takes the place of the tap's own speed, which runs as long as the other two.
  const auto taps = std::pair(&BallsController::instance->touchBooster, textTaps),
             speed = std::pair(&upgradeable_->boosterSpeed, textSpeed);
  const bool isForTaps = upgradeable_->isTap && taps.first->isActiveNow();
  (isForTaps ? textSpeed : textTaps)->object->Parent()->SetActive(false);
  bool isAny = false;
  for (const auto& [booster, text] : {isForTaps ? taps : speed,
                                      {&upgradeable_->boosterSize, textSize},
                                      {&upgradeable_->boosterPower, textPower}}) {
    text->object->Parent()->SetActive(booster->isActiveNow());
    const int seconds = booster->secondsRemaining();
    text->text = seconds > 0 ? Join(seconds) : "";
    isAny |= booster->isActiveNow();
  }
  const Vec2 size = object->Size();
  const float step = (widthExpanded - widthNormal) * Time().realStep / kSeconds;
  if (!framework::IsWideWindow())
    object->SetSize({MoveTowards(size.x, isAny ? widthExpanded : widthNormal, step), size.y});
  bonusesPanel->SetActive(object->Size().x == widthExpanded);
}

void UpgradePanel::OnClickBoost() {
  constexpr float kUntilGrown = 0.2f, kScrolls = 0.2f;
  kivora::ads::ShowRewardedVideo([self = Ref(this)](bool isWatched) {
    if (!isWatched || !self) return;
    self->upgradeable_->AddBoosters();
    self->After(kUntilGrown, [self] {
      if (Ref<ScrollView> row = self->object->GetAbove<ScrollView>()) row->ScrollTo(self->object, kScrolls);
    });
  });
}

void UpgradePanel::OnClickUpgrade() {
  if (upgradeable_->isNewStart()) return UIController::instance->AskForNewStart(upgradeable_);
  if (!SlotsController::Spin(upgradeable_)) return;
  constexpr float kPop = 0.15f, kSeconds = 0.25f;
  Tween::PunchScale(imageIcon->object, {kPop, kPop, 0}, kSeconds, 1);
}

void CardShelf::Fit() {
  constexpr float kMargin = 48;
  const bool isWide = framework::IsWideWindow();
  const Ref<Object>& from = isWide ? row->object : beside;
  while (from->ChildCount() > 0) from->Child(0)->SetParent(isWide ? beside : row->object, false);
  row->object->Parent()->SetActive(!isWide);  // empty it would still lie over the keys
  if (row->object->ChildCount() == 0) return;
  float length = -row->gap;
  for (int i = 0; i < row->object->ChildCount(); ++i) length += row->object->Child(i)->Size().x + row->gap;
  row->padding.left = std::max(kMargin, (object->Size().x - length) / 2);
}

// --- Boosters ---

TimeBonus& BoosterPanel::Bonus() const {
  const Ref<BallsController> balls = BallsController::instance;
  return booster == kTouch   ? balls->touchBooster
         : booster == kSpeed ? balls->speedBooster
                             : balls->incomeBooster;
}

void BoosterPanel::OnCreate() {
  if (defaultTextTime.empty()) defaultTextTime = textTime->text;
}

void BoosterPanel::OnFrame() {
  const TimeBonus& bonus = Bonus();
  const bool isActive = bonus.isActiveNow();
  textTime->text = isActive ? framework::ClockText(std::chrono::seconds(bonus.secondsRemaining()),
                                                   framework::ClockStyle::kPadded)
                            : defaultTextTime;
  if (!button) return;
  button->interactable =
      !isActive && kivora::ads::RewardedVideoLoaded() &&
      BallsController::instance->GetBallIdLastUnlocked(countsPrestige) >= requiredUnlockedBalls;
}

void BoosterPanel::OnClickPlay() {
  kivora::ads::ShowRewardedVideo([self = Ref(this)](bool isWatched) {
    if (isWatched && self) self->Bonus().AddTime(self->effectDurationSec);
  });
}

// --- The gem shop ---

void PanelBuyItem::OnFrame() { buttonBuy->interactable = Money().gems.count() >= price; }

void PanelBuyItem::OnClickBuy() {
  if (!Money().gems.Consume(price)) return;
  if (type == kMultiplier) BallsController::instance->multiplierGlobal.UpgradeBy(value);
  else GameFieldController::instance->TimeWarp(value);
}

// --- Back again ---

void PanelReturn::Show(double credits) {
  creditsIncoming_ = credits;
  counted_ = 0;
  object->SetActive(true);
}

void PanelReturn::OnFrame() {
  if (creditsIncoming_ <= 0) return;  // they are taken, and the window goes with their number
  counted_ = std::min(counted_ + Time().realStep, timeCounting);
  const bool isCounted = counted_ >= timeCounting;
  textCredits->text =
      AmountText(isCounted ? creditsIncoming_ : creditsIncoming_ * double(counted_ / timeCounting)) +
      (coinsSuffix.empty() ? "" : " " + coinsSuffix);
  if (animatorCounting) animatorCounting->SetBool("isCounting", !isCounted);
  buttonCollect->interactable = isCounted;
  buttonCollectX2->interactable = isCounted && kivora::ads::RewardedVideoLoaded();
}

void PanelReturn::OnClickCollect() {
  if (creditsIncoming_ <= 0) return;
  AddCredits(1);
  GameFieldController::instance->CountCollection();
  kivora::ads::ShowInterstitial();
}

void PanelReturn::OnClickCollectX2() {
  GameFieldController::instance->CountCollection();
  kivora::ads::ShowRewardedVideo([self = Ref(this)](bool isWatched) {
    if (isWatched && self) self->AddCredits(2);
  });
}

void PanelReturn::AddCredits(int multiplier) {
  const double credits = std::exchange(creditsIncoming_, 0) * multiplier;
  UIController::instance->TriggerSetCreditsSmooth();
  Money().credits.Add(credits);
  Money().credits.Save();
  GameFieldController::instance->SaveDateCurrent();
  Get<Popup>()->Close();
}

// --- The screen ---

void UIController::OnCreate() {
  Latest::OnCreate();
  tutorialPanel->SetActive(!DataManager::instance->GetBool("isTutorialWatched") &&
                           DataManager::instance->GetInt("_step") == 0);
}

void UIController::OnStart() {
  const Ref<GameFieldController> field = GameFieldController::instance;
  const Ref<BallsController> balls = BallsController::instance;
  const auto addPanel = [this](const Ref<Upgradeable>& one) {
    const Ref<CardShelf>& shelf = one->isPrestige ? prestigePanels : panels;
    panelTemplate->Copy(shelf->row->object)->Get<UpgradePanel>()->Init(one);
  };
  addPanel(balls->tap);
  for (const Ref<Upgradeable>& ball : balls->balls) addPanel(ball);

  creditsBefore_ = Money().credits.count();
  textCredits->text = AmountText(creditsBefore_);
  Money().credits.onChanged.Add(this, &UIController::OnCreditsChanged);
  const auto showIncome = [this](double income) { textIncome->text = AmountText(income); };
  const auto showGems = [this](double gems) { textCurrencyPrime->text = NumberText(gems); };
  const auto showLevel = [this](int level) { textLevel->text = Join("Level: ", level + 1); };
  const auto showProgress = [this](float left) { levelProgress->fill = 1 - left; };
  const auto showMultiplier = [this](int factor) {
    textMultiplierGlobal->text = factor > 1 ? Join("x", factor) : "";
  };
  Money().income.onChanged.Add(this, showIncome);
  Money().gems.onChanged.Add(this, showGems);
  field->onLevelUp.Add(this, showLevel);
  field->onLevelProgressChanged.Add(this, showProgress);
  balls->multiplierGlobal.onChanged.Add(this, showMultiplier);
  showIncome(Money().income.count());
  showGems(Money().gems.count());
  showLevel(field->levelCurrent());
  showProgress(field->levelProgress());
  showMultiplier(balls->multiplierGlobal.value());

  soundToggle->SetSilently(SoundController::instance->isSoundAllowed());
  musicToggle->SetSilently(SettingsController::isMusic());
  Run(ButtonCollectGray());
  if (!DataManager::instance->GetBool("isTutorialWatched")) Run(TutorialProcess());
}

bool UIController::IsReturnWaiting() const { return returnCredits_ > 0 || panelReturn->IsWaiting(); }

// The new amount contains what still waits to be collected, perhaps behind the video that doubles it.
void UIController::ShowPanelReturn(double credits) {
  if (credits > 0 && panelReturn->IsWaiting()) panelReturn->Show(credits);
  else returnCredits_ = credits;
}

// Not over another dialog.
void UIController::OnFrame() {
  if (returnCredits_ > 0 && Popup::AllOpen().empty()) panelReturn->Show(std::exchange(returnCredits_, 0));
}

// Credits count up to what has been collected; anything else shows at once.
void UIController::OnCreditsChanged(double credits) {
  const bool isSmooth = std::exchange(isSetCreditsSmooth_, false);
  if (isSettingNow_) return;
  if (isSmooth) {
    Run(CreditsSmoothSet());
    return;
  }
  textCredits->text = AmountText(credits);
  creditsBefore_ = credits;
}

Routine UIController::CreditsSmoothSet() {
  constexpr float kUntil = 1.5f, kSeconds = 1;
  isSettingNow_ = true;
  const double before = creditsBefore_, delta = Money().credits.count() - before;
  textCreditsAdd->text = "+" + AmountText(delta);
  co_await Seconds(kUntil);
  SoundController::instance->PlayCoins();
  for (float time = 0; time < kSeconds; time += Time().step) {
    const double part = double(time / kSeconds);
    textCredits->text = AmountText(before + (Money().credits.count() - before) * part);
    textCreditsAdd->text = "+" + AmountText(delta * (1 - part));
    co_await NextFrame();
  }
  creditsBefore_ = Money().credits.count();
  textCredits->text = AmountText(creditsBefore_);
  textCreditsAdd->text = "";
  isSettingNow_ = false;
}

void UIController::OnClickIncomeCollect() {
  constexpr int kCoins = 7;  // the last one lands as the credits begin to count
  TriggerSetCreditsSmooth();
  CurrencyController::instance->CollectIncome();
  coins->Fly(coins->thing, kCoins, [] {});
  Run(ButtonCollectGray());
}

Routine UIController::ButtonCollectGray() {
  constexpr float kRest = 2.5f;
  buttonCollect->interactable = false;
  co_await Seconds(kRest);
  while (Money().income.count() < 1) co_await NextFrame();
  buttonCollect->interactable = true;
}

void UIController::AskForNewStart(const Ref<Upgradeable>& prestige) {
  asked_ = prestige;
  newStart->Open();
}
void UIController::OnNewStart() {
  newStart->Close();
  returnCredits_ = 0;  // what the old balls have earned meanwhile goes with them
  SlotsController::Spin(asked_);
  Run(ButtonCollectGray());
}

void UIController::OnSound(bool isOn) { SoundController::instance->SetSoundAllowed(isOn); }
void UIController::OnMusic(bool isOn) { SoundController::instance->SetMusicState(isOn); }
void UIController::OnClickPrivacyPolicy() { App::Current().device->OpenLink(privacyPolicy); }

// --- The first steps ---

Ref<UpgradePanel> UIController::PanelOf(const Ref<Upgradeable>& upgradeable) const {
  for (const Ref<UpgradePanel>& panel : panels->object->GetAllBelow<UpgradePanel>()) {
    if (panel->Of() == upgradeable) return panel;
  }
  return nullptr;
}

void UIController::SetHelperTo(const Ref<Object>& place) {
  const bool isShown = place && place->IsActive();
  handHelper->SetActive(isShown);
  if (!isShown) return;
  handHelper->SetPosition(place->Position());
  handHelper->SetLocalAngle(place->LocalAngle());
}

// Taps earn, what is earned is collected, and what is collected buys the first ball and the second.
Routine UIController::TutorialProcess() {
  co_await LeadTo(0, 0, "Tap to unlock");
  ReachStep(2);
  co_await LeadTo(1, 0, "Tap to unlock");
  co_await LeadTo(1, 1, "Tap to upgrade");
  DataManager::instance->SetBool("isTutorialWatched", true);
}

void UIController::ReachStep(int step) {
  if (DataManager::instance->GetInt("_step") < step) DataManager::instance->SetInt("_step", step);
}

Routine UIController::LeadTo(int number, int level, std::string text) {
  const Ref<Upgradeable> ball = BallsController::instance->balls[size_t(number)];
  const Ref<UpgradePanel> panel = PanelOf(ball);
  while (ball->level() == level) {
    const Ref<Object> next = NextStep(*panel);
    if (next && !IsTutorialPanelActive()) ReachStep(1);  // its price is earned
    panel->SetTutorialText(next == panel->handPlace ? text : "");
    SetHelperTo(next);
    co_await FrameEnd();  // when all stands in its place
  }
  panel->SetTutorialText("");
  SetHelperTo(nullptr);
}

Ref<Object> UIController::NextStep(const UpgradePanel& panel) const {
  const double price = panel.Of()->spinPrice(), credits = Money().credits.count();
  const std::vector<Ref<Circle>> circles = GameFieldController::instance->Alive();
  if (IsTutorialPanelActive() && !circles.empty())
    return circles.front()->Get<CircleCollider>()->IsEnabled() ? circles.front()->object : nullptr;
  if (!panel.Of()->isUnlockable()) return nullptr;
  if (credits >= price) return panel.handPlace;
  const bool canCollect = buttonCollect->interactable && credits + Money().income.count() >= price;
  return canCollect ? handAtCollect : nullptr;
}

REGISTER_ENUM(Booster, kTouch, kSpeed, kIncome);
REGISTER_ENUM(BuyingType, kMultiplier, kTimewarp);
REGISTER_RECORD(ButtonLook, normal, off, pressed);
REGISTER(UpgradePanel, textName, textLevel, textDamage, textPrice, imageIcon, coin, handPlace, buttonUpgrade,
         buttonRect, buttonBoost, textBoost, iconBoost, colorDamageDefault, colorDamageBoosted, bonusesPanel,
         textTaps, textSpeed, textSize, textPower, widthNormal, widthExpanded, unlock, upgrade, tapHere,
         OnClickBoost, OnClickUpgrade);
REGISTER(CardShelf, row, beside);
REGISTER(BoosterPanel, booster, textTime, button, defaultTextTime, effectDurationSec, requiredUnlockedBalls,
         countsPrestige, OnClickPlay);
REGISTER(PanelBuyItem, type, price, value, buttonBuy, OnClickBuy);
REGISTER(PanelReturn, textCredits, buttonCollect, buttonCollectX2, animatorCounting, timeCounting,
         coinsSuffix, OnClickCollect, OnClickCollectX2);
REGISTER(UIController, textLevel, textCredits, textCreditsAdd, textMultiplierGlobal, textCurrencyPrime,
         textIncome, levelProgress, buttonCollect, coins, panelReturn, panelTemplate, panels, prestigePanels,
         tutorialPanel, handHelper, handAtCollect, newStart, soundToggle, musicToggle, privacyPolicy,
         OnClickIncomeCollect, OnNewStart, OnSound, OnMusic, OnClickPrivacyPolicy);

}  // namespace duzovovav
