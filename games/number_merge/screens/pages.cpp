#include "games/number_merge/screens/pages.h"

#include <algorithm>

#include "engine/ui/canvas.h"
#include "engine/ui/widgets.h"
#include "games/number_merge/sounds.h"

namespace mergeblock {

// --- Pages ---

bool PageHost::OnBackKey() { return !page->TakesTaps() || page->OnBack(); }

std::string BaseUIPage::Name() const { return UIManager::NameOf(typeid(*this)); }
std::string BaseUIPage::PrefabPathName() const { return Join("Prefabs/UI/", Name()); }

bool BaseUIPage::Create() {
  const Ref<Object> prefab = ResourcesLoader::instance->Load<Object>(PrefabPathName());
  if (!prefab) {
    LogError("[UI] Cant sync load your ui prefab.");
    return false;
  }
  const Ref<UIManager> manager = UIManager::Instance();
  const Ref<Object> roots[] = {manager->normalRoot, manager->fixedRoot, manager->popupRoot, nullptr};
  gameobject = prefab->Copy(roots[int(type)]);
  gameobject->SetName(Join(Name(), "(Clone)"));
  host_ = gameobject->Add<PageHost>();
  host_->page = this;
  OnCreate();
  return true;
}

void BaseUIPage::Show() {
  if (!gameobject && !Create()) return;
  ++shows_;
  isGoing_ = false;
  shownAt_ = Time().now;
  UIManager::Instance()->PopNode(this);
  Active();
  Refresh();
  OnOpen();
  DoEnableAnimation();
}

void BaseUIPage::Active() {
  gameobject->SetActive(true);
  isActived = true;
}

void BaseUIPage::Hide() {
  isGoing_ = true;
  const Ref<BaseUIPage> self = this;
  DoDisableAnimation([self, show = shows_] {
    if (self->shows_ != show) return;
    self->gameobject->SetActive(false);
    self->data = {};
    self->isActived = false;
  });
}

void BaseUIPage::Destroy() {
  OnRelease();
  if (gameobject) gameobject->Destroy();
  gameobject = nullptr;
  isActived = false;
}

void BaseUIPage::DoEnableAnimation() {
  for (const Ref<UIPageAnimator>& player : gameobject->GetAllBelow<UIPageAnimator>(false)) {
    player->RunAnimation(UIEDAnimatorData::AniType::kEnable);
  }
}

// It is over when that of the page's own object is.
void BaseUIPage::DoDisableAnimation(std::function<void()> onDone) {
  const std::vector<Ref<UIPageAnimator>> players = gameobject->GetAllBelow<UIPageAnimator>(false);
  if (players.empty()) return onDone();
  for (const Ref<UIPageAnimator>& player : players) {
    player->RunAnimation(UIEDAnimatorData::AniType::kDisable,
                         player->object == gameobject ? onDone : std::function<void()>());
  }
}

Ref<Object> BaseUIPage::PartAt(std::string_view path) const {
  const Ref<Object> part = gameobject->Child(path);
  if (!part) throw DataError(Join("expected \"", path, "\" in the template of ", Name(), ", found none"));
  return part;
}

void BaseUIPage::Bind(std::string_view button, std::function<void()> action) {
  Part<Button>(button)->onClick.Add(this, [this, action = std::move(action)] {
    if (!TakesTaps()) return;
    if (!Control::HasClicked()) PlaySound(SoundManage::ButtonAudio);
    action();
  });
}

void BaseUIPage::Close() { UIManager::Instance()->ClosePage(this); }

void BaseUIPage::RunAnimation(const Ref<Object>& target, const std::string& name,
                              std::function<void()> onDone) {
  if (Ref<UIAnimator> player = target->Get<UIAnimator>()) player->RunAnimation(name, std::move(onDone));
  else if (onDone) onDone();
}

void BaseUIPage::Run(Routine routine) { host_->Run(std::move(routine)); }
void BaseUIPage::StopRoutines() { host_->StopRoutines(); }

// --- The manager ---

Ref<UIManager> UIManager::Instance() {
  if (!instance) Object::Create("UIRoot")->Add<UIManager>();
  return instance;
}

void UIManager::OnRegistered() {
  const Ref<Object> eye = Object::Create("UICamera", object);
  uiCamera = eye->Add<Camera>();
  uiCamera->clears = false;
  uiCamera->depth = 1;
  uiCamera->layers = 0x20;  // of things in the world: all others lie below the pages
  const Ref<Canvas> canvas = Add<Canvas>();
  canvas->camera = uiCamera;
  canvas->reference = {1300, 2208};
  canvas->sortingOrder = 0;
  canvas->Fill();

  auto stretched = [&](const char* name) {
    const Ref<Object> root = Object::Create(name, object);
    root->SetAnchors({{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}});
    root->Add<Canvas>();
    return root;
  };
  normalRoot = stretched("NormalRoot");
  fixedRoot = stretched("FixedRoot");
  popupRoot = stretched("PopupRoot");
  Raise(popupRoot, 10);  // above what is raised over a fixed page
}

void UIManager::ClearAllPanel() {
  pageDict.clear();
  updateList.clear();
  pageList.clear();
}

std::string UIManager::NameOf(const std::type_info& page) {
  const std::string name = detail::ReadableName(page);
  return name.substr(name.rfind('.') + 1);
}

Ref<BaseUIPage> UIManager::Find(const std::type_info& page) const {
  auto found = pageDict.find(NameOf(page));
  return found == pageDict.end() ? nullptr : found->second;
}

void UIManager::ShowPage(Ref<BaseUIPage> page, PageData data) {
  const auto [known, isNew] = pageDict.try_emplace(page->Name(), page);
  if (isNew) updateList.push_back(page);
  page = known->second;
  Touches().Cancel();
  page->data = std::move(data);
  page->Show();
}

void UIManager::PopNode(const Ref<BaseUIPage>& page) {
  page->gameobject->MoveToFront();
  if (page->CheckIfNeedBack()) return;
  std::erase(pageList, page);
  pageList.push_back(page);
  if (page->mode != UIPageMode::kHideOther) return;
  for (size_t i = pageList.size() - 1; i-- > 0;) {
    if (pageList[i]->isActive()) pageList[i]->Hide();
  }
}

void UIManager::ClosePage(const Ref<BaseUIPage>& page) {
  if (!page) return;
  if (!page->isActive()) {
    std::erase(pageList, page);
    return;
  }
  if (page == GetTopPage()) {
    pageList.pop_back();
    if (Ref<BaseUIPage> below = GetTopPage()) ShowPage(below, {});
  } else if (page->CheckIfNeedBack()) {
    if (Ref<BaseUIPage> below = GetTopPage()) below->Refresh();
  }
  page->Hide();
}

void UIManager::ClosePage() {
  if (pageList.size() < 2) return;
  const Ref<BaseUIPage> top = GetTopPage();
  pageList.pop_back();
  ShowPage(GetTopPage(), {});
  if (top->isActive()) top->Hide();
}

bool UIManager::HasPopUp() const {
  const std::vector<Ref<Object>>& pages = popupRoot->Children();
  return std::any_of(pages.begin(), pages.end(), [](const Ref<Object>& page) { return page->IsActive(); });
}

bool UIManager::IsOnTop(const BaseUIPage& page) const {
  return std::none_of(updateList.begin(), updateList.end(), [&](const Ref<BaseUIPage>& other) {
    if (!other->gameobject || !other->gameobject->IsActive()) return false;
    return other->type > page.type ||
           (other->type == page.type && other->gameobject->SiblingIndex() > page.gameobject->SiblingIndex());
  });
}

void UIManager::OnFrame() {
  for (size_t i = 0; i < updateList.size(); ++i) {
    const Ref<BaseUIPage> page = updateList[i];
    if (page->isActive()) page->OnTick();
  }
}

void UIManager::Leave() {
  SetEnabled(false);
  Touches().Cancel();
  Add<Group>()->takesTouches = false;
  Add<Halt>();
}

// --- Layers ---

void Raise(const Ref<Object>& thing, int order) {
  Ref<Canvas> layer = thing->Get<Canvas>();
  if (!layer) layer = thing->Add<Canvas>();
  layer->overridesSorting = true;
  layer->sortingOrder = order;
}

void Lower(const Ref<Object>& thing) {
  if (Ref<Canvas> layer = thing ? thing->Get<Canvas>() : nullptr) layer->DestroyNow();
}

REGISTER(UIManager);
REGISTER(PageHost);

}  // namespace mergeblock
