"""What the seasons put on people: baskets to hold, and bunnies and chicks that replace the whole figure for a while."""
import math
import shutil

from art.wardrobe import clothes
from art.wardrobe.common import Pen, both_bodies, held, m

Tone, INK, SNOW, CREAM = m.Tone, m.INK, m.SNOW, m.CREAM


def write(url, location, title, parts):
    shutil.rmtree(m.OUT / "events" / url, ignore_errors=True)
    m.write_item([], "events/" + url, location, title, parts)


# ---------------------------------------------------------------- in the left hand, (0, 0) where it is held
def stocking(p, deg):
    """Knitted, with a cane that looks out."""
    red = Tone("#D8384F")
    p = p.at(0, 0, 0, 1.1)
    cane = [(3, 6), (4, -5), (8, -7), (10, -3)]
    svg = p.line(cane, red.line, 4.4) + p.line(cane, SNOW, 3) + p.line([(3.4, 2), (3.8, -2)], red.base, 2.6) + p.line([(6, -6.6), (8, -6.6)], red.base, 2.6)
    svg += p.area([(-6, 6, 1), (6, 6, 1), (6, 19), (9, 23), (15, 25), (16, 30), (11, 33), (2, 32), (-5, 27), (-6, 18)], red.base, red.line)
    svg += p.area([(10, 24), (15, 25), (16, 30), (11, 33), (8, 32.5)], SNOW, red.line, .8) + p.area([(-6, 24), (-1, 25), (-1, 30), (-5, 27)], SNOW, red.line, .8)
    svg += p.star(0, 16, 4, "#FFE08A")
    return svg + p.box(-7.4, 2, 14.8, 7, SNOW, Tone(SNOW).line, 3) + p.line([(-5, 2), (-2, -1), (0, -1)], red.line, 1.4)


def pail(p, deg):
    """A pumpkin on a wire."""
    o = Tone("#F0823A")
    p = p.at(0, 0, 0, 1.1)
    svg = p.line([(-9, 10), (-7, 1), (0, -1), (7, 1), (9, 10)], INK, 1.6)
    for x, c in ((-5, "#A98BF0"), (1, "#FFC547"), (6, "#4CBF7B")):
        svg += p.oval(x, 9, 3.4, 3.2, c, Tone(c).line)
    svg += p.area([(-10, 10, 1), (0, 12), (10, 10, 1), (13, 17), (10, 25), (0, 27), (-10, 25), (-13, 17)], o.base, o.line)
    svg += p.line([(-4, 12), (-6, 19), (-4, 25.6)], o.shade, 1.2) + p.line([(4, 12), (6, 19), (4, 25.6)], o.shade, 1.2)
    if deg == 180:
        return svg
    return svg + "".join(p.area([(s * 7, 18.4, 1), (s * 4.4, 14.6, 1), (s * 2, 18.4, 1)], "#FFE08A") for s in (-1, 1)) + p.area([(-7, 20, 1), (0, 21.4), (7, 20, 1), (4, 24), (-4, 24)], "#FFE08A")


def nest(p, deg):
    """Wicker with eggs on grass."""
    w = Tone("#D9A05E")
    p = p.at(0, 0, 0, 1.1)
    svg = p.line([(-10, 12), (-8, 2), (0, -1), (8, 2), (10, 12)], w.line, 3) + p.line([(-10, 12), (-8, 2), (0, -1), (8, 2), (10, 12)], w.base, 1.8)
    for x, y, c in ((-5.6, 9, "#FF9AC0"), (5.4, 9, "#6FCBF2"), (0, 7.6, "#FFE08A")):
        svg += p.oval(x, y, 3.8, 4.8, c, Tone(c).line)
    svg += p.area([(-10, 13, 1), (-8, 9.4, 1), (-5, 12, 1), (-2, 10, 1), (1, 12.4, 1), (4, 10, 1), (7, 12, 1), (9, 9.4, 1), (10, 13, 1)], "#7FC06A", "#4E8A4A", .8)
    svg += p.area([(-11, 12.4, 1), (0, 14), (11, 12.4, 1), (8.6, 23), (0, 24.6), (-8.6, 23)], w.base, w.line)
    return svg + "".join(p.line([(-10 + i, y), (0, y + 1.4), (10 - i, y)], w.line, .8, ".6") for i, y in ((.6, 16), (1.4, 19.4)))


# ---------------------------------------------------------------- whole figures of plush
def plush(b, fur, belly, feet):
    """Everything below the head."""
    def above(b, loft, deg):
        z = loft.rows[0][0]
        return m.patch(loft, deg, [(-40, z - 1, 1), (40, z - 1, 1), (38, z + 8), (24, z + 14), (0, z + 16), (-24, z + 14), (-38, z + 8)], belly)

    def below(b, loft, deg):
        z, top = loft.rows[0][0], loft.rows[-1][0]
        return m.patch(loft, deg, [(-40, top + 1, 1), (40, top + 1, 1), (42, z + 12), (26, z + 5), (0, z + 3), (-26, z + 5), (-42, z + 12)], belly)
    parts = m.top(b, fur, 2, None, grow=2.2, chest=above, belly=below, layer=44, wide=.6)
    parts += m.trousers(b, fur, 1, 1.8, seams=False, pocket=False, layer=32)
    return parts + clothes.gloves(b, fur, fur, "wool")[:2] + m.shoes(b, feet, sole=feet)


