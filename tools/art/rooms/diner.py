"""Tansy's Diner on Spark Lane: neon, red benches, a checked floor, four machines that look like what they make."""
from art.rooms.jobs import *

ROOM = "world/diner/"
RED, CHROME, CHROME_D, TEAL = "#D9364F", "#D5DDEC", "#8E9ABA", "#2C8C96"
PINK, MINT = "#FF6FA5", "#5FE6DA"
COUNTER = (810, 466)  # its middle on the floor
HALF = 462
X = {"Hamburger": 462, "Fries": 612, "Milkshake": 744, "Pie": 894}  # the middle of each machine


def neon(a, d, c, w=4.0, glow=.28):
    """A glass tube that shines."""
    a.stroke(d, c, w * 4.2, opacity=glow * .55, pointer_events="none")
    a.stroke(d, c, w * 2.4, opacity=glow, pointer_events="none")
    a.stroke(d, lit(c, .25), w)
    a.stroke(d, "#FFFDF6", w * .4, opacity=.9)


def street(a, x, y, w, h):
    """Spark Lane through glass."""
    r = a.r
    a.rect(x, y, w, h, a.lin((0, "#1E1648"), (.5, "#5A2E80"), (.85, "#C45A86"), (1, "#F08E83")))
    for _ in range(round(w / 9)):
        a.circ(round(x + r.random() * w), round(y + r.random() * h * .5), 1.1, "#FFF1D6")
    q = x - 10
    while q < x + w:
        bw, bh = r.uniform(34, 64), r.uniform(.3, .74) * h
        c = r.choice(("#3A2468", "#4A2F78", "#31205C"))
        a.rect(round(q), round(y + h - bh), round(bw), round(bh), c, r=3)
        for i in range(int(bw / 13)):
            for j in range(int(bh / 17)):
                if r.random() < .5:
                    a.rect(round(q + 5 + i * 13), round(y + h - bh + 8 + j * 17), 6, 8, r.choice(("#FFD890", "#FFC978", "#9DF3E6", "#FF9AC0")), r=1.5, opacity=.9)
        q += bw + r.uniform(-4, 6)


def window(a, x, y, w, h):
    a.rect(x - 12, y - 12, w + 24, h + 24, CHROME_D, r=26)
    a.rect(x - 9, y - 12, w + 18, h + 20, CHROME, r=24)
    a.rect(x - 3, y - 3, w + 6, h + 6, "#4A3A78", r=18)
    a.open(clip_path=a.clip(icons.box(x, y, w, h, 16)))
    street(a, x, y, w, h)
    a.path(f"M{x + w * .2:.0f} {y + h}L{x + w * .5:.0f} {y}h34L{x + w * .32:.0f} {y + h}Z", "#FFFFFF", opacity=.08)
    a.close()
    a.rect(x - 18, y + h + 8, w + 36, 9, "#F2F6FC", r=4)
    a.rect(x - 14, y + h + 15, w + 28, 4, CHROME_D, r=2)


def walls():
    a = Art(0, 0, W, 440, 71)
    wall = "#2F6F86"
    a.rect(0, 0, W, 410, a.lin((0, "#2A1F5C"), (.35, "#46387E"), (1, mix(wall, "#8A5C9A", .25))))
    for x in range(0, W, 40):  # tiles of the upper wall
        a.rect(x, 44, 1.5, 260, "#1C1338", opacity=.12)
    for y in range(70, 300, 26):
        a.rect(0, y, W, 1.5, "#1C1338", opacity=.12)
    # Ceiling with a rail of two tubes.
    a.rect(0, 0, W, 46, "#241650")
    a.rect(0, 42, W, 9, CHROME_D)
    a.rect(0, 42, W, 4, CHROME)
    # Quilted steel below.
    a.rect(0, 300, W, 108, a.lin((0, "#8FA0C6"), (1, "#4E5690")))
    d = "".join(f"M{x} 304l26 50l-26 50M{x + 26} 354l26 -50M{x + 26} 354l26 50" for x in range(-26, W, 52))
    a.stroke(d, "#3E4684", 2, opacity=.55)
    a.stroke(d, "#E6ECF8", 1, opacity=.5, transform="translate(0 -2)")
    for x in range(0, W, 52):
        a.circ(x, 354, 2.6, "#E6ECF8", opacity=.8)
    a.rect(0, 292, W, 12, RED)
    a.rect(0, 292, W, 3.5, lit(RED, .5))
    a.rect(0, 302, W, 4, CHROME)
    a.rect(0, 398, W, 12, "#2B1B4C")
    neon(a, "M0 62H1600", PINK, 3.4)
    neon(a, "M0 284H186M342 284H1600", MINT, 3)

    def beyond(p):
        street(p, 70, 190, 84, 122)
    way_out(a, "#5E6AA0", RED, "Y M3 -12L-9 3H-1L-4 12L9 -3H1Z", beyond=beyond)
    window(a, 214, 104, 176, 148)
    window(a, 1296, 104, 216, 148)
    # Behind the counter: a lit shelf, and the opening of the kitchen.
    a.rect(424, 232, 640, 10, "#F2F6FC", r=3)
    a.rect(424, 240, 640, 4, CHROME_D, r=2)
    a.glow(744, 222, 380, 46, "#FF9AC0", .4)
    x, k = 440, 0
    while x < 1040:
        k += 1
        if k % 6 == 0:
            a.path(f"M{x} 232v-22q0 -8 5 -11v-9h8v9q5 3 5 11v22Z", ("#E8B04B", "#C9366B")[k % 12 == 0])
            a.rect(x + 3, 212, 3, 16, "#FFFFFF", r=1.5, opacity=.5)
            x += 30
        elif k % 3 == 0:
            for q in range(3):
                a.path(f"M{x} {223 - 9 * q}h22q0 7 -6 9h-10q-6 -2 -6 -9Z", ("#FFF4DF", "#9DDCD2", "#FFD0C0")[q])
            x += 34
        else:  # sundae glasses
            a.path(f"M{x} 204h16q0 14 -6 16v8h4v4h-12v-4h4v-8q-6 -2 -6 -16Z", "#CFF3F4", opacity=.75)
            a.rect(x + 2, 206, 2.5, 9, "#FFFFFF", r=1.2)
            x += 24
    a.rect(1102, 242, 108, 168, "#2B1B4C", r=10)
    a.rect(1106, 246, 100, 164, CHROME, r=8)
    a.rect(1111, 252, 90, 158, "#5A3050", r=4)
    a.save(ROOM + "10-walls.svg")


