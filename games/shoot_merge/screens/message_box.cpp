#include "games/shoot_merge/screens/message_box.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

// The box comes from the corner where the help is asked for.
void MessageBox::InitMessageType(EMessageType type) {
  m_type = type;
  if (!m_ShowList.empty()) m_ShowList[0].m_EndValue = type == Help ? Vec3{270, 500} : Vec3{};
}

void MessageBox::Refresh() {
  const bool isHelp = m_type == Help;
  m_Bg->SetSize(isHelp ? Vec2{580, 700} : Vec2{560, 560});
  m_Text->object->SetActive(!isHelp);
  m_Text->text = Label("UNLOCKLEVELMODE");
  m_Sure->object->SetActive(!isHelp);
  m_SureText->text = Join(GameDataManager::LevelModeUnlockMoney, "  ");
  m_CoinImage->SetActive(!isHelp);
  m_Close->object->SetActive(true);
  m_CloseOut->object->SetActive(false);
  m_help->SetActive(isHelp);
}

void MessageBox::OnClickCloseSelf() {
  if (Tweener()) return;
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  if (m_type == Help) {
    const bool isFirstLevel =
        Saved()->GameMode() == kLevelMode && Saved()->LevelCourse() == 0 && Saved()->GameLevel() == 1;
    if (isFirstLevel) {
      GameUIManager::instance->ShowMissionUI([] { GamePlayManager::instance->Introduced(); });
    } else if (game->State() == GameState::Pause) {
      game->GameStateToHandle();
    }
  }
  Close();
}

void MessageBox::OnClickSure() {
  if (!Tweener() && m_type == UnlockBox) unLockLevelMode();
}

void MessageBox::unLockLevelMode() {
  constexpr int kPrice = GameDataManager::LevelModeUnlockMoney;
  if (Saved()->LevelUnlock() > 0 || Saved()->Money() < kPrice)
    return GameUIManager::instance->OpenPurchasePanel();
  Saved()->AddMoney(-kPrice);
  Saved()->UnlockNextLevel();
  Saved()->SaveBelongings();
  Close();
  GameUIManager::instance->RefreshCurrentPanel();
}

REGISTER(MessageBox, m_Bg, m_CoinImage, m_help, m_Text, m_SureText, m_Sure, m_Close, m_CloseOut,
         OnClickCloseSelf, OnClickSure);

}  // namespace merge2048
