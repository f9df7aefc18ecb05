#include "games/pie_slices/tutorial.h"

namespace slices {

void Tutorial::OnStart() { _hand->SetActive(false); }

void Tutorial::Next() {
  if (isShowed) return;
  ++stage;
  if (stage > 2) {
    isShowed = true;
    Prefs::SetTutorialShowed();
  }
  _hand->SetActive(!isShowed);
  if (!isShowed) _hand->SetPosition((stage == 1 ? _slot1 : _slot2)->object->Position());
}

bool Tutorial::Next(const Ref<Slot>& tapped) {
  if (isShowed) return true;
  if (tapped != (stage == 1 ? _slot1 : _slot2)) return false;
  Next();
  return true;
}

REGISTER(Tutorial, _hand, _slot1, _slot2);

}  // namespace slices
