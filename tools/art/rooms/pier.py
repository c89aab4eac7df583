"""Draws Gull Pier (content/i/world/pier): a street on planks, with the sea on three sides."""
from art.rooms.common import *

ROOM = "pier"
DECK = "#8A5560"


def back():
    a = Art(0, 0, 1600, 440, 7)
    sky(a, 304, moon=(852, 96))
    a.glow(760, 306, 560, 170, "#FFC98A", .75)
    for x, y, w, lo, hi in ((470, 150, 220, "#C96A8E", "#71408F"), (760, 186, 260, "#F08A86", "#8C4A94"), (560, 226, 260, "#FFA884", "#B4558E"),
                            (830, 250, 200, "#FFC79A", "#DE6F80"), (500, 268, 150, "#FFD3A0", "#F08E83")):
        cloud(a, x, y, w, lo, hi)
    # The town that one has come from, and the lighthouse, near enough to say good evening.
    a.path("M300 305Q420 268 520 280T640 305ZM800 305Q900 284 1000 272T1240 262V305Z", "#C66488")
    a.path("M300 306Q400 280 470 288T560 306ZM880 306Q960 292 1040 284T1240 276V306Z", "#94508C")
    for i in range(36):
        a.rect(a.r.choice((a.r.randint(470, 545), a.r.randint(890, 960))), a.r.randint(294, 304), 2, 2.4, "#FFDF9E", opacity=.9)
    sea(a, 0, 1600, 303, 440, 760, 150)
    a.open(transform="translate(-212 0)")
    a.path("M842 312Q850 298 874 296T914 312Z", "#6A3C7C")
    a.path("M862 300L867 214H889L894 300Z", a.lin((0, "#FFF1DC"), (.6, "#FBE3CF"), (1, "#D9A6B0"), across=True))
    a.path("M863.500 274L865 250H891L892.500 274Z", "#D9607C")
    a.path("M866 236L866.600 226H889.400L890 236Z", "#D9607C")
    a.rect(861, 209, 34, 6, "#5A3381", r=2)
    a.rect(870, 192, 16, 18, "#FFF6D6", r=2)
    a.path("M866 193L878 180L890 193Z", "#6A3C7C")
    a.glow(878, 201, 80, None, "#FFF0C0", .85)
    a.path("M884 200L1096 170V222Z", a.lin((0, "#FFF0C0", .34), (1, "#FFF0C0", 0), across=True))
    a.rect(852, 320, 50, 2.4, "#FFE9C0", opacity=.6, r=1)
    a.rect(862, 328, 30, 2.4, "#FFE9C0", opacity=.45, r=1)
    a.close()
    a.save(home(ROOM) / "10-sky.svg")


def ferry():
    """Comes from behind the lounge, waits at the gate, and goes: one tour a minute."""
    a = Art(-110, -110, 220, 140)
    a.raw('<symbol id="Boat" overflow="visible">')
    a.glow(0, -22, 120, 56, GLOW, .5)
    a.path("M-82 -12H86Q78 14 62 14H-60Q-76 12 -82 -12Z", a.lin((0, "#E2504F"), (1, "#7E2A5E")))
    a.path("M-82 -12H86L84 -6H-80Z", "#FFF0D8")
    a.rect(-66, -38, 122, 26, "#FFF0DC", r=5)
    a.rect(-66, -18, 122, 6, "#E3B9B4", r=2)
    for k in range(7):
        a.rect(-58 + 16 * k, -33, 11, 13, ("#FFD27A", "#FFE7A8")[k % 2], r=3)
    a.circ(-20, -25, 3.4, "#A3483A")
    a.path("M-25 -20q0 -4 5 -4t5 4Z", "#A3483A")
    a.rect(-50, -58, 78, 21, "#FFF8EA", r=4)
    a.rect(-54, -61, 86, 5, "#2F8A8E", r=2.5)
    for k in range(4):
        a.rect(-44 + 18 * k, -53, 13, 10, ("#FFE7A8", "#FFD27A")[k % 2], r=2.5)
    a.rect(-18, -88, 18, 28, "#FFC547", r=3)
    a.rect(-18, -80, 18, 7, "#E2504F")
    a.stroke("M58 -38V-70M-72 -14V-44", "#3A2468", 2)
    a.path("M58 -70L40 -65L58 -59Z", GEM)
    a.circ(-72, -46, 3, "#FFF6D6")
    a.ell(42, -2, 7, 7, "none", stroke="#FFF0D8", stroke_width=4)
    for y, w in ((19, 120), (25, 84), (31, 50)):
        a.rect(-w / 2, y, w, 2.4, "#FFDDA6", r=1, opacity=.5)
    a.raw("</symbol>")
    stops = ((1, 1050), (330, 806), (860, 806), (1250, 430), (1440, 430))
    a.open(id="tour", data_frames=1440)
    for i, (frame, x) in enumerate(stops):
        a.open(data_frame=frame, data_tween="ease", **({"display": "none"} if i else {}))
        a.raw(f'<use href="#Boat" data-name="boat" transform="translate({x - 742} {8 if i in (1, 2) else 6})"/>')
        a.close()
    a.close()
    a.save(home(ROOM) / "13-ferry.svg")


