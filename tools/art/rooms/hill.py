"""Draws Gloaming Hill: a village that sleeps by day. Its houses wear nightcaps, and the pompoms are the lamps."""
from art.rooms.common import *
from art.shared.pen import FineArt as Art

NIGHT = ("#171040", "#3A2470", "#73398C", "#C25A86", "#FF9F76")

STONE, MOSS = "#8E84AE", "#4E7F6E"
PUMPKIN = "#F58A3C"


def sky():
    a = Art(0, 0, W, 430, 3)
    a.rect(0, 0, W, 430, a.lin(*((q, c) for q, c in zip((0, .3, .52, .7, .86), NIGHT))))
    stars(a, 0, W, 190, 90, ((560, 66, 5), (1016, 120, 5), (930, 58, 6), (690, 96, 4)))
    # A moon so near that the village has tied a washing line to it.
    a.glow(782, 206, 250, None, "#FFD9A0", .6)
    a.circ(782, 206, 78, a.rad((0, "#FFFBEA"), (.62, "#FFEDB8"), (1, "#FFC97C")))
    for x, y, q in ((752, 184, 13), (806, 232, 17), (812, 172, 8), (764, 236, 8), (742, 222, 6)):
        a.ell(x, y, q, q * .86, "#F4C077", opacity=.5)
    for x, y, w, lo, hi in ((430, 232, 240, "#E9807E", "#7C418E"), (880, 208, 260, "#F0917F", "#96498C"), (660, 268, 210, "#FFB287", "#C9607F"),
                            (60, 120, 240, "#8F4A94", "#4E2E80"), (1220, 120, 260, "#8F4A94", "#4E2E80"), (980, 276, 170, "#FFB287", "#C9607F")):
        cloud(a, x, y, w, lo, hi)
    # Hills behind hills, each with somebody awake on it.
    a.path("M0 330Q220 262 420 306T760 300T1100 292T1600 310V430H0Z", a.lin((0, "#9A4C86"), (1, "#C26A86")))
    a.path(smooth([(480, 420), (560, 352), (690, 318), (770, 286), (840, 288), (930, 332), (1060, 356), (1120, 420)]) + "Z", a.lin((0, "#5D3580"), (1, "#8A4A86")))
    # The path up, by its lanterns.
    a.path("M742 420Q700 386 776 368Q848 352 800 334Q768 322 792 300L800 300Q782 322 816 332Q876 352 812 372Q760 390 836 420Z", "#C98090", opacity=.55)
    for x, y, s in ((728, 392, 1), (846, 372, .9), (768, 352, .8), (838, 338, .7), (784, 318, .6), (806, 304, .5)):
        a.rect(x - .8 * s, y - 17 * s, 1.7 * s, 17 * s, "#2E1C55")
        a.glow(x, y - 18 * s, 17 * s, None, GLOW, .8)
        a.circ(x, y - 18 * s, 2.9 * s, "#FFF6D6")
    for x, y, s, lean in ((806, 290, 1, 3), (586, 352, .9, -4), (642, 338, .75, 2), (962, 350, .95, 5), (1030, 362, .8, -3)):
        small(a, x, y, s, lean)
    # A tree that fell asleep standing.
    a.stroke("M918 330Q914 306 922 290Q934 268 920 258M921 294Q934 284 946 290M919 304Q906 292 900 296", "#43276C", 4)
    a.stroke("M920 258Q908 250 902 260Q900 268 908 267", "#43276C", 3)
    a.save("world/hill/10-sky.svg")


def small(a, x, y, s, lean):
    """A house far away, its nightcap on."""
    a.open(transform=f"translate({x} {y}) scale({s})")
    a.path(f"M-15 4L{-14 + lean} -30H{14 + lean}L15 4Z", "#6E4190")
    a.path(f"M{4 + lean} -30H{14 + lean}L15 4H6Z", "#553078")
    a.path(f"M{-19 + lean} -28Q{-4 + lean} -40 {-2 + lean} -62Q{6 + 2 * lean} -72 {18 + lean} -60Q{8 + lean} -56 {19 + lean} -28Q{lean} -24 {-19 + lean} -28Z", "#46286E")
    a.glow(18 + lean, -58, 15, None, GLOW, .7)
    a.circ(18 + lean, -58, 3.4, "#FFF0C0")
    a.glow(lean, -14, 17, None, GLOW, .6)
    a.rect(-5 + lean * .6, -21, 8, 11, "#FFD98C", r=3)
    a.rect(-1.600 + lean * .6, -21, 1.400, 11, "#6E4190")
    a.close()


def pompom(a, x, y, r):
    d = "".join(f"M{x + r * .62 * math.cos(t * .785) - r * .5:.1f} {y + r * .62 * math.sin(t * .785):.1f}a{r * .5:g} {r * .5:g} 0 1 0 {r:g} 0a{r * .5:g} {r * .5:g} 0 1 0 {-r:g} 0" for t in range(8))
    a.path(d, "#FFCF7A")
    a.circ(x, y, r * .84, a.rad((0, "#FFFDF0"), (.6, "#FFF0C0"), (1, "#FFDB8E")))


