#!/usr/bin/env python3
"""plan.json with the places of an island that has a layout of its own: places.py ../../art/nature/map1.json > plan1.json

A place is where players stand, as in plan.json: before a building, on a quay, at a bay's pad.
"""
import json
import math
import os
import sys

BEFORE = {"store": (0, -2.4), "factory": (0, -2.4), "boat": (5, 0), "hire": (0, 0), "home": (0, -2.8), "recycle": (0, -2.8)}


def main():
    with open(os.path.join(os.path.dirname(os.path.abspath(__file__)), "plan.json")) as file:
        text = file.read()
    plan = json.loads(text)
    with open(sys.argv[1]) as file:
        layout = json.load(file)
    spots = {b["id"]: (b["at"], b["yaw"], *BEFORE[b["kind"]]) for b in layout["buildings"]}
    spots[9003] = layout["later"]["shop"]["at"], layout["later"]["shop"]["yaw"], 0, -3
    for bay in layout["later"]["bays"]:
        spots[bay["id"]] = bay["at"], bay["yaw"], 0, 3.6
    at = {}
    for id, ((x, _, z), yaw, u, w) in spots.items():
        a = math.radians(yaw)
        at[id] = [round(x + u * math.cos(a) + w * math.sin(a), 1), round(z + w * math.cos(a) - u * math.sin(a), 1)]
    doors = {zone["what"]: zone["box"] for zone in layout["keep_free"] if "entrance" in zone["what"]}
    forests = [[round((box[0] + box[2]) / 2, 1), round((box[1] + box[3]) / 2, 1)] for _, box in sorted(doors.items())]
    rows = [json.dumps({**site, "at": at.get(site["id"], site["at"])}) for site in plan["sites"]]
    print('{\n  "forests": ' + json.dumps(forests) + ',\n  "sites": [\n    ' + ",\n    ".join(rows) + "\n  ]\n}")


main()
