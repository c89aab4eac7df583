"""Draws Lowtide Beach (content/i/world/districts/boardwalk/beach) and, in its own colours, what the drain leads to."""
import colorsys

from art.rooms.common import *
from art.shared.symbols import Lib
from art.rooms.halls import fire

ROOM, TOXIC = "districts/boardwalk/beach", "districts/boardwalk/beach_toxic"
POOL = "M300 446Q306 408 430 404H1190Q1316 408 1318 446Q1312 486 1110 488Q820 498 540 488Q306 488 300 446Z"
SHORE = [[290, 448], [330, 414], [1290, 414], [1328, 448], [1290, 488], [1110, 494], [820, 504], [540, 494], [330, 490]]
SWIM = True                                                           # people walk into the water and onto the board
BOARD = (440, 504)                                                    # where its ladder stands
TOP = 212                                                             # its plank, above that


def back():
    a = Art(0, 0, 1600, 440, 3)
    sky(a, 300, moon=(1128, 88))
    a.glow(780, 302, 620, 170, "#FFC98A", .75)
    for x, y, w, lo, hi in ((560, 166, 260, "#F08A86", "#8C4A94"), (820, 214, 280, "#FFA884", "#B4558E"), (300, 216, 200, "#EE8585", "#83458F"), (1180, 178, 240, "#C96A8E", "#71408F"),
                            (640, 254, 200, "#FFD3A0", "#E8807E")):
        cloud(a, x, y, w, lo, hi)
    a.path("M900 300Q1040 262 1180 274T1600 262V302H900Z", "#C66488")
    a.path("M1060 301Q1220 276 1340 284T1600 272V302H1060Z", "#94508C")
    sea(a, 0, 1600, 300, 440, 780, 170)
    # Gull Pier from below: its lamps, its star, its crab.
    c = "#6A3C7C"
    a.rect(176, 282, 300, 6, c, r=2)
    for x in range(186, 476, 22):
        a.rect(x, 286, 4, 22, c)
    a.path("M196 283v-30l12 -10l12 10v30ZM236 283v-22h22v22ZM276 283v-26h26v26ZM360 283v-20q0 -26 26 -26t26 26v20ZM424 283l-6 -22l34 -6v28Z", c)
    a.path("M282 257q7 -9 14 0l4 -6M282 257l-5 -6", "none", stroke=c, stroke_width=4)
    a.path(sparkle(386, 233, 7), GOLD_L)
    for x, y in ((206, 264), (246, 270), (288, 268), (320, 276), (342, 276), (380, 262), (394, 262), (436, 268), (462, 276)):
        a.glow(x, y, 12, None, GLOW, .9)
        a.rect(x - 2, y - 3, 4, 6, "#FFE7A8", r=1)
    for x in (206, 288, 386, 440):
        a.rect(x - 12, 312, 24, 2, "#FFDDA6", opacity=.6, r=1)
    a.save(home(ROOM) / "10-sky.svg")


def rock(a, x, y, w, h, c="#8A5C86"):
    """A stone, light from the left."""
    a.path(f"M{x - w / 2:.0f} {y}Q{x - w * .52:.0f} {y - h * .7:.0f} {x - w * .2:.0f} {y - h:.0f}Q{x + w * .24:.0f} {y - h * 1.1:.0f} {x + w * .42:.0f} {y - h * .5:.0f}L{x + w / 2:.0f} {y}Z", c)
    a.path(f"M{x - w * .4:.0f} {y - h * .5:.0f}Q{x - w * .3:.0f} {y - h * .9:.0f} {x - w * .1:.0f} {y - h * .94:.0f}Q{x + w * .1:.0f} {y - h * .8:.0f} {x - w * .06:.0f} {y - h * .55:.0f}Z", lit(c, .5), opacity=.7)
    a.path(f"M{x + w * .16:.0f} {y - h * .96:.0f}Q{x + w * .4:.0f} {y - h * .7:.0f} {x + w / 2:.0f} {y}H{x + w * .2:.0f}Q{x + w * .3:.0f} {y - h * .5:.0f} {x + w * .16:.0f} {y - h * .96:.0f}Z", "#2A1656", opacity=.25)


