"""Colours, tones, the pen, and shapes that every script draws with. The colours are those of client/ui/Colors.h."""
import colorsys
import math
import random
import re

from art.shared import files

PALETTE = {name: "#" + rgb for name, rgb in
           re.findall(r"(\w+) = 0x([0-9A-F]{6});", (files.PROJECT / "client/ui/Colors.h").read_text())}


def named(names):
    return [PALETTE[name] for name in names.split()]


INK, PLUM9, PLUM8, PLUM7, PLUM6, PLUM5 = named("Ink PlumDeep Plum PlumLight VioletDeep VioletLight")
LILAC, CREAM, PAPER, GLOW = named("Lilac Cream Paper Glow")
CORAL, GOLD, GOLD_L, GOLD_D, GEM, GEM_D = named("Coral Gold GoldLight GoldDark Teal TealDark")
LEAF, LEAF_D, ROSE, ROSE_D = named("Leaf LeafDark Rose RoseDark")
MIST, SNOW, CORAL_L, CORAL_D, GEM_L = "#ECE4FA", "#FFFAF0", "#FF9A7C", "#D9532F", "#9DF3E6"
LEAF_L, ROSE_L = "#8FE3A6", "#FF7F98"
DUSK = "#3A2468"
DUSK_SKY = ((0, "#1E1648"), (.35, "#45297A"), (.6, "#8A3F8C"), (.82, "#DD6B7C"), (1, "#FFB07C"))


def mix(a, b, t):
    pa = [int(a[i:i + 2], 16) for i in (1, 3, 5)]
    pb = [int(b[i:i + 2], 16) for i in (1, 3, 5)]
    return "#" + "".join(f"{round(x + (y - x) * t):02X}" for x, y in zip(pa, pb))


def shade(c, t=.28):
    return mix(c, "#2A1656", t)


def lit(c, t=.3):
    return mix(tone(c, t * .55), "#FFDFA0", t * .5)


def tone(c, t):
    """The same hue lighter (t above 0) or darker (below): for the states of controls."""
    h, l, s = colorsys.rgb_to_hls(*(int(c[i:i + 2], 16) / 255 for i in (1, 3, 5)))
    l = l + (1 - l) * t if t > 0 else l * (1 + t)
    return "#" + "".join(f"{round(v * 255):02X}" for v in colorsys.hls_to_rgb(h, l, s))


# The sister world at two in the morning: what is plum or violet elsewhere is blue and green there, by its lightness. Gold and red stay.
NIGHT = ((0, "#03101A"), (.17, "#071B2A"), (.2, "#0A2233"), (.27, "#0C2C3B"), (.37, "#0E3A44"), (.45, "#1D5763"), (.57, "#37808A"), (.82, "#B5DAD9"), (1, "#FFFFFF"))
SUNSET = {"#E08A7C": "#2B7A80", "#C46A86": "#1B4F5B"}  # the same for light that is gone by then


def by_night(text):
    """A colour, or all colours of a drawing's text."""
    def other(found):
        if found[0] in SUNSET:
            return SUNSET[found[0]]
        h, l, s = colorsys.rgb_to_hls(*(int(found[0][i:i + 2], 16) / 255 for i in (1, 3, 5)))
        if not .64 < h < .935 or s < .08:
            return found[0]
        k = next(k for k in range(1, len(NIGHT)) if l <= NIGHT[k][0])
        (low, one), (high, two) = NIGHT[k - 1], NIGHT[k]
        return mix(one, two, (l - low) / (high - low))
    return re.sub("#[0-9A-Fa-f]{6}", other, text)


def n(v):
    return f"{v:.1f}".rstrip("0").rstrip(".") if isinstance(v, float) else str(v)


