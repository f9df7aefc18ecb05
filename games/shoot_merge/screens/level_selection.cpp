#include "games/shoot_merge/screens/level_selection.h"

#include "games/shoot_merge/run.h"
#include "games/shoot_merge/saved.h"
#include "games/shoot_merge/screens/windows.h"

namespace merge2048 {

// --- A level ---

void CellObject::OnEnable() {
  if (m_unlock || Saved()->LevelUnlock() < Number()) return;
  m_unlock = true;
  m_Lock->SetActive(false);
  m_UnLock->SetActive(true);
}

void CellObject::onclickUnlock() {
  const int level = Number();
  const Ref<GameDataManager> data = Saved();
  const Ref<GameLevelManger> levels = GameLevelManger::instance;
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  if (level < 1 || level > levels->LevelCount()) return;
  data->SelectLevel(level);
  levels->RefreshLevelData(level);
  data->GameModeInit(kLevelMode);
  data->InitCurLevelData();
  game->Show();
  game->RefreshInitInfo();
  GameUIManager::instance->CloseCurrentPanel(Once([level] {
    if (Saved()->LevelCourse() == 0 && level == 1) GameUIManager::instance->OpenMessageBox(MessageBox::Help);
    else GamePlayManager::instance->GameStartForWait();
  }));
}

// --- Pages ---

void LevelPages::OnScroll(const Touch& touch) {
  if (const int turn = wheel_.Turn(touch.wheel.x - touch.wheel.y); turn != 0) onNotch(turn);
}

void LevelSelectPanel::Init() {
  Out();
  Hide();
  initLevel();
  ListPageValueInit();
  for (const Ref<Object>& number : m_buttomRoot->Children()) number->Get<Group>()->alpha = UIHidePageAlpha;
}

void LevelSelectPanel::initLevel() {
  constexpr float kForPage = 45, kBeside = 50;
  const Ref<Package> package = LoadedResources();
  const Ref<Object> cell = package->Load<Object>("Prefabs/cell"),
                    page = package->Load<Object>("Prefabs/LevelBG"),
                    number = package->Load<Object>("Prefabs/MiddleIndex");
  const int levels = GameLevelManger::instance->LevelCount(), pages = levels / GridCount;
  for (int i = 1; i <= pages; ++i) {
    m_GridList.push_back(page->Copy(m_middleRoot));
    number->Copy(m_buttomRoot)->GetBelow<Text>()->text = Join(i);
  }
  const float x = float(m_buttomRoot->ChildCount()) * kForPage + kBeside;
  tool::SetLocalPositionX(m_nextBtn->object, x);
  tool::SetLocalPositionX(m_prevBtn->object, -x);
  for (int level = 1; level <= pages * GridCount; ++level) {
    const Ref<Object>& home = m_GridList[size_t((level - 1) / GridCount)]->Child(0);
    m_CellList.push_back(cell->Copy(home)->Get<CellObject>());
    m_CellList.back()->m_text->text = Join(level);
  }
}

void LevelSelectPanel::ListPageValueInit() {
  const int last = int(m_GridList.size()) / PerPageCount - 1;
  listPageValue = {0};
  for (int page = 1; page <= last; ++page) listPageValue.push_back(float(page) / float(last));
}

void LevelSelectPanel::changePage(int num) {
  const int pages = m_buttomRoot->ChildCount();
  if (num < pages && m_CurIndex < pages) {
    m_buttomRoot->Child(m_CurIndex)->Get<Group>()->alpha = UIHidePageAlpha;
    m_buttomRoot->Child(num)->Get<Group>()->alpha = 1;
  }
  m_CurIndex = num;
  m_prevBtn->interactable = num != 0;
  m_nextBtn->interactable = num != LastPage();
}

void LevelSelectPanel::Open(Action callBack, float dealy) {
  GameShow::Open(std::move(callBack), dealy);
  m_middleRoot->Get<Layout>()->Arrange();  // at the first opening nothing has done so yet
  changePage(std::clamp((Saved()->GameLevel() - 1) / GridCount, 0, LastPage()));
  m_targetIndex = m_CurIndex;
  m_isDrag = false;  // the pages may have been left while they were held
  targetPos = listPageValue[size_t(m_CurIndex)];
  m_GridRoot->SetNormalized({targetPos, 0});
}

void LevelSelectPanel::OnClickCloseSelf() {
  Close();
  GameUIManager::instance->OpenHomePanel();
}

void LevelSelectPanel::Turn(int by) { m_targetIndex = std::clamp(m_CurIndex + by, 0, LastPage()); }

void LevelSelectPanel::Settle() {
  changePage(m_targetIndex);
  targetPos = listPageValue[size_t(m_CurIndex)];
}

void LevelSelectPanel::OnNotch(int way) {
  if (m_isDrag) return;
  Turn(way);
  Settle();
}

// The view glides to its page as soon as the finger has left it.
void LevelSelectPanel::OnFrame() {
  if (Touches().WentDown()) m_isDrag = true;
  if (Touches().WentUp()) {
    m_isDrag = false;
    Settle();
  }
  if (!m_isDrag)
    m_GridRoot->SetNormalized({Mix(m_GridRoot->Normalized().x, targetPos, Time().step * MoveSpeed), 0});
}

void LevelSelectPanel::OnValueChage(Vec2 pos) {
  if (!m_isDrag) return;
  const float half = 0.5f / float(LastPage() + 1), moved = pos.x - listPageValue[size_t(m_CurIndex)];
  m_targetIndex = m_CurIndex;
  if (std::abs(moved) > half) Turn(moved < 0 ? -1 : 1);
}

void LevelSelectPanel::OnEndDrag() {
  m_isDrag = false;
  const float now = m_GridRoot->Normalized().x;
  const auto nearest = std::min_element(listPageValue.begin(), listPageValue.end(), [&](float a, float b) {
    return std::abs(a - now) < std::abs(b - now);
  });
  m_targetIndex = int(nearest - listPageValue.begin());
  // A flick turns the page, even if it was short.
  constexpr float kFlick = 300;  // units a second
  const float speed = m_GridRoot->velocity.x;
  if (m_targetIndex == m_CurIndex && std::abs(speed) > kFlick) Turn(speed < 0 ? 1 : -1);
  Settle();
}

void LevelSelectPanel::SetTextColor(Color levelNumColor, Color btnColor) {
  for (const Ref<Text>& text : m_buttomRoot->GetAllBelow<Text>()) text->color = btnColor;
  for (const Ref<CellObject>& cell : m_CellList) cell->m_text->color = levelNumColor;
}

REGISTER(CellObject, m_Lock, m_UnLock, m_text, onclickUnlock, onclickLock);
REGISTER(LevelPages, onNotch);
REGISTER(LevelSelectPanel, m_nextBtn, m_prevBtn, m_middleRoot, m_buttomRoot, m_GridRoot, OnClickCloseSelf,
         BtnLeftGo, BtnRightGo, OnNotch, OnBeginDrag, OnValueChage, OnEndDrag);

}  // namespace merge2048
