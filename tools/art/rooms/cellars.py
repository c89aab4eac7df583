"""Draws the three cellars below Gloaming Hill: one vault, lit by candles, by crystals and by stars in black glass."""
from art.rooms.common import *
from art.shared.pen import FineArt as Art

PILLARS = (240, 452, 664, 936, 1148, 1360)
BAYS = (346, 558, 1042, 1254)   # where the chests stand
DOOR = 1484                     # where a pillar turns into a door


class Look:
    def __init__(self, room, title, stone, accent, glow, floor, wood, next_room, opens):
        self.room, self.title, self.stone, self.accent, self.glow, self.floor, self.wood = room, title, stone, accent, glow, floor, wood
        self.next, self.opens = next_room, opens
        self.folder = f"world/{room}/"


GOLDEN = Look("golden", "Golden Key Cellar", "#B4766E", GOLD, GLOW, ("#A96E70", "#7C4C70", "#46306A"), "#A8583F", "key_pillar_door", 7)
CRYSTAL = Look("crystal", "Crystal Key Cellar", "#4F8C9C", GEM, "#9DF3E6", ("#5C8EA0", "#42688E", "#2C3C72"), "#7A5A8C", "obsidian_door", 10)
OBSIDIAN = Look("obsidian", "Obsidian Key Cellar", "#7A62B4", "#A98BF0", "#D3BCFF", ("#7C66AE", "#54448E", "#30246A"), "#5B3F7E", None, 0)


def candle(a, x, y, h, w=9, c="#FFF0DC"):
    a.path(f"M{x - w / 2} {y}V{y - h}q{w / 2} -3 {w} 0V{y}Z", a.lin((0, "#FFFBE6"), (.4, c), (1, shade(c, .2))))
    a.path(f"M{x - w / 2} {y - h}v{h * .3:.0f}q1.5 3 3 0v{-h * .3 + 2:.0f}Z", "#FFFFFF", opacity=.8)


def flame(a, x, y, s=1.0, c="#FF9A3D"):
    a.path(f"M{x:.1f} {y - 15 * s:.1f}q{7 * s:.1f} {9 * s:.1f} 0 {14 * s:.1f}q{-7 * s:.1f} {-5 * s:.1f} 0 {-14 * s:.1f}Z", c)
    a.path(f"M{x:.1f} {y - 9 * s:.1f}q{3.4 * s:.1f} {5 * s:.1f} 0 {8 * s:.1f}q{-3.4 * s:.1f} {-3 * s:.1f} 0 {-8 * s:.1f}Z", "#FFF6D0")


def crystal(a, x, y, w, h, t, c):
    """One crystal that grows from (x, y)."""
    rot(a, x, y, t)
    a.path(f"M{-w / 2:g} 0L{-w / 2:g} {-h * .74:.0f}L{-w * .1:.1f} {-h}L{w / 2:g} {-h * .7:.0f}L{w / 2:g} 0Z", a.lin((0, lit(c, .7)), (1, shade(c, .2))))
    a.path(f"M{-w / 2:g} 0L{-w / 2:g} {-h * .74:.0f}L{-w * .1:.1f} {-h}L{-w * .16:.1f} 0Z", "#E9FFFA", opacity=.6)
    a.path(f"M{w * .22:.1f} 0L{w * .22:.1f} {-h * .78:.0f}L{w / 2:g} {-h * .7:.0f}V0Z", shade(c, .5), opacity=.4)
    a.close()


def cluster(a, x, y, s, c, seed=1, up=1):
    """Crystals that lean on each other; a small one has kept the warmth of somebody's hand."""
    r = random.Random(seed)
    if up == 1:
        crystal(a, x + 15 * s, y, 10 * s, 27 * s, 52, "#FFC46A")
    for t, h, w in sorted(((r.uniform(-44, -26), 34, 13), (r.uniform(26, 44), 36, 13), (r.uniform(-20, -12), 52, 15), (r.uniform(12, 20), 48, 15), (r.uniform(-4, 4), 70, 18)), key=lambda e: e[1]):
        crystal(a, x + t * .22 * s, y, w * s, h * s, t if up == 1 else 180 - t, r.choice((c, mix(c, "#8FB4F4", .4), mix(c, "#A98BF0", .3))))


