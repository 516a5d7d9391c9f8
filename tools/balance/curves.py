#!/usr/bin/env python3
"""Writes the tables of upgrade levels, prices and the duel's curves into content/config.

Change a number here, run this, then let tidewood-balance play it. Prices are rounded to two digits; a row's price is what
its own level costs, so that of the first row is never asked for.
"""
from math import floor, log10
from pathlib import Path

CONFIG = Path(__file__).resolve().parents[2] / "content" / "config"
COIN = 1
MAPS = 1, 1.05, 1.1  # how much dearer the maps are, where a table has a price for each
DEAREST = 14_000_000  # on the first map; prices are read as floats
SAME = 1000  # below it, a price is the same on all maps, so that each begins as quickly

STORES = 101, 201
FACTORIES = 1001, 2001, 1021, 2021, 1041, 2041, 1061, 2061  # in the order of opening
BAYS = 12041, 12061


def rounded(price):
    """Two digits, so that prices are easy to read."""
    if price < 100:
        return round(price)
    unit = 10 ** (floor(log10(price)) - 1)
    return round(price / unit) * unit


# All upgrades rise in rounds, and each round is dearer than the one before. A step must bring so much that it has paid
# for itself when the next round comes. That takes few strong steps: many weak ones never get there.
FIRST = 60  # coins, for a step of round 0
GROWTH = 4.8
EASE = 0.91  # the growth itself shrinks by it each round


def cost(at):
    """Of a step in this round; between two rounds there are prices, too."""
    return FIRST * GROWTH ** at * EASE ** (at * (at - 1) / 2)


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


def levels(upgrade, values, start=None, every=1.0):
    """The second level is sold in the round `start`, the others follow every so many rounds, up to the dearest price.
    Without a start they rise along with another upgrade."""
    rows = [(upgrade, value, COIN, rounded(cost(start + every * (i - 1))) if i and start is not None else 0) for i, value in enumerate(values)]
    return [row for row in rows if row[-1] <= DEAREST]


def levels_by_map(*args):
    def price(row, factor):
        return rounded(row[-1] * factor) if row[-1] >= SAME else row[-1]
    return [row + tuple(price(row, factor) for factor in MAPS[1:]) for row in levels(*args)]


def workers_of(building):
    return 1002 if building == 1001 else building * 10 + 1


# ---- what each upgrade gives, and from which round on it is sold

packs = levels(1, (10, 15, 20, 26, 34, 45, 60), 0, 1.2)
speeds = levels(2, (5, 5.5, 6, 6.6), 0.8, 1.8)
tools = levels(3, (25, 34, 50), 0.9, 1.5)
workers, seconds, income = [], [], levels(4, [1])

LEVELS = 9  # there are places for 8 workers

for store, start in zip(STORES, (0.18, 0.9)):
    workers += levels_by_map(store * 10 + 1, range(LEVELS), start, 1.15)
    packs += levels(store * 10 + 2, [2] * LEVELS)
    tools += levels(store * 10 + 3, [15] * LEVELS)
    income += levels(store * 10 + 4, [2 * 1.5 ** level for level in range(LEVELS)])

GOODS = 2, 6, 14, 30, 60  # what the first level of a line's goods sells for
LOADS = 1, 2, 4, 6  # of a helper: works that open late keep up with the others, though they have fewer
for factory, start in zip(FACTORIES, (0, 0.7, 0.4, 1.2, 2.2, 3, 3.8, 4.5)):
    step = (factory % 1000 - 1) // 20
    brings = 0.105 * LOADS[step] if step else 0.185  # each helper, in pieces a second
    # A machine keeps up with its helpers, but not with one more: so both kinds of steps count.
    pace = [5] + [round(min(4.6, max(0.57, 2 / (brings * (helpers + 0.5)))), 2) for helpers in range(1, LEVELS)]
    workers += levels_by_map(workers_of(factory), range(LEVELS), start)
    packs += levels(factory * 10 + 2, [LOADS[step]] * LEVELS)
    seconds += levels_by_map(factory * 10 + 3, pace, start)
    income += levels(factory * 10 + 4, [round(2 * GOODS[step + 1] * 1.6 ** level) for level in range(LEVELS)])

for bay in BAYS:
    packs += levels(bay * 10 + 1, range(4, 10), 5.9)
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

# ---- what goods sell for: both lines rise by a quarter a level

PRICE_LEVELS = 14
LINES = (100011, 1000, 1.0, 1.25), (100611, 2000, 1.5, 1.55)  # upgrade, first item, worth, first round
write("ItemPriceConf", [UPGRADE] + COST_BY_MAP,
      [row[:1] + row[2:] for upgrade, _, _, start in LINES for row in levels_by_map(upgrade, range(PRICE_LEVELS), start, 0.75)])
write("ItemPriceUpgradeConf", [("UpgradeId", "int", "item"), ("SellVal", "string", "sells for")],
      [(line + i, round(worth * price * 1.25 ** level))
       for _, line, worth, _ in LINES for i, price in enumerate(GOODS) for level in range(PRICE_LEVELS)])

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
