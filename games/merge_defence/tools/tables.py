#!/usr/bin/env python3
"""Writes the game's tables to content/tables and its words to content/texts.

    python3 tables.py

Turn the numbers under "Numbers to turn", run this, then merge_defence_simulate, then the game's tests: they
check the tables. Enumeration values are written as their names.
"""
import json
import os
import sys

sys.dont_write_bytecode = True
from texts import ITEM_NAMES, MORE_TEXTS, NOTICES, TEXTS, TIPS, TITLES  # noqa: E402

HERE = os.path.dirname(os.path.abspath(__file__))
CONTENT = os.path.join(HERE, "..", "content")

# ------------------------------------------------------------ Numbers to turn
UNITS = 30

# Buying and earning. Price must grow faster than profit, else nobody merges.
PRICE_FIRST, PRICE_GROWTH, PRICE_PER_PURCHASE = 100, 2.8, 1.07
PRICE_BEND, PRICE_GROWTH_LATE = 5, 3.5      # from this unit on: the pace of the days
PROFIT_FIRST, PROFIT_GROWTH = 2, 2.1        # above 2: a merge always earns more
PAYOUT_SECONDS = (2.0, 0.05)                # first unit, more for each level

# Upgrades of one unit level: price in purchases of that unit, growth, effect.
UPGRADE_PRICE, UPGRADE_GROWTH = 2.0, 1.6
UPGRADE_PROFIT, UPGRADE_DAMAGE = 1.12, 1.08

# Fighting. Hit points grow with the round (a straight line), so damage may grow
# only gently with the level: this one number decides how far the rounds go.
DAMAGE_FIRST, DAMAGE_GROWTH, DAMAGE_MISS = 9, 1.18, 0.1
FIRE_SECONDS, FIRE_FASTER, FIRE_LEAST = 0.9, 0.012, 0.35
SECOND_BARREL_SHOT, THIRD_BARREL_SHOT = 12, 22       # unit levels
CRIT_CHANCE, CRIT_CHANCE_MORE, CRIT_FACTOR = 0.05, 0.004, 2.0
BULLET_SPEED = 10

# Enemies: hit points, gold, speed of the middle look; looks differ by SPREAD. The gold
# makes up for what the units in the front row don't earn, while the player is new.
ENEMIES = {"Virus": (12, 40, 0.75), "Rock": (16, 48, 0.56),
           "Trap": (20, 64, 0.56), "Boss": (100, 480, 1.5)}
SPREAD = 0.25                               # tough looks are slower and pay more

# One round, wave by wave: (kind, amount, grows with the round), most on screen.
WAVES = [
    ([("Virus", 4, False)], 2),
    ([("Virus", 1, True), ("Rock", 2, False)], 2),
    ([("Virus", 5, False), ("Trap", 2, False)], 2),
    ([("Rock", 1, True), ("Virus", 3, False), ("Boss", 1, False)], 2),
]

# Player levels: need grows fast until LEVEL_BEND, gently after it.
LEVELS, LEVEL_BEND = 99, 10
LEVEL_NEED, LEVEL_GROWTH, LEVEL_GROWTH_LATE = 8, 1.3, 1.11
CELLS_FIRST, CELLS_MOST = 8, 20
LEVEL_DIAMONDS, LEVEL_DIAMONDS_EVERY = 2, 10  # one more for every 10 levels

LEVEL_COINS, UNLOCK_COINS = 1, 1            # in purchases of a unit a few levels below

# Free boxes: how far below the best unit they are. The gap sets the pace of the
# whole game: each level more doubles the boxes that a new unit needs.
BOX_GAP, BOX_GAP_FROM, BOX_GAP_MORE = 3, 5, 0.4
REWARD_BOX_BETTER = 2

# Diamonds.
UNIT_DIAMONDS, UNIT_DIAMONDS_GROWTH = 5, 1.13
TIME_JUMPS = {"OneDay": 200, "SevenDay": 1000, "FourteenDay": 1700, "ThirtyDay": 3000}

# Away: (hours from, hours to, percent of the earnings).
AWAY = [(0, 2, 12), (2, 6, 12), (6, 12, 12)]

