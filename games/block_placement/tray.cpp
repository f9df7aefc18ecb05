#include "games/block_placement/tray.h"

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

REGISTER(Tetrimo, color, lip);
REGISTER(TetrimoSpawner);

}  // namespace blocks
