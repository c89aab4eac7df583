"""What the games share: files of symbols, parts that are turned and stretched, clips, letters as shapes, and keys."""
from art.casino.glyphs import GLYPHS
from art.shared import symbols
from art.shared.pen import *
from art.shared.symbols import field


class Art(FineArt):
    def use(self, part, x=0, y=0, sx=1.0, sy=None, turn=0, name=None, **kw):
        """A part of the file, placed anew: turned and stretched round its own (0, 0)."""
        sy = sx if sy is None else sy
        at = f"translate({n2(x)} {n2(y)})" if x or y else ""
        at += f" rotate({n2(turn)})" if turn else ""
        at += "" if sx == sy == 1 else f" scale({n3(sx)})" if sx == sy else f" scale({n3(sx)} {n3(sy)})"
        kw = dict({"data-name": name} if name else {}, **({"transform": at.strip()} if at else {}), **kw)
        self.out.append(f'<use href="#{part}"' + "".join(f' {k.replace("_", "-")}="{n(v)}"' for k, v in kw.items()) + "/>")


def n3(v):
    return f"{v:.3f}".rstrip("0").rstrip(".") or "0"


class Lib:
    """One file of symbols. Each begins at (0, 0) and has exactly its size, unless it is kept as drawn."""

    def __init__(self, file, ground="#CDBFE4", width=1100):
        self.file, self.ground, self.width = file, ground, width
        self.head, self.items, self.names = Art(0, 0, 1, 1), [], []

    def pen(self, seed=1):
        a = Art(0, 0, 1, 1, seed)
        a.defs, a.known = self.head.defs, self.head.known
        return a

    def part(self, name, draw):
        """Something that symbols use; the program doesn't know it."""
        a = self.pen()
        draw(a)
        self.head.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(a.out)}</symbol>')

    def symbol(self, name, w, h, draw, keep=None, box=True, also=(), **attrs):
        """keep: x and y of the drawing's corner when (0, 0) lies elsewhere. box: an unseen box gives it its size."""
        a = self.pen()
        x, y = keep or (0, 0)
        if "data_slice" in attrs:
            a.open(data_slice=attrs.pop("data_slice"))
            draw(a)
            a.close()
        else:
            if box:
                a.rect(x, y, w, h, "#FFFFFF", fill_opacity=0, pointer_events="none")
            draw(a)
        self._add(name, w, h, "".join(a.out), keep, also, attrs)

    def clip(self, name, w, h, total, keys, keep=None, box=True, also=(), listed=True, **attrs):
        """keys: (frame, draw) or (frame, draw, tween) or (frame, draw, tween, label)."""
        a = self.pen()
        x, y = keep or (0, 0)
        frames(a, keys, (lambda a: a.rect(x, y, w, h, "#FFFFFF", fill_opacity=0, pointer_events="none")) if box else None)
        self._add(name, w, h, "".join(a.out), keep, also, dict(data_frames=total, **attrs), listed)

    def _add(self, name, w, h, body, keep, also, attrs, listed=True):
        text = "".join(f' {k.replace("_", "-")}="{v}"' for k, v in attrs.items())
        self.head.defs.append(f'<symbol id="{name}" overflow="visible"{text}>{body}</symbol>')
        if not listed:      # only a part of others
            return
        self.items.append((name, *(keep or (0, 0)), w, h))
        for k in (name, *also):
            self.name(k, name, w, h, bool(keep))

    def name(self, name, symbol, w, h, keep=False, file=None):
        self.names.append((name, file or self.file, symbol, w, h, keep))

    def save(self):
        """A browser shows the symbols as a sheet. Scripts of other folders that borrow a drawing don't list it."""
        for row in self.names:
            symbols.entry(*row)
        x, y, row, out = 14.0, 14.0, 0.0, []
        for name, bx, by, w, h in self.items:
            if x + w > self.width - 10 and x > 14:
                x, y, row = 14.0, y + row + 16, 0.0
            out.append(f'<use href="#{name}" transform="translate({n(round(x - bx, 1))} {n(round(y - by, 1))})"/>')
            x, row = x + w + 16, max(row, h)
        self.head.box = (0, 0, self.width, round(y + row + 14))
        self.head.out = ['<g id="sheet">', f'<rect width="{self.width}" height="{self.head.box[3]}" fill="{self.ground}"/>', *out, "</g>"]
        self.head.save(f"{symbols.folder}/{self.file}")