# Equipment: currency, price, growth, effect in percent, player level, most.
EQUIPMENT = {
    "IncreaseEarnCoins":    ("Cash", 2000, 2.6, 10, 2, 0),
    "IncreaseDamage":       ("Coca", 1, 2.6, 10, 4, 0),
    "DiscountBuy":          ("Cash", 5000, 5, 3, 5, 10),
    "IncreaseCritRate":     ("Coca", 5, 3.5, 20, 7, 20),
    "DiscountUpgradeItems": ("Cash", 20000, 5, 4, 9, 10),
    "IncreaseCritAmount":   ("Coca", 20, 3.5, 10, 11, 20),
}

# Floating bonus: (kind, seconds of earnings or diamonds, weight).
BONUS = [("FreeCash", 12, 70), ("X5Cash", 120, 18), ("FreeDiamonds", 2, 12)]
# Wheel, segment by segment: (kind, quantity, weight).
WHEEL = [("SpeedUp", 150, 20), ("Box", 2, 20), ("X5RewardCoins", 60, 12), ("Diamonds", 5, 8),
         ("SpeedUp", 150, 10), ("Box", 2, 14), ("X5RewardCoins", 60, 10), ("Diamonds", 5, 6)]
# Daily missions: targets of the tiers. Rewards go up with the tier, the last stays.
MISSIONS = {"Merge": (15, 40, 80) + (120,) * 9, "GetBonus": (2, 5, 10, 15),
            "UpgradeItem": (2, 5, 10, 15, 20), "BuyItem": (8, 20, 40, 80) + (100,) * 8,
            "TapOnItem": (10, 30, 60, 100), "TapOnBox": (15, 40, 80) + (140,) * 9}
MISSION_REWARDS = [[("Diamonds", 1), ("Box", 1)], [("Diamonds", 1), ("SpeedUp", 150)],
                   [("Diamonds", 2), ("X5RewardCoins", 60)], [("Diamonds", 2), ("Box", 2)],
                   [("Diamonds", 3), ("SpeedUp", 300)], [("Diamonds", 4), ("X5RewardCoins", 120)]]

SUFFIXES = ["K", "M", "B", "T"] + [a + b for a in "abcd" for b in "abcdefghijklmnopqrstuvwxyz"]


def amount(x):
    """(value, unit) in raised form: at most 1 000 000, and above 1000 when unit > 0."""
    unit = 0
    while x > 1_000_000:
        x, unit = x / 1000, unit + 1
    x = float("%.4g" % x)
    if unit and x <= 1000:
        x, unit = x * 1000, unit - 1
    return (int(x) if x == int(x) else x), unit


def price(n):
    early = min(n, PRICE_BEND)
    return PRICE_FIRST * PRICE_GROWTH ** (early - 1) * PRICE_GROWTH_LATE ** (n - early)


def usual_unit(level):
    """The best unit that a player of this level usually has; sizes the level rewards."""
    return min(UNITS, level if level <= 10 else 10 + (level - 10) * 0.45)


def units():
    rows = []
    for n in range(1, UNITS + 1):
        profit, profit_unit = amount(PROFIT_FIRST * PROFIT_GROWTH ** (n - 1))
        buy, buy_unit = amount(price(n))
        up, up_unit = amount(price(n) * UPGRADE_PRICE)
        rows.append({
            "ItemPoolId": f"Item_{n}", "Level": n,
            "PerCircleTime": round(PAYOUT_SECONDS[0] + PAYOUT_SECONDS[1] * (n - 1), 2),
            "ProfitPerSec": profit, "ProfitPerSecUnit": profit_unit, "Exp": n,
            "Prices": buy, "PricesUnit": buy_unit,
            "PricesUpgrade": up, "PricesUnitUpgrade": up_unit,
            "PricesCoefficient": PRICE_PER_PURCHASE, "PriceUpgradeCoefficient": UPGRADE_GROWTH,
            "ProfitPerUpgradeCoefficient": UPGRADE_PROFIT, "BuyFromLevel": min(UNITS, n + 2)})
    return rows


