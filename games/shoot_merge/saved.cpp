#include "games/shoot_merge/saved.h"

#include "games/shoot_merge/items.h"
#include "games/shoot_merge/run.h"
#include "games/shoot_merge/screens/windows.h"
#include "games/shoot_merge/skins.h"

namespace merge2048 {

using Prefs = PlayerPrefsManager;

namespace {

constexpr int kMostRows = 100;  // of a stored column; a real one ends long before

std::string Listed(const std::vector<int>& values) {
  std::string text;
  for (int value : values) text += Join(text.empty() ? "" : ":", value);
  return text;
}

std::vector<std::string> Parts(const std::string& text) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, ':');) {
    if (!part.empty()) parts.push_back(part);
  }
  return parts;
}

// Also one beyond the highest value, of a game that was left just before it cleared the board: the next shot
// makes up for that.
bool IsBrick(int value) { return value == -1 || (value >= 2 && (value & (value - 1)) == 0); }

constexpr std::array<std::pair<SkinType, const char*>, 5> kSkinNames{{{SkinType::DAY, "DAY"},
                                                                      {SkinType::NIGHT, "NIGHT"},
                                                                      {SkinType::Crop, "Crop"},
                                                                      {SkinType::Crystal, "Crystal"},
                                                                      {SkinType::Flat, "Flat"}}};

int Today() {
  const Date date = Date::At(App::Current().wallClock->LocalNow());
  return date.year * 10000 + date.month * 100 + date.day;
}

}  // namespace

std::string NameOf(SkinType type) {
  for (const auto& [known, name] : kSkinNames) {
    if (known == type) return name;
  }
  return "unkown";
}

// --- Whole numbers ---

// How a whole number is stored; what lies outside its range is damaged and reads as the default.
struct GameDataManager::Stored {
  const char* key;
  int GameDataManager::*field;
  enum When {
    kAtOnce,
    kAlways,
    kDaily
  } when;  // written with its change, with every save; the last begins anew each day
  int fallback = 0, most = std::numeric_limits<int>::max();
};
const std::vector<GameDataManager::Stored> GameDataManager::kStored{
    {"GAMEMODE", &GameDataManager::m_GameMode, Stored::kAtOnce, kClassicMode, kLevelMode},
    {"GAMELEVEL", &GameDataManager::m_GameLevel, Stored::kAtOnce, 1},
    {"C_HARDUNLOCK", &GameDataManager::m_LevelUnlock, Stored::kAtOnce},
    {"LEVELCOURSE", &GameDataManager::m_LevelCourse, Stored::kAtOnce},
    {"GAMEDAY", &GameDataManager::m_GameDay, Stored::kAlways},
    {"FIRSTTOUCH", &GameDataManager::m_isFirstTouch, Stored::kAtOnce},
    {"PROCESSOPEN", &GameDataManager::m_ProcessOpen, Stored::kAlways},
    {"C_PROCESSFIRSTSHOOT", &GameDataManager::m_ProcessFirstShoot, Stored::kAlways},
    {"MAXSCORE", &GameDataManager::m_MaxScore, Stored::kAlways},
    {"MONEY", &GameDataManager::m_Money, Stored::kAlways, 0, kMostMoney},
    {"GRADETIMERNEW", &GameDataManager::m_GradeTimer, Stored::kAlways},
    {"DAY", &GameDataManager::m_Day, Stored::kAlways},
    {"NORMALMAXGAMETIMES", &GameDataManager::m_NormalMaxGameTimes, Stored::kDaily},
    {"HARDMAXGAMETIMES", &GameDataManager::m_HardMaxGameTimes, Stored::kDaily},
    {"HARDSTARTTIMES", &GameDataManager::m_HardStartTimes, Stored::kDaily},
    {"C_PROCESS_2048", &GameDataManager::m_process2048, Stored::kDaily},
    {"C_PROCESS_4096", &GameDataManager::m_process4096, Stored::kDaily},
    {"C_PROCESS_8192", &GameDataManager::m_process8192, Stored::kDaily},
    {"DAYTWOSEND", &GameDataManager::m_VideoTime, Stored::kDaily},
    {"GALOGINSTATE", &GameDataManager::m_GALoginState, Stored::kDaily},
    {"ONTINUEVIDEO", &GameDataManager::m_ContinueVideo, Stored::kDaily},
    {"BIGENDVIDEO", &GameDataManager::m_BigEndVideo, Stored::kDaily},
    {"RESUMEVIDEO", &GameDataManager::m_ResumVideo, Stored::kDaily},
    {"PAUSEVIDEO", &GameDataManager::m_PauseVideo, Stored::kDaily},
    {"OPENVIDEO", &GameDataManager::m_OpenVideo, Stored::kDaily},
    {"WATCHCOINVIDEOTIMES", &GameDataManager::m_WatchCoinVideoTimes, Stored::kDaily},
};