def sand():
    a = Art(0, 360, 1600, 298, 23)
    r = a.r
    for x, w, h in ((250, 90, 40), (340, 110, 30), (470, 120, 22), (1130, 130, 24), (1260, 120, 34), (1370, 100, 50)):   # rocks that part sea and pool
        rock(a, x, 410, w, h, "#9A6490")
    for x in range(540, 1100, 62):
        rock(a, x, 408, r.randint(50, 84), r.randint(9, 16), "#8A5C86")
    a.rect(0, 404, 1600, 254, a.lin((0, "#E6AE92"), (.35, "#C08A94"), (1, "#6A4C88")))
    a.path("M0 404H1600V412Q1400 404 1240 410T700 408T0 412Z", "#FFD9B8", opacity=.5)
    d, e = "", ""
    for _ in range(170):                                              # ripples in the sand
        y = 500 + 150 * r.random()
        x, k = r.uniform(0, 1600), scale_at(y)
        w = r.uniform(18, 44) * k
        if r.random() < .5:
            d += f"M{x:.0f} {y:.0f}q{w / 2:.0f} {-5 * k:.1f} {w:.0f} 0"
        else:
            e += f"M{x:.0f} {y:.0f}q{w / 2:.0f} {-5 * k:.1f} {w:.0f} 0"
    a.stroke(d, "#FFE3C4", 2, opacity=.22)
    a.stroke(e, "#4A2F78", 2, opacity=.2)
    # The pool: a wet rim, then water with lamps in it.
    a.path(POOL, "#7A5688", stroke="#7A5688", stroke_width=22, stroke_linejoin="round", opacity=.55)
    a.path(POOL, "#FFE3C8", stroke="#FFE3C8", stroke_width=7, stroke_linejoin="round", opacity=.55)
    a.open(clip_path=a.clip(POOL))
    a.rect(290, 400, 1040, 100, a.lin((0, "#2B6E94"), (.4, "#35A5B4"), (1, "#7FE3D8")))
    for x, y, q in ((470, 468, 150), (800, 470, 220), (1130, 466, 150)):
        a.glow(x, y, q, 34, "#D6FFF0", .75)
    a.path("M290 400H1330V412Q1180 424 980 416T620 418T290 414Z", "#1F4F80", opacity=.4)
    for _ in range(60):
        y = 414 + 70 * r.random()
        w = (10 + 34 * r.random()) * scale_at(y)
        a.rect(round(r.uniform(310, 1290)), round(y), round(w), 1.8, "#EFFFFB", r=1, opacity=round(r.uniform(.2, .6), 2))
    for x, y, c in ((640, 440, CORAL), (1010, 452, GOLD)):            # a ring floats by, and a boat of paper
        if c == CORAL:
            a.ell(x, y, 22, 7, "none", stroke=c, stroke_width=6)
            a.path(f"M{x - 24} {y - 3}q4 -6 10 -7l2 5ZM{x + 24} {y - 3}q-4 -6 -10 -7l-2 5Z", "#FFF4E6")
        else:
            a.path(f"M{x - 20} {y - 6}H{x + 20}L{x + 11} {y + 3}H{x - 11}ZM{x - 11} {y - 6}L{x} {y - 22}L{x + 11} {y - 6}Z", "#FFF8EA")
            a.path(f"M{x} {y - 22}L{x + 11} {y - 6}H{x}Z", "#D9C6D8")
    a.close()
    for x, y, w, h in ((316, 474, 60, 20), (368, 490, 46, 13), (1296, 478, 64, 22), (1240, 493, 44, 12), (280, 452, 44, 18), (1334, 452, 50, 22)):
        rock(a, x, y, w, h, "#A06C92")
    light_on_floor(a, (96, 432, 110, 50, GLOW, .5), (800, 566, 300, 64, "#FF9A4A", .7), (246, 500, 120, 34, GLOW, .45), (1380, 500, 130, 36, GLOW, .4))
    # Towels, and where somebody went.
    for x, y, c, c2, t in ((452, 592, "#F58FB0", "#FFF4E6", 1), (1268, 566, "#35B5B0", GOLD_L, -1)):
        a.path(f"M{x - 58} {y - 11}h{104}l{14 * t} 24h{-108}Z", c)
        for k in range(3):
            a.path(f"M{x - 44 + 34 * k} {y - 11}h12l{14 * t} 24h-12Z", c2, opacity=.9)
    for k in range(9):
        x, y = 1010 + 26 * k, 610 - 11 * k + 6 * (k % 2)
        a.ell(x, y, 6 * scale_at(y), 2.6 * scale_at(y), "#4A2F78", opacity=.28)
    a.save(home(ROOM) / "16-sand.svg")


