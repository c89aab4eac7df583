"""Draws Mossbell Meadow: houses that are mushrooms, bluebells that ring, a terrace with a telescope and the lift up to it."""
from art.rooms.common import *
from art.shared.pen import FineArt as Art

MOSS, GRASS, EARTH = "#4E8A72", "#6FA57C", "#7A4A68"
UP = 900        # room units between the floors
SHAFT = (235, 385, 225, 490)
BELL = "#7C8CF0"


def upper(y):
    """How large things are that stand on the terrace at height y of the picture."""
    return (y + 100) / 377.27


def gills(a, x, y, w, h, c):
    """The underside of a cap: lit by the windows below it."""
    a.ell(x, y, w, h, a.lin((0, shade(c, .35)), (1, lit(c, .35))))
    d = "".join(f"M{x + w * .16 * math.sin(t):.0f} {y + h * .2 * math.cos(t):.0f}L{x + w * .95 * math.sin(t):.0f} {y + h * .93 * math.cos(t):.0f}" for t in (q * .21 for q in range(-14, 15)))
    a.stroke(d, shade(c, .4), 2, opacity=.45)


def cap(a, x, y, w, h, c, spots, lean=0):
    """A mushroom's hat with its rim at height y."""
    top = f"M{x - w} {y}C{x - w + 4} {y - h * .72:.0f} {x - w * .5 + lean:.0f} {y - h} {x + lean} {y - h}S{x + w - 4} {y - h * .72:.0f} {x + w} {y}Q{x + w * .5:.0f} {y + h * .17:.0f} {x} {y + h * .17:.0f}T{x - w} {y}Z"
    a.path(top, a.lin((0, lit(c, .3)), (.55, c), (1, shade(c, .3))))
    a.open(clip_path=a.clip(top))
    a.path(f"M{x + w * .3:.0f} {y - h}Q{x + w * .7:.0f} {y - h * .4:.0f} {x + w * .5:.0f} {y + h * .2:.0f}H{x + w + 10}V{y - h}Z", shade(c, .55), opacity=.26)
    for dx, dy, q in spots:
        a.ell(x + dx * w + lean * -dy, y + dy * h, q, q * .66, shade("#FFE9D6", .18), transform=f"rotate({dx * 34:.0f} {x + dx * w:.0f} {y + dy * h:.0f})")
        a.ell(x + dx * w + lean * -dy - 1.5, y + dy * h - 1.5, q * .88, q * .55, "#FFF0DC", transform=f"rotate({dx * 34:.0f} {x + dx * w:.0f} {y + dy * h:.0f})")
    a.close()


def stem(a, x, y, w0, w1, base, c="#F6DFCB"):
    """From under the cap at height y down to the ground."""
    a.path(f"M{x - w0} {y}Q{x - w0 + 6} {(y + base) // 2} {x - w1} {base}H{x + w1}Q{x + w0 - 6} {(y + base) // 2} {x + w0} {y}Z",
           a.lin((0, shade(c, .5)), (.25, shade(c, .12)), (.5, lit(c, .2)), (.8, shade(c, .22)), (1, shade(c, .5)), across=True))


def porthole(a, x, y, r):
    a.glow(x, y, r * 2.6, None, GLOW, .5)
    a.circ(x, y, r + 4, "#A8667A")
    a.circ(x, y, r, a.lin((0, "#FFF0C0"), (1, "#FFB057")))
    a.path(f"M{x - r} {y + r * .4:.0f}Q{x} {y + r * .1:.0f} {x + r} {y + r * .4:.0f}Q{x + r * .6:.0f} {y + r} {x} {y + r}T{x - r} {y + r * .4:.0f}Z", "#E8774F", opacity=.7)
    a.rect(x - 1.3, y - r, 2.6, 2 * r, "#A8667A")
    a.rect(x - r, y - 1.3, 2 * r, 2.6, "#A8667A")


def round_door(a, x, base, w, h, c):
    a.glow(x, base - h * .5, w, h * .8, GLOW, .45)
    a.path(arch(x - w / 2 - 7, base - h - 7, w + 14, h + 7), "#A8667A")
    a.path(arch(x - w / 2, base - h, w, h), c)
    a.stroke(f"M{x - w * .17:.0f} {base - h + 5}V{base}M{x + w * .17:.0f} {base - h + 5}V{base}", shade(c, .3), 2)
    a.circ(x, base - h * .68, w * .17, a.lin((0, "#FFF0C0"), (1, "#FFB057")))
    a.circ(x + w * .3, base - h * .4, 3.4, GOLD)


def bell(a, x, y, s, turn=0, c=BELL, glow=True):
    """A bluebell that hangs from (x, y)."""
    a.open(transform=f"translate({x:g} {y:g})" + (f" rotate({turn})" if turn else "") + (f" scale({s:g})" if s != 1 else ""))
    if glow:
        a.glow(0, 26, 44, None, "#FFE3A0", .6)
    a.circ(0, 29, 5, "#FFF3C8")
    a.path("M0 0Q14 2 13 16Q14 24 20 28Q14 28 10 32Q6 28 0 32Q-6 28 -10 32Q-14 28 -20 28Q-14 24 -13 16Q-14 2 0 0Z", a.lin((0, shade(c, .25)), (.7, c), (1, lit(c, .6))))
    a.path("M-5 4Q-9 14 -7 26", "none", stroke="#DDE2FF", stroke_width=2, stroke_linecap="round", opacity=.7)
    a.path("M-6 3Q0 -5 6 3Q0 6 -6 3Z", "#4E8A72")
    a.close()


