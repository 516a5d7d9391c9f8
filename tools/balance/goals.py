"""The player's goals (GuideMission.txt). Three are current at a time.

On the first island, most goals name a building or one of its first upgrades. The others count something, such as boats,
and go on across the islands: their buildings and upgrades have the same ids, so each one can be named only once.
"""
import sys
from pathlib import Path

import entries
import levels
from rounding import two_digits_up
from tables import read_json

CONFIG = Path(__file__).resolve().parents[2] / "content" / "config"
COLUMNS = [
    ("Id", "int", "mission"),
    ("OrderId", "int", "place, from 1000 x map"),
    ("PreMissionIds", "string", "after"),
    ("Handler", "string", "kind"),
    ("EventId", "string", "counts"),
    ("EventPara", "string", "of what"),
    ("Target", "int", "how many"),
    ("MissionDes", "string", "text"),
    ("IconName", "string", "icon by map"),
    ("RewardType", "string", "prize"),
    ("RewardNum", "int", "how much"),
]

# ---- goals that name a purchase

# The lessons teach these first. A building, or one of its upgrades.
TAUGHT = (
    (101,),
    (1001,),
    (101, 1011),
    (1001, 1002),
    (1001, 10013),
    (1021,),
    (1021, 10211),
    (201,),
    (1021, 10213),
    (2001,),
)
NAMED = 400_000  # coins. Players may sail on without more expensive buildings, so those are only counted
GEMS_TAUGHT, GEMS = 5, 20
SITES = {site["id"]: site for site in entries.SITES}
ICONS = {"hire": "GamingIcon_Worker", "bay": "GamingIcon_Truck", "shop": "Hud_Shop"}
CROPS = {7002: "Icon_Tomato", 7003: "Icon_Carrot", 7004: "Icon_Cabbage"}


def first_upgrades(site):
    """One helper more, and a faster machine."""
    return [entries.workers_of(site), site * 10 + 3] if SITES[site]["kind"] == "factory" else []


def named_purchases():
    """In the order in which they become affordable."""
    purchases = list(TAUGHT)
    later = [site for site in entries.SITES if "price" in site and (site["id"],) not in TAUGHT]
    purchases += [(2001, upgrade) for upgrade in first_upgrades(2001)]
    known = {site["id"] for site in entries.SITES if "price" not in site} | {purchase[0] for purchase in TAUGHT}
    while ready := [site for site in later if site["id"] not in known and site["after"][0] in known | {0}]:
        site = min(ready, key=lambda site: site["price"][0])
        known.add(site["id"])
        if site["price"][0] <= NAMED:
            purchases += [(site["id"],), *((site["id"], upgrade) for upgrade in first_upgrades(site["id"]))]
    return purchases


def named_goals():
    goals = []
    for place, (building, *upgrade) in enumerate(named_purchases()):
        site = SITES[building]
        if upgrade:
            is_speed = upgrade[0] == building * 10 + 3
            kind = "GuideMissionUpgradeHandler", "OnUpgradeInfo", f"{upgrade[0]};{building}", 2
            look = ("Mission_pace", "GamingIcon_Work") if is_speed else ("Mission_crew", "GamingIcon_Worker")
        else:
            icon = CROPS.get(building) or ICONS.get(site["kind"]) or entries.icon(site)
            kind, look = ("GuideMissionUnlockHandler", "OnBuildingUnlock", building, 1), ("Mission_open", icon)
        gems = GEMS_TAUGHT if place < len(TAUGHT) or upgrade else GEMS
        goals.append((upgrade[0] * 100 + 2 if upgrade else building * 10, *kind, *look, "Gem", gems))
    return goals


# ---- goals that count an event

