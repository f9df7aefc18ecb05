// The table on the screen: shows the game, takes the player's moves to it, and keeps it.
#pragma once

#include <array>
#include <memory>

#include "games/solitaire/card.h"
#include "games/solitaire/data_store.h"
#include "games/solitaire/gameplay_controller.h"
#include "games/solitaire/move_finder.h"
#include "games/solitaire/rules.h"
#include "games/solitaire/table_fitter.h"
#include "games/solitaire/time_counter.h"

namespace SolitaireVelisk {

// Each move changes the game, and what is stored of it, at once; the cards then fly to where they lie. So the
// player never waits for them, and nothing is lost whenever the program ends.
class CardController : public SingletonMono<CardController> {
 public:
  // --- Set in the scene ---
  std::vector<Ref<CardPlace>> _places, _foundations;
  Ref<CardsHand> _hand;  // none: the scene's, as with the waste
  Ref<CardsWaste> _waste;
  Ref<TableFitter> _fitter;
  Ref<Object> _cardPrefab;
  float _autoSaveDelay = 30;
  Ref<Clip> _sndUndo, _sndMoveCard, _sndCantMoveCard;
  int _pointsForWin = 3000, _pointsOnFoundation = 10, _pointsOnFoundationRemove = -10, _pointsOnMove = 5;
  bool _isCanGrabOnlyFirstCard = true;  // of the waste; otherwise every visible one
  std::string strHintResetWaste = "Reset Waste";
  float _noMovesDelay = 5;
  float _dealStep = 0.1f;  // seconds between two cards

  // --- Deals ---
  void GenerateNewLevel(bool isRandom) { _GenerateNewLevel(isRandom, 0); }
  void GenerateNewLevelLastType() { _GenerateNewLevel(_lastGameModeIsRandom(), 0); }
  void _GenerateNewLevel(bool isRandom, int randomizingAmount);
  bool _lastGameModeIsRandom() const { return DataManager::instance->GetBool("_lastGameMode"); }
  void LoadLastDraw();  // the same cards again; a new deal when they are not known
  void ShortenDeal();   // the cards that are still to come lie at once
  void DisposeLevel();  // between two games: the moment for an ad

  // --- Moves ---
  bool isCanGrab(const Card& card) const;
  bool DropCardTo(const Ref<Card>& card, const Holder& to);  // false: the rules refuse it
  void DrawFromStock();
  void Undo();
  bool isUndoPossible() const;
  void OnCantMoveCard();
  void PlayLanding(Ranks rank);  // on a foundation

  // --- Hints and the end ---
  void ShowHint();
  void AutoCompleteDismiss() { _isAutoCompleteDismissed = true; }
  void Test();         // asks the auto-complete question
  void NoMoreMoves();  // says so
  std::vector<Move> FindMoves() const;
  bool isAnyMoveLeft() const;
  Hint FindHint() const;

  // --- Keeping ---
  bool LoadLevel();
  void Save();

  // --- The table as it lies on the screen ---
  const Game& game() const { return game_; }
  Ref<Card> FindCard(const CardData& card) const { return cards_.at(size_t(IndexOf(card))); }
  std::vector<Ref<Card>> RunFrom(const Card& card) const;  // with all that lie on it
  float LengthOfRunFrom(const Card& card) const;
  bool isOnSamePile(const Card& card, const Holder& holder) const;
  Vec2 PlaceFor(const Holder& holder) const;  // of a card that would be put there
  // The first hit area under a point of the screen that is none of these cards'.
  Ref<CardCaster> Cast(Vec2 screen, const std::vector<Ref<Card>>& except) const;
  void ArrangePlaces();

  bool isDealingCards() const { return _isDealingCards; }
  bool isCheckActionAllowed() const;
  bool isCardMoving() const;
  bool isHintShowing() const;
  ValueInt& moves() { return *_moves; }
  ValueInt& movesBest() { return *_movesBest; }
  ValueInt& points() { return *_points; }
  ValueInt& pointsBest() { return *_pointsBest; }
  TimeCounter& timeCounter() { return *_timeCounter; }
  bool isWon() const { return isWon_; }
  bool isNewBest() const { return isNewBest_; }  // the score of a won game
  double lastMoveTime = 0;

  void OnStart() override;
  void OnFrame() override;
  void OnAway(bool away) override;
  void OnQuit() override { Save(); }

 protected:
  void AwakeSingleton() override;

 private:
  static int IndexOf(const CardData& card) { return (int(card.suit) - 1) * 13 + int(card.rank) - 1; }
  bool isPanelOpen() const { return GameplayController::instance->state() == GameState::PAUSED; }
  int cardsInDraw() const;
  void MakeCards();
  void ArrangeAtOnce();
  void Begin(const std::vector<CardData>& deal);
  Vec2 PlaceOfDeck() const;
  Routine ArrangeCards(bool isStored);
  // Set when each card comes, and return the seconds until all lie.
  float TakeTurnsInDeal();
  float TakeTurnsInPiles();
  void DealAtOnce();
  void HurryCards();
  void EndDeal();
  void UpdateClock();
  void TellHub();
  void CardMoved();
  void AfterChange();
  void ShowCounters();
  void OnMainMenu();
  Routine CheckGameEnd();
  void CheckAutoComplete();
  void Win();
  void CountWin();
  Routine PlayingCardsFinish();

  Game game_;
  DataManagerStore store_;
  std::unique_ptr<CardsSaver> _saver;
  std::unique_ptr<ValueInt> _moves, _movesBest, _points, _pointsBest;
  std::unique_ptr<TimeCounter> _timeCounter;
  std::vector<Ref<Card>> cards_;    // by IndexOf
  std::array<float, 52> delays_{};  // of the next arrangement, by IndexOf
  double lastSaveTime_ = 0, recyclingUntil_ = 0;
  bool areCardsGathered_ = false;  // in one deck, before they are dealt or laid out
  bool _isDealingCards = false, _isAutoCompleteDismissed = false, isWon_ = false, isNewBest_ = false;
  Ref<Task> deal_, check_;
};

}  // namespace SolitaireVelisk