def deck():
    a = Art(0, 340, 1600, 318, 21)
    # Piles in the water, then the boards.
    for x in range(486, 940, 74):
        a.rect(x, 396, 16, 12, "#3E2552", r=2)
    planks(a, "#BE8484", "#4A3272")
    light_on_floor(a, (222, 432, 130, 50, "#FF9F7A", .6), (400, 430, 130, 46, GLOW, .5), (1064, 434, 190, 66, "#B79BFF", .5), (1064, 430, 120, 44, GLOW, .5),
                   (1296, 432, 150, 52, "#FFB36B", .6), (1494, 430, 100, 42, "#8CE0D2", .45), (70, 426, 90, 40, GLOW, .5),
                   (600, 446, 150, 50, GLOW, .45), (928, 446, 130, 50, GLOW, .4), (760, 420, 260, 40, "#FFB99A", .55), (800, 560, 420, 90, "#FFC79A", .2))
    # Chalk on the boards: hopscotch, sideways, as crabs play it.
    k = 0
    for x, y0, y1 in ((690, 528, 552), (738, 516, 540), (738, 540, 564), (786, 528, 552), (834, 516, 540), (834, 540, 564), (882, 528, 552)):
        k += 1
        s0, s1 = (800 + (px - 800) * scale_at(y0) / scale_at(540) for px in (x, x + 48)), (800 + (px - 800) * scale_at(y1) / scale_at(540) for px in (x + 48, x))
        (p0, p1), (p2, p3) = s0, s1
        a.stroke(f"M{p0:.0f} {y0}L{p1:.0f} {y0}L{p2:.0f} {y1}L{p3:.0f} {y1}Z", "#FFE8D0", 2.2, opacity=.6)
        a.text(round((p0 + p2) / 2), (y0 + y1) / 2 + 6, str(k), 16, "#FFE8D0", 900, opacity=.62)
    a.stroke("M950 546q-12 -2 -12 -8q14 -10 28 0q0 6 -12 8ZM938 536l-8 -6M966 536l8 -6M944 531v-4M958 531v-4", "#FFB9A0", 2.2, opacity=.7)
    # The railing, open at the beach steps and at the ferry's gate.
    for x0, x1 in ((486, 520), (604, 800), (892, 944)):
        xs = list(range(x0, x1 - 8, 38)) + [x1]
        for x in xs:
            post(a, x, 408, 38, 9, DECK)
        a.rect(x0 - 5, 366, x1 - x0 + 10, 7, lit(DECK, .5), r=3)
        a.rect(x0 - 5, 371, x1 - x0 + 10, 3, shade(DECK, .35), r=1.5)
        rope(a, [(x, 384) for x in xs], 5, width=2.6)
    a.save(home(ROOM) / "16-deck.svg")


def planked(a, x, y, w, h, c, step=17):
    """A wall of upright boards."""
    a.rect(x, y, w, h, a.lin((0, mix(c, "#5E2A84", .42)), (.55, mix(c, "#A8447E", .14)), (1, lit(c, .2))))
    d = "".join(f"M{x + k:.0f} {y}V{y + h}" for k in range(step, int(w), step))
    a.stroke(d, shade(c, .5), 1.6, opacity=.45)
    a.rect(x + w - 12, y, 12, h, shade(c, .5), opacity=.28)


