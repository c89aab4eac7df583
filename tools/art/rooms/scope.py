"""Draws the telescope's room, what one looks through, and what there is to see: Eyepiece, Sky_Night, Sky_Island.
Also the lift of the meadow: Lift_Platform and Lift_Gear."""
import re

from art.rooms.common import *
from art.shared.pen import FineArt as Art
from art.shared.symbols import entry

WOOD = "#8A5058"
SW = 990
FOLDER = "content/i/world/districts/wonderland/skyscope"

# Name, its place in the sky, its stars on a grid of 200 x 160, the lines between them, the outline of what people see in it.
SIGNS = [
    ("kettle", 130, 150, [(36, 64), (22, 104), (52, 134), (112, 134), (142, 104), (128, 64), (82, 50), (182, 62), (82, 14)], "0-1-2-3-4-5-6-0 4-7 0-8-5", [0, 1, 2, 3, 4, 7, 4, 5, 6]),
    ("cat", 520, 96, [(18, 96), (26, 62), (46, 78), (66, 60), (76, 88), (118, 62), (162, 92), (158, 124), (96, 132), (38, 126), (194, 112), (186, 82)], "0-1-2-3-4-5-6-7-8-9-0 7-10-11", [0, 1, 2, 3, 4, 5, 6, 7, 8, 9]),
    ("sock", 970, 100, [(50, 12), (100, 18), (94, 84), (146, 112), (150, 136), (92, 140), (52, 108)], "0-1-2-3-4-5-6-0", [0, 1, 2, 3, 4, 5, 6]),
    ("umbrella", 1290, 230, [(16, 74), (48, 34), (102, 14), (156, 36), (184, 78), (142, 64), (100, 72), (58, 62), (100, 134), (78, 146)], "0-1-2-3-4-5-6-7-0 6-8-9", [0, 1, 2, 3, 4, 5, 6, 7]),
    ("whale", 90, 560, [(14, 86), (36, 50), (88, 38), (134, 62), (160, 80), (190, 48), (166, 46), (178, 96), (124, 118), (54, 118), (84, 12), (66, 4)], "0-1-2-3-4-5-6-4-7-8-9-0 2-10-11", [0, 1, 2, 3, 4, 7, 8, 9]),
    ("snail", 1300, 640, [(20, 124), (60, 132), (150, 130), (180, 96), (176, 62), (128, 116), (140, 74), (104, 44), (62, 64), (60, 104), (96, 92), (194, 60)], "0-1-5-2-3-4 3-11 5-6-7-8-9-1 9-10", [0, 2, 3, 6, 7, 8, 9]),
    ("ladder", 190, 900, [(40, 140), (56, 96), (72, 54), (88, 12), (100, 146), (114, 102), (130, 58), (146, 16)], "0-1-2-3 4-5-6-7 0-4 1-5 2-6 3-7", []),
    ("key", 1040, 900, [(24, 78), (44, 46), (78, 48), (92, 80), (72, 108), (38, 106), (132, 82), (164, 84), (190, 86), (164, 118), (190, 122)], "0-1-2-3-4-5-0 3-6-7-8 7-9 8-10", [0, 1, 2, 3, 4, 5]),
]
ISLAND = {"Meadow": (430, 520, .95), "Gloam": (1066, 500, .98), "Velvet": (196, 664, 1.16), "Spark": (1400, 640, 1.18), "Boardwalk": (786, 690, 1.5), "Pier": (380, 910, 1.36), "Comet": (1200, 900, 1.4), "Drum": (800, 1040, 1.24)}


