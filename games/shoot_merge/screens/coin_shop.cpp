#include "games/shoot_merge/screens/coin_shop.h"

#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/saved.h"

namespace merge2048 {

void PurchasePanel::Refresh() {
  constexpr int kVideosADay = 10;
  const int left = kVideosADay - Saved()->WatchCoinVideoTimes();
  m_WatchNum->text = Join("X", std::max(left, 0));
  m_Watch->interactable = left > 0;
  MoneyText->text = Grouped(Saved()->Money());
}

void PurchasePanel::OnClickWatchVedio() { GameManager::instance->OnClickOpenWatch(); }

void PurchasePanel::SetTextColor(Color nameColor, Color btnColor, Color numColor, Color videoColor) {
  m_HeadText->color = nameColor;
  m_VideoText->color = videoColor;
  for (const Ref<Text>& text : m_NumList) text->color = numColor;
  for (const Ref<Text>& text : m_BtnList) text->color = btnColor;
}

REGISTER(PurchasePanel, MoneyText, m_HeadText, m_VideoText, m_WatchNum, m_Coin, m_Watch, m_NumList, m_BtnList,
         OnClickWatchVedio, OnClickClose);

}  // namespace merge2048