// --- Loading ---

void GameDataManager::Init() {
  m_SkinListState.clear();
  for (const SkinInfo& skin : ConfigeManager::instance->Config()) {
    const auto isSame = [&](const auto& known) { return known.first == skin.Type(); };
    if (std::none_of(m_SkinListState.begin(), m_SkinListState.end(), isSame))
      m_SkinListState.emplace_back(skin.Type(), skin.Price() == 0);
  }
  Load();
}

void GameDataManager::Load() {
  ReadSkins();
  for (const Stored& stored : kStored) {
    const int value = Prefs::GetInt(stored.key, stored.fallback);
    this->*stored.field = value >= 0 && value <= stored.most ? value : stored.fallback;
  }
  m_GameLevel = std::max(m_GameLevel, 1);
  m_NewGamer = Prefs::GetBool("NEWGAMER");
  m_Course = Prefs::GetBool("COURSE");
  m_process_cover = Prefs::GetBool("PROCESS_COVER");
  m_Grade = Prefs::GetBool("GRADE");
  m_Audio = Prefs::GetBool("AUDIO", true);
  m_PhoneShake = Prefs::GetBool("PHONESHAKE", true);
  refreshDataEveryday();
  m_GALoginState = 1;
  ReadRunningGame();
}

void GameDataManager::ReadRunningGame() {
  const auto readFloat = [](const char* key, float fallback, float most) {
    const float value = Prefs::GetFloat(key, fallback);
    return value >= 0 && value <= most ? value : fallback;
  };
  const auto readInt = [](const char* key, int most) {
    const int value = Prefs::GetInt(key);
    return value >= 0 && value <= most ? value : 0;
  };
  RunningGame& game = running_;
  constexpr int kAnyScore = std::numeric_limits<int>::max();
  constexpr float kFastest = kDownSpeed * kSpeedScale.back();
  game.m_Score = readInt("SCORE", kAnyScore);
  game.m_ContineGame = readInt("BOOLCONTINUEGAME", kMostContinues);
  game.m_CoinTime = readInt("COINTIME", kMostContinues);
  game.m_getMoney = readInt("GETMONEY", kMostMoney);
  game.m_isOpenAchieve = readInt("C_ISOPENACHIEVE", 2);
  game.m_LevelCourseStep = readInt("LEVELCOURSESTEP", 3);
  game.m_GamingTime = readFloat("GAMINGTIME", 0, 1e6f);
  game.m_DownValue = readFloat("DOWNVALUE", 0, 1e4f);
  game.m_ItemTimer = readFloat("C_ItemTimer", 0, MoveStopItem::StopSecond + 1);  // its last frame ends beyond
  game.m_ItemOldSpeed = readFloat("C_ItemOldSpeed", 0, kFastest);
  game.m_DownSpeed = readFloat("DOWNSPEED", kDownSpeed, kFastest);
  if (game.m_DownSpeed == 0 && game.m_ItemOldSpeed == 0) game.m_DownSpeed = kDownSpeed;

  game.m_BricksInfo.clear();
  game.m_BrickNumDic.clear();
  game.m_BrickCount = Prefs::GetInt("BRICKCOUNT");
  if (game.m_BrickCount < 1) {
    game.m_BrickCount = 0;
    return;
  }
  int found = 0;
  bool isSound = true;
  for (int column = 0; column < kColumns; ++column) {
    for (const std::string& part : Parts(Prefs::GetString(Join(column)))) {
      const std::optional<int> value = ParseInt(part);
      if (!value) continue;
      game.m_BricksInfo[column].push_back(*value);
      isSound &= IsBrick(*value) && ++found <= kColumns * kMostRows;
    }
  }
  int value = 2;
  for (const std::string& part : Parts(Prefs::GetString("BRICKNUMDIC"))) {
    if (value > GameConstant::BrickMaxValue) break;
    if (const std::optional<int> count = ParseInt(part)) game.m_BrickNumDic[value] = std::max(*count, 0);
    value *= 2;
  }
  if (isSound && found > 0) return;
  LogWarning("The stored board is damaged: a new game begins");
  CloseRunningGame();
}

