"""What Bottled Moonlight sells beside its bottles: companions, other shapes, and shovels that know where to dig.

Companions have no legs to move, so each of them glides by nature: on wheels, on air, or on its belly.
"""
import math

from art.wardrobe import clothes
from art.wardrobe.common import Pen, held, m

Tone, Loft, BODIES, INK, SNOW, CREAM, CORAL, SUN = m.Tone, m.Loft, m.BODIES, m.INK, m.SNOW, m.CREAM, m.CORAL, m.SUN
GLOW, STEEL = "#FFD27A", "#C9CCE0"


def shine(p, x, y, r, name):
    """Lamplight. Each view of a part needs a name of its own."""
    (x, y), = p.to([(x, y)])
    stops = "".join(f'<stop offset="{at}" stop-color="{GLOW}" stop-opacity="{o}"/>' for at, o in ((0, .6), (.45, .26), (1, 0)))
    return f'<radialGradient id="{name}">{stops}</radialGradient><circle cx="{m.num(x * m.SIZE)}" cy="{m.num(y * m.SIZE)}" r="{m.num(r * p.scale * m.SIZE)}" fill="url(#{name})" pointer-events="none"/>'


# ---------------------------------------------------------------- companions
def beside(draw, behind, near):
    """It follows its owner, and stands close to his left when he turns to somebody. draw(pen, deg) draws it looking right."""
    def art(deg):
        side = -1 if deg in (35, 90, 180) else 1
        return draw(Pen((near if deg in (0, 180) else behind) * side, 0, 0, 1, -side), deg)
    return [m.part("base", -8, art, "companion", foreshorten="false")]


def snail(p, deg):
    """Somebody is at home."""
    skin, house, brick = Tone("#F7D7AE"), Tone("#E2694E"), Tone("#8A4A5C")
    svg = p.area([(-33, -.6, 1), (-26, -5), (-10, -9), (8, -10), (14, -17), (14.6, -27), (20, -33), (28, -31.4), (31, -24), (28.4, -15), (28, -5), (30.6, 0, 1)], skin.base, skin.line)
    svg += p.area([(-31, -.6, 1), (-20, -3.6), (4, -4), (22, -6), (27.6, -12), (28, -5), (30, 0, 1)], skin.shade)
    for x, top in ((18.6, -45), (26.6, -43.6)):
        svg += p.line([(x, -30), (x + .6, -38), (x - .4, top)], skin.line, 4) + p.line([(x, -30), (x + .6, -38), (x - .4, top)], skin.base, 2.4)
        svg += p.oval(x - .2, top, 4.4, 4.7, SNOW, skin.line) + p.oval(x + .9, top + .4, 2, 2.5, INK) + p.oval(x + .2, top - .6, .8, .9, SNOW)
    svg += p.line([(23.6, -22.6), (26.4, -21), (29.4, -22.6)], skin.line, 1.4) + p.oval(21, -24.4, 2.2, 1.5, "#F2917A", opacity=".8")
    # the house: a chimney, a window, and the way round it
    svg += p.area([(-23, -44, 1), (-20.6, -55, 1), (-13.4, -53.4, 1), (-14, -46, 1)], brick.base, brick.line) + p.line([(-21.6, -55.6), (-12.4, -53.6)], brick.line, 3.2)
    svg += p.oval(-20, -61.6, 3, 2.6, SNOW, opacity=".75") + p.oval(-24.6, -67, 4.2, 3.5, SNOW, opacity=".5") + p.oval(-31, -73, 5.4, 4.2, SNOW, opacity=".28")
    svg += p.oval(-7, -27.6, 21.6, 21, house.base, house.line)
    svg += p.area([(3, -46, 1), (12, -38), (14.4, -27), (10, -15), (-1, -8), (-14, -8.6, 1), (-2, -13), (7, -22), (8, -34)], house.shade)
    svg += p.line([(-25.4, -22), (-20.4, -38), (-7, -42.6), (4.6, -36), (6, -23), (-2.6, -14.6), (-13, -16.4)], house.line, 1.5)
    svg += shine(p, -8, -28, 24, f"window{deg}") + p.oval(-8, -28, 8.6, 8.6, house.line) + p.oval(-8, -28, 7.2, 7.2, "#FFE08A") + p.area([(-8, -34.8, 1), (-2.6, -32), (-.8, -28, 1), (-8, -28, 1)], "#FFF3C8")
    svg += p.line([(-8, -35), (-8, -21)], house.line, 1.4) + p.line([(-15, -28), (-1, -28)], house.line, 1.4)
    return svg + p.line([(-24, -33), (-19.4, -41)], house.light, 1.8)