def sign():
    """A burger with a ring, like a planet; stars run round it. 24 frames."""
    a = Art(-190, -74, 380, 148, 3)
    a.rect(-176, -60, 352, 116, "#1C1338", r=30, opacity=.55)
    a.rect(-176, -64, 352, 116, "#2A1F5C", r=30)
    a.glow(0, -6, 170, 74, PINK, .35)
    neon(a, "M-34 -14Q-34 -44 0 -44T34 -14Z", "#FFB04A", 4.4)
    neon(a, "M-38 -2q6 6 12.500 0t12.500 0t12.500 0t12.500 0t12.500 0t12.500 0", "#7BE88F", 4)
    neon(a, "M-34 12H34Q32 30 18 30H-18Q-32 30 -34 12Z", "#FFB04A", 4.4)
    neon(a, "M-44 -6Q-92 8 -80 20Q-60 34 4 16T82 -22Q88 -34 42 -24", PINK, 4)
    for x in (-14, 2, 16):
        a.ell(x, -32 + abs(x) * .2, 2.2, 3.4, "#FFF6CF", transform=f"rotate({x * 2} {x} -32)")
    for side in (-1, 1):  # a shake and fries beside it
        if side < 0:
            neon(a, "M-146 -26H-112L-118 34H-140ZM-150 -26Q-148 -46 -129 -46T-108 -26M-126 -46L-118 -60", MINT, 3.6)
        else:
            neon(a, "M110 0H148L143 34H115ZM116 0V-26M125 0V-38M134 0V-32M143 0V-22", "#FFD25A", 3.6)
    a.open(id="stars", data_frames=24)
    spots = ((-92, -40), (-98, 40), (92, 42), (96, -44), (-166, -48), (166, -44), (-164, 38), (166, 36))
    for k in range(4):
        a.open(data_frame=1 + 6 * k, **({"display": "none"} if k else {}))
        for i, (x, y) in enumerate(spots):
            on = i % 4 == k or (i + 1) % 4 == k
            if on:
                a.glow(x, y, 13, None, GOLD_L, .7)
            a.path(sparkle(x, y, 6.5 if on else 4), "#FFFBE0" if on else "#6C52AE")
        a.close()
    a.close()
    a.save(ROOM + "12-neon.svg")


def floor():
    """Black and cream in true perspective, dimmed by the evening."""
    a = Art(0, 380, W, 278, 73)
    a.rect(0, GROUND, W, 254, "#4B3166")
    rows, y, d = 11, GROUND, ""
    near, far = 1 / (658 + 100), 1 / (GROUND + 100)
    ys = [1 / (far + (near - far) * i / rows) - 100 for i in range(rows + 1)]
    for i in range(rows):
        y0, y1 = ys[i], ys[i + 1]
        k0, k1 = (y0 + 100) / 758, (y1 + 100) / 758
        for j in range(-12, 12):
            if (i + j) % 2:
                d += f"M{800 + 132 * j * k0:.1f} {y0:.1f}L{800 + 132 * (j + 1) * k0:.1f} {y0:.1f}L{800 + 132 * (j + 1) * k1:.1f} {y1:.1f}L{800 + 132 * j * k1:.1f} {y1:.1f}Z"
    a.path(d, "#A98294")
    a.rect(0, GROUND, W, 254, a.lin((0, "#E8926F", .3), (.35, "#7A4478", .12), (1, "#2E1B52", .62)))
    light_on_floor(a, *((744, 452, 460, 60, "#FF9AC0", .38), (302, 442, 170, 50, "#C45A86", .4), (1404, 442, 200, 52, "#C45A86", .4), (112, 430, 100, 40, "#FFB08A", .45)))
    a.save(ROOM + "16-floor.svg")


