"""Small drawing kit: every art script builds its SVG files with it. Colours and tones are those of ART.md."""
import colorsys
import math
import pathlib
import random

from homes import ART  # noqa: E402

INK, PLUM9, PLUM8, PLUM7, PLUM6, PLUM5 = "#1C1338", "#271A4A", "#35245F", "#46317A", "#5E469A", "#7D64B8"
LILAC, MIST, CREAM, PAPER = "#C7B6EA", "#ECE4FA", "#FFF4DF", "#FFFAF0"
CORAL, CORAL_L, CORAL_D = "#FF7A59", "#FF9A7C", "#D9532F"
GOLD, GOLD_L, GOLD_D = "#FFC547", "#FFE08A", "#D98A1E"
GEM, GEM_L, GEM_D = "#35D0C5", "#9DF3E6", "#138A93"
LEAF, LEAF_L, LEAF_D = "#4CBF7B", "#8FE3A6", "#23805A"
ROSE, ROSE_L, ROSE_D = "#E2395F", "#FF7F98", "#A81C46"
GLOW = "#FFD27A"
DUSK = "#3A2468"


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


def n(v):
    return f"{v:.1f}".rstrip("0").rstrip(".") if isinstance(v, float) else str(v)


class Art:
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

    def _grad(self, kind, attrs, stops):
        body = "".join(f'<stop offset="{n(float(o))}" stop-color="{c}"'
                       + (f' stop-opacity="{n2(op[0])}"' if op else "") + "/>" for o, c, *op in stops)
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

    def save(self, file):
        x, y, w, h = self.box
        defs = f"<defs>{''.join(self.defs)}</defs>\n" if self.defs else ""
        path = ART / file
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{n(x)} {n(y)} {n(w)} {n(h)}">\n{defs}'
                        + "\n".join(self.out) + "\n</svg>\n")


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


def door_to_the_square(a, frame, colour):
    """At the left of a room: the evening outside shows through its glass."""
    a.glow(112, 300, 120, 150, "#FF9F7A", .35)
    a.rect(56, 176, 112, 232, shade(frame, .4), r=10)
    a.rect(64, 184, 96, 224, colour, r=6)
    a.rect(74, 196, 76, 112, a.lin((0, "#4A2F7D"), (.7, "#D96F7C"), (1, "#FFB57E")), r=10)
    a.rect(110, 196, 4, 112, colour)
    for x, y in ((86, 240), (98, 262), (128, 232), (136, 268)):
        a.glow(x, y, 13, None, GLOW, .8)
        a.circ(x, y, 2.6, "#FFF6D6")
    a.rect(74, 322, 76, 66, "#96343B", r=5)
    a.circ(151, 316, 4, GOLD)
    a.rect(74, 146, 76, 24, "#35245F", r=7)
    a.text(112, 163, "SQUARE", 13, "#FFE7B8", 900)