def frames(a, keys, first=None):
    for i, (frame, draw, *more) in enumerate(keys):
        tween, label = (*more, None, None)[:2]
        a.open(data_frame=frame, **({"data_label": label} if label else {}), **({"data_tween": tween} if tween else {}), **({"display": "none"} if i else {}))
        if first:
            first(a)
        draw(a)
        a.close()


def clip(a, name, total, keys, **attrs):
    """A named clip inside a drawing."""
    a.open(data_name=name, data_frames=total, **attrs)
    frames(a, keys)
    a.close()


def place(a, name, x, y, w, h):
    """An unseen box: there the program puts something."""
    a.rect(x, y, w, h, "#FFFFFF", data_name=name, display="none")


def letters(text, size, gap=0.0):
    """The letters of Lato Black as shapes on a baseline: (letter, x, scale), and the width of all."""
    out, x, k = [], 0.0, size / 100
    for c in text:
        if c == " ":
            x += size * .22
            continue
        d, left, right = GLYPHS[c]
        out.append((c, x - left * k, k))
        x += (right - left) * k + size * .06 + gap
    return out, x - size * .06 - gap


def word(a, text, x, y, size, fill, gap=0.0, anchor=.5, hop=None, **kw):
    """Letters in one group; hop(i) moves and turns single ones: (dy, degrees)."""
    out, wide = letters(text, size, gap)
    a.open(fill=fill, **kw)
    for i, (c, at, k) in enumerate(out):
        dy, turn = hop(i) if hop else (0, 0)
        shape = f"letter{ord(c)}"
        if shape not in a.known:
            a.known[shape] = shape
            a.defs.append(f'<path id="{shape}" d="{GLYPHS[c][0]}"/>')
        a.use(shape, x - wide * anchor + at, y + dy, k, turn=turn)
    a.close()


LOOKS = ("up", "over", "down")


def key(a, w, h, colour, look, r=12, lip=4):
    """A key on its lip: over, lighter with a cream ring; down, sunk onto the lip. Answers how far it has sunk."""
    dark = mix(tone(colour, -.4), "#3A2468", .3)
    face = {"up": colour, "over": tone(colour, .14), "down": mix(tone(colour, -.08), "#3A2468", .14)}[look]
    y = lip - 1 if look == "down" else 0
    a.rect(0, lip, w, h - lip, dark, r=r)
    a.rect(0, y, w, h - lip, a.lin((0, mix(face, "#FFFFFF", .2 if look != "down" else .05)), (.55, face), (1, tone(face, -.06))), r=r)
    if look == "over":
        a.rect(1.2, y + 1.2, w - 2.4, h - lip - 2.4, "none", r=r - 1.2, stroke="#FFF8E6", stroke_width=2.4)
    elif look == "up":
        a.rect(r * .8, 2.2, w - r * 1.6, 2.4, "#FFFFFF", r=1.2, opacity=.5)
    return y


def keys(lib, name, w, h, colour, glyph, r=12, lip=4):
    """The three drawings X_Default, X_MouseOver, X_MouseDown; glyph(pen, middle x, middle y) draws on the key's face."""
    for suffix, look in zip(("Default", "MouseOver", "MouseDown"), LOOKS):
        def draw(a, look=look):
            y = key(a, w, h, colour, look, r, lip)
            glyph(a, w / 2, (h - lip) / 2 + y)
        lib.symbol(f"{name}_{suffix}", w, h, draw)


def save_svg(file, w, h, draw, seed=1, x=0, y=0):
    a = Art(x, y, w, h, seed)
    draw(a)
    a.save(file)
    return a
