// Taking the latest move back, and runs that allow it.
#pragma once

#include "kits/arcade/blocks/run.h"

namespace arcade {

// A run that waits for the next start in a file of its game. Each move can be taken back until the next one.
class UndoableRun : public BlockRun {
 public:
  static constexpr LatestAs<UndoableRun> instance{};
  static std::string SavePath();

  bool HasMoveToTakeBack() const;
  void TakeMoveBack();  // with the points for the shop that it has earned

 protected:
  virtual std::string SerializeGameState() const = 0;
  // Throws, and leaves the run as it was, when the text can't be read.
  virtual void DeserializeGameState(const std::string& text) = 0;

  void ForgetMove();
  void Save() override;
  void Load() override;
  void OnMoveBegins() override;
  void StartMatch(bool resumeMatch) override;
  Routine Revive() override;
};

// Takes the latest move back, in return for a video. Where a tutorial asks for it, it is free.
class UndoButton : public Component {
 public:
  Ref<Object> video;  // the sign that it costs one
  void OnClick();
  void OnFrame() override;

 private:
  bool CanUndo() const;
};

}  // namespace arcade
