#!/usr/bin/env python3
"""Writes the tables of upgrade levels, prices and the duel's curves into content/config.

Change a number here, run this, then let tidewood-balance play it. Prices grow by a factor a level and are rounded to two
digits; a row's price is what its own level costs, so that of the first row is never asked for.
"""
from math import floor, log10
from pathlib import Path

CONFIG = Path(__file__).resolve().parents[2] / "content" / "config"
COIN = 1
MAPS = 1, 1.05, 1.1  # how much dearer the maps are, where a table has a price for each
SAME = 1000  # below it, a price is the same on all maps, so that each begins as quickly

STORES = 101, 201
FACTORIES = {b: i for i, b in enumerate((1001, 2001, 1021, 2021, 1041, 2041, 1061, 2061))}  # in the order of opening
BAYS = 12041, 12061


def rounded(price):
    """Two digits, so that prices are easy to read."""
    if price < 100:
        return round(price)
    unit = 10 ** (floor(log10(price)) - 1)
    return round(price / unit) * unit


def prices(first, growth, count):
    return [0] + [rounded(first * growth ** i) for i in range(count - 1)]


def write(name, columns, rows):
    """columns: name, type, note; the first column numbers the rows."""
    columns = [("Id", "int", "row")] + columns
    lines = [[c[2] for c in columns], [c[1] for c in columns], [c[0] for c in columns]]
    lines += [[i + 1, *row] for i, row in enumerate(rows)]
    text = "".join("\t".join(f"{cell:.10g}" if isinstance(cell, float) else str(cell) for cell in line) + "\n" for line in lines)
    (CONFIG / f"{name}.txt").write_text(text, encoding="utf-8")


UPGRADE = ("UpgradeId", "int", "of upgrade")
COST = [("CostId", "int", "next level paid in"), ("CostVal", "float", "price of this level")]
COST_BY_MAP = COST + [("CostVal2", "float", "on map 2"), ("CostVal3", "float", "on map 3")]


def levels(upgrade, values, first=0, growth=1.0):
    return [(upgrade, value, COIN, price) for value, price in zip(values, prices(first, growth, len(values)))]


def levels_by_map(upgrade, values, first=0, growth=1.0):
    def price(row, factor):
        return rounded(row[-1] * factor) if row[-1] >= SAME else row[-1]
    return [row + tuple(price(row, factor) for factor in MAPS[1:]) for row in levels(upgrade, values, first, growth)]


def workers_of(building):
    return 1002 if building == 1001 else building * 10 + 1


# ---- what each upgrade gives, and for how much

packs = levels(1, range(10, 60, 5), 60, 3.2)
speeds = levels(2, [5 + 0.2 * i for i in range(8)], 300, 4.0)
tools = levels(3, [25, 27, 30, 34, 38, 42, 46, 50], 200, 4.2)
workers, seconds, income = [], [], levels(4, [1])

for i, store in enumerate(STORES):
    workers += levels_by_map(store * 10 + 1, range(9), (80, 400)[i], 3.4)
    packs += levels(store * 10 + 2, [4, 4, 5, 5, 6, 6, 7, 7, 8])
    tools += levels(store * 10 + 3, [15, 15, 16, 17, 18, 20, 22, 24, 25])
    income += levels(store * 10 + 4, [2 * 1.5 ** level for level in range(9)])

DEAREST = 900_000  # what the last level of each machine costs: works that open late catch up with the rest
GOODS = 2, 6, 14, 30, 60  # what the first level of a line's goods sells for
for building, place in FACTORIES.items():
    step = (building % 1000 - 1) // 20
    base = 30 * 2 ** place
    growth = (DEAREST / base) ** (1 / 39)
    workers += levels_by_map(workers_of(building), range(9), base * 2, growth ** 4.5)
    packs += levels(building * 10 + 2, [2, 2, 2, 3, 3, 3, 4, 4, 4])
    seconds += levels_by_map(building * 10 + 3, [round(5 * 0.96 ** level, 2) for level in range(41)], base, growth)
    income += levels(building * 10 + 4, [round(2 * GOODS[step + 1] * 1.1 ** level, 1) for level in range(41)])

for bay in BAYS:
    packs += levels(bay * 10 + 1, range(4, 14), 150_000, 1.4)
    workers += levels_by_map(bay * 10 + 2, [1])
    income += levels(bay * 10 + 3, [1])

