"""Charms of the sister world: food and drinks on 60 x 60, each in its own folder below content/i/qv. Their party size has bunting."""
from content import charms
from art.casino.parts import *
from art.shared import icons
from art.shared.scenes import cat, wire

CRUST, CREAMY = "#E8B27A", "#FFF8EA"


def slice_(a, c):
    a.path("M-22 6L14 -12Q22 -8 22 2V16Q22 20 18 20H-18Q-22 20 -22 16Z", CRUST)
    a.path("M-22 6L14 -12Q22 -8 22 2V6H-22Z", c)
    a.path("M-22 12H22V15H-22Z", CREAMY)
    a.path("M-10 0L12 -10Q17 -8 18 -3Z", lit(c, .5), opacity=.6)
    a.circ(8, -14, 5, ROSE)
    a.circ(6.500, -15.500, 1.600, ROSE_L)


def muffin(a, c):
    a.path("M-15 4H15L11 21Q10 23 8 23H-8Q-10 23 -11 21Z", GEM_D)
    a.path("M-9 4L-7 23H-3L-4 4ZM4 4L3 23H7L9 4Z", GEM)
    a.path("M-19 5Q-22 -4 -14 -6Q-13 -14 -4 -14Q2 -21 9 -14Q16 -12 15 -6Q22 -3 19 5Q0 11 -19 5Z", c if c != "#FFFFFF" else CREAMY)
    a.path("M-13 -3Q-11 -10 -3 -11Q-8 -6 -13 -3Z", "#FFFFFF", opacity=.55)
    for x, y, k in ((-8, -1, GOLD), (2, -6, GEM), (10, 0, ROSE), (4, 2, GOLD)):
        a.circ(x, y, 1.800, k)


def biscuit(a, c):
    a.circ(0, 3, 20, shade(c, .3))
    a.circ(0, 1, 20, c)
    a.ell(-5, -6, 11, 7, lit(c, .4), opacity=.5)
    for x, y in ((-8, -4), (5, -9), (9, 4), (-4, 9), (-13, 5)):
        a.circ(x, y, 2.600, shade(c, .55))


def pie(a, c):
    a.path("M-23 2H23L17 18Q16 20 13 20H-13Q-16 20 -17 18Z", shade(CRUST, .2))
    a.ell(0, 2, 24, 10, CRUST)
    a.ell(0, 1, 19, 7, c)
    a.stroke("M-16 -1L10 6M-8 -5L17 2M16 -1L-10 6M8 -5L-17 2", lit(CRUST, .3), 3)
    a.stroke("M-6 -12q-4 -5 0 -9M6 -12q-4 -5 0 -9", CREAMY, 2, opacity=.5)


def ice(a, c):
    a.path("M-13 2H13L2 25Q0 27 -2 25Z", CRUST)
    a.stroke("M-8 8L6 16M-3 3L9 9M8 8L-6 16", shade(CRUST, .25), 1.400)
    a.circ(0, -7, 14, c)
    a.path("M-14 -6Q-14 4 -8 2Q-4 7 0 2Q5 7 8 2Q14 4 14 -6Z", c)
    a.ell(-5, -12, 5, 3.500, "#FFFFFF", opacity=.55)


def glass(a, c):
    a.stroke("M4 -6L10 -25L17 -25", ROSE_L, 3)
    a.path("M-13 -14H13L10 22Q10 24 8 24H-8Q-10 24 -10 22Z", "#FFFFFF", opacity=.3)
    a.path("M-12 -8H12L9.500 21Q9.500 22.500 8 22.500H-8Q-9.500 22.500 -9.500 21Z", c)
    a.path("M-9 -6L-7 19H-4L-5 -6Z", "#FFFFFF", opacity=.45)
    for x, y in ((3, 4), (-1, 12), (6, 14)):
        a.circ(x, y, 1.600, "#FFFFFF", opacity=.7)
    a.circ(-12, -14, 6, GOLD)
    a.circ(-12, -14, 4, GOLD_L)


def bowl(a, c):
    a.path("M-2 6H2V20H10Q10 24 6 24H-6Q-10 24 -10 20H-2Z", MIST, opacity=.9)
    a.path("M-20 -14H20Q18 8 0 8Q-18 8 -20 -14Z", "#FFFFFF", opacity=.35)
    a.path("M-18 -9H18Q15 6 0 6Q-15 6 -18 -9Z", c)
    a.ell(0, -9, 18, 3.500, lit(c, .5))
    a.path("M-14 -5Q-12 2 -6 4Q-9 0 -10 -5Z", "#FFFFFF", opacity=.5)
    a.stroke("M8 -10L16 -24", CREAMY, 2)
    a.path("M16 -30L26 -20L10 -20Z", CORAL)


