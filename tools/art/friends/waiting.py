"""Pages that wait for something: what could be there, on an evening in town."""
from art.shared.scenes import *

W, H, FLOOR, ZOOM = 420, 190, 140, 1.2


def street(a):
    night_street(a, W, H, FLOOR)


def promenade(a):
    dusk(a, 0, 0, W, 116)
    stars(a, 8, 6, W - 16, 52, 34)
    moon(a, 352, 32, 12)
    a.path("M0 108Q40 88 92 100T170 112V116H0Z", "#7A3F88")
    a.path("M52 52L240 26V66Z", a.lin((0, "#FFF0C0", .42), (1, "#FFF0C0", 0), across=True))
    a.path("M44 100L48 58H58L62 100Z", CREAM)
    a.path("M46 78L47 68H59L60 78Z", CORAL)
    a.rect(47, 47, 12, 11, GLOW, r=2)
    a.path("M44 48L53 39L62 48Z", PLUM8)
    a.rect(0, 112, W, 32, a.lin((0, "#F09C7C"), (.3, "#B75C86"), (1, "#5A3684")))
    for _ in range(34):
        a.rect(round(a.r.uniform(0, W)), round(a.r.uniform(115, 138)), round(a.r.uniform(8, 26)), 1.2, "#FFE3B4", r=.6, opacity=round(a.r.uniform(.25, .65), 2))
    a.rect(0, FLOOR, W, H - FLOOR, a.lin((0, "#7A4E86"), (1, "#3C2766")))
    for x in range(14, W, 56):
        a.rect(x, 118, 4, 24, PLUM8, r=2)
    a.rect(0, 120, W, 3.4, PLUM8, r=1.7)
    a.rect(0, 130, W, 2, PLUM8)
    a.ell(W / 2 - 20, FLOOR + 32, 150, 16, a.rad((0, GLOW, .45), (1, GLOW, 0)))


def parlour(a):
    a.rect(0, 0, W, H, a.lin((0, "#4A2F78"), (1, "#6B3F7E")))
    for x in range(0, W, 28):
        a.rect(x, 0, 14, FLOOR + 8, "#FFFFFF", opacity=.035)
    a.rect(0, FLOOR + 6, W, 6, "#8A5A78", r=2)
    a.rect(0, FLOOR + 12, W, H, a.lin((0, "#6A3F62"), (1, "#43284F")))


def free_seat(a):
    """A bench under a lamp. The cat has left room."""
    street_lamp(a, 150, 178, 122, s=.9)
    a.ell(232, 178, 70, 5, INK, opacity=.3)
    for x in (184, 276):
        a.rect(x, 146, 6, 33, WOOD_D, r=1)
    a.rect(172, 114, 122, 9, WOOD, r=4)
    a.rect(172, 127, 122, 9, shade(WOOD, .12), r=4)
    a.rect(169, 142, 128, 8, WOOD, r=4)
    cat(a, 268, 142, .9)


def asking(a):
    """Somebody under a lamp with a question for whoever comes by."""
    street_lamp(a, 164, 176, 118, s=.85)
    a.ell(224, 177, 26, 4.500, INK, opacity=.3)
    person(a, 222, 174, .86, skin=2, hair="#8A3F2C", cut_="short", top=GEM_D, arms=((-17, -70, -14, -52), (20, -84, 22, -108)))
    a.glow(222, 44, 40)
    a.circ(222, 44, 13, GOLD)
    a.rect(220, 35.500, 4, 10.500, INK, r=2)
    a.circ(222, 50.500, 2.500, INK)


def blank_note(a):
    """A board with one clean sheet, and a pencil that waits on its string."""
    street_lamp(a, 118, 176, 112, s=.8)
    a.ell(212, 178, 72, 5, INK, opacity=.3)
    for x in (160, 258):
        a.rect(x, 60, 7, 118, WOOD_D, r=2)
    a.path("M138 62L212 42L287 62V68H138Z", CORAL)
    a.rect(144, 66, 137, 86, WOOD, r=6)
    a.rect(151, 73, 123, 72, "#5E469A", r=4)
    lamppost_note(a, 205, 80, 56, 56, -4, PAPER, pin=CORAL)
    a.stroke("M256 76Q264 100 256 122", CREAM, 1.6)
    a.path("M253 120H259V138L256 145L253 138Z", GOLD)
    a.path("M253 138H259L256 145Z", INK)


