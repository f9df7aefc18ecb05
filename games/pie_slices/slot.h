// A plate that pieces are laid on.
#pragma once

#include "games/pie_slices/rules.h"

namespace slices {

// Its first child is its inside, whose children mark the six places; pieces that rest here follow them.
class Slot : public Component {
 public:
  Ref<Animator> anim;          // trigger "onClick"
  Ref<Object> addScorePrefab;  // the label of a burst
  Ref<Object> sliceExplosion;  // thrown out of each place
  Event<> onChosen;

  Places isFilled{};
  std::vector<Ref<Slice>> slices;  // a piece on its way here has its places already, and is not among them

  bool HasMove(const Turn& turn) const { return Fits(turn, isFilled); }
  bool IsFull() const { return std::all_of(isFilled.begin(), isFilled.end(), std::identity()); }
  Ref<Object> Inside() const { return object->Child(0); }
  void Receive(const Ref<Slice>& slice);

  void AddScoreEffect();
  void Explode(float delay);
  void Clear();

  std::vector<SliceData> GetData() const;
  // `make` gives the picture of each piece.
  void SetData(const std::vector<SliceData>& pieces, const std::function<Ref<Slice>(const Turn&)>& make);
  void SetSliceSprite(const Ref<Sprite>& skin);

  void OnTap(const Touch&) override { onChosen(); }
};

}  // namespace slices
