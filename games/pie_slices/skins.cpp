// The skins: which there are, which are unlocked, and how the others are.
#include "games/pie_slices/run.h"
#include "hub_services/ads/ads.h"

namespace slices {

namespace ads = kivora::ads;

const Ref<Sprite>& MainController::CurrentSliceSprite() const {
  const size_t skin = size_t(Prefs::CurrentSliceItem());
  return sliceCollection[skin < sliceCollection.size() ? skin : 0];
}

void MainController::ChangeCurrentSliceSprite(int skin) {
  const int before = Prefs::CurrentSliceItem();
  Prefs::SetCurrentSliceItem(skin);
  for (int changed : {before, skin}) UpdateSliceItemUI(changed);
  for (const Ref<Slot>& slot : slots) slot->SetSliceSprite(CurrentSliceSprite());
  for (const Ref<Slice>& slice : {currentSlice, nextSlice}) {
    if (slice) slice->SetSprite(CurrentSliceSprite());
  }
}

void MainController::CreateSliceCollection() {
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

void MainController::UpdateSliceItemUI(int skin) {
  Ref<Object> item = collectionContent->Child(Join("Item_", skin));
  if (!item) return;
  const bool isUnlocked = Prefs::IsSliceUnlocked(skin);
  item->Child("Face/Slice")->SetActive(isUnlocked);
  item->Child("Face/AdIcon")->SetActive(!isUnlocked);
  item->Child("Face/WatchAdRemainder")->SetActive(!isUnlocked);
  item->Child("Face/WatchAdRemainder")->Get<Text>()->text = Join(Prefs::NumAdRemainder(skin));
  item->Child("Chosen")->SetActive(skin == Prefs::CurrentSliceItem());
}

void MainController::OnCollectionItemClick(int skin) {
  Log("## CLICK ", skin);
  PlayButton();
  if (Prefs::IsSliceUnlocked(skin)) {
    OnCollectionBackClick();
    return ChangeCurrentSliceSprite(skin);
  }
  if (!ads::RewardedVideoLoaded())
    return Toast::instance->ShowMessage("Ad is not available at the moment", 1.5f);
  ads::ShowRewardedVideo([controller = Ref(this), skin](bool watched) {
    if (!watched) return;
    Prefs::UnlockSlice(skin);
    if (controller) controller->UpdateSliceItemUI(skin);
  });
}

int MainController::UnlockNextSlice() {
  for (int skin = 0; skin < int(sliceCollection.size()); ++skin) {
    if (Prefs::IsSliceUnlocked(skin)) continue;
    Prefs::UnlockSlice(skin);
    UpdateSliceItemUI(skin);
    return skin;
  }
  return -1;
}

void MainController::ShowUnlockedSlice(int skin) {
  justUnlockedSlice_ = skin;
  sliceUnlockedScene->Open();
  sliceImage->ApplyAngle(0);
  sliceImage->SetSprite(sliceCollection[size_t(skin)]);
}

void MainController::OnUseItClick() {
  ChangeCurrentSliceSprite(justUnlockedSlice_);
  OnLaterClick();
}
void MainController::OnLaterClick() {
  PlayButton();
  sliceUnlockedScene->Close();
}

}  // namespace slices
