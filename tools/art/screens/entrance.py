"""The first pictures: loading splash, front page, and what covers a change of room. All 990 x 658, and drawn on around that, for windows of another shape.

splash.svg, splash-dazmora.svg: "progress" has 21 frames, one more lamp is lit on each; "message" is a text.
front.svg: "nameField" and "passwordField" are typed in; buttons "signInButton", "guestButton", "newButton", "forgotButton", "rememberBox"; "message" shows what went wrong.
"""
import random

from art.shared.symbols import *
from art.shared import brand
from art.casino import comet, puppy
from art.casino.rooms import cat
from art.screens import places
from art.people import townspeople
from art.people.inhabitants import PEOPLE, stand

W, H = 990, 658
LEFT, TOP, RIGHT, BOTTOM = -305, -51, 1295, 709  # 1600 x 760
WIDE = RIGHT - LEFT

# The first hour after sunset, and the sister world at two in the morning.
DUSK_HOUR = {"top": "#1A1342", "sky": ((0, "#1A1342"), (.42, "#3F2675"), (.72, "#8E4190"), (.92, "#E3707C"), (1, "#FFB984")), "glow": "#FFD09A", "hills": "#A04E8C",
             "sea": ((0, "#FFB084"), (.16, "#D96F84"), (.55, "#7A4490"), (1, "#3A2468")), "glints": ("#FFE3B4", "#F3A2A0")}
NIGHT_HOUR = {"top": "#05131E", "sky": ((0, "#05131E"), (.45, "#0A2233"), (.85, "#0E3A44"), (1, "#1F6068")), "glow": "#2F8C8A", "hills": "#0A2A37",
              "sea": ((0, "#1F6068"), (.25, "#0E3A44"), (1, "#071B2A")), "glints": ("#FFD98A", "#4FA09E")}


def beyond(r):
    """Somewhere beside the middle picture."""
    return r.choice((r.uniform(LEFT, 0), r.uniform(W, RIGHT)))