def counter():
    a = Art(-HALF - 22, -130, 2 * HALF + 44, 150, 7)
    e = HALF
    a.ell(0, 4, e + 8, 12, INK, opacity=.35, pointer_events="none")
    a.rect(-e, -92, 2 * e, 96, a.lin((0, RED), (1, "#8E1F45")), r=8)
    for x in range(-e + 14, e - 20, 30):
        a.rect(x, -82, 13, 76, a.lin((0, lit(RED, .3)), (1, "#A8264B")), r=6)
        a.rect(x + 2.5, -78, 3, 66, "#FFB0B8", r=1.5, opacity=.5)
    for y in (-60, -50):
        a.rect(-e, y, 2 * e, 5, CHROME, r=2)
        a.rect(-e, y + 3.4, 2 * e, 2, CHROME_D, r=1)
    a.rect(-e - 4, -10, 2 * e + 8, 14, "#2B1B4C", r=4)
    neon(a, f"M{-e + 8} -84H{e - 8}", MINT, 2.6, .3)
    a.rect(-e - 14, -106, 2 * e + 28, 16, CHROME_D, r=7)
    a.rect(-e - 14, -107, 2 * e + 28, 11, "#FFF0E4", r=5.5)
    a.rect(-e - 8, -106, 2 * e + 16, 3.6, "#FFFFFF", r=1.8)
    # A pie that somebody watches, and a bell.
    x = 272
    a.ell(x, -107, 30, 4, CHROME_D)
    a.rect(x - 5, -118, 10, 11, CHROME, r=2)
    a.ell(x, -118, 32, 4.5, "#F2F6FC")
    a.path(f"M{x - 26} -119L{x - 22} -128H{x + 22}L{x + 26} -119Z", "#C98A4E")
    a.path(f"M{x - 24} -127Q{x} -142 {x + 24} -127Z", "#F0B25C")
    a.stroke(f"M{x - 12} -131l8 4M{x - 3} -134l8 6M{x + 7} -132l6 4", "#8A4632", 2.2)
    a.path("M420 -107q0 -13 14 -13t14 13Z", GOLD)
    a.path("M436 -120q12 1 12 13h-8q1 -8 -4 -13Z", GOLD_D)
    a.circ(434, -122, 3.2, GOLD_L)
    a.save(ROOM + "50-counter.svg")


def thief():
    """Two ears, two eyes, one paw: it waits until nobody looks. 200 frames."""
    a = Art(-60, -64, 120, 64)
    a.open(clip_path=a.clip("M-60 -64H60V0H-60Z"))
    a.open(id="cat", data_frames=200)
    rows = ((1, 50, 46), (60, 50, 46), (74, 6, 46), (100, 6, 46), (112, 8, 2), (120, 8, -7), (126, 8, 0), (132, 8, -7), (140, 8, 2), (146, 6, 46), (154, 2, 46), (162, 50, 46), (200, 50, 46))
    for i, (f, head, paw) in enumerate(rows):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        for name, x, y in (("head", -14, head), ("paw", 20, paw)):
            a.open(data_name=name, transform=f"translate({x} {y - 22})")
            a.raw(f'<use href="#{name}"/>')
            a.close()
        a.close()
    a.close()
    a.close()
    a.defs.append('<symbol id="head" overflow="visible"><path d="M-24 30Q-28 2 -20 -4L-19 -20L-7 -9Q0 -11 7 -9L19 -20L20 -4Q28 2 24 30Z" fill="#35294D"/><path d="M-16 -14L-15 -6L-10 -9ZM16 -14L15 -6L10 -9Z" fill="#C4607E"/>'
                  '<ellipse cx="-9" cy="3" rx="5" ry="5.500" fill="#FFE08A"/><ellipse cx="9" cy="3" rx="5" ry="5.500" fill="#FFE08A"/><ellipse cx="-7" cy="3" rx="1.800" ry="4.500" fill="#1C1338"/><ellipse cx="11" cy="3" rx="1.800" ry="4.500" fill="#1C1338"/></symbol>')
    a.defs.append('<symbol id="paw" overflow="visible"><path d="M-8 40V0Q-8 -9 0 -9T8 0V40Z" fill="#40325C"/><path d="M-3.500 -7v6M3.500 -7v6" stroke="#241838" stroke-width="1.600" stroke-linecap="round"/></symbol>')
    a.save(ROOM + "50-cat.svg")


def bench(turn, file):
    """Who sits on it looks right when turn is 1."""
    a = Art(-46, -112, 92, 124)
    a.ell(0, 2, 36, 8, INK, opacity=.32, pointer_events="none")
    a.open(transform=f"scale({turn} 1)")
    a.path("M-34 2V-92Q-34 -104 -24 -104T-12 -92V-34L-10 2Z", a.lin((0, lit(RED, .15)), (1, "#A8264B")))
    a.path("M-34 2V-92Q-34 -104 -24 -104Q-28 -100 -28 -90V2Z", "#8E1F45", opacity=.7)
    a.rect(-36, -106, 25, 8, CHROME, r=4)
    a.rect(-35, -105, 23, 3, "#FFFFFF", r=1.5, opacity=.8)
    for y in (-80, -64):
        a.circ(-17, y, 2, "#8E1F45")
    a.path("M-14 -34H26Q32 -34 32 -28V-16H-14Z", "#A8264B")
    a.rect(-14, -46, 46, 15, lit(RED, .2), r=7)
    a.rect(-8, -44, 32, 3.4, "#FFB0B8", r=1.7, opacity=.7)
    a.rect(-14, -18, 44, 5, CHROME, r=2)
    a.path("M-12 -14H28V2H-12Z", "#5A2448")
    a.close()
    a.save(file)


