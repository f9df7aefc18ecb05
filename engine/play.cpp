#include "engine/play.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/device/desktop.h"
#include "engine/device/http.h"
#include "engine/device/wall_clock.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/store/preferences.h"
#include "engine/ui/text.h"

namespace engine {

namespace {

std::string NewFolder() {
  std::string name = (std::filesystem::temp_directory_path() / "kivora-play-XXXXXX").string();
  if (!mkdtemp(name.data())) throw std::runtime_error("no folder for the test's store");
  return name;
}

#define FAULT_AT(line) ADD_FAILURE_AT((line).file_name(), int((line).line()))

bool EndsWithPath(const Object& object, const std::string& wanted) {
  std::string path = object.Path();
  return object.Name() == wanted || (wanted.starts_with('/') ? path == wanted : path.ends_with("/" + wanted));
}

}  // namespace

void PrintTo(Vec2 place, std::ostream* out) { *out << Join("(", place.x, " ", place.y, ")"); }
void PrintTo(Vec3 place, std::ostream* out) { *out << Join("(", place.x, " ", place.y, " ", place.z, ")"); }

struct Play::State {
  std::string package, scene;
  PlayOptions options;
  bool ownsFolder = false;
  std::shared_ptr<FakeDevice> device = std::make_shared<FakeDevice>();
  std::shared_ptr<SettableClock> clock = std::make_shared<SettableClock>();
  std::unique_ptr<App> app;
  std::unique_ptr<App::Scope> scope;
  std::vector<LogLine> lines;
  std::vector<std::string> expected;
  bool hasFailed = testing::Test::HasFailure();  // and the picture of it is taken
  LogSink previousSink;
  std::ofstream diary;  // with KIVORA_HEARD: what was touched, and what sounded

  void OpenDiary(const char* folder) {
    const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
    std::filesystem::create_directories(folder);
    diary.open(Join(folder, "/", package, ".", test ? test->name() : "", ".txt"), std::ios::app);
  }
  void Note(const std::string& what) {
    if (diary.is_open() && app) diary << app->clock.frame << ' ' << what << '\n';
  }
  void NoteTouch(const char* what, Vec2 place) {
    if (!diary.is_open()) return;
    const std::vector<Screen::Hit> hits = app->screen->HitsAt(place);
    Note(Join(what, " ", hits.empty() ? "nothing" : hits[0].object->Path()));
  }

  void Hear(const LogLine& line) {
    lines.push_back(line);
    if (line.text.starts_with("heard ")) Note(line.text);
    if (line.level != LogLevel::kError || !options.failsOnErrors) return;
    for (const std::string& part : expected) {
      if (line.text.find(part) != std::string::npos) return;
    }
    ADD_FAILURE() << "logged as an error: " << line.text;
  }

  void Start() {
    AppOptions wanted;
    wanted.dataFolder = options.dataFolder;
    const char* packages = std::getenv("KIVORA_PACKAGES");
    wanted.packagesFolder = packages ? packages : KIVORA_PACKAGES;
    wanted.seed = options.seed;
    wanted.hasWindow = false;
    wanted.screenSize = options.screenSize;
    wanted.device = device;
    wanted.wallClock = clock;
    wanted.network = options.network ? options.network : std::make_shared<FakeNetwork>();
    device->language = options.language;
    app = std::make_unique<App>(std::move(wanted));
    scope = std::make_unique<App::Scope>(*app);
    if (options.beforeScene) options.beforeScene(*app);
    Ref<Package> opened = app->OpenPackage(package);
    app->scenes->SetHome(opened);
    std::string first = scene.empty() && !opened->SceneNames().empty() ? opened->SceneNames()[0] : scene;
    if (!app->scenes->Load(first)) throw std::runtime_error(Join(package, " has no scene \"", first, "\""));
    for (int i = 0; i < 3; ++i) Frame();
  }
  // Before anything moves on. What fails in the middle of a frame is seen at its end.
  void Witness() {
    const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info();
    if (!app || !test || !testing::Test::HasFailure() || std::exchange(hasFailed, true)) return;
    for (const LogLine& line : lines) {
      if (line.level == LogLevel::kWarning) std::cout << "warning: " << line.text << '\n';
    }
    const std::string name = Join("failed/", test->test_suite_name(), ".", test->name());
    Guarded("the picture of the failure", [&] { std::cout << "as it was: " << Shot(name) << '\n'; });
  }
  std::string Shot(const std::string& name) {
    const char* wanted = std::getenv("KIVORA_SHOTS");
    std::filesystem::path path = std::filesystem::path(wanted ? wanted : KIVORA_SHOTS) / (name + ".png");
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << app->screen->Capture().ToPng();
    return path.string();
  }