void GameDataManager::ReadSkins() {
  const auto parse = [](const std::string& text) {
    for (const auto& [type, name] : kSkinNames) {
      if (text == name || ParseInt(text) == int(type)) return type;
    }
    return SkinType::unkown;
  };
  for (const std::string& part : Parts(Prefs::GetString("UNLOCKSKIN"))) {
    for (auto& [type, isOwned] : m_SkinListState) isOwned |= type == parse(part);
  }
  const std::string used = Prefs::GetString("USESKIN", "DAY");
  m_UseSkinType = ParseInt(used) ? GameConstant::DefType : parse(used);
  if (!SkinState(m_UseSkinType)) m_UseSkinType = GameConstant::DefType;
}

void GameDataManager::refreshDataEveryday() {
  const int today = Today();
  if (m_GameDay == 0) Prefs::SetInt("GAMEDAY", m_GameDay = today);
  if (m_NewestVersionGameDay == 0) Prefs::SetInt("NewestVersionGameDay", m_NewestVersionGameDay = today);
  if (m_Day == today) return;
  for (const Stored& stored : kStored) {
    if (stored.when == Stored::kDaily) this->*stored.field = 0;
  }
  m_process_cover = false;
  m_Day = today;
}

// --- Saving ---

void GameDataManager::SaveDataForGameOver(int score, int state) {
  const bool keeps = state == 0;
  if (!keeps && GamePlayManager::instance->ContinueGameTime() == 0) {
    if (m_GameMode == kHardMode) ++m_HardMaxGameTimes;
    if (m_GameMode == kClassicMode) ++m_NormalMaxGameTimes;
    ++m_GradeTimer;
  }
  SaveBelongings();
  keeps ? KeepRunningGame(score) : CloseRunningGame();
}

void GameDataManager::SaveWithoutGame() {
  SaveBelongings();
  Store({});
}

void GameDataManager::SaveBelongings() {
  m_MaxScore = std::max(m_MaxScore, GamePlayManager::instance->MaxSocre());  // what was celebrated stays
  refreshDataEveryday();
  for (const Stored& stored : kStored) {
    if (stored.when != Stored::kAtOnce) Prefs::SetInt(stored.key, this->*stored.field);
  }
  Prefs::SetBool("GRADE", m_Grade);
  Prefs::SetBool("PROCESS_COVER", m_process_cover);
  Prefs::SetString("USESKIN", NameOf(m_UseSkinType));
  std::string owned;
  for (const auto& [type, isOwned] : m_SkinListState) {
    if (isOwned) owned += Join(":", int(type));
  }
  Prefs::SetString("UNLOCKSKIN", owned);
}

void GameDataManager::KeepRunningGame(int score) {
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  running_.m_Score = score;
  running_.m_ContineGame = game->ContinueGameTime();
  running_.m_BrickCount = 0;
  running_.m_BricksInfo.clear();
  for (int column = 0; const std::vector<int>& values : game->Values()) {
    running_.m_BricksInfo[column++] = values;
    running_.m_BrickCount += int(values.size());
  }
  running_.m_BrickNumDic = game->BrickNumDic();
  running_.m_DownValue = game->DownValue();
  running_.m_GamingTime = game->GameTime();
  running_.m_LevelCourseStep = std::max(GameLevelManger::instance->CourseProcess() - 1, 0);
  Store(running_);
}

