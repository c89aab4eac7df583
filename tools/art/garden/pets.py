"""Critters that somebody keeps: they sit beside his feet, as clothes do on the rest of him. (0, 0) is between his feet."""
import re

from art.garden.lively import *
from art.garden import critters
from art.shared import stills
from content.hatchlings import LOOKS, PETS

VIEWS = ("left", "left34", "front", "right34", "right", "back")
BESIDE, SCALE = 46, .5


def draw():
    for kind, look in [(kind, look) for kind in PETS for look in LOOKS]:
        folder = I / f"avatars/clothes/pet_{kind}{LOOKS[look]}"
        a = critters.critter(kind, look)
        x, y, w, h, still = stills.still(a.text_of(a.flat))
        still = re.sub(r'<(ellipse|circle) [^>]*pointer-events="none"[^>]*/>', "", still)  # its glow and shadow
        frames = ""
        for i, view in enumerate(VIEWS, 1):
            side = -1 if view.startswith("right") else 1
            hidden = ' display="none"' if i > 1 else ""
            own = re.sub(r'(\bid="|url\(#|href="#)', rf"\g<1>v{i}", still)
            frames += f'<g data-frame="{i}" data-label="{view}"{hidden}><g transform="translate({BESIDE * side} 0) scale({SCALE})">{own}</g></g>\n'
        write(folder / "pet.svg", f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="-80 -80 160 90">\n<g id="part" data-frames="6">\n{frames}</g>\n</svg>\n')
        write(folder / "item.svg", (EGGS / f"hatchling_{kind}/hatch{look}/item.svg").read_text())
        write(folder / "item.xml", '<item>\n  <part category="base_marker" layer="-8" foreshorten="false"><view source="pet"/></part>\n</item>\n')
