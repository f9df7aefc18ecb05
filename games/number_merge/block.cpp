#include "games/number_merge/block.h"

#include <algorithm>

#include "engine/ui/image.h"
#include "games/number_merge/effects.h"
#include "games/number_merge/sounds.h"

namespace mergeblock {

// --- Pictures ---

namespace {
constexpr float kEnlarged = 1.25f;  // blocks on the board, against their pictures
constexpr int kLastPicture = 60;
const std::map<std::string, std::string> kPaths{{"NumberIcon", "Sprites/Box/Tile_Number"}};

// Names in a package have small letters only.
std::string KeyOf(std::string name) {
  for (char& letter : name) letter = char(std::tolower(letter));
  return name;
}

Ref<Sprite> Named(const char* prefix, int number) {
  number = std::clamp(number, 1, kLastPicture);
  return DynamicUISpriteManager::Instance()->BaseNameAndTypeGetSprite(
      "NumberIcon", Join(prefix, number < 10 ? "0" : "", number));
}
}  // namespace

void DynamicUISpriteManager::LoadSprite() {
  for (const auto& [type, path] : kPaths) {
    if (spriteDic.contains(type)) continue;
    for (const Ref<Sprite>& sprite : ResourcesLoader::instance->LoadAll<Sprite>(path)) {
      sprite->texture->enlarged = kEnlarged;
      if (!spriteDic[type].try_emplace(KeyOf(sprite->ShortName()), sprite).second)
        Log("dySpriteDic中已经存在：", sprite->ShortName(), "这个Key了");
    }
  }
}

Ref<Sprite> DynamicUISpriteManager::BaseNameAndTypeGetSprite(const std::string& type,
                                                             const std::string& name) {
  LoadSprite();
  auto sprite = spriteDic[type].find(KeyOf(name));
  return sprite == spriteDic[type].end() ? nullptr : sprite->second;
}

Ref<Sprite> NumberPicture(int number) { return Named("Num_", number); }
Ref<Sprite> HighlightPicture(int number) { return Named("NumHighlight_", number); }
Ref<Sprite> CardPicture(int number) {
  return DynamicUISpriteManager::Instance()->BaseNameAndTypeGetSprite(
      "NumberIcon", Join("Num_", number > 0 ? "+" : "", number));
}

// --- Blocks ---

MergeItemCtrl::MergeItemCtrl(const Block& block, Ref<Object> effectFrame)
    : BaseCtrl(EntityKind::kMergeItem),
      Number(block.number),
      isDiamond(block.isDiamond),
      effectFrame(std::move(effectFrame)) {}

void MergeItemCtrl::OnBegin() {
  image = gameobject->Get<Image>();
  highLight = gameobject->Child("HighLight")->Get<Image>();
  button = gameobject->Get<Button>();
  diamond = gameobject->Child("Diamond");
  gameobject->Add<MergeRaycast>()->mergeItem = this;
  ShowNumber();
  SetHighLight(false);
  SetDiamond(isDiamond);
  uIAnimator->RunAnimation("Init");
}

void MergeItemCtrl::OnRelease() {
  gameobject->Get<MergeRaycast>()->DestroyNow();
  button->onClick.Clear();
}

void MergeItemCtrl::ShowNumber() {
  image->sprite = NumberPicture(Number);
  highLight->sprite = HighlightPicture(Number);
}

void MergeItemCtrl::SetHighLight(bool isLit) { highLight->object->SetActive(isLit); }
void MergeItemCtrl::SetDiamond(bool has) { diamond->SetActive(isDiamond = has); }
void MergeItemCtrl::SetButtonClick(std::function<void()> action) { button->onClick.Add(std::move(action)); }

void MergeItemCtrl::MergeNumber() {
  ++Number;
  SoundManage::Instance()->PlayShock();
  ShowNumber();
  uIAnimator->RunAnimation("Expand");
}

Routine MergeItemCtrl::MergeNumber(int number) {
  Number += number;
  if (Number < 1) co_return;  // it is about to go
  co_await uIAnimator->Played("Narrow");
  ShowNumber();
  PlayMergeEffect(Number, gameobject, effectFrame);
  co_await uIAnimator->Played("Expand");
}

REGISTER(MergeRaycast);

}  // namespace mergeblock
