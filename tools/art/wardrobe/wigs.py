"""What the hairdresser sells: hair that fits both bodies, and what grows on men's chins. Each has one idea; the rest is the wearer's own colour."""
import math

from art.wardrobe import faces, hair
from art.wardrobe.common import Pen, m

HAIR, SKIN, SNOW, GOLD = m.HAIR, m.SKIN, "#FFF4DF", "#FFC547"
INK, GLOW = m.INK, "#FFD27A"


def unseen(spot, deg, least=-3):
    return m.turn3(spot[:3], deg)[2] < least


def swell(deg, rows, tone=HAIR):
    """One soft shape through (across, forward, height, radius) spots, with its shadow side right and below."""
    way = [(*m.turn3(p[:3], deg)[:2], p[3]) for p in rows]
    lit = [(x - r * .2, y - r * .13, r * .81) for x, y, r in way]
    whole, light = ("".join(m.smooth(m.hull([p, q], 16)) for p, q in zip(row, row[1:])) for row in (way, lit))
    return f'<path d="{whole}" fill="{tone.line}" stroke="{tone.line}" stroke-width="2"/><path d="{whole}" fill="{tone.shade}"/><path d="{light}" fill="{tone.base}"/>'


# ---------------------------------------------------------------- short: one curler is still in
ROLLS = [(44, 9, 6.2, 0, 300, 6), (39, 17, 6.4, 0, 332, 12), (31, 20.8, 6.2, 58, 302, 12), (22, 21.4, 5.8, 76, 284, 11), (13, 20.6, 5.4, 88, 272, 9)]


def curler(b):
    rolled = hair.soft_curls(b, dict(side=2, top=3, ring=[(0, 35), (30, 33), (52, 28), (70, 19), (80, 16, 1), (88, 19), (100, 15), (112, 9), (180, 7)], curls=m.cloud(ROLLS)))
    spot = (8, 3, 52)

    def layer(which):
        plain = rolled(which)

        def draw(deg):
            if which == "back":
                return plain(deg)
            x, y, _ = m.turn3(spot, deg)
            long = 5 + 3.4 * abs(math.cos(math.radians(deg)))   # it lies across
            p = Pen(x, y, -14 * math.cos(math.radians(deg)), 1.3)
            tone = m.Tone(m.CORAL)
            svg = p.box(-long, -5, 2 * long, 10, tone.base, tone.line, 3) + p.box(-long + .8, 1.2, 2 * long - 1.6, 3, tone.shade, None, 1.4)
            svg += "".join(p.oval(k * long * .56, z, .9, .9, tone.line) for k in (-1, 0, 1) for z in (-2.4, .8))
            svg += p.area([(-long * .42, -5.6), (long * .3, -5.8), (long * .42, 4.6), (-long * .3, 5)], HAIR.base, HAIR.line)      # the lock round it
            svg += p.line([(-long * .2, -4), (long * .06, .2), (0, 3.8)], HAIR.shade, 1.1)
            svg += p.line([(-long - 2.4, 5.4), (long + 2.6, 3)], GOLD, 1.3)
            return plain(deg) + svg
        return draw
    return layer


# ---------------------------------------------------------------- long: a plait like a mooring rope
def rope(b):
    kind = dict(side=1.4, top=1.8, ring=hair.SLEEK, strands=(-140, -100, -60, -30, 30, 60, 100, 140, 180), shine_at=38.8)
    far = 3.2 if b == "f" else 1
    nape = [(2, -20, 14, 6), (9, -19.5, 7, 6.6), (16, -13, 1, 6.8), (18, -5, -5, 6.8)]
    front = [(18, -3, -5, 6.6), (17.4, 6 + far, -13, 6.8), (14.6, 11 + far, -23, 6.8), (13, 12 + far, -35, 6.6), (12.4, 12 + far, -47, 6.2), (12.4, 12, -57, 5.6)]

    def layer(which):
        plain = m.hair(b, kind, which)

        def draw(deg):
            top = which == "top"
            runs = [hair.plait(deg, run, GOLD if run is front else None) for run in (nape, front) if (hair.near(deg, run) > -1) == top]
            return plain(deg) + "".join(runs) if top else "".join(runs) + plain(deg)
        return draw
    return layer


