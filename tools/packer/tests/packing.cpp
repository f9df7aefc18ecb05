// What the packer makes of a content folder, and what it says about a wrong one.
#include <gmock/gmock.h>

#include <filesystem>
#include <map>

#include "engine/engine.h"
#include "engine/play.h"
#include "engine/scene/data.h"
#include "engine/store/archive.h"
#include "engine/store/files.h"
#include "tools/packer/pack.h"

namespace duel {
using namespace engine;

enum class Metal { kBronze, kIron };
struct Tone {
  std::string name;
  float pitch = 1;
};
class Bell : public Component {
 public:
  float restSeconds = 0;
  Metal metal = Metal::kBronze;
  Color color;
  Ref<Clip> sound;
  Ref<Object> rope;
  std::vector<Ref<Bell>> others;
  std::vector<Tone> tones;
  Event<> onRung;
  int pulls = 0;
  void Pull() {
    ++pulls;
    onRung();
  }
  void PullBy(int count) { pulls += count; }
  void Hang(Ref<Bell>) {}
};
REGISTER_ENUM(Metal, kBronze, kIron);
REGISTER_RECORD(Tone, name, pitch);
REGISTER(Bell, restSeconds, metal, color, sound, rope, others, tones, onRung, pulls, Pull, PullBy, Hang);

}  // namespace duel

namespace packer {
namespace {

namespace fs = std::filesystem;
using engine::Data;
using testing::ElementsAre;

// A content folder of its own, packed.
class Folder {
 public:
  explicit Folder(const std::map<std::string, std::string>& files) {
    for (const auto& [name, text] : files) Write(name, text);
    options.content = fs::path(folder_.Path()) / "content";
    options.common = HOUSE "/content/common";
    options.out = fs::path(folder_.Path()) / "duel.pack";
    options.cache = fs::path(folder_.Path()) / "cache";
  }
  void Write(const std::string& name, const std::string& text) {
    engine::WriteFile(folder_.Path() + "/content/" + name, text);
  }
  // The mistakes, without the folder's own path.
  std::vector<std::string> Pack() {
    std::vector<std::string> mistakes = packer::Pack(options);
    for (std::string& mistake : mistakes) {
      std::string own = options.content.string() + "/";
      if (mistake.starts_with(own)) mistake.erase(0, own.size());
    }
    return mistakes;
  }
  Data Read(const std::string& entry) {
    return Data::from_cbor(engine::Archive(options.out.string()).Read(entry));
  }
  PackOptions options;

