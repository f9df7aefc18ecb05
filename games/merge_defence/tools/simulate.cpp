// Plays merge defence by its plain rules, without graphics, and prints how far
// a casual and a keen player come in 14 days.
//
//   g++ -std=c++20 -O2 simulate.cpp -o simulate && ./simulate
//
//   --tables DIR   folder of the tables (default: ../content/tables)
//   --seeds N      players of each kind, the middle one is printed (default 5)
//   --videos       both watch the videos that are offered
//   --no-upgrades  both never buy upgrades or equipment
//   --story NAME   everything new that one player (casual, keen) meets
//   --rounds       which unit level in the front row wins which round
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iterator>
#include <map>
#include <random>
#include <stdexcept>
#include <string>
#include <vector>

// ------------------------------------------------------------------- Tables
struct Json {
  double number = 0;
  std::string text;
  std::vector<std::string> keys;  // an object has keys, a list has none
  std::vector<Json> items;

  const Json& operator[](const std::string& key) const {
    for (size_t i = 0; i < keys.size(); ++i)
      if (keys[i] == key) return items[i];
    throw std::runtime_error("no field " + key);
  }
  int whole() const { return int(number); }
};

struct JsonReader {
  std::string s;
  size_t at = 0;

  char next() {
    while (at < s.size() && std::isspace((unsigned char)s[at])) ++at;
    return at < s.size() ? s[at] : '\0';
  }
  Json read() {
    Json j;
    char c = next();
    if (c == '{' || c == '[') {
      char end = c == '{' ? '}' : ']';
      ++at;
      while (next() != end) {
        if (next() == ',') ++at;
        if (c == '{') {
          j.keys.push_back(read().text);
          next();
          ++at;  // the colon
        }
        j.items.push_back(read());
      }
      ++at;
    } else if (c == '"') {
      for (++at; s.at(at) != '"'; ++at) j.text += s[at] == '\\' ? s[++at] : s[at];
      ++at;
    } else {
      size_t from = at;
      while (at < s.size() && !std::strchr(",]} \n", s[at])) ++at;
      std::string word = s.substr(from, at - from);
      j.number = word == "true" ? 1 : std::atof(word.c_str());
    }
    return j;
  }
};

struct Unit {
  double price, price_per_purchase, profit, profit_per_upgrade, upgrade_price, upgrade_growth, payout_seconds;
  double damage, damage_per_upgrade, bullet_speed, miss, crit_chance, crit_factor, fire_seconds;
  double unlock_reward;
  int bullets, exp, diamonds;
};
struct Look {
  double hp, gold, speed;
};
struct Entry {
  std::string kind;
  int amount;
  bool grows;
};
struct Wave {
  std::vector<Entry> entries;
  int most;
};
struct Level {
  int need, cells, diamonds;
  double coins;
};
struct Gear {
  std::string ability, currency;
  double price, growth, effect;
  int from_level, most;
};
struct Pick {
  int level, weight;
};
struct Offer {
  std::string kind;
  int quantity, weight;
};
struct Tier {
  int target;
  std::vector<Offer> rewards;
};

struct Tables {
  std::vector<Unit> units{1};    // [level], from 1
  std::vector<Level> levels{1};  // [player level], from 1
  std::map<std::string, std::vector<Look>> looks;
  std::vector<Wave> waves;
  std::vector<Gear> gear;
  std::vector<std::vector<Pick>> free_box{1}, reward_box{1};  // [best unit]
  std::vector<Offer> bonus, wheel;
  std::vector<std::pair<std::string, std::vector<Tier>>> missions;
  std::vector<std::array<double, 3>> away;
  int day_jump;  // diamonds for a day of earnings at once
  size_t suffixes;