def sky():
    a = Art(0, 0, W, 440, 4)
    a.rect(0, 0, W, 440, a.lin((0, "#1E1648"), (.26, "#41297C"), (.48, "#7E418F"), (.66, "#D76E80"), (.78, "#FFB583")))
    stars(a, 0, W, 190, 80, ((700, 70, 6), (1060, 96, 5), (402, 60, 5), (1330, 62, 4)))
    a.glow(1120, 110, 90, None, "#FFE9BF", .42)
    a.path("M1127 84A26 26 0 1 0 1145 120A21.500 21.500 0 0 1 1127 84Z", "#FFF3D2")
    for x, y, w, lo, hi in ((640, 176, 220, "#F08A86", "#8C4A94"), (980, 214, 260, "#FFA884", "#B4558E"), (700, 236, 230, "#FFC093", "#D8687F"), (1240, 180, 240, "#EE8585", "#83458F"), (380, 128, 230, "#A4508F", "#5A3381")):
        cloud(a, x, y, w, lo, hi)
    a.glow(960, 330, 420, 130, "#FFD09A", .7)
    # A valley of mushrooms, each with somebody at home.
    a.path(smooth([(560, 360), (700, 318), (840, 326), (980, 300), (1140, 318), (1300, 296), (1480, 318), (1620, 306)]) + "V440H560Z", "#C06C8A")
    for x, y, s, c in ((742, 330, .8, "#B8628C"), (1010, 318, .6, "#C67490"), (1046, 322, .9, "#B8628C"), (1296, 312, .8, "#C67490"), (1340, 318, .56, "#B8628C"), (982, 326, .5, "#B8628C"), (1500, 326, .8, "#C67490")):
        a.open(transform=f"translate({x} {y}) scale({s})")
        a.path("M-9 30L-7 -22H7L9 30Z", mix(c, "#FFE3CF", .4))
        a.path("M-36 -20Q-34 -56 0 -56T36 -20Q0 -12 -36 -20Z", c)
        a.ell(-14, -36, 6, 4, "#FFDCC6", opacity=.6)
        a.ell(12, -42, 5, 3.5, "#FFDCC6", opacity=.6)
        a.rect(-3.500, -8, 7, 9, "#FFE6A6", r=3)
        a.close()
    a.path(smooth([(560, 400), (690, 356), (860, 350), (1040, 362), (1200, 348), (1400, 356), (1620, 344)]) + "V440H560Z", a.lin((0, "#8A5A92"), (1, "#6C5A8E")))
    # A brook that has caught the sky.
    a.path("M960 352Q1000 360 966 370Q900 384 950 408H1010Q960 386 1006 372Q1040 360 990 352Z", "#FFC79A", opacity=.75)
    for _ in range(26):
        x, y = a.r.uniform(700, 1560), a.r.uniform(358, 396)
        a.circ(round(x), round(y), 1.6, a.r.choice(("#FFE6A6", "#FFD27A")), opacity=.8)
    a.save("world/meadow/10-sky.svg")


def ground():
    a = Art(0, 370, W, 288, 27)
    r = a.r
    a.path(f"M0 {GROUND + 2}Q400 396 800 {GROUND}T1600 {GROUND - 4}V658H0Z", a.lin((0, "#98A688"), (.2, "#6F8F84"), (.55, "#4C6C82"), (1, "#363F74")))
    # Paths worn by many feet, from the lift to the doors.
    a.path("M250 500Q420 486 560 508T900 470Q1000 446 1010 408H880Q890 440 760 462T420 474Q300 470 220 486Z", "#E0AE9E", opacity=.3)
    a.path("M620 506Q820 560 1120 520T1600 500V556Q1400 540 1140 566T640 566Q480 548 460 500Z", "#E0AE9E", opacity=.24)
    for _ in range(60):
        x = r.uniform(0, W)
        y = r.uniform(430, 650)
        s = scale_at(y)
        a.ell(round(x), round(y), round(r.uniform(20, 60) * s), round(r.uniform(3, 7) * s), r.choice(("#9FC59A", "#2A2F68")), opacity=.07)
    d = {}
    for _ in range(150):
        x, y = r.uniform(0, W), r.uniform(414, 650)
        c = r.choice(("#8FB994", "#6A9490", "#566F96"))
        for t in (-2, -1.6, -1.2):
            d[c] = d.get(c, "") + leaf(x, y, 11 * scale_at(y) * r.uniform(.7, 1.1), t, .16)
    for c, path in d.items():
        a.path(path, c, opacity=.5)
    for _ in range(44):  # daisies, going to bed
        x, y = round(r.uniform(20, W - 20)), round(r.uniform(420, 640))
        q = 2.6 * scale_at(y)
        a.ell(x, y, q, q * .6, r.choice(("#FFF0DC", "#F3C6E0", "#C9CEFF")), opacity=.75)
    for x, y, rx, ry, c, k in ((880, 424, 190, 56, GLOW, .55), (1484, 428, 170, 56, GLOW, .5), (310, 500, 180, 54, "#FFC978", .55), (800, 524, 330, 90, "#FFD28A", .5), (560, 500, 130, 44, GLOW, .35)):
        a.glow(x, y, rx, ry, c, k)
    # The hill from which something is going to grow.
    a.path("M980 424Q1040 356 1200 352T1424 424Q1200 440 980 424Z", a.lin((0, "#86A98A"), (1, "#5F7F86")))
    a.path("M1010 404Q1080 362 1200 358Q1130 376 1090 420Q1040 420 980 424Z", "#B9CF9C", opacity=.4)
    tufts(a, [1000 + 18 * k for k in range(24)], 380, 424, ("#9CC49A", "#6FA08C", "#5A8A86"), 15)
    a.ell(1200, 396, 64, 12, "#6E4A68")
    for x, y, q in ((1150, 398, 12), (1172, 404, 15), (1200, 406, 17), (1230, 404, 14), (1250, 398, 11), (1190, 394, 12), (1214, 394, 12)):
        a.ell(x, y, q, q * .6, ("#8A5C74", "#7A4A68")[q % 2])
    a.rect(1252, 350, 5, 48, "#A8667A", r=2)
    a.rect(1228, 336, 54, 26, "#F0C9A4", r=5, transform="rotate(-5 1255 349)")
    a.text(1255, 353, "soon", 15, "#5B2F5E", 900, transform="rotate(-5 1255 349)")
    a.save("world/meadow/16-ground.svg")


