// Friends on the level map. There is no login, so as a rule there are none, and nothing shows.
#pragma once

#include "kits/puzzle/dialogs.h"
#include "kits/puzzle_spare/fitters.h"

namespace puzzle {

// What is known of the player's friends; lists are kept as texts joined by "|".
struct FaceController {
  static std::vector<std::string> FriendAvatarUrls();
  static std::vector<int> FriendLevels();
  static std::vector<int> FriendScores(int index);
  static int GetMyScore(int index);
  static void SetMyScore(int index, int score);
  static int GetInvitableOffset() { return Saved::GetInt("invitable_offset"); }
  static void SetInvitableOffet(int offset) { Saved::SetInt("invitable_offset", offset); }
  static void IncreaseInvitableOffset(int by) { SetInvitableOffet(GetInvitableOffset() + by); }
  static bool HasPublishActions();
  static std::vector<int> GetFriendIndexesPassed(int level);
  static void ChangeFriendLevels();  // they go on, once a day
};

// The pictures of the friends, as far as they are there.
struct CGameState {
  static inline const PerApp<Ref<Sprite>> userAvatar;
  static inline const PerApp<std::array<Ref<Sprite>, 15>> friendAvatars;
};

class FriendAvatar : public Photo {
 public:
  int index = 0;
  void OnStart() override;
};
// One picture for each friend, at the button of the level that the friend has reached.
class FriendAvatars : public Component {
 public:
  Ref<Object> avatar;                     // a template with a FriendAvatar
  std::vector<Ref<Object>> levelButtons;  // from level 1
  void OnStart() override;
};

struct InvitableFriend {
  std::string name, id, avatarUrl;
  bool shouldInvite = false;
};
class RowInviteFriends : public Component {
 public:
  Ref<Text> nameText;
  Ref<Photo> photo;
  Ref<Toggle> toggle;
  void Build(const InvitableFriend& invited);
};
class InviteFriendsDialog : public Dialog {
 public:
  Ref<Object> content, row;
  std::function<void(const std::string& ids)> onInvite;
  void Build(const std::vector<InvitableFriend>& friends);
  void Invite();

 private:
  std::vector<InvitableFriend> friends_;
  std::vector<Ref<RowInviteFriends>> rows_;
};

}  // namespace puzzle
