// Levels made by hand.
#include "games/pipe_colours/editor.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/play.h"
#include "engine/store/files.h"
#include "engine/store/texts.h"
#include "games/pipe_colours/pointer_event.h"
#include "games/pipe_colours/run.h"
#include "games/pipe_colours/saved.h"

namespace harvask {
namespace {

class PipeEditor : public testing::Test {
 protected:
  PipeEditor() { Editor().contentFolder = folder.Path(); }
  LevelEditor& Editor() { return *play.Get<LevelEditor>(); }
  const Level& TheLevel() { return Editor().TheLevel(); }
  // Cells are named "row column".
  Vec2 PlaceOf(const std::string& cell) {
    const Ref<Object> laid = Editor().board->object->Child(cell);
    return play.ScreenPlace(laid ? laid : Editor().blanks->Child(cell));
  }
  void Stroke(const std::vector<std::string>& cells) {
    std::vector<Vec2> way;
    for (const std::string& cell : cells) way.push_back(PlaceOf(cell));
    play.PressAt(way[0]);
    for (Vec2 place : way) play.MoveTo(place);
    play.Release();
    play.Frames(2);
  }

  engine::TemporaryFolder folder;
  Play play{"pipe_colours", "Editor"};
};

TEST_F(PipeEditor, LinesOfTheFingerAreALevelThatTheGamePlays) {
  play.Run(0.5s);
  play.Shot("pipes-editor-first");
  const Level first = TheLevel();
  play.Tap("Tools/Back");
  EXPECT_EQ(TheLevel(), first) << "nothing has been done yet";
  Editor().number->text = "20";
  play.Tap("Choice/Open");
  play.Tap("Tools/Clear");
  Stroke({"0 0", "0 3", "4 3"});
  EXPECT_EQ(Editor().state->text, "It begins solved: mix it.");
  play.Tap("Choice/Save");
  EXPECT_TRUE(std::filesystem::is_empty(folder.Path())) << "nobody could play it";

  // Pink runs into the yellow line.
  play.Tap("Color 2");
  Stroke({"2 0", "2 3"});
  const Level drawn = TheLevel();
  EXPECT_EQ(drawn.cellList[23].DefaultColor, PipeColor::AB) << "the end asks for what it gets";
  play.TapAt(PlaceOf("0 3"));
  play.TapAt(PlaceOf("0 3"));
  EXPECT_EQ(Editor().state->text, "An end lacks its colour.") << "a corner was turned";
  play.Tap("Tools/Back");
  EXPECT_EQ(TheLevel(), drawn);
  play.MoveTo(play.ScreenPlace("Kind 5"));
  EXPECT_EQ(Editor().state->text, "Tee, key 5");
  play.Tap("Kind 5");
  play.Key(Key::kZ);
  EXPECT_EQ(TheLevel(), drawn);

  play.Tap("Tools/Mix");
  play.Shot("pipes-editor");
  play.Resize({1280, 720});
  play.Frames(3);
  play.Shot("pipes-editor-wide");
  play.Tap("Choice/Save");
  const std::string saved =
      engine::ReadTexts(engine::ReadFile(folder.Path() + "/Levels/Easy.texts")).at(0).text;
  EXPECT_EQ(ReadLevel(saved), TheLevel());

  play.Tap("Tools/Play");
  play.Run(0.5s);
  EXPECT_EQ(GamePlayManager::Current()->TheBoard().HintCandidates(),
            Board(ReadLevel(saved)).HintCandidates());
  play.Key(Key::kE);
  play.Run(0.5s);
  EXPECT_EQ(TheLevel(), ReadLevel(saved));
}

TEST_F(PipeEditor, APointerTellsItsButtonsApart) {
  const Ref<PointerEvent> pointer = play.Find("Kind 5")->Get<PointerEvent>();
  std::string heard;
  for (const auto& [event, name] : {std::pair(&pointer->onDown, 'd'),
                                    {&pointer->onUp, 'u'},
                                    {&pointer->onClick, 'c'},
                                    {&pointer->onRightDown, 'D'},
                                    {&pointer->onRightUp, 'U'},
                                    {&pointer->onRightClick, 'C'}})
    event->Add([&heard, name = name] { heard += name; });
  play.Tap("Kind 5");
  EXPECT_EQ(std::exchange(heard, ""), "duc");
  play.Key(Key::kRightButton);
  EXPECT_EQ(std::exchange(heard, ""), "DUC");
  play.MoveTo(play.ScreenPlace("Kind 4"));
  play.Key(Key::kRightButton);
  EXPECT_EQ(heard, "") << "over another one";

  play.MoveTo(play.ScreenPlace("Kind 5"));
  pointer->object->SetActive(false);
  play.MoveTo(play.ScreenPlace("Kind 4"));
  pointer->object->SetActive(true);
  play.Key(Key::kRightButton);
  EXPECT_EQ(heard, "") << "it was gone when the pointer left";
}

TEST_F(PipeEditor, WritesEveryLevelAsItStands) {
  for (const LevelGroup& pack : LevelGroups()) {
    for (int number = 1; number <= pack.TotalLevel; ++number) {
      const std::string text = CUtils::ReadFileContent(Join(pack.ResourcesFolderPath, number));
      EXPECT_EQ(WriteLevel(ReadLevel(text)) + "\n", text);
    }
  }
}

}  // namespace
}  // namespace harvask
