"""The Moon & Kettle, the warm room behind the café door of the plaza."""
from art.rooms.common import *

WOOD, TEAL, WALL = "#A8583F", "#1F5D68", "#C4606A"


def panes(a, x, y, w, h, cols):
    """A window on the evening outside."""
    clip = a.clip(f"M{x} {y + h}V{y + 26}Q{x} {y} {x + 26} {y}H{x + w - 26}Q{x + w} {y} {x + w} {y + 26}V{y + h}Z")
    a.rect(x - 9, y - 9, w + 18, h + 16, shade(WOOD, .25), r=30)
    a.open(clip_path=clip)
    a.rect(x, y, w, h, a.lin((0, "#2B1E5C"), (.45, "#74418F"), (.8, "#E27C7E"), (1, "#FFB57E")))
    for _ in range(14):
        a.circ(round(x + a.r.random() * w), round(y + a.r.random() * h * .4), 1.2, "#FFF1D6")
    base = y + h
    for hx, hw, hh, c in ((x - 10, 66, 96, "#5B3A86"), (x + 48, 54, 70, "#744690"), (x + w - 110, 60, 84, "#744690"), (x + w - 58, 70, 112, "#5B3A86")):
        a.path(f"M{hx} {base}V{base - hh}l{hw / 2} -20l{hw / 2} 20V{base}Z", c)
        for i in range(2):
            for j in range(3):
                if a.r.random() < .8:
                    a.rect(hx + 12 + i * (hw - 34), base - hh + 10 + j * 26, 10, 14, a.r.choice(["#FFD890", "#FFC978", "#FFE6AE"]), r=2)
    for k in range(9):
        t = k / 8
        bx, by = x + w * t, y + 38 + 74 * t * (1 - t)
        a.glow(bx, by, 14, None, GLOW, .8)
        a.circ(bx, by, 2.6, "#FFF6D6")
    a.path(f"M{x + w * .18} {base}L{x + w * .42} {y}h26L{x + w * .28} {base}Z", "#FFFFFF", opacity=.08)
    a.close()
    for i in range(1, cols):
        a.rect(x + w * i / cols - 2.5, y, 5, h, WOOD)
    a.rect(x, y + h * .34, w, 5, WOOD)
    a.rect(x - 16, y + h, w + 32, 10, lit(WOOD, .35), r=4)


