// Levels made by hand.
#include "games/sliding_tiles/editor.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/play.h"
#include "engine/store/files.h"
#include "engine/store/texts.h"

namespace roll {
namespace {

TEST(LevelEditor, MakesALevelThatCanBeLoadedAgain) {
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / Join("tiles-editor-", getpid());
  std::filesystem::create_directories(folder);
  Play play("sliding_tiles", "Editor");
  play.Run(0.1s);
  Ref<BoardEditor> board = play.Get<BoardEditor>();
  Ref<LevelEditorController> chosen = play.Get<LevelEditorController>();
  board->levelsFolder = folder.string();
  EXPECT_EQ(chosen->loadLevelText->text, "load");
  play.ExpectError("You need to add or load level first");
  play.Tap("Tools/Save");

  chosen->levelInput->Set("77");
  EXPECT_EQ(chosen->loadLevelText->text, "add");
  play.Tap("Choice/Load");
  const auto paint = [&](Cell cell, const TileP& p) {
    board->Select(cell);
    play.Tap("Tools/Tile");
    play.Frames(2);
    const auto& entries = BoardEditor::Entries();
    play.Tap(Join("Entry ", std::find(entries.begin(), entries.end(), p) - entries.begin()));
    play.Frames(2);
  };
  paint({0, 0}, {TileP::Start, {Path::Right}, false});
  play.ExpectError("Start tile already exists");
  paint({2, 0}, {TileP::Start, {Path::Up}, false});
  play.ExpectError("there is no goal tile");
  play.Tap("Tools/Hint");
  paint({2, 0}, {TileP::Goal, {Path::Left}, false});
  play.ExpectError("tiles are not connected");
  play.Tap("Tools/Hint");
  paint({1, 0}, {TileP::Normal, {Path::Left, Path::Right}, false});
  play.ExpectError("You need to generate hints");
  play.Tap("Tools/Save");
  play.Tap("Tools/Hint");

  const Vec2 tile = play.ScreenPlace(board->tiles.back()->object);
  play.DragAt(tile, tile + Vec2{0, 60}, 0.1s);
  play.Run(0.1s);
  EXPECT_EQ(chosen->targetMoveInput->text, "1") << "the slides that lead away are those that lead back";
  play.Shot("tiles-editor");
  play.Tap("Tools/Hints");
  play.Frames(2);
  play.Shot("tiles-editor-hints");
  play.Tap("HintList/Grid/Hint 3");
  EXPECT_FALSE(play.IsVisible("HintList/Grid"));
  EXPECT_EQ(board->selectedPosition, (Cell{2, 0}));
  play.Tap("Tools/Save");
  EXPECT_EQ(chosen->loadLevelText->text, "load");
  chosen->levelInput->Set("78");  // only looked up
  play.Tap("Tools/Save");
  EXPECT_EQ(chosen->loadLevelText->text, "add");
  chosen->levelInput->Set("77");

  const auto saved = ReadTexts(ReadFile(folder / "Classic/World_0.texts"));
  const Level level = ReadLevel(saved.at(0).text);
  EXPECT_EQ(level.targetMove, 1);
  EXPECT_EQ(Solve(level)->size(), 1u);
  EXPECT_EQ(LoadLevelAt(chosen->Chosen()).targetMove, 1) << "it can be played at once";
  std::filesystem::remove_all(folder);
}

TEST(LevelEditor, OpensTheListOfTilesForTheCellUnderTheRightButton) {
  Play play("sliding_tiles", "Editor");
  play.Tap("Choice/Load");
  play.MoveTo(play.ScreenPlace("Screen/Board") + Vec2{180, 60});
  play.Key(Key::kRightButton);
  play.Run(0.2s);
  EXPECT_EQ(play.Get<BoardEditor>()->selectedPosition, (Cell{3, 2}));
  EXPECT_TRUE(play.IsVisible("List/Grid"));
  play.Key(Key::kEscape);
  EXPECT_FALSE(play.IsVisible("List/Grid")) << "no tile was meant";
}

}  // namespace
}  // namespace roll