 private:
  engine::TemporaryFolder folder_;
};

TEST(Packer, SaysWhatIsWrongAndWhere) {
  const struct {
    std::string scene, mistake;
  } cases[] = {
      {"A: { duel.Bel: {} }",
       R"(1: expected a component class or a key of objects, found "duel.Bel" (did you mean duel.Bell?))"},
      {"A: { Bell: {} }",
       R"(1: expected a component class or a key of objects, found "Bell" (did you mean duel.Bell?))"},
      {"A:\n  duel.Bell: { restSecond: 1 }",
       R"(2: expected a field of duel.Bell, found "restSecond" (did you mean restSeconds?))"},
      {"A: { duel.Bell: { weight: 1 } }",
       R"(1: expected a field of duel.Bell, found "weight" (is it in REGISTER?))"},
      {"A:\n  duel.Bell:\n    restSeconds: long", R"(3: expected a number, found "long")"},
      {"A: { duel.Bell: { metal: gold } }", R"(1: expected one of Bronze, Iron, found "gold")"},
      {"A: { duel.Bell: { color: inkk } }", R"(1: expected a colour, found "inkk" (did you mean ink?))"},
      {"A: { duel.Bell: { color: #2B3052\n } }",
       R"(1: expected a colour, found nothing: "#..." needs its quotes)"},
      {"A: { duel.Bell: { tones: [{ pich: 2 }] } }",
       R"(1: expected a member of duel.Tone, found "pich" (did you mean pitch?))"},
      {"A: { duel.Bell: { rope: /B/Rop } }\nB: { children: { Rope: {} } }",
       R"(1: expected an Object, found "/B/Rop": "B" has no "Rop" (did you mean Rope?))"},
      {"A: { duel.Bell: { others: [/B] } }\nB: { Camera: {} }",
       R"(1: expected a duel.Bell, found "/B" with Camera)"},
      {"A: { duel.Bell: { sound: common/sounds/hitt } }",
       R"(1: expected a Clip, found "common/sounds/hitt" (did you mean common/sounds/hit?))"},
      {"A: { duel.Bell: { sound: common/icons/star } }",
       R"(1: expected a Clip, found "common/icons/star", a Sprite)"},
      {"A: { duel.Bell: { onRung: . Bell.Pul } }",
       R"(1: expected a method of duel.Bell, found "Pul" (did you mean Pull?))"},
      {"A: { duel.Bell: { onRung: . Bell.PullBy much } }", R"(1: expected a number, found "much")"},
      {"A: { use: common/buton }",
       R"(1: expected a template, found "common/buton" (did you mean common/button?))"},
      {"A:\n  use: common/badge\n  txt: 3",
       R"(3: expected a component class, a parameter of common/badge (text) or a key of objects, found "txt" )"
       "(did you mean text?)"},
      {"A: { anchor: topleft }",
       R"(1: expected an anchor such as top-left, stretch or stretch-x-top, found "topleft")"},
      {"A: {}\nA: {}", R"(2: "A" stands here twice)"},
      {"A: { at: [1, 2 }", "1: illegal flow end"},
  };
  for (const auto& wrong : cases) {
    Folder folder({{"A.scene.yaml", wrong.scene}});
    EXPECT_THAT(folder.Pack(), ElementsAre("A.scene.yaml:" + wrong.mistake)) << wrong.scene;
    EXPECT_FALSE(fs::exists(folder.options.out));
  }
}

TEST(Packer, PacksWhatAKitOffersUnderItsName) {
  Folder folder({{"A.scene.yaml", "A: { use: school/pupil, bell: school/bells/morning }"}, {"B.txt", ""}});
  folder.Write("../school/pupil.object.yaml", "parameters: { bell: . duel.Bell.rope }\nduel.Bell: {}");
  folder.Write("../school/bells/morning.object.yaml", "duel.Bell: { pulls: 3 }");
  folder.options.kits["school"] = folder.options.content.parent_path() / "school";
  EXPECT_THAT(folder.Pack(), testing::IsEmpty());
  EXPECT_EQ(folder.Read("scenes/A")[0]["components"][0]["values"]["rope"], "@school/bells/morning");

  folder.Write("../school/B.scene.yaml", "B: {}");
  EXPECT_THAT(folder.Pack(), ElementsAre(testing::HasSubstr("B.scene.yaml: a kit offers templates")));
}

TEST(Packer, ShowsAllMistakesInAllFiles) {
  Folder folder({{"package.yaml", "theme: solitare\nscenes: [Tower, B]\npreference: duel"},
                 {"A.scene.yaml", "A: { at: x, Text: { color: light } }\nB: { at: y }"},
                 {"ring.object.yaml", "children: &ring { Inner: { children: *ring } }"},
                 {"B.scene.yaml", "A: { use: loop }"},
                 {"loop.object.yaml", "children: { Inner: { use: loop } }"},
                 {"broken.svg", "<svg width='10' height='10'><rect></svg>"},
                 {"sounds/broken.sound.yaml", "nonsense: 1"},
                 {"twice.csv", ""},
                 {"twice.txt", ""}});
  using testing::StartsWith;
  EXPECT_THAT(folder.Pack(),
              testing::UnorderedElementsAre(
                  StartsWith("package.yaml:1: expected a theme of colors.yaml, found \"solitare\""),
                  StartsWith("package.yaml:2: expected a scene, found \"Tower\""),
                  testing::EndsWith("found \"preference\" (did you mean preferences?)"),
                  testing::HasSubstr("an anchor holds itself"),
                  StartsWith("package.yaml:2: expected all scenes, found no \"A\""),
                  StartsWith("A.scene.yaml:1: at: "), StartsWith("A.scene.yaml:2: at: "),
                  "loop.object.yaml:1: \"loop\" uses itself", StartsWith("broken.svg: "),
                  StartsWith("sounds/broken.sound.yaml:1: "),
                  StartsWith("twice.txt: expected a name of its own, found that ")));
}

// The left side is written, the right side is what the stage reads.
TEST(Packer, CarriesOutTemplatesAndFollowsReferences) {
  const std::map<std::string, std::string> templates = {
      {"lamp.object.yaml", R"(
parameters: { glow: Bulb duel.Bell.color, size: [. size, Bulb size], target: [. Bell.rope, Bulb Bell.rope] }
size: [10, 20]
duel.Bell: { restSeconds: 1, others: [Bulb, .] }
children:
  Bulb: { duel.Bell: { color: light, rope: .. } }
)"},
      {"tall-lamp.object.yaml", R"(
use: lamp
parameters: { height: Bulb at }
duel.Bell: { metal: iron }
children: { Shade: { duel.Bell: { rope: ../Bulb } } }
)"},
  };
  const struct {
    std::string written, packed;
  } cases[] = {
      // Fields one by one, children by name, and what stands behind them.
      {"{ use: lamp, duel.Bell: { restSeconds: 2 }, children: { Bulb: { tag: hot }, Hook: {} } }",
       R"({"rect": [0.5, 0.5, 0.5, 0.5, 0.5, 0.5, 10, 20],
           "components": [{"type": "duel.Bell", "values": {"restSeconds": 2, "others": ["Bulb", "."]}}],
           "children": [
             {"name": "Bulb", "tag": "hot", "rect": [0.5, 0.5, 0.5, 0.5, 0.5, 0.5, 0, 0],
              "components": [{"type": "duel.Bell", "values": {"color": "#1C9F72FF", "rope": ".."}}]},
             {"name": "Hook", "rect": [0.5, 0.5, 0.5, 0.5, 0.5, 0.5, 0, 0]}]})"},
      // Parameters, also those of the template's own template; references are seen from where they are
      // written.
      {"{ use: tall-lamp, glow: ink 50%, size: [1, 2], height: [3, 4], target: ../Other }",
       R"({"rect": [0.5, 0.5, 0.5, 0.5, 0.5, 0.5, 1, 2],
           "components": [{"type": "duel.Bell", "values":
             {"restSeconds": 1, "others": ["Bulb", "."], "metal": "iron", "rope": "../Other"}}],
           "children": [
             {"name": "Bulb", "at": [3, 4, 0], "rect": [0.5, 0.5, 0.5, 0.5, 0.5, 0.5, 1, 2],
              "components": [{"type": "duel.Bell", "values": {"color": "#2B305280", "rope": "../../Other"}}]},
             {"name": "Shade", "rect": [0.5, 0.5, 0.5, 0.5, 0.5, 0.5, 0, 0],
              "components": [{"type": "duel.Bell", "values": {"rope": "../Bulb"}}]}]})"},
      // Calls with constants; the second component of a class; records by name and in order.
      {"{ duel.Bell: { onRung: [/Top/Other Bell 2.PullBy 3, . Object.SetActive true, . Bell.Hang ../Other "
       "Bell 2],"
       " others: [../Other Bell 2], tones: { High: { pitch: 2 }, Low: }, restSeconds: 1 }, order: 3 }",
       ""},
      {"{ duel.Bell: { onRung: [/Top/Other duel.Bell 2.PullBy 3, . Object.SetActive true, . Bell.Hang "
       "../Other],"
       " others: [../Other Bell 2], tones: { High: { pitch: 2 }, Low: }, order: 3, enabled: false } }",
       R"({"components": [{"type": "duel.Bell", "order": 3, "enabled": false, "values": {
             "onRung": ["../Other duel.Bell#2.PullBy 3", ". Object.SetActive true",
                        ". duel.Bell.Hang ./../Other duel.Bell"],
             "others": ["../Other duel.Bell#2"], "tones": [{"name": "High", "pitch": 2}, {"name": "Low"}]}}]})"},
      // Rectangles.
      {"{ anchor: stretch-x-top, margins: [10, 0, 30, 0], size: [0, 50] }",
       R"({"at": [-10, 0, 0], "rect": [0, 1, 1, 1, 0.5, 1, -40, 50]})"},
      {"{ angle: 30, scale: [2, 3], active: false, layer: 3 }",
       R"({"angles": [0, 0, 30], "scale": [2, 3, 1], "active": false, "layer": 3})"},
  };
  for (const auto& one : cases) {
    std::map<std::string, std::string> files = templates;
    files["package.yaml"] = "theme: solitaire";
    files["A.scene.yaml"] =
        "Top:\n  children:\n    It: " + one.written + "\n    Other: { duel.Bell: {}, duel.Bell 2: {} }\n";
    Folder folder(files);
    std::vector<std::string> mistakes = folder.Pack();
    if (one.packed.empty()) {
      EXPECT_THAT(mistakes, ElementsAre(testing::HasSubstr("found \"order\""))) << one.written;
      continue;
    }
    ASSERT_THAT(mistakes, ElementsAre()) << one.written;
    Data packed = folder.Read("scenes/A")[0]["children"][0];
    packed.erase("name");
    EXPECT_EQ(nlohmann::json(packed), nlohmann::json::parse(one.packed)) << packed.dump(1);
  }
}

