"""Whoever has eaten a cake is one, for a while: fcostume1 and mcostume1 beside the cakes of each shape."""
import shutil

from art.rooms.cakes import *
from art.avatar import make as k

ICING = {"Egg": "#5AB4E8", "Flower": "#FF9AC0", "Fish": "#E2505F", "Star": "#A27BE0"}


def layers(b, shape):
    """Two layers round the belly, with icing, an emblem and small candles; arms and legs are free."""
    c, at = ICING[shape], k.BODIES[b]["torso_lower"]
    zs = dict(f=(69, 92, 114), m=(72, 96, 119))[b]
    wide = 3 if b == "m" else 0
    low = k.Loft([(zs[0] - at, 30 + wide, 26, 26), (zs[0] + 2 - at, 32 + wide, 28, 28), (zs[1] - 2 - at, 32 + wide, 28, 28), (zs[1] - at, 30.5 + wide, 26.5, 26.5)])
    top = k.Loft([(zs[1] - 1 - at, 22 + wide, 19, 19), (zs[2] - 2 - at, 22 + wide, 19, 19), (zs[2] - at, 20 + wide, 17.5, 17.5)])

    def iced(loft, deg, drops):
        lo, hi = loft.rows[0][0], loft.rows[-1][0]
        svg = k.body(loft, k.Tone("#E8A55C"), deg, "open", "flat", sag=4)
        svg += k.band(loft.grow(.2), deg, lo + 5, lo + 7.6, "#FFF4E0", 4)
        (x0, x1), mid = loft.extent(hi, deg), 0
        pts = [(x0 - .6, -hi, 1), ((x0 + x1) / 2, -hi - 3.4), (x1 + .6, -hi, 1)]
        edge = [(x1 + .6, -hi + 8, 1)]
        for i in range(drops * 2 + 1):
            t = 1 - (i + .5) / (drops * 2 + 1)
            x = x0 + (x1 - x0) * t
            curve_ = 4 * math.sin(math.pi * t)
            edge.append((x, -hi + curve_ + (6, 12.5)[i % 2] + (i * 7 % 3)))
        edge.append((x0 - .6, -hi + 8, 1))
        return svg + k.path(pts + edge, k.Tone(c).base, k.Tone(c).line, 1) + k.path([(x0 + 4, -hi + 1.5), ((x0 + x1) / 2 - 4, -hi + 3), ((x0 + x1) / 2, -hi + 1.5), (x0 + 6, -hi)], k.Tone(c).light)

    def draw(deg):
        svg = iced(low, deg, 4) + iced(top, deg, 3)
        emblem = k.smooth([(p[0] * .62, p[1] * .62) for p in OUTLINES[shape]])
        x, y, seen = low.on(0, (low.rows[0][0] + low.rows[-1][0]) / 2 - 2, deg)
        if seen and deg not in (90, 270):
            svg += f'<g transform="translate({x:.1f} {y + 1.5:.1f}) scale({.8 if deg else 1} 1)"><path d="{emblem}" fill="#FFF4E0" stroke="{k.Tone("#E8A55C").line}"/></g>'
        return svg

    def candles(deg):
        svg = ""
        for phi in (-62, -24, 24, 62, 120, 180, 240):
            x, y, seen = low.on(phi, low.rows[-1][0], deg)
            if seen:
                svg += k.path([(x - 1.5, y + 1, 1), (x + 1.5, y + 1, 1), (x + 1.5, y - 9, 1), (x - 1.5, y - 9, 1)], "#FFFDF6", "#C9A0B0", .8)
                svg += k.path([(x, y - 16, 1), (x + 2.4, y - 11.5), (x, y - 9.5), (x - 2.4, y - 11.5)], "#FFB04A")
        return svg
    return [k.part("torso_lower", 60, draw, "cake"), k.part("torso_lower", 61, candles, "candles")]


