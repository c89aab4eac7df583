"""The three rooms in which one plays: the slot hall, the arcade of the puppy shop, the card players' hut. x counts from the left edge."""
from art.casino.parts import *
from art.shared import street
from art.shared.rooms import *
from art.shared.furniture import shadow
from art.casino import puppy

W, H, GROUND = 990, 658, 404


def cat(a, x, y, s=1.0, turn=1, fur="#35294D", shut=False):
    """The square's cat comes here, too."""
    street.cat(a, x, y, s, turn, fur, shut, .2)


def screen(name, file, layer, x=0, y=0, **more):
    return {"name": name, "file": file, "layer": layer, "coords": "screen", "x": x, "y": y, **more}


def thing(name, file, x, y, nudge=0, **more):
    return screen(name, file, 50, x, y, depth=round(1000 / scale_at(y)) + nudge, scale=round(scale_at(y), 3), **more)


def cord_lamp(a, x, y, c, s=1.0):
    a.glow(x, y + 8 * s, 96 * s, None, GLOW, .6)
    a.stroke(f"M{x} 0V{y - 14 * s:.0f}", INK, 2)
    a.path(f"M{x - 27 * s:.1f} {y + 6 * s:.1f}Q{x - 26 * s:.1f} {y - 18 * s:.1f} {x} {y - 19 * s:.1f}T{x + 27 * s:.1f} {y + 6 * s:.1f}Z", a.lin((0, lit(c, .3)), (1, shade(c, .15))))
    a.ell(x, y + 6 * s, 27 * s, 4 * s, shade(c, .45))
    a.ell(x, y + 8 * s, 9 * s, 6 * s, "#FFF6D6")


def planks(a, c0, c1, c2, step=150):
    a.rect(0, GROUND, W, H - GROUND, a.lin((0, c0), (.4, c1), (1, c2)))
    y, row, r = GROUND, 0, a.r
    while y < H:
        k = scale_at(y)
        h = 9 + 12 * ((y - GROUND) / 254)
        x, d = -40 - 70 * (row % 3), {0: "", 1: ""}
        while x < W:
            x1 = x + step * k * r.uniform(.8, 1.15)
            if r.random() < .6 and 0 < x < x1 < W:                          # none at the ends, where others go on
                d[r.random() < .5] += f"M{x + 1:.0f} {y + 1:.0f}H{x1 - 1:.0f}V{y + h:.0f}H{x + 1:.0f}Z"
            x = x1
        a.path(d[0], "#FFC48A", opacity=.1)
        a.path(d[1], "#2A1040", opacity=.15)
        a.rect(0, round(y, 1), W, 1.2, "#2A1040", opacity=.28)
        y, row = y + h, row + 1


# What winners do.
GLAD = "".join(f'<Animation name="{name}" female_url="i/avatars/animation/female/cheer" male_url="i/avatars/animation/male/cheer"/>' for name in ("good_large", "cheer_003"))

# --- the slot hall: the cabinet hides x 328 to 982, y 46 to 589 ---

def old_machine(a, x, y, c, top, marks):
    """From the days when one pulled a lever."""
    d, l = shade(c, .4), lit(c, .35)
    a.ell(x, y + 2, 38, 6, INK, opacity=.35)
    a.glow(x, y - 128, 56, 50, GLOW, .4)
    a.path(f"M{x - 30} {y}V{y - 112}Q{x - 30} {y - 148} {x} {y - 148}T{x + 30} {y - 112}V{y}Z", a.lin((0, l), (.4, c), (1, d)))
    a.path(f"M{x + 30} {y - 112}V{y}H{x + 18}V{y - 112}Q{x + 18} {y - 138} {x + 4} {y - 148}Q{x + 30} {y - 146} {x + 30} {y - 112}Z", "#2A1040", opacity=.25)
    a.path(f"M{x - 22} {y - 110}Q{x - 22} {y - 139} {x} {y - 139}T{x + 22} {y - 110}Z", "#FFE7A3")
    a.path(top(x, y - 122), "#E2395F")
    a.rect(x - 25, y - 104, 50, 32, GOLD_D, r=5)
    a.rect(x - 23, y - 102, 46, 28, "#FFF6E0", r=3)
    for k, m in enumerate(marks):
        a.rect(x - 21 + 15 * k, y - 102, 12.5, 28, "#FFFFFF" if k % 2 else "#FBE9CC")
        a.path(*m(x - 14.8 + 15 * k, y - 88))
    a.rect(x - 23, y - 102, 46, 5, "#2A1040", opacity=.22)
    a.rect(x - 24, y - 64, 48, 6, GOLD, r=3)
    a.rect(x - 18, y - 50, 36, 26, d, r=4)
    a.rect(x - 14, y - 32, 28, 8, "#1C1030", r=3)
    for q in (-6, 1, 7):
        a.ell(x + q, y - 27, 4, 2.2, GOLD)
    a.rect(x - 32, y - 8, 64, 8, d, r=3)
    a.stroke(f"M{x + 31} {y - 72}H{x + 37}V{y - 104}", "#D9CBEF", 4)
    a.circ(x + 37, y - 108, 6.5, "#E2395F")
    a.circ(x + 35.5, y - 110, 2, "#FFB0BE")


