"""Positions of an island's buildings, from their entries in tools/balance/plan.json."""
import sys
from collections import namedtuple
from pathlib import Path

sys.path.append(str(Path(__file__).parents[2] / "tools" / "balance"))
from entries import SITES

Building = namedtuple("Building", "id kind x z yaw")
# Sort order of the kinds. Neighbours in a street stay adjacent.
ORDER = {"store": 0, "factory": 0, "boat": 1, "hire": 2, "home": 3, "recycle": 4, "shop": 5}


def on(island):
    """All buildings that don't belong to a truck road."""
    here = [site for site in SITES if "at" in site and site["at"][island]]
    here.sort(key=lambda site: (ORDER[site["kind"]], site.get("line", 0), site["id"]))
    return [Building(site["id"], site["kind"], *site["at"][island]) for site in here]


def beside_roads(island, kind):
    """id, line and metres from the turning circle of all truck bays or buying trucks, the farthest first."""
    here = [site for site in SITES if site["kind"] == kind and site["road"][island]]
    here.sort(key=lambda site: -site["road"][island])
    return [(site["id"], site.get("line", 0), site["road"][island]) for site in here]
