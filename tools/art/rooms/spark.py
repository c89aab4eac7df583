"""Draws Spark Lane: a street of radios, lamps and wires, with a tram that waits and a piano in the ground."""
from art.rooms.common import *

ROOM = "world/spark/"
BLUE, PETROL, PLUM, SKY = "#5A63B8", "#2F7F98", "#A8568E", "#6FCBF2"


def neon(a, d, c, w=4):
    """A tube that glows."""
    a.stroke(d, c, w * 3.6, opacity=.16, pointer_events="none")
    a.stroke(d, c, w * 2, opacity=.28, pointer_events="none")
    a.stroke(d, c, w)
    a.stroke(d, mix(c, "#FFFFFF", .75), w * .36)


def city():
    a = Art(0, 0, W, 440, 5)
    r = a.r
    a.path("M430 330Q560 262 690 290T930 270T1170 300V404H430Z", "#C0628E")
    for x, w, y, c in ((500, 60, 214, "#8A4C92"), (566, 44, 170, "#9A5A98"), (616, 66, 238, "#7E4690"), (690, 40, 196, "#93559A"), (736, 74, 250, "#834A92"),
                       (820, 46, 184, "#97589A"), (872, 62, 232, "#7E4690"), (940, 50, 160, "#8F5298"), (996, 70, 222, "#834A92"), (1070, 52, 190, "#8A4C92")):
        a.rect(x, y, w, 210, a.lin((0, c), (1, mix(c, "#E87C86", .4))), r=3)
        a.rect(x + w * .74, y, w * .26, 210, shade(c, .22), opacity=.5)
        a.rect(x - 2, y, w + 4, 5, lit(c, .25), r=2)
        for i in range(int(w // 14)):
            for j in range(9):
                if r.random() < .5:
                    a.rect(x + 6 + i * 14, y + 14 + j * 20, 6, 9, r.choice(["#FFD890", "#FFC978", "#9DF3E6", "#FFB0D6"]), r=1.5, opacity=.9)
    for x, y, c in ((588, 170, ROSE), (965, 160, GEM), (842, 184, GOLD)):   # masts that talk to each other
        a.stroke(f"M{x} {y}V{y - 46}M{x - 7} {y - 12}H{x + 7}M{x - 5} {y - 26}H{x + 5}", "#5E3A7C", 2.4)
        a.glow(x, y - 48, 26, None, c, .8)
        a.circ(x, y - 48, 3.4, lit(c, .5))
    a.rect(430, 372, 740, 36, "#5A3B80")
    a.rect(430, 368, 740, 7, "#E2A899", r=2)
    for x in range(438, 1166, 18):
        a.rect(x, 376, 5, 26, "#A9698C", r=2)
    a.save(ROOM + "12-city.svg")


def radio(a, x, y, w, c, kind=0):
    """Stands with its foot at y; x is its left."""
    h = w * (.66, .9, .6)[kind]
    if kind == 1:
        a.path(f"M{x} {y}V{y - h * .5}Q{x} {y - h} {x + w / 2} {y - h}Q{x + w} {y - h} {x + w} {y - h * .5}V{y}Z", a.lin((0, lit(c, .25)), (1, shade(c, .15))))
        a.circ(x + w / 2, y - h * .62, w * .27, "#FFF0DC")
        a.circ(x + w / 2, y - h * .62, w * .18, shade(c, .3))
        a.rect(x + w * .2, y - h * .27, w * .6, h * .11, "#FFD27A", r=1.5)
    else:
        a.rect(x, y - h, w, h, a.lin((0, lit(c, .25)), (1, shade(c, .15))), r=w * .12)
        a.rect(x + w * .08, y - h * .86, w * .5, h * .7, "#FFF0DC", r=w * .06)
        for k in range(4):
            a.rect(x + w * .14, y - h * (.76 - .16 * k), w * .38, h * .06, shade(c, .35), r=.8)
        a.rect(x + w * .64, y - h * .8, w * .28, h * .24, "#FFD27A", r=1.5)
        a.circ(x + w * .78, y - h * .28, w * .09, "#FFF0DC")
        if kind == 2:
            a.stroke(f"M{x + w * .84} {y - h}l{w * .16} {-h * .5}", "#DFE8F2", 1.6)


def bulb_lamp(a, x, y, c, h=26):
    """A table lamp, lit."""
    a.glow(x, y - h * .7, h * 1.3, None, lit(c, .4), .6)
    a.rect(x - 1.2, y - h * .6, 2.4, h * .6, GOLD_D)
    a.ell(x, y - 1, h * .24, 2, GOLD_D)
    a.path(f"M{x - h * .36:.1f} {y - h * .5:.1f}L{x - h * .2:.1f} {y - h:.1f}H{x + h * .2:.1f}L{x + h * .36:.1f} {y - h * .5:.1f}Z", a.lin((0, c), (1, lit(c, .7))))


def left():
    a = Art(0, 0, W, 440, 11)
    r = a.r
    # Bolt & Daughter: everything that hums.
    wall(a, -6, 46, 312, 360, PETROL)
    a.rect(-10, 38, 322, 12, "#FFE0C0", r=3)
    a.rect(-6, 49, 312, 5, "#8A5C86", r=2)
    for x, on in ((36, True), (126, False), (216, True)):
        window(a, x, 78, 52, 66, "flat", frame="#FFE0C0", on=on)
    a.path("M230 144v-18q0 -9 12 -9t12 9v18Z", "#7A4A5C")      # the daughter, and the latest one
    a.circ(242, 108, 6, "#7A4A5C")
    a.rect(52, 118, 20, 16, "#7A4A5C", r=4)
    a.rect(55, 134, 14, 10, "#7A4A5C")
    a.stroke("M62 118v-8", "#7A4A5C", 2)
    a.circ(62, 108, 2.6, ROSE)
    a.rect(-6, 168, 312, 8, "#FFE0C0", r=3)
    a.rect(10, 178, 284, 228, a.lin((0, "#1F2C5E"), (1, "#2A4A78")))
    a.rect(22, 184, 260, 38, "#271A4A", r=9)
    a.text(158, 211, "Bolt &amp; Daughter", 24, "#FFE1A0", 900)
    a.path(icon_bolt(38, 203, 11), GOLD)
    a.path(icon_bolt(270, 203, 11), GOLD)
    a.glow(116, 310, 150, 110, GLOW, .55)
    a.rect(20, 236, 196, 134, "#FFE0C0", r=6)
    a.rect(26, 242, 184, 122, a.lin((0, "#FFF0C0"), (.6, "#FFC873"), (1, "#EF9656")), r=3)
    for y in (286, 326):
        a.rect(26, y, 184, 4, "#A85A4A")
    radio(a, 32, 286, 38, "#C2503F")
    bulb_lamp(a, 84, 286, "#4EB5AC", 30)
    radio(a, 98, 286, 30, "#7D64B8", 1)
    bulb_lamp(a, 144, 286, "#F2738F", 26)
    radio(a, 160, 286, 42, "#2F8A8E", 2)
    radio(a, 32, 326, 28, "#E0A040", 1)
    bulb_lamp(a, 74, 326, "#FF7A59", 28)
    radio(a, 90, 326, 44, "#B8385F", 2)
    bulb_lamp(a, 148, 326, "#A98BF0", 25)
    radio(a, 164, 326, 38, "#4E7BC9")
    # A robot in the window pretends to be for sale.
    a.rect(100, 338, 40, 26, "#DFE8F2", r=6)
    a.rect(104, 350, 32, 14, "#B9C6DC", r=3)
    a.circ(120, 356, 4, CORAL)
    a.rect(104, 331, 32, 2, "#8FA0BE")
    a.rect(102, 330, 36, 6, "#B9C6DC", r=3)
    radio(a, 34, 364, 46, "#5E8F4A", 0)
    radio(a, 154, 364, 30, "#D9705A", 1)
    bulb_lamp(a, 196, 364, "#FFC547", 26)
    a.path("M40 364L92 242h20L62 364ZM76 364L126 242h8L84 364Z", "#FFFFFF", opacity=.18)
    a.rect(14, 366, 208, 8, "#FFE0C0", r=3)
    a.rect(228, 244, 62, 162, "#FFE0C0", r=6)
    a.rect(234, 250, 50, 156, "#B8473F", r=4)
    a.rect(241, 258, 36, 74, a.lin((0, "#FFE7A3"), (1, "#FFB45A")), r=6)
    a.rect(241, 344, 36, 50, "#96343B", r=4)
    a.circ(278, 340, 3, GOLD_L)
    a.path("M253 332V318Q247 314 250 307Q252 303 256 303V264H262V303Q266 303 268 307Q271 314 265 318V332Z", "#8A4A4C")   # the band is in
    a.rect(231.500, 279, 55, 19, "#271A4A", r=4, transform="rotate(-6 259 288)")
    a.text(259, 293, "GARAGE", 12, "#FFE7B8", 900, transform="rotate(-6 259 288)")
    awning(a, 16, 226, 204, 14, "#35A0B0", "#FFF0D8", 12)
    # The Corner Pocket.
    wall(a, 306, 84, 214, 322, PLUM)
    roof(a, 306, 214, 86, 52, "#4A2F7A")
    for x, on in ((332, True), (388, True), (444, False)):
        window(a, x, 108, 38, 58, frame="#FFE0C0", on=on, box=["#9DF3E6", "#FFF1D6"] if x == 388 else None)
    a.rect(302, 186, 222, 8, "#FFE0C0", r=3)
    a.rect(312, 194, 202, 212, a.lin((0, "#3A1F58"), (1, "#5E2F70")))
    a.rect(320, 200, 186, 40, "#1C1338", r=9)
    neon(a, "M326 206H500V234H326Z", "#F56AB0", 2)
    a.text(413, 226, "The Corner Pocket", 18, "#FFD0E6", 900)
    a.rect(322, 252, 182, 120, "#FFE0C0", r=6)
    a.rect(314, 370, 198, 8, "#FFE0C0", r=3)
    a.rect(320, 382, 186, 18, "#4A2563", r=4)
    lantern(a, 303, 276, .75)
    a.save(ROOM + "20-houses-left.svg")


def icon_bolt(x, y, s):
    return f"M{x + .2 * s:.1f} {y - s}L{x - .6 * s:.1f} {y + .15 * s:.1f}H{x - .05 * s:.1f}L{x - .25 * s:.1f} {y + s}L{x + .6 * s:.1f} {y - .2 * s:.1f}H{x + .05 * s:.1f}Z"


def pool():
    """The table behind the window, to tap. (0, 0): the window's top left."""
    a = Art(0, 0, 170, 108, 3)
    clip = a.clip("M3 0H167Q170 0 170 3V105Q170 108 167 108H3Q0 108 0 105V3Q0 0 3 0Z")
    a.open(clip_path=clip)
    a.rect(0, 0, 170, 108, a.lin((0, "#7A3A6C"), (.6, "#C2607A"), (1, "#8A3F5C")))
    for x in range(6, 170, 22):
        a.rect(x, 0, 9, 70, "#FFD0B0", opacity=.07)
    a.rect(12, 14, 26, 30, GOLD_D, r=2)    # a portrait of the ball
    a.rect(15, 17, 20, 24, "#271A4A", r=1)
    a.circ(25, 29, 7, CORAL)
    a.circ(25, 29, 3.4, "#FFF4DF")
    for k in range(4):      # cues on the wall
        a.rect(140 + 6 * k, 12, 2.2, 42, ("#E8B27A", "#D98A5A", "#FFD9A0", "#C2764A")[k], r=1)
    a.path("M85 16L20 74H150Z", "#FFE8A8", opacity=.32)
    a.stroke("M85 0V12", INK, 2)
    a.path("M62 26Q66 10 85 10T108 26Z", LEAF_D)
    a.path("M62 26Q66 10 85 10Q74 14 70 26Z", LEAF)
    a.ell(85, 26, 23, 3.6, "#FFF6D6")
    # Somebody thinks about the next shot.
    a.path("M118 84Q112 50 124 46Q138 44 142 58L144 84Z", "#4A2F78")
    a.circ(124, 36, 9, "#E8A585")
    a.path("M114 36q-2 -12 11 -11q11 1 9 13q-4 -7 -10 -7t-10 5Z", "#3A1F3C")
    a.stroke("M130 56L112 66", "#4A2F78", 8)
    a.stroke("M146 50L72 71", "#FFD9A0", 2.2)
    # The table.
    a.path("M24 66H146L164 94H6Z", "#8A4632")
    a.path("M31 69H139L153 89H17Z", a.lin((0, "#3FA877"), (1, "#23805A")))
    a.path("M46 69H118L126 89H36Z", "#8FE3A6", opacity=.3)
    a.rect(5, 93, 160, 9, "#6A3028", r=3)
    a.rect(8, 93, 154, 2.6, "#C2764A", r=1.3)
    for x, y in ((31, 69.500), (85, 68.500), (139, 69.500), (18, 89), (85, 90.500), (152, 89)):
        a.ell(x, y, 4.6, 2.6, INK)
    for x, y, c in ((68, 74, "#FFFFFF"), (98, 79, CORAL), (106, 76, GOLD), (107, 82, GEM), (48, 82, ROSE), (116, 79, "#7D64B8")):
        a.ell(x, y + 2.4, 3.8, 1.4, "#145A3C", opacity=.6)
        a.circ(x, y, 3.4, c)
        a.circ(x - 1, y - 1.2, 1.1, "#FFFFFF", opacity=.8)
    a.path("M30 108L74 0h14L46 108Z", "#FFFFFF", opacity=.13)
    a.close()
    a.save(ROOM + "21-pool-table.svg")


def right():
    a = Art(0, 0, W, 440, 17)
    # Radio Firefly: on air all night.
    wall(a, 1350, 112, 260, 294, BLUE)
    a.rect(1350, 102, 260, 13, "#FFE0C0", r=3)
    a.rect(1350, 114, 260, 5, "#4A3A86", r=2)
    a.stroke("M1462 102L1484 -6M1506 102L1484 -6M1466 82H1502M1471 56H1497M1476 30H1492M1468 82L1497 56M1500 82L1471 56M1472 56L1492 30M1496 56L1476 30", "#9A86D0", 3)
    for k, op in ((0, .9), (1, .6), (2, .32)):
        for s in (-1, 1):
            a.stroke(f"M{1484 + s * (16 + 15 * k)} {26 - 8 * k}q{s * (9 + 3 * k)} {16 + 8 * k} 0 {32 + 16 * k}", GEM, 3.4, opacity=op)
    a.rect(1382, 128, 212, 42, "#1C1338", r=10)
    a.text(1500, 157, "Radio Firefly", 22, "#FFE9A0", 900)
    a.glow(1408, 150, 40, None, "#E2F08A", .8)
    a.ell(1410, 153, 9, 6, "#FFF6B0", transform="rotate(-24 1410 153)")
    a.ell(1401, 157, 6, 4.6, "#7A5A3C", transform="rotate(-24 1401 157)")
    a.path("M1404 150q-2 -14 9 -14q4 6 -4 14Z", "#C7E8F5", opacity=.9)
    a.glow(1476, 270, 130, 90, GLOW, .5)
    a.rect(1386, 196, 178, 142, "#FFE0C0", r=8)
    a.rect(1393, 203, 164, 128, a.lin((0, "#FFE7A3"), (.55, "#F7A862"), (1, "#C2607A")), r=4)
    for k in range(6):       # records, and somebody who means every song
        a.rect(1400 + 7 * k, 212, 5, 30, ("#C2503F", "#7E3B75", "#2F8A8E")[k % 3], r=1)
    a.rect(1396, 242, 50, 4, "#8A4A4C")
    a.path("M1456 331Q1452 282 1476 276Q1500 276 1506 300L1512 331Z", "#4A2F78")
    a.circ(1478, 256, 16, "#D99472")
    a.path("M1461 258Q1458 236 1478 236Q1499 236 1496 258Q1492 246 1478 246T1461 258Z", "#3A1F3C")
    a.stroke("M1461 258Q1458 232 1478 232T1496 258", "#FF7A59", 4)
    a.rect(1456, 252, 8, 15, CORAL, r=4)
    a.rect(1493, 252, 8, 15, CORAL, r=4)
    a.stroke("M1471 257q2 2 4 0M1482 257q2 2 4 0M1474 264q4 4 9 0", "#5A2A3C", 1.6)
    a.stroke("M1448 331V300L1458 280", "#271A4A", 3)
    a.ell(1461, 276, 6, 7.500, "#DFE8F2", transform="rotate(24 1461 276)")
    a.path("M1393 331v-18h164v18Z", "#6A3A5C")
    a.ell(1420, 314, 20, 5, "#271A4A")
    a.ell(1420, 313.500, 6, 1.6, CORAL)
    a.ell(1530, 314, 20, 5, "#271A4A")
    a.ell(1530, 313.500, 6, 1.6, GEM)
    a.path("M1404 331L1452 203h16L1420 331Z", "#FFFFFF", opacity=.14)
    a.rect(1508, 212, 44, 20, "#8A2240", r=5)
    a.glow(1530, 222, 40, 26, ROSE, .55)
    a.text(1530, 226.500, "ON AIR", 12, "#FFE3EA", 900)
    a.rect(1380, 334, 190, 8, "#FFE0C0", r=3)
    a.rect(1388, 350, 174, 46, shade(BLUE, .25), r=5)
    for k in range(7):
        a.circ(1402 + k * 24, 373, 8, shade(BLUE, .45))
        a.circ(1402 + k * 24, 373, 4, shade(BLUE, .62))
    # Flicker House: two films and one snoring cat.
    x0, x1 = 1104, 1352
    wall(a, x0, 52, x1 - x0, 354, "#D9776E")
    a.path(f"M{x0 - 8} 56V44H{x0 + 40}V30H{x0 + 78}V16H{x1 - 78}V30H{x1 - 40}V44H{x1 + 8}V56Z", "#FFE0C0")
    a.rect(x0 - 4, 55, x1 - x0 + 8, 5, "#A8607A", r=2)
    for x in range(x0 + 14, x1 - 10, 25):
        a.rect(x, 64, 9, 100, shade("#D9776E", .2), r=4, opacity=.55)
    neon(a, "M1146 152V84Q1146 72 1158 72H1298Q1310 72 1310 84V152", GEM, 3)
    neon(a, "M1158 152V94Q1158 84 1168 84H1288Q1298 84 1298 94V152", "#F56AB0", 2.4)
    a.glow(1228, 122, 74, 44, GLOW, .5)
    a.circ(1228, 118, 24, "#FFF0C0")      # a reel
    a.circ(1228, 118, 20, "#35245F")
    for k in range(5):
        t = math.tau * k / 5 - math.pi / 2
        a.circ(1228 + 11.5 * math.cos(t), 118 + 11.5 * math.sin(t), 5, "#FFE0A0")
    a.circ(1228, 118, 3, "#FFE0A0")
    a.path("M1094 176H1362L1372 236H1084Z", "#5E1E56")
    a.path("M1094 170H1362L1370 228H1086Z", "#F0614F")
    a.path("M1102 176H1354L1361 222H1095Z", "#FFF4DF")
    a.text(1228, 197, "FLICKER HOUSE", 21, "#8A2240", 900)
    a.text(1228, 215, "THE LONG NAP  ·  NAP II", 13, "#35245F", 900)
    for k in range(22):
        for y, xa, xb in ((173, 1099, 1357), (225, 1091, 1365)):
            a.circ(xa + (xb - xa) * k / 21, y, 2.5, "#FFF7DA" if k % 2 else "#FFCF6A")
    a.glow(1228, 320, 150, 100, GLOW, .55)
    a.rect(1120, 238, 216, 168, a.lin((0, "#5E1E56"), (1, "#8A3A66")), r=3)
    for x in (1186, 1230):
        a.rect(x, 252, 40, 154, "#2F7F88", r=4)
        dark(a, x + 5, 258, 30, 88, 5)
        a.rect(x + 5, 356, 30, 40, "#246570", r=4)
    a.rect(1221, 320, 3, 30, GOLD, r=1.5)
    a.rect(1232, 320, 3, 30, GOLD, r=1.5)
    closed(a, 1228, 298)
    a.rect(1176, 398, 104, 9, "#FFD9B4", r=2)
    for x, c in ((1128, "#3A4C9E"),):    # what is on
        a.rect(x, 258, 42, 64, GOLD_D, r=3)
        a.rect(x + 4, 262, 34, 56, a.lin((0, lit(c, .2)), (1, c)), r=2)
        a.rect(x + 9, 310, 24, 3, "#FFF4DF", r=1.5)
    a.path("M1134 298q3 -15 14 -15t13 11q5 1 2 6h-28Z", "#2A2044")
    a.path("M1138 284l1 -9l7 5Z", "#2A2044")
    a.text(1158, 280, "z", 10, "#FFE7B8", 900)
    a.text(1164, 274, "z", 7, "#FFE7B8", 900)
    a.glow(1313, 296, 60, 56, GLOW, .5)
    a.path(arch(1284, 256, 58, 78), "#FFE0C0")
    a.path(arch(1289, 261, 48, 73), a.lin((0, "#FFF0C0"), (1, "#FFB45A")))
    # The booth; she has gone home, and the cat has seen both films.
    a.rect(1282, 334, 62, 72, "#F0614F", r=5)
    dark(a, 1288, 340, 50, 30, 4)
    a.rect(1278, 328, 70, 9, "#FFE0C0", r=4)
    a.rect(1284, 376, 58, 17, "#35245F", r=4)
    a.text(1313, 389, "TICKETS", 12, "#FFE7B8", 900)
    a.path("M1286 328q-2 -17 18 -19q22 -2 26 9q12 0 10 10Z", "#35294D")
    a.path("M1284 328q-4 -14 9 -15q12 1 9 15Z", "#40325C")
    a.path("M1284 318l1 -11l8 6ZM1296 313l6 -6l1 10Z", "#40325C")
    a.stroke("M1288 321q2 2 4 0M1295 321q2 2 4 0", "#FFE08A", 1.5)
    a.stroke("M1338 327q10 -2 8 9", "#35294D", 5)
    lantern(a, 1352, 290, .7)
    a.save(ROOM + "22-houses-right.svg")


def diner():
    """Tansy's: the end of a dining car that never left."""
    a = Art(0, 0, W, 440, 23)
    x0, x1, y = 986, 1108, 405
    a.glow(1040, 226, 92, 56, ROSE, .45)
    a.rect(1004, 246, 5, 18, "#4A3A78")
    a.rect(1064, 246, 5, 18, "#4A3A78")
    a.rect(988, 196, 98, 54, "#E2395F", r=12)
    a.rect(991, 199, 92, 48, "#271A4A", r=10)
    a.text(1037, 216, "Tansy's", 15, "#FFE9A0", 900)
    a.text(1037, 239, "DINER", 23, "#FF9DBB", 900)
    a.path(f"M{x0} {y}V288Q{x0} 264 {x0 + 24} 264H{x1 - 24}Q{x1} 264 {x1} 288V{y}Z", a.lin((0, "#D9D2F0"), (.4, "#A79CD2"), (1, "#6F61A6")))
    a.path(f"M{x1 - 14} {y}V268Q{x1} 272 {x1} 288V{y}Z", "#2A1656", opacity=.24)
    a.rect(x0 - 4, 259, x1 - x0 + 8, 9, "#FFE0C0", r=4.500)
    a.rect(x0, 348, x1 - x0, 57, a.lin((0, "#D9455A"), (1, "#963052")))
    for x in range(x0 + 6, 1040, 9):
        a.rect(x, 356, 3, 45, "#7E2448", r=1.500, opacity=.5)
    a.rect(x0, 344, x1 - x0, 3.500, GEM)
    a.glow(1018, 314, 40, None, GLOW, .5)
    a.rect(994, 282, 48, 56, "#FFE0C0", r=12)
    a.rect(999, 287, 38, 46, a.lin((0, "#FFE7A3"), (1, "#F79A5E")), r=8)
    a.path("M1006 333Q1005 315 1014 313Q1023 315 1022 333Z", "#8A4152")             # somebody, and a milkshake for two
    a.circ(1014, 307, 6.500, "#8A4152")
    a.path("M1026 321h8l-1.500 12h-5Z", "#FFF4E0")
    a.stroke("M1030 321l3 -8", "#E2395F", 1.600)
    a.circ(1030, 320, 3.400, "#FFD1DE")
    a.rect(991, 334, 54, 6, "#FFE0C0", r=3)
    a.rect(1046, 278, 54, 127, "#FFE0C0", r=10)
    a.rect(1051, 283, 44, 122, a.lin((0, "#38A3A5"), (1, "#246E8C")), r=7)
    a.glow(1073, 312, 34, None, GLOW, .6)
    a.circ(1073, 312, 17, "#FFE0C0")
    a.circ(1073, 312, 13.500, a.lin((0, "#FFE7A3"), (1, "#FFB45A")))
    a.path("M1062 312Q1064 302 1073 302T1084 312Z", "#D9823A")                       # what there is
    a.rect(1061, 313, 24, 3, "#5FA04E", r=1.500)
    a.rect(1062, 316.500, 22, 4.500, "#A8552E", r=2)
    a.rect(1057, 348, 32, 46, "#1F5B78", r=5)
    a.rect(1054, 330, 4, 16, GOLD_L, r=2)
    a.glow(1073, 412, 60, 16, GLOW, .55)
    a.save(ROOM + "23-diner.svg")


def tram():
    """Line 7 stands at its stop with the door open. (0, 0): on the rail, under its middle."""
    a = Art(-220, -250, 440, 262, 6)
    a.ell(0, 2, 206, 8, INK, opacity=.4, pointer_events="none")
    a.glow(0, -100, 250, 100, GLOW, .3)
    for x in (-128, 128):
        a.rect(x - 46, -22, 92, 10, "#3A2763", r=4)
        for d in (-25, 25):
            a.circ(x + d, -11, 12, "#2A1B4C")
            a.circ(x + d, -11, 6, "#8A7AB8")
    body, dark = "#E8604F", "#B13A48"
    a.path("M-204 -24V-132Q-204 -164 -172 -168H172Q204 -164 204 -132V-24Q204 -18 196 -18H-196Q-204 -18 -204 -24Z", a.lin((0, "#FFF0DC"), (.5, "#FFE0C0"), (1, "#E9B694")))
    a.path("M-204 -72H204V-24Q204 -18 196 -18H-196Q-204 -18 -204 -24Z", a.lin((0, body), (1, dark)))
    a.rect(-204, -76, 408, 5, GOLD)
    a.rect(-198, -30, 396, 4, "#FFD9A0", opacity=.6)
    a.path("M-184 -166Q-160 -182 -130 -182H130Q160 -182 184 -166Z", "#4A3A86")
    a.path("M-184 -166Q-160 -182 -130 -182H20Q-90 -176 -120 -166Z", "#7D64B8")
    # Windows: the way home, and who takes it.
    glass = a.lin((0, "#FFF3C8"), (.6, "#FFCE7C"), (1, "#F2A05E"))
    for x, w in ((-190, 44), (-140, 44), (-90, 44), (46, 44), (96, 44), (146, 44)):
        a.rect(x - 3, -153, w + 6, 70, "#B9768F", r=8)
        a.rect(x, -150, w, 64, glass, r=6)
        a.rect(x, -134, w, 2.4, "#B9768F")
    for x, h, c in ((-118, 40, "#9A4B45"), (-76, 34, "#7E3B5C"), (70, 42, "#8A4A4C"), (120, 30, "#9A4B45")):
        a.path(f"M{x - 13} -86q-1 {-h * .6:.0f} 13 {-h * .6:.0f}t13 {h * .6:.0f}Z", c)
        a.circ(x, -86 - h * .78, 8, c)
    a.path("M54 -124q16 -8 32 0Z", "#6A2F4A")      # a hat that needs a seat of its own
    a.rect(-176, -112, 20, 18, "#DFE8F2", r=5)     # the driver
    a.rect(-172, -107, 5, 5, "#35245F", r=2)
    a.rect(-165, -107, 5, 5, "#35245F", r=2)
    a.path("M-178 -112h24l-3 -7h-18Z", "#35245F")
    a.rect(-178, -94, 24, 9, "#5E8FC9", r=3)
    # The door.
    a.rect(-38, -158, 76, 142, "#B9768F", r=7)
    a.rect(-32, -152, 64, 136, a.lin((0, "#FFF6D6"), (1, "#FFC873")), r=4)
    a.rect(-32, -152, 11, 136, "#E8604F", r=3)
    a.rect(21, -152, 11, 136, "#E8604F", r=3)
    a.rect(-30, -146, 7, 66, "#FFE7A3", r=3)
    a.rect(23, -146, 7, 66, "#FFE7A3", r=3)
    a.stroke("M-8 -100V-34M8 -100V-34", GOLD_D, 2.4)
    a.rect(-32, -36, 64, 9, "#C98F78")
    a.rect(-36, -26, 72, 8, "#FFE0C0", r=2)
    a.rect(-32, -12, 64, 7, "#8A7AB8", r=2)
    # Where it goes.
    a.rect(-92, -186, 184, 25, "#1C1338", r=7)
    a.circ(-76, -173.500, 9, GOLD)
    a.text(-76, -169, "7", 13, INK, 900)
    a.text(10, -168.500, "LANTERN SQUARE", 15, "#FFE1A0", 900)
    for x in (-198, 198):
        a.glow(x, -50, 44, None, "#FFF0C0", .8)
        a.circ(x, -50, 7, "#FFFBE6")
    a.text(-114, -40, "SPARK LANE", 16, "#FFE9C8", 900)
    a.path(icon_bolt(120, -46, 15), GOLD)
    a.path(icon_bolt(120, -46, 15), GOLD)
    # The pole, and the sparks that gave the lane its name.
    a.stroke("M120 -182L78 -240", "#2A1B4C", 4)
    a.rect(104, -188, 32, 7, "#2A1B4C", r=3)
    a.circ(78, -241, 5, "#2A1B4C")

    def sparks(k):
        if not k:
            return a.circ(78, -246, 1.5, "#FFF0B8")
        a.glow(78, -245, 24 + 6 * (k % 3), None, "#BFF3FF", .8)
        a.path(sparkle(78, -245, (0, 9, 13, 7, 11)[k]), "#FFFFFF")
        for t in range(4):
            q = -2.7 + .75 * t + .2 * k
            a.circ(78 + (9 + 4 * k) * math.cos(q), -245 + (9 + 4 * k) * math.sin(q) + k * k * .7, 1.7, "#FFE9A0")

    keyframes(a, "sparks", 96, [(1, lambda: sparks(0)), (40, lambda: sparks(1)), (44, lambda: sparks(2)), (48, lambda: sparks(3)), (52, lambda: sparks(0)), (60, lambda: sparks(4)), (64, lambda: sparks(0))])
    a.save(ROOM + "24-tram.svg")


# The piano: seven white keys from F, five black ones between them.
TOP, HIGH, WIDE = 470, 110, 900
WHITE = ("key1", "key3", "key5", "key7", "key8", "key10", "key12")
BLACK = {"key2": 1, "key4": 2, "key6": 3, "key9": 5, "key11": 6}
ORDER = "key2 key4 key6 key9 key11 key1 key3 key5 key7 key8 key10 key12".split()


def across(u, v):
    """A point of the keyboard, u from 0 to 1 along it, v from the far edge to the near one; (0, 0) is its top left."""
    return WIDE / 2 + (u - .5) * WIDE * (.955 + .045 * v), HIGH * v


def quad(u0, u1, v0, v1, r=5):
    (ax, ay), (bx, by), (cx, cy), (dx, dy) = across(u0, v0), across(u1, v0), across(u1, v1), across(u0, v1)
    return (f"M{ax + r:.1f} {ay:.1f}H{bx - r:.1f}Q{bx:.1f} {by:.1f} {bx:.1f} {by + r:.1f}L{cx:.1f} {cy - r:.1f}Q{cx:.1f} {cy:.1f} {cx - r:.1f} {cy:.1f}"
            f"H{dx + r:.1f}Q{dx:.1f} {dy:.1f} {dx:.1f} {dy - r:.1f}L{ax:.1f} {ay + r:.1f}Q{ax:.1f} {ay:.1f} {ax + r:.1f} {ay:.1f}Z")


def key(name, grow=0.0):
    if name in BLACK:
        u = BLACK[name] / 7
        return quad(u - .041 - grow, u + .041 + grow, .03, .56)
    k = WHITE.index(name)
    return quad((k + .022) / 7 - grow, (k + .978) / 7 + grow, .03, .97)


def rounded(points, r=5):
    """A polygon of the keyboard with soft corners."""
    d, count = "", len(points)
    for i, (u, v) in enumerate(points):
        x, y = across(u, v)
        ends = []
        for j in (i - 1, (i + 1) % count):
            px, py = across(*points[j])
            way = math.hypot(px - x, py - y)
            ends.append((x + (px - x) * r / way, y + (py - y) * r / way))
        d += f"{'L' if d else 'M'}{ends[0][0]:.1f} {ends[0][1]:.1f}Q{x:.1f} {y:.1f} {ends[1][0]:.1f} {ends[1][1]:.1f}"
    return d + "Z"


def white(name):
    """Leaves room for its black neighbours: lit white keys lie over them."""
    k = WHITE.index(name)
    u0, u1, v0, v1, notch = (k + .022) / 7, (k + .978) / 7, .03, .97, .585
    points = []
    if k in BLACK.values():
        points += [(u0, notch), (k / 7 + .046, notch), (k / 7 + .046, v0)]
    else:
        points += [(u0, v0)]
    if k + 1 in BLACK.values():
        points += [((k + 1) / 7 - .046, v0), ((k + 1) / 7 - .046, notch), (u1, notch)]
    else:
        points += [(u1, v0)]
    return rounded(points + [(u1, v1), (u0, v1)])


def piano():
    """Keys of pale stone and dark glass, let into the street."""
    a = Art(-20, -14, WIDE + 40, HIGH + 30, 3)
    a.path(quad(-.018, 1.018, -.09, 1.12, 10), "#2A1656", opacity=.5)
    a.path(quad(-.014, 1.014, -.07, 1.07, 9), a.lin((0, "#B9764A"), (1, "#F0B868")))
    a.path(quad(-.005, 1.005, -.015, 1.015, 6), "#2A1B4C")
    ivory = a.lin((0, "#8C74B0"), (1, "#B89CC4"))
    for name in WHITE:
        a.path(key(name), ivory)
    for k in range(7):
        a.path(quad((k + .03) / 7, (k + .97) / 7, .9, .97, 3), "#F0D6DC", opacity=.4)
    for name in BLACK:
        u = BLACK[name] / 7
        a.path(key(name, .003), "#1C1338")
        a.path(key(name), a.lin((0, "#35245F"), (1, "#46317A")))
        a.path(quad(u - .03, u + .03, .46, .53, 2), "#8A74C0", opacity=.6)
    a.save(ROOM + "17-piano.svg")


def keyboard():
    """The same keys, lit. The program shows those on which somebody stands."""
    a = Art(0, 0, WIDE, HIGH, 3)
    tones = dict(zip(ORDER, ("#FF9A7C", "#FFC547", "#8FE3A6", "#6FCBF2", "#E38BF0", "#FF7A59", "#FFA54F", "#FFD24A", "#7BD88A", "#35D0C5", "#6C9BF5", "#B78BF5")))
    a.open(id="keys")
    for name in ORDER:
        c = tones[name]
        a.open(id=name)
        a.path(key(name) if name in BLACK else white(name), a.lin((0, mix(c, "#FFFFFF", .28)), (.6, mix(c, "#FFFFFF", .62)), (1, c)))
        if name in BLACK:
            u = BLACK[name] / 7
            a.path(quad(u - .03, u + .03, .07, .14, 2), "#FFFFFF", opacity=.7)
        else:
            k = WHITE.index(name)
            a.path(quad((k + .07) / 7, (k + .93) / 7, .86, .93, 3), "#FFFFFF", opacity=.8)
        a.close()
    a.close()
    a.save(ROOM + "18-keyboard.svg")


def ground():
    a = Art(0, 380, W, 278, 21)
    a.rect(0, GROUND - 4, W, H - GROUND + 4, a.lin((0, "#8E6496"), (.3, "#66508E"), (1, "#362A66")))
    r = a.r
    y = GROUND + 26
    while y < H:     # long bands of worn stone
        h = 12 + 20 * (y - GROUND) / 254
        one = two = ""
        x = -60 * r.random()
        while x < W:
            x1 = x + r.uniform(110, 240) * scale_at(y)
            d = f"M{x + 1:.0f} {y + 1:.0f}H{x1 - 1:.0f}V{y + h:.0f}H{x + 1:.0f}Z"
            t = r.random()
            if t < .26:
                one += d
            elif t < .5:
                two += d
            x = x1
        a.path(one, "#FFD9C0", opacity=.055)
        a.path(two, "#1C1338", opacity=.1)
        a.rect(0, y, W, 1.2, "#1C1338", opacity=.18)
        y += h
    # The rails.
    a.rect(0, 403, W, 24, "#4A3A78")
    for y in (406, 418):
        a.rect(0, y, W, 4, "#2A1B4C")
        a.rect(0, y, W, 1.8, "#F5C9A8")
    for x, yy, rx, ry, c, op in ((118, 430, 200, 70, GLOW, .6), (413, 428, 130, 54, "#F58FB0", .5), (748, 436, 260, 60, "#FFD9A0", .62), (1228, 432, 190, 74, "#FFB36B", .62), (1476, 430, 160, 60, GLOW, .5),
                                 (800, 540, 560, 110, "#C7A6FF", .16)):
        a.glow(x, yy, rx, ry, c, op)
    a.save(ROOM + "16-ground.svg")


def wires():
    a = Art(0, 0, W, 300, 31)
    # The tram's own wire, and the ones that carry everything else.
    a.stroke("M520 160Q812 182 1104 160", INK, 2.4)
    for x0, y0, x1, y1, sag in ((306, 62, 1104, 74, 40), (306, 70, 1104, 96, 58), (300, 120, 1104, 60, 30), (520, 96, 1104, 112, 34), (-10, 20, 520, 110, 30), (1352, 70, 1610, 40, 18)):
        a.stroke(f"M{x0} {y0}Q{(x0 + x1) / 2} {(y0 + y1) / 2 + 2 * sag} {x1} {y1}", INK, 1.5)
    for x in (520, 1104):
        a.rect(x - 3, 154, 6, 12, "#8CE0D2", r=2)
    lamp_wires(a, (((520, 178), (1104, 174), 40, 33), ((1352, 96), (1610, 84), 10, 36), ((-10, 30), (306, 36), 12, 38)))
    for i, x in enumerate((566, 660, 840, 950, 1040)):     # lamps of many shops, hung out to be looked at
        c = (CORAL, GEM, GOLD, "#F58FB0", "#A98BF0")[i]
        t = (x - 306) / 798
        y = (1 - t) ** 2 * 70 + 2 * t * (1 - t) * 199 + t * t * 96
        a.stroke(f"M{x} {y:.0f}v12", INK, 1.6)
        y += 12
        a.glow(x, y + 14, 46, None, lit(c, .4), .6)
        a.path(f"M{x - 15} {y + 14:.0f}Q{x - 12} {y:.0f} {x} {y:.0f}T{x + 15} {y + 14:.0f}Z", a.lin((0, shade(c, .2)), (1, c)))
        a.ell(x, y + 14, 15, 3.4, "#FFF3CC")
        a.circ(x, y + 16, 4.4, "#FFFDF0")
    a.save(ROOM + "60-wires.svg")


def stop():
    """Where line 7 halts: a sign and a clock that agrees with nobody."""
    a = Art(-40, -230, 80, 245, 3)
    shadow(a, 20, 6)
    a.rect(-4, -178, 8, 180, a.lin((0, IRON_L), (.5, IRON), (1, "#2A1B4C"), across=True))
    a.path("M-14 4Q-12 -8 -6 -12H6Q12 -8 14 4Z", IRON)
    a.glow(0, -194, 70, None, GLOW, .5)
    a.circ(0, -194, 27, GOLD_D)
    a.circ(0, -194, 24, "#FFF4DF")
    a.stroke("M0 -194V-210M0 -194L10 -188", INK, 3)
    for k in range(12):
        a.circ(20 * math.sin(k * math.pi / 6), -194 - 20 * math.cos(k * math.pi / 6), 1.5, INK)
    a.rect(-33, -160, 66, 36, "#2F8A8E", r=7)
    a.rect(-30, -157, 60, 30, "#35A0A5", r=5)
    a.text(0, -136, "TRAM", 17, "#FFF4DF", 900)
    a.rect(-16, -116, 32, 42, "#FFF4DF", r=3)
    for k in range(5):
        a.rect(-12, -110 + 7 * k, 24 - 5 * (k % 2), 2.6, "#A88FC0", r=1.3)
    a.save(ROOM + "50-stop.svg")


def floor_lamp():
    """From the shop's own window; the wire goes back in through the letter box."""
    a = Art(-70, -210, 140, 225, 3)
    a.glow(0, -150, 70, None, GLOW, .7)
    shadow(a, 22, 6)
    a.ell(0, -1, 18, 5, GOLD_D)
    a.rect(-2.6, -140, 5.2, 140, GOLD_D, r=2)
    a.path("M-34 -128L-20 -172H20L34 -128Z", a.lin((0, "#F2738F"), (1, "#FFC0B0")))
    a.path("M-34 -128L-20 -172H-8L-14 -128Z", "#FFF0DC", opacity=.45)
    a.ell(0, -128, 34, 6, "#FFF6D6")
    a.stroke("M12 -124V-104", GOLD, 2)
    a.circ(12, -102, 3, GOLD_L)
    a.save(ROOM + "50-floor-lamp.svg")


def front():
    a = Art(0, 0, W, 658, 33)
    for s, x in ((1, 0), (-1, W)):    # coils and crates, dark, with one small light each
        a.open(transform=f"translate({x} 0) scale({s} 1)")
        a.rect(-10, 566, 92, 100, "#2B1B4C", r=8)
        a.rect(-10, 566, 92, 6, "#6C52AE", r=3)
        a.rect(-4, 582, 76, 62, "#35245F", r=5)
        for k in range(3):
            a.rect(6, 594 + 16 * k, 56, 5, "#5E469A", r=2.5)
        a.rect(76, 612, 74, 54, "#241640", r=7)
        a.rect(76, 612, 74, 5, "#5E469A", r=2.5)
        a.ell(40, 560, 34, 10, "#3A2763")
        for k in range(3):
            a.ell(40, 556 - 7 * k, 34, 9, "none", stroke=("#7A3A5C", "#8F4A66", "#A85A70")[k], stroke_width=6)
        a.glow(112, 598, 38, None, (GEM if s == 1 else CORAL), .7)
        a.path("M102 612V602Q102 590 112 590T122 602V612Z", lit(GEM if s == 1 else CORAL, .5))
        a.rect(98, 608, 28, 6, "#5E469A", r=3)
        a.close()
    a.save(ROOM + "70-front.svg")


def layout():
    rows, seats_ = [], []
    for name, file, x, y, looks, ox in (("armchair1", "50-armchair-right.svg", 96, 486, "right", -16), ("armchair2", "50-armchair-left.svg", 264, 486, "left", 16)):
        rows.append((name, file, x, y, 2, {"cursor": "hand"}))
        seats_.append(seat(x, y, looks, name, ox))
    for name, x, y in (("bench1", 878, 442), ("bench2", 1444, 448)):
        rows.append((name, "50-bench.svg", x, y, 2, {"cursor": "hand"}))
        seats_ += [seat(x + d, y, "front", name, d // 2) for d in (-31, 31)]
    rows += [("lamp", "50-floor-lamp.svg", 180, 470, 0, {}), ("stop", "50-stop.svg", 962, 436, 0, {})]
    assets = backs(("10-sky.svg", "12-city.svg", "16-ground.svg"))
    left_ = 800 - WIDE // 2
    assets.append({"name": "piano", "file": "17-piano.svg", "layer": 17, "coords": "screen", "x": left_, "y": TOP})
    assets.append({"name": "keyboard", "file": "18-keyboard.svg", "layer": 18, "coords": "screen", "x": left_, "y": TOP, "visible": "false"})
    assets += backs(("20-houses-left.svg", "22-houses-right.svg", "23-diner.svg"))
    assets.append({"name": "pool_menu", "file": "21-pool-table.svg", "layer": 21, "coords": "screen", "x": 328, "y": 258, "cursor": "hand"})
    assets.append({"name": "tram", "file": "24-tram.svg", "layer": 24, "coords": "screen", "x": 736, "y": 412, "stopFrame": 0})
    write("spark", {
        "signs": {"square": [644, 226, 184, 25], "garage": [22, 184, 260, 38], "diner": [990, 199, 95, 50], "pool_menu": [321, 202, 182, 35]},
        "startScrollX": 305, "ambience": "street",
        "assets": assets + things(rows) + backs(("60-wires.svg", "70-front.svg")),
        "walk": {"outline": [[20, 430], [1580, 430], [1590, 500], [1560, 588], [40, 588], [10, 500]],
                 "holes": [[[1330 + 44, 432], [1514, 432], [1514, 456], [1374, 456]], [[792, 430], [976, 430], [976, 450], [792, 450]], [[156, 462], [204, 462], [204, 478], [156, 478]]]},
        "enter": {"box": [690, 434, 100, 14], "room": place(690, 434), "angle": 0},
        "seats": seats_,
        "doors": [door("square", "plaza", box(698, 260, 76, 140), (736, 434)),
                  door("garage", "districts/electric_avenue/garage", box(228, 244, 62, 162), (259, 434)), door("diner", "districts/electric_avenue/vinyl", box(1046, 278, 54, 127), (1073, 434))],
        "taps": [{"name": "pool_menu", "target": "pool_menu", "walkTo": [413, 434]}],
        "modules": [{"key": "electricavenue"}],
        "xml": ['<CharacterAnimations><Animation name="piano_001" female_url="i/avatars/animation/piano_001" male_url="i/avatars/animation/piano_001"/></CharacterAnimations>'],
        "effects": {f"key{k}": f"audio/key{k}.mp3" for k in range(1, 13)},
        "sounds": ["wires", "steps", "a radio behind a window"]})


def draw():
    sky_file(ROOM + "10-sky.svg", ((0, "#171443"), (.3, "#35297C"), (.52, "#7A3F96"), (.7, "#D9688C"), (.84, "#FFA884")), (800, 330, 560, 170), (1052, 78),
        ((560, 190, 190, "#D9688C", "#6A3C92"), (860, 214, 210, "#F08A86", "#8C4A94"), (690, 252, 170, "#FFA884", "#C0628E")), stars=140)
    city()
    ground()
    piano()
    keyboard()
    left()
    pool()
    right()
    diner()
    tram()
    wires()
    stop()
    floor_lamp()
    front()
    armchair(1, "#2F8AA0", ROOM + "50-armchair-right.svg")
    armchair(-1, "#D9705A", ROOM + "50-armchair-left.svg")
    borrow("spark", "50-bench.svg")
    layout()
