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
  alert->onAnswered_ = std::move(onAnswered);
  alert->popup->onClosed.Add(shown, [shown] { shown->Destroy(); });
}

void Alert::Answer() {
  if (popup->IsClosing()) return;
  popup->Close();
  if (onAnswered_) std::exchange(onAnswered_, {})();
}

REGISTER(Alert, popup, title, message, button, Answer);

}  // namespace engine
