#include "games/quiz_ladder/sounds.h"

namespace triviamillion {

void LadderMusic::OnStart() {
  Level::onQuestionChanged->Add(this, [this](const QuestionItem&) { Play(); });
  GameplayController::instance->onStateChanged.Add(this, [this](State state) {
    constexpr float kOverlap = 0.25f;  // with the cue that opens a game
    const float cue = AudioController::instance->GetClipLengt("letsplay");
    Play(state == State::GAME ? std::max(cue - kOverlap, 0.0f) : 0);
  });
  Play();
}

void LadderMusic::Play(float after) {
  if (waiting_) waiting_->Stop();
  waiting_ = After(after, [] {
    const Ref<GameplayController> game = GameplayController::instance;
    std::string name = "music menu";
    if (game->state() == State::GAME) {
      const int question = game->level().currentQuestionId;
      name = question <= 4 ? "music 01" : question <= 9 ? "music 02" : "music 03";
    }
    if (AudioController::instance->isMusicAllowed()) AudioController::instance->PlayMusic(name, true);
  });
}

REGISTER(LadderMusic);

}  // namespace triviamillion
