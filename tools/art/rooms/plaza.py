"""Lantern Square, an evening square above the harbour."""
from art.rooms.common import *

HAZE = "#B0648F"


def sky():
    a = Art(0, 0, W, 420, 3)
    a.rect(0, 0, W, 420, a.lin((0, "#1E1648"), (.28, "#45297A"), (.5, "#8A3F8C"), (.66, "#DD6B7C"), (.76, "#FFB07C")))
    a.glow(800, 312, 620, 190, "#FFC98A", .75)
    for _ in range(120):
        y = 200 * a.r.random() ** 1.6
        a.circ(round(a.r.uniform(0, W)), round(y), a.r.choice([.7, .9, 1.2, 1.6]), "#FFF1D6", opacity=round(.9 - y / 260, 2))
    for x, y, s in ((640, 62, 6), (1010, 118, 5), (742, 120, 4), (560, 40, 4), (1080, 52, 5)):
        a.path(sparkle(x, y, s), "#FFF1D6")
    a.glow(930, 88, 90, None, "#FFE9BF", .42)
    a.path("M937 62A26 26 0 1 0 955 98A21.500 21.500 0 0 1 937 62Z", "#FFF3D2")

    for x, y, w, lo, hi in ((560, 176, 230, "#F08A86", "#8C4A94"), (700, 214, 300, "#FFA884", "#B4558E"),
                            (980, 190, 190, "#EE8585", "#83458F"), (500, 246, 210, "#FFC093", "#D8687F"),
                            (905, 252, 280, "#FFC79A", "#DE6F80"), (60, 120, 260, "#A4508F", "#5A3381"),
                            (1240, 128, 240, "#A4508F", "#5A3381"), (760, 268, 120, "#FFD3A0", "#F08E83")):
        cloud(a, x, y, w, lo, hi)
    a.save("world/plaza/10-sky.svg")


def harbour():
    a = Art(0, 0, W, 440, 5)
    r = a.r
    # Far hills with a lighthouse; nearer ones darker and less pink.
    a.path("M430 304Q520 262 600 276T720 292L770 304Z", "#C66488")
    a.path("M860 304Q930 280 1010 270T1180 258V304Z", "#C66488")
    a.path("M430 306Q500 270 560 286T690 306Z", "#94508C")
    a.path("M940 306Q1010 290 1060 276T1200 262V306Z", "#94508C")
    for _ in range(46):
        x = r.choice((r.uniform(470, 660), r.uniform(985, 1150)))
        a.rect(round(x), round(r.uniform(292, 304)), 2, 2.4, "#FFDf9E", opacity=.9)
    a.path("M655 300L658 262H666L669 300Z", "#FBE3CF")
    a.rect(657, 272, 10, 6, "#D9607C")
    a.path("M656 262H668V254Q662 246 656 254Z", "#6A3C7C")
    a.glow(662, 257, 46, None, "#FFF0C0", .9)
    a.path("M662 257L830 238V262Z", a.lin((0, "#FFF0C0", .34), (1, "#FFF0C0", 0), across=True))
    # The sea.
    a.rect(420, 303, 780, 137, a.lin((0, "#FFB583"), (.16, "#E27C86"), (.5, "#8B4C92"), (1, "#4A3380")))
    for i in range(110):
        y = 306 + 100 * r.random() ** 1.5
        k = (y - 300) / 100
        x = r.gauss(812, 46 + 60 * k) if i % 2 else r.uniform(430, 1190)
        w = 8 + 26 * k * r.random()
        a.rect(round(x - w / 2), round(y), round(w), round(1 + 1.6 * k, 1), "#FFDDA6" if i % 2 else "#F3A2A0", r=1,
               opacity=round(r.uniform(.35, .9) if i % 2 else r.uniform(.15, .4), 2))

    def boat(x, y, s, sail, turn=1):
        a.open(transform=f"translate({x} {y}) scale({s * turn} {s})")
        a.path("M-20 0H20Q15 11 8 11H-10Q-17 9 -20 0Z", "#45296E")
        a.path("M-20 0H20L19 3H-19Z", "#F9C79C")
        a.path("M1 -3V-46Q22 -24 23 -3Z", sail)
        a.path("M-2 -3V-38Q-14 -18 -16 -3Z", shade(sail, .25))
        a.circ(-1, -49, 2.4, "#FFF0C0")
        a.close()
        a.glow(x, y - 46 * s, 16 * s, None, "#FFE3A0", .8)
        a.rect(x - 9 * s, y + 13 * s, 18 * s, 1.6, "#FFDDA6", opacity=.6)
        a.rect(x - 5 * s, y + 18 * s, 11 * s, 1.6, "#FFDDA6", opacity=.4)

    boat(738, 318, .62, "#FFE8CF")
    boat(905, 330, .95, "#FF9E86", -1)
    boat(1012, 314, .5, "#FFE8CF")
    a.save("world/plaza/12-harbour.svg")


