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
  ground->object->SetActive(false);
  picture->sprite = game->icon;
  picture->color = kWhite;
  picture->object->SetActive(bool(game->icon));
  picture->object->SetLocalScale(1);
  picture->object->SetLocalPosition(PlaceOf(game));
  Move(middle_, 1, 1);
}

void TileZoom::Grow() {
  ground->object->SetActive(true);
  ground->color.a = 1;
  Move(middle_, largest, 0);
  Tween::FadeTo(ground, 0, seconds)->InRealTime()->Then([this] { Hide(); });
}

void TileZoom::Return() {
  if (!game_) return;
  ground->object->SetActive(false);
  picture->object->SetActive(bool(picture->sprite));
  Move(PlaceOf(std::exchange(game_, nullptr)), 1, 1);
  Tween::Pause(picture, seconds)->InRealTime()->Then([this] { Hide(); });
}

void TileZoom::Move(Vec3 to, float scale, float alpha) {
  for (const Ref<Shared>& part : {Ref<Shared>(picture->object), Ref<Shared>(ground)}) Tween::StopAll(part);
  Tween::MoveLocalTo(picture->object, to, seconds)->With(Ease::kInOutCubic)->InRealTime();
  Tween::ScaleTo(picture->object, scale, seconds)->With(Ease::kInOutCubic)->InRealTime();
  Tween::FadeTo(picture, alpha, seconds)->InRealTime();
}

void TileZoom::Hide() {
  ground->object->SetActive(false);
  picture->object->SetActive(false);
}

// A game that was not started by its tile comes out of the middle.
Vec3 TileZoom::PlaceOf(const Ref<GameEntry>& game) const {
  Ref<GameEntryPanel> tile =
      UIController::instance->gameEntryPanelsContainer->GetGameEntryPanelFromGameEntry(game);
  if (!tile) return middle_;
  Vec3 place = tile->icon->object->Position();
  Vec2 screen = App::Current().screen->Size();
  if (!Rect{0, 0, screen.x, screen.y}.Contains(place.xy())) return middle_;
  return picture->object->Parent()->ToLocal(place);
}

REGISTER(TileZoom, seconds, largest, ground, picture);

}  // namespace kivora