class Art:
    """A drawing. box: x y width height of what is seen."""
    fine = False  # whether stops of gradients are set to a thousandth

    def __init__(self, x, y, w, h, seed=1):
        self.box = (x, y, w, h)
        self.defs, self.out, self.known = [], [], {}
        self.r = random.Random(seed)

    def raw(self, text):
        self.out.append(text)
        return self

    def tag(self, name, kw):
        attrs = "".join(f' {k.replace("_", "-")}="{n(v)}"' for k, v in kw.items() if v is not None)
        self.out.append(f"<{name}{attrs}/>")

    def rect(self, x, y, w, h, fill, r=0, **kw):
        self.tag("rect", dict(x=x, y=y, width=w, height=h, rx=r or None, fill=fill, **kw))

    def circ(self, x, y, r, fill, **kw):
        self.tag("circle", dict(cx=x, cy=y, r=r, fill=fill, **kw))

    def ell(self, x, y, rx, ry, fill, **kw):
        self.tag("ellipse", dict(cx=x, cy=y, rx=rx, ry=ry, fill=fill, **kw))

    def path(self, d, fill="none", **kw):
        self.tag("path", dict(d=d, fill=fill, **kw))

    def stroke(self, d, colour, width, **kw):
        self.tag("path", dict(d=d, fill="none", stroke=colour, stroke_width=width,
                              stroke_linecap="round", stroke_linejoin="round", **kw))

    def poly(self, pts, fill, **kw):
        self.tag("polygon", dict(points=" ".join(f"{n(float(x))},{n(float(y))}" for x, y in pts), fill=fill, **kw))

    def text(self, x, y, s, size, fill, weight=700, anchor="middle", **kw):
        attrs = "".join(f' {k.replace("_", "-")}="{n(v)}"' for k, v in kw.items())
        self.out.append(f'<text x="{n(x)}" y="{n(y)}" font-family="Lato" font-size="{n(size)}" font-weight="{weight}" '
                        f'text-anchor="{anchor}" fill="{fill}"{attrs}>{s}</text>')

    def open(self, **kw):
        attrs = "".join(f' {k.replace("_", "-")}="{n(v)}"' for k, v in kw.items())
        self.out.append(f"<g{attrs}>")

    def close(self):
        self.out.append("</g>")

    def key(self, frame, label=None, tween=None, first=False):
        """Opens a key frame; close() it."""
        self.open(data_frame=frame, **({"data_label": label} if label else {}), **({"data_tween": tween} if tween else {}),
                  **({} if first or frame == 1 else {"display": "none"}))

    def symbol(self, name, draw):
        """A part that is used several times."""
        keep, self.out = self.out, []
        draw(self)
        self.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(self.out)}</symbol>')
        self.out = keep

    def use(self, name, x=0, y=0, **kw):
        more = "".join(f' {k.replace("_", "-")}="{n(v)}"' for k, v in kw.items())
        if "transform" not in kw and (x or y):
            more += f' transform="translate({n(float(x))} {n(float(y))})"'
        self.out.append(f'<use href="#{name}"{more}/>')

    def _grad(self, kind, attrs, stops):
        at = (lambda v: f"{v:.3g}") if self.fine else (lambda v: n(float(v)))
        see = (lambda v: f"{v:.3g}") if self.fine else n2
        body = "".join(f'<stop offset="{at(o)}" stop-color="{c}"' + (f' stop-opacity="{see(op[0])}"' if op else "") + "/>" for o, c, *op in stops)
        key = (kind, attrs, body)
        if key not in self.known:
            self.known[key] = f"p{len(self.known) + 1}"
            self.defs.append(f'<{kind} id="{self.known[key]}"{attrs}>{body}</{kind}>')
        return f"url(#{self.known[key]})"

    def lin(self, *stops, across=False):
        """Top to bottom, or left to right, over the shape's own box."""
        return self._grad("linearGradient", "" if across else ' x1="0" y1="0" x2="0" y2="1"', stops)

    def rad(self, *stops):
        return self._grad("radialGradient", "", stops)

    def glow(self, x, y, rx, ry=None, colour=GLOW, a=.6):
        self.ell(x, y, rx, ry or rx, self.rad((0, colour, a), (.35, colour, a * .42), (1, colour, 0)), pointer_events="none")

    def clip(self, d):
        name = f"c{len(self.defs) + 1}"
        self.defs.append(f'<clipPath id="{name}"><path d="{d}"/></clipPath>')
        return f"url(#{name})"

    def svg(self, frames=None):
        x, y, w, h = self.box
        defs = f"<defs>{''.join(self.defs)}</defs>\n" if self.defs else ""
        return ("<svg" + (f' data-frames="{frames}"' if frames else "") + f' xmlns="http://www.w3.org/2000/svg" viewBox="{n(x)} {n(y)} {n(w)} {n(h)}">\n{defs}'
                + "\n".join(self.out) + "\n</svg>\n")

    def drawn(self):
        return len(self.out), len(self.defs)

    def by_night(self, since=(0, 0)):
        """What has been drawn since then."""
        for parts, first in ((self.out, since[0]), (self.defs, since[1])):
            parts[first:] = [by_night(part) for part in parts[first:]]
        self.known = {(name,): name for name in self.known.values()}  # gradients to come are others

    def save(self, file, frames=None):
        """frames: the file itself is a clip of so many."""
        files.write(file, self.svg(frames))


class FineArt(Art):
    """For small things: round edges are narrow, and a stop that is a tenth off shows."""
    fine = True