def houses():
    a = Art(0, 0, W, 430, 15)
    # One for a family, one for an uncle.
    a.glow(880, 250, 230, 190, GLOW, .3)
    gills(a, 880, 196, 120, 26, "#F3C9B0")
    stem(a, 880, 196, 56, 82, 408)
    cap(a, 880, 196, 176, 146, "#E2607A", ((-.66, -.3, 17), (-.3, -.66, 22), (.12, -.36, 18), (.5, -.62, 16), (.72, -.2, 15), (-.12, -.9, 12), (-.42, -.12, 11)), 10)
    for x, y, q in ((-26, 246, 16), (30, 262, 13)):
        porthole(a, 880 + x, y, q)
    a.stroke("M822 300Q880 314 938 300", "#A8667A", 6)
    for x in range(828, 938, 14):
        a.rect(x, 282, 4, 22, "#C98899", r=2)
    a.stroke("M820 284Q880 296 940 284", "#F0B98E", 5)
    round_door(a, 880, 406, 60, 88, "#3F8088")
    # Vira Varur: the bakery.
    a.glow(788, 340, 62, 44, GLOW, .5)
    a.stroke("M832 310H752M762 310V320M808 310V320", "#7A4E72", 3.500)
    a.rect(742, 319, 88, 46, "#F0B98E", r=9)
    a.rect(745, 322, 82, 40, "#35245F", r=7)
    a.text(786, 356, "Vira Varur", 14, "#FFE7B8", 900)
    a.path("M766 343V335Q766 331 770 331H802Q806 331 806 335V343Z", "#E8A55C")
    a.path("M764 334Q764 327 771 327H801Q808 327 808 334Q808 339 804 337Q800 335 797 339Q794 342 791 337Q788 334 785 338Q782 342 779 337Q776 334 773 338Q770 341 768 338Q764 339 764 334Z", "#FF9AC0")
    a.circ(786, 325.500, 3, "#E2395F")
    bush(a, 796, 408, 62, 34, "#3E8A6A", 26, ["#C7B6FF", "#8E9CF4"])
    bush(a, 958, 408, 52, 28, "#3E8A6A", 22, ["#FFB3C0", "#FFE0A0"])
    a.glow(1484, 270, 200, 160, GLOW, .3)
    gills(a, 1490, 214, 104, 24, "#EAD0C0")
    stem(a, 1490, 214, 46, 70, 408, "#EAD9D2")
    cap(a, 1490, 214, 152, 122, "#E8A24A", ((-.6, -.34, 15), (-.2, -.68, 18), (.2, -.3, 16), (.56, -.56, 14), (-.34, -.1, 9)), -8)
    porthole(a, 1474, 262, 14)
    porthole(a, 1512, 286, 11)
    round_door(a, 1490, 406, 52, 78, "#8A5CB0")
    bush(a, 1576, 410, 50, 30, "#3E8A6A", 28, ["#C7B6FF", "#8E9CF4"])
    bush(a, 1414, 410, 40, 22, "#3E8A6A", 16)
    a.rect(1560, 338, 6, 72, "#A8667A", r=2)
    a.path("M1524 334H1586L1599 346L1586 358H1524Q1520 358 1520 354V338Q1520 334 1524 334Z", "#35245F")
    a.text(1556, 351, "SQUARE", 13.5, "#FFE7B8", 900)
    # The washing of somebody with eight legs.
    a.stroke("M1052 198Q1190 236 1338 204", INK, 1.8)
    for k, x in enumerate(range(1112, 1284, 22)):
        y = 213 + 7 * math.sin((x - 1052) / 286 * math.pi)
        c = (CORAL, "#FFF0DC", GEM, GOLD)[k // 2 % 4]
        a.path(f"M{x} {y:.0f}h8v14l7 4q2 6 -4 6h-8q-3 0 -3 -4Z", c)
    a.save("world/meadow/18-mushrooms.svg")


def terrace():
    a = Art(0, 0, W, 500, 19)
    r = a.r
    x0, x1, y0, y1 = SHAFT
    # Behind the terrace: a hedge of tall mushrooms in the evening light.
    for x, y, w, h, c in ((24, 168, 70, 64, "#B35A86"), (444, 186, 44, 36, "#8F5AA4"), (664, 196, 34, 30, "#B35A86")):
        stem(a, x, y, w * .2, w * .26, 216, "#D9B6C6")
        cap(a, x, y, w, h, mix(c, "#6A3A88", .2), ((-.5, -.4, 8), (0, -.7, 9), (.5, -.36, 7)))
    # The face of the hill, with the doors of those who live inside it.
    face = smooth([(-30, 232), (200, 238), (420, 238), (640, 236), (700, 250), (716, 300), (736, 360), (770, 412), (796, 440)]) + "Q740 492 560 490T200 490T-30 488Z"
    a.path(face, a.lin((0, "#8E5C78"), (.5, "#704A78"), (1, "#5A4A80")))
    a.open(clip_path=a.clip(face))
    for k in range(26):
        x, y = r.uniform(-10, 740), r.uniform(262, 480)
        q = r.uniform(14, 34)
        a.ell(round(x), round(y), round(q), round(q * .55), r.choice(("#A8708A", "#5C3A6C", "#7E5C8C")), opacity=.4)
    for x, h in ((60, 70), (170, 110), (420, 60), (520, 90), (610, 120), (668, 80)):
        a.stroke(f"M{x} 240Q{x + 16} {240 + h * .4:.0f} {x - 6} {240 + h * .7:.0f}T{x + 4} {240 + h}", "#B98298", 5, opacity=.55)
        a.stroke(f"M{x + 4} {240 + h * .3:.0f}q18 10 22 34", "#B98298", 3, opacity=.55)
    a.path("M690 236Q770 400 820 450H640Q700 400 668 236Z", "#2E1B5A", opacity=.25)
    a.close()
    for x, y, q in ((556, 330, 18), (612, 316, 14), (120, 336, 18)):
        porthole(a, x, y, q)
    round_door(a, 664, 488, 58, 86, "#C0506E")
    round_door(a, 88, 488, 50, 74, "#3F8088")
    for x, y, s in ((30, 470, 1), (722, 478, .9), (418, 484, .8), (172, 484, .7)):  # small lamps that grew there
        a.glow(x, y - 14 * s, 40 * s, None, "#9DF3E6", .5)
        for dx, h, q in ((-9, 12, 7), (5, 20, 9), (17, 9, 6)):
            a.stroke(f"M{x + dx * s:.0f} {y}v{-h * s:.0f}", "#D9E9E4", 3 * s)
            a.path(f"M{x + (dx - q) * s:.1f} {y - h * s:.1f}q{q * s:.1f} {-15 * s:.1f} {2 * q * s:.1f} 0Z", "#8FE9DE")
    # The lift: a shaft between two roots, a bell to call it.
    a.path(f"M{x0 - 10} {y1}V{y0 + 26}Q{x0 - 8} {y0 + 4} {x0 + 14} {y0 + 6}H{x1 - 14}Q{x1 + 8} {y0 + 4} {x1 + 10} {y0 + 26}V{y1}Z", "#B4788E")
    a.rect(x0, y0 + 10, x1 - x0, y1 - y0 - 10, a.lin((0, "#3A2160"), (1, "#54306E")), r=8)
    a.glow(310, 420, 84, 80, GLOW, .32)
    for x in (x0 + 7, x1 - 7):
        a.rect(x - 3.5, y0 + 12, 7, y1 - y0 - 12, "#7A4E86")
        for y in range(y0 + 22, y1 - 4, 16):
            a.rect(x - 5, y, 10, 5, "#9A6EA0", r=2)
    for side, x in ((-1, x0 - 12), (1, x1 + 12)):
        a.stroke(f"M{x} 492Q{x + side * 8} 420 {x - side * 2} 360T{x} 236", "#8A5470", 15)
        a.stroke(f"M{x - 4} 488Q{x - 4 + side * 8} 420 {x - 4 - side * 2} 360T{x - 4} 240", "#C58C98", 3.500)
        for y in (270, 330, 392, 448):
            a.path(leaf(x, y, 26, -.6 if side > 0 else -2.5) + leaf(x, y + 10, 20, .5 if side > 0 else 2.6), "#5E9A7C")
    # Whoever waits for the stairs.
    a.open(transform="translate(4 -42)")
    a.rect(398, 386, 96, 44, "#35245F", r=7)
    a.text(446, 404, "LIFT", 16, "#FFE7B8", 900)
    a.text(446, 421, "stairs: 3 days", 12.5, "#D9C6F0", 700)
    a.rect(443, 428, 6, 102, "#7A4E72", r=2)
    a.path("M400 372q20 -4 44 2t40 -4", stroke="#D9C6F0", stroke_width=3, stroke_linecap="round", opacity=.5)
    a.path("M470 388q-2 -9 8 -9h26q9 0 9 -10l2 -9q5 0 5 8q0 20 -14 20Z", "#E9B694")
    a.circ(488, 371, 14, "#8A5CB0")
    a.path("M488 371m-9 0a9 9 0 1 1 9 9a6 6 0 1 1 3 -10", stroke="#D9C6F0", stroke_width=2.6)
    a.stroke("M514 360l-1 -9M519 361l4 -8", "#E9B694", 2)
    a.circ(513, 350, 1.9, INK)
    a.circ(523, 352, 1.9, INK)
    a.rect(474, 350, 19, 12, "#C0506E", r=2.500, transform="rotate(-9 483 356)")
    a.stroke("M480 349q3 -5 7 -1", "#7A3050", 2)
    a.close()
    # Its roof is a lawn.
    lawn = smooth([(-30, 212), (120, 205), (340, 204), (560, 206), (690, 214), (724, 236), (706, 250)]) + "Q560 240 420 246T200 246T-30 244Z"
    a.path(lawn, a.lin((0, "#93AE92"), (.5, "#7B9C90"), (1, "#5C8484")))
    drip = "M-30 240"
    x = -30
    while x < 700:
        w = r.uniform(18, 34)
        drip += f"q{w / 2:.0f} {r.uniform(12, 26):.0f} {w:.0f} 0"
        x += w
    a.path(drip + "L690 228H-30Z", "#6B9488")
    a.path("M-30 236Q300 243 700 233V229Q300 238 -30 231Z", "#A9C9A0", opacity=.7)
    tufts(a, [12 + 15 * k for k in range(46)], 206, 214, ("#A9CDA0", "#7FB094", "#5F9488"), 13)
    a.rect(x0, 236, x1 - x0, 20, "#3A2160")  # where the platform comes up
    a.rect(x0 - 6, 231, x1 - x0 + 12, 7, "#F0C08A", r=3)
    a.rect(x0 - 6, 236, x1 - x0 + 12, 4, "#A86468", r=2)
    for x, y, rx, ry in ((130, 226, 110, 16), (540, 226, 130, 16), (310, 226, 90, 14)):
        a.glow(x, y, rx, ry, GLOW, .4)
    a.save("world/meadow/20-terrace.svg")


def telescope():
    """Brass, and always pointed at the one star that winks back."""
    a = Art(-80, -170, 160, 185, 6)
    shadow(a, 46, 9)
    for d in ("M0 -76L-36 2", "M0 -76L36 2", "M0 -76L4 6"):
        a.stroke(d, "#7A4458", 6)
        a.stroke(d, "#B5694F", 2.5)
    a.stroke("M-18 -36Q0 -28 19 -36", "#7A4458", 4)
    a.circ(0, -80, 9, GOLD_D)
    a.open(transform="translate(0 -92) rotate(-32)")
    tube = a.lin((0, "#FFE6A0"), (.35, "#F2B84B"), (1, "#9A5A2E"))
    a.rect(-62, -7, 26, 14, tube, r=3)
    a.rect(-40, -10, 56, 20, tube, r=4)
    a.rect(10, -14, 58, 28, tube, r=5)
    for x, h in ((-42, 24), (8, 32), (62, 34)):
        a.rect(x, -h / 2, 7, h, a.lin((0, "#FFF3C8"), (.4, GOLD_D), (1, "#7A3F2A")), r=3)
    a.ell(70, 0, 5, 15, "#BFE9EE")
    a.rect(-66, -6, 7, 12, IRON, r=3)
    a.close()
    a.glow(60, -130, 26, None, "#DFFCF4", .6)
    a.path(sparkle(60, -130, 8), "#FFFFFF")
    a.save("world/meadow/50-telescope.svg")


def toadstool(file, c):
    from art.rooms import hill
    hill.stool(file, c)


def lamp():
    """The light to gather round: a mushroom that glows because it likes company."""
    a = Art(-130, -190, 260, 210, 7)
    a.glow(0, -104, 150, 120, "#FFD98C", .62)
    shadow(a, 62, 15)
    for x, h, q, c in ((-44, 34, 20, "#FFB8A0"), (40, 26, 17, "#FFCB8A")):
        a.path(f"M{x - 5} 4L{x - 3} {-h}H{x + 3}L{x + 5} 4Z", "#F3DCC6")
        a.path(f"M{x - q} {-h + 3}Q{x - q} {-h - q} {x} {-h - q}T{x + q} {-h + 3}Q{x} {-h + 8} {x - q} {-h + 3}Z", a.lin((0, "#FFF3D0"), (1, c)))
    a.path("M-17 6Q-10 -20 -13 -84H13Q10 -20 17 6Q0 12 -17 6Z", a.lin((0, "#C9A0B4"), (.4, "#FFF3E2"), (1, "#B98AA4"), across=True))
    a.ell(0, -84, 62, 13, a.lin((0, "#F2A45C"), (1, "#FFF3C8")))
    a.path("M-78 -84C-78 -134 -40 -156 0 -156S78 -134 78 -84Q40 -74 0 -74T-78 -84Z", a.rad((0, "#FFFBE6"), (.5, "#FFE6A0"), (1, "#FFB467")))
    for x, y, q in ((-44, -104, 9), (-14, -130, 11), (22, -104, 9), (46, -122, 8)):
        a.ell(x, y, q, q * .7, "#FFFFFF", opacity=.75)
    a.path("M-7 -40q7 6 14 0", "none", stroke="#A8667A", stroke_width=2.4, stroke_linecap="round")
    a.circ(-8, -50, 2.2, "#7A4458")
    a.circ(8, -50, 2.2, "#7A4458")
    a.save("world/meadow/50-glowcap.svg")


def bluebell(file, bells, height, lean, c):
    """Taller than people, and each has its own notes. Tapped, the bells swing."""
    a = Art(-110, -height - 40, 220, height + 60, 8)
    shadow(a, 26, 7)
    for t, q in ((-2.3, 92), (-.9, 98), (-1.9, 74), (-1.2, 70)):
        a.path(leaf(0, 2, q, t, .13), "#3F7F72" if q > 80 else "#5E9A7C")
    tip = lean * 78
    a.stroke(f"M0 2Q{-lean * 10} {-height * .6:.0f} {lean * 18} {-height * .94:.0f}Q{lean * 46} {-height - 14} {tip} {-height * .8:.0f}", "#4E8A72", 6)
    a.stroke(f"M-2 -10Q{-lean * 10 - 2} {-height * .6:.0f} {lean * 16} {-height * .94:.0f}", "#8FC2A0", 1.8)
    places = [(lean * 78, -height * .8), (lean * 54, -height * .95), (lean * 24, -height * .92)][:bells]
    a.open(id="bells", data_frames=36)
    for i, (frame, t) in enumerate(((1, 0), (7, 13), (14, -10), (21, 6), (28, -3), (36, 0))):
        a.key(frame, tween="ease")
        for k, (x, y) in enumerate(places):
            turn = t * (1, .8, 1.15)[k]
            a.raw(f'<use id="b{k}" href="#bell" transform="translate({x:.0f} {y:.0f}) rotate({turn:g}) scale({(1.1, .95, .8)[k]})"/>')
        a.close()
    a.close()
    b = Art(0, 0, 1, 1)
    b.defs, b.known = a.defs, a.known
    bell(b, 0, 0, 1, 0, c)
    a.defs.append(f'<symbol id="bell" overflow="visible">{"".join(b.out)}</symbol>')
    a.save(file)


def leafbench():
    a = Art(-95, -100, 190, 114, 9)
    shadow(a, 82, 13)
    for x in (-54, 54):
        a.stroke(f"M{x} 2Q{x - 5} -20 {x} -40", "#7A4E72", 9)
    a.path("M-86 -52Q-70 -96 0 -92T86 -52Q0 -38 -86 -52Z", a.lin((0, "#7FB28A"), (1, "#3F7F72")))
    a.stroke("M0 -90V-48M0 -66Q-30 -76 -50 -76M0 -66Q30 -76 50 -76M0 -54Q-38 -58 -66 -60M0 -54Q38 -58 66 -60", "#A9D3A4", 2, opacity=.7)
    a.path("M-84 -46Q0 -54 84 -46Q88 -34 70 -32H-70Q-88 -34 -84 -46Z", a.lin((0, "#9CCB94"), (1, "#4E8A72")))
    a.path("M-82 -46Q0 -54 82 -46Q0 -40 -82 -46Z", "#C9E6AE")
    a.save("world/meadow/50-leaf-bench.svg")


SCALE, BELLY = "#46A08E", "#F3D9A8"


def dragon():
    """Asleep since the terrace was built around him. 24 frames: he sneezes a smoke ring."""
    a = Art(-130, -168, 260, 180, 10)
    shadow(a, 112, 13)
    back = a.lin((0, lit(SCALE, .35)), (.6, SCALE), (1, shade(SCALE, .35)))
    a.path("M10 0Q118 8 122 -34Q122 -62 98 -66Q92 -60 98 -54Q108 -44 92 -32Q70 -20 20 -26Z", a.lin((0, SCALE), (1, shade(SCALE, .3))))  # the tail
    a.path("M97 -72L120 -82L110 -58Z", "#F2A03F")
    for x, y, t in ((-40, -92, -26), (-14, -104, -10), (14, -104, 8), (40, -93, 26), (62, -74, 44)):
        a.path("M-11 4Q-5 -16 2 -20Q6 -6 11 4Z", "#F2A03F", transform=f"translate({x} {y}) rotate({t})")
    a.path("M-84 0Q-92 -46 -52 -82Q-20 -108 18 -102Q66 -92 82 -48Q90 -8 62 0Z", back)
    a.path("M-62 0Q-56 -28 -18 -32T44 -18Q60 -8 48 0Z", BELLY)
    a.stroke("M-44 -10Q-8 -22 40 -8M-50 -2Q0 -14 50 -1", shade(BELLY, .25), 2)
    a.path("M-4 -70Q10 -112 52 -122Q46 -106 56 -98Q46 -92 52 -80Q38 -82 34 -66Q18 -74 -4 -70Z", a.lin((0, "#F7B25C"), (1, "#C0605C")))
    a.stroke("M0 -70Q18 -100 50 -119M10 -70Q28 -90 52 -97", "#8F3F58", 2.2, opacity=.6)
    for x in (-40, 30):
        a.path(f"M{x - 20} 2Q{x - 22} -16 {x} -16T{x + 22} 2Z", SCALE)
        a.stroke(f"M{x - 9} -2v-5M{x} -1v-6M{x + 9} -2v-5", BELLY, 3)
    head = Art(0, 0, 1, 1)
    head.defs, head.known = a.defs, a.known
    for x, t in ((16, 22), (-2, 2)):
        head.path("M-6 6Q-4 -16 8 -24Q8 -8 7 6Z", "#F3D9A8", transform=f"translate({x} -30) rotate({t})")
    head.path("M-52 -4Q-52 -22 -24 -26Q-12 -42 10 -38Q38 -32 36 -6Q32 14 -4 14Q-48 14 -52 -4Z", back)
    head.path("M-51 -4Q-46 14 -4 14Q14 14 25 8Q0 8 -20 4T-51 -4Z", BELLY)
    head.path("M18 -22Q40 -32 46 -20Q36 -14 24 -12Z", "#F7B25C")
    head.circ(-40, -12, 2.4, shade(SCALE, .6))
    head.circ(-31, -15, 2.4, shade(SCALE, .6))
    head.ell(4, -5, 7, 3.6, "#FF9A7C", opacity=.7)
    a.defs.append(f'<symbol id="head" overflow="visible">{"".join(head.out)}</symbol>')
    a.defs.append('<symbol id="puff" overflow="visible"><ellipse rx="20" ry="16" fill="none" stroke="#E9DCF8" stroke-width="9"/><ellipse cx="-2" cy="-2" rx="20" ry="16" fill="none" stroke="#FFFFFF" stroke-width="3.5"/></symbol>')
    shut, tight = "M-15 -16q7 6 14 0", "M-16 -21l9 5l-9 5"
    a.open(id="sneeze", data_frames=24)
    # frame, head (x, y, turn), eye, ring (x, y, size, opacity)
    for frame, (x, y, t), eye, ring in ((1, (-72, -18, 0), shut, None), (5, (-68, -30, 14), tight, None), (8, (-78, -16, -9), tight, (-118, -30, .22, 1)),
                                        (12, (-72, -18, 0), shut, (-112, -62, .62, .95)), (18, (-72, -18, 0), shut, (-100, -108, 1, .7)), (24, (-72, -18, 0), shut, (-94, -138, 1.2, 0))):
        a.key(frame, tween="ease")
        a.raw(f'<g id="face" transform="translate({x} {y}) rotate({t})"><use href="#head"/><path d="{eye}" fill="none" stroke="#1F4A4C" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/></g>')
        if ring:
            a.raw(f'<use id="ring" href="#puff" transform="translate({ring[0]} {ring[1]}) scale({ring[2]})" opacity="{ring[3]}"/>')
        a.close()
    a.close()
    a.save("world/meadow/50-dragon.svg")


def shop(a, on):
    """Deep Finds: what the moles dug up this week."""
    a.path("M-206 0Q-196 -120 -128 -190Q-70 -244 6 -244Q96 -242 148 -176Q198 -108 206 0Z", a.lin((0, "#8FB98C"), (.6, "#5E917F"), (1, "#4A7480")))
    a.path("M-196 -60Q-176 -150 -110 -200Q-60 -236 4 -238Q-70 -196 -100 -140T-130 0H-204Z", "#BFD89C", opacity=.35)
    bush(a, -72, -210, 80, 30, "#3E8A6A", 18, ["#C7B6FF", "#8E9CF4"])
    bush(a, 104, -188, 74, 30, "#3E8A6A", 18, ["#FFB3C0", "#FFE0A0"])
    a.path("M48 -238L52 -282H74L78 -226Z", "#B5694F")
    a.rect(45, -288, 36, 9, "#E0A27C", r=4)
    front = "M-150 0Q-152 -160 0 -164T150 0Z"
    a.path("M-150 0Q-152 -160 0 -164T150 0", stroke="#A8667A", stroke_width=14)
    a.path(front, a.lin((0, "#8A5A86"), (1, "#F0C6A0")))
    if on:
        a.glow(0, -60, 150, 110, GLOW, .55)
    glass = a.lin((0, "#FFF0C0"), (.6, "#FFC66E"), (1, "#F2934F")) if on else a.lin((0, "#5A4293"), (1, "#7C5AA6"))
    for x in (-94, 94):
        a.circ(x, -66, 37, "#F3DCC0")
        a.circ(x, -66, 30, glass)
        c = "#9A4B35" if on else "#463070"
        a.path(f"M{x - 26} -52H{x + 26}V-49H{x - 26}Z", c)
        for k, (h, q) in enumerate(((14, 8), (20, 7), (11, 10))):
            a.rect(x - 20 + 15 * k, -52 - h, q, h, c, r=3)
        a.rect(x - 1.5, -96, 3, 60, "#F3DCC0")
        a.rect(x - 42, -28, 84, 8, "#F3DCC0", r=4)
        bush(a, x, -20, 76, 18, "#3E8A6A", 18, ["#FF8FA0", "#FFD27A"])
    a.path(arch(-40, -110, 80, 110), "#F3DCC0")
    a.path(arch(-32, -102, 64, 102), "#3F8088")
    a.stroke("M-11 -98V0M11 -98V0", "#2A5A68", 2.4)
    a.circ(0, -70, 13, glass, stroke="#F3DCC0", stroke_width=4)
    a.circ(20, -44, 4, GOLD)
    a.rect(-82, -160, 164, 34, "#35245F", r=9)
    a.text(0, -136, "Deep Finds", 23, "#FFE7B8", 900)
    for x in (-62, 62):
        if on:
            a.glow(x, -108, 40, None, GLOW, .7)
        a.path(f"M{x - 7} -114H{x + 7}L{x + 5} -98H{x - 5}Z", "#FFF3C8" if on else "#8A6CB0")
        a.path(f"M{x - 10} -113Q{x} -126 {x + 10} -113Z", INK)
    a.path("M-206 2Q-180 -16 -150 -6Q-120 -18 -96 -4Q-60 -12 -44 2ZM206 2Q180 -16 150 -6Q120 -18 96 -4Q60 -12 44 2Z", "#6FA08C")


def store():
    """60 frames: up to 40 the shop grows out of its hill, the last one is the same with lit windows."""
    a = Art(-210, -300, 420, 300, 11)
    for name, on in (("dark", False), ("lit", True)):
        b = Art(0, 0, 1, 1, 3)
        b.defs, b.known = a.defs, a.known
        shop(b, on)
        a.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(b.out)}</symbol>')
    keys = ((1, .3, .02), (9, .62, .16), (14, .5, .34), (21, .9, .5), (28, .86, 1.1), (34, 1.04, .95), (40, 1, 1))
    for frame, kx, ky in keys:
        a.key(frame, tween="ease" if frame < 40 else None)
        a.raw(f'<use id="shop" href="#dark" transform="scale({kx} {ky})"/>')
        a.close()
    a.key(60)
    a.raw('<use id="shop" href="#lit"/>')
    a.close()
    a.save("world/meadow/store.svg", frames=60)