def stone_gate(a):
    """Back to the square."""
    wall(a, -10, 130, 144, 276, "#B98FB8")
    a.rect(-10, 122, 152, 12, "#FFD9B8", r=4)
    for x in (2, 34, 66, 98):
        a.rect(x, 104, 20, 20, "#CFA0B4", r=3)
    a.path(arch(20, 226, 92, 180), "#F5CDA8")
    a.path(arch(28, 234, 76, 172), a.lin((0, "#3A2468"), (.5, "#A4588E"), (1, "#FFB07C")))
    for i in range(7):  # steps up to the fountain
        y, k = 404 - i * 10, i * 2.6
        a.rect(28 + k, y - 8, 76 - 2 * k, 10, mix("#D99F9C", "#7A4A90", i / 7), r=1)
        a.rect(28 + k, y - 8, 76 - 2 * k, 2.6, mix("#FFD9B0", "#B079A8", i / 7))
    a.circ(66, 304, 15, a.rad((0, "#FFFDF0"), (.6, "#FFEDB8"), (1, "#FFC873")))
    a.path("M50 334Q66 326 82 334L78 340H54Z", "#D9AEB6")
    a.glow(66, 306, 60, None, GLOW, .6)
    sign(a, 66, 204, "SQUARE", 12)
    lantern(a, 66, 168, .7)


def snaps(a):
    """The photo booth: a camera that grew a curtain."""
    a.glow(222, 300, 130, 140, "#FF9F7A", .35)
    planked(a, 152, 190, 140, 216, "#3D9C9C", 20)
    awning(a, 158, 186, 128, 26, CORAL, "#FFF0D8", 8)
    # The camera on its roof blinks at the street.
    a.open(transform="translate(0 11)")
    a.rect(174, 108, 96, 68, "#5B3A86", r=10)
    a.rect(174, 108, 96, 20, "#7D5BB0", r=9)
    a.rect(186, 98, 26, 12, "#46317A", r=4)
    a.circ(222, 146, 27, "#FFE08A")
    a.circ(222, 146, 22, "#2A1B4C")
    a.circ(222, 146, 16, a.rad((0, "#9DF3E6"), (.5, "#3C7FB0"), (1, "#35245F")))
    a.ell(215, 139, 5, 4, "#FFFFFF", opacity=.85)
    a.glow(256, 118, 34, None, "#FFF6D6", .9)
    a.rect(247, 112, 17, 11, "#FFFDF0", r=3)
    a.close()
    sign(a, 222, 232, "Say Cheddar", 14)
    a.rect(184, 252, 76, 154, "#2A1B4C", r=5)
    a.glow(228, 330, 44, 70, "#FFE3A0", .55)
    a.path("M184 258H262Q258 320 236 356Q222 340 214 384Q200 372 184 392Z", ROSE_D)  # a curtain, drawn aside
    for x, x1, y1 in ((191, 190, 372), (206, 204, 366), (222, 217, 352), (239, 232, 344)):
        a.path(f"M{x} 258h8Q{x + 6} 310 {x1} {y1}Q{x - 1} 300 {x} 258Z", ROSE, opacity=.75)
    a.rect(180, 250, 84, 7, GOLD_D, r=3)
    a.path("M226 406v-26q0 -5 10 -5t10 5v26Z", "#5C3A88")
    a.ell(236, 376, 13, 4, "#8B68C0")
    for i, (x, y) in enumerate(((160, 262), (268, 262))):   # strips of pictures
        a.rect(x, y, 17, 62, "#FFF8EA", r=2, transform=f"rotate({(-3, 4)[i]} {x + 8} {y})")
        for k in range(4):
            c = (CORAL_L, GEM_L, GOLD_L, "#C7A6FF")[(k + i) % 4]
            a.open(transform=f"rotate({(-3, 4)[i]} {x + 8} {y})")
            a.rect(x + 2.500, y + 3 + 14.500 * k, 12, 12, c, r=1)
            a.circ(x + 8.500, y + 8 + 14.500 * k, 2.7, "#8A4C4A")
            a.path(f"M{x + 4} {y + 15 + 14.5 * k}q0 -4 4.500 -4t4.500 4Z", "#46317A")
            a.close()


