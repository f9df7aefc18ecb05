#include "games/shoot_merge/screens/saved_game.h"

#include "games/shoot_merge/game_manager.h"

namespace merge2048 {

void PopPanel::Continue() { GameManager::instance->PopContinueGame(); }
void PopPanel::NewGame() { GameManager::instance->PopNewGame(); }
void PopPanel::Home() { GameManager::instance->PopGameHome(); }

REGISTER(PopPanel, Continue, NewGame, Home);

}  // namespace merge2048