def n2(v):
    return f"{v:.2f}".rstrip("0").rstrip(".") or "0"


def arch(x, y, w, h):
    """A door or window opening with a round head: x, y is its top left, w x h its size."""
    return f"M{n(x)} {n(y + h)}V{n(y + w / 2)}A{n(w / 2)} {n(w / 2)} 0 0 1 {n(x + w)} {n(y + w / 2)}V{n(y + h)}Z"


def sparkle(x, y, s):
    k = s * .16
    return (f"M{n(x)} {n(y - s)}Q{n(x + k)} {n(y - k)} {n(x + s)} {n(y)}Q{n(x + k)} {n(y + k)} {n(x)} {n(y + s)}"
            f"Q{n(x - k)} {n(y + k)} {n(x - s)} {n(y)}Q{n(x - k)} {n(y - k)} {n(x)} {n(y - s)}Z")


def leaf(x, y, length, angle, fat=.34):
    """A pointed leaf from its stalk at x, y."""
    c, s = math.cos(angle), math.sin(angle)
    tip = (x + length * c, y + length * s)
    m = (x + length * .45 * c, y + length * .45 * s)
    w = length * fat
    a, b = (m[0] - s * w, m[1] + c * w), (m[0] + s * w, m[1] - c * w)
    return (f"M{x:.1f} {y:.1f}Q{a[0]:.1f} {a[1]:.1f} {tip[0]:.1f} {tip[1]:.1f}"
            f"Q{b[0]:.1f} {b[1]:.1f} {x:.1f} {y:.1f}Z")


def blossom(a, x, y, size, colour, stalk, ground):
    """A small flower on a stalk that bends up to it from the ground."""
    x, y = round(x), round(y)
    a.stroke(f"M{x} {y}Q{x + 4} {(y + ground) // 2} {x - 3} {ground}", stalk, 2)
    for i in range(5):
        t = math.tau * i / 5 - math.pi / 2
        a.circ(round(x + size * math.cos(t), 1), round(y + size * math.sin(t), 1), size * .8, colour)
    a.circ(x, y, size * .6, "#FFF1D6")


def bush(a, x, y, w, h, colour, count=26, flowers=None, bloom=1.0):
    """A round plant of three tones: dark mass, mid leaves, light leaves on the lamp side."""
    r = a.r
    for tone, k, part in ((shade(colour, .42), 1.0, .4), (colour, .86, .35), (mix(colour, "#BFE06A", .36), .62, .25)):
        d = ""
        for _ in range(int(count * part)):
            t, q = r.uniform(0, math.tau), math.sqrt(r.random()) * k
            px, py = x + math.cos(t) * q * w / 2, y - h / 2 + math.sin(t) * q * h / 2 - (1 - k) * h * .35
            s = h * r.uniform(.16, .24)
            d += f"M{px - s:.1f} {py:.1f}a{s:.1f} {s:.1f} 0 1 0 {2 * s:.1f} 0a{s:.1f} {s:.1f} 0 1 0 {-2 * s:.1f} 0"
        a.path(d, tone)
    d = ""
    for _ in range(int(count * .8)):  # single leaves, so that the mass does not look like a cloud
        t, q = r.uniform(0, math.tau), math.sqrt(r.random()) * .95
        d += leaf(x + math.cos(t) * q * w / 2, y - h / 2 + math.sin(t) * q * h / 2, max(5, h * .1), r.uniform(-2.6, -.5), .3)
    a.path(d, mix(colour, "#E2F08A", .5), opacity=.75)
    if flowers:
        for _ in range(int(count * .5)):
            t, q = r.uniform(0, math.tau), math.sqrt(r.random()) * .85
            a.circ(x + math.cos(t) * q * w / 2, y - h / 2 + math.sin(t) * q * h / 2, bloom * h * r.uniform(.05, .09), r.choice(flowers))


def smooth(points, closed=False):
    """A soft line through the points."""
    pts = [points[-1], *points, points[0], points[1]] if closed else [points[0], *points, points[-1]]
    d = f"M{pts[1][0]:.0f} {pts[1][1]:.0f}"
    for i in range(1, len(pts) - 2):
        p0, p1, p2, p3 = pts[i - 1:i + 3]
        d += (f"C{p1[0] + (p2[0] - p0[0]) / 6:.0f} {p1[1] + (p2[1] - p0[1]) / 6:.0f} "
              f"{p2[0] - (p3[0] - p1[0]) / 6:.0f} {p2[1] - (p3[1] - p1[1]) / 6:.0f} {p2[0]:.0f} {p2[1]:.0f}")
    return d + ("Z" if closed else "")