  static double amount(const Json& row, const char* value, const char* unit) {
    return row[value].number * std::pow(1000.0, row[unit].number);
  }
  explicit Tables(const std::string& folder) {
    auto load = [&](const std::string& name) {
      std::ifstream f(folder + "/" + name + ".json");
      if (!f) throw std::runtime_error("cannot read table " + name);
      return JsonReader{{std::istreambuf_iterator<char>(f), {}}}.read();
    };
    Json item = load("ItemNodeGroupData"), bullet = load("BulletDataGroup"), weapon = load("WeaponData"),
         unlock = load("ShareData"), diamonds = load("ItemDiamondPrices");
    for (size_t i = 0; i < item.items.size(); ++i) {
      const Json &u = item.items[i], &b = bullet.items[i], &w = weapon.items[i];
      units.push_back({amount(u, "Prices", "PricesUnit"), u["PricesCoefficient"].number,
                       amount(u, "ProfitPerSec", "ProfitPerSecUnit"), u["ProfitPerUpgradeCoefficient"].number,
                       amount(u, "PricesUpgrade", "PricesUnitUpgrade"), u["PriceUpgradeCoefficient"].number,
                       u["PerCircleTime"].number, amount(b, "Damage", "DamageUnit"),
                       b["DamageCoefficient"].number, b["SpeedMoving"].number, b["DamageMissRange"].number,
                       b["CritChange"].number, b["CritAmount"].number, w["FireRate"].number,
                       amount(unlock.items[i], "ValueReward", "UnitReward"), w["NumberBullets"].whole(),
                       u["Exp"].whole(), diamonds.items[i]["Price"].whole()});
    }
    Json level = load("LevelData"), reward = load("RewardLevelup");
    for (size_t i = 0; i < level.items.size(); ++i)
      levels.push_back({level.items[i]["LevelUpExp"].whole(), level.items[i]["MaxItem"].whole(),
                        reward.items[i]["diamond_reward"].whole(),
                        amount(reward.items[i], "coins_reward", "coins_unit_reward")});
    for (const Json& e : load("EnemyData").items)
      looks[e["EnemyId"].text].push_back({amount(e, "Hp", "HpUnit") * e["HpCoefficient"].number,
                                          amount(e, "GoldDrop", "GoldDropUnit") * e["GoldCoefficient"].number,
                                          e["SpeedMoving"].number});
    for (const Json& w : load("WaveEnemyDataGroup").items) {
      Wave wave{{}, w["MaxEnemyOnScreen"].whole()};
      for (const Json& e : w["wave_properties"].items)
        wave.entries.push_back(
            {e["EnemyId"].text, e["EnemyAmount"].whole(), e["IsIncreaseEachLevelRound"].number != 0});
      waves.push_back(wave);
    }
    for (const Json& g : load("EquipmentGroupData").items)
      gear.push_back({g["AbilityId"].text, g["CurrencyId"].text, amount(g, "Price", "PriceUnit"),
                      g["PriceCoefficient"].number, g["UpgradeValue"].number, g["UpgradeFromLevel"].whole(),
                      g["MaxLevel"].whole()});
    Json boxes = load("RandomReward");
    for (auto [name, to] : {std::pair{"_RandomTouchBox", &free_box}, {"_RandomReward", &reward_box}})
      for (const Json& row : boxes[name].items) {
        to->emplace_back();
        for (const Json& d : row["Details"].items)
          to->back().push_back({d["ItemLevel"].whole(), d["Percent"].whole()});
      }
    Json offers = load("BonusData"), quests = load("MissionData");
    for (const Json& b : offers.items)
      bonus.push_back({b["BonusId"].text, b["quantity"].whole(), b["Percents"].whole()});
    for (const Json& w : load("WheelLuckyData").items)
      wheel.push_back({w["Id"].text, w["Quantity"].whole(), w["Percent"].whole()});
    for (const Json& m : quests["DailyQuest"].items) {
      std::vector<Tier> tiers;
      for (const Json& p : m["_MissionProperties"].items) {
        tiers.push_back({p["QuantityTarget"].whole(), {}});
        for (const Json& r : p["_MissionReward"].items)
          tiers.back().rewards.push_back({r["RewardId"].text, r["Value"].whole(), 0});
      }
      missions.push_back({m["_MissionId"].text, tiers});
    }
    for (const Json& a : load("OfflineData").items)
      away.push_back({a["Min_Time"].number, a["Max_time"].number, a["PercentProfit"].number / 100});
    day_jump = load("BoostData").items[0]["price_diamonds"].whole();
    suffixes = load("Unit").items.size();
  }
};

struct Random {
  std::mt19937_64 engine;
  double between(double a, double b) { return a + (b - a) * (engine() >> 11) * 0x1.0p-53; }
  int whole(int from, int below) {
    return below <= from ? from : from + int(engine() % uint64_t(below - from));
  }
  bool chance(double p) { return between(0, 1) < p; }
  template <class Row>
  const Row& weighted(const std::vector<Row>& rows) {
    int sum = 0;
    for (auto& r : rows) sum += r.weight;
    int roll = whole(0, sum);
    for (auto& r : rows)
      if ((roll -= r.weight) < 0) return r;
    return rows.back();
  }
};

// ------------------------------------------------------------------- Battle
constexpr double Tick = 1.0 / 30;
constexpr double HalfHeight = 6.8, SpawnWidth = 4.8, ColumnPitch = 1.3;
constexpr double Muzzle = 0.2, DeathLine = 0.3, EnemyHalf = 0.6, BulletHalf = 0.15, BossMiddle = 4;
// The part of the field in which a boss is seen whole.
constexpr double BossLow = 2, BossHigh = 5.8;
constexpr int Columns = 4;
// Where viruses turn: above the outer columns. At the edge of the screen (5.6) they
// leave the fire, come back below it and nobody can stop them.
constexpr double VirusEdge = SpawnWidth / 2;
// The death area lies before the columns that shoot. What drifts past it leaves
// the screen below and comes again.
constexpr double DeathHalf = (Columns - 1) / 2.0 * ColumnPitch;

