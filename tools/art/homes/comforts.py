"""What a home has once there is room for it: a bench, wide beds, the bath, a workbench, an easel, a paper lantern."""
from art.homes.solid import *
from art.homes.seats import BRICK, IRON, OAK, SEA, WOOD, feet, moon
from art.homes.small import alone

LINEN = "#FFF1DC"


def bench():
    parts = []
    for x in (-1, 1):
        parts += [Rod((x * 56, -17, 1), (x * 54, -15, 34), 4.6, IRON), Rod((x * 56, 19, 1), (x * 54, 15, 34), 4.6, IRON),
                  Rod((x * 54, 15, 34), (x * 54, 20, 72), 4.6, IRON), Rod((x * 58, -16, 50), (x * 58, 16, 50), 4.6, IRON, ((x * 58, 0, 52),)),
                  Rod((x * 58, -16, 50), (x * 55, -15, 36), 4, IRON)]
    parts += [Box(-62, y - 5, 34, 62, y + 5, 39, OAK, r=2.2) for y in (-13, -1, 11)]
    return parts + [Box(-62, 16, z, 62, 20, z + 9, OAK, r=2) for z in (46, 59)]


def wide_bed(quilt, patches, wood, posts=False):
    """For two. With posts it has a roof of cloth."""
    half = 84

    def cover(a, w, h, t):
        for i in range(6):
            for j in range(4):
                x, y, bw, bh = 7 + i * (w - 14) / 6, 27 + j * (h - 34) / 4, (w - 14) / 6, (h - 34) / 4
                c = patches[(i + j) % len(patches)]
                if (i + j) % 2:
                    a.path(f"M{x + bw / 2:.1f} {y + 2:.1f}L{x + bw - 2:.1f} {y + bh / 2:.1f}L{x + bw / 2:.1f} {y + bh - 2:.1f}L{x + 2:.1f} {y + bh / 2:.1f}Z", t(c))
                else:
                    a.path(sparkle(round(x + bw / 2, 1), round(y + bh / 2, 1), 7), t(lit(c, .6)))
        a.rect(0, 3, w, 18, t("#FFE0BC"), r=6)

    def head(a, w, h, t):
        a.rect(10, 6, w - 20, h - 32, t(shade(wood, .2)), r=12)
        a.path(moon(w / 2, 19, 9), t(GLOW))
        a.path(sparkle(w / 2 - 34, 19, 5) + sparkle(w / 2 + 34, 19, 5), t(GLOW))

    def foot(a, w, h, t):
        for i in range(3):
            a.rect(round(11 + i * (w - 18) / 3, 1), 7, round((w - 42) / 3, 1), max(3, h - 17), t(shade(wood, .2)), r=6)

    parts = feet(2 * half, 170, 14, shade(wood, .35), 6, 5)
    parts += [Box(-half + 4, -76, 11, half - 4, 78, 25, shade(wood, .12), r=4, deep=.2),
              Box(-half + 5, -75, 24, half - 5, 77, 39, LINEN, soft=6),
              Box(-half, 77, 8, half, 85, 72, wood, r=3.4, faces={"front": head, "back": head}),
              Box(-half, -85, 8, half, -77, 38, wood, r=3.4, faces={"front": foot, "back": foot}),
              Box(-half + 2, -76, 18, half - 2, 34, 43, quilt, soft=7, faces={"top": cover}, top=lit(quilt, .2), deep=.2).wraps()]
    for x, c in ((-40, "#FFFAF0"), (40, "#FFE3C8")):
        parts.append(Box(x - 31, 41, 36, x + 31, 67, 48, c, soft=5.6))
    if posts:
        for x in (-1, 1):
            for y in (-1, 1):
                parts.append(Turned(x * (half - 3), y * 81, [(72 if y > 0 else 38, 3.4), (150, 2.8)], wood))
        cloth = lit(quilt, .25)

        def fringe(a, w, h, t):
            count = round(w / 14)
            step = w / count
            a.path("M0 0H" + n(round(w, 1)) + "V6" + "".join(f"q{-step / 2:.2f} 9 {-step:.2f} 0" for _ in range(count)) + "Z", t(cloth))
            a.rect(0, 0, w, 2.4, t(GOLD))

        for x in (-1, 1):  # curtains, tied to the posts at the head
            parts.append(Turned(x * (half - 6), 72, [(30, 8), (52, 7), (88, 3.6), (120, 7), (147, 9)], cloth, smooth=True))
            parts.append(Turned(x * (half - 6), 72, [(85, 4.6), (91, 4.6)], GOLD).wraps())
            parts.append(Box(min(x * (half - 5), x * (half + 1)), -85, 138, max(x * (half - 5), x * (half + 1)), 85, 152, wood, r=1, faces={"left" if x < 0 else "right": fringe}, bare=True))
            parts.append(Box(min(x * (half - 5), x * (half + 1)), -85, 147, max(x * (half - 5), x * (half + 1)), 85, 152, wood, r=1))
        for y in (-82, 82):
            parts.append(Box(-half, y - 3, 138, half, y + 3, 152, wood, r=1, faces={"front" if y < 0 else "back": fringe}, bare=True))
            parts.append(Box(-half, y - 3, 147, half, y + 3, 152, wood, r=1))
    return parts


