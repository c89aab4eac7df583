"""The Starlight Lounge above the sea: left an ice rink under the stars, right a dance floor and the DJ's desk. 2400 wide."""
from art.rooms.jobs import *

W, MID = 2400, 1200
ROOM = "world/lounge/"
ICE = (560, 508, 468, 84)          # the rink's middle and half size on the floor
DESK = (1850, 462)
DECK, DECK_D = "#6A3F86", "#3F2768"
BLUE, PINK = "#7FD8F0", "#FF6FA5"


def sky():
    a = Art(0, 0, W, 420, 81)
    r = a.r
    a.rect(0, 0, W, 420, a.lin((0, "#120E38"), (.3, "#2A1E66"), (.55, "#5C3388"), (.72, "#B0588F"), (.8, "#F08E83"), (.81, "#4A3A86"), (1, "#2A2468")))
    # The Milky Way, from the rink to the dance floor.
    for i in range(26):
        t = i / 25
        a.glow(round(60 + 1500 * t), round(270 - 250 * t + r.uniform(-16, 16)), round(r.uniform(90, 150)), round(r.uniform(34, 60)), ("#B79CF0", "#F3B8D8", "#8FB8F0")[i % 3], .15)
    d = ["", "", ""]
    for i in range(420):
        if i < 230:
            t = r.random()
            x, y = 1560 * t, 270 - 250 * t + r.gauss(0, 34)
        else:
            x, y = r.uniform(0, W), 300 * r.random() ** 1.4
        if 0 < y < 318:
            d[i % 3] += icons.circle(round(x, 1), round(y, 1), (.8, 1.2, 1.7)[i % 3])
    for k, o in enumerate((.6, .8, .95)):
        a.path(d[k], ("#D8CCFF", "#FFF1D6", "#FFFFFF")[k], opacity=o)
    for x, y, s in ((250, 96, 8), (640, 70, 6), (930, 120, 7), (1180, 58, 6), (1420, 110, 5), (2140, 72, 8), (2300, 130, 5), (96, 200, 5)):
        a.path(sparkle(x, y, s), "#FFFBE8")
    a.stroke("M300 128L352 108L396 136L452 120M396 136L404 178L372 196", "#C7B6EA", 1.2, opacity=.6)  # the Skate, a local constellation
    for x, y in ((300, 128), (352, 108), (396, 136), (452, 120), (404, 178), (372, 196)):
        a.circ(x, y, 2.8, "#FFFFFF")
    a.glow(1290, 112, 130, None, "#FFE9BF", .4)
    a.path("M1299 70A44 44 0 1 0 1330 132A36.500 36.500 0 0 1 1299 70Z", "#FFF3D2")
    # Sea with the moon's road, islands with their lamps.
    a.path("M0 336Q180 300 330 318T640 336ZM1560 336Q1700 296 1860 312T2240 318T2400 330V338H1560Z", "#5A2F7C")
    a.path("M120 338Q240 318 380 326T560 338ZM1980 338Q2100 306 2230 318T2400 326V340Z", "#42246C")
    for _ in range(70):
        x = r.choice((r.uniform(100, 520), r.uniform(1640, 2380)))
        a.rect(round(x), round(r.uniform(322, 335)), 2.2, 2.6, "#FFDF9E", opacity=.9)
    a.rect(0, 337, W, 83, a.lin((0, "#6A4A98"), (1, "#2A2468")))
    for i in range(26):
        w = r.uniform(16, 74)
        a.rect(round(1300 - w / 2 + r.uniform(-18, 18)), 342 + i * 2.8, round(w), 1.5, "#FFE3B0", r=.7, opacity=round(r.uniform(.4, .85), 2))
    for _ in range(70):
        a.rect(round(r.uniform(0, W)), round(r.uniform(342, 404)), round(r.uniform(14, 60)), 1.4, "#B79CF0", r=.7, opacity=.3)
    a.save(ROOM + "10-sky.svg")


def balustrade(a, x0, x1):
    x = x0
    a.rect(x0, 396, x1 - x0, 12, "#5E4690", r=3)
    while x < x1 - 8:
        a.path(f"M{x + 3} 396q-5 -10 0 -18q3 -5 0 -11h9q-3 6 0 11q5 8 0 18Z", "#9A7FC8")
        a.path(f"M{x + 9} 367h3q-3 6 0 11q5 8 0 18h-4q4 -10 1 -18Z", "#5E4690")
        x += 21
    a.rect(x0, 358, x1 - x0, 10, "#C7B6EA", r=4)
    a.rect(x0, 358, x1 - x0, 3.5, "#ECE4FA", r=1.7)


