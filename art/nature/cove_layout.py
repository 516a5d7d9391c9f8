"""Lays Marble Cove out and writes it as data: python3 cove_layout.py MODELS map1.json

Rules of placing are those of layout.py; what stands where is told as the player sees it, from the middle of the cove.
"""
import json
import math
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import plan  # noqa: E402

plan.use("cove")
import cove  # noqa: E402
import layout  # noqa: E402
from layout import DICE, PLACED, attempt, field, lane  # noqa: E402

DICE.seed(7)
ZONES = []
for zx, zz, yaw, *box, what in layout.ZONES:
    a = math.radians(yaw)
    ZONES.append((zx, zz, math.cos(a), math.sin(a), *box))


def in_zone(x, z, r):
    for zx, zz, c, s, x0, z0, x1, z1 in ZONES:
        u, w = (x - zx) * c - (z - zz) * s, (x - zx) * s + (z - zz) * c
        if x0 - r < u < x1 + r and z0 - r < w < z1 + r:
            return True
    return False


def in_forest(x, z):
    s, t = cove.screen(x, z)
    return any(a - .6 < s < c + .6 and b - .6 < t < d + .6 for a, b, c, d in cove.FORESTS.values())


def near_forest(x, z, far=3):
    s, t = cove.screen(x, z)
    return any(a - far < s < c + far and b - far < t < d + far for a, b, c, d in cove.FORESTS.values())


layout.in_zone, layout.in_forest = in_zone, in_forest
TURN = cove.facing(0, -1)  # the yaw at which a thing's back looks up the screen


def put(model, s, t, yaw=None, scale=1.0, y=0.0, **more):
    """`yaw` as seen: 0 looks down the screen, 90 to the left."""
    x, z = cove.place(s, t)
    layout.put(model, x, z, None if yaw is None else (TURN + 180 + yaw) % 360, scale, y)
    if more:
        EXTRA[len(PLACED) - 1] = more


EXTRA = {}


def tries(model, s, t, yaw=None, scale=1.0, **rules):
    x, z = cove.place(s, t)
    return attempt(model, x, z, None if yaw is None else (TURN + 180 + yaw) % 360, scale, **rules)


