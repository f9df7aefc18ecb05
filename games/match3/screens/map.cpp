#include "games/match3/screens/map.h"

#include <sstream>

#include "games/match3/board/level.h"
#include "games/match3/configure.h"
#include "games/match3/pictures.h"
#include "games/match3/saved.h"
#include "games/match3/screens/tutorial.h"
#include "hub_services/ads/ads.h"

namespace duvovorarevuvuvi {

namespace {
constexpr float kUntilPopup = 0.5f;  // seconds
}

// --- UILevel ---

void UILevel::OnStart() {
  const int opened = GameData::instance->GetOpendedLevel();
  level = object->SiblingIndex();
  number->text = Join(level);
  status = level > opened ? LOCKED : level == opened ? CURRENT : OPENED;
  background->sprite =
      std::array{lockedBackgroundSprite, currentBackgroundSprite, openedBackgroundSprite}[status];
  number->color = numberColors.at(status);
  Get<Button>()->interactable = status != LOCKED;
  // The last level can be won without another one to open.
  const bool hasStars = status == OPENED || (status == CURRENT && level == Configure::instance->maxLevel);
  const int earned = GameData::instance->GetLevelStar(level);
  for (int i = 0; i < int(stars.size()); ++i) {
    stars[size_t(i)]->object->SetActive(hasStars);
    stars[size_t(i)]->sprite = i < earned ? starGoldSprite : starGreySprite;
  }
  if (status == CURRENT) CallPerson();
}

// It stands where the player has come to.
void UILevel::CallPerson() {
  constexpr float kAbove = 76;  // canvas units
  const Ref<Object> person = Stage().FindObject("Person");
  if (!person) return;
  const Vec2 place = object->AnchoredPosition() + Vec2{0, kAbove};
  person->SetParent(object->Parent(), false);
  Run(Bob(person, place));
}

// It waits while a window is open: nearly always that hides it, and the map would be painted for nobody.
Routine UILevel::Bob(Ref<Object> person, Vec2 place) {
  constexpr float kHeight = 20;
  for (float seconds = 0;; seconds += Time().step) {
    person->SetAnchoredPosition(place + Vec2{0, kHeight * std::abs(Wrap(seconds + 1, 2) - 1)});
    do co_await NextFrame();
    while (!engine::Popup::AllOpen().empty());
  }
}

void UILevel::LevelClick() {
  if (status != LOCKED) Find<MapScene>()->OpenLevel(level);
}

void UILevel::Refuse() { Tween::Refuse(background->object); }

// --- MapScene ---

void MapScene::OnStart() {
  const Ref<Configure> config = Configure::instance;
  const Ref<GameData> saved = GameData::instance;
  const int opened = std::min(saved->GetOpendedLevel(), config->maxLevel);
  int earned = 0;
  for (int level = 1; level <= opened; ++level) earned += saved->GetLevelStar(level);
  starText->text = Join(earned, "/", 3 * opened);

  const int last = LevelLoader::instance->level;
  const bool hasPlayed = last > 0 && last < levels->ChildCount();
  if (const Ref<Object> shown = hasPlayed ? levels->Child(last) : CurrentLevel()) scroll->ScrollTo(shown);
  kivora::ads::ShowBanner();

  if (const int next = config->autoPopup; next > 0 && next <= config->maxLevel) {
    After(kUntilPopup, [this, next] {
      Configure::instance->autoPopup = 0;
      if (engine::Popup::AllOpen().empty()) OpenLevel(next);  // the player may have opened something else
    });
  }
}

Ref<Object> MapScene::CurrentLevel() const {
  for (const Ref<UILevel>& level : levels->GetAllBelow<UILevel>()) {
    if (level->status == CURRENT) return level->object;
  }
  return nullptr;
}

void MapScene::LifeButtonClick() {
  if (!shopPopup->IsOpen()) OpenOnce(lifePopup);
}

void MapScene::FoundTargetButtonClick() {
  constexpr float kWay = 1;  // seconds
  if (const Ref<Object> current = CurrentLevel()) scroll->ScrollTo(current, kWay);
}

void MapScene::OpenLevel(int level) {
  if (levelPopup->IsOpen()) return;
  const Ref<LevelLoader> loader = LevelLoader::instance;
  const int before = std::exchange(loader->level, level);
  if (!loader->LoadLevel()) {
    loader->level = before;
    return;
  }
  levelPopup->OpenPopup();
  After(kUntilPopup, [this] {
    if (levelPopup->IsOpen()) Help::instance->ShowOnMap();
  });
}

void MapScene::OnFrame() {
  constexpr float kBelowTop = 375, kAboveBottom = 300;  // what lies nearer to an end is hard to see
  if (const Ref<Object> current = CurrentLevel()) {
    const Rect view = scroll->object->LocalRect();
    const float y = scroll->object->ToLocal(current->Position()).y;
    foundTarget->SetActive(y < view.y + kAboveBottom || y > view.y + view.height - kBelowTop);
  }
}

// The hub, if there is one, leads back to all games.
bool MapScene::OnBackKey() {
  App::Current().RequestQuit();
  return true;
}

// --- MapLand ---

namespace {

// Canvas units.
constexpr float kWidth = 1080, kHeight = 9500;  // what the table describes
constexpr float kTurnHeight = 1900;             // of the road; then the places of the levels repeat
constexpr float kEnds = 600;                    // below the first turn and above the last one

}  // namespace

void MapLand::OnCreate() {
  const std::vector<Thing> things = ReadLayout();
  std::vector<Vec2> turn;  // the levels in one turn of the road
  for (const Thing& thing : things) {
    if (thing.kind == "level") turn.push_back(thing.place);
  }
  const int count = Configure::instance->maxLevel, inTurn = int(turn.size());
  const float height = kTurnHeight * float((count + inTurn - 1) / inTurn);
  const Ref<Object> scrolled = object->Parent();
  scrolled->SetSize({scrolled->Size().x, height + kEnds});
  for (const char* layer : {"ground", "hill", "wave", "path", "thing"}) {
    for (float up = 0; up < height; up += kHeight) {
      for (const Thing& thing : things) {
        if (thing.kind == layer) Put(thing, up);
      }
    }
  }
  for (int i = 0; i < count; ++i) {
    const Ref<Object> button = levelButton->Copy(levels);
    button->SetAnchoredPosition(turn[size_t(i % inTurn)] + Vec2{0, kTurnHeight * float(i / inTurn)});
  }
}

std::vector<MapLand::Thing> MapLand::ReadLayout() const {
  std::vector<Thing> things;
  std::istringstream lines(layout->text);
  std::string line;
  std::getline(lines, line);  // the names of the columns
  while (std::getline(lines, line)) {
    std::replace(line.begin(), line.end(), ',', ' ');
    std::istringstream words(line);
    Thing thing;
    words >> thing.kind >> thing.what >> thing.place.x >> thing.place.y >> thing.isMirrored;
    things.push_back(thing);
  }
  return things;
}

void MapLand::Put(const Thing& thing, float up) {
  constexpr int kSides = 2;  // strips of land on either side of the road's
  const bool isThing = thing.kind == "thing", isRoad = thing.kind == "path";
  const Ref<Sprite> picture = Picture(isThing  ? "map/things/" + thing.what
                                      : isRoad ? "map/path"
                                               : Join("map/", thing.kind, "-tint"));  // none for the ground
  const Vec2 size = picture ? picture->size : Vec2{kWidth + 1, kTurnHeight + 1};
  for (int strip = isRoad ? 0 : -kSides; strip <= (isRoad ? 0 : kSides); ++strip) {
    const bool isTurned = !isThing && strip % 2 != 0;  // so that hills go on where they end
    const float x = isTurned ? -thing.place.x : thing.place.x;
    const Ref<Object> put = Object::Create(thing.what, object);
    put->SetAnchors({{0.5f, 0}, {0.5f, 0}, {0.5f, 0}, size});
    put->SetAnchoredPosition({kWidth * float(strip) + x, thing.place.y + up});
    const Ref<Image> image = put->Add<Image>();
    image->sprite = picture;
    image->flipX = thing.isMirrored != isTurned;
    image->takesTouches = false;
    if (!isThing && !isRoad) image->color = Color::Parse(thing.what);
  }
}

REGISTER_ENUM(MAP_LEVEL_STATUS, LOCKED, CURRENT, OPENED);
REGISTER(UILevel, background, number, numberColors, stars, openedBackgroundSprite, currentBackgroundSprite,
         lockedBackgroundSprite, starGoldSprite, starGreySprite, LevelClick, Refuse);
REGISTER(MapScene, levelPopup, shopPopup, lifePopup, dailyRewardsPopup, luckySpinPopup, packagePopup,
         starText, foundTarget, levels, scroll, CoinButtonClick, LifeButtonClick, DailyRewardsButtonClick,
         LuckySpinButtonClick, PackageButtonClick, FoundTargetButtonClick);
REGISTER(MapLand, layout, levels, levelButton);

}  // namespace duvovorarevuvuvi
