// What is seen and heard of the board.
#include "engine/draw/particles.h"
#include "games/match3/board/run.h"
#include "games/match3/configure.h"
#include "games/match3/pictures.h"

namespace duvovorarevuvuvi {
namespace {

// What lies over what.
struct Order {
  enum { kTiles, kBorders, kWaffles, kFalling, kPieces, kLifted, kCages, kEffects };
};
constexpr int kAboveScreens = 5;  // the sorting layer of what flies to the goals

constexpr float kPictureCell = 1.34f;  // the cell that the pictures are drawn for, in world units
constexpr float kPictureScale = Field::NodeSize() / kPictureCell;

void SetPicture(const Ref<SpriteView>& view, const std::string& name) {
  view->sprite = Picture(name);
  if (view->sprite) view->size = view->sprite->WorldSize() * kPictureScale;
}

Ref<Object> Show(std::string name, const std::string& picture, Vec3 place, int order,
                 const Ref<Object>& parent) {
  const Ref<Object> shown = Object::Create(std::move(name), parent);
  shown->SetLocalPosition(place);
  const Ref<SpriteView> view = shown->Add<SpriteView>();
  view->sortingOrder = order;
  SetPicture(view, picture);
  return shown;
}

// --- The rim around the tiles ---

struct Side {
  const char* name;
  int down, right;
};
constexpr Side kTop{"top", -1, 0}, kBottom{"bottom", 1, 0}, kLeft{"left", 0, -1}, kRight{"right", 0, 1};
struct Rim {
  const char* folder;
  Side side, first, second;  // the sides that follow at its two ends
};
constexpr Rim kRims[] = {{"Top", kTop, kLeft, kRight},
                         {"Bottom", kBottom, kLeft, kRight},
                         {"Left", kLeft, kTop, kBottom},
                         {"Right", kRight, kTop, kBottom}};

// How a rim goes on at its end: around the neighbour, straight on, or around the own corner.
std::string EndOfRim(const Node& node, const Side& side, const Side& end) {
  const auto isTile = [&](int down, int right) {
    const Node* other = node.Neighbor(down, right);
    return other && other->CanStoreItem();
  };
  if (isTile(side.down + end.down, side.right + end.right)) return Join(end.name, "_bevel");
  return isTile(end.down, end.right) ? side.name : Join(end.name, "_corner");
}

void ShowRims(const Node& node, const Ref<Object>& tile, float fromMiddle) {
  for (const Rim& rim : kRims) {
    const Node* beside = node.Neighbor(rim.side.down, rim.side.right);
    if (beside && beside->CanStoreItem()) continue;
    const std::string name = Join(rim.side.name, "_", EndOfRim(node, rim.side, rim.first), "_",
                                  EndOfRim(node, rim.side, rim.second));
    const Vec3 place = Vec3{float(rim.side.right), -float(rim.side.down)} * fromMiddle;
    Show(name, Join("tiles/", rim.folder, "/", name), place, Order::kBorders, tile);
  }
}

// --- What is seen and heard of a piece that goes; in the order of Explosion ---

struct Look {
  void (AudioManager::*sound)();  // of cookies: their waves
  Ref<Object> Board::*effect;
  int stripes = 0;  // of light, at right angles
  float degrees = 0, width = 1;
};
constexpr auto kLine = &AudioManager::ColRowBreakerExplodeAudio;
constexpr Look kLooks[] = {{nullptr, &Board::burst},
                           {&AudioManager::GingerbreadExplodeAudio, &Board::burst},
                           {&AudioManager::RockCandyExplodeAudio, &Board::burst},
                           {&AudioManager::MarshmallowExplodeAudio, &Board::crumbs},
                           {&AudioManager::ChocolateExplodeAudio, &Board::crumbs},
                           {&AudioManager::CollectibleExplodeAudio, nullptr},
                           {&AudioManager::RainbowExplodeAudio, &Board::shimmer},
                           {&AudioManager::BombExplodeAudio, &Board::blast},
                           {kLine, &Board::burst, 1},
                           {kLine, &Board::burst, 1, 90},
                           {kLine, &Board::burst, 2},
                           {kLine, &Board::burst, 2, 45},
                           {kLine, &Board::burst, 1, 0, 3},
                           {kLine, &Board::burst, 1, 90, 3}};

std::string PictureName(WAFFLE_TYPE waffle) { return Join("items/waffle_", int(waffle)); }

}  // namespace

// --- Cells ---

void Board::OnCells() {
  constexpr float kBoxBelow = 0.76f;
  for (Node& node : nodes) {
    const Vec3 place = node.LocalPosition();
    node.object = Object::Create(Join("Node ", node.OrderOnBoard()), object);
    if (node.CanStoreItem()) {
      const bool isLight = node.tile == TILE_TYPE::LIGHT_TILE;
      const Ref<Object> tile =
          Show("Tile", isLight ? "tiles/LightTile" : "tiles/DarkTile", place, Order::kTiles, node.object);
      ShowRims(node, tile, borderPosition);
      const Ref<Object> mask = Object::Create("Mask", node.object);
      mask->SetLocalPosition(place);
      const Ref<SpriteMask> shape = mask->Add<SpriteMask>();
      shape->sprite = Picture("tiles/mask");
      shape->fromOrder = shape->toOrder = Order::kFalling;
    }
    if (node.waffle != WAFFLE_TYPE::NONE)
      Show("Waffle", PictureName(node.waffle), place, Order::kWaffles, node.object);
    if (node.cage != CAGE_TYPE::NONE) Show("Cage", "items/cage_1", place, Order::kCages, node.object);
    if (level->Has(TARGET_TYPE::COLLECTIBLE) && IsExit(node)) {
      Show("Box", "items/collectible_box", place - Vec3{0, kBoxBelow}, Order::kBorders, node.object);
    }
  }
}

void Board::OnWaffle(Node& node) {
  AudioManager::instance->WaffleExplodeAudio();
  ShowEffect(crumbs, node.object->Child("Waffle")->Position());
  if (node.waffle == WAFFLE_TYPE::NONE) node.object->Child("Waffle")->Destroy();
  else SetPicture(node.object->Child("Waffle")->Get<SpriteView>(), PictureName(node.waffle));
}

void Board::OnCage(Node& node) {
  AudioManager::instance->CageExplodeAudio();
  const int color = node.item ? CookieColor(node.item->type) : 0;
  if (color) ShowEffect(burst, node.object->Child("Cage")->Position(), color);
  node.object->Child("Cage")->Destroy();
}

// --- Pieces ---

void Board::OnMade(Item& item) {
  item.object =
      Show("Item", PictureName(item.type), item.node->LocalPosition(), Order::kPieces, item.node->object);
}
void Board::OnBecame(Item& item) { SetPicture(item.object->Get<SpriteView>(), PictureName(item.type)); }
void Board::OnMoved(Item& item) { item.object->SetParent(item.node->object); }

void Board::Lift(Item& item, bool isUp) {
  item.object->Get<SpriteView>()->sortingOrder = isUp ? Order::kLifted : Order::kPieces;
}

// It grows when a finger takes it.
void Board::PickUp(Item& item) {
  Lift(item, true);
  Tween::ScaleTo(item.object, 1.08f, 0.08f)->Named("PickUp");
}
void Board::PutDown(Item& item) {
  if (!item.object || item.destroying) return;
  Lift(item, false);
  Tween::StopAll(item.object, "PickUp");
  Tween::ScaleTo(item.object, 1, 0.14f)->With(Ease::kOutBack)->Named("PickUp");
}

// --- Falls ---

void Board::DropItems() {
  for (Item* item : GetListItems()) {
    if (!item->dropping) Fall(*item);
  }
}

void Board::Fall(Item& item) {
  constexpr float kNearEnough = 0.1f;
  const Vec3 place = item.object->LocalPosition(), home = item.node->LocalPosition(), way = place - home;
  std::vector<Vec3> path = std::exchange(item.dropPath, {});
  if (path.empty() && std::abs(way.x) <= kNearEnough && std::abs(way.y) <= kNearEnough) return;
  // From above it first falls straight onto its path.
  while (!path.empty() && place.y > path.front().y + kNearEnough) {
    path.insert(path.begin(), path.front() + Vec3{0, NodeSize()});
  }
  item.dropping = true;
  ++droppingItems;
  item.object->Get<SpriteView>()->masking = SpriteView::Masking::kVisibleInside;
  item.object->Get<SpriteView>()->sortingOrder = Order::kFalling;
  const float seconds = way.y * Configure::instance->dropTime / NodeSize();
  const TweenRef fall = path.empty() ? Tween::MoveLocalTo(item.object, home, seconds)
                                     : Tween::MoveAlong(item.object, std::move(path), seconds);
  fall->With(Ease::kLinear)->Then([this, kept = Ref<Item>(&item)] { Land(*kept); });
}

void Board::Land(Item& item) {
  if (!std::exchange(item.dropping, false)) return;
  --droppingItems;
  Fall(item);  // on, if its cell has changed meanwhile
  if (item.dropping) return;
  item.object->SetLocalPosition(item.node->LocalPosition());
  item.object->Get<SpriteView>()->masking = SpriteView::Masking::kNone;
  Lift(item, false);
  AudioManager::instance->DropAudio();
  Tween::ScaleTo(item.object, Vec3{1.08f, 0.92f, 1}, 0.05f)->Then([object = item.object] {
    Tween::ScaleTo(object, 1, 0.12f);
  });
}

// --- Effects ---

Ref<Object> Board::ShowEffect(const Ref<Object>& effect, Vec3 place, int color) {
  if (!effect) return nullptr;
  const Ref<Object> shown = PoolManager::Get(effect);
  shown->SetPosition(place);
  for (const Ref<Drawable>& part : shown->GetAllBelow<Drawable>()) {
    if (color) part->color = ColorOfPieces(color);
    if (const Ref<Particles> particles = part.As<Particles>(); particles && color && effect == burst) {
      particles->sprites = {outlines.at(size_t(color - 1))};
    }
  }
  shown->SetActive(true);
  return shown;
}

// A line of light over the whole board, at an angle from the vertical.
void Board::ShowStripe(const Item& item, float degrees, float width) {
  constexpr float kStretch = 0.12f, kThin = 0.25f, kLength = 2.2f, kAlpha = 0.8f;
  const Ref<Object> shown = ShowEffect(stripe, item.object->Position(), CookieColor(item.type));
  if (!shown) return;
  shown->Get<SpriteView>()->color.a = kAlpha;
  shown->SetAngle(degrees);
  shown->SetLocalScale({width, 0.1f, 1});
  Tween::ScaleTo(shown, Vec3{width, kLength, 1}, kStretch)->Then([shown, kThin = kThin] {
    Tween::ScaleTo(shown, Vec3{0, kLength, 1}, kThin)->Then([shown] { shown->SetActive(false); });
  });
}

void Board::Hear(void (AudioManager::*sound)()) {
  const Ref<AudioManager> audio = AudioManager::instance;
  ((*audio).*sound)();
}

void Board::OnExplode(Item& item, Explosion explosion) {
  const Look& look = kLooks[size_t(explosion)];
  if (look.sound) Hear(look.sound);
  else AudioManager::instance->CookieCrushAudio(dropTime);
  if (look.effect) ShowEffect(this->*look.effect, item.object->Position(), item.color);
  for (int i = 0; i < look.stripes; ++i) ShowStripe(item, look.degrees + 90 * float(i), look.width);
}

void Board::OnEarned(Item& item) {
  if (!item.nextSound) return;
  if (item.next == ITEM_TYPE::COOKIE_RAINBOW) AudioManager::instance->RainbowAudio();
  else if (IsLineBreaker(item.next)) AudioManager::instance->ColRowBreakerAudio();
  else AudioManager::instance->BombBreakerAudio();
}

void Board::OnScored() {
  const bool isNewStar = star < int(level->scoreStar.size()) && score >= level->scoreStar[size_t(star)];
  if (isWon_ && isNewStar) SaveLevelInfo();  // whoever leaves during the firework has it
  if (!UITop) return;
  UITop->UpdateProgressBar(score);
  UITop->UpdateScoreAmount(score);
}

// --- Gingerbread ---

void Board::OnBaked(Item& item) {
  AudioManager::instance->GingerbreadAudio();
  if (item.IsCookie()) ShowEffect(burst, item.object->Position(), item.color);
}

void Board::OnClimbed(Item& item, Item& passed) {
  Lift(item, true);
  const float seconds = Configure::instance->swapTime;
  Tween::MoveLocalTo(passed.object, passed.node->LocalPosition(), seconds)->With(Ease::kLinear);
  Tween::MoveLocalTo(item.object, item.node->LocalPosition(), seconds)
      ->With(Ease::kLinear)
      ->Then([this, kept = Ref<Item>(&item)] {
        if (kept) Lift(*kept, false);
      });
}

void Board::OnEscaped(Item&) { AudioManager::instance->GingerbreadExplodeAudio(); }

// --- What counts for a goal flies to it ---

void Board::OnCollected(int target, const Node& from) {
  if (IsLevelCompleted()) KeepWin();
  if (UITarget) Run(CollectItemAnim(target, from.LocalPosition()));
}

// The player's turn waits for it: a touch hurries it, also one that holds the next piece already.
Routine Board::CollectItemAnim(int target, Vec3 from) {
  constexpr float kEnd = 0.4f, kHurried = 0.3f;
  float pace = 2 + 0.25f * float(++flyingItems);
  const Ref<Object> shown =
      Show("Flying", duvovorarevuvuvi::PictureName(level->targets[size_t(target)]), from, 0, nullptr);
  shown->Get<SpriteView>()->sortingLayer = kAboveScreens;
  const TARGET_TYPE type = level->targets[size_t(target)].type;
  shown->SetLocalScale(type == TARGET_TYPE::WAFFLE || type == TARGET_TYPE::CAGE ? 0.75f : 1);
  const Rect seen = Camera::Main()->VisibleWorld();
  const float aside = std::clamp(from.x + asides_.Float(-2, 2), seen.x, seen.x + seen.width) - from.x;
  const float dip = asides_.Float(-1, 0);
  for (float s = 0; s < kEnd; s += Time().step / pace) {
    if (touchedItem_ || Touches().WentDown()) pace = kHurried;
    const auto at = [&](float start, float end, float detour) {
      return Curve({{0, start}, {kEnd / 2, start + detour}, {kEnd, end}}).At(s);
    };
    const Vec3 to = UITarget->Icon(target + 1)->object->Position();  // elsewhere in a window of another size
    shown->SetPosition({at(from.x, to.x, aside), at(from.y, to.y, dip)});
    co_await NextFrame();
  }
  AudioManager::instance->CollectTargetAudio();
  UITarget->UpdateTargetAmount(target + 1);
  shown->Destroy();
  --flyingItems;
}

}  // namespace duvovorarevuvuvi
