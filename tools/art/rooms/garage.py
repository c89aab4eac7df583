"""A garage on Spark Lane: carpets on the walls, tools that know a tune, a moped that dreams under its sheet. Four instruments wait."""
from art.rooms.jobs import *
from art.rooms.diner import street

ROOM = "world/garage/"
WALL, IRON_B = "#6B4A86", "#3A2763"
RUGS = (("#A83A52", "#F0B25C", "#2F7F86"), ("#2B5C86", "#FFC98A", "#C9536B"), ("#8E4A2F", "#FFE0A8", "#3E8F7A"))


def rug(a, x, y, w, h, k):
    """A carpet hung up, so that the neighbours sleep."""
    c, d, e = RUGS[k]
    a.rect(x + 5, y + 6, w, h, INK, r=3, opacity=.28)
    a.rect(x - 10, y - 7, w + 20, 7, "#C98A5E", r=3.5)
    for q in range(int(w / 7)):
        a.rect(x + 3 + q * 7, y + h, 2, 9, d, r=1, opacity=.9)
    a.rect(x, y, w, h, c, r=3)
    a.rect(x + 7, y + 7, w - 14, h - 14, "none", r=2, stroke=d, stroke_width=3)
    a.rect(x + 13, y + 13, w - 26, h - 26, shade(c, .25), r=2)
    cx, cy = x + w / 2, y + h / 2
    for rx, ry, col in ((w * .33, h * .34, d), (w * .29, h * .3, e), (w * .2, h * .2, c), (w * .1, h * .1, d)):
        a.path(f"M{cx} {cy - ry:.0f}L{cx + rx:.0f} {cy}L{cx} {cy + ry:.0f}L{cx - rx:.0f} {cy}Z", col)
    for sx in (-1, 1):
        for sy in (-1, 1):
            a.path(sparkle(cx + sx * (w / 2 - 25), cy + sy * (h / 2 - 25), 8), d)


def spanner(a, x, y, note, c="#DFE8F2"):
    """A tool that hangs like a note: its head on the line."""
    a.open(transform=f"translate({x} {y})")
    a.stroke("M7 -3V-38", c, 4.6)
    if note == 0:
        a.path("M-7 0Q-8 -8 0 -8Q8 -8 9 -1L3 -2L2 3L7 5Q0 10 -7 0Z", c)
    elif note == 1:
        a.ell(0, 0, 9, 7, "none", stroke=c, stroke_width=5)
    else:
        a.path("M-8 -5H9V5H-8Z", CORAL)
        a.path("M4 -44H24V-36H4Z", c)
    a.close()


