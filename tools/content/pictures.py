#!/usr/bin/env python3
"""Writes the pictures of items (item.svg in each item's folder) and the icons of places and games.

Needs rsvg-convert (librsvg2-bin).
"""
import json
import pathlib
import sys

TOOLS = pathlib.Path(__file__).resolve().parents[1]
sys.path += [str(TOOLS / "art/avatar")]
import movie  # noqa: E402
import picture  # noqa: E402
import preview  # noqa: E402

CONTENT = TOOLS.parent / "content"
SIDE = 60  # of clothes
MOVES = {"wave": "Move_Wave", "cheer": "Move_Cheer", "dance_001": "Move_Groove", "dance_002": "Move_Sway", "bow": "Move_Bow"}


def garment(url, body):
    """An item as it hangs, by itself."""
    art = preview.figure({"body": body, "items": [url], "look": {}}, 3, "static")
    x, y, dx, dy = picture.bounds(art, (-60, -210, 120, 220), 2)
    scale = SIDE / max(dx, dy)
    return f'<g transform="scale({scale:.3f}) translate({-x - dx / 2:.1f} {-y - dy / 2:.1f})">{art}</g>'


def main():
    half = SIDE / 2
    for item in json.loads((CONTENT / "items.json").read_text()):
        if item["category"] == "f":  # a fee
            continue
        path = CONTENT / item["url"] / "item.svg"
        name = item["url"].split("/")[-1]
        if item["category"] in "cs":
            url = item["url"].removeprefix("i/avatars/")
            movie.write(path, garment(url, "male" if item["wear"] == 2 else "female"), (-half, -half, SIDE, SIDE))
            continue
        symbol = MOVES.get(name) or (f"Throw_{name}" if "throwables" in item["url"] else f"Emote_{name.capitalize()}")
        entry = movie.index()[symbol]
        width, height = entry["width"], entry["height"]
        art = movie.needed(entry["file"], entry["symbol"]).replace(' data-frames="2"', "")  # things to throw lie still here
        body = art + f'<use id="item" href="#{entry["symbol"]}"/>'
        movie.write(path, body, (-width / 2, -height / 2, width, height))
    crew = movie.index()["Emote_Crew"]  # the sign of a crew without a picture of its own
    movie.write(CONTENT / "i/emotes/crew/item.svg", movie.needed(crew["file"], crew["symbol"]) + '<use id="item" href="#Emote_Crew"/>',
                (-crew["width"] / 2, -crew["height"] / 2, crew["width"], crew["height"]))
    for name, folder in (("GoldenKey", "key"), ("CrystalKey", "key_crystal"), ("ObsidianKey", "key_obsidian")):
        key = movie.index()[name]
        movie.write(CONTENT / f"i/avatars/ministores/shell/throw/{folder}/item.svg",
                    movie.needed(key["file"], key["symbol"]) + f'<use id="item" href="#{name}"/>',
                    (-key["width"] / 2, -key["height"] / 2, key["width"], key["height"]))
    for name, entry in movie.index().items():
        if name.startswith("i/"):
            art, size = movie.drawing(entry), (entry["width"], entry["height"])
            x, y, dx, dy = movie.box(art)
            scale = min(size[0] / dx, size[1] / dy)
            if not 0.85 < scale < 1.2:  # drawn once, for several sizes
                art = f'<g transform="scale({scale:.3f}) translate({-x:.1f} {-y:.1f})">{art}</g>'
            movie.write(CONTENT / (name + ".svg"), art, (0, 0, *size))


if __name__ == "__main__":
    main()