def far_houses():
    """The second row: hazier, smaller, steps down to the water on both sides of the view."""
    a = Art(0, 0, W, 440, 8)
    for x, w, y, c, rc in ((470, 78, 222, "#C87E8C", "#8A4480"), (540, 64, 262, "#D9948F", "#964A80"),
                           (1012, 62, 258, "#D08A94", "#8F4782"), (1066, 74, 214, "#C27A90", "#843F7C")):
        c = mix(c, HAZE, .35)
        a.rect(x, y, w, 200, a.lin((0, shade(c, .2)), (1, lit(c, .1))))
        a.path(f"M{x - 6} {y}L{x + w / 2} {y - 40}L{x + w + 6} {y}Z", rc)
        a.path(f"M{x - 6} {y}L{x + w / 2} {y - 40}L{x + w / 2 + 5} {y - 36}L{x + 6} {y}Z", lit(rc, .3))
        a.rect(x + w * .78, y, w * .22, 200, shade(c, .25), opacity=.5)
        for i in range(2):
            for j in range(4):
                wx, wy = x + 12 + i * (w - 38), y + 14 + j * 36
                a.rect(wx - 2, wy - 2, 18, 26, mix(c, "#FFE8CB", .5), r=3)
                a.rect(wx, wy, 14, 20, a.r.choice(["#FFD890", "#FFC978", "#7A4C94", "#FFE0A0"]), r=2)
                a.rect(wx + 6.2, wy, 1.6, 20, mix(c, "#FFE8CB", .5))
        a.rect(x - 3, y + 46, w + 6, 3.5, mix(c, "#FFE8CB", .4))
    for x, y in ((556, 214), (1080, 172)):
        a.rect(x, y, 12, 30, "#8A4480")
        a.rect(x - 2, y - 3, 16, 5, "#B0648F", r=2)
    a.save("world/plaza/14-far-houses.svg")