def stairs():
    a = Art(0, 160, 420, 260, 5)
    wood = "#B5705A"
    a.path("M-4 408V214Q60 232 122 262L176 408Z", a.lin((0, "#8A5C86"), (1, "#B98AA0")))
    for i in range(9):
        x, y = 38 + 3 * i, 404 - 17 * i
        a.rect(x, y - 8, 112 - 5 * i, 14, shade(wood, .35), r=2)
        a.rect(x - 3, y - 10, 116 - 5 * i, 7, lit(wood, .35 - .02 * i), r=3)
    for x0, x1 in ((34, 58), (152, 132)):
        a.stroke(f"M{x0} 372L{x1} 236", lit(wood, .2), 6)
        post(a, x0, 408, 60, 11, wood)
    for x in (58, 132):
        post(a, x, 262, 66, 10, wood)
    sign(a, 95, 214, "PIER", 13, chains=0)
    lantern(a, 95, 186, .7)
    a.save(home(ROOM) / "20-stairs.svg")


def lamp():
    a = Art(-90, -250, 180, 265)
    shadow(a, 16, 5)
    a.stroke("M0 2Q-6 -70 2 -130T-2 -206Q2 -222 20 -222", "#8A5560", 9)
    a.stroke("M-2 0Q-8 -70 0 -130", "#C98A78", 2.6)
    a.stroke("M20 -222v12", INK, 2)
    a.glow(20, -192, 84, None, GLOW, .62)
    a.rect(8, -208, 24, 32, a.rad((0, "#FFFDF0"), (.6, "#FFEDB5"), (1, "#FFC566")), r=10)
    for y in (-209, -180):
        a.rect(11, y, 18, 5, INK, r=2.5)
    a.ell(-6, -4, 18, 6, "#E6AE92")
    a.save(home(ROOM) / "50-lamp.svg")


def guard():
    """The lifeguard has seen everything and is resting his eyes."""
    a = Art(-100, -290, 200, 305, 4)
    shadow(a, 66, 13)
    white, red = "#FFF4E6", "#E2535A"
    a.stroke("M-48 2L-30 -150M48 2L30 -150", white, 9)
    a.stroke("M-40 -4L-24 -140M40 -4L24 -140", "#D9B8C4", 4)
    for k in range(4):
        a.rect(-46 + 4.2 * k, -30 - 32 * k, 92 - 8.4 * k, 7, "#EBD0CE", r=3)
    a.rect(-44, -158, 88, 13, white, r=5)
    a.rect(-44, -149, 88, 6, "#D9B8C4", r=3)
    a.stroke("M-34 -158L-38 -226M34 -158L38 -226", white, 7)
    a.rect(-42, -232, 84, 40, white, r=6)
    a.rect(-36, -226, 72, 28, red, r=4)
    a.path("M-5 -222h10v6h6v9h-6v6h-10v-6h-6v-9h6Z", white)
    # A seal, poured over the seat.
    c = "#8D84B0"
    a.path("M-30 -156Q-46 -176 -30 -196Q-10 -216 18 -204Q46 -190 40 -164Q58 -150 62 -128Q50 -136 42 -134Q44 -146 32 -152Q0 -146 -30 -156Z", a.lin((0, lit(c, .35)), (1, shade(c, .25))))
    a.path("M-24 -190Q-46 -186 -56 -170Q-64 -154 -48 -150Q-30 -148 -20 -164Z", lit(c, .2))
    a.circ(-58, -164, 4, INK)
    a.stroke("M-46 -172q-4 4 -8 1", INK, 2.4)
    a.stroke("M-50 -158l-14 2M-50 -155l-12 6", "#FFF4E6", 1.4)
    a.path("M-50 -180Q-40 -200 -22 -192L-26 -178Q-40 -174 -54 -172Z", red)
    a.path("M-56 -173l30 -6l2 5l-30 6Z", white)
    a.path("M-8 -158q-2 18 8 30q12 -10 8 -32Z", c)
    a.stroke("M-28 -166q-4 16 6 24", GOLD, 2)
    a.circ(-21, -140, 4, GOLD)
    a.open(id="sleep", data_frames=72)
    for i, (f, dx, dy, o) in enumerate(((1, 0, 0, 0), (18, -8, -16, 1), (54, -20, -44, .8), (72, -26, -56, 0))):
        a.open(data_frame=f, data_tween="linear", **({"display": "none"} if i else {}))
        a.open(data_name="z", transform=f"translate({-66 + dx} {-176 + dy})", opacity=o)
        a.stroke("M-6 -6H6L-6 7H6", "#FFF4E6", 3.2)
        a.close()
        a.close()
    a.close()
    a.save(home(ROOM) / "50-guard.svg")


