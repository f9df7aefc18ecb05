// Whole courses, played by somebody who looks ahead.
#include "framework/hub.h"
#include "games/colour_gates/parts.h"
#include "games/colour_gates/tests/player.h"

namespace zorvane {
namespace {

// Where the last part of a section ends, along the way of its mode.
float EndOf(const Ref<Object>& section, Vec2 way) {
  float end = -1e9f;
  for (const Ref<Obstacle>& part : section->GetAllBelow<Obstacle>()) {
    const Rect bounds = part->Get<Collider>()->WorldBounds();
    end = std::max({end, Dot(bounds.Min(), way), Dot(bounds.Max(), way)});
  }
  return end;
}

// One section in place of the first, with each colour that the ball may have before it.
TEST_F(Player, CanPassEverySectionInEveryColour) {
  const std::pair<const char*, Vec2> scenes[] = {{"Qelt_Game", {0, 1}},
                                                 {"Qelt_GameReserved", {0, -1}},
                                                 {"Qelt_GameColorFly", {1, 0}},
                                                 {"Qelt_GameSplit", {0, 1}}};
  for (const auto& [scene, way] : scenes) {
    Open(scene);
    std::vector<Spawn> sections = Run()->sections;
    std::erase_if(sections, [](const Spawn& one) { return one.spawnObject->Get<SectionItem>()->isObstacle; });
    for (const Spawn& one : sections) {
      const Ref<ColorBall> changer = one.spawnObject->GetBelow<ColorBall>();
      for (int color : changer ? changer->possibleColors : std::vector<int>{0}) {
        Open(scene);
        const Ref<Object> first = Run()->firstSection;
        Ref<Object> section = one.spawnObject->CopyAt(first->Position(), first->Parent());
        const float free = EndOf(first, -way) - EndOf(section, -way);
        section->Move(way * -free);
        if (Ref<ColorBall> own = section->GetBelow<ColorBall>()) own->object->SetActive(false);
        first->SetActive(false);
        TheBall()->SetColor(color);
        const bool hasPassed =
            Fly([&, way = way] { return !TheBall() || Dot(Place(), way) > EndOf(section, way) + 0.3f; }, 40);
        EXPECT_TRUE(hasPassed && TheBall()) << one.spawnObject->Name() << " in colour " << color;
      }
    }
  }
}

// In one save: the hub pays for a level only when its number reaches the sum of all that are finished.
TEST_F(Player, FinishesTheFirstLevelOfEveryMode) {
  std::vector<int> paid;
  framework::hub->onUnlockCurrency.Add([&paid](int stars) { paid.push_back(stars); });
  for (const char* card : {"Challenge", "Reserved", "Cave", "Fly", "Split"}) {
    play.Tap("Screen/Modes");
    play.Run(0.5s);
    play.Tap(std::string("Cards/") + card);
    play.Run(0.5s);
    play.Tap(Find<LevelManager>()->object->Child(0));
    play.Run(0.5s);
    const LevelMode& mode = *LevelMode::Find(Run()->gameMode);
    EXPECT_EQ(play.TextOf("Head/Best/Label"), "Level 1");
    EXPECT_TRUE(Fly([] { return Run()->gameState != GameState::kRunning; }, 90)) << card;
    play.Run(1.4s);
    play.Shot(Join("gates/finished-", card));
    EXPECT_EQ(play.TextOf("Panel/GameStateText"), "FINISHED") << card;
    EXPECT_TRUE(play.IsVisible("Panel/Confetti")) << card;
    EXPECT_EQ(SaveLoad::GetCurrentLevel(mode.word), 1) << card;
    EXPECT_FALSE((SaveLoad::SavedGame().*mode.levels)[0]._isLocked) << card;
    EXPECT_EQ(SaveLoad::GetActiveLevel(), 2) << card;
    play.Tap("Panel/ButtonHome");
    play.Run(0.5s);
  }
  EXPECT_THAT(paid, testing::ElementsAre(5, 5));
}

}  // namespace
}  // namespace zorvane