def back():
    """What stands behind the people: railing, the way in, the cocoa hut, the shell of the stage."""
    a = Art(0, 0, W, 440, 83)
    r = a.r
    balustrade(a, 0, W)
    # The way back to the pier: steps down through an arch of bulbs.
    a.glow(1128, 300, 110, 130, "#FFB08A", .3)
    for x in (1072, 1172):
        a.rect(x, 236, 14, 170, "#46317A", r=4)
        a.rect(x, 236, 5, 170, "#7D64B8", r=2)
    a.path("M1064 250Q1064 176 1129 176T1194 250H1178Q1178 194 1129 194T1080 250Z", "#46317A")
    for k in range(9):
        t = math.pi * (1 + k / 8)
        x, y = round(1129 + 57 * math.cos(t)), round(244 + 60 * math.sin(t))
        a.glow(x, y, 15, None, GLOW, .8)
        a.circ(x, y, 3.6, "#FFF8DC")
    a.rect(1086, 356, 86, 52, "#2A2468")
    for k in range(4):
        a.rect(1086 + k * 3, 364 + 11 * k, 86 - 6 * k, 8, ("#8A6FC0", "#7D5FB0", "#6C52A0", "#5E4690")[3 - k], r=2)
    a.rect(1100, 206, 58, 36, "#35245F", r=10)
    a.rect(1102, 208, 54, 32, "#46317A", r=8)
    put(a, "W M-15 3Q-9 -9 -1 -3Q8 -10 16 -3Q7 -4 1 4Q-6 8 -15 3Z|G M-15 3l-5 1l4 2Z|X o(-10,2,1.200)", 1129, 224)
    # The cocoa hut.
    a.glow(196, 330, 170, 110, GLOW, .5)
    a.rect(112, 250, 168, 156, a.lin((0, "#8E4A5C"), (1, "#5E2F58")), r=5)
    for x in range(126, 276, 22):
        a.rect(x, 252, 1.6, 152, "#3A1846", opacity=.35)
    a.rect(128, 268, 136, 74, a.lin((0, "#FFC98A"), (1, "#E8926F")), r=6)
    a.rect(128, 300, 136, 5, "#A8583F")
    for i, x in enumerate(range(138, 262, 19)):
        c = (CREAM, CORAL, "#8CD9CF")[i % 3]
        a.path(f"M{x} 289h12v8q0 3 -3 3h-6q-3 0 -3 -3Z", c)
        if i % 2:
            a.path(f"M{x - 1} 326h14l-2 14h-10Z", "#A8583F")
            a.path(f"M{x - 1} 326q7 -9 14 0Z", "#FFFAF0")
    a.rect(116, 340, 160, 10, "#F0C08A", r=4)
    a.rect(120, 348, 152, 4, "#7A3F4A", r=2)
    for i in range(9):
        x = 98 + i * 21.8
        c = ("#5CB8D8", "#FFF4E6")[i % 2]
        a.path(f"M{108 + i * 19.6:.1f} 216h19.600L{x + 21.8:.1f} 250H{x:.1f}Z", a.lin((0, shade(c, .3)), (1, c)))
        a.path(f"M{x:.1f} 250h21.800v5a10.900 9 0 0 1 -21.800 0Z", shade(c, .12))
    a.path("M104 220Q130 196 160 210Q190 192 222 208Q262 196 284 220Q250 226 220 220T160 222T104 220Z", "#F4F0FF")  # snow, carried up from the rink
    # Shell of the stage: it throws the music at the sea and back.
    x0, y0 = 1850, 404
    a.glow(x0, 250, 330, 210, PINK, .3)
    for k, (rx, ry, c) in enumerate(((262, 262, "#5A2F86"), (232, 236, "#7A3F96"), (202, 210, "#9E4F9C"), (172, 184, "#C8608E"), (142, 158, "#EE7F84"))):
        a.path(f"M{x0 - rx} {y0}V{y0 - ry * .42:.0f}A{rx} {ry * .58:.0f} 0 0 1 {x0 + rx} {y0 - ry * .42:.0f}V{y0}Z", c)
        for q in range(13):
            t = math.pi * (1 + q / 12)
            x, y = round(x0 + (rx - 15) * math.cos(t)), round(y0 - ry * .42 + (ry * .58 - 13) * math.sin(t))
            if k % 2 == 0:
                a.circ(x, y, 7, GLOW, opacity=.3)
                a.circ(x, y, 3, "#FFF8DC")
    a.path(f"M{x0 - 112} {y0}V{y0 - 56}A112 76 0 0 1 {x0 + 112} {y0 - 56}V{y0}Z", a.lin((0, "#FFB07C"), (1, "#C8608E")))
    for s in (-1, 1):  # speakers
        for i, (y, h) in enumerate(((404, 92), (312, 66))):
            w = (78, 62)[i]
            x = x0 + s * 216
            a.rect(x - w / 2, y - h, w, h, ("#2A1F5C", "#33266C")[i], r=6)
            a.rect(x - w / 2, y - h, w, 4, "#6C52AE", r=2)
            q = (27, 20)[i]
            a.circ(x, y - h / 2, q + 3, "#6C52AE")
            a.circ(x, y - h / 2, q, "#1C1338")
            a.circ(x, y - h / 2, q * .42, PINK if s < 0 else BLUE)
    a.save(ROOM + "14-back.svg")


