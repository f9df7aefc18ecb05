// Offers the level mode for coins, or explains the missions.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

class MessageBox : public GameShow {
 public:
  enum EMessageType { Unkown, Help, UnlockBox };
  Ref<Object> m_Bg, m_CoinImage, m_help;
  Ref<Text> m_Text, m_SureText;
  Ref<Button> m_Sure, m_Close, m_CloseOut;

  void InitMessageType(EMessageType type);
  void OnClickCloseSelf();
  void OnClickSure();
  void Refresh() override;

 private:
  void unLockLevelMode();
  EMessageType m_type = Unkown;
};

}  // namespace merge2048
