#include "games/shoot_merge/screens/menu_panel.h"

#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"

namespace merge2048 {

void MenuPanel::DrawTheEye(const std::vector<Ref<TextTweener>>& buttons) {
  constexpr float kPulseAfter = 10;  // seconds
  pulsing_ = buttons;
  const bool canBuy = Saved()->MeetBuyCondition();
  if (canBuy && !m_CloseCondition) m_BuyState = false;
  if (canBuy && !m_BuyState) return m_Red->Play();
  for (const Ref<TextTweener>& button : buttons) {
    if (button->object->IsActiveSelf()) button->Show(-1, kPulseAfter);
  }
}

void MenuPanel::Refresh() {
  m_LevelLock->SetActive(Saved()->LevelUnlock() == 0);
  MoneyText->text = Grouped(Saved()->Money());
  m_Red->object->SetActive(Saved()->MeetBuyCondition());
  m_SettingBtns->Refresh(!UIState());
}

void MenuPanel::Close(Action callBack, float dealy) {
  if (m_SettingBtns->OpenSetting()) m_SettingBtns->Setting();
  for (const Ref<TextTweener>& button : pulsing_) button->Stop();
  GameShow::Close(std::move(callBack), dealy);
  m_CloseCondition = Saved()->MeetBuyCondition();
}

void MenuPanel::UnlockSkin(SkinType type) {
  m_BuyState = true;
  m_Red->Stop();
  GameShow::UnlockSkin(type);
}

void MenuPanel::OnClickWatch() {
  if (!Tweener()) GameManager::instance->OnClickOpenWatch();
}
void MenuPanel::OnClickStore() {
  if (!Tweener()) GameUIManager::instance->OpenStorePanel();
}
void MenuPanel::OnClickPurchase() {
  if (!Tweener()) GameUIManager::instance->OpenPurchasePanel();
}
void MenuPanel::CloseWatchBtn() {
  m_WatchMoneyBtn->SetActive(false);
  m_btn->SetLocalPosition({0, 120});
}

REGISTER(MenuPanel, MoneyText, m_SettingBtns, m_Red, m_LevelLock, m_WatchMoneyBtn, m_btn, OnClickWatch,
         OnClickStore, OnClickPurchase, CloseWatchBtn);

}  // namespace merge2048
