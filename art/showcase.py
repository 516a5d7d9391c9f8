#!/usr/bin/env python3
"""Writes content/world/Showcase.json: map 0 with all its dressing, one of everything on a plaza behind it, and people on
their ways. `./play --scene Showcase --shot FILE.png --seconds N` shows it; every two seconds the camera stands elsewhere."""
import json
import math
import os
import random

ROOT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
MODELS = os.path.join(ROOT, "content", "models")
PLAZA = {"from": [-12, 36], "tiles": [18, 9], "size": 6}  # behind the island
VIEWS = [[22, -3], [14.6, 3.2], [1.2, 1.6], [52.2, 3.9], [40, 2], [4, 50], [26, 50], [48, 50], [70, 50], [16, 68], [40, 74], [70, 74]]

nodes = []


def put(model, at, yaw=0, scale=1, **more):
    node = {"model": model, "at": [round(x, 3) for x in at], **more}
    if yaw:
        node["turn"] = [0, round(yaw, 1), 0]
    if scale != 1:
        node["scale"] = [scale] * 3
    nodes.append(node)


def machine(model, at, yaw, scale):
    put(model, at, yaw, scale, components=[{"class": "ClipPlayer", "model": model, "clip": "Run"}, {"class": "Conveyor"}]
        if model in RUNNING else [{"class": "Conveyor"}])


def names(folder):
    return sorted(name[:-4] for name in os.listdir(os.path.join(MODELS, folder)) if name.endswith(".glb"))


def has_run(model):
    with open(os.path.join(MODELS, "clips.json")) as file:
        return model + "/Run" in json.load(file)["clips"]


RUNNING = {name for name in names("buildings") if has_run(name)}


def exhibits():
    """In rows that look at the camera, which stands at +x and -z."""
    buildings = names("buildings")
    machines = [name for name in buildings if name.startswith("Machine")]
    small = [name for name in buildings if name.startswith(("Bike", "Cart", "CoinBox", "DeckBox", "LockFrame", "Sign", "UpgradeFrame", "OfficeDesk"))]
    cars = [name for name in buildings if name.startswith(("Truck", "Van", "TownCar"))]
    large = [name for name in buildings if name.startswith(("Factory", "Store", "PlayerHouse", "RecycleHouse", "ShopHouse", "VehicleHouse"))]
    for i, name in enumerate(large):
        at = [-7 + i % 12 * 8.6, 0, 62 + i // 12 * 9]
        put(name, at)
        if name.startswith("Factory") and machines:
            machine(machines.pop(0), at, 0, 1)
    for row, (z, step, models) in enumerate([
            (54, 5, cars + small), (50, 2.6, names("characters")), (46, 1.6, [n for n in names("goods") if n.startswith("Item")]),
            (43, 2.2, [n for n in names("goods") if not n.startswith("Item")])]):
        for i, name in enumerate(name for name in models if name != "clips"):
            line, column = divmod(i, int(100 / step))
            at = [-8 + column * step, 0, z - line * 1.6]
            is_figure = row == 1 and not name.startswith(("hat", "hair", "face", "tool", "moped", "pushcart"))
            put(name, at, 150, components=[{"class": "Stroller", "clip": "idle1"}] if is_figure else [])


def people():
    """Forty of them on the island's paths."""
    dice = random.Random(4)
    who = ["timber_1", "timber_2", "timber_3", "carrier_1", "carrier_2", "carrier_3", "loader", "farmer", "customer_1", "customer_2", "customer_3"]
    goods = ["Item_OreCoal", "Item_OreCoal1", "Item_OreCoal4", "Item_OreIron1", ""]
    ways = [([20.2, -3.6], [12, -1.3]), ([25, -2.4], [36, -3.2]), ([31, 7], [35, 7]), ([42.5, 6.8], [46, 6.8]), ([54.5, 6.9], [58, 6.9]),
            ([1.5, 3], [3, 7.5]), ([5, .6], [12, -.2]), ([50, -2.4], [60, -2.6]), ([44.6, -4], [44.6, -9]), ([27, -4], [27, -14]),
            ([36, -3], [48, -2.8]), ([7.4, -1], [7.4, -5])]
    for i in range(40):
        begin, end = ways[i % len(ways)]
        x, z = end[0] - begin[0], end[1] - begin[1]
        side = (i // len(ways) - 1.5) * .8 / math.hypot(x, z)  # up to four beside each other
        begin, end = ([round(place[0] - z * side, 2), 0, round(place[1] + x * side, 2)] for place in (begin, end))
        stroll = {"class": "Stroller", "clip": "run" if i % 5 == 0 else "walk", "goods": goods[i % len(goods)], "pieces": 2 + i % 3,
                  "to": end, "begin": round(dice.uniform(0, 9), 2)}
        put(who[i % len(who)], begin, components=[stroll])


def main():
    nodes.append({"use": "DemoWorld_Circle"})
    exhibits()
    people()
    nodes.append({"name": "plaza", "components": [{"class": "Plaza", "corner": PLAZA["from"], "tiles": PLAZA["tiles"], "size": PLAZA["size"]}]})
    nodes.append({"name": "aim", "components": [{"class": "Tour", "views": [[x, .9, z] for x, z in VIEWS]}]})
    nodes.append({"name": "camera", "tag": "MainCamera", "turn": [46.5, 306.2, 0],
                  "components": [{"class": "Camera"}, {"class": "CameraRig", "target": "aim", "offset": [16.37, 21.36, -11.98]}]})
    path = os.path.join(ROOT, "content", "world", "Showcase.json")
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "w") as file:
        lines = ",\n".join("    " + json.dumps(node) for node in nodes)
        file.write('{ "name": "Showcase", "children": [\n' + lines + "\n] }\n")


main()