def cloud(p, deg):
    """It rains on nobody but its own puddle, where a boat has waited for just that."""
    air, water = Tone("#F1E9FB", "#CDBDE8", "#8E7DB4"), Tone("#6FB7E0")
    svg = p.oval(0, -2.6, 25, 4.6, water.base, opacity=".9") + p.oval(-3, -3.4, 17, 2.6, water.light, opacity=".8")
    hull = [(-1, -7.4, 1), (18, -7.4, 1), (14.6, -1.8, 1), (2.6, -1.8, 1)]
    svg += p.area([(8.4, -17, 1), (8.4, -7.4, 1), (1.4, -7.4, 1)], SNOW, air.line, .9) + p.area([(8.4, -17, 1), (8.4, -7.4, 1), (15, -7.4, 1)], air.shade, air.line, .9) + p.area(hull, SNOW, air.line, .9)
    for x, y in ((-19, -29), (-11, -20), (-14, -38), (-4, -30), (-2, -14), (4, -39), (7, -25), (14, -33), (20, -24)):
        svg += p.line([(x, y), (x - 1.4, y + 5.6)], water.base, 2)
    puffs = ((-22, -55, 12), (21, -54, 12.6), (-9, -64, 15.4), (9, -68, 17), (0, -54, 15))
    svg += "".join(p.oval(x, y, r + .9, r + .9, air.line) for x, y, r in puffs) + p.box(-24, -53.4, 48, 11.6, air.line, None, 5)
    svg += "".join(p.oval(x, y, r, r, air.base) for x, y, r in puffs) + p.box(-23, -54, 46, 11.4, air.base, None, 5)
    svg += p.area([(-30, -48), (-14, -47), (2, -46), (18, -47), (32, -56, 1), (31, -47), (22, -42.6), (-20, -42.6)], air.shade)
    svg += p.line([(-14, -70), (-7, -75)], SNOW, 2.6) + p.line([(3, -79), (9, -81)], SNOW, 2.6)
    if deg != 180:
        x = 4 if deg else 0
        for s in (-8, 8):
            svg += p.line([(x + s - 3.6, -58), (x + s, -55.6), (x + s + 3.6, -58)], INK, 2) + p.oval(x + s * 1.5, -51.6, 3, 1.9, "#F5A6C0", opacity=".9")
        svg += p.oval(x, -52.4, 2, 1.7, air.line)
    return svg