# ---------------------------------------------------------------- special: a wave with a boat, a hive, a cloud with fireflies
def boat(p):
    return (p.line([(0, -1), (0, -10.4)], HAIR.line, 1.1) + p.area([(.8, -10, 1), (7, -2.6, 1), (.8, -2, 1)], SNOW, "#B9A6C9", .7) + p.area([(-.8, -8.4, 1), (-5, -2.8, 1), (-.8, -2.2, 1)], m.CORAL, None)
            + p.area([(-8.4, -1.4, 1), (8.8, -1.4, 1), (5.4, 3.6, 1), (-5, 3.6, 1)], SNOW, "#B9A6C9", .8) + p.area([(1, -1, 1), (8.4, -1, 1), (5.2, 3.2, 1), (0, 3.2, 1)], "#E3D5FF"))


WAVE = [(-9, -8, 36, 13), (-13, -10, 46, 13), (-12, -9, 56, 12), (-4, -3, 65, 10.4), (6, 5, 69, 8), (15, 11, 67, 5.8), (21, 15.4, 61, 3.8), (21.4, 15.8, 55, 2), (18, 13, 51.6, .7)]
FOAM = [(-11, -8, 71.6, 2), (-7, -5, 74, 3.4), (-1.6, -1, 75, 4.4), (4, 3, 76.4, 3.7), (9, 7, 75, 4.9), (15, 11, 73.4, 3.8), (19, 14, 69.4, 4.6), (23.4, 17, 65, 3.4), (24, 17.2, 60, 3.9),
        (24.6, 17.6, 54.6, 2.7), (21.4, 15.6, 51.4, 2), (18, 13, 49.6, 1.2), (29.6, 20, 69, 1.4), (29, 20, 50, 1.1), (24, 17, 46.6, .9), (14, 10, 80.6, 1.2)]


def tide(b):
    base = dict(side=1.6, top=2, part=-40, ring=[(-180, 5), (-132, 6), (-112, 11), (-106, 19), (-94, 22), (-84, 19.6), (-78, 13, 1), (-70, 20), (-52, 28), (-30, 33), (0, 35.6), (30, 34), (52, 29), (68, 21), (78, 13, 1), (84, 19.6), (94, 22), (106, 19), (112, 11), (132, 6), (180, 5)],
                strands=(-150, -120, -90, -66, 66, 90, 120, 150, 180), shine=False)

    def layer(which):
        plain = m.hair(b, base, which)

        def draw(deg):
            if which == "back":
                return plain(deg)
            t = math.radians(deg)
            at = lambda *spots: [m.turn3(q, deg)[:2] for q in spots]  # noqa: E731
            (x, y), = at((-23.4, -15.4, 67.4))
            svg = plain(deg) + boat(Pen(x, y, -30 * math.cos(t) - 16 * math.sin(t), 1.12)) + swell(deg, WAVE)
            svg += m.line(at((-18, -12, 42), (-20, -14, 50), (-17.4, -12, 60), (-8, -6, 69)), HAIR.light, 1.6)
            svg += m.line(at((-12, -8, 38), (-13, -9, 48), (-10, -7, 57), (-2, -1, 65), (7, 6, 68.6)), HAIR.shade, 1.3)
            svg += m.line(at((-4, -4, 40), (-6, -5, 48), (-3, -3, 55), (3, 2, 60.4)), HAIR.line, 1.1)
            spots = [(*m.turn3(q[:3], deg)[:2], q[3]) for q in FOAM]
            dot = '<circle cx="%s" cy="%s" r="%s" fill="%s"/>'
            for grow, colour in ((.9, "#A893C4"), (0, SNOW)):
                svg += "".join(dot % (*(m.num(v * m.SIZE) for v in (px, py, r + grow)), colour) for px, py, r in spots)
            return svg + "".join(m.line([(px - r * .5, py + r * .5), (px + r * .1, py + r * .62), (px + r * .5, py + r * .3)], "#DCD0EC", 1) for px, py, r in spots if r > 4)
        return draw
    return layer


