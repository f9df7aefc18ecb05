#include "games/shoot_merge/skins.h"

#include "engine/draw/screen.h"
#include "engine/store/files.h"
#include "games/shoot_merge/game_manager.h"
#include "games/shoot_merge/saved.h"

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

void SkinInfo::AddSprite(const Ref<Sprite>& sprite) {
  m_SpriteDic[sprite->ShortName()] = sprite;
  isLoad_ = true;
}
void SkinInfo::ClearSprite() {
  m_SpriteDic.clear();
  isLoad_ = false;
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
  if (!skin) return nullptr;
  if (Ref<Sprite> picture = skin->GetSpriteByName(name)) return picture;
  SkinInfo* first = Find(GameConstant::DefType);  // its package may have some that its folder lacks
  return first ? first->GetSpriteByName(name) : nullptr;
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

REGISTER_ENUM(SkinType, unkown, DAY, NIGHT, Crop, Crystal, Flat);
REGISTER_RECORD(SkinInfo, m_Type, m_Price);
REGISTER(ConfigeManager, m_ConfigList, Startload);

}  // namespace merge2048
