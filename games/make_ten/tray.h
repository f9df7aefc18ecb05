// The numbered pieces, and what a move with them brings.
#pragma once

#include "games/make_ten/framework.h"
#include "kits/arcade/blocks/input_handler.h"

namespace ten {
// What a number looks like on its block.
struct TetrimoPieceFace {
  Ref<Sprite> number;
  Color color;  // of the number
  Color backgroundPieceColorWhenActive, lip;
};

class TetrimoSpawner : public arcade::TetrimoSpawner {
 public:
  static constexpr LatestAs<TetrimoSpawner> instance{};
  Ref<arcade::Tetrimo> tetrimo;         // template of all pieces
  std::vector<TetrimoPieceFace> faces;  // of 1, 2 and so on
  BlockLook LookOf(Content number) const override;

 protected:
  Ref<arcade::Tetrimo> TemplateOf(const Piece&) const override { return tetrimo; }
};

// A move goes on while its numbers glide into place and lines clear; meanwhile no other piece can be picked.
class InputHandler : public arcade::InputHandler {
 public:
  static constexpr LatestAs<InputHandler> instance{};
  bool IsBusy() const override { return move_ && move_->IsRunning(); }
  void Stop();  // drops what is held and breaks off a move

 protected:
  void Place(const Ref<arcade::Tetrimo>& piece, const std::vector<Cell>& cells) override;

 private:
  Routine Release(Ref<arcade::Tetrimo> piece, std::vector<Cell> cells);
  Ref<Task> move_;
};

// Takes the latest move back, in return for a video. In the tutorial it is free.
class UndoButton : public Component {
 public:
  Ref<Object> video;  // the sign that it costs one
  void OnClick();
  void OnFrame() override;

 private:
  bool CanUndo() const;
  void UndoLatestMove();
};

}  // namespace ten
