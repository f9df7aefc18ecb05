// What the game is about at the moment.
#pragma once

#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

enum class GameState { MENU, PLAYING, PAUSED, GAMEOVER };

class GameplayController : public SingletonMono<GameplayController> {
 public:
  Event<GameState> onStateChanged;

  GameState state() const { return _state; }
  void SetState(GameState state) {
    if (state == _state) return;
    _state = state;
    onStateChanged(state);
  }

 private:
  GameState _state = GameState::MENU;
};

}  // namespace SolitaireVelisk
