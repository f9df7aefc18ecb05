#include "games/number_merge/spare/decorations.h"

#include "engine/device/wall_clock.h"
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "framework/number_texts.h"
#include "games/number_merge/game_manager.h"
#include "hub_services/ads/ads.h"

namespace mergeblock {

void RewardedWaitComponent::OnFrame() {
  timer += Time().realStep;
  if (timer < 0.5) return;
  timer = 0;
  isReady = kivora::ads::RewardedVideoLoaded();
  _obj->SetActive(isReady);
}

void FreeTokenRest::OnFrame() {
  const auto left = int(std::ceil(Game().nextFreeDate - App::Current().wallClock->UtcNow()));
  const bool isDue = left <= 0;
  Get<Button>()->interactable = isDue;
  time->text = isDue ? "" : framework::ClockText(std::chrono::seconds(left), framework::ClockStyle::kPadded);
  attention->SetEnabled(isDue);
  if (!isDue) attention->object->SetLocalScale(1);
}

void UIWindowOpenAnimation::PlayOpenAnimation() {
  constexpr const char* kOpening = "opening";
  Tween::StopAll(object, kOpening);
  std::vector<TweenRef> parts;
  object->SetLocalScale({0, 0, 1});
  parts.push_back(Tween::ScaleTo(object, Vec3{1, 1, 1}, 0.3f)->With(Ease::kOutBack)->InRealTime());
  const Ref<Object> child = object->Child("Mask");
  if (Ref<Image> mask = child ? child->Get<Image>() : nullptr) {
    mask->color = {0, 0, 0, 0};
    parts.push_back(
        Tween::FadeTo(mask.As<Drawable>(), 165 / 255.0f, 0.2f)->With(Ease::kLinear)->InRealTime());
  }
  Tween::Sequence(object, std::move(parts))->InRealTime()->Named(kOpening);
}

// --- Logos ---

void LogoCtrl::OnStart() {
  object->Child("Background")->Get<Image>()->color = bgColor;
  for (const LogoData& data : logoDatas) ShowLogo(data);
  const float seconds = logoAnimationData.animationTimes;
  Tween::Pause(object, seconds > 0 ? seconds : 1)->Then([] { Stage().Load(Stage().Names().at(1)); });
}

void LogoCtrl::ShowLogo(const LogoData& data) {
  const Ref<Object> logo = object->Child("Logo")->Copy(object);
  const Ref<Image> image = logo->Get<Image>();
  image->sprite = data.logo;
  image->color = data.logoColor;
  if (data.isUsePosition) logo->SetLocalPosition(data.logoPosition);
  if (data.isNativeSize) image->SetNativeSize();
  else logo->SetSize(data.logoSize);
  logo->SetActive(true);

  const LogoAnimationData& motion = logoAnimationData;
  if (motion.isUseColor) {
    image->color = motion.startColor;
    Tween::ColorTo(image, motion.endColor, motion.animationTimes);
  }
  if (motion.isUseMove) {
    logo->SetLocalPosition(motion.startPosition);
    Tween::MoveLocalTo(logo, motion.endPosition, motion.animationTimes);
  }
  if (motion.isUseScale) {
    logo->SetLocalScale(motion.startScale);
    Tween::ScaleTo(logo, motion.endScale, motion.animationTimes);
  }
}

REGISTER_RECORD(LogoData, logo, logoColor, isUsePosition, isNativeSize, logoPosition, logoSize);
REGISTER_RECORD(LogoAnimationData, animationTimes, isUseColor, isUseMove, isUseScale, startColor, endColor,
                startPosition, endPosition, startScale, endScale);
REGISTER(MarkPoint);
REGISTER(RewardedWaitComponent, _obj);
REGISTER(FreeTokenRest, time, attention);
REGISTER(UITriggerAnimator);
REGISTER(UIWindowOpenAnimation, PlayOpenAnimation);
REGISTER(LogoCtrl, bgColor, logoDatas, logoAnimationData);

}  // namespace mergeblock
