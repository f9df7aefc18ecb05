// Popups, and what opens them.
#pragma once

#include "engine/ui/canvas.h"
#include "games/match3/framework.h"

namespace duvovorarevuvuvi {

class Popup : public Component {
 public:
  Color backgroundColor{0.03921569f, 0.03921569f, 0.03921569f, 0.6f};
  Ref<Object> m_background;  // the dark layer behind it

  void Open();
  void Close();
  // The one that is open under this name, "WinPopup(Clone)"; without one nothing happens.
  static void Close(std::string_view name);
};

class PopupOpener : public Component {
 public:
  Ref<Object> popupPrefab;
  Ref<Canvas> m_canvas;
  virtual void OpenPopup();
};

// Changes the scene through a fade.
class Transition : public Component {
 public:
  static void LoadLevel(const std::string& level, float duration = 0.44f, Color color = kBlack);
};

}  // namespace duvovorarevuvuvi
