// The rules of the board: what lies where, what a swap sets off, what falls, and what it all counts for. No
// scene is needed: without one everything happens at once, so that rules can be tested and levels be played
// by the thousand. The Board (run.h) shows it and gives it time.
#pragma once

#include <optional>

#include "games/match3/board/level.h"

namespace duvovorarevuvuvi {

class Field;
class Node;

enum class GAME_STATE {
  PREPARING_LEVEL,
  WAITING_USER_SWAP,
  PRE_WIN_AUTO_PLAYING,
  OPENING_POPUP,
  NO_MATCHES_REGENERATING,
  DESTROYING_ITEMS
};

// Which lines a search for runs follows; NONE: both.
enum class FIND_DIRECTION { NONE, ROW, COLUMN };

// What is seen and heard of a piece that goes.
enum Explosion {
  CookieExplosion,
  GingerbreadExplosion,
  RockCandyExplosion,
  MarshmallowExplosion,
  ChocolateExplosion,
  CollectibleExplosion,
  RainbowExplosion,
  BombBreakerExplosion,
  ColumnBreakerExplosion,
  RowBreakerExplosion,
  CrossBreakerExplosion,
  XBreakerExplosion,
  BigColumnBreakerExplosion,
  BigRowBreakerExplosion
};

// A piece. It reads as none once it has left the board.
class Item : public Shared {
 public:
  Field* board = nullptr;
  Node* node = nullptr;  // its cell
  ITEM_TYPE type = ITEM_TYPE::NONE;
  int color = 0;                     // of a collectible: its number
  ITEM_TYPE next = ITEM_TYPE::NONE;  // what its cell receives when it is destroyed
  BREAKER_EFFECT effect = BREAKER_EFFECT::NORMAL;
  bool nextSound = true;    // `next` is heard as it appears
  bool destroying = false;  // further hits are ignored
  bool dropping = false, changing = false;
  std::vector<Vec3> dropPath;  // where it slides along, first the start; empty: straight down
  Ref<Object> object;          // that shows it; none where nobody looks

  bool Movable() const;
  bool Matchable() const;
  bool Destroyable() const { return !IsCollectible(); }
  bool IsCookie() const { return duvovorarevuvuvi::IsCookie(type); }
  bool IsCollectible() const { return duvovorarevuvuvi::IsCollectible(type); }
  bool IsGingerbread() const { return duvovorarevuvuvi::IsGingerbread(type); }
  bool IsMarshmallow() const { return duvovorarevuvuvi::IsMarshmallow(type); }
  bool IsChocolate() const { return duvovorarevuvuvi::IsChocolate(type); }
  bool IsRockCandy() const { return duvovorarevuvuvi::IsRockCandy(type); }
  bool IsBreaker() const { return duvovorarevuvuvi::IsBreaker(type); }
  bool IsRainbow() const { return type == ITEM_TYPE::COOKIE_RAINBOW; }
  ITEM_TYPE OriginCookieType() const;  // what the level placed in this cell

  // --- It becomes another piece ---
  void GenerateColor(int except);  // a colour of the level that makes no run with its neighbours
  void ChangeSpriteAndType(int itemColor);
  void ChangeToRainbow();
  void ChangeToGingerbread(ITEM_TYPE check);
  void ChangeToBombBreaker();
  void ChangeToXBreaker();
  void ChangeToColRowBreaker();
  void SetRandomNextType();

  // --- It goes (explosions.cpp) ---
  void Destroy(bool forced);  // forced: a collectible that is taken off the board
  void OnStartDestroy();
  void OnCompleteDestroy();

 private:
  void Become(ITEM_TYPE kind);
  void Explode(Explosion explosion);
  Explosion ExplosionOfKind() const;
};
using Items = std::vector<Ref<Item>>;
using Pieces = std::vector<Item*>;  // looked at together: a run of one colour, all that a blast reaches

// A cell with its layers.
class Node {
 public:
  Field* board = nullptr;
  int i = 0, j = 0;  // row from the top, column from the left
  TILE_TYPE tile = TILE_TYPE::NONE;
  WAFFLE_TYPE waffle = WAFFLE_TYPE::NONE;
  CAGE_TYPE cage = CAGE_TYPE::NONE;
  Ref<Item> item;
  Ref<Object> object;      // holds what shows all of this
  Ref<Object> ovenActive;  // marks it as the first of two that change places