def mole():
    """The shopkeeper: thick glasses, a lamp on the forehead, and a tape measure for holes."""
    a = Art(-90, -200, 180, 200, 12)
    fur = "#5C4A80"
    shadow(a, 62, 10, 0, -6)
    for x in (-28, 28):
        a.ell(x, -8, 24, 9, "#F0A2A8")
    a.path("M-62 -10Q-74 -96 -44 -142Q-22 -174 0 -174T44 -142Q74 -96 62 -10Q0 4 -62 -10Z", a.lin((0, lit(fur, .25)), (.6, fur), (1, shade(fur, .35))))
    a.path("M-44 -12Q-50 -70 -30 -88H30Q50 -70 44 -12Q0 -2 -44 -12Z", "#3FA0A0")
    a.path("M-22 -52H22V-34Q22 -26 12 -26H-12Q-22 -26 -22 -34Z", "#2A7F84")
    a.rect(-14, -66, 6, 24, GOLD, r=2)
    a.path("M8 -66l9 4l-6 22l-7 -2Z", "#FFF0DC")
    a.stroke("M-30 -88L-40 -112M30 -88L40 -112", "#2A7F84", 6)
    for s in (-1, 1):
        a.path(f"M{s * 52} -84Q{s * 84} -80 {s * 82} -52Q{s * 66} -44 {s * 56} -60Z", fur)
        a.ell(s * 78, -50, 13, 10, "#F0A2A8")
        a.stroke("".join(f"M{s * (70 + 7 * k)} -44l{s * 1} 7" for k in range(3)), "#FFE8DC", 3)
    a.path("M-14 -112Q-12 -122 0 -122T14 -112Q10 -100 0 -100T-14 -112Z", "#F58FA6")
    a.ell(-4, -115, 4, 2.4, "#FFD9E0")
    a.stroke("M-10 -97Q0 -90 10 -97", INK, 2.6)
    a.stroke("M-18 -108L-42 -112M-18 -104L-40 -101M18 -108L42 -112M18 -104L40 -101", "#C7B6EA", 1.6)
    for x in (-20, 20):
        a.circ(x, -134, 17, "#DFFCF4", stroke=GOLD_D, stroke_width=4.5)
    a.stroke("M-4 -137Q0 -141 4 -137", GOLD_D, 4)
    a.open(id="eyes", data_frames=96)
    for frame, on in ((1, True), (60, False), (64, True), (70, False), (74, True)):
        a.key(frame)
        for x in (-20, 20):
            if on:
                a.circ(x, -133, 7.500, INK)
                a.circ(x - 2.500, -136, 2.600, "#FFFFFF")
            else:
                a.stroke(f"M{x - 8} -133q8 6 16 0", INK, 3)
        a.close()
    a.close()
    a.glow(0, -176, 40, None, GLOW, .8)
    a.path("M-46 -150Q-44 -184 0 -186T46 -150Q0 -164 -46 -150Z", "#E8A24A")
    a.path("M10 -185Q44 -180 46 -150Q36 -154 24 -156Q24 -176 10 -185Z", "#C0703A", opacity=.6)
    a.circ(0, -174, 11, "#FFFBE6", stroke=IRON, stroke_width=4)
    a.save("world/meadow/mole.svg")


