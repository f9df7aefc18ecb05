// The goals are met early: the moves that are left play themselves.
#include "framework/scene_helpers.h"
#include "games/match3/board/run.h"
#include "games/match3/screens/popup.h"
#include "games/match3/sounds.h"

namespace duvovorarevuvuvi {

Routine Board::PreWinAutoPlay() {
  HideHint();
  dropTime = 1;
  state = GAME_STATE::OPENING_POPUP;
  co_await Seconds(0.5);
  if (completedPopup) completedPopup->OpenPopup();
  const Ref<HurriedByTouch> hurry = Add<HurriedByTouch>();  // nobody can change any more what happens
  hurry->times = 6;
  AudioManager::instance->PopupCompletedAudio();
  co_await Seconds(1);
  Popup::Close("CompletedPopup(Clone)");
  co_await Seconds(0.5);
  state = GAME_STATE::PRE_WIN_AUTO_PLAYING;
  for (const Ref<Item>& item : GetRandomItems(moveLeft)) {
    item->SetRandomNextType();
    item->nextSound = false;
    --moveLeft;
    if (UITop) UITop->DecreaseMoves(true);
    co_await SendStar(item);
    item->Destroy(false);
    co_await Seconds(0.1);
  }
  co_await Seconds(0.5);
  co_await FireSpecials();
  co_await Seconds(0.5);
  hurry->DestroyNow();
  Win();
}

Pieces Board::GetAllSpecialItems() const {
  Pieces specials = GetListItems();
  std::erase_if(specials, [](const Item* item) { return !IsSpecial(item->type); });
  return specials;
}

// One by one, with all that they bring, until no special is left.
Routine Board::FireSpecials() {
  constexpr int kMost = 150;  // a rare board never ends by itself
  for (int fired = 0; fired < kMost; ++fired) {
    if (GetAllSpecialItems().empty()) co_await ResolveWaves();  // may earn new ones
    const Pieces specials = GetAllSpecialItems();
    if (specials.empty()) co_return;
    Hit(*Dice().Pick(specials));
    co_await Until(
        [this] { return destroyingItems == 0 && matching == 0; });  // a rainbow takes its colour along
    Drop();
    co_await UntilDropped();
  }
}

Items Board::GetRandomItems(int number) const {
  Items cookies;
  for (Item* item : GetListItems()) {
    if (item->IsCookie()) cookies.push_back(item);
  }
  Dice().Shuffle(cookies);
  cookies.resize(std::min(cookies.size(), size_t(number)));
  return cookies;
}

// A move that is left flies from the top to its piece.
Routine Board::SendStar(Ref<Item> item) {
  constexpr float kSeconds = 0.2f;
  if (!UITop || !goldStar) co_return;
  const Ref<Object> flying = goldStar->CopyAt(UITop->movesText->object->Position());
  const Vec3 from = flying->Position(), to = item->object->Position();
  Tween::Value(flying, 0, 1, kSeconds, [flying, from, to](float t) {
    const float aside = std::sin(t * kPi);
    flying->SetPosition(Mix(from, to, t) + Vec3{aside, aside});
  })->With(Ease::kLinear);
  co_await Seconds(kSeconds);
  flying->Destroy();
}

}  // namespace duvovorarevuvuvi
