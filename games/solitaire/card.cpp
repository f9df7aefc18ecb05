#include "games/solitaire/card.h"

#include "engine/draw/screen.h"
#include "games/solitaire/card_controller.h"
#include "games/solitaire/hint_views.h"
#include "games/solitaire/settings.h"
#include "games/solitaire/skins.h"

namespace SolitaireVelisk {

using enum CardPlaceType;

void CardConstructor::Construct(Suits suit, Ranks rank) {
  suit_ = suit;
  rank_ = rank;
  ShowPictures();
  ThemeManager::instance->onCardFaceSkinChanged.Add(this, &CardConstructor::ShowPictures);
}

void CardConstructor::ShowPictures() {
  const CardFaces& faces = ThemeManager::instance->curFace();
  _imageCard->sprite = faces.GetSpriteCard(suit_, rank_);
  _imageBack->sprite = faces.cardBackSprite();
}

void CardConstructor::SetOpenState(bool isOpen) {
  _objClosed->SetActive(!isOpen);
  _imageCard->SetEnabled(isOpen);
  _caster->takesTouches = isOpen;
}

void Card::SetCard(Suits suit, Ranks rank) {
  data_ = {suit, rank};
  if (!_cc) _cc = object->GetBelow<CardConstructor>();
  object->SetName("Card_" + NameOf(suit) + "_" + NameOf(rank));
  _cc->Construct(suit, rank);
  _cc->SetOpenState(false);
}

// --- Lying, flying, turning over ---

void Card::LieAt(const Rest& rest, float delay) {
  constexpr float kNear = 0.5f;
  const bool isOtherPile = rest.type != rest_.type || rest.id != rest_.id;
  const bool isOnItsWay = isMovingNow() && rest.at == rest_.at;
  rest_ = rest;
  _placeType = rest.type;
  if (isInHand()) return;

  Turn(rest.isOpen, delay);
  if (isOnItsWay) return;
  if (!isMovingNow() && Distance(at_, rest.at) <= kNear) return Land();
  if (isOtherPile) {
    state_ = rest.type == FOUNDATION ? State::kRises : State::kFlies;
    isDealt_ = cc()->isDealingCards();
  } else if (!isMovingNow()) {
    state_ = state_ == State::kLetGo ? State::kFlies : State::kShifts;
  }
  from_ = at_;
  flown_ = -delay;
  if (flipped_ < 0) flipped_ = -delay;  // one that still waited goes now, too
  SetGlow(false);
}

void Card::Hurry() {
  flown_ = std::max(flown_, 0.0f);
  flipped_ = std::max(flipped_, 0.0f);
}

void Card::LieAtOnce() {
  lift_ = tilt_ = 0;
  flipped_ = pulse_ = 1;
  data_.isOpen = rest_.isOpen;
  _cc->SetOpenState(rest_.isOpen);
  Land();
}

void Card::Turn(bool isOpen, float delay) {
  if (data_.isOpen == isOpen) return;
  data_.isOpen = isOpen;
  // Turned back before the other side was seen: it goes on from there.
  flipped_ = flipped_ < 1 ? std::min(1 - flipped_, 1.0f) : -delay;
}

void Card::TurnOver(float step) {
  if (flipped_ >= 1) return;
  flipped_ = flipped_ < 0 ? std::min(flipped_ + step, 0.0f) : std::min(flipped_ + step / _flipTime, 1.0f);
  if (flipped_ >= 0.5f && _cc->isOpenNow() != data_.isOpen) _cc->SetOpenState(data_.isOpen);
}

void Card::Fly(float step) {
  if (!isMovingNow()) return;
  if (flown_ < 0) {
    flown_ = std::min(flown_ + step, 0.0f);
    return;
  }
  SetOrder(rest_.order + (state_ == State::kShifts ? kLying : kFlying));
  const float perSecond = rest_.type == WASTE ? 1 / cc()->_waste->timeMove : _moveSpeed;
  flown_ = std::min(flown_ + step * perSecond, 1.0f);
  at_ = Mix(from_, rest_.at, Eased(Ease::kOutCubic, flown_));
  if (flown_ < 1) return;
  if (state_ == State::kRises) ShowBurst();
  Land();
}

void Card::Land() {
  state_ = State::kRests;
  at_ = rest_.at;
  SetOrder(kLying + rest_.order);
  _cc->_lip->color.a = rest_.hasLip ? 1 : 0;
  Show();
}

void Card::ShowBurst() {
  const Ref<Object>& burst = data_.suit == Suits::HEART     ? _prefabHeartsParticles
                             : data_.suit == Suits::SPADE   ? _prefabSpadesParticles
                             : data_.suit == Suits::DIAMOND ? _prefabDiamondsParticles
                                                            : _prefabClubsParticles;
  if (!isDealt_) cc()->PlayLanding(data_.rank);  // those of a stored table come all at once
  if (!burst) return;
  Ref<Object> effect = PoolManager::Get(burst);
  effect->SetPosition(object->Position());
  effect->SetLocalScale(object->Parent()->LocalScale());  // wide windows have larger cards
  effect->SetActive(true);
}

void Card::FlyOff(Vec2 velocity, float seconds) {
  state_ = State::kLeaves;
  flyOffVelocity_ = velocity;
  flyOffSeconds_ = seconds;
  SetOrder(kFlying + rest_.order);
  _cc->_lip->color.a = 1;
}

bool Card::isStill() const {
  return state_ == State::kRests && flipped_ >= 1 && pulse_ >= 1 && lift_ <= 0 && tilt_ == 0;
}

void Card::OnFrame() {
  if (isPressed()) FollowPointer();
  const float step = Time().step;
  if (isStill() || step <= 0) return;  // where no time passes, what takes none is 0 / 0
  if (state_ == State::kLeaves) {
    at_ += flyOffVelocity_ * step;
    flyOffSeconds_ -= step;
    if (flyOffSeconds_ <= 0) state_ = State::kRests;
  }
  Fly(step);
  TurnOver(step);
  constexpr float kPulseTime = 0.2f;
  pulse_ = std::min(pulse_ + step / kPulseTime, 1.0f);
  lift_ = MoveTowards(lift_, isInHand() ? 1 : 0, step / _liftTime);
  if (!isHold()) tilt_ = MoveTowards(tilt_, 0, 60 * step);
  Show();
}

void Card::Show() {
  constexpr float kPulse = 0.25f;
  const float size = (1 + (_scaleHold - 1) * lift_) * (1 + kPulse * (1 - std::abs(2 * pulse_ - 1)));
  const float width = flipped_ > 0 && flipped_ < 1 ? std::abs(2 * flipped_ - 1) : 1;
  object->SetLocalPosition(Vec3(at_ + Vec2{0, _liftHold * lift_}));
  object->SetLocalScale({size * width, size, size});
  object->SetLocalAngle(tilt_);
  if (_shadow) _shadow->SetActive(lift_ > 0);
}

Routine Card::Shake() {
  co_await Until([this] { return state_ == State::kRests; });
  for (float most = shake_intensity; most > 0 && state_ == State::kRests; most -= shake_decay * Time().step) {
    Show();
    object->Move({Dice().Float(-most, most), 0, 0});
    co_await NextFrame();
  }
  Show();
}

void Card::OnDestroy() { run_.clear(); }

// --- In the player's hand ---

Vec2 Card::Pointer() const { return Touches().Pointer().LocalOn(*object->Parent()); }

void Card::OnPress(const Touch& touch) {
  // A tap that shortens the deal means no card, and the second of a double tap means the one that has just
  // left, not the one that lay below it. Either may still begin to drag.
  constexpr double kDoubleTap = 0.25;
  isTapMeant_ = !cc()->isDealingCards() && (touch.taps < 2 || Time().now - cc()->lastMoveTime >= kDoubleTap);
  cc()->ShortenDeal();
  if (!cc()->isCanGrab(*this)) return;
  pressedSince_ = Time().realNow;
  grip_ = at_ - Pointer();
  run_ = cc()->RunFrom(*this);
  runOffsets_.clear();
  for (size_t i = 0; i < run_.size(); ++i) {
    Card& card = *run_[i];
    runOffsets_.push_back(card.rest_.at - rest_.at);
    card.state_ = State::kCarried;
    card._cc->_lip->color.a = 1;
    card.SetOrder(kHeld + int(i));
    card.SetGlow(false);
  }
  state_ = State::kPressed;
}

void Card::FollowPointer() {
  const Touch& touch = Touches().Pointer();
  constexpr float kLiftedBy = 0.02f;  // of the screen
  const bool isDragged = SettingsController::instance->sett_isDragCard.value();
  const float moved = ((touch.position - touch.pressPosition) / App::Current().screen->Size()).Length();
  if ((isDragged && moved > kLiftedBy) || Time().realNow - pressedSince_ >= _clickTime)
    state_ = State::kLifted;
  if (isHold() && isDragged) {
    const Vec2 before = std::exchange(at_, Pointer() + grip_);
    constexpr float kMostTilt = 7;
    const float wanted = std::clamp((before.x - at_.x) * 0.35f, -kMostTilt, kMostTilt);
    if (run_.size() == 1) tilt_ = Mix(tilt_, wanted, 0.2f);
  }
  const float size = 1 + (_scaleHold - 1) * lift_;
  for (size_t i = 1; i < run_.size(); ++i) run_[i]->at_ = at_ + runOffsets_[i] * size;
}

void Card::OnRelease(const Touch& touch) {
  if (!isPressed()) return;
  FollowPointer();
  const bool wasHold = isHold();
  for (const Ref<Card>& card : run_) card->state_ = State::kLetGo;
  if (!touch.isCancelled) wasHold ? Dropped() : Clicked();
  run_.clear();
  cc()->ArrangePlaces();
}

void Card::Clicked() {
  if (!isTapMeant_ || !SettingsController::instance->sett_isTapToMove.value()) return;
  std::optional<Holder> to = FindMoveForCard(cc()->game().Cards(), data_);
  if (to && cc()->DropCardTo(this, *to)) return;
  cc()->OnCantMoveCard();
  if (pulse_ >= 1) pulse_ = 0;  // one that goes on is not cut short
}

// Where the finger is counts first, then what lies below the card: one held by its edge may lie on the next
// pile while the finger is still on its own.
void Card::Dropped() {
  const Vec2 size = object->Size();
  std::vector<Vec2> points{Touches().Pointer().position};
  for (Vec2 part : {Vec2{0, 0}, {0, 0.4f}, {-0.45f, 0.4f}, {0.45f, 0.4f}, {-0.45f, -0.4f}, {0.45f, -0.4f}}) {
    points.push_back(Camera::Main()->ToScreen(object->Parent()->ToWorld(Vec3(at_ + size * part))));
  }
  bool isRefused = false;
  for (const Vec2& point : points) {
    Ref<CardCaster> below = cc()->Cast(point, run_);
    if (!below) continue;
    Ref<CardPlaceable> handler = below->Handler();
    if (handler && cc()->isOnSamePile(*this, handler->AsHolder())) {
      if (&point == &points.front()) continue;
      break;  // put back
    }
    if (below->OnCardDroppedOn(this)) return;
    isRefused = isRefused || (handler && handler->AsHolder().isCard);  // empty places say nothing
  }
  if (isRefused) cc()->OnCantMoveCard();
}

// --- Hints ---

void Card::SetGlow(bool isGlow) {
  if (_glowObject && (isGlow || this->isGlow()))
    _glowObject->SetGlow(isGlow, _secToDisableGlow, cc()->LengthOfRunFrom(*this));
}
bool Card::isGlow() const { return _glowObject && _glowObject->object->IsActive(); }

REGISTER(CardConstructor, _imageCard, _imageBack, _lip, _objClosed, _caster, _canvas);
REGISTER(Card, _flipTime, _clickTime, _scaleHold, _liftHold, _liftTime, _moveSpeed, _secToDisableGlow,
         shake_intensity, shake_decay, _cc, _glowObject, _shadow, _prefabHeartsParticles,
         _prefabSpadesParticles, _prefabDiamondsParticles, _prefabClubsParticles, Flip, ShakeCard);

}  // namespace SolitaireVelisk
