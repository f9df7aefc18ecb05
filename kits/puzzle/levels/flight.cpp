#include "kits/puzzle/levels/flight.h"

#include "engine/draw/screen.h"
#include "kits/puzzle/cutils.h"
#include "kits/puzzle/levels/commit.h"

namespace puzzle {

namespace {

// Over the dialogs, with units as large as those around the counter. It ends with the scene.
Ref<Canvas> MakeSheet(const Object& counter) {
  Ref<Canvas> sheet = Object::Create("Flight")->Add<Canvas>(), own = counter.GetAbove<Canvas>();
  if (own) sheet->reference = own->reference, sheet->fit = own->fit;
  sheet->layer = Layer::kFlight;
  sheet->takesTouches = false;
  sheet->Fill();
  return sheet;
}

// A sheet's world is the screen.
Vec3 OnScreen(const Object& thing) {
  return Vec3(App::Current().screen->CameraOf(thing)->ToScreen(thing.Position()));
}

}  // namespace

void FlightTarget::Fly(const Ref<Object>& from, int count, const std::function<void()>& onArrival) {
  if (!sheet_) sheet_ = MakeSheet(*object);
  const Vec3 start = OnScreen(*from), end = OnScreen(*object),
             middle = CUtils::GetMiddlePoint(start, end, sideways * sheet_->PixelsPerUnit());
  for (int i = 0; i < count; ++i) {
    Ref<Object> flying = thing->CopyAt(start, sheet_->object);
    Ref<Commit> arrival = Commit::On(flying, onArrival);
    Tween::MoveAlong(flying, {start, middle, end}, seconds)
        ->After(apart * float(i))
        ->With(Ease::kInOutSine)
        ->Then([counter = object, flying, arrival] {
          constexpr float kSwell = 0.12f, kSwellSeconds = 0.16f;
          arrival->Now();
          flying->Destroy();
          if (flying->Parent()->ChildCount() == 1) flying->Parent()->Destroy();
          if (counter && !Tween::IsAnyRunning(counter))
            Tween::PunchScale(counter, {kSwell, kSwell, 0}, kSwellSeconds, 1);
        });
  }
}

void FlightTarget::OnDestroy() {
  if (sheet_) sheet_->object->Destroy();
}

REGISTER(FlightTarget, thing, seconds, apart, sideways);

}  // namespace puzzle