def sky(a, horizon, stars=110, glow=.8, hour=DUSK_HOUR):
    r = a.r
    a.rect(LEFT, TOP, WIDE, 1 - TOP, hour["top"])
    a.rect(LEFT, 0, WIDE, horizon + 1, a.lin(*hour["sky"]))

    def star(r, x):
        y = horizon * .62 * r.random() ** 1.5
        a.circ(round(x(r)), round(y), r.choice([.7, 1, 1.3, 1.7]), "#FFF1D6", opacity=round(.95 - y / horizon, 2))
    for _ in range(stars):
        star(r, lambda r: r.uniform(0, W))
    r = random.Random(horizon)
    for _ in range(stars * 6 // 10):
        star(r, beyond)
    a.glow(W / 2, horizon, 560, 190, hour["glow"], glow)
    a.path(f"M{LEFT} {horizon}V{horizon - 22}Q-180 {horizon - 34} -100 {horizon - 46}T0 {horizon - 56}Q60 {horizon - 80} 130 {horizon - 64}T270 {horizon - 34}Q340 {horizon - 14} 400 {horizon}ZM{RIGHT} {horizon}V{horizon - 30}Q1190 {horizon - 26} 1110 {horizon - 56}T{W} {horizon - 76}Q900 {horizon - 96} 830 {horizon - 66}T700 {horizon - 30}Q640 {horizon - 12} 586 {horizon}Z", hour["hills"])


def sea(a, horizon, bottom, count=130, middle=495, hour=DUSK_HOUR):
    r = a.r
    a.rect(LEFT, horizon, WIDE, bottom - horizon, a.lin(*hour["sea"]))

    def glint(r, i, x):
        y = horizon + 3 + (bottom - horizon) * r.random() ** 1.4
        k = (y - horizon) / 100
        x = x(r, k)
        w = 10 + 34 * k * r.random()
        a.rect(round(x - w / 2), round(y), round(w), round(1.2 + 1.2 * k, 1), hour["glints"][0 if i % 3 else 1], r=1, opacity=round(r.uniform(.25, .75), 2))
    for i in range(count):
        glint(r, i, lambda r, k, i=i: r.gauss(middle, 70 + 90 * k) if i % 3 else r.uniform(0, W))
    r = random.Random(bottom)
    for _ in range(count // 4):
        glint(r, 0, lambda r, k: beyond(r))


def island(a, draw, x, y, s):
    a.open(transform=f"translate({x} {y}) scale({s})")
    draw(a)
    a.close()


def lanterns(a, spots):
    colours = [CORAL, GOLD, "#FF9A57", "#F58FB0", "#FFB04A", "#A98BF0", "#4EC9BF"]
    for i, (x, y, s) in enumerate(spots):
        brand.sky_lantern(a, x, y, s, colours[i % 7])


def splash():
    a = Art(0, 0, W, H, 19)
    sky(a, 400)
    sea(a, 400, H)
    lanterns(a, ((70, 230, .8), (176, 92, .62), (262, 250, .36), (128, 330, .3), (40, 70, .4), (330, 60, .3), (840, 84, .66), (930, 236, .9), (760, 262, .36), (700, 52, .34), (866, 330, .34), (950, 60, .36), (620, 320, .2), (400, 322, .22), (-70, 150, .7), (-190, 290, .4), (-240, 90, .5), (1060, 170, .5), (1150, 300, .42), (1220, 90, .7)))
    for draw, x, y, s in ((places.meadow, 212, 372, .42), (places.gloam, 776, 370, .42), (places.velvet, 330, 396, .6), (places.spark, 664, 392, .6), (places.boardwalk, 500, 428, .92)):
        island(a, draw, x, y, s)
    name_above(a, "Zantalia")
    shore(a)
    a.save("screens/splash.svg")
    entry("SplashScreen", "splash.svg", None, W, H)


def name_above(a, town):
    a.open(data_name="brand")
    w = brand.word(Art(0, 0, 1, 1), 0, 0, 1.15, town)
    brand.emblem(a, 495, 78, .82, town)
    brand.word(a, 495 - w / 2, 226, 1.15, town)
    a.close()


def shore(a):
    """Two posts by the water and a wire of twenty lamps between them: the loading."""
    a.path(f"M{LEFT} {BOTTOM}V604Q-130 604 0 590Q180 566 495 572T990 588Q1140 600 {RIGHT} 592V{BOTTOM}Z", "#2A1B4E")
    a.path(f"M{LEFT} 604Q-130 604 0 590Q180 566 495 572T990 588Q1140 600 {RIGHT} 592V596Q1140 604 990 592Q800 574 495 577T0 595Q-130 609 {LEFT} 609Z", "#FFB98A", opacity=.65)
    spots = []
    for k in range(20):
        t = (k + 1) / 21
        spots.append((round(210 + 570 * t, 1), round((1 - t) ** 2 * 506 + 2 * t * (1 - t) * 596 + t * t * 506, 1)))
    a.stroke("M210 506Q495 596 780 506", INK, 2.4)
    for x in (210, 780):
        a.rect(x - 4, 500, 8, 92, INK, r=3)
        a.rect(x - 9, 586, 18, 8, INK, r=3)
        a.path(sparkle(x, 494, 9), GOLD)
    for x, y in spots:
        a.rect(x - 3, y, 6, 4, INK, r=1)
        a.ell(x, y + 10, 6, 7.5, "#5E469A")

    def lit_up(n_):
        def draw(b):
            for x, y in spots[:n_]:
                b.circ(x, y + 10, 17, GLOW, opacity=.3)
                b.ell(x, y + 10, 6, 7.5, "#FFF3C8")
        return draw
    clip(a, "progress", 21, [(k + 1, None, lit_up(k)) for k in range(21)])
    field(a, "message", (295, 612, 400, 24), 15, CREAM, "Lighting the lamps…", 700, "middle")
    a.path("M846 582q-9 -2 -8 -13q1 -8 6 -11l-1 -9l5 4h4l5 -4l0 9q4 4 3 11q9 1 10 -3q2 -5 6 -3q3 3 -2 8q-6 6 -15 7Z", INK)


def splash_by_night():
    a = Art(0, 0, W, H, 19)
    sky(a, 400, 150, .7, NIGHT_HOUR)
    sea(a, 400, H, 150, 495, NIGHT_HOUR)
    a.open(transform="translate(215 93) scale(.85)")
    headland(a)
    a.close()
    shore(a)
    a.by_night()
    name_above(a, "Dazmora")
    a.save("screens/splash-dazmora.svg")
    entry("SplashScreen_dazmora", "splash-dazmora.svg", None, W, H)


def key(a, name, x, y, w, h, c, ink, text, size=16):
    def look(s):
        q = {"up": c, "over": tone(c, .22), "down": mix(tone(c, -.06), DUSK, .14), "disabled": "#B3A7CE"}[s]
        d = 2 if s == "down" else 0
        a.rect(0, 0, w, h, mix(tone(q, -.4), DUSK, .25), r=12)
        a.rect(0, d, w, h - 4 - d / 2, a.lin((0, mix(q, "#FFFFFF", .2)), (.5, q)), r=12)
        if s != "down":
            a.rect(8, 1.6, w - 16, 1.8, "#FFFFFF", r=.9, opacity=.5)
        if s == "over":
            a.rect(1, 1, w - 2, h - 6, "none", r=11, stroke="#FFF8E6", stroke_width=1.6, opacity=.85)
        field(a, "label", (6, (h - 4) / 2 - size * .72 + d, w - 12, size * 1.5), size, ink, text, 900, "middle")
    clip(a, name, 4, [(i + 1, s, lambda b, s=s: look(s)) for i, s in enumerate(("up", "over", "down", "disabled"))], transform=f"translate({x} {y})")


def link(a, name, x, y, w, text, anchor="middle"):
    def look(s):
        a.rect(0, -7, w, 44, "#FFFFFF", fill_opacity=.01)
        field(a, "label", (0, 5, w, 20), 13.5, {"up": "#6C52AE", "over": CORAL_D, "down": INK, "disabled": "#B3A7CE"}[s], text, 700, anchor)
    clip(a, name, 4, [(i + 1, s, lambda b, s=s: look(s)) for i, s in enumerate(("up", "over", "down", "disabled"))], transform=f"translate({x} {y})")


def entry_box(a, name, label, x, y, w, text, icon):
    field(a, label, (x, y - 22, w, 20), 13, PLUM7, text, 900)
    a.rect(x, y, w, 44, "#A894CF", r=9)
    a.rect(x + 2, y + 2, w - 4, 40, "#F5F5F5", r=7.5)
    a.rect(x + 6, y + 4, w - 12, 3, DUSK, r=1.5, opacity=.1)
    a.circ(x + 23, y + 22, 14, PLUM6)
    put(a, icon, x + 23, y + 22, .56)
    field(a, name, (x + 44, y + 10, w - 54, 24), 16, INK, "", 400)


def front():
    a = Art(0, 0, W, H, 23)
    sky(a, 330, 120)
    sea(a, 330, 560, 120, 300)
    lanterns(a, ((60, 250, .5), (560, 60, .46), (600, 236, .56), (520, 214, .26), (946, 70, .7), (900, 250, .4), (36, 70, .42), (954, 400, .5), (450, 30, .26), (-60, 150, .7), (-150, 270, .36), (-230, 90, .5), (1050, 180, .44), (1130, 60, .6), (1210, 250, .4)))
    for draw, x, y, s in ((places.meadow, 64, 318, .34), (places.velvet, 196, 330, .5), (places.boardwalk, 356, 344, .7), (places.spark, 500, 322, .42)):
        island(a, draw, x, y, s)
    brand.emblem(a, 62, 70, .74)
    brand.word(a, 116, 100, .92)
    a.text(118, 140, "Somewhere a lamp is on for you.", 17, "#FFE3C2", 700, "start")
    # The quay: lamp post, bench, cat, and three who look up when someone comes
    a.rect(LEFT, 520, WIDE, BOTTOM - 520, a.lin((0, "#6A4A86"), (.3, "#4A3076"), (1, PLUM9)))
    a.rect(LEFT, 516, WIDE, 9, "#A9749A")
    a.rect(LEFT, 516, WIDE, 2.6, "#FFC48A")
    more = random.Random(23)
    for row, (y, h) in enumerate(((528, 26), (558, 34), (596, 60), (660, 60))):
        step = 110 + row * 16
        first = -60 + 50 * (row % 2)
        for x in range(first - 3 * step, RIGHT, step):
            r = a.r if first <= x < W and row < 3 else more
            a.rect(x, y, 104 + row * 16, h, "#7D64B8", r=4, opacity=round(.08 + .1 * r.random(), 2))
    a.ell(300, 596, 300, 34, a.rad((0, GLOW, .42), (1, GLOW, 0)))
    a.open(transform="translate(36 0)")
    a.glow(548, 300, 96, None, GLOW, .75)
    a.rect(544, 306, 8, 266, INK, r=3)
    a.rect(534, 562, 28, 12, INK, r=4)
    a.path("M530 282H566L561 312H535Z", "#FFF3C8")
    a.path("M526 283L548 266L570 283Z", INK)
    a.rect(533, 310, 30, 5, INK, r=2)
    a.close()
    for who, x, y, s, pose, face, flip in (("tansy", 176, 604, 1.18, ("wave", 480), {"mouth": "laugh", "eyes": "happy", "brows": "up"}, 1), ("marlo", 306, 612, 1.24, None, None, 1), ("bo", 432, 600, 1.18, ("idle_breathe", 0), None, 1)):
        p = dict(next(q for q in PEOPLE if q["id"] == who))
        p["pose"] = pose or p["pose"]
        a.ell(x, y, 34, 8, INK, opacity=.32)
        a.open(transform=f"translate({x} {y}) scale({s})")
        stand(a, p, face, prop=who != "tansy", view=4 if who != "bo" else 3)
        a.close()
    a.path("M74 600q-13 -2 -11 -19q1 -12 10 -17l-1 -13l8 6h6l8 -6l0 14q5 6 4 17q13 1 15 -4q3 -8 9 -5q4 5 -3 12q-9 9 -22 11Z", INK)
    a.path(icons.circle(77, 562, 1.5) + icons.circle(87, 562, 1.5), GOLD_L)
    cards(a)
    a.save("screens/front.svg")
    entry("FrontPage", "front.svg", None, W, H)


def cards(a, title="Come on in", bar=("#6A4EAE", PLUM7)):
    """The first one is for a device that knows nobody: there one plays as a guest, and hardly anybody can sign in."""
    card(a, "card", title, bar, "signInButton", form=104, between=344, guest=374)
    card(a, "firstCard", title, bar, "guestButton", guest=82, between=178, form=224)


def card(a, name, title, bar, next_one, form, between, guest):
    x, y, w, h = 626, 92, 322, 494

    def way_in(name, y, text):
        height, c, ink, size = (50, CORAL, INK, 18) if name == next_one else (48, "#6C52AE", CREAM, 16)
        key(a, name, 24, y, w - 48, height, c, ink, text, size)

    a.open(data_name=name, transform=f"translate({x} {y})")
    a.rect(0, 6, w, h, INK, r=18, opacity=.4)
    a.rect(0, 0, w, h, "#D9BFA6", r=18)
    a.rect(0, 0, w, h - 4, "#FFF8EA", r=18)
    a.path(f"M-6 62V18Q-6 0 12 0H{w - 12}Q{w + 6} 0 {w + 6} 18V62Z", a.lin((0, bar[0]), (1, bar[1])))
    a.path(f"M-6 62L0 70V62ZM{w + 6} 62L{w} 70V62Z", INK)
    a.rect(-6, 59, w + 12, 3.5, GOLD)
    a.rect(8, 2, w - 16, 1.8, "#FFFFFF", r=.9, opacity=.35)
    field(a, "title", (12, 12, w - 24, 38), 25, CREAM, title, 900, "middle")
    entry_box(a, "nameField", "emailLabel", 24, form, w - 48, "E-mail", "profile")
    entry_box(a, "passwordField", "passwordLabel", 24, form + 74, w - 48, "Password", "lock")

    def tick(s):
        on = "on" in s
        a.rect(0, -7, 146, 44, "#FFFFFF", fill_opacity=.01)
        a.rect(2, 4, 22, 22, LEAF if on else "#FFFFFF", r=6, stroke=LEAF_D if on else PLUM5, stroke_width=2.2)
        if on:
            a.stroke("M7 15L11.500 19.500L19 10", "#FFFFFF", 3.2)
        field(a, "label", (30, 5, 124, 20), 13.5, INK, "Remember me", 400)
    clip(a, "rememberBox", 2, [(1, "off", lambda b: tick("off")), (2, "on", lambda b: tick("on"))], transform=f"translate(22 {form + 126})")
    link(a, "forgotButton", 168, form + 126, 130, "Forgotten it?", "end")
    field(a, "message", (24, form + 156, w - 48, 20), 13, ROSE_D, "", 700, "middle")
    way_in("signInButton", form + 180, "Sign in")
    a.rect(24, between + 10, 116, 1.6, "#D9BFA6")
    a.rect(w - 140, between + 10, 116, 1.6, "#D9BFA6")
    field(a, "orLabel", (w / 2 - 22, between, 44, 20), 13.5, "#8A6A7C", "or", 700, "middle")
    way_in("guestButton", guest, "Play as a guest")
    link(a, "newButton", 24, guest + 62, w - 48, "New here? Make your own person")
    a.close()


def house(a, draw, x, scale, ground=446):
    """A house of the street, its middle at x there, its doorstep on the headland."""
    a.open(transform=f"translate({x} {ground}) scale({scale}) translate(0 -408)")
    draw(a)
    a.close()


def headland(a):
    """The casino town as the ferry sees it: the comet over the palace, and in the water."""
    a.path("M-60 520Q-40 452 60 444H590Q690 452 730 520Z", "#4A3076")
    a.path("M-60 520Q-40 460 60 452H590Q690 460 730 520Z", "#35245F")
    for x, rx in ((90, 120), (330, 200), (560, 120)):
        a.glow(x, 452, rx, 26, GLOW, .7)
    # On a phone the card begins farther left.
    house(a, comet.shop, -46, .56)
    house(a, comet.deck, -224, .56)
    house(a, comet.palace, -82, .66)
    a.stroke("M6 470H650", "#7A5A9E", 3)
    for x in range(20, 650, 42):
        a.rect(x - 2, 458, 4, 14, "#5E469A", r=1.5)
        a.circ(x, 455, 3.4, "#FFF3C8")


def guest(a, who, x, y, s, pose, face, view=3, clothes=None, prop=None):
    people = {p["id"]: p for p in townspeople.PEOPLE}
    p = dict(people[who], pose=pose)
    if clothes:
        p["clothes"] = clothes
    a.ell(x, y, 34, 8, INK, opacity=.4)
    a.open(transform=f"translate({x} {y}) scale({s})")
    stand(a, p, face, prop=False, view=view)
    if prop:
        prop(a)
    a.close()


def hand_of_cards(a):
    """Held close: only their backs are to be seen."""
    for turn, x in ((-14, 9), (10, 17)):
        a.rect(-9, -13, 18, 26, PAPER, r=3, transform=f"translate({x} -84) rotate({turn})")
        a.rect(-6.5, -10.5, 13, 21, ROSE_D, r=2, transform=f"translate({x} -84) rotate({turn})")


def front_by_night():
    a = Art(0, 0, W, H, 23)
    sky(a, 380, 150, .7, NIGHT_HOUR)
    sea(a, 380, 590, 150, 330, NIGHT_HOUR)
    comet.star(a, 470, 232, .9)
    headland(a)
    # The boat's deck: the carpet leads to the card.
    a.rect(LEFT, 540, WIDE, BOTTOM - 540, a.lin((0, "#4B3487"), (1, PLUM9)))
    a.rect(LEFT, 536, WIDE, 7, "#7D64B8")
    for y in (566, 596, 632, 674):
        a.rect(LEFT, y, WIDE, 2, INK, opacity=.35)
    a.by_night()
    a.rect(LEFT, 536, WIDE, 2, GOLD)
    a.path(f"M{LEFT} 590H640L700 664H{LEFT}Z", a.lin((0, "#A3203C"), (1, "#7A1730")))
    a.stroke(f"M{LEFT} 595H638L692 662", GOLD, 2.4, opacity=.8)
    brand.emblem(a, 44, 70, .64, "Dazmora")
    brand.word(a, 98, 98, .8, "Dazmora")
    a.text(100, 138, "The night is young. It always is.", 17, "#FFE3C2", 700, "start")
    # The goldfish has the best place. The cat has the second best.
    a.open(transform="translate(54 628) scale(.8)")
    comet.bowl(a)
    a.close()
    cat(a, 104, 630, .95, -1)
    guest(a, "noor", 232, 624, 1.24, ("idle_breathe", 0), {"mouth": "smile", "brows": "up"}, 3, prop=hand_of_cards)
    guest(a, "cosmo", 366, 612, 1.18, ("cheer", 420), {"mouth": "laugh", "eyes": "happy", "brows": "up"}, 4)
    guest(a, "barnaby", 500, 622, 1.26, ("idle_breathe", 0), None, 3, ["shirt_004", "waistcoat_001", "tie_002", "jeans_002", "loafers_001"])
    for x in (448, 566):  # his rope
        a.rect(x - 3, 566, 6, 62, GOLD_D, r=3)
        a.circ(x, 564, 6.5, GOLD)
        a.ell(x, 629, 13, 4, GOLD_D)
    a.stroke("M448 574Q507 618 566 574", "#E2395F", 7)
    before = a.drawn()
    cards(a, "Your seat is free", ("#C22B4C", "#8A1A34"))
    a.by_night(before)
    a.save("screens/front-dazmora.svg")
    entry("FrontPage_dazmora", "front-dazmora.svg", None, W, H)


def loader():
    a = Art(0, 0, W, H, 29)
    sky(a, 420, 120, .6)
    a.glow(760, 120, 120, None, "#FFF3D0", .5)
    a.circ(760, 120, 40, "#FFF0C8")
    for x, y, q in ((748, 110, 6), (772, 130, 8), (774, 104, 4)):
        a.circ(x, y, q, "#E8CFA8", opacity=.8)
    sea(a, 420, H, 150, 760)
    a.rect(LEFT, H, WIDE, BOTTOM - H, "#3A2468")
    lanterns(a, ((90, 250, .44), (210, 150, .3), (880, 300, .4), (330, 300, .2), (620, 250, .2), (-80, 130, .5), (-200, 280, .34), (1080, 150, .6), (1190, 300, .3)))
    a.path(f"M{LEFT} {BOTTOM}V600Q-150 600 0 560Q100 530 190 552T330 {H}L350 {BOTTOM}ZM{RIGHT} {BOTTOM}V590Q1120 580 {W} 548Q900 520 800 556T680 {H}L650 {BOTTOM}Z", "#2A1B4E")
    for x, y in ((120, 548), (872, 540)):
        a.glow(x, y - 78, 54, None, GLOW, .7)
        a.rect(x - 2.5, y - 72, 5, 76, INK, r=2)
        a.ell(x, y - 78, 8, 10, "#FFF3C8")
        a.rect(x - 6, y - 91, 12, 4, INK, r=2)
    a.save("screens/loader-background.svg")
    entry("Loader_Background", "loader-background.svg", None, W, H)


def boat(a, x, y, turn):
    """A paper boat with a lamp; it crosses while the room loads."""
    a.open(data_name="boat", transform=f"translate({x} {y}) rotate({turn})")
    a.glow(16, -15, 36, None, GLOW, .7)
    a.path("M-34 0L-8 -2L0 -30L8 -2L34 0L22 18H-22Z", CREAM)
    a.path("M0 -30L8 -2L34 0L22 18H0Z", "#D9C8E8")
    a.path("M-34 0L0 8L34 0L22 18H-22Z", "#FFFFFF")
    a.path("M0 8L34 0L22 18H0Z", LILAC)
    a.stroke("M0 -29Q10 -34 16 -27V-22", INK, 1.600)
    a.rect(12.500, -23, 7, 2.600, INK, r=1)
    a.ell(16, -15, 4.800, 6, "#FFE9A6")
    a.close()


def loader_by_night():
    """The comet crosses as the world loads."""
    a = Art(0, 0, W, H, 29)
    sky(a, 420, 150, .5, NIGHT_HOUR)
    sea(a, 420, H, 150, 495, NIGHT_HOUR)
    for _ in range(2):  # no light glitters behind the words
        a.glow(W / 2, 482, 470, 44, "#0E3340", .95)
    a.rect(LEFT, H, WIDE, BOTTOM - H, "#071B2A")

    def at(x, y):
        def draw(b):
            b.open(data_name="star", transform=f"translate({x} {y})")
            comet.star(b, 0, 0, 1.1)
            b.close()
        return draw
    clip(a, "comet", 101, [(1, None, at(1010, 50), "linear"), (51, None, at(500, 190), "linear"), (101, None, at(-90, 380))])
    a.path(f"M{LEFT} {BOTTOM}V600Q-150 600 0 560Q100 530 190 552T330 {H}L350 {BOTTOM}ZM{RIGHT} {BOTTOM}V590Q1120 580 {W} 548Q900 520 800 556T680 {H}L650 {BOTTOM}Z", "#04121C")
    for x, y in ((120, 548), (872, 540)):
        a.glow(x, y - 78, 60, None, GLOW, .7)
        a.rect(x - 2.5, y - 72, 5, 76, "#0A2233", r=2)
        a.path(sparkle(x, y - 80, 15), "#FFF3C8")
    a.save("screens/loader-background-dazmora.svg")
    entry("Loader_Background_dazmora", "loader-background-dazmora.svg", None, W, H)


splash()
splash_by_night()
front()
front_by_night()
loader()
loader_by_night()
L = Lib("loading.svg", 460, "#5B3A7E", CREAM)


def crossing(x, y, t, o):
    def draw(a):
        a.ell(0, 14, 104, 12, "#FFD9A8", opacity=.16)
        boat(a, x, y, t)
        a.stroke("M-96 18Q-84 12 -72 18T-48 18T-24 18T0 18T24 18T48 18T72 18T96 18", "#FFD9A8", 2.6)
        a.stroke("M-70 28Q-60 23 -50 28T-30 28T-10 28T10 28T30 28T50 28T70 28", "#E88A94", 2.2)
        for i in range(3):
            a.open(data_name=f"lamp{i}", opacity=1 if o == i else .3)
            a.circ(-18 + 18 * i, 46, 4.5, "#FFF3C8")
            a.close()
    return draw


L.clip("RoomLoading", (-104, -40, 208, 92), 72, [(1 + 12 * k, None, crossing(-70 + 28 * k if k < 6 else -70, (-2, 1)[k % 2], (-5, 5)[k % 2], k % 3), "ease") for k in range(6)], keep=True)
L.save()
