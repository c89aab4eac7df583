"""What the prize centre offers on the side: four small adverts of the town and four panels; the wishing fountain's coins."""
from art.shared.scenes import *

ADS = "content/i/zt/dialog/internal_ads/"
UPSELL = "content/i/zt/dialog/upsell/"


# --- the square, small: 320 x 220 ---

def square(a, w=320, h=220, people=True):
    dusk(a, 0, 0, w, 136)
    a.glow(170, 132, 150, 60, "#FFD09A", .7)
    for x in (40, 96, 210, 262, 300):
        a.circ(x, 16 + x % 37, 1.1, CREAM, opacity=.8)
    a.rect(0, 128, w, 16, a.lin((0, "#FFB084"), (1, "#A0568C")))
    a.path("M0 128V96Q40 84 84 108T150 128ZM320 128V100Q280 86 240 110T190 128Z", "#A04E8C")
    house(a, -22, 150, 60, 78, "#C57C7C", PLUM8, ((18, 62), (36, 62), (30, 30)))
    house(a, 42, 148, 40, 52, mix("#C57C7C", "#B0648F", .4), PLUM7, ((14, 40),))
    house(a, 282, 150, 62, 84, "#5F87A0", PLUM8, ((10, 66), (30, 66), (14, 34)))
    house(a, 240, 148, 40, 56, mix("#5F87A0", "#B0648F", .4), PLUM7, ((14, 44),))
    a.rect(0, 142, w, h - 142, a.lin((0, "#7A4E93"), (1, "#4A3180")))
    a.ell(160, 192, 118, 24, "#8A5CA0", opacity=.55)
    wire(a, 30, 40, 290, 38, 20, 12, (GOLD_L, CORAL_L, GEM_L), 2.6)
    street_lamp(a, 66, 178, 70, s=.8)
    street_lamp(a, 254, 178, 70, s=.8)
    a.ell(160, 190, 54, 10, INK, opacity=.3)  # the fountain
    a.path("M108 168V184Q110 196 160 196T212 184V168Z", "#B58CC4")
    a.path("M180 168H212V184Q212 194 176 196Z", shade("#B58CC4"))
    a.ell(160, 168, 52, 11, CREAM)
    a.ell(160, 168, 45, 8, "#2E9FA6")
    a.rect(154, 134, 12, 34, "#C9A9D4", r=2)
    a.ell(160, 136, 21, 4.6, CREAM)
    a.stroke("M144 137Q134 144 132 166M176 137Q186 144 188 166", "#BFF3F0", 2.2, opacity=.9)
    a.glow(160, 118, 42, None, GLOW, .7)
    a.circ(160, 118, 15, "#FFEDC0")
    a.circ(155, 114, 3, "#F0D49A")
    a.circ(165, 122, 2.2, "#F0D49A")


def gem_jar(a, x, y, s=1.0):
    """A lidded jar of gems that stands on x, y; about 96 wide, 120 high."""
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) scale({n(float(s))})")
    a.glow(0, -50, 120, None, GEM_L, .6)
    a.ell(4, 0, 46, 7, INK, opacity=.35)
    a.path("M-42 -78Q-48 -72 -48 -60V-14Q-48 0 -34 0H34Q48 0 48 -14V-60Q48 -72 42 -78Z", "#BFF3F0", opacity=.35)
    r = random.Random(4)
    for row, (yy, k) in enumerate(((-10, 5), (-24, 5), (-38, 4), (-51, 3))):
        for i in range(k):
            put(a, "gem", round((i - (k - 1) / 2) * 18 + r.uniform(-2, 2), 1), yy, .78, r.choice((-14, 0, 10, 18)))
    a.path("M-42 -78Q-48 -72 -48 -60V-14Q-48 0 -34 0H34Q48 0 48 -14V-60Q48 -72 42 -78Z", "none", stroke="#E6FFFB", stroke_width=2.4, opacity=.85)
    a.stroke("M-39 -62V-18", "#FFFFFF", 4.500, opacity=.6)
    a.rect(-40, -90, 80, 13, CORAL, r=4)
    a.rect(12, -90, 28, 13, shade(CORAL), r=4)
    a.rect(-40, -90, 80, 3.5, CORAL_L, r=1.7)
    a.close()


def advert(name, draw):
    a = Art(0, 0, 320, 220, 7)
    cut(a, 0, 0, 320, 220, 10)
    draw(a)
    a.close()
    a.save(ADS + name + ".svg")


