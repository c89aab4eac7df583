"""Draws Drum Row (content/i/world/districts/beat_street/exterior): a street that is a drum kit, more or less."""
from art.rooms.common import *
from art.rooms.halls import pouf, speaker

ROOM = "districts/beat_street/exterior"


def back():
    a = Art(0, 0, 1600, 440, 3)
    sky(a, 330, moon=(1386, 84))
    a.glow(1400, 330, 420, 150, "#FFC98A", .6)
    for x, y, w, lo, hi in ((1180, 150, 220, "#C96A8E", "#71408F"), (1330, 206, 240, "#FFA884", "#B4558E"), (560, 120, 200, "#A4508F", "#5A3381"), (960, 150, 180, "#A4508F", "#5A3381")):
        cloud(a, x, y, w, lo, hi)
    # Roofs of the town, seen from the end of the street.
    for x, w, y, c in ((1300, 60, 286, "#A85C8A"), (1350, 76, 262, "#B4658E"), (1420, 56, 300, "#9C5288"), (1470, 80, 274, "#B4658E"), (1540, 70, 296, "#A85C8A")):
        a.path(f"M{x} 420V{y}l{w / 2} -26l{w / 2} 26V420Z", c)
        for i in range(2):
            for j in range(3):
                a.rect(x + 12 + i * (w - 36), y + 12 + 30 * j, 11, 15, a.r.choice(["#FFD890", "#FFC978", "#7A4C94"]), r=2)
    a.save(home(ROOM) / "10-sky.svg")


def street():
    a = Art(0, 380, 1600, 278, 21)
    a.rect(0, 400, 1600, 258, a.lin((0, "#A8739A"), (.3, "#7A5596"), (1, "#402E72")))
    y, row = 404, 0
    while y < 658:
        k = scale_at(y)
        h, d = 10 + 17 * ((y - 404) / 254), ["", ""]
        for i in range(-14, 15):
            x = 800 + (i + row % 2 / 2) * 84 * k
            if a.r.random() < .5:
                d[a.r.random() < .5] += f"M{x + 1:.0f} {y + 1:.0f}h{84 * k - 2:.0f}v{h - 1:.0f}h{2 - 84 * k:.0f}Z"
        a.path(d[0], "#FFD9C0", opacity=.07)
        a.path(d[1], "#2A1656", opacity=.1)
        a.rect(0, round(y), 1600, 1.2, "#2A1656", opacity=.2)
        y += h
        row += 1
    light_on_floor(a, (160, 430, 130, 50, GLOW, .5), (420, 430, 200, 56, "#FFB36B", .6), (800, 436, 260, 70, "#F56AB0", .5), (800, 430, 120, 40, GLOW, .6),
                   (1160, 430, 190, 56, "#8CE0D2", .45), (800, 540, 460, 90, "#FFC79A", .22))
    # The beat, painted on the stones: whoever can read it may dance it.
    for i, (h, c) in enumerate(zip((2, 4, 3, 6, 4, 8, 5, 9, 6, 8, 5, 7, 3, 5, 2, 3), (CORAL, GOLD, GEM, "#F58FB0") * 4)):
        x0 = (i - 8) * 50 + 6
        q = lambda x, yy: (800 + x * scale_at(yy), yy)  # noqa: E731
        y0, y1 = 534 - 4.4 * h, 534 + 5.6 * h
        a.poly([q(x0, y0), q(x0 + 36, y0), q(x0 + 36, y1), q(x0, y1)], c, opacity=.5)
    a.rect(0, 400, 1600, 7, "#5A3B80")
    a.save(home(ROOM) / "16-street.svg")


def gate(a):
    wall(a, -10, 80, 236, 326, "#B0789E")
    roof(a, -10, 236, 82, 50, "#7A3A70")
    window(a, 30, 112, 36, 60, shutters="#5C8FA8", box=["#FF8FA0", "#FFD27A"])
    window(a, 146, 112, 36, 60, shutters="#5C8FA8", box=["#FFF1D6", "#FFD27A"], on=False)
    a.path(arch(62, 222, 96, 184), "#F5CDA8")
    a.path(arch(70, 230, 80, 176), a.lin((0, "#3A2468"), (.5, "#A4588E"), (1, "#FFB07C")))
    a.glow(110, 330, 60, 80, GLOW, .6)
    a.circ(110, 322, 16, a.rad((0, "#FFFDF0"), (.6, "#FFEDB8"), (1, "#FFC873")))
    a.path("M72 406q38 -34 76 0Z", "#D9AEB6")
    sign(a, 110, 204, "SQUARE", 13)
    lantern(a, 46, 262, .7)
    lantern(a, 174, 262, .7)


