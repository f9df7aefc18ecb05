#include "engine/ui/alert.h"

#include "engine/app.h"

namespace engine {

void Alert::Show(const std::string& title, const std::string& message, const std::string& button,
                 std::function<void()> onAnswered) {
  App& app = App::Current();
  if (!app.common) {
    LogWarning("nobody sees the message \"", message, "\"");
    if (onAnswered) app.Post(std::move(onAnswered));
    return;
  }
  Ref<Object> shown = app.common->Load<Object>("alert")->Copy();
  shown->KeepAcrossScenes();
  Ref<Alert> alert = shown->Get<Alert>();
  alert->title->text = title;
  alert->message->text = message;
  alert->button->text = button;
  alert->popup->onClosed.Add(shown, [shown, onAnswered = std::move(onAnswered)] {
    shown->Destroy();
    if (onAnswered) onAnswered();
  });
}

void Alert::Answer() { popup->Close(); }

REGISTER(Alert, popup, title, message, button, Answer);

}  // namespace engine
