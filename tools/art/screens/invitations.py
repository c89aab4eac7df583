"""Invitations to become a member, each a file of its own with the buttons upgradeButton and closeButton, and pictures for the news."""
from art.shared.symbols import *
from art.screens import places
from art.screens.entrance import lanterns, sea, sky


def simple(a, name, x, y, w, c, ink, text):
    """A four-state button: its labelled frames are looks."""
    def look(s):
        if s == "hit":
            return a.rect(-4, -4, w + 8, 52, "#FFFFFF")
        q = {"up": c, "over": tone(c, .22), "down": mix(c, DUSK, .2)}[s]
        d = 2 if s == "down" else 0
        a.rect(0, 0, w, 46, mix(tone(q, -.4), DUSK, .25), r=12)
        a.rect(0, d, w, 42 - d / 2, a.lin((0, mix(q, "#FFFFFF", .2)), (.5, q)), r=12)
        a.rect(8, d + 1.600, w - 16, 1.800, "#FFFFFF", r=.9, opacity=.5)
        field(a, "label", (6, 9 + d, w - 12, 26), 16.500, ink, text, 900, "middle")
    clip(a, name, 4, [(i + 1, s, lambda b, s=s: look(s)) for i, s in enumerate(("up", "over", "down", "hit"))], data_button="true", transform=f"translate({x} {y})")


def scene(a, w, h, k, horizon, seed):
    """The dusk of the front page behind a window with round corners."""
    a.rect(0, 0, w, h, INK, r=18, opacity=.5)
    a.open(clip_path=a.clip(icons.box(1, 1, w - 2, h - 5, 17)))
    a.open(transform=f"scale({k})")
    sky(a, horizon, 80)
    sea(a, horizon, h / k + 4, 110, 300)
    a.close()


def park():
    w, h = 641, 481
    a = Art(0, 0, w, h, 41)
    scene(a, w, h, .66, 380, 1)
    lanterns(a, ((52, 60, .5), (250, 44, .4), (300, 150, .3), (30, 180, .3)))
    a.open(transform="translate(170 262) scale(1.55)")
    places.velvet(a)
    a.close()
    a.close()
    a.rect(346, 26, 270, 426, PLUM8, r=14, fill_opacity=.92)
    a.rect(346, 26, 270, 426, "none", r=14, stroke=GOLD, stroke_width=1.800)
    a.text(481, 74, "The park is open", 25, CREAM, 900)
    a.text(481, 100, "for everyone with a member's ribbon", 13.500, LILAC, 700)
    for i, (icon, top, low) in enumerate((("music", "Music on the bandstand", "slow ones after ten"), ("paint", "Pictures next door", "bring yours, it has a wall"), ("friends", "Benches for two, or ten", "the grass is for everybody else"))):
        y = 150 + i * 64
        a.circ(382, y, 21, PLUM6)
        put(a, icon, 382, y, .9)
        a.text(414, y - 3, top, 15, CREAM, 900, "start")
        a.text(414, y + 15, low, 13, LILAC, 400, "start")
    simple(a, "upgradeButton", 366, 332, 230, CORAL, INK, "Get the ribbon")
    simple(a, "closeButton", 366, 388, 230, "#6C52AE", CREAM, "Not now")
    a.save("content/i/zt/dialog/upsell/park_upsell.svg")


def beach():
    w, h = 641, 481
    a = Art(0, 0, w, h, 43)
    scene(a, w, h, .66, 330, 2)
    lanterns(a, ((560, 70, .5), (600, 180, .3), (420, 50, .3)))
    a.path("M0 340Q160 296 330 334T641 330V481H0Z", "#F0C58A")
    a.path("M0 340Q160 296 330 334T641 330V338Q480 356 330 342T0 350Z", "#FFF4DF", opacity=.8)
    a.open(transform="translate(520 300) scale(1.3)")
    a.ell(-18, 80, 18, 4, INK, opacity=.2)
    a.rect(-20, 34, 2.500, 47, CREAM, r=1)
    a.path("M-52 46Q-49 12 -19 12T14 46Q4 40 -2.500 46Q-10 40 -19 46Q-28 40 -35.500 46Q-42 40 -52 46Z", CORAL)
    a.path("M-35.500 46Q-33 14 -19 12Q-5 14 -2.500 46Q-10 40 -19 46Q-28 40 -35.500 46Z", CREAM)
    a.path("M-8 82L22 74L32 79L0 88Z", GEM)
    a.close()
    put(a, "A M0 -13Q2.500 -13 3.500 -5Q12.500 -5.500 12.500 -3Q12.500 -1 6 2.500Q9.500 10.500 7.500 11.800T0 7Q-5.500 13 -7.500 11.800T-6 2.500Q-12.500 -1 -12.500 -3T-3.500 -5Q-2.500 -13 0 -13Z|Y o(0,-8,1.200) o(-8,-2.500,1.200) o(8,-2.500,1.200) o(-5,8,1.200) o(5,8,1.200)", 430, 440, 1.2, 12)
    a.close()
    a.rect(26, 26, 330, 426, "#FFF8EA", r=14, fill_opacity=.97)
    a.path("M26 84V40Q26 26 40 26H342Q356 26 356 40V84Z", a.lin((0, "#1A9694"), (1, GEM_D)))
    field(a, "become_text", (38, 32, 306, 20), 13.500, "#E8FFFB", "Become a member", 700)
    field(a, "beach_text", (38, 49, 306, 32), 23, "#FFFFFF", "Sand between your toes", 900)
    lines = ("The sand stays warm until midnight.", "Someone always keeps the fire going.", "There is room on the blanket.", "The crabs only look important.", "Bring a friend and a towel.", "The sunset is on every evening.")
    for i, text in enumerate(lines):
        y = 100 + i * 36
        a.circ(52, y + 11, 9, (CORAL, GOLD, GEM_D, "#A98BF0", ROSE, LEAF)[i])
        a.stroke(f"M48 {y + 11.5}L51 {y + 14.5}L56.500 {y + 8}", "#FFFFFF", 2.400)
        field(a, f"text{i}", (70, y, 278, 22), 14, INK, text, 700)
    simple(a, "upgradeButton", 42, 330, 298, CORAL, INK, "Become a member")
    simple(a, "closeButton", 42, 386, 298, "#6C52AE", CREAM, "Not now")
    a.save("content/i/zt/dialog/upsell/beach_upsell.svg")