def sky_in_glass(a, shape, x, y, w, h, seed):
    """Black glass; who looks into it sees stars, and sometimes one looks back."""
    r = random.Random(seed)
    a.path(shape, a.lin((0, "#120C2E"), (.6, "#2A1A5C"), (1, "#4A2C80")))
    pts = [(x + w * r.uniform(.14, .86), y + h * r.uniform(.12, .86)) for _ in range(6)]
    pts.sort()
    a.stroke("M" + "L".join(f"{px:.0f} {py:.0f}" for px, py in pts), "#A98BF0", 1.4, opacity=.6)
    for i, (px, py) in enumerate(pts):
        a.glow(px, py, 9, None, "#E3D2FF", .7)
        a.path(sparkle(px, py, (6, 4, 5)[i % 3]), "#FFF6E6")
    d = ""
    for _ in range(int(w * h / 700)):
        px, py = x + w * r.uniform(.06, .94), y + h * r.uniform(.06, .94)
        d += f"M{px - 1:.0f} {py:.0f}a1 1 0 1 0 2 0a1 1 0 1 0 -2 0"
    a.path(d, "#E3D2FF", opacity=.8)
    a.path(f"M{x + w * .1:.0f} {y + h * .96:.0f}L{x + w * .5:.0f} {y + h * .06:.0f}h{w * .14:.0f}L{x + w * .26:.0f} {y + h * .96:.0f}Z", "#FFFFFF", opacity=.07)


def keyhole(x, y, s):
    return f"M{x - 11 * s:.0f} {y + 40 * s:.0f}L{x - 7 * s:.0f} {y + 6 * s:.0f}A{14 * s:.0f} {14 * s:.0f} 0 1 1 {x + 7 * s:.0f} {y + 6 * s:.0f}L{x + 11 * s:.0f} {y + 40 * s:.0f}Z"


