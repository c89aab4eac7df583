"""Small evening scenes for pictures: surfaces, lamps, somebody who stands there, a cat, houses, notes."""
import subprocess

from art.shared import files, icons
from art.shared.symbols import *

WOOD, WOOD_D = "#A8694A", "#7A4638"
BRASS, BRASS_L, BRASS_D = "#E3A63C", "#FFDF91", "#A8691F"
SKIN = ("#FFE0C7", "#F6C6A0", "#EFB790", "#C68657", "#87532F", "#5A3626")


# --- surfaces ---

def cut(a, x, y, w, h, r=0):
    """Opens a group that shows nothing outside this box."""
    a.open(clip_path=a.clip(icons.box(x, y, w, h, r)))


def dusk(a, x, y, w, h, r=0):
    a.rect(x, y, w, h, a.lin((0, "#1E1648"), (.36, "#45297A"), (.64, "#8A3F8C"), (.86, "#DD6B7C"), (1, "#FFB07C")), r=r)


def night(a, x, y, w, h, r=0):
    a.rect(x, y, w, h, a.lin((0, "#1B1340"), (1, "#3A2468")), r=r)


def stars(a, x, y, w, h, count, top=.8):
    for _ in range(count):
        a.circ(round(x + a.r.uniform(0, w), 1), round(y + h * a.r.random() ** 1.4, 1), a.r.choice((.8, 1.1, 1.5)), CREAM, opacity=round(a.r.uniform(.35, top), 2))


def moon(a, x, y, r, turn=-28, glow=True):
    """A crescent."""
    if glow:
        a.glow(x, y, round(r * 3.2), None, CREAM, .3)
    a.path(f"M0 {n(-float(r))}A{r} {r} 0 1 1 0 {r}A{r * 1.14:.1f} {r * 1.14:.1f} 0 0 0 0 {n(-float(r))}Z", CREAM, transform=f"translate({x} {y}) rotate({turn})")


def key(a, w, h, c, state="up", r=11):
    """A key on its lip, from (0, 0)."""
    q = {"up": c, "over": tone(c, .2), "down": mix(tone(c, -.06), DUSK, .14), "disabled": "#B3A7CE", "selected": c}[state]
    d = 2 if state == "down" else 0
    a.rect(0, 0, w, h, mix(tone(q, -.4), DUSK, .25), r=r)
    a.rect(0, d, w, h - 4 - d / 2, a.lin((0, mix(q, "#FFFFFF", .17)), (.5, q)), r=r)
    if state != "down":
        a.rect(8, 1.5, w - 16, 1.6, "#FFFFFF", r=.8, opacity=.45)
    if state == "over":
        a.rect(1, 1, w - 2, h - 6, "none", r=r - 1, stroke="#FFF8E6", stroke_width=1.6, opacity=.85)


def plate(a, x, y, w, h, r=14, edge=GOLD, fill=None, width=1.6):
    """Plum with a thin edge."""
    a.rect(x, y, w, h, edge, r=r)
    a.rect(x + width, y + width, w - 2 * width, h - 2 * width, fill or a.lin((0, PLUM8), (1, PLUM9)), r=r - width)


# --- lamps ---

def wire(a, x0, y0, x1, y1, sag, count, colours=("#FFF0C0",), r=2.6, line=INK, glow=True, width=1.2):
    """A string of bulbs between two points."""
    cx, cy = (x0 + x1) / 2, (y0 + y1) / 2 + 2 * sag
    a.stroke(f"M{n(x0)} {n(y0)}Q{cx:.0f} {cy:.0f} {n(x1)} {n(y1)}", line, width)
    for k in range(1, count):
        t = k / count
        x, y = (1 - t) ** 2 * x0 + 2 * t * (1 - t) * cx + t * t * x1, (1 - t) ** 2 * y0 + 2 * t * (1 - t) * cy + t * t * y1
        c = colours[k % len(colours)]
        if glow:
            a.glow(round(x), round(y + r * 1.6), round(r * 4.5), None, c, .5)
        a.rect(round(x - r * .5, 1), round(y - r * .3, 1), round(r, 1), round(r * .9, 1), line, r=.5)
        a.ell(round(x, 1), round(y + r * 1.5, 1), round(r * .85, 1), round(r * 1.15, 1), mix(c, "#FFFFFF", .25))


