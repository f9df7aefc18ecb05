// What is seen of a board: cells that turn, and colours that pour in.
#pragma once

#include "games/pipe_colours/framework.h"
#include "games/pipe_colours/rules.h"

namespace harvask {

// A pipe's own picture, and the colours of sources that run into its mix.
struct PipeLook {
  struct RunIn {
    Ref<Sprite> picture;
    float angle = 0;
    bool isMirrored = false;
    bool operator==(const RunIn&) const = default;
  };
  Ref<Sprite> picture;
  std::vector<RunIn> runIns;
  bool operator==(const PipeLook&) const = default;
};

class CellView : public Component {
 public:
  Ref<Object> face, pipeParent;  // the face sinks; the pipes turn
  Ref<Image> background;
  Ref<Sprite> hinted;
  Ref<Object> pipe;  // a template
  Event<int> onTap;

  void SetUp(int newIndex, const Board::Cell& cell);
  void ApplyRotationOnImage(int rotation, float seconds);
  void ShowHinted() { background->sprite = hinted; }
  void Show(size_t pipe, const PipeLook& look, float delay);  // pours in; below 0: is there at once
  void Pop();
  void Shake();
  void Fall();
  void OnTap(const Touch&) override { onTap(index_); }

 private:
  void StandStill();
  int index_ = 0, quarters_ = 0;    // turned so far: it always turns the short way on
  std::vector<Ref<Object>> pipes_;  // each holds its look, and a new one that comes in over it
};

class BoardView : public Component {
 public:
  static constexpr float kCell = 156;  // of the pictures
  Ref<Object> cell;                    // a template
  Vec2 room{936, 936};
  float space = 0;  // between cells
  Event<int> onTap;

  static Vec2 PlaceOf(const Board& board, int index);
  void Build(const Board& board, const Level& level);                         // as large as the level allows
  float ShowColors(const Board& board, bool pours);                           // seconds until all are in
  const Ref<CellView>& At(int index) const { return views_[size_t(index)]; }  // none for a blank
  void OnCreate() override { home_ = object->AnchoredPosition(); }

 private:
  Ref<Sprite> Picture(std::string_view name, PipeColor color) const;
  void PlayNotes(int count);
  PipeLook LookOf(const Board& board, int index, size_t pipe) const;

  Vec2 home_;
  std::vector<Ref<CellView>> views_;
  struct Shown {
    PipeLook look;
    Colors fill = 0;
  };
  std::vector<std::vector<Shown>> shown_;  // of each pipe
  std::map<std::string, Ref<Sprite>> pictures_;
};

}  // namespace harvask
