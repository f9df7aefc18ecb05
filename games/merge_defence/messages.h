// Short words to the player: toasts, notices with a picture, and questions that must be answered.
#pragma once

#include "games/merge_defence/framework.h"

namespace cardefender {

class MessageManager : public Singleton<MessageManager> {
 public:
  Ref<Popup> toast, notice;
  Ref<Text> toastText, noticeText, forceText;
  Ref<Image> noticeIcon;
  Ref<Popup> forceMessage;
  Ref<Object> forceClose;

  // For a second; a newer one takes its place.
  void ShowMessage(const std::string& text);
  void ShowNotice(const std::string& text, const Ref<Sprite>& icon);
  // Of the two answers one runs, once.
  void ShowForceMessage(const std::string& text, bool can_close, std::function<void()> onCompleted,
                        std::function<void()> onClose);
  void DoCompletedForceMessage() { Answer(onCompleted_); }
  void DoCloseForceMessage() {
    if (forceClose->IsActiveSelf()) Answer(onClose_);
  }

 private:
  void Answer(const std::function<void()>& answer);
  void Show(const Ref<Popup>& shown, float seconds, Ref<Task>& waiting);
  Ref<Task> toastTime_, noticeTime_;
  std::function<void()> onCompleted_, onClose_;
};

inline void ShowMessage(const std::string& text) {
  if (auto messages = MessageManager::InstanceAwake()) messages->ShowMessage(text);
}

}  // namespace cardefender
