#!/usr/bin/env python3
"""Shows drawings: writes one picture of them, out/look.png.

    look.py room cafe [--plan] [--people]       a finished room; its floor, seats, doors and spots; people on its seats
    look.py drawing Throw_* gems/mail.svg       names of data/art, or files; NAME@3, NAME@over, NAME@all: at a frame, a label, all key frames
    look.py person knit_001,jeans_001 ...       both bodies in these clothes, from six sides; --move dance_001: while they move

Options: --out FILE, --zoom 2, --ground "#46317A".
"""
import argparse
import fnmatch
import json
import pathlib
import subprocess
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[1]))
sys.dont_write_bytecode = True
from art.shared import compose, files, stills  # noqa: E402
from art.shared.rooms import scale_at  # noqa: E402

LATO = 'font-family="Lato" font-size="11" fill="#FFF4DF"'


def plan_of(layout):
    """Floor green, holes red, doors gold, seats white, spots with their names."""
    points = lambda p: " ".join(f"{x},{y}" for x, y in p)  # noqa: E731
    out = ""
    for floor in [layout[k] for k in ("walk",) if k in layout] + layout.get("floors", []):
        out += f'<polygon points="{points(floor["outline"])}" fill="#35D0C5" fill-opacity=".25"/>'
        out += "".join(f'<polygon points="{points(p)}" fill="#E2395F" fill-opacity=".5"/>' for p in floor.get("holes", []))
    for door in layout.get("doors", []):
        if "shape" in door:
            out += f'<polygon points="{points(door["shape"])}" fill="#FFC547" fill-opacity=".35"/>'
            out += '<circle cx="{}" cy="{}" r="6" fill="#FFC547"/>'.format(*door["walkTo"])
    for x, y, width, height in layout.get("signs", {}).values():
        out += f'<rect x="{x}" y="{y}" width="{width}" height="{height}" fill="#FFC547" fill-opacity=".35"/>'
    out += "".join(f'<circle cx="{s["x"]}" cy="{s["y"] - s["height"]}" r="7" fill="#FFFFFF"/>' for s in layout.get("seats", []))
    for spot in layout.get("spots", []):
        if "box" in spot:
            out += '<rect x="{}" y="{}" width="{}" height="{}" fill="#FFFFFF" fill-opacity=".25"/>'.format(*spot["box"])
        else:
            y = spot["y"] - spot.get("up", 0) * scale_at(spot["y"])
            out += f'<circle cx="{spot["x"]}" cy="{y}" r="4" fill="#FFFFFF"/><text x="{spot["x"] + 6}" y="{y - 3}" {LATO}>{spot["name"]}</text>'
    return out


def crowd(layout):
    """People on all seats, and where somebody stands at work."""
    from art.people.inhabitants import PEOPLE
    from art.shared.people import figure
    rows = [(s["x"], s["y"], {"right": 5, "left": 1, "front": 3, "back": 6}[s["looks"]], ("sit", 0), s["height"] - 44) for s in layout.get("seats", [])]
    rows += [(s["x"], s["y"], 3, ("static", 0), s.get("up", 0)) for s in layout.get("spots", []) if s.get("stands")]
    for i, (x, y, view, pose, up) in enumerate(rows):
        k = scale_at(y)
        yield 1000 / k - 1, f'<g transform="translate({x} {y - up * k:.0f}) scale({k:.3f})">{figure(PEOPLE[i % len(PEOPLE)], view, pose)}</g>'


def rooms(names, plan, people):
    for name in names:
        layout = json.loads(files.where(f"world/{name}/layout.json").read_text())
        yield name, 0, 0, layout["width"], layout["height"], compose.room(name, tuple(crowd(layout)) if people else ()) + (plan_of(layout) if plan else "")


def drawings(words):
    index = {name: folder.parent.name + "/" + entry["file"] + "#" + entry.get("symbol", "") for folder in files.ART.glob("*/index.json") for name, entry in json.loads(folder.read_text()).items()}
    for word in words:
        word, _, frame = word.partition("@")
        found = [(name, *index[name].split("#")) for name in fnmatch.filter(index, word)]
        for name, file, symbol in found or [(pathlib.Path(word).name, pathlib.Path(word).resolve() if pathlib.Path(word).exists() else word, "")]:
            text = files.where(file).read_text()
            for at in stills.frames_of(text, symbol) if frame == "all" else [frame or "1"]:
                yield f"{name} {at if frame else ''}", *stills.still(text, int(at) if at.isdigit() else at, symbol=symbol)


def persons(outfits, move):
    from art.avatar import figures
    for i, outfit in enumerate(outfits):
        for body, hair in (("female", "bun"), ("male", "crop")):
            who = figures.person(body, [c for c in outfit.split(",") if "/" not in c], (1, 6, 3)[i % 3], (2, 0, 5)[i % 3], i % 6, hair)
            who["items"] += [c for c in outfit.split(",") if "/" in c]
            for n, (view, at) in enumerate([(4, 120 * k) for k in range(8)] if move else [(v, 0) for v in range(1, 7)]):
                yield outfit if n == 0 else "", -50, -200, 100, 215, figures.figure(who, view, move or "static", at)


def sheet(pictures, zoom, ground, out):
    """All of them beside each other, each under its name."""
    pictures = list(pictures)
    if not pictures:
        sys.exit("Nothing is called so.")
    width = max(1500, *(w * zoom + 24 for _, _, _, w, _, _ in pictures))
    body, left, top, row = "", 12, 26, 0
    for i, (name, x, y, w, h, svg) in enumerate(pictures):
        cell = max(w * zoom, 6.5 * len(name))
        if left + cell > width - 12 and left > 12:
            left, top, row = 12, top + row + 24, 0
        body += f'<text x="{left}" y="{top - 7}" {LATO}>{name}</text><g transform="translate({left} {top}) scale({zoom}) translate({-x} {-y})">{stills.own_ids(svg, f"i{i}")}</g>'
        left, row = left + cell + 12, max(row, h * zoom)
    height = top + row + 12
    out.parent.mkdir(parents=True, exist_ok=True)
    svg = compose.wrap(0, 0, width, height, f'<rect width="{width}" height="{height}" fill="{ground}"/>' + body)
    subprocess.run(["rsvg-convert", "--unlimited", "-w", str(round(width)), "-o", str(out)], input=svg.encode(), check=True)
    print(out)


def main():
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("what", choices=("room", "drawing", "person"))
    parser.add_argument("names", nargs="+")
    parser.add_argument("--plan", action="store_true")
    parser.add_argument("--people", action="store_true")
    parser.add_argument("--move", default="")
    parser.add_argument("--out", type=pathlib.Path, default=files.PROJECT / "out/look.png")
    parser.add_argument("--zoom", type=float)
    parser.add_argument("--ground", default="#5E469A")
    ask = parser.parse_args()
    pictures = {"room": lambda: rooms(ask.names, ask.plan, ask.people), "drawing": lambda: drawings(ask.names), "person": lambda: persons(ask.names, ask.move)}[ask.what]()
    sheet(pictures, ask.zoom or {"room": 1, "drawing": 2, "person": 1.1}[ask.what], ask.ground, ask.out)


if __name__ == "__main__":
    main()