def house(a, x, w, top, lean, colour, cap, tall, tip, over=18, base=406, beams=True):
    """A crooked house: its wall leans, its roof is a nightcap that ends in a lamp at tip (from the middle of the eaves)."""
    x0, x1 = x + lean, x + w + lean
    wall = f"M{x} {base}Q{x - 5} {(top + base) // 2} {x0} {top}H{x1}Q{x + w + 7} {(top + base) // 2} {x + w} {base}Z"
    a.path(wall, a.lin((0, mix(colour, "#4A2A8C", .5)), (.5, mix(colour, "#8A4488", .2)), (1, lit(colour, .24))))
    a.path(f"M{x1 - w * .13:.0f} {top}H{x1}Q{x + w + 7} {(top + base) // 2} {x + w} {base}H{x + w - w * .11:.0f}Q{x + w - w * .09:.0f} {(top + base) // 2} {x1 - w * .13:.0f} {top}Z", shade(colour, .4), opacity=.35)
    for _ in range(int(w * (base - top) / 3200)):
        bx, by = round(x + 12 + a.r.random() * (w - 46)), round(top + 14 + a.r.random() * (base - top - 40))
        a.rect(bx, by, 15, 5, shade(colour, .34), r=2, opacity=.45)
        a.rect(bx + 8, by + 7, 13, 5, shade(colour, .34), r=2, opacity=.45)
    if beams:
        wood = shade(colour, .62)
        a.stroke(f"M{x + 4} {base}Q{x - 1} {(top + base) // 2} {x0 + 4} {top}M{x + w - 4} {base}Q{x + w + 3} {(top + base) // 2} {x1 - 4} {top}", wood, 8)
    cx, left, right = (x0 + x1) / 2, x0 - over, x1 + over
    tx, ty = cx + tip[0], top - tip[1]
    side = 1 if tip[0] > 0 else -1
    bend = cx + side * w * .05
    if side > 0:
        roof = (f"M{left:.0f} {top + 8}C{left + w * .3:.0f} {top - tall * .2:.0f} {bend - w * .14:.0f} {top - tall * .55:.0f} {bend - w * .02:.0f} {top - tall * .9:.0f}"
                f"Q{bend + w * .08:.0f} {top - tall * 1.1:.0f} {tx:.0f} {ty:.0f}Q{bend + w * .2:.0f} {top - tall * .72:.0f} {bend + w * .25:.0f} {top - tall * .5:.0f}"
                f"Q{right - w * .14:.0f} {top - tall * .14:.0f} {right:.0f} {top + 8}Q{cx:.0f} {top - 4} {left:.0f} {top + 8}Z")
    else:
        roof = (f"M{right:.0f} {top + 8}C{right - w * .3:.0f} {top - tall * .2:.0f} {bend + w * .14:.0f} {top - tall * .55:.0f} {bend + w * .02:.0f} {top - tall * .9:.0f}"
                f"Q{bend - w * .08:.0f} {top - tall * 1.1:.0f} {tx:.0f} {ty:.0f}Q{bend - w * .2:.0f} {top - tall * .72:.0f} {bend - w * .25:.0f} {top - tall * .5:.0f}"
                f"Q{left + w * .14:.0f} {top - tall * .14:.0f} {left:.0f} {top + 8}Q{cx:.0f} {top - 4} {right:.0f} {top + 8}Z")
    a.path(f"M{x0} {top}H{x1}V{top + 26}Q{cx:.0f} {top + 12} {x0} {top + 26}Z", shade(colour, .6), opacity=.5)
    a.path(roof, a.lin((0, mix(cap, "#2E1C66", .35)), (1, cap)))
    a.open(clip_path=a.clip(roof))
    # Knitted, not tiled: rows of loops, a stripe now and then.
    rows, y = 0, top + 6
    while y > top - tall * 1.05:
        step = 17 - 7 * (top - y) / tall
        d = f"M{left:.0f} {y:.0f}" + f"q{step / 2:.1f} 9 {step:.1f} 0" * int((right - left + 40) / step + 1)
        a.path(d + f"v-9H{left:.0f}Z", shade(cap, .3) if rows % 4 else mix(cap, "#FFE3C0", .5), opacity=.42 if rows % 4 else .5)
        y -= step
        rows += 1
    a.path(f"M{bend + w * .1:.0f} {top - tall}Q{bend + w * .2:.0f} {top - tall * .4:.0f} {right - w * .16:.0f} {top + 12}H{right + 20:.0f}V{top - tall}Z", shade(cap, .5), opacity=.32)
    a.close()
    hem = mix(cap, "#FFF0DC", .72)  # the turned-up edge
    a.stroke(f"M{left + 4:.0f} {top + 7}Q{cx:.0f} {top - 6} {right - 4:.0f} {top + 7}", shade(hem, .22), 17)
    a.stroke(f"M{left + 4:.0f} {top + 4}Q{cx:.0f} {top - 9} {right - 4:.0f} {top + 4}", hem, 12)
    a.glow(tx, ty, 70, None, GLOW, .7)
    pompom(a, round(tx), round(ty), 14)


def sign(a, x, y, w, h, text, size, turn=0, hang=0):
    rot(a, x, y, turn)
    if hang:
        a.stroke(f"M{-w * .36:.0f} {-h / 2 - hang:.0f}V{-h / 2:.0f}M{w * .36:.0f} {-h / 2 - hang:.0f}V{-h / 2:.0f}", INK, 2.4)
    a.rect(-w / 2, -h / 2 + 3, w, h, INK, r=7, opacity=.35)
    a.rect(-w / 2, -h / 2, w, h, "#35245F", r=7)
    a.rect(-w / 2 + 3, -h / 2 + 3, w - 6, 3, "#6C52AE", r=1.5)
    a.text(0, size * .35, text, size, "#FFE7B8", 900)
    a.close()