def wooden_crab(a, x, y, s=1.0):
    c, d = "#E8694F", "#B23F52"
    a.open(transform=f"translate({x} {y}) scale({s})")
    for t in (-1, 1):
        a.open(transform=f"scale({t} 1)")
        for k in range(3):
            a.stroke(f"M{26 - 4 * k} {-8 + 3 * k}Q{46 - 5 * k} {-16 + 8 * k} {48 - 8 * k} {4 + 2 * k}", d, 5)
        a.stroke("M28 -22Q46 -28 44 -44", d, 7)
        a.path("M44 -40Q28 -52 38 -72Q42 -60 49 -58Q50 -68 58 -72Q68 -52 44 -40Z", c)
        a.close()
    a.ell(0, -14, 36, 22, a.lin((0, lit(c, .35)), (1, d)))
    a.path("M-24 -26Q0 -40 24 -26Q0 -32 -24 -26Z", "#FFD0B0", opacity=.7)
    for t in (-1, 1):
        a.stroke(f"M{9 * t} -32V-43", d, 4)
        a.circ(9 * t, -47, 7, "#FFF8EA")
        a.circ(9 * t + 2, -46, 3.2, INK)
    a.stroke("M-9 -13Q0 -5 9 -13", "#7A2442", 3)
    a.close()


def races(a):
    a.glow(400, 310, 120, 130, GLOW, .45)
    a.path("M332 406V238Q400 214 468 238V406Z", a.lin((0, "#2B1E5C"), (.6, "#8A4C7E"), (1, "#E8A070")))
    for k, c in enumerate((CORAL, GOLD, GEM, "#A98BF0")):   # lanes that run away from the gate
        a.path(f"M{346 + 28 * k} 406L{385 + 8 * k} 318h5L{364 + 28 * k} 406Z", "#F3CFA0", opacity=.8)
        a.stroke(f"M{389 + 8 * k} 318V300", "#FFF0D8", 1.6)
        a.path(f"M{389 + 8 * k} 300l10 4l-10 4Z", c)
    for x in (334, 466):
        post(a, x, 406, 196, 18, "#C0705A")
        lantern(a, x, 300, .55)
    a.path("M318 196Q400 168 482 196L478 242Q400 216 322 242Z", a.lin((0, lit("#C0705A", .3)), (1, shade("#C0705A", .2))))
    a.path("M326 200Q400 175 474 200L471 235Q400 210 329 235Z", "#35245F")
    a.text(400, 221, "THE CRAB RACES", 14.5, "#FFE7B8", 900)
    wooden_crab(a, 400, 182, 1.05)
    bulbs(a, 342, 250, 458, 250, 9, 15, ("#FFF6D6", "#FF9A7C", "#9DF3E6"))


def beach_steps(a):
    """An opening in the railing: down to the sand."""
    a.path("M524 408H600L588 386H536Z", "#F0C79A")
    for i in range(4):
        a.rect(526 + 4 * i, 401 - 6 * i, 72 - 8 * i, 5, mix("#FFDDB0", "#B37A94", i / 4), r=1.5)
    for x in (520, 604):
        post(a, x, 408, 92, 11, DECK)
    a.stroke("M520 322Q562 300 604 322", INK, 2)
    sign(a, 562, 332, "BEACH", 12.5, chains=12)
    a.path("M556 344h12l-6 8Z", GOLD_L)
    a.path("M604 326q20 -3 18 12q-4 16 -18 10Z", "#FF8FA0")        # somebody forgot a bathing suit
    a.path("M606 330h12l-2 6h-11Z", "#FFF0D8")


def ferry_gate(a):
    for x in (800, 892):
        post(a, x, 408, 118, 13, DECK)
    a.rect(790, 282, 112, 14, lit(DECK, .35), r=5)
    a.rect(790, 292, 112, 4, shade(DECK, .35), r=2)
    sign(a, 846, 314, "FERRY", 13, chains=8)
    a.path("M869 296v6q8 3 8 16h-16q0 -13 8 -16", GOLD, transform="translate(10 6)")
    a.circ(879, 326, 3, GOLD_D)
    lantern(a, 846, 270, .6)
    a.stroke("M800 380Q846 396 892 380", "#E8C49A", 4)              # a rope: not yet
    a.rect(826, 374, 40, 22, "#FFF0D8", r=4)
    a.path("M846 378v7l5 3", "none", stroke="#35245F", stroke_width=2.2, stroke_linecap="round")
    a.circ(846, 385, 8, "none", stroke="#35245F", stroke_width=2)