def outline(cx, cy, rx, ry, k=1.0):
    """The rink as seen: round at its ends, straight between."""
    rx, ry = rx * k, ry * k
    c = rx * .52
    return f"M{cx - c:.1f} {cy - ry:.1f}H{cx + c:.1f}C{cx + rx:.1f} {cy - ry:.1f} {cx + rx * 1.06:.1f} {cy + ry:.1f} {cx + c * 1.1:.1f} {cy + ry:.1f}H{cx - c * 1.1:.1f}C{cx - rx * 1.06:.1f} {cy + ry:.1f} {cx - rx:.1f} {cy - ry:.1f} {cx - c:.1f} {cy - ry:.1f}Z"


def bend(t):
    """A point of the rink's right end, from its upper corner on: how far from the middle, and how far down."""
    cx, cy, rx, ry = ICE
    c, s = rx * .52, 1 - t
    return s ** 3 * c + 3 * s * s * t * rx + 3 * s * t * t * rx * 1.06 + t ** 3 * c * 1.1, cy + ry * (3 * s * t * t + t ** 3 - s ** 3 - 3 * s * s * t)


def floor():
    a = Art(0, 380, W, 278, 85)
    r = a.r
    a.rect(0, GROUND, W, 254, a.lin((0, "#8A5590"), (.4, "#6A3F80"), (1, "#34225E")))
    near, far, rows = 1 / 758, 1 / 504, 12
    ys = [1 / (far + (near - far) * i / rows) - 100 for i in range(rows + 1)]
    d = ["", ""]
    for i in range(rows):  # planks towards the sea
        for j in range(-26, 26):
            if r.random() < .3:
                k0, k1 = (ys[i] + 100) / 758, (ys[i + 1] + 100) / 758
                d[r.random() < .5] += f"M{MID + 56 * j * k0:.0f} {ys[i]:.0f}L{MID + 56 * (j + 1) * k0:.0f} {ys[i]:.0f}L{MID + 56 * (j + 1) * k1:.0f} {ys[i + 1]:.0f}L{MID + 56 * j * k1:.0f} {ys[i + 1]:.0f}Z"
    a.path(d[0], "#FFC48A", opacity=.1)
    a.path(d[1], "#241246", opacity=.16)
    a.stroke("".join(f"M{MID + 56 * j * 504 / 758:.0f} 404L{MID + 56 * j} 658" for j in range(-32, 33)), "#2A1650", 1.2, opacity=.35)
    cx, cy, rx, ry = ICE
    a.glow(cx, cy, rx * 1.25, ry * 1.7, BLUE, .35)
    a.path(outline(cx, cy + 7, rx + 16, ry + 9), "#2A1650", opacity=.5)
    a.path(outline(cx, cy, rx + 16, ry + 9), "#F4F0FF")
    a.path(outline(cx, cy + 2, rx + 6, ry + 3), "#A9A6E0")
    ice = outline(*ICE)
    a.path(ice, a.lin((0, "#8FC4E8"), (.5, "#BFE6F4"), (1, "#7FA6DC")))
    a.open(clip_path=a.clip(ice))
    for x, w, c, o in ((300, 120, "#FFFFFF", .2), (430, 40, "#FFFFFF", .25), (760, 160, "#FFFFFF", .16), (640, 70, "#C8A6F0", .3)):
        a.path(f"M{x} 424h{w}l-70 170h{-w}Z", c, opacity=o)
    for x, y, s in ((360, 470, 5), (520, 450, 4), (700, 540, 6), (830, 470, 5), (250, 530, 4), (600, 500, 4)):  # stars, seen twice
        a.path(sparkle(x, y, s), "#FFFFFF", opacity=.8)
    lines = "M220 500Q380 430 560 500T900 500M300 560Q480 590 640 540T860 450M420 452Q300 520 470 548Q620 560 560 500Q500 452 430 500M720 470a60 16 0 1 0 90 20"
    a.stroke(lines, "#FFFFFF", 2, opacity=.65)
    a.stroke(lines, "#6F8FD0", 1, opacity=.5, transform="translate(2 2)")
    a.close()
    # The dance floor: panes of light in true perspective.
    colours = ("#FF6FA5", "#FFB04A", "#5FD6CC", "#A27BE0", "#FF7A59", "#7FD8F0")
    rows, cols, k0, k1 = 4, 9, 1 / 574, 1 / 690
    ys = [1 / (k0 + (k1 - k0) * i / rows) - 100 for i in range(rows + 1)]
    at = lambda j, y: MID + (650 + (j - cols / 2) * 96) * (y + 100) / 650  # noqa: E731
    a.glow(at(cols / 2, 530), 532, 560, 100, PINK, .4)
    a.path(f"M{at(-.12, ys[0] - 5):.0f} {ys[0] - 5:.0f}L{at(cols + .12, ys[0] - 5):.0f} {ys[0] - 5:.0f}L{at(cols + .12, ys[-1] + 6):.0f} {ys[-1] + 6:.0f}L{at(-.12, ys[-1] + 6):.0f} {ys[-1] + 6:.0f}Z", "#241650")
    for i in range(rows):
        for j in range(cols):
            c = colours[(i * 2 + j * 5 + i * j) % 6]
            y0, y1 = ys[i] + 1.5, ys[i + 1] - 1.5
            a.path(f"M{at(j + .03, y0):.1f} {y0:.1f}L{at(j + .97, y0):.1f} {y0:.1f}L{at(j + .97, y1):.1f} {y1:.1f}L{at(j + .03, y1):.1f} {y1:.1f}Z", mix(c, "#3A2470", (.42, .62, .52)[(i + j) % 3]))
    light_on_floor(a, *((196, 446, 170, 46, GLOW, .5), (1129, 446, 120, 44, "#FFB08A", .45)))
    a.save(ROOM + "16-floor.svg")