def records(a):
    """A shop for what goes round."""
    wall(a, 236, 60, 330, 346, "#E0836B")
    roof(a, 236, 330, 62, 60, "#8A4477")
    for x in (270, 480):
        window(a, x, 92, 46, 70, shutters="#2F8A8E", box=["#FFD27A", "#FF8FA0"])
    a.glow(400, 128, 90, None, "#FF9A6A", .5)                          # the sign is a record as large as a door
    a.circ(400, 126, 52, INK)
    for q in (44, 36, 28):
        a.circ(400, 126, q, "none", stroke="#6A4E9C", stroke_width=1.6)
    a.circ(400, 126, 20, CORAL)
    a.circ(400, 126, 4, "#FFF4DF")
    a.path("M400 126L364 92A50 50 0 0 1 386 78Z", "#FFFFFF", opacity=.18)
    a.rect(230, 196, 342, 9, "#F7D9B8", r=3)
    a.rect(242, 205, 318, 201, a.lin((0, "#3A2468"), (1, "#5E3F8E")))
    sign(a, 400, 222, "Round &amp; Round", 16)
    a.glow(330, 320, 110, 90, GLOW, .5)
    a.rect(258, 262, 170, 108, a.lin((0, "#FFE7A3"), (.55, "#FFBE62"), (1, "#EE8B4E")), r=5)
    for k in range(6):
        x, c = 270 + 26 * k, (ROSE, "#2F8A8E", GOLD, "#7D64B8", CORAL, "#5C8FA8")[k]
        a.rect(x, 330 - 3 * (k % 2), 24, 24, c, r=2)
        a.circ(x + 12, 342 - 3 * (k % 2), 7, INK)
        a.circ(x + 12, 342 - 3 * (k % 2), 2.4, "#FFF4DF")
    a.path("M320 328q-6 -34 10 -40l-2 -12l9 6h10l9 -6l-2 12q14 8 8 40Z", "#2B1B4C")              # the cat listens
    a.stroke("M326 294q0 -24 16 -24t16 24", CORAL, 4)
    a.rect(321, 290, 9, 14, CORAL, r=4)
    a.rect(354, 290, 9, 14, CORAL, r=4)
    a.stroke("M333 298q3 3 6 0M345 298q3 3 6 0", GOLD_L, 2)
    a.rect(254, 368, 178, 7, "#F7D9B8", r=3)
    a.rect(452, 252, 84, 154, "#F7D9B8", r=5)
    a.rect(459, 259, 70, 147, "#2F8A8E", r=4)
    dark(a, 468, 270, 52, 70)
    a.circ(521, 352, 3, GOLD_L)
    closed(a, 494, 308)
    awning(a, 250, 240, 186, 22, "#7D64B8", "#FFF0D8", 9)