def bare_stall(a):
    """A stall with its cloth laid, a hat on it, and nothing yet on the other side."""
    a.ell(210, 178, 86, 5, INK, opacity=.3)
    for x in (140, 274):
        a.rect(x, 66, 6, 112, WOOD_D, r=1)
    a.rect(146, 84, 128, 46, a.lin((0, "#FFD98E", .5), (1, "#FFB56A", .15)))
    strip(a, 128, 50, 164, 28, (CORAL, CREAM) * 5, scallop=8)
    a.rect(128, 45, 164, 7, CORAL_D, r=3)
    a.rect(134, 126, 152, 10, WOOD, r=4)
    a.path("M142 136H278V168Q210 178 142 168Z", "#5E469A")
    a.path("M160 126Q160 102 177 102T194 126Z", GEM_D)
    a.rect(152, 121, 50, 6, GEM, r=3)
    a.ell(236, 125, 20, 3.600, INK, opacity=.28)


def gem_lift(a):
    """It waits on the ground floor: the higher, the better the prizes."""
    a.ell(206, 178, 96, 6, INK, opacity=.3)
    for x in (164, 244):
        a.rect(x, 20, 6, 158, BRASS_D, r=2)
        a.rect(x, 20, 2, 158, BRASS_L, r=1)
    a.rect(156, 14, 102, 9, BRASS, r=4)
    a.stroke("M207 23V114", BRASS_L, 1.6)
    for y in (66, 108):
        a.rect(164, y, 86, 3, BRASS_D)
    for y, art in ((44, "crown"), (88, "gift")):
        a.glow(207, y, 34)
        put(a, art, 207, y, .95)
    a.rect(174, 114, 66, 62, "#5E469A", r=6)
    a.rect(180, 122, 54, 34, "#35245F", r=4)
    a.rect(174, 156, 66, 20, "#6C52AE", r=4)
    person(a, 122, 178, .78, skin=3, hair="#2A1B2E", cut_="curls", top=CORAL, skirt=GOLD, face="happy", arms=((-17, -70, -14, -52), (20, -78, 27, -70)))
    put(a, "gem", 146, 122, .6)
    person(a, 296, 178, .78, skin=1, hair="#B5532E", top=GEM_D, flip=True, face="happy", arms=((-17, -70, -14, -52), (20, -78, 27, -70)))
    put(a, "gem", 272, 122, .6)
    cat(a, 352, 178, .9)


def bare_frames(a):
    """Frames on the wall. In one hangs the evening, the others are still free."""
    for x, y, w, h, hung in ((60, 50, 66, 56, False), (150, 34, 112, 84, True), (288, 46, 72, 64, False)):
        a.stroke(f"M{x + 8} {y}L{x + w / 2} {y - 24}L{x + w - 8} {y}", BRASS_D, 1.8)
        a.circ(x + w / 2, y - 24, 3, BRASS_L)
        a.rect(x + 3, y + 5, w, h, INK, r=5, opacity=.25)
        a.rect(x, y, w, h, BRASS if hung else WOOD, r=5)
        if not hung:
            a.rect(x + 7, y + 7, w - 14, h - 14, "#35245F", r=2)
            continue
        cut(a, x + 8, y + 8, w - 16, h - 16)
        dusk(a, x + 8, y + 8, w - 16, h - 16)
        stars(a, x + 12, y + 10, w - 24, 26, 14)
        a.path(f"M{x} {y + h}V{y + 60}Q{x + 30} {y + 46} {x + 56} {y + 60}T{x + w} {y + 56}V{y + h}Z", INK, opacity=.7)
        a.close()
    a.ell(376, 178, 20, 4, INK, opacity=.3)
    a.rect(374, 74, 4, 104, PLUM9, r=2)
    a.rect(360, 174, 32, 5, PLUM9, r=2.5)
    a.glow(376, 72, 96)
    a.path("M362 48H390L402 82H350Z", a.lin((0, "#FFF3C8"), (1, GOLD)))
    a.ell(214, 181, 60, 6, "#A3203C", opacity=.7)
    cat(a, 206, 181, 1.050)


L = Lib("waiting.svg", 960, "#5B4590", CREAM)
for place in (street, promenade, parlour):
    L.symbol(place.__name__, (0, 0, W, H), place, index=False)
for name, place, draw in (("Friends", promenade, free_seat), ("Challenges", street, asking), ("Comments", street, blank_note), ("Trades", street, bare_stall), ("GemLift", street, gem_lift),
                          ("Album", parlour, bare_frames)):
    def scene(a):
        a.open(transform=f"scale({ZOOM})")
        cut(a, 0, 0, W, H, 12)
        a.use(place.__name__)
        draw(a)
        a.close()
        a.close()
    L.symbol(name + "_Empty", (0, 0, W * ZOOM, H * ZOOM), scene)
L.save()