def lantern(a, x, y, s, c, glow=True, cord=0):
    """A paper lantern, about 40 high at 1; x, y is its middle."""
    if cord:
        a.stroke(f"M{n(x)} {n(y - 18 * s - cord)}V{n(y - 16 * s)}", INK, 1.2)
    if glow:
        a.glow(x, y, 52 * s, None, lit(c, .3), .55)
    a.rect(x - 7 * s, y - 20 * s, 14 * s, 5 * s, INK, r=1.5)
    a.rect(x - 7 * s, y + 15 * s, 14 * s, 5 * s, INK, r=1.5)
    a.ell(x, y, 18 * s, 17 * s, a.lin((0, c), (.6, lit(c, .5)), (1, "#FFF3C8")))
    for k in (.36, .78):
        a.stroke(f"M{n(x - 18 * s * k)} {y - 17 * s * (1 - k * k) ** .5:.1f}Q{n(x - 18 * s * k * 1.25)} {n(y)} {n(x - 18 * s * k)} {y + 17 * s * (1 - k * k) ** .5:.1f}"
                 f"M{n(x + 18 * s * k)} {y - 17 * s * (1 - k * k) ** .5:.1f}Q{n(x + 18 * s * k * 1.25)} {n(y)} {n(x + 18 * s * k)} {y + 17 * s * (1 - k * k) ** .5:.1f}", shade(c, .2), .9 * s, opacity=.5)


def street_lamp(a, x, y, h, lit_=True, s=1.0, glow=True):
    """Stands on x, y; h to the middle of its glass."""
    if lit_ and glow:
        a.glow(x, y - h, 56 * s)
    a.rect(x - 2.4 * s, y - h + 12 * s, 4.8 * s, h - 12 * s, PLUM9, r=2 * s)
    a.path(f"M{n(x - 9 * s)} {n(y)}L{n(x - 5 * s)} {n(y - 14 * s)}H{n(x + 5 * s)}L{n(x + 9 * s)} {n(y)}Z", PLUM9)
    a.path(f"M{n(x - 11 * s)} {n(y - h - 10 * s)}H{n(x + 11 * s)}L{n(x + 7 * s)} {n(y - h + 14 * s)}H{n(x - 7 * s)}Z", a.lin((0, "#FFF3C8"), (1, GOLD)) if lit_ else "#6C5B94")
    a.path(f"M{n(x - 13 * s)} {n(y - h - 9 * s)}L{n(x)} {n(y - h - 21 * s)}L{n(x + 13 * s)} {n(y - h - 9 * s)}Z", PLUM9)
    a.rect(x - 9 * s, y - h + 13 * s, 18 * s, 3.6 * s, PLUM9, r=1.6 * s)


# --- who and what ---

def cat(a, x, y, s=1.0, flip=False, eyes=GOLD, fill=INK):
    """Sits on x, y, 44 high at 1; it looks at you."""
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) scale({n(float(-s if flip else s))} {n(float(s))})")
    a.stroke("M10 -3Q25 0 25 -11Q25 -18 19 -18", fill, 4.6)
    a.path("M-13 0Q-16 -14 -8 -23Q-12 -28 -11 -35L-11.500 -44L-4.500 -39.500H4.500L11.500 -44L11 -35Q12 -28 8 -23Q16 -14 13 0Z", fill)
    if eyes:
        a.ell(-4.6, -32, 1.9, 2.3, eyes)
        a.ell(4.6, -32, 1.9, 2.3, eyes)
        a.rect(-5.1, -33.8, 1, 3.6, INK, r=.5)
        a.rect(4.1, -33.8, 1, 3.6, INK, r=.5)
    a.close()


