"""Item lines, the profile's frame and its panels."""
from art.shared.scenes import cat
from art.shared.symbols import *

L = Lib("frames.svg", 1300, "#271A4A", LILAC)


# The line of a thing: forty of them stand below each other
def line(a, gold):
    a.rect(0, 0, 400, 56, mix(PLUM6, INK, .55), r=9)
    a.rect(0, 0, 400, 54, a.lin((0, "#644DA1"), (.5, "#5A4395"), (1, "#553F8F")), r=9)
    if gold:
        a.path("M9 1H74V53H9Q1 53 1 45V9Q1 1 9 1Z", a.lin((0, GOLD, .34), (1, GOLD, 0), across=True))
        a.rect(1, 1, 398, 52, "none", r=8, stroke=GOLD, stroke_width=2, stroke_opacity=.95)
    else:
        a.rect(9, 1, 382, 1.500, "#FFFFFF", r=.7, opacity=.16)


for name, gold in (("item_BG", 0), ("item_BG_gold", 1)):
    L.symbol(name, (0, 0, 400, 56), lambda a: line(a, gold), data_slice="76 12 312 30")
L.symbol("Item_InteriorBG", (0, 0, 62, 52), lambda a: (a.rect(0, 0, 62, 52, "#3C2A6E", r=7), a.rect(7, 50.500, 48, 1.500, "#FFFFFF", r=.7, opacity=.08)), data_slice="9 9 44 34")
for state, c, up in (("Default", "#7559B8", 0), ("MouseOver", "#8B70CC", 0), ("MouseDown", "#5A4395", 2.500)):
    L.symbol("StoreItem_Btn_" + state, (0, 0, 150, 30), lambda a: (
        a.rect(0, 0 if not up else 1, 150, 30 if not up else 29, "#2C1F55", r=8), a.rect(0, up, 150, 30 - 3, c, r=8),
        a.rect(1.200, 1.200, 147.600, 24.600, "none", r=7, stroke=CREAM, stroke_width=2) if state == "MouseOver" else a.rect(8, up + 1, 134, 1.300, "#FFFFFF", r=.6, opacity=.25 if not up else .08)), data_slice="12 11 126 8")


def ring(a):
    a.circ(25, 25, 23.200, "none", stroke=INK, stroke_width=3.600, stroke_opacity=.35)
    a.circ(25, 25, 23.200, "none", stroke=GOLD, stroke_width=2.400)
    a.path(sparkle(41, 9, 6), GOLD_L)


L.symbol("Item_Worn", (0, 0, 50, 50), ring)
L.symbol("CategoryBG", (0, 0, 125, 90), lambda a: a.rect(0, 0, 125, 90, "#FFFFFF", r=10), data_slice="12 12 101 66")
L.symbol("MC_AboutMe_Box", (0, 0, 160, 120), lambda a: (
    a.rect(0, 0, 160, 120, PLUM8, r=10), a.rect(.800, .800, 158.400, 118.400, "none", r=9.400, stroke=PLUM5, stroke_width=1.600, stroke_opacity=.55)), data_slice="13 13 134 94")


# The profile: three shapes that take the player's colour
def lanterns(a):
    """Down the left column: a string of paper lanterns, hardly there."""
    a.stroke("M0 470Q34 500 52 577", "#5B4592", 2)
    for x, y, r in ((20, 492, 11), (44, 530, 13)):
        a.rect(x - 4, y - r - 3, 8, 4, "#5B4592", r=1.500)
        a.ell(x, y, r, r * 1.12, "#5B4592")
        a.ell(x, y, r * .42, r * 1.12, "#66509E")
        a.rect(x - 4, y + r, 8, 4, "#5B4592", r=1.500)


GROUND = 436


def roofs(a, low, high):
    """A row of houses along the street: where each begins, how wide and high it is, and whether it has a gable."""
    x = 98
    while x < 975:
        w = min(round(a.r.uniform(46, 92)), 975 - x)
        yield x, w, round(a.r.uniform(low, high)), a.r.random() < .6
        x += w


