// A player of the game in tests.
#pragma once

#include <gtest/gtest.h>

#include "engine/device/wall_clock.h"
#include "engine/play.h"
#include "games/number_merge/block.h"
#include "games/number_merge/card.h"
#include "games/number_merge/run.h"
#include "games/number_merge/screens/pages.h"
#include "hub_services/ads/scripted_ads.h"

namespace mergeblock {

using engine::Play;
using namespace std::chrono_literals;

// A board by its lines, the upper one first; a letter is a number above nine, "a" being 10.
inline Round RoundOf(const std::vector<std::string>& lines, std::vector<int> cards = {1, 1, 1, 1, 1}) {
  Round round;
  round.columns.resize(GameStaticData::MergeColumn);
  for (size_t line = lines.size(); line-- > 0;) {
    for (size_t column = 0; column < lines[line].size(); ++column) {
      const char letter = lines[line][column];
      round.columns[column].push_back({letter >= 'a' ? letter - 'a' + 10 : letter - '0'});
    }
  }
  round.cards = std::move(cards);
  return round;
}

// Plays with videos to watch, past the lesson unless told otherwise.
class Player : public testing::Test {
 protected:
  void Start() {
    play.Run(0.4s);
    play.Tap("Button_Start");
    WaitForRest();
  }
  // A player who has had the lesson, and today's reward.
  void KnowTheGame() {
    Saved().SaveData("GameCourse", 1);
    Saved().SaveSignInData({DateText(play.app().wallClock->LocalNow()), 1});
  }
  // That player's board, with this round on it.
  void StartWith(const Round& round) {
    KnowTheGame();
    Saved().SaveRound(round);
    Start();
  }
  // The same from anywhere: as if it had been left like this.
  void StartAgainWith(const Round& round, int revives) {
    Round left = round;
    left.ReviveCount = revives;
    GameStateManager::Instance()->EnterNextState(GameStateEnum::kStart);
    Saved().SaveData("PlayerToken", 40);
    StartWith(left);
  }
  void WaitForRest() {
    play.RunUntil([] { return Game().isDrag || Game().isFinish; });
    play.Run(0.2s);
  }
  // Takes the front card to a block, as a finger does: the card floats a cell above it.
  void Drag(Cell cell) { play.DragAt(FrontCard(), FingerFor(cell)); }
  void Drop(Cell cell) {
    Drag(cell);
    play.Frames(2);
    WaitForRest();
  }
  engine::Vec2 FrontCard() { return play.ScreenPlace(Game().cardCtrls.front()->gameobject); }
  // Where the finger brings the front card, taken in its middle, over this cell. The card rises to a cell of
  // the tray's scale above it while the finger goes up by one.
  engine::Vec2 FingerFor(Cell cell, engine::Vec2 away = {}) {
    const engine::Vec2 aim = play.ScreenPlace(Game().BlockAt(cell)->gameobject) + away, start = FrontCard();
    const float way = aim.y - start.y;
    return {aim.x, start.y + std::min(way, std::max(way / 2, way - CellSize() * TrayScale()))};
  }
  static float TrayScale() {
    return Game().cardCtrls.front()->gameobject->Parent()->Scale().y /
           Game().BlockAt({0, 0})->gameobject->Parent()->Scale().y;
  }
  float CellSize() {
    return play.ScreenPlace(Game().BlockAt({1, 0})->gameobject).x -
           play.ScreenPlace(Game().BlockAt({0, 0})->gameobject).x;
  }

  // Something on the screen, above all pages.
  static Ref<Object> Element(const char* name, Vec2 size = {100, 100}) {
    const Ref<Object> object = Object::Create(name, Pages().popupRoot);
    object->SetSize(size);
    return object;
  }

  // What is seen is what the rules hold.
  testing::AssertionResult IsShownAsItIs() {
    const GameManager& game = Game();
    for (int column = 0; column < GameStaticData::MergeColumn; ++column) {
      for (int line = 0; line < GameStaticData::MergeLine; ++line) {
        const Cell cell{column, line};
        const Ref<MergeItemCtrl> block = game.BlockAt(cell);
        if (block->Number != game.At(cell).number || block->isDiamond != game.At(cell).isDiamond ||
            !(block->Place() == cell))
          return testing::AssertionFailure() << "column " << column << ", line " << line << " shows "
                                             << block->Number << " in place of " << game.At(cell).number;
      }
    }
    std::vector<int> cards;
    for (const Ref<CardCtrl>& card : game.cardCtrls) cards.push_back(card->Number);
    if (cards != game.cards) return testing::AssertionFailure() << "the tray shows other cards";
    return testing::AssertionSuccess();
  }

  Play play{"number_merge", "", {.beforeScene = kivora::ScriptedAds::Start}};
};

}  // namespace mergeblock
