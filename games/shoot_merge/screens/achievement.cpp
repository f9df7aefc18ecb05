#include "games/shoot_merge/screens/achievement.h"

#include "games/shoot_merge/game_manager.h"

namespace merge2048 {

void AchievementPanel::Continue() { GameManager::instance->AchievementContinue(); }

REGISTER(AchievementPanel, m_textTip, Continue);

}  // namespace merge2048
