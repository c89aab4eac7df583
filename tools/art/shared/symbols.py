"""Files of symbols with a sheet to look at, and the names under which the program asks for them.

Everything goes into the folder of data/art that is being drawn (draw.py says which). index.json gives for each name the file, the symbol in
it (none: the whole file), its size, and "keep" where the drawing's own origin must stay.
"""
import json
import re

from art.shared import files, icons
from art.shared.pen import *
from art.shared.icons import ellipse, heart, ico, put

Art = FineArt
folder = ""
INDEX = {}


def begin(name):
    """The folder of data/art that comes next."""
    global folder
    folder = name
    INDEX.clear()


def finish(whole=True):
    """Writes the names of the folder; if only some of its scripts drew, the others' stay."""
    known = files.where(f"{folder}/index.json")
    rows = (json.loads(known.read_text()) if known.exists() and not whole else {}) | INDEX
    if rows:
        lines = [f" {json.dumps(k)}: {json.dumps(v)}" for k, v in sorted(rows.items(), key=lambda e: (e[1]["file"], e[0].lower()))]
        files.write(f"{folder}/index.json", "{\n" + ",\n".join(lines) + "\n}\n")


def entry(name, file, symbol=None, w=0, h=0, keep=False):
    assert name not in INDEX, f"{name} twice"
    INDEX[name] = {"file": file, **({"symbol": symbol} if symbol else {}), "width": round(w, 1), "height": round(h, 1), **({"keep": True} if keep else {})}


def point(name, file, symbol, w, h, keep=False):
    """A name that a drawing of another folder fills; file is below data/art."""
    entry(name, "../" + file, symbol, w, h, keep)


def icon(name, size=32):
    """A name that an icon of ui/icons.svg serves."""
    return lambda k: point(k, "ui/icons.svg", name, size, size, True)


def field(a, name, box, size, fill, text="", weight=700, anchor="start", **kw):
    """A text field: box is x y width height; the baseline is set as the program sets a single line."""
    x, y, w, h = box
    at = {"start": x + 2, "middle": x + w / 2, "end": x + w - 2}[anchor]
    a.text(at, y + size * .98 + 1.5, text, size, fill, weight, anchor, data_name=name, data_box=" ".join(n(float(v)) for v in box), **kw)


def hit(a, x, y, w, h, name="hitBox"):
    a.rect(x, y, w, h, "#FFFFFF", data_name=name, display="none")


class Lib:
    """One SVG file of symbols."""

    def __init__(self, file, width=960, ground=PLUM8, ink=LILAC, zoom=1):
        self.file, self.width, self.ground, self.ink, self.zoom = file, width, ground, ink, zoom
        self.head = Art(0, 0, 1, 1, 5)
        self.items = []

    def pen(self, seed=1):
        a = Art(0, 0, 1, 1, seed)
        a.defs, a.known = self.head.defs, self.head.known
        return a

    def symbol(self, name, box, draw, keep=False, index=True, also=(), **attrs):
        """box: x y w h of the drawing; draw(pen) or the short text of an icon."""
        a = self.pen()
        if isinstance(draw, str):
            a.raw(ico(draw))
        else:
            draw(a)
        self._add(name, box, "".join(a.out), attrs, keep, index, also)

    def clip(self, name, box, total, keys, keep=False, index=True, also=(), **attrs):
        """keys: (frame, label, draw) or (frame, label, draw, tween)."""
        a = self.pen()
        frames(a, keys)
        self._add(name, box, "".join(a.out), dict(data_frames=total, **attrs), keep, index, also)

    def button(self, name, box, draw, labels=("up", "over", "down", "disabled"), **kw):
        self.clip(name, box, len(labels), [(i + 1, s, lambda a, s=s: draw(a, s)) for i, s in enumerate(labels)], **kw)

    def _add(self, name, box, body, attrs, keep, index, also):
        if "data_slice" in attrs and "data_frames" not in attrs:
            body = f'<g data-slice="{attrs.pop("data_slice")}">{body}</g>'
        text = "".join(f' {k.replace("_", "-")}="{v}"' for k, v in attrs.items())
        self.head.defs.append(f'<symbol id="{name}" overflow="visible"{text}>{body}</symbol>')
        self.items.append((name, box))
        if index:
            for k in (name, *also):
                entry(k, self.file, name, box[2], box[3], keep)

    def save(self, root=None):
        if root:  # one of the symbols is the picture of the file
            x, y, w, h = dict(self.items)[root]
            s = Art(x, y, w, h)
            s.defs = self.head.defs
            s.raw(f'<use href="#{root}"/>')
            return s.save(f"{folder}/{self.file}")
        x, y, row, out = 16.0, 16.0, 0.0, []
        k = self.zoom
        for name, box in self.items:
            bx, by, w, h = (v * k for v in box)
            cell = max(w, 5.1 * len(name))
            if x + cell > self.width - 16 and x > 16:
                x, y, row = 16.0, y + row + 30, 0.0
            at = f'{n(round(x + (cell - w) / 2 - bx, 1))} {n(round(y - by, 1))}'
            out.append(f'<use href="#{name}" transform="translate({at}){f" scale({k})" if k != 1 else ""}"/>')
            out.append(f'<text x="{n(round(x + cell / 2, 1))}" y="{n(round(y + h + 13, 1))}" font-family="Lato" font-size="9" text-anchor="middle" fill="{self.ink}">{name}</text>')
            x, row = x + cell + 16, max(row, h)
        s = Art(0, 0, self.width, round(y + row + 28))
        s.defs = self.head.defs
        s.open(id="sheet")
        s.rect(0, 0, self.width, round(y + row + 28), self.ground)
        s.raw("\n".join(out))
        s.close()
        s.save(f"{folder}/{self.file}")


def frames(a, keys):
    for i, (frame, label, draw, *tween) in enumerate(keys):
        a.open(data_frame=frame, **({"data_label": label} if label else {}), **({"data_tween": tween[0]} if tween and tween[0] else {}),
               **({"display": "none"} if i else {}))
        draw(a)
        a.close()


def clip(a, name, total, keys, **attrs):
    """A named clip inside a drawing."""
    a.open(data_name=name, data_frames=total, **attrs)
    frames(a, keys)
    a.close()


def key(a, s, w, h, c, ink=CREAM, name="label", size=15, text="", box=None):
    """A key on its lip, with a text field."""
    if s == "hit":
        return a.rect(-6, -6, w + 12, h + 12, "#FFFFFF")
    q = {"up": c, "over": tone(c, .16), "down": mix(c, DUSK, .2)}[s]
    d = 2 if s == "down" else 0
    a.rect(0, 2, w, h - 2, mix(tone(q, -.4), DUSK, .25), r=12)
    a.rect(0, d, w, h - 4 - d / 2, a.lin((0, mix(q, "#FFFFFF", .2)), (.5, q)), r=12)
    a.rect(8, d + 1.6, w - 16, 1.8, "#FFFFFF", r=.9, opacity=.5)
    if s == "over":
        a.rect(1, 1, w - 2, h - 6, "none", r=11, stroke=CREAM, stroke_width=1.6, opacity=.85)
    if name:
        bx = box or (8, (h - 4 - size * 1.5) / 2 + d, w - 16, size * 1.5)
        field(a, name, bx, size, ink, text, 900, "middle")
