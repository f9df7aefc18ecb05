#include "hub/catalogue/tile_zoom.h"

#include "engine/app.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "hub/catalogue/ui_controller.h"
#include "hub/host/loader.h"

namespace kivora {

void TileZoom::OnStart() {
  middle_ = picture->object->LocalPosition();
  Loader::instance->LoadGameStarted.Add(this, &TileZoom::Lift);
  Loader::instance->GameSuccesfullyLaunched.Add(this, &TileZoom::Grow);
  Loader::instance->MainMenuReloadBegin.Add(this, &TileZoom::Return);
  Loader::instance->MainMenuReloaded.Add(this, &TileZoom::Return);  // from a launch that failed
}

void TileZoom::Lift(const Ref<GameEntry>& game) {
  game_ = game;
  picture->sprite = game->icon;
  picture->color = kWhite;
  picture->object->SetActive(bool(game->icon));
  picture->object->SetLocalScale(1);
  picture->object->SetLocalPosition(PlaceOf(game));
  Move(middle_, 1, 1);
}

void TileZoom::Grow() {
  Move(middle_, largest, 0);
  HideLater();
}

void TileZoom::Return() {
  const Ref<GameEntry> game = std::exchange(game_, nullptr);
  if (!game || Loader::instance->isSwitching()) return;
  picture->object->SetActive(bool(picture->sprite));
  Move(PlaceOf(game), 1, 1);
  HideLater();
}

void TileZoom::Move(Vec3 to, float scale, float alpha) {
  Tween::StopAll(picture->object);
  Tween::StopAll(picture);
  Tween::MoveLocalTo(picture->object, to, seconds)->With(Ease::kInOutCubic)->InRealTime();
  Tween::ScaleTo(picture->object, scale, seconds)->With(Ease::kInOutCubic)->InRealTime();
  // It is seen well for most of its way.
  Tween::FadeTo(picture, alpha, seconds)->With(alpha > 0 ? Ease::kOutCubic : Ease::kInCubic)->InRealTime();
}

// Gently: the tile below may still lie under the veil of the way back.
void TileZoom::HideLater() {
  Tween::FadeTo(picture, 0, seconds)->After(seconds)->InRealTime()->Then([this] {
    picture->object->SetActive(false);
  });
}

// A game that was not started by its tile comes out of the middle.
Vec3 TileZoom::PlaceOf(const Ref<GameEntry>& game) const {
  Ref<GameEntryPanel> tile =
      UIController::instance->gameEntryPanelsContainer->GetGameEntryPanelFromGameEntry(game);
  if (!tile) return middle_;
  App::Current().LayOut();  // one that was unlocked just now stands elsewhere
  Vec3 place = tile->icon->object->Position();
  Vec2 screen = App::Current().screen->Size();
  if (!Rect{0, 0, screen.x, screen.y}.Contains(place.xy())) return middle_;
  return picture->object->Parent()->ToLocal(place);
}

REGISTER(TileZoom, seconds, largest, picture);

}  // namespace kivora