def mug(a, c):
    a.stroke("M13 -3Q24 -4 22 5Q20 13 11 12", MIST, 4.500)
    a.path("M-17 -9H14V12Q14 21 5 21H-8Q-17 21 -17 12Z", MIST)
    a.path("M8 -9H14V12Q14 21 5 21H2Q8 18 8 10Z", LILAC)
    a.ell(-1.500, -9, 15.500, 5, CREAMY)
    a.ell(-1.500, -8.500, 12.500, 3.500, c)
    a.stroke("M-7 -17q-4 -5 0 -10M3 -17q-4 -5 0 -10", CREAMY, 2, opacity=.55)


def sweet(a, c):
    for side in (-1, 1):
        a.path(f"M{11 * side} 0L{25 * side} -11Q{22 * side} 0 {25 * side} 11Z", lit(c, .3))
    a.circ(0, 0, 14, c)
    a.path("M-14 0A14 14 0 0 1 0 -14Q-2 0 0 14A14 14 0 0 1 -14 0Z", lit(c, .45), opacity=.6)
    a.ell(-5, -7, 4, 2.500, "#FFFFFF", opacity=.7)


def posy(a, c):
    a.stroke("M0 24L-10 -4M0 24L0 -8M0 24L10 -4", LEAF_D, 3)
    a.path("M-7 10L7 10L4 24H-4Z", CORAL_L)
    for x, y, r in ((-11, -6, 8), (11, -6, 8), (0, -13, 9), (-4, 2, 6.500), (6, 3, 6.500)):
        a.circ(x, y, r, shade(c, .2))
        a.circ(x - .500, y - 1, r * .82, c)
        a.circ(x - 1, y - 2, r * .4, lit(c, .5))


def bunting(a):
    a.stroke("M-28 -24Q0 -14 28 -24", CREAMY, 1.600)
    for x, y, c in ((-22, -22, ROSE), (-11, -19.500, GOLD), (0, -18.500, GEM), (11, -19.500, LEAF), (22, -22, CORAL)):
        a.path(f"M{x - 4} {y}H{x + 4}L{x} {y + 8}Z", c)


DRAWINGS = {"slice": slice_, "muffin": muffin, "biscuit": biscuit, "pie": pie, "ice": ice, "glass": glass, "bowl": bowl, "mug": mug, "sweet": sweet,
            "posy": posy}


def charm(file, drawing, colour, fParty=False):
    a = Art(-30, -30, 60, 60)
    a.ell(0, 24, 20, 3.500, INK, opacity=.25)
    DRAWINGS[drawing](a, colour)
    if fParty:
        bunting(a)
    a.save(file)


for number, (url, drawing, colour, *_) in {**charms.FOOD, **charms.ELITE}.items():
    charm(f"content/i/qv/totems/{url}/item.svg", drawing, colour)
    if number in charms.PARTY:
        charm(f"content/i/qv/partygifts/{url}/item.svg", drawing, colour, True)
charm("world/shared/assets/food.svg", "muffin", ROSE_L)


def buffet(a):
    """Below one's own charms: where they come from."""
    w, h, top = 436, 250, 202
    a.open(clip_path=a.clip(icons.box(0, 0, w, h, 10)))
    a.rect(0, 0, w, h, a.lin((0, PLUM8), (.7, PLUM7), (1, "#5E3F86")))
    for x in (-10, w / 2):
        wire(a, x, 66, x + w / 2 + 10, 66, 14, 8, (GOLD_L, CORAL_L, GEM_L), 2.6)
    a.glow(w / 2, top - 20, 210, 90, GLOW, .4)
    cat(a, 396, top + 8, 1.1)
    a.path(f"M14 {top}H{w - 14}L{w - 6} {h}H6Z", a.lin((0, "#C2304E"), (1, "#7A1838")))
    for x in range(14, w - 30, 51):
        a.path(f"M{x} {top}H{x + 51}Q{x + 25.500} {top + 26} {x} {top}Z", GOLD)
    a.rect(10, top - 5, w - 20, 9, CREAMY, r=4)
    for x, name, c, k in ((48, "glass", "#FFE05A", 1.15), (104, "slice", ROSE, 1.1), (160, "mug", "#8A5A40", 1), (226, "muffin", "#FF7F98", 1.35), (290, "bowl", CORAL, 1.1), (346, "ice", "#FFB08A", .95)):
        a.open(transform=f"translate({x} {top - 4 - 23 * k:.1f}) scale({k})")
        DRAWINGS[name](a, c)
        a.close()
    a.close()


L = Lib("charms.svg", PLUM8)
L.symbol("Charm_Buffet", 436, 250, buffet)
L.save()
