#include "games/brick_volley/saved.h"

#include "games/brick_volley/launcher.h"
#include "games/brick_volley/rows_manager.h"
#include "games/brick_volley/run.h"
#include "games/brick_volley/volley.h"

namespace ballhit {

constexpr std::string_view kSave = "save";

void SaveStateController::ReadCurrentState() {
  previous_ = std::exchange(current_, {});
  current_.score = ScoreHandler::instance->Score();
  current_.balls = ShootHandler::instance->ammos;
  current_.coins = ScoreHandler::instance->SpecialPoints();
  current_.pointerPosX = Pointer::instance->object->Position().x;
  for (const Ref<Row>& row : RowsManager::instance->rows) current_.data.push_back(row->GetSaveData());
  if (current_.data.empty()) current_.data.emplace_back();  // cleared by a revive, and still a run
  Save(current_);
}

void SaveStateController::Save(const SaveData& run) {
  PlayerPrefsManager::SetString(kSave, ToJson(run));
  PlayerPrefsManager::Save();
}

void SaveStateController::DeleteSave() {
  PlayerPrefsManager::DeleteKey(kSave);
  PlayerPrefsManager::Save();
}

std::optional<SaveData> SaveStateController::SavedRun() {
  const std::string text = PlayerPrefsManager::GetString(kSave);
  if (text.empty()) return {};
  try {
    SaveData saved = FromJson<SaveData>(text);
    if (!saved.data.empty()) return saved;
  } catch (const std::exception& error) {
    Log("The saved run can't be read: ", error.what());
  }
  return {};
}

bool SaveStateController::Load() {
  const std::optional<SaveData> saved = SavedRun();
  if (!saved || !ApplyState(*saved)) return false;
  ScoreHandler::instance->Resume(saved->score);
  return true;
}

void SaveStateController::Undo() {
  current_ = {};
  ApplyState(SaveData(previous_));
}

bool SaveStateController::ApplyState(const SaveData& state) {
  if (state.data.empty()) return false;
  ShootHandler::instance->ammos = state.balls;
  ScoreHandler::instance->SetScore(state.score);
  ScoreHandler::instance->SetSpecialPoints(state.coins);
  Pointer::instance->PlaceAt(state.pointerPosX);
  RowsManager::instance->DestroyAllRows();
  After(0, [this, rows = state.data] {
    RowsManager& manager = *RowsManager::instance;
    manager.DestroyAllRows();
    for (const RowSaveable& row : rows) {
      Ref<Row> made = RowsGenerator::instance->GenerateRowParams(row.blocks, row.posy);
      if (made->rowObjects.empty()) made->object->Destroy();  // its last bricks were falling already
      else manager.rows.push_back(made);
    }
    ReadCurrentState();
  });
  return true;
}

REGISTER_RECORD(BlockSaveable, hp, isDouble, posx, type);
REGISTER_RECORD(RowSaveable, blocks, posy);
REGISTER_RECORD(SaveData, score, balls, coins, pointerPosX, data);
REGISTER(SaveStateController);

}  // namespace ballhit
