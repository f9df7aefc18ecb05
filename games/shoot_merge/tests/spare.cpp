// What no scene of this game uses yet.
#include "games/shoot_merge/skins.h"
#include "games/shoot_merge/spare/scene_parts.h"
#include "games/shoot_merge/tests/player.h"

namespace merge2048 {
namespace {

class SceneParts : public testing::Test {
 protected:
  Ref<Object> New(const std::string& name, Vec2 size = {100, 100}) {
    Ref<Object> object = Object::Create(name, player.play.Find("Screen"));
    object->SetSize(size);
    return object;
  }
  // Its fields are set before it is created.
  template <class T>
  Ref<T> Add(const std::function<void(T&)>& prepare) {
    Ref<Object> object = New("Part");
    object->SetActive(false);
    Ref<T> part = object->Add<T>();
    prepare(*part);
    object->SetActive(true);
    return part;
  }
  Player player;
};

TEST_F(SceneParts, CoinsFloatWhereThePlayerIs) {
  const Ref<Text> menu = New("Menu")->Add<Text>(), elsewhere = New("Other")->Add<Text>();
  const Ref<MoneyAnimManager> floats = Add<MoneyAnimManager>([&](MoneyAnimManager& part) {
    part.m_HomeMoney = menu;
    part.m_Money = part.m_GetMoney = elsewhere;
    part.allEndPos = {50, 0};
  });
  floats->ShowAddMoney(25);
  player.play.Run(2.1s);
  EXPECT_EQ(menu->text, "+25");
  EXPECT_NEAR(menu->object->LocalPosition().x, floats->homeEndPos.x, 1);
  EXPECT_GT(menu->color.a, 0.9f);
  player.play.Run(1.1s);
  EXPECT_FALSE(menu->object->IsActive());
  player.Start();
  floats->ShowAddMoney(1);
  player.play.Run(1.5s);
  floats->ShowAddMoney(2);
  player.play.Run(2.1s);
  EXPECT_GT(elsewhere->color.a, 0.9f);
  EXPECT_TRUE(elsewhere->object->IsActive()) << "the end of the one before it is not its own";
  floats->ShowAddMoney(3);
  floats->object->SetActive(false);
  EXPECT_EQ(elsewhere->text, "+3");
  EXPECT_FALSE(elsewhere->object->IsActive()) << "it ends with its holder";
}

TEST_F(SceneParts, ATallScreenShrinksAThing) {
  for (const auto& [height, scale] : {std::pair{1136.f, 1.f}, {1280.f, 0.8875f}}) {
    const Ref<Object> thing = New("Thing");
    Add<ScreenAdapt>([&](ScreenAdapt& part) {
      part.m_Parent = New("Screen size", {640, height});
      part.m_Mine = thing;
    });
    player.play.Frames(2);
    EXPECT_FLOAT_EQ(thing->LocalScale().x, scale);
  }
}

TEST_F(SceneParts, AnAreaWearsItsOwnLook) {
  const Ref<Image> brick = New("Brick")->Add<Image>();
  brick->sprite = ConfigeManager::instance->GetValueIcon(64);
  const Ref<Reskin> look = brick->object->Add<Reskin>();
  look->skinType = SkinType::NIGHT;
  look->onReskin();
  EXPECT_EQ(brick->sprite->Name(), "ui/night/64");
}

TEST_F(SceneParts, ALookBorrowsWhatOnlyThePackageOfTheFirstOneHas) {
  const Ref<ConfigeManager> looks = ConfigeManager::instance;
  SkinInfo& first = looks->m_ConfigList.front();
  first.ClearSprite();
  EXPECT_FALSE(looks->GetSpriteByName("coin"));
  EXPECT_FALSE(first.IsLoad()) << "its package is still to be read";
  first.AddSprite(LoadedResources()->Load<Sprite>("pictures/coin"));
  Saved()->m_UseSkinType = SkinType::NIGHT;
  EXPECT_TRUE(looks->GetSpriteByName("coin"));
}

TEST(Items, MayStandInATable) {
  const std::string text =
      R"({"Data": [{"key": 2, "Position": 2, "Effectdetail": 4, "value": 30, "Price": 15}]})";
  const ShootItem stop = FromJson<ShootItemJson>(text).Data.at(0);
  EXPECT_EQ(stop.Position, ItemType::game);
  EXPECT_EQ(stop.Effectdetail, ItemFunc::stop);
  EXPECT_EQ(stop.Price, 15);
}

TEST_F(SceneParts, SwitchesShowTheSettings) {
  const Ref<FunctionBtns> switches = Add<FunctionBtns>([&](FunctionBtns& part) {
    for (Ref<Object>* icon : {&part.m_Audio, &part.m_NOAudio, &part.m_Shake, &part.m_NOShake})
      *icon = New("Icon");
  });
  Saved()->AudioState(false);
  switches->Refresh();
  EXPECT_FALSE(switches->m_Audio->IsActive());
  EXPECT_TRUE(switches->m_NOAudio->IsActive());
  EXPECT_TRUE(switches->m_Shake->IsActive());
}

TEST(Controls, OfferASecondChanceInTheMidstOfAGame) {
  Player player({.hasAds = true});
  player.Start();
  const GameState before = Game()->State();
  GameManager::instance->object->Send("OpenContinuePanel");  // as a button of the scene would
  player.play.Run(1s);
  EXPECT_EQ(Game()->State(), GameState::ContinueWait);
  player.play.Tap("Continue/Sheet/Watch");
  player.play.Run(4s);
  EXPECT_EQ(Game()->State(), before);
  Windows()->m_Home->object->Send("CloseWatchBtn");
  EXPECT_FALSE(Windows()->m_Home->m_WatchMoneyBtn->IsActiveSelf());
}

}  // namespace
}  // namespace merge2048
