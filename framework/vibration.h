// Lets the device shake, where it can.
#pragma once

#include "framework/singleton_mono.h"

namespace framework {
using namespace engine;

enum class HapticTypes { Selection, Success, Warning, Failure, LightImpact, MediumImpact, HeavyImpact };

class IVibrator {
 public:
  virtual ~IVibrator() = default;
  virtual void Haptic(HapticTypes type) = 0;
  virtual void Vibrate(int64_t duration) = 0;  // milliseconds
};

// Writes into the log what would be felt.
class VibratorDummy : public IVibrator {
 public:
  void Haptic(HapticTypes type) override;
  void Vibrate(int64_t duration) override;
};

class Vibration : public SingletonMono<Vibration> {
 public:
  std::shared_ptr<IVibrator> vibrator;  // the device's own unless another one is given
  void Vibrate(int64_t duration) { vibrator->Vibrate(duration); }
  void Haptic(HapticTypes type) { vibrator->Haptic(type); }

 protected:
  void AwakeSingleton() override;
};

}  // namespace framework
