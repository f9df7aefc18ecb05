#include "games/shoot_merge/skins.h"

#include "engine/draw/screen.h"
#include "engine/store/files.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/windows.h"

namespace merge2048 {

namespace {

Ref<Sprite> LoadPicture(const std::string& folder, const std::string& name) {
  return LoadedResources()->Load<Sprite>(Join("UI/", folder, "/", name));
}

}  // namespace

// --- Pictures ---

Ref<Sprite> SkinInfo::GetSpriteByName(const std::string& name) {
  const auto [known, isNew] = m_SpriteDic.try_emplace(name);
  if (isNew) {
    known->second = LoadPicture(NameOf(m_Type), name);
    if (!known->second) known->second = LoadPicture(NameOf(GameConstant::DefType), name);
  }
  return known->second;
}

void ConfigeManager::Init() {
  m_ConfigDic.clear();
  for (SkinInfo& skin : m_ConfigList) m_ConfigDic.emplace(skin.Type(), &skin);
}

SkinInfo* ConfigeManager::Find(SkinType type) {
  const auto skin = m_ConfigDic.find(type);
  return skin == m_ConfigDic.end() ? nullptr : skin->second;
}

Ref<Sprite> ConfigeManager::GetSpriteByName(const std::string& name) {
  SkinInfo* skin = Find(Saved()->UseSkinType());
  return skin ? skin->GetSpriteByName(name) : nullptr;
}

void ConfigeManager::Dress(const Ref<Object>& root) {
  for (const Ref<Image>& image : root->GetAllBelow<Image>()) {
    if (!image->sprite) continue;
    if (Ref<Sprite> picture = GetSpriteByName(image->sprite->ShortName())) image->sprite = picture;
  }
}

// --- The picture at the end of a game ---

void ConfigeManager::CaptureScreenshot(Action callback) {
  m_CallBack = std::move(callback);
  Run(MyCaptureScreenshot());
}

Routine ConfigeManager::MyCaptureScreenshot() {
  co_await FrameEnd();
  Guarded("the picture of the board", [this] {
    const Picture picture = App::Current().screen->Capture();
    m_WinTexture = picture.ToSprite();
    CacheResourcesExt::Cache(m_WinTexture);
    WriteResultToLocal(picture);
  });
  if (const Action callback = std::exchange(m_CallBack, {})) callback();
}

void ConfigeManager::WriteResultToLocal(const Picture& picture) {
  WriteFile(App::Current().options.dataFolder + "/Plinkett-GameOver-Screen.png", picture.ToPng(), false);
}

// --- Looks in packages of their own ---

Routine ConfigeManager::loadAndUnload(SkinType type, Action call) {
  constexpr std::array<const char*, 12> kNames{"",           "day", "night", "neon", "notebook", "summer",
                                               "outerspace", "ice", "under", "city", "desert",   "wooden"};
  SkinInfo* skin = Find(type);
  if (skin && !skin->IsLoad()) {
    const std::string path = Join(App::Current().options.packagesFolder, "/AssetsBundle/Android/",
                                  kNames[size_t(type)], ".assetbundle");
    co_await NextFrame();
    Guarded("a look's package", [&] {
      bundles_.push_back(Package::Open(path));  // open as long as its pictures are used
      for (const std::string& name : bundles_.back()->AssetNames()) {
        if (Ref<Sprite> picture = bundles_.back()->Load<Sprite>(name)) skin->AddSprite(picture);
      }
    });
  }
  if (call) call();
}

Routine ConfigeManager::startload() {
  const SkinType used = Saved()->UseSkinType();
  co_await loadAndUnload(used, {});
  co_await loadAndUnload(GameConstant::DefType, {});
  success = 1;
  GameManager::instance->UseSkin(used, true);
}

void ConfigeManager::LoadNewSkinAB(SkinType oldSkin, SkinType newSkin, Action call) {
  if (oldSkin == newSkin) {
    if (call) call();
    return;
  }
  Run(loadAndUnload(newSkin, std::move(call)));
  if (SkinInfo* old = Find(oldSkin); old && oldSkin != GameConstant::DefType) old->ClearSprite();
}

// --- The shop ---

void Skin::OnEnable() { priceText->text = Join(m_SkinPrice); }

void Skin::SkinState(bool unlock) {
  m_Use->SetActive(unlock);
  m_Unlock->SetActive(!unlock);
  m_Red->SetActive(!unlock && Saved()->SkinMeetBuyCondition(m_Type));
  worn->SetActive(m_Type == Saved()->UseSkinType());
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

REGISTER_ENUM(SkinType, unkown, DAY, NIGHT, Crop, Crystal, Flat);
REGISTER_RECORD(SkinInfo, m_Type, m_Price);
REGISTER(ConfigeManager, m_ConfigList);
REGISTER(Skin, m_Use, m_Unlock, m_Red, worn, m_Type, m_SkinPrice, priceText, UseSkin, UnlockSkin);
REGISTER(StorePanel, m_SkinRoot, OnClickClose);

}  // namespace merge2048
