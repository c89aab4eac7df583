"""Draws the photo booth (content/i/world/districts/pier/snaps), its eight backgrounds and its controls."""
from art.rooms.common import *
from art.shared.symbols import Lib, key

ROOM = "districts/pier/snaps"
W, H = 386, 288


def back():
    a = Art(0, 0, 990, 440, 5)
    sky(a, 300, moon=(838, 92), stars=70, w=990)
    a.glow(760, 302, 420, 150, "#FFC98A", .7)
    for x, y, w, lo, hi in ((560, 170, 200, "#F08A86", "#8C4A94"), (700, 224, 240, "#FFB08A", "#C4607E")):
        cloud(a, x, y, w, lo, hi)
    a.path("M560 302Q660 268 760 282T990 274V302Z", "#C66488")
    a.path("M690 303Q790 284 880 290T990 284V303Z", "#94508C")
    for _ in range(20):
        a.rect(a.r.randint(760, 980), a.r.randint(292, 301), 2, 2.4, "#FFDF9E", opacity=.9)
    sea(a, 0, 990, 300, 440, 770, 90)
    a.save(home(ROOM) / "10-sky.svg")


def floor():
    a = Art(0, 340, 990, 318, 22)
    planks(a, "#BE8484", "#4A3272", w=990)
    light_on_floor(a, (590, 470, 130, 60, "#FF9F7A", .6), (770, 440, 150, 50, GLOW, .5), (250, 596, 300, 40, GLOW, .5), (930, 430, 80, 40, GLOW, .5))
    xs = list(range(590, 880, 48))
    for x in xs:
        post(a, x, 408, 38, 9, "#8A5560")
    a.rect(560, 366, 318, 7, lit("#8A5560", .5), r=3)
    a.rect(560, 371, 318, 3, shade("#8A5560", .35), r=1.5)
    rope(a, [(x, 384) for x in xs], 5, width=2.6)
    a.save(home(ROOM) / "16-floor.svg")


def cabinet():
    """The window (54, 162, 386 x 288) stays empty; so do the strips above and below it."""
    a = Art(0, 0, 990, 658, 9)
    c, side = "#3D9C9C", "#256C78"
    a.ell(290, 606, 300, 18, INK, opacity=.35)
    # Its side has the entrance.
    a.path("M470 34L596 74V520L470 606Z", a.lin((0, shade(side, .35)), (1, side)))
    a.path("M488 168L580 182V524L488 590Z", "#2A1B4C")
    a.glow(536, 330, 50, 130, "#FFE3A0", .5)
    a.path("M488 168L580 182V214L488 206Z", GOLD_D)
    a.path("M488 168L580 182V186L488 173Z", GOLD_L)
    for k in range(5):                                               # a curtain, a little open
        x, x1 = 490 + 16 * k, 506 + 16 * k
        y = lambda q: 590 - (q - 488) * .72  # noqa: E731
        a.path(f"M{x} {194 + k * 2}H{x1 + 1}V{y(x1) - 6:.0f}Q{(x + x1) / 2} {y(x) + 2:.0f} {x} {y(x) - 6:.0f}Z", (ROSE, ROSE_D)[k % 2])
        a.path(f"M{x + 2} {196 + k * 2}h4V{y(x) - 12:.0f}h-3Z", ROSE_L, opacity=.35)
    a.path("M562 204Q560 300 542 360Q556 420 548 544L580 520V206Z", "#2A1B4C", opacity=.5)
    # Its front.
    a.rect(18, 30, 456, 576, a.lin((0, shade(c, .3)), (.5, c), (1, shade(c, .28))), r=16)
    for x in (24, 462):
        a.rect(x, 60, 6, 520, lit(c, .4), r=3, opacity=.6)
    a.rect(40, 66, 414, 78, "#241743", r=12)                          # thumbnails
    a.rect(44, 70, 406, 70, "#35245F", r=9)
    a.rect(40, 148, 414, 316, "#FFE3B8", r=16)                        # the window with its bulbs
    a.rect(44, 152, 406, 308, "#B9608A", r=12)
    a.rect(54, 162, W, H, a.lin((0, "#2A1B4C"), (1, "#46317A")))
    for k in range(21):
        for y in (155, 457):
            a.circ(52 + 19.5 * k, y, 2.7, "#FFF7DA" if k % 2 else "#FFCF6A")
    for k in range(1, 16):
        for x in (48, 446):
            a.circ(x, 155 + 18.9 * k, 2.7, "#FFCF6A" if k % 2 else "#FFF7DA")
    a.glow(247, 152, 240, 30, GLOW, .35)
    a.rect(40, 470, 414, 90, "#241743", r=12)                         # slider and button
    a.rect(44, 474, 406, 82, "#35245F", r=9)
    for k in range(14):                                              # a skirt of stripes
        a.path(f"M{26 + 31.4 * k:.1f} 572h31.4v18a15.7 12 0 0 1 -31.4 0Z", (CORAL, "#FFF0D8")[k % 2])
    a.rect(18, 566, 456, 8, lit(c, .5), r=4)
    a.open(transform="matrix(1 .3175 0 1 533 104)")                  # a camera, painted on its side
    a.rect(-27, -15, 54, 36, "#FFE8CB", r=6)
    a.rect(-20, -21, 16, 8, "#FFE8CB", r=2)
    a.circ(0, 3, 13, CORAL)
    a.circ(0, 3, 8, "#FFE8CB")
    a.path(sparkle(34, -20, 9), GOLD_L)
    a.close()
    a.save(home(ROOM) / "18-cabinet.svg")