def night():
    a = Art(0, 0, W, 1200, 71)
    r = a.r
    a.open(clip_path=a.clip("M0 0H1600V1200H0Z"))
    a.rect(0, 0, W, 1200, a.lin((0, "#100B2E"), (.5, "#1E1650"), (.84, "#4A2A7C"), (1, "#8A3F8C")))
    for k in range(15):  # a road of milk across the sky
        x, y = 1720 - 125 * k, 60 + 78 * k + 34 * math.sin(k * 1.1)
        a.glow(x, y, 210, 130, ("#8E7AD8", "#C58AC8", "#7A8CE0")[k % 3], .24)
    d = {}
    for _ in range(900):
        x, y = r.uniform(4, 1596), r.uniform(4, 1190)
        if r.random() < .5:
            y = 60 + (1720 - x) * .62 + r.gauss(0, 70)
            if not 4 < y < 1190:
                continue
        s, c = r.choice((.8, 1, 1.3, 1.8)), r.choice(("#FFF1D6", "#E3D2FF", "#C9D8FF"))
        d[c] = d.get(c, "") + f"M{x - s:.0f} {y:.0f}a{s} {s} 0 1 0 {2 * s:g} 0a{s} {s} 0 1 0 {-2 * s:g} 0"
    for c, path in d.items():
        a.path(path, c, opacity=.75)
    for name, x, y, points, lines, outline in SIGNS:
        at = [(x + px * 1.28, y + py * 1.28) for px, py in points]
        if outline:
            a.path(smooth([at[i] for i in outline], True), "#B9A2F0", opacity=.13)
        a.path("".join("M" + "L".join(f"{at[int(i)][0]:.0f} {at[int(i)][1]:.0f}" for i in way.split("-")) for way in lines.split()), stroke="#C7B6EA", stroke_width=1.6, opacity=.6)
        for i, (px, py) in enumerate(at):
            a.glow(px, py, 17, None, ("#FFE3B0", "#CFE0FF")[i % 2], .7)
            a.path(sparkle(round(px), round(py), (10, 7, 8)[i % 3]), "#FFFDF0")
    # The moon, and whoever lives there.
    a.glow(800, 600, 330, None, "#FFD9A0", .36)
    a.circ(800, 600, 118, a.rad((0, "#FFFDF0"), (.64, "#FFF0C4"), (1, "#FFCF8A")))
    for x, y, q in ((756, 556, 21), (846, 640, 27), (852, 560, 13), (766, 650, 15), (722, 610, 11), (806, 690, 10), (812, 520, 9)):
        a.ell(x, y, q, q * .84, "#F0BE78", opacity=.5)
        a.ell(x + 1, y + 2, q * .8, q * .62, "#E3A868", opacity=.4)
    a.path("M786 600V584L800 572L814 584V600Z", "#7A4458")
    a.rect(796, 588, 8, 12, GLOW, r=3)
    a.stroke("M808 575v-8q0 -6 5 -8", "#C9A0B4", 2.4)
    a.stroke("M822 600v-22M822 578h13", "#7A4458", 2)
    a.path("M823 579h12l-3 4l3 4h-12Z", CORAL)
    # A comet that has lost its hat.
    a.path("M640 1004Q500 1040 372 1130Q520 1066 652 1030Z", a.lin((0, "#9DF3E6", 0), (1, "#E9FFFA", .9), across=True))
    a.path("M646 1010Q540 1030 430 1076Q550 1050 652 1024Z", a.lin((0, "#FFFFFF", 0), (1, "#FFFFFF", .9), across=True))
    a.glow(656, 1016, 62, None, "#9DF3E6", .8)
    a.circ(656, 1016, 17, "#F4FFFC")
    a.stroke("M651 1015h.1M663 1015h.1", INK, 3.600)
    a.path("M653 1021q5 4 9 0", stroke=INK, stroke_width=1.8, stroke_linecap="round")
    a.path("M604 986h42M614 986q-1 -26 11 -26t11 26Z", CORAL, stroke=CORAL, stroke_width=4, stroke_linecap="round", transform="rotate(-26 625 980)")
    a.close()
    a.save("world/scope/Sky_Night.svg")