def walls(k):
    a = Art(0, 0, W, 430, 41)
    r, s = a.r, k.stone
    a.rect(0, 0, W, 412, a.lin((0, mix(s, "#1E1246", .84)), (.5, mix(s, "#2E1B5A", .5)), (1, mix(s, "#3A2468", .16))))
    d = ["", ""]
    for row, y in enumerate(range(70, 400, 27)):  # the blocks of the wall
        x = -30 * (row % 2)
        while x < W:
            w = r.randint(44, 78)
            if r.random() < .5:
                d[r.random() < .5] += f"M{x + 4} {y}h{w - 8}q4 0 4 4v15q0 4 -4 4h{8 - w}q-4 0 -4 -4v-15q0 -4 4 -4Z"
            x += w
    a.path(d[0], lit(s, .3), opacity=.12)
    a.path(d[1], "#1E1246", opacity=.12)
    # Arches from pillar to pillar.
    for x0, x1 in zip((-20, *PILLARS), (*PILLARS, W + 20)):
        a.path(f"M{x0} 0V170Q{x0 + 6} 66 {(x0 + x1) // 2} 58Q{x1 - 6} 66 {x1} 170V0Z", a.lin((0, mix(s, "#160E38", .86)), (1, mix(s, "#2A1656", .6))))
        a.path(f"M{x0 + 24} 170Q{x0 + 30} 78 {(x0 + x1) // 2} 70Q{x1 - 30} 78 {x1 - 24} 170", stroke=mix(s, "#3A2468", .2), stroke_width=13)
        a.path(f"M{x0 + 20} 170Q{x0 + 26} 73 {(x0 + x1) // 2} 65Q{x1 - 26} 73 {x1 - 20} 170", stroke=lit(s, .2), stroke_width=3, opacity=.6)
    # Four places for treasure, each lit from above.
    for i, x in enumerate(BAYS):
        a.glow(x, 300, 104, 130, k.glow, .4)
        niche = arch(x - 68, 170, 136, 234)
        a.path(arch(x - 76, 162, 152, 242), mix(s, "#3A2468", .1))
        if k is OBSIDIAN:
            sky_in_glass(a, niche, x - 68, 176, 136, 200, 7 + i)
        else:
            a.path(niche, a.lin((0, mix(s, "#1E1246", .72)), (1, mix(s, "#3A2468", .2))))
        a.path(f"M{x - 68} 404V388H{x + 68}V404Z", lit(s, .25))
        a.glow(x, 384, 88, 34, k.glow, .5)
        a.path(("M-10 0a10 10 0 1 0 20 0a10 10 0 1 0 -20 0M0 -17v4M0 13v4M-17 0h4M13 0h4", "M4 -12a12 12 0 1 0 8 16a10 10 0 0 1 -8 -16", sparkle(0, 0, 15), "M0 14Q-16 2 0 -14Q16 2 0 14M0 14V-4")[i],
               stroke=k.accent, stroke_width=3, transform=f"translate({x} 146)", stroke_linecap="round", stroke_linejoin="round")
    # The middle of the vault.
    a.path(arch(692, 108, 216, 296), mix(s, "#2A1656", .3))
    if k is GOLDEN:  # a keyhole as tall as a house; on the other side it is always morning
        a.path(arch(702, 118, 196, 286), a.lin((0, "#5C2F5E"), (1, "#A8605C")))
        a.glow(800, 230, 170, 170, "#FFE0A0", .75)
        a.path(keyhole(800, 220, 3.1), "#8A4A3C")
        a.path(keyhole(800, 220, 2.75), a.lin((0, "#9AD3F0"), (.5, "#FFF1D6"), (1, "#FFC98A")))
        a.circ(812, 226, 13, "#FFFBE0")
        a.path("M771 330Q790 306 806 318T832 330Z", "#8FC28A")
        for x, h in ((722, 40), (738, 60), (754, 34), (846, 46), (862, 64), (878, 36)):
            candle(a, x, 404, h)
            flame(a, x, 405 - h, .9)
    elif k is CRYSTAL:
        a.path(arch(702, 118, 196, 286), a.lin((0, "#1D3C66"), (1, "#3F8CA0")))
        a.glow(800, 300, 170, 170, "#9DF3E6", .7)
        for x, y, q, n_ in ((800, 404, 2.9, 3), (732, 406, 1.5, 5), (868, 406, 1.6, 8)):
            cluster(a, x, y, q, k.accent, n_)
        a.path(sparkle(800, 190, 11) + sparkle(742, 262, 7) + sparkle(862, 240, 8), "#FFFFFF")
    else:
        sky_in_glass(a, arch(702, 118, 196, 286), 702, 130, 196, 270, 31)
        a.glow(800, 236, 90, None, "#E3D2FF", .5)
        a.path("M806 196A42 42 0 1 0 840 254A35 35 0 0 1 806 196Z", "#FFF3D2")
        a.circ(787, 240, 2.6, "#C9A06A")
        a.path("M784 252q8 4 13 -2", stroke="#C9A06A", stroke_width=2.4, stroke_linecap="round")
    # The stair back to the hill, and the evening on top of it.
    a.path(arch(46, 152, 132, 254), mix(s, "#2A1656", .08))
    a.path(arch(56, 162, 112, 244), a.lin((0, "#45297A"), (.3, "#8A3F8C"), (.5, "#F0906F"), (.56, mix(s, "#2A1656", .4)), (1, mix(s, "#2A1656", .2))))
    a.circ(126, 204, 9, "#FFF3D2")
    for x, y in ((84, 198), (100, 184), (138, 232)):
        a.path(sparkle(x, y, 4), "#FFF1D6")
    for i in range(9):
        y, w = 398 - 13 * i, 112 - 6 * i
        a.rect(112 - w / 2, y - 4, w, 13, mix(lit(s, .2), "#6A4388", i / 10))
        a.rect(112 - w / 2, y - 4, w, 4, mix("#FFE3C4", "#B07AA0", i / 9))
    a.rect(72, 116, 80, 25, "#35245F", r=7)
    a.text(112, 134, "UP", 14, "#FFE7B8", 900)
    # Where the last pillar stands, there is room for a door.
    a.path(arch(DOOR - 84, 206, 168, 200), mix(s, "#2A1656", .5))
    a.path(arch(DOOR - 76, 214, 152, 192), a.lin((0, mix(s, "#1E1246", .7)), (1, mix(s, "#2A1656", .35))))
    a.stroke(f"M{DOOR - 46} 402H{DOOR + 46}", mix(s, "#1E1246", .5), 5)
    for i, x in enumerate(PILLARS):
        pillar(a, x, k)
        if k is GOLDEN:
            a.glow(x, 232, 60, None, GLOW, .55)
            a.path(f"M{x - 15} 258H{x + 15}L{x + 9} 268H{x - 9}Z", GOLD_D)
            candle(a, x, 258, 22, 10)
            flame(a, x, 235, 1.1)
        elif k is CRYSTAL:
            a.glow(x, 380, 76, 60, "#9DF3E6", .42)
            cluster(a, x + (-26, 26)[i % 2], 410, .82, k.accent, 11 + i)
            lantern(a, x, 240, .9)
        else:
            a.glow(x, 246, 54, None, "#D3BCFF", .5)
            a.path(sparkle(x, 246, 17), "#FFF3D2")
            a.path(sparkle(x, 246, 8), "#FFFFFF")
    # Somebody small has a key of her own.
    x = 692
    a.glow(x + 234, 396, 26, None, GLOW, .6)
    a.path(arch(916, 382, 20, 24), "#7A4458")
    a.path(arch(919, 385, 14, 21), "#FFD98C")
    a.path("M921 406q-1 -12 6 -12t7 12Z", "#6A5A8C")
    a.circ(923, 395, 3, "#8A78AC")
    a.circ(930, 395, 3, "#8A78AC")
    a.circ(925, 399.500, 1, INK)
    a.circ(929, 399.500, 1, INK)
    a.save(k.folder + "10-vault.svg")