void GameDataManager::CloseRunningGame() { Store(running_ = {}); }

void GameDataManager::Store(const RunningGame& game) {
  Prefs::SetInt("SCORE", game.m_Score);
  Prefs::SetInt("BOOLCONTINUEGAME", game.m_ContineGame);
  for (int column = 0; column < kColumns; ++column) {
    const auto values = game.m_BricksInfo.find(column);
    if (values == game.m_BricksInfo.end()) Prefs::DeleteKey(Join(column));
    else Prefs::SetString(Join(column), Listed(values->second));
  }
  std::vector<int> merged;
  for (int value = 2; value <= GameConstant::BrickMaxValue; value *= 2) {
    const auto count = game.m_BrickNumDic.find(value);
    merged.push_back(count == game.m_BrickNumDic.end() ? 0 : count->second);
  }
  Prefs::SetString("BRICKNUMDIC", Listed(merged));
  Prefs::SetInt("BRICKCOUNT", game.m_BrickCount);
  Prefs::SetFloat("DOWNVALUE", game.m_DownValue);
  Prefs::SetFloat("DOWNSPEED", game.m_DownSpeed);
  Prefs::SetInt("C_ISOPENACHIEVE", game.m_isOpenAchieve);
  Prefs::SetInt("GETMONEY", game.m_getMoney);
  Prefs::SetFloat("GAMINGTIME", game.m_GamingTime);
  Prefs::SetInt("LEVELCOURSESTEP", game.m_LevelCourseStep);
  Prefs::SetInt("COINTIME", game.m_CoinTime);
  Prefs::SetFloat("C_ItemOldSpeed", game.m_ItemOldSpeed);
  Prefs::SetFloat("C_ItemTimer", game.m_ItemTimer);
}

void GameDataManager::Note(const char* key, int& milestone) { Prefs::SetInt(key, milestone = 1); }
void GameDataManager::AudioState(bool state) { Prefs::SetBool("AUDIO", m_Audio = state); }
void GameDataManager::PhoneShakeState(bool state) { Prefs::SetBool("PHONESHAKE", m_PhoneShake = state); }
void GameDataManager::SetNewGamer(bool isNew) { Prefs::SetBool("NEWGAMER", m_NewGamer = isNew); }

// --- Modes and levels ---

void GameDataManager::CheckLevels(int count) {
  if (m_LevelUnlock > count) m_LevelUnlock = 0;
  if (m_LevelCourse > count) m_LevelCourse = 0;
  if (m_GameLevel <= count) return;
  m_GameLevel = 1;
  if (m_GameMode == kLevelMode) CloseRunningGame();  // nobody knows its mission
}

void GameDataManager::GameModeInit(int mode) {
  if (mode == m_GameMode) return;
  Prefs::SetInt("GAMEMODE", m_GameMode = mode);
  running_.m_DownSpeed = kDownSpeed;  // a game that was left before its first shot has kept its own
}

ValueTable GameDataManager::ValueList() const {
  return m_GameMode == kLevelMode ? GameLevelManger::instance->CurValuePercent() : ClassicValues();
}

void GameDataManager::SelectLevel(int num) { Prefs::SetInt("GAMELEVEL", m_GameLevel = num); }
void GameDataManager::ComingNextLevel() {
  if (m_GameLevel < GameLevelManger::instance->LevelCount()) SelectLevel(m_GameLevel + 1);
}
void GameDataManager::UnlockNextLevel() {
  if (m_GameLevel < m_LevelUnlock || m_LevelUnlock >= GameLevelManger::instance->LevelCount()) return;
  Prefs::SetInt("C_HARDUNLOCK", ++m_LevelUnlock);
}

void GameDataManager::InitCurLevelData() {
  const Ref<GameLevelManger> levels = GameLevelManger::instance;
  if (levels->CurValuePercent().empty() || levels->CurBricksDic().empty() || levels->CurOverTime() < 0)
    return;
  running_.m_BricksInfo = levels->CurBricksDic();
  running_.m_BrickCount = int(running_.m_BricksInfo.size());
  running_.m_GamingTime = levels->CurOverTime();
  SetDownSpeed(levels->CurSpeedLevel());
  levels->SetCourseProcess(running_.m_LevelCourseStep);
}