struct Shooter {
  int level = 0, upgrades = 0;
  double wait = 0;
};
struct Enemy {
  std::string kind;
  double x, y, hp, gold, speed, target_x, target_y;
  int drift;
};
struct Bullet {
  double x, y, dx, dy, damage;
};

struct Battle {
  enum Result { Going, Won, Lost };
  const Tables& tables;
  Random& random;
  int round = 1, best_round = 1;
  std::array<Shooter, Columns> front{};
  double damage_more = 0, crit_rate_more = 0, crit_amount_more = 0, speed_up = 0;  // shares
  double gold = 0;  // dropped since the owner last took it

  std::vector<Enemy> enemies{};
  std::vector<Bullet> bullets{};
  size_t wave = 0, entry = 0;
  int spawned = 0, destroyed = 0, again = 0;
  double spawn_timer = 0, pause = 0;
  std::array<int, 8> drift{};

  int amount(const Entry& e) const { return e.grows ? std::min(100, e.amount * round) : e.amount; }

  void restart(int at_round) {
    round = at_round;
    best_round = std::max(best_round, round);
    wave = 0;
    start_wave();
    enemies.clear();
    bullets.clear();
  }
  void start_wave() { entry = 0, spawned = 0, destroyed = 0, again = 0, spawn_timer = 0; }

  Result step() {
    if (pause > 0) return pause -= Tick, Going;
    shoot();
    move_bullets();
    if (move_enemies()) {  // one came through
      restart(std::max(1, best_round - 1));
      pause = 6.5;
      return Lost;
    }
    spawn();
    int total = 0;
    for (auto& e : tables.waves[wave].entries) total += amount(e);
    if (destroyed < total) return Going;
    if (++wave < tables.waves.size()) return start_wave(), Going;
    restart(round + 1);
    pause = 2.5;
    return Won;
  }
  void shoot() {
    for (int c = 0; c < Columns; ++c) {
      Shooter& s = front[c];
      if (!s.level || (s.wait -= Tick) > 0) continue;
      const Unit& u = tables.units[s.level];
      s.wait += u.fire_seconds * (1 - speed_up);
      double spread = random.between(5, 15) * M_PI / 180,
             speed = u.bullet_speed * 0.02 / 0.0167 * (1 + speed_up);
      for (int b = 0; b < u.bullets; ++b) {
        double angle = spread * (b - (u.bullets - 1) / 2.0);
        double damage = u.damage * std::pow(u.damage_per_upgrade, s.upgrades) * (1 + damage_more);
        if (random.chance(u.crit_chance * (1 + crit_rate_more)))
          damage *= u.crit_factor * (1 + crit_amount_more);
        damage *= 1 - random.between(0, u.miss);
        bullets.push_back({(c - (Columns - 1) / 2.0) * ColumnPitch, Muzzle, speed * std::sin(angle),
                           speed * std::cos(angle), damage});
      }
    }
  }
  void move_bullets() {
    std::erase_if(bullets, [&](Bullet& b) {
      b.x += b.dx * Tick, b.y += b.dy * Tick;
      for (Enemy& e : enemies)
        if (std::abs(b.x - e.x) < EnemyHalf + BulletHalf && std::abs(b.y - e.y) < EnemyHalf + BulletHalf) {
          if (e.y < HalfHeight) e.hp -= b.damage;
          if (e.hp < 1 && e.y < HalfHeight) {
            gold += e.gold, ++destroyed;
            std::swap(e, enemies.back());
            enemies.pop_back();
          }
          return true;
        }
      return b.y > HalfHeight + 1;
    });
  }
  bool move_enemies() {
    for (Enemy& e : enemies) {
      double step = e.speed * Tick;
      if (e.kind == "Boss") {
        double dx = e.target_x - e.x, dy = e.target_y - e.y, far = std::hypot(dx, dy);
        if (far < 0.1) {
          e.target_x = random.between(-SpawnWidth / 2, SpawnWidth / 2);
          e.target_y = std::clamp(BossMiddle + random.between(-3, 3), BossLow, BossHigh);
        } else e.x += dx / far * step, e.y += dy / far * step;
        continue;
      }
      e.y -= step, e.x += e.drift * step;
      if (std::abs(e.x) > VirusEdge) e.drift = e.x > 0 ? -1 : 1;
      bool low = e.y - EnemyHalf < DeathLine && e.y > DeathLine - 1;
      if (low && std::abs(e.x) < DeathHalf + EnemyHalf) return true;
    }
    size_t here = enemies.size();
    std::erase_if(enemies, [](const Enemy& e) { return e.y < -HalfHeight; });
    again += int(here - enemies.size());
    return false;
  }
  void spawn() {
    const Wave& w = tables.waves[wave];
    bool over = entry >= w.entries.size();
    if ((over && !again) || int(enemies.size()) >= std::min(10, w.most * round)) return;
    if ((spawn_timer += Tick) <= 0.5) return;
    spawn_timer = 0;
    const std::string kind = over ? "Virus" : w.entries[entry].kind;  // only viruses drift away
    auto& looks = tables.looks.at(kind);
    int look = random.whole(0, int(looks.size()));
    bool weak = kind == "Virus" || kind == "Rock";
    int strength = weak ? random.whole(round / 2, round) : round;
    Enemy e{kind,
            random.between(-SpawnWidth / 2, SpawnWidth / 2),
            HalfHeight + 1 + random.between(-0.5, 0.5),
            looks[look].hp * strength,
            looks[look].gold * strength,
            0,
            0,
            BossMiddle,
            0};
    e.speed = random.between(looks[look].speed / 3, looks[look].speed);
    if (kind == "Virus") {
      int& d = drift[look % drift.size()];
      e.drift = d = d ? -d : random.whole(-1, 2);
    }
    enemies.push_back(e);
    if (over) --again;
    else if (++spawned == amount(w.entries[entry])) ++entry, spawned = 0;
  }
};