def island():
    """The places menu's map, drawn larger, with boats and small lights."""
    text = files.where("screens/places.svg").read_text()
    defs = re.search(r"<defs>(.*?)</defs>", text, re.S)[1]
    symbols = dict(re.findall(r'(?s)<symbol id="(District_\w+)"[^>]*>(.*?)</symbol>', defs))
    loose = dict(re.findall(r'(?s)(?:<(?:linearGradient|radialGradient|clipPath) id="(\w+)".*?</(?:linearGradient|radialGradient|clipPath)>)()', defs))
    a = Art(0, 0, W, 1200, 72)
    r = a.r
    used = set()
    for name in ISLAND:
        body = re.sub(r' data-name="[^"]*"', "", symbols[f"District_{name}"])
        used |= set(re.findall(r"url\(#(\w+)\)", body))
        a.defs.append(f'<symbol id="District_{name}" overflow="visible">{re.sub(r"url[(]#", "url(#m", body)}</symbol>')
    for m in re.finditer(r'(?s)<(linearGradient|radialGradient|clipPath) id="(\w+)"(.*?)</\1>', defs):
        if m[2] in used and m[2] in loose:
            a.defs.insert(0, f'<{m[1]} id="m{m[2]}"{m[3]}</{m[1]}>')
    a.open(clip_path=a.clip("M0 0H1600V1200H0Z"))
    a.rect(0, 0, W, 1200, a.lin((0, "#1E1648"), (.1, "#45297A"), (.2, "#8A3F8C"), (.28, "#DD6B7C"), (.34, "#FFB07C")))
    stars(a, 0, W, 250, 130, ((300, 90, 7), (1180, 130, 6), (760, 70, 6)))
    for x, y, w, lo, hi in ((80, 270, 380, "#F08A86", "#8C4A94"), (620, 300, 420, "#FFC093", "#D8687F"), (1120, 260, 380, "#F0917F", "#96498C"), (380, 200, 300, "#A4508F", "#5A3381")):
        cloud(a, x, y, w, lo, hi)
    a.path("M0 400V352Q110 320 220 344T430 400ZM1600 400V330Q1460 300 1340 338T1120 400Z", "#A04E8C")
    a.rect(0, 400, W, 800, a.lin((0, "#FFB084"), (.1, "#D96F84"), (.45, "#7A4490"), (1, "#2F2062")))
    a.glow(800, 410, 620, 120, "#FFE3B4", .7)
    d = {}
    for _ in range(340):
        y = 408 + 780 * r.random() ** 1.3
        w = 12 + (y - 390) * .1 * r.random()
        x, c = r.uniform(0, 1560), r.choice(("#FFD9A8", "#F3A2A0", "#B98AD0"))
        d[c] = d.get(c, "") + f"M{x:.0f} {y:.0f}h{w:.0f}v{1 + (y - 400) / 360:.1f}h{-w:.0f}Z"
    for c, path in d.items():
        a.path(path, c, opacity=.34)
    for p, q in (("Boardwalk", "Pier"), ("Boardwalk", "Comet"), ("Boardwalk", "Drum"), ("Boardwalk", "Meadow"), ("Boardwalk", "Gloam"), ("Velvet", "Pier"), ("Spark", "Comet")):
        (x0, y0, s0), (x1, y1, s1) = ISLAND[p], ISLAND[q]
        y0, y1 = y0 + 70 * s0, y1 + 70 * s1
        for k in range(1, 16):
            t = k / 16
            x, y = x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + 24 * math.sin(math.pi * t)
            a.circ(round(x), round(y), 7, GLOW, opacity=.25)
            a.circ(round(x), round(y), 2.6, "#FFF3D0")
    for name, (x, y, s) in ISLAND.items():
        a.raw(f'<use href="#District_{name}" transform="translate({x} {y}) scale({s})"/>')
    for x, y, s in ((1010, 770, 1.3), (600, 820, 1), (110, 880, 1), (1470, 1060, 1.6), (610, 600, .7), (1240, 620, .7), (560, 1120, 1.6), (1010, 1130, 1.5)):
        a.glow(x + 13 * s, y - 2 * s, 22 * s, None, GLOW, .7)
        a.open(transform=f"translate({x} {y}) scale({s})")
        a.path("M-16 0H16L11 7H-11Z", "#6B3A5A")
        a.path("M-1 -30V-3H-13ZM2 -26L13 -3H2Z", CREAM)
        a.circ(13, -2, 2, "#FFF6D6")
        a.close()
    for _ in range(90):  # small lights: lanterns that somebody let go
        x, y = r.uniform(60, 1540), r.uniform(330, 1180)
        a.circ(round(x), round(y), r.choice((1.6, 2, 2.6)), r.choice(("#FFF3D0", GLOW, "#FFC98A")), opacity=.85)
    a.close()
    a.save("world/scope/Sky_Island.svg")


