#include "games/pie_slices/skins.h"

#include "games/pie_slices/screens.h"
#include "hub_services/ads/ads.h"
#include "kits/arcade/screens.h"

namespace slices {

namespace ads = kivora::ads;

void SliceCollection::OnStart() {
  Prefs::UnlockSlice(0);
  CreateSliceCollection();
  board->SetSliceSprite(CurrentSliceSprite());
}

const Ref<Sprite>& SliceCollection::CurrentSliceSprite() const {
  const size_t skin = size_t(Prefs::CurrentSliceItem());
  return sliceCollection[skin < sliceCollection.size() ? skin : 0];
}

void SliceCollection::ChangeCurrentSliceSprite(int skin) {
  const int before = Prefs::CurrentSliceItem();
  Prefs::SetCurrentSliceItem(skin);
  for (int changed : {before, skin}) UpdateSliceItemUI(changed);
  board->SetSliceSprite(CurrentSliceSprite());
}

// --- All skins ---

void SliceCollection::CreateSliceCollection() {
  for (int skin = 0; skin < int(sliceCollection.size()); ++skin) {
    Ref<Object> item = collectionItem->Copy(collectionContent);
    item->SetName(Join("Item_", skin));
    Ref<Slice> slice = item->GetBelow<Slice>();
    slice->ApplyAngle(0);
    slice->SetSprite(sliceCollection[size_t(skin)]);
    item->Get<Button>()->onClick.Add(this, [this, skin] { OnCollectionItemClick(skin); });
    UpdateSliceItemUI(skin);
  }
}

void SliceCollection::UpdateSliceItemUI(int skin) {
  Ref<Object> item = collectionContent->Child(Join("Item_", skin));
  if (!item) return;
  const bool isUnlocked = Prefs::IsSliceUnlocked(skin);
  item->Child("Face/Slice")->SetActive(isUnlocked);
  item->Child("Face/AdIcon")->SetActive(!isUnlocked);
  item->Child("Face/WatchAdRemainder")->SetActive(!isUnlocked);
  item->Child("Face/WatchAdRemainder")->Get<Text>()->text = Join(Prefs::NumAdRemainder(skin));
  item->Child("Chosen")->SetActive(skin == Prefs::CurrentSliceItem());
}

void SliceCollection::OnCollectionButtonClick() {
  arcade::ShowPage(collectionScreen, true, kScreenFade);
  CUtils::ShowInterstitialAd();
}
void SliceCollection::OnCollectionBackClick() { arcade::ShowPage(collectionScreen, false, kScreenFade); }

void SliceCollection::OnCollectionItemClick(int skin) {
  Log("## CLICK ", skin);
  if (Prefs::IsSliceUnlocked(skin)) {
    OnCollectionBackClick();
    return ChangeCurrentSliceSprite(skin);
  }
  if (!ads::RewardedVideoLoaded())
    return Toast::instance->ShowMessage("Ad is not available at the moment", 1.5f);
  ads::ShowRewardedVideo([collection = Ref(this), skin](bool watched) {
    if (!watched) return;
    Prefs::UnlockSlice(skin);
    if (collection) collection->UpdateSliceItemUI(skin);
  });
}

// --- A new one ---

int SliceCollection::UnlockNextSlice() {
  for (int skin = 0; skin < int(sliceCollection.size()); ++skin) {
    if (Prefs::IsSliceUnlocked(skin)) continue;
    Prefs::UnlockSlice(skin);
    UpdateSliceItemUI(skin);
    return skin;
  }
  return -1;
}

void SliceCollection::ShowUnlockedSlice(int skin) {
  justUnlockedSlice_ = skin;
  sliceUnlockedScene->Open();
  sliceImage->ApplyAngle(0);
  sliceImage->SetSprite(sliceCollection[size_t(skin)]);
}

void SliceCollection::OnUseItClick() {
  ChangeCurrentSliceSprite(justUnlockedSlice_);
  OnLaterClick();
}

REGISTER(SliceCollection, board, sliceCollection, collectionScreen, collectionItem, collectionContent,
         sliceUnlockedScene, sliceImage, OnCollectionButtonClick, OnCollectionBackClick, OnUseItClick,
         OnLaterClick);

}  // namespace slices