def bee(x, y, s):
    p = Pen(x, y, 12 * s, .92)
    return (p.oval(-1.4, -3.6, 2.6, 1.9, "#E3D5FF", "#8D7FB0", -30, .6) + p.oval(2, -3.7, 2.4, 1.8, "#FFF4DF", "#8D7FB0", 24, .6) + p.oval(0, 0, 4.1, 2.9, GOLD, INK, 0, .8)
            + p.line([(-.9, -2.6), (-.7, 2.6)], INK, 1.3) + p.line([(1.5, -2.4), (1.6, 2.4)], INK, 1.3) + p.oval(-3.1 * s, -.5, .55, .55, INK))


def hive(b):
    kind = dict(side=1.2, top=1.4, ring=hair.SLEEK, strands=(-140, -100, -60, -30, 0, 30, 60, 100, 140, 180), shine=False)
    skep = m.Loft([(36, 19.4, 17.8, 20), (42, 21, 19.6, 21), (50, 21, 19.8, 21), (58, 19, 18, 19), (65, 15.6, 14.6, 15.6), (71, 10.6, 10, 10.6), (75, 5, 5, 5), (76.4, 1, 1, 1)])
    bees = ((25.5, 4, 63, 1), (-24, 10, 52, -1))

    def layer(which):
        plain = m.hair(b, kind, which)

        def draw(deg):
            if which == "back":
                return plain(deg)
            svg = plain(deg)
            svg += "".join(bee(*m.turn3(q[:3], deg)[:2], q[3]) for q in bees if unseen(q, deg))
            right, left = skep.side(deg, 1), skep.side(deg, 0)
            svg += m.path(right + [(0, -33.6)] + left[::-1], HAIR.base, HAIR.line, 1)
            core = skep.side(deg, 1, .52)
            svg += m.path([m.corner(right[0])] + right[1:-1] + [m.corner(right[-1]), (core[-1][0], -34, 1)] + core[-2:0:-1], HAIR.shade)
            for z in (43, 50, 57, 64, 70.4):                    # rolls of hair, as of straw
                a, e = skep.extent(z, deg)
                svg += m.line([(a + .2, -z), (a * .5 + e * .0, -z + 2.6), ((a + e) / 2, -z + 3.2), (e * .5, -z + 2.6), (e - .2, -z)], HAIR.line, 1.2)
                a, e = skep.extent(z + 3.4, deg)
                svg += m.line([(a * .76, -z - 1.6), (a * .5, -z - .3), (a * .2, -z + .2)], HAIR.light, 1.3)
            x, y, seen = skep.on(16, 51, deg)
            if seen:
                wide = max(.34, math.cos(math.radians(16 - m.middle(skep, deg, 51))))
                door = Pen(x, y, 0, 1, wide)
                svg += door.oval(0, 0, 6, 6.2, HAIR.line) + door.oval(0, .3, 4.7, 4.9, "#FF9A4D") + door.oval(0, .9, 3, 3.2, "#FFE08A")
            return svg + "".join(bee(*m.turn3(q[:3], deg)[:2], q[3]) for q in bees if not unseen(q, deg))
        return draw
    return layer


FLIES = [(24, 14, 30), (-20, 10, 46), (6, 22, 52), (-28, -5, 17), (20, -22, 44), (-12, -27, 30), (29, -6, 12), (-22, -18, 50), (-33, 12, 58), (31, 16, 66), (40, -10, 36), (3, 4, 74), (-40, -8, 30)]


def fireflies(b):
    cloud = hair.soft_curls(b, dict(side=4, top=6, ring=[(0, 34), (30, 33), (56, 29), (78, 19), (90, 8), (110, 2), (180, 0)], curls=hair.afro(1.06, (0, 0, 0, 78, 92, 100, 110))))

    def layer(which):
        plain = cloud(which)

        def draw(deg):
            svg = plain(deg)
            if which == "back":
                return svg
            for i, spot in enumerate(FLIES):
                x, y, near = m.turn3(spot, deg)
                if near > 2 or math.hypot(x, y + 28) > 34:
                    p, r = Pen(x, y), (1, .8, .9)[i % 3]
                    svg += p.oval(0, 0, 6.4 * r, 6.4 * r, GLOW, opacity=".22") + p.oval(0, 0, 3.9 * r, 3.9 * r, GLOW, opacity=".42") + p.oval(0, 0, 1.7 * r, 1.7 * r, "#FFFBE8")
            return svg
        return draw
    return layer


