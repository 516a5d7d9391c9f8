#!/usr/bin/env python3
"""Writes the tables of buildings, upgrades, their levels and prices, goals and the duel into content/config.

    write_tables.py            writes the tables
    write_tables.py --check    checks whether they are up to date

To change them, edit the buildings in plan.json, the prices in prices.json, or the numbers in levels.py, goals.py and
duel.py. Then run this script, and tidewood-balance to see the effect.
"""
import sys
from itertools import chain, zip_longest

if sys.argv[1:] not in ([], ["--check"]):
    print(__doc__.strip())
    sys.exit(0 if "--help" in sys.argv else 2)

import duel
import entries
import goals
import levels


def text_of(columns, rows):
    notes, types, names = [[column[i] for column in columns] for i in (2, 1, 0)]
    return "".join(
        "\t".join(f"{cell:.10g}" if isinstance(cell, float) else str(cell) for cell in line) + "\n"
        for line in [notes, types, names, *rows]
    )


outdated = []
for name, columns, rows in chain(levels.tables(), entries.tables(), goals.tables(), duel.tables()):
    path = goals.CONFIG / f"{name}.txt"
    text = text_of(columns, rows)
    if not sys.argv[1:]:
        path.write_text(text, encoding="utf-8")
    elif text != (current := path.read_text(encoding="utf-8")):
        lines = enumerate(zip_longest(text.split("\n"), current.split("\n")), 1)
        outdated.append(f"{name}, line {next(number for number, (new, old) in lines if new != old)}")
if outdated:
    sys.exit(f"{', '.join(outdated)}: out of date. Change the numbers in tools/balance instead, and run tools/write")