def table():
    """Room for a card in the middle and a plate on either side."""
    a = Art(-72, -90, 144, 104, 6)
    shadow(a, 44)
    a.path("M-22 2Q-6 -2 -5 -10V-56H5V-10Q6 -2 22 2Z", CHROME_D)
    a.rect(-2, -56, 3, 48, "#F2F6FC")
    a.path("M-62 -66V-59A62 13 0 0 0 62 -59V-66Z", CHROME_D)
    a.path("M-62 -65V-62A62 13 0 0 0 62 -62V-65Z", "#F2F6FC")
    a.ell(0, -66, 62, 13, "#FFE6D6")
    a.ell(-6, -67.5, 46, 8.4, "#FFF6EC", opacity=.8)
    for x, c in ((31, "#E2395F"), (39, GOLD)):
        a.path(f"M{x - 4} -69V-80Q{x - 4} -83 {x - 1.5} -84L{x} -89L{x + 1.5} -84Q{x + 4} -83 {x + 4} -80V-69Z", c)
    a.save(ROOM + "50-table.svg")


def card():
    """50 x 44, (0, 0) under it."""
    a = Art(-25, -44, 50, 44)
    a.path("M-18 0L-14 -40H20L24 0Z", "#8E1F45")
    a.path("M-24 0L-20 -42H15L19 0Z", "#FFFAF0")
    a.path("M-20.500 -37L-20 -42H15L15.500 -37Z", RED)
    a.path("M11 -42H15L19 0H13Z", "#E0C8D0")
    a.open(transform="translate(-3 -21) scale(.3)")
    burger(a)
    a.close()
    for y, w in ((-9, 20), (-5, 13)):
        a.rect(-3 - w / 2, y, w, 2.2, "#C7B6EA", r=1.1)
    a.save(ROOM + "50-menu-card.svg")


# Foods, round (0, 0) with their foot at y 34, about 90 wide.
def burger(a):
    a.path("M-40 14H40Q40 32 26 33H-26Q-40 32 -40 14Z", "#D98A3F")
    a.path("M-42 13q7 9 14 0t14 0t14 0t14 0t14 0t14 0V4H-42Z", "#6CC46A")
    a.rect(-42, -4, 84, 12, "#6B3528", r=6)
    a.path("M-42 -2H42L30 4L22 10L14 4H-42Z", "#FFC547")
    a.rect(-38, -10, 76, 7, "#E2395F", r=3.5)
    a.path("M-42 -8Q-42 -38 0 -38T42 -8Q0 -3 -42 -8Z", a.lin((0, "#F7BE6A"), (1, "#D98A3F")))
    a.path("M16 -36Q42 -30 42 -8Q36 -7 28 -6.500Q32 -24 16 -36Z", "#A8603F", opacity=.45)
    for x, y in ((-22, -24), (-8, -31), (6, -24), (18, -29), (-2, -17), (-28, -14), (22, -16)):
        a.ell(x, y, 3.2, 1.9, "#FFF3D0", transform=f"rotate({x} {x} {y})")


def fries(a):
    for i, (x, h, t) in enumerate(((-24, 40, -8), (-14, 52, -4), (-4, 46, 2), (6, 56, 0), (16, 44, 5), (25, 38, 9), (0, 34, -6))):
        a.rect(x - 4, -h + 6, 8.5, h, ("#FFD25A", "#F7BE45", "#FFE08A")[i % 3], r=2, transform=f"rotate({t} {x} 6)")
    a.path("M-32 -8Q0 8 32 -8L25 34H-25Z", RED)
    a.path("M18 -3Q26 -5 32 -8L25 34H12Z", "#A8264B")
    a.path("M-18 2L-14 34H-6L-8 4ZM8 4L6 34H13L17 2Z", "#FFF0E4")


def shake(a):
    a.path("M-22 -26H22L15 28H-15Z", "#FF9AC0")
    a.path("M-22 -26H22L20.500 -14Q10 -6 0 -13T-20.500 -14Z", "#FFD0E0")
    a.path("M10 -26H22L15 28H5Z", "#C9608E", opacity=.5)
    a.stroke("M-15 -20L-10 20", "#FFFFFF", 3.6, opacity=.7)
    a.path("M-20 34Q-18 27 -8 28H8Q18 27 20 34Z", "#CFE6F4")
    a.stroke("M8 -30L20 -62", "#5FE6DA", 5)
    a.path("M11 -38L13 -43M15 -49L17 -54", stroke="#FFFFFF", stroke_width=5)
    a.path("M-25 -26Q-28 -38 -14 -39Q-10 -52 2 -48Q15 -48 14 -38Q28 -38 25 -26Q0 -20 -25 -26Z", "#FFFAF0")
    a.path("M-8 -30Q-2 -38 8 -34", "none", stroke="#E4CFE4", stroke_width=3, stroke_linecap="round")
    a.circ(-3, -53, 6.5, "#E2395F")
    a.circ(-5, -55, 2, "#FFB0B8")
    a.stroke("M-2 -59Q1 -67 8 -68", "#3E8F5A", 2.2)


