"""Where the buildings of an island stand, as their entries in tools/balance/plan.json say."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).parents[2] / "tools" / "balance"))
from entries import SITES

ORDER = {"store": 0, "factory": 0, "boat": 1, "hire": 2, "home": 3, "recycle": 4, "shop": 5}  # a street's neighbours follow each other


def make_sure_of_places():
    """Typing errors end in a sentence."""
    def is_number(value):
        return type(value) in (int, float)

    def is_place(value):
        return type(value) is list and len(value) == 3 and all(map(is_number, value))

    for site in SITES:
        for field, fits, needs in (("at", is_place, "x, z and yaw"), ("road", is_number, "metres")):
            places = site.get(field, [None] * 3)
            if type(places) is not list or len(places) != 3 or not all(place is None or fits(place) for place in places):
                sys.exit(f"{site['id']} {site['kind']}: \"{field}\" needs {needs} on each of the three islands, or null: "
                         "mend it in tools/balance/plan.json")


make_sure_of_places()


def on(island):
    """id, kind, x, z and yaw of all that don't belong to a truck road."""
    here = [site for site in SITES if "at" in site and site["at"][island]]
    here.sort(key=lambda site: (ORDER[site["kind"]], site.get("line", 0), site["id"]))
    return [(site["id"], site["kind"], *site["at"][island]) for site in here]


def beside_roads(island, kind):
    """id, line and metres from the turning circle of truck bays or of trucks that buy, the farthest first."""
    here = [(site["id"], site.get("line", 0), site["road"][island]) for site in SITES if site["kind"] == kind and site["road"][island]]
    return sorted(here, key=lambda row: -row[2])
