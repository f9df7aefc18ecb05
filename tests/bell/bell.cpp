// The smallest complete game: a ball falls on a bell, and the program remembers how often it rang.
#include "engine/engine.h"

namespace bell {
using namespace engine;

// Rings when something falls on it, and rests between two rings.
class Bell : public Component {
 public:
  float restSeconds = 0.5f;  // set in the scene
  Ref<Clip> sound;           // set in the scene
  Ref<Text> count;
  Event<int> onRung;  // rings so far, also those of earlier days

  int Rings() const { return Stored().GetInt("bell_rings"); }

 private:
  void OnStart() override { count->text = Grouped(Rings()); }
  void OnContactBegin(const Contact&) override {
    if (!resting_) Run(Ring());
  }
  Routine Ring() {
    resting_ = true;
    Play(sound);
    Stored().SetInt("bell_rings", Rings() + 1);
    count->text = Grouped(Rings());
    onRung(Rings());
    Tween::ShakeAngles(object, {0, 0, 14}, restSeconds);
    co_await Seconds(restSeconds);
    resting_ = false;
  }
  bool resting_ = false;
};
REGISTER(Bell, restSeconds, sound, count, onRung);

// Lets balls fall from its place.
class Dropper : public Component {
 public:
  Ref<Object> ball;  // a template

  void Drop() {
    Vec3 somewhereAbove = object->Position() + Vec3{Dice().Float(-0.5f, 0.5f), 0};
    After(4, [dropped = ball->CopyAt(somewhereAbove)] { dropped->Destroy(); });
  }
};
REGISTER(Dropper, ball, Drop);

// Turns for ever.
class Turner : public Component {
 public:
  Vec3 degreesPerSecond{20, 45, 0};

 private:
  void OnFrame() override { object->SetLocalAngles(object->LocalAngles() + degreesPerSecond * Time().step); }
};
REGISTER(Turner, degreesPerSecond);

// Opens another scene.
class Door : public Component {
 public:
  std::string scene;
  void Open() { Stage().Load(scene); }
};
REGISTER(Door, scene, Open);

}  // namespace bell
