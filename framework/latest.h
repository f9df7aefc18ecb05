// Parts of a play scene that others reach by their class:
//
//   class ScoreHandler : public Latest<ScoreHandler> { ... };
//   ScoreHandler::instance->IncreaseScore(1);
#pragma once

#include "engine/engine.h"

namespace framework {
using namespace engine;

// Reads as `Part`, or as none when there is none.
template <class Part>
struct LatestAs {
  operator Ref<Part>() const { return Part::Newest().template As<Part>(); }
  Ref<Part> operator->() const { return *this; }
  Part& operator*() const { return *Ref<Part>(*this); }
  explicit operator bool() const { return bool(Ref<Part>(*this)); }
};

// The last one that was created counts, until it is gone. A game that derives its own class says so:
//
//   class PendryGameManager : public arcade::PendryGameManager {
//    public:
//     static constexpr LatestAs<PendryGameManager> instance{};
//
// A class that overrides OnCreate calls Latest::OnCreate first.
template <class Part>
class Latest : public Component {
 public:
  static constexpr LatestAs<Part> instance{};
  static Ref<Part> Newest() { return *newest_; }
  void OnCreate() override { newest_ = Ref<Part>(static_cast<Part*>(this)); }

 private:
  static inline const PerApp<Ref<Part>> newest_;
};

}  // namespace framework