  void Frame() {
    Witness();
    app->RunFrame();
    clock->Advance(1.0 / app->clock.framesPerSecond);
  }
  void End() {
    scope.reset();
    app.reset();
  }

  // The middle of what is seen of an object, and what else is worth a try when that is covered.
  std::vector<Vec2> Places(const Object& object) const {
    const Camera* camera = app->screen->CameraOf(object);
    if (!camera) return {};
    if (!object.HasRect()) return {camera->ToScreen(object.Position())};
    Rect rect = object.LocalRect();
    std::vector<Vec2> places;
    for (Vec2 part : {Vec2{0.5f, 0.5f},
                      {0.25f, 0.5f},
                      {0.75f, 0.5f},
                      {0.5f, 0.25f},
                      {0.5f, 0.75f},
                      {0.15f, 0.15f},
                      {0.85f, 0.85f}}) {
      places.push_back(camera->ToScreen(object.ToWorld(Vec3(rect.Min() + rect.Size() * part))));
    }
    return places;
  }

  // Where a finger reaches the object; otherwise what keeps it from doing so.
  std::optional<Vec2> Reach(const Ref<Object>& object, std::string& why) const {
    if (!object) return why = "there is no such object", std::nullopt;
    if (!object->IsActive()) return why = object->Path() + " is switched off", std::nullopt;
    Vec2 size = app->screen->Size();
    for (Vec2 place : Places(*object)) {
      if (place.x < 0 || place.y < 0 || place.x >= size.x || place.y >= size.y) {
        if (why.empty()) why = Join(object->Path(), " is outside of the screen, at ", place.x, ", ", place.y);
        continue;
      }
      std::vector<Screen::Hit> hits = app->screen->HitsAt(place);
      if (hits.empty()) why = object->Path() + " takes no touches there";
      else if (hits[0].object->IsInside(object.Get()) || object->IsInside(hits[0].object.Get())) return place;
      else why = Join(object->Path(), " is covered by ", hits[0].object->Path());
    }
    return std::nullopt;
  }
};

Play::Play(const std::string& package, const std::string& scene, PlayOptions options)
    : state_(std::make_unique<State>()) {
  state_->package = package;
  state_->scene = scene;
  state_->options = std::move(options);
  state_->ownsFolder = state_->options.dataFolder.empty();
  if (state_->ownsFolder) state_->options.dataFolder = NewFolder();
  if (const char* folder = std::getenv("KIVORA_HEARD")) state_->OpenDiary(folder);
  state_->previousSink = SetLogSink([state = state_.get()](const LogLine& line) { state->Hear(line); });
  state_->Start();
}

Play::~Play() {
  state_->Witness();
  if (state_->app) state_->app->Quit();
  state_->End();
  SetLogSink(state_->previousSink);
  if (state_->ownsFolder) std::filesystem::remove_all(state_->options.dataFolder);
}

App& Play::app() const { return *state_->app; }
FakeDevice& Play::device() const { return *state_->device; }
SettableClock& Play::wallClock() const { return *state_->clock; }

// --- Hands ---

Vec2 Play::ScreenPlace(const Ref<Object>& object) const {
  std::vector<Vec2> places = object ? state_->Places(*object) : std::vector<Vec2>();
  return places.empty() ? Vec2{-1, -1} : places[0];
}
Vec2 Play::ScreenPlace(const std::string& object) const { return ScreenPlace(Find(object)); }
bool Play::CanTap(const std::string& object) const {
  std::string why;
  return state_->Reach(Find(object), why).has_value();
}

void Play::Tap(const Ref<Object>& object, Line line) {
  std::string why;
  if (auto place = state_->Reach(object, why)) TapAt(*place);
  else FAULT_AT(line) << "can't tap: " << why;
}
void Play::Tap(const std::string& name, Line line) {
  Ref<Object> object = Find(name);
  const double last = app().input->Pointer().pressedSince;
  if (!object) FAULT_AT(line) << "can't tap: there is no object \"" << name << "\"";
  else Tap(object, line);
  if (CanTap(name) && app().input->Pointer().pressedSince == last) {
    FAULT_AT(line) << "the tap on " << name << " came so soon after another that it counts as a double click";
  }
}
void Play::TapAt(Vec2 screen) {
  PressAt(screen);
  Frames(2);
  Release();
  Frames(1);
}
void Play::TapWorld(Vec2 world) {
  Ref<Camera> camera = Camera::Main();
  if (camera) TapAt(camera->ToScreen(Vec3(world)));
  else ADD_FAILURE() << "can't tap: there is no camera";
}
void Play::Press(const std::string& name, Line line) {
  std::string why;
  if (auto place = state_->Reach(Find(name), why)) PressAt(*place);
  else FAULT_AT(line) << "can't press " << name << ": " << why;
}
void Play::PressAt(Vec2 screen) {
  state_->NoteTouch("press", screen);
  app().input->PointerMoved(screen);
  app().input->PointerPressed(screen);
  Frames(1);
}
void Play::MoveTo(Vec2 screen, std::chrono::duration<double> time) {
  Vec2 from = app().input->Pointer().position;
  int steps = std::max(1, int(std::lround(time.count() * app().clock.framesPerSecond)));
  for (int i = 1; i <= steps; ++i) {
    app().input->PointerMoved(Mix(from, screen, float(i) / float(steps)));
    Frames(1);
  }
}
void Play::Release() {
  state_->NoteTouch("let go", app().input->Pointer().position);
  app().input->PointerReleased(app().input->Pointer().position);
  Frames(1);
}
void Play::DragAt(Vec2 from, Vec2 to, std::chrono::duration<double> time) {
  PressAt(from);
  MoveTo(to, time);
  Release();
}
void Play::Drag(const std::string& object, const std::string& target, std::chrono::duration<double> time,
                Line line) {
  std::string why;
  if (auto place = state_->Reach(Find(object), why)) DragAt(*place, ScreenPlace(target), time);
  else FAULT_AT(line) << "can't drag " << object << ": " << why;
}
void Play::Key(engine::Key key) {
  app().input->KeyPressed(key);
  Frames(1);
  app().input->KeyReleased(key);
  Frames(1);
}
void Play::Type(const std::string& text) {
  app().input->TextTyped(text);
  Frames(1);
}
void Play::Wheel(float steps, const std::string& over) {
  if (!over.empty()) app().input->PointerMoved(ScreenPlace(over));
  app().input->Wheel({0, steps});
  Frames(1);
}

// --- Time ---

void Play::Frames(int count) {
  for (int i = 0; i < count && !app().HasQuit(); ++i) state_->Frame();
}
void Play::Run(std::chrono::duration<double> time) {
  Frames(int(std::lround(time.count() * app().clock.framesPerSecond)));
}
void Play::RunUntil(const std::function<bool()>& condition, std::chrono::duration<double> atMost, Line line) {
  int most = int(atMost.count() * app().clock.framesPerSecond);
  for (int i = 0; i < most; ++i) {
    if (condition()) return;
    Frames(1);
  }
  if (!condition()) FAULT_AT(line) << "it did not come about within " << atMost.count() << " s";
}

// --- Eyes ---

Ref<Object> Play::Find(const std::string& wanted) const {
  Ref<Object> active, any;
  app().scenes->Visit(true, [&](Object& object) {
    if (!EndsWithPath(object, wanted)) return false;
    if (!any) any = &object;
    if (object.IsActive()) active = &object;
    return bool(active);
  });
  return active ? active : any;
}
bool Play::IsVisible(const std::string& name) const {
  Ref<Object> object = Find(name);
  if (!object || !object->IsActive()) return false;
  Vec2 place = ScreenPlace(object), size = app().screen->Size();
  return place.x >= 0 && place.y >= 0 && place.x < size.x && place.y < size.y;
}
std::string Play::TextOf(const std::string& name, Line line) const {
  Ref<Object> object = Find(name);
  Ref<Text> text = object ? object->GetBelow<Text>() : nullptr;
  if (!text) FAULT_AT(line) << "there is no text at \"" << name << "\"";
  return text ? text->text : std::string();
}
Picture Play::Look() { return app().screen->Capture(); }
std::string Play::Shot(const std::string& name) { return state_->Shot(name); }
const std::vector<LogLine>& Play::Logged() const { return state_->lines; }
void Play::ExpectError(const std::string& part) { state_->expected.push_back(part); }

// --- The program's life ---

void Play::Pause() { app().SetPaused(true); }
void Play::Resume() { app().SetPaused(false); }
void Play::Resize(Vec2 screen) {
  state_->options.screenSize = screen;
  app().screen->Resize(screen);
  Frames(1);
}
void Play::Close() { app().Quit(); }
// Each frame hands what it has changed to the disk, which can't keep up with the fast time of a test.
void Play::Kill() {
  app().preferences->Save();
  app().Kill();
}
void Play::Restart() {
  if (!app().HasQuit()) app().Quit();
  state_->End();
  state_->Start();
}

}  // namespace engine
