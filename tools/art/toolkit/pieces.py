"""What the drawings of this library share: the file of symbols, the index, and the forms of keys, discs and tiles."""
from art.shared import symbols
from art.shared.pen import *
from art.shared.icons import ico

THREE = ("up", "over", "down")
# Labels on these are white, so the faces are a little deeper than the pure colours.
FIRE, VIOLET, GREY, BLUE, PINE, MID = "#EA5C3A", "#6C52AE", "#877CA6", "#3580BC", "#2A8A60", "#8C78C0"
SILVER = "#D2C7EA"


class Library:
    """A file of symbols. Each starts at (0, 0) and fills its size exactly, or is listed with keep."""

    def __init__(self, file, width=820):
        self.file, self.width = file, width
        self.art, self.sheet = Art(0, 0, width, 100, 5), []

    def symbol(self, name, w, h, draw, grid=None, listed=True, box=False, **more):
        """box: an unseen box gives a drawing its size that does not fill it."""
        a = Art(0, 0, w, h, len(self.sheet) + 3)
        a.defs, a.known = self.art.defs, self.art.known
        if box:
            a.rect(0, 0, w, h, "#FFFFFF", fill_opacity=0)
        if grid:
            left, top, right, bottom = grid
            a.open(data_slice=f"{n(left)} {n(top)} {n(w - left - right)} {n(h - top - bottom)}")
        draw(a)
        if grid:
            a.close()
        self.art.out.append(f'<symbol id="{name}" overflow="visible">' + "\n".join(a.out) + "</symbol>")
        self.sheet.append((name, w, h, more.get("keep")))
        if listed:
            self.name(name, name, w, h, **more)

    def name(self, name, symbol, w, h, **more):
        """The symbol under another name, at a size of its own."""
        symbols.INDEX[name] = dict(file=self.file, symbol=symbol, width=w, height=h, **more)

    def texture(self, name, symbol, w, h):
        self.name(name, symbol, w, h, design=[w, h])

    def save(self):
        """The file shows its symbols as a sheet to a browser."""
        big = max(max(w, h) for _, w, h, _ in self.sheet)
        k = min(1, 150 / big) if big > 400 else 1
        uses, x, y, row = [], 14, 14, 0
        for name, w, h, keep in self.sheet:
            if x + w * k > self.width - 10 and x > 14:
                x, y, row = 14, y + row + 14, 0
            left, top = (x + w * k / 2, y + h * k / 2) if keep else (x, y)
            uses.append(f'<use href="#{name}" transform="translate({n(float(left))} {n(float(top))})' + (f' scale({k:.3f})' if k < 1 else "") + '"/>')
            x, row = x + w * k + 14, max(row, h * k)
        self.art.box = (0, 0, self.width, round(y + row + 14))
        self.art.defs += self.art.out
        self.art.out = ['<g id="sheet">', f'<rect width="{self.width}" height="{self.art.box[3]}" fill="#BFAFDC"/>', *uses, "</g>"]
        self.art.save(f"toolkit/{self.file}")


def plate(x, y, w, h, top, bottom=None):
    """A box whose upper and lower corners differ."""
    t, b = top, top if bottom is None else bottom
    q = lambda r, dx, dy: f"a{n(float(r))} {n(float(r))} 0 0 1 {n(float(dx))} {n(float(dy))}" if r else ""  # noqa: E731
    return (f"M{n(float(x + t))} {n(float(y))}H{n(float(x + w - t))}{q(t, t, t)}V{n(float(y + h - b))}{q(b, -b, b)}"
            f"H{n(float(x + b))}{q(b, -b, -b)}V{n(float(y + t))}{q(t, t, -t)}Z")


def key(a, w, h, c, s, r=8, lip=3, u=1):
    """A lacquered key on its lip. u: what one pixel of the classic stage measures here."""
    lower = mix(tone(c, -.42), DUSK, .25)
    c = {"up": c, "over": c, "down": mix(tone(c, -.1), DUSK, .2)}[s]
    y = lip - u if s == "down" else 0
    a.path(plate(0, 0, w, h, r, r + 1.5 * u), lower)
    a.path(plate(0, y, w, h - lip, r, r), a.lin((0, mix(c, "#FFFFFF", .06 if s == "down" else .2)), (.5, c), (1, c)))
    if s == "over":
        a.path(plate(1.4 * u, 1.4 * u, w - 2.8 * u, h - lip - 2.8 * u, r - 1.4 * u), "none", stroke="#FFF8E6", stroke_width=1.8 * u)
    elif s == "up":
        a.rect(r * .8, 1.5 * u, w - r * 1.6, 1.6 * u, "#FFFFFF", r=.8 * u, opacity=.45)


def key_grid(r, lip, u=1):
    return r + 1, r + lip - u, r + 1, r + lip


def disc(a, size, c, s, glyph, k=.62, u=1):
    """A round key, size across, with an icon of the icon set or a text."""
    r = size / 2
    a.circ(r, r, r, mix(tone(c, -.42), DUSK, .25))
    c = {"up": c, "over": tone(c, .12), "down": mix(tone(c, -.1), DUSK, .2)}[s]
    lip = (2 if r > 10 else 1.5) * u
    y = r + (lip / 2 - .3 * u if s == "down" else -lip / 2)
    a.circ(r, y, r - lip / 2 - (0 if s != "down" else .3 * u), a.lin((0, mix(c, "#FFFFFF", .06 if s == "down" else .2)), (.6, c)))
    if s == "over":
        a.circ(r, y, r - lip / 2 - 1.3 * u, "none", stroke="#FFF8E6", stroke_width=1.6 * u)
    if len(glyph) == 1:
        a.text(r, y + size * .255, glyph, size * .74, CREAM, 900)
    else:
        a.open(transform=f"translate({n(float(r))} {n(float(y))}) scale({k * size / 34:.3f})")
        a.raw(ico(glyph))
        a.close()


def states(a, draw, names=("up", "over", "down", "hit"), **kw):
    """A four-state button."""
    a.open(data_button="true", data_frames=len(names), **kw)
    for k, s in enumerate(names):
        a.open(data_frame=k + 1, data_label=s, **({"display": "none"} if k else {}))
        draw(s)
        a.close()
    a.close()


def tile(a, w, h, s, r=8):
    """A flat tile for an icon."""
    a.rect(0, 0, w, h, {"up": PLUM5, "over": PLUM7, "down": GOLD}[s], r=r)
    if s == "over":
        a.rect(1, 1, w - 2, h - 2, "#FFF8E6", r=r - 1)
        a.rect(2.6, 2.6, w - 5.2, h - 5.2, "#8E76CC", r=r - 2.6)
    else:
        a.rect(1.6, 1.6, w - 3.2, h - 3.2, PLUM6 if s == "up" else PLUM9, r=r - 1.6)
