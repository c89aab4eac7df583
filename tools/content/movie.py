"""Single drawings taken out of the libraries of data/art."""
import json
import pathlib
import re
import xml.etree.ElementTree as xml
from functools import lru_cache

import picture

ART = pathlib.Path(__file__).resolve().parents[2] / "data/art"
SVG = "{http://www.w3.org/2000/svg}"
xml.register_namespace("", SVG[1:-1])


@lru_cache(None)
def index():
    """Names of drawings: where they are and how large."""
    return {name: dict(entry, file=ART / library / entry["file"]) for library in ("toolkit", "screens")
            for name, entry in json.loads((ART / library / "index.json").read_text()).items()}


@lru_cache(None)
def parts(file):
    root = xml.parse(file).getroot()
    return {e.get("id"): e for e in root.iter() if e.get("id")}


def text(element):
    return re.sub(r' xmlns(:\w+)?="[^"]*"', "", xml.tostring(element, "unicode")).strip()


def needed(file, symbol):
    """The symbol and all it refers to, as definitions."""
    known, found, wanted = parts(file), {}, [symbol]
    while wanted:
        name = wanted.pop()
        if name in found:
            continue
        found[name] = text(known[name])
        wanted += [a or b for a, b in re.findall(r'url\(#([^)]+)\)|href="#([^"]+)"', found[name])]
    inner = {n for n in found for other, t in found.items() if other != n and f'id="{n}"' in t}
    return "<defs>" + "".join(t for n, t in found.items() if n not in inner) + "</defs>"


def drawing(entry):
    """What the name stands for, as SVG text."""
    if "symbol" not in entry:
        return "".join(text(child) for child in xml.parse(entry["file"]).getroot())
    return needed(entry["file"], entry["symbol"]) + f'<use href="#{entry["symbol"]}"/>'


def box(art):
    """The visible part, found roughly first."""
    x, y, dx, dy = picture.bounds(art, (-700, -700, 4000, 4000), 0.07)
    scale = min(4, 400 / max(dx, dy))
    return picture.bounds(art, (x - 16, y - 16, dx + 32, dy + 32), scale)


def write(path, body, view):
    path.parent.mkdir(parents=True, exist_ok=True)
    frame = " ".join(f"{v:.1f}".removesuffix(".0") for v in view)
    path.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{frame}">\n{body}\n</svg>\n')
