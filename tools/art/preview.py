#!/usr/bin/env python3
"""Renders all art of this folder into PNG sheets: preview.py [FOLDER] [--scale N]. Needs rsvg-convert (librsvg2-bin) and fonts-lato."""
import json
import pathlib
import re
import subprocess
import sys
import tempfile

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parent / "make"))
sys.dont_write_bytecode = True
from compose import ART, part, room, wrap  # noqa: E402


def png(svg, name, width):
    subprocess.run(["rsvg-convert", "-w", str(round(width)), "-o", str(OUT / f"{name}.png")], input=svg.encode(), check=True)
    print(OUT / f"{name}.png")


def state(svg, label):
    """The drawing with its buttons in one state."""
    return re.sub(r'(data-label="(\w+)")( display="none")?', lambda m: m[1] + ("" if m[2] == label else ' display="none"'), svg)


def sheet(files, name, width=1240):
    """Every file with all its states, each under its name."""
    body, x, y, row = "", 16, 30, 0
    for f in files:
        x0, y0, w, h = map(float, re.search(r'viewBox="([^"]+)"', f.read_text())[1].split())
        labels = list(dict.fromkeys(re.findall(r'data-label="(\w+)"', f.read_text()))) or [""]
        total = len(labels) * (w + 10)
        if x + total > width and x > 16:
            x, y, row = 16, y + row + 34, 0
        body += f'<text x="{x}" y="{y - 7}" font-family="Lato" font-size="11" fill="#35245F">{f.stem}</text>'
        for s in labels:
            t = part(f)
            body += f'<g transform="translate({x - x0} {y - y0})">{state(t, s) if s else t}</g>'
            x += w + 10
        x, row = x + 12 + max(0, 7 * len(f.stem) - total), max(row, h)
    h = y + row + 16
    back = f'<rect width="{width}" height="{h}" fill="#CDBFE4"/>'
    png(wrap(0, 0, width, h, back + body), name, width * SCALE)


def plan(name):
    """The room with its walk outline, holes, seats and doors drawn in."""
    data = json.loads((ART / f"rooms/{name}/layout.json").read_text())
    points = lambda p: " ".join(f"{x},{y}" for x, y in p)  # noqa: E731
    over = f'<polygon points="{points(data["walk"]["outline"])}" fill="#35D0C5" fill-opacity=".25" stroke="#35D0C5" stroke-width="2"/>'
    over += "".join(f'<polygon points="{points(p)}" fill="#E2395F" fill-opacity=".5"/>' for p in data["walk"]["holes"])
    for d in data["doors"]:
        over += f'<polygon points="{points(d["shape"])}" fill="#FFC547" fill-opacity=".35" stroke="#FFC547" stroke-width="2"/>'
        over += '<circle cx="{}" cy="{}" r="6" fill="#FFC547"/>'.format(*d["walkTo"])
    over += "".join(f'<circle cx="{s["x"]}" cy="{s["y"] - s["height"]}" r="7" fill="#FFFFFF" stroke="#1C1338" stroke-width="2"/>' for s in data["seats"])
    x, y, w, h = data["enter"]["box"]
    png(wrap(0, 0, 1600, 658, room(name) + over + f'<rect x="{x}" y="{y}" width="{w}" height="{h}" fill="#FFFFFF" fill-opacity=".4"/>'), f"plan-{name}", 1600)


if __name__ == "__main__":
    args = [a for a in sys.argv[1:]]
    SCALE = float(args.pop(args.index("--scale") + 1)) if "--scale" in args else 2
    args = [a for a in args if a != "--scale"]
    OUT = pathlib.Path(args[0] if args else tempfile.mkdtemp(prefix="art-"))
    OUT.mkdir(parents=True, exist_ok=True)
    for name in ("plaza", "cafe", "tailor"):
        png(wrap(0, 0, 1600, 658, room(name)), f"room-{name}", 1600 * SCALE)
        plan(name)
        sheet(sorted((ART / f"rooms/{name}").glob("50-*.svg")), f"things-{name}")
    sheet([f for f in sorted((ART / "ui").glob("*.svg")) if f.stem != "icons"], "ui")
    for f in (ART / "ui/icons.svg", *sorted((ART / "brand").glob("*.svg"))):
        w = float(re.search(r'viewBox="([^"]+)"', f.read_text())[1].split()[2])
        png(f.read_text(), f.stem, w * SCALE)
