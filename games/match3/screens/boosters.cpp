#include "games/match3/screens/boosters.h"

#include "games/match3/screens/shop.h"
#include "games/match3/screens/tutorial.h"

namespace duvovorarevuvuvi {

namespace {
constexpr int kFromLevel[] = {7, 15, 12, 18, 25};  // the level that brings each booster, by BOOSTER_TYPE
}  // namespace

// --- The bar ---

void Booster::OnStart() {
  GameData::instance->onChanged.Add(this, &Booster::Show);
  Show();
}

void Booster::Show() {
  const int armed = int(board->booster);
  for (int i = 0; i < int(boosters.size()); ++i) {
    const BoosterPlace& place = *boosters[size_t(i)];
    place.object->SetActive(LevelLoader::instance->level >= kFromLevel[i]);
    place.Get<Button>()->interactable = armed == 0 || armed == i + 1;
    place.active->SetActive(armed == i + 1);
    place.amount->text = Join((*GameData::instance).*OfferOf(BOOSTER_TYPE(i + 1)).count);
  }
}

void Booster::BoosterClick(int check) {
  board->WhenSettled([this, check] {
    if ((*GameData::instance).*OfferOf(BOOSTER_TYPE(check)).count < 1) return ShowPopup(check);
    if (board->booster == BOOSTER_TYPE::NONE) ActiveBooster(check);
    else CancelBooster();
  });
}

void Booster::ShowPopup(int check) {
  board->state = GAME_STATE::OPENING_POPUP;
  boosters.at(size_t(check) - 1)->popup->OpenPopup();
}

void Booster::ActiveBooster(int check) {
  board->booster = BOOSTER_TYPE(check);
  Show();
  if (Help::instance) Help::instance->ShowNext(HelpCue::kBooster);
}

void Booster::CancelBooster() {
  ForgetChoice();
  board->booster = BOOSTER_TYPE::NONE;
  Show();
}

void Booster::BoosterComplete() {
  const BoosterOffer& used = OfferOf(board->booster);
  CancelBooster();
  const Ref<GameData> data = GameData::instance;
  if ((*data).*used.count > 0) data->Save(used.count, (*data).*used.count - 1);
}

// --- On the board ---

void Booster::DestroyBoosterItems(const Ref<Item>& item) {
  const BOOSTER_TYPE type = board->booster;
  if (type == BOOSTER_TYPE::OVEN_BREAKER) {
    if (item->Movable()) ChooseForOven(item);
    return;
  }
  if (!item->Destroyable() || (type == BOOSTER_TYPE::RAINBOW_BREAKER && !item->IsCookie())) return;
  board->HideHint();
  BoosterComplete();
  const Ref<AudioManager> audio = AudioManager::instance;
  std::vector<Node*> cells;
  if (type == BOOSTER_TYPE::SINGLE_BREAKER) {
    audio->SingleBoosterAudio();
    cells = {item->node};
  } else if (type == BOOSTER_TYPE::ROW_BREAKER) {
    audio->RowBoosterAudio();
    for (int j = 0; j < board->column(); ++j) cells.push_back(board->GetNode(item->node->i, j));
  } else if (type == BOOSTER_TYPE::COLUMN_BREAKER) {
    audio->ColumnBoosterAudio();
    for (int i = 0; i < board->row(); ++i) cells.push_back(board->GetNode(i, item->node->j));
  } else {
    audio->RainbowBoosterAudio();
    board->DestroyItemsSameColor(item->color);
  }
  if (!cells.empty()) board->Work(HitCells(std::move(cells)));
  if (Help::instance) Help::instance->Hide();
}

Routine Booster::HitCells(std::vector<Node*> cells) {
  constexpr float kBetween = 0.1f;  // seconds
  for (const Node* cell : cells) {
    if (cell->item && !cell->item->destroying) board->Hit(*cell->item);
    co_await Seconds(kBetween);
  }
}

// --- The oven: two pieces change places, wherever they lie ---

void Booster::ChooseForOven(const Ref<Item>& item) {
  board->HideHint();
  if (item == ovenTouchItem && Touches().Pointer().taps % 2 == 0) return;  // a double click chooses it once
  AudioManager::instance->ButtonClickAudio();
  if (item == ovenTouchItem) return ForgetChoice();
  Mark(*item->node);
  if (!ovenTouchItem) {
    ovenTouchItem = item;
    return;
  }
  AudioManager::instance->OvenBoosterAudio();
  if (Help::instance) Help::instance->Hide();
  board->Work(DestroyOvenBooster(ovenTouchItem, item));
}

void Booster::ForgetChoice() {
  if (!ovenTouchItem) return;
  Unmark(*ovenTouchItem->node);
  ovenTouchItem = nullptr;
  board->Hint();  // there was none meanwhile
}

Routine Booster::DestroyOvenBooster(Ref<Item> first, Ref<Item> second) {
  const float seconds = Configure::instance->swapTime;
  Tween::MoveLocalTo(first->object, second->node->LocalPosition(), seconds)->With(Ease::kLinear);
  Tween::MoveLocalTo(second->object, first->node->LocalPosition(), seconds)->With(Ease::kLinear);
  co_await Seconds(seconds);
  Unmark(*second->node);
  BoosterComplete();
  board->ExchangeItems(*first->node, *second->node);
}

void Booster::Mark(Node& node) { node.ovenActive = chosen->CopyAt(node.LocalPosition(), board->object); }
void Booster::Unmark(Node& node) {
  if (node.ovenActive) node.ovenActive->Destroy();
}

REGISTER(BoosterPlace, active, amount, popup);
REGISTER(Booster, board, boosters, chosen, BoosterClick);

}  // namespace duvovorarevuvuvi