def eyepiece(a):
    """Opaque but for the round hole of radius 200 at (500, 310); four brass plates wait for the arrows."""
    a.open(clip_path=a.clip("M-400 0H1400V658H-400Z"))  # in wide windows the wall goes on
    hole = "M300 310a200 200 0 1 0 400 0a200 200 0 1 0 -400 0Z"
    a.path("M-400 0H1400V658H-400Z" + hole, a.lin((0, "#3A1F4E"), (.5, "#6A3A58"), (1, "#43264F")), fill_rule="evenodd")
    for k in range(-4, 16):  # boards, and the light of the lamp on them
        x = 91 * k
        d = f"M{x} 0H{x + 3}V658H{x}Z"
        if 200 < x < 790:
            q = (262 ** 2 - min(262, abs(x - 500)) ** 2) ** .5
            d = f"M{x} 0H{x + 3}V{310 - q:.0f}H{x}ZM{x} {310 + q:.0f}H{x + 3}V658H{x}Z"
        a.path(d, "#2A1540", opacity=.6)
    a.ell(130, 170, 240, 210, a.rad((0, GLOW, .5), (.4, GLOW, .2), (1, GLOW, 0)))
    a.ell(900, 480, 210, 190, a.rad((0, GLOW, .26), (1, GLOW, 0)))
    ring = lambda r0, r1: (f"M{500 - r1} 310a{r1} {r1} 0 1 0 {2 * r1} 0a{r1} {r1} 0 1 0 {-2 * r1} 0Z"  # noqa: E731
                           f"M{500 - r0} 310a{r0} {r0} 0 1 0 {2 * r0} 0a{r0} {r0} 0 1 0 {-2 * r0} 0Z")
    a.path(ring(200, 280), "#1C1338", fill_rule="evenodd", opacity=.4, transform="translate(4 8)")
    a.path(ring(199, 276), a.lin((0, "#FFE6A0"), (.35, "#E3A344"), (.75, "#A8602F"), (1, "#6E3A34")), fill_rule="evenodd")
    a.path(ring(262, 270), "#FFF3C8", fill_rule="evenodd", opacity=.4)
    a.path(ring(199, 216), a.lin((0, "#6E3A34"), (.5, "#A8602F"), (1, "#FFD98C")), fill_rule="evenodd")
    a.path(ring(199, 204), "#2A1540", fill_rule="evenodd")
    d = ""
    for k in range(72):
        t = math.tau * k / 72
        r1 = 246 if k % 6 else 256
        d += f"M{500 + 226 * math.cos(t):.1f} {310 + 226 * math.sin(t):.1f}L{500 + r1 * math.cos(t):.1f} {310 + r1 * math.sin(t):.1f}"
    a.stroke(d, "#5C2F34", 2.2, opacity=.75)
    for k in range(4):
        t = math.tau * (k + .5) / 4
        x, y = 500 + 240 * math.cos(t), 310 + 240 * math.sin(t)
        a.circ(round(x), round(y), 11, "#8A4A30")
        a.circ(round(x), round(y) - 1, 9.5, "#FFDC8E")
        a.stroke(f"M{x - 5:.0f} {y - 5:.0f}l10 8", "#8A4A30", 2.6)
    for x, y in ((250, 310), (762, 310), (500, 65), (500, 572)):
        a.circ(x, y + 3, 33, "#1C1338", opacity=.4)
        a.circ(x, y, 32, a.lin((0, "#FFE6A0"), (1, "#B5692F")))
        a.circ(x, y, 26, "#35245F")
    # At the left, what astronomers need: a lamp, a map, tea.
    a.stroke("M96 0V74", INK, 3)
    a.path("M60 112Q62 76 96 74T132 112Z", "#3F8088")
    a.path("M60 112Q96 124 132 112Q132 118 96 119T60 112Z", "#9DF3E6")
    a.circ(96, 117, 11, "#FFFDF0")
    rot(a, 118, 236, -4)
    a.rect(-72, -66, 150, 136, "#1C1338", r=5, opacity=.35)
    a.rect(-76, -70, 150, 136, "#35245F", r=5)
    a.rect(-70, -64, 138, 124, "none", r=3, stroke="#C7B6EA", stroke_width=1.6)
    a.stroke("M-50 -30L-22 -44L4 -22L30 -34M4 -22L10 10L44 24M10 10L-26 22L-46 44", "#C7B6EA", 1.4)
    for x, y in ((-50, -30), (-22, -44), (4, -22), (30, -34), (10, 10), (44, 24), (-26, 22), (-46, 44)):
        a.path(sparkle(x, y, 6), "#FFE7B8")
    a.circ(0, -70, 5, ROSE)
    a.close()
    rot(a, 176, 392, 5)
    a.rect(-42, -30, 92, 66, "#FFE08A", r=3)
    for y, s in ((-10, "Not at the"), (7, "dragon. He"), (24, "is shy.")):
        a.text(4, y, s, 14.5, "#5B2F5E", 700)
    a.close()
    a.rect(18, 520, 214, 13, "#B5694F", r=4)
    a.rect(18, 529, 214, 6, "#7A4048", r=3)
    for x in (44, 198):
        a.path(f"M{x} 533h12v22q-12 -4 -12 -22Z", "#7A4048")
    for k, (x, h, c) in enumerate(((34, 62, "#C0506E"), (52, 54, "#3F8088"), (68, 66, "#7D64B8"), (86, 50, GOLD_D))):
        a.rect(x, 520 - h, 15, h, c, r=2)
        a.rect(x + 3, 520 - h + 8, 9, 3, "#FFE7B8", r=1)
    a.path("M132 486H170V506Q170 520 158 520H144Q132 520 132 506Z", "#FFF4DF")
    a.path("M170 492q14 0 12 10t-14 8", stroke="#FFF4DF", stroke_width=5)
    a.path(sparkle(151, 503, 8), CORAL)
    a.stroke("M143 478q-6 -8 0 -15t0 -14M157 478q-6 -8 0 -15t0 -14", "#FFF6E0", 3, opacity=.5)
    # At the right, a clock for stars.
    a.circ(884, 190, 66, "#1C1338", opacity=.35)
    a.circ(880, 184, 66, a.lin((0, "#FFE6A0"), (1, "#A8602F")))
    a.circ(880, 184, 55, "#2A1A5C")
    for k in range(12):
        t = math.tau * k / 12
        a.circ(round(880 + 46 * math.cos(t)), round(184 + 46 * math.sin(t)), 2.6 if k % 3 else 4, "#FFE7B8")
    a.stroke("M880 184L880 150M880 184L904 198", "#FFE7B8", 4)
    a.path("M874 200a16 16 0 1 0 8 24a13 13 0 0 1 -8 -24Z", "#FFF3D2", transform="translate(-4 -8) scale(1)")
    a.circ(880, 184, 5, CORAL)
    a.path("M850 330h96v16h-96Z", "#B5694F")
    a.path("M868 330Q860 290 898 286T928 330Z", "#35294D")   # the cat is an astronomer, too
    a.path("M872 300Q866 268 890 266Q914 264 914 296Q900 310 886 306T872 300ZM872 282L870 260L884 270ZM912 278L914 256L900 268Z", "#40325C")
    a.stroke("M881 288q3 3 7 0M897 287q3 3 7 0", "#FFE08A", 2.2)
    a.stroke("M928 326Q950 322 948 346Q946 366 938 364", "#35294D", 8)
    a.close()