def lounge(a):
    """A round pavilion whose roof is a piece of the night."""
    a.glow(1064, 300, 190, 170, "#A98BF0", .4)
    a.path("M950 406V226H1178V406Z", a.lin((0, "#3F2B78"), (1, "#6A4BA8")))
    for x in (958, 1112):
        a.path(arch(x, 244, 58, 130), "#F7D9B8")
        a.path(arch(x + 4, 248, 50, 124), a.lin((0, "#8C6BE0"), (.55, "#E88AB0"), (1, "#FFC27A")))
        a.path(f"M{x + 12} 372q1 -30 12 -30t12 30ZM{x + 30} 372q0 -24 10 -24t10 24Z", "#5A2F7E")
        a.circ(x + 24, 334, 7.500, "#5A2F7E")
        a.circ(x + 40, 341, 6.500, "#5A2F7E")
        a.rect(x + 27, 248, 3, 124, "#F7D9B8")
        a.rect(x - 4, 372, 66, 7, "#F7D9B8", r=3)
        a.rect(x, 382, 58, 20, "#33226A", r=4)
    a.glow(1064, 330, 70, 100, GLOW, .6)
    a.path(arch(1026, 254, 76, 152), "#FFE3B8")
    a.path(arch(1032, 260, 64, 146), "#2F8A8E")
    for x in (1036, 1066):
        a.rect(x, 292, 26, 112, "#1F6475", r=3)
        a.path(arch(x + 4, 298, 18, 60), a.lin((0, "#FFF0C0"), (1, "#FFB45A")))
    a.circ(1060, 350, 2.6, GOLD_L)
    a.circ(1068, 350, 2.6, GOLD_L)
    a.path(sparkle(1064, 279, 9), GOLD_L)
    # The dome.
    a.path("M936 212Q944 92 1064 70Q1184 92 1192 212Z", a.lin((0, "#5B45B8"), (.5, "#5A3FA6"), (1, "#8A62C8")))
    a.path("M1070 72Q1184 94 1192 212H1160Q1156 112 1070 72Z", "#2A1656", opacity=.28)
    a.path("M948 204Q960 110 1058 80Q988 120 984 204Z", "#C7B0FF", opacity=.34)
    for x, y, s in ((1000, 160, 8), (1042, 120, 6), (1090, 150, 10), (1132, 182, 6), (1060, 186, 5), (1116, 118, 5), (974, 192, 5), (1160, 168, 4)):
        a.path(sparkle(x, y, s), "#FFE9B0")
    a.stroke("M1000 160L1042 120L1090 150L1132 182", "#FFE9B0", 1, opacity=.5)
    a.rect(930, 208, 268, 12, "#FFE3CC", r=5)
    a.rect(930, 216, 268, 4, "#B77E99", r=2)
    a.rect(1060, 44, 8, 30, "#FFE3CC", r=3)
    a.glow(1064, 38, 50, None, GLOW, .8)
    a.path(sparkle(1064, 38, 17), GOLD_L)
    sign(a, 1064, 232, "Starlight Lounge", 15)