def bathtub():
    c = "#FFF4EC"

    def water(a, w, h, t):
        a.rect(7, 6, w - 14, h - 12, "#8FDDE0", r=20)
        a.path(f"M14 {h - 22}Q40 {h - 12} 70 {h - 20}T{w - 14} {h - 20}", "none", stroke="#D6FBF3", stroke_width=2.4, stroke_linecap="round")
        for x, y, r in ((26, 24, 10), (40, 19, 12), (55, 25, 9), (36, 33, 9), (68, 20, 7), (50, 36, 6), (22, 36, 6), (96, 42, 5)):
            a.circ(x, y, r, "#FFFFFF")
            a.circ(x - r * .3, y - r * .3, r * .4, "#E3F7FF")

    def gold(a, w, h, t):
        a.rect(w * .3, h * .42, w * .4, 2, t(lit("#F0A0A8", .2)), r=1)
        a.path(sparkle(w / 2, h * .62, 6), t("#F0A0A8"))

    def duck(a, v):
        a.path("M-8 -4Q-9 4 0 4T9 -3Q6 -4 3 -3Q2 -5 -8 -4Z", GOLD)
        a.circ(-4, -8, 4.8, GOLD)
        a.path("M-8 -8L-13 -6.500L-8 -5Z", CORAL)
        a.circ(-5, -9, .9, INK)

    parts = [Turned(x * 52, y * 20, [(0, 3), (4, 5), (12, 3.4)], GOLD_D) for x in (-1, 1) for y in (-1, 1)]
    parts += [Box(-68, -33, 8, 68, 33, 48, c, soft=15, deep=.16, faces={"front": gold, "back": gold}),
              Box(-72, -37, 44, 72, 37, 51, c, r=28, faces={"top": water}).wraps()]
    return parts + [Rod((60, 22, 50), (50, 10, 74), 4.4, GOLD_D, ((60, 22, 74),)), Rod((66, 20, 62), (54, 26, 62), 3.4, GOLD), Free(8, -6, 52, duck, (12, 14))]


