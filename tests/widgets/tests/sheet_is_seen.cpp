#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/ui/text.h"

namespace {

using namespace engine;

// The pictures are for people; what can be tested is that every text finds its room at every size.
TEST(Widgets, EveryTextFitsAtEverySize) {
  struct Size {
    const char* name;
    Vec2 pixels;
  };
  for (const Size& size :
       {Size{"540x960", {540, 960}}, Size{"1080x1920", {1080, 1920}}, Size{"1600x900", {1600, 900}}}) {
    Play play("widgets", {}, {.screenSize = size.pixels});
    play.Run(1s);
    for (const Ref<Text>& text : play.app().scenes->FindAll<Text>()) {
      EXPECT_FALSE(text->IsCut()) << size.name << ": " << text->object->Path() << " \"" << text->text << "\"";
    }
    play.Shot(std::string("widgets/") + size.name);
  }
}

}  // namespace