def wreck(a):
    """A ship that ran onto the pier, liked it, and opened a bar."""
    c = "#9C5A4C"
    a.stroke("M1302 212V20", "#6A3A4C", 11)
    a.stroke("M1256 62H1352", "#6A3A4C", 7)
    a.path("M1262 66Q1300 82 1346 66Q1352 110 1338 140Q1300 156 1270 138Q1256 104 1262 66Z", a.lin((0, "#E9C7B8"), (1, "#FFE8CB")))
    a.rect(1306, 96, 24, 22, "#4EB5AC", r=3, transform="rotate(-8 1318 107)")
    a.stroke("M1304 94l28 2M1302 118l28 3", "#2F7F88", 1.8, stroke_dasharray="4 4")
    a.rect(1290, 14, 24, 14, "#6A3A4C", r=4)
    a.path("M1302 14V2l22 7Z", CORAL)
    # The hull, its bow to the left, a little askew.
    a.path("M1186 190Q1210 214 1262 206L1424 176Q1418 300 1412 408H1226Q1212 300 1186 190Z", a.lin((0, lit(c, .15)), (.6, c), (1, shade(c, .42))))
    for k in range(7):
        y = 222 + 26 * k
        a.stroke(f"M{1198 + 4.3 * k:.0f} {y + 6}Q{1290} {y + 8 - k} 1418 {y - 20 + 3 * k}", shade(c, .5), 2, opacity=.55)
    a.path("M1180 184Q1210 212 1262 204L1428 172L1428 186L1264 219Q1204 226 1180 196Z", "#F0C08A")
    a.path("M1180 192Q1210 220 1262 212L1428 180V186L1264 219Q1204 226 1180 196Z", "#B5694F")
    for x, y in ((1248, 258), (1396, 238), (1394, 330)):
        a.glow(x, y, 42, None, GLOW, .6)
        a.circ(x, y, 17, GOLD_D)
        a.circ(x, y, 12.500, a.lin((0, "#FFE7A3"), (1, "#F79A5A")))
        a.path(f"M{x - 8} {y + 5}q5 -9 13 -3l5 -4v9l-5 -3q-7 5 -13 1Z", "#A3483A")
    a.glow(1322, 340, 90, 100, GLOW, .6)
    a.path("M1284 406V276Q1322 252 1360 270V406Z", "#5A2F4E")
    a.path("M1291 406V281Q1322 261 1353 276V406Z", a.lin((0, "#FFE3A0"), (1, "#EE8B4E")))
    for x in (1300, 1312, 1334, 1344):                              # bottles, and half a door
        a.rect(x, 314, 7, 18, ("#2F8A8E", "#A3483A", "#7D64B8")[x % 3], r=2)
        a.rect(x + 2, 308, 3, 8, "#5A2F4E")
    a.rect(1291, 332, 62, 4, "#8A4332")
    a.rect(1291, 342, 62, 64, "#B8473F", r=3)
    for x in (1304, 1320, 1336):
        a.rect(x, 344, 2, 60, "#7E2F44")
    a.circ(1346, 372, 3, GOLD_L)
    sign(a, 1322, 240, "Half Sunk", 15)
    a.path("M1226 408q6 -20 20 -14q4 -12 16 -4q12 -4 14 18Z", "#3E8F7A")        # weed and a patch
    a.rect(1238, 318, 34, 25, "#D98A62", r=3, transform="rotate(-9 1255 330)")
    for x, y in ((1242, 322), (1267, 318), (1243, 341), (1268, 337)):
        a.circ(x, y, 1.8, "#5A2F4E")


def shed(a):
    """Somebody paints in there. Mostly in there."""
    a.open(transform="rotate(-3.5 1500 406)")
    planked(a, 1440, 214, 124, 196, "#6C7FB8", 18)
    a.rect(1538, 140, 15, 60, "#8A4477", r=3)
    a.rect(1535, 137, 21, 6, "#B07AA8", r=3)
    a.path("M1424 222L1496 146L1582 214L1576 226L1498 160L1432 232Z", "#7A3A70")
    a.path("M1440 216L1497 160L1564 214Z", "#5C6BA6")
    a.circ(1500, 196, 9, "#FFE7A8")
    a.glow(1478, 292, 60, 50, GLOW, .55)
    a.rect(1452, 262, 52, 48, "#F7D9B8", r=4)
    a.rect(1457, 267, 42, 38, a.lin((0, "#FFF0C0"), (1, "#FFB868")), r=2)
    for x, w, h, c in ((1456, 13, 74, CORAL), (1468, 12, 46, GOLD), (1479, 12, 92, GEM), (1490, 11, 58, "#C98BF0")):
        a.path(f"M{x} 304h{w}v{h}a{w / 2} {w / 2} 0 0 1 {-w} 0Z", c)
        a.rect(x + 2.500, 308, 2.500, h - 8, "#FFFFFF", opacity=.45, r=1)
    a.path("M1452 300h52v9h-52Z", "#F7D9B8")
    a.rect(1514, 276, 42, 132, "#F7D9B8", r=4)
    a.rect(1518, 280, 34, 128, "#E8B04B", r=3)
    for x, y, q, c in ((1527, 302, 7, GEM), (1541, 318, 5, CORAL), (1530, 344, 6, "#A98BF0"), (1543, 372, 7, GEM), (1524, 386, 4, ROSE)):
        a.circ(x, y, q, c)
        a.circ(x + q + 2, y + q, q * .35, c)
    a.circ(1547, 350, 2.6, "#5A3381")
    a.close()
    a.ell(1472, 409, 34, 5, GEM)
    a.ell(1458, 411, 16, 4, CORAL)
    a.rect(1424, 384, 20, 22, "#D9E1EA", r=3)                       # a pot, and a brush in it
    a.path("M1423 386h22v6q-5 8 -7 0q-4 6 -7 0q-4 4 -8 0Z", ROSE)
    a.stroke("M1436 384L1444 362", "#B5694F", 4)


