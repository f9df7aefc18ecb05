#include "hub_services/analytics/experiments.h"

#include "engine/store/files.h"
#include "engine/tests/heart.h"

namespace kivora {
namespace {

using namespace engine;
using framework::DataManager;
using testing::ElementsAre;

TEST(ItemPicker, GivesTheLighterItemsTheLowerNumbers) {
  Heart heart;
  for (int i = 0; i < 1000; ++i) {
    Random same = Dice();
    int draw = same.Below(100);
    const char* expected = draw < 10 ? "48" : draw < 20 ? "72" : "24";
    ASSERT_EQ(ItemPicker::Pick<std::string>({{"24", 80}, {"48", 10}, {"72", 10}}), expected) << draw;
  }
  EXPECT_EQ(ItemPicker::Pick<int>({{1, 0}, {2, 0}}), std::nullopt);
}

TEST(Experiments, AreDrawnOnceAndAnnouncedInTheirOrder) {
  Heart heart;
  Ref<ExperimentsController> first = Object::Create("Experiments")->Add<ExperimentsController>();
  std::vector<std::string> announced;
  first->ExperimentSet.Add([&](const std::string& name, const std::string&) { announced.push_back(name); });
  heart.Frames(4);
  EXPECT_TRUE(announced.empty());
  heart.Frames(2);
  EXPECT_THAT(announced, ElementsAre("app_autoclose", "notification_hours", "game_overs_for_menu"));

  int hours = first->notificatioHours.assignedVariant.Get();
  first->object->DestroyNow();
  Dice() = Random(99);
  for (int i = 0; i < 20; ++i) {
    Ref<ExperimentsController> next = Object::Create("Experiments")->Add<ExperimentsController>();
    EXPECT_EQ(next->notificatioHours.assignedVariant.value, hours);
    next->object->DestroyNow();
  }
}

TEST(Experiments, DrawAnewWhatNoLongerReads) {
  Heart heart;
  DataManager::instance->Save(ExperimentData{true, "72"}, "notification_hours");
  DataManager::instance->Save(ExperimentData{true, "gone"}, "app_autoclose");
  WriteFile(heart.app.options.dataFolder + "/data/game_overs_for_menu", "{\"value\":{\"experi");
  Ref<ExperimentsController> experiments = Object::Create("Experiments")->Add<ExperimentsController>();
  EXPECT_EQ(experiments->notificatioHours.assignedVariant.value, 72);
  for (const char* name : {"app_autoclose", "game_overs_for_menu"}) {
    auto stored = DataManager::instance->Load<ExperimentData>(name);
    EXPECT_TRUE(stored.experimentAssigned);
    EXPECT_THAT(stored.assignedVariantID, testing::AnyOf("true", "false", "999", "5"));
  }
}

}  // namespace
}  // namespace kivora
