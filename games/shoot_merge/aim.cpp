#include "games/shoot_merge/aim.h"

#include "engine/draw/screen.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/skins.h"

namespace merge2048 {

namespace {

constexpr float kHeight = -470;  // in the frame that the preview stands in

float ColumnX(int column) { return float(GameConstant::BrickSize * (column - kColumns / 2)); }

}  // namespace

void Next::OnCreate() {
  object->SetLocalPosition({0, kHeight});
  m_Image->takesTouches = false;
}

void Next::Init(int index, int value) {
  m_Index = index;
  m_Value = value;
  NextRefresh();
  object->SetLocalPosition({ColumnX(index), kHeight});
  object->SetActive(true);
}

void Next::NextRefresh() {
  if (Ref<Sprite> picture = ConfigeManager::instance->GetValueIcon(m_Value)) m_Image->sprite = picture;
  m_Image->object->SetSize({kPictureSize, kPictureSize});
}

bool Aim::Follow(std::optional<int> only) {
  const Input& input = Touches();
  const Touch& touch = input.Pointer();
  const bool begins = input.WentDown() && CanAim(touch) && (!only || ColumnUnder(touch) == *only);
  if (begins) {
    isAiming_ = true;
    chosen_.reset();
  }
  if (!isAiming_) return false;
  const int column = only.value_or(ColumnUnder(touch));
  Show(column);
  if (input.IsDown() && !input.WentUp()) return begins;
  if (touch.isCancelled) {
    LetGo();
  } else {
    isAiming_ = false;
    chosen_ = column;
  }
  return begins;
}

void Aim::Rest() {
  constexpr double kSeconds = 0.25;
  restsUntil_ = Time().now + kSeconds;
}

void Aim::LetGo() {
  if (!isAiming_ && !chosen_) return;
  isAiming_ = false;
  chosen_.reset();
  next->Init(kColumns / 2, next->Value());
  Hide();
}

// The upper fifth of the screen belongs to the score and the buttons; in a wide window they stand beside the
// board, where a touch is no shot either.
bool Aim::CanAim(const Touch& touch) const {
  constexpr float kReach = 340;  // from the board's middle; a tall window ends there
  const float highest = IsWideWindow() ? 1 : 0.8f;
  return Time().now >= restsUntil_ && touch.position.y <= highest * App::Current().screen->Size().y &&
         std::abs(touch.LocalOn(*object).x) <= kReach && !Touches().IsOverUi();
}

int Aim::ColumnUnder(const Touch& touch) const {
  constexpr float kLeftEdge = 252.5f;
  constexpr int kStrip = 101;
  return std::clamp(int(touch.LocalOn(*object).x + kLeftEdge) / kStrip, 0, kColumns - 1);
}

void Aim::Show(int column) {
  const int row = int(GamePlayManager::instance->Values()[size_t(column)].size());
  next->Init(column, next->Value());
  const Vec3 place = light->LocalPosition();
  light->SetLocalPosition({ColumnX(column), place.y});
  light->SetActive(true);
  const float board = ghost->object->Parent()->LocalPosition().y;
  lane->SetSize({lane->Size().x, (board - lane->LocalPosition().y) / lane->LocalScale().y});
  ghost->object->SetLocalPosition(GamePlayManager::GetBrickMapPos(column, row));
  if (Ref<Sprite> picture = ConfigeManager::instance->GetValueIcon(next->Value())) ghost->sprite = picture;
  ghost->color = ghost->color.WithAlpha(paleness);
  ghost->object->SetActive(true);
}

void Aim::Hide() {
  light->SetActive(false);
  ghost->object->SetActive(false);
}

void BottomLine::OnFrame() {
  constexpr double kBlinks = 2;  // a second
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const float room = game->GetRound().Room();
  const bool isNear = game->IsPlaying() && room < GameConstant::BrickSize;
  const bool isLit = room <= 0 || (isNear && std::fmod(Time().now * kBlinks, 1.0) < 0.5);
  Get<Image>()->color = isLit ? danger : calm_;
}

REGISTER(Next, m_Image);
REGISTER(Aim, next, light, lane, ghost, paleness);
REGISTER(BottomLine, danger);

}  // namespace merge2048