def duck(p, deg):
    """Carved, and pulled by nobody."""
    wood, red = Tone(SUN), Tone(CORAL)
    svg = p.line([(24, -9), (32, -6), (38, -2.6), (45, -2)], CREAM, 1.5) + p.oval(46.6, -2.6, 2.8, 2.8, red.base, red.line)
    svg += p.box(-22, -13.4, 46, 5, "#B9753F", Tone("#B9753F").line, 2)
    svg += p.area([(-31, -32, 1), (-22, -27), (-8, -29.6), (6, -30), (9, -37), (6, -44), (9.4, -52.6), (18, -55.4), (26, -51), (27.4, -43), (23.4, -36), (25, -27), (22, -17), (12, -12.4), (-12, -12.4), (-24, -17), (-30, -25)], wood.base, wood.line)
    svg += p.area([(20, -34, 1), (24, -27), (21, -17.6), (11.6, -13), (-12, -13), (-23, -17.4, 1), (-6, -17), (10, -18.6), (18, -25)], wood.shade)
    svg += p.area([(-21, -24, 1), (-10, -27), (3, -26), (9, -21), (1, -16.4), (-11, -17)], wood.light, wood.line, .9) + p.line([(-12, -22), (-2, -21.4)], wood.line, .9)
    svg += p.area([(25.6, -47, 1), (33, -46.4), (37, -43.6, 1), (32, -41.4), (25.6, -41, 1)], "#F2823C", Tone("#F2823C").line) + p.oval(19.4, -47.4, 2.1, 2.6, INK) + p.oval(18.8, -48.4, .8, .9, SNOW)
    svg += p.oval(16, -42, 2.6, 1.7, "#F29B4A", opacity=".8")
    svg += p.line([(15.6, -55.6), (13.6, -59.6), (11, -60.4)], wood.line, 1.8)
    for x in (-13, 14):
        svg += p.oval(x, -7, 7.2, 7.2, red.base, red.line) + p.oval(x, -7, 4.4, 4.4, CREAM) + p.star(x, -7, 4.2, red.base, 5, .4) + p.oval(x, -7, 1.2, 1.2, INK)
    return svg


def whale(p, deg):
    """High enough for doors, as a rule. The lamp is so that he isn't overlooked."""
    hide, belly, brass = Tone("#4E6FC0"), Tone("#DDE6F8", "#B4C2E6"), Tone("#D9983A")
    p = p.at(0, -158)
    svg = p.line([(6, 20), (5, 27), (6.4, 35)], brass.line, 1.4)
    lamp = p.at(6.4, 42)
    svg += shine(lamp, 0, 2, 34, f"lamp{deg}")
    svg += p.area([(-46, -4, 1), (-55, -12), (-67, -15.4), (-74, -24, 1), (-62, -26), (-52, -19), (-50, -30), (-41, -37, 1), (-38, -26), (-41, -12), (-34, -5, 1)], hide.base, hide.line)
    svg += p.area([(-45, -6), (-36, -13), (-18, -22), (6, -27), (30, -24), (45, -13), (48, 0), (43, 12), (28, 20), (6, 22), (-14, 17), (-32, 7)], hide.base, hide.line)
    svg += p.area([(-30, 7.6, 1), (-8, 10), (18, 9), (47.4, 2, 1), (43, 12), (28, 20), (6, 22), (-14, 17)], belly.base, hide.line, .9)
    svg += p.area([(-24, 11.6, 1), (4, 17), (28, 15), (44, 9.6, 1), (28, 19.6), (6, 21.4), (-14, 16.6)], belly.shade)
    svg += "".join(p.line([(x, 11.2), (x + 7, 13.2), (x + 16, 12.2)], hide.line, .9, ".55") for x in (-12, 8, 24))
    svg += p.area([(0, 7, 1), (10, 6.4, 1), (5, 18), (-7, 25.4, 1), (-7, 15)], hide.base, hide.line)
    svg += p.line([(-30, -12), (-14, -19), (4, -22.6)], hide.light, 2)
    for x, y, r in ((-22, -9, 2.4), (-9, -14, 1.7), (-14, -3, 1.5), (6, -17, 2), (-31, -2, 1.5), (1, -8, 1.4)):
        svg += p.star(x, y, r, "#FFE9A8", 4, .34)
    svg += p.oval(30, -5.6, 3, 3.8, INK) + p.oval(31, -7.2, 1.1, 1.3, SNOW) + p.oval(26, 0, 3.2, 2, "#F5A6C0", opacity=".7") + p.line([(35.4, 3.2), (39, 5.4), (44, 4)], hide.line, 1.6)
    svg += p.line([(9, -27), (8, -35), (2, -38.4)], "#9CD3F0", 2.6) + p.line([(10, -27), (12, -36), (18, -38.6)], "#9CD3F0", 2.6) + p.oval(-2, -36, 1.6, 1.9, "#9CD3F0") + p.oval(21, -35.6, 1.5, 1.8, "#9CD3F0")
    svg += lamp.area([(-6, -2, 1), (-3, -7), (3, -7), (6, -2, 1)], brass.base, brass.line) + lamp.box(-5.2, -2, 10.4, 10.6, "#FFE9A8", brass.line, 1.2) + lamp.area([(0, 0, 1), (2.4, 4), (0, 7), (-2.4, 4)], "#FF9A4D")
    return svg + lamp.box(-6.4, 8, 12.8, 3, brass.base, brass.line, 1.2)