def pie(a):
    a.path("M-42 16L22 34L40 12V-2L-42 2Z", "#D98A3F")
    a.path("M-42 4L22 20L40 -2V4L22 27L-42 11Z", "#B8264F")
    a.path("M-42 2L22 19L40 -3Q34 -16 10 -18Z", a.lin((0, "#FFD28A"), (1, "#E8A04E")))
    a.stroke("M-20 -1L18 9M-6 -7L27 2M8 -13L34 -5M-12 5L12 -15M6 10L28 -10", "#B8703A", 3.4)
    a.stroke("M22 20L40 -2", "#C47A3E", 7)
    a.path("M-14 -8Q-18 -20 -6 -21Q-3 -31 7 -26Q18 -24 14 -14Q2 -6 -14 -8Z", "#FFFAF0")
    a.path("M-4 -13Q2 -19 9 -16", "none", stroke="#E4CFE4", stroke_width=3, stroke_linecap="round")


FOODS = {"Hamburger": burger, "Fries": fries, "Milkshake": shake, "Pie": pie}


def dish(a, food, plate=True):
    """140 x 120; the program shows half of it."""
    if plate and food != "Milkshake":
        a.ell(70, 103, 62, 13, INK, opacity=.22)
        a.ell(70, 100, 62, 13, "#C7B6EA")
        a.ell(70, 97, 62, 12.5, "#FFFDF6")
        a.ell(70, 97, 52, 9.5, "#ECE4FA")
    elif plate:
        a.ell(70, 106, 34, 8, INK, opacity=.25)
    a.open(transform="translate(70 66)" if food != "Milkshake" else "translate(70 74)")
    FOODS[food](a)
    a.close()
    if food == "Hamburger":
        a.stroke("M70 30V8", "#E8C9A0", 2.6)
        a.path("M70 8L90 14L70 20Z", MINT)


# Machines, 110 x 100 with their foot at y 100. Moving parts are drawn at rest, or by the clip.
LAMPS = {"Hamburger": (20, 82), "Fries": (55, 86), "Milkshake": (28, 82), "Pie": (90, 84)}


def lamp_off(a, food):
    x, y = LAMPS[food]
    a.circ(x, y, 7, "#5E3A50")
    a.circ(x, y, 5.5, "#A8603F")
    a.stroke(f"M{x - 3} {y - 1.5}Q{x - 2} {y - 3.5} {x + 1} {y - 3.5}", "#FFC98A", 1.4)


def base_(a, x, w, top, c):
    a.ell(55, 99, w / 2 + 3, 3, INK, opacity=.3)
    a.rect(x, top, w, 98 - top, a.lin((0, "#F2F6FC"), (.5, CHROME), (1, CHROME_D), across=True), r=7)
    a.rect(x + 4, top + 6, w - 8, 98 - top - 12, c, r=5)


def still(a, food):
    """What never moves."""
    if food == "Hamburger":
        base_(a, 6, 98, 68, RED)
        for x in range(38, 96, 11):
            a.rect(x, 78, 6, 9, "#8E1F45", r=2)
        a.rect(8, 62, 94, 9, "#6B3528", r=4.5)
        a.path("M6 62H104L98 68H12Z", "#FFC547")
    elif food == "Fries":
        a.ell(55, 99, 45, 3, INK, opacity=.3)
        a.path("M10 46Q55 64 100 46L92 98H18Z", RED)
        a.path("M78 53Q90 50 100 46L92 98H72Z", "#A8264B")
        a.path("M28 53L33 98H43L40 56ZM70 56L67 98H77L82 53Z", "#FFF0E4")
        a.rect(40, 74, 30, 22, "#F2F6FC", r=7)
    elif food == "Milkshake":
        base_(a, 14, 62, 72, TEAL)
        a.path("M62 74V14Q62 4 52 4H28Q20 4 20 12V20H48V74Z", a.lin((0, "#F2F6FC"), (.6, CHROME), (1, CHROME_D), across=True))
        a.rect(22, 8, 36, 8, TEAL, r=4)
        a.rect(30, 20, 8, 12, CHROME_D, r=2)
    else:
        base_(a, 8, 94, 40, "#E8A04E")
        a.rect(18, 50, 58, 42, "#4A2448", r=6)
        a.glow(47, 78, 32, 20, "#FF8A3D", .9)
        a.rect(82, 52, 14, 20, "#8E5A3A", r=4)
        for y in (57, 66):
            a.circ(89, y, 3, "#FFF0E4")
    lamp_off(a, food)


def moving_parts(food):
    """name, its drawing, and its place at rest; behind: what lies behind the machine."""
    def bun_lid(a):
        a.path("M-46 0Q-46 -36 0 -36T46 0Q0 6 -46 0Z", a.lin((0, "#F7BE6A"), (1, "#D98A3F")))
        a.path("M18 -34Q46 -28 46 0Q38 2 30 2.500Q36 -18 18 -34Z", "#A8603F", opacity=.4)
        for x, y in ((-26, -16), (-12, -26), (2, -18), (16, -25), (28, -10), (-4, -8)):
            a.ell(x, y, 3.4, 2, "#FFF3D0", transform=f"rotate({x} {x} {y})")
        a.rect(-7, -43, 14, 9, CHROME, r=4)

    def stick(i):
        return lambda a: a.rect(-5, 0, 10.5, 44, ("#FFD25A", "#F7BE45", "#FFE08A")[i % 3], r=2.5)

    def jug(a):
        a.path("M-13 0H13L10 38H-10Z", "#CFF3F4", opacity=.65)
        a.path("M-11.500 12Q0 7 11.500 12L10 38H-10Z", "#FF9AC0")
        a.path("M-9 16L-7 32", "none", stroke="#FFFFFF", stroke_width=2.6, stroke_linecap="round", opacity=.8)

    def crust(a):
        a.path("M-50 6Q-48 -2 -40 -4Q-30 -26 0 -26T40 -4Q48 -2 50 6Q0 14 -50 6Z", a.lin((0, "#FFD28A"), (1, "#C9803F")))
        a.stroke("M-28 -10L-4 6M-10 -21L24 5M12 -22L38 -4M28 -10L4 6M10 -21L-24 5M-12 -22L-38 -4", "#A8603F", 3)
    return {"Hamburger": [("lid", bun_lid, (55, 59))],
            "Fries": [(f"stick{i}", stick(i), (24 + 12.4 * i, (22, 12, 17, 8, 15, 24)[i])) for i in range(6)],
            "Milkshake": [("jug", jug, (34, 33))],
            "Pie": [("crust", crust, (55, 36))]}[food]