// ------------------------------------------------------------------ Players
struct Habits {
  std::string name;
  double watches, acts;       // seconds in turn: looks at the battle, then busy with the grid
  double drag;                // seconds for a merge or a move; a tap takes a third
  double shop_every;          // seconds between visits of the shops
  int upgrades;               // at most, each visit
  int spare_best;             // so many best units may earn instead of shoot
  bool saves_diamonds;        // for time jumps; else he buys his best unit again
  std::vector<double> hours;  // of the day, when a session starts
  double minutes;             // of a session
};
const Habits Casual{"casual", 5, 5, 1.2, 120, 2, 2, false, {8, 13, 20}, 10};
const Habits Keen{"keen", 2, 4, 0.8, 40, 6, 12, true, {7, 12, 16, 19, 21.5}, 25};

struct Game {
  const Tables& tables;
  const Habits& habits;
  bool videos;
  Random random;
  Battle battle{tables, random};

  double money = 1000, most_money = 0, play = 0, clock = 0;  // seconds played, seconds since the first start
  int diamonds = 0, diamonds_won = 0, exp = 0, level = 1, best = 1, front_skip = 0, wins = 0, losses = 0;
  std::vector<int> cells = std::vector<int>(20);  // level of the unit, negative in a closed box, 0 free
  std::vector<int> bought = std::vector<int>(31), upgraded = std::vector<int>(31);
  std::map<std::string, int> gear, done, tier;
  double box_timer = 12, speed_left = 0, cash_left = 0, five_left = 0, bonus_at = 30, wheel_at = 0;
  int turns = 3, day = 0;
  const Offer* bonus = nullptr;

  std::map<std::string, double> sources;  // of units, counted in best units

  struct News {
    double play, clock;
    std::string what;
  };
  std::vector<News> news, rounds;
  double last_step = 0, longest_wait = 0;  // without anything new, bought for good, or a best round
  struct Mark {
    int round, unit, level;
  };
  std::map<std::string, Mark> marks;

  Game(const Tables& t, const Habits& h, uint64_t seed, bool v)
      : tables(t), habits(h), videos(v), random{std::mt19937_64(seed)} {}

  // --- what the player has
  int cells_open() const { return tables.levels[level].cells; }
  double ability(const std::string& name) const {
    for (auto& g : tables.gear)
      if (g.ability == name && gear.count(name)) return g.effect * gear.at(name) / 100;
    return 0;
  }
  double profit(int unit) const {
    return tables.units[unit].profit * std::pow(tables.units[unit].profit_per_upgrade, upgraded[unit]);
  }
  double bonus_factor() const {
    return (1 + ability("IncreaseEarnCoins")) * (1 + (cash_left > 0 ? 2 : 0) + (five_left > 0 ? 4 : 0));
  }
  double shown_income() const { return income(0); }  // counts the shooters too: offline and bonus use it
  double income(int from_cell) const {
    double sum = 0;
    for (int i = from_cell; i < cells_open(); ++i)
      if (cells[i] > 0) sum += profit(cells[i]);
    return sum * bonus_factor();
  }
  double buy_price(int unit) const {
    return tables.units[unit].price * std::pow(tables.units[unit].price_per_purchase, bought[unit]) *
           (1 - ability("DiscountBuy"));
  }
  double upgrade_price(int unit) const {
    return tables.units[unit].upgrade_price * std::pow(tables.units[unit].upgrade_growth, upgraded[unit]) *
           (1 - ability("DiscountUpgradeItems"));
  }
  int free_cell() {
    std::vector<int> free;
    for (int i = 0; i < cells_open(); ++i)
      if (!cells[i]) free.push_back(i);
    return free.empty() ? -1 : free[random.whole(0, int(free.size()))];
  }