def bear(p, deg):
    """Mighty, and on wheels for the first time."""
    fur, muzzle, boot = Tone("#9A6242"), Tone("#E9C49A"), Tone("#3FA39A")
    look = 4 if deg not in (0, 180) else 0
    p = p.at(0, 0, 0, 1.06)

    def limb(run, wide):
        return p.line(run, fur.line, wide + 2) + p.line(run, fur.base, wide)
    # arms out: one never knows
    svg = limb([(-22, -100), (-38, -106), (-52, -117)], 17) + limb([(22, -100), (38, -97), (52, -89)], 17)
    for x, turn in ((-14, -4), (15, 6)):
        svg += limb([(x, -40), (x + turn * .5, -22)], 21)
        q = p.at(x + turn, 0)
        svg += q.area([(-10.6, -25, 1), (9, -25, 1), (9.4, -16), (17, -13.4), (18, -7, 1), (-11, -7, 1)], boot.base, boot.line) + q.box(-12, -26.6, 22.6, 5, CREAM, Tone(CREAM).line, 2.4)
        svg += q.line([(3, -18), (8, -16.6)], CREAM, 1.5) + q.box(-12, -8, 31, 2.6, STEEL, Tone(STEEL).line, 1)
        svg += "".join(q.oval(w, -3.6, 3.8, 3.8, CORAL, Tone(CORAL).line) + q.oval(w, -3.6, 1.1, 1.1, CREAM) for w in (-6.6, 12.6))
    svg += p.area([(-24, -112), (0, -118), (24, -112), (33, -88), (36, -62), (27, -39), (0, -31), (-27, -39), (-36, -62), (-33, -88)], fur.base, fur.line)
    svg += p.area([(20, -111, 1), (33, -88), (36, -62), (27, -39), (6, -32, 1), (22, -46), (26, -66), (24, -90)], fur.shade)
    if deg == 180:
        svg += p.oval(0, -48, 7.4, 7, fur.light, fur.line)
    else:
        svg += p.area([(-18 + look, -92), (look, -97), (18 + look, -92), (23 + look * .5, -68), (15 + look * .5, -48), (look, -43), (-16 + look, -48), (-22 + look, -68)], muzzle.base, opacity=".85")
    for s in (-1, 1):
        svg += p.oval(s * 19 + look * .4, -152, 9.4, 9, fur.base, fur.line) + (p.oval(s * 19 + look * .4, -151, 5, 4.8, muzzle.base) if deg != 180 else "")
    svg += p.area([(-19, -154), (0, -159), (19, -154), (28, -139), (24, -121), (0, -112.6), (-24, -121), (-28, -139)], fur.base, fur.line)
    svg += p.area([(16, -155, 1), (28, -139), (24, -121), (6, -114, 1), (18, -124), (21, -140)], fur.shade)
    if deg != 180:
        q = p.at(look * 1.7, 0)
        svg += q.oval(0, -126, 12.4, 9.6, muzzle.base, muzzle.line, width=.8) + q.area([(-4.6, -132, 1), (4.6, -132, 1), (0, -126.6)], INK) + q.line([(0, -127), (0, -123.6)], INK, 1.3) + q.oval(0, -120.8, 2.8, 1.9, "#7A2740")
        for s in (-1, 1):
            svg += q.oval(s * 11, -140, 3.4, 4, SNOW) + q.oval(s * 11 + .6, -139, 2, 2.6, INK) + q.line([(s * 7, -147.4), (s * 14, -145.6)], fur.line, 2)
        svg += p.area([(-12 + look, -110, 1), (look, -106, 1), (12 + look, -110, 1), (12 + look, -99, 1), (look, -103.4, 1), (-12 + look, -99, 1)], CORAL, Tone(CORAL).line) + p.oval(look, -104.6, 3, 3, CORAL, Tone(CORAL).line)
    return svg