def workbench():
    def front(a, w, h, t):
        for x in (4, w / 2 + 2):
            a.rect(x, 4, w / 2 - 6, h - 8, t(shade(OAK, .22)), r=3)
            a.rect(x + (w / 2 - 6) / 2 - 7, h / 2 - 1.5, 14, 3, t(GOLD), r=1.5)

    def planks(a, w, h, t):
        for y in (h * .34, h * .67):
            a.rect(2, round(y, 1), w - 4, 1.4, t(shade(OAK, .2)))
        a.circ(w - 24, 16, 5, "none", stroke=t(shade(OAK, .25)), stroke_width=1.4)

    def tools(a, t, back):
        a.rect(-60, -46, 120, 46, t(WOOD), r=3)
        if back:
            return
        a.rect(-56, -42, 112, 38, t(shade(WOOD, .2)), r=2)
        a.rect(-46, -36, 3.6, 28, t("#FFE0BC"), r=1.8)   # hammer
        a.rect(-52, -38, 16, 7, t("#B9AEDC"), r=2)
        a.path("M-22 -37H-18V-20H-16L-20 -8L-24 -20H-22Z", t("#B9AEDC"))  # screwdriver
        a.rect(-24, -38, 8, 13, t(CORAL), r=3)
        a.path("M-2 -34L26 -22V-17L-2 -24Z", t("#D8CDEB"))  # saw
        a.path("M-11 -36H-1V-23H-11Z", t(GOLD))
        a.circ(42, -24, 9, "none", stroke=t("#E8B04B"), stroke_width=4)  # tape

    def box(a, w, h, t):
        a.rect(w / 2 - 4, 3, 8, 5, t(GOLD), r=1)

    parts = [Box(x - 5, y - 5, 0, x + 5, y + 5, 50, shade(OAK, .15), r=1.5) for x in (-56, 56) for y in (-20, 20)]
    return parts + [Box(-56, -22, 12, 56, 22, 17, shade(OAK, .2), r=1), Box(-60, -26, 38, 60, 24, 54, shade(OAK, .08), r=2, faces={"front": front}),
                    Box(-66, -31, 54, 66, 29, 61, OAK, r=3, faces={"top": planks}), Sheet(0, 27, 61, 120, 46, tools, WOOD),
                    Box(-34, -14, 17, 4, 12, 31, "#C9536B", r=2, faces={"front": box}), Box(-50, -18, 61, -30, 0, 72, SEA, r=2), Box(-46, -16, 72, -34, -2, 76, shade(SEA, .2), r=2)]


def easel():
    wood = OAK

    def canvas(a, t, back):
        a.rect(-33, -50, 66, 50, t("#FFF4DF"), r=1.5)
        if back:
            a.rect(-28, -45, 56, 40, t("#E8D2B8"), r=1)
            a.rect(-1.500, -50, 3, 50, t(wood))
            return
        a.open(clip_path=a.clip("M-30 -47H30V-3H-30Z"))
        a.rect(-30, -47, 60, 44, a.lin((0, "#45297A"), (.55, "#DD6B7C"), (1, "#FFB07C")))
        a.circ(12, -31, 8, "#FFF0C0")
        a.path("M-30 -18Q-16 -27 -2 -18T30 -20V-3H-30Z", "#2F8A93")
        a.path("M-30 -11Q-10 -17 8 -10T30 -12V-3H-30Z", "#1F6470")
        a.path("M-18 -13H-4Q-6 -8 -9 -8H-13Q-16 -8 -18 -13Z", "#FFF4DF")  # not finished yet
        a.close()

    def palette(a, v):
        a.path("M-11 0Q-12 -8 0 -8T12 -1Q12 4 6 3Q2 2 1 5Q-10 6 -11 0Z", "#FFE0BC")
        for x, y, c in ((-6, -3, CORAL), (0, -5, GOLD), (6, -3, "#7D64B8"), (-5, 2, SEA)):
            a.circ(x, y, 2, c)

    return [Rod((-24, -12, 0), (-3, 4, 118), 4.6, wood), Rod((24, -12, 0), (3, 4, 118), 4.6, wood), Rod((0, 30, 0), (0, 6, 112), 4.6, shade(wood, .2)),
            Box(-30, -13, 42, 30, -4, 46, shade(wood, .1), r=1.5), Sheet(0, -7, 46, 66, 50, canvas, "#E8D2B8", 6), Free(18, -16, 0, palette, (13, 9))]


def paper_lantern():
    def draw(a):
        a.glow(0, -20, 54, None, GLOW, .75)
        a.rect(-9, -4, 18, 4, GOLD_D, r=2)
        a.ell(0, -20, 17, 16.5, a.lin((0, "#FFE9B0"), (.55, "#FFB86A"), (1, "#E8785A")))
        for y, w in ((-31, 12), (-25.5, 16), (-20, 17), (-14.5, 16), (-9, 12)):
            a.path(f"M{-w} {y}Q0 {y + 3} {w} {y}", "none", stroke="#D9603F", stroke_width=1, opacity=.7)
        a.path(moon(0, -20, 6), "#FFF6D0")
        a.rect(-8, -39, 16, 4, GOLD_D, r=2)
        a.stroke("M-7 -39Q0 -49 7 -39", GOLD_D, 1.6)
    return alone(36, 46, draw, 12)