def station(a):
    """The battle station is a drum that somebody put windows into."""
    a.glow(800, 230, 300, 220, "#F56AB0", .35)
    a.path("M590 406V166H1010V406Z", a.lin((0, "#8A2F62"), (.3, "#C2405E"), (1, "#E8705E")))
    a.path("M590 406V166H650V406Z", "#FFC0A0", opacity=.2)
    a.path("M950 406V166H1010V406Z", "#2A1656", opacity=.28)
    edge = lambda x: 30 * math.sqrt(1 - ((x - 800) / 224) ** 2)  # noqa: E731
    for k in range(9):                                                 # its ropes
        x0, x1 = 606 + 43 * k, 606 + 43 * (k + 1)
        a.stroke(f"M{x0} {172 + edge(x0):.0f}L{(x0 + x1) / 2} 386L{min(x1, 1000)} {172 + edge(min(x1, 1000)):.0f}", "#FFE8CB", 3, opacity=.7)
    a.path("M576 154A224 30 0 0 0 1024 154V174A224 30 0 0 1 576 174Z", a.lin((0, GOLD_L), (1, GOLD_D)))
    a.ell(800, 154, 224, 30, "#FFF8EA")
    a.ell(800, 154, 206, 25, "#F3D6C6")
    for x, t in ((740, -24), (862, 22)):                               # sticks; they lie still only by day
        a.open(transform=f"rotate({t} {x} 140)")
        a.rect(x - 5, 26, 10, 112, a.lin((0, "#E8B07A"), (1, "#B5694F")), r=5)
        a.ell(x, 142, 9, 12, "#FFE3B8")
        a.close()
    a.rect(580, 384, 440, 20, a.lin((0, GOLD_L), (1, GOLD_D)), r=6)
    a.glow(800, 330, 110, 110, GLOW, .6)
    a.path(arch(724, 236, 152, 172), "#35245F")
    a.path(arch(732, 244, 136, 164), "#F56AB0")
    a.path(arch(738, 250, 124, 158), "#1F1748")
    for k in range(4):                                                 # one sees the floor from here
        for i in range(4):
            a.path(f"M{752 + 24 * i - 3 * k} {352 + 14 * k}h{22 + k}l{-2 + i} 12h{-23 - k}Z", (GEM, "#F56AB0", GOLD, "#7D5BE0")[(i + k) % 4], opacity=.9)
    a.circ(800, 286, 15, "#D9C6FF")
    a.path("M800 300L756 352M800 300L844 352", "none", stroke="#FFB0D6", stroke_width=3, opacity=.5)
    a.path("M776 350l-8 -18l8 -8l-9 -7l4 -3l10 6l8 -6l4 4l-7 9l2 9l5 14h-5l-5 -10l-3 10Z", "#0F0A2A")
    a.circ(781, 309, 5, "#0F0A2A")
    sign(a, 800, 222, "BATTLE STATION", 17)
    speaker(a, 640, 306, 66, 98, GEM)
    speaker(a, 894, 306, 66, 98, GEM)


def studio(a):
    wall(a, 1034, 40, 250, 366, "#5FA8A8")
    a.rect(1026, 32, 266, 14, "#F7D9B8", r=4)
    for x, y, lit_ in ((1056, 70, 1), (1140, 70, 1), (1222, 70, 0)):
        window(a, x, y, 42, 74, "flat", on=bool(lit_))
    a.path("M1152 128q-3 -22 10 -24q13 2 10 24Z", "#A3483A")            # practising since breakfast
    a.circ(1162, 98, 8, "#A3483A")
    a.stroke("M1170 112q26 -2 30 14q2 18 -12 18q-8 0 -8 -8", GOLD, 6)
    a.path("M1176 132l12 -12l2 18Z", GOLD_L)
    for x, y in ((1206, 100), (1222, 82), (1216, 60)):
        a.stroke(f"M{x} {y}v-13l7 -2", GOLD_L, 2.4)
        a.circ(x - 2, y, 3.4, GOLD_L)
    a.rect(1028, 176, 262, 8, "#F7D9B8", r=3)
    # What the neighbours painted.
    a.open(clip_path=a.clip("M1042 196H1190V400H1042Z"))
    a.rect(1042, 196, 148, 204, "#46317A")
    for q, c in ((150, CORAL), (126, GOLD), (102, "#4EC9BF"), (78, "#F58FB0"), (54, "#FFF0D8")):
        a.circ(1060, 400, q, c)
    a.circ(1060, 400, 30, "#46317A")
    a.path(sparkle(1160, 226, 16), GOLD_L)
    a.stroke("M1084 246V214L1112 207V238", "#FFF0D8", 5)
    a.ell(1078, 247, 9, 7, "#FFF0D8")
    a.ell(1106, 239, 9, 7, "#FFF0D8")
    a.close()
    a.rect(1204, 236, 66, 170, "#F7D9B8", r=5)
    a.rect(1210, 242, 54, 164, "#7D3F6E", r=4)
    dark(a, 1218, 252, 38, 66)
    a.circ(1256, 332, 3, GOLD_L)
    closed(a, 1237, 290)
    sign(a, 1237, 212, "Studio 4/4", 13)
    lantern(a, 1292, 250, .7)


def end(a):
    """The street goes on, downhill."""
    a.rect(1290, 372, 320, 9, "#FFD9B8", r=3)
    a.rect(1290, 379, 320, 4, "#B9768F", r=2)
    for x in range(1300, 1600, 17):
        a.path(f"M{x} 402q-4 -8 0 -12q2 -3 0 -7h8q-2 4 0 7q4 4 0 12Z", "#E8B29E")
    a.rect(1288, 400, 320, 8, "#E2A899", r=2)