def fire_seconds(n):
    return round(max(FIRE_LEAST, FIRE_SECONDS - FIRE_FASTER * (n - 1)), 3)


def bullets():
    rows = []
    for n in range(1, UNITS + 1):
        damage, unit = amount(DAMAGE_FIRST * DAMAGE_GROWTH ** (n - 1))
        rows.append({"BulletId": f"Bullet_{n}", "Level": n, "Damage": damage, "DamageUnit": unit,
                     "SpeedMoving": BULLET_SPEED,
                     "CritChange": round(CRIT_CHANCE + CRIT_CHANCE_MORE * (n - 1), 3),
                     "CritAmount": CRIT_FACTOR, "DamageMissRange": DAMAGE_MISS,
                     "DamageCoefficient": UPGRADE_DAMAGE})
    return rows


def weapons():
    return [{"Level": n, "FireRate": fire_seconds(n),
             "NumberBullets": 1 + (n >= SECOND_BARREL_SHOT) + (n >= THIRD_BARREL_SHOT)}
            for n in range(1, UNITS + 1)]


def shop_bars():
    """Bars of the shop, 0 to 1: level for earning and damage, shots a second for speed."""
    return [{"Level": n, "Speed": round(FIRE_LEAST / fire_seconds(n), 3),
             "Earning": round(0.1 + 0.9 * (n - 1) / (UNITS - 1), 3),
             "Damage": round(0.06 + 0.94 * (n - 1) / (UNITS - 1), 3)} for n in range(1, UNITS + 1)]


def enemies():
    """One row for each enemy template; the key is the pool that the template belongs to."""
    looks = {"Virus": [f"Enemy_{i}" for i in range(1, 9)], "Rock": [f"Rock_Enemy_{i}" for i in range(1, 4)],
             "Trap": [f"TrapEnemy_{i}" for i in range(1, 15)], "Boss": ["Boss_1", "Boss_2"]}
    rows = {}
    for kind, pools in looks.items():
        hp, gold, speed = ENEMIES[kind]
        for i, pool in enumerate(pools):
            tough = 1 + SPREAD * (2 * i / (len(pools) - 1) - 1)
            rows[pool] = {"EnemyId": kind, "GoldDrop": round(gold * tough, 1), "GoldDropUnit": 0,
                          "Hp": round(hp * tough, 1), "HpUnit": 0, "SpeedMoving": round(speed / tough ** 0.5, 2),
                          "HpCoefficient": 1, "GoldCoefficient": 1}
    return rows


def waves():
    return [{"WaveLevel": i,
             "wave_properties": [{"WaveIndex": j, "EnemyId": kind, "EnemyAmount": many,
                                  "IsIncreaseEachLevelRound": grows}
                                 for j, (kind, many, grows) in enumerate(entries, 1)],
             "MaxEnemyOnScreen": most} for i, (entries, most) in enumerate(WAVES, 1)]


def levels():
    rows, need = [], float(LEVEL_NEED)
    for level in range(1, LEVELS + 1):
        rows.append({"Level": level, "LevelUpExp": round(need),
                     "MaxItem": min(CELLS_MOST, CELLS_FIRST + level - 1)})
        need *= LEVEL_GROWTH if level < LEVEL_BEND else LEVEL_GROWTH_LATE
    return rows


def level_rewards():
    rows = []
    for level in range(1, LEVELS + 1):
        coins, unit = amount(LEVEL_COINS * price(max(1, usual_unit(level) - 4)))
        rows.append({"Level": level, "diamond_reward": LEVEL_DIAMONDS + level // LEVEL_DIAMONDS_EVERY,
                     "coins_reward": coins, "coins_unit_reward": unit})
    return rows


def box_levels(better):
    """Levels of the units in free boxes, for every best unit reached."""
    rows = []
    for best in range(1, UNITS + 1):
        gap = BOX_GAP + BOX_GAP_MORE * max(0, best - BOX_GAP_FROM) - better
        weights = {}
        for step, weight in ((0, 20), (1, 30), (2, 30), (3, 20)):
            level = max(1, round(best - gap) - step)
            weights[level] = weights.get(level, 0) + weight
        rows.append({"Level": best, "Details": [{"ItemLevel": k, "Percent": w} for k, w in sorted(weights.items())]})
    return rows


