#include "games/solitaire/card_controller.h"

#include "engine/draw/screen.h"
#include "games/solitaire/ads.h"
#include "games/solitaire/deal.h"
#include "games/solitaire/hints.h"
#include "games/solitaire/screens.h"
#include "games/solitaire/settings.h"
#include "games/solitaire/sounds.h"
#include "games/solitaire/way_on.h"

namespace SolitaireVelisk {
namespace {

using enum CardPlaceType;

void AskForInterstitial(const std::string& what) { AdNetworksManagerScore::instance->ShowInterstitial(what); }

}  // namespace

// --- Life ---

void CardController::AwakeSingleton() {
  if (!_hand) _hand = Find<CardsHand>();
  if (!_waste) _waste = Find<CardsWaste>();
  _saver = std::make_unique<CardsSaver>(store_);
  _moves = std::make_unique<ValueInt>("movescounter");
  _movesBest = std::make_unique<ValueInt>("movescounterBest");
  _points = std::make_unique<ValueInt>("points");
  _pointsBest = std::make_unique<ValueInt>("pointsBest");
  _timeCounter = std::make_unique<TimeCounter>(false, false, true);
  game_.pointsForWin = _pointsForWin;
  game_.pointsOnFoundation = _pointsOnFoundation;
  game_.pointsOnFoundationRemove = _pointsOnFoundationRemove;
  game_.pointsOnMove = _pointsOnMove;
  game_.moves = _moves->value();
  game_.movesBest = _movesBest->value();
  game_.points = _points->value();
  game_.pointsBest = _pointsBest->value();
  game_.SetPlayableInWaste(_isCanGrabOnlyFirstCard ? 1 : _waste->_visible + 1);
  TellHub();  // whoever comes with an older save has won some already
}

// Its tile shows the best score.
void CardController::TellHub() { PlayerPrefsManager::SetInt("pointsBest", _pointsBest->value()); }

void CardController::OnStart() {
  for (size_t i = 0; i < _places.size(); ++i) _places[i]->id = int(i);
  for (size_t i = 0; i < _foundations.size(); ++i) _foundations[i]->id = int(i);
  _fitter->Fit();
  MakeCards();
  _fitter->onFitted.Add(this, [this] {
    if (_isDealingCards && !areCardsGathered_) DealAtOnce();
    else if (!isWon_) ArrangeAtOnce();
  });
  GameplayController::instance->onStateChanged.Add(this, [this](GameState) { UpdateClock(); });
  if (!LoadLevel()) {
    UIController::instance->CheckShowTutorial();
    GenerateNewLevelLastType();
  }
  hub->onReturnBegins.Add(this, &CardController::OnMainMenu);
}

void CardController::MakeCards() {
  for (const CardData& data : NewDeck()) {
    Ref<Object> object = _cardPrefab->Copy(_fitter->object);
    Ref<Card> card = object->Get<Card>();
    card->SetCard(data.suit, data.rank);
    object->SetActive(true);
    cards_.push_back(card);
  }
  ArrangeAtOnce();
}

// Any touch is enough for who doesn't want to see the whole deal; a button that it presses finds all cards
// there.
void CardController::OnFrame() {
  if (Touches().WentDown()) ShortenDeal();
}

void CardController::OnAway(bool away) {
  UpdateClock();
  if (away) Save();
}

// The clock runs while the player can play.
void CardController::UpdateClock() {
  const bool isPlaying = GameplayController::instance->state() == GameState::PLAYING;
  if (isPlaying && !App::Current().IsAway() && !_isDealingCards && !isWon_) _timeCounter->Start();
  else _timeCounter->Stop();
}

// The clock is kept running: it counts the time in the catalogue.
void CardController::OnMainMenu() {
  hub->onReturnBegins.Remove(this, &CardController::OnMainMenu);
  Save();
}

// --- Deals ---

void CardController::DisposeLevel() {
  constexpr double kOpening = 5;
  if (Time().now > kOpening) AskForInterstitial("");
}

void CardController::_GenerateNewLevel(bool isRandom, int randomizingAmount) {
  Log("### _GenerateNewLevel    rnd:", isRandom ? "True" : "False", "  anmt:", randomizingAmount);
  const Dice dice = [](int count) { return engine::Dice().Below(count); };
  const std::vector<CardData> deal = isRandom ? ShuffledDeal(dice) : PartlyOrderedDeal(dice);
  DataManager::instance->SetBool("_lastGameMode", isRandom);
  _saver->SaveDraw(deal);
  Begin(deal);
}

void CardController::LoadLastDraw() {
  Log("### LoadLastDraw");
  const std::vector<CardData> deal = _saver->LoadLastDraw();
  if (deal.empty()) GenerateNewLevelLastType();
  else Begin(deal);
}

void CardController::Begin(const std::vector<CardData>& deal) {
  StopRoutines();
  HintController::instance->StopAutoMove();
  _isAutoCompleteDismissed = false;
  if (!isWon_ && game_.IsGameCompleted()) CountWin();  // the player was faster than its celebration
  _timeCounter->Stop();
  _timeCounter->Reset();
  DisposeLevel();
  game_.Deal(deal);
  ShowCounters();
  const bool wereCardsAway = std::exchange(isWon_, false);
  Save();
  HintsCountController::instance->ResetCount();

  _isDealingCards = areCardsGathered_ = true;
  wereCardsAway ? ArrangeAtOnce() : ArrangePlaces();
  deal_ = Run(ArrangeCards(false));
}

// Beside the stock, or in front of the player when other cards are about to lie there.
Vec2 CardController::PlaceOfDeck() const {
  if (game_.Cards().Waste().empty()) return _waste->position();
  return _places[_places.size() / 2]->position() - Vec2{0, 3 * (_fitter->card.y + _fitter->gap.y)};
}

Routine CardController::ArrangeCards(bool isStored) {
  constexpr double kGathering = 0.3;
  if (isCardMoving()) co_await Seconds(kGathering);
  co_await Until([this] { return !isPanelOpen(); });  // a new player reads the lesson first
  areCardsGathered_ = false;
  AudioController::instance->PlayShuffle(true);
  const float seconds = isStored ? TakeTurnsInPiles() : TakeTurnsInDeal();
  ArrangePlaces();
  co_await Seconds(seconds);
  EndDeal();
}

// Row by row, then the stock.
float CardController::TakeTurnsInDeal() {
  constexpr float kRest = 0.5f;
  int turn = 0;
  auto deal = [&](const CardData& card) { delays_[size_t(IndexOf(card))] = float(turn++) * _dealStep; };
  for (int row = 0; row < kPlaces; ++row) {
    for (int place = row; place < kPlaces; ++place) deal(game_.Cards().Place(place)[size_t(row)]);
  }
  for (const CardData& card : game_.Cards().Hand()) deal(card);
  return float(turn) * _dealStep + kRest;
}

// The foundations together, then each column, then waste and stock card by card.
float CardController::TakeTurnsInPiles() {
  const Table& table = game_.Cards();
  int turn = 0;
  auto lay = [&](const CardData& card) { delays_[size_t(IndexOf(card))] = float(turn) * _dealStep; };
  for (int id = 0; id < kFoundations; ++id) std::ranges::for_each(table.Foundation(id), lay);
  for (int id = 0; id < kPlaces; ++id) {
    ++turn;
    std::ranges::for_each(table.Place(id), lay);
  }
  for (const Pile* pile : {&table.Waste(), &table.Hand()}) {
    for (const CardData& card : *pile) {
      ++turn;
      lay(card);
    }
  }
  return float(turn + 1) * _dealStep;
}

void CardController::ShortenDeal() {
  if (_isDealingCards && !isPanelOpen()) DealAtOnce();
}

void CardController::DealAtOnce() {
  deal_->Stop();
  areCardsGathered_ = false;
  ArrangePlaces();
  HurryCards();
  EndDeal();
}

void CardController::HurryCards() {
  recyclingUntil_ = 0;
  for (const Ref<Card>& card : cards_) card->Hurry();
}

void CardController::EndDeal() {
  _isDealingCards = false;
  lastMoveTime = Time().now;
  check_ = Run(CheckGameEnd());
  if (!isPanelOpen()) GameplayController::instance->SetState(GameState::PLAYING);
  UpdateClock();
}

// --- Keeping ---

bool CardController::LoadLevel() {
  Log("### LoadLevel");
  const SavedData saved = _saver->LoadSaveData();
  if (!game_.Restore(saved)) {
    Log(saved.TotalCards() == 0 ? "LOAD NULL!!" : "LOAD INVALID DATA");
    return false;
  }
  DisposeLevel();
  _timeCounter->Stop();
  _isDealingCards = areCardsGathered_ = true;
  ArrangeAtOnce();
  deal_ = Run(ArrangeCards(true));
  return true;
}

// A won table is stored as an empty one, and stays so.
void CardController::Save() {
  lastSaveTime_ = Time().now;
  _timeCounter->Save(game_.IsGameCompleted());
  if (!isWon_) _saver->Save(game_.Saved());
}

// --- Moves ---

bool CardController::isCheckActionAllowed() const {
  return !_isDealingCards && !isWon_ && !HintController::instance->isAutoMover() &&
         GameplayController::instance->state() != GameState::GAMEOVER;
}

bool CardController::isCanGrab(const Card& card) const {
  return isCheckActionAllowed() && game_.Cards().isCanGrab(card.GetData());
}

bool CardController::DropCardTo(const Ref<Card>& card, const Holder& to) {
  if (isWon_ || !game_.DropCardTo(card->GetData(), to)) return false;
  CardMoved();
  AfterChange();
  if (game_.IsGameCompleted() || Time().now - lastSaveTime_ > _autoSaveDelay) Save();
  return true;
}

int CardController::cardsInDraw() const {
  return SettingsController::instance->sett_isThreeCardMove.value() ? _waste->_visible + 1 : 1;
}

// While the waste is being turned over, a tap brings the rest of it at once.
void CardController::DrawFromStock() {
  if (!isCheckActionAllowed()) return;
  if (Time().now < recyclingUntil_) return HurryCards();
  constexpr float kBetweenDraws = 0.3f, kBetweenRecycled = 0.1f;
  const int wanted = cardsInDraw();
  const size_t before = game_.Cards().Waste().size();
  switch (game_.TapStock(wanted)) {
    case Game::StockTap::kNothing:
      return;
    case Game::StockTap::kDrawn: {
      const Pile& waste = game_.Cards().Waste();
      for (size_t i = before; i < waste.size(); ++i)
        delays_[size_t(IndexOf(waste[i]))] = float(i - before) * kBetweenDraws;
      CardMoved();
      for (int i = 1; i < wanted; ++i) After(float(i) * kBetweenDraws, [this] { CardMoved(); });
      break;
    }
    case Game::StockTap::kRecycled: {
      const Pile& stock = game_.Cards().Hand();
      for (size_t i = 0; i < stock.size(); ++i)
        delays_[size_t(IndexOf(stock[i]))] = float(i + 1) * kBetweenRecycled;
      recyclingUntil_ = Time().now + float(stock.size()) * kBetweenRecycled;
      CardMoved();
      AskForInterstitial("midgame");
      AudioController::instance->PlayShuffle(false);
      break;
    }
  }
  AfterChange();
}

bool CardController::isUndoPossible() const {
  return !isWon_ && !HintController::instance->isAutoMover() && game_.isUndoPossible();
}

void CardController::Undo() {
  if (!isCheckActionAllowed() || !game_.Undo()) return OnCantMoveCard();
  AudioController::instance->PlaySound(_sndUndo);
  AfterChange();
}

void CardController::CardMoved() {
  AudioController::instance->PlaySound(_sndMoveCard);
  AskForInterstitial("midgame");
}

void CardController::OnCantMoveCard() { AudioController::instance->PlaySound(_sndCantMoveCard); }
void CardController::PlayLanding(Ranks rank) { AudioController::instance->PlayOnFoundation(rank); }

void CardController::AfterChange() {
  lastMoveTime = Time().now;
  _saver->SaveChange(game_.Saved());
  ShowCounters();
  ArrangePlaces();
  if (check_) check_->Stop();
  check_ = Run(CheckGameEnd());
}

void CardController::ShowCounters() {
  auto show = [](ValueInt& shown, int value) {
    if (shown.value() != value) shown.SetValue(value);
  };
  show(*_moves, game_.moves);
  show(*_points, game_.points);
  show(*_movesBest, game_.movesBest);
  show(*_pointsBest, game_.pointsBest);
}

// --- The end ---

Routine CardController::CheckGameEnd() {
  constexpr double kAfterMove = 1, kBeforeQuestion = 0.5;
  auto isQuiet = [this] {
    return isCheckActionAllowed() && GameplayController::instance->state() == GameState::PLAYING &&
           !Touches().IsDown();
  };
  co_await Seconds(kAfterMove);
  co_await Until(isQuiet);
  if (game_.IsGameCompleted()) {
    Win();
  } else if (!isAnyMoveLeft()) {
    co_await Seconds(_noMovesDelay);
    co_await Until(isQuiet);
    NoMoreMoves();
  } else {
    co_await Seconds(kBeforeQuestion);
    co_await Until(isQuiet);
    CheckAutoComplete();
  }
}

void CardController::CheckAutoComplete() {
  if (_isAutoCompleteDismissed || !isAutoCompletePossible(game_.Cards())) return;
  Test();
}

void CardController::Test() {
  UIController::instance->AskAutoComplete([] { HintController::instance->AutoMove(); });
}

void CardController::NoMoreMoves() {
  if (!_isDealingCards && !isWon_) UIController::instance->OnNoMoves();
}

bool CardController::isAnyMoveLeft() const {
  return SolitaireVelisk::isAnyMoveLeft(game_.Cards(), cardsInDraw());
}

Hint CardController::FindHint() const {
  return SolitaireVelisk::FindHint(game_.Cards(), cardsInDraw(), game_.LastDroppedCard());
}

std::vector<Move> CardController::FindMoves() const {
  return SolitaireVelisk::FindMoves(game_.Cards(), game_.LastDroppedCard());
}

void CardController::Win() {
  Log("### GAME COMPLETED - WIN");
  _saver->Save({});
  isWon_ = true;
  CountWin();
  _timeCounter->Save();
  AudioController::instance->PlayGameWin();
  GameplayController::instance->SetState(GameState::GAMEOVER);
  Run(PlayingCardsFinish());
}

void CardController::CountWin() {
  isNewBest_ = game_.CountWin();
  ShowCounters();
  TellHub();
  _timeCounter->Stop();
  _timeCounter->CheckBest();
}

// The cards fly away from the top, one foundation after the other.
Routine CardController::PlayingCardsFinish() {
  constexpr float kSpeed = 2500, kSeconds = 5;  // canvas units a second
  for (int rank = 13; rank > 0; --rank) {
    for (int id = kFoundations - 1; id >= 0; --id) {
      const Vec2 direction = Vec2{engine::Dice().Float(-1, 1), -1}.Normalized();
      FindCard(game_.Cards().Foundation(id)[size_t(rank - 1)])->FlyOff(direction * kSpeed, kSeconds);
      co_await Seconds(0.05);
    }
  }
  co_await Seconds(0.5);
  UIController::instance->OnGameWin();
  co_await Seconds(1);
  AskForInterstitial("");
}

void CardController::ShowHint() { HintController::instance->ShowHint(true); }

// --- The table as it lies on the screen ---

void CardController::ArrangePlaces() {
  if (isWon_) return;
  for (auto& [card, rest] : _fitter->Lay(areCardsGathered_ ? Table() : game_.Cards())) {
    if (areCardsGathered_) rest.at = PlaceOfDeck();
    FindCard(card)->LieAt(rest, delays_[size_t(IndexOf(card))]);
  }
  delays_.fill(0);
}

void CardController::ArrangeAtOnce() {
  ArrangePlaces();
  for (const Ref<Card>& card : cards_) card->LieAtOnce();
}

std::vector<Ref<Card>> CardController::RunFrom(const Card& card) const {
  const Table::Spot spot = game_.Cards().Find(card.GetData());
  const Pile& pile = game_.Cards().PileAt(spot);
  std::vector<Ref<Card>> run;
  for (size_t i = size_t(spot.index); i < pile.size(); ++i) {
    run.push_back(FindCard(pile[i]));
    if (spot.type != PLACE) break;
  }
  return run;
}

float CardController::LengthOfRunFrom(const Card& card) const {
  return card.GetRest().at.y - RunFrom(card).back()->GetRest().at.y;
}

bool CardController::isOnSamePile(const Card& card, const Holder& holder) const {
  const Table::Spot spot = game_.Cards().Find(holder);
  return spot.type == card.GetRest().type && spot.id == card.GetRest().id;
}

Vec2 CardController::PlaceFor(const Holder& holder) const {
  const Table::Spot spot = game_.Cards().Find(holder);
  const CardPlaceable& place = spot.type == PLACE
                                   ? static_cast<const CardPlaceable&>(*_places[size_t(spot.id)])
                               : spot.type == FOUNDATION ? *_foundations[size_t(spot.id)]
                               : spot.type == WASTE      ? static_cast<const CardPlaceable&>(*_waste)
                                                         : *_hand;
  const Pile& pile = game_.Cards().PileAt(spot);
  const bool isChain = spot.type == PLACE || spot.type == FOUNDATION;
  if (!isChain || pile.empty()) return place.position();
  return FindCard(pile.back())->GetRest().at + place._childCardPosOffset;
}

Ref<CardCaster> CardController::Cast(Vec2 screen, const std::vector<Ref<Card>>& except) const {
  for (const Screen::Hit& hit : App::Current().screen->HitsAt(screen)) {
    if (hit.object->Name().find(CardCaster::NAME_IDENTIFIER) == std::string::npos) continue;
    Ref<CardCaster> caster = hit.object->Get<CardCaster>();
    if (caster && std::find(except.begin(), except.end(), caster->Handler()) == except.end()) return caster;
  }
  return nullptr;
}

bool CardController::isCardMoving() const {
  return std::any_of(cards_.begin(), cards_.end(), [](const Ref<Card>& card) { return card->isMovingNow(); });
}
bool CardController::isHintShowing() const {
  return std::any_of(cards_.begin(), cards_.end(), [](const Ref<Card>& card) { return card->isGlow(); });
}

REGISTER(CardController, _places, _foundations, _hand, _waste, _fitter, _cardPrefab, _autoSaveDelay, _sndUndo,
         _sndMoveCard, _sndCantMoveCard, _pointsForWin, _pointsOnFoundation, _pointsOnFoundationRemove,
         _pointsOnMove, _isCanGrabOnlyFirstCard, strHintResetWaste, _noMovesDelay, _dealStep,
         GenerateNewLevelLastType, LoadLastDraw, Undo, ShowHint, Test);

}  // namespace SolitaireVelisk