def pillar(a, x, k, top=146, base=408, w=52):
    s = k.stone
    a.rect(x - w / 2, top, w, base - top, a.lin((0, mix(s, "#2A1656", .3)), (.3, lit(s, .3)), (.62, s), (1, mix(s, "#2A1656", .55)), across=True))
    a.path(f"M{x - w / 2:g} {top}H{x + w / 2:g}V{top + 70}H{x - w / 2:g}Z", a.lin((0, "#1E1246", .5), (1, "#1E1246", 0)))
    for y in (206, 292, 350):
        a.rect(x - w / 2, y, w, 3, "#1E1246", opacity=.16)
    for y, dx, h in ((top - 10, 9, 14), (top + 4, 4, 7), (base - 22, 5, 8), (base - 14, 10, 16)):
        a.rect(x - w / 2 - dx, y, w + 2 * dx, h, a.lin((0, lit(s, .25)), (.5, lit(s, .4)), (1, mix(s, "#2A1656", .4)), across=True), r=4)


def floor(k):
    a = Art(0, 380, W, 278, 53)
    r = a.r
    a.rect(0, GROUND, W, 254, a.lin(*((q, c) for q, c in zip((0, .38, 1), k.floor))))
    y, row = GROUND, 0
    light, dark = "", ""
    while y < H:  # slabs that run towards the middle of the room
        s = scale_at(y)
        h = 8 + 19 * (y - GROUND) / 254
        s1 = (min(y + h, 700) + 100) / 650
        w = 76
        x = -14 * w + (w / 2) * (row % 2)
        while x < 14 * w:
            q = r.random()
            if q < .5:
                shape = f"M{800 + (x + 2) * s:.0f} {y + 1:.0f}L{800 + (x + w - 2) * s:.0f} {y + 1:.0f}L{800 + (x + w - 2) * s1:.0f} {y + h:.0f}L{800 + (x + 2) * s1:.0f} {y + h:.0f}Z"
                if q < .25:
                    light += shape
                else:
                    dark += shape
            x += w
        a.rect(0, y, W, 1.2, "#1E1246", opacity=.2)
        y += h
        row += 1
    a.path(light, lit(k.glow, .2), opacity=.09)
    a.path(dark, "#1E1246", opacity=.12)
    # A key, laid in stone, points to whoever comes in.
    cx, cy = 800, 528
    for rx, c, q in ((300, "#1E1246", .3), (290, k.accent, .5), (276, mix(k.floor[1], "#1E1246", .25), 1)):
        a.ell(cx, cy, rx, rx * .27, c, opacity=q)
    a.open(transform=f"translate({cx} {cy}) scale(1 .29)", opacity=.62)
    a.circ(-160, 0, 52, "none", stroke=k.accent, stroke_width=24)
    a.stroke("M-108 0H206M196 0V66M140 0V54", k.accent, 24)
    a.close()
    for x in BAYS:
        a.glow(x, 424, 110, 34, k.glow, .5)
    for x, yy, rx, ry, q in ((800, 430, 220, 60, .6), (112, 424, 110, 44, .4), (DOOR, 424, 120, 40, .25), (800, 528, 380, 96, .3)):
        a.glow(x, yy, rx, ry, k.glow if x != 112 else "#FF9F7A", q)
    a.save(k.folder + "16-floor.svg")


SIGNS = ("M-7 0a7 7 0 1 0 14 0a7 7 0 1 0 -14 0M0 -12v2M0 10v2M-12 0h2M10 0h2", "M3 -9a9 9 0 1 0 6 12a7.500 7.500 0 0 1 -6 -12", None, "M0 10Q-12 2 0 -10Q12 2 0 10M0 10V-2")