def equipment_row(ability, currency, cost, growth, effect, level, most):
    value, unit = amount(cost)
    return {"AbilityId": ability, "CurrencyId": currency, "UpgradeValue": effect, "Price": value, "PriceUnit": unit,
            "PriceCoefficient": growth, "UpgradeFromLevel": level, "MaxLevel": most}


def unlock_rewards():
    rows = []
    for n in range(1, UNITS + 1):
        value, unit = amount(UNLOCK_COINS * price(max(1, n - 3)))
        rows.append({"ItemLevel": n, "ValueReward": value, "UnitReward": unit})
    return rows


def missions():
    return [{"_MissionId": kind, "_MissionProperties": [
        {"Level": tier, "PlayerLevelUnlock": 3, "QuantityTarget": target, "LevelTarget": 0,
         "_MissionReward": [{"RewardId": r, "Value": v, "Unit": 0}
                            for r, v in MISSION_REWARDS[min(tier, len(MISSION_REWARDS) - 1)]]}
        for tier, target in enumerate(targets)]} for kind, targets in MISSIONS.items()]


def build():
    numbers = range(1, UNITS + 1)
    return {
        "ItemNodeGroupData": units(),
        "ItemShopDetail": shop_bars(),
        "ItemDiamondPrices": [{"Level": n, "Price": round(UNIT_DIAMONDS * UNIT_DIAMONDS_GROWTH ** (n - 1))}
                              for n in numbers],
        "LevelData": levels(),
        "WeaponData": weapons(),
        "BulletDataGroup": bullets(),
        "EnemyData": enemies(),
        "WaveEnemyDataGroup": waves(),
        "EquipmentGroupData": [equipment_row(a, *row) for a, row in EQUIPMENT.items()],
        # v + v x (3 + 1) = the five times that its name promises
        "MultiRewardData": equipment_row("MultiRewardCoins", "Lock", 0, 1, 3, 1, 1),
        "BoostData": [{"time_jump_id": k, "price_diamonds": p} for k, p in TIME_JUMPS.items()],
        "BonusData": [{"BonusId": k, "quantity": q, "Percents": w} for k, q, w in BONUS],
        "WheelLuckyData": [{"Id": k, "Quantity": q, "Percent": w} for k, q, w in WHEEL],
        "RandomReward": {"_RandomReward": box_levels(REWARD_BOX_BETTER), "_RandomTouchBox": box_levels(0)},
        "RewardLevelup": level_rewards(),
        "MissionData": {"DailyQuest": missions(), "MissionData": []},
        "OfflineData": [{"Min_Time": a, "Max_time": b, "PercentProfit": p} for a, b, p in AWAY],
        "ShareData": unlock_rewards(),
        "Unit": [{"Id": i, "Extension": s} for i, s in enumerate(SUFFIXES, 1)],
    }


def texts():
    table = dict(TEXTS, **MORE_TEXTS)
    for key, rows in (("Text_label_item_name", ITEM_NAMES), ("Text_title_notification", TITLES),
                      ("Text_description_notification", NOTICES), ("Text_tips_game", TIPS)):
        table.update({f"{key}_{i}": text for i, text in enumerate(rows, 1)})
    return table


def write(name, table):
    path = os.path.join(CONTENT, name + ".json")
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "w", encoding="utf-8") as f:
        f.write(layout(table) + "\n")


def layout(table):
    """One row a line, so that a change shows as one line."""
    def line(x):
        return json.dumps(x, ensure_ascii=False)
    if isinstance(table, list):
        return "[\n" + ",\n".join("  " + line(r) for r in table) + "\n]"
    if all(isinstance(v, list) for v in table.values()):
        return "{\n" + ",\n".join(f"{line(k)}: {layout(v)}" for k, v in table.items()) + "\n}"
    return "{\n" + ",\n".join(f"  {line(k)}: {line(v)}" for k, v in table.items()) + "\n}"


if __name__ == "__main__":
    for name, table in build().items():
        write("tables/" + name, table)
    write("texts/en", texts())