def log(file, c="#9A6450"):
    a = Art(-110, -70, 220, 85, 3)
    shadow(a, 96, 12)
    a.rect(-92, -46, 180, 46, a.lin((0, lit(c, .35)), (.5, c), (1, shade(c, .45))), r=20)
    a.ell(-86, -23, 12, 23, "#F0C8A0")
    for q in (.66, .34):
        a.ell(-86, -23, 12 * q, 23 * q, "none", stroke="#B5785A", stroke_width=1.8)
    a.stroke("M-60 -34h40M-8 -38h52M-44 -14h30M10 -18h44", shade(c, .4), 2, opacity=.6)
    a.rect(-40, -50, 64, 12, CORAL, r=5)
    a.rect(-30, -50, 10, 12, "#FFF0D8")
    a.rect(2, -50, 10, 12, "#FFF0D8")
    a.save(file)


def deckchair(file, c, turn):
    a = Art(-60, -100, 120, 115)
    shadow(a, 42, 9)
    a.open(transform=f"scale({turn} 1)")
    a.stroke("M-30 2L28 -40M30 2L-34 -84", "#B5705A", 6)
    a.stroke("M-22 2L34 -36", shade("#B5705A", .35), 5)
    a.path("M-38 -90Q-16 -34 32 -42L36 -36Q-14 -20 -44 -86Z", c)
    a.path("M-38 -90Q-16 -34 32 -42L33 -40Q-16 -29 -40 -88Z", "#FFF4E6")
    a.rect(-46, -94, 13, 8, lit(c, .4), r=3, transform="rotate(30 -40 -90)")
    a.close()
    a.save(file)


def castle():
    """Somebody built it; somebody else moved in."""
    a = Art(-80, -130, 160, 145, 6)
    c = "#EBB890"
    a.ell(0, 2, 72, 13, INK, opacity=.25, pointer_events="none")
    a.path("M-66 4Q-60 -14 -38 -16H40Q62 -14 68 4Q0 14 -66 4Z", shade(c, .12))
    for x, w, h in ((-34, 30, 62), (36, 30, 56), (0, 38, 84)):
        a.rect(x - w / 2, -h, w, h - 4, a.lin((0, lit(c, .4)), (1, shade(c, .22)), across=True), r=2)
        for k in range(3):
            a.rect(x - w / 2 + k * (w - 8) / 2 - 1, -h - 7, 9, 9, lit(c, .3), r=1.5)
    a.path("M-9 -6V-22a9 9 0 0 1 18 0V-6Z", "#6A4470")
    a.circ(0, -60, 9, "#6A4470")
    a.circ(-3.5, -61, 3, "#FFFFFF")
    a.circ(4, -61, 3, "#FFFFFF")
    a.circ(-3, -61, 1.5, INK)
    a.circ(4.5, -61, 1.5, INK)
    a.path("M-7 -54h14l-3 4h-8Z", CORAL)
    a.stroke("M0 -90V-120", "#B5705A", 2.6)
    a.path("M0 -120L22 -113L0 -106Z", ROSE)
    a.path("M52 0l10 -34M62 -34q-6 -3 -4 -10q8 -4 12 2q0 8 -8 8", "none", stroke=GEM_D, stroke_width=4, stroke_linecap="round")
    a.save(home(ROOM) / "50-castle.svg")


def board():
    """220 x 260; (0, 0) is the ladder's foot. The plank's upper side lies 212 above it."""
    a = Art(-44, -250, 220, 260, 4)
    shadow(a, 34, 8)
    steel, wood = "#EBD9E8", "#3FA0A0"
    for x in (-20, 16):
        a.stroke(f"M{x} 2V-236Q{x} -246 {x + 12} -246Q{x + 22} -246 {x + 22} -234V-206", "#8A78B0", 7)
        a.stroke(f"M{x - 1} 2V-236Q{x} -246 {x + 12} -246", steel, 3)
    for k in range(8):
        a.rect(-20, -26 - 25 * k, 36, 6, steel, r=3)
        a.rect(-20, -22 - 25 * k, 36, 2.4, "#8A78B0", r=1)
    a.stroke("M20 -200L62 -204L26 -120", "#8A78B0", 6)
    a.path("M-24 -212H150Q172 -212 172 -206Q172 -201 150 -201H-24Z", wood)
    a.path("M-24 -212H150Q166 -212 171 -208H-24Z", "#9DF3E6")
    for x in (96, 120, 144):
        a.path(f"M{x} -212h10l4 11h-10Z", "#FFF4E6", opacity=.9)
    a.save(home(ROOM) / "50-board.svg")


