// What a hint shows on the table: a glow around the card, and its ghost on the way to where it should go.
#pragma once

#include "engine/core/curve.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "games/solitaire/framework.h"

namespace SolitaireVelisk {

class Card;

// Stands on the glowing ring of a card; its upper edge stays, the lower one reaches down over the cards that
// lie on the card.
class CardGlow : public Component {
 public:
  void SetGlow(bool isGlow, float seconds, float reach);

 private:
  float designedHeight_ = 0;
};

// Lies above resting cards and below those that move.
class CardDummyVisual : public Component {
 public:
  static constexpr int kMostCards = 13;  // from the king to the ace

  Ref<Image> _image;  // the first card; copied for those that lie on it
  Ref<Group> _group;
  float _duration = 0.6f;
  float _fadeTime = 0.3f;
  Curve _curve = Curve::FromEase(Ease::kInOutCubic);

  // All places in the table's units.
  void Play(const std::vector<Ref<Card>>& run, Vec2 to);
  void Play(const Ref<Sprite>& back, Vec2 from, Vec2 to);  // a covered card

 private:
  void Start(Vec2 from, Vec2 to);
  Image& Slot(int index);
  Routine Fly();
  std::vector<Ref<Image>> slots_;
  Vec2 _v1, _v2;
};

}  // namespace SolitaireVelisk
