// Things that a scene can put on its objects. The scene of this game does without them.
#pragma once

#include "games/shoot_merge/texts.h"

namespace merge2048 {

// The same switches, always seen.
class FunctionBtns : public Component {
 public:
  Ref<Object> m_NOShake, m_Shake, m_Audio, m_NOAudio;
  void Refresh();
};

// "+25" floats from one place to another.
class MoneyAnimManager : public SingletonMono<MoneyAnimManager> {
 public:
  static constexpr float DelayShowTime = 1;
  float Duration = 1;
  Ref<Text> m_GetMoney, m_Money, m_HomeMoney;
  Vec3 startPos, endPos, allStartPos, allEndPos;
  Vec3 homeStartPos{-220, 0, 0}, homeEndPos{-180, 0, 0};
  Ease inEase = Ease::kOutQuart, outEase = Ease::kInQuart;

  void ShowAddMoney(int num);
  void ShowDoubleMoney(int num);
  void OnCreate() override;
  void OnDisable() override;

 private:
  void Float(const Ref<Text>& text, int num, Vec3 from, Vec3 to);
};

// Sets the letters of the text on its object apart.
class TextSpacing : public Component {
 public:
  float _textSpacing = 0;
  void OnEnable() override { OnLateFrame(); }
  void OnLateFrame() override { Get<Text>()->letterSpacing = _textSpacing; }
  void OnDisable() override { Get<Text>()->letterSpacing = 0; }
};

// Shrinks a thing on a screen that is taller than the one it was made for.
class ScreenAdapt : public Component {
 public:
  Ref<Object> m_Parent, m_Mine;  // what is measured, and what shrinks
  void OnStart() override;
};

// Dresses everything below it in one look, whatever the player uses.
class Reskin : public Component {
 public:
  SkinType skinType = GameConstant::DefType;
  void onReskin();
  Ref<Sprite> GetSpriteByName(const std::string& name) const;
};

// A record of a table of items, Json/Item: ReadJson::GetT<ShootItemJson>("Item").
enum class ItemType { None, start, game };  // offered before a game, or in it
enum class ItemFunc { None, slow, add, distance, stop, horizontal, one };
struct ShootItem {
  int key = 0;
  ItemType Position = ItemType::None;
  ItemFunc Effectdetail = ItemFunc::None;
  float value = 0;  // of the effect, such as its seconds
  int Price = 0;    // coins
};
using ShootItemJson = DataJsonBase<ShootItem>;

// Pictures are named by what they show and their language: "title_English".
class LocalizedPicture : public LocalizedThing {
 public:
  std::string path, spriteName;  // the folder; empty: UI

 protected:
  Ref<Sprite> Picture() const;
};
class LocalizationImage : public LocalizedPicture {
 public:
  void OnChangeLanguage() override;
};
class LocalizationSpriteRenderer : public LocalizedPicture {
 public:
  void OnChangeLanguage() override;
};

}  // namespace merge2048