def platform(a):
    """A leaf with a rail: people stand 24 below its upper edge."""
    a.path("M4 18Q150 -6 296 18Q290 26 280 28Q150 6 20 28Q10 26 4 18Z", "#3F7F72")
    for k in range(9):
        x = 22 + 32 * k
        y = 13 - 9 * (1 - ((x - 150) / 150) ** 2)
        a.stroke(f"M{x} {y + 14:.0f}V{y:.0f}", "#B98298", 4)
        a.circ(x, round(y, 1), 3.4, "#FFE3A0")
    a.stroke("M8 15Q150 -9 292 15", "#E0A2A8", 4)
    a.path("M2 25Q60 16 150 16T298 25Q250 40 150 40T2 25Z", a.lin((0, "#A9D3A4"), (1, "#4E8A72")))
    a.path("M14 26Q150 32 286 26M96 19L120 29M150 17V29M204 19L180 29M54 21L84 28M246 21L216 28", stroke="#D6EDBE", stroke_width=2.2, opacity=.75, stroke_linecap="round")


def gear(a):
    """A chain of cogs, 300 x 500: eight frames, a tooth a round."""
    def wheel(name, r, teeth, c):
        b = Art(0, 0, 1, 1)
        pts = []
        for k in range(teeth * 4):
            t = math.tau * (k + .5) / (teeth * 4)
            q = r if k % 4 in (1, 2) else r * .8
            pts.append(f"{q * math.cos(t):.0f} {q * math.sin(t):.0f}")
        b.path("M" + "L".join(pts) + "Z", c, stroke=c, stroke_width=5, stroke_linejoin="round")
        b.circ(0, 0, r * .58, shade(c, .35))
        b.stroke("".join(f"M0 0L{r * .6 * math.cos(k * math.tau / 5):.0f} {r * .6 * math.sin(k * math.tau / 5):.0f}" for k in range(5)), c, 8)
        b.circ(0, 0, r * .2, lit(c, .7))
        a.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(b.out)}</symbol>')

    for name, c in (("copper", "#C98A5E"), ("slate", "#8E84AE"), ("brass", "#E0A24A")):
        wheel(name, 62, 10, c)
    rows = [(96, 62, "copper"), (204, 128, "slate"), (96, 194, "brass"), (204, 260, "copper"), (96, 326, "slate"), (204, 392, "brass"), (96, 440, "copper")]
    for f in range(8):
        a.key(f + 1)
        a.stroke("M150 6V494", "#5C3A6C", 18)
        for i, (x, y, name) in enumerate(rows):
            a.raw(f'<use href="#{name}" transform="translate({x} {y}) rotate({(1, -1)[i % 2] * 4.5 * f + 18 * (i % 2):g})"/>')
        a.close()