def houses():
    a = Art(-10, 0, 1620, 440, 17)
    for part in (end, gate, records, station, studio):
        part(a)
    a.save(home(ROOM) / "20-houses.svg")


def buckets():
    """The best drum kit of the street is the street's."""
    a = Art(-110, -150, 220, 165, 4)
    shadow(a, 92, 15)
    for x, w, h, c in ((-62, 44, 40, GEM), (58, 48, 46, CORAL), (-4, 66, 62, "#FFF0D8")):
        a.path(f"M{x - w / 2} {-h}h{w}l{-w * .1} {h}q{-w * .4} 7 {-w * .8} 0Z", a.lin((0, lit(c, .3)), (.6, c), (1, shade(c, .35)), across=True))
        a.ell(x, -h, w / 2, w * .12, lit(c, .55))
        a.stroke(f"M{x - w * .46} {-h * .66}h{w * .92}", shade(c, .3), 2.4)
    a.stroke("M-88 0L-84 -104M90 2L86 -96", IRON, 4)
    a.ell(-84, -106, 30, 6, GOLD)
    a.ell(-84, -108, 12, 3, GOLD_L)
    a.ell(86, -98, 22, 17, "#D98A4B")                                   # a pan
    a.ell(86, -98, 16, 12, "#E8A870")
    a.stroke("M-18 -66L22 -78M6 -64L40 -86", "#B5694F", 5)
    a.save(home(ROOM) / "50-buckets.svg")


def lights():
    a = Art(0, 0, 1600, 320, 31)
    lanterns(a, 226, 74, 580, 156, 40, 5)
    lanterns(a, 1020, 156, 1290, 62, 36, 4, first=3)
    bulbs(a, 1290, 110, 1610, 170, 30, 30)
    a.save(home(ROOM) / "60-lights.svg")


def layout():
    borrow(ROOM, "50-bench.svg", "50-lamp.svg", "50-orange-tree.svg")
    pouf(home(ROOM) / "50-drum-seat.svg", ROSE, "#FFF0DC")
    rows = [("lamp1", "50-lamp.svg", 586, 428, 0, {}), ("lamp2", "50-lamp.svg", 1016, 428, 0, {}),
            ("bench1", "50-bench.svg", 1420, 440, 2, {"cursor": "hand"}), ("bench2", "50-bench.svg", 344, 440, 2, {"cursor": "hand"}),
            ("seat1", "50-drum-seat.svg", 1180, 500, 2, {"cursor": "hand"}), ("seat2", "50-drum-seat.svg", 1420, 520, 2, {"cursor": "hand"}),
            ("buckets", "50-buckets.svg", 1300, 500, 0, {}), ("tree", "50-orange-tree.svg", 224, 428, 0, {})]
    write(ROOM, {
        "signs": {"square": [73, 191, 75, 26], "battle": [712, 208, 176, 29]},
        "startScrollX": 0,
        "assets": backs(("10-sky.svg", "16-street.svg", "20-houses.svg")) + things(rows) + backs(("60-lights.svg",)),
        "walk": {"outline": [[24, 428], [1576, 428], [1590, 588], [10, 588]], "holes": [box_hole(1300, 500, 180), box_hole(1420, 438, 170, 8, 6), box_hole(344, 440, 170, 8, 6)]},
        "enter": {"box": [130, 450, 80, 24], "room": place(130, 450), "angle": 0},
        "seats": [seat(x + d, 440, "front", name, d // 2) for name, x in (("bench1", 1420), ("bench2", 344)) for d in (-32, 32)]
        + [seat(1180, 500, "right", "seat1"), seat(1420, 520, "left", "seat2")],
        "dance": {"x": 800, "y": 534, "room": place(800, 534), "width": 700},
        "doors": [door("square", "plaza", (66, 228, 154, 406), (110, 432)),
                  door("battle", "districts/beat_street/battle_station", (728, 240, 872, 406), (800, 432))],
        "ambience": "street", "music": "dance", "sounds": ["steps", "drums behind a door"]})


def draw():
    for part in (back, street, houses, buckets, lights, layout):
        part()