def owl(a, x, y, s, c="#9A6B8E"):
    """Half asleep, in a nightcap."""
    a.open(transform=f"translate({x} {y}) scale({s})")
    a.path("M-22 34Q-28 -14 0 -16T22 34Z", c)
    a.path("M-12 34Q-14 10 0 8T12 34Z", mix(c, "#FFE8CB", .55))
    a.path("M-23 -2L-21 -19Q-10 -17 0 -13Q10 -17 21 -19L23 -2Z", c)
    for q in (-9.5, 9.5):
        a.circ(q, 0, 9.5, "#FFE8CB")
        a.circ(q, 1, 5.5, "#FFC547")
        a.circ(q, 2, 3, INK)
        a.path(f"M{q - 9.5} 0A9.5 9.5 0 0 1 {q + 9.5} 0Z", shade(c, .25))
    a.path("M-3.500 4H3.500L0 11Z", "#F59A3C")
    a.path("M-19 -13Q-10 -24 -3 -40Q10 -48 24 -30Q14 -32 19 -12Q0 -20 -19 -13Z", "#C9536B")
    a.stroke("M-18 -12Q0 -20 18 -11", "#FFF0DC", 5)
    a.circ(25, -27, 4.600, "#FFF0DC")
    a.close()


def left():
    a = Art(0, 0, W, 430, 12)
    # The Midnight Buffet.
    a.rect(304, 52, 24, 60, "#7A4468", transform="rotate(-6 316 80)")
    a.rect(296, 46, 36, 9, "#C98899", r=3, transform="rotate(-6 314 50)")
    a.stroke("M310 40q-9 -9 0 -18t-2 -18", "#C7A8E0", 7, opacity=.3)
    house(a, 262, 250, 132, 6, "#B7647E", "#5B3A94", 116, (104, 96))
    for x, y, t in ((306, 154, -3), (424, 152, 3)):
        rot(a, x, y, t)
        window(a, 0, 0, 42, 44, frame="#F3CDB6", box=["#FF8FA0", "#FFD27A"])
        a.close()
    sign(a, 386, 238, 214, 30, "MIDNIGHT BUFFET", 17, -1.5)
    a.glow(340, 330, 90, 120, GLOW, .6)
    a.path(arch(292, 258, 92, 148), "#F3CDB6")
    a.path(arch(299, 265, 78, 141), "#5C2A58")
    a.path(arch(304, 270, 68, 136), "#7E3B78")
    a.path("M338 270V406", stroke="#5C2A58", stroke_width=3)
    for x in (311, 344):
        a.path(arch(x, 288, 21, 46), a.lin((0, "#FFF0C0"), (1, "#FFB057")))
    a.circ(331, 352, 3, GOLD)
    a.circ(345, 352, 3, GOLD)
    a.path("M326 372q12 -9 24 0q-4 8 -12 8t-12 -8Z", GOLD_D)  # a letter slot that licks its lips
    # Pies cool in its window, under the eyes of one that looks back.
    a.glow(446, 320, 88, 84, GLOW, .55)
    a.rect(402, 266, 92, 84, "#F3CDB6", r=8)
    a.rect(408, 272, 80, 72, a.lin((0, "#FFE7A3"), (.6, "#FFC062"), (1, "#F2934F")), r=5)
    a.rect(446, 272, 4, 72, "#F3CDB6")
    for x, c in ((412, "#9A4B35"), (452, "#7E3B45")):
        a.rect(x, 294, 32, 3, "#B86241")
        for k in range(3):
            a.rect(x + 2 + 10 * k, 294 - (11, 8, 13)[k], 7, (11, 8, 13)[k], (c, "#C2503F", "#A3483A")[k], r=2)
    a.rect(394, 348, 108, 9, "#F7DCC6", r=4)
    for x, c in ((420, "#C9536B"), (474, "#6C4BA0")):
        a.path(f"M{x - 19} 337H{x + 19}L{x + 14} 349H{x - 14}Z", "#E9C9A0")
        a.path(f"M{x - 21} 338Q{x} 320 {x + 21} 338Z", "#E0974F")
        a.stroke(f"M{x - 9} 332l4 -3M{x + 5} 330l4 3", c, 3)
        a.path(f"M{x - 21} 336h42v4h-42Z", "#C97A3C")
    a.stroke("M416 320q-5 -6 0 -12t0 -12M424 320q-5 -6 0 -12", "#FFF6E0", 2, opacity=.7)
    a.circ(470, 329, 2.2, "#FFF6E0")
    a.circ(479, 329, 2.2, "#FFF6E0")
    a.circ(470, 329, 1, INK)
    a.circ(479, 329, 1, INK)
    lantern(a, 274, 288, .8)
    lantern(a, 516, 300, .74)
    # Odds & Evenings: what the other shops had too much of.
    house(a, -34, 262, 158, 4, "#5E93A0", "#C0506E", 122, (84, 112), 14)
    sign(a, 108, 196, 176, 28, "Odds &amp; Evenings", 17, 1.5)
    a.glow(95, 342, 92, 70, GLOW, .55)
    a.rect(38, 312, 116, 68, "#F3DCC0", r=8)
    a.rect(45, 318, 102, 62, a.lin((0, "#FFE9AE"), (.6, "#FFC062"), (1, "#EE8B4E")), r=4)
    for k, c in enumerate(("#C2503F", "#5C8FA8", "#9A4B85", "#3E9A68")):  # price tags on a line
        a.path(f"M{50 + 9 * k} 321v5h7l0 9h-7v-9", c)
    for x, h, c in ((132, 30, "#C2503F"), (123, 20, "#7D64B8"), (140, 16, "#3E8A84")):
        a.rect(x, 376 - h, 8, h, c, r=2)
    owl(a, 93, 352, 1.04)
    a.path("M28 378H166L172 388H22Z", "#B5694F")
    a.rect(22, 386, 150, 7, "#7A4458", r=3)
    a.rect(28, 376, 138, 4, "#F0B98E", r=2)
    a.path("M38 312L28 304H164L154 312Z", "#C0506E")
    for k in range(6):
        a.path(f"M{28 + k * 22.7:.0f} 304h11l-1 8h-9Z", "#FFF0D8")
    # Sacks and a chair with three legs, reduced again.
    for x, y, s, c in ((186, 404, 1, "#C98A6C"), (206, 406, .8, "#A8697A")):
        a.path(f"M{x - 17 * s} {y}Q{x - 24 * s} {y - 24 * s} {x - 5 * s} {y - 34 * s}L{x - 9 * s} {y - 43 * s}H{x + 8 * s}L{x + 5 * s} {y - 34 * s}Q{x + 23 * s} {y - 24 * s} {x + 17 * s} {y}Z", c)
        a.rect(x - 7 * s, y - 37 * s, 14 * s, 4 * s, "#F3DCC0", r=2)
    a.rect(173, 377, 27, 16, "#FFF4DF", r=3, transform="rotate(-8 186 385)")
    a.text(186, 389.5, "- %", 12.5, ROSE_D, 900, transform="rotate(-8 186 385)")
    lantern(a, 234, 262, .74)
    a.save("world/hill/20-houses-left.svg")


