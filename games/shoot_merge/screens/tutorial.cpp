#include "games/shoot_merge/screens/tutorial.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/texts.h"

namespace merge2048 {

namespace {

// A tap goes on at once.
Wait TapOrSeconds(double seconds) {
  return Until([end = Time().now + seconds] { return Time().now >= end || Touches().WentDown(); });
}

}  // namespace

void Course::Init() {
  GameShow::Init();
  Close();
  m_Play = false;
  m_Bg->Add<Group>()->alpha = 0;
  m_Bg->SetActive(false);
}

// --- The finger ---

void Course::Play() {
  if (m_Play) return;
  Open();
  m_Play = true;
  const int column = GamePlayManager::instance->TaughtColumn();
  m_Finger->SetLocalPosition({GamePlayManager::GetBrickMapPos(column, 0).x, 0});
  m_Finger->SetActive(true);
}

void Course::Stop() {
  Close();
  m_Play = false;
}

void Course::OnFrame() {
  if (!m_Play) return;
  if (m_Value > m_MaxValue) m_ChangeValue = -std::abs(m_ChangeValue);
  else if (m_Value < m_MinValue) m_ChangeValue = std::abs(m_ChangeValue);
  m_Finger->SetLocalScale(m_Value);
  m_Margin->SetActive(m_Value > (m_MaxValue + m_MinValue) / 2);
  m_Value += m_ChangeValue;
}

// --- Lessons ---

void Course::Darken(bool isDark) {
  constexpr float kFade = 0.2f;
  const Ref<Group> dark = m_Bg->Get<Group>();
  Tween::StopAll(dark);
  if (isDark) ClearCopies();
  m_Bg->SetActive(true);
  dark->takesTouches = isDark;
  Tween::FadeTo(dark, isDark ? 1 : 0, kFade)->Then([this, isDark] {
    m_Bg->SetActive(isDark);
    if (!isDark) ClearCopies();
  });
}

void Course::ShowCopyOf(const Ref<Object>& part) {
  Ref<Object> copy = part->Copy(m_Bg);
  const Ref<StaysAt> place = copy->Add<StaysAt>();
  place->thing = part;
  place->OnLateFrame();  // that of this frame has passed
  copy->SetActive(true);
  for (const Ref<Control>& control : copy->GetAllBelow<Control>()) control->SetEnabled(false);
  if (const Ref<Hurry> time = copy->Get<Hurry>()) {  // it has no ground of its own
    time->SetEnabled(false);
    copy->Get<Text>()->color = kWhite;
  }
  copies_.push_back(copy);
}

void Course::ClearCopies() {
  for (const Ref<Object>& copy : copies_) copy->Destroy();
  copies_.clear();
}

void Course::FadeThereAndBack(const Ref<Group>& group, float seconds) {
  Tween::StopAll(group);
  group->alpha = 0;
  Tween::FadeTo(group, 1, seconds)->Repeat(2, true);
}

void Course::ShowLevelOneCourse() {
  Play();
  Run(showHelpTip());
}

Routine Course::showHelpTip() {
  constexpr float kFade = 0.9f, kEach = 1.8f, kRest = 1;
  Darken(true);
  m_Finger->SetActive(false);
  struct Step {
    Ref<Object> part;
    Ref<Text> text;
    Ref<Group> arrows;
  };
  const std::vector<Step> steps{{m_Mission, m_TargetText, m_TargetArrows},
                                {m_Timer, m_TimeText, m_TimeArrows},
                                {m_Help, m_HelpText, m_HelpArrows}};
  m_TargetText->text = Label("TARGET");
  for (const Step& step : steps) {
    ShowCopyOf(step.part);
    step.text->color = step.text->color.WithAlpha(1);
    step.text->object->SetActive(true);
    step.arrows->object->SetActive(true);
    FadeThereAndBack(step.arrows, kFade);
    co_await NextFrame();
    co_await TapOrSeconds(kEach);
    step.arrows->object->SetActive(false);
    step.text->object->SetActive(false);
  }
  m_onclick->object->SetActive(true);
  co_await Seconds(kRest);
}

void Course::ShowResult(int id) {
  if (m_Play) return;
  Open();
  Run(CompleteCourse(id));
}

Routine Course::CompleteCourse(int id) {
  constexpr float kFade = 1.75f, kShows = 3.5f;
  constexpr Vec3 kBelowBricks{0, -100};
  const bool isLast = id == 3 || id == 5, isAboutPlaces = id >= 4;
  m_Play = true;
  m_Finger->SetActive(false);
  Darken(true);
  m_TargetArrows->object->SetActive(true);
  ShowCopyOf(m_Mission);
  m_TargetText->object->SetActive(true);
  trargeRoot->SetLocalPosition(isAboutPlaces ? kBelowBricks : Vec3());
  if (id == 5) {
    for (const Ref<Object>& holder : m_Grid) {
      for (const Ref<Object>& thing : holder->Children()) ShowCopyOf(thing);
    }
  }
  if (id == 4) m_Finger->SetLocalPosition({float(GameConstant::BrickSize), 0});
  const std::map<int, const char*> texts{{2, "TARGET"}, {3, "MUSTEXIST"}, {4, "TARGET"}, {5, "MUSTPOS"}};
  if (const auto text = texts.find(id); text != texts.end()) m_TargetText->text = Label(text->second);
  const auto show = [text = m_TargetText, arrows = m_TargetArrows](float alpha) {
    text->color = text->color.WithAlpha(std::min(alpha, 1.f));
    arrows->alpha = std::min(alpha, 1.f);
  };
  show(0);
  Tween::Value(m_TargetText, 0, kFade, kFade, show)->Repeat(isLast ? 1 : 2, true);
  m_effect->object->SetActive(true);
  m_effect->Play();
  co_await NextFrame();
  co_await TapOrSeconds(kShows);
  m_effect->Stop();
  m_effect->object->SetActive(false);
  if (isLast) {
    m_onclick->object->SetActive(true);
    co_return;
  }
  Darken(false);
  m_TargetText->object->SetActive(false);
  m_TargetArrows->object->SetActive(false);
  m_Finger->SetActive(true);
  GamePlayManager::instance->GameStateToLevelCourse();
}

void Course::OnclickKnow() {
  StopRoutines();
  m_Finger->SetLocalPosition({});
  Darken(false);
  m_onclick->object->SetActive(false);
  m_TargetText->object->SetActive(false);
  m_TargetArrows->object->SetActive(false);
  Close();
  m_Play = false;
  Saved()->SetLevelCourse();
  GamePlayManager::instance->GameStateToHandle();
}

REGISTER(Course, m_Finger, m_Margin, m_Bg, m_effect, trargeRoot, m_HelpArrows, m_TargetArrows, m_TimeArrows,
         m_Mission, m_Timer, m_Help, m_Grid, m_TargetText, m_HelpText, m_TimeText, m_onclick, m_MinValue,
         m_MaxValue, m_ChangeValue, OnclickKnow);

}  // namespace merge2048