write("BackpackConf", [UPGRADE, ("Capacity", "int", "carries")] + COST, packs)
write("MoveSpdConf", [UPGRADE, ("Speed", "float", "metres a second")] + COST, speeds)
write("WorkerToolConf", [UPGRADE, ("Damage", "float", "a blow, of 100")] + COST, tools)
write("WorkerCountConf", [UPGRADE, ("Count", "int", "workers")] + COST_BY_MAP + [("DescType", "int", "1: trucks")],
      [row + (int(row[0] // 10 in BAYS),) for row in workers])
write("ProdSpdConf", [UPGRADE, ("Efficiency", "float", "seconds a product")] + COST_BY_MAP, seconds)
write("ProdIncomeConf", [UPGRADE, ("Income", "float", "coins")] + COST, income)
write("TruckIncomeConf", [UPGRADE, ("Income", "float", "gems")] + COST, [])
write("WarehouseConf", [UPGRADE, ("Capacity", "int", "holds")] + COST, [])

# ---- what goods sell for: both lines rise by a sixth a level

PRICE_LEVELS = 28
LINES = {100011: (1000, 1.0), 100611: (2000, 1.5)}
write("ItemPriceConf", [UPGRADE] + COST_BY_MAP,
      [row[:1] + row[2:] for upgrade, (_, worth) in LINES.items() for row in levels_by_map(upgrade, range(PRICE_LEVELS), 320 * worth, 1.487)])
write("ItemPriceUpgradeConf", [("UpgradeId", "int", "item"), ("SellVal", "string", "sells for")],
      [(line + i, round(worth * price * 1.154 ** level))
       for line, worth in LINES.values() for i, price in enumerate(GOODS) for level in range(PRICE_LEVELS)])

# ---- the duel: a blow costs the stamina that it deals, an empty one costs a turn

def strength(level):
    """Of one piece; a new player wears four."""
    return 5 * 1.06 ** (level - 1)


write("BattleEquipAttrConf",
      [("Level", "int", "with what quality adds"), ("Str", "int", "strength"), ("Sta", "int", "stamina"), ("Dex", "int", "dexterity")]
      + [(f"{name}VaryRatio", "float", "more or less") for name in ("Str", "Sta", "Dex")]
      + [(f"SellPrice{quality}", "int", f"tokens, quality {quality}") for quality in range(1, 7)],
      [(level, round(strength(level)), round(4 * strength(level)), 2 + level, 0.1, 0.1, 0.1)
       + tuple(round((2 + level / 10) * worth) for worth in (1, 1.5, 2.5, 4, 7, 12)) for level in range(1, 112)])

BEST_CHEST = 20
chests = []
for level in range(1, BEST_CHEST + 1):
    luck = (level - 1) / (BEST_CHEST - 1)
    shares = [0.72 - 0.62 * luck, 0.24 + 0.01 * luck, 0.035 + 0.265 * luck, 0.005 + 0.195 * luck, 0.11 * luck, 0.04 * luck]
    top = level == BEST_CHEST
    chests.append((level, -1 if top else rounded(40 * 1.35 ** (level - 1)), 0 if top else 300 * level) + tuple(round(s, 4) for s in shares))
write("BattleChestConf",
      [("Level", "int", "chest"), ("NeedCoin", "int", "tokens for the next, -1 at the top"), ("NeedTime", "int", "seconds it takes")]
      + [(f"{name}Ratio", "float", "share of this quality") for name in ("Normal", "Good", "Excellent", "Epic", "Legend", "God")], chests)

write("BattlePlayerExpConf", [("NeedExp", "int", "for the next level, -1 at the top")],
      [(rounded(30 * 1.07 ** level),) for level in range(98)] + [(-1,)])

STAGES = 60
stages = []
for stage in range(1, STAGES + 1):
    level = 1 + 1.5 * (stage - 1)           # of the pieces that it is made for
    parts = min(12, 4 + stage // 6)
    own = parts * strength(level)
    skill = 0.75 + 0.2 * stage / STAGES     # of the opponent
    prize = (3 if stage % 3 == 0 else 0) + (20 if stage % 10 == 0 else 0), 3 + stage // 10
    stages.append(prize + (1, 1, round(own * (5 + stage / 12)), round(own * skill), round(4 * own * skill), round(parts * (2 + level) * skill),
                           round(0.15 * stage / STAGES, 3), round(0.1 * stage / STAGES, 3), round(0.15 * stage / STAGES, 3)))
write("BattleLevelConf",
      [("RewardGem", "int", "gems"), ("RewardChest", "int", "chests"), ("RewardDouble", "int", "1: an ad doubles them"), ("SceneId", "int", "arena"),
       ("TreeHp", "int", "of each rock"), ("OppoStr", "int", "opponent's strength"), ("OppoSta", "int", "stamina"), ("OppoDex", "int", "dexterity"),
       ("OppoCritRatio", "float", "big hits"), ("OppoRecoverRatio", "float", "deep breath"), ("OppoBoostRatio", "float", "no rest")], stages)

NAMES = """Pebble Otter Captain_Kip Mossy Driftwood Tilda Bramble Nori Sailor_Sam Quartzy Juniper Wobble Hazel Skipper Cobalt Minnow Rocky
Fern Lantern Puffin Marlow Biscuit Anchor_Ann Thistle Coral Dumpling Maple Gus Clover Pippin Barnacle Olive Rusty Seagull Tango Willow Nugget
Compass Heron Ginger Kelp Pickaxe_Pia Sprout Tugboat Velvet Walnut Yara Ziggy Acorn Button Cricket Dory Echo Fable Gravel""".split()
write("BattleRankLstConf", [("Nickname", "string", "name"), ("UsrId", "int", "number"), ("Stage", "int", "stage"), ("Level", "int", "duel level")],
      [(name.replace("_", " "), 10001 + i, max(1, STAGES - 2 - i), max(1, 80 - int(1.45 * i))) for i, name in enumerate(NAMES)])
