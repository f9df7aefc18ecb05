#include "kits/puzzle/levels/flight.h"

#include "kits/puzzle/cutils.h"
#include "kits/puzzle/levels/commit.h"

namespace puzzle {

void FlightTarget::Fly(Vec3 from, int count, const std::function<void()>& onArrival) {
  const Vec3 to = object->Position();
  for (int i = 0; i < count; ++i) {
    Ref<Object> flying = thing->CopyAt(from, object->Parent());
    Ref<Commit> arrival = Commit::On(flying, onArrival);
    Tween::MoveAlong(flying, {from, CUtils::GetMiddlePoint(from, to, sideways), to}, seconds)
        ->After(apart * float(i))
        ->With(Ease::kInOutSine)
        ->Then([counter = object, flying, arrival] {
          constexpr float kSwell = 0.12f, kSwellSeconds = 0.16f;
          arrival->Now();
          flying->Destroy();
          if (counter && !Tween::IsAnyRunning(counter))
            Tween::PunchScale(counter, {kSwell, kSwell, 0}, kSwellSeconds, 1);
        });
  }
}

REGISTER(FlightTarget, thing, seconds, apart, sideways);

}  // namespace puzzle