def dive_sign():
    a = Art(-30, -80, 60, 80, 4)
    a.ell(0, -1, 16, 4, INK, opacity=.3, pointer_events="none")
    post(a, 0, 0, 44, 7, "#B5705A", cap=False)
    a.rect(-27, -79, 54, 44, "#FFF4E6", r=8)
    a.rect(-23, -75, 46, 36, "#2F8A9E", r=5)
    a.circ(-10, -66, 4.4, "#FFF4E6")
    a.stroke("M-6 -62L8 -52M-4 -60L2 -66M8 -52l7 -1", "#FFF4E6", 4)
    a.stroke("M-18 -44q5 -4 10 0t10 0t10 0t8 0", "#9DF3E6", 2.6)
    a.save(home(ROOM) / "50-sign.svg")


def drain():
    """90 x 30, and not quite clean."""
    a = Art(-45, -18, 90, 30, 4)
    a.ell(0, 0, 44, 11, "#1F3F5E")
    a.ell(0, 0, 36, 8, "#2E7A4A")
    a.glow(0, 0, 40, 12, "#B9FF8A", .9)
    a.stroke("M-24 -5L-20 6M-12 -7L-10 8M0 -8V8M12 -7L10 8M24 -5L20 6", "#16304E", 4)
    a.ell(0, 0, 38, 9, "none", stroke="#8FA8C0", stroke_width=3)
    a.open(id="bubbles", data_frames=36)
    for k in range(3):
        a.open(data_frame=1 + 12 * k, **({"display": "none"} if k else {}))
        for i, x in enumerate((-18, -3, 12, 22)):
            y = -3 - 4 * ((k + i) % 3)
            a.circ(x, y, 2.2 + (k + i) % 3, "#B9FF8A", opacity=.9)
            a.circ(x - 1, y - 1, 1, "#FFFFFF")
        a.close()
    a.close()
    a.save(home(ROOM) / "17-drain.svg")


def mask():
    """Blue: water. Red: too deep to stop."""
    a = Art(0, 0, 1600, 658)
    a.open(clip_path=a.clip(POOL))
    a.rect(0, 0, 1600, 436, "#FF0000")
    a.rect(0, 436, 1600, 80, "#0000FF")
    a.close()
    a.save(home(ROOM) / "water_mask.svg")