def chest(k, i):
    """Shut, the lid opens, light comes out."""
    a = Art(-65, -104, 130, 110, 7)
    wood = (k.wood, mix(k.wood, "#C0506E", .4), mix(k.wood, "#3F8088", .5), mix(k.wood, "#5E469A", .5))[i]
    band = (GOLD, "#C9D2E8", "#E8A27C")[("golden", "crystal", "obsidian").index(k.room)]
    shadow(a, 60, 9, 0, -1)

    def symbol(name, draw):
        b = Art(0, 0, 1, 1)
        b.defs, b.known = a.defs, a.known
        draw(b)
        a.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(b.out)}</symbol>')

    def lid(b):
        b.path("M-54 0V-16Q-54 -36 -32 -36H32Q54 -36 54 -16V0Z", b.lin((0, lit(wood, .4)), (1, wood)))
        b.stroke("M-42 -12H42M-40 -24H40", shade(wood, .25), 1.6, opacity=.6)
        for x in (-44, 34):
            b.rect(x, -35.500, 10, 35.500, band, r=2)
            b.rect(x, -35.500, 3.500, 35.500, lit(band, .7), r=1.5)
        b.rect(-56, -5, 112, 7, band, r=3)

    def inside(b):
        b.path("M-54 0V-16Q-54 -42 -32 -42H32Q54 -42 54 -16V0Z", lit(wood, .3))
        b.path("M-47 0V-14Q-47 -35 -30 -35H30Q47 -35 47 -14V0Z", b.lin((0, shade(wood, .6)), (1, shade(wood, .3))))
        b.path("M-30 0Q-28 -26 0 -26T30 0Z", k.glow, opacity=.3)

    def light(b):
        b.path("M-46 0L-62 -66H62L46 0Z", b.lin((0, k.glow, 0), (1, "#FFFBE6", .85)))
        b.ell(0, -3, 60, 30, b.rad((0, "#FFFBE6", .95), (.5, k.glow, .5), (1, k.glow, 0)))
        for x, y, s in ((-30, -36, 6), (4, -52, 8), (34, -32, 6), (-8, -24, 4)):
            b.path(sparkle(x, y, s), "#FFFFFF")

    for name, draw in (("lid", lid), ("inside", inside), ("light", light)):
        symbol(name, draw)
    a.open(id="opens", data_frames=16)
    for frame, what in ((1, '<use id="l" href="#lid" transform="translate(0 -48)"/>'), (3, '<use id="l" href="#lid" transform="translate(0 -46) scale(1.04 .86)"/>'),
                        (6, '<use id="l" href="#lid" transform="translate(0 -56) scale(1 .4)"/>'), (7, '<use id="i" href="#inside" transform="translate(0 -48) scale(1 .5)"/><use id="s" href="#light" transform="translate(0 -44) scale(.8 .2)" opacity=".2"/>'),
                        (11, '<use id="i" href="#inside" transform="translate(0 -48) scale(1 1.12)"/><use id="s" href="#light" transform="translate(0 -44) scale(1.05 .9)" opacity="1"/>'),
                        (16, '<use id="i" href="#inside" transform="translate(0 -48)"/><use id="s" href="#light" transform="translate(0 -44)" opacity="1"/>')):
        a.key(frame, tween="ease" if frame != 6 else None)
        a.raw(what)
        a.close()
    a.close()
    a.path("M-54 -48H54L50 -4Q50 0 45 0H-45Q-50 0 -50 -4Z", a.lin((0, wood), (1, shade(wood, .35))))
    a.stroke("M-50 -32H50M-48 -17H48", shade(wood, .35), 1.8, opacity=.6)
    for x in (-44, 34):
        a.path(f"M{x} -48h10l{-1 if x > 0 else 1} 48h-8Z", band)
        a.rect(x + .5, -48, 3, 46, lit(band, .7), r=1.5)
    a.rect(-56, -50, 112, 7, shade(band, .12), r=3)
    a.rect(-14, -46, 28, 30, band, r=7)
    a.rect(-11, -43, 22, 24, shade(wood, .5), r=5)
    if SIGNS[i]:
        a.path(SIGNS[i], stroke=lit(band, .5), stroke_width=2.4, stroke_linecap="round", stroke_linejoin="round", transform="translate(0 -31) scale(.8)")
    else:
        a.path(sparkle(0, -31, 9), lit(band, .5))
    a.save(k.folder + f"50-chest{i + 1}.svg")