def houses():
    a = Art(-10, 0, 1620, 440, 11)
    for part in (stone_gate, snaps, races, beach_steps, ferry_gate, lounge, wreck, shed):
        part(a)
    a.save(home(ROOM) / "20-houses.svg")


def gulls():
    """Five of a kind sit on the railing. One of them is the cat."""
    a = Art(-110, -60, 220, 70)
    a.open(id="row", data_frames=144)
    for i, (frame, turns) in enumerate(((1, (1, 1, -1, -1)), (60, (1, -1, -1, -1)), (96, (-1, -1, -1, -1)))):
        a.open(data_frame=frame, **({"display": "none"} if i else {}))
        for x, t, hat in zip((-84, -42, 48, 88), turns, (None, "captain", None, None)):
            gull(a, x, 0, .82, t, hat)
        a.path("M-10 0q-9 -3 -7 -15q1 -9 7 -13l-1 -10l6 5h6l6 -5l-1 11q5 5 4 14q9 3 12 -2q2 -5 6 -3q3 3 -2 8q-6 9 -17 10Z", "#2B1B4C")
        if i == 2:
            a.circ(-3, -24, 1.500, GOLD_L)
            a.circ(5, -24, 1.500, GOLD_L)
        a.close()
    a.close()
    a.save(home(ROOM) / "17-gulls.svg")


def pots():
    """Lobster pots, a coil of rope, a lifebuoy."""
    a = Art(-80, -110, 160, 125, 4)
    shadow(a, 66, 12)
    wood = "#B5694F"
    for x, y, w, h in ((-62, 0, 74, 44), (-46, -44, 60, 38)):
        a.rect(x, y - h, w, h, "#5A2F4E", r=7)
        for k in range(4):
            a.rect(x + 3, y - h + 4 + k * (h - 6) / 4, w - 6, 4, lit(wood, .2), r=2)
        for k in (0, .5, 1):
            a.rect(x + k * (w - 6), y - h, 6, h, wood, r=3)
    a.circ(40, -26, 26, "#FFF4E6")
    for t in range(4):
        a.path(f"M{40 + 26 * math.cos(t * 1.571 + .4):.1f} {-26 + 26 * math.sin(t * 1.571 + .4):.1f}A26 26 0 0 1 {40 + 26 * math.cos(t * 1.571 + 1.1):.1f} {-26 + 26 * math.sin(t * 1.571 + 1.1):.1f}"
               f"L{40 + 13 * math.cos(t * 1.571 + 1.1):.1f} {-26 + 13 * math.sin(t * 1.571 + 1.1):.1f}A13 13 0 0 0 {40 + 13 * math.cos(t * 1.571 + .4):.1f} {-26 + 13 * math.sin(t * 1.571 + .4):.1f}Z", CORAL)
    a.circ(40, -26, 13, "#6A4470")
    a.save(home(ROOM) / "50-pots.svg")


def lights():
    a = Art(0, 0, 1600, 300, 31)
    lanterns(a, 466, 206, 950, 208, 34, 8)
    bulbs(a, 1178, 212, 1302, 64, 16)
    bulbs(a, 1302, 64, 1480, 148, 22)
    a.save(home(ROOM) / "60-lights.svg")