def effects():
    """Symbols for dives."""
    l = Lib("beach.svg", 1300, "#2F8A9E", CREAM)
    c = "#FFF4DF"
    l.symbol("Dive_Flip", (0, 0, 20, 20), lambda a: (a.stroke("M15.5 13A7 7 0 1 1 16 8", c, 2.4), a.path("M19 4L18 11L12 8Z", c), a.circ(10, 10, 2.8, c)))
    l.symbol("Dive_Cannonball", (0, 0, 20, 20), lambda a: (a.circ(10, 9, 5.2, c), a.stroke("M2 12L4.5 16M18 12L15.5 16M7 17h6", c, 2.2)))
    l.symbol("Dive_Pencil", (0, 0, 20, 20), lambda a: (a.circ(10, 3.6, 2.6, c), a.rect(8.2, 7, 3.6, 9, c, r=1.8), a.stroke("M3.500 17.500H6M14 17.500H16.500", c, 2.2)))

    def ring(k):
        def draw(a):
            for i in range(3):
                t = (k / 12 + i / 3) % 1
                a.ell(0, 0, round(14 + 44 * t, 1), round(4 + 13 * t, 1), "none", stroke="#EFFFFB", stroke_width=round(3 - 2 * t, 1), opacity=round(.9 * (1 - t), 2))
        return draw
    l.clip("Ripple", (-60, -18, 120, 36), 12, [(k + 1, None, ring(k)) for k in range(12)], keep=True)

    def jets(a, t, rows, width, fade):
        """Water thrown up, each from x with its speed and height: what left within the last third of its flight, a drop ahead."""
        lines = drops = ""
        for x, vx, height in rows:
            u0, r = max(0, t - .3), .7 * width
            (x0, y0), (x1, y1) = ((x + vx * u, 260 - 4 * height * u * (1 - u)) for u in (u0, t))
            bend = y0 - 2 * height * (1 - 2 * u0) * (t - u0)
            lines += f"M{x0:.0f} {y0:.0f}Q{(x0 + x1) / 2:.0f} {bend:.0f} {x1:.0f} {y1:.0f}"
            drops += f"M{x1 - r:.0f} {y1:.0f}a{r:.1f} {r:.1f} 0 1 0 {2 * r:.1f} 0a{r:.1f} {r:.1f} 0 1 0 {-2 * r:.1f} 0Z"
        a.stroke(lines, "#D2FAF1", width, opacity=fade)
        a.path(drops, "#FFFFFF", opacity=fade)

    def splash(kind):
        def at(k):
            def draw(a):
                t = (k + 1) / 13
                fade = round(min(1, 3 * (1 - t)), 2)
                if k == 13:
                    return
                a.ell(200, 260, round(40 + 130 * t), round(9 + 22 * t), "none", stroke="#EFFFFB", stroke_width=round(6 - 4 * t, 1), opacity=fade)
                a.ell(200, 260, round(24 + 80 * t), round(6 + 13 * t), "#BFF5EC", opacity=round(.6 * fade, 2))
                if kind == 1:                                         # a crown
                    jets(a, t, [(200 + 8.8 * i, 21 * i, 120 - 7 * abs(i) + 16 * (i % 2)) for i in range(-5, 6)], 9, fade)
                elif kind == 2:                                       # a fountain
                    jets(a, t, [(200 + 6 * i, 30 * i, 226 - 32 * abs(i)) for i in (-3, -2, 2, 3)], 9, fade)
                    jets(a, t, [(200 + 5 * i, 22 * i, 236 - 26 * abs(i)) for i in (-1, 0, 1)], 15, fade)
                else:                                                 # a ring, and in it the one who was asleep there
                    jets(a, t, [(200 + 20 * q, 32 * q, 96 if i % 2 else 74) for i, q in enumerate((-2.5, -1.5, -.5, .5, 1.5, 2.5))], 7, fade)
                    y = 254 - 40 * abs(math.sin(7 * t)) * (1 - t)
                    a.open(transform=f"translate(200 {y:.0f}) rotate({16 * math.sin(8 * t):.0f}) scale(1.25)", opacity=fade)
                    a.path("M-24 -4Q-20 -18 -6 -16Q-8 -34 6 -35Q19 -35 19 -22Q27 -14 22 -3Q0 10 -24 -4Z", GOLD)
                    a.path("M17 -26l13 3l-12 5Z", CORAL)
                    a.circ(9, -26, 2.6, INK)
                    a.path("M-14 -8q8 -8 18 -2q-6 10 -18 2Z", GOLD_D)
                    a.close()
            return draw
        return [(k + 1, None, at(k)) for k in range(14)]
    for kind in (1, 2, 3):
        l.clip(f"Splash_{kind}", (0, 0, 400, 300), 14, splash(kind), keep=True)
    l.save()