def left_houses():
    a = Art(0, 0, W, 440, 11)
    # An archway with stairs up to the old town, between the café and the tower house.
    wall(a, 418, 96, 132, 310, "#D99A86")
    roof(a, 418, 132, 98, 44, "#8A4477")
    window(a, 462, 124, 40, 62, shutters="#5C8FA8", box=["#FF8FA0", "#FFD27A"])
    a.path(arch(444, 236, 84, 170), "#F5CDA8")
    a.path(arch(451, 243, 70, 163), a.lin((0, "#3A2468"), (1, "#7E4E8E")))
    a.glow(486, 322, 46, 70, "#FFC978", .75)
    for i in range(8):
        y, k = 404 - i * 11, i * 2.4
        a.rect(451 + k, y - 9, 70 - 2 * k, 11, mix("#C98F98", "#6A4388", i / 8))
        a.rect(451 + k, y - 9, 70 - 2 * k, 3, mix("#FFD9B0", "#8E5C9C", i / 8))
    lantern(a, 486, 284, .7)
    a.rect(437, 204, 98, 24, "#35245F", r=6)
    a.text(486, 221, "ALL STREETS", 12, "#FFE7B8", 900)
    # The café.
    wall(a, 40, 60, 384, 346, "#E0796B")
    roof(a, 40, 384, 62, 66, "#7A3A70", 14)
    a.rect(330, 8, 30, 40, "#A8546A")
    a.rect(326, 4, 38, 8, "#D98A86", r=3)
    for x in (92, 204, 316):
        window(a, x, 92, 50, 78, shutters="#2F8A8E", box=["#FFD27A", "#FF8FA0", "#FFF1D6"], on=x != 204)
    a.rect(34, 196, 396, 9, "#F7D9B8", r=3)
    front = "#1F5A6B"
    a.rect(44, 205, 376, 201, a.lin((0, shade(front, .35)), (1, front)))
    a.rect(56, 210, 352, 30, "#17394F", r=6)
    a.text(232, 232, "The Moon &amp; Kettle", 21, "#FFE1A0", 900)
    # Show windows with a glimpse of the room behind.
    for x, w in ((58, 124), (282, 124)):
        a.glow(x + w / 2, 320, 110, 120, GLOW, .5)
        a.rect(x, 262, w, 104, a.lin((0, "#FFE7A3"), (.55, "#FFBE62"), (1, "#EE8B4E")), r=5)
        for k in range(3):
            lx = x + 22 + k * 40
            a.rect(lx - .8, 262, 1.6, 14 + 6 * (k % 2), "#9A4B35")
            a.path(f"M{lx - 9} {285 + 6 * (k % 2)}q9 -16 18 0Z", "#C2503F")
            a.circ(lx, 286 + 6 * (k % 2), 3.4, "#FFFBE6")
        a.rect(x + 8, 322, w - 16, 4, "#B86241", r=2)
        for k in range(8):
            h = a.r.choice([8, 11, 14])
            a.rect(x + 13 + k * 13, 322 - h, 8, h, a.r.choice(["#C2503F", "#9A4B35", "#D9774B", "#7E3B45"]), r=2)
        a.path(f"M{x + 18} 366q2 -30 14 -30t14 30Z", "#A3483A")   # guests, seen against the light
        a.circ(x + 32, 330, 9, "#A3483A")
        a.path(f"M{x + 72} 366q2 -26 13 -26t13 26Z", "#8C3C3C")
        a.circ(x + 85, 336, 8.5, "#8C3C3C")
        a.path(f"M{x + 14} 366L{x + 58} 262h16L{x + 30} 366Z", "#FFF6D8", opacity=.28)
        for k in (0, w / 2 - 2, w - 4):
            a.rect(x + k, 262, 4, 104, "#2F7F88")
        a.rect(x, 262, w, 4, "#2F7F88")
        a.rect(x - 5, 364, w + 10, 7, "#3FA0A0", r=3)
        a.rect(x, 376, w, 24, shade(front, .2), r=4)
        a.rect(x + 5, 380, w - 10, 16, front, r=3)
    # Its door.
    a.glow(232, 330, 80, 110, GLOW, .6)
    a.rect(194, 250, 76, 156, "#2F7F88", r=6)
    a.rect(200, 256, 64, 26, "#FFDD92", r=4)
    for x in (200, 233):
        a.rect(x, 286, 31, 120, "#B8473F", r=3)
        a.rect(x + 5, 292, 21, 66, a.lin((0, "#FFE7A3"), (1, "#FFB45A")), r=10)
        a.rect(x + 5, 366, 21, 32, "#96343B", r=3)
    a.circ(229, 362, 2.6, GOLD_L)
    a.circ(236, 362, 2.6, GOLD_L)
    a.rect(186, 400, 92, 8, "#F0C5A0", r=3)
    awning(a, 48, 244, 368, 24, CORAL, "#FFF0D8", 16)
    lantern(a, 30, 300, .8)
    lantern(a, 434, 262, .8)
    # Ivy climbs from the corner.
    for _ in range(90):
        t = a.r.random()
        a.path(leaf(40 + a.r.gauss(8, 9) + 20 * (1 - t), 400 - 300 * t, a.r.uniform(11, 17), a.r.uniform(-3.1, 0)),
               a.r.choice(["#2E7560", "#3C8F68", "#25604F", "#58AC74"]))
    # The edge of the next house.
    wall(a, -6, 0, 40, 406, "#B78BC0")
    window(a, 2, 236, 22, 70, "flat")
    window(a, 2, 96, 22, 60, "flat", on=False)
    a.save("world/plaza/20-houses-left.svg")