  // --- what happens to him
  void earn(double coins) { money += coins, most_money = std::max(most_money, money); }
  void win_diamonds(int d) { diamonds += d, diamonds_won += d; }
  void step_forward() { longest_wait = std::max(longest_wait, play - last_step), last_step = play; }
  void tell(const std::string& what) { news.push_back({play, clock, what}), step_forward(); }
  void add_box(int unit, const char* source) {
    if (int c = free_cell(); c >= 0) cells[c] = -unit, sources[source] += std::pow(2, unit - best);
  }
  void gain_exp(int e) {
    if (level + 1 >= int(tables.levels.size())) return;
    exp += e;
    if (exp < tables.levels[level].need) return;
    exp -= tables.levels[level++].need;
    win_diamonds(tables.levels[level].diamonds);
    earn(tables.levels[level].coins);
    tell("player level " + std::to_string(level));
    if (level == 2) tell("wheel");
    if (level == 3) tell("missions and time jumps");
    for (auto& g : tables.gear)
      if (g.from_level == level) tell("equipment " + g.ability);
  }
  void reward(const Offer& r) {
    if (r.kind == "Diamonds") win_diamonds(r.quantity);
    if (r.kind == "SpeedUp") speed_left = std::min(480.0, std::max(0.0, speed_left) + r.quantity);
    if (r.kind == "X5RewardCoins") five_left = std::min(120.0, std::max(0.0, five_left) + r.quantity);
    if (r.kind == "Box")
      for (int i = 0; i < r.quantity; ++i) add_box(random.weighted(tables.reward_box[best]).level, "rewards");
  }
  void count(const std::string& mission) {
    if (level >= 3) ++done[mission];
  }