def library():
    """What the program asks for by name."""
    for file, parts in (("lift", (("Lift_Platform", 300, 40, platform, None), ("Lift_Gear", 300, 500, gear, 8))), ("eyepiece", (("Eyepiece", 1000, 658, eyepiece, None),))):
        a = Art(0, 0, 1, 1, 5)
        x = 16
        for name, w, h, draw, frames in parts:
            b = Art(0, 0, 1, 1, 5)
            b.defs, b.known = a.defs, a.known
            draw(b)
            a.defs.append(f'<symbol id="{name}" overflow="visible"' + (f' data-frames="{frames}"' if frames else "") + f'>{"".join(b.out)}</symbol>')
            a.raw(f'<use href="#{name}" transform="translate({x} 16)"/>')
            entry(name, f"{file}.svg", name, w, h, True)
            x += w + 16
        a.box = (0, 0, x, 32 + max(p[2] for p in parts))
        a.save(f"rooms/{file}.svg")


def walls():
    a = Art(0, 0, SW, 430, 61)
    r = a.r
    a.rect(0, 0, SW, 412, a.lin((0, "#20123F"), (.6, "#5A3366"), (1, "#8A5272")))
    for x in (0, 120, 246, 744, 870, 990):  # ribs of the dome
        a.stroke(f"M{x} 404Q{x} 160 {495 + (x - 495) * .3:.0f} -10", "#3A1F4E", 12)
        a.stroke(f"M{x - 4} 404Q{x - 4} 160 {491 + (x - 495) * .3:.0f} -10", "#A8667A", 3, opacity=.6)
    a.glow(495, 200, 360, 240, "#8E7AD8", .45)
    frame = "M262 330V230Q262 50 495 50T728 230V330Z"
    a.path(frame, "#B5694F", stroke="#B5694F", stroke_width=18, stroke_linejoin="round")
    a.open(clip_path=a.clip(frame))
    a.rect(250, 40, 490, 300, a.lin((0, "#120C34"), (.6, "#45297A"), (.86, "#A84E86"), (1, "#FFB07C")))
    stars(a, 262, 728, 300, 120, ((350, 130, 8), (620, 110, 9), (540, 180, 6), (420, 220, 6)))
    a.path("M320 190L350 130L404 116L450 150L420 220M592 214L620 110L676 170L700 120", stroke="#C7B6EA", stroke_width=1.5, opacity=.6)
    a.glow(500, 120, 90, None, "#FFF0C0", .5)
    a.circ(500, 120, 26, "#FFF3CF")
    a.close()
    a.stroke("M417 56V330M573 56V330M262 236H728", "#B5694F", 7)
    a.rect(236, 332, 518, 13, "#E0A27C", r=5)
    for x, w in ((24, 190), (776, 190)):  # books about the sky, and one about soup
        a.rect(x - 6, 196, w + 12, 210, "#5C2F4E", r=6)
        for y in (252, 322, 392):
            q = x + 4
            while q < x + w - 14:
                h, b = r.choice((36, 42, 48)), r.choice((11, 14, 16))
                a.rect(q, y - h, b, h, r.choice(("#C0506E", "#3F8088", "#7D64B8", GOLD_D, "#F3DCC0", "#4E8A72")), r=2)
                q += b + 2
            a.rect(x - 2, y, w + 4, 7, "#E0A27C", r=2)
    a.rect(230, 360, 530, 46, "#6A3A58")
    for x in range(242, 700, 62):
        a.rect(x, 366, 54, 32, "#85506A", r=4)
    # The way down is the ladder.
    a.stroke("M92 404L112 170M142 404L150 170", "#E0A27C", 7)
    for t in (.08, .24, .4, .56, .72, .88):
        a.stroke(f"M{92 + 20 * t:.0f} {404 - 234 * t:.0f}L{142 + 8 * t:.0f} {404 - 234 * t:.0f}", "#C98A5E", 6)
    a.rect(84, 142, 84, 25, "#35245F", r=7)
    a.text(126, 160, "MEADOW", 14, "#FFE7B8", 900)
    a.save("world/scope/10-dome.svg")


