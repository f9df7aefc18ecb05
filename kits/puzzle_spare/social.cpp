#include "kits/puzzle_spare/social.h"

#include "engine/device/wall_clock.h"
#include "kits/puzzle/cutils.h"

namespace puzzle {

namespace {

constexpr int kLastLevel = 50;
std::vector<int> SavedInts(std::string_view key) {
  return CUtils::BuildListFromString<int>(Saved::GetString(key));
}

}  // namespace

std::vector<std::string> FaceController::FriendAvatarUrls() {
  return CUtils::BuildListFromString(Saved::GetString("facebook_friends_avatar_urls"));
}
std::vector<int> FaceController::FriendLevels() { return SavedInts("facebook_friends_levels"); }
std::vector<int> FaceController::FriendScores(int index) {
  return SavedInts(Join("facebook_friends_scores_", index));
}
int FaceController::GetMyScore(int index) {
  const std::vector<int> scores = SavedInts("facebook_my_scores");
  return index >= 0 && index < int(scores.size()) ? scores[size_t(index)] : 0;
}
void FaceController::SetMyScore(int index, int score) {
  std::vector<int> scores = SavedInts("facebook_my_scores");
  scores.resize(std::max(scores.size(), size_t(index) + 1));
  scores[size_t(index)] = score;
  Saved::SetString("facebook_my_scores", CUtils::BuildStringFromCollection(scores));
}
bool FaceController::HasPublishActions() {
  return Saved::GetString("facebook_permissions").find("publish_actions") != std::string::npos;
}
std::vector<int> FaceController::GetFriendIndexesPassed(int level) {
  const std::vector<int> levels = FriendLevels();
  std::vector<int> passed;
  for (size_t i = 0; i < levels.size(); ++i) {
    if (levels[i] > level) passed.push_back(int(i));
  }
  return passed;
}
void FaceController::ChangeFriendLevels() {
  const Date now = Date::At(CUtils::GetCurrentTime());
  const Date newYear{.year = now.year};
  const int today = int((CUtils::GetCurrentTime() - newYear.Seconds()) / 86400) + 1;
  std::vector<int> levels = FriendLevels();
  if (levels.empty() || Saved::GetInt("facebook_daychange_level", -1) == today) return;
  Saved::SetInt("facebook_daychange_level", today);
  for (int& level : levels) level = std::min(level + Dice().Int(0, 3), kLastLevel);
  Saved::SetString("facebook_friends_levels", CUtils::BuildStringFromCollection(levels));
}

void FriendAvatar::OnStart() {
  const auto& known = *CGameState::friendAvatars;
  if (index < int(known.size()) && known[size_t(index)]) Get<Image>()->sprite = known[size_t(index)];
  else Load();
}

void FriendAvatars::OnStart() {
  constexpr float kApart = 0.1f;  // world units
  LayOutCanvases();               // the buttons find their places
  FaceController::ChangeFriendLevels();
  const std::vector<std::string> links = FaceController::FriendAvatarUrls();
  const std::vector<int> levels = FaceController::FriendLevels();
  std::map<int, int> placed;  // friends at each level so far
  for (size_t i = 0; i < std::min(links.size(), levels.size()); ++i) {
    const int level = levels[i];
    if (level < 1 || level > std::min(kLastLevel, int(levelButtons.size()))) continue;
    const auto count = float(std::count(levels.begin(), levels.end(), level));
    const float shift = ((1 - count) * 0.5f + float(placed[level]++)) * kApart;
    Ref<Object> copy = avatar->CopyAt(levelButtons[size_t(level - 1)]->Position() + Vec3(shift, 0), object);
    copy->SetLocalScale(1);
    copy->Get<FriendAvatar>()->index = int(i);
    copy->Get<FriendAvatar>()->url = links[i];
  }
}

void RowInviteFriends::Build(const InvitableFriend& invited) {
  nameText->text = invited.name;
  photo->url = invited.avatarUrl;
  toggle->SetSilently(invited.shouldInvite);
}

void InviteFriendsDialog::Build(const std::vector<InvitableFriend>& friends) {
  constexpr float kTop = 2750, kRow = 110;
  friends_ = friends;
  for (const Ref<RowInviteFriends>& old : std::exchange(rows_, {})) old->object->Destroy();
  for (size_t i = 0; i < friends.size(); ++i) {
    Ref<Object> copy = row->Copy(content);
    copy->SetAnchoredPosition({0, kTop - kRow * float(i)});
    rows_.push_back(copy->Get<RowInviteFriends>());
    rows_.back()->Build(friends[i]);
    rows_.back()->toggle->onChanged.Add(this, [this](bool) { PlayButton(); });
  }
  content->SetSize({content->Size().x, kRow * float(friends.size())});
}
void InviteFriendsDialog::Invite() {
  constexpr size_t kLeast = 40;
  PlayButton();
  std::vector<std::string> ids;
  for (size_t i = 0; i < friends_.size(); ++i) {
    if (rows_[i]->toggle->isOn) ids.push_back(friends_[i].id);
  }
  if (ids.size() < kLeast) return;
  if (onInvite) onInvite(CUtils::BuildStringFromCollection(ids, ','));
  Close();
}

REGISTER(FriendAvatar, index);
REGISTER(FriendAvatars, avatar, levelButtons);
REGISTER(RowInviteFriends, nameText, photo, toggle);
REGISTER(InviteFriendsDialog, content, row, Invite);

}  // namespace puzzle