def at_work(food, name, i, t):
    """dx, dy, turn and size of a part at a time from 0 to 1; at both ends it rests."""
    calm = math.sin(math.pi * t) ** .5
    if food == "Hamburger":
        return 0, -13 * abs(math.sin(t * math.pi * 4)) * calm, 5 * math.sin(t * math.pi * 8) * calm, 1
    if food == "Fries":
        return 0, -16 * abs(math.sin(t * math.pi * 4 + i * 1.1)) * calm, 6 * math.sin(t * 25 + i) * calm, 1
    if food == "Milkshake":
        return 3 * math.sin(t * math.pi * 16) * calm, 0, 5 * math.sin(t * math.pi * 16 + 1) * calm, 1
    return 0, -5 * abs(math.sin(t * math.pi * 3)) * calm, 0, 1 + .06 * math.sin(t * math.pi * 6) * calm


def machine(food, work):
    """The machine alone, or the clip of 48 frames in which it works."""
    a = Art(0, 0, 110, 100)
    parts = moving_parts(food)
    for name, draw, _ in parts:
        p = Art(0, 0, 1, 1)
        p.defs, p.known = a.defs, a.known
        draw(p)
        a.defs.append(f'<symbol id="{name}" overflow="visible">{"".join(p.out)}</symbol>')

    def moved():
        if not work:
            for name, _, (x, y) in parts:
                a.raw(f'<use href="#{name}" transform="translate({x} {y})"/>')
            return
        a.open(id="work", data_frames=48)
        for f in [*range(1, 46, 3), 48]:
            a.open(data_frame=f, data_tween="linear", **({"display": "none"} if f > 1 else {}))
            for i, (name, _, (x, y)) in enumerate(parts):
                dx, dy, turn, s = at_work(food, name, i, (f - 1) / 47)
                a.open(data_name=name, transform=f"translate({x + dx:.1f} {y + dy:.1f}) rotate({turn:.1f})" + (f" scale({s:.2f})" if s != 1 else ""))
                a.raw(f'<use href="#{name}"/>')
                a.close()
            a.close()
        a.close()
    if food in ("Fries",):  # they stand in the carton
        moved()
        still(a, food)
    else:
        still(a, food)
        moved()
    a.save(ROOM + (f"food/{food}/machine.svg" if work else f"50-{food.lower()}.svg"))


def blink(food):
    """The lamp of a machine, lit and dark; it lies over the machine."""
    a = Art(0, 0, 110, 100)
    x, y = LAMPS[food]
    a.open(id="lamp", data_frames=24)
    for k in range(2):
        a.open(data_frame=1 + 12 * k, **({"display": "none"} if k else {}))
        if not k:
            a.glow(x, y, 26, None, "#FFB04A", .95)
            a.circ(x, y, 6.5, GOLD)
            a.circ(x, y, 3.6, "#FFFBE0")
        else:
            a.circ(x, y, 5.5, "#B8603A")
        a.close()
    a.close()
    a.save(ROOM + f"food/{food}/blinking.svg")


def kitchen_door():
    """110 x 180, closed to open in 12 frames; light and steam come out of the kitchen."""
    a = Art(0, 0, 110, 180)
    a.rect(0, 0, 110, 180, a.lin((0, "#FFE3B0"), (1, "#E8926F")), r=4)
    a.rect(0, 96, 110, 84, "#B8606A")
    a.rect(0, 92, 110, 6, "#F2F6FC")
    a.path("M22 92V70H52V92Z", CHROME)
    a.rect(18, 66, 38, 6, CHROME_D, r=3)
    for x in (30, 38, 46):
        a.stroke(f"M{x} 60q-4 -6 0 -11t0 -11", "#FFFFFF", 3, opacity=.7)
    a.stroke("M64 22H104", CHROME_D, 3)
    for x, h in ((72, 20), (84, 28), (96, 18)):
        a.stroke(f"M{x} 22v{h}", CHROME_D, 2.6)
        a.circ(x, 26 + h, 6, CHROME)
    p = Art(0, 0, 1, 1)
    p.defs, p.known = a.defs, a.known
    p.rect(0, 0, 110, 180, p.lin((0, "#3AA0A8"), (1, "#1F6475")), r=4)
    p.rect(0, 0, 6, 180, "#8CE0D2", opacity=.6)
    p.rect(98, 0, 12, 180, "#174C60", opacity=.5)
    p.circ(55, 52, 29, CHROME_D)
    p.circ(55, 51, 28, CHROME)
    p.circ(55, 51, 22, p.lin((0, "#FFE3B0"), (1, "#FF9A6A")))
    p.path("M42 68L58 32h9L51 71Z", "#FFFFFF", opacity=.4)
    p.rect(16, 96, 78, 14, CHROME, r=4)
    p.rect(16, 96, 78, 4, "#FFFFFF", r=2)
    p.rect(0, 148, 110, 32, CHROME_D)
    p.rect(0, 148, 110, 5, CHROME)
    a.defs.append(f'<symbol id="leaf" overflow="visible">{"".join(p.out)}</symbol>')
    a.open(id="door", data_frames=12)
    for i, (f, s) in enumerate(((1, 1), (12, .16))):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        a.open(data_name="leaf", transform=f"scale({s} 1)")
        a.raw('<use href="#leaf"/>')
        a.close()
        a.close()
    a.close()
    a.save(ROOM + "18-kitchen-door.svg")