def key(a, x, y, s, c, turn=0):
    a.open(transform=f"translate({x} {y}) rotate({turn}) scale({s})")
    a.circ(0, 0, 7, "none", stroke=shade(c, .3), stroke_width=4.6)
    a.stroke("M0 8V30M0 29H7M0 22H5", shade(c, .3), 4.6)
    a.circ(0, -.6, 7, "none", stroke=c, stroke_width=3)
    a.stroke("M0 7.400V29.400M0 28.400H6.400M0 21.400H4.400", c, 3)
    a.close()


def right():
    a = Art(0, 0, W, 430, 23)
    # The way down to the cellars: the foot of the hill, walled up long ago, with a stair that smells of candles.
    a.path("M1010 408Q1018 330 1056 262Q1084 206 1120 204Q1164 206 1190 268Q1216 330 1226 408Z", a.lin((0, "#5F7F7C"), (1, "#3F6168")))
    bush(a, 1066, 270, 66, 44, "#3E7F68", 26)
    bush(a, 1178, 290, 60, 50, "#3E7F68", 26, ["#C7A6FF", "#F3C6F0"])
    bush(a, 1118, 222, 92, 40, "#468A6C", 30, ["#C7A6FF", "#F3C6F0"])
    for side in range(2):
        for k in range(6):
            y = 262 + 24 * k
            x = 1040 + (side * 128) + (3, -2, 1, -3, 2, 0)[k]
            a.rect(x, y, 30, 22, mix(STONE, ("#C9A0B0", "#6E6496", "#A294C0")[(k + side) % 3], .4), r=5)
            a.rect(x + 2, y + 1, 26, 4, "#E6D4E6", r=2, opacity=.35)
    a.glow(1119, 360, 90, 96, "#FFC978", .8)
    a.path(arch(1066, 240, 106, 166), a.lin((0, "#241447"), (.55, "#6A3A78"), (1, "#F0A05C")))
    a.open(clip_path=a.clip(arch(1066, 240, 106, 166)))  # the stair turns down out of sight; its candles go first
    a.path("M1066 240H1090Q1096 340 1078 406H1066ZM1172 240H1148Q1142 340 1160 406H1172Z", "#2A1650", opacity=.55)
    for x, y, s in ((1078, 300, 1), (1090, 326, .86), (1101, 348, .74), (1111, 367, .62)):
        a.glow(x, y - 8 * s, 26 * s, None, GLOW, .8)
        a.rect(x - 3 * s, y - 6 * s, 6 * s, 12 * s, "#FFF0DC", r=1.5)
        a.path(f"M{x} {y - 17 * s:.1f}q{5 * s:.1f} {7 * s:.1f} 0 {10 * s:.1f}q{-5 * s:.1f} {-3 * s:.1f} 0 {-10 * s:.1f}Z", "#FFB04A")
        a.rect(x - 6 * s, y + 5 * s, 12 * s, 3, "#8A5A7C", r=1.5)
    a.stroke("M1162 338Q1150 348 1140 366T1120 392", "#F0B98E", 5)   # a rope to hold on to
    a.stroke("M1162 338V400M1141 364V400", "#7A4A78", 4)
    a.path("M1066 406V396H1172V406Z", "#FFD2A6")
    a.path("M1072 396Q1119 380 1166 396Z", "#C77A86")
    a.close()
    for k in range(9):
        t = math.pi * (k + .5) / 9
        rot(a, 1119 - 67 * math.cos(t), 294 - 67 * math.sin(t), 90 - math.degrees(math.pi - t) + (0, 2, -2)[k % 3])
        a.rect(-11, -13, 22, 26, mix(STONE, ("#D6B2B8", "#7E72A6", "#A99BC6")[k % 3], .45), r=5)
        a.rect(-8, -12, 16, 4, "#F0DFEA", r=2, opacity=.4)
        a.close()
    sign(a, 1119, 206, 112, 27, "CELLARS", 15, 2)
    for x, c, t in ((1098, GOLD, 6), (1119, GEM, -3), (1140, "#A98BF0", 5)):
        a.stroke(f"M{x} 219v20", INK, 1.6)
        key(a, x, 246, .86, c, t)
    # The Nodding House: everybody in it is just getting up.
    house(a, 1250, 268, 140, -4, "#8A6EC0", "#3F8088", 122, (-112, 104))
    a.glow(1390, 250, 170, 120, GLOW, .28)
    for x, t in ((1292, -2), (1424, 2)):  # two windows like eyes, their lids half up
        rot(a, x, 162, t)
        a.path(arch(-4, -4, 60, 80), "#F0D3E0")
        a.path(arch(2, 2, 48, 72), a.lin((0, "#FFE7A3"), (.6, "#FFC062"), (1, "#F2934F")))
        a.rect(24, 26, 4, 48, "#F0D3E0")
        a.open(clip_path=a.clip(arch(2, 2, 48, 72)))
        a.path("M0 0H52V30Q26 40 0 30Z", "#5E469A")
        a.stroke("M0 30Q26 40 52 30M0 22Q26 32 52 22M0 14Q26 24 52 14", "#8D74C4", 2)
        a.close()
        a.rect(-9, 76, 70, 8, "#F0D3E0", r=4)
        a.close()
    a.path("M1300 161Q1316 149 1338 155M1430 155Q1454 147 1470 161", "none", stroke="#5B3F8C", stroke_width=6, stroke_linecap="round")
    a.path(arch(1340, 282, 88, 124), "#F0D3E0")       # the door: a yawn
    a.glow(1384, 350, 80, 80, GLOW, .5)
    a.path(arch(1347, 289, 74, 117), "#7A3560")
    a.path("M1347 406V380Q1384 356 1421 380V406Z", "#E2758A")
    a.path("M1384 368V406", stroke="#C9536F", stroke_width=3, stroke_linecap="round")
    a.path("M1347 329V326A37 37 0 0 1 1421 326V329L1412 322A29 29 0 0 0 1356 322Z", "#5C2A58", opacity=.5)
    a.rect(1371, 291, 12, 14, "#FFF0DC", r=4)
    a.rect(1385, 291, 12, 14, "#FFF0DC", r=4)
    sign(a, 1384, 265, 124, 24, "Shh, till eight", 14, -1)
    # Socks for everyone.
    a.stroke("M1474 300Q1510 316 1548 296", INK, 1.8)
    for x, c in ((1486, CORAL), (1502, "#FFF0DC"), (1520, GEM)):
        a.path(f"M{x} 306h9v17l8 5q2 6 -4 6h-9q-4 0 -4 -5Z", c)
        a.rect(x, 305, 9, 4, lit(c, .7), r=1)
    lantern(a, 1242, 300, .76)
    lantern(a, 1496, 268, .78)
    house(a, 1550, 150, 176, 2, "#B7647E", "#5B3A94", 120, (60, 90), 10)
    rot(a, 1566, 214, 3)
    window(a, 0, 0, 30, 50, frame="#F3CDB6")
    a.close()
    a.save("world/hill/22-houses-right.svg")


