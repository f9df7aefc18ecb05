// Classes that no scene uses yet: whoever is the first to try one finds it alive.
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>

#include "engine/engine.h"
#include "engine/play.h"
#include "engine/scene/data.h"
#include "engine/store/files.h"

namespace engine {
namespace {

using testing::AnyOf, testing::Each, testing::HasSubstr, testing::Not, testing::StartsWith;

std::vector<std::string> SpareClasses() {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::recursive_directory_iterator(HOUSE)) {
    const std::string path = file.path().lexically_relative(HOUSE).string();
    if (path.starts_with("build") || !path.ends_with(".cpp") || path.find("spare/") == path.npos) continue;
    const std::string source = ReadFile(file.path().string());
    std::smatch room;
    std::regex_search(source, room, std::regex(R"(\nnamespace (\w+) )"));
    const std::regex registered(R"(\nREGISTER\((\w+))");
    for (std::sregex_iterator at(source.begin(), source.end(), registered), end; at != end; ++at)
      names.push_back(Join(room.str(1), ".", at->str(1)));
  }
  return names;
}

// Whatever a class refers to, there is one.
class World : public Resolver {
 public:
  Ref<Shared> Find(const std::string&, const std::type_info& wanted) override {
    const Ref<Object> thing = Object::Create("Thing", sheet_);
    thing->SetAnchors({{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {100, 100}});
    if (wanted == typeid(Object)) return thing;
    if (wanted == typeid(Sprite)) return Picture{1, 1, {255, 0, 0, 255}}.ToSprite();
    if (wanted == typeid(Drawable)) return thing->Add<Image>();
    const Type* type = Types::Find(wanted);
    return type && type->create ? Add(*thing, *type) : nullptr;
  }
  Call FindCall(const std::string&) override { return {}; }

  // It comes to life when its object does, as in a scene.
  Ref<Component> Add(Object& object, const Type& type) {
    object.SetActive(false);
    const Ref<Component> made = object.Add(type);
    for (const Type* one = &type; one; one = one->Base()) {
      for (const Field& field : one->fields) {
        if (field.kind->form == ValueKind::Form::kReference && !field.IsClassWide())
          field.Read(made.Memory(), "thing", this);
      }
    }
    object.SetActive(true);
    return made;
  }

  // What most of them stand beside.
  Ref<Object> MakePlace() {
    const Ref<Object> place = Find("", typeid(Object)).As<Object>();
    for (const char* child : {"Background", "Logo"}) Object::Create(child, place)->Add<Image>();
    place->Add<Canvas>();
    place->Add<Camera>();
    place->Add<Image>();
    place->Add<Text>();
    place->Add<Button>();
    place->Add<Animation>();
    place->Add<Body>();
    place->Add<BoxCollider>();
    return place;
  }

 private:
  Ref<Object> sheet_ = [] {
    Ref<Object> sheet = Object::Create("Sheet");
    sheet->Add<Canvas>();
    return sheet;
  }();
};

TEST(SpareParts, LiveForASecond) {
  const std::vector<std::string> names = SpareClasses();
  EXPECT_GT(names.size(), 100u);
  for (const std::string& name : names) {
    SCOPED_TRACE(name);
    const Type* type = Types::Find(name);
    ASSERT_TRUE(type);
    if (!type->create) continue;
    Play play("bell");
    std::vector<std::string> errors;
    const LogSink before = SetLogSink([&](const LogLine& line) {
      if (line.level == LogLevel::kError) errors.push_back(line.text);
    });
    World world;
    const Ref<Object> place = world.MakePlace();
    world.Add(*place, *type);
    play.Run(1s);
    if (place) place->SetActive(false);
    play.Frames(1);
    SetLogSink(before);
    EXPECT_THAT(errors, Each(AnyOf(HasSubstr("expected "), StartsWith("There is no"))))
        << "it may say what it lacks";
  }
}

TEST(Classes, NameWhatTheirFieldsChooseFrom) {  // or a scene could only give numbers
  for (const Type* type : Types::All()) {
    for (const Field& field : type->fields) {
      if (field.kind->form != ValueKind::Form::kPlain) continue;
      std::string answer;
      try {
        field.kind->check("no such name");
      } catch (const DataError& e) {
        answer = e.what();
      }
      EXPECT_THAT(answer, Not(HasSubstr("one of ,"))) << type->name << "." << field.name;
    }
  }
}

}  // namespace
}  // namespace engine
