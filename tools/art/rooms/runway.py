"""Draws the runway: the hall behind the Red Yawn's curtain, seen from the stalls. x counts from the left edge, as in the plan."""
import subprocess

from art.rooms.common import *

ROOM = "world/runway/"
W, H, EDGE = 990, 658, 418
LIFTS = 309, 681


def folds(a, x0, x1, y0, y1, c, step, seed=0):
    """Long folds of heavy cloth, quiet enough to stand before."""
    a.rect(x0, y0, x1 - x0, y1 - y0, a.lin((0, shade(c, .5)), (.55, c), (1, lit(c, .12))))
    x, k = x0, seed
    while x < x1 - 4:
        w = min(x1 - x, step * (1, .8, 1.2, .9, 1.1)[k % 5])
        a.rect(x, y0, w * .42, y1 - y0, "#2A1040", opacity=.17)
        a.rect(x + w * .62, y0, w * .16, y1 - y0, "#FFB0A0", opacity=.07)
        x += w
        k += 1


def sign(a):
    """Hangs there empty: title, rules and countdown go on it."""
    for x in (420, 570):
        a.stroke(f"M{x} 0V176", "#1C1338", 3)
        a.stroke(f"M{x} 0V176", GOLD_D, 1, opacity=.6)
    a.glow(495, 258, 190, 130, "#FF9A6A", .34)
    a.rect(378, 172, 234, 178, "#5E1E46", r=15)
    a.rect(378, 168, 234, 178, "#E8604F", r=15)
    a.rect(388, 178, 214, 158, "#271A4A", r=8)
    a.rect(391, 181, 208, 152, a.lin((0, "#35245F"), (1, "#271A4A")), r=6)
    dots = [(388 + 214 * k / 14, y) for k in range(15) for y in (173, 341)] + [(x, 173 + 168 * k / 11) for k in range(1, 11) for x in (383, 607)]
    for i, (x, y) in enumerate(dots):
        a.circ(x, y, 2.9, "#FFF7DA" if i % 4 < 2 else "#FFCF6A")


def stage(a):
    a.path("M118 346H872L990 412V420H0V412Z", a.lin((0, "#7A3F5C"), (.5, "#A5606A"), (1, "#C98274")))
    d = "".join(f"M{495 + (x - 495) * .80:.0f} 346L{x} 420" for x in range(-40, 1040, 62))
    a.stroke(d, "#4A2148", 1.6, opacity=.34)
    for x in LIFTS:
        a.glow(x, 398, 150, 30, "#FFE3A0", .5)
        a.ell(x, 408, 69, 11.5, "#5E1E46", opacity=.6)
        a.ell(x, 406.500, 65, 10.5, GOLD)
        a.ell(x, 406, 60, 9, a.rad((0, "#FFF6D6"), (.7, "#FFD79A"), (1, "#E9A070")))
        a.ell(x, 406, 40, 5.6, "none", stroke="#C9764A", stroke_width=1.4, opacity=.6)