def shovelbird():
    """First child: what stands there. Second child: the bird that digs. Frame 1 sings, frame 2 rests."""
    a = Art(-35, -56, 70, 60, 13)
    bird = Art(0, 0, 1, 1)
    bird.defs, bird.known = a.defs, a.known
    bird.path("M-14 0v-8M-6 0v-8", "none", stroke="#F59A3C", stroke_width=2.6, stroke_linecap="round")
    bird.path("M-30 -24L-18 -22Q-20 -44 0 -46Q17 -46 16 -28Q14 -6 -8 -6Q-22 -6 -22 -18Z", a.lin((0, "#8FB4F4"), (1, "#4E6CC4")))
    bird.path("M-10 -8Q8 -4 13 -24Q2 -28 -6 -20Z", "#FFE3C0")
    bird.path("M-18 -22Q-10 -32 2 -24Q-4 -10 -16 -12Z", "#3A4F9E")
    bird.path("M15 -36L26 -31L14 -28Z", "#F59A3C")
    bird.path("M-2 -46Q0 -56 6 -52Q4 -50 6 -46Z", "#4E6CC4")
    a.defs.append(f'<symbol id="bird" overflow="visible">{"".join(bird.out)}</symbol>')
    a.defs.append('<symbol id="spade" overflow="visible"><path d="M0 -34V-6" stroke="#B5694F" stroke-width="3.500" stroke-linecap="round"/><path d="M-5 -35H5" stroke="#B5694F" stroke-width="3.500" stroke-linecap="round"/><path d="M-7 -10H7V-2Q7 4 0 7Q-7 4 -7 -2Z" fill="#C9D2E8"/><path d="M0 -10H7V-2Q7 4 0 7Z" fill="#8E9CC4"/></symbol>')
    for frame in (1, 2):
        a.key(frame)
        a.raw('<g id="heap"><ellipse cx="6" cy="1" rx="28" ry="4" fill="#1C1338" opacity=".3" pointer-events="none"/><path d="M8 3Q12 -8 20 -8T33 3Z" fill="#8A5C74"/></g>')
        a.open(id="digs", data_frames=24)
        for i, (f, turn, dx, dy, spade, clod) in enumerate(((1, 0, 0, 0, 8, None), (5, 16, 2, 2, -6, None), (9, 22, 3, 3, -14, (20, -4)), (14, -10, -2, 0, 34, (14, -40)), (19, -4, 0, 0, 20, (-18, -26)), (24, 0, 0, 0, 8, None))):
            a.key(f, tween="ease")
            a.raw(f'<use id="spade" href="#spade" transform="translate({18 + dx} {dy - 2}) rotate({spade})"/>')
            a.raw(f'<g id="bird" transform="translate({dx} {dy}) rotate({turn})"><use href="#bird"/>' + ('<path d="M3 -36q3 3 6 0" fill="none" stroke="#1C1338" stroke-width="2" stroke-linecap="round"/>' if frame == 2 and f == 1 else '<circle cx="7" cy="-36" r="2.600" fill="#1C1338"/><circle cx="6.200" cy="-37" r=".9" fill="#FFF"/>') + '</g>')
            if clod:
                a.raw(f'<circle id="clod" r="3.600" fill="#7A4A68" transform="translate({clod[0]} {clod[1]})"/>')
            a.close()
        a.close()
        a.close()
    a.save("world/meadow/50-shovelbird.svg", frames=2)