def front():
    a = Art(0, 0, 1600, 658, 33)
    # Near posts with rope frame the street; a bucket of fish has been noticed.
    for x, h in ((26, 96), (1574, 96)):
        post(a, x, 660, h, 40, "#33204F")
        a.rect(x - 24, 660 - h - 8, 48, 14, "#5A3F7E", r=7)
        for k in range(3):
            a.rect(x - 23, 660 - h + 26 + 8 * k, 46, 6, ("#7E6390", "#6C5282")[k % 2], r=3)
    a.stroke("M46 600Q104 652 190 658M1554 600Q1496 652 1410 658", "#4E3A70", 9)
    a.stroke("M46 598Q104 650 190 656M1554 598Q1496 650 1410 656", "#7E6390", 3)
    gull(a, 1574, 556, 1.15, -1)
    a.save(home(ROOM) / "70-front.svg")


def layout():
    borrow(ROOM, "50-bench.svg", "50-lamp.svg")
    rows = [("lamp1", "50-lamp.svg", 490, 428, 0, {}), ("lamp2", "50-lamp.svg", 926, 428, 0, {}),
            ("bench1", "50-bench.svg", 700, 440, 2, {"cursor": "hand"}), ("pots", "50-pots.svg", 1214, 452, 0, {}),
            ("chair1a", "50-chair-teal-right.svg", 236, 540, 2, {"cursor": "hand"}), ("chair1b", "50-chair-teal-left.svg", 364, 540, 2, {"cursor": "hand"}),
            ("table1", "50-table-candle.svg", 300, 540, -2, {}),
            ("chair2a", "50-chair-coral-right.svg", 1254, 548, 2, {"cursor": "hand"}), ("chair2b", "50-chair-coral-left.svg", 1386, 548, 2, {"cursor": "hand"}),
            ("table2", "50-table-cake.svg", 1320, 548, -2, {})]
    borrow(ROOM, *{file for _, file, *_ in rows if "chair" in file or "table" in file})
    seats = [seat(700 + d, 440, "front", "bench1", d // 2) for d in (-32, 32)]
    seats += [seat(236, 540, "right", "chair1a", -20), seat(364, 540, "left", "chair1b", 20), seat(1254, 548, "right", "chair2a", -20), seat(1386, 548, "left", "chair2b", 20)]
    moving = [{"name": "ferry", "file": "13-ferry.svg", "layer": 13, "coords": "screen", "x": 742, "y": 326, "stopFrame": 0},
              {"name": "gulls", "file": "17-gulls.svg", "layer": 17, "coords": "screen", "x": 704, "y": 368, "stopFrame": 0}]
    write(ROOM, {
        "signs": {"square": [31, 191, 69, 25], "snaps": [161, 219, 123, 25], "races": [328, 191, 147, 50], "beach": [530, 320, 65, 24], "ferry": [813, 302, 67, 25], "lounge": [975, 218, 179, 28], "wreck": [1267, 229, 111, 25]},
        "assets": backs(("10-sky.svg",)) + moving[:1] + backs(("16-deck.svg",)) + moving[1:] + backs(("20-houses.svg",)) + things(rows) + backs(("60-lights.svg", "70-front.svg")),
        "walk": {"outline": [[24, 428], [1576, 428], [1590, 500], [1540, 588], [60, 588], [10, 500]],
                 "holes": [box_hole(300, 540, 96), box_hole(1320, 548, 96), box_hole(1214, 450, 110, 8, 6)]},
        "enter": {"box": [96, 440, 90, 20], "room": place(96, 440), "angle": 0},
        "seats": seats,
        "doors": [door("square", "plaza", (28, 236, 104, 406), (66, 432)),
                  door("snaps", "districts/pier/snaps", (184, 252, 260, 406), (222, 432)),
                  door("races", "districts/pier/the_races", (334, 240, 466, 406), (400, 432)),
                  door("beach", "districts/boardwalk/beach", (520, 320, 604, 408), (562, 432)),
                  door("ferry", "later", (800, 296, 892, 408), (846, 432)),
                  door("lounge", "districts/boardwalk/starlight_lounge", (1026, 254, 1102, 406), (1064, 432)),
                  door("wreck", "districts/pier/shipwreck", (1284, 262, 1360, 406), (1322, 432)),
                  door("toy", "voririzezor", (1506, 274, 1562, 406), (1530, 432), last=True)],
        "ambience": "pier", "sounds": ["planks", "ropes", "gulls", "far accordion"]})


def draw():
    for part in (back, ferry, deck, houses, gulls, pots, lights, front, layout):
        part()