TEST(Packer, PutsPicturesOnSheetsOfBothDensities) {
  Folder folder({
      {"dot.svg",
       "<svg width='40' height='30' data-pivot='0 1'><rect x='10' y='4' width='8' height='6' "
       "fill='#f00'/></svg>"},
      {"Sheet.svg",
       "<svg viewBox='0 0 20 20' data-slices='6 7 8 9'><rect width='20' height='20' fill='#00f'/></svg>"},
  });
  ASSERT_THAT(folder.Pack(), ElementsAre());
  const Data assets = folder.Read("package")["assets"];
  ASSERT_EQ(assets.size(), 2u);
  EXPECT_EQ(assets[0]["name"], "dot");
  EXPECT_EQ(assets[0]["size"], Data({40, 30}));
  EXPECT_EQ(assets[0]["pivot"], Data({0, 1}));
  EXPECT_EQ(assets[0]["trimmed"], Data({8, 18, 12, 10})) << "with a clear rim of two pixels, from below";
  EXPECT_EQ(assets[1]["name"], "sheet");
  EXPECT_EQ(assets[1]["slices"], Data({6, 7, 8, 9}));
  EXPECT_EQ(assets[1]["trimmed"], Data({0, 0, 20, 20})) << "solid edges need no rim";

  engine::Archive archive(folder.options.out.string());
  for (int density : {1, 2}) {
    auto sheet = engine::Picture::FromPng(archive.Read(density == 1 ? "atlas-0@1.png" : "atlas-0@0.5.png"));
    auto at = [&](const Data& asset, int x, int y) {
      return sheet.At((asset["place"][0].get<int>() + x) / density,
                      (asset["place"][1].get<int>() + y) / density);
    };
    const engine::Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};
    EXPECT_EQ(at(assets[0], 2, 2), red);
    EXPECT_EQ(at(assets[0], 8, 6), red);
    EXPECT_EQ(at(assets[0], 0, 0), red.WithAlpha(0)) << "clear, but no dark fringe";
    for (int place : {-2, 0, 19, 21})
      EXPECT_EQ(at(assets[1], place, place), blue) << "its colour goes on in the gutter";
  }
}