def sill(a):
    a.rect(0, 0, 320, 220, "#5A3A7C")
    for x in range(0, 320, 26):
        a.rect(x, 0, 13, 220, "#603F84")
    a.rect(46, 6, 228, 168, "#8A5A6C", r=10)
    dusk(a, 56, 16, 208, 152)
    stars(a, 58, 18, 204, 70, 16)
    moon(a, 200, 46, 14)
    for x, w, h in ((60, 40, 22), (104, 34, 34), (196, 44, 28)):
        house(a, x, 168, w, h, "#4A2F78", "#35205E", ((w / 2 - 5, h - 4),))
    a.rect(156, 16, 8, 152, "#8A5A6C")
    a.rect(56, 84, 208, 6, "#8A5A6C")
    a.path("M30 0H96Q92 90 58 150Q40 168 30 170Z", "#D8567A")
    a.path("M290 0H224Q228 90 262 150Q280 168 290 170Z", shade("#D8567A", .2))
    a.path("M30 0H60Q58 80 36 140L30 170Z", shade("#D8567A", .25))
    a.rect(22, 168, 276, 16, lit(WOOD, .4), r=5)
    a.rect(26, 180, 268, 9, WOOD_D, r=4)
    gem_jar(a, 150, 170, .98)
    cat(a, 236, 170, 1.05, eyes=GEM_L)


def photo(a):
    square(a)
    a.rect(0, 0, 320, 220, "#241748", opacity=.42)
    a.open(transform="rotate(-4 160 110)")
    a.rect(89, 51, 146, 132, INK, r=5, opacity=.4)
    a.rect(86, 46, 146, 132, "#FFFBF0", r=5)
    a.close()
    a.open(clip_path=a.clip("M94 60L221 51L227 150L101 159Z"))
    square(a)
    cat(a, 206, 152, .82)
    a.close()
    # The hand that holds it: thumb in front, sleeve into the corner.
    sk = SKIN[2]
    a.stroke("M330 238L262 196", "#2E7F8E", 50)
    a.stroke("M278 228L296 180", mix("#2E7F8E", CREAM, .3), 5)
    a.path("M226 176Q232 160 250 164Q274 170 284 186L268 214Q240 212 230 200Q222 190 226 176Z", sk)
    a.path("M268 172Q278 178 284 186L268 214Q252 213 242 208Q264 200 268 172Z", shade(sk, .2))
    a.stroke("M238 184L212 170", sk, 15)
    a.stroke("M209 164.500L213 166.500", mix(sk, "#FFFFFF", .5), 5)
    a.stroke("M226 186L216 180", shade(sk, .25), 1.6)


def window(a):
    a.rect(0, 0, 320, 220, a.lin((0, "#2F6F86"), (1, "#27496E")))
    a.rect(0, 196, 320, 24, "#3A2858")
    a.rect(0, 194, 320, 4, "#5B4488")
    a.rect(44, 44, 232, 150, "#163A52", r=6)
    a.rect(52, 52, 216, 134, a.lin((0, "#FFD591"), (1, "#F2955F")), r=3)
    a.ell(160, 112, 96, 70, a.rad((0, "#FFF6D6", .9), (1, "#FFF6D6", 0)))
    strip(a, 34, 22, 252, 26, ["#E8577A", CREAM] * 7 + ["#E8577A"], 9)
    a.rect(34, 18, 252, 7, "#8E2F5C", r=3)
    a.rect(157, 52, 2, 16, INK)  # the lamp over it
    a.path("M142 78Q144 66 158 66T174 78Z", PLUM8)
    a.ell(158, 78, 12, 3, "#FFF9DE")
    a.ell(160, 182, 34, 5, INK, opacity=.3)
    a.rect(157, 160, 6, 20, WOOD_D)
    a.rect(140, 178, 40, 5, WOOD_D, r=2.5)
    a.circ(160, 86, 4, WOOD_D)
    coat = "#2A8E96"
    a.path("M146 92Q160 86 174 92L190 108L184 142L178 140L180 168H140L142 140L136 142L130 108Z", coat)
    a.path("M168 90L174 92L190 108L184 142L178 140L180 168H162Q170 130 168 90Z", shade(coat))
    a.path("M150 91L160 108L170 91L165 88H155Z", GOLD)
    a.path("M148 91L160 112V168H157V114L142 96ZM172 91L160 112L178 96Z", lit(coat, .4))
    for y in (118, 130, 142):
        a.circ(164, y, 2, GOLD_L)
    a.rect(140, 146, 40, 4.500, shade(coat, .4))
    for x, c in ((78, ROSE), (240, "#8467C4")):  # a hat on each side
        a.rect(x - 1.5, 158, 3, 24, WOOD_D)
        a.rect(x - 10, 180, 20, 4, WOOD_D, r=2)
        a.ell(x, 158, 20, 4, shade(c, .15))
        a.path(f"M{x - 11} 157Q{x - 11} 142 {x} 142T{x + 11} 157Z", c)
        a.rect(x - 11, 151, 22, 4, CREAM)
    a.path("M60 56L96 56L64 120V74Z", "#FFFFFF", opacity=.16)
    a.path("M108 56H120L66 168H60V152Z", "#FFFFFF", opacity=.12)
    a.glow(292, 84, 46)
    a.rect(284, 70, 18, 5, INK, r=2)
    a.path("M286 75H300L297 96H289Z", "#FFF0B8")
    cat(a, 26, 206, .8, eyes="#FFF0B8")