# ---------------------------------------------------------------- other shapes: they bring a whole figure, from top to shoes
def ghost(b):
    """A bed sheet with two holes, the good one with the flowers. The slippers tell who it is."""
    sheet, d = Tone("#FBF7FF", "#DCD2EE", "#9A8BBE"), BODIES[b]
    wide = d["shoulder"][0] + 8
    up = d["torso_upper"]
    drop = Loft([(67 - up, wide + 3.2, 17.4, 18.4), (84 - up, wide + 2, 16.6, 17.6), (104 - up, wide + .6, 15.6, 16.4), (d["shoulder"][1] - up + 2, wide - 1.4, 15, 16)])
    low = Loft([(6, wide - 1, 13, 14), (-4, wide + 2, 16, 17), (-18, wide + 3.6, 18.6, 19.6), (-46, wide + 7, 22, 23), (-70, wide + 11, 25, 26)])
    dome = Loft([(-17, wide - 1, 15, 16), (-8, 21.6, 17, 17.6), (0, 22, 18.8, 20), (10, 23.2, 20.4, 22.4), (22, 23.2, 20, 23), (33, 20, 18, 21), (41, 13.6, 12.6, 15), (45, 8, 7, 9), (47.6, 2, 1.6, 3)])

    def fold(loft, deg, phis, lo, hi):
        c = m.middle(loft, deg, lo)
        return "".join(m.seam(loft, deg, [(c + k, hi - (k % 7)), (c + k * 1.06, (lo + hi) / 2), (c + k * 1.1, lo)], sheet.shade, 1.8) for k in phis)

    def cape(deg):
        return m.body(drop, sheet, deg, "open", "open") + fold(drop, deg, (-52, -20, 24), drop.rows[0][0], 8)

    def hem(deg):
        """Its edge comes in waves."""
        left, right = low.side(deg, 0), low.side(deg, 1)
        (x0, y), (x1, _) = left[-1], right[-1]
        wave = [(x1 + (x0 - x1) * i / 10, y + (3.6 if i % 2 else -1.4)) for i in range(1, 10)]
        svg = m.path([m.corner(right[0]), *right[1:], *wave, *left[:0:-1], m.corner(left[0])], sheet.base, sheet.line)
        core = low.side(deg, 1, .45)
        svg += m.path([m.corner(right[0]), *[(x - .5, q) for x, q in right[1:]], *[(x, q - .5) for x, q in wave if x > core[-1][0]], m.corner(core[-1]), *core[-2:0:-1], m.corner(core[0])], sheet.shade)
        svg += fold(low, deg, (-58, -30, 4, 33), -66, -14)
        c = m.middle(low, deg, -40)
        for k, z, colour in ((-66, -56, "#F5A6C0"), (-36, -44, "#FFC547"), (-12, -58, "#A98BF0"), (14, -43, "#F5A6C0"), (40, -57, "#FFC547"), (62, -44, "#A98BF0"), (-56, -28, "#A98BF0"), (-8, -27, "#FFC547"), (44, -27, "#F5A6C0")):
            svg += clothes.stamp(low, deg, c + k, z, lambda p: "".join(p.oval(2.6 * math.sin(i * 1.2566), -2.6 * math.cos(i * 1.2566), 1.9, 1.9, colour) for i in range(5)) + p.oval(0, 0, 1.3, 1.3, CREAM))
        return svg

    def face(deg):
        right, left = dome.side(deg, 1), dome.side(deg, 0)
        svg = m.path([*right[:-1], m.corner(right[-1]), m.corner(left[-1]), *left[-2::-1]], sheet.base)
        core = dome.side(deg, 1, .5)
        svg += m.path([m.corner(right[1]), *right[2:-1], m.corner(right[-1]), m.corner(core[-1]), *core[-2:1:-1]], sheet.shade)
        svg += m.line([*right[::-1], *left[1:]], sheet.line) + fold(dome, deg, (-56, 60), -16, 0)
        if deg != 180:
            for s in (1, -1):
                svg += clothes.stamp(dome, deg, s * 25, 15, lambda p: p.oval(0, 0, 6, 7.6, "#3A2C4E") + p.oval(0, .8, 3.5, 4.5, m.EYE) + p.oval(0, .8, 1.8, 2.6, INK) + p.oval(-1.5, -1.6, 1.3, 1.5, SNOW))
                svg += clothes.stamp(dome, deg, s * 44, 4, lambda p: p.oval(0, 0, 4, 2.3, "#F5A6C0", opacity=".75"))
        return svg
    legs = m.both("leg_upper", 10, m.skin_limb(b, "leg_upper")) + m.both("leg_lower", 11, m.skin_limb(b, "leg_lower"))
    arms = m.top(b, sheet.base, 2, None, grow=1.6, layer=44, rib=sheet.base, cuff=sheet.base)
    arms += m.both("hand", 14, lambda deg: m.path(m.ellipse(0, -.6, 4.4, 4.8), sheet.base), "tip", foreshorten="false")
    return legs + m.shoes(b, "#FFD24A", "#F2A93B", duck=True, thick=1.8) + arms + [m.part("pelvis", 47, hem, "sheet", animation="skirt_marker"), m.part("torso_upper", 260, cape, "cape"), m.part("head", 270, face, "face")]


