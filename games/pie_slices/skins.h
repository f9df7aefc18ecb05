// The looks of the slices: which are unlocked, which is in use, and how the others are earned.
#pragma once

#include "games/pie_slices/board.h"

namespace slices {

// The screen with all skins, and the window that presents a new one.
class SliceCollection : public Component {
 public:
  Ref<Board> board;
  std::vector<Ref<Sprite>> sliceCollection;
  Ref<Object> collectionScreen;
  Ref<Object> collectionItem, collectionContent;  // the template of an entry, and where they go
  Ref<Popup> sliceUnlockedScene;
  Ref<Slice> sliceImage;  // the skin that has just been unlocked

  int UnlockNextSlice();  // its number, or -1 when all are
  void ShowUnlockedSlice(int skin);

  void OnCollectionButtonClick();
  void OnCollectionBackClick();
  void OnCollectionItemClick(int skin);
  void OnUseItClick();
  void OnLaterClick() { sliceUnlockedScene->Close(); }
  void OnStart() override;

 private:
  void CreateSliceCollection();
  void UpdateSliceItemUI(int skin);
  void ChangeCurrentSliceSprite(int skin);
  const Ref<Sprite>& CurrentSliceSprite() const;
  int justUnlockedSlice_ = 0;
};

}  // namespace slices