def cottage(a):
    dusk(a, 0, 0, 320, 190)
    stars(a, 0, 0, 320, 90, 26)
    moon(a, 266, 42, 17)
    a.path("M0 170Q80 140 170 160T320 150V220H0Z", "#5B3C8A")
    a.path("M0 190Q100 172 200 184T320 180V220H0Z", "#3B2768")
    a.glow(160, 140, 140, 90, "#FFD09A", .45)
    wall = "#F0C9A0"
    a.path("M96 188V112L160 60L224 112V188Z", wall)
    a.path("M186 188V81L224 112V188Z", shade(wall, .2))
    a.rect(196, 62, 16, 32, "#A9606C", r=2)
    a.path("M82 118L160 50L238 118L230 126L160 68L90 126Z", "#C2456A")
    a.path("M160 50L238 118L230 126L160 68Z", shade("#C2456A", .2))
    a.circ(204, 46, 6, CREAM, opacity=.35)
    a.circ(212, 34, 8, CREAM, opacity=.25)
    for x, y in ((112, 128), (186, 128), (150, 88)):
        a.path(arch(x - 3, y - 3, 26, 34), mix(wall, "#7A4638", .45))
        a.path(arch(x, y, 20, 28), a.lin((0, "#FFF3C0"), (1, "#FFB45E")))
        a.rect(x + 9, y, 2, 28, mix(wall, "#7A4638", .45))
        a.rect(x - 5, y + 28, 30, 4, CREAM, r=2)
    cat(a, 160, 116, .42, eyes=None, fill=PLUM8)
    a.path(arch(146, 144, 28, 44), "#2A8E96")
    a.circ(168, 168, 2, GOLD_L)
    a.path("M146 188H174L192 220H128Z", a.lin((0, "#FFE3A0", .75), (1, "#FFE3A0", .15)))
    for x, s in ((92, 1), (232, 1.1), (74, .7)):
        bush(a, x, 196, 36 * s, 30 * s, "#3C7A5A", 18, (ROSE, CREAM, GOLD), .9)


advert("rixty_ad_7", sill)
advert("ugc_2", photo)
advert("10dollar2", window)
advert("mondo_condo_ad_02", cottage)


# --- four panels: a scene on the left, paper with words on the right ---

def panel(file, name, text, icon, scene, shift=0):
    w, h, s = 630, 475, 330
    a = Art(0, 0, w, h, 9)
    cut(a, 0, 0, w, h, 12)
    a.rect(0, 0, w, h, PAPER)
    cut(a, 0, 0, s, h)
    scene(a)
    a.close()
    a.rect(s, 0, 3, h, GOLD)
    a.close()
    a.circ(386, 94, 32, PLUM7)
    put(a, icon, 386, 94, 1.3)
    field(a, name, (354, 146, 256, 200), 26, INK, text, 900)
    field(a, name + "_about", (354, 226, 250, 130), 15, "#5E469A", "And a few words about it.", 700)
    field(a, "skip", (430 + shift, 448, 80, 20), 13.5, "#6C52AE", "Not tonight", 700, "middle")
    a.save(UPSELL + file + ".svg")


def gems_scene(a):
    dusk(a, 0, 0, 330, 330)
    stars(a, 0, 0, 330, 170, 34)
    a.rect(0, 316, 330, 160, a.lin((0, "#5A3A8C"), (1, "#2E1F58")))
    a.glow(165, 240, 170, None, GEM_L, .3)
    for x in (46, 284):
        street_lamp(a, x, 360, 170, s=1.15)
    wire(a, -10, 20, 340, 20, 22, 12, (GOLD_L, CORAL_L, GEM_L), 3)
    a.ell(168, 396, 92, 13, INK, opacity=.35)
    chest(a, 165, 396, 1.25)