  // --- what he does: one action, true when there was something to do
  bool open_box() {
    for (int i = 0; i < cells_open(); ++i)
      if (cells[i] < 0) return cells[i] = -cells[i], count("TapOnBox"), true;
    return false;
  }
  bool merge() {
    auto units = std::count_if(cells.begin(), cells.end(), [](int c) { return c > 0; });
    if (units <= Columns) return false;  // it would leave a hole in the front row
    for (int i = 0; i < cells_open(); ++i)
      for (int j = i + 1; j < cells_open(); ++j)
        if (cells[i] > 0 && cells[i] == cells[j] && cells[i] < 30) {
          int unit = ++cells[i];
          cells[j] = 0;
          count("Merge");
          gain_exp(tables.units[unit - 1].exp);
          if (unit > best) {
            best = unit;
            earn(tables.units[unit].unlock_reward * (videos ? 2 : 1));
            tell("unit " + std::to_string(unit));
          }
          return true;
        }
    return false;
  }
  // The front row gets four neighbours in strength; the better ones stay behind and earn.
  bool arrange() {
    std::vector<int> order;
    for (int i = 0; i < cells_open(); ++i)
      if (cells[i] > 0) order.push_back(cells[i]);
    std::sort(order.rbegin(), order.rend());
    int skip = std::clamp(front_skip, 0, std::max(0, int(order.size()) - Columns));
    std::vector<int> wanted;
    for (int i = skip; i < int(order.size()) && i < skip + Columns; ++i) wanted.push_back(order[i]);
    int wrong = -1;
    for (int i = 0; i < Columns; ++i) {
      auto w = std::find(wanted.begin(), wanted.end(), cells[i]);
      if (w != wanted.end()) wanted.erase(w);
      else if (cells[i] >= 0) wrong = i;
    }
    if (wrong < 0 || wanted.empty()) return false;
    for (int i = Columns; i < cells_open(); ++i)
      if (cells[i] == wanted[0]) return std::swap(cells[i], cells[wrong]), true;
    return false;
  }
  bool catch_bonus() {
    if (!bonus || (bonus->kind != "FreeCash" && !videos)) return false;
    if (bonus->kind == "FreeDiamonds") win_diamonds(bonus->quantity);
    else earn(std::max(1.0, shown_income()) * bonus->quantity);
    bonus = nullptr, bonus_at = play + 30;
    count("GetBonus");
    return true;
  }
  bool buy() {
    if (free_cell() < 0) return false;
    int top = std::max(1, best - 2);
    int unit = 0;
    for (int u = top; u >= std::max(1, best - 8) && !unit; --u)
      if (buy_price(u) <= money * 0.25) unit = u;
    for (int u = std::max(1, best - 8); u <= top && !unit; ++u)
      if (buy_price(u) <= money && buy_price(u) < 20 * income(Columns) + 200) unit = u;
    if (!unit) return false;
    money -= buy_price(unit), ++bought[unit];
    add_box(unit, "coins");
    count("BuyItem");
    return true;
  }
  bool throw_away() {
    if (free_cell() >= 0) return false;
    auto end = cells.begin() + cells_open(), weakest = std::min_element(cells.begin(), end);
    return *weakest = 0, true;
  }
  bool tap() {
    int unit = cells[random.whole(0, cells_open())];
    if (unit <= 0) return false;
    earn(std::max(1.0, profit(unit) * tables.units[unit].payout_seconds * 0.1));
    count("TapOnItem");
    return true;
  }
  void look() {
    for (double left = habits.acts; left > 0;) {
      bool dragged = false;
      if (!open_box() && !(dragged = merge() || arrange()) && !catch_bonus() && !buy() &&
          !(dragged = throw_away()) && !tap())
        break;
      left -= dragged ? habits.drag : habits.drag / 3;
    }
    for (int c = 0; c < Columns; ++c) {
      int unit = std::max(0, cells[c]);
      if (battle.front[c].level != unit) battle.front[c] = {unit, 0, tables.units[unit].fire_seconds};
      battle.front[c].upgrades = upgraded[unit];
    }
  }
  // Units: the upgrade that adds most for its price. After lost rounds the front row first.
  bool buy_upgrade() {
    int choice = 0;
    double worth = 0;
    for (int i = 0; i < cells_open(); ++i) {
      int u = cells[i];
      if (u <= 0 || upgrade_price(u) > money * 0.4) continue;
      double w = profit(u) * std::count(cells.begin(), cells.end(), u) / upgrade_price(u);
      if (losses && i < Columns) w *= 100;
      if (w > worth) worth = w, choice = u;
    }
    if (!choice) return false;
    money -= upgrade_price(choice), ++upgraded[choice];
    count("UpgradeItem"), step_forward();
    return true;
  }
  bool buy_equipment() {
    for (auto& g : tables.gear) {
      int& have = gear[g.ability];
      if (level < g.from_level || (g.most && have >= g.most)) continue;
      double price = g.price * std::pow(g.growth, have);
      if (g.currency == "Diamonds") {
        if (diamonds < price) continue;
        diamonds -= int(price);
      } else {
        if (g.currency == "Coca") price *= 10000;
        if (price > money * 0.4) continue;
        money -= price;
      }
      ++have, step_forward();
      return true;
    }
    return false;
  }
  void shop() {
    for (int i = 0; i < habits.upgrades && (buy_equipment() || buy_upgrade()); ++i) {
    }
    if (habits.saves_diamonds) {
      if (diamonds >= tables.day_jump) diamonds -= tables.day_jump, earn(shown_income() * 86400);
    } else if (free_cell() >= 0 && diamonds >= tables.units[best].diamonds + 10 && best < 30)
      diamonds -= tables.units[best].diamonds, add_box(best, "diamonds");
    battle.damage_more = ability("IncreaseDamage");
    battle.crit_rate_more = ability("IncreaseCritRate");
    battle.crit_amount_more = ability("IncreaseCritAmount");
    while (clock - wheel_at >= 600 && turns < 3) ++turns, wheel_at += 600;
    if (level >= 2 && turns > 0 && (videos || diamonds >= 2)) {
      if (turns-- == 3) wheel_at = clock;
      if (!videos) diamonds -= 2;
      reward(random.weighted(tables.wheel));
    }
    for (auto& [name, tiers] : tables.missions)
      if (int& t = tier[name]; t < int(tiers.size()) && done[name] >= tiers[t].target) {
        for (auto& r : tiers[t].rewards) reward(r);
        done[name] = 0;
        tell("mission " + name + " " + std::to_string(++t));
      }
    if (videos && speed_left < 1) speed_left = 150;
    if (videos && cash_left < 450) cash_left = 900;
  }