def panes():
    """Some panes light up with the beat: 48 frames."""
    a = Art(0, 0, W, 658)
    rows, cols, k0, k1 = 4, 9, 1 / 574, 1 / 690
    ys = [1 / (k0 + (k1 - k0) * i / rows) - 100 for i in range(rows + 1)]
    at = lambda j, y: MID + (650 + (j - cols / 2) * 96) * (y + 100) / 650  # noqa: E731
    a.open(id="panes", data_frames=48)
    for k in range(4):
        a.open(data_frame=1 + 12 * k, **({"display": "none"} if k else {}))
        d = ["", ""]
        for i in range(rows):
            for j in range(cols):
                if (i * 3 + j * 2 + k) % 4 == 0:
                    y0, y1 = ys[i] + 1.5, ys[i + 1] - 1.5
                    d[(i + j + k) % 2] += f"M{at(j + .03, y0):.0f} {y0:.0f}L{at(j + .97, y0):.0f} {y0:.0f}L{at(j + .97, y1):.0f} {y1:.0f}L{at(j + .03, y1):.0f} {y1:.0f}Z"
        a.path(d[0], "#FFD0A0", opacity=.42)
        a.path(d[1], "#FF9AD0", opacity=.42)
        a.close()
    a.close()
    a.save(ROOM + "17-panes.svg")


def desk():
    """Raised by 40: whoever plays stands on it. 300 wide."""
    a = Art(-190, -150, 380, 170, 3)
    a.ell(0, 4, 176, 13, INK, opacity=.35, pointer_events="none")
    a.path("M-160 4V-30H160V4Z", "#2A1F5C")
    a.rect(-166, -38, 332, 10, "#8A6FC0", r=4)
    for x in range(-150, 151, 25):
        a.circ(x, -14, 9, GLOW, opacity=.25)
        a.circ(x, -14, 4, "#FFF3C8")
    a.path("M-126 -38L-138 -112H138L126 -38Z", a.lin((0, "#5E469A"), (1, "#35245F")))
    a.path("M92 -112H138L126 -38H84Z", "#271A4A", opacity=.5)
    a.glow(0, -74, 90, 36, PINK, .5)
    for i in range(17):  # the sea, as the music draws it
        h = (8, 14, 24, 34, 22, 12, 20, 36, 42, 30, 18, 26, 38, 24, 14, 18, 9)[i]
        a.rect(-92 + i * 11, -74 - h / 2, 6, h, (PINK, "#FFB04A", BLUE)[i % 3], r=3)
    a.rect(-148, -122, 296, 13, "#C7B6EA", r=6)
    a.rect(-142, -121, 284, 4, "#FFFFFF", r=2, opacity=.8)
    a.save(ROOM + "50-desk.svg")


def records():
    """Two records turn. 140 x 40, 40 frames."""
    a = Art(0, 0, 140, 40)
    a.rect(1, 22, 138, 16, "#271A4A", r=6)
    a.rect(1, 20, 138, 14, "#6C52AE", r=6)
    a.rect(60, 21, 20, 12, "#35245F", r=3)
    for i, c in enumerate((CORAL, GEM, GOLD)):
        a.rect(63 + 5 * i, 23 + (i * 3) % 6, 3.6, 4, c, r=1)
    for x in (30, 110):
        a.ell(x, 19, 27, 10.5, INK)
        a.ell(x, 17.5, 27, 10.5, "#241650")
        for q in (22, 17):
            a.ell(x, 17.5, q, q * .39, "none", stroke="#6C52AE", stroke_width=1)
    a.open(id="records", data_frames=40)
    for k in range(10):
        a.open(data_frame=1 + 4 * k, **({"display": "none"} if k else {}))
        t = math.tau * k / 10
        for x, c in ((30, PINK), (110, BLUE)):
            for q in (0, math.pi):  # light on the grooves stays, the label turns
                a.path(f"M{x} 17.500L{x + 25 * math.cos(t + q - .2):.1f} {17.5 + 9.8 * math.sin(t + q - .2):.1f}L{x + 25 * math.cos(t + q + .2):.1f} {17.5 + 9.8 * math.sin(t + q + .2):.1f}Z", "#C7B6EA", opacity=.35)
            a.ell(x, 17.5, 10, 4, c)
            a.ell(round(x + 6 * math.cos(t), 1), round(17.5 + 2.3 * math.sin(t), 1), 2.2, 1.1, "#FFFDF6")
            a.ell(x, 17.3, 1.8, .9, INK)
        a.close()
    a.close()
    for x in (52, 132):
        a.stroke(f"M{x + 4} 6L{x - 8} 15", "#DFE8F2", 2.4)
        a.circ(x + 4, 6, 3, "#B9C3D6")
    a.save(ROOM + "50-records.svg")


