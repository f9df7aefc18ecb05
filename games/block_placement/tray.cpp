#include "games/block_placement/tray.h"

#include "games/block_placement/framework.h"
#include "games/block_placement/run.h"
#include "games/block_placement/grid.h"
#include "games/block_placement/tutorial.h"

namespace blocks {

constexpr std::string_view kFolder = "Assets/Blocks/Resources/Tetrimos/";

void TetrimoSpawner::OnCreate() {
  arcade::TetrimoSpawner::OnCreate();
  for (const Ref<Tetrimo>& one :
       AssetBundleUtils::LoadAllTemplatesInPath<Tetrimo>(LoadedResources(), kFolder)) {
    const std::string& name = one->object->Name();
    const Content number = NumberOf(name);
    if (number == kNothing) throw std::runtime_error(Join("no shape for the piece \"", name, "\""));
    spawnableTetrimos_[number] = one;
  }
}

BlockLook TetrimoSpawner::LookOf(Content number) const {
  const Ref<Tetrimo>& piece = spawnableTetrimos_.at(number);
  return {piece->color, piece->lip};
}
Ref<arcade::Tetrimo> TetrimoSpawner::TemplateOf(const Piece& piece) const {
  return spawnableTetrimos_.at(piece.front().content);
}
void TetrimoSpawner::SaveDeal() { GameStateSerializer::SaveCurrentState(); }

void InputHandler::Place(const Ref<arcade::Tetrimo>& piece, const std::vector<Cell>& cells) {
  Ref<Grid> grid = Grid::instance;
  SoundsManager::instance->PlayTetrimoPlacement();
  const int points = grid->Place(piece, cells);
  grid->CleanCompletedRowsAndColumns(points);
  if (TutorialManager::instance->IsShowingTutorial()) return TutorialManager::instance->OnPlaced();

  ScoreHandler::instance->IncreaseScore(points);
  if (grid->IsGameOver()) {
    constexpr int kPartOfScore = 4;
    PendryGameManager::instance->GameOver();
    PendryGameManager::instance->PayForBestScore(kPartOfScore);
  }
  GameStateSerializer::SaveCurrentState();
  if (grid->round.IsTrayEmpty()) TetrimoSpawner::instance->DealNewTetrimos(true, true);
}

REGISTER(Tetrimo, color, lip);
REGISTER(TetrimoSpawner);
REGISTER(InputHandler);

}  // namespace blocks
