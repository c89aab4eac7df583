#!/usr/bin/env python3
"""Sets for the home: a corner of a room in one box. Their names stand in the texts. Run as a program it draws their pictures, from those of what is in them."""
import json
import pathlib

import sets

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
LIGHTER = .9  # what a set costs of what the pieces in it cost

# id: (folder, what is in it). The picture puts each piece somewhere: (its name, across, down, size, 1 or -1 for mirrored), the farthest one first.
SETS = {
    6040: ("table_for_two", (5005, 5005, 5010, 5021),
           (("chair", 69, 28, .56, -1), ("table", 46, 50, .86, 1), ("candle", 46, 33, .32, 1), ("chair", 21, 59, .62, 1))),
    6041: ("one_more_chapter", (5003, 5020, 5036, 5008),
           (("floor_lamp", 68, 37, .86, 1), ("armchair", 38, 50, .86, 1), ("cushion", 72, 74, .33, 1), ("books", 17, 72, .36, 1))),
    6042: ("late_breakfast", (5015, 5011, 5034, 5037),
           (("bed", 49, 34, .82, 1), ("low_table", 30, 65, .52, 1), ("cake", 23, 56, .3, 1), ("teapot", 37, 54, .34, 1))),
}

FOR_EITHER = {folder for folder, *_ in SETS.values()}


def items():
    pieces = {item["id"]: item for item in json.loads((CONTENT / "goods/furniture.json").read_text())}
    for number, (folder, parts, _) in SETS.items():
        coins = round(sum(pieces[part]["coins"] for part in parts) * LIGHTER, -1)
        yield {"id": number, "url": "i/boxes/homesets/" + folder, "category": "xf", "subtype": "set", "action": f"set({','.join(map(str, parts))})", "coins": int(coins), "group": 2}


def main():
    for folder, _, scene in SETS.values():
        sets.draw("homesets/" + folder, "0 0 90 90",
                  [("i/furniture/" + name, f"translate({x} {y}) scale({way * scale:g} {scale:g}) translate(-45 -45)") for name, x, y, scale, way in scene])


if __name__ == "__main__":
    main()
