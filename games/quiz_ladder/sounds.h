// What is heard: cues for what happens, above music that changes as the player climbs.
#pragma once

#include "games/quiz_ladder/run.h"

namespace triviamillion {

inline void PlayCue(const std::string& name) { AudioController::instance->PlaySound(name); }

class LadderMusic : public Latest<LadderMusic> {
 public:
  void Play(float after = 0);  // what belongs to the present moment
  void OnStart() override;

 private:
  Ref<Task> waiting_;
};

}  // namespace triviamillion