def floor():
    a = Art(0, 380, SW, 278, 63)
    a.rect(0, GROUND, SW, 254, a.lin((0, "#95607A"), (.4, "#6E4678"), (1, "#3E2C66")))
    for k in range(-9, 10):
        a.path(f"M{495 + 52 * k} {GROUND}L{495 + 78 * k} 658h2L{497 + 52 * k} {GROUND}Z", "#2A1540", opacity=.3)
    a.ell(495, 530, 330, 92, "#2A1540", opacity=.4)
    a.ell(495, 527, 326, 90, "#35245F")
    a.ell(495, 527, 300, 82, "none", stroke=GOLD, stroke_width=4)
    for k in range(12):
        t = math.tau * k / 12
        a.path(sparkle(round(495 + 250 * math.cos(t)), round(527 + 68 * math.sin(t)), 13), "#FFE7B8", opacity=.8)
    a.path("M470 490a60 34 0 1 0 70 46a48 28 0 0 1 -70 -46Z", "#FFE7B8")
    a.glow(495, 440, 330, 60, "#B9A2F0", .45)
    a.save("world/scope/16-floor.svg")


def icon():
    a = Art(0, 0, 90, 50, 2)
    a.open(clip_path=a.clip("M0 0H90V50H0Z"))
    a.rect(0, 0, 90, 50, "#6A3A58")
    a.circ(45, 25, 24, "#E3A344")
    a.circ(45, 25, 18, a.lin((0, "#1E1650"), (1, "#8A3F8C")))
    a.path("M48 14A10 10 0 1 0 56 30A8 8 0 0 1 48 14Z", "#FFF3D2")
    for x, y, s in ((36, 18, 3), (54, 19, 4), (40, 33, 3)):
        a.path(sparkle(x, y, s), "#FFF6E6")
    a.close()
    a.save("world/scope/icon.svg")