def street(a):
    """What the pages lie on, in the player's colour. Words stand on it, too, so it stays calm."""
    a.rect(98, 250, 877, GROUND - 250, a.lin((0, CREAM, 0), (1, CREAM, .1)))
    for low, high, see in ((80, 150, .12), (24, 84, .22)):
        a.r.seed(low)
        for x, w, h, gable in roofs(a, low, high):
            top = f"L{x + w / 2:.0f} {GROUND - h - w * .36:.0f}L{x + w} {GROUND - h}" if gable else f"H{x + w}"
            a.path(f"M{x} {GROUND}V{GROUND - h}{top}V{GROUND}Z", INK, opacity=see)
    a.rect(98, GROUND, 877, 545 - GROUND, a.lin((0, INK, .12), (1, INK, .34)))
    a.rect(98, GROUND, 877, 2.5, CREAM, opacity=.1)


def evening(a, left, right, lamp, sits, x0, y0):
    """The part of that street where somebody stands: a lamp, a cat, lit windows. x0, y0: where his picture begins."""
    a.open(transform=f"translate({-x0} {-y0})", clip_path=a.clip(icons.box(left, 68, right - left, 477, 0)))
    for _ in range((right - left) // 13):
        a.circ(round(a.r.uniform(left, right)), round(76 + 170 * a.r.random() ** 1.4), a.r.choice((.8, 1.1, 1.5)), CREAM, opacity=round(a.r.uniform(.2, .6), 2))
    a.r.seed(24)  # the nearer houses
    for x, w, h, _ in roofs(a, 24, 84):
        for wx in range(x + 12, x + w - 14, 20) if h > 44 else ():
            a.rect(wx, GROUND - h + 12, 8, 12, GLOW, r=2, opacity=.75)
    a.glow(lamp, 216, 120, None, GLOW, .45)
    a.ell(lamp + (74 if lamp < sits else -74), GROUND + 24, 190, 17, a.rad((0, GLOW, .3), (1, GLOW, 0)))
    a.rect(lamp - 2.5, 226, 5, GROUND - 210, PLUM9, r=2)
    a.path(f"M{lamp - 9} {GROUND + 22}L{lamp - 5} {GROUND + 8}H{lamp + 5}L{lamp + 9} {GROUND + 22}Z", PLUM9)
    a.path(f"M{lamp - 11} 202H{lamp + 11}L{lamp + 7} 228H{lamp - 7}Z", a.lin((0, "#FFF3C8"), (1, GOLD)))
    a.path(f"M{lamp - 13} 203L{lamp} 190L{lamp + 13} 203Z", PLUM9)
    cat(a, sits, GROUND + 22, .8)
    a.close()


def profile(a):
    a.open(id="mc_colorize")
    a.open(id="mc_stacked")
    a.open(id="mc_color_back")
    a.rect(0, 0, 980, 577, "#5D6279", r=14)
    a.close()
    a.open(id="nameShade")  # quiet words stay readable on the lightest colours, too
    a.path("M0 36V14Q0 0 14 0H966Q980 0 980 14V36Z", INK, fill_opacity=.74)
    a.close()
    a.open(id="tabRect")
    a.open(id="tabs")
    a.path("M0 36H975V68H98V577H14Q0 577 0 563Z", PLUM7)
    lanterns(a)
    a.close()
    a.close()
    a.open(id="contentOverlay")
    a.open(id="content")
    a.rect(98, 68, 877, 477, PLUM7)
    a.close()
    a.close()
    street(a)
    a.close()
    a.close()


p = Art(0, 0, 980, 577, 3)
profile(p)
p.save("profile/profile-background.svg")
entry("MC_prof_background", "profile-background.svg", None, 980, 577)
L.symbol("MC_prof_evening", (0, 0, 902, 493), lambda a: evening(a, 98, 446, 146, 184, 78, 84))
L.symbol("MC_prof_evening_things", (0, 0, 327, 483), lambda a: evening(a, 706, 975, 938, 776, 653, 94))
L.symbol("Profile_ContentBox", (0, 0, 877, 477), lambda a: (a.rect(0, 0, 877, 477, INK, fill_opacity=.26), a.rect(0, 0, 877, 1.600, "#FFFFFF", fill_opacity=.28)), data_slice="4 6 869 467")
L.symbol("MC_prof_btn_actiontab", (0, 0, 100, 32), lambda a: (
    a.path("M0 32V9Q0 0 9 0H91Q100 0 100 9V32Z", INK, fill_opacity=.5), a.path("M1 32V10Q1 1 10 1H90Q99 1 99 10V32Z", a.lin((0, "#6A51AB"), (1, PLUM7))),
    a.rect(9, 1.500, 82, 1.500, "#FFFFFF", r=.7, opacity=.3)), data_slice="14 12 72 16")
L.symbol("dividerLine", (0, 0, 80, 2), lambda a: a.rect(0, 0, 80, 2, CREAM, r=1, opacity=.32), data_slice="3 0 74 2")


# A row of people: a lit niche each
def niche(a):
    a.open(id="plate")
    a.rect(0, 0, 131, 440, mix(PLUM6, INK, .5), r=12)
    a.path("M12 0H119Q131 0 131 12V424Q131 436 119 436H12Q0 436 0 424V12Q0 0 12 0Z", "#EADDF3")
    a.path("M4 368V58Q4 6 65.500 6T127 58V368Z", a.lin((0, "#8D6BB8"), (.45, "#C08FB4"), (.84, "#F1BFA4"), (.842, "#B98FA9"), (1, "#CBA3B6")))
    a.path("M34 368L56 22H75L97 368Z", a.lin((0, "#FFF0C4", .7), (1, "#FFF0C4", 0)))
    a.ell(65.500, 352, 46, 9, "#FFE9BE", opacity=.4)
    a.open(clip_path=a.clip("M4 368V58Q4 6 65.500 6T127 58V368Z"))
    a.glow(65.500, 22, 46, 40, "#FFE7A8", .9)
    a.close()
    a.path("M55 22Q55 10 65.500 10T76 22Z", PLUM7)
    a.rect(64, 4, 3, 8, PLUM7, r=1)
    a.ell(65.500, 22.500, 8, 3.500, "#FFF6D6")
    a.path("M0 368H131V424Q131 436 119 436H12Q0 436 0 424Z", "#F8F0FA")
    a.rect(0, 368, 131, 3, "#D5C2E6")
    a.close()
    a.text(65.500, 358, "", 1, INK, 400, "middle", data_name="nameText", data_box="8 346 115 18")
    field(a, "levelText", (8, 384, 115, 20), 13, "#35245F", "", 700, "middle")


L.symbol("CharacterPanel", (0, 0, 131, 440), niche)


def gold_edge(a, w=131, h=440):
    for i, (d, o) in enumerate(((6, .14), (4, .22), (2, .4))):
        a.rect(-d, -d, w + 2 * d, h + 2 * d, "none", r=12 + d, stroke=GOLD_L, stroke_width=3, stroke_opacity=o)
    a.rect(1, 1, w - 2, h - 2, "none", r=11.500, stroke=GOLD, stroke_width=3)


L.symbol("SelectedItem_outline", (0, 0, 131, 440), gold_edge, data_slice="16 16 99 408")


# Appearance and wardrobe
def swatch(a, over):
    a.rect(0, 1, 54, 51, mix(PLUM6, INK, .6), r=9)
    a.rect(0, 0, 54, 49.500, "#8B70CC" if over else PLUM6, r=9)
    a.rect(5, 4, 44, 44, "#D9CDEE" if over else "#C7B6EA", r=6)
    if over:
        a.rect(1, 1, 52, 47.500, "none", r=8, stroke=CREAM, stroke_width=2)


def corner(a, over):
    a.path("M38 50.500H48Q53 50.500 53 45.500V35.500Q53 34 51.800 35.200L37.700 49.300Q36.600 50.500 38 50.500Z", GOLD if over else CREAM)


for name, over in (("swatch_Combo_Default", 0), ("swatch_Combo_mouseOver", 1)):
    L.symbol(name, (0, 0, 54, 52), lambda a: (swatch(a, over), corner(a, over)))
for name, c in (("Outfit_Tab_Default", "#3F2D72"), ("Outfit_Tab_Mouseover", "#5E469A")):
    L.symbol(name, (0, 0, 87, 25), lambda a: (a.path("M0 25V8Q0 0 8 0H79Q87 0 87 8V25Z", c), a.rect(8, .500, 71, 1.300, "#FFFFFF", r=.6, opacity=.16)), data_slice="12 10 63 12")
L.symbol("Outfit_Tab_Active", (0, 0, 178, 477), lambda a: (
    a.path("M0 467V8Q0 0 8 0H79Q87 0 87 8V17Q87 25 95 25H170Q178 25 178 33V467Q178 477 168 477H10Q0 477 0 467Z", PLUM6), a.rect(8, .600, 71, 1.500, "#FFFFFF", r=.7, opacity=.3)), data_slice="0 60 178 390")


# The gem lift: brass, velvet, five floors
BRASS = ((0, "#FFE08A"), (.4, "#E9A93C"), (1, "#A8662A"))


def shaft(a):
    a.rect(0, 0, 118, 430, a.lin(*BRASS, across=True), r=9)
    a.rect(3, 3, 112, 424, a.lin((0, "#2A1B50"), (.5, "#3B2968"), (1, "#2A1B50"), across=True), r=7)
    a.rect(30, 3, 2.400, 424, "#553E8C")
    a.rect(86, 3, 2.400, 424, "#553E8C")


def floor(a, on):
    a.rect(0, 0, 106, 78, a.lin(*BRASS) if on else "#6B4E86", r=6)
    a.rect(2.500, 2.500, 101, 70, a.lin((0, "#A8325C"), (1, "#6E2150")) if on else a.lin((0, "#3A2862"), (1, "#2C1E52")), r=4)
    for x in (12, 26, 80, 94):  # folds of velvet
        a.rect(x - 2.500, 2.500, 5, 70, "#FFFFFF" if on else "#8F78C4", opacity=.07)
    if not on:
        a.ell(53, 40, 46, 30, a.rad((0, "#8F78C4", .55), (1, "#8F78C4", 0)))
    if on:
        a.open(clip_path=a.clip("M3 3H103V72H3Z"))
        a.glow(53, 12, 52, 60, "#FFE7A8", .85)
        a.close()
    a.path("M44 9Q44 2.500 53 2.500T62 9Z", GOLD if on else "#6B4E86")
    a.ell(53, 9.300, 7, 2.600, "#FFF8DC" if on else "#54407E")
    a.rect(2.500, 68.500, 101, 4, "#FFD98A" if on else "#54407E", opacity=.9 if on else 1)


L.symbol("GemMeter_Background", (0, 0, 118, 430), shaft)
for name, on in (("GemMeter_Off", 0), ("GemMeter_On", 1)):
    L.symbol(name, (0, 0, 106, 78), lambda a: floor(a, on))


def thermometer(a):
    a.rect(5, 0, 22, 434, "#20143F", r=8)
    a.open(data_name="thermometer_fill", transform="translate(10 0)")
    a.rect(0, 0, 12, 430, a.lin((0, GEM_L), (.35, GEM), (1, GEM_D), across=True))
    a.close()
    # Brass round a bore of 12, drawn over the fill: its ends are round.
    a.path("M10 434H22Q32 434 32 424V10Q32 0 22 0H10Q0 0 0 10V424Q0 434 10 434ZM16 4A6 6 0 0 1 22 10V424A6 6 0 0 1 10 424V10A6 6 0 0 1 16 4Z", a.lin(*BRASS, across=True))
    a.rect(12, 12, 2.400, 408, "#FFFFFF", r=1.200, opacity=.4)
    for i, y in enumerate((344, 259, 174, 89, 4 + 8)):  # the five floors
        a.rect(23, y - 1, 7, 2.200, "#6B3A1E", r=1)


L.symbol("GemMeter_Thermometer", (0, 0, 32, 434), thermometer)
L.symbol("GemMeter_BottomBar", (0, 0, 877, 40), lambda a: (a.rect(0, 0, 877, 40, a.lin((0, "#5A2A66"), (1, "#431F55"))), a.rect(0, 0, 877, 2.500, a.lin((0, GOLD_L), (1, GOLD_D)))), data_slice="6 8 865 26")
L.symbol("GemMeter_TopBar", (0, 0, 721, 22), lambda a: (a.rect(0, 0, 721, 22, "#431F55", r=5), a.rect(0, 20.500, 721, 1.500, GOLD, opacity=.7)), data_slice="8 4 705 14")
L.symbol("Icon_GemStar", (-9, -9, 18, 18), "G t(0,.800,9.600)|O o(0,.600,4.400)|T M-2.500 -2.200H2.500L4.300 .200L0 4.800L-4.300 .200Z|E M-2.500 -2.200H.500L-1.200 .200H-4.300Z", keep=True)
L.save()