# Most upgrades are bought in the first hour of an island.
UPGRADES = (
    (*range(10, 100, 10), *range(100, 146, 5)),
    (*range(160, 250, 10), *range(250, 306, 5)),
    (*range(320, 410, 10), *range(410, 541, 5)),
)
BUILDINGS = (16, 17), range(20, 35, 2), range(36, 51, 2)
BOATS = (10, 50, 150, 350, 600), (850, 1000, 1200, 1400, 1800), (2000, 2150, 2300, 2800, 3300)
CUSTOMERS = (5, 50, 200, 500), (1000, 1500), (2500, 3500)
# The number of the kind, its event, text, icon, gems, and the targets on each island. They count everything since the
# lessons, so each island continues where players usually leave the previous one.
COUNTED = (
    (1, "OnUpgradeInfo", "Task_upgrade", "Icon_Exp", 10, UPGRADES),
    (2, "OnBuildingUnlock", "Mission_buildings", "Hud_Map", 40, BUILDINGS),
    (3, "OnVehicleGo", "Task_boats", "GamingIcon_Load", 20, BOATS),
    (4, "OnCustomerRequireComplete", "Mission_guests", "GuideTalk_5", 20, CUSTOMERS),
    (5, "OnRoleJump", "Mission_jump", "Goal_Jump", 10, ((2, 5), (8,), (12,))),
    (6, "OnBattleChestCountUpdate", "Mission_stage", "Hud_Battle", 20, ((1, 3), (5, 8), (10, 14))),
    (7, "OnHometownBuildingTakeReward", "Mission_gems", "Hud_Home", 10, ((3,), (15, 25), (40, 55))),
    (8, "OnRoleSit", "Mission_rest", "Goal_Bench", 10, ((1,), (2,), (3,))),
)

# Every second goal for upgrades pays the price of a manager draw in the shop, so that new managers appear from the first
# hour to the last. Until COINS_UNTIL, the others pay back a fraction of the price of the upgrades. Later ones may be
# reached on the next island, where their coins would be a fortune.
PAYS_BACK = 0.06
COINS_UNTIL = 120
DRAW_PRICE = next(
    offer["costAmount"]
    for offer in read_json(CONFIG / "IapItemConfig.json")["productConfs"]
    if offer["productId"] == "4001"
)


def prices_of_levels():
    """Those of all levels on the first island, from the cheapest to the most expensive."""
    tables = levels.capacities, levels.speeds, levels.tools, levels.workers, levels.seconds, levels.selling_prices
    return sorted(row[3] for table in tables for row in table if row[3])


def prize_of(event, gems, targets, i):
    if event == "OnUpgradeInfo" and i % 2 == 1:
        return "Gem", DRAW_PRICE
    if event != "OnUpgradeInfo" or targets[i] > COINS_UNTIL:
        return "Gem", gems
    before = targets[i - 2] if i > 1 else 0
    return "Coin", two_digits_up(sum(prices_of_levels()[before : targets[i]]) * PAYS_BACK)


def counted_goals(island, *kinds):
    """The goals of these kinds take turns."""
    goals = []
    for kind, event, text, icon, gems, targets in COUNTED:
        handler = "GuideMissionDuelHandler" if text == "Mission_stage" else "GuideMissionHandler"
        for i, target in enumerate(targets[island] if kind in kinds else ()):
            prize = prize_of(event, gems, targets[island], i)
            goal = kind * 1_000_000 + target, handler, event, "", target, text, icon, *prize
            goals.append(((i + 0.5) / len(targets[island]), goal))
    return [goal for _, goal in sorted(goals)]


def tables():
    """The name, columns and rows of the table, in the form that write_tables.py writes. Each goal requires the earlier
    ones of its chain, so one of each chain is current: something to build, upgrades, and something else."""
    rows, latest = [], ({}, {}, {})  # the latest goal of each chain for each building and event; it includes the others
    for island in range(entries.MAPS):
        named = named_goals() if island == 0 else []
        is_last = island == entries.MAPS - 1  # there, nothing is left to build at the end, so the town's gems follow
        to_build = named + counted_goals(island, 2) + (counted_goals(island, 7) if is_last else [])
        others = counted_goals(island, 3, 4, 5, 6, 8, None if is_last else 7)
        chains = to_build, counted_goals(island, 1), others
        order = 1000 * island
        for chain, required in zip(chains, latest):
            for id, handler, event, what, *goal in chain:
                order += 1
                rows.append((id, order, ";".join(map(str, required.values())), handler, event, what, *goal))
                required[str(what).split(";")[-1] or event] = id
    if len({row[0] for row in rows}) < len(rows):
        sys.exit("GuideMission: two goals have the same id")
    yield "GuideMission", COLUMNS, rows