def street_lamp(b):
    """Cast iron, off duty."""
    iron, brass, glass = Tone("#4B4F86"), Tone("#E0A447"), "#FFE9A8"
    d = BODIES[b]

    def pole(part, w, rings=()):
        """A part of the trunk, no thicker than a lamp post."""
        def draw(deg):
            lo, hi = m.CUTS[b][part]
            lo = max(lo, d["hip"][1] - 3)
            loft = Loft([(z - d[part], w, w, w) for z in (lo, hi)])
            svg = m.body(loft, iron, deg, "open", "open")
            for z, r, high in rings:
                svg += m.body(Loft([(z - d[part] - high, r, r, r), (z - d[part] + high, r, r, r)]), brass, deg, "flat", "flat", sag=1)
            return svg
        return m.part(part, 44, draw)

    def bar(deg):
        """What one leans a ladder on; the arms hang from it."""
        x, z = d["shoulder"]
        z -= d["torso_upper"]
        a, c = m.turn3((-x, .4, z), deg), m.turn3((x, .4, z), deg)
        run = [(a[0], a[1]), (c[0], c[1])] if abs(a[0] - c[0]) > 3 else [(a[0] - 2, a[1]), (a[0] + 2, a[1])]
        svg = m.line(run, iron.line, 7) + m.line(run, iron.base, 5) + m.line([(x, y - 1.2) for x, y in run], iron.light, 1.2)
        return svg + "".join(m.path(m.ellipse(q[0], q[1], 4, 4), brass.base, brass.line) for q in run)

    def limb(part, w):
        def draw(deg):
            low = Loft(BODIES[b][m.LIMB[part]]).rows[0][0]
            return m.body(Loft([(low, w, w, w), (0, w + .3, w + .3, w + .3)]), iron, deg, bend=True) + (m.path(m.ellipse(0, 0, w + 1.3, w + 1.1), brass.base, brass.line) if "lower" in part else "")
        return m.both(part, 30 if "leg" in part else 43, draw, part)

    def light(deg):
        t = math.radians(deg)
        p = Pen(0, 0)
        svg = p.area([(-5, 3, 1), (5, 3, 1), (9.4, -4, 1), (-9.4, -4, 1)], iron.base, iron.line)
        svg += p.area([(-12, -4, 1), (12, -4, 1), (20.6, -38, 1), (-20.6, -38, 1)], glass, iron.line)
        svg += p.area([(-8, -10), (8, -10), (13, -30), (0, -35), (-13, -30)], "#FFF6D8")
        edge = [math.sin(t + k * math.pi / 3 + .52) for k in range(6) if math.cos(t + k * math.pi / 3 + .52) > .05]
        svg += "".join(p.line([(11.6 * x, -4), (20 * x, -38)], iron.base, 1.9) for x in edge if abs(x) > .8)
        if deg != 180:                                          # the flame has a face
            k = {0: 0, 35: 3, 325: -3, 90: 4.6, 270: -4.6}[deg]
            svg += p.area([(k * .3, -36, 1), (6.4 + k * .5, -25), (11 + k * .6, -17), (8 + k * .6, -9.6), (k * .6, -7.4), (-8 + k * .6, -9.6), (-11 + k * .6, -17), (-5 + k * .4, -25)], "#FFB04D", "#E2803A", .8)
            for s in (-1, 1):
                svg += p.oval(k + s * 4.6, -16.6, 1.8, 2.4, INK) + p.oval(k + s * 4.6 - .6, -17.6, .6, .7, SNOW) + p.oval(k + s * 7, -12.8, 1.7, 1.1, "#F2735C", opacity=".8")
            svg += p.line([(k - 2.6, -12.6), (k, -11), (k + 2.6, -12.6)], INK, 1.3)
        else:
            svg += p.area([(0, -34, 1), (6, -24), (9, -16), (0, -8), (-9, -16), (-5, -24)], "#FFB04D", opacity=".75")
        svg += p.area([(-25, -37, 1), (25, -37, 1), (21, -41.6), (12, -48), (7, -55, 1), (-7, -55, 1), (-12, -48), (-21, -41.6)], iron.base, iron.line)
        svg += p.area([(6, -37.4, 1), (24, -37.4, 1), (20.4, -41.6), (11.6, -48), (6.6, -54.6, 1), (2, -54.6, 1), (7, -46)], iron.shade) + p.line([(-17.6, -41.6), (-9, -48)], iron.light, 1.5)
        return svg + p.box(-8, -58, 16, 4, brass.base, brass.line, 1.6) + p.oval(0, -62, 3.6, 3.8, brass.base, brass.line)
    trunk = [pole("pelvis", 4.6, [(d["hip"][1] + 2, 9.6, 2.6)]), pole("torso_lower", 4.6), pole("torso_upper", 4.6, [(d["collar"] - 15, 6.6, 1.8)])]
    hips = m.part("pelvis", 43, lambda deg: m.line([m.turn3((s * d["hip"][0], 0, d["hip"][1] - d["pelvis"]), deg)[:2] for s in (-1, 1)], iron.line, 9), "hips")
    return [hips, *trunk, m.part("torso_upper", 45, bar, "bar"), m.part("neck", 40, lambda deg: m.body(Loft([(-6, 4.6, 4.6, 4.6), (9, 4.6, 4.6, 4.6)]), iron, deg, "open", "open"), "neck"),
            *limb("arm_upper", 2.9), *limb("arm_lower", 2.7), *limb("leg_upper", 4), *limb("leg_lower", 3.7),
            *clothes.gloves(b, CREAM, CREAM, "wool")[:2], *m.shoes(b, iron.base, iron.line, thick=3), m.part("head", 100, light, "face"),
            m.part("head", -20, lambda deg: shine(Pen(), 0, -20, 74, f"light{deg}"), "light")]