def egg(b):
    """Half its shell."""
    ring = [(i, (40, 33)[(i // 20) % 2], 1) for i in range(0, 181, 20)]

    def hat(deg):
        loft, tone = k.scalp(b, 3, 9), k.Tone("#FFF6E4")
        svg = k.path(k.shell(loft, ring, deg), tone.base, tone.line, 1) + k.path(k.shell(loft, ring, deg, 44, 90), tone.shade)
        for phi, z in ((-40, 46), (10, 50), (60, 44), (140, 47), (-120, 49), (180, 43)):
            x, y, seen = loft.on(phi, z, deg)
            if seen:
                svg += k.path(k.ellipse(x, y, 1.8, 1.5), "#E8C9A0")
        return svg
    return [k.part("head", 160, hat, "hat"), k.cut_hair(36)]


def flower_(b):
    """Petals round the face; from behind one sees them before the hair."""
    def petals(deg):
        thin = (1, .8, .34)[0 if deg in (0, 180) else 1 if deg in (35, 325) else 2]
        back = {35: -4, 325: 4, 90: -6, 270: 6}.get(deg, 0)
        svg = ""
        for i in range(10):
            t = math.tau * i / 10
            x, y = 28 * math.sin(t) * thin + back, -23 - 27 * math.cos(t)
            svg += k.path(k.ellipse(x, y, 12 * (thin + 1) / 2, 12.5), ("#FF9AC0", "#FFB8D2")[i % 2], "#B8567A", 1)
        if deg == 180:
            svg += k.path(k.ellipse(0, -23, 22, 22), "#8FCB6A", "#4E8A4A", 1)
        return svg
    return [k.part("head", -30, petals, "petals", back_layer=170)]


def star_(b):
    """It came down and stayed."""
    def hat(deg):
        thin = .55 if deg in (90, 270) else 1
        loft = k.scalp(b, 2.4, 3)
        svg = k.line([loft.on(phi, 38, deg)[:2] for phi in range(int(k.middle(loft, deg)) - 80, int(k.middle(loft, deg)) + 81, 20)], "#D98A1E", 3)
        svg += k.line([(0, -44), (3, -49), (-2, -53), (1, -57)], "#D98A1E", 2)
        pts = [(thin * r * math.sin(t * math.pi / 5), -69 - r * math.cos(t * math.pi / 5), 1) for i in range(5) for t, r in ((2 * i, 15.5), (2 * i + 1, 7.6))]
        svg += k.path(pts, "#FFC547", "#B8742A", 1.2) + k.path([(x * .5, (y + 69) * .5 - 70, 1) for x, y, _ in pts], "#FFE9A8")
        return svg + "".join(k.path(k.ellipse(s * 3.4 * thin, -69, 1.1, 1.7), "#33222F") for s in (-1, 1) if deg != 180)
    return [k.part("head", 162, hat, "hat")]


def fish_(b):
    """It was on its way somewhere else."""
    y = -(dict(f=103, m=108)[b] - k.BODIES[b]["torso_lower"])
    w = 22 if b == "f" else 25

    def draw(deg):
        c, dark = "#F0703F", "#8A3A2A"
        if deg in (90, 270):  # it looks at us, or has passed
            if deg == 270:
                return k.path([(0, y, 1), (-9, y - 11), (-3, y - 3), (0, y - 13), (4, y - 3), (9, y + 10), (0, y + 4), (-8, y + 9)], c, dark)
            return (k.path(k.ellipse(0, y, 9, 10), c, dark) + "".join(k.path(k.ellipse(s * 5, y - 3, 3, 3.4), "#FFFDF8", dark, .8) + k.path(k.ellipse(s * 5, y - 3, 1.3, 1.6), "#33222F") for s in (-1, 1))
                    + k.path(k.ellipse(0, y + 4, 2.6, 2), "#8A3A2A"))
        s = -1 if deg == 180 else 1
        q = .82 if deg in (35, 325) else 1
        head = [(s * q * (w - 3), y - 9, 1), (s * q * (w + 8), y - 8), (s * q * (w + 17), y + 1), (s * q * (w + 8), y + 8), (s * q * (w - 3), y + 9, 1)]
        tail = [(-s * q * (w - 3), y - 5, 1), (-s * q * (w + 6), y - 3), (-s * q * (w + 18), y - 12, 1), (-s * q * (w + 14), y), (-s * q * (w + 18), y + 12, 1), (-s * q * (w + 6), y + 3), (-s * q * (w - 3), y + 5, 1)]
        svg = k.path(head, c, dark) + k.path(tail, c, dark)
        if deg != 180:
            svg += k.path(k.ellipse(s * q * (w + 8), y - 2, 2.8, 3), "#FFFDF8", dark, .8) + k.path(k.ellipse(s * q * (w + 9), y - 2, 1.2, 1.5), "#33222F")
        return svg + k.line([(s * q * (w + 16), y + 2.5), (s * q * (w + 11), y + 3)], dark, 1.2)
    return [k.part("torso_lower", 90, draw, "fish")]


def draw():
    for shape, more in (("Egg", egg), ("Flower", flower_), ("Fish", fish_), ("Star", star_)):
        for b in "fm":
            url = f"../world/districts/wonderland/vira_varur_int/cakes/{shape}/{b}costume1"
            shutil.rmtree(k.OUT / url, ignore_errors=True)
            under = k.top(b, k.SNOW, .9, layer=44, cuff=ICING[shape]) + k.trousers(b, k.mix(ICING[shape], (.62, .55, .7)), .93, .6, seams=False, pocket=False)
            under = [part for part in under if part["source"] not in ("torso_lower", "pelvis")]  # nobody sees them behind the cake
            k.write_item([], url, "cost", f"{shape} cake", under + layers(b, shape) + more(b))
