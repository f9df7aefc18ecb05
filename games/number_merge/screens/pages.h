// Every screen of the game is a page. The page manager keeps one of each class, shows it from its template,
// and brings the page below back when one is closed.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/ui/controls.h"
#include "framework/one_of_scene.h"
#include "games/number_merge/entities.h"

namespace mergeblock {

enum class UIPageType { kNormal, kFixed, kPopUp, kNone };  // under which root it stands
enum class UIPageMode {
  kDoNothing,
  kHideOther,
  kNeedBack
};  // kNeedBack lies over the others and is not stacked

class BaseUIPage;

// What a page is shown with: a number or a text.
struct PageData {
  PageData() = default;
  PageData(int number) : number(number), text(std::to_string(number)) {}
  PageData(const char* text) : text(text) {}
  int number = 0;
  std::string text;
};

// Stands on a page's object: carries the routines of the page, and hears the back key for it.
class PageHost : public Component {
 public:
  Ref<BaseUIPage> page;
  bool OnBackKey() override;
  void OnDestroy() override { page = nullptr; }  // they hold each other
};

class BaseUIPage : public BaseObject {
 public:
  BaseUIPage(UIPageType type, UIPageMode mode) : BaseObject(ObjectEnum::kGoCtrl), type(type), mode(mode) {}

  const UIPageType type;
  const UIPageMode mode;
  PageData data;  // until it is hidden
  Ref<Object> gameobject;

  std::string Name() const;  // of its class
  virtual std::string PrefabPathName() const;
  bool isActive() const { return isActived || (gameobject && gameobject->IsActiveSelf()); }
  bool CheckIfNeedBack() const { return mode == UIPageMode::kNeedBack; }

  virtual void Show();
  virtual void Hide();
  void Destroy();  // its object ends; the next show makes a new one

  virtual void OnCreate() {}  // once: finds its controls
  virtual void OnOpen() {}    // at each show: fills them
  virtual void Refresh() {}   // before that, and when a page that covered it closes
  virtual void OnTick() {}    // each frame while it is shown
  // The back key, when this page lies on top. False leaves it to the hub.
  virtual bool OnBack() { return false; }
  virtual void OnRelease() {}  // it is about to be destroyed

  // Not while it fades out, nor while its keys rest.
  bool TakesTaps() const { return !isGoing_ && Time().now - shownAt_ >= restSeconds; }

 protected:
  virtual void Active();
  // A control by its path in the template.
  template <class T = Object>
  Ref<T> Part(std::string_view path) const {
    const Ref<Object> part = PartAt(path);
    if constexpr (std::is_same_v<T, Object>) return part;
    else return part->Get<T>();
  }
  // For so long after a show its keys don't count: they lie where a finger has just tapped, maybe twice.
  float restSeconds = 0;
  // With the sound of a button before it.
  void Bind(std::string_view button, std::function<void()> action);
  void Close();
  // Plays it on an object that has such an animation; otherwise it is over at once.
  static void RunAnimation(const Ref<Object>& target, const std::string& name, std::function<void()> onDone);
  // Routines of the page end with it, or when it is hidden.
  void Run(Routine routine);
  void StopRoutines();

 private:
  Ref<Object> PartAt(std::string_view path) const;
  bool Create();
  void DoEnableAnimation();
  void DoDisableAnimation(std::function<void()> onDone);
  Ref<PageHost> host_;
  bool isActived = false;
  bool isGoing_ = false;
  double shownAt_ = 0;
  int shows_ = 0;  // a hide that a new show has overtaken is dropped
};

class UIManager : public OneOfScene<UIManager> {
 public:
  // Builds the screen's root when there is none.
  static Ref<UIManager> Instance();

  Ref<Object> normalRoot, fixedRoot, popupRoot;
  Ref<Camera> uiCamera;

  template <class Page>
  void ShowPage(PageData data = {}) {
    const Ref<Page> known = GetPage<Page>();
    ShowPage(known ? known : New<Page>(), std::move(data));
  }
  template <class Page>
  Ref<Page> GetPage() const {
    return Find(typeid(Page)).template As<Page>();
  }
  template <class Page>
  void ClosePage() {
    if (Ref<Page> page = GetPage<Page>()) ClosePage(page);
    else LogError(NameOf(typeid(Page)), " havnt show yet!");
  }
  void ShowPage(Ref<BaseUIPage> page, PageData data);  // or the one of its class that is known
  void ClosePage(const Ref<BaseUIPage>& page);
  void ClosePage();  // the top of the stack, if there is one below it
  void PopNode(const Ref<BaseUIPage>& page);
  void ClearAllPanel();                        // forgets them; what they have on the screen stays
  bool HasPopUp() const;                       // is seen
  bool IsOnTop(const BaseUIPage& page) const;  // no other one lies over it
  Ref<BaseUIPage> GetTopPage() const { return pageList.empty() ? nullptr : pageList.back(); }

  void Leave();  // nothing moves, counts or takes touches any more

  static std::string NameOf(const std::type_info& page);
  void OnFrame() override;
  void OnDestroy() override { ClearAllPanel(); }  // or they would stay until another manager comes

 private:
  void OnRegistered() override;  // builds the roots
  Ref<BaseUIPage> Find(const std::type_info& page) const;

  std::map<std::string, Ref<BaseUIPage>> pageDict;
  std::vector<Ref<BaseUIPage>> updateList;  // in the order of their first show
  std::vector<Ref<BaseUIPage>> pageList;    // the stack, its top last
};

inline UIManager& Pages() { return *UIManager::Instance(); }

// A drawing layer of its own for a thing that has to stay in reach above a page that covers everything.
void Raise(const Ref<Object>& thing, int order);
void Lower(const Ref<Object>& thing);

}  // namespace mergeblock