# ---------------------------------------------------------------- men's faces
def handles(b):
    """A moustache whose ends stand like the hands of a clock."""
    half = [(0, -1.5, 1), (3.4, -2.6), (7.4, -1.2), (12, -5.4), (17.6, -13.4, 1), (14.6, -3.4), (10, 1.5), (5, 2.6), (0, .8, 1)]

    def draw(deg):
        if deg == 180:
            return ""
        loft, turn = m.Loft(m.SKULL[b]).grow(.8), m.FACE_TURN[deg]
        if deg in (90, 270):
            s = 1 if deg == 90 else -1
            x = loft.extent(8, 90)[1]
            far = m.path([(s * (x - 1.4 + q * .5), y - 8.4, *c) for q, y, *c in half], HAIR.shade, HAIR.line, .9)
            return far + m.path([(s * (x + 1 - q * .62), y - 8.4, *c) for q, y, *c in half], HAIR.base, HAIR.line, .9)
        svg = ""
        t = math.radians(turn)
        for s in (1, -1) if turn <= 0 else (-1, 1):
            pts = []
            for q, y, *c in half:                               # the ends leave the face
                x, _, _ = m.turn3((q * s, 18.4 - q * q * .012, 0), turn)
                pts.append((x - math.sin(t) * 1.2, y - 8.4, *c))
            svg += m.path(pts, HAIR.base, HAIR.line, .9)
            svg += m.line([(m.turn3((q * s, 18.4, 0), turn)[0] - math.sin(t) * 1.2, y - 8.4) for q, y in ((2, -.9), (6.6, .2), (11, -2.8))], HAIR.light if s < 0 else HAIR.shade, .9)
        return svg
    return draw


def goatee(b):
    """A plait on the chin, with a bell at its end."""
    def draw(deg):
        if deg == 180:
            return ""
        turn = m.FACE_TURN[deg]
        chin = [(0, 15.4, -2.2, 4.4), (0, 17, -7, 4.2), (0, 17.4, -12, 3.6), (0, 17, -17, 3)]
        svg = m.path(m.on_face(m.Loft(m.SKULL[b]).grow(.5), turn, 0, -.6, [(-6.4, -1.2), (-2.4, 0), (2.4, 0), (6.4, -1.2), (4.4, 2.6), (0, 3.4), (-4.4, 2.6)]), HAIR.base, HAIR.line, .9) if abs(turn) < 60 else ""
        svg += hair.plait(turn if abs(turn) < 60 else deg, chin)
        x, y, _ = m.turn3((0, 17, -21.4), turn if abs(turn) < 60 else deg)
        p = Pen(x, y)
        svg += p.area([(-1.4, -3.2), (1.4, -3.2), (2.8, .6), (4.4, 2.8, 1), (-4.4, 2.8, 1), (-2.8, .6)], GOLD, "#8E5A1B", .9) + p.oval(0, 3.6, 1.3, 1.2, "#D98A1E", "#8E5A1B", 0, .7) + p.line([(-1.6, -.8), (-2, 1.2)], "#FFF0B8", 1)
        return svg
    return draw


LONG_BEARD = [(-31, 1.4, 17.4, -14.6), (-28, 7, 19.4, -10), (-20, 14, 21, -4), (-11, 18, 21, 0), (-3, 19.6, 20, 3)]


def wren(x, y, way):
    """She looks out of her door: 1 to the right, -1 to the left."""
    p = Pen(x, y, 0, 1.3)
    out = p.oval(0, 0, 6.4, 5.9, HAIR.line)
    out += p.area([(-4.6, 3.4), (-4.4, -1.6), (-1.6, -4.8), (2, -4.8), (4.4, -1.8), (4.6, 3.4), (0, 4.9)], "#8A5A3C")
    out += p.oval(way * .8, 2.2, 3.2, 2.4, "#FF9A6B") + p.area([(way * 3.6, -2.2, 1), (way * 7.6, -.8, 1), (way * 3.4, .4, 1)], GOLD, "#8E5A1B", .5)
    out += p.oval(way * 1.7, -1.9, 1.15, 1.15, INK) + p.oval(way * 2.1, -2.3, .4, .4, "#FFFFFF") + p.line([(-way * 1.4, -3.5), (way * 2.4, -3.9)], "#FFE9D0", .8)
    return out