  Node* LeftNeighbor() const { return Neighbor(0, -1); }
  Node* RightNeighbor() const { return Neighbor(0, 1); }
  Node* TopNeighbor() const { return Neighbor(-1, 0); }
  Node* BottomNeighbor() const { return Neighbor(1, 0); }
  Node* Neighbor(int down, int right) const;  // none at the rim

  int OrderOnBoard() const;
  Vec3 LocalPosition() const;
  bool CanStoreItem() const { return tile == TILE_TYPE::LIGHT_TILE || tile == TILE_TYPE::DARD_TILE; }
  bool CanGoThrough() const { return tile != TILE_TYPE::NONE; }
  bool CanGenerateNewItem() const;  // from above the board

  // The run through this cell's piece, from the piece outwards: first to the left (or up), then on. Empty
  // when it is shorter than `matches`. Where both lines are long enough it is the row's.
  Pieces FindMatches(FIND_DIRECTION direction = FIND_DIRECTION::NONE, int matches = 3) const;

  void GenerateItem(ITEM_TYPE type);          // also the random kinds of a level
  Ref<Item> InstantiateItem(ITEM_TYPE type);  // none for what is no piece

  // From this empty cell up to the one whose piece slides into it. Empty when there is none.
  std::vector<Node*> GetMovePath();

  void WaffleExplode();
  void CageExplode();

 private:
  void AddLine(Pieces& run, int down, int right) const;
  bool FindSource(std::vector<Node*>& path, std::vector<bool>& isSearched);
};

// The goal that a piece serves.
TARGET_TYPE GoalOf(const Item& item);

class Field {
 public:
  virtual ~Field() = default;

  const Level* level = nullptr;
  Random* dice = nullptr;
  std::vector<Node> nodes;  // row by row from the top left

  GAME_STATE state = GAME_STATE::PREPARING_LEVEL;
  int moveLeft = 0;
  std::array<int, kTargets> targetLeft{};  // still wanted of each goal
  int score = 0;
  int dropTime = 1;  // waves since the swap: each piece counts so many times
  int scoreItem = 20, finishedScoreItem = 80;

  // --- The grid ---
  // Every layer of the level, with a first filling as the level wants it.
  void GenerateBoard(const Level& played, Random& random);
  void GenerateNoMatches();  // recolours random pieces until there is no run, but a move
  int row() const { return level->row; }
  int column() const { return level->column; }
  int NodeOrder(int i, int j) const { return j + i * column(); }
  Node* GetNode(int row, int column) const;  // none outside the board
  static constexpr float NodeSize() { return 0.96f; }
  Vec3 NodeLocalPosition(int i, int j) const;
  Pieces GetListItems() const;  // all pieces, row by row

  // --- Runs (matches.cpp) ---
  // One entry for each cell whose run holds at least `matches` pieces: a run of n is there up to n times.
  std::vector<Pieces> GetMatches(FIND_DIRECTION direction = FIND_DIRECTION::NONE, int matches = 3) const;
  // Marks the specials that the runs earn and destroys them all. False when there is none.
  bool DestroyRuns();
  void SetColRowBreakerCombine(const Pieces& combine);                       // of four
  void SetRainbowCombine(const Pieces& combine);                             // of five and more
  void SetBombBreakerOrXBreakerCombine(const std::vector<Pieces>& rowRuns);  // where runs cross

  // The pieces that a blast reaches, the one in its middle included.
  Pieces ItemAround(const Node& node) const;   // 3 x 3 cells
  Pieces XCrossItems(const Node& node) const;  // both diagonals
  Pieces ColumnItems(int column) const;
  Pieces RowItems(int row) const;

  // --- Swaps (swaps.cpp) ---
  void ExchangeItems(Node& a, Node& b);
  static bool IsCombination(const Item& a, const Item& b);
  // Whether the swap of two neighbours makes a run or combines specials.
  bool IsMove(Node& a, Node& b);
  // What follows once a dragged piece and its neighbour have changed places: their combination, or the
  // special that their run earns, and the runs themselves.
  void CompleteSwap(Item& dragged, Item& other);

  // --- Blasts (explosions.cpp) ---
  void Hit(Item& item);  // destroys it; a rainbow clears a colour by chance first
  void DestroyItemsSameColor(int color);
  void ChangeItemsType(int color, ITEM_TYPE changeToType);  // cookies become breakers and go off