def ground():
    a = Art(0, 370, W, 288, 27)
    r = a.r
    a.rect(0, GROUND - 4, W, H - GROUND + 4, a.lin((0, "#A56C8E"), (.3, "#75508E"), (1, "#3E2E70")))
    stones(a, GROUND, H, "#FFD3C4", "#20104A", "#FFE9C8", 50)
    # Grass comes in from the hill.
    a.path(smooth([(520, 402), (600, 414), (720, 409), (860, 414), (1000, 409), (1040, 402)]) + "Z", "#5C6A7E")
    tufts(a, [r.uniform(530, 1030) for _ in range(34)], 404, 414, ("#5F8A80", "#7BA88C", "#48707A"), 13)
    # A crooked fence, open where the path begins.
    for x0, x1 in ((526, 742), (856, 1022)):
        for y in (372, 390):
            a.stroke(f"M{x0} {y + 3}Q{(x0 + x1) // 2} {y - 5} {x1} {y + 2}", "#7E5474", 5)
        x = x0 + 6
        while x < x1:
            h, t = r.uniform(38, 50), r.uniform(-6, 6)
            rot(a, x, 409, t)
            a.path(f"M-4.500 0V{-h:.0f}L0 {-h - 7:.0f}L4.500 {-h:.0f}V0Z", "#B98298")
            a.path(f"M1.500 0V{-h - 5:.0f}L4.500 {-h:.0f}V0Z", "#80587E")
            a.close()
            x += r.uniform(17, 23)
    a.rect(712, 338, 6, 72, "#7E5474", r=2)  # the path goes round the hill and down to the square
    a.path("M668 334H742L756 346L742 358H668Q664 358 664 354V338Q664 334 668 334Z", "#35245F")
    a.text(706, 351, "SQUARE", 14, "#FFE7B8", 900)
    # Light on the stones.
    for x, y, rx, ry, c, k in ((95, 424, 190, 66, GLOW, .5), (360, 426, 210, 70, GLOW, .55), (1119, 424, 150, 66, "#FFB36B", .7), (1384, 426, 170, 62, GLOW, .45),
                               (800, 410, 240, 44, "#FFC79A", .45), (800, 520, 420, 110, "#FFA860", .5)):
        a.glow(x, y, rx, ry, c, k)
    # Where all paths meet, the stones lie in a ring.
    for rx, c, k in ((252, "#2E1B5A", .26), (240, "#FFB98E", .2)):
        a.ell(800, 520, rx, rx * .3, "none", stroke=c, stroke_width=7, opacity=k)
    d = ""
    for k in range(40):
        t = math.tau * k / 40
        d += f"M{800 + 222 * math.cos(t):.0f} {520 + 66 * math.sin(t):.0f}L{800 + 258 * math.cos(t):.0f} {520 + 77 * math.sin(t):.0f}"
    a.stroke(d, "#2E1B5A", 2, opacity=.3)
    # Fog, where nobody has walked yet.
    for x, y, rx, ry, q in ((560, 418, 150, 20, .5), (700, 408, 190, 18, .42), (900, 412, 200, 20, .45), (1040, 420, 130, 18, .5), (230, 414, 90, 16, .4), (1540, 420, 110, 22, .5), (60, 420, 100, 18, .4), (1250, 416, 90, 14, .35)):
        a.glow(x, y, rx, ry, "#C9B2F2", q)
    a.save("world/hill/16-ground.svg")


