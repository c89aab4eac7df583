"""People of the town: dressed from the avatar kit, and their portraits, one file each: Figure_NAME (stands on 0, 0), Head_NAME (96 square)
and Half_NAME (180 x 220).

Somebody is a dict: id, name, body, hair, colour, skin, eye, feat (head, eyes, brows, nose, mouth; head 0 is the beard, which stands in for
one), clothes, extra, pose, tint (of the portraits), near and half (how large head and half portrait show: much hair and high hats need room).
"""
import json
import re

from art.avatar import figures as avatar
from art.shared import files, icons
from art.shared.symbols import *

PRE = avatar.COLOURS["presets"]
REST = {"mouth": "rest", "eyes": "open", "brows": "rest"}


def dressed(p, clothes=None):
    """What avatar.figure() takes."""
    b, k = p["body"], p["body"][0]
    head, eye, brow, nose, mouth = p["feat"]
    items = [f"{b}/body_001", f"{b}/{k}head_{head:03}" if head else "male/beard_001", f"{b}/{k}eye_{eye:03}", f"{b}/{k}eyebrow_{brow:03}", f"{b}/nose_{nose:03}",
             f"{b}/mouth_{mouth:03}", f"{b}/hair_{p['hair']}"]
    hair = PRE["hair"][p["colour"]]
    brows = "#%02X%02X%02X" % tuple(round(int(hair[i:i + 2], 16) * .72) for i in (1, 3, 5))
    return dict(body=b, items=items + ["male/" + i for i in p.get("extra", [])] + ["clothes/" + c for c in clothes or p["clothes"]],
                look=dict(skin=PRE["skin"][p["skin"]], hair=hair, eye=PRE["eye"][p["eye"]], brow=brows))


def figure(p, view=3, pose=None, face=None):
    """A figure as movies can show it: without masks, so whoever wears a hat wears short hair. The hand that talks is empty."""
    look = dressed(p, [c for c in p["clothes"] if c != "coffee_001"])
    return plain(avatar.figure(look, view, *(pose or p.get("pose", ("talk", 160))), face=face))


def plain(svg):
    svg = re.sub(r"<mask.*?</mask>", "", svg, flags=re.S)
    svg = re.sub(r' mask="[^"]*"', "", svg)
    svg = re.sub(r'(<[^>]*?) (?:id|data-[a-z]+|overflow|style|class)="[^"]*"', r"\1", svg)
    return re.sub(r"\)(rotate|scale)", r") \1", svg)


def stand(a, p):
    a.raw(figure(p, face=REST))


def portraits(p, stand=stand):
    name, c, near, half_ = p["id"], p["tint"], p.get("near", 1.36), p.get("half", 1.36)
    L = Lib(f"{name}.svg", 420)
    L.symbol("Figure_" + name, (-50, -190, 100, 195), lambda a: (a.ell(0, 0, 26, 6, INK, opacity=.3), stand(a, p)), keep=True)

    def head(a):
        a.rect(-48, -48, 96, 96, a.lin((0, "#35245F"), (.55, "#8A3F8C"), (1, "#F2907C")), r=16)
        a.open(clip_path=a.clip(icons.box(-48, -48, 96, 96, 16)))
        a.glow(0, 4, 60, None, lit(c, .4), .75)
        a.raw(f'<use href="#Figure_{name}" transform="translate(0 {n(round(1 + 150 * near, 1))}) scale({near})"/>')
        a.close()

    def half(a):
        a.path("M-78 10V-110Q-78 -190 0 -190T78 -110V10Z", a.lin((0, "#2A1F5C"), (.5, "#8A3F8C"), (.85, "#E8747C"), (1, "#FFB07C")))
        a.circ(34, -128, 30, lit(c, .5), opacity=.5)
        for x, y in ((-58, -120), (-40, -160), (8, -178), (60, -84), (-64, -70)):
            a.path(sparkle(x, y, 4), "#FFF1D6", opacity=.8)
        cut = a.clip("M-96 -230H96V-4Q96 10 78 10H-78Q-96 10 -96 -4Z")
        a.raw(f'<g clip-path="{cut}"><use href="#Figure_{name}" transform="translate(4 {n(round(4 + 98.5 * half_, 1))}) scale({round(1.368 * half_, 2)})"/></g>')
        a.rect(-82, 4, 164, 9, mix(c, DUSK, .35), r=4.500)
        a.rect(-82, 3, 164, 5, c, r=2.500)
    L.symbol("Head_" + name, (-48, -48, 96, 96), head, keep=True)
    L.symbol("Half_" + name, (-90, -205, 180, 220), half, keep=True)
    L.save()


def worn(p, clothes=None):
    who = dressed(p, clothes)
    return {"body": who["body"], "items": who["items"], "colours": who["look"]}


def tell(file, people, stand=stand):
    """Draws everybody, and writes down who they are: data/art/people/FILE.json."""
    rows = []
    for p in people:
        portraits(p, stand)
        rows.append({**{k: p[k] for k in ("id", "user", "name", "job", "about", "where") if k in p}, "portraits": {k.lower(): f"{k}_{p['id']}" for k in ("Figure", "Head", "Half")},
                     "look": worn(p), **{k: p[k] for k in ("habits", "greetings", "quest") if k in p}, **({"runway": {"theme": p["theme"], **worn(p, p["runway"])}} if "runway" in p else {})})
    files.write(f"people/{file}.json", json.dumps(rows, indent=1, ensure_ascii=False) + "\n")