def plan():
    rows, seats = [], []

    sits(rows, seats, "sofa1", "50-sofa.svg", 330, 448, ((-38, "front", -13), (38, "front", 13)))
    sits(rows, seats, "sofa2", "50-sofa.svg", 660, 448, ((-38, "front", -13), (38, "front", 13)))
    sits(rows, seats, "armchair1", "50-armchair-right.svg", 252, 540, ((0, "right", -20),))
    sits(rows, seats, "armchair2", "50-armchair-left.svg", 738, 540, ((0, "left", 20),))
    spots = lambda rows: "".join(f'<Spot x="{x}" y="{y}" title="skyscope.{name}" Description="skyscope.{name}.about"/>' for name, x, y in rows)  # noqa: E731
    sky = [(name, x + 128, y + 100) for name, x, y, *_ in SIGNS] + [("moon", 800, 640), ("comet", 656, 1050)]
    land = [("comet_point" if name == "Comet" else name.lower(), x, y + round(40 * s)) for name, (x, y, s) in ISLAND.items()]
    write("scope", width=SW, startScrollX=0, name="Telescope",
           assets=backs(("10-dome.svg", "16-floor.svg")) + things(rows),
           walk={"outline": [[90, 430], [900, 430], [960, 500], [930, 588], [60, 588], [30, 500]],
                 "holes": [[[240, 436], [420, 436], [420, 456], [240, 456]], [[570, 436], [750, 436], [750, 456], [570, 456]]]},
           enter={"box": [420, 500, 150, 40], "room": place(420, 500), "angle": 180},
           seats=seats, doors=[door("meadow", "districts/wonderland/exterior", (84, 166, 166, 404), (128, 434), "front")], taps=[{"name": "window", "target": "telescope"}],
           areas=[{"name": "window", "cursor": "hand", "shape": [[260, 40], [730, 40], [730, 290], [260, 290]]}],
           modules=[{"key": "skyscope"}],
           xml=[f'<Skyscope><Background name="skyscope.night" file="Sky_Night.svg"/><Background name="skyscope.island" file="Sky_Island.svg"/>'
                f'<Spots>{spots(sky)}</Spots><Spots>{spots(land)}</Spots></Skyscope>'],
           sounds=["crickets, far below"], ambience="meadow")


def draw():
    for part in (night, island, library, walls, floor, icon, plan):
        part()
    sofa("world/scope/50-sofa.svg", "#5E469A")
    armchair(1, "#C0506E", "world/scope/50-armchair-right.svg")
    armchair(-1, "#C0506E", "world/scope/50-armchair-left.svg")