def nest_beard(b, name=None, freckles=False):
    """A head with a beard down to the chest, in which somebody lives. Each head has its own."""
    plain = faces.head(b, name, freckles) if name else m.head(b)
    rows = faces.skull(b, name) if name else m.SKULL[b]

    def draw(deg):
        svg = plain(deg)
        if deg == 180:
            return svg
        loft = m.Loft([(z, w + 1.4, f + 1.4, k + 1.4) for z, w, f, k in rows if z > 2.7] + LONG_BEARD)
        upper = [(-88, 20, 1), (-74, 13), (-52, 8), (-30, 8), (-15, 10), (0, 9.2, 1), (15, 10), (30, 8), (52, 8), (74, 13), (88, 20, 1)]
        c = m.middle(loft, deg, 8)
        top = [p for p in upper if abs((p[0] - c + 180) % 360 - 180) < 89]
        down = lambda side, start: [(loft.extent(z, deg)[side], -z) for z, *_ in reversed(loft.rows) if z < start - 1]  # noqa: E731
        jaw = [(-98, 14), (-104, 8), (-94, 3)]
        low = [r for r in down(0 if deg == 90 else 1, -2)]
        right, left = down(1, top[-1][1]), down(0, top[0][1])[::-1]
        if deg == 90:                                           # the jaw runs from the ear to the chin
            left = low[::-1] + [loft.on(p, z, deg)[:2] for p, z in jaw[::-1]]
        if deg == 270:
            right = [loft.on(-p, z, deg)[:2] for p, z in jaw] + low
        edge = [(*loft.on(p[0], p[1], deg)[:2], *p[2:]) for p in top]
        svg += m.path([m.corner(edge[0])] + edge[1:-1] + [m.corner(edge[-1])] + right + left, HAIR.base, HAIR.line, 1)
        for phi, z in ((-56, 1), (-34, -3), (-12, -13), (12, -15), (34, -3), (56, 1)):
            if abs((phi - c + 180) % 360 - 180) < 76:
                svg += m.seam(loft, deg, [(phi, z), (phi * .96, z - 6), (phi * .8, z - 12), (phi * .5, max(z - 20, -27))], HAIR.shade, 1.3)
        turn = m.FACE_TURN[deg]
        if abs(turn) < 60:
            svg += m.seam(loft, deg, [(c - 40, 0), (c - 42, -6), (c - 36, -13)], HAIR.light, 1.5)
        if deg in (90, 270):
            s = 1 if deg == 90 else -1
            x = loft.extent(5, 90)[1]
            svg += m.path([(s * (x + .8), -6.9, 1), (s * (x - 5), -6.4), (s * (x - 5.6), -4.6), (s * (x - 3), -3.2), (s * (x + .8), -3, 1)], SKIN.base)
            return svg + wren(s * (loft.extent(-12, 90)[1] - 4.4), 12, s)
        svg += m.path(m.on_face(m.Loft(m.SKULL[b]), turn, 0, 5, m.ellipse(0, 0, 6.4, 2.7)), SKIN.base)
        x, y, _ = loft.on(26, -9, deg)
        return svg + wren(x, y, -1 if deg == 325 else 1)
    return draw


# ---------------------------------------------------------------- what there is
HEADS_OF_MEN = (("Round", True), ("Long", False), ("Strong chin", False))
WIGS = (("curler", "One curler left", curler), ("rope", "Mooring rope", rope), ("tide", "High tide", tide), ("hive", "Beehive", hive), ("fireflies", "Fireflies", fireflies))


def row():
    """(address, place, title, parts) of all."""
    for name, title, make in WIGS:
        parts = {b: [m.part("head", 150, make(b)("top"), "top"), m.part("head", -20, make(b)("back"), "back")] for b in "fm"}
        yield "clothes/hair_" + name, "hair", title, parts
    yield "male/moustache_002", "mous", "Ten past ten", [m.part("head", 113, handles("m"))]
    yield "male/goatee_001", "goat", "Chin plait", [m.part("head", 113, goatee("m"))]
    yield "male/beard002", "bear", "Let to a wren", [m.part("head", 100, nest_beard("m"))]
    for i, head in enumerate(((), *HEADS_OF_MEN), 1):            # without a title: nobody owns it, but his beard fits his head
        yield f"male/beard002_{i:03}", "bear", "", [m.part("head", 100, nest_beard("m", *head))]
