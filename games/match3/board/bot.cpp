#include "games/match3/board/bot.h"

#include <algorithm>

namespace duvovorarevuvuvi {
namespace {

// What a swap would lead to. Pieces that fall in have colours that match nothing.
class Foresight : public Field {
 public:
  explicit Foresight(const Field& seen) {
    level = seen.level;
    dice = &dice_;
    state = seen.state;
    moveLeft = seen.moveLeft;
    targetLeft = seen.targetLeft;
    nodes = seen.nodes;
    for (Node& node : nodes) {
      node.board = this;
      node.object = nullptr;
      if (!node.item) continue;
      const Ref<Item> copy = New<Item>();
      copy->board = this;
      copy->node = &node;
      copy->type = node.item->type;
      copy->color = node.item->color;
      node.item = copy;
    }
  }

  void Swap(Node& a, Node& b) {
    Node &from = nodes[size_t(a.OrderOnBoard())], &to = nodes[size_t(b.OrderOnBoard())];
    const Ref<Item> dragged = from.item, other = to.item;
    ExchangeItems(from, to);
    CompleteSwap(*dragged, *other);
    Settle();
  }

 private:
  int NewColor() override {
    isNew_ = true;
    return level->usingColors.front();
  }
  void OnMade(Item& item) override {
    if (std::exchange(isNew_, false)) item.color = ++newest_;
  }
  Random dice_{1};
  bool isNew_ = false;
  int newest_ = 100;
};

// How near a piece is to where collectibles leave the board: falling is cheap, a step aside needs a match.
double WayOut(const Field& field, const Node& node) {
  double nearest = 14;
  for (const Node& exit : field.nodes) {
    if (exit.i >= node.i && exit.CanStoreItem() && field.IsExit(exit)) {
      nearest = std::min(nearest, (exit.i - node.i) + 2.5 * std::abs(exit.j - node.j));
    }
  }
  return nearest;
}

double Share(const Field& field, size_t k, double amount) {
  return field.targetLeft[k] > 0 ? amount / std::max(4, field.level->targets[k].amount) : 0;
}

// What lies ready on a board.
double Prospects(const Field& field) {
  double worth = 0;
  for (const Item* item : field.GetListItems()) {
    if (IsSpecial(item->type)) {
      worth += item->IsRainbow() ? 7 : IsLineBreaker(item->type) ? 2.5 : 3;
      for (size_t k = 0; k < kTargets; ++k) {
        if (field.level->targets[k].type == GoalOf(*item)) worth += Share(field, k, 60);
      }
    } else if (item->IsCollectible()) {
      for (size_t k = 0; k < kTargets; ++k) {
        const Target& target = field.level->targets[k];
        const bool isWanted = target.type == TARGET_TYPE::COLLECTIBLE && target.color == item->color;
        if (isWanted) worth -= Share(field, k, 12 * WayOut(field, *item->node));
      }
    }
  }
  return worth;
}

// What still stands in the way, goal or not.
int Obstacles(const Field& field) {
  int count = 0;
  for (const Node& node : field.nodes) {
    count += node.cage != CAGE_TYPE::NONE;
    if (node.item && node.item->IsChocolate())
      count += int(node.item->type) - int(ITEM_TYPE::CHOCOLATE_1_LAYER) + 1;
    if (node.item && (node.item->IsRockCandy() || node.item->IsMarshmallow())) ++count;
  }
  return count;
}

double Gain(const Field& before, const Field& after) {
  double gain = after.IsLevelCompleted() ? 100 : 0;
  for (size_t k = 0; k < kTargets; ++k) {
    gain += Share(before, k, 100 * (before.targetLeft[k] - after.targetLeft[k]));
  }
  return gain + Prospects(after) - Prospects(before) + 1.2 * (Obstacles(before) - Obstacles(after)) +
         double(after.score) / 200;
}

struct Choice {
  Node *from, *to;
  double worth;
  std::shared_ptr<Foresight> after;
};

std::vector<Choice> Choices(Field& field, Random* eyes) {
  constexpr double kOverlooked = 0.3;
  std::vector<Choice> choices;
  for (Node& node : field.nodes) {
    for (Node* other : {node.RightNeighbor(), node.BottomNeighbor()}) {
      if (!other || !field.IsMove(node, *other)) continue;
      if (eyes && !choices.empty() && eyes->Chance(kOverlooked)) continue;
      const auto after = std::make_shared<Foresight>(field);
      after->Swap(node, *other);
      choices.push_back({&node, other, Gain(field, *after), after});
    }
  }
  std::sort(choices.begin(), choices.end(),
            [](const Choice& a, const Choice& b) { return a.worth > b.worth; });
  return choices;
}

// A whole level at once.
class QuickGame : public Field {
 public:
  QuickGame(const Level& played, uint64_t seed) : chance_(seed) {
    GenerateBoard(played, chance_);
    GenerateNoMatches();
    state = GAME_STATE::WAITING_USER_SWAP;
  }