def robot():
    """Guards the ice, and is polite about it: it lifts its hat. 110 x 160, (0, 0) between its feet."""
    a = Art(-55, -160, 110, 166)
    shadow(a, 34, 8)
    body = a.lin((0, "#E6F4FA"), (.5, "#A9CDE4"), (1, "#6F8FC0"), across=True)
    for x in (-14, 14):  # it wears skates itself
        a.rect(x - 4, -26, 8, 16, "#6F7FB0")
        a.path(f"M{x - 10} -2V-12Q{x - 10} -16 {x - 4} -16H{x + 4}Q{x + 11} -14 {x + 13} -5V-2Z", CORAL)
        a.stroke(f"M{x - 11} 2H{x + 14}Q{x + 17} 2 {x + 17} -1", "#F2F6FC", 2.6)
    a.path("M-28 -26V-62Q-28 -74 -16 -74H16Q28 -74 28 -62V-26Q28 -20 20 -20H-20Q-28 -20 -28 -26Z", body)
    a.rect(-17, -62, 34, 22, "#35245F", r=5)
    a.path(icons.star(0, -51, 8), GOLD)
    a.path("M-30 -70Q0 -58 30 -70L32 -80Q0 -88 -32 -80Z", "#E2395F")  # a scarf: one never knows
    a.path("M14 -66L24 -36L12 -38L8 -64Z", "#C42C50")
    a.stroke("M-28 -58Q-44 -52 -42 -36", "#8FA8D0", 7)
    a.circ(-42, -33, 6, "#E6F4FA")
    a.path("M-26 -84V-104Q-26 -118 -12 -118H12Q26 -118 26 -104V-84Q26 -76 18 -76H-18Q-26 -76 -26 -84Z", body)
    a.rect(-20, -110, 40, 24, "#271A4A", r=9)
    for x in (-9, 9):
        a.glow(x, -99, 10, None, BLUE, .7)
        a.ell(x, -99, 4, 5, "#BFF6FF")
    a.stroke("M-6 -90.500Q0 -87 6 -90.500", "#BFF6FF", 2)
    a.defs.append('<symbol id="hat" overflow="visible"><rect x="-27" y="-5" width="54" height="7" rx="3.500" fill="#2A1F5C"/><path d="M-16 -5L-18 -30H18L16 -5Z" fill="#46317A"/><path d="M7 -30H18L16 -5H8Z" fill="#2A1F5C"/><rect x="-16.500" y="-12" width="33" height="7" fill="#FFC547"/></symbol>')
    a.defs.append('<symbol id="arm" overflow="visible"><path d="M0 0V-26" stroke="#8FA8D0" stroke-width="7" stroke-linecap="round"/><circle cy="-30" r="6" fill="#E6F4FA"/></symbol>')
    a.open(id="greeting", data_frames=150)
    for i, (f, hx, hy, ht, arm, s) in enumerate(((1, 0, -116, 0, 150, 1), (60, 0, -116, 0, 150, 1), (72, 3, -118, 3, 2, 1.5), (84, 14, -128, 16, 8, 1.75), (100, 16, -129, 20, 9, 1.78), (112, 3, -118, 3, 2, 1.5), (124, 0, -116, 0, 150, 1), (150, 0, -116, 0, 150, 1))):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        a.open(data_name="arm", transform=f"translate(28 -60) rotate({arm}) scale(1 {s})")
        a.raw('<use href="#arm"/>')
        a.close()
        a.open(data_name="hat", transform=f"translate({hx} {hy}) rotate({ht})")
        a.raw('<use href="#hat"/>')
        a.close()
        a.close()
    a.close()
    a.save(ROOM + "50-robot.svg")


