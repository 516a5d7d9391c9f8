"""The tables of the duel. A hit costs as much stamina as the damage that it deals, and running out of it costs a
turn."""
from rounding import two_digits
from tables import numbered

BEST_CHEST = 20
STAGES = 60
NAMES = """Pebble Otter Captain_Kip Mossy Driftwood Tilda Bramble Nori Sailor_Sam Quartzy Juniper Wobble Hazel
Skipper Cobalt Minnow Rocky Fern Lantern Puffin Marlow Biscuit Anchor_Ann Thistle Coral Dumpling Maple Gus Clover
Pippin Barnacle Olive Rusty Seagull Tango Willow Nugget Compass Heron Ginger Kelp Pickaxe_Pia Sprout Tugboat Velvet
Walnut Yara Ziggy Acorn Button Cricket Dory Echo Fable Gravel Sandy Twig""".split()


def equipment(level):
    strength = 5 * 1.06 ** (level - 1)  # of one piece; a new player wears four
    selling_prices = [round((2 + level / 10) * factor) for factor in (1, 1.5, 2.5, 4, 7, 12)]
    return level, round(strength), round(4 * strength), 2 + level, 0.1, 0.1, 0.1, *selling_prices


def chest(level):
    luck = (level - 1) / (BEST_CHEST - 1)
    shares = (
        0.72 - 0.62 * luck,
        0.24 + 0.01 * luck,
        0.035 + 0.265 * luck,
        0.005 + 0.195 * luck,
        0.11 * luck,
        0.04 * luck,
    )
    is_best = level == BEST_CHEST
    price = -1 if is_best else two_digits(40 * 1.35 ** (level - 1))
    return level, price, 0 if is_best else 300 * level, *(round(share, 4) for share in shares)


def expected_strength(stage):
    """The player's strength that a stage is designed for. It grows with the contents of the chests collected until
    then. From the twentieth stage on, a stage needs more chests than it brings."""
    return 23 * 1.145 ** min(stage - 1, 19) * 1.06 ** max(0, stage - 20)


def stage_row(stage):
    strength = expected_strength(stage)
    # The opponent's strength relative to the player's. Six chests are enough to beat the first one.
    ratio = 0.75 + 0.2 * stage / STAGES if stage > 1 else 0.45
    gems = (3 if stage % 3 == 0 else 0) + (20 if stage % 10 == 0 else 0)
    chests = 3 + stage // 10
    rock = round(strength * (5 + stage / 12))
    opponent = round(strength * ratio), round(4 * strength * ratio), 10 + 10 * stage
    chances = round(0.15 * stage / STAGES, 3), round(0.1 * stage / STAGES, 3), round(0.15 * stage / STAGES, 3)
    return gems, chests, 1, 1, rock, *opponent, *chances


def tables():
    """The name, columns and rows of each table, in the form that write_tables.py writes."""
    yield numbered(
        "BattleEquipAttrConf",
        [
            ("Level", "int", "with what quality adds"),
            ("Str", "int", "strength"),
            ("Sta", "int", "stamina"),
            ("Dex", "int", "dexterity"),
            *((f"{name}VaryRatio", "float", "more or less") for name in ("Str", "Sta", "Dex")),
            *((f"SellPrice{quality}", "int", f"tokens, quality {quality}") for quality in range(1, 7)),
        ],
        map(equipment, range(1, 112)),
    )
    yield numbered(
        "BattleChestConf",
        [
            ("Level", "int", "chest"),
            ("NeedCoin", "int", "tokens for the next, -1 at the top"),
            ("NeedTime", "int", "seconds it takes"),
            *(
                (f"{name}Ratio", "float", "share of this quality")
                for name in ("Normal", "Good", "Excellent", "Epic", "Legend", "God")
            ),
        ],
        map(chest, range(1, BEST_CHEST + 1)),
    )
    yield numbered(
        "BattlePlayerExpConf",
        [("NeedExp", "int", "for the next level, -1 at the top")],
        [(two_digits(30 * 1.07**level),) for level in range(98)] + [(-1,)],
    )
    yield numbered(
        "BattleLevelConf",
        [
            ("RewardGem", "int", "gems"),
            ("RewardChest", "int", "chests"),
            ("RewardDouble", "int", "1: an ad doubles them"),
            ("SceneId", "int", "arena"),
            ("TreeHp", "int", "of each rock"),
            ("OppoStr", "int", "opponent's strength"),
            ("OppoSta", "int", "stamina"),
            ("OppoDex", "int", "dexterity"),
            ("OppoCritRatio", "float", "big hits"),
            ("OppoRecoverRatio", "float", "deep breath"),
            ("OppoBoostRatio", "float", "no rest"),
        ],
        map(stage_row, range(1, STAGES + 1)),
    )
    yield numbered(
        "BattleRankLstConf",
        [
            ("Nickname", "string", "name"),
            ("UsrId", "int", "number"),
            ("Stage", "int", "stage"),
            ("Level", "int", "duel level"),
        ],
        [
            (name.replace("_", " "), 10001 + place, max(1, STAGES - 2 - place), max(1, 80 - int(1.45 * place)))
            for place, name in enumerate(NAMES)
        ],
    )
