// The shop for looks.
#pragma once

#include "games/shoot_merge/screens/panel.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

// An entry of the shop.
class Skin : public Component {
 public:
  Ref<Object> m_Use, m_Unlock;  // faces of what is owned and what is not
  Ref<Object> m_Red, worn;      // a dot when it could be bought; a sign on the one in use
  Ref<LocalizationLable> useText;
  SkinType m_Type = GameConstant::DefType;
  int m_SkinPrice = 0;
  Ref<Text> priceText;
  bool ChangeSkin = false;  // a change that it has begun goes on

  void SkinState(bool unlock);
  void UseSkin();
  void UnlockSkin();
  void OnEnable() override;
};

class StorePanel : public GameShow {
 public:
  Ref<Object> m_SkinRoot;

  void Init() override;
  void Open(Action callBack = {}, float dealy = 0) override;
  void Close(Action callBack = {}, float dealy = 0) override;
  void Refresh() override;
  bool ChangeSkinState() const;
  void ClearSkinState();
  void OnClickClose();

 private:
  std::map<SkinType, Ref<Skin>> m_SkinList;
};

}  // namespace merge2048