def gold():
    w, h = 700, 544
    a = Art(0, 0, w, h, 47)
    scene(a, w, h, .74, 420, 3)
    lanterns(a, ((70, 90, .7), (160, 210, .4), (620, 110, .7), (540, 240, .36), (50, 300, .4), (660, 320, .4)))
    a.glow(350, 250, 330, 230, GOLD_L, .7)
    for i in range(20):
        t = math.tau * i / 20
        a.path(f"M350 250L{350 + 420 * math.cos(t - .06):.0f} {250 + 420 * math.sin(t - .06):.0f}L{350 + 420 * math.cos(t + .06):.0f} {250 + 420 * math.sin(t + .06):.0f}Z", GOLD_L, opacity=.14)
    a.close()
    a.open(transform="translate(350 262) rotate(-5)")
    a.rect(-190, -112, 380, 236, shade(GOLD_D, .4), r=22)
    a.rect(-190, -118, 380, 234, a.lin((0, "#FFE9A6"), (.4, GOLD), (1, "#E89A3A")), r=22)
    a.rect(-178, -106, 356, 210, "none", r=15, stroke="#FFF6D6", stroke_width=2.200, opacity=.8)
    a.path("M-190 60Q-40 -20 60 20T190 -40V94Q190 116 168 116H-168Q-190 116 -190 94Z", "#FFFFFF", opacity=.16)
    a.circ(-132, -52, 33, PLUM8)
    put(a, "crown", -132, -53, 1.5)
    a.text(-86, -42, "Gold membership", 29, INK, 900, "start")
    a.text(-150, 12, "More of the island, for longer evenings.", 14.500, PLUM7, 700, "start")
    for i, icon in enumerate(("condo", "wardrobe", "ticket", "gem", "gift")):
        a.circ(-126 + i * 63, 62, 24, PLUM8)
        put(a, icon, -126 + i * 63, 62, 1)
    a.close()
    a.rect(230, 444, 240, 54, mix(tone(CORAL, -.4), DUSK, .25), r=16)
    a.rect(230, 444, 240, 49, a.lin((0, mix(CORAL, "#FFFFFF", .2)), (.5, CORAL)), r=16)
    a.text(350, 475, "Have a look", 20, INK, 900)
    a.save("content/i/zt/dialog/upsell/caddelow_upsell.svg")


park()
beach()
gold()

N = Lib("news.svg", 860, "#1A8BD2", "#FFFFFF")


def news(draw, sea_=True):
    def inner(a):
        a.open(clip_path=a.clip(icons.box(0, 0, 192, 72, 9)))
        a.rect(0, 0, 192, 72, a.lin((0, "#2B1F5C"), (.4, "#8A3F8C"), (.68, "#F2907C"), *(((.69, "#C46A86"), (1, "#4A3584")) if sea_ else ((1, "#FFC49A"),))))
        draw(a)
        a.close()
    return inner


def at(draw, x, y, s):
    return lambda a: (a.open(transform=f"translate({x} {y}) scale({s})"), draw(a), a.close())


def rail(a):
    a.stroke("M14 14H178", "#5A2E6E", 3.500)
    for i, c in enumerate((CORAL, GEM, GOLD, "#A98BF0", LEAF, ROSE, "#6FCBF2")):
        x = 24 + i * 24
        a.stroke(f"M{x - 7} 22L{x} 16L{x + 7} 22", CREAM, 1.800)
        a.open(transform=f"translate({x} 20)")
        if i % 2:
            a.path("M-6 0Q0 5 6 0L12 5L9 12L7 11V28Q0 30 -7 28V11L-9 12L-12 5Z", c)
            a.path("M6 0L12 5L9 12L7 11V28Q5 29 2 29Q5 14 3 2Z", shade(c))
        else:
            a.path("M-6 0Q0 6 6 0L5 13L12 40Q0 44 -12 40L-5 13Z", c)
            a.path("M6 0L5 13L12 40Q9 42 4 42Q5 20 2 3Z", shade(c))
            a.rect(-5, 12, 10, 3, CREAM, r=1)
        a.close()


N.symbol("News_Places", (0, 0, 192, 72), news(lambda a: (at(places.boardwalk, 64, 40, .42)(a), at(places.gloam, 152, 38, .3)(a))))
N.symbol("News_Clothes", (0, 0, 192, 72), news(rail, False))
N.symbol("News_Games", (0, 0, 192, 72), news(lambda a: (put(a, "games", 52, 38, 1.7, -10), put(a, "dice", 106, 34, 1.3, 8), put(a, "cards", 152, 38, 1.4)), False))
N.symbol("News_Events", (0, 0, 192, 72), news(lambda a: (lanterns(a, ((28, 30, .5), (64, 20, .34), (104, 34, .6), (142, 18, .36), (170, 38, .5))), put(a, "party", 76, 52, .8))))
N.save()