  bool PlayMove() {
    const auto swap = BestSwap(*this, chance_);
    if (!swap) return false;
    const Ref<Item> dragged = swap->first->item, other = swap->second->item;
    BeginTurn();
    dropTime = 1;
    --moveLeft;
    ExchangeItems(*swap->first, *swap->second);
    CompleteSwap(*dragged, *other);
    Settle();
    if (moveLeft == 0 || IsLevelCompleted()) return true;
    if (MoveGingerbread()) Settle();
    if (GenerateGingerbread()) Settle();
    return true;
  }

  void Finish() {
    constexpr int kMost = 150;
    dropTime = 1;
    state = GAME_STATE::PRE_WIN_AUTO_PLAYING;
    Pieces cookies = GetListItems();
    std::erase_if(cookies, [](const Item* item) { return !item->IsCookie(); });
    chance_.Shuffle(cookies);
    cookies.resize(std::min(cookies.size(), size_t(moveLeft)));
    for (Item* cookie : cookies) {
      cookie->SetRandomNextType();
      cookie->Destroy(false);
    }
    DestroyMarked();
    for (int fired = 0; fired < kMost; ++fired) {
      Pieces specials = GetListItems();
      std::erase_if(specials, [](const Item* item) { return !IsSpecial(item->type); });
      if (specials.empty()) return Settle();
      Hit(*chance_.Pick(specials));
      DestroyMarked();
      Drop();
    }
  }

 private:
  Random chance_;
};

}  // namespace

std::optional<std::pair<Node*, Node*>> BestSwap(Field& field, Random& chance) {
  constexpr size_t kThoughtOver = 6;
  std::vector<Choice> choices = Choices(field, &chance);
  if (choices.empty()) return std::nullopt;
  choices.resize(std::min(choices.size(), kThoughtOver));
  for (Choice& choice : choices) {
    choice.worth += chance.Double();
    if (choice.after->IsLevelCompleted()) continue;
    const std::vector<Choice> next = Choices(*choice.after, nullptr);
    if (!next.empty()) choice.worth += 0.6 * next.front().worth;
  }
  const auto best = std::max_element(choices.begin(), choices.end(),
                                     [](const Choice& a, const Choice& b) { return a.worth < b.worth; });
  return std::pair(best->from, best->to);
}

Outcome PlayLevel(const Level& level, int moves, uint64_t seed) {
  constexpr int kMostDeals = 20;
  QuickGame game(level, seed);
  game.moveLeft = moves;
  Outcome outcome;
  while (game.moveLeft > 0 && !game.IsLevelCompleted()) {
    if (game.PlayMove()) continue;
    if (++outcome.deals > kMostDeals || !game.NoMoveRegenerate()) break;
    game.Settle();
  }
  outcome.isWon = game.IsLevelCompleted();
  outcome.moves = moves - game.moveLeft;
  if (outcome.isWon) game.Finish();
  outcome.score = game.score;
  return outcome;
}

}  // namespace duvovorarevuvuvi
