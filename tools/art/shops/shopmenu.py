"""Pictures of the shop menu, 190 x 120: one thing each, lit by one lamp."""
from art.shared.symbols import *
from art.shops.scenery import *

W, H = 190, 120
EDGE = "M9 0H181Q190 0 190 9V111Q190 120 181 120H9Q0 120 0 111V9Q0 0 9 0Z"


def picture(draw, sky):
    a = Art(0, 0, W, H, 6)
    a.open(clip_path=a.clip(EDGE))
    a.rect(0, 0, W, H, a.lin(*sky))
    draw(a)
    a.close()
    return a


def indoors(top, low, floor="#7E4F78"):
    return ((0, mix(top, "#2A1656", .45)), (.74, low), (.742, floor), (1, shade(floor, .45)))


def clothes(a):
    a.rect(0, 84, W, 5, shade(WOOD, .3))
    a.glow(95, 30, 120, 70, GLOW, .55)
    a.stroke("M22 112V22H168V112", GOLD_D, 4)
    a.stroke("M22 22H168", GOLD, 5)
    a.stroke("M12 112H32M158 112H178", GOLD_D, 4)
    # Each a different piece, so that it reads as clothes and not as curtains.
    for x, c, d in ((46, "#E2395F", "M-8 0L0 -7L8 0L6 14Q18 38 17 52Q0 58 -17 52Q-18 38 -6 14Z"), (80, "#4EB5AC", "M-9 0L0 -7L9 0L18 6L14 18L10 15V42H-10V15L-14 18L-18 6Z"),
                    (112, GOLD, "M-9 0L0 -7L9 0L18 6L19 36L13 37L10 18V46H-10V18L-13 37L-19 36L-18 6Z"), (144, "#8F7BE0", "M-9 2L0 -7L9 2H10L13 56H3L0 22L-3 56H-13L-10 2Z")):
        a.open(transform=f"translate({x} 38)")
        a.stroke("M0 -6V-10Q0 -14 3 -14", "#DFE8F2", 2)
        a.path(d, a.lin((0, lit(c, .3)), (1, shade(c, .12))))
        a.close()
    a.stroke("M112 31V84", "#FFF4DF", 1.600, opacity=.8)
    for x, y, c in ((84, 113, ROSE), (106, 113, "#F2D08C")):
        a.path(f"M{x - 8} {y - 8}H{x - 1}L{x + 10} {y - 3}V{y}H{x - 8}Z", c)


def chair(a):
    a.rect(0, 84, W, 5, shade(WOOD, .3))
    a.ell(92, 108, 78, 9, "#1F6470")
    a.ell(92, 108, 66, 6.500, "none", stroke="#FFB48A", stroke_width=1.600, stroke_dasharray="7 5")
    floor_lamp(a, 150, 108, .54, GOLD, .9)
    at(a, 84, 106, .74)
    c = CORAL
    a.ell(0, 2, 62, 8, INK, opacity=.3)
    for x in (-40, 34):
        a.rect(x, -10, 7, 12, shade(WOOD, .4), r=2)
    a.path("M-42 -20V-84Q-42 -112 -14 -112H14Q42 -112 42 -84V-20Z", a.lin((0, lit(c, .25)), (1, shade(c, .2))))
    a.rect(-36, -46, 72, 18, lit(c, .35), r=8)
    a.rect(-40, -32, 80, 24, shade(c, .16), r=6)
    for x in (-58, 34):
        a.rect(x, -60, 24, 54, shade(c, .06), r=11)
        a.rect(x + 5, -56, 14, 5, lit(c, .5), r=2.500)
    for x, y in ((-16, -88), (16, -88), (0, -72)):
        a.circ(x, y, 2.600, shade(c, .4))
    cat(a, 2, -44, .82)
    a.close()
    a.rect(24, 24, 30, 24, GOLD_D, r=3)
    a.rect(27, 27, 24, 18, a.lin((0, "#74418F"), (1, "#FFB57E")), r=1)