def right_houses():
    a = Art(0, 0, W, 440, 17)
    # The tailor: a narrow mint house with clothes in the window.
    wall(a, 1052, 70, 134, 336, "#6DB7A4")
    roof(a, 1052, 134, 72, 56, "#8A4477")
    window(a, 1072, 104, 36, 62, shutters=None, box=["#FF8FA0", "#FFF1D6"])
    window(a, 1130, 104, 36, 62, shutters=None, box=["#FF8FA0", "#FFD27A"])
    a.rect(1048, 196, 142, 8, "#F7D9B8", r=3)
    a.rect(1056, 204, 126, 202, a.lin((0, "#4A2C63"), (1, "#7A4580")))
    a.rect(1062, 208, 114, 26, "#35245F", r=6)
    a.text(1119, 227, "Thread &amp; Thimble", 13.5, "#FFE1A0", 900)
    a.glow(1096, 320, 80, 90, GLOW, .5)
    a.rect(1064, 262, 66, 112, a.lin((0, "#FFF0C0"), (1, "#FFB868")), r=5)
    for x, c in ((1082, ROSE), (1112, "#2F8A8E")):
        a.rect(x - 1, 344, 2, 26, "#7A4580")
        a.circ(x, 292, 4.5, "#B8765A")
        a.path(f"M{x - 9} 302q9 -6 18 0l-3 18l8 28h-28l8 -28Z", c)
        a.path(f"M{x} 299q5 0 9 3l-3 18l8 28h-8Z", shade(c, .25))
    a.rect(1064, 262, 66, 4, "#F7D9B8")
    a.rect(1059, 372, 76, 7, "#F7D9B8", r=3)
    a.rect(1140, 256, 38, 150, "#F7D9B8", r=5)
    a.rect(1144, 260, 30, 146, "#C9536B", r=4)
    a.rect(1149, 268, 20, 64, "#FFD88C", r=9)
    a.circ(1169, 346, 2.4, GOLD_L)
    awning(a, 1058, 240, 122, 20, "#F2B84B", "#FFF0D8", 8)
    # The playhouse: games, cards and shows.
    wall(a, 1196, 26, 344, 380, "#EFB27C")
    a.path("M1186 34H1550V18H1470Q1458 -34 1368 -36Q1278 -34 1266 18H1186Z", "#F7D9B8")
    a.path("M1280 26Q1292 -22 1368 -24Q1444 -22 1456 26Z", "#8A4477")
    for x in (1218, 1488):
        window(a, x, 66, 34, 70, frame="#FFE8CB")
    for x in (1282, 1340, 1398):
        a.path(arch(x, 60, 50, 84), "#FFE8CB", stroke="#FFE8CB", stroke_width=6)
        a.path(arch(x, 60, 50, 84), a.lin((0, "#FFE7A3"), (1, "#F79A5A")))
        a.path(f"M{x} 144V84Q{x + 26} 100 {x + 4} 144ZM{x + 50} 144V84Q{x + 24} 100 {x + 46} 144Z", ROSE_D)
    a.rect(1268, 148, 194, 10, "#FFE8CB", r=4)
    for x in range(1274, 1460, 13):
        a.rect(x, 130, 4, 20, "#FFE8CB", r=2)
    a.rect(1268, 127, 194, 5, "#FFE8CB", r=2)
    for x in (1206, 1262, 1462, 1518):
        a.rect(x, 160, 14, 246, a.lin((0, "#F6CFA2"), (1, "#FFE6C4")))
        a.rect(x + 9, 160, 5, 246, "#D99A86", opacity=.6)
        a.rect(x - 4, 160, 22, 9, "#FFF0D8", r=3)
        a.rect(x - 4, 396, 22, 10, "#FFF0D8", r=3)
    # Its sign with bulbs.
    a.glow(1368, 206, 190, 90, "#FF9A6A", .5)
    a.path("M1252 176H1484L1500 236H1236Z", "#F0614F")
    a.path("M1262 182H1474L1486 230H1250Z", "#3A1F58")
    a.text(1368, 216, "PLAYHOUSE", 29, "#FFE9B0", 900)
    for k in range(19):
        for y, x0, x1 in ((179, 1258, 1478), (233, 1244, 1492)):
            a.circ(x0 + (x1 - x0) * k / 18, y, 2.7, "#FFF7DA" if k % 2 else "#FFCF6A")
    a.rect(1236, 236, 264, 7, "#B13A48", r=3)
    a.glow(1368, 330, 130, 120, GLOW, .6)
    a.rect(1286, 250, 164, 156, "#5E2248", r=6)
    for x in (1294, 1332, 1370, 1408):
        a.rect(x, 258, 34, 148, "#C93B57", r=4)
        a.rect(x + 5, 264, 24, 76, a.lin((0, "#FFF0C0"), (1, "#FFB057")), r=5)
        a.rect(x + 5, 348, 24, 48, "#A02A4C", r=4)
        a.rect(x + (28 if x in (1294, 1370) else 3), 344, 3, 22, GOLD, r=1.5)
    for i, (x, w) in enumerate(((1268, 200), (1258, 220))):
        a.rect(x, 394 + 7 * i, w, 8, ("#E9B694", "#FFD9B4")[i], r=2)
    # Posters: dice, cards.
    for x, c in ((1222, "#2F8A8E"), (1478, "#6B4BB0")):
        a.rect(x, 262, 36, 56, "#FFE8CB", r=3)
        a.rect(x + 3, 265, 30, 50, c, r=2)
    a.rect(1231, 278, 17, 17, "#FFF6E6", r=4, transform="rotate(-14 1239 286)")
    for x, y in ((1235, 283), (1239.5, 286.5), (1244, 290)):
        a.circ(x, y, 1.7, INK)
    a.rect(1487, 274, 14, 20, "#FFF6E6", r=2.5, transform="rotate(-16 1494 284)")
    a.rect(1494, 275, 14, 20, "#FFF6E6", r=2.5, transform="rotate(12 1500 284)")
    a.path("M1501 281l4 5l-4 6l-4 -6Z", ROSE)
    a.rect(1229, 304, 21, 3, "#FFF6E6", r=1.5)
    a.rect(1485, 304, 21, 3, "#FFF6E6", r=1.5)
    lantern(a, 1213, 252, .75)
    lantern(a, 1525, 252, .75)
    lantern(a, 1190, 268, .7)
    # Street on, at the right end.
    wall(a, 1540, 90, 76, 316, "#9A7CC4")
    roof(a, 1556, 90, 92, 50, "#7A3A70")
    window(a, 1572, 130, 34, 60, "flat", shutters=None)
    window(a, 1572, 250, 34, 76, "flat", shutters=None)
    a.save("world/plaza/22-houses-right.svg")


