#include "games/merge_defence/messages.h"

#include "games/merge_defence/sounds.h"

namespace cardefender {

void MessageManager::Show(const Ref<Popup>& shown, float seconds, Ref<Task>& waiting) {
  shown->Open();
  if (waiting) waiting->Stop();
  waiting = After(seconds, [shown] { shown->Close(); });
}

void MessageManager::ShowMessage(const std::string& text) {
  toastText->text = text;
  Show(toast, 1, toastTime_);
}

void MessageManager::ShowNotice(const std::string& text, const Ref<Sprite>& icon) {
  noticeText->text = text;
  noticeIcon->sprite = icon;
  if (!notice->object->IsActiveSelf()) PlayAudioSound(SoundId::NoticeMissionCompleted);
  Show(notice, 2, noticeTime_);
}

void MessageManager::ShowForceMessage(const std::string& text, bool can_close,
                                      std::function<void()> onCompleted, std::function<void()> onClose) {
  forceText->text = text;
  forceClose->SetActive(can_close);
  onCompleted_ = std::move(onCompleted);
  onClose_ = std::move(onClose);
  forceMessage->Open();
}

void MessageManager::Answer(const std::function<void()>& answer) {
  const std::function<void()> once = answer;
  onCompleted_ = onClose_ = nullptr;
  forceMessage->Close();
  if (once) once();
}

REGISTER(MessageManager, toast, notice, toastText, noticeText, forceText, noticeIcon, forceMessage,
         forceClose, DoCompletedForceMessage, DoCloseForceMessage);

}  // namespace cardefender