def pillar_door(k, to):
    """A pillar turns round and is a door. Open at frame k.opens; then somebody passes, and it shuts."""
    a = Art(-75, -186, 150, 190, 8)
    s, o = k.stone, k.opens
    shadow(a, 62, 10, 0, -1)

    def symbol(name, draw):
        b = Art(0, 0, 1, 1)
        b.defs, b.known = a.defs, a.known
        draw(b)
        a.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(b.out)}</symbol>')

    def column(b):
        b.rect(-34, -168, 68, 164, b.lin((0, mix(s, "#2A1656", .3)), (.3, lit(s, .35)), (.62, s), (1, mix(s, "#2A1656", .5)), across=True))
        for x in (-20, -7, 7, 20):
            b.rect(x - 2, -158, 4, 142, "#1E1246", r=2, opacity=.16)
        for y, dx, h in ((-182, 14, 14), (-168, 8, 8), (-16, 8, 8), (-10, 15, 12)):
            b.rect(-34 - dx, y, 68 + 2 * dx, h, b.lin((0, s), (.4, lit(s, .45)), (1, mix(s, "#2A1656", .4)), across=True), r=4)
        b.path(keyhole(0, -104, .7), shade(s, .6))

    def frame(b):
        b.path(arch(-66, -184, 132, 186), b.lin((0, lit(s, .4)), (1, mix(s, "#2A1656", .25))))
        b.path(arch(-56, -174, 112, 176), mix(to.stone, "#1E1246", .45))
        b.path(arch(-50, -168, 100, 170), b.lin((0, mix(to.stone, "#2A1656", .35)), (.55, to.accent), (1, "#FFFBE6")))
        b.ell(0, -44, 46, 60, b.rad((0, "#FFFFFF", .8), (1, to.glow, 0)))
        b.path(sparkle(-18, -118, 8) + sparkle(20, -94, 6) + sparkle(4, -140, 5), "#FFFFFF")

    def leaf_(b):
        b.path(arch(-50, -168, 100, 170), b.lin((0, lit(to.stone, .12)), (1, shade(to.stone, .3))))
        b.stroke("M-25 -156V0M0 -167V0M25 -156V0", shade(to.stone, .4), 2)
        for y in (-118, -40):
            b.rect(-50, y, 100, 7, to.accent, r=2)
        b.path(keyhole(30, -86, .5), to.glow)

    def who(b):
        b.stroke("M-7 -2V-44M7 -2V-44M-15 -76L-21 -46M15 -76L21 -46", "#35245F", 10)
        b.path("M-17 -80Q0 -90 17 -80L14 -36H-14Z", "#35245F")
        b.rect(-5, -94, 10, 12, "#35245F")
        b.path("M-16 -104Q-18 -126 2 -126Q20 -126 16 -104Q12 -88 0 -88T-16 -104Z", "#35245F")
        b.path("M-14 -116Q-20 -128 -8 -130Q6 -138 16 -122Z", "#35245F")

    for name, draw in (("column", column), ("frame", frame), ("leaf", leaf_), ("who", who)):
        symbol(name, draw)
    half = (o + 1) // 2
    keys = ((1, '<use id="c" href="#column"/>'), (half, '<use id="c" href="#column" transform="scale(.12 1)"/>'),
            (half + 1, '<use id="f" href="#frame" transform="scale(.12 1)"/><use id="l" href="#leaf" transform="scale(.12 1)"/>'),
            (o, '<use id="f" href="#frame"/><use id="l" href="#leaf" transform="translate(-52 0) scale(.14 1)"/>'),
            (o + 2, '<use id="f" href="#frame"/><use id="w" href="#who" transform="translate(6 0) scale(1)" opacity="1"/><use id="l" href="#leaf" transform="translate(-52 0) scale(.14 1)"/>'),
            (16, '<use id="f" href="#frame"/><use id="w" href="#who" transform="translate(0 -22) scale(.62)" opacity="0"/><use id="l" href="#leaf" transform="translate(-52 0) scale(.14 1)"/>'),
            (20, '<use id="f" href="#frame"/><use id="l" href="#leaf" transform="scale(.93 .965)"/>'))
    a.open(id="turns", data_frames=20)
    for number, what in keys:
        a.key(number, tween="ease" if number != half else None)
        a.raw(what)
        a.close()
    a.close()
    a.save(k.folder + f"50-{k.next.replace('_', '-')}.svg")


def heart(k):
    """What everybody sits around."""
    a = Art(-130, -190, 260, 220, 9)
    a.glow(0, -84, 150, 120, k.glow, .6)
    shadow(a, 84, 20, 0, 2)
    r = a.r
    if k is GOLDEN:
        for x, y, rx, c in ((0, 0, 82, "#8A5068"), (0, -12, 66, "#A8667A"), (0, -24, 48, "#C08088")):
            a.path(f"M{-rx} {y}v-10h{2 * rx}v10A{rx} {rx * .22:.0f} 0 0 1 {-rx} {y}Z", shade(c, .2))
            a.ell(0, y - 10, rx, rx * .22, lit(c, .2))
        wax = [(-66, -10, 26), (-46, -8, 44), (62, -9, 34), (44, -7, 20), (-30, -24, 58), (28, -24, 66), (-10, -32, 84), (10, -30, 50), (-24, -4, 24), (20, -3, 32), (0, -2, 18)]
        for x, y, h in wax:
            candle(a, x, y + 2, h, 13)
        a.open(id="flames", data_frames=24)
        for f in range(4):
            a.key(1 + 6 * f)
            for i, (x, y, h) in enumerate(wax):
                flame(a, x + (-.8, .6, .9, -.4)[(f + i) % 4], y - h + 1, (1, 1.12, .94, 1.06)[(f + i * 3) % 4])
            a.close()
        a.close()
    elif k is CRYSTAL:
        a.path("M-84 -2Q-70 -22 -40 -18T20 -20T84 -2Q60 14 0 16T-84 -2Z", "#3C6488")
        for x, y, q, seed in ((-44, -4, 1.0, 4), (46, -4, 1.05, 6), (0, 2, 1.7, 9)):
            cluster(a, x, y, q, k.accent, seed)
        a.open(id="twinkles", data_frames=72)
        spots = ((-14, -104, 10), (34, -62, 8), (-50, -52, 8), (10, -70, 7), (54, -40, 6))
        for f in range(6):
            a.key(1 + 12 * f)
            a.path("".join(sparkle(x, y, s) for i, (x, y, s) in enumerate(spots) if (i + f) % 3 == 0), "#FFFFFF")
            a.close()
        a.close()
    else:
        a.path("M-28 4Q-14 -14 -12 -34H12Q14 -14 28 4Q0 12 -28 4Z", a.lin((0, "#3A2468"), (.4, "#9A82D0"), (1, "#2E1B5A"), across=True))
        a.path("M-92 -58Q-76 -26 0 -24T92 -58Z", a.lin((0, "#4A3488"), (.4, "#A088D6"), (1, "#2E1B5A"), across=True))
        a.ell(0, -58, 92, 22, "#B9A2E8")
        a.ell(0, -58, 83, 18, a.rad((0, "#5A3CA0"), (1, "#160E38")))
        for _ in range(26):
            t, q = r.uniform(0, math.tau), math.sqrt(r.random()) * .9
            a.circ(round(80 * q * math.cos(t)), round(-58 + 16 * q * math.sin(t)), r.choice((.9, 1.2, 1.6)), "#FFF6E6")
        a.open(id="stars", data_frames=96)  # they rise out of the bowl and go out
        path = ((-34, 8, 5), (8, 30, 7), (36, 14, 5), (-12, 52, 6), (22, 66, 4))
        for f in range(8):
            a.key(1 + 12 * f, tween="linear")
            for i, (x, y, s) in enumerate(path):
                t = (f / 8 + i / 5) % 1
                a.raw(f'<use id="s{i}-{int(f / 8 + i / 5)}" href="#star" transform="translate({x + 8 * math.sin(t * 6.3 + i):.0f} {-62 - 96 * t:.0f}) scale({s / 6:.2f})" opacity="{min(1, 4 * t, 2 * (1 - t)):.2f}"/>')
            a.close()
        a.close()
        a.defs.append(f'<symbol id="star" overflow="visible"><path d="{sparkle(0, 0, 9)}" fill="#FFF3D2"/></symbol>')
    a.save(k.folder + "50-light.svg")