def kettle():
    """Cocoa for who skates: a kettle over a small fire, 90 wide."""
    a = Art(-60, -112, 120, 124, 5)
    a.glow(0, -26, 74, 50, "#FF9A4A", .6)
    shadow(a, 42, 9)
    a.stroke("M-36 2L-6 -98M36 2L6 -98", "#46317A", 5)
    a.stroke("M0 -96V-70", "#8A6FC0", 3)
    a.open(id="fire", data_frames=18)
    for k in range(3):
        a.open(data_frame=1 + 6 * k, **({"display": "none"} if k else {}))
        for w, h, c in ((18, 26, "#FF7A3D"), (11, 18, "#FFB04A"), (5, 10, "#FFF3B8")):
            s = (0, 3, -3)[k]
            a.path(f"M{-w} -2Q{-w - 2} {-h * .5:.0f} {s} {-h}Q{w + 2} {-h * .5:.0f} {w} -2Q0 4 {-w} -2Z", c)
        a.close()
    a.close()
    a.rect(-22, -4, 44, 7, "#6B3548", r=3.5, transform="rotate(5)")
    a.path("M-30 -62H30Q32 -30 14 -28H-14Q-32 -30 -30 -62Z", a.lin((0, "#E86F62"), (1, "#A8364B")))
    a.path("M14 -62H30Q32 -30 14 -28H6Q20 -36 14 -62Z", "#7E2444", opacity=.55)
    a.ell(0, -62, 30, 7, "#F0A08A")
    a.ell(0, -61.5, 26, 5.4, "#6B3528")
    for x, y in ((-12, -62), (-2, -60), (9, -63), (16, -60.5)):
        a.rect(x - 3.5, y - 3, 7, 5, "#FFFAF0", r=2)
    a.stroke("M-30 -60Q0 -88 30 -60", "#46317A", 3)
    for x in (-10, 2, 12):
        a.stroke(f"M{x} -72q-5 -6 0 -11t0 -11", "#FFF6EA", 2.6, opacity=.55)
    a.save(ROOM + "50-kettle.svg")


def lounger(turn, file, c):
    """A shell-backed seat, 44 high; who sits on it looks right when turn is 1."""
    a = Art(-48, -110, 96, 122)
    a.ell(0, 2, 38, 8, INK, opacity=.35, pointer_events="none")
    a.open(transform=f"scale({turn} 1)")
    for x in (-22, 20):
        a.rect(x, -14, 5, 16, "#2A1650", r=2)
    a.path("M-8 -30L-34 -44Q-46 -74 -32 -96Q-20 -106 -10 -94Q0 -74 -2 -36Z", a.lin((0, lit(c, .35)), (1, shade(c, .15))))
    a.stroke("M-10 -36L-34 -64M-9 -38L-30 -88M-7 -40L-16 -96", shade(c, .3), 2.4)
    a.path("M-34 -40Q-30 -46 -20 -46H26Q36 -46 36 -37T28 -28H-24Q-34 -30 -34 -40Z", lit(c, .3))
    a.path("M-34 -38Q-32 -30 -24 -30H28Q35 -31 36 -37Q36 -14 22 -12H-22Q-34 -16 -34 -38Z", shade(c, .18))
    a.close()
    a.save(file)


def little_table():
    a = Art(-44, -92, 88, 104, 3)
    a.glow(0, -70, 44, None, GLOW, .75)
    shadow(a, 26)
    a.path("M-15 2Q-4 -2 -3 -10V-46H3V-10Q4 -2 15 2Z", "#8A6FC0")
    a.path("M-32 -52V-48A32 8.500 0 0 0 32 -48V-52Z", "#5E4690")
    a.ell(0, -52, 32, 8.5, "#C7B6EA")
    a.rect(-7, -72, 14, 19, "#FFE3A0", r=4, opacity=.9)
    a.path("M0 -69Q5 -62 0 -57Q-5 -62 0 -69Z", "#FF8A3D")
    for x, c in ((-18, PINK), (18, BLUE)):
        a.path(f"M{x - 6} -68h12l-4 10h-4Z", c)
        a.rect(x - .8, -59, 1.6, 7, "#ECE4FA")
        a.stroke(f"M{x + 2} -68l4 -8", "#FFF4DF", 1.6)
    a.save(ROOM + "50-table.svg")