def hall(a, gallery=False):
    a.rect(0, 0, W, H, a.lin((0, "#24123F"), (.5, "#3A1D52"), (1, "#2A1A4C")))
    if gallery:
        a.rect(0, 40, W, 330, a.lin((0, "#4A2A5C"), (1, "#8A4A66")))
        for x in range(20, W, 46):      # paper on the walls
            for y in range(74, 340, 40):
                a.path(sparkle(x + 23 * (y // 40 % 2), y, 5), "#FFD9B0", opacity=.07)
        a.rect(0, 338, W, 10, "#C9866C")
        a.rect(0, 346, W, 4, "#5E2F4A")
    else:
        folds(a, 100, 890, 40, 348, "#8A2C54", 54)
        a.glow(495, 300, 420, 120, "#FFAF78", .34)
        for x in LIFTS:
            a.glow(x, 330, 130, 120, "#FFCF9A", .24)
    stage(a)
    if gallery:
        for x in (226, 767):
            a.glow(x, 236, 270, 190, "#FFC98A", .34)
            a.rect(x - 186, 99, 372, 287, "#1C1030", r=5, opacity=.5)
            a.rect(x - 184, 97, 368, 287, GOLD_D, r=4)
            a.rect(x - 184, 97, 368, 3, GOLD_L, r=1.5)
            a.rect(x - 180, 105, 360, 275, "#1F1436")
            a.path(f"M{x - 60} 105H{x + 60}L{x + 150} 380H{x - 150}Z", "#FFE3B0", opacity=.045)
            a.rect(x - 3, 76, 6, 18, GOLD_D)
            a.rect(x - 62, 88, 124, 9, GOLD, r=4)
            a.rect(x - 58, 96, 116, 4, "#FFF6D6", r=2)
    else:
        # Curtains, drawn to the sides. The left one is dark and calm: buttons lie on it.
        a.path("M0 40H196Q190 210 104 300Q150 366 132 420H0Z", a.lin((0, "#3F1636"), (.6, "#6A1F44"), (1, "#7A2448")))
        a.path("M196 40Q190 210 104 300L92 290Q166 200 172 40ZM104 300Q150 366 132 420H116Q130 366 92 306Z", "#A83A5C", opacity=.5)
        for x0, x1 in ((26, 18), (62, 44), (98, 64), (134, 82)):
            a.stroke(f"M{x0} 40Q{x0 + 4} 200 {x1} 296Q{x1 + 6} 360 {x1 + 4} 420", "#2A0E2C", 7, opacity=.22)
        a.path("M990 40H812Q818 210 892 300Q850 366 866 420H990Z", a.lin((0, "#4A1A3E"), (.6, "#8F2850"), (1, "#A8325A")))
        a.path("M812 40Q818 210 892 300L904 290Q838 200 836 40ZM892 300Q850 366 866 420H880Q868 366 904 306Z", "#D9567A", opacity=.5)
        for x0, x1 in ((852, 912), (884, 930), (914, 946)):
            a.stroke(f"M{x0} 40Q{x0 + 2} 200 {x1} 296Q{x1 - 6} 360 {x1 - 4} 420", "#3A1030", 7, opacity=.22)
        for x, s in ((102, 1), (894, -1)):
            a.stroke(f"M{x - 102 * s} 290Q{x - 40 * s} 318 {x + 4 * s} 300", GOLD_D, 7)
            a.stroke(f"M{x - 102 * s} 288Q{x - 40 * s} 316 {x + 4 * s} 298", GOLD_L, 2)
            a.path(f"M{x - 2 * s} 302l{-6 * s} 30h{13 * s}Z", GOLD)
    sign(a)
    if not gallery:
        balcony(a)
    else:    # she moves with the pictures
        a.open(transform="translate(905 97)")
        cat(a, 0, 0, .7, -1, "#2A1F45")
        a.close()
    # The valance, with a fringe of gold.
    a.rect(0, 0, W, 44, a.lin((0, "#5A1A3C"), (1, "#A83256")))
    d = "M0 40" + "".join(f"q{W / 18:.1f} 26 {W / 9:.1f} 0" for _ in range(9))
    a.path(d + "V30H0Z", "#A83256")
    a.stroke(d, GOLD_D, 5)
    a.stroke(d, GOLD_L, 1.4)
    for k in range(1, 9):
        a.circ(W * k / 9, 42, 5, GOLD)
    for k in range(27):     # a string of lamps follows it
        t = (k % 3 + .5) / 3
        x, y = W / 9 * (k // 3 + t), 45 + 52 * t * (1 - t)
        a.glow(x, y + 4, 13, None, GLOW, .6)
        a.ell(x, y + 4, 2.6, 3.4, "#FFF6D6")
    # Below the stage it is dark: the stalls.
    a.rect(0, 419, W, H - 419, a.lin((0, "#2C1A4C"), (.4, "#33205A"), (1, "#231540")))
    for y, op in ((470, .12), (520, .1), (574, .09), (630, .08)):
        a.rect(0, y, W, 1.6, "#C7A6FF", opacity=op)
    a.path("M455 450H535L590 658H400Z", "#6A1F44", opacity=.4)
    a.glow(495, 452, 560, 60, "#E88A7A", .22)
    for x in LIFTS:
        a.glow(x, 452, 170, 40, "#FFB98A", .2)


def balcony(a):
    """Where the judge sits. She has given ten points once, to a fishmonger."""
    a.path("M858 60H990V214H858Z", a.lin((0, "#2A1236"), (1, "#5E2440")))
    a.path("M850 58Q924 34 990 52V76Q924 56 858 80Z", GOLD_D)
    a.path("M850 58Q924 34 990 52V57Q924 40 850 64Z", GOLD_L)
    a.path("M858 78Q896 62 900 70Q892 150 862 190V214H858ZM990 74Q962 62 958 70Q966 150 986 190H990Z", "#8F2850")
    a.glow(930, 130, 74, 70, GLOW, .5)
    a.open(transform="translate(936 188)")
    cat(a, 0, 6, 1.15, -1, "#30244E")
    a.stroke("M-16 -8L-26 -34", "#30244E", 6)
    a.close()
    a.stroke("M908 156V134", "#C98F5A", 3)
    a.rect(891, 104, 34, 32, "#FFF4DF", r=5)
    a.text(908, 128, "8", 22, "#A81C46", 900)
    a.path("M846 186Q918 204 990 194V236Q912 246 852 224Z", a.lin((0, "#C93B57"), (1, "#7A2048")))
    a.path("M842 180Q918 198 990 188V197Q918 207 844 190Z", GOLD)
    a.path("M852 224Q912 246 990 236V242Q912 252 854 231Z", GOLD_D)
    for x, y in ((876, 212), (912, 218), (948, 218), (982, 215)):
        a.path(sparkle(x, y, 7), GOLD_L)


def wall(a):
    """What goes on beside the stage: a gilded pillar, then boxes over a panelled wall. Somebody always sits there."""
    far = 700
    a.rect(0, 0, far, H, a.lin((0, "#3A1D4E"), (.3, "#5A2A58"), (.62, "#4A2454"), (1, "#231540")))
    for x in range(60, far, 46):
        for y in range(74, 410, 40):
            a.path(sparkle(x + 23 * (y // 40 % 2), y, 5), "#FFD9B0", opacity=.07)
    for k, x in enumerate((150, 380, 610)):
        a.glow(x, 140, 120, 90, GLOW, .3)
        a.path(f"M{x - 72} 196V104Q{x - 66} 62 {x} 60Q{x + 66} 62 {x + 72} 104V196Z", GOLD_D)
        a.path(f"M{x - 65} 196V106Q{x - 60} 69 {x} 67Q{x + 60} 69 {x + 65} 106V196Z", a.lin((0, "#2A1236"), (1, "#7A3448")))
        a.glow(x, 132, 60, 60, GLOW, .5)
        for dx, size in ((-22, 1), (20, .9)) if k != 1 else ((4, 1.05),):
            a.path(f"M{x + dx - 19 * size:.0f} 196Q{x + dx - 18 * size:.0f} {168 - 4 * size:.0f} {x + dx} {166 - 4 * size:.0f}T{x + dx + 19 * size:.0f} 196Z", "#30244E")
            a.circ(x + dx, round(154 - 6 * size), round(12 * size), "#30244E")
        for t in (-1, 1):
            a.path(f"M{x + 65 * t} 84Q{x + 34 * t} 66 {x + 30 * t} 74Q{x + 36 * t} 150 {x + 65 * t} 186Z", "#8F2850")
        a.path(f"M{x - 80} 188Q{x} 204 {x + 80} 188L{x + 74} 228Q{x} 246 {x - 74} 228Z", a.lin((0, "#C93B57"), (1, "#7A2048")))
        a.path(f"M{x - 84} 182Q{x} 198 {x + 84} 182V190Q{x} 207 {x - 84} 190Z", GOLD)
        a.path(f"M{x - 75} 226Q{x} 244 {x + 75} 226V232Q{x} 250 {x - 75} 232Z", GOLD_D)
        for dx in (-48, -16, 16, 48):
            a.path(sparkle(x + dx, 217 - abs(dx) // 16, 6), GOLD_L)
        a.rect(x - 72, 276, 144, 122, "#2A1040", r=4, opacity=.22)        # a lamp on its panel
        a.rect(x - 68, 280, 136, 114, "none", r=3, stroke=GOLD_D, stroke_width=1.6, opacity=.5)
        a.glow(x, 322, 74, 64, GLOW, .6)
        a.path(f"M{x - 3} 330h6l3 24h-12Z", GOLD_D)
        a.path(f"M{x - 13} 308H{x + 13}L{x + 8} 332H{x - 8}Z", "#FFF0C0")
        a.rect(x - 72, 474, 144, 150, "#1C1033", r=4, opacity=.3)
        a.rect(x - 68, 478, 136, 142, "none", r=3, stroke="#C7A6FF", stroke_width=1.4, opacity=.14)
    a.rect(0, 416, far, 35, a.lin((0, "#8F2850"), (1, "#4A1A3E")))          # as high as the edge of the stage
    a.rect(0, 416, far, 6, GOLD_D)
    a.rect(0, 446, far, 5, GOLD_D)
    for x in (0, 253, 483):
        w = 24 if x else 44
        a.rect(x, 40, w, H - 40, a.lin((0, "#5A1A3C"), (.35, "#A83A5C"), (1, "#4A1A3E"), across=True))
        for k in range(1, w // 11):
            a.rect(x + 11 * k - 1, 84, 2.400, H - 84, "#2A0E2C", opacity=.3)
        a.rect(x - 3 * (x > 0), 60, w + 3 + 3 * (x > 0), 18, a.lin((0, GOLD_L), (1, GOLD_D)), r=4)
        a.rect(x, 78, w, 5, GOLD_D)
        a.rect(x - 3 * (x > 0), 412, w + 3 + 3 * (x > 0), 42, a.lin((0, GOLD), (1, GOLD_D)), r=4)
        a.rect(x, 424, w, 18, "#6A1F44", r=2)
    a.circ(8, 290, 7, GOLD)                                                # holds the curtain
    a.circ(8, 289, 3, GOLD_L)
    a.rect(0, 0, far, 44, a.lin((0, "#5A1A3C"), (1, "#A83256")))
    a.rect(0, 40, far, 6, GOLD_D)
    a.rect(0, 40, far, 2, GOLD_L)


def edge():
    """The front of the stage. What rises through the lifts comes from behind it."""
    a = Art(0, 0, W, 470, 3)
    a.rect(0, 418, W, 30, a.lin((0, "#8F2850"), (1, "#4A1A3E")))
    a.rect(0, 416, W, 6, GOLD)
    a.rect(0, 416, W, 2, GOLD_L)
    a.rect(0, 421, W, 3, "#5E1E46", opacity=.6)
    a.rect(0, 446, W, 5, GOLD_D)
    for x in range(33, W, 66):     # shells hold the footlights
        if abs(x - 495) > 10:
            a.glow(x, 421, 30, 16, GLOW, .55)
            a.path(f"M{x - 12} 436Q{x - 12} 423 {x} 423T{x + 12} 436Z", "#FFE0B8")
            a.stroke(f"M{x - 5} 435L{x - 3} 426M{x} 435V425M{x + 5} 435L{x + 3} 426", "#C9866C", 1.4)
            a.rect(x - 13, 434, 26, 4, GOLD_D, r=2)
    a.circ(495, 433, 11, GOLD)
    a.ell(495, 435, 3.6, 4.6, "#6A1F44")          # a small yawn, as over the door
    a.stroke("M488 430q2.500 2 5 0M497 430q2.500 2 5 0", "#6A1F44", 1.5)
    a.save(ROOM + "25-stage-edge.svg")


def exit_():
    """Back to the street. (0, 0): the foot of its near post."""
    a = Art(-50, -186, 54, 196, 3)
    a.path("M-44 -160L4 -172V4L-44 -8Z", GOLD_D)
    a.path("M-39 -154L4 -165V2L-39 -9Z", a.lin((0, "#45297A"), (.55, "#C4627E"), (1, "#FFB07C")))
    a.path("M-39 -60Q-24 -78 4 -74V2L-39 -9Z", "#7A4080")
    for x, y in ((-28, -48), (-16, -56), (-6, -44), (-22, -34), (-10, -28)):
        a.glow(x, y, 8, None, GLOW, .9)
        a.rect(x - 1.500, y - 2, 3, 4, "#FFF0C0")
    a.path("M-39 -154L-27 -157V-6L-39 -9Z", "#A83256")
    a.circ(-30, -76, 2, GOLD_L)
    a.glow(-20, -172, 44, None, "#8FE3A6", .85)
    a.rect(-38, -184, 36, 18, "#1F5A40", r=6)
    a.circ(-20, -175, 5.6, "#C8FFD6")
    a.save(ROOM + "16-exit.svg")


def moths():
    """Three of them, round the lamp over the judge. Nothing else moves."""
    a = Art(-60, -60, 120, 120, 3)
    a.stroke("M0 -44V-8", INK, 2)
    a.glow(0, 2, 56, None, GLOW, .75)
    a.path("M-9 -7H9L6 12H-6Z", "#FFE9A8")
    a.path("M-12 -6Q0 -22 12 -6Z", "#2C1D4E")
    a.rect(-7, 11, 14, 4, "#2C1D4E", r=2)
    ways = ((20, 12, 0, .2, 1), (16, 18, 2.2, -.5, -1), (25, 9, 4.1, .5, 1))

    def at(step):
        for k, (rx, ry, start, lean, turn) in enumerate(ways):
            t = start + turn * math.tau * step / 12
            x, y = rx * math.cos(t), ry * math.sin(t)
            x, y = x * math.cos(lean) - y * math.sin(lean), x * math.sin(lean) + y * math.cos(lean) + 2
            a.open(id=f"moth{k}", transform=f"translate({x:.1f} {y:.1f}) rotate({(22, -18)[step % 2]})")
            a.path("M0 0Q-6 -6 -7 -1Q-6 3 0 0ZM0 0Q6 -6 7 -1Q6 3 0 0Z", ("#FFF4DF", "#FFD9C0", "#E3D2FF")[k])
            a.circ(0, 0, 1.1, "#8A5A6C")
            a.close()

    keyframes(a, "moths", 144, [(1 + 12 * s, lambda s=s: at(s), "linear") for s in range(12)] + [(144, lambda: at(12))])
    a.save(ROOM + "12-moths.svg")


def icon():
    """For lists of places: 90 x 50."""
    a = Art(0, 0, 90, 50, 3)
    a.open(clip_path=a.clip("M7 0H83Q90 0 90 7V43Q90 50 83 50H7Q0 50 0 43V7Q0 0 7 0Z"))
    a.rect(0, 0, 90, 50, a.lin((0, "#5A1A3C"), (.7, "#A83A5C"), (1, "#D9706A")))
    for x in range(4, 90, 11):
        a.rect(x, 0, 4, 36, "#2A1040", opacity=.2)
    a.rect(0, 36, 90, 14, "#2C1A4C")
    a.path("M8 32H82L90 37V39H0V37Z", "#D98A74")
    a.path("M45 -6L26 35H64Z", "#FFF0C0", opacity=.5)
    a.ell(45, 35, 19, 3.4, "#FFE9A8")
    a.path("M38 20Q45 16 52 20L50 27L55 34H35L40 27Z", CORAL)
    a.circ(45, 13, 4.6, "#8A4A3C")
    a.path("M0 0H17Q16 18 6 26Q12 32 10 37H0ZM90 0H73Q74 18 84 26Q78 32 80 37H90Z", "#7A2048")
    a.stroke("M0 25Q5 28 8 26M90 25Q85 28 82 26", GOLD, 2)
    for x in range(5, 90, 10):
        a.circ(x, 40.500, 1.7, GOLD_L)
    a.close()
    a.save(ROOM + "icon.svg")


def photo():
    """The same hall hung as a gallery, as the picture that the contest puts up."""
    a = Art(0, 0, W, H, 5)
    hall(a, True)
    file = files.where(ROOM + "backdrop_photo.svg")
    a.save(ROOM + "backdrop_photo.svg")
    png = subprocess.run(["rsvg-convert", "-w", str(2 * W), file], check=True, capture_output=True).stdout
    subprocess.run(["convert", "png:-", "-resize", f"{W}x{H}!", "-strip", "-quality", "88", "-sampling-factor", "1x1", str(file.with_suffix(".jpg"))], input=png, check=True)
    file.unlink()


def layout():
    def screen(name, file, layer, x=0, y=0, **more):
        return {"name": name, **({"file": file} if file else {}), "layer": layer, "coords": "screen", "x": x, "y": y, **more}

    empty = "empty.svg"
    Art(0, 0, 1, 1).save(ROOM + empty)
    middle = W // 2
    write("runway", {
        "note": "x, y of assets are pixels of the room's picture; person and audience have the room's own lengths, under the camera of view. Who stands in the audience is seen from behind.",
        "width": W, "height": H, "view": {"x": 0, "y": -688, "z": 751, "focalY": 433, "focalLength": 411},
        "ambience": "theatre", "effects": {"spotlight": "/i/audio/world/spotlight.mp3"},
        "assets": [screen("back", "10-hall.svg", 10), screen("exit", "16-exit.svg", 16, 988, 418, cursor="hand"), screen("moths", "12-moths.svg", 12, 858, 106, stopFrame=0),
                   screen("contestant1", empty, 20, middle), screen("contestant2", empty, 20, middle), screen("edge", "25-stage-edge.svg", 25), screen("beside", "30-beside.svg", 30),
                   screen("mask2", empty, 50, middle, depth=1500, scale=1), screen("mask1", empty, 51, middle)],
        "person": {"x": 0, "y": 1300, "z": 0, "angle": 180},
        "audience": [[s * x, y] for y, xs in ((1300, (460, 920, 1380, 1840)), (1700, (276, 828, 1380, 1932))) for x in xs for s in (-1, 1)],
        "doors": [{"name": "exit", "to": "districts/soho/exterior"}],
        "modules": [{"key": "catwalk", "layer": 40}],
        "xml": ['<Characters walk="false" names="false" />', '<Throw back="2200" />'],
        "sounds": ["murmurs", "a piano behind the curtain"]})


def draw():
    a = Art(0, 0, W, H, 5)
    hall(a)
    a.save(ROOM + "10-hall.svg")
    edge()
    ends("runway", wall)
    exit_()
    moths()
    icon()
    photo()
    layout()
