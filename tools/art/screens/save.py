"""Where a guest becomes somebody: the form on paper, beside it the evening with the guide who waits there."""
from lib import *

L = Lib("save.svg", 1080, "#3B2A6B", CREAM)
W, H = 1056, 639
X, Y, R, B = 84, 24, 972, 612  # the card
FORM = 424


def scene(a):
    a.rect(X, Y + 6, R - X, B - Y, INK, r=22, opacity=.5)
    a.rect(X, Y, R - X, B - Y, "#FFF8EA", r=22)
    a.open(clip_path=a.clip(f"M{X + 22} {Y}H{FORM - 24}V{B}H{X + 22}Q{X} {B} {X} {B - 22}V{Y + 22}Q{X} {Y} {X + 22} {Y}Z"))
    a.rect(X, Y, 340, B - Y, a.lin((0, "#1E1648"), (.34, "#4A2C80"), (.6, "#A1488A"), (.78, "#F0856F"), (.79, "#C0607E"), (1, "#4A3584")))
    r = a.r
    for _ in range(46):
        a.circ(round(r.uniform(X, FORM)), round(r.uniform(Y + 6, 300)), r.choice((.8, 1.2, 1.7)), CREAM, opacity=round(r.uniform(.4, .9), 2))
    a.glow(336, 104, 70, colour=CREAM, a=.35)
    a.circ(336, 104, 24, CREAM)
    a.circ(326, 98, 22, "#2E1D60")
    for x, w, h, c in ((70, 70, 150, "#3E2A68"), (132, 58, 110, "#553277"), (300, 64, 130, "#553277"), (352, 80, 176, "#3E2A68")):
        a.path(f"M{x} 486V{486 - h}L{x + w / 2} {460 - h}L{x + w} {486 - h}V486Z", c)
        for i in range(w // 24):
            for j in range(h // 34):
                if r.random() < .6:
                    a.rect(x + 9 + i * 24, 500 - h + j * 32, 10, 15, r.choice((GLOW, "#FFE7A8", "#FFB56A")), r=3)
    a.rect(X, 486, 340, 140, a.lin((0, PLUM7), (1, PLUM9)))
    a.ell(250, 556, 130, 26, a.rad((0, GLOW, .55), (1, GLOW, 0)))
    for x in (112, 388):
        a.rect(x - 2.500, 300, 5, 240, PLUM9, r=2)
        a.glow(x, 290, 62)
        a.path(f"M{x - 11} 276H{x + 11}L{x + 7} 304H{x - 7}Z", GOLD)
        a.path(f"M{x - 13} 276L{x} 264L{x + 13} 276Z", PLUM9)
    a.close()
    a.rect(FORM - 24, Y, 3, B - Y, GOLD)


def box(a, x, y, w):
    a.rect(x, y, w, 34, "#C9B8E4", r=9)
    a.rect(x + 1.500, y + 1.500, w - 3, 31, "#FFFFFF", r=7.500)


def row(a, name, y, x=FORM + 12, w=508, error=True):
    field(a, "label" + name, (x, y, w, 21), 14, PLUM7, name, 700)
    box(a, x, y + 22, w)
    field(a, "textinput" + name, (x + 8, y + 27, w - 16, 25), 16, INK, "", 400)
    if error:
        field(a, f"label{name}Error", (x, y + 57, 508, 19), 12, ROSE_D, "", 700)


def form(a):
    x = FORM + 12
    field(a, "labelHeader", (x, 44, 460, 40), 27, INK, "Keep your character", 900)
    row(a, "Name", 92)
    row(a, "Email", 170)
    row(a, "Password", 248, w=246)
    row(a, "PasswordConfirm", 248, x=x + 262, w=246, error=False)
    field(a, "labelYearBorn", (x, 326, 300, 21), 14, PLUM7, "Year", 700)
    a.rect(x, 348, 190, 30, "#FFFFFF", data_name="yearList", opacity=0)
    field(a, "labelYearBornError", (x, 384, 508, 19), 12, ROSE_D, "", 700)
    a.rect(x, 418, 508, 70, "#FFE9BF", r=14)
    a.circ(x + 38, 453, 21, GOLD_D)
    a.circ(x + 38, 451, 21, a.lin((0, "#FFE08A"), (1, GOLD)))
    a.circ(x + 38, 451, 15, "none", stroke=GOLD_D, stroke_width=2)
    a.path(sparkle(x + 38, 451, 9), GOLD_D)
    field(a, "get", (x + 72, 426, 420, 24), 14, PLUM7, "", 700)
    field(a, "coins", (x + 72, 446, 420, 34), 23, INK, "", 900)
    a.rect(x, 506, 160, 56, "#FFFFFF", data_name="buttonSignUp", opacity=0)
    field(a, "terms", (x + 178, 522, 330, 40), 12, PLUM6, "", 400)


def names(a):
    a.rect(0, 4, 216, 196, INK, r=14, opacity=.4)
    a.rect(0, 0, 216, 196, PLUM8, r=14)
    field(a, "labelNameAlts", (12, 8, 192, 26), 14, CREAM, "", 700)


def whole(a):
    for name, draw, at in (("backgroundZantalia", scene, None), ("boxSignInEmail", form, None), ("boxNameError", names, (FORM + 12, 152))):
        a.open(data_name=name, **(dict(transform=f"translate({at[0]} {at[1]})") if at else {}))
        draw(a)
        a.close()
    a.rect(396, 214, 1, 1, "#FFFFFF", data_name="hostess", opacity=0)
    a.rect(R - 50, Y + 14, 36, 36, "#FFFFFF", data_name="buttonX", opacity=0)


L.symbol("mcSaveCharacter", (0, 0, W, H), whole, keep=True)
L.save()