def chest(a, x, y, s):
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) scale({n(float(s))})")
    a.glow(0, -70, 110, None, GEM_L, .7)
    a.path("M-58 -62Q-62 -104 -40 -108H40Q62 -104 58 -62Z", "#6B3A3A")
    a.path("M-50 -62Q-52 -98 -36 -100H36Q52 -98 50 -62Z", "#3F2236")
    r = random.Random(8)
    for yy, k in ((-88, 3), (-76, 5), (-64, 6)):
        for i in range(k):
            put(a, "gem", round((i - (k - 1) / 2) * 17 + r.uniform(-2, 2), 1), yy, .8, r.choice((-16, -6, 8, 20)))
    a.path("M-62 -60H62L56 0H-56Z", "#A8604A")
    a.path("M30 -60H62L56 0H28Z", shade("#A8604A"))
    for x0 in (-40, 28):
        a.path(f"M{x0} -60H{x0 + 12}L{x0 + 11} 0H{x0 + 1}Z", BRASS)
    a.rect(-64, -64, 128, 10, BRASS, r=4)
    a.rect(-64, -64, 128, 3, BRASS_L, r=1.5)
    a.rect(-11, -58, 22, 22, BRASS_L, r=5)
    a.circ(0, -49, 3.6, PLUM9)
    a.rect(-1.5, -48, 3, 7, PLUM9, r=1)
    for x0, y0, q in ((-46, -116, 8), (40, -124, 6), (8, -134, 9)):
        a.path(sparkle(x0, y0, q), "#EAFFFB")
    a.close()


def friends_scene(a):
    dusk(a, 0, 0, 330, 330)
    stars(a, 0, 0, 330, 170, 34)
    moon(a, 262, 64, 22)
    a.path("M0 320V270Q80 246 160 280T330 262V320Z", "#A04E8C")
    a.rect(0, 312, 330, 170, a.lin((0, "#7A4E93"), (1, "#35245F")))
    a.ell(165, 404, 150, 32, "#9A68AC", opacity=.4)
    street_lamp(a, 166, 384, 236, s=1.5)
    wire(a, -20, 60, 166, 122, 26, 9, (GOLD_L, CORAL_L, GEM_L), 3.2)
    wire(a, 166, 122, 350, 60, 26, 9, (GOLD_L, CORAL_L, GEM_L), 3.2)
    a.ell(92, 424, 30, 7, INK, opacity=.3)
    a.ell(238, 424, 34, 7, INK, opacity=.3)
    person(a, 92, 422, 1.28, 3, "#3A2430", "bun", GOLD, "#46317A", CREAM, arms=((-20, -72, -16, -54), (24, -88, 34, -112)), face="happy", look=2)
    person(a, 236, 422, 1.28, 1, "#C4502E", "short", "#2E8E96", "#35245F", CORAL, arms=((-24, -88, -34, -112), (20, -72, 16, -54)), face="happy", look=-2, hat="cap")
    a.path("M266 392H306V424H266Z", "#C9744A")  # just arrived
    a.path("M294 392H306V424H294Z", shade("#C9744A"))
    a.stroke("M278 392V385H294V392", INK, 3.4)
    a.rect(266, 400, 40, 4, GOLD)


def resident_scene(a):
    dusk(a, 0, 0, 330, 350)
    stars(a, 0, 0, 330, 170, 34)
    a.glow(165, 270, 190, 150, "#FFD09A", .45)
    a.rect(0, 340, 330, 140, a.lin((0, "#46317A"), (1, "#271A4A")))
    wall = "#E5A68E"
    a.rect(52, 150, 226, 214, a.lin((0, "#C98480"), (1, wall)), r=5)
    a.rect(226, 150, 52, 214, shade(wall, .25), r=5)
    a.path("M30 158L165 62L300 158Q302 170 290 170H40Q28 170 30 158Z", PLUM8)
    a.path("M30 158L165 62L300 158L290 162L165 76L40 162Z", PLUM6)
    for x in (76, 214):
        a.path(arch(x - 5, 190, 46, 64), shade(wall, .4))
        a.path(arch(x, 195, 36, 54), a.lin((0, "#FFF0B8"), (1, "#FFB45E")))
        a.rect(x + 17, 195, 2.4, 54, shade(wall, .4))
        a.rect(x - 8, 251, 52, 7, CREAM, r=3)
    cat(a, 232, 252, .72, eyes=GOLD, fill=PLUM8)
    a.path(arch(130, 224, 70, 140), shade(wall, .45))
    a.path(arch(137, 231, 56, 133), "#C2456A")
    a.path(arch(146, 242, 38, 40), a.lin((0, "#FFF0B8"), (1, "#FFB45E")))
    a.circ(184, 312, 4, GOLD)
    a.rect(122, 362, 86, 9, CREAM, r=4)
    a.rect(140, 296, 34, 15, CREAM, r=3)
    a.text(157, 307.5, "YOU", 11, PLUM8, 900)
    a.path("M124 371H206L240 475H90Z", a.lin((0, GLOW, .5), (1, GLOW, .05)))
    bush(a, 70, 384, 74, 60, "#3C7A5A", flowers=(ROSE, CREAM))
    bush(a, 262, 384, 78, 66, "#3C7A5A", flowers=(GOLD, CREAM))


