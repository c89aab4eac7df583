"""Puts a room together from its layer files by layout.json, as the program would."""
import json
import re
import xml.etree.ElementTree as ET
from kit import ART

count = 0


def part(file):
    """The drawing of a file with ids of its own, ready to stand inside another SVG."""
    global count
    count += 1
    t = (ART / file).read_text()
    t = re.sub(r'\bid="([^"]+)"', rf'id="f{count}\1"', t)
    t = re.sub(r'url\(#([^)]+)\)', rf'url(#f{count}\1)', t)
    t = re.sub(r'href="#([^"]+)"', rf'href="#f{count}\1"', t)
    return re.sub(r"<svg[^>]*>|</svg>", "", t)


def piece(file, name, state=None):
    """One named group of a file, without its own place."""
    global count
    count += 1
    ET.register_namespace("", "http://www.w3.org/2000/svg")
    root = ET.fromstring((ART / file).read_text())
    group = root.find(f".//*[@id='{name}']")
    group.attrib.pop("transform", None)
    t = "".join(ET.tostring(e, "unicode") for e in (root.find("{*}defs"), group) if e is not None).replace(' xmlns="http://www.w3.org/2000/svg"', "")
    t = re.sub(r'\bid="([^"]+)"', rf'id="f{count}\1"', t)
    t = re.sub(r"url\(#([^)]+)\)", rf"url(#f{count}\1)", t)
    if state:
        t = re.sub(r'(data-label="(\w+)")( display="none")?', lambda m: m[1] + ("" if m[2] == state else ' display="none"'), t)
    return t


def room(name, people=()):
    """people: (depth, svg text) to sort among the things of layer 50."""
    layout = json.loads((ART / f"rooms/{name}/layout.json").read_text())
    back, mid, front = [], list(people), []
    own = json.loads((ART / "screens/index.json").read_text())
    for s in layout["assets"]:
        if s.get("visible") == "false":
            continue
        file = "screens/" + own[s["symbol"]]["file"] if "symbol" in s else f"rooms/{name}/" + s["file"]
        svg = f'<g transform="translate({s["x"]} {s["y"]}) scale({s.get("scale", 1)})">{part(file)}</g>'
        if s["layer"] == 50:
            mid.append((s["depth"], svg))
        else:
            (back if s["layer"] < 50 else front).append((s["layer"], svg))
    order = [t for _, t in sorted(back, key=lambda e: e[0])] + [t for _, t in sorted(mid, key=lambda e: -e[0])]
    return "".join(order + [t for _, t in sorted(front, key=lambda e: e[0])])


def wrap(x, y, w, h, body):
    return f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{x} {y} {w} {h}">{body}</svg>'


def sliced(file, x, y, w, h, box=None, name=None, state=None):
    """A piece of a file drawn w x h by its nine-slice grid, as the program does it. box: the bounds of the piece.

    Render at whole scales: where a seam falls between two pixels, the ground shines through."""
    global count
    t = (ART / file).read_text()
    box = box or tuple(map(float, re.search(r'viewBox="([^"]+)"', t)[1].split()))
    at = t.index(f'id="{name}"') if name else t.index("data-slice")
    sx, sy, sw, sh = map(float, re.search(r'data-slice="([^"]+)"', t[at:])[1].split())
    body = piece(file, name) if name else part(file)
    if state:
        body = re.sub(r'(data-label="(\w+)")( display="none")?', lambda m: m[1] + ("" if m[2] == state else ' display="none"'), body)
    count += 1
    xs, ys = (box[0], sx, sx + sw, box[0] + box[2]), (box[1], sy, sy + sh, box[1] + box[3])
    left, right, top, bottom = xs[1] - xs[0], xs[3] - xs[2], ys[1] - ys[0], ys[3] - ys[2]
    tx, ty = (x, x + left, x + w - right, x + w), (y, y + top, y + h - bottom, y + h)
    out = f'<defs><g id="slice{count}">{body}</g></defs>'
    for i in range(3):
        for j in range(3):
            if tx[i + 1] > tx[i] and ty[j + 1] > ty[j]:
                out += (f'<svg x="{tx[i]:g}" y="{ty[j]:g}" width="{tx[i + 1] - tx[i]:g}" height="{ty[j + 1] - ty[j]:g}" preserveAspectRatio="none" '
                        f'viewBox="{xs[i]:g} {ys[j]:g} {xs[i + 1] - xs[i]:g} {ys[j + 1] - ys[j]:g}"><use href="#slice{count}"/></svg>')
    return out