void GameDataManager::CompleteCourse() { Prefs::SetBool("COURSE", m_Course = true); }
void GameDataManager::SetLevelCourse() { Prefs::SetInt("LEVELCOURSE", m_LevelCourse = m_GameLevel); }
bool GameDataManager::IsLevelCourse() const {
  return m_GameMode == kLevelMode && GameLevelManger::CourseNumData.contains(m_GameLevel) &&
         m_LevelCourse < m_GameLevel;
}

// --- How the board moves ---

void GameDataManager::SetDownSpeed(int speedLevel) {
  if (speedLevel < 1 || speedLevel > int(kSpeedScale.size())) return;
  const float target = kSpeedScale[size_t(speedLevel - 1)] * kDownSpeed;
  constexpr float kAlike = 0.001f;
  if (running_.m_DownSpeed >= target - kAlike) return;
  const bool skipsStep = (speedLevel == 3 && running_.m_DownSpeed <= kDownSpeed + kAlike) ||
                         (speedLevel == 4 && running_.m_DownSpeed <= kSpeedScale[1] * kDownSpeed + kAlike);
  GamePlayManager::instance->SetLevelUpContent(skipsStep);
  running_.m_DownSpeed = target;
}

void GameDataManager::SetDownSpeedZero() {
  if (IsStopped()) return;
  running_.m_ItemOldSpeed = running_.m_DownSpeed;
  running_.m_DownSpeed = 0;
}

void GameDataManager::StartItemTimer() {
  if (!IsStopped()) return;
  if (running_.m_ItemTimer < MoveStopItem::StopSecond) {
    running_.m_ItemTimer += Time().step;
    return;
  }
  running_.m_DownSpeed = running_.m_ItemOldSpeed;
  running_.m_ItemOldSpeed = running_.m_ItemTimer = 0;
}

// --- Coins and looks ---

void GameDataManager::CollectMoney(int getNum) {
  AddMoney(getNum);
  running_.m_getMoney += getNum;
}

int GameDataManager::WatchCoinVideoTimes() {
  refreshDataEveryday();  // midnight may have passed since the last save
  return m_WatchCoinVideoTimes;
}

void GameDataManager::BuyContinue(int price) {
  AddMoney(-price);
  ++running_.m_CoinTime;
}

void GameDataManager::DoubleMoney() {
  const Ref<GamePlayManager> game = GamePlayManager::instance;
  const int earned = game->GetMoney;
  AddMoney(earned);
  game->GetMoney = 2 * earned;
  SaveBelongings();  // no game is running that would do so later
  GameUIManager::instance->ShowGameOverMoneyAnim(earned);
}

bool GameDataManager::SkinState(SkinType type) const {
  return std::any_of(m_SkinListState.begin(), m_SkinListState.end(),
                     [&](const auto& skin) { return skin.first == type && skin.second; });
}

bool GameDataManager::UnlockSkin(SkinType type, int price) {
  for (auto& [known, isOwned] : m_SkinListState) {
    if (known != type || isOwned || price > m_Money) continue;
    isOwned = true;
    AddMoney(-price);
    return true;
  }
  return false;
}

bool GameDataManager::UseSkin(SkinType type) {
  if (!SkinState(type)) return false;
  m_UseSkinType = type;
  return true;
}

bool GameDataManager::SkinMeetBuyCondition(SkinType type) const {
  const std::vector<SkinInfo>& skins = ConfigeManager::instance->Config();
  return !SkinState(type) && std::any_of(skins.begin(), skins.end(), [&](const SkinInfo& skin) {
    return skin.Type() == type && skin.Price() <= m_Money;
  });
}
bool GameDataManager::MeetBuyCondition() const {
  const std::vector<SkinInfo>& skins = ConfigeManager::instance->Config();
  return std::any_of(skins.begin(), skins.end(),
                     [&](const SkinInfo& skin) { return SkinMeetBuyCondition(skin.Type()); });
}

REGISTER(GameDataManager);

}  // namespace merge2048