  // --- time
  void tutorial() {  // two boxes, a merge, an upgrade, a speed-up: about a minute without enemies
    cells[0] = 2, cells[4] = -1, best = 2, exp = 1, upgraded[1] = 1, bought[1] = 3;
    money = 1000 - 3 * buy_price(1) + 1000 - upgrade_price(1);
    speed_left = 150, play = clock = 60;
    tell("unit 2");
  }
  void welcome_back(double seconds) {
    double hours = std::min(seconds / 3600, tables.away.back()[1]), share = 0;
    for (auto& [from, to, percent] : tables.away) {
      if (from <= std::floor(hours)) share = percent;
      if (to >= std::floor(hours)) break;
    }
    speed_left -= seconds, cash_left -= seconds, five_left -= seconds;
    int times = videos ? 7 : diamonds >= 5 ? 3 : 1;
    if (times == 3) diamonds -= 5;
    earn(shown_income() * hours * 3600 * share * times);
    int today = int((clock / 3600 + habits.hours[0]) / 24);
    if (today != day) day = today, done.clear(), tier.clear();
    battle.restart(battle.round);
    bonus = nullptr, bonus_at = play;
  }
  // After wins a better unit may earn, after a loss the best ones shoot again.
  void round_over(bool won) {
    std::string now = std::to_string(battle.round);
    rounds.push_back({play, clock, (won ? "  won, now round " : "  lost, back to round ") + now});
    if (won) {
      if (battle.round == battle.best_round) step_forward(), losses = 0;
      if (++wins >= 2) front_skip = std::min(habits.spare_best, front_skip + 1), wins = 0;
    } else {
      money *= 0.98;
      front_skip = std::max(0, front_skip - 2), wins = -2;
      ++losses, ++all_losses, early_losses += play < 1800;
    }
  }
  void session(double minutes) {
    double end = play + minutes * 60, next_look = play, next_shop = play + 20;
    while (play < end) {
      play += Tick, clock += Tick;
      speed_left -= Tick, cash_left -= Tick, five_left -= Tick;
      battle.speed_up = speed_left > 0 ? 0.25 : 0;
      auto result = battle.step();
      earn(income_now * Tick + battle.gold * bonus_factor());
      battle.gold = 0;
      if (result != Battle::Going) round_over(result == Battle::Won);
      if ((box_timer -= Tick) < 0.1) {
        add_box(random.weighted(tables.free_box[best]).level, "free boxes");
        box_timer = 12;
      }
      if (!bonus && play >= bonus_at) bonus = &random.weighted(tables.bonus);
      if (play >= next_look) {
        look();
        income_now = income(Columns);
        next_look = play + habits.watches + habits.acts;
      }
      if (play >= next_shop) shop(), next_shop = play + habits.shop_every;
      for (auto& [at, name] : {std::pair{600, "10 min"}, {1800, "30 min"}, {3600, "1 h"}, {10800, "3 h"}})
        if (play >= at && play < at + 2 * Tick) mark(name);
    }
  }
  double income_now = 0;
  int all_losses = 0, early_losses = 0, sessions = 0;
  std::vector<int> news_of_session;
  void mark(const std::string& name) { marks[name] = {battle.best_round, best, level}; }

  void run(int days) {
    tutorial();
    for (int d = 0; d < days; ++d) {
      for (double hour : habits.hours) {
        double start = (d * 24 + hour - habits.hours[0]) * 3600;
        if (start > clock) {
          double gone = start - clock;
          clock = start;
          welcome_back(gone);
        }
        size_t before = news.size();
        session(habits.minutes);
        news_of_session.push_back(int(news.size() - before));
      }
      mark("day " + std::to_string(d + 1));
    }
    longest_wait = std::max(longest_wait, play - last_step);
  }
};

// ------------------------------------------------------------------ Reports
template <class F>
std::vector<double> sorted(const std::vector<Game>& games, F value) {
  std::vector<double> v;
  for (auto& g : games) v.push_back(value(g));
  std::sort(v.begin(), v.end());
  return v;
}
template <class F>
double middle(const std::vector<Game>& games, F value) {
  return sorted(games, value)[games.size() / 2];
}
template <class F>
double worst(const std::vector<Game>& games, F value) {
  return sorted(games, value).back();
}