def sack(a, x, y, s, c="#B98452", mark="gem"):
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) scale({n(float(s))})")
    a.path("M-8 -25Q-22 -14 -22 2Q-22 16 -12 16H12Q22 16 22 2Q22 -14 8 -25Z", c)
    a.path("M5 -25H8Q22 -14 22 2Q22 16 12 16H4Q15 8 14 -2Q13 -14 5 -25Z", shade(c))
    a.path("M-12 -35Q-6 -31 0 -35Q6 -31 12 -35Q12 -29 8 -25H-8Q-12 -29 -12 -35Z", lit(c, .5))
    a.rect(-10, -27, 20, 4.6, CORAL, r=2.3)
    if mark:
        put(a, mark, 0, -3, .62)
    a.close()


def hair_back(a, kind, c):
    if kind == "long":
        a.path("M-15 -110Q-17 -128 0 -128T15 -110L17 -84Q8 -80 0 -82T-17 -84Z", shade(c, .15))
    if kind == "bun":
        a.circ(0, -131, 7.5, shade(c, .1))
    if kind == "curls":
        for x, y in ((-15, -107), (15, -107), (-17, -98), (17, -98), (-12, -92), (12, -92)):
            a.circ(x, y, 7, shade(c, .12))


def hair_front(a, kind, c, hat=None):
    if kind in ("long", "bun", "bob"):
        a.path("M-15.500 -104Q-18 -128 0 -128Q18 -128 15.500 -104Q14 -114 4 -118Q-6 -112 -13 -112Q-14.500 -108 -15.500 -104Z", c)
        if kind == "bob":
            a.path("M-15.500 -112Q-20 -96 -13 -92Q-12 -102 -12.500 -112ZM15.500 -112Q20 -96 13 -92Q12 -102 12.500 -112Z", c)
    if kind == "short":
        a.path("M-15 -106Q-18 -127 -2 -128Q17 -129 15 -106Q13 -112 12 -115Q2 -113 -6 -118Q-12 -115 -15 -106Z", c)
    if kind == "curls":
        for x, y in ((-13, -113), (-8, -121), (0, -125), (8, -121), (13, -113)):
            a.circ(x, y, 6.4, c)
    if hat == "cap":
        a.path("M-15.500 -112Q-15 -130 0 -130T15.500 -112Z", GEM_D)
        a.path("M-4 -114H20Q25 -114 23 -110H-2Z", mix(GEM_D, INK, .25))
    if hat == "beanie":
        a.path("M-15.500 -111Q-16 -131 0 -131T15.500 -111Z", CORAL)
        a.rect(-16.5, -115, 33, 6, CREAM, r=3)
        a.circ(0, -132, 4, CREAM)
    if hat == "top":
        a.rect(-20, -122, 40, 5, PLUM9, r=2.5)
        a.path("M-12 -120L-13 -142H13L12 -120Z", PLUM9)
        a.path("M-12.300 -126L-12 -120H12L12.300 -126Z", ROSE)