def bottles(a):
    a.glow(95, 60, 120, 80, "#B98BF0", .5)
    for y in (58, 108):
        a.rect(0, y, W, 7, lit(WOOD, .2))
        a.rect(0, y + 5, W, 3, shade(WOOD, .5))
    for i, (x, c, k, s) in enumerate(((24, GEM, 0, 1.05), (60, "#FF7FB0", 1, .95), (95, GOLD, 2, 1.05), (130, "#A98BF0", 0, .95), (166, CORAL, 1, 1.05), (40, LEAF, 2, .95), (78, "#6FCBF2", 0, 1.05), (116, ROSE, 1, .95), (152, GEM, 2, 1))):
        bottle(a, x, 58 if i < 5 else 108, s, c, k)


def tent(a, x, y, s, one, two, front=True):
    at(a, x, y, s)
    a.path("M-62 0V-52H62V0Z", a.lin((0, "#8A4A5C"), (1, "#5A2C52")))
    a.glow(0, -26, 60, 34, GLOW, .85)
    if front:
        a.rect(-54, -20, 108, 20, WOOD, r=2)
        a.rect(-58, -25, 116, 7, lit(WOOD, .35), r=3)
        for q, c in enumerate((ROSE, GOLD, GEM, CORAL, LEAF, "#A98BF0")):
            a.circ(-44 + q * 17.500, -30, 7, c)
            a.circ(-46 + q * 17.500, -32, 2.200, "#FFFFFF", opacity=.6)
    a.rect(-63, -54, 5, 54, lit(WOOD, .2))
    a.rect(58, -54, 5, 54, lit(WOOD, .2))
    for i in range(8):
        x0, x1 = -72 + i * 18, -54 + i * 18
        t0, t1 = x0 * .1, x1 * .1
        a.path(f"M{t0:.0f} -98L{t1:.0f} -98L{x1} -54Q{x1 - 9} -42 {x0} -54Z", one if i % 2 else two)
    a.stroke("M0 -98V-110", WOOD, 3)
    a.path("M0 -111L16 -106L0 -101Z", GOLD)
    a.close()


def market(a):
    a.rect(0, 92, W, 28, "#4A2F6E")
    a.glow(95, 96, 110, 24, GLOW, .5)
    for x, y in ((18, 12), (60, 8), (150, 14), (176, 30), (30, 34)):
        a.circ(x, y, 1.200, "#FFF1D6")
    tent(a, 95, 108, .92, CORAL, "#FFF0DC")


def stalls(a):
    a.rect(0, 88, W, 32, "#4A2F6E")
    a.glow(95, 96, 120, 26, GLOW, .5)
    tent(a, 30, 98, .52, GEM, "#FFF0DC")
    tent(a, 162, 98, .52, GOLD, "#FFF0DC")
    tent(a, 96, 104, .66, ROSE, "#FFF0DC")
    bulbs(a, 0, 12, 95, 16, 12, 5)
    bulbs(a, 95, 16, 190, 10, 12, 5)
    for x, s, c in ((52, .42, "#2C1B4E"), (136, .46, "#3A2460"), (124, .38, "#2C1B4E")):
        bust(a, x, 122, s, c)


def cupboard(a):
    a.rect(0, 84, W, 5, shade(WOOD, .3))
    a.glow(95, 50, 110, 80, GLOW, .6)
    a.ell(95, 112, 66, 6, INK, opacity=.3)
    c = "#2F8F8F"
    a.rect(44, 8, 102, 104, shade(c, .3), r=5)
    a.rect(38, 4, 114, 9, lit(c, .35), r=4)
    for row in range(4):
        for col in range(3):
            x, y = 48 + col * 32, 17 + row * 23.500
            a.rect(x, y, 29, 20, shade(c, .05), r=3)
            a.circ(x + 14.500, y + 10, 2.200, GOLD)
    # Three of them won't close any more.
    for x, y, k in ((48, 40.500, 0), (112, 17, 1), (80, 64, 2)):
        a.rect(x, y - 1, 29, 8, INK, r=2, opacity=.75)
        if k == 0:
            a.path(f"M{x + 8} {y + 8}Q{x + 2} {y - 14} {x + 14} {y - 12}T{x + 22} {y + 8}Z", ROSE)
            a.stroke(f"M{x + 6} {y + 6}Q{x - 8} {y + 12} {x - 6} {y + 30}", ROSE, 7)
            a.stroke(f"M{x - 9} {y + 24}H{x - 3}", "#FFF4DF", 2.400)
        elif k == 1:
            a.glow(x + 15, y - 6, 22, None, GLOW, .9)
            a.path(f"M{x + 7} {y - 2}L{x + 11} {y - 13}H{x + 19}L{x + 23} {y - 2}Z", GOLD_L)
        else:
            a.path(f"M{x + 6} {y + 7}V{y - 12}H{x + 14}V{y - 3}Q{x + 23} {y - 2} {x + 23} {y + 7}Z", CORAL)
            a.rect(x + 5, y - 13, 10, 4, "#FFF4DF", r=1.500)
        a.rect(x - 3, y + 6, 35, 17, lit(c, .25), r=3)
        a.circ(x + 14.500, y + 14.500, 2.600, GOLD)