def gourd(a, x, y, w, h, c=PUMPKIN):
    """A pumpkin on (x, y): ribs, stalk, a leaf."""
    for k, (dx, rw, t) in enumerate(((-.34, .2, .34), (.34, .2, .42), (-.2, .24, .16), (.2, .24, .24), (0, .25, 0))):
        a.ell(x + dx * w, y - h * .48, rw * w, h * (.44, .44, .485, .485, .5)[k], a.lin((0, lit(shade(c, t), .3)), (1, shade(c, t + .16))))
    a.path(f"M{x - w * .05:.1f} {y - h * .93:.1f}Q{x - w * .04:.1f} {y - h * 1.1:.1f} {x + w * .07:.1f} {y - h * 1.16:.1f}l{w * .05:.1f} {h * .06:.1f}Q{x + w * .05:.1f} {y - h * 1.05:.1f} {x + w * .06:.1f} {y - h * .93:.1f}Z", "#5F8A5C")


EYE = ("M{x} -64L{x1} -92L{x2} -64Q{m} -58 {x} -64Z", "M{x} -66Q{m} -86 {x2} -66Q{m} -60 {x} -66Z", "M{x} -68Q{m} -74 {x2} -68Q{m} -62 {x} -68Z")


def face(a, k):
    """Of the great pumpkin: awake, sleepy, in the middle of a yawn."""
    fire = a.lin((0, "#FFF3B8"), (.6, "#FFD264"), (1, "#FF9B3D"))
    for x in (-52, 16):
        if k == 0:
            a.path(f"M{x} -66L{x + 18} -94L{x + 36} -66Q{x + 18} -60 {x} -66Z", fire)
        else:
            a.path(f"M{x} -72Q{x + 18} {-84 + 8 * k} {x + 36} -72Q{x + 18} {-62 + 2 * k} {x} -72Z", fire)
    a.path("M-6 -58L0 -66L6 -58Z", fire)
    if k == 0:
        a.path("M-50 -44Q0 -28 50 -44Q34 -12 0 -12T-50 -44ZM-18 -35V-26H-6V-34ZM8 -14V-23H20V-17Z", fire, fill_rule="evenodd")
    elif k == 1:
        a.path("M-28 -42Q0 -50 28 -42Q30 -14 0 -12T-28 -42Z", fire)
        a.path("M-16 -20Q0 -28 16 -20Q8 -13 0 -13T-16 -20Z", "#F2735C")
    else:
        a.path("M-27 -46Q0 -60 27 -46Q36 -8 0 -6T-27 -46Z", fire)
        a.path("M-20 -18Q0 -32 20 -18Q12 -8 0 -7T-20 -18Z", "#F2735C")
        a.rect(-6, -53, 12, 9, "#E5722E", r=2)


def pumpkin():
    """The light to gather round. He has been awake since yesterday."""
    a = Art(-150, -190, 300, 230, 5)
    a.glow(0, -62, 150, 124, "#FFB45A", .55)
    shadow(a, 112, 26, 0, 2)
    for x, y, q, c in ((-96, 8, 20, "#8E84AE"), (98, 8, 22, "#7C72A0"), (-66, 20, 18, "#A59AC2"), (66, 21, 18, "#8E84AE"), (0, 25, 22, "#A59AC2"), (-34, 24, 15, "#8E84AE"), (36, 25, 14, "#7C72A0")):
        a.ell(x, y, q, q * .5, shade(c, .3))
        a.ell(x, y - 3, q * .96, q * .42, c)
    gourd(a, 0, 14, 204, 132)
    a.path("M2 -108Q34 -132 62 -116Q46 -98 2 -108Z", "#6FA468")
    a.stroke("M-4 -110Q-44 -126 -50 -106Q-50 -96 -42 -99", "#6FA468", 3)
    a.open(id="face", data_frames=144)
    for i, (frame, k) in enumerate(((1, 0), (61, 1), (66, 2), (104, 1), (110, 0), (118, 1), (121, 0))):
        a.key(frame)
        face(a, k)
        a.close()
    a.close()
    # A nightcap was offered to him, and he took it.
    a.path("M-42 -112Q-20 -152 18 -168Q62 -172 78 -128Q58 -146 44 -138Q46 -120 50 -110Q4 -126 -42 -112Z", a.lin((0, "#6C52AE"), (1, "#46317A")))
    a.path("M18 -168Q62 -172 78 -128Q58 -146 44 -138Q46 -120 50 -110L30 -116Q34 -150 18 -168Z", "#35245F", opacity=.6)
    a.stroke("M-43 -110Q4 -126 51 -107", "#D9C6E8", 13)
    a.stroke("M-43 -113Q4 -129 51 -110", "#FFF0DC", 9)
    a.glow(80, -122, 34, None, GLOW, .7)
    a.circ(80, -122, 11, "#FFF3CC")
    a.save("world/hill/50-pumpkin.svg")