def bench(k):
    a = Art(-90, -70, 180, 84, 10)
    shadow(a, 78, 12)
    s = k.stone
    for x in (-56, 56):
        a.path(f"M{x - 13} 3L{x - 9} -32H{x + 9}L{x + 13} 3Z", mix(s, "#2A1656", .4))
    a.path("M-50 0V-34H50V0Q0 -10 -50 0Z", mix(s, "#2A1656", .58))  # closed below, so that a tap finds it
    a.rect(-80, -42, 160, 13, mix(s, "#2A1656", .2), r=5)
    a.rect(-82, -46, 164, 8, lit(s, .35), r=4)
    for x, c in ((-38, k.accent), (38, mix(k.accent, "#E2395F", .5))):
        a.rect(x - 32, -53, 64, 11, shade(c, .28), r=5.5)
        a.rect(x - 30, -53, 60, 6, lit(c, .1), r=3)
    a.save(k.folder + "50-bench.svg")


def cushion(k):
    a = Art(-40, -70, 80, 82, 11)
    shadow(a, 28)
    for i, (y, c) in enumerate(((-2, mix(k.accent, "#35245F", .55)), (-16, mix(k.accent, "#E2395F", .55)), (-30, k.accent))):
        a.path(f"M-25 {y}Q-32 {y - 8} -25 {y - 16}Q0 {y - 20} 25 {y - 16}Q32 {y - 8} 25 {y}Q0 {y + 5} -25 {y}Z", a.lin((0, lit(c, .2)), (1, shade(c, .3))))
    a.circ(0, -46, 2.4, shade(k.accent, .4))
    a.save(k.folder + "50-cushions.svg")


def hanging(k):
    a = Art(0, 0, W, 240, 12)
    for x, y in ((452, 54), (1148, 54)):
        a.stroke(f"M{x} 0V{y}", INK, 3)
        a.glow(x, y + 26, 120, 90, k.glow, .45)
        if k is GOLDEN:
            a.path(f"M{x - 46} {y + 26}Q{x} {y + 58} {x + 46} {y + 26}L{x + 40} {y + 22}Q{x} {y + 44} {x - 40} {y + 22}Z", GOLD_D)
            a.stroke(f"M{x - 42} {y + 24}L{x} {y}L{x + 42} {y + 24}", GOLD_D, 2.4)
            for dx, dy in ((-42, 24), (-15, 36), (15, 36), (42, 24)):
                candle(a, x + dx, y + dy, 15, 7)
                flame(a, x + dx, y + dy - 15, .8)
        elif k is CRYSTAL:
            cluster(a, x, y - 4, 1, k.accent, 5, -1)
        else:
            a.circ(x, y + 26, 25, a.rad((0, "#6A4AB8"), (1, "#160E38")))
            a.ell(x, y + 26, 40, 8, "none", stroke="#FFD27A", stroke_width=4, transform=f"rotate(-14 {x} {y + 26})")
            a.path(f"M{x - 25} {y + 26}A25 25 0 0 1 {x + 25} {y + 26}Z", a.rad((0, "#6A4AB8"), (1, "#1E1246")))
            a.path(sparkle(x - 8, y + 14, 6), "#FFF3D2")
    a.save(k.folder + "60-lamps.svg")