def jukebox():
    """Bubbles rise in its tubes for ever."""
    a = Art(-64, -176, 128, 190, 5)
    a.glow(0, -96, 90, 96, "#FF9A4A", .5)
    shadow(a, 52, 10)
    a.path("M-48 0V-112Q-48 -164 0 -164T48 -112V0Z", a.lin((0, "#A8603F"), (1, "#6B2F4A")))
    for s in (-1, 1):
        a.stroke(f"M{s * 39} -6V-112Q{s * 39} -154 0 -154", ("#FFB04A", PINK)[s > 0], 12)
        a.stroke(f"M{s * 36.500} -6V-112Q{s * 36.500} -150 0 -150", "#FFF3C8", 3, opacity=.7)
    a.path("M-27 -70V-110Q-27 -140 0 -140T27 -110V-70Z", "#2A1F5C")
    a.ell(0, -92, 21, 8, INK)
    a.ell(0, -93, 20, 7, "#46317A")
    a.ell(0, -93, 7, 2.6, CORAL)
    a.stroke("M18 -108L6 -96", CHROME, 2.6)
    a.rect(-30, -70, 60, 9, CHROME, r=3)
    for x in range(-24, 25, 8):
        a.rect(x - 2.5, -68, 5, 5, ("#FFF0E4", CORAL)[x % 16 == 0], r=1)
    a.rect(-25, -56, 50, 46, "#FFC98A", r=8)
    for k in range(5):
        a.stroke(f"M{-20 + 10 * k} -52V-14", "#C9603F", 3)
    a.path(sparkle(0, -33, 17), "#FFF6CF")
    a.rect(-50, -6, 100, 8, CHROME_D, r=3)
    a.defs.append('<symbol id="bubble" overflow="visible"><circle r="3" fill="#FFFFFF"/></symbol>')

    def rise(s, late):
        def at(t):
            t = (t + late) % 1
            u = max(0, min(1, (t - .08) / .84))
            return s * 39, -10 - 104 * u, .6 + .5 * u, 0, min(1, u * 8) * min(1, (1 - u) * 8) * .9
        return at
    motion(a, "bubbles", 96, 8, [(f"b{i}{j}", '<use href="#bubble"/>', rise(s, j / 3 + i * .15)) for i, s in enumerate((-1, 1)) for j in range(3)])
    a.save(ROOM + "50-jukebox.svg")


def lamps():
    a = Art(0, 0, W, 300, 9)
    for x, c in ((302, RED), (744, TEAL), (1000, RED), (1404, TEAL)):
        pendant(a, x, (96, 92, 92, 96)[x % 4], c, .9) if x in (302, 1404) else None
    a.save(ROOM + "60-lamps.svg")


def front():
    """The backs of two more benches, and a plant between them and the street."""
    a = Art(0, 0, W, 658, 12)
    for x0, turn in ((0, 1), (W, -1)):
        q = lambda v: x0 + turn * v  # noqa: E731, B023
        a.path(f"M{q(-20)} 660V{604}Q{q(-20)} 590 {q(0)} 590H{q(92)}Q{q(112)} 590 {q(112)} 608V660Z", "#4A1A48")
        a.path(f"M{q(-20)} 604Q{q(-20)} 588 {q(0)} 588H{q(92)}Q{q(112)} 588 {q(112)} 606Q{q(104)} 598 {q(90)} 598H{q(-20)}Z", "#8E5C96")
        for v in (18, 46, 74):
            a.stroke(f"M{q(v)} 604V656", "#32123C", 4)
        for k in range(7):
            t = -math.pi / 2 + turn * (-.5 + k * .2)
            a.path(leaf(q(30), 590, 62 - 5 * abs(k - 3), t, .2), ("#1F3C50", "#27566C", "#1B2F4C")[k % 3])
    a.save(ROOM + "70-front.svg")