def little():
    """A small one for corners; it yawns when it wants to."""
    a = Art(-50, -80, 100, 95, 6)
    a.glow(0, -26, 56, 46, "#FFB45A", .5)
    shadow(a, 38, 9)
    gourd(a, 0, 5, 72, 50, "#F2A03F")
    a.open(id="face", data_frames=120)
    for frame, k in ((1, 0), (71, 1), (96, 0)):
        a.key(frame)
        fire = "#FFE08A"
        for x in (-13, 5):
            a.path(f"M{x} -25h8q-4 {(-11, -4)[k]} -8 0Z", fire)
        a.path("M-15 -17Q0 -10 15 -17Q10 -5 0 -5T-15 -17Z" if k == 0 else "M-8 -17Q0 -23 8 -17Q11 -3 0 -2T-8 -17Z", fire)
        a.close()
    a.close()
    a.save("world/hill/50-little-pumpkin.svg")


def log():
    """A bench: half a log, a cushion for whoever comes first."""
    a = Art(-95, -70, 190, 84, 7)
    shadow(a, 82, 13)
    wood = "#A8667A"
    for x in (-56, 56):
        a.path(f"M{x - 12} 3L{x - 9} -30H{x + 9}L{x + 12} 3Z", shade(wood, .45))
    a.path("M-84 -44Q-88 -22 -66 -24H66Q88 -22 84 -44Z", a.lin((0, wood), (1, shade(wood, .45))))
    a.path("M-84 -44Q-84 -49 -78 -49H78Q84 -49 84 -44Q84 -39 78 -39H-78Q-84 -39 -84 -44Z", lit(wood, .5))
    a.stroke("M-70 -44H-20M-10 -45H58M-50 -41.500H20", shade(wood, .1), 1.6, opacity=.6)
    a.path("M-66 -47Q-66 -54 -40 -54T-14 -47Q-14 -42 -40 -42T-66 -47Z", "#C0506E")
    a.stroke("M-62 -47Q-40 -42 -18 -47", "#F58FB0", 2)
    a.path("M14 -47Q14 -54 40 -54T66 -47Q66 -42 40 -42T14 -47Z", "#3F8088")
    a.stroke("M18 -47Q40 -42 62 -47", "#9DE0D8", 2)
    a.stroke("M70 -26q6 -10 12 -2M74 -24q8 -4 8 4", "#7FB28A", 3)
    a.save("world/hill/50-log.svg")


def stool(file, c):
    """A toadstool of the right height."""
    a = Art(-40, -70, 80, 82, 8)
    shadow(a, 26)
    a.path("M-10 3Q-6 -14 -8 -34H8Q6 -14 10 3Q0 7 -10 3Z", a.lin((0, "#C9A6B8"), (.4, "#FFEBDD"), (1, "#A97F9E"), across=True))
    a.path("M-30 -38Q-28 -30 0 -29T30 -38Z", shade("#F3DCC6", .3))
    a.path("M-31 -38Q-32 -50 0 -50T31 -38Q0 -32 -31 -38Z", a.lin((0, lit(c, .3)), (1, shade(c, .12))))
    for x, y, q in ((-17, -43, 4.4), (2, -46, 5), (19, -42, 3.8), (-4, -38.500, 3)):
        a.ell(x, y, q, q * .5, "#FFF0DC")
    a.save(file)


def post():
    """A lamp post that grew tired."""
    a = Art(-90, -280, 180, 295, 9)
    a.glow(34, -208, 96, None, GLOW, .66)
    shadow(a, 20, 6)
    a.path("M-13 4Q-11 -8 -6 -12H6Q11 -8 13 4Z", IRON)
    a.stroke("M0 -8Q-10 -90 -2 -170Q4 -244 36 -242Q42 -240 38 -228", IRON, 7)
    a.stroke("M-2 -20Q-12 -90 -4 -170Q1 -226 22 -236", IRON_L, 2)
    a.stroke("M-6 -150Q-26 -152 -26 -168Q-20 -176 -15 -168", IRON, 4)
    a.path("M22 -220H48L44 -188H26Z", a.lin((0, "#FFFBE6"), (1, "#FFD27A")))
    a.path("M18 -218Q35 -242 52 -218Z", IRON)
    a.rect(24, -190, 22, 5, IRON, r=2)
    a.rect(34, -218, 2.400, 30, IRON)
    a.path("M29 -200q6 -8 12 0q-2 4 -6 4t-6 -4Z", "#F59A3C", opacity=.7)
    a.save("world/hill/50-lamp.svg")


