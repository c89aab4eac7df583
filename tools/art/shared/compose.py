"""Puts a room together from its layer files by layout.json, as the program would."""
import json
import re

from art.shared.files import ART, where

count = 0


def part(file):
    """The drawing of a file with ids of its own, ready to stand inside another SVG."""
    global count
    count += 1
    t = where(file).read_text()
    t = re.sub(r'\bid="([^"]+)"', rf'id="f{count}\1"', t)
    t = re.sub(r'url\(#([^)]+)\)', rf'url(#f{count}\1)', t)
    t = re.sub(r'href="#([^"]+)"', rf'href="#f{count}\1"', t)
    return re.sub(r"<svg[^>]*>|</svg>", "", t)


def room(name, people=()):
    """people: (depth, svg text) to sort among the things of layer 50."""
    layout = json.loads(where(f"world/{name}/layout.json").read_text())
    back, mid, front = [], list(people), []
    own = json.loads((ART / "screens/index.json").read_text())
    for s in layout["assets"]:
        if s.get("visible") == "false":
            continue
        file = "screens/" + own[s["symbol"]]["file"] if "symbol" in s else f"world/{name}/" + s["file"]
        svg = f'<g transform="translate({s["x"]} {s["y"]}) scale({s.get("scale", 1)})">{part(file)}</g>'
        if s["layer"] == 50:
            mid.append((s["depth"], svg))
        else:
            (back if s["layer"] < 50 else front).append((s["layer"], svg))
    order = [t for _, t in sorted(back, key=lambda e: e[0])] + [t for _, t in sorted(mid, key=lambda e: -e[0])]
    return "".join(order + [t for _, t in sorted(front, key=lambda e: e[0])])


def wrap(x, y, w, h, body):
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{x} {y} {w} {h}">{body}</svg>'