def walls():
    a = Art(0, 0, W, 440, 41)
    r = a.r
    a.rect(0, 0, W, 410, a.lin((0, mix(WALL, "#4A1F66", .62)), (.45, mix(WALL, "#7A2C6A", .28)), (1, lit(WALL, .12))))
    for x in range(14, W, 44):  # paper with small moons
        for j, y in enumerate(range(58, 290, 44)):
            q = x + 22 * (j % 2)
            a.path(f"M{q} {y}a6 6 0 1 0 5 9a5 5 0 0 1 -5 -9Z", "#FFD9B0", opacity=.13)
    # Panelled lower wall.
    a.rect(0, 296, W, 112, a.lin((0, TEAL), (1, shade(TEAL, .3))))
    for x in range(6, W, 66):
        a.rect(x, 312, 54, 78, shade(TEAL, .22), r=5)
        a.rect(x + 3, 315, 48, 72, lit(TEAL, .08), r=4)
    a.rect(0, 290, W, 10, lit(WOOD, .25))
    a.rect(0, 298, W, 4, shade(WOOD, .4))
    a.rect(0, 398, W, 12, shade(WOOD, .35))
    # Beams.
    a.rect(0, 0, W, 46, shade(WOOD, .62))
    a.rect(0, 42, W, 7, shade(WOOD, .35))
    for x in range(40, W, 190):
        a.rect(x, 0, 30, 60, shade(WOOD, .5), r=4)
        a.rect(x, 54, 30, 6, shade(WOOD, .25), r=3)
    door_to_the_square(a, WOOD, "#B8473F")
    # Bay window.
    a.glow(330, 250, 230, 160, "#FFB08A", .3)
    panes(a, 210, 96, 240, 196, 4)
    for s, x in ((1, 196), (-1, 464)):
        a.path(f"M{x} 84h{64 * s}q{-4 * s} 120 {-46 * s} 214h{-18 * s}Z", ROSE_D)
        a.path(f"M{x} 84h{22 * s}q{2 * s} 120 {-12 * s} 214h{-10 * s}ZM{x + 38 * s} 84h{12 * s}q{-4 * s} 90 {-24 * s} 140q{10 * s} -70 {12 * s} -140Z", ROSE, opacity=.65)
    a.rect(184, 78, 292, 10, GOLD_D, r=5)
    for x in (184, 476):
        a.circ(x, 83, 8, GOLD)
    # Behind the counter: shelves, the board, copper.
    a.rect(552, 84, 432, 214, shade(WOOD, .45), r=10)
    a.rect(560, 92, 416, 206, shade("#7A3A4C", .35), r=6)
    a.glow(768, 190, 250, 120, GLOW, .42)
    for j, y in enumerate((150, 206, 262)):
        for x0, x1 in ((568, 676), (862, 968)):
            x = x0 + 2
            while x < x1 - 12:
                k = r.choice("jar cup pot book plant jar cup".split())
                if k == "jar":
                    c = r.choice(["#E8B04B", "#C9536B", "#4E9A8E", "#F0D3B0"])
                    a.rect(x, y - 27, 15, 27, c, r=4)
                    a.rect(x + 2, y - 24, 4, 20, lit(c, .6), r=2)
                    a.rect(x + 1, y - 31, 13, 6, shade(c, .45), r=2)
                    x += 19
                elif k == "cup":
                    c = r.choice(["#FFF4DF", "#8CD9CF", "#FFB9A0"])
                    for q in range(2):
                        a.path(f"M{x} {y - 11 - 10 * q}h14q0 9 -4 11h-6q-4 -2 -4 -11Z", shade(c, .12 * q))
                    x += 18
                elif k == "pot":
                    a.path(f"M{x} {y}q-3 -20 12 -22q15 2 12 22Z", "#D98A4B")
                    a.circ(x + 12, y - 24, 3, "#FFD9A0")
                    a.stroke(f"M{x + 23} {y - 8}q7 -2 8 -11", "#D98A4B", 3.4)
                    x += 35
                elif k == "book":
                    for q in range(3):
                        a.rect(x + 7 * q, y - 26 + 3 * (q % 2), 6, 26 - 3 * (q % 2), r.choice([TEAL, ROSE, "#E8B04B", "#7D64B8"]), r=1.5)
                    x += 25
                else:
                    bush(a, x + 9, y - 10, 22, 20, "#3E9A68", 14)
                    a.path(f"M{x + 2} {y - 12}h14l-2 12h-10Z", CORAL)
                    x += 23
            a.rect(x0 - 4, y, x1 - x0 + 8, 6, lit(WOOD, .3), r=2)
            a.rect(x0 - 4, y + 4, x1 - x0 + 8, 3, shade(WOOD, .5), r=1)
    a.rect(690, 104, 158, 120, lit(WOOD, .25), r=7)
    a.rect(697, 111, 144, 106, "#22304F", r=4)
    a.text(769, 136, "Tonight", 19, "#FFE9B0", 900)
    # The board has "coccoa" on purpose: whoever finds it has an Eagle Eye (Tally.cpp).
    for k, (l, c) in enumerate((("Moon milk", "3"), ("Spiced coccoa", "4"), ("Plum cake", "5"), ("Fizz &amp; mint", "4"))):
        a.text(710, 156 + 16 * k, l, 12.5, "#F3E6FF", 400, "start")
        a.text(826, 156 + 16 * k, c, 12.5, GOLD, 700, "end")
    a.rect(684, 250, 170, 6, lit(WOOD, .3), r=2)
    for x, c in ((700, "#D98A4B"), (728, "#8CD9CF")):  # kettles, for the days on which Zaru sulks
        a.path(f"M{x} 250q-3 -20 11 -21q14 1 11 21Z", c)
        a.circ(x + 11, 227, 2.6, lit(c, .6))
        a.stroke(f"M{x + 21} 242q6 -2 6 -9", c, 3)
    for x in (776, 800, 824):
        a.path(f"M{x} 250q-4 -17 8 -18q12 1 8 18Z", "#E09A55")
        a.circ(x + 8, 230, 2.6, "#FFE0A8")
    # Pictures.
    for x, y, w, h, c in ((1010, 108, 52, 66, "#5C8FA8"), (1020, 194, 44, 44, "#E8B04B"), (1330, 92, 58, 46, "#7D64B8"), (500, 130, 34, 46, "#E8B04B"), (500, 196, 34, 46, "#5C8FA8")):
        a.rect(x, y, w, h, GOLD_D, r=4)
        a.rect(x + 5, y + 5, w - 10, h - 10, a.lin((0, lit(c, .5)), (1, c)), r=2)
        a.path(f"M{x + 5} {y + h - 5}l{w * .26:.0f} {-h * .34:.0f}l{w * .2:.0f} {h * .18:.0f}l{w * .18:.0f} {-h * .14:.0f}l{w * .36 - 10 + w * .0:.0f} {h * .3:.0f}Z", shade(c, .35))
        a.circ(x + w * .7, y + h * .3, w * .08, "#FFF4DF")
    # Fireplace.
    a.path("M1108 0H1292L1304 196H1096Z", a.lin((0, mix("#D9A08C", "#5E2C84", .55)), (1, "#E0A58E")))
    for i in range(9):
        for j in range(6):
            if (i * 7 + j * 3) % 4 == 0:
                a.rect(1114 + j * 30 + 12 * (i % 2), 52 + i * 16, 24, 11, "#B8707A", r=3, opacity=.55)
    a.circ(1200, 118, 34, GOLD_D)
    a.circ(1200, 118, 29, "#FFF4DF")
    for k in range(12):
        a.circ(1200 + 23 * math.sin(k * math.pi / 6), 118 - 23 * math.cos(k * math.pi / 6), 1.8, INK)
    a.stroke("M1200 118V100M1200 118L1213 124", INK, 3)
    a.rect(1070, 192, 260, 16, lit(WOOD, .3), r=5)
    a.rect(1074, 204, 252, 6, shade(WOOD, .4), r=3)
    for x, h in ((1092, 24), (1106, 32), (1120, 20), (1296, 28), (1310, 20)):
        a.rect(x, 192 - h, 8, h, "#FFF0D8", r=2)
        a.glow(x + 4, 186 - h, 18, None, GLOW, .8)
        a.path(f"M{x + 4} {192 - h - 12}q5 7 0 11q-5 -4 0 -11Z", "#FFB04A")
    a.path("M1086 208H1314V408H1086Z", a.lin((0, "#C98A84"), (1, "#E8B29A")))
    for y in range(216, 400, 18):
        for x in range(1090, 1262, 36):
            if r.random() < .5:
                a.rect(x + 18 * (y // 18 % 2), y, 30, 12, "#A8606E", r=4, opacity=.5)
    a.path(arch(1126, 232, 148, 176), "#F3CDB0")
    a.path(arch(1136, 242, 128, 166), "#2B1438")
    a.glow(1200, 372, 150, 120, "#FF8A3D", .8)
    a.save("world/cafe/10-walls.svg")


def fire():
    a = Art(-80, -110, 160, 120, 5)
    for x, t in ((-30, 8), (4, -7)):
        a.rect(x - 30, -14, 66, 13, "#6A3340", r=6, transform=f"rotate({t} {x} -8)")
        a.circ(x + 34 * (1 if t < 0 else -.9), -6, 6, "#C5806A")
    a.open(id="flames", data_frames=12)
    for k in range(3):
        a.open(data_frame=1 + 4 * k, **({"display": "none"} if k else {}))
        s = (0, 7, -6)[k]
        for w, h, c in ((44, 84, "#FF6B3D"), (32, 64, "#FF9A3D"), (20, 42, "#FFD25A"), (10, 24, "#FFF6CF")):
            a.path(f"M{-w} -10Q{-w - 4} {-h * .4:.0f} {-w * .45 + s:.0f} {-h * .72 - s:.0f}Q{-w * .3:.0f} {-h * .5:.0f} {s} {-h}"
                   f"Q{w * .25:.0f} {-h * .55:.0f} {w * .55 - s:.0f} {-h * .66 + s:.0f}Q{w + 4} {-h * .36:.0f} {w} -10Q0 0 {-w} -10Z", c)
        for q in range(3):
            a.circ((-24, 12, 30)[q] + s, -70 - 11 * ((q + k) % 3), 2, "#FFE08A")
        a.close()
    a.close()
    a.save("world/cafe/12-fire.svg")


def floor():
    a = Art(0, 380, W, 278, 43)
    r = a.r
    a.rect(0, GROUND, W, 254, a.lin((0, "#A85E50"), (.4, "#8E4A56"), (1, "#51305F")))
    y, row = GROUND, 0
    while y < 658:
        k = scale_at(y)
        h = 5 + 12 * ((y - GROUND) / 254) + 4
        x = -60 - 90 * (row % 3)
        d = {0: "", 1: ""}
        while x < W:
            x1 = x + 190 * k * r.uniform(.8, 1.1)
            if r.random() < .62:
                d[r.random() < .5] += f"M{x + 1:.0f} {y + 1:.0f}H{x1 - 1:.0f}V{y + h:.0f}H{x + 1:.0f}Z"
            x = x1
        a.path(d[0], "#FFC48A", opacity=.12)
        a.path(d[1], "#3A1846", opacity=.15)
        a.rect(0, y, W, 1.2, "#3A1846", opacity=.3)
        y += h
        row += 1
    for x, yy, rx, ry, c, op in ((1200, 452, 240, 76, "#FF9A4A", .75), (330, 446, 230, 60, "#FFB08A", .4), (768, 470, 280, 60, GLOW, .4), (112, 430, 100, 40, "#FFB08A", .45), (1470, 460, 150, 50, GLOW, .4)):
        a.glow(x, yy, rx, ry, c, op)
    # Rugs: by the fire, and a long one from the door.
    for cx, cy, rx, c1, c2 in ((1200, 528, 226, "#8E2F5C", "#F0B25C"), (470, 536, 250, "#1F6470", "#FFB48A")):
        ry = rx * .27
        a.ell(cx, cy + 3, rx, ry, "#2B1438", opacity=.4)
        a.ell(cx, cy, rx, ry, c1)
        a.ell(cx, cy, rx * .93, ry * .93, "none", stroke=c2, stroke_width=3)
        a.ell(cx, cy, rx * .74, ry * .74, lit(c1, .16))
        for k in range(20):
            t = math.tau * k / 20
            a.path(sparkle(cx + rx * .835 * math.cos(t), cy + ry * .835 * math.sin(t), 7), c2)
        a.ell(cx, cy, rx * .5, ry * .5, c1)
        a.ell(cx, cy, rx * .5, ry * .5, "none", stroke=c2, stroke_width=2, opacity=.8)
        a.path(f"M{cx + 4} {cy - 13}a34 13 0 1 0 26 20a28 11 0 0 1 -26 -20Z", c2)
    a.save("world/cafe/16-floor.svg")


def counter():
    a = Art(-240, -160, 480, 180, 7)
    a.ell(0, 4, 232, 12, INK, opacity=.35, pointer_events="none")
    a.rect(-222, -92, 444, 96, a.lin((0, TEAL), (1, shade(TEAL, .45))), r=8)
    for i in range(6):
        a.rect(-210 + i * 71, -78, 62, 68, shade(TEAL, .3), r=6)
        a.rect(-207 + i * 71, -75, 56, 62, lit(TEAL, .12), r=5)
        a.path(f"M{-179 + i * 71} -56a13 13 0 1 0 11 20a11 11 0 0 1 -11 -20Z", GOLD, opacity=.85)
    a.rect(-222, -8, 444, 10, shade(WOOD, .3), r=3)
    a.rect(-234, -106, 468, 16, lit(WOOD, .3), r=6)
    a.rect(-230, -105, 460, 4.5, "#FFDDB0", r=2)
    a.rect(-230, -94, 460, 5, shade(WOOD, .35), r=2)
    # A glass case with cakes. The rest of the top is left free: Zaru stands there, and cups are played with.
    a.rect(-206, -152, 98, 46, "#FFF4DF", r=8, opacity=.3)
    a.glow(-157, -128, 60, 30, GLOW, .6)
    for y in (-126, -108):
        a.rect(-202, y, 90, 3, "#FFF4DF", r=1)
    for i, (c, t) in enumerate((("#C9536B", "#FFE3EA"), ("#7A4632", "#FFD9A0"), ("#F0B25C", "#FFF4DF"))):
        a.rect(-198 + 30 * i, -137, 22, 11, c, r=3)
        a.rect(-198 + 30 * i, -140, 22, 5, t, r=2.5)
        a.circ(-187 + 30 * i, -142, 2.4, ROSE)
        a.path(f"M{-198 + 30 * i} -108q0 -12 11 -12t11 12Z", t if i % 2 else c)
        a.rect(-199 + 30 * i, -110, 24, 3, shade(c, .3), r=1.5)
    a.rect(-206, -152, 98, 46, "none", r=8, stroke="#FFE8CB", stroke_width=3)
    a.path("M-196 -108L-172 -150h12L-182 -108Z", "#FFFFFF", opacity=.25)
    a.rect(-99, -130, 20, 24, "#DFF3F0", r=5, opacity=.7)  # tips
    for x, y in ((-94, -111), (-87, -112), (-90, -118), (-83, -110)):
        a.circ(x, y, 4, GOLD)
    a.save("world/cafe/50-counter.svg")


def piano():
    a = Art(-110, -170, 220, 185)
    c = "#6E3552"
    a.ell(0, 2, 96, 12, INK, opacity=.35, pointer_events="none")
    a.rect(-88, -126, 176, 126, a.lin((0, lit(c, .15)), (1, shade(c, .35))), r=6)
    a.rect(-94, -134, 188, 12, lit(c, .35), r=4)
    a.rect(-78, -112, 156, 40, shade(c, .35), r=4)
    a.rect(-30, -118, 60, 36, "#FFF4DF", r=2)
    for k in range(4):
        a.rect(-25, -111 + 7 * k, 50, 1.4, "#A88FC0")
    a.rect(-96, -64, 192, 14, lit(c, .2), r=3)
    a.rect(-88, -70, 176, 10, "#FFF9EE", r=1)
    for k in range(24):
        a.rect(-88 + 7.33 * k, -70, .9, 10, "#A88FC0")
        if k % 7 not in (2, 6):
            a.rect(-83.5 + 7.33 * k, -70, 4, 6, INK)
    for x in (-92, 84):
        a.rect(x, -52, 10, 52, shade(c, .1), r=3)
    for x, h in ((-70, 22), (-58, 15), (66, 20)):
        a.rect(x, -134 - h, 8, h, "#FFF0D8", r=2)
        a.glow(x + 4, -138 - h, 24, None, GLOW, .8)
        a.path(f"M{x + 4} {-134 - h - 12}q5 7 0 11q-5 -4 0 -11Z", "#FFB04A")
    a.save("world/cafe/50-piano.svg")


def plant():
    a = Art(-60, -190, 120, 205, 3)
    a.ell(0, 2, 30, 8, INK, opacity=.35, pointer_events="none")
    for k in range(13):
        t = -math.pi / 2 + (k - 6) * .22
        a.path(leaf(0, -44, 128 - 9 * abs(k - 6), t, .17), mix("#24705C", "#74BE78", (k * 5 % 7) / 7))
    a.path("M-24 -48H24L18 2Q0 7 -18 2Z", a.lin((0, "#8CE0D2"), (.5, "#3FA0A0"), (1, "#1F5D68"), across=True))
    a.rect(-27, -52, 54, 9, "#8CE0D2", r=4)
    a.save("world/cafe/50-plant.svg")


def hanging():
    a = Art(0, 0, W, 300, 9)
    for i, x in enumerate((130, 330, 560, 768, 976, 1390, 1530)):
        y = (120, 96, 116, 92, 116, 104, 124)[i]
        c = (CORAL, "#3FA0A0", GOLD, CORAL, GOLD, "#3FA0A0", CORAL)[i]
        a.stroke(f"M{x} 0V{y - 26}", INK, 2.4)
        a.glow(x, y + 12, 130, 110, GLOW, .5)
        a.path(f"M{x - 34} {y + 6}Q{x - 30} {y - 28} {x} {y - 30}Q{x + 30} {y - 28} {x + 34} {y + 6}Z", a.lin((0, shade(c, .35)), (1, c)))
        a.path(f"M{x - 24} {y}Q{x - 20} {y - 20} {x - 6} {y - 23}", "none", stroke=lit(c, .6), stroke_width=3, stroke_linecap="round")
        a.ell(x, y + 6, 34, 5.5, "#FFF3CC")
        a.circ(x, y + 9, 8, "#FFFDF0")
    a.save("world/cafe/60-lamps.svg")


def front():
    a = Art(0, 0, W, 658, 12)
    for x0, turn in ((-14, 1), (1614, -1)):
        for k in range(12):
            t = -math.pi / 2 + turn * (.1 + k * .12)
            a.path(leaf(x0, 660, 190 - 9 * k, t, .15), ("#1F3C50", "#27566C", "#1B2F4C")[k % 3])
    a.save("world/cafe/70-front.svg")


def layout():
    rows, seats = [], []
    for i, (x, y, kind, colour) in enumerate(((196, 556, "cake", "gold"), (520, 548, "candle", "coral")), 1):
        rows.append((f"table{i}", f"50-table-{kind}.svg", x, y, -2, {}))
        beside(rows, seats, f"chair{i}", f"50-chair-{colour}-{{}}.svg", x, y)
    rows += [("armchair1", "50-armchair-right.svg", 1060, 500, 2, {"cursor": "hand"}), ("armchair2", "50-armchair-left.svg", 1348, 500, 2, {"cursor": "hand"}),
             ("counter", "50-counter.svg", 768, 462, 0, {"cursor": "hand"}), ("piano", "50-piano.svg", 1478, 440, 0, {"cursor": "hand"}),
             ("sofa", "50-sofa.svg", 330, 440, 2, {"cursor": "hand"}), ("tea_table", "50-table-low.svg", 1204, 540, 0, {}),
             ("plant1", "50-plant.svg", 512, 420, 0, {}), ("plant2", "50-plant.svg", 1020, 420, 0, {}), ("plant3", "50-plant.svg", 1578, 470, 0, {})]
    seats += [seat(1060, 500, "right", "armchair1", -20), seat(1348, 500, "left", "armchair2", 20),
              seat(292, 440, "front", "sofa", -14), seat(368, 440, "front", "sofa", 14)]
    write("cafe", {
        "assets": backs(("10-walls.svg",)) + [{"name": "fire", "file": "12-fire.svg", "layer": 12, "coords": "screen", "x": 1200, "y": 404, "stopFrame": 0}]
        + backs(("16-floor.svg",)) + things(rows)
        + [{"name": "zaru", "file": "50-zaru.svg", "layer": 50, "coords": "screen", "x": 916, "y": 371, "depth": round(1000 / scale_at(462)) - 2, "cursor": "hand"}]
        + backs(("60-lamps.svg", "70-front.svg")),
        "walk": {"outline": [[60, 428], [560, 428], [560, 474], [980, 474], [980, 428], [1390, 428], [1390, 452], [1570, 452], [1580, 588], [20, 588], [20, 470]],
                 "holes": [[[148, 547], [244, 547], [244, 567], [148, 567]], [[472, 539], [568, 539], [568, 559], [472, 559]],
                           [[1150, 530], [1258, 530], [1258, 550], [1150, 550]], [[230, 426], [430, 426], [430, 446], [230, 446]]]},
        "enter": {"box": [90, 434, 70, 16], "room": place(90, 434), "angle": 0, "from": "plaza"},
        "npc": {"name": "barista", "x": 768, "y": 436, "room": place(768, 436), "note": "stands behind the counter"},
        "seats": seats,
        "doors": [{"name": "square", "to": "plaza", "shape": [[60, 180], [164, 180], [164, 408], [60, 408]], "walkTo": [112, 432], "room": place(112, 432), "arrivesLooking": "front"}],
        "taps": [{"name": "counter", "opens": "food menu"}, {"name": "piano", "opens": "jukebox"}],
        # Where jobs put their drawings (what hangs begins there) and people.
        "spots": [{"name": "barista", "x": 768, "y": 436, "stands": True}, {"name": "pickUp", "x": 912, "y": 486}]
        + [{"name": name, "x": x, "y": floor, "up": round((floor - y) / scale_at(floor))}
           for name, x, y, floor in (("helpWanted", 596, 50, 436), ("makeCoffee", 851, 205, 462), ("coffeeCup", 893, 319, 462), ("steam", 871, 270, 462),
                                     ("cups", 704, 314, 462), ("magazine", 1140, 476, 540), ("stereo", 317, 223, 404))],
        "clear": [[580, 474, 390, 114], [240, 448, 180, 100], [1010, 500, 390, 88], [80, 548, 560, 40]],  # before counter, sofa and chairs
        "jukebox": ["cafe", "front", "plaza", "dance"],
        "sounds": ["fire", "cups", "soft piano"]})


def low_table():
    a = Art(-80, -80, 160, 95)
    a.ell(0, 2, 60, 11, INK, opacity=.35, pointer_events="none")
    for x in (-42, 36):
        a.rect(x, -30, 7, 32, shade(WOOD, .3), r=3)
    a.path("M-62 -38V-32A62 14 0 0 0 62 -32V-38Z", shade(WOOD, .35))
    a.ell(0, -38, 62, 14, lit(WOOD, .25))
    a.ell(-6, -40, 46, 9, lit(WOOD, .5), opacity=.6)
    a.path("M13 -40q-4 -18 12 -20q16 2 12 20Z", "#4EB5AC")  # the left half is for a magazine
    a.circ(25, -62, 3, "#DFFCF4")
    a.stroke("M36 -46q8 -2 9 -12", "#4EB5AC", 3.6)
    a.stroke("M13 -53q-9 2 -2 10", "#2F8A8E", 2.8)
    a.save("world/cafe/50-table-low.svg")


def draw():
    walls()
    fire()
    floor()
    counter()
    armchair(1, "#6E55B0", "world/cafe/50-armchair-right.svg")
    armchair(-1, "#6E55B0", "world/cafe/50-armchair-left.svg")
    sofa("world/cafe/50-sofa.svg", "#E8785A")
    piano()
    plant()
    low_table()
    hanging()
    front()
    table("world/cafe/50-table-candle.svg", "#E8B088", ("candle", "cups"))
    table("world/cafe/50-table-cake.svg", "#E8B088", ("cake",))
    for name, c in (("coral", CORAL), ("gold", "#E8B04B")):
        chair(f"world/cafe/50-chair-{name}-right.svg", c, 1)
        chair(f"world/cafe/50-chair-{name}-left.svg", c, -1)
    layout()