def lights():
    """Paper lanterns from cap to cap, some of them bats."""
    a = Art(0, 0, W, 230, 31)
    for (x0, y0), (x1, y1), sag, count in (((530, 138), (1232, 146), 44, 11),):
        cx, cy = (x0 + x1) / 2, (y0 + y1) / 2 + 2 * sag
        a.stroke(f"M{x0} {y0}Q{cx:.0f} {cy:.0f} {x1} {y1}", INK, 2)
        for k in range(1, count + 1):
            if k in (9, 10):  # the cellars' sign hangs there
                continue
            t = k / (count + 1)
            x, y = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1, (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1
            if k % 3 == 2:  # a bat, hanging as bats do
                a.open(transform=f"translate({x:.0f} {y:.0f})")
                a.path("M-2 0V6Q-16 4 -15 22Q-9 16 -5 21L0 32L5 21Q9 16 15 22Q16 4 2 6V0Z", "#4E3486")
                a.path("M-6 20Q-7 32 0 33T6 20Q5 14 0 14T-6 20Z", "#7D64B8")
                a.path("M-5 30L-6 37L-1 33ZM5 30L6 37L1 33Z", "#7D64B8")
                a.stroke("M-3.500 26q1.500 -2 3 0M.800 26q1.500 -2 3 0", "#FFE08A", 1.3)
                a.close()
            else:
                c = (PUMPKIN, "#A98BF0", "#F2A03F", GEM)[k % 4]
                a.glow(x, y + 18, 44, None, lit(c, .45), .6)
                a.stroke(f"M{x:.0f} {y:.0f}v6", INK, 1.4)
                a.ell(x, y + 18, 14, 12.5, a.rad((0, "#FFF8E0"), (.5, lit(c, .45)), (1, c)))
                a.ell(x, y + 18, 6, 12.5, "none", stroke=shade(c, .15), stroke_width=1, opacity=.6)
                a.rect(x - 4, y + 4, 8, 3, INK, r=1.5)
    a.save("world/hill/60-lights.svg")


def fog():
    """Violet fog comes up to the knees of whoever stands in front."""
    a = Art(0, 0, W, H, 33)
    for x, y, rx, ry, k in ((130, 626, 430, 92, .62), (620, 664, 470, 76, .55), (1080, 660, 430, 74, .55), (1510, 622, 410, 98, .62)):
        a.ell(x, y, rx, ry, a.rad((0, "#B79BE8", k), (.5, "#9A7CD6", k * .55), (1, "#8A6CC8", 0)), pointer_events="none")
    for s, x in ((1, 0), (-1, W)):  # dark corners: curled ferns and a fence post
        for k in range(7):
            h, q = 128 - 13 * k, 18 + 22 * k
            a.stroke(f"M{x + s * q} 660Q{x + s * (q - 4)} {660 - h * .7:.0f} {x + s * (q + 16)} {660 - h}q{s * 15} -5 {s * 14} 9q{s * -4} 8 {s * -10} 2", ("#2A1C58", "#332268", "#241850")[k % 3], 7 - k * .4)
        a.path("".join(leaf(x + s * (24 + 15 * k), 650, 46 - 3 * k, -1.57 + s * (.3 + .05 * k), .22) for k in range(9)), "#2E2060")
    a.save("world/hill/70-fog.svg")


def plan():
    rows, seats = [], []

    sits(rows, seats, "log1", "50-log.svg", 622, 440, ((-34, "front", -14), (34, "front", 14)))
    sits(rows, seats, "log2", "50-log.svg", 966, 440, ((-34, "front", -14), (34, "front", 14)))
    sits(rows, seats, "toadstool1", "50-stool-coral.svg", 632, 548, ((0, "right", -20),))
    sits(rows, seats, "toadstool2", "50-stool-teal.svg", 968, 548, ((0, "left", 20),))
    rows += [("pumpkin", "50-pumpkin.svg", 800, 520, 0, {"stopFrame": 0}), ("lamp1", "50-lamp.svg", 536, 430, 0, {}), ("lamp2", "50-lamp.svg", 1226, 434, 0, {}),
             ("little1", "50-little-pumpkin.svg", 404, 430, 0, {"stopFrame": 0}), ("little2", "50-little-pumpkin.svg", 1198, 440, 0, {"stopFrame": 0}),
             ("little3", "50-little-pumpkin.svg", 1466, 438, 0, {"stopFrame": 0})]
    write("hill", startScrollX=305, name="Gloaming Hill",
           signs={"buffet": [279, 223, 214, 33], "cellars": [1062, 193, 113, 28], "square": [663, 332, 92, 27], "outlet": [20, 180, 176, 32]},
           assets=backs(("10-sky.svg", "16-ground.svg", "20-houses-left.svg", "22-houses-right.svg")) + things(rows) + backs(("60-lights.svg", "70-fog.svg")),
           walk={"outline": [[24, 430], [520, 430], [540, 448], [1030, 448], [1060, 430], [1576, 430], [1590, 500], [1560, 588], [40, 588], [10, 500]],
                 "holes": [[[690, 506], [800, 496], [910, 506], [910, 536], [800, 548], [690, 536]]]},
           enter={"box": [700, 562, 200, 18], "room": place(700, 562), "angle": 0},
           seats=seats,
           doors=[door("square", "plaza", (662, 300, 856, 404), (760, 458), "front", arrive=[918, 470, 60, 14]), door("buffet", "districts/nevermore/midnight_buffet", (292, 258, 384, 404), (338, 434), "front"), door("cellars", "districts/nevermore/goldenkey_dungeon", (1066, 240, 1172, 404), (1119, 434), "front")],
           areas=[{"name": "outlet", "cursor": "hand", "shape": [[38, 304], [154, 304], [154, 392], [38, 392]]}], xml=['<Outlet url="stores/odds_and_evenings"/>'],
           modules=[{"key": "nevermore", "layer": 80}], taps=[{"name": "outlet", "target": "outlet", "walkTo": [95, 434]}], sounds=["wind round the chimneys", "an owl"], ambience="hill")


def draw():
    for part in (sky, ground, left, right, pumpkin, little, log, post, lights, fog):
        part()
    stool("world/hill/50-stool-coral.svg", "#E2607A")
    stool("world/hill/50-stool-teal.svg", "#3FA0A0")
    plan()
