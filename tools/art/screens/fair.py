"""The ground of the games menu: a pier at dusk with lit booths. Rows of games cover it when there are many."""
import math

from art.shared.scenes import *

W, H, DECK = 814, 336, 236


def sky(a):
    a.rect(0, 0, W, 190, a.lin((0, "#45297A", 0), (.5, "#5B2F80", .9), (.8, "#A04E8C"), (1, "#E98A78")))
    a.rect(0, 188, W, DECK - 186, a.lin((0, "#F09C7C"), (.25, "#B75C86"), (1, "#5A3684")))
    for _ in range(46):
        x, y = a.r.gauss(W / 2, 190), a.r.uniform(191, DECK - 4)
        a.rect(round(x), round(y), round(a.r.uniform(8, 34)), 1.4, "#FFE3B4", r=.7, opacity=round(a.r.uniform(.25, .7), 2))


def wheel(a, x, y, r):
    """Far out on the water, all its gondolas lit."""
    a.path(f"M{x - 34} {DECK}L{x} {y}L{x + 34} {DECK}H{x + 27}L{x} {y + 14}L{x - 27} {DECK}Z", "#5A3478")
    a.circ(x, y, r, "none", stroke="#7A468E", stroke_width=3)
    for k in range(12):
        dx, dy = math.cos(k * math.pi / 6), math.sin(k * math.pi / 6)
        a.stroke(f"M{x} {y}L{x + r * dx:.1f} {y + r * dy:.1f}", "#7A468E", 1.6)
        c = (GOLD, CORAL, GEM)[k % 3]
        a.glow(round(x + r * dx), round(y + r * dy), 13, None, c, .6)
        a.circ(round(x + r * dx, 1), round(y + r * dy, 1), 4.6, lit(c, .4))


def deck(a):
    a.rect(0, DECK, W, H - DECK, a.lin((0, "#94607C"), (.3, "#6A4480"), (1, "#35245F")))
    for k, y in enumerate((DECK, DECK + 12, DECK + 28, DECK + 50, DECK + 78)):
        a.rect(0, y, W, 1.6 + k * .3, "#FFD2A8" if not k else "#2A1656", opacity=.8 if not k else .35)
        for x in range(30 + 47 * (k % 2), W, 96 + 10 * k):
            a.rect(x, y, 1.6, 12 + 6 * k, "#2A1656", opacity=.3)


def booth(a, x, c, sign, keeper):
    """Its lamp lights whoever stands in it, and the boards before it."""
    foot = DECK + 30
    a.ell(x, foot + 3, 92, 15, a.rad((0, GLOW, .5), (1, GLOW, 0)))
    a.rect(x - 58, foot - 122, 116, 122, shade(c, .45), r=4)
    a.rect(x - 50, foot - 100, 100, 66, a.lin((0, "#FFE9B0"), (1, "#FFB265")), r=3)
    for k in range(5):
        a.rect(x - 44 + k * 19, foot - 94 + k % 2 * 2, 11, 12 - k % 2 * 2, (ROSE, GEM_D, PLUM5, LEAF, CORAL_D)[k], r=3, opacity=.8)
    a.open(clip_path=a.clip(f"M{x - 50} {foot - 100}H{x + 50}V{foot - 34}H{x - 50}Z"))
    person(a, x + keeper.pop("at", 0), foot + 8, .74, **keeper)
    a.close()
    a.rect(x - 58, foot - 36, 116, 36, a.lin((0, c), (1, shade(c, .3))), r=3)
    for k in (-38, 0, 38):
        a.rect(x + k - 15, foot - 26, 30, 20, shade(c, .3), r=3)
    a.rect(x - 64, foot - 40, 128, 8, "#F7D9B8", r=3)
    strip(a, x - 66, foot - 132, 132, 24, (c, CREAM) * 4, 7)
    a.rect(x - 66, foot - 137, 132, 7, shade(c, .2), r=3)
    a.circ(x, foot - 152, 21, INK)
    a.circ(x, foot - 152, 18.500, PLUM7)
    put(a, icons.ICONS[sign], x, foot - 152, .82)


def fair(a):
    cut(a, 0, 0, W, H, 12)
    sky(a)
    wheel(a, 718, 140, 62)
    deck(a)
    for y, sag in ((62, 20), (84, 16)):
        for x0, x1 in ((-20, 270), (270, 560), (560, 850)):
            wire(a, x0, y, x1, y, sag, 9, (GOLD, "#FFF0C0", CORAL), 2.8)
    booth(a, 104, "#2E8F93", "dice", dict(skin=3, top=GOLD, hair="#2A1B2E", cut_="bun", at=-12))
    booth(a, 292, "#D1503F", "food", dict(skin=1, top=CREAM, hair="#B5532E", at=10, face="happy"))
    booth(a, 480, "#7A52B8", "music", dict(skin=4, top=CORAL, hair="#1C1338", at=-6))
    person(a, 196, H - 24, .7, skin=2, top="#4CBF7B", hair="#3A2418", face="happy")
    person(a, 390, H - 16, .74, skin=4, top="#FFC547", low="#5E469A", hair="#1C1338", flip=True)
    street_lamp(a, 606, H - 34, 116)
    cat(a, 650, H - 22, .8)
    a.close()


L = Lib("fair.svg", W, "#35245F", CREAM)
L.symbol("GamesMenu_Fair", (0, 0, W, H), fair)
L.save()
