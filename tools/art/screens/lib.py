"""What the scripts of this folder share: a file of symbols with a sheet to look at, and the index of all names.

Colours, tones and shapes come from ../make/kit.py; short icons are written as in ../make/icons.py.
"""
import json
import pathlib
import re
import sys

sys.dont_write_bytecode = True
TOOLS = pathlib.Path(__file__).resolve().parent.parent
SCREENS = TOOLS.parents[1] / "data/art/screens"
sys.path.insert(0, str(TOOLS / "make"))
from kit import *  # noqa: E402,F403
from kit import CREAM, INK, LILAC, PLUM8, n, sparkle  # noqa: E402
import icons  # noqa: E402
import kit  # noqa: E402

INDEX = {}
BOXES = {}
MORE = dict(A="#FF9A57", J="#8A5A3C", Q="#F6C3A0", U="#4E7BC9", X=INK, Z="#6FCBF2", M="#A98BF0", I="#FFFFFF", S="#D8CDEB")
icons.COLOURS.update(MORE)


class Art(kit.Art):
    """The pen of the kit, with stops set to a thousandth."""

    def _grad(self, kind, attrs, stops):
        body = "".join(f'<stop offset="{o:.3g}" stop-color="{c}"' + (f' stop-opacity="{op[0]:.3g}"' if op else "") + "/>" for o, c, *op in stops)
        key = (kind, attrs, body)
        if key not in self.known:
            self.known[key] = f"p{len(self.known) + 1}"
            self.defs.append(f'<{kind} id="{self.known[key]}"{attrs}>{body}</{kind}>')
        return f"url(#{self.known[key]})"


def ellipse(x, y, rx, ry):
    return f"M{x - rx:g} {y:g}a{rx:g} {ry:g} 0 1 0 {2 * rx:g} 0a{rx:g} {ry:g} 0 1 0 {-2 * rx:g} 0Z"


def heart(x, y, r):
    q = lambda *p: " ".join(f"{(x, y)[i % 2] + v * r:.1f}" for i, v in enumerate(p))  # noqa: E731
    return f"M{q(0, 1)}C{q(-1.5, 0, -1.05, -.9, -.54, -.9)}Q{q(-.17, -.9, 0, -.54)}Q{q(.17, -.9, .54, -.9)}C{q(1.05, -.9, 1.5, 0, 0, 1)}Z"


SHORT = dict(o=icons.circle, b=icons.box, s=sparkle, t=icons.star, e=ellipse, h=heart)


def ico(text):
    """A drawing from its short text: shapes parted by "|", each a colour letter (capital: filled; small, with a width: a line) or
    #RRGGBB (with :width for a line), then path data, in which o(x,y,r) is a circle, e(x,y,rx,ry) an ellipse, b(x,y,w,h,r) a box,
    s(x,y,r) a sparkle, t(x,y,r) a star and h(x,y,r) a heart. Or the name of an icon of icons.py."""
    out = ""
    for shape in icons.ICONS.get(text, text).split("|"):
        head, d = shape.strip().split(" ", 1)
        d = re.sub(r"([obsteh])\(([^)]*)\)", lambda m: SHORT[m[1]](*map(float, m[2].split(","))), d)
        d = re.sub(r"(\.\d*?)0+(?=\D|$)", lambda m: m[1] if m[1] != "." else "", d)
        line = head[8:] if head[0] == "#" else "" if head[0].isupper() else head[1:]
        colour = head[:7] if head[0] == "#" else icons.COLOURS[head[0].upper()]
        out += (f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{line}" stroke-linecap="round" stroke-linejoin="round"/>' if line
                else f'<path d="{d}" fill="{colour}"/>')
    return out


def put(a, text, x=0, y=0, k=1.0, turn=0, **kw):
    a.open(transform=f"translate({n(float(x))} {n(float(y))})" + (f" rotate({turn})" if turn else "") + (f" scale({k:g})" if k != 1 else ""), **kw)
    a.raw(ico(text))
    a.close()


def entry(name, file, symbol=None, w=0, h=0, keep=False):
    assert name not in INDEX, f"{name} twice"
    INDEX[name] = {"file": file, **({"symbol": symbol} if symbol else {}), "width": round(w, 1), "height": round(h, 1), **({"keep": True} if keep else {})}


def point(name, file, symbol, w, h, keep=False):
    """A name that an existing drawing already fills; file is relative to the art folder."""
    entry(name, "../" + file, symbol, w, h, keep)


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
        if keep:
            BOXES[f"{self.file}#{name}"] = box
        if index:
            for k in (name, *also):
                entry(k, self.file, name, box[2], box[3], keep)

    def save(self, root=None):
        if root:  # one of the symbols is the picture of the file
            x, y, w, h = dict(self.items)[root]
            s = Art(x, y, w, h)
            s.defs = self.head.defs
            s.raw(f'<use href="#{root}"/>')
            return s.save(f"screens/{self.file}")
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
        s.save(f"screens/{self.file}")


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


def save_index():
    (TOOLS / "screens/boxes.json").write_text("{\n" + ",\n".join(f" {json.dumps(k)}: {json.dumps(v)}" for k, v in sorted(BOXES.items())) + "\n}\n")
    rows = ",\n".join(f' {json.dumps(k)}: {json.dumps(v)}' for k, v in sorted(INDEX.items(), key=lambda e: (e[1]["file"], e[0].lower())))
    (SCREENS / "index.json").write_text("{\n" + rows + "\n}\n")