def ground():
    a = Art(0, 380, W, 278, 21)
    r = a.r
    a.rect(0, GROUND - 4, W, H - GROUND + 4, a.lin((0, "#B87C93"), (.3, "#8C5F96"), (1, "#4C3579")))
    # Slabs in rows that grow towards the viewer.
    y, row = GROUND, 0
    while y < H:
        k = scale_at(y)
        h = 5 + 16 * ((y - GROUND) / 254) + 5
        w = 62 * k
        x = 800 - 16 * w - (w / 2 if row % 2 else 0)
        light, dark = "", ""
        while x < W:
            f = lambda px, yy: 800 + (px - 800) * scale_at(yy) / k
            x1 = x + w * r.uniform(.82, 1.0)
            d = f"M{f(x + 1, y):.0f} {y + 1:.0f}L{f(x1 - 1, y):.0f} {y + 1:.0f}L{f(x1 - 1, y + h):.0f} {y + h:.0f}L{f(x + 1, y + h):.0f} {y + h:.0f}Z"
            t = r.random()
            if x1 > 0:
                if t < .3:
                    light += d
                elif t < .58:
                    dark += d
            x = x1
        a.path(light, "#FFD9C0", opacity=.07)
        a.path(dark, "#2A1656", opacity=.1)
        a.rect(0, y, W, 1.2, "#2A1656", opacity=.2)
        y += h
        row += 1
    # The rings around the fountain.
    cx, cy = 800, 520
    for i, (rx, c, op) in enumerate(((330, "#F3B9A0", .26), (296, "#4A2F78", .35), (284, "#E8A89C", .30), (214, "#4A2F78", .35), (204, "#F6C3A6", .30))):
        a.ell(cx, cy, rx, rx * .31, c, opacity=op)
    d = ""
    for i in range(44):
        t = math.tau * i / 44
        for r0, r1 in ((204, 284), (296, 330)):
            o = t + (math.tau / 88 if r0 > 290 else 0)
            d += f"M{cx + r0 * math.cos(o):.0f} {cy + r0 * .31 * math.sin(o):.0f}L{cx + r1 * math.cos(o):.0f} {cy + r1 * .31 * math.sin(o):.0f}"
    a.stroke(d, "#4A2F78", 1.6, opacity=.4)
    # Light from doors, windows and lamps lies on the stones.
    for x, yy, rx, ry, c, op in ((232, 430, 230, 74, GLOW, .62), (1368, 432, 240, 84, "#FFB36B", .68), (1110, 424, 110, 46, GLOW, .45),
                                 (486, 418, 80, 34, GLOW, .5), (800, 410, 300, 40, "#FFB99A", .5), (612, 446, 150, 50, GLOW, .45),
                                 (988, 446, 150, 50, GLOW, .45), (800, 540, 360, 100, "#FFC79A", .25)):
        a.glow(x, yy, rx, ry, c, op)
    # A star of small stones marks the place to dance.
    cx, cy = 1262, 556
    a.ell(cx, cy, 128, 36, "#3A2468", opacity=.5)
    a.ell(cx, cy, 122, 34, "#E9A59A", opacity=.75)
    for k in range(12):
        t0, t1 = math.tau * k / 12, math.tau * (k + 1) / 12
        a.path(f"M{cx} {cy}L{cx + 118 * math.cos(t0):.0f} {cy + 32.5 * math.sin(t0):.0f}A118 32.500 0 0 1 {cx + 118 * math.cos(t1):.0f} {cy + 32.5 * math.sin(t1):.0f}Z",
               ("#4F9FA6", "#7A55A8")[k % 2], opacity=.85)
    pts = []
    for k in range(16):
        t, q = math.tau * k / 16 - math.pi / 2, (1, .42)[k % 2]
        pts.append((cx + 104 * q * math.cos(t), cy + 28.5 * q * math.sin(t)))
    a.poly(pts, "#FFD79A")
    for k in range(0, 16, 2):
        a.poly([(cx, cy), pts[k], pts[(k + 1) % 16]], "#E98F6A")
    a.ell(cx, cy, 17, 4.8, "#FFF0D0")
    # The wall over the harbour, open at the stairs.
    for x0, x1 in ((548, 872), (968, 1054)):
        balustrade(a, x0, x1)
    for i in range(4):  # steps down to the quay
        a.rect(884 + 4 * i, 404 - 8 * i, 74 - 8 * i, 6, mix("#FFCFA8", "#A86590", i / 4), r=2)
    a.glow(921, 300, 90, 60, GLOW, .4)
    a.stroke("M877 366V300Q877 262 921 262Q965 262 965 300V366", "#35245F", 5)
    a.stroke("M884 366V302Q884 270 921 270Q958 270 958 302V366", "#35245F", 2)
    for x in (866, 960):
        a.rect(x, 362, 16, 48, "#FFD9B8", r=2)
        a.rect(x + 10, 362, 6, 48, "#B9768F", r=2)
        a.rect(x - 4, 358, 24, 7, "#FFE8CB", r=3)
    a.rect(878, 276, 86, 24, "#35245F", r=7)
    a.text(921, 293, "HARBOUR", 13, "#FFE7B8", 900)
    lantern(a, 921, 250, .66)
    # A cat has the best seat.
    a.path("M716 374q-9 -2 -8 -13q1 -8 7 -12l-1 -9l5 4h5l5 -4l0 10q4 5 3 12q9 2 11 -3q2 -5 6 -3q3 3 -2 8q-6 8 -16 7Z", "#2B1B4C")
    a.save("world/plaza/16-ground.svg")


def draw():
    for part in (sky, harbour, far_houses, ground, left_houses, right_houses):
        part()