def fireflies():
    """They go round in their own time; the clip ends where it begins."""
    a = Art(0, 0, W, 420, 14)
    a.defs.append('<symbol id="fly" overflow="visible">')
    b = Art(0, 0, 1, 1)
    b.known = a.known
    b.defs = a.defs[:-1]
    b.glow(0, 0, 15, None, "#E9F7A0", .9)
    b.circ(0, 0, 2.4, "#FFFFE6")
    a.defs = b.defs + [f'<symbol id="fly" overflow="visible">{"".join(b.out)}</symbol>']
    ways = [[(x + rx * math.cos(s * math.tau * k / 8 + p), y + ry * math.sin(2 * s * math.tau * k / 8 + p)) for k in range(9)]
            for x, y, rx, ry, s, p in ((700, 330, 60, 24, 1, 0), (1040, 300, 70, 30, -1, 2), (1360, 340, 50, 26, 1, 4))]
    a.open(id="flies", data_frames=385, pointer_events="none")
    for k in range(9):
        a.key(1 + 48 * k, tween="linear")
        for i, way in enumerate(ways):
            a.raw(f'<use id="f{i}" href="#fly" transform="translate({way[k][0]:.0f} {way[k][1]:.0f})"/>')
        a.close()
    a.close()
    a.save("world/meadow/60-fireflies.svg")


