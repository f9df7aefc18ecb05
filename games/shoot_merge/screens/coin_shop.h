// The shop for coins.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class PurchasePanel : public GameShow {
 public:
  Ref<Text> MoneyText, m_HeadText, m_VideoText, m_WatchNum;
  Ref<Object> m_Coin;
  Ref<Button> m_Watch;
  std::vector<Ref<Text>> m_NumList, m_BtnList;

  void OnClickWatchVedio();
  void OnClickClose() { Close(); }
  Vec3 GetCoinPos() const { return m_Coin->Position(); }
  void SetTextColor(Color nameColor, Color btnColor, Color numColor, Color videoColor);
  void Refresh() override;
};

}  // namespace merge2048