# ---------------------------------------------------------------- shovels
def spoon(p, deg):
    """From a very large kitchen."""
    tin = Tone("#D6DAEC", "#A9AFCF", "#6A7098")
    p = p.at(0, -3, 0, 1.16)
    wide = .5 if deg in (90, 270) else 1
    svg = p.area([(-2.6, -16), (0, -19), (2.6, -16), (3.4, -10), (1.5, 4), (1.5, 27, 1), (-1.5, 27, 1), (-1.5, 4), (-3.4, -10)], tin.base, tin.line)
    svg += p.oval(0, -13, 1.3, 2.4, "none", tin.line, width=.9)
    svg += p.area([(-1.6 * wide, 25), (-7 * wide, 31), (-8.6 * wide, 39), (-6 * wide, 48), (0, 51), (6 * wide, 48), (8.6 * wide, 39), (7 * wide, 31), (1.6 * wide, 25)], tin.base, tin.line)
    svg += p.area([(-4.6 * wide, 33), (0, 30), (4.6 * wide, 33), (6 * wide, 40), (3.6 * wide, 46.4), (0, 48), (-3.6 * wide, 46.4), (-6 * wide, 40)], tin.shade) + p.line([(-5 * wide, 36), (-5.4 * wide, 42)], SNOW, 1.6)
    # a napkin, for afterwards
    cloth = Tone(CORAL)
    return svg + p.area([(0, 4, 1), (9 * wide, 7), (11 * wide, 16, 1), (5 * wide, 14), (1, 19, 1), (-1, 8)], cloth.base, cloth.line) + p.oval(6 * wide, 10.6, 1.1, 1.1, CREAM) + p.oval(3 * wide, 14, 1, 1, CREAM) + p.box(-2.8, 2.4, 5.6, 4, cloth.base, cloth.line, 1.8)