def front(k):
    """Two near pillars frame the vault."""
    a = Art(0, 0, W, H, 13)
    dark = mix(k.stone, "#160E38", .84)
    for s, x in ((1, 0), (-1, W)):
        a.path(f"M{x} 0H{x + 150 * s}Q{x + 54 * s} 34 {x + 34 * s} 170V600H{x + 46 * s}V630H{x + 56 * s}V658H{x}Z", dark)
        a.path(f"M{x + 140 * s} 0H{x + 150 * s}Q{x + 54 * s} 34 {x + 34 * s} 170V600H{x + 29 * s}V170Q{x + 46 * s} 30 {x + 140 * s} 0Z", mix(k.stone, "#2A1656", .55))
    a.save(k.folder + "70-pillars.svg")


def icon(k):
    a = Art(0, 0, 90, 50, 2)
    a.open(clip_path=a.clip("M0 0H90V50H0Z"))
    a.rect(0, 0, 90, 50, a.lin((0, mix(k.stone, "#1E1246", .8)), (1, mix(k.stone, "#2A1656", .2))))
    a.path(arch(20, 5, 50, 46), mix(k.stone, "#1E1246", .6))
    a.glow(45, 30, 40, 30, k.glow, .8)
    a.circ(45, 16, 7.5, "none", stroke=k.accent, stroke_width=4)
    a.stroke("M45 24V44M45 43H52M45 36H50", k.accent, 4)
    a.rect(0, 0, 12, 50, lit(k.stone, .1))
    a.rect(78, 0, 12, 50, shade(k.stone, .3))
    a.close()
    a.save(k.folder + "icon.svg")


def plan(k):
    rows, seats = [], []

    sits(rows, seats, "bench1", "50-bench.svg", 400, 508, ((-34, "front", -14), (34, "front", 14)))
    sits(rows, seats, "bench2", "50-bench.svg", 1200, 508, ((-34, "front", -14), (34, "front", 14)))
    sits(rows, seats, "cushions1", "50-cushions.svg", 654, 546, ((0, "right", -20),))
    sits(rows, seats, "cushions2", "50-cushions.svg", 946, 546, ((0, "left", 20),))
    rows.append(("light", "50-light.svg", 800, 524, 0, {"stopFrame": 0}))
    rows += [(f"chest{i + 1}", f"50-chest{i + 1}.svg", x, 416, 0, {"visible": "false", "cursor": "hand"}) for i, x in enumerate(BAYS)]
    doors = [door("hill", "districts/nevermore/exterior", (56, 162, 168, 404), (112, 434), "front")]
    taps = [{"name": f"chest{i + 1}", "target": f"chest{i + 1}", "walkTo": [x + (76 if x < 800 else -76), 434]} for i, x in enumerate(BAYS)]
    areas, spots = [], []
    if k.next:
        rows.append((k.next, f"50-{k.next.replace('_', '-')}.svg", DOOR, 418, 0, {}))
        areas.append({"name": "door_hit" if k is GOLDEN else "door2_hit", "shape": [[DOOR - 50, 270], [DOOR + 50, 270], [DOOR + 50, 414], [DOOR - 50, 414]]})
        spots.append({"name": k.next, "x": DOOR, "y": 434})
    write(k.room, startScrollX=0, name=k.title,
           assets=backs(("10-vault.svg", "16-floor.svg")) + things(rows) + backs(("60-lamps.svg", "70-pillars.svg")),
           walk={"outline": [[60, 430], [1540, 430], [1566, 500], [1560, 588], [40, 588], [34, 500]],
                 "holes": [[[710, 506], [890, 506], [890, 538], [710, 538]], [[312, 496], [488, 496], [488, 516], [312, 516]], [[1112, 496], [1288, 496], [1288, 516], [1112, 516]]]},
           enter={"box": [130, 470, 120, 40], "room": place(130, 470), "angle": 0},
           seats=seats, doors=doors, taps=taps, areas=areas, spots=spots,
           xml=['<Throw back="1200">' + "".join(f'<Target name="chest{i}" opener="throw/key" />' for i in (1, 2, 3, 4)) + "</Throw>"],
           modules=[{"key": "dungeon"}], effects={"chest": "/i/audio/world/chest.mp3"},
           sounds=["drops", "candles"], ambience="vault")


def draw():
    for k in (GOLDEN, CRYSTAL, OBSIDIAN):
        for part in (walls, floor, heart, bench, cushion, hanging, front, icon, plan):
            part(k)
        for i in range(4):
            chest(k, i)
    pillar_door(GOLDEN, CRYSTAL)
    pillar_door(CRYSTAL, OBSIDIAN)