cherry = lambda x, y: (f"M{x - 4} {y + 3}a3.600 3.600 0 1 0 .1 0ZM{x + 3.5} {y + 4}a3.600 3.600 0 1 0 .1 0ZM{x - 4} {y - 2}q4 -8 8 -7l-1 7h-1l0 -5q-3 1 -5 6Z", "#E2395F")  # noqa: E731
moon = lambda x, y: (f"M{x + 2} {y - 7}a7 7 0 1 0 5 10a6 6 0 0 1 -5 -10Z", "#6C52AE")  # noqa: E731
star = lambda x, y: ("M" + "L".join(f"{x + (7.5 if k % 2 == 0 else 3.6) * math.sin(k * math.pi / 5):.1f} {y - (7.5 if k % 2 == 0 else 3.6) * math.cos(k * math.pi / 5):.1f}" for k in range(10)) + "Z", "#F2A62B")  # noqa: E731


def hall(a):
    a.rect(0, 0, W, 408, a.lin((0, "#221346"), (.45, "#4A2468"), (1, "#8A3F6E")))
    for x in range(18, W, 46):
        for j, y in enumerate(range(64, 300, 44)):
            a.path(sparkle(x + 23 * (j % 2), y, 5), "#FFC9E0", opacity=.1)
    a.rect(0, 310, W, 98, a.lin((0, "#2F2A6E"), (1, "#221B52")))
    for x in range(4, W, 58):
        a.rect(x, 324, 48, 66, "#3D3886", r=6, opacity=.8)
    a.rect(0, 304, W, 8, GOLD_D)
    a.rect(0, 304, W, 2.500, GOLD_L, opacity=.8)
    a.rect(0, 398, W, 10, "#17113A")
    # The way out, with the evening in its glass.
    a.glow(62, 290, 100, 150, "#FF9F7A", .4)
    a.rect(12, 176, 100, 230, "#1F1440", r=12)
    a.rect(20, 184, 84, 222, "#B8473F", r=7)
    a.rect(29, 194, 66, 112, a.lin((0, "#3A2470"), (.6, "#C4627E"), (1, "#FFB985")), r=8)
    a.path("M34 226Q60 206 92 200L90 206Q64 214 38 231Z", "#FFE9B8", opacity=.9)      # the comet
    a.circ(36, 228, 4, "#FFFBE6")
    a.path("M29 282Q48 270 62 280T95 274V298Q95 306 87 306H37Q29 306 29 298Z", "#5A3274")
    for x, y in ((44, 288), (62, 292), (80, 286)):
        a.circ(x, y, 2, "#FFE7A0")
    a.rect(60, 194, 4, 112, "#B8473F")
    a.rect(32, 320, 60, 68, "#96343B", r=5)
    a.circ(96, 314, 4, GOLD)
    a.rect(22, 144, 80, 26, "#35245F", r=8)
    a.text(62, 162, "STREET", 13.500, "#FFE7B8", 900)
    # Three that have earned their rest.
    old_machine(a, 150, 410, "#2A9C9C", lambda x, y: sparkle(x, y, 11), (cherry, cherry, moon))
    old_machine(a, 217, 410, "#E8674F", lambda x, y: star(x, y)[0], (star, moon, star))
    old_machine(a, 284, 410, "#8A5CD6", lambda x, y: sparkle(x, y, 11), (moon, cherry, star))
    a.rect(124, 176, 188, 44, "#1C1030", r=12, opacity=.5)
    a.rect(124, 173, 188, 44, "#271A4A", r=12)
    a.rect(127, 176, 182, 38, "none", r=10, stroke="#FF8FB8", stroke_width=2.400)
    a.glow(218, 195, 130, 46, "#FF8FB8", .35)
    a.text(218, 201, "Comet Palace", 21, "#FFE9F2", 900)
    # A quiet floor with woven comets.
    a.rect(0, GROUND + 2, W, H - GROUND, a.lin((0, "#6A2F62"), (.5, "#4A2459"), (1, "#2F1A4C")))
    r = a.r
    for row, y in enumerate((436, 476, 524, 580, 640)):
        k = scale_at(y)
        for x in range(-20, W + 60, 96):
            px = 495 + (x + 48 * (row % 2) - 495) * k
            a.path(f"M{px:.0f} {y}q{14 * k:.0f} {-6 * k:.0f} {34 * k:.0f} {-7 * k:.0f}q{-18 * k:.0f} {5 * k:.0f} {-30 * k:.0f} {11 * k:.0f}Z", ("#FFB36B", "#6FD9D0")[(x // 96 + row) % 2], opacity=.26)
    for x, y, rx, ry, c, op in ((62, 420, 90, 34, "#FFB08A", .6), (232, 440, 170, 46, GLOW, .4), (655, 612, 380, 50, "#FFB36B", .5), (170, 584, 190, 46, "#FFC79A", .28)):
        a.glow(x, y, rx, ry, c, op)
    a.rect(0, 0, W, 42, "#1A0F36")
    a.rect(0, 40, W, 5, "#4A2A6E")
    for x, c in ((116, "#35A8A5"), (282, "#F2667F")):
        cord_lamp(a, x, 96, c, .8)


def blink():
    """Bulbs over the old machines; the light walks from one to the next."""
    a = Art(0, 0, W, 240)
    dots = [(130 + 176 * k / 11, y) for k in range(12) for y in (171, 219)]
    a.open(id="bulbs", data_frames=18)
    for f in range(3):
        a.open(data_frame=1 + 6 * f, **({"display": "none"} if f else {}))
        for i, (x, y) in enumerate(dots):
            if (i // 2 + f) % 3 == 0:
                a.glow(round(x, 1), y, 9, None, GLOW, .8)
        a.path("".join(f"M{x - 2.6:.1f} {y}a2.600 2.600 0 1 0 5.200 0a2.600 2.600 0 1 0 -5.200 0" for i, (x, y) in enumerate(dots) if (i // 2 + f) % 3), "#E8963A")
        a.path("".join(f"M{x - 2.6:.1f} {y}a2.600 2.600 0 1 0 5.200 0a2.600 2.600 0 1 0 -5.200 0" for i, (x, y) in enumerate(dots) if (i // 2 + f) % 3 == 0), "#FFF6D6")
        a.close()
    a.close()
    a.save("world/slots/18-bulbs.svg")


def stool():
    """She has one coin left and all the time in the world."""
    a = Art(-60, -150, 120, 162)
    shadow(a, 30, 7)
    for x0, x1 in ((-9, -20), (9, 20)):
        a.stroke(f"M{x0} -62L{x1} 0", "#2C1D4E", 5)
    a.stroke("M-14 -24H14", "#4A3577", 4)
    a.ell(0, -62, 27, 7, "#8F2850")
    a.rect(-27, -70, 54, 9, "#E2395F", r=4.500)
    a.ell(0, -70, 27, 6.500, "#FF7F98")
    cat(a, 2, -70, 1.08, -1)
    a.circ(-22, -84, 7, GOLD_D)
    a.circ(-22, -85, 6, GOLD)
    a.circ(-22, -85, 3.200, GOLD_L)
    a.save("world/slots/50-cat.svg")


def slots():
    a = Art(0, 0, W, H, 5)
    hall(a)
    a.save("world/slots/10-hall.svg")
    blink()
    stool()
    stands = [{"name": f"stand{k + 1}", "x": x, "y": 548} for k, x in enumerate((62, 160, 258))]
    write("slots", {
        "note": NOTE + " The cabinet of the machines hides x 328 to 982 and y 46 to 589: it comes with the module. People stand at the spots, left of it.",
        "width": W, "height": H, "startScrollX": 0, "ambience": "cafe",
        "assets": [screen("back", "10-hall.svg", 10), screen("bulbs", "18-bulbs.svg", 18, stopFrame=0), thing("cat", "50-cat.svg", 270, 470, cursor="hand")],
        "enter": {"box": [136, 534, 40, 14], "angle": 0},
        "walk": {"outline": [[20, 432], [318, 432], [318, 598], [12, 598]], "holes": [[[244, 458], [298, 458], [298, 484], [244, 484]]]},
        "modules": [{"key": "slotmachine", "x": -167, "y": 48, "layer": 55}],
        "doors": [door("street", "districts/dazmora/exterior", box(16, 178, 92, 228), (64, 444))],
        "spots": stands, "sounds": ["machines that hum", "coins far away"], "xml": [f"<CharacterAnimations>{GLAD}</CharacterAnimations>"]})


# --- the arcade of the puppy shop: the machine covers x 147 to 843, y 50 to 574 ---

def arcade(a):
    a.rect(0, 0, W, 420, a.lin((0, "#2B1B5A"), (.35, "#6A3384"), (.62, "#D0627E"), (.8, "#FFB07C")))
    a.glow(900, 330, 260, 110, "#FFD29A", .7)
    for x, y, s in ((30, 84, 1.3), (112, 120, 1), (872, 92, 1.2), (940, 76, 1), (968, 130, 1.3), (906, 150, .9)):
        a.circ(x, y, s, "#FFF1D6")
    # The sea, seen between the posts.
    a.rect(0, 336, W, 70, a.lin((0, "#F2A08A"), (.4, "#A8628E"), (1, "#5E3A80")))
    for x, y, w in ((862, 348, 60), (890, 360, 84), (880, 376, 50), (950, 386, 40), (16, 352, 50), (70, 366, 60)):
        a.rect(x, y, w, 2, "#FFE0B8", r=1, opacity=.55)
    a.path("M918 336l14 -34v34ZM934 336v-28l12 28Z", "#FFF1E0")
    a.path("M908 336h44l-7 9h-30Z", "#5A2E6E")
    planks(a, "#C98478", "#8E4F6E", "#4A2C60")
    a.rect(0, 396, W, 10, "#E8B29E")
    a.rect(0, 404, W, 4, "#6A3A6E")
    # The shop at the left: its door; at the right a rail, a lamp post and boxes of treats.
    a.rect(0, 60, 150, 346, a.lin((0, "#6E2F62"), (1, "#D98478")))
    a.rect(10, 196, 96, 210, "#3A1A44", r=12)
    a.rect(18, 204, 80, 202, "#1E8C8C", r=7)
    a.rect(28, 214, 60, 96, a.lin((0, "#FFE7A3"), (1, "#F2A05A")), r=8)
    a.open(transform="translate(58 252) scale(.62)")
    puppy.paw_print(a, 0, 2, 1.5, "#8A4438")
    a.close()
    a.rect(32, 322, 52, 68, "#156A70", r=5)
    a.circ(90, 318, 4, GOLD)
    a.rect(14, 164, 88, 26, "#35245F", r=8)
    a.text(58, 182, "STREET", 13.500, "#FFE7B8", 900)
    a.rect(842, 372, 150, 7, "#FFE0C0", r=3)
    for x in range(856, 990, 22):
        a.rect(x, 378, 6, 24, "#D9A090", r=2)
    a.stroke("M966 408V210", "#2C1D4E", 7)
    a.stroke("M966 214Q966 196 948 196H936", "#2C1D4E", 4.500)
    a.glow(936, 214, 90, None, GLOW, .65)
    a.path("M923 206H949L945 228H927Z", "#FFE9A8")
    a.path("M919 207Q936 186 953 207Z", "#2C1D4E")
    # The awning runs along the top, lamps below it.
    for k in range(22):
        x = k * 45
        c = ("#F2667F", "#FFF1DC")[k % 2]
        a.path(f"M{x} 0H{x + 45}V60Q{x + 22.5} 78 {x} 60Z", a.lin((0, shade(c, .4)), (1, c)))
    a.rect(0, 0, W, 40, "#2A1040", opacity=.35)
    # The machine's case: a brass rim, feet, and the light that falls before it.
    a.glow(495, 604, 420, 46, "#FFC79A", .65)
    for x in (196, 794):
        a.ell(x, 622, 48, 8, INK, opacity=.4)
        a.path(f"M{x - 30} 578H{x + 30}L{x + 40} 618Q{x} 628 {x - 40} 618Z", a.lin((0, "#7A3446"), (1, "#4A1F38")))
        a.rect(x - 42, 612, 84, 9, GOLD_D, r=4)
        a.rect(x - 42, 611, 84, 4, GOLD_L, r=2)
    a.rect(137, 42, 716, 544, "#2A1040", r=18, opacity=.45)
    a.rect(138, 41, 714, 541, GOLD_D, r=17)
    a.rect(138, 40, 714, 539, a.lin((0, "#FFDD86"), (.1, "#E39A2E"), (1, "#B8681C")), r=17)
    a.rect(143, 46, 704, 528, "#4A1F38", r=13)


def awning(a, first):
    for k in range(16):
        c = ("#F2667F", "#FFF1DC")[(k + first) % 2]
        a.path(f"M{45 * k} 0h45V60q-22.5 18 -45 0Z", a.lin((0, shade(c, .4)), (1, c)))
    a.rect(0, 0, 700, 40, "#2A1040", opacity=.35)


def quay(a):
    """Right of the machine the rail goes on, with the harbour behind it."""
    a.path("M0 0H700V420H2V336H0Z", a.lin((0, "#2B1B5A"), (.35, "#6A3384"), (.62, "#D0627E"), (.8, "#FFB07C")))  # not below the sea at the seam
    a.glow(-90, 330, 260, 110, "#FFD29A", .7)
    for x, y, s in ((40, 100, 1.2), (96, 84, .9), (150, 130, 1.3), (260, 96, 1), (340, 140, 1.2), (480, 90, 1.3), (600, 120, 1)):
        a.circ(x, y, s, "#FFF1D6")
    a.rect(0, 336, 700, 70, a.lin((0, "#F2A08A"), (.4, "#A8628E"), (1, "#5E3A80")))
    for x, y, w in ((20, 350, 70), (110, 362, 90), (250, 352, 60), (380, 364, 100)):
        a.rect(x, y, w, 2, "#FFE0B8", r=1, opacity=.55)
    for x, k in ((96, 1.5), (420, 1.1)):
        a.open(transform=f"translate({x} 345) scale({k})")
        a.path("M-12 -9l14 -34v34ZM4 -9v-28l12 28Z", "#FFF1E0")
        a.path("M-22 -9h44l-7 9h-30Z", "#5A2E6E")
        a.close()
    planks(a, "#C98478", "#8E4F6E", "#4A2C60")
    a.rect(0, 396, 700, 10, "#E8B29E")
    a.rect(0, 404, 700, 4, "#6A3A6E")
    a.rect(0, 372, 700, 7, "#FFE0C0")
    for x in range(20, 700, 22):
        a.rect(x, 378, 6, 24, "#D9A090", r=2)
    a.glow(-54, 214, 90, None, GLOW, .65)
    for x in (230, 560):
        a.stroke(f"M{x} 408V210", "#2C1D4E", 7)
        a.glow(x, 204, 90, None, GLOW, .65)
        a.path(f"M{x - 13} 196h26l-4 22h-18Z", "#FFE9A8")
        a.path(f"M{x - 17} 197q17 -21 34 0Z", "#2C1D4E")
    awning(a, 0)


def shop_window(a):
    """Left of the door: who waits there for his master has the better view."""
    planks(a, "#C98478", "#8E4F6E", "#4A2C60")
    a.rect(0, 404, 700, 4, "#6A3A6E")
    a.rect(0, 60, 700, 346, a.lin((0, "#6E2F62"), (1, "#D98478")))
    for x in (36, 266, 496):
        a.glow(x + 90, 250, 150, 110, GLOW, .35)
        a.rect(x, 150, 180, 182, "#3A1A44", r=10)
        a.rect(x + 8, 158, 164, 166, a.lin((0, "#FFE7A3"), (1, "#F2A05A")), r=6)
        a.rect(x + 8, 214, 164, 5, "#B8694A")
        for k, c in enumerate((CORAL, GEM, "#FFF4DF", "#8A5CC0")):
            a.rect(x + 22 + 38 * k, 190 - 4 * (k % 2), 22, 24 + 4 * (k % 2), c, r=5)
        for dx, s in ((52, 1), (118, .8)):
            a.open(transform=f"translate({x + dx} 324) scale({s})")
            a.path("M-26 0Q-28 -40 -12 -46Q-26 -70 -18 -84L-8 -76H8L18 -84Q26 -70 12 -46Q28 -40 26 0Z", "#5A2A44")
            a.close()
        a.rect(x - 8, 328, 196, 12, "#FFE0C0", r=4)
    awning(a, 1)


def puppy_room():
    ends("puppy", quay, shop_window, seed=7, art=Art)
    a = Art(0, 0, W, H, 7)
    arcade(a)
    a.save("world/puppy/10-arcade.svg")
    a = Art(-60, -90, 120, 100)
    shadow(a, 34, 7)
    a.rect(-34, -42, 68, 42, "#B8694A", r=4)
    a.rect(-34, -42, 68, 6, "#F0A878", r=3)
    a.rect(-34, -22, 68, 3, "#7E3A44", opacity=.5)
    a.path("M-24 -42q-2 -10 8 -10q2 -7 10 -4q8 -6 14 2q10 -2 10 6q8 0 6 6Z", "#FFF4DF")
    a.path("M-8 -48l16 -6M6 -46l12 -5", "none", stroke="#E0C3A0", stroke_width=4, stroke_linecap="round")
    cat(a, 4, -50, .8, -1, shut=True)
    a.save("world/puppy/50-treats.svg")
    write("puppy", {
        "note": NOTE + " The machine covers x 147 to 843 and y 50 to 574: it comes with the module. Its rim and feet belong to the room.",
        "width": W, "height": H, "startScrollX": 0, "ambience": "plaza",
        "assets": [screen("back", "10-arcade.svg", 10), screen("beside", "30-beside.svg", 30), thing("treats", "50-treats.svg", 906, 436)],
        "enter": {"box": [40, 572, 60, 20], "angle": 0},
        "walk": {"outline": [[14, 432], [128, 432], [128, 590], [862, 590], [862, 452], [980, 452], [984, 600], [8, 600]], "holes": []},
        "doors": [{**door("street", "districts/dazmora/exterior", box(14, 198, 88, 208), (60, 444)), "arrive": [64, 474, 40, 14]}],
        "spots": [{"name": "stand1", "x": 70, "y": 586}, {"name": "stand2", "x": 890, "y": 560}, {"name": "stand3", "x": 944, "y": 592}],
        "modules": [{"key": "videopoker", "x": -348, "y": 50, "layer": 45}],
        "sounds": ["the sea", "a bell at a shop door"]})


# --- the card players' hut ---

HEADS = ((140, 250), (285, 209), (431, 191), (577, 191), (736, 209), (871, 250))


def volcano_shape(a, mood="asleep"):
    """180 x 130 from its upper left corner; asleep it belongs to the view."""
    a.path("M0 130Q40 110 62 50Q68 38 78 38H104Q114 38 120 50Q142 110 180 130Z", a.lin((0, "#7A3F86"), (1, "#B0628E")))
    a.path("M104 38Q114 38 120 50Q142 110 180 130H120Q112 80 98 38Z", "#4A2A6E", opacity=.5)
    a.path("M66 44Q72 36 78 36H104Q112 36 116 44Q110 52 104 47Q98 58 91 48Q84 60 78 48Q72 52 66 44Z", "#FF8A5C")
    if mood == "asleep":
        a.stroke("M72 78q5 4 10 0M98 78q5 4 10 0M87 90q4 -2.500 8 0", "#35184E", 2.600)


def hut(a):
    a.rect(0, 0, W, 300, a.lin((0, "#1E1648"), (.35, "#45297A"), (.62, "#A84A86"), (.85, "#F28A78"), (1, "#FFB985")))
    a.glow(610, 262, 360, 90, "#FFD29A", .75)
    r = a.r
    for _ in range(46):
        y = 60 + 110 * r.random()
        a.circ(round(r.uniform(20, 970)), round(y), r.choice((.9, 1.2, 1.6)), "#FFF1D6", opacity=round(1.15 - y / 190, 2))
    a.path("M806 96a17 17 0 1 0 14 22a14 14 0 0 1 -14 -22Z", "#FFF3D2")
    a.rect(0, 258, W, 150, a.lin((0, "#F2A08A"), (.3, "#B0668E"), (1, "#4A3480")))
    for x, y, w in ((470, 266, 120), (510, 276, 190), (640, 270, 80), (560, 290, 130), (330, 272, 60), (700, 286, 90), (60, 276, 70)):
        a.rect(x, y, w, 2, "#FFE3BE", r=1, opacity=.6)
    a.open(transform="translate(220 130)")
    a.ell(90, 130, 118, 7, "#6A3A80")
    volcano_shape(a)
    a.close()


def rail(a):
    """Posts, a roof of palm leaves, a string of lamps: before the volcano."""
    r = a.r
    for x in (24, 428, 700, 966):
        a.rect(x - 9, 40, 18, 330, a.lin((0, "#4A2140"), (1, "#8E4F4E"), across=True), r=5)
        for y in range(74, 340, 44):
            a.rect(x - 10, y, 20, 4, "#2A1230", r=2, opacity=.5)
    a.rect(-6, 236, W + 12, 9, "#8E4F4E", r=3)
    a.rect(-6, 236, W + 12, 3, "#E39A6E", r=1.500)
    d = {0: "", 1: "", 2: ""}
    for i, x in enumerate(range(-10, 1010, 17)):
        d[i % 3] += leaf(x, 30, 50 + 16 * r.random(), math.pi / 2 + r.uniform(-.35, .35), .2)
    for k, c in enumerate(("#3A2A5A", "#4E3560", "#6E4560")):
        a.path(d[k], c)
    a.rect(0, 0, W, 44, "#2A1A44")
    for x0, x1 in ((-248, 24), (24, 428), (428, 700), (700, 966), (966, 1238)):
        cx = (x0 + x1) / 2
        a.stroke(f"M{x0} 92Q{cx:.0f} 142 {x1} 92", INK, 1.500)
        if x0 < 0 or x1 > W:
            continue
        for k in range(1, 9):
            t = k / 9
            x, y = x0 + (x1 - x0) * t, 92 + 100 * t * (1 - t)
            a.glow(round(x), round(y + 5), 17, None, GLOW, .7)
            a.ell(round(x), round(y + 5), 3.2, 4.2, "#FFF6D6")
    cat(a, 504, 237, .8, 1)      # on the rail: she has seen all cards


def table(a):
    """It fills the lower half. Its far edge hides the players from the chest down."""
    def line(grow):
        rx, ry = 640 + grow, 298 + grow
        low = round(rx * (1 - (122 / ry) ** 2) ** .5)
        return f"M{495 - low} 700A{rx} {ry} 0 1 1 {495 + low} 700Z"
    a.path(line(6), "#5E2B3C")
    a.path(line(2), a.lin((0, "#F0A878"), (.1, "#D98A62"), (.5, "#A85B45")))
    a.path(line(-13), "#6E3340")
    a.path(line(-17), a.lin((0, "#2FA39A"), (.3, "#1F8088"), (.62, "#17606E"), (1, "#123F56")))
    a.glow(495, 400, 420, 110, "#BDF5E0", .3)
    a.open(clip_path=a.clip(line(-17)))
    a.path(line(-34), "none", stroke="#FFE0A8", stroke_width=2.400, opacity=.55)
    # Where the five cards lie.
    a.rect(300, 390, 390, 90, "#0E4A5A", r=20, opacity=.5)
    a.rect(300, 390, 390, 90, "none", r=20, stroke="#8FE6D4", stroke_width=1.800, opacity=.45)
    # The bottom belongs to the buttons: dark, with leaves at its ends.
    a.rect(-150, 512, W + 300, 150, a.lin((0, "#0C2C44", 0), (.4, "#0C2440", .75), (1, "#120F34", .95)))
    a.close()
    for x, s in ((-6, 1), (996, -1)):
        for k in range(6):
            a.path(leaf(x, 650, 104 - 9 * k, -math.pi / 2 + s * (.25 + .22 * k), .17), ("#1E3A55", "#224762", "#1C3350")[k % 3])


def torch():
    """Burns down while somebody thinks: 200 frames, at the end only smoke. The pole goes on behind the table."""
    a = Art(0, 0, 44, 196)
    a.open(id="torch")
    a.rect(18, 62, 8, 134, "#6E3A40", r=3)
    a.rect(18, 62, 3, 134, "#A8624E", r=1.500)
    for y in (96, 130, 164):
        a.rect(16.500, y, 11, 4, "#3A1A34", r=2)
    a.path("M8 52H36L30 82H14Z", "#C98A4E")
    a.path("M27 52H36L30 82H22Z", "#7E4638")
    for y in (59, 68, 76):
        a.stroke(f"M{10 + (y - 52) * .2:.1f} {y}H{34 - (y - 52) * .2:.1f}", "#7E4638", 1.600)
    a.rect(5, 47, 34, 8, "#E3A766", r=4)
    ring = lambda on: "".join(f"M{22 + 15 * math.sin(k * math.tau / 12) - 2:.1f} {49 - 4 * math.cos(k * math.tau / 12):.1f}a2 2 0 1 0 4 0a2 2 0 1 0 -4 0" for k in range(12) if on(k))  # noqa: E731

    def flame(s, light, smoke):
        def draw(a):
            a.open(data_name="light", transform=f"translate(22 30) scale({n3(light)})", opacity=n3(light))
            a.glow(0, 0, 62, 66, "#FFB84A", .8)
            a.close()
            a.open(data_name="flame", transform=f"translate(22 49) scale({n3(.35 + .65 * s)} {n3(max(.02, s))})", opacity=n3(min(1, s * 6)))
            for w, h, c in ((14, 45, "#FF6B3D"), (10.500, 33, "#FF9A3D"), (6.500, 21, "#FFD25A"), (3, 11, "#FFF6CF")):
                a.path(f"M{-w} -2Q{-w - 2} {-h * .45:.0f} {-w * .3:.1f} {-h * .72:.0f}Q{-w * .1:.1f} {-h * .85:.0f} 0 {-h}Q{w * .9:.1f} {-h * .6:.0f} {w} -2Q0 3 {-w} -2Z", c)
            a.close()
            a.open(data_name="smoke", transform=f"translate(22 {n3(42 - 10 * smoke)})", opacity=n3(smoke))
            a.stroke("M0 0q-7 -8 0 -15t0 -15", "#D9CBEF", 5, opacity=.7)
            a.close()
        return draw
    # Embers go out one by one under the flame.
    a.open(data_name="timer_round", data_frames=200)
    marks = [1 + round(199 * k / 12) for k in range(12)]
    for k, f in enumerate(marks + [200]):
        left = 1 - k / 12
        a.open(data_frame=f, **({"data_tween": "linear"} if f < 200 else {}), **({"display": "none"} if k else {}))
        flame(left ** .8 if left > 0 else 0, .25 + .75 * left if left else .05, 0 if left > .1 else .5 if left else 1)(a)
        if k < 12:
            a.path(ring(lambda q, k=k: q >= k), "#FFD25A")
        if k:
            a.path(ring(lambda q, k=k: q < k), "#5A2A3C")
        a.close()
    a.close()
    a.close()
    a.save("world/hut/15-torch.svg")


def volcano():
    """Wakes, coughs up gold, and is ashamed: 60 frames over the sleeping one in the view."""
    a = Art(0, 0, 180, 130)
    a.open(id="eruption")
    bits = [(k, -1 + 2 * k / 10) for k in range(11)]

    def face(mood):
        if mood == "awake":
            for x in (77, 103):
                a.ell(x, 76, 5, 6, "#FFFFFF")
                a.circ(x, 76.500, 2.700, INK)
            a.ell(91, 92, 3.500, 3, "#35184E")
        elif mood == "cough":
            a.stroke("M71 73L81 77L71 81M109 73L99 77L109 81", "#35184E", 3)
            a.ell(91, 92, 7, 6, "#35184E")
            a.ell(91, 94, 4, 2.600, "#FF8A8A")
        elif mood == "shy":
            for x in (77, 103):
                a.ell(x, 76, 5, 5.500, "#FFFFFF")
                a.circ(x + 2.200, 78.500, 2.700, INK)
            a.stroke("M86 93q5 -4 10 0", "#35184E", 2.600)
            for x in (66, 114):
                a.ell(x, 86, 7, 4.500, "#FF6F8A", opacity=.9)
        else:
            a.stroke("M72 78q5 4 10 0M98 78q5 4 10 0M87 90q4 -2.500 8 0", "#35184E", 2.600)

    def frame(mood, sx=1.0, sy=1.0, t=None):
        a.open(data_name="hill", transform=f"translate(90 130) scale({n3(sx)} {n3(sy)}) translate(-90 -130)")
        volcano_shape(a, "none")
        face(mood)
        a.close()
        if t is not None:
            a.open(data_name="fire", transform=f"translate(91 42) scale({n3(1 - .5 * t)} {n3(max(.05, math.sin(math.pi * min(1, t + .25))))})", opacity=n3(1 - t * .9))
            for w, h, c in ((16, 52, "#FF6B3D"), (11, 38, "#FFB04A"), (6, 24, "#FFF0B0")):
                a.path(f"M{-w} 4Q{-w - 5} {-h * .6:.0f} 0 {-h}Q{w + 5} {-h * .6:.0f} {w} 4Z", c)
            a.close()
            for k, s in bits:
                x, y = 91 + s * 96 * t, 36 - (92 + 26 * (k % 3)) * 4 * t * (1 - t) * .6 + 80 * t * t
                a.open(data_name=f"coin{k}", transform=f"translate({x:.1f} {y:.1f})", opacity=n3(min(1, (1 - t) * 4)))
                a.circ(0, 0, 5.500, GOLD_D)
                a.circ(0, -.500, 4.500, GOLD_L if k % 2 else GOLD)
                a.close()
    keys = [(1, "asleep", 1, 1, None, 0), (5, "awake", 1, 1, None, "ease"), (10, "awake", 1.06, .92, None, 0), (14, "cough", .95, 1.08, 0, "linear"), (20, "cough", 1, 1, .25, "linear"),
            (26, "cough", 1.03, .97, .5, "linear"), (32, "cough", 1, 1, .75, "linear"), (38, "cough", 1, 1, 1, 0), (39, "shy", 1, 1, None, "ease"), (47, "shy", 1.02, .96, None, "ease"), (54, "shy", 1, 1, None, 0), (57, "asleep", 1, 1, None, 0)]
    a.open(data_name="mcVolcano", data_frames=60)
    for i, (f, mood, sx, sy, t, tween) in enumerate(keys):
        a.open(data_frame=f, **({"data_tween": tween} if tween else {}), **({"display": "none"} if i else {}))
        frame(mood, sx, sy, t)
        a.close()
    a.close()
    a.close()
    a.save("world/hut/12-volcano.svg")


def way_out():
    a = Art(0, 0, 60, 60)
    a.glow(46, 18, 22, None, GLOW, .8)
    a.rect(6, 6, 36, 52, "#2A1230", r=6)
    a.rect(9, 9, 30, 49, "#C9633E", r=4)
    a.path("M9 13Q9 9 13 9H20V58H9Z", "#E8895C")
    a.rect(14, 15, 20, 17, a.lin((0, "#6A3384"), (1, "#FFB07C")), r=4)
    a.circ(34, 38, 2.600, GOLD_L)
    a.stroke("M42 8H46V12", "#2A1230", 2.600)
    a.path("M41 13H51L49 25H43Z", "#FFE9A8")
    a.path("M39 13.500Q46 5 53 13.500Z", "#2A1230")
    a.rect(2, 55, 44, 4, "#1C1030", r=2)
    a.save("world/hut/60-exit.svg")


def shore(a):
    """The view beside the players. It is a file of its own: in the sister world the sun has set."""
    a.path("M0 0H700V300H2V258H0Z", a.lin((0, "#1E1648"), (.35, "#45297A"), (.62, "#A84A86"), (.85, "#F28A78"), (1, "#FFB985")))  # not below the sea at the seam
    for _ in range(30):
        y = 60 + 110 * a.r.random()
        a.circ(round(a.r.uniform(6, 690)), round(y), a.r.choice((.9, 1.2, 1.6)), "#FFF1D6", opacity=round(1.15 - y / 190, 2))
    a.rect(0, 258, 700, 150, a.lin((0, "#F2A08A"), (.3, "#B0668E"), (1, "#4A3480")))
    for x, y, w in ((30, 270, 60), (150, 284, 90), (90, 300, 120), (300, 276, 110), (420, 296, 80)):
        a.rect(x, y, w, 2, "#FFE3BE", r=1, opacity=.5)
    a.path("M60 262Q90 246 130 248T214 262Z", "#6A3A80")                # an island for one
    a.stroke("M136 250Q132 222 144 200", "#4A2A6E", 5)
    for k in range(6):
        a.path(leaf(144, 200, 34, math.pi * (-.02 + .2 * k) + math.pi * .98, .2), "#4A2A6E")


def terrace(a):
    """It goes on there, and the table ends."""
    a.rect(2, 392, 698, 266, a.lin((0, "#7A4660"), (.35, "#4A2C54"), (1, "#1C1338")))
    y = 392
    while y < 658:
        a.rect(0, round(y), 700, 1.6, "#1C1338", opacity=.35)
        y += 17 * scale_at(y)
    for x in (248, 520):
        a.rect(x - 9, 40, 18, 364, a.lin((0, "#4A2140"), (1, "#8E4F4E"), across=True), r=5)
        for y in range(74, 390, 44):
            a.rect(x - 10, y, 20, 4, "#2A1230", r=2, opacity=.5)
    a.rect(0, 236, 700, 9, "#8E4F4E")
    a.rect(0, 236, 700, 3, "#E39A6E")
    d = {0: "", 1: "", 2: ""}
    for i, x in enumerate(range(-10, 710, 17)):
        d[i % 3] += leaf(x, 30, 50 + 16 * a.r.random(), math.pi / 2 + a.r.uniform(-.35, .35), .2)
    for k, c in enumerate(("#3A2A5A", "#4E3560", "#6E4560")):
        a.path(d[k], c)
    a.rect(0, 0, 700, 44, "#2A1A44")
    for x0 in (-24, 248, 520):
        a.stroke(f"M{x0} 92Q{x0 + 136} 142 {x0 + 272} 92", INK, 1.500)
        for k in range(1, 7):
            t = k / 7
            x, y = x0 + 272 * t, 92 + 100 * t * (1 - t)
            a.glow(round(x), round(y + 5), 17, None, GLOW, .7)
            a.ell(round(x), round(y + 5), 3.2, 4.2, "#FFF6D6")
    a.ell(60, 640, 150, 40, "#120F34", opacity=.5)


def card_room():
    ends("hut", shore, seed=9, file="30-evening", art=Art)
    ends("hut", terrace, seed=9, file="31-beside", art=Art)
    for draw, file in ((hut, "10-evening"), (rail, "13-hut")):
        a = Art(0, 0, W, 420, 9)
        draw(a)
        a.save(f"world/hut/{file}.svg")
    a = Art(-170, 260, W + 340, 398, 9)                                     # wide windows show all of it
    table(a)
    a.save("world/hut/32-table.svg")
    torch()
    volcano()
    way_out()
    write("hut", {
        "note": "x, y of assets are pixels of the room's picture. The far edge of the table is at y 340 at its ends and 280 in the middle. Torch and volcano are put to their places by the card table; (0, 0) is their upper left corner.",
        "width": W, "height": H, "startScrollX": 0, "ambience": "plaza",
        "effects": {**{name: f"/i/world/card_game/sounds/{name}.mp3" for name in ("turn", "check", "fold", "timesup", "allin")}, "call": "/i/audio/games/chips.mp3", "raise": "/i/audio/games/chips.mp3",
                    "chips": "/i/audio/games/chips.mp3", "cardflip": "/i/audio/games/card.mp3", "win": "/i/audio/rewards/quest_done.mp3", "lose": "/i/audio/games/lose.mp3", "buyin": "/i/audio/money/coins.mp3"},
        "assets": [screen("back", "10-evening.svg", 10), screen("hut", "13-hut.svg", 13), screen("volcano", "12-volcano.svg", 12, 220, 130, visible="false", stopFrame=1), screen("tikiTorch", "15-torch.svg", 15, -4000, 0, stopFrame=1),
                   screen("shore", "30-evening.svg", 30), screen("beside", "31-beside.svg", 31), screen("table", "32-table.svg", 32), screen("exit_button", "60-exit.svg", 60, 918, 50, cursor="hand")],
        "enter": {"box": [440, 420, 110, 10], "angle": 0},
        "doors": [{"name": "exit_button", "to": "districts/dazmora/exterior", "from": ""}],
        "slots": [{"type": "cards", "x": x, "y": 420} for x in (140, 285, 431, 577, 736, 871)],
        "modules": [{"key": "PokerGame", "x": -463, "y": 0, "layer": 55}],
        "xml": ['<Characters walk="false" vehicles="false" />', '<Poker><Exit room="districts/dazmora/exterior" /></Poker>'],
        "sounds": ["the sea", "cards"]})


def draw():
    slots()
    puppy_room()
    card_room()