  // --- Falls (falls.cpp) ---
  void Drop();
  std::vector<ITEM_TYPE> CheckGenerateCollectible() const;
  bool CheckGenerateMarshmallow() const;

  // --- Goals and obstacles (obstacles.cpp) ---
  bool IsLevelCompleted() const;
  void CollectItem(Item& item);
  void DestroyNeighborItems(Item& item);
  bool IsExit(const Node& node) const;      // collectibles leave the board here
  bool CollectCollectible();                // at most one that stands at an exit
  int CollectibleOnBoard(int color) const;  // 0: of any number
  int MarshmallowOnBoard() const;
  Pieces GingerbreadOnBoard() const;
  Node* GetUpperNode(const Node& node) const;  // the next that can hold a piece; none: this is the top
  void BeginTurn();                            // gingerbread may climb and grow once more
  bool MoveGingerbread();                      // whether there is any
  bool GenerateGingerbread();                  // whether one has grown

  // --- Hints (hints.cpp) ---
  Pieces FindHint();        // the pieces of a move, if there is one; the piece to move comes first
  Pieces GetHintByColor();  // only of those that make a run
  bool NoMoveRegenerate();  // new colours with a move among them; false when none can exist

  // Without a scene: carries out all that is under way, until nothing matches and nothing falls.
  void Settle();

 protected:
  friend class Item;
  friend class Node;
  void DestroyMarked();  // the first step of it

  // --- What takes time on the screen happens in one go here ---
  virtual void Shrink(Item& item) { shrinking_.push_back(&item); }  // OnStartDestroy, later OnCompleteDestroy
  virtual void ResetDestroying(Item& item) { freed_.push_back(&item); }  // out of its cage: safe for a moment
  virtual void DestroySameColorList(Items items);
  virtual void DestroyChangingList(Items items) { DestroySameColorList(std::move(items)); }
  virtual void DoubleRainbowDestroy();
  virtual void ChangeToBig(Item& item) { item.Destroy(false); }  // before a blast of three lines
  virtual void DropItems();                                      // to their cells, along their ways
  virtual void FindMatches() {}                                  // the board has changed: resolve it

  virtual int NewColor() { return level->RandomColor(*dice); }  // of a random piece

  // --- What is only seen and heard ---
  virtual void OnCells() {}        // all cells are there, without pieces
  virtual void OnMade(Item&) {}    // a new piece
  virtual void OnBecame(Item&) {}  // it is of another kind now
  virtual void OnMoved(Item&) {}   // it belongs to another cell
  virtual void OnExplode(Item&, Explosion) {}
  virtual void OnScored() {}
  virtual void OnEarned(Item&) {}                // its `next` is about to appear
  virtual void OnWaffle(Node&) {}                // lost a layer
  virtual void OnCage(Node&) {}                  // is open
  virtual void OnCollected(int, const Node&) {}  // something in that cell counted for a goal
  virtual void OnBaked(Item&) {}                 // becomes a gingerbread
  virtual void OnClimbed(Item&, Item&) {}        // a gingerbread, past another piece
  virtual void OnEscaped(Item&) {}               // a gingerbread, off the board

 private:
  void Blast(const Pieces& area);
  void Combine(Item& a, Item& b);
  void RainbowDestroy(Item& rainbow, Item& other);
  void ColRowBreakerAndBombBreakerDestroy(Item& line, Item& bomb);
  void SetDropTargets();
  void GenerateNewItems(std::optional<Vec3> above);
  ITEM_TYPE KindOfNewItem(const Node& node, bool& isMarshmallowMade);
  void Move();
  Vec3 ColumnFirstItemPosition(int j) const;
  bool Collect(TARGET_TYPE type, int color, const Node& from);
  int LeftOf(TARGET_TYPE type) const;
  Pieces GetHintByRainbowItem();
  Pieces GetHintByBreaker();
  Pieces HintInto(const Node& node, int color) const;

  // Of this turn.
  bool movingGingerbread = false, generatingGingerbread = false, skipGenerateGingerbread = false;
  int skipGingerbreadCount = 0;  // draws in a row that let none grow
  Items shrinking_, freed_;
};

}  // namespace duvovorarevuvuvi