def lamppost_scene(a):
    dusk(a, 0, 0, 330, 360)
    stars(a, 0, 0, 330, 180, 34)
    for x, w, h in ((-10, 70, 90), (64, 52, 60), (226, 54, 70), (280, 66, 100)):
        house(a, x, 372, w, h, "#6A4290", "#4A2F78", ((w / 2 - 12, h - 12), (w / 2 + 6, h - 12)))
    a.rect(0, 356, 330, 120, a.lin((0, "#5A3A8C"), (1, "#2E1F58")))
    a.glow(165, 90, 170)
    a.rect(150, 124, 30, 306, PLUM9, r=6)
    a.rect(154, 124, 6, 306, PLUM6, r=3)
    a.path("M128 446L140 416H190L202 446Z", PLUM9)
    a.path("M128 56H202L188 124H142Z", a.lin((0, "#FFF9DE"), (1, GOLD)))
    a.path("M120 60L165 22L210 60Z", PLUM9)
    a.rect(134, 120, 62, 10, PLUM9, r=4)
    a.rect(163, 58, 4, 62, "#D98A1E", opacity=.5)
    lamppost_note(a, 128, 178, 74, 56, -7, "#FFF6E2", 4, GEM_D)
    lamppost_note(a, 206, 206, 70, 50, 6, "#FFE0E6", 3, GOLD_D)
    lamppost_note(a, 138, 262, 66, 50, 4, "#DDF7F2", 3)
    lamppost_note(a, 196, 290, 74, 60, -5, "#FFF0C2", 4, GEM_D)
    cat(a, 262, 440, 1.3)


panel("get_gems", "getgems", "Gems, by the chest.", "gem", gems_scene)
panel("invite_friends", "invite", "A bench is longer with two.", "add-friend", friends_scene)
panel("become_resident", "become", "Stay a little longer.", "key", resident_scene)
panel("facebook", "getmore", "The lamp post has news.", "comment", lamppost_scene, 38)


# --- the wishing fountain ---

def coin_pile():
    a = Art(0, 0, 120, 120, 3)
    a.rect(0, 0, 120, 120, "#FFFFFF", fill_opacity=0)
    a.ell(60, 104, 56, 13, "#123A5A", opacity=.45)
    r = a.r
    rows = ((102, 7, 15), (94, 6, 14), (86, 5, 13), (78, 3, 12))
    for y, k, step in rows:
        for i in range(k):
            x = 60 + (i - (k - 1) / 2) * step + r.uniform(-1.5, 1.5)
            yy = y + r.uniform(-1.5, 1.5)
            a.ell(round(x, 1), round(yy + 2.6, 1), 11.5, 5.2, "#A8691F")
            a.ell(round(x, 1), round(yy, 1), 11.5, 5.2, r.choice((GOLD, "#F7B53A", "#FFD05E")))
            a.ell(round(x, 1), round(yy, 1), 7.5, 3, GOLD_L, opacity=.65)
    for x, y in ((34, 96), (78, 90), (58, 80), (92, 100)):
        a.ell(x, y, 3.4, 1.2, "#E8FFFB", opacity=.9)

    def spin(k):
        def draw(b):
            w = abs(math.cos(math.pi * k / 6)) * 12 + 2
            b.ell(62, 73, 9, 2.4, "#8A4F1A", opacity=.5)
            b.ell(63.5 if k else 62, 58, w, 14, "#A8691F")
            b.ell(62, 58, w, 14, GOLD)
            if w > 5:
                b.ell(62, 58, w * .7, 10, GOLD_L)
                b.ell(62, 58, w * .56, 8.2, GOLD)
            if k == 0:
                b.stroke("M58.500 53.500L62 62L65.500 53.500", GOLD_D, 2.6)
            b.path(sparkle(62 + w * .6, 48, 4 if k % 2 else 5.5), "#FFFFFF")
        return draw
    clip(a, "spinning", 24, [(1 + 4 * k, None, spin(k)) for k in range(6)])
    a.save("content/i/world/districts/soho/coin_pile.svg")


coin_pile()