def person(a, x, y, s=1.0, skin=1, hair="#5A3626", cut_="short", top=CORAL, low="#46317A", shoe=CREAM, arms=((-17, -70, -14, -52), (17, -70, 14, -52)),
           legs=((-6, -27, -6, -3), (6, -27, 6, -3)), skirt=None, hat=None, flip=False, face="smile", turn=0, look=0, sleeve=None):
    """A townsperson, 128 high at 1, who stands on x, y. arms and legs: elbow or knee, then hand or foot."""
    sk = SKIN[skin]
    sl = sleeve or top
    a.open(transform=f"translate({n(float(x))} {n(float(y))})" + (f" rotate({turn})" if turn else "") + f" scale({n(float(-s if flip else s))} {n(float(s))})")
    hair_back(a, cut_, hair)

    def arm(p, side, dark):
        ex, ey, hx, hy = p
        sx = 10.5 * side
        c = shade(sl, .22) if dark else sl
        a.stroke(f"M{n(sx)} -83L{n(ex)} {n(ey)}L{n(hx)} {n(hy)}", sk, 6)
        mx, my = ex + (hx - ex) * .45, ey + (hy - ey) * .45
        a.stroke(f"M{n(sx)} -83L{n(ex)} {n(ey)}L{mx:.1f} {my:.1f}", c, 7.6)
        a.circ(hx, hy, 3.9, sk)
    arm(arms[1], 1, True)
    for k, (kx, ky, fx, fy) in enumerate(legs):
        c = shade(low, .22) if k else low
        sx = -5.5 if not k else 5.5
        a.stroke(f"M{sx} -50L{n(kx)} {n(ky)}L{n(fx)} {n(fy - 4)}", sk if skirt else c, 8.4 if not skirt else 6.4)
        a.path(f"M{n(fx - 5)} {n(fy + 3)}V{n(fy - 3)}Q{n(fx - 5)} {n(fy - 5.5)} {n(fx)} {n(fy - 5.5)}Q{n(fx + 9)} {n(fy - 2)} {n(fx + 9)} {n(fy + 3)}Z", shade(shoe, .15) if k else shoe)
    a.rect(-4, -94, 8, 10, shade(sk, .22), r=2)
    a.path("M-13.500 -82Q-13 -89 -5 -89H5Q13 -89 13.500 -82L11 -48Q0 -44 -11 -48Z", top)
    a.path("M5 -89Q13 -89 13.500 -82L11 -48Q7 -46.500 3 -46.200Q8 -66 5 -89Z", shade(top, .24))
    if skirt:
        a.path("M-11 -58H11L19 -27Q0 -20 -19 -27Z", skirt)
        a.path("M4 -58H11L19 -27Q13 -25 8 -24Z", shade(skirt, .24))
    a.ell(0, -107, 14.5, 15.5, sk)
    a.path("M6 -121.500Q14.500 -118 14.500 -107T4 -92Q13 -104 6 -121.500Z", shade(sk, .18), opacity=.7)
    if face == "sleep":
        a.stroke("M-8 -105Q-5.500 -103 -3 -105M3 -105Q5.500 -103 8 -105", INK, 1.6)
    elif face == "happy":
        a.stroke("M-8 -104Q-5.500 -108 -3 -104M3 -104Q5.500 -108 8 -104", INK, 1.8)
    else:
        a.ell(-5 + look, -105.5, 1.9, 2.5, INK)
        a.ell(5 + look, -105.5, 1.9, 2.5, INK)
    a.circ(-9, -100, 2.6, ROSE_L, opacity=.45)
    a.circ(9, -100, 2.6, ROSE_L, opacity=.45)
    a.stroke(f"M{-4 + look} -98.500Q{look} -95 {4 + look} -98.500", "#8A2F4A", 1.7)
    hair_front(a, cut_, hair, hat)
    arm(arms[0], -1, False)
    a.close()


def house(a, x, y, w, h, wall, roof, windows=((0, 0),), lit_=True, door=None):
    """A small gabled house that stands on y, x its left end."""
    a.path(f"M{n(x)} {n(y)}V{n(y - h)}L{n(x + w / 2)} {n(y - h - w * .42)}L{n(x + w)} {n(y - h)}V{n(y)}Z", wall)
    a.path(f"M{n(x + w * .7)} {n(y)}V{n(y - h - w * .25)}L{n(x + w)} {n(y - h)}V{n(y)}Z", shade(wall, .2))
    a.path(f"M{n(x - 5)} {n(y - h + 5)}L{n(x + w / 2)} {n(y - h - w * .46)}L{n(x + w + 5)} {n(y - h + 5)}L{n(x + w + 2)} {n(y - h + 9)}L{n(x + w / 2)} {n(y - h - w * .3)}L{n(x - 2)} {n(y - h + 9)}Z", roof)
    for wx, wy in windows:
        a.path(arch(x + wx, y - wy, 11, 16), a.lin((0, "#FFF0B8"), (1, "#FFB45E")) if lit_ else PLUM7)
        a.rect(x + wx - 2, y - wy + 16, 15, 2.4, lit(wall, .4), r=1.2)
    if door:
        a.path(arch(x + door - 7, y - 26, 14, 26), ROSE_D)
        a.circ(x + door + 4, y - 11, 1.3, GOLD)