TEST(Packer, KeepsFilesInTheirOrderAndGivesGamesAZip) {
  Folder folder({{"package.yaml", "name: tower\nlives: 3\nscenes: [Top]"},
                 {"Top.scene.yaml", "Roof: {}"},
                 {"levels.texts", "# Level 10\nten\n# Level 2\ntwo\n  #2\n"},
                 {"hit.sound.yaml", engine::ReadFile(HOUSE "/content/common/sounds/hit.sound.yaml")},
                 {"open.clip.yaml", "tracks: [{ what: color, keys: [[0, ink], [1, tint]] }]"}});
  folder.options.download = folder.options.content / "../download";
  const std::string before = StampOf(folder.options);
  ASSERT_THAT(folder.Pack(), ElementsAre());
  EXPECT_EQ(StampOf(folder.options), before);
  folder.Write("levels/Level 3.txt", "");
  EXPECT_NE(StampOf(folder.options), before);

  engine::Unzip(engine::ReadFile((folder.options.download / "tower.zip").string()),
                folder.options.download.string());
  auto package = engine::Package::Open((folder.options.download / "tower/tower.pack").string());
  EXPECT_THAT(package->AssetNames(), ElementsAre("hit", "levels/level 2", "levels/level 10", "open"));
  EXPECT_EQ(package->Load<engine::TextAsset>("levels/Level 2")->text, "two\n  #2\n");
  EXPECT_EQ(package->Settings()["lives"], 3);
  const Data assets = folder.Read("package")["assets"];
  EXPECT_GT(assets[0]["seconds"], 0.02);
  EXPECT_EQ(assets[3]["content"]["tracks"][0]["keys"],
            Data::parse(R"([[0, "#2B3052FF"], [1, "#CED0F8FF"]])"));
}

TEST(Packer, ThePackedGameCanBePlayed) {
  Folder folder({});
  folder.options.content = HOUSE "/tools/packer/tests/duel";
  ASSERT_THAT(folder.Pack(), ElementsAre());
  engine::Play play(folder.options.out.string());
  EXPECT_EQ(play.Find("Rope/Face")->Get<engine::Image>()->color, engine::Color::Hex(0x149DA6))
      << "the theme's";
  play.Tap("Rope");
  EXPECT_EQ(play.Get<duel::Bell>()->pulls, 1);
  EXPECT_EQ(play.Get<duel::Bell>()->rope, play.Find("Rope"));
  EXPECT_EQ(play.Find("Icon")->Size(), engine::Vec2(90, 60)) << "as large as its picture";
}

}  // namespace
}  // namespace packer
