"""Shared by both price searches: plays an island with tidewood-balance, and changes prices in tables and lists.

Islands are counted from 0 here, and from 1 on command lines.
"""
import json
import os
import re
import subprocess
import sys
from pathlib import Path

from entries import MAPS

ROOT = Path(__file__).resolve().parents[2]
PROGRAM = ROOT / "build" / "play" / "tidewood-balance"
CANT_PLAY = "The game can't be simulated. Run build/play/tidewood-balance to see why"


def island_named(number):
    """The index of an island from the command line."""
    if not (number.isdigit() and 1 <= int(number) <= MAPS):
        sys.exit(f'"{number}" isn\'t an island: they are numbered from 1 to {MAPS}')
    return int(number) - 1


def build():
    subprocess.run(
        ["cmake", "--build", PROGRAM.parent, "--target", PROGRAM.name], check=True, stdout=subprocess.DEVNULL
    )


def play(island, *styles, delays, root=ROOT):
    """Plays a game in each style with each start delay, in seconds. Returns the targets, purchases and news of every
    game, or an empty list if the program can't play."""
    result = subprocess.run(
        [PROGRAM, "--json", str(island + 1), *styles],
        cwd=root,
        env={**os.environ, "TIDEWOOD_DELAY": ",".join(map(str, delays))},
        capture_output=True,
        text=True,
    )
    return [json.loads(line) for line in result.stdout.splitlines()]


def mean(values):
    values = list(values)
    return sum(values) / len(values)


def set_cell(table, row_id, column, change):
    """Returns the table's text with one cell changed. `change` converts the old cell into the new one."""
    lines = [line.split("\t") for line in table.splitlines()]
    row = next(line for line in lines if line[0] == str(row_id))
    index = lines[2].index(column)
    row[index] = change(row[index])
    return "".join("\t".join(line) + "\n" for line in lines)


def set_in_plan(plan, site, key):
    """Returns the plan's text with the list under this key replaced by that of the building's entry."""
    return re.sub(
        rf'("id": {site["id"]},[^{{]*?"{key}": )\[[^\]]*\]', lambda found: found[1] + json.dumps(site[key]), plan
    )


def text_of_prices(rows):
    return "[\n" + ",\n".join(f"  {row}" for row in rows) + "\n]\n"
