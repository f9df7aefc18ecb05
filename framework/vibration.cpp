#include "framework/vibration.h"

#include "engine/device/desktop.h"

namespace framework {

REGISTER_ENUM(HapticTypes, Selection, Success, Warning, Failure, LightImpact, MediumImpact, HeavyImpact);
REGISTER(Vibration);

namespace {

class DeviceVibrator : public IVibrator {
 public:
  void Haptic(HapticTypes type) override { App::Current().device->Vibrate(engine::Haptic(type)); }
  // A device knows strengths, not lengths.
  void Vibrate(int64_t duration) override {
    Haptic(duration < 50    ? HapticTypes::LightImpact
           : duration < 200 ? HapticTypes::MediumImpact
                            : HapticTypes::HeavyImpact);
  }
};

}  // namespace

void Vibration::AwakeSingleton() {
  if (!vibrator) vibrator = std::make_shared<DeviceVibrator>();
}

void VibratorDummy::Vibrate(int64_t duration) { Log("Bzzzzt! (for ", duration, " ms"); }
void VibratorDummy::Haptic(HapticTypes type) {
  for (const auto& [name, number] : Types::Find(typeid(HapticTypes))->values) {
    if (number == int(type)) Log("Bzzzzt! Bzzzzt! Bzzzzt! (as ", name, " type");
  }
}

}  // namespace framework