def roofs(a, w, floor, low, high, wall, awake):
    """A row of houses from edge to edge; awake: how many of their windows are lit, 0 to 1."""
    x = -14.0
    while x < w:
        wide, h = a.r.uniform(34, 58), a.r.uniform(low, high)
        top = floor - h
        a.path(f"M{x:.0f} {floor}V{top:.0f}L{x + wide / 2:.0f} {top - a.r.choice((4, 14)):.0f}L{x + wide:.0f} {top:.0f}V{floor}Z", mix(wall, PLUM5, a.r.random() * .25))
        for i in range(int(wide // 15)):
            for j in range(int(h // 19)):
                if a.r.random() < awake:
                    a.rect(round(x + 7 + i * 14), round(top + 8 + j * 18), 6, 9, a.r.choice((GLOW, "#FFE7A8", "#FFB56A")), r=2)
        x += wide + 1


def night_street(a, w, h, floor):
    """Two rows of houses under strings of bulbs, and light on the ground before them."""
    dusk(a, 0, 0, w, floor + 26)
    stars(a, 8, 6, w - 16, 62, w // 12)
    moon(a, w - 60, 46, 12)
    roofs(a, w, floor, 44, 74, "#8C4F8E", .35)
    roofs(a, w, floor, 20, 46, "#4A2F72", .6)
    a.rect(0, floor, w, h - floor, a.lin((0, "#6E4589"), (1, "#3C2766")))
    a.ell(w / 2, floor + 30, w * .36, 17, a.rad((0, GLOW, .28), (1, GLOW, 0)))
    for x in range(-10, w, 150):
        wire(a, x, 9, x + 150, 9, 11, 7, (GOLD_L, CORAL_L, GEM_L), 2.4)


def hanger(a, x, y, c, long=0):
    """With a dress or shirt on it; x, y is where its arms begin."""
    a.stroke(f"M{x} {y - 9}Q{x + 4} {y - 13} {x} {y - 15}M{x - 9} {y}L{x} {y - 8}L{x + 9} {y}", BRASS_L, 1.6)
    a.path(f"M{x - 10} {y}L{x} {y - 6}L{x + 10} {y}L{x + 13} {y + 14}L{x + 8} {y + 16}L{x + 10 + long / 4} {y + 40 + long}H{x - 10 - long / 4}L{x - 8} {y + 16}L{x - 13} {y + 14}Z", c)
    a.path(f"M{x + 2} {y - 5}L{x + 10} {y}L{x + 13} {y + 14}L{x + 8} {y + 16}L{x + 10 + long / 4} {y + 40 + long}H{x + 4}Z", shade(c, .22))


def strip(a, x, y, w, h, colours, scallop=0):
    """An awning: upright stripes with a scalloped lower edge."""
    k = len(colours)
    q = w / k
    for i, c in enumerate(colours):
        a.path(f"M{x + i * q:.1f} {n(y)}H{x + i * q + q:.1f}V{n(y + h)}" + (f"A{q / 2:.1f} {n(scallop)} 0 0 1 {x + i * q:.1f} {n(y + h)}Z" if scallop else f"H{x + i * q:.1f}Z"), c)


def png(a, file, width):
    """A picture of the content server."""
    path = files.where(file)
    path.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["rsvg-convert", "-w", str(width), "-o", str(path)], input=a.svg().encode(), check=True)


def lamppost_note(a, x, y, w, h, turn, c, lines=3, pin=ROSE, words=()):
    """A paper note under a pin."""
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) rotate({turn})")
    a.rect(-w / 2 + 1.5, 2, w, h, INK, r=2, opacity=.3)
    a.rect(-w / 2, 0, w, h, c, r=2)
    for i, s in enumerate(words):
        a.text(0, 24 + i * 15, s, 11.5, PLUM7, 700)
    for i in range(0 if words else lines):
        a.rect(-w / 2 + 7, 14 + i * 9, w - (14 if i < lines - 1 else w * .5), 2.6, shade(c, .35), r=1.3)
    a.circ(0, 5, 3.4, pin)
    a.circ(-1, 4, 1.2, "#FFFFFF")
    a.close()