def club(a):
    for x in range(0, W, 24):
        a.rect(x, 0, 12, 92, "#FFFFFF", opacity=.035)
    a.path("M70 120L84 92H118L150 120Z", "#A8264C")
    a.glow(95, 60, 80, 74, GOLD, .5)
    a.path(arch(58, 6, 74, 88), GOLD_D)
    a.path(arch(63, 11, 64, 83), a.lin((0, "#FFF6D6"), (1, "#FFD27A")))
    a.path("M97 94V13Q127 15 127 43V94Z", a.lin((0, GOLD_L), (1, GOLD_D)))
    a.path("M63 94V43Q63 26 74 18L80 24V100Z", a.lin((0, "#F7B940"), (1, "#B9701C")))  # ajar
    for y, h in ((36, 20), (62, 24)):
        a.rect(103, y, 18, h, "#C07A1E", r=3, opacity=.5)
    a.circ(101, 62, 2.400, "#FFF8E0")
    a.path("M80 98L97 94V13.500Q92 13 88 14L80 24Z", "#FFFBE8")
    a.path("M80 100L97 94L122 120H66Z", "#FFE9A8", opacity=.6)
    for x in (34, 156):
        a.rect(x - 2, 40, 4, 54, GOLD_D)
        a.rect(x - 8, 92, 16, 4, GOLD_D, r=2)
        a.glow(x, 32, 26, None, GLOW, .8)
        a.circ(x, 33, 7, "#FFF3CC")
    a.stroke("M34 60Q46 76 58 64M156 60Q144 76 132 64", ROSE, 5)


def auction(a):
    a.glow(118, 38, 90, 60, GLOW, .75)
    a.rect(0, 80, W, 40, shade("#6A3F7E", .4))
    a.path("M96 84H140L135 60H101Z", a.lin((0, "#F2C9B8"), (1, "#7E5190"), across=True))
    a.rect(94, 56, 48, 6, GOLD, r=3)
    a.path("M111 56Q98 44 106 30Q112 24 111 16H125Q124 24 130 30Q138 44 125 56Z", a.lin((0, GEM_L), (.5, GEM), (1, GEM_D)))
    a.path("M105 36Q118 42 131 36L132 41Q118 47 104 41Z", "#FFF4DF", opacity=.85)
    a.rect(108, 12, 20, 5, GEM_L, r=2.500)
    # The gavel, just about to fall.
    a.open(transform="translate(46 46) rotate(-28)")
    a.rect(-4, 6, 8, 42, lit(WOOD, .2), r=4)
    a.rect(-22, -14, 44, 24, a.lin((0, "#D98A5C"), (1, "#8A4A36")), r=5)
    a.rect(-24, -15, 7, 26, GOLD, r=3)
    a.rect(17, -15, 7, 26, GOLD, r=3)
    a.close()
    for x, s, c, up in ((24, .52, "#2C1B4E", 0), (62, .56, "#3A2460", 1), (104, .5, "#2C1B4E", 0), (142, .56, "#3A2460", 1), (178, .5, "#2C1B4E", 0)):
        bust(a, x, 124, s, c, arm=up)
        if up:
            a.rect(x + 8, 58, 18, 15, "#FFF4DF", r=3)
            a.text(x + 17, 69.500, "7" if x < 100 else "12", 10, INK, 900)


