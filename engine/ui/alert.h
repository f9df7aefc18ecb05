// A message of the program itself, over everything and outside of all scenes:
//
//   Alert::Show("Kivora", "Please check your internet connection and retry", "Ok", [] { ... });
#pragma once

#include <functional>
#include <string>

#include "engine/scene/component.h"
#include "engine/ui/text.h"
#include "engine/ui/widgets.h"

namespace engine {

// Has one button. Pressing it, touching beside the message and the back key are all one answer.
class Alert : public Component {
 public:
  // `onAnswered` runs exactly once, when the message has closed, unless the program ends before. An app
  // without packages can show nothing: then it runs in the next frame.
  static void Show(const std::string& title, const std::string& message, const std::string& button,
                   std::function<void()> onAnswered = {});
  void Answer();

  // Set in the template, common/alert.
  Ref<Popup> popup;
  Ref<Text> title, message, button;
};

}  // namespace engine