def lights():
    """Strings of bulbs across both halves, a mirror ball above the dance floor."""
    a = Art(0, 0, W, 330, 31)
    wires = (((0, 120), (540, 84), 46), ((540, 84), (1129, 178), 40), ((1129, 178), (1600, 84), 44), ((1600, 84), (2100, 84), -14), ((2100, 84), (2400, 130), 34))
    for (x0, y0), (x1, y1), sag in wires:
        cx, cy = (x0 + x1) / 2, (y0 + y1) / 2 + 2 * sag
        a.stroke(f"M{x0} {y0}Q{cx:.0f} {cy:.0f} {x1} {y1}", "#1C1338", 1.8)
        count = round((x1 - x0) / 44)
        for k in range(1, count):
            t = k / count
            x, y = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1, (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1
            c = (GLOW, "#FF9AC0", GLOW, "#9DE8F6")[k % 4]
            a.glow(round(x), round(y + 6), 20, None, c, .7)
            a.ell(round(x, 1), round(y + 6, 1), 3.8, 5, "#FFFBEA")
            a.rect(round(x - 1.8, 1), round(y - 1, 1), 3.6, 3.6, INK)
    a.save(ROOM + "60-lights.svg")


def ball():
    """The mirror ball: points of light wander over it. 48 frames."""
    a = Art(-70, -70, 140, 140, 3)
    a.glow(0, 0, 70, None, "#FFE3F0", .6)
    a.circ(0, 0, 34, a.lin((0, "#F2EAFF"), (.5, "#B79CF0"), (1, "#5E469A")))
    for y in (-24, -14, -4, 6, 16, 26):
        w = math.sqrt(max(0, 34 ** 2 - y ** 2))
        a.stroke(f"M{-w:.0f} {y}Q0 {y + 5} {w:.0f} {y}", "#5E469A", 1, opacity=.7)
    for x in (-1, -.62, -.22, .22, .62, 1):
        a.stroke(f"M0 -34Q{x * 66:.0f} 0 0 34", "#5E469A", 1, opacity=.7)
    a.rect(-5, -40, 10, 8, "#35245F", r=2)
    a.open(id="sparks", data_frames=48)
    for k in range(4):
        a.open(data_frame=1 + 12 * k, **({"display": "none"} if k else {}))
        for i in range(9):
            t, q = a.r.uniform(0, 6.28), a.r.uniform(4, 28)
            a.path(sparkle(round(q * math.cos(t)), round(q * math.sin(t)), (7, 4, 5)[i % 3]), ("#FFFFFF", "#FFD0E6", "#BFF6FF")[i % 3])
        a.close()
    a.close()
    a.save(ROOM + "46-ball.svg")


def front():
    a = Art(0, 0, W, 658, 12)
    for x0, turn in ((-14, 1), (W + 14, -1)):
        for k in range(11):
            t = -math.pi / 2 + turn * (.08 + k * .13)
            a.path(leaf(x0, 660, 170 - 9 * k, t, .15), ("#1B2F5C", "#27466C", "#1B2550")[k % 3])
    for x in (1010, 1236):  # snow and lanterns mark the way between the halves
        a.glow(x, 612, 60, 46, GLOW, .55)
        a.rect(x - 12, 600, 24, 32, "#FFE3A0", r=5)
        a.path(f"M{x} 604q7 9 0 17q-7 -8 0 -17Z", "#FF8A3D")
        a.rect(x - 15, 594, 30, 8, "#35245F", r=3)
        a.rect(x - 15, 630, 30, 30, "#35245F", r=3)
    a.save(ROOM + "70-front.svg")


# The console on the screen
def console(a):
    """270 x 250, its upper 10 units free."""
    a.rect(0, 14, 270, 236, INK, r=16, opacity=.4)
    a.rect(0, 10, 270, 236, "#7D64B8", r=16)
    a.rect(2, 12, 266, 232, a.lin((0, "#46317A"), (1, "#271A4A")), r=14)
    for x in (214, 238):
        a.circ(x, 33, 9.5, "#1C1338")
        a.circ(x, 32, 8.5, "#8A6FC0")
        a.stroke(f"M{x} 32l{4 if x > 220 else -3} -5", CREAM, 2.4)
    a.glow(135, 132, 130, 80, PINK, .18)

    def combo(b, s):
        b.rect(0, 0, 170, 26, (("#1C1338", "#35245F")[s == "over"]), r=8)
        b.rect(0, 0, 170, 26, "none", r=8, stroke=CREAM if s == "over" else "#7D64B8", stroke_width=1.6)
        b.path("M150 10.500H161L155.500 17Z", GOLD)
    button(a, "btn_Combo", (170, 26), combo, transform="translate(14 20)")
    field(a, "Item_text", (21, 23, 138, 20), 13, CREAM, "", 700)
    colours = ("#FF7A9E", "#FF9A5E", "#FFC547", "#6CD68F", "#4ED0C4", "#6FB6F2", "#A68BF0", "#E08AE0", "#FF8A7A")
    pads = ("h(0,2,9)", "s(0,0,12)", "t(0,0,11)", "o(0,0,9)", "e(0,0,12,7)", "b(-9,-9,18,18,4)", "M0 -11L11 8H-11Z", "M-11 4Q-5 -10 0 0T11 -4L11 2Q5 12 0 6T-11 10Z", "M-10 0L0 -10L10 0L0 10Z")
    for i in range(9):
        x, y = 28 + (i % 3) * 77, 49 + i // 3 * 50

        def pad(b, s, i=i):
            c, dy = colours[i], 3 if s == "down" else 0
            b.rect(0, 6, 60, 42, shade(c, .5), r=11)
            b.rect(0, 2 + dy, 60, 42, "#FFFDF6" if s == "down" else b.lin((0, lit(c, .5)), (1, c)), r=11)
            if s == "over":
                b.rect(1.5, 3.5, 57, 39, "none", r=9.5, stroke=CREAM, stroke_width=3)
            put(b, (c if s == "down" else "#FFFDF6") + " " + pads[i], 30, 23 + dy)
        button(a, f"num{i + 1}", (60, 50), pad, transform=f"translate({x} {y})")

    def out(b, s):
        b.open(transform="translate(0 3)")
        button_face(b, 150, 36, s, "#7D64B8", 3)
        b.close()
    button(a, "btn_LeaveJob", (150, 43), out, transform="translate(60 200)")
    field(a, "leavejob", (68, 209, 134, 20), 14, CREAM, "", 900, "middle", pointer_events="none")
    a.open(data_name="bg_ComboBox", transform="translate(14 46)")
    a.rect(0, 0, 170, 90, "#1C1338", r=9)
    a.rect(0, 0, 170, 90, "none", r=9, stroke="#7D64B8", stroke_width=1.6)
    a.close()
    a.open(data_name="combobox_item_mouseover", transform="translate(14 46)", pointer_events="none")
    a.rect(3, 10, 164, 17, "#FF7A9E", r=5, opacity=.55)
    a.close()


def layout():
    cx, cy, rx, ry = ICE
    rows, seats, holes = [], [], []
    for i, (x, y) in enumerate(((1440, 470), (2270, 474), (1330, 560)), 1):
        rows.append((f"table{i}", "50-table.svg", x, y, -2, {}))
        holes.append([[x - 30, y - 8], [x + 30, y - 8], [x + 30, y + 9], [x - 30, y + 9]])
        beside(rows, seats, f"shell{i}", "50-shell-{}.svg", x, y, 70)
    dx, dy = DESK
    s = scale_at(dy)
    rows += [("desk", "50-desk.svg", dx, dy, 0, {}), ("robot", "50-robot.svg", 1010, 446, 0, {}), ("kettle", "50-kettle.svg", 66, 452, 0, {"cursor": "hand", "stopFrame": 0})]
    flat = lambda name, file, layer, x, y, **more: {"name": name, "file": file, "layer": layer, "coords": "screen", "x": x, "y": y, "stopFrame": 0, **more}  # noqa: E731
    ice = []  # the ice in eight pieces of the floor, for walking: with its rim, each as wide as outline() is there at most
    ends = [bend(t / 100) for t in range(101)]
    for i in range(8):
        y0 = cy - ry + 2 * ry * i / 8
        y1 = y0 + ry / 4
        half = 12 + max(x for x, y in ends if y0 - 1 <= y <= y1 + 1)
        ice.append({"name": f"ice{i + 1}", "box": [round(cx - half), round(y0), round(2 * half), round(y1) - round(y0)]})
    write("lounge", {
        "width": W, "startScrollX": 640, "ambience": "ice",
        "assets": backs(("10-sky.svg", "14-back.svg", "16-floor.svg")) + [flat("panes", "17-panes.svg", 17, 0, 0), flat("ball", "46-ball.svg", 46, 1850, 104)]
        + things(rows) + [{"name": "records_DJ", "file": "50-records.svg", "layer": 50, "coords": "screen", "x": dx - 70, "y": round(dy - 120 * s) - 26, "depth": round(1000 / s) - 2, "visible": "false"}]
        + backs(("60-lights.svg", "70-front.svg")),
        "walk": {"outline": [[112, 428], [1660, 428], [1660, 480], [2040, 480], [2040, 428], [2360, 428], [2380, 590], [24, 590], [24, 470], [112, 470]],
                 "holes": holes + [[[980, 438], [1040, 438], [1040, 454], [980, 454]]]},
        "enter": {"box": [1196, 440, 90, 16], "room": place(1196, 440), "angle": 0, "from": "pier"},
        "seats": seats,
        "doors": [{"name": "pier", "to": "pier", "shape": [[1080, 196], [1180, 196], [1180, 408], [1080, 408]], "walkTo": [1129, 432], "room": place(1129, 432), "arrivesLooking": "front"}],
        "taps": [], "dance": {"x": 1850, "y": 540, "room": place(1850, 540), "width": 700},
        "spots": [{"name": "dj", "x": dx, "y": 440, "up": 40, "stands": True}, hang("sign", 1572, 92),
                  {"name": "boots", "x": 1060, "y": 560}, {"name": "cocoa", "x": 110, "y": 474}, {"name": "robotBubble", "x": 1010, "y": 446, "up": 164},
                  {"name": "ice", "x": cx - rx - 4, "y": cy - ry}, *ice]})


def draw():
    sky()
    back()
    floor()
    panes()
    desk()
    records()
    robot()
    kettle()
    lounger(1, ROOM + "50-shell-right.svg", "#E86F8E")
    lounger(-1, ROOM + "50-shell-left.svg", "#4FA6C8")
    little_table()
    lights()
    ball()
    front()
    s = Sheet("lounge.svg", 1000)
    s.art("DJ_drummachine", (270, 250), console)
    cx, cy, rx, ry = ICE
    s.art("IceMask", (2 * (rx + 4), 2 * ry), lambda a: a.path(outline(rx + 4, ry, rx, ry), "#FFFFFF"))
    s.save()
    icon("lounge", "#5E469A o(0,1,18.500)|#B79CF0 o(-1,0,17)|#D8CCFF e(-5,-5,9,8)|#5E469A:1.200 M-17 -5Q-1 0 15 -5M-18 4Q-1 10 16 4M-13 -12Q-1 -8 11 -12M-13 12Q-1 17 11 12M-1 -17V17M-1 -17Q-15 0 -1 17M-1 -17Q13 0 -1 17|W s(-8,-6,6) s(7,5,4.500)|Y s(-31,-9,6) s(31,-12,5) s(-27,13,4) s(29,11,6.500)", ("#1E1648", "#5C3388"))
    layout()