def layout():
    rows, seats, holes, cards, spots = [], [], [], [], []
    tables = ((336, 496), (1404, 500), (300, 578), (676, 578), (984, 578), (1322, 578))
    for i, (x, y) in enumerate(tables, 1):
        s = scale_at(y)
        depth = round(1000 / s)
        rows.append((f"table{i}", "50-table.svg", x, y, -2, {}))
        holes.append([[round(x - 52 * s), y - 9], [round(x + 52 * s), y - 9], [round(x + 52 * s), y + 10], [round(x - 52 * s), y + 10]])
        cards.append({"name": f"menu{i}", "file": "50-menu-card.svg", "layer": 50, "coords": "screen", "x": x, "y": round(y - 67 * s), "depth": depth - 4, "cursor": "hand"})
        for side, look in ((-1, "right"), (1, "left")):
            cx = round(x + side * 94 * s)
            name = f"bench{i}{'ab'[side > 0]}"
            rows.append((name, f"50-bench-{look}.svg", cx, y, 2, {"cursor": "hand"}))
            seats.append(seat(cx, y, look, name, 20 * side))
            k = len(seats)
            spots += [hang(f"plate{k}", x + side * 36 * s - 35, y - 67 * s - 48, y), {"name": f"serve{k}", "x": round(x + side * 46 * s), "y": min(590, y + 16) if y < 560 else y - 26}]
    cx, cy = COUNTER
    rows += [("counter", "50-counter.svg", cx, cy, 0, {}), ("jukebox", "50-jukebox.svg", 1552, 452, 0, {"cursor": "hand", "stopFrame": 0})]
    s = scale_at(cy)
    depth = round(1000 / s)
    top = round(cy - 103 * s)
    on = lambda name, file, x, y, d, **more: {"name": name, "file": file, "layer": 50, "coords": "screen", "x": round(x), "y": y, "depth": depth + d, **more}  # noqa: E731
    machines = [on(food.lower(), f"50-{food.lower()}.svg", x - 55, top - 100, -3, cursor="hand") for food, x in X.items()]
    write("diner", {
        "ambience": "cafe",
        "assets": backs(("10-walls.svg",)) + [{"name": "neon", "file": "12-neon.svg", "layer": 12, "coords": "screen", "x": 744, "y": 116, "stopFrame": 0}] + backs(("16-floor.svg",))
        + [{"name": "Kitchen_door", "file": "18-kitchen-door.svg", "layer": 18, "coords": "screen", "x": 1111, "y": 254, "scale": .82}]
        + things(rows) + machines + [on("cat", "50-cat.svg", 998, top + 2, 3, stopFrame=0)] + cards + backs(("60-lamps.svg", "70-front.svg")),
        "walk": {"outline": [[60, 428], [384, 428], [384, 482], [1236, 482], [1236, 428], [1500, 428], [1500, 462], [1560, 462], [1584, 592], [16, 592], [20, 470]], "holes": holes},
        "enter": {"box": [84, 438, 100, 12], "room": place(84, 438), "angle": 0, "from": "districts/electric_avenue/exterior"},
        "seats": seats,
        "doors": [{"name": "spark_lane", "to": "districts/electric_avenue/exterior", "shape": [[60, 184], [164, 184], [164, 408], [60, 408]], "walkTo": [112, 432], "room": place(112, 432), "arrivesLooking": "front"}],
        "taps": [{"name": "jukebox", "opens": "jukebox"}], "jukebox": ["dance", "front", "cafe", "plaza"],
        "spots": [{"name": "server1", "x": 540, "y": 438, "stands": True}, {"name": "server2", "x": 816, "y": 438, "stands": True},
                  {"name": "kitchen", "x": 1156, "y": 430}, {"name": "counterEnd", "x": 1262, "y": 470}, hang("sign", 424, 100),
                  *(hang(food, x - 55, top - 100, cy) for food, x in X.items()), *(hang("dish" + food, x - 35, top - 52, cy) for food, x in X.items()),
                  *({"name": f"take{food}", "x": x + (78, 66, 68, 76)[i], "y": 440} for i, (food, x) in enumerate(X.items())), *spots]})


def draw():
    from art.rooms.cakes import bubble
    walls()
    sign()
    floor()
    counter()
    thief()
    bench(1, ROOM + "50-bench-right.svg")
    bench(-1, ROOM + "50-bench-left.svg")
    table()
    card()
    kitchen_door()
    jukebox()
    lamps()
    front()
    for food in FOODS:
        machine(food, False)
        machine(food, True)
        blink(food)
        for name, draw, size in (("dish", lambda a: dish(a, food), (140, 120)), ("left", lambda a: bubble(a, lambda b: dish(b, food, False)), (320, 260)),  # noqa: B023
                                 ("right", lambda a: bubble(a, lambda b: dish(b, food, False), False), (320, 260))):  # noqa: B023
            a = Art(0, 0, *size)
            draw(a)
            a.save(ROOM + f"food/{food}/{name}.svg")
    icon("diner", "#D98A3F M-20 9H20Q19 18 11 18H-11Q-19 18 -20 9Z|F M-21 8q3.500 5 7 0t7 0t7 0t7 0t7 0t7 0V4H-21Z|#6B3528 b(-21,0,42,6,3)|#F7BE6A M-21 -1Q-21 -17 0 -17T21 -1Q0 2 -21 -1Z|#FFF3D0 e(-9,-9,1.800,1.200) e(0,-13,1.800,1.200) e(8,-8,1.800,1.200)|#FF6FA5:2 M-24 0Q-40 6 -34 11Q-22 16 6 6T36 -10Q38 -15 23 -11", ("#2A1F5C", "#5A2E80"))
    layout()