def front():
    a = Art(0, 0, W, H, 33)
    for s, x in ((1, 0), (-1, W)):
        for k in range(6):
            q = 14 + 28 * k
            a.path(leaf(x + s * q, 664, 132 - 15 * k, -1.57 + s * (.12 + .09 * k), .15), ("#1E3A55", "#234662", "#1A3150")[k % 3])
        for q, h, t in ((30, 128, 1), (82, 92, 1), (128, 66, 1)):
            a.stroke(f"M{x + s * q} 660Q{x + s * (q - 4)} {660 - h * .8:.0f} {x + s * (q + 10)} {660 - h}q{s * 10} -6 {s * 18} 4", "#2C5A66", 4.500)
            bell(a, x + s * (q + 28), 664 - h, .72, 0, "#5E68C8", False)
    a.path("M-10 658V650Q80 634 210 654V658ZM1610 658V650Q1520 634 1390 654V658Z", "#1A2C50")
    a.save("world/meadow/70-flowers.svg")


def plan():
    rows, seats = [], []

    def above(name, file, x, y, **more):
        k = upper(y)
        return {"name": name, "file": file, "layer": 50, "coords": "screen", "x": x, "y": y, "depth": round(1000 / k), "scale": round(k, 3), **more}

    sits(rows, seats, "bench", "50-leaf-bench.svg", 534, 508, ((-34, "front", -14), (34, "front", 14)))
    for i, (x, y, look, ox, c) in enumerate(((698, 492, "right", -20, "coral"), (902, 492, "left", 20, "gold"), (646, 558, "right", -20, "violet"), (954, 558, "left", 20, "coral")), 1):
        sits(rows, seats, f"toadstool{i}", f"50-stool-{c}.svg", x, y, ((0, look, ox),))
    rows += [("glowcap", "50-glowcap.svg", 800, 526, 0, {}), ("shovelbird", "50-shovelbird.svg", 1100, 590, 0, {"stopFrame": 2, "scale": 1}),
             ("bluebell1", "50-bluebell-high.svg", 948, 446, 0, {"cursor": "hand"}), ("bluebell2", "50-bluebell-low.svg", 1404, 556, 0, {"cursor": "hand"}),
             ("bluebell3", "50-bluebell-mid.svg", 764, 436, 0, {"cursor": "hand"})]
    on_terrace = [above("telescope", "50-telescope.svg", 132, 224), above("dragon", "50-dragon.svg", 548, 222, cursor="hand")]
    floor = [[20, 496], [228, 496], [236, 486], [384, 486], [392, 496], [660, 496], [770, 452], [800, 430], [1576, 430], [1590, 500], [1560, 588], [40, 588], [10, 540]]
    keys = "/i/world/districts/electric_avenue/exterior/audio/key{}.mp3".format
    write("meadow", startScrollX=305, name="Mossbell Meadow",
           signs={"bakery": [742, 321, 86, 42], "square": [1520, 332, 77, 26], "lift up": [401, 344, 97, 45]},
           assets=backs(("10-sky.svg", "16-ground.svg", "18-mushrooms.svg", "20-terrace.svg")) + things(rows) + on_terrace
           + [{**e, "stopFrame": 0} for e in backs(("60-fireflies.svg",))] + backs(("70-flowers.svg",)),
           walk={"outline": floor, "holes": [[[744, 512], [856, 512], [856, 540], [744, 540]], [[452, 496], [616, 496], [616, 516], [452, 516]], [[1384, 548], [1424, 548], [1424, 562], [1384, 562]]],
                 "exit": [310, 488]},
           floors=[{"height": UP, "outline": [[16, 209], [668, 209], [690, 236], [385, 236], [385, 241], [235, 241], [235, 236], [16, 236]], "holes": [[[440, 209], [660, 209], [660, 226], [440, 226]]], "enter": [310, 235]}],
           enter={"box": [1000, 500, 200, 40], "room": place(1000, 500), "angle": 0},
           seats=seats,
           doors=[door("square", "plaza", (1518, 330, 1600, 408), (1550, 440), "front", arrive=[1490, 446, 60, 14]), door("bakery", "districts/wonderland/vira_varur_int", (846, 312, 914, 408), (880, 434), "front"), door("telescope", "districts/wonderland/skyscope", (64, 76, 204, 226), (200, 230), "front", height=UP, arrive=[196, 216, 40, 14])],
           taps=[{"name": "bluebell1", "play": True, "sounds": [keys(1), keys(8)]}, {"name": "bluebell2", "play": True, "sounds": [keys(5), keys(10)]},
                 {"name": "bluebell3", "play": True, "sounds": [keys(3), keys(12)]}, {"name": "dragon", "play": True, "sounds": ["/i/audio/world/dragon.mp3"]},
                 *({"name": f"lift {way}", "target": f"elevator {way}", "walkTo": f"lift {here}", "ride": f"lift {there}", "duration": 3000, "then": "lift stop", "sounds": ["/i/audio/world/lift.mp3"]}
                   for way, here, there in (("up", "below", "above"), ("down", "above", "below")))],
           actions=[{"name": "lift stop", "target": "elevator stop"}],
           modules=[{"key": "wonderland", "layer": 45, "x": -565, "y": 395.5, "scale": .5}],
           spots=[{"name": "lift below", "x": 310, "y": 486.9}, {"name": "lift above", "x": 310, "y": 240.63, "height": UP}],
           areas=[{"name": "lift up", "cursor": "hand", "shape": [[235, 352], [385, 352], [385, 488], [235, 488]]}, {"name": "lift down", "cursor": "hand", "shape": [[235, 240], [385, 240], [385, 350], [235, 350]]}],
           xml=['<MysteryMart url="stores/deep_finds"><Asset file="store.svg" layer="50" x="400" y="424" depth="1110"/>'
                '<Asset file="mole.svg" layer="50" x="590" y="446" depth="957"/></MysteryMart>'],
           sounds=["crickets", "bluebells"], ambience="meadow")


def draw():
    for part in (sky, ground, houses, terrace, telescope, lamp, leafbench, dragon, store, mole, shovelbird, fireflies, front):
        part()
    toadstool("world/meadow/50-stool-coral.svg", "#E2607A")
    toadstool("world/meadow/50-stool-gold.svg", "#E8A24A")
    toadstool("world/meadow/50-stool-violet.svg", "#8A6CC8")
    bluebell("world/meadow/50-bluebell-high.svg", 3, 190, 1, BELL)
    bluebell("world/meadow/50-bluebell-mid.svg", 2, 150, -1, "#9A86F0")
    bluebell("world/meadow/50-bluebell-low.svg", 2, 128, 1, "#6FA0F0")
    plan()