EVENING = ((0, "#2B1E5C"), (.5, "#8A3F8C"), (.78, "#E27C7E"), (1, "#FFB57E"))
for name, draw, sky in (("Clothes", clothes, indoors("#3B7C8E", "#4F8F98")), ("Furniture", chair, indoors("#5E469A", "#7D5AA8")), ("Potions", bottles, ((0, "#24163F"), (1, "#3F2866"))), ("Market", market, EVENING)):
    a = picture(draw, sky)
    a.save(f"shops/shopmenu-{name.lower()}.svg")
    entry("ShopMenu_" + name, f"shopmenu-{name.lower()}.svg", None, W, H)
for name, draw, sky in (("mp_icon", stalls, EVENING), ("ss_icon", cupboard, indoors("#A85A6A", "#C9786E")), ("devuzavi", club, ((0, "#3A1B4E"), (.76, "#6A2A5C"), (.762, "#4A1F4E"), (1, "#2C1240"))), ("auctions", auction, ((0, "#3A1F5C"), (1, "#7A3F7C")))):
    picture(draw, sky).save(f"content/i/world/shared/assets/{name}.svg")

BRASS = "#E3A63C"

# What makes a shop of such a panel, 220 x 492: an awning over the picture, a sign while no shop is described below it, and the pavement
S = Lib("shopfronts.svg", 1000, PLUM7, CREAM)


def awning(c):
    def draw(a):
        for i in range(14):
            a.path(f"M{12 + i * 14} 54H{26 + i * 14}V67A7 6 0 0 1 {12 + i * 14} 67Z", c if i % 2 else "#FFF0DC")
        a.rect(10, 51, 200, 5, shade(c, .2), r=2.5)
    return draw


def sign(c, art):
    def draw(a):
        a.rect(31, 2, 66, 4, BRASS, r=2)
        for x in (41, 87):
            a.rect(x - 1, 4, 2, 14, BRASS)
        a.glow(64, 46, 64)
        a.circ(64, 48, 33, INK, opacity=.3)
        a.circ(64, 46, 33, GOLD)
        a.circ(64, 46, 30, a.lin((0, mix(c, PLUM7, .3)), (1, mix(c, PLUM9, .6))))
        put(a, art, 64, 46, 1.4)
    return draw


def pavement(a):
    a.open(clip_path=a.clip("M2 0H218V60Q218 74 206 74H14Q2 74 2 60Z"))
    a.rect(0, 26, 220, 50, INK, opacity=.3)
    a.rect(0, 26, 220, 2, LILAC, opacity=.5)
    for x in (36, 92, 148, 196):
        a.path(f"M{x} 28H{x + 2}L{x + 2 + (x - 110) * .2:.0f} 76H{x + (x - 110) * .2:.0f}Z", LILAC, opacity=.12)
    a.close()
    for x, flower in ((20, ROSE_L), (200, GOLD)):
        bush(a, x, 36, 28, 28, "#2F7F6A", 14)
        for dx, dy in ((-9, 20), (0, 13), (9, 21), (-2, 27)):
            a.circ(x + dx, dy, 3.2, flower)
        a.path(f"M{x - 12} 36H{x + 12}L{x + 9} 56H{x - 9}Z", CORAL)
        a.rect(x - 14, 33, 28, 6, CORAL_L, r=2)


POTION = "L b(-3.5,-13.5,7,6,1.5)|T M-3 -8H3V-2L10.500 8Q12 13 7 13H-7Q-12 13 -10.500 8L-3 -2Z|W s(0,6,4.800)"
for name, c, art in (("Clothes", ROSE, icons.ICONS["wardrobe"]), ("Furniture", CORAL, icons.ICONS["furniture"]), ("Potions", "#8F7BE0", POTION), ("Market", GEM_D, icons.ICONS["shop"])):
    S.symbol(f"ShopMenu_{name}_Awning", (0, 0, 220, 80), awning(c))
    S.symbol(f"ShopMenu_{name}_Sign", (0, 0, 128, 82), sign(c, art))
S.symbol("ShopMenu_Pavement", (0, 0, 220, 74), pavement)
S.save()
