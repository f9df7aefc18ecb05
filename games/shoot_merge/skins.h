// The looks of the game: where their pictures are, and the shop that sells them.
#pragma once

#include "games/shoot_merge/screens/panel.h"

namespace merge2048 {

std::string NameOf(SkinType type);  // "DAY": also the name of its folder

// A look. Pictures that it lacks are those of the first one.
class SkinInfo {
 public:
  SkinType m_Type = GameConstant::DefType;
  int m_Price = 0;  // coins; 0: everybody has it

  SkinType Type() const { return m_Type; }
  int Price() const { return m_Price; }
  Ref<Sprite> GetSpriteByName(const std::string& name);
  bool IsLoad() const { return isLoad_; }  // it has pictures of its package
  void AddSprite(const Ref<Sprite>& sprite);
  void ClearSprite();

 private:
  std::map<std::string, Ref<Sprite>> m_SpriteDic;  // of its package, and those that were asked for
  bool isLoad_ = false;
};

class ConfigeManager : public SingletonMono<ConfigeManager> {
 public:
  std::vector<SkinInfo> m_ConfigList;  // in the order of the shop
  int success = 0;                     // 1: the packages of the first look have been read

  void Init();
  const std::vector<SkinInfo>& Config() const { return m_ConfigList; }
  // In the look that is used now; none when there is no such picture.
  Ref<Sprite> GetSpriteByName(const std::string& name);
  Ref<Sprite> GetValueIcon(int value) { return GetSpriteByName(Join(value)); }
  // Gives all pictures below an object that have one in the present look that one.
  void Dress(const Ref<Object>& root);

  // A picture of the screen at the end of this frame, kept as a file. `callback` always follows.
  void CaptureScreenshot(Action callback);
  const Ref<Sprite>& WinTexture() const { return m_WinTexture; }

  // --- Looks in packages of their own ---
  bool IsABComplete() const { return true; }
  void Startload() { Run(startload()); }
  void LoadNewSkinAB(SkinType oldSkin, SkinType newSkin, Action call);

 private:
  SkinInfo* Find(SkinType type);
  Routine MyCaptureScreenshot();
  void WriteResultToLocal(const Picture& picture);
  Routine startload();
  Routine loadAndUnload(SkinType type, Action call);

  std::map<SkinType, SkinInfo*> m_ConfigDic;
  Action m_CallBack;
  Ref<Sprite> m_WinTexture;
  std::vector<Ref<Package>> bundles_;
};

}  // namespace merge2048