def wall_of_fame():
    """A board with pictures that people left, and the way back."""
    a = Art(560, 60, 430, 350, 13)
    for x in (632, 846):
        post(a, x, 406, 210, 11, "#8A5560")
    a.rect(618, 204, 242, 128, "#B5694F", r=8)
    a.rect(625, 211, 228, 114, "#F0C08A", r=5)
    looks = ((CORAL_L, "#5A3326", "#FFC9A0", 0), (GEM_L, "#E8B04B", "#8A5238", 1), ("#D9C6FF", "#2A1B4C", "#E8A87C", 2), (GOLD_L, "#B23F52", "#FFD9B8", 3),
             (GEM_L, "#2B1B4C", "#2B1B4C", 4), (CORAL_L, "#F4F0FA", "#C98A64", 0))
    for i, (ground, hair, skin, kind) in enumerate(looks):
        x, y, t = 634 + 72 * (i % 3), 216 + 54 * (i // 3), (-4, 3, -2, 5, -3, 2)[i]
        a.open(transform=f"translate({x} {y}) rotate({t})")
        a.rect(1.5, 2, 60, 48, "#8E4C46", r=2, opacity=.35)
        a.rect(0, 0, 60, 48, "#FFFAF0", r=2)
        a.rect(4, 4, 52, 35, ground, r=1)
        if kind == 4:                                                 # the cat has been here, too
            a.path("M18 39q-2 -14 5 -20l-1 -9l6 5h6l6 -5l-1 9q7 6 5 20Z", "#2B1B4C")
            a.circ(27, 24, 1.8, GOLD_L)
            a.circ(35, 24, 1.8, GOLD_L)
        else:
            a.path("M16 39q0 -9 14 -9t14 9Z", (ROSE, "#5C8FA8", GOLD, LEAF)[kind])
            a.circ(30, 20, 11.5, hair)
            a.circ(30, 22.5, 9, skin)
            a.circ(26.5, 22, 1.3, INK)
            a.circ(33.5, 22, 1.3, INK)
            a.stroke("M26 26q4 4 8 0" if kind != 2 else "M28 27h4", "#7A2442", 1.6)
            if kind == 1:
                a.stroke("M24 22h12", INK, 3.4)
            if kind == 3:
                a.path("M21 12l9 -12l9 12Z", GEM)
        a.circ(30, 3, 2.4, ROSE)
        a.close()
    a.path("M610 204Q740 172 868 204L862 214Q740 184 616 214Z", "#7A3A70")
    # The arch to the pier.
    a.glow(934, 318, 80, 100, GLOW, .45)
    for x in (894, 974):
        post(a, x, 408, 150, 14, "#8A5560")
    a.rect(882, 250, 106, 14, lit("#8A5560", .35), r=5)
    a.rect(882, 260, 106, 4, shade("#8A5560", .35), r=2)
    sign(a, 934, 284, "PIER", 13, chains=8)
    lantern(a, 934, 236, .7)
    for i in range(3):
        a.rect(904 + 3 * i, 401 - 7 * i, 60 - 6 * i, 6, mix("#D9A08C", "#8A5C8E", i / 3), r=1.5)
    a.save(home(ROOM) / "20-wall.svg")


def front():
    a = Art(0, 0, 990, 658, 3)
    bulbs(a, 596, 76, 990, 96, 30, 34)
    a.save(home(ROOM) / "60-lights.svg")


# --- eight backgrounds; people stand in the middle, their heads near (193, 130) ---

def moon_hammock(a):
    a.rect(0, 0, W, H, a.lin((0, "#1E1648"), (.6, "#45297A"), (1, "#8A3F8C")))
    for _ in range(60):
        a.circ(a.r.randint(0, W), a.r.randint(0, H), a.r.choice([.8, 1.1, 1.7]), "#FFF1D6", opacity=.85)
    a.glow(193, 120, 230, 190, "#FFE9BF", .5)
    a.path("M229 26A140 140 0 1 0 328 197A115 115 0 1 1 229 26Z", a.lin((0, "#FFFDF0"), (1, "#FFD58E")))
    for x, y, q in ((82, 128, 11), (100, 206, 15), (176, 270, 12), (70, 170, 6), (258, 268, 7)):
        a.ell(x, y, q, q * .85, "#F2BE72", opacity=.55)
    a.stroke("M98 158L112 176M322 176L304 186", "#FFF0D8", 4)
    a.path("M106 172Q206 272 312 182L308 204Q208 304 108 196Z", CORAL)
    for k in range(6):
        a.path(f"M{122 + 31 * k} {(188, 210, 223, 226, 218, 202)[k]}l12 6l-4 24l-11 -5Z", "#FFF0D8", opacity=.9)
    a.path("M222 28q-5 -2 -4 -12l0 -12l5 5h6l5 -5v12q3 6 0 11q8 2 9 -4q4 4 -1 9q-8 6 -20 -4Z", "#2B1B4C")


def under_the_sea(a):
    a.rect(0, 0, W, H, a.lin((0, "#5FD6D2"), (.5, "#2A8FB0"), (1, "#2B3F86")))
    for x in (20, 110, 210, 310):
        a.path(f"M{x} 0h46l-40 {H}h-70Z", "#DFFCF4", opacity=.12)
    a.path("M0 262Q90 236 190 256T386 246V288H0Z", "#E8C08A")
    for x, h, c in ((26, 120, "#2E8F74"), (48, 90, "#3FB58A"), (352, 140, "#2E8F74"), (332, 84, "#3FB58A"), (370, 70, "#56C79A")):
        d = f"M{x - 7} 270"
        for k in range(4):
            d += f"q{(-1) ** k * 18} {-h / 8} 0 {-h / 4}"
        a.stroke(d, c, 11)
    for x, y, c, t in ((70, 60, CORAL, 1), (318, 92, GOLD, -1), (56, 142, "#F58FB0", 1)):
        a.open(transform=f"translate({x} {y}) scale({t} 1)")
        a.path("M-26 -12L-12 0L-26 12Z", shade(c, .2))
        a.ell(4, 0, 21, 14, c)
        a.path("M2 -13q10 12 0 26q-4 -13 0 -26Z", "#FFF4DF")
        a.circ(15, -4, 3.6, "#FFFFFF")
        a.circ(16, -4, 1.8, INK)
        a.close()
    for x, y, r in ((150, 40, 6), (166, 22, 4), (250, 56, 7), (262, 34, 4), (128, 84, 3), (286, 22, 5)):
        a.circ(x, y, r, "none", stroke="#EFFFFB", stroke_width=1.8, opacity=.8)
    a.path("M300 262l10 -26h48l10 26Z", "#9A5A3C")                    # a chest that has seen better days
    a.path("M308 238q24 -26 52 0Z", "#B5704B")
    for x in (318, 328, 338, 348):
        a.circ(x, 236, 5, GOLD)


def giant_cake(a):
    a.rect(0, 0, W, H, a.lin((0, "#8E4C9A"), (1, "#FFB9A8")))
    for _ in range(40):
        a.rect(a.r.randint(0, W), a.r.randint(0, 200), 7, 3.4, a.r.choice([GOLD_L, GEM_L, "#FFFFFF", CORAL_L]), r=1.7, transform=f"rotate({a.r.randint(0, 90)} 190 100)")
    for y, w, h, c in ((206, 420, 100, "#FFE0C4"), (120, 300, 92, "#F7A8B8"), (58, 188, 68, "#FFE0C4")):
        x = 193 - w / 2
        a.rect(x, y, w, h, a.lin((0, lit(c, .3)), (1, shade(c, .16))), r=8)
        n_ = round(w / 24)
        d = f"M{x} {y + 6}"
        for k in range(n_):
            s = w / n_
            d += f"v{(14, 24, 10, 18)[k % 4]}a{s / 2:.1f} {s / 2:.1f} 0 0 0 {s:.1f} 0v{-(14, 24, 10, 18)[k % 4]}"
        a.path(d + f"V{y}Q{x + w} {y - 6} {x + w - 8} {y - 6}H{x + 8}Q{x} {y - 6} {x} {y}Z", "#FFFAF2" if c != "#F7A8B8" else ROSE_L)
    for k in range(5):
        x = 125 + 34 * k
        a.rect(x - 4, 22, 8, 32, (CORAL, GEM, GOLD, "#A98BF0", CORAL)[k], r=2)
        a.glow(x, 12, 30, None, GLOW, .8)
        a.path(f"M{x} 2q7 10 0 17q-7 -7 0 -17Z", "#FFB04A")
    for x, y in ((60, 116), (326, 116), (22, 200), (364, 200)):
        a.circ(x, y, 12, ROSE)
        a.circ(x - 4, y - 4, 3.4, "#FFC9D4")


def gold_frame(a):
    a.rect(0, 0, W, H, a.lin((0, "#5A2A5E"), (1, "#8C3F62")))
    for x in range(12, W, 36):
        for y in range(12, H, 36):
            a.path(sparkle(x + 18 * (y // 36 % 2), y, 6), "#FFD9B0", opacity=.16)
    a.rect(42, 14, 302, 274, shade(GOLD_D, .35), r=10)
    a.rect(38, 8, 310, 274, a.lin((0, GOLD_L), (.5, GOLD), (1, GOLD_D)), r=10)
    a.rect(56, 26, 274, 240, GOLD_D, r=4)
    a.rect(62, 32, 262, 228, a.lin((0, "#6FA5A0"), (.55, "#E8C79A"), (1, "#7A8F5A")))
    a.path("M62 190Q120 150 180 176T324 160V260H62Z", "#6E8458")
    a.path("M62 214Q150 190 230 210T324 200V260H62Z", "#54704E")
    a.path("M250 190q12 -8 26 0q16 8 42 -2v14q-30 10 -68 0Z", "#BFE3DC")
    for x, y in ((38, 8), (348, 8), (38, 282), (348, 282)):
        a.circ(x, y, 17, GOLD)
        a.circ(x, y, 10, GOLD_L)
        a.circ(x, y, 4.5, GOLD_D)
    a.path("M176 8q17 -16 34 0q-17 9 -34 0Z", GOLD_L)
    a.rect(158, 270, 70, 15, "#FFF0D8", r=3)
    for k in range(3):
        a.rect(168, 273.5 + 3.6 * k, (50, 50, 30)[k], 1.6, "#8A5A3C")


def comet_ride(a):
    a.rect(0, 0, W, H, a.lin((0, "#141036"), (1, "#4A2A7E")))
    for _ in range(70):
        a.circ(a.r.randint(0, W), a.r.randint(0, H), a.r.choice([.8, 1.1, 1.7]), "#FFF1D6", opacity=.85)
    a.circ(326, 58, 26, "#E8875E")
    a.ell(326, 58, 46, 10, "none", stroke="#FFD9A0", stroke_width=5, transform="rotate(-20 326 58)")
    a.path("M300 58A26 26 0 0 1 352 58Z", "#E8875E")
    for d, c in (("M120 300Q180 220 420 84L420 10Q170 130 40 190Z", "#FF7A59"), ("M120 292Q200 220 420 74L420 30Q190 150 60 200Z", "#FFB04A"), ("M124 280Q210 210 420 66L420 46Q200 170 80 214Z", "#FFE9A8")):
        a.path(d, c, opacity=.85)
    a.glow(104, 232, 130, None, "#FFE3A0", .7)
    a.circ(104, 236, 74, a.rad((0, "#FFFDF0"), (.6, "#FFE39A"), (1, "#FF9A57")))
    for x, y, q in ((74, 216, 12), (122, 262, 15), (136, 214, 8)):
        a.ell(x, y, q, q * .8, "#F2A95E", opacity=.7)
    a.stroke("M40 60l26 -12M30 110l20 -9M230 260l30 -16M300 240l22 -12", "#FFF1D6", 2.4, opacity=.7)


def stage(a):
    a.rect(0, 0, W, H, a.lin((0, "#2A1446"), (1, "#6A2A62")))
    for x, t, c in ((90, 24, "#FFE9A8"), (296, -24, "#9DF3E6"), (193, 0, "#FFB9D0")):
        a.path(f"M{x - 8} -4h16l90 {H}h-196Z", a.lin((0, c, .5), (1, c, .05)), transform=f"rotate({-t * .6} {x} 0)")
    a.path("M0 236Q193 214 386 236V288H0Z", "#C77A5A")
    a.path("M0 236Q193 214 386 236V246Q193 224 0 246Z", "#FFC79A")
    for s in (1, -1):
        a.open(transform="" if s == 1 else "translate(386 0) scale(-1 1)")
        a.path("M0 0H92Q86 120 34 190Q30 240 40 262H0Z", ROSE_D)
        for x in (10, 34, 58):
            a.path(f"M{x} 0h12Q{x + 8} 120 {x * .42 + 4:.0f} 240h-7Q{x - 4} 110 {x} 0Z", ROSE, opacity=.8)
        a.path("M16 184Q34 178 48 192L44 202Q30 190 14 196Z", GOLD)
        a.close()
    d = "M0 0H386V26"
    for k in range(8):
        d += "a24.1 18 0 0 1 -48.25 0"
    a.path(d + "Z", ROSE)
    a.stroke("M0 26" + "a24.1 18 0 0 0 48.25 0" * 8, GOLD, 4)
    for x in range(24, 386, 48):
        a.glow(x, 266, 26, None, GLOW, .8)
        a.path(f"M{x - 10} 274a10 10 0 0 1 20 0Z", "#FFF3CC")


def rainy_window(a):
    a.rect(0, 0, W, H, a.lin((0, "#2B3566"), (.6, "#5E5C96"), (1, "#C98A94")))
    for x, y, r, c in ((60, 200, 26, "#FFC547"), (110, 230, 20, CORAL), (300, 190, 30, "#FFD27A"), (340, 240, 18, GEM), (250, 246, 22, "#FF9A7C"), (30, 140, 14, "#FFE9A8"), (180, 220, 16, "#FFE9A8")):
        a.circ(x, y, r, c, opacity=.42)
        a.circ(x, y, r, "none", stroke=lit(c, .5), stroke_width=1.4, opacity=.4)
    for _ in range(58):
        x, y, s = a.r.randint(0, W), a.r.randint(0, 250), a.r.uniform(1.6, 4.4)
        a.path(f"M{x} {y - 1.7 * s:.1f}q{s:.1f} {s:.1f} 0 {2.4 * s:.1f}q{-s:.1f} {-1.4 * s:.1f} 0 {-2.4 * s:.1f}Z", "#EAF4FF", opacity=.75)
    for x, y, h in ((84, 30, 90), (222, 70, 110), (320, 20, 120), (150, 120, 70)):
        a.stroke(f"M{x} {y}q5 {h / 3:.0f} -1 {h * .6:.0f}t2 {h * .4:.0f}", "#EAF4FF", 2, opacity=.5)
        a.circ(x + 1, y + h, 3.4, "#EAF4FF", opacity=.85)
    a.stroke("M52 62q8 -13 18 -3M76 56q10 -8 17 4M58 82q17 18 36 -2", "#FFFFFF", 4.5, opacity=.55)   # somebody drew a face on the glass
    for x in (0, 186, 372):
        a.rect(x, 0, 14, H, "#B5694F")
        a.rect(x, 0, 4, H, "#E8A87C")
    a.rect(0, 0, W, 12, "#B5694F")
    a.rect(0, 258, W, 30, "#D98A62")
    a.rect(0, 258, W, 6, "#FFD0A0")
    a.path("M300 258l-4 -26h34l-4 26Z", CORAL)
    for t in (-2.5, -2, -1.57, -1.1, -.6):
        a.path(leaf(313, 236, 44, t, .3), "#3E9A68")


def whale(a):
    a.rect(0, 0, W, H, "#5A1F48")
    a.glow(193, 110, 200, 130, "#FF9AA8", .6)
    a.path("M0 0H386V288H0ZM28 150Q20 30 193 22Q366 30 358 150Q356 240 193 256Q30 240 28 150Z", "#2F5E9A", fill_rule="evenodd")
    a.path("M0 0H386V60Q330 6 193 4Q56 6 0 60Z", "#4A86C4")
    a.path("M0 288V210Q50 282 193 284Q336 282 386 210V288Z", "#BFE0EE")
    for k in range(5):
        a.stroke(f"M{30 + 10 * k} {262 + 5 * k}Q193 {290 + 6 * k} {356 - 10 * k} {262 + 5 * k}", "#8FB9D4", 2.4)
    a.path("M62 214Q120 168 193 186Q266 168 324 214Q290 248 193 252Q96 248 62 214Z", "#E8637E")
    a.stroke("M193 192V246", "#C4446A", 4)
    for k in range(13):                                              # baleen, and what was stuck in it
        x = 52 + 23.5 * k
        y = 26 + 70 * ((x - 193) / 170) ** 2
        a.path(f"M{x - 9:.0f} {y:.0f}h18l-6 {30 - abs(k - 6) * 1.5:.0f}h-6Z", "#FFF4DF")
    for x, t in ((20, 1), (366, -1)):
        a.circ(x, 96, 13, "#FFFFFF")
        a.circ(x + 3 * t, 98, 7, INK)
    a.stroke("M300 196v-46M300 152l20 8l-20 8", "#FFF0D8", 3)         # a lodger
    a.path("M300 150l24 9l-24 9Z", GOLD)
    a.rect(286, 194, 28, 20, "#B5694F", r=3)


BACKGROUNDS = (moon_hammock, under_the_sea, giant_cake, gold_frame, comet_ride, stage, rainy_window, whale)


def backgrounds():
    for i, draw in enumerate(BACKGROUNDS):
        a = Art(0, 0, W, H, 60 + i)
        a.open(clip_path=a.clip(f"M0 0H{W}V{H}H0Z"))
        draw(a)
        a.close()
        a.save(home(ROOM) / f"backgrounds/{draw.__name__.replace('_', '-')}.svg")


def controls():
    l = Lib("snaps.svg", 900, "#35245F", CREAM)
    l.button("SnapBTN", (0, 0, 130, 44), lambda a, s: key(a, s, 130, 44, CORAL, INK, "label", 16, "Snap!", (15, 8 + 2 * (s == "down"), 100, 24)),
             ("up", "over", "down", "hit"), data_button="true")

    def slider(a):
        a.open(data_name="track")
        a.rect(0, 0, 400, 34, "#FFFFFF", opacity=0)
        a.rect(24, 13, 352, 9, "#1C1338", r=4.5)
        a.rect(24, 13, 352, 3, "#0F0A26", r=1.5, opacity=.6)
        a.circ(10, 17, 5.5, LILAC)                                    # a small head, a large head
        a.circ(390, 17, 9, LILAC)
        a.close()
        for x in (60, 198, 129, 267, 336):
            a.open(data_name=f"mark{x}")
            a.rect(x - 2, 8, 4, 19, GOLD, r=2)
            a.close()

    l.symbol("ZoomSlider", (0, 0, 400, 34), slider)

    def thumb(a):
        a.rect(0, 2, 26, 34, GOLD_D, r=8)
        a.rect(0, 0, 26, 32, a.lin((0, GOLD_L), (.6, GOLD)), r=8)
        for y in (11, 16, 21):
            a.rect(7, y, 12, 2, GOLD_D, r=1)

    l.symbol("ZoomThumb", (0, 0, 26, 36), thumb)

    def arrow(a, s):
        if s == "hit":
            return a.rect(-13, -13, 44, 44, "#FFFFFF")
        a.path("M13 1.5Q15.5 0 15.5 3V15Q15.5 18 13 16.5L3 10.5Q1 9 3 7.500Z", {"up": GOLD, "over": GOLD_L, "down": GOLD_D}[s])

    l.button("ChangeBG_scrollarrow", (0, 0, 18, 18), arrow, ("up", "over", "down", "hit"))
    l.symbol("SelectedBackground", (0, 0, 79, 68), lambda a: (
        a.path("M10 0H69Q79 0 79 10V58Q79 68 69 68H10Q0 68 0 58V10Q0 0 10 0ZM11 8Q7 8 7 12V56Q7 60 11 60H68Q72 60 72 56V12Q72 8 68 8Z", GOLD, fill_rule="evenodd"),
        a.path("M32 68L39.5 61L47 68Z", GOLD_L)))
    l.symbol("BackgroundTab_MouseOver", (0, 0, 79, 68), lambda a: a.path(
        "M10 2H69Q77 2 77 10V58Q77 66 69 66H10Q2 66 2 58V10Q2 2 10 2ZM11 8Q7 8 7 12V56Q7 60 11 60H68Q72 60 72 56V12Q72 8 68 8Z", CREAM, fill_rule="evenodd", opacity=.75))

    def enter(a, lit_):
        a.path("M4 16H40V5Q40 1 44 4L67 22Q70 25 67 28L44 46Q40 49 40 45V34H4Q0 34 0 30V20Q0 16 4 16Z", "#35245F", transform="scale(-1 1) translate(-70 0)")
        dots = [(63, 25), (54, 25), (45, 25), (36, 25), (30, 14), (24, 9), (30, 36), (24, 41), (18, 17), (18, 33), (10, 25)]
        for i, (x, y) in enumerate(dots):
            on = (i - lit_) % 3 == 0
            if on:
                a.glow(x, y, 10, None, GLOW, .9)
            a.circ(x, y, 3.1, "#FFFBE6" if on else "#F2A95E")

    l.clip("Enter_Sign", (0, 0, 70, 50), 18, [(1 + 6 * k, None, lambda a, k=k: enter(a, k)) for k in range(3)])
    l.save()


def layout():
    borrow(ROOM, "50-bench.svg")
    rows = [("bench", "50-bench.svg", 740, 442, 2, {})]
    # Where people stand in the booth, alone, in pairs and so on, as many as fit in: their feet 440 high in the picture, at the least zoom.
    together = ((0,), (-35, 42), (-46, 0, 46), (-69, -23, 23, 69))
    depth = 2800
    def stand(px):  # noqa: E306
        return f'<pos x="{round((px - 495) * depth / 1000)}" y="{depth - 2970}" z="{round(2145 - 540 * depth / 1000)}"/>'
    groups = "".join(f"<CharPosition>{''.join(stand(247 + d) for d in row)}</CharPosition>" for row in together)
    pictures = "".join(f'<Background url="i/world/{ROOM}/backgrounds/{draw.__name__.replace("_", "-")}.svg"/>' for draw in BACKGROUNDS)
    write(ROOM, {
        "width": 990,
        # The picture in the window only keeps the place for those of the booth, which lie above it.
        "assets": backs(("10-sky.svg", "16-floor.svg", "18-cabinet.svg"))
        + [{"name": "picture", "file": "backgrounds/under-the-sea.svg", "layer": 19, "coords": "screen", "x": 55, "y": 162}]
        + backs(("20-wall.svg",)) + things(rows) + backs(("60-lights.svg",)),
        "walk": {"outline": [[604, 428], [976, 428], [980, 588], [520, 588], [520, 520]], "holes": []},
        "enter": {"box": [860, 440, 70, 16], "room": place(860, 440), "angle": 0},
        "seats": [],
        "slots": [{"type": "booth", "x": 540, "y": 560}] * len(together),
        "spots": [{"name": "kBoothEntrance", "x": 530, "y": 560}, {"name": "gate", "box": [546, 520, 16, 68]}],
        "xml": [f"<Backgrounds>{pictures}</Backgrounds>", f"<CharPositions>{groups}</CharPositions>"],
        "doors": [door("pier", "pier", (894, 250, 974, 406), (934, 432), last=True)],
        "ambience": "pier", "sounds": ["planks", "gulls"]})


def small(a):
    a.rect(0, 0, 90, 50, a.lin((0, "#35245F"), (1, "#A84E86")), r=7)
    a.rect(24, 16, 42, 27, "#7D5BB0", r=5)
    a.rect(31, 11, 13, 7, "#7D5BB0", r=2)
    a.circ(45, 30, 11, GOLD_L)
    a.circ(45, 30, 8.5, INK)
    a.circ(45, 30, 5.5, GEM)
    a.circ(43, 28, 1.8, "#FFFFFF")
    a.glow(61, 20, 14, None, "#FFF6D6", .9)
    a.rect(57, 18, 6, 4.5, "#FFFDF0", r=1.5)


def draw():
    for part in (back, floor, cabinet, wall_of_fame, front, backgrounds, controls, layout):
        part()
    icon(ROOM, small)