void report(const Tables& tables, const Habits& habits, int seeds, bool videos) {
  std::vector<Game> games;
  games.reserve(seeds);
  for (int s = 1; s <= seeds; ++s) {
    games.emplace_back(tables, habits, s, videos);
    games.back().run(14);
  }
  std::printf("\n%s: %zu sessions of %.0f minutes a day%s\n", habits.name.c_str(), habits.hours.size(),
              habits.minutes, videos ? ", with videos" : "");
  std::printf("  %-8s %6s %6s %6s\n", "after", "round", "unit", "level");
  for (const char* m : {"10 min", "30 min", "1 h", "3 h", "day 1", "day 3", "day 7", "day 14"})
    std::printf("  %-8s %6.0f %6.0f %6.0f\n", m, middle(games, [&](auto& g) { return g.marks.at(m).round; }),
                middle(games, [&](auto& g) { return g.marks.at(m).unit; }),
                middle(games, [&](auto& g) { return g.marks.at(m).level; }));

  auto early = [](const Game& g) {
    return std::count_if(g.news.begin(), g.news.end(), [](auto& n) { return n.play < 1800; });
  };
  auto gap = [](const Game& g) {
    double longest = 0, last = 0;
    for (auto& n : g.news)
      if (last < 1800) longest = std::max(longest, n.play - last), last = n.play;
    return longest / 60;
  };
  auto dull = [](const Game& g) { return std::count(g.news_of_session.begin(), g.news_of_session.end(), 0); };
  auto wait = [](const Game& g) { return g.longest_wait / 60; };
  std::printf("  new things in the first 30 minutes: %.0f, longest gap %.1f min (worst player %.1f)\n",
              middle(games, early), middle(games, gap), worst(games, gap));
  std::printf("  sessions without anything new: %.0f of %zu\n", middle(games, dull),
              games[0].news_of_session.size());
  std::printf("  longest play without any step forward: %.1f min (worst player %.1f)\n", middle(games, wait),
              worst(games, wait));

  double sum = 0;
  for (auto& [name, value] : games[0].sources) sum += value;
  std::printf("  units came from");
  for (auto& [name, value] : games[0].sources) std::printf(" %s %.0f %%", name.c_str(), 100 * value / sum);
  std::printf("\n  diamonds won a day: %.0f; rounds lost: %.0f, in the first 30 minutes %.0f\n",
              middle(games, [](auto& g) { return g.diamonds_won / 14; }),
              middle(games, [](auto& g) { return g.all_losses; }),
              middle(games, [](auto& g) { return g.early_losses; }));
  std::printf(
      "  most coins: %.2g, suffix %.0f of %zu; earnings at the end: %.2g/s\n",
      middle(games, [](auto& g) { return g.most_money; }),
      middle(games, [](auto& g) { return std::max(0.0, std::ceil(std::log10(g.most_money) / 3 - 2)); }),
      tables.suffixes, middle(games, [](auto& g) { return g.shown_income(); }));
}

void story(const Tables& tables, const Habits& habits, bool videos) {
  Game g(tables, habits, 1, videos);
  g.run(14);
  g.news.insert(g.news.end(), g.rounds.begin(), g.rounds.end());
  std::stable_sort(g.news.begin(), g.news.end(), [](auto& a, auto& b) { return a.play < b.play; });
  for (auto& n : g.news)
    std::printf("day %2d  played %6.1f min  %s\n", int(n.clock / 86400) + 1, n.play / 60, n.what.c_str());
}

// The weakest unit level that, four times in the front row and without upgrades, wins 4 of 5 tries.
void rounds(const Tables& tables) {
  std::printf("round  unit level  seconds\n");
  int level = 1;
  for (int round : {1, 2, 3, 4, 5, 6, 8, 10, 12, 15, 20, 25, 30, 40, 50, 60, 80, 100, 150, 200, 300, 500}) {
    for (; level <= 30; ++level) {
      int won = 0;
      double seconds = 0;
      for (int seed = 0; seed < 10; ++seed) {
        Random random{std::mt19937_64(seed)};
        Battle b{tables, random};
        for (auto& f : b.front) f = {level, 0, 0};
        b.restart(round);
        auto r = Battle::Going;
        while (r == Battle::Going && seconds < 36000) r = b.step(), seconds += Tick;
        won += r == Battle::Won;
      }
      if (won < 8) continue;
      std::printf("%5d  %10d  %7.0f\n", round, level, seconds / 10);
      break;
    }
    if (level > 30) {
      std::printf("%5d  needs upgrades\n", round);
      break;
    }
  }
}

int main(int argc, char** argv) {
  std::string folder = "../content/tables", who;
  int seeds = 5;
  bool videos = false, only_rounds = false;
  Habits casual = Casual, keen = Keen;
  for (int i = 1; i < argc; ++i) {
    std::string a = argv[i];
    auto value = [&] { return i + 1 < argc ? argv[++i] : ""; };
    if (a == "--tables") folder = value();
    else if (a == "--seeds") seeds = std::max(1, std::atoi(value()));
    else if (a == "--story") who = value();
    else if (a == "--videos") videos = true;
    else if (a == "--no-upgrades") casual.upgrades = keen.upgrades = 0;
    else if (a == "--rounds") only_rounds = true;
    else return std::fprintf(stderr, "unknown option %s\n", a.c_str()), 2;
  }
  try {
    Tables tables(folder);
    if (only_rounds) rounds(tables);
    else if (!who.empty()) story(tables, who == "keen" ? keen : casual, videos);
    else
      for (auto* h : {&casual, &keen}) report(tables, *h, seeds, videos);
  } catch (const std::exception& e) {
    return std::fprintf(stderr, "%s\n", e.what()), 1;
  }
}
