#!/usr/bin/env python3
"""Sets of clothes, which the sister world's shops sell. Run as a program it draws their pictures, from those of what is in them."""
import json
import pathlib
import re

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"

# id: (folder, title, shelf, what is in it). Shelves: styl, fun, beac, spor, vip. A set costs what the clothes in it cost, with 300 coins for a gem.
SETS = {
    6020: ("opera", "Night at the Opera Set", "styl", (3242, 3194, 3022, 3931)),
    6021: ("harbour", "Harbour Walk Set", "styl", (3243, 3192, 3020, 3032)),
    6022: ("tea", "Afternoon Tea Set", "styl", (3144, 3701, 3193, 3023)),
    6023: ("rain", "Singing in Puddles Set", "fun", (3018, 3162, 3273, 3581)),
    6024: ("pumpkin", "Pumpkin Night Set", "fun", (3651, 3163, 3264, 3712)),
    6025: ("garden", "Head Gardener Set", "fun", (3224, 3021, 3030)),
    6026: ("lagoon", "Lagoon Set", "beac", (3133, 3183, 3631, 3823)),
    6027: ("sunset", "Long Sunset Set", "beac", (3132, 3182, 3621, 3601)),
    6028: ("relay", "Relay Team Set", "spor", (3135, 3331, 3252, 3832)),
    6029: ("court", "Centre Court Set", "spor", (3105, 3332, 3254, 3284)),
    6030: ("moon", "Moonlight Gala Set", "vip", (3322, 3142, 3392, 3482)),
    6031: ("king", "Paper King Set", "vip", (3234, 3194, 3031)),
}


def clothes():
    return {item["id"]: item for item in json.loads((CONTENT / "goods/clothes.json").read_text())}


# Nobody buys a box from which he can't wear all.
def level_of(parts):
    goods = clothes()
    return max(goods[part].get("level", 1) for part in parts)


def items():
    goods = clothes()
    for number, (folder, title, shelf, parts) in SETS.items():
        coins = sum(goods[part].get("coins", 0) + 300 * goods[part].get("gems", 0) for part in parts)
        yield {"id": number, "url": "i/boxes/sets/" + folder, "title": title, "category": "x", "subtype": shelf, "wear": 3, "coins": coins, "level": level_of(parts),
               "group": 1, "action": f"set({','.join(map(str, parts))})", "description": "item.boxes.sets.about"}


def draw(folder, view, pieces):
    """What is in a box: each thing's folder, and how it lies there."""
    art = ""
    for i, (thing, place) in enumerate(pieces):
        picture = (CONTENT / thing / "item.svg").read_text()
        body = re.search(r"<svg[^>]*>(.*)</svg>", picture, re.S)[1]
        body = re.sub(r'(id="|url\(#|href="#)', rf"\g<1>s{i}", body)
        art += f'<g transform="{place}">{body.strip()}</g>\n'
    path = CONTENT / "i/boxes" / folder / "item.svg"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{view}">\n{art}</svg>\n')


def main():
    goods = clothes()
    places = ((-12, -12, .58), (12, 13, .56), (-13, 15, .46), (14, -15, .46))
    for folder, _, _, parts in SETS.values():
        draw("sets/" + folder, "-30 -30 60 60",
             [(goods[part]["url"], f"translate({x} {y}) scale({scale})") for part, (x, y, scale) in zip(parts, places)])


if __name__ == "__main__":
    main()