def walls():
    a = Art(0, 0, W, 440, 91)
    r = a.r
    a.rect(0, 0, W, 410, a.lin((0, mix(WALL, "#1E1648", .62)), (.5, mix(WALL, "#2A1A56", .25)), (1, lit(WALL, .14))))
    d = ["", ""]
    for j, y in enumerate(range(52, 400, 20)):  # painted bricks
        for x in range(-40 + 26 * (j % 2), W, 52):
            if r.random() < .34:
                d[r.random() < .5] += f"M{x} {y}h49v17h-49Z"
    a.path(d[0], "#FFD0A0", opacity=.07)
    a.path(d[1], "#1C1338", opacity=.12)
    a.rect(0, 396, W, 14, "#2A1A4C")
    # A steel beam, with the wiring of people who play too loud.
    a.rect(0, 0, W, 44, "#2A1A4C")
    a.rect(0, 36, W, 13, "#5E4690")
    a.rect(0, 36, W, 3.5, "#8A6FC0")
    for x in range(26, W, 66):
        a.circ(x, 43, 2.2, "#2A1A4C")

    def beyond(p):
        street(p, 70, 190, 84, 122)
    way_out(a, "#5E4690", "#C9703F", "Y M3 -12L-9 3H-1L-4 12L9 -3H1Z", beyond=beyond)
    # Tools on their wall: five wires, and a tune.
    a.rect(206, 122, 262, 118, "#C98A5E", r=6)
    a.rect(206, 122, 262, 5, "#F0C08A", r=2.5)
    a.rect(213, 131, 248, 102, "#E0A878", r=4)
    for k in range(5):
        a.stroke(f"M220 {160 + 14 * k}H454", "#7A4A5A", 1.8)
    for x, y, k in ((250, 202, 1), (286, 188, 0), (322, 195, 1), (358, 174, 0), (398, 181, 2), (434, 202, 1)):
        spanner(a, x + 2, y + 3, k, "#A86A5A")
        spanner(a, x, y, k)
    a.path("M226 226q-8 -10 2 -22t6 -28q-10 4 -6 20t-2 34", "none", stroke=CORAL_D, stroke_width=3.6, stroke_linecap="round")
    rug(a, 520, 128, 150, 196, 0)
    rug(a, 706, 96, 246, 226, 1)
    rug(a, 988, 128, 150, 196, 2)
    # The big door, left half open: who passes, may hear.
    a.glow(1350, 320, 260, 150, "#FF9F7A", .35)
    a.rect(1184, 92, 332, 318, "#2A1A4C", r=6)
    a.open(clip_path=a.clip("M1196 216H1504V404H1196Z"))
    street(a, 1196, 150, 308, 254)
    a.rect(1196, 376, 308, 30, "#4A2F68")
    for x in (1252, 1444):
        a.rect(x - 2, 262, 4, 118, "#2A1A4C")
        a.glow(x, 258, 46, None, GLOW, .85)
        a.circ(x, 258, 8, "#FFF3CC")
    a.close()
    for k in range(7):
        y = 100 + k * 18
        a.rect(1192, y, 316, 16, a.lin((0, "#E09A5E"), (1, "#A85A4A")), r=2)
        a.rect(1192, y, 316, 3, "#FFD0A0", opacity=.6)
    a.rect(1188, 224, 324, 10, "#7A3A4A", r=3)
    a.rect(1326, 218, 48, 8, "#F2C89A", r=4)
    a.stroke("M1350 234V262", "#F2C89A", 2.4)
    a.circ(1350, 265, 4, CORAL)
    # Light bulbs along the wall.
    pts = [(176, 92), (500, 70), (830, 66), (1170, 76)]
    for (x0, y0), (x1, y1) in zip(pts, pts[1:]):
        cx, cy = (x0 + x1) / 2, (y0 + y1) / 2 + 56
        a.stroke(f"M{x0} {y0}Q{cx} {cy} {x1} {y1}", "#1C1338", 1.8)
        for k in range(1, 8):
            t = k / 8
            x, y = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1, (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1
            a.glow(round(x), round(y + 6), 22, None, GLOW, .75)
            a.ell(round(x, 1), round(y + 6, 1), 4, 5.2, "#FFFBEA")
            a.rect(round(x - 2, 1), round(y - 1, 1), 4, 4, INK)
    a.save(ROOM + "10-walls.svg")


def floor():
    a = Art(0, 380, W, 278, 93)
    r = a.r
    a.rect(0, GROUND, W, 254, a.lin((0, "#7E5A8E"), (.4, "#5E4278"), (1, "#33234F")))
    for k in range(-5, 6):  # joints of the concrete
        a.stroke(f"M{800 + 190 * k * 504 / 758:.0f} 404L{800 + 190 * k} 658", "#241542", 1.6, opacity=.35)
    for y in (440, 498, 586):
        a.stroke(f"M0 {y}H{W}", "#241542", 1.6, opacity=.3)
    for x, y, rx in ((1290, 520, 46), (1336, 530, 20), (420, 610, 36)):
        a.ell(x, y, rx, rx * .2, "#241542", opacity=.3)
    light_on_floor(a, *((1350, 446, 240, 56, "#FF9F7A", .5), (830, 450, 330, 60, GLOW, .35), (112, 430, 100, 40, "#FFB08A", .45)))
    # The stage: a carpet that has had many lives.
    cx, cy, w0, w1, y0, y1 = 850, 0, 330, 420, 440, 590
    a.path(f"M{cx - w0} {y0 + 4}H{cx + w0}L{cx + w1} {y1 + 5}H{cx - w1}Z", "#1C1338", opacity=.4)
    for k, (c, inset) in enumerate((("#8E2F4E", 0), ("#F0B25C", .05), ("#A83A58", .066), ("#2B5C76", .16), ("#F0B25C", .185), ("#7A2848", .2))):
        f = lambda t: (y0 + (y1 - y0) * t, w0 + (w1 - w0) * t)  # noqa: E731, B023
        (ya, wa), (yb, wb) = f(inset), f(1 - inset)
        a.path(f"M{cx - wa * (1 - inset):.0f} {ya:.0f}H{cx + wa * (1 - inset):.0f}L{cx + wb * (1 - inset):.0f} {yb:.0f}H{cx - wb * (1 - inset):.0f}Z", c)
    for rx, ry, c in ((190, 36, "#F0B25C"), (178, 33, "#2B5C76"), (120, 22, "#C9536B"), (60, 11, "#F0B25C")):
        a.path(f"M{cx} {516 - ry}L{cx + rx} 516L{cx} {516 + ry}L{cx - rx} 516Z", c)
    for q in range(42):
        x = cx - w1 + 6 + q * 2 * w1 / 42
        a.rect(round(x), y1, 3, 8, "#F0B25C", r=1.5, opacity=.8)
    a.stroke("M640 470Q560 520 600 560T500 590M1090 500Q1160 520 1130 560T1230 580", "#1C1338", 3, opacity=.6)  # cables
    a.save(ROOM + "16-floor.svg")


def guitar(file, c, pick, wing=False):
    """On its stand; (0, 0) on the floor between the feet. About 56 wide and 138 high."""
    a = Art(-36, -142, 72, 152)
    shadow(a, 26, 7)
    a.stroke("M-18 2L-3 -40M18 2L3 -40M0 -74V-14", "#2A1A4C", 4)
    a.stroke("M-13 -22Q-14 -30 -8 -28M13 -22Q14 -30 8 -28", "#2A1A4C", 4)
    a.open(transform="rotate(4 0 -30)")
    a.rect(-4.5, -118, 9, 62, "#8A4A3A", r=2)
    a.rect(-4.5, -118, 3, 62, "#C98A5E", r=1)
    for y in range(-112, -60, 8):
        a.rect(-4.5, y, 9, 1.2, "#F0D3B0")
    a.path("M-6 -117L-8 -138Q0 -143 7 -137L6 -117Z", shade(c, .1))
    for y in (-134, -127, -120):
        a.circ(-9.5, y, 2, "#DFE8F2")
    d = "M-5 -60Q-12 -76 -19 -68Q-25 -56 -18 -46Q-28 -30 -20 -17Q0 -8 20 -17Q28 -30 18 -46Q24 -58 17 -66Q11 -71 5 -60Z" if wing else "M-5 -60Q-20 -68 -21 -54Q-21 -46 -17 -42Q-28 -30 -20 -17Q0 -8 20 -17Q28 -30 17 -42Q22 -48 21 -55Q18 -68 5 -60Z"
    a.path(d, INK, transform="translate(2 2)", opacity=.4)
    a.path(d, a.lin((0, lit(c, .35)), (1, c)))
    a.path("M-14 -46Q-18 -30 -13 -22Q0 -17 9 -22Q15 -36 8 -52L-6 -54Z", pick)
    for y in (-44, -34):
        a.rect(-9, y, 18, 5, INK, r=2)
        a.rect(-9, y, 18, 1.6, "#8A6FC0", r=.8)
    a.rect(-8, -25, 16, 4, "#DFE8F2", r=1.5)
    a.stroke("M-2 -134V-23M0 -134V-23M2 -134V-23", "#FFF4DF", .7, opacity=.9)
    a.circ(14, -26, 2.4, GOLD)
    a.stroke("M-18 -58Q-20 -52 -16 -46", lit(c, .9), 2, opacity=.8)
    a.close()
    a.save(file)


def drums():
    """Who plays sits behind it. 210 wide; the big drum carries a moon."""
    a = Art(-120, -150, 240, 164, 4)
    a.ell(0, 3, 104, 13, INK, opacity=.35, pointer_events="none")
    for x, y, rx, t in ((-84, -116, 34, -9), (84, -122, 36, 9)):
        a.stroke(f"M{x} {y}L{x * .92:.0f} 0M{x * .92:.0f} -16L{x * .92 - 14:.0f} 2M{x * .92:.0f} -16L{x * .92 + 14:.0f} 2", "#B9C3D6", 3)
        a.ell(x, y + 2, rx, 7.5, GOLD_D, transform=f"rotate({t} {x} {y})")
        a.ell(x, y, rx, 7, a.lin((0, GOLD_L), (1, GOLD)), transform=f"rotate({t} {x} {y})")
        a.ell(x, y - 1, 7, 2.4, GOLD_D, transform=f"rotate({t} {x} {y})")
    c = "#2FA6A0"
    for x, w, y, h in ((-30, 27, -98, 26), (30, 29, -98, 28)):  # toms
        a.stroke(f"M{x * .4:.0f} -64L{x} -80", "#B9C3D6", 4)
        a.path(f"M{x - w} {y}V{y + h}A{w} 8 0 0 0 {x + w} {y + h}V{y}Z", a.lin((0, lit(c, .3)), (.6, c), (1, shade(c, .4)), across=True))
        a.ell(x, y, w, 8, "#DFE8F2")
        a.ell(x, y, w - 3, 6.4, "#FFFAF0")
    for x, y, w, h in ((-72, -58, 28, 30), (74, -52, 31, 42)):  # snare, floor tom
        for q in (-.7, .7):
            a.stroke(f"M{x + w * q:.0f} {y + h - 6}L{x + w * q * 1.1:.0f} 2", "#B9C3D6", 3.4)
        a.path(f"M{x - w} {y}V{y + h}A{w} 8 0 0 0 {x + w} {y + h}V{y}Z", a.lin((0, lit(c, .3)), (.6, c), (1, shade(c, .4)), across=True))
        a.path(f"M{x - w} {y + h - 5}A{w} 8 0 0 0 {x + w} {y + h - 5}V{y + h}A{w} 8 0 0 1 {x - w} {y + h}Z", "#DFE8F2")
        a.ell(x, y, w, 8, "#DFE8F2")
        a.ell(x, y, w - 3, 6.4, "#FFFAF0")
    a.circ(0, -39, 43, shade(c, .45))
    a.circ(0, -40, 41, "#DFE8F2")
    a.circ(0, -40, 36, "#FFF4DF")
    a.circ(0, -40, 36, a.rad((0, "#FFFFFF", .0), (1, "#C98A8E", .4)))
    a.path("M7 -62a24 24 0 1 0 14 37a20 20 0 0 1 -14 -37Z", CORAL)
    a.path(sparkle(17, -46, 8), GOLD)
    for k in range(8):
        t = math.tau * (k + .5) / 8
        a.rect(round(39 * math.cos(t) - 2.5, 1), round(-40 + 39 * math.sin(t) - 4, 1), 5, 8, "#8E9ABA", r=2, transform=f"rotate({round(math.degrees(t)) + 90} {39 * math.cos(t):.1f} {-40 + 39 * math.sin(t):.1f})")
    a.stroke("M-34 0L-26 -12M34 0L26 -12", "#8E9ABA", 4)
    a.save(ROOM + "50-drums.svg")


def keyboard():
    """Who plays stands behind it, so the keys look the other way. 170 wide."""
    a = Art(-96, -112, 192, 124, 4)
    shadow(a, 74, 10)
    a.stroke("M-52 2L44 -72M52 2L-44 -72", "#2A1A4C", 7)
    a.stroke("M-52 0L44 -74", "#5E4690", 2.4)
    a.path("M-84 -74L-78 -96H78L84 -74Z", "#FFFDF6")
    for k in range(20):
        x = -78 + 7.9 * (k + .5)
        a.stroke(f"M{x:.1f} -95L{x * 1.07:.1f} -76", "#C7B6EA", .9)
        if k % 7 not in (2, 6):
            a.path(f"M{x - 2.2:.1f} -83h5l.3 9h-5.600Z", INK)
    a.rect(-88, -78, 176, 22, a.lin((0, "#F0566E"), (1, "#A82C56")), r=6)
    a.rect(-84, -76, 168, 3.4, "#FFB0B8", r=1.7)
    for i in range(9):
        a.rect(-70 + i * 7, -68, 4, 6, (GOLD, "#9DF3E6", "#FFFFFF")[i % 3], r=1)
    a.path(sparkle(48, -65, 8), "#FFF4DF")
    a.stroke("M80 -64Q94 -40 84 -10T92 2", "#1C1338", 3)
    a.save(ROOM + "50-keyboard.svg")


def amplifier(file, c, flip=1):
    """A seat for those who like to feel the music."""
    a = Art(-46, -66, 92, 78, 4)
    shadow(a, 38, 8)
    a.rect(-34, -44, 68, 46, "#2A1A4C", r=6)
    a.rect(-29, -32, 58, 29, c, r=4)
    for x in range(-26, 28, 6):
        a.stroke(f"M{x} -30V-5", shade(c, .35), 1.4)
    a.circ(0, -17.5, 11, shade(c, .45), opacity=.6)
    for i in range(5):
        a.circ(-22 + i * 8, -38, 2.2, "#FFF4DF")
    a.glow(24, -38, 9, None, "#FF6A4A", .9)
    a.circ(24, -38, 2.4, "#FF9A7A")
    a.rect(-32, -51, 64, 9, lit(c, .45), r=4.5)
    a.rect(-26, -50, 50, 3, "#FFFFFF", r=1.5, opacity=.5)
    a.save(file)


def tyres(file, c):
    a = Art(-46, -66, 92, 78, 4)
    shadow(a, 36, 8)
    for y in (-2, -16, -30):
        a.rect(-34, y - 13, 68, 16, "#2A2148", r=8)
        a.rect(-30, y - 11, 60, 3, "#5E4F86", r=1.5)
        for x in range(-28, 30, 8):
            a.rect(x, y - 5, 4, 6, "#1C1338", r=1)
    a.ell(0, -46, 31, 7.5, shade(c, .3))
    a.ell(0, -48, 31, 7.5, c)
    a.ell(-4, -49.5, 20, 3.8, lit(c, .5))
    a.circ(0, -48.5, 2, shade(c, .4))
    a.save(file)


def moped():
    """It is asleep. Sometimes its lamp dreams: 120 frames."""
    a = Art(-120, -136, 240, 152, 6)
    a.ell(0, 3, 104, 12, INK, opacity=.35, pointer_events="none")
    for x in (-66, 66):
        a.circ(x, -20, 22, "#241838")
        a.circ(x, -20, 14, "#8E9ABA")
        a.circ(x, -20, 10, "#4A3A70")
        a.circ(x, -20, 3.6, "#DFE8F2")
    sheet = "M-92 -14Q-100 -40 -90 -62Q-84 -84 -60 -84Q-44 -86 -32 -74Q-4 -62 18 -72Q34 -84 38 -106Q42 -126 56 -126Q70 -124 72 -104Q78 -86 92 -66Q102 -40 98 -10Q88 -4 78 -11T56 -10T34 -12T12 -9T-10 -12T-32 -10T-54 -12T-74 -9Q-86 -6 -92 -14Z"
    a.path(sheet, a.lin((0, "#FFF4E6"), (.6, "#E4CBD8"), (1, "#B796BE")))
    a.path("M72 -104Q78 -86 92 -66Q102 -40 98 -10Q88 -4 78 -11Q82 -50 66 -80Q70 -92 72 -104Z", "#9A78AE", opacity=.5)
    a.stroke("M-60 -82Q-70 -50 -66 -14M-24 -70Q-30 -40 -24 -14M18 -70Q14 -44 22 -12M44 -98Q40 -60 52 -14", "#B796BE", 2.6, opacity=.8)
    a.stroke("M-84 -60Q-78 -76 -60 -78M44 -110Q48 -120 56 -120", "#FFFFFF", 3, opacity=.8)
    a.stroke("M50 -124L40 -134M64 -122L76 -132", "#8E9ABA", 3)
    for x, t in ((37, -20), (79, 20)):  # its mirrors
        a.ell(x, -134, 8, 5.5, "#8E9ABA", transform=f"rotate({t} {x} -134)")
    a.open(id="dream", data_frames=120)
    for i, (f, o, y, s) in enumerate(((1, 0, 0, .5), (40, 0, 0, .5), (56, .9, -2, .8), (76, .55, -8, 1), (96, 0, -16, 1.15), (120, 0, 0, .5))):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        a.open(data_name="lamp", transform="translate(70 -88)", opacity=o)
        a.raw('<use href="#lamp"/>')
        a.close()
        a.open(data_name="z", transform=f"translate({88 - y} {-108 + y}) scale({s})", opacity=o)
        a.path("M-6 -7H6L-5 6H7", stroke="#FFF4DF", stroke_width=3.4, stroke_linecap="round", stroke_linejoin="round")
        a.close()
        a.close()
    a.close()
    p = Art(0, 0, 1, 1)
    p.defs, p.known = a.defs, a.known
    p.glow(0, 0, 26, None, "#FFC45A", 1)
    a.defs.append(f'<symbol id="lamp" overflow="visible">{"".join(p.out)}</symbol>')
    a.save(ROOM + "50-moped.svg")


def lamps():
    a = Art(0, 0, W, 300, 9)
    pendant(a, 332, 96, CORAL, .9, 46)
    pendant(a, 1072, 88, "#3FA0A0", .9, 46)
    a.save(ROOM + "60-lamps.svg")


def front():
    """Crates and coils at the edge of the picture."""
    a = Art(0, 0, W, 658, 12)
    for x0, turn in ((0, 1), (W, -1)):
        q = lambda v, w: x0 + v if turn > 0 else x0 - v - w  # noqa: E731, B023
        a.rect(q(-10, 120), 604, 120, 60, "#3A1F4C", r=6)
        a.rect(q(-10, 120), 604, 120, 5, "#8A5C96", r=2.5)
        for v in (14, 54):
            a.rect(q(v, 30), 618, 30, 8, "#241338", r=3)
        a.ell(x0 + turn * 60, 600, 30, 8, "none", stroke="#C9536B", stroke_width=6)
        a.ell(x0 + turn * 60, 595, 30, 8, "none", stroke="#E8836F", stroke_width=6)
    a.save(ROOM + "70-front.svg")


# On the screen
def panel(a):
    a.rect(0, 3, 230, 41, INK, r=12, opacity=.4)
    a.rect(0, 0, 230, 41, "#7D64B8", r=12)
    a.rect(1.8, 1.8, 226.4, 37.4, a.lin((0, "#46317A"), (1, "#35245F")), r=10.5)
    a.path("M206 17H218L212 24.500Z", GOLD)


def list_(a):
    a.rect(0, 3, 230, 117, INK, r=12, opacity=.4)
    a.rect(0, 0, 230, 117, "#7D64B8", r=12)
    a.rect(1.8, 1.8, 226.4, 113.4, "#271A4A", r=10.5)
    for y in (40, 76):
        a.rect(14, y, 202, 1.4, "#46317A")


def small(name, colour=None):
    """Instruments on 40 x 40."""
    def plate(a):
        a.rect(1, 1, 38, 38, "#5E469A", r=9)

    def string(a, c, pick):
        plate(a)
        a.open(transform="rotate(42 20 20)")
        a.rect(18, -1, 4, 21, "#C98A5E", r=1)
        a.rect(16.5, -3, 7, 6, shade(c, .15), r=2)
        a.path("M17.500 18Q9 14 9.500 22Q5 30 10 35Q20 40 30 35Q35 30 30.500 22Q31 14 22.500 18Z", c)
        a.ell(20, 28, 6.5, 6, pick)
        a.rect(15.5, 32, 9, 2.2, INK, r=1)
        a.close()

    def drum(a):
        plate(a)
        a.path("M7 20V29A13 5 0 0 0 33 29V20Z", "#2FA6A0")
        a.path("M24 24.500V33.500A13 5 0 0 0 33 29V20Z", "#1F7F86")
        a.ell(20, 20, 13, 5, "#FFFAF0")
        a.stroke("M9 8L21 18M31 7L22 18", "#F0C08A", 2.8)
        a.circ(21, 18, 2.2, "#F0C08A")

    def keys(a):
        plate(a)
        a.rect(5, 11, 30, 18, "#E2395F", r=3)
        a.rect(7, 17, 26, 10, "#FFFDF6", r=1)
        for i in range(6):
            a.rect(10.4 + i * 3.72, 17, 1, 10, "#C7B6EA")
        for x in (9.5, 13.2, 20.7, 24.4, 28.1):
            a.rect(x, 17, 2.4, 6, INK)
    return {"redguitar": lambda a: string(a, "#E2395F", "#FFF4DF"), "whiteguitar": lambda a: string(a, "#FFF4DF", "#E2395F"), "drum": drum, "keyboard": keys}[name]


def leave(a, look):
    dy = button_face(a, 130, 44, look)
    worded(a, "leave", (8, 10 + dy, 114, 24), 15, CREAM)


def layout():
    rows = [("sofa", "50-sofa.svg", 344, 446, 2, {"cursor": "hand"}), ("drums", "50-drums.svg", 850, 474, 0, {"cursor": "hand"}), ("keyboard", "50-keyboard.svg", 1096, 502, 0, {"cursor": "hand"}),
            ("garage_guitar_red", "garage_guitar_red.svg", 604, 464, 0, {"cursor": "hand"}), ("garage_guitar_white", "garage_guitar_white.svg", 676, 452, 0, {"cursor": "hand"}),
            ("moped", "50-moped.svg", 1370, 458, 0, {"stopFrame": 0})]
    seats = [seat(344 - 38, 446, "front", "sofa", -14), seat(344 + 38, 446, "front", "sofa", 14)]
    for name, file, x, y, look in (("tyres1", "50-tyres-teal", 236, 552, "right"), ("amplifier1", "50-amplifier-coral", 352, 566, "right"), ("amplifier2", "50-amplifier-gold", 1352, 560, "left"), ("tyres2", "50-tyres-rose", 1476, 540, "left")):
        rows.append((name, file + ".svg", x, y, 2, {"cursor": "hand"}))
        seats.append(seat(x, y, look, name, 20 if look == "left" else -20))
    write("garage", {
        "ambience": "street",
        "assets": backs(("10-walls.svg", "16-floor.svg")) + things(rows) + backs(("60-lamps.svg", "70-front.svg")),
        "walk": {"outline": [[60, 428], [1258, 428], [1258, 470], [1500, 470], [1560, 500], [1584, 590], [16, 590], [20, 470]],
                 "holes": [[[244, 430], [444, 430], [444, 452], [244, 452]], [[752, 428], [948, 428], [948, 486], [752, 486]], [[1020, 470], [1172, 470], [1172, 512], [1020, 512]], [[576, 440], [704, 440], [704, 472], [576, 472]]]},
        "enter": {"box": [174, 440, 50, 14], "room": place(174, 440), "angle": 0, "from": "districts/electric_avenue/exterior"},
        "seats": seats,
        "doors": [{"name": "spark_lane", "to": "districts/electric_avenue/exterior", "shape": [[60, 184], [164, 184], [164, 408], [60, 408]], "walkTo": [112, 432], "room": place(112, 432), "arrivesLooking": "front"}],
        "taps": [],
        "spots": [{"name": "redguitar", "x": 560, "y": 548, "stands": True}, {"name": "whiteguitar", "x": 996, "y": 556, "stands": True}, {"name": "drum", "x": 850, "y": 448, "stands": True},
                  {"name": "keyboard", "x": 1096, "y": 484, "stands": True}]})


def draw():
    walls()
    floor()
    guitar(ROOM + "garage_guitar_red.svg", "#E2395F", "#FFF4DF")
    guitar(ROOM + "garage_guitar_white.svg", "#FFF4E6", "#E2395F", True)
    drums()
    keyboard()
    sofa(ROOM + "50-sofa.svg", "#4E8FA0")
    amplifier(ROOM + "50-amplifier-coral.svg", CORAL)
    amplifier(ROOM + "50-amplifier-gold.svg", "#E8A040")
    tyres(ROOM + "50-tyres-teal.svg", "#3FA0A0")
    tyres(ROOM + "50-tyres-rose.svg", "#D9607C")
    moped()
    lamps()
    front()
    s = Sheet("garage.svg", 760)
    s.art("Close_Panel", (230, 44), panel)
    s.art("Open_Panel", (230, 120), list_)
    s.art("Selected_Icon", (14, 14), "Y M2 1.500L13 7L2 12.500Z")
    for name, what in (("Drums_icon", "drum"), ("keyboard", "keyboard"), ("whiteguitar_icon", "whiteguitar"), ("RedGuitar_icon", "redguitar")):
        s.art(name, (40, 40), small(what))
    s.art("NameTitle", (150, 26), lambda a: field(a, "text", (0, 0, 150, 26), 16, CREAM, "", 900))
    s.key("btn_LeaveBand", (130, 44), leave)
    s.save()
    icon("garage", "#C98A5E:4.500 M-2 2L21 -14|#A81C46 M18 -17L27 -20L29 -13L23 -9Z|R M-25 19Q-36 9 -25 3Q-30 -8 -18 -8Q-10 -9 -7 -3Q-1 -6 1 1Q5 7 -2 11Q-3 22 -25 19Z|W M-22 13Q-26 6 -18 3Q-12 -3 -5 4Q-4 11 -22 13Z|X:2 M-17 12L-12 2M-11 10L-7 2|Y:2.600 M31 12V1Q36 2 36 6|Y e(28.500,12.500,3.600,2.800)", ("#4A3070", "#2A1A4C"))
    layout()