def moon_shovel(p, deg):
    """Its blade was the moon's, last month."""
    wood, moon = Tone("#6A4FA8"), Tone("#FFE7A0", "#F2C25E", "#B9823C")
    p = p.at(0, -3, 0, 1.06)
    wide = .56 if deg in (90, 270) else 1
    svg = shine(p, 0, 40, 30, f"moon{deg}") + p.line([(0, -12), (0, 27)], wood.line, 4) + p.line([(0, -12), (0, 27)], wood.base, 2.5) + p.line([(-.7, -9), (-.7, 24)], wood.light, .8)
    svg += p.box(-5, -15, 10, 4, SUN, Tone(SUN).line, 2)
    blade = [(-11, 25, 1), (-7.6, 32), (0, 34.6), (7.6, 32), (11, 25, 1), (13, 35), (9, 46), (0, 51), (-9, 46), (-13, 35)]
    svg += p.area([(x * wide, *r) for x, *r in blade], moon.base, moon.line)
    svg += p.area([(x * wide, *r) for x, *r in ((10.8, 27, 1), (12.4, 35), (8.6, 45.4), (0, 50.2, 1), (5.4, 43), (8.6, 35))], moon.shade)
    svg += p.oval(-4.6 * wide, 42, 1.9 * wide, 1.7, moon.shade) + p.oval(1.6 * wide, 45.6, 1.2 * wide, 1, moon.shade)
    return svg + p.box(-2.2, 24, 4.4, 11, moon.base, moon.line, 1.8)


def row():
    """(name, location, title, make)."""
    pet = lambda draw, behind, near: lambda b: beside(draw, behind, near)  # noqa: E731
    digs = lambda art: lambda b: [held(b, "left", art)]  # noqa: E731
    return [
        ("pet_duck", "pixi", "Duck on wheels", pet(duck, 60, 50)), ("pet_cloud", "pixi", "Small cloud", pet(cloud, 56, 44)), ("pet_snail", "pixi", "Snail with a light on", pet(snail, 64, 52)),
        ("friend_bear", "pixi", "Bear on roller skates", pet(bear, 74, 50)), ("friend_whale", "pixi", "Whale, young", pet(whale, 70, 68)),
        ("shapeshifting_ghost", "all", "Ghost", ghost), ("shapeshifting_lamp", "all", "Street lamp", street_lamp),
        ("shovel_spoon", "holl", "Very large spoon", digs(spoon)), ("shovel_moon", "holl", "Moon shovel", digs(moon_shovel)),
    ]
