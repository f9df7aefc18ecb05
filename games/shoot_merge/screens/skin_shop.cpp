#include "games/shoot_merge/screens/skin_shop.h"

#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"

namespace merge2048 {

void Skin::OnEnable() { priceText->text = Join(m_SkinPrice); }

void Skin::SkinState(bool unlock) {
  m_Use->SetActive(unlock);
  m_Unlock->SetActive(!unlock);
  m_Red->SetActive(!unlock && Saved()->SkinMeetBuyCondition(m_Type));
  const bool isWorn = m_Type == Saved()->UseSkinType();
  worn->SetActive(isWorn);
  useText->key = isWorn ? "INUSE" : "USE";
  useText->OnChangeLanguage();
}

void Skin::UseSkin() {
  if (GameUIManager::instance->ChangeSkinState()) return;
  ChangeSkin = true;
  GameManager::instance->UseSkin(m_Type, false);
}

void Skin::UnlockSkin() {
  if (GameUIManager::instance->ChangeSkinState()) return;
  ChangeSkin = true;
  GameManager::instance->UnlockSkin(m_Type, m_SkinPrice);
}

void StorePanel::Init() {
  GameShow::Init();
  m_inEase = Ease::kOutBack;
  m_outEase = Ease::kInBack;
  for (const Ref<Object>& child : m_SkinRoot->Children()) {
    if (Ref<Skin> skin = child->Get<Skin>()) m_SkinList[skin->m_Type] = skin;
  }
}

void StorePanel::Open(Action callBack, float dealy) {
  tool::SetLocalPositionY(m_SkinRoot, 0);
  if (!m_ShowList.empty()) {
    m_ShowList[0].m_StartValue = {};
    m_ShowList[0].m_EndValue = {0, -1000};
  }
  GameShow::Open(std::move(callBack), dealy);
}

void StorePanel::Close(Action callBack, float dealy) {
  if (!m_ShowList.empty()) {
    m_ShowList[0].m_StartValue = {};
    m_ShowList[0].m_EndValue = {0, -568 - m_SkinRoot->LocalPosition().y};
  }
  GameShow::Close(std::move(callBack), dealy);
}

void StorePanel::Refresh() {
  for (const auto& [type, skin] : m_SkinList) skin->SkinState(Saved()->SkinState(type));
}

bool StorePanel::ChangeSkinState() const {
  return std::any_of(m_SkinList.begin(), m_SkinList.end(),
                     [](const auto& skin) { return skin.second->ChangeSkin; });
}
void StorePanel::ClearSkinState() {
  for (const auto& [type, skin] : m_SkinList) skin->ChangeSkin = false;
}
void StorePanel::OnClickClose() {
  if (!ChangeSkinState()) Close();
}

REGISTER(Skin, m_Use, m_Unlock, m_Red, worn, useText, m_Type, m_SkinPrice, priceText, UseSkin, UnlockSkin);
REGISTER(StorePanel, m_SkinRoot, OnClickClose);

}  // namespace merge2048
