#include "games/shoot_merge/spare/scene_parts.h"

#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"
#include "games/shoot_merge/skins.h"

namespace merge2048 {

namespace {

std::string LanguageName(LanguageEnum language) {
  switch (language) {
    case LanguageEnum::ChineseSimplified:
      return "ChineseSimplified";
    case LanguageEnum::ChineseTraditional:
      return "ChineseTraditional";
    default:
      return "English";
  }
}

}  // namespace

void FunctionBtns::Refresh() {
  m_Audio->SetActive(Saved()->Audio());
  m_NOAudio->SetActive(!Saved()->Audio());
  m_Shake->SetActive(Saved()->PhoneShake());
  m_NOShake->SetActive(!Saved()->PhoneShake());
  m_Audio->SetLocalPosition({});
  m_NOAudio->SetLocalPosition({});
}

void MoneyAnimManager::OnCreate() {
  SingletonMono::OnCreate();
  m_Money->object->SetActive(false);
  m_GetMoney->object->SetActive(false);
}

void MoneyAnimManager::OnDisable() {
  for (const Ref<Text>& text : {m_Money, m_GetMoney}) {
    if (!text) continue;
    Tween::FinishAll(text->object);
    text->object->SetActive(false);
  }
}

void MoneyAnimManager::ShowAddMoney(int num) {
  if (GameUIManager::instance->IsUIState(EUIWindow::Home)) Float(m_HomeMoney, num, homeStartPos, homeEndPos);
  else Float(m_Money, num, allStartPos, allEndPos);
}

void MoneyAnimManager::ShowDoubleMoney(int num) {
  Float(m_GetMoney, num, startPos, endPos);
  Float(m_Money, num, allStartPos, allEndPos);
}

void MoneyAnimManager::Float(const Ref<Text>& text, int num, Vec3 from, Vec3 to) {
  Tween::StopAll(text->object);
  text->text = Join("+", num);
  text->object->SetLocalPosition(from);
  text->object->SetActive(true);
  if (const Ref<Object> above = text->object->Parent(); above && above->Get<Text>())
    text->color = above->Get<Text>()->color;
  text->color = text->color.WithAlpha(0);
  Tween::MoveLocalTo(text->object, to, Duration)->After(DelayShowTime);
  Tween::FadeTo(text, 1, Duration)->With(inEase)->After(DelayShowTime)->Then([this, text] {
    Tween::FadeTo(text, 0, Duration)->With(outEase)->Then([text] { text->object->SetActive(false); });
  });
}

void ScreenAdapt::OnStart() {
  constexpr float kTall = 1140, kMadeFor = 1136;
  if (const float height = m_Parent->Size().y; height > kTall) m_Mine->SetLocalScale(kMadeFor / height);
}

void Reskin::onReskin() {
  ConfigeManager::instance->Init();
  for (const Ref<Image>& image : object->GetAllBelow<Image>()) {
    if (!image->sprite) continue;
    if (Ref<Sprite> picture = GetSpriteByName(image->sprite->ShortName())) image->sprite = picture;
  }
}

Ref<Sprite> Reskin::GetSpriteByName(const std::string& name) const {
  const auto load = [&](const std::string& look) {
    return LoadedResources()->Load<Sprite>(Join("UI/", look, "/", name));
  };
  const Ref<Sprite> picture = load(NameOf(skinType));
  return picture ? picture : load("day");
}

Ref<Sprite> LocalizedPicture::Picture() const {
  const std::string name = Join(spriteName, "_", LanguageName(Localization::instance->CurrentLanguage()));
  return LoadedResources()->Load<Sprite>(Join(path.empty() ? "UI" : path, "/", name));
}
void LocalizationImage::OnChangeLanguage() {
  if (const Ref<Image> image = Get<Image>()) image->sprite = Picture();
}
void LocalizationSpriteRenderer::OnChangeLanguage() {
  if (const Ref<SpriteView> view = Get<SpriteView>()) view->sprite = Picture();
}

REGISTER(FunctionBtns, m_NOShake, m_Shake, m_Audio, m_NOAudio, Refresh);
REGISTER(MoneyAnimManager, Duration, m_GetMoney, m_Money, m_HomeMoney, startPos, endPos, allStartPos,
         allEndPos, homeStartPos, homeEndPos, inEase, outEase, ShowAddMoney, ShowDoubleMoney);
REGISTER(TextSpacing, _textSpacing);
REGISTER(ScreenAdapt, m_Parent, m_Mine);
REGISTER(Reskin, skinType, onReskin);
REGISTER_ENUM(ItemType, None, start, game);
REGISTER_ENUM(ItemFunc, None, slow, add, distance, stop, horizontal, one);
REGISTER_RECORD(ShootItem, key, Position, Effectdetail, value, Price);
REGISTER_RECORD(ShootItemJson, Data);
REGISTER(LocalizationImage, path, spriteName);
REGISTER(LocalizationSpriteRenderer, path, spriteName);

}  // namespace merge2048