def face(b, fur, cheeks, snout, ears):
    """A round head that hides the wearer's own. snout(put) draws with points flat on the face."""
    tone = Tone(fur)
    loft = m.Loft([(-10, 9, 8, 9), (-6, 12, 11, 12), (0, 19, 17, 18), (8, 25, 21.5, 23), (18, 27, 23, 26), (29, 25, 22, 25), (38, 18, 17, 18), (43.5, 9, 9, 9)])

    def draw(deg):
        behind, ahead = ears(deg)
        right, left = loft.side(deg, 1), loft.side(deg, 0)
        svg = behind + m.path(right + left[::-1], tone.base, tone.line, 1)
        svg += m.path([(x * .96, y) for x, y, *_ in right[1:-1]] + [(x * .7 + 1, y + 1) for x, y, *_ in right[-2:0:-1]], tone.shade, opacity=".6")
        if deg != 180:
            def spot(phi, z, art):
                x, y, seen = loft.on(phi, z, deg)
                thin = max(.35, abs(math.cos(math.radians(phi - m.middle(loft, deg, z)))))
                return art(Pen(x, y, 0, 1, thin)) if seen else ""
            for s in (1, -1):
                svg += spot(s * 46, 10, lambda p: p.oval(0, 0, 4.6, 3, cheeks, opacity=".8"))
                svg += spot(s * 27, 19, lambda p: p.oval(0, 0, 3.4, 4.4, INK) + p.oval(-1, -1.6, 1.2, 1.4, SNOW))
            svg += spot(0, 11, snout)
        return svg + ahead
    return [m.part("head", 100, draw, "face")]


def bunny(b, fur, inner):
    tone = Tone(fur)

    def ears(deg):
        out = ""
        for s in (1, -1):
            x, y, _ = m.turn3((s * 9, -2, 40), deg)
            p = Pen(x, y, s * 10 * math.cos(math.radians(deg)), 1.06, .62 + .38 * abs(math.cos(math.radians(deg))))
            out += p.area([(-5, 4), (-6.6, -10), (-5.6, -25), (0, -34), (5.6, -25), (6.6, -10), (5, 4)], tone.base, tone.line)
            if deg != 180:
                out += p.area([(-2.2, 0), (-3.4, -11), (-2.8, -22), (0, -28), (2.8, -22), (3.4, -11), (2.2, 0)], inner)
        return (out, "") if deg != 180 else ("", out)

    def snout(p):
        svg = p.oval(-3.2, 3, 4.4, 3.8, SNOW, tone.line, width=.7) + p.oval(3.2, 3, 4.4, 3.8, SNOW, tone.line, width=.7)
        return svg + p.box(-2.2, 5.6, 4.4, 4.6, SNOW, tone.line, 1, .7) + p.area([(-2.8, -1.6), (2.8, -1.6), (0, 1.6)], inner, Tone(inner).line, .8)

    def scut(deg):
        x, y, _ = m.turn3((0, -14, -2), deg)
        return "" if deg in (0, 35, 325) else m.path(m.ellipse(x, y, 7, 6.6), SNOW, Tone(SNOW).line)
    return plush(b, fur, SNOW if fur != SNOW else inner, fur) + [m.part("pelvis", 57, scut, "scut")] + face(b, fur, inner, snout, ears)


def chick(b, fluff, feet):
    tone, beak = Tone(fluff), Tone(feet)

    def crest(deg):
        x, y, _ = m.turn3((0, 0, 42), deg)
        p = Pen(x, y, 0, 1.1)
        return p.area([(-4, 3), (-9, -6), (-3, -4), (-1, -13), (3, -5), (9, -8), (5, 3)], tone.base, tone.line), ""

    def snout(p):
        return p.area([(-5.6, 0), (0, -3), (5.6, 0), (0, 2.4)], beak.light, beak.line, .9) + p.area([(-4.4, 1.2), (0, 3), (4.4, 1.2), (0, 6)], beak.base, beak.line, .9)

    def wing(side):
        s = 1 if side == "left" else -1
        return lambda deg: m.path([(x * s, y, *c) for x, y, *c in ((-3, -2), (6, 0), (10, 12), (8, 24, 1), (5, 19), (3, 26, 1), (0, 19), (-3, 22, 1), (-5, 10))], tone.light, tone.line, 1)
    return plush(b, fluff, tone.light, feet) + m.pair("arm_upper", 70, wing, "wing") + face(b, fluff, "#FFB08A", snout, crest)


def draw():
    for url, title, art in (("christmas/2015/outfit_035", "Christmas Stocking", stocking), ("halloween/2015/outfit_017", "Halloween Basket", pail), ("easter/2016/outfit_013", "Easter Basket", nest)):
        for b in "fm":
            write(f"{url}/{b}hold1/left", "holl", title, both_bodies(lambda body: [held(body, "left", art, (0, 1, -7.4))]))
    bunnies = ((SNOW, "#F7A8B8"), ("#C9A184", "#F7C3B0"), ("#B7B2CC", "#F7A8B8"), ("#F5C0D2", "#E8809C"), ("#8A6450", "#E8B09A"))
    chicks = (("#FFD95A", "#F2903C"), ("#FFE9A8", "#F2903C"), ("#FFB45E", "#D9642C"), ("#B8E0F2", "#F2903C"), ("#E8C4F0", "#F2903C"))
    for b in "fm":
        for i in range(5):
            write(f"easter/2009/bunny/{b}all{i + 1}", "all", "Bunny", bunny(b, *bunnies[i]))
            write(f"easter/2009/chick/{b}all{i + 1}", "all", "Chick", chick(b, *chicks[i]))