def plan(room, toxic=False):
    rows = [("dive_board", "50-board.svg", *BOARD, 0, {}), ("dive_sign", "50-sign.svg", 372, 516, 0, {"cursor": "hand"}),
            ("lamp1", "50-lamp.svg", 246, 486, 0, {}), ("lamp2", "50-lamp.svg", 1344, 494, 0, {}),
            ("guard", "50-guard.svg", 1452, 480, 0, {"stopFrame": 0}), ("castle", "50-castle.svg", 196, 574, 0, {}),
            ("log1", "50-log.svg", 800, 530, 2, {"cursor": "hand"}), ("fire", "50-fire.svg", 800, 580, 0, {"stopFrame": 0}),
            ("chair1", "50-deckchair-right.svg", 628, 566, 2, {"cursor": "hand"}), ("chair2", "50-deckchair-left.svg", 972, 566, 2, {"cursor": "hand"}),
            ("log2", "50-log.svg", 1140, 534, 2, {"cursor": "hand"})]
    assets = things(rows)
    for asset in assets:
        if asset["name"] == "fire":
            asset["scale"] = .62
    x, y = BOARD
    k = scale_at(y)
    end, top, ladder = round(x + 150 * k), round(y - TOP * k), [x + 30, y + 8]
    depth = 2145000 / (y + 100) - 2970

    def across(px):
        return round((px - 800) * (depth + 2970) / 1000)

    finish = 2145000 / (464 + 100) - 2970
    dive = (f'<Beach exit="pier"{" toxic=" + chr(34) + "true" + chr(34) if toxic else ""}><Dive vesk="50">'
            f'<Board minX="{across(x - 20)}" minY="{round(depth - 60)}" maxX="{across(end)}" maxY="{round(depth + 60)}" z="700"/>'
            f'<Finish x="{round((end + 70 - 800) * (finish + 2970) / 1000)}" y="{round(finish)}" z="0"/><Surface y="464" minY="0" maxY="0"/>'
            f'<Mask x="-600" y="{464 - top}" width="1200" height="500"/></Dive></Beach>')     # from the board down to the water, nothing is hidden
    moves = "".join(f'<Animation name="dive_{name}" display_name="beach.dive.{name}" icon="Dive_{name.title()}" female_url="i/world/{ROOM}/dive_{name}" '
                    f'male_url="i/world/{ROOM}/dive_{name}"/>' for name in ("flip", "cannonball", "pencil"))
    moving = [] if toxic else [{"name": "drain", "file": "17-drain.svg", "layer": 17, "coords": "screen", "x": 1236, "y": 462, "stopFrame": 0}]
    if toxic:
        moving = [{"name": "steam", "file": "51-steam.svg", "layer": 45, "coords": "screen", "x": 0, "y": 0, "stopFrame": 0},
                  {"name": "duck", "file": "17-duck.svg", "layer": 17, "coords": "screen", "x": 1000, "y": 448, "stopFrame": 0}]
    hidden = [{"name": "water_mask", "file": "water_mask.svg", "layer": 5, "coords": "screen", "x": 0, "y": 0, "visible": "false"}]
    write(room, {
        "assets": hidden + backs(("10-sky.svg", "16-sand.svg")) + moving + backs(("20-stairs.svg",)) + assets,
        "walk": {"outline": [[40, 428], [300, 428], [1330, 428], [1400, 504], [1580, 504], [1590, 588], [20, 588]],
                 "holes": ([] if SWIM else [SHORE]) + [box_hole(196, 572, 120), box_hole(800, 578, 90, 8, 6), box_hole(800, 528, 170, 8, 8), box_hole(1140, 532, 170, 8, 8)], **({"exit": ladder} if SWIM else {})},
        **({"floors": [{"height": 700, "outline": [[x - 18, top - 7], [end, top - 7], [end, top + 7], [x - 18, top + 7]], "holes": [], "enter": [x, top]}]} if SWIM else {}),
        "enter": {"box": [90, 452, 80, 24], "room": place(90, 452), "angle": 0},
        "seats": [seat(cx + d, cy, "front", name, d // 2) for name, cx, cy in (("log1", 800, 530), ("log2", 1140, 534)) for d in (-38, 38)]
        + [seat(628, 566, "right", "chair1", -20), seat(972, 566, "left", "chair2", 20)],
        "spots": [{"name": "ladder", "x": ladder[0], "y": ladder[1]}, {"name": "board_top", "x": x + 6, "y": top, "height": 700},
                  {"name": "board_end", "x": end - 8, "y": top, "height": 700}]
        + ([] if toxic else [{"name": "drain", "box": [1200, 452, 76, 22]}, {"name": "pool", "box": [660, 446, 480, 30]}, {"name": "dive_finish", "x": end + 70, "y": 464}]),
        "doors": [door("pier", "pier", (34, 190, 156, 408), (95, 434))],
        "areas": [{"name": "dive_hit", "cursor": "hand", "shape": [[x - 60, y - 240], [x + 170, y - 240], [x + 170, y - 178], [x + 32, y - 178], [x + 32, y + 4], [x - 60, y + 4]]}],
        "taps": [{"name": name, "target": "dive1", "walkTo": "ladder", "ride": "board_top", "duration": 1400, "then": "to_the_edge"}
                 for name in ("dive_hit", "dive_sign")],
        "actions": [{"name": "to_the_edge", "target": "dive2", "walkTo": "board_end"}],
        "modules": [{"key": "beach", "layer": 75}],
        "effects": {"splash": "/i/audio/world/splash.mp3"},
        "xml": [dive, f"<CharacterAnimations>{moves}</CharacterAnimations>"],
        "ambience": "beach", "sounds": ["small waves", "a far accordion"]})


# --- the other beach ---

def poison(c):
    """Violet stays; what was warm turns to moss, what was water glows."""
    h, l, s = colorsys.rgb_to_hls(*(int(c[i:i + 2], 16) / 255 for i in (1, 3, 5)))
    if h < .17 or h > .9:
        h, s = .24 + (.06 if l < .5 else 0), s * .62
    elif .4 < h < .62:
        h, s = .27, min(1, s * 1.25)
    else:
        h = .76
    return "#" + "".join(f"{round(v * 255):02X}" for v in colorsys.hls_to_rgb(h, l * .94, s))


def toxic():
    for file in sorted(home(ROOM).glob("*.svg")):
        if file.name == "water_mask.svg":
            borrow(TOXIC, file.name, source=ROOM)
        elif file.name not in ("17-drain.svg", "icon.svg"):
            (home(TOXIC) / file.name).write_text(re.sub(r"#[0-9A-Fa-f]{6}", lambda m: poison(m[0]), file.read_text()))
    a = Art(0, 0, 1600, 658, 9)
    a.open(id="steam", data_frames=96)
    for i, f in enumerate((1, 49, 96)):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        for k in range(6):
            x, up = 400 + 160 * k, (0, 26, 0)[i] if k % 2 else (26, 0, 26)[i]
            a.open(data_name=f"s{k}", transform=f"translate({x} {444 - up})", opacity=round(.75 - up / 60, 2))
            a.glow(0, 0, 110, 44, "#D6FF9A", .42)
            a.close()
        a.close()
    a.close()
    a.save(home(TOXIC) / "51-steam.svg")
    a = Art(-40, -50, 80, 60, 3)
    a.open(id="swim", data_frames=96)
    for i, (f, x, t) in enumerate(((1, -8, -4), (48, 8, 4), (96, -8, -4))):
        a.open(data_frame=f, data_tween="ease", **({"display": "none"} if i else {}))
        a.open(data_name="duck", transform=f"translate({x} 0) rotate({t})")
        a.ell(0, 2, 34, 7, "#EFFFD0", opacity=.4)
        a.path("M-27 -3Q-22 -19 -6 -17Q-9 -38 8 -40Q23 -40 23 -25Q31 -15 26 -2Q0 10 -27 -3Z", "#7FD34A")
        a.path("M21 -29l15 3l-14 6Z", "#F0A04B")
        a.circ(12, -29, 5, "#FFFFFF")
        a.circ(13.5, -29, 2.6, INK)
        a.circ(3, -31, 3.4, "#FFFFFF")
        a.circ(4, -31, 1.8, INK)
        a.path("M-16 -8q10 -9 20 -2q-6 11 -20 2Z", "#4E9A34")
        a.close()
        a.close()
    a.close()
    a.save(home(TOXIC) / "17-duck.svg")
    plan(TOXIC, True)


def small(a, c=lambda v: v):
    a.rect(0, 0, 90, 50, a.lin((0, c("#45297A")), (.6, c("#DD6B7C")), (1, c("#FFB07C"))), r=7)
    a.path("M0 32Q40 24 90 32V43a7 7 0 0 1 -7 7H7a7 7 0 0 1 -7 -7Z", c("#F0C79A"))
    a.ell(48, 38, 30, 6.5, c("#35B5B8"))
    a.ell(46, 37, 18, 3, c("#9DF3E6"))
    a.stroke("M18 40V12M24 40V12", c("#EBD9E8"), 2)
    a.rect(16, 13, 30, 3.4, c("#3FA0A0"), r=1.5)
    a.circ(52, 22, 3.2, c("#8A4C4A"))
    a.stroke("M54 24l8 7", c(CORAL), 4)


def draw():
    for part in (back, sand, stairs, lamp, guard, castle, board, dive_sign, drain, mask, effects):
        part()
    log(home(ROOM) / "50-log.svg")
    for look, t in (("right", 1), ("left", -1)):
        deckchair(home(ROOM) / f"50-deckchair-{look}.svg", CORAL if t == 1 else "#3FA0A0", t)
    fire(home(ROOM) / "50-fire.svg")
    plan(ROOM)
    icon(ROOM, small)
    toxic()
    icon(TOXIC, lambda a: small(a, poison))