def sources(area, kinds):
    """28 in staggered rows, nearest to where the store takes them in first; the path and the store's square stay free."""
    a, b, c, d = cove.FORESTS[area]
    store = next(building for building in cove.BUILDINGS if building[0] == {1: 101, 3: 201}[area])
    pad = cove.screen(*plan.local(store, 2.1 if store[0] in cove.MIRRORED else -2.1, -1.7))
    places = []
    for j in range(int((d - b) / 2.7) + 1):
        for i in range(int((c - a) / 2.5) + 1):
            s, t = a + .9 + i * 2.5 + (1.25 if j % 2 else 0) + DICE.uniform(-.2, .2), b + .6 + j * 2.7 + DICE.uniform(
                -.2, .2)
            x, z = cove.place(s, t)
            u, w = (float(v) for v in cove.own(x, z, store))
            f = field(x, z)
            if s < c - .6 and f["earth"] < -1.0 and f["stone"] < -1.4 and not (abs(u) < 6.1 and w < 6):
                places.append((s, t))
    places.sort(key=lambda p: math.dist(p, pad))
    out = []
    for i, spot in enumerate(places[:28]):
        x, z = cove.place(*spot)
        layout.GRID.setdefault((int(x // 3), int(z // 3)), []).append((x, z, .55))
        out.append(
            dict(model=kinds[(i * 7 + i // 3) % len(kinds)],
                 area=area,
                 at=[round(x, 2), 0, round(z, 2)],
                 yaw=round(DICE.uniform(0, 360)),
                 scale=round(DICE.uniform(.92, 1.08), 2)))
    print(area, len(places), "places, the last one", round(math.dist(places[27], pad), 1), "from the store")
    return out


def harbour():
    for cs, ct, turn, long in cove.BRIDGES:
        for k in range(round(long / 4)):
            off = (k - (round(long / 4) - 1) / 2) * 4
            put("drawbridge" if cs < -5 and k == 2 else "bridge", cs + (off if turn else 0), ct + (0 if turn else off),
                0 if turn else 90)
    for name, road in cove.ROADS.items():
        first = next(u for u in range(12, 60)
                     if float(cove.ground(*map(cove.np.array, cove.screen(*cove.road_place(name, u, 0))))) < 1.5)
        for k in range(7):
            x, z = cove.road_place(name, first + 2 + 6 * k, 0)
            layout.put("bridge_road", x, z, road["yaw"] % 360)
    for s, t, yaw in ((-15.5, 8.6, 40), (-17.3, 2.4, 100), (13.5, 12.6, 60), (27, -42.5, 200), (-3, -47, 80),
                      (-22, -43, 140), (-52, 6, 30), (52, 26, 10)):
        put("sailboat", s, t, yaw, 1, -.55)
    for s, t, yaw in ((-20.9, -1.4, 4), (-21.1, 5.2, 176), (10.6, 16.9, 92)):
        put("rowboat", s, t, yaw, 1, -.5)
    put("rowboat", -1.4, 17.6, 270, 1, -.5, play="PlayBoat")
    for s, t in ((-15.4, -5.6), (-11.6, -12.2), (-4.4, -29), (9.4, -30), (-5, -38), (10.2, -40)):
        put("buoy", s, t, 0, 1, cove.plan.WATER)
    for angle in range(-134, 150, 13):
        if abs(angle) > 36:
            put("bollard", *cove.ring(angle, 23.95), 0)
    for s in (-13, -2.6, 1.8, 7, 13):
        put("bollard", s, 19.2, 0)


def promenade():
    """Lamps, benches and flowers where two houses leave a gap, and a hedge behind them."""
    works = sorted((math.degrees(math.atan2(s, t)) for _, kind, s, t, _ in cove._SPOTS if kind in ("store", "factory")))
    for a, b in zip(works, works[1:]):
        middle = (a + b) / 2
        if abs(middle) < 20:
            continue
        put("lamp", *cove.ring(middle, 27.75), middle)
    for angle in (-133, -128, 128, 141):
        tries("lamp", *cove.ring(angle, 28), 0, margin=-.5, cover=9)
    for s in (-13.2, 13.2):
        put("lamp", s, 20.0, 0)
    for s in (-5.4, 5.4):
        put("bench", s, 31.3, 0)
    for s in (-4.1, 4.1):
        put("planter", s, 31.3, 0)
    for s in (-13.0, -6.7, 6.7, 13.0):  # they flank the gates to the pit and to the wood
        put("marble_column", s, 31.4, 0)
    for s, yaw in ((-6.0, -30), (6.0, 30)):
        put("signpost", s, 30.5, yaw)
    for s, t in ((-13.5, 27.6), (13.5, 27.6), (-13.5, 23.8), (13.5, 23.8)):
        put("planter", s, t, 90)
    for s, t, size in ((19.8, 3.2, 1.1), (20.6, .8, .9), (19.9, -1.6, 1), (16.8, 9.4, 1), (15.2, 10.8, .8), (-1.8, 9.6, .9), (-4.6, 6.6, 1.1),
                       (17.4, -11.4, .9)):
        put("lilies", s, t, None, size, plan.WATER)
    put("dolphin", 0, 31.0, 20, .95, .1)
    put("Windmill", *cove.MILL, 180, 1.05, clip="Run")
    for k in range(24):  # the wood's arm ends at a hedge, the other one at the quarry
        angle = 43 + k * 2.95
        put("hedge_ball" if k in (0, 23) else "hedge", *cove.ring(angle, 38.3), angle)


def wood():
    """The right arm: hills and autumn trees, from tall to low."""
    for s, t, model, yaw in ((27.5, 37, "cliff_a", 0), (28.4, 44, "cliff_b", 30), (27, 51.5, "cliff_a", 10),
                             (20, 54.5, "cliff_b", 0), (12.5, 55, "cliff_a", 0), (35.5, 28, "cliff_b", 40),
                             (40.5, 17, "cliff_a", 70), (42, 5, "cliff_b", 80), (16, 60, "cliff_b",
                                                                                 0), (25, 59, "cliff_a", 20)):
        if tries(model, s, t, yaw, 1.25, crowd=.7, cover=99):
            x, z = cove.place(s, t)
            layout.put(("tree_maple", "tree_pine", "tree_maple_dark")[int(s) % 3], x, z, None, .95, 3.1)
    kinds = ("tree_maple", "tree_pine", "tree_maple", "tree_round", "tree_maple_dark", "tree_birch")
    for _ in range(2600):
        s, t = DICE.uniform(7, 46), DICE.uniform(-10, 66)
        if math.hypot(s, t) < 38.9 and t < 51:
            continue
        tries(kinds[int(DICE.random() * 6)], s, t, scale=DICE.uniform(.95, 1.35), crowd=.80, cover=.4)
    for s, t, model in ((-4.6, 4.6, "tree_maple"), (17.2, 3.4, "tree_maple"), (-4.9, .6, "tree_pine")):
        tries(model, s, t, scale=1, margin=-.4, cover=9, crowd=.7)


def quarry():
    """Trees on the marble's upper steps, and what the masons leave."""
    for s, t, yaw in ((-25, 43, -70), (-13, 53, 10)):
        put("quarry_crane", s, t, yaw, 1.15, cove.height(s, t))
    for s, t, yaw in ((-17, 51.4, 0), (-24.6, 39, 90), (-5.0, 45, -90)):
        put("marble_ladder", s, t, yaw, .5)
    for s, t, yaw, model in ((-8.6, 51, 12, "marble_blocks"), (-21, 53, -8, "marble_block"),
                             (-27, 47, 80, "marble_block"), (-31, 35, 30, "marble_blocks"),
                             (-5, 55, 20, "marble_block"), (3, 49, 5, "marble_block"), (-35, 21, 50, "marble_block")):
        if cove.height(s, t):
            put(model, s, t, yaw, 1, cove.height(s, t))
    for _ in range(900):
        s, t = DICE.uniform(-46, 7), DICE.uniform(-4, 64)
        i, j = math.floor(s / cove.CELL), math.floor(t / cove.CELL)
        step = cove.terrace(i, j)
        if step < 3 or abs(s) < 2.6 or DICE.random() < .3:
            continue
        x, z = cove.place((i + .5) * cove.CELL, (j + .5) * cove.CELL)
        if not layout.near(x, z, 1.25):
            model = DICE.choice(("tree_pine", "tree_maple", "tree_maple", "bush_berry", "tree_maple_dark"))
            layout.put(model, x, z, None, DICE.uniform(.8, 1.1), cove.STEPS[step])


def tips():
    """The timber yard on the right, the masons' yard and the lighthouse on the left."""
    put("lighthouse", *cove.LIGHT, 20, 1.15)
    for s, t, yaw in ((-1.6, .9, 0), (1.5, 1.0, 70), (-1.9, -.6, 140), (1.9, -.5, 210), (.2, 1.9, 30)):
        put("rock_medium", cove.LIGHT[0] + s, cove.LIGHT[1] + t, yaw, 1)
    for s, t, yaw in ((25.4, -30.6, 8), (28.6, -31.4, -6), (22.4, -29.4, 14), (31.0, -17.4, 12), (34.0, -16.6, 4)):
        tries("logs", s, t, yaw, 1.15, margin=-.3, cover=9)
    for s, t, yaw in ((-29.4, -31.2, 0), (-35.4, -7.2, 80), (-31.2, -6.4, 95)):
        tries("marble_blocks", s, t, yaw, margin=-.4, cover=9)
    for s, t, yaw in ((17.4, -29.4, 180), (-14.4, -29.8, 180)):
        tries("bench", s, t, yaw, margin=-.3, cover=9)
    for left, right, count in ((13, 50, 12), (-44, -8, 11)):  # single trees that hide no way
        for _ in range(900):
            s, t = DICE.uniform(left, right), DICE.uniform(-36, -5)
            if count and tries(DICE.choice(("tree_maple", "tree_maple", "tree_pine", "tree_maple_dark", "bush_berry")),
                               s,
                               t,
                               scale=DICE.uniform(.9, 1.2),
                               crowd=1.6,
                               cover=.6,
                               margin=.2):
                count -= 1
    for k in range(4):
        put("fence", -25.6 + 2 * k, -29.6, 0, play="JumpFence")


def spot(*_):
    return cove.place(DICE.uniform(-47, 51), DICE.uniform(-36, 66))


def bushes():
    for _ in range(1900):
        x, z = spot()
        if DICE.random() < .2 and not covered(x, z):
            model = DICE.choice(
                ("bush_a", "bush_b", "bush_berry", "bush_a", "bush_bloom", "rock_small", "rock_medium", "stump", "log"))
            attempt(model, x, z, scale=DICE.uniform(.85, 1.2), crowd=.95, margin=.25)


def covered(x, z):
    """By the terraces."""
    s, t = cove.screen(x, z)
    return any(cove.height(s + a, t + b) > 0 for a in (-.4, .4) for b in (-.4, .4))


def lawns():
    """Flowers in groups of one colour, most of them where people come by; grass at the edges."""
    beds = ("flowers_white", "flowers_yellow", "flowers_red", "flowers_violet", "lavender", "tulips")
    for i in range(900):
        x, z = spot()
        f = field(x, z)
        if f["grass"] < .5 or lane(f) > -.35 or f["walk"] < -1.5 or f["dust"] > -.5 or covered(x, z):
            continue
        first, second = DICE.sample(beds, 2)
        for k in range(DICE.randint(3, 7)):
            a, r = k * 2.4, .55 * math.sqrt(k)
            attempt(first if k % 3 else second,
                    x + math.cos(a) * r,
                    z + math.sin(a) * r,
                    scale=DICE.uniform(.95, 1.3),
                    crowd=.75)
    for _ in range(36000):
        x, z = spot()
        f = field(x, z)
        lawn = min(f["grass"], -lane(f))
        if f["dust"] > -.2:
            if DICE.random() < .06 and not covered(x, z):
                attempt(DICE.choice(("pebbles", "pebbles", "rock_small", "grass_a")),
                        x,
                        z,
                        scale=DICE.uniform(.8, 1.2),
                        margin=.2)
            continue
        if lawn < .15 or f["walk"] < -3 or DICE.random() > (.36 if lawn < .9 else .10) or covered(x, z):
            continue
        mushrooms = 0 if near_forest(x, z) else 3  # whoever picks them fells nothing
        attempt(DICE.choices(("grass_a", "grass_b", "grass_c", "pebbles", "mushrooms"), (5, 5, 3, .8, mushrooms))[0],
                x,
                z,
                scale=DICE.uniform(.9, 1.35),
                margin=.0,
                crowd=.9)


def shore():
    for _ in range(2600):
        s, t = DICE.uniform(-52, 56), DICE.uniform(-42, 72)
        x, z = cove.place(s, t)
        f = field(x, z)
        if f["stone"] > -1.2 or f["road"] > -1:
            continue
        if f["coast"] > .9 and f["grass"] < 0 and not covered(x, z):
            attempt(DICE.choices(("tree_pine", "rock_small", "pebbles", "log", "grass_a", "rock_medium"),
                                 (4, 4, 4, 1, 3, 2))[0],
                    x,
                    z,
                    sand=True,
                    crowd=1.15,
                    cover=.5)
        elif -1.3 < f["coast"] < -.3 and DICE.random() < .4 and not in_zone(x, z, 1) and not layout.near(
                x, z, .9) and f["walk"] < -1:
            isle = math.hypot(s - 6.6, t + 2.6) < 16
            layout.put("reeds" if isle and DICE.random() < .8 else "sea_rock", x, z, None, DICE.uniform(.5, .9),
                       plan.WATER)


def way(name, points, height=.24):
    return [[round(v, 2) for v in (x, height, z)] for x, z in (cove.road_place(name, u, w) for u, w in points)]


def bay(name, number):
    """A truck bay with the ways of its trucks."""
    road = cove.ROADS[name]
    u, w = cove.BAY
    stand, end = w - 2.65, road["length"] + 8
    there = [(end, 1.3), (u + 6.6, 1.3), (u + 2.5, stand), (u, stand)]
    away = [(u - 5.4, 2.2), (0, 3.6), (-3.6, 0), (0, -3.6), (u, -1.3), (end, -1.3)]
    x, z = cove.road_place(name, *cove.BAY)
    return {
        "id": number,
        "at": [round(x, 2), .06, round(z, 2)],
        "yaw": round((road["yaw"] + 90) % 360, 1),
        "there": way(name, there),
        "away": way(name, away)
    }


def traffic(name):
    end = cove.ROADS[name]["length"] + 8
    ring = [(-4.2 * math.sin(math.radians(a)), 4.2 * math.cos(math.radians(a))) for a in range(0, 181, 30)]
    lanes = {
        "in": way(name, [(end, 1.3), (40, 1.3), (24, 1.3), (8.4, 1.3)], 0),
        "turn": way(name, ring, 0),
        "out": way(name, [(8.4, -1.3), (24, -1.3), (40, -1.3), (end, -1.3)], 0)
    }
    yaw = (cove.ROADS[name]["yaw"] + 270) % 360
    vans = [{"at": way(name, [(u, 1.3)], 0)[0], "yaw": round(yaw, 1)} for u in (16, 32, 50)]
    return {**lanes, "circle": way(name, [(0, 0)])[0], "yaw": round(cove.ROADS[name]["yaw"], 1), "vans": vans}


def spot_at(s, t, yaw=0, y=0.0):
    x, z = cove.place(s, t)
    return {"at": [round(x, 2), y, round(z, 2)], "yaw": round((TURN + yaw) % 360, 1)}


def bounds(zone):
    x, z, yaw, x0, z0, x1, z1, what = zone
    corners = [plan.local((0, "hire", x, z, yaw), u, w) for u in (x0, x1) for w in (z0, z1)]
    return dict(what=what, box=[round(f(c[k] for c in corners), 2) for f in (min, max) for k in (0, 1)])


def main():
    models, out = sys.argv[-2:]
    raw = sources(1, ("wood_round", "wood_birch", "wood_round", "wood_pine")) + sources(3, ("ore_lime_a", "ore_lime_b"))
    for number, part in enumerate((harbour, promenade, quarry, wood, tips, shore, bushes, lawns)):
        DICE.seed(100 + number)
        part()
    theme, _, swaps = layout.OTHERS[cove.MAP]
    dressing, moving = [], []
    for i, (model, x, y, z, yaw, scale, _) in enumerate(PLACED):
        name = swaps.get(model, model)
        thing = {
            "model": name + theme if name in layout.THEMED[theme] else name,
            "at": [x, y, z],
            "yaw": yaw,
            "scale": scale
        }
        (moving if i in EXTRA else dressing).append({**thing, **EXTRA.get(i, {})})
    land = []
    for name in sorted(os.listdir(models)):
        if name.startswith(f"land{cove.MAP}_"):
            column, row = map(int, name[:-4].split("_")[-2:])
            land.append(
                dict(model=name[:-4], at=[(plan.X0 // 24 + column) * 24 + 12, 0, (plan.Z0 // 24 + row) * 24 + 12]))
    walls = sorted(layout.WALLS,
                   key=lambda row: -abs(sum(a[0] * b[1] - b[0] * a[1] for a, b in zip(row, row[1:] + row[:1]))))
    data = {
        "land":
        land,
        "sources": [dict(row, model=row["model"] + theme if row["area"] == 1 else row["model"]) for row in raw],
        "dressing":
        dressing,
        "fields": [dict(crop=name, at=[x, 0, z], yaw=cove.PLOTS_YAW) for name, x, z in cove.FIELDS],
        "buildings": [
            dict(id=i, kind=kind, at=[x, 0, z], yaw=yaw, **{"mirrored": True} if i in cove.MIRRORED else {})
            for i, kind, x, z, yaw in cove.BUILDINGS
        ],
        "walk_edge":
        walls,
        "keep_free": [bounds(zone) for zone in layout.ZONES],
    }
    layout.write(out, data)
    with open(out) as file:
        text = file.read()
    later = {
        "shop": {
            "id": 9003,
            **spot_at(*cove.SHOP)
        },
        "bays": [bay(name, road["bay"]) for name, road in cove.ROADS.items()],
        "traffic": traffic("right"),
        "hen": spot_at(1.2, -3.9),
        "garden": spot_at(*cove.ROADS["right"]["at"], 0, .03),
        "toy": spot_at(-10.6, 29.2),
        "pebbles": spot_at(-14.6, 33.9),
        "moving": moving
    }
    with open(out, "w") as file:
        file.write(text[:-3] + ',\n "later": ' + json.dumps(later) + "\n}\n")
    counts = {}
    for row in PLACED:
        counts[row[0]] = counts.get(row[0], 0) + 1
    print(len(PLACED), "pieces of dressing", counts)


if __name__ == "__main__":
    main()
