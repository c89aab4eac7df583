"""What one wears at night in the sister world: long, dark, and with something that shines."""
from art.wardrobe.clothes import Loft, Tone, also, belly_of, chest_of, gloves, m, on, stamp
from art.wardrobe.common import Pen

BODIES, GOLD = m.BODIES, "#F4B93F"


def gown(b, colour, trim, glitter):
    """Down to the ankles, with small lights from the hem up."""
    long, flare = 66, 12
    parts = m.dress(b, colour, 0, (50, 9), long, flare, trim, None, 5)
    w = {"f": 15.5, "m": 14.9}[b]
    loft = Loft([(-long * k, w + flare * k + 1, 9.6 + (flare + 3) * k, 11 + (flare + 2) * k) for k in (0, .35, .7, 1)])

    def lights(deg):
        c, svg = m.middle(loft, deg, -40), ""
        for i in range(34):
            pen = on(loft, deg, c - 70 + (i * 53) % 141, -long + 5 + (i * i * 7) % 46)
            if pen:
                svg += pen.star(0, 0, 2, glitter) if i % 4 == 0 else pen.oval(0, 0, .7, .7, glitter)
        return svg
    return parts[:-1] + [also(parts[-1], lights)]


def dinner_jacket(b, colour, satin, flower):
    jacket = m.jacket(b, colour, 20, 7, lapel=satin, pockets=False)
    loft = chest_of(b, 2.6)

    def buttonhole(deg):
        if deg == 180:
            return ""
        return stamp(loft, deg, 42, loft.rows[-1][0] - 10, lambda p: p.oval(0, 0, 2.6, 2.6, flower, Tone(flower).line) + p.oval(.3, -.3, 1, 1, Tone(flower).shade))
    return [also(jacket[0], buttonhole), *jacket[1:]]


def top_hat(b, colour, ribbon):
    tone = Tone(colour)

    def draw(deg):
        loft = Loft([(33, 22.4, 19.8, 22.4), (36, 21, 18.6, 21), (50, 20, 17.8, 20), (66, 21.6, 19, 21.6)])
        svg = m.path(m.ellipse(0, -33.4, 30, 5.4, n=12), tone.base, tone.line) + m.path([(-25, -31), (0, -28.6), (25, -31), (0, -30)], tone.shade)
        svg += m.body(loft, tone, deg, "open", "flat", sag=2.4)
        left, right = loft.extent(66, deg)
        svg += m.path(m.ellipse((left + right) / 2, -66, (right - left) / 2, 2.6, n=12), tone.light, tone.line)
        return svg + m.body(loft.cut(34, 40).grow(.3), Tone(ribbon), deg, "open", "flat", sag=2.4)
    return [m.part("head", 160, draw, "hat"), m.cut_hair(33)]


def cape(b, colour, lining):
    """Open in front; a gold clasp holds it."""
    tone, d = Tone(colour), BODIES[b]
    wide = d["shoulder"][0] + (6 if b == "f" else 7)
    top = d["collar"] - d["torso_upper"]
    neck = 6.6 if b == "f" else 8.6
    low = 12 - d["torso_upper"] + 14
    loft = Loft([(low, wide + 13, 17, 19), (low * .5, wide + 6, 15, 16), (top - 16, wide + 1.6, 13.6, 13), (top - 9, wide, 12.2, 12), (top - 4, wide - 4.6, 10, 10), (top + 1, neck + 1, 7, 8)])

    def back(deg):
        return m.body(loft, Tone(lining), deg, "open", "flat", sag=3) if deg not in (180,) else ""

    def front(deg):
        if deg == 180:
            return m.body(loft, tone, deg, "open", "flat", sag=3) + "".join(m.seam(loft, deg, [(180 + k, low + 2), (180 + k * .6, top - 14)], tone.line, 1, .6) for k in (-42, -14, 14, 42))
        gap = lambda z: 14 + 40 * min(1, max(0, (top - 4 - z) / 34))  # noqa: E731
        svg = m.wrap(loft, deg, gap, 183, tone, (True, False), 3) + m.wrap(loft, deg, -180, lambda z: -gap(z), tone, (False, True), 3)
        return svg + stamp(loft.grow(.6), deg, 0, top - 3, lambda p: p.line([(-6, 0), (6, 0)], GOLD, 1.4) + p.oval(-6, 0, 2, 2, GOLD, Tone(GOLD).line) + p.oval(6, 0, 2, 2, GOLD, Tone(GOLD).line))
    return [m.part("torso_upper", -12, back, "cape_lining"), m.part("torso_upper", 205, front, "cape")]


def pieces():
    return [
        ("gown", "full", "Long evening dress", gown, [("red velvet", "#A3203C", GOLD, "#FFD98A"), ("midnight", "#0E3A44", "#B5DAD9", "#FFF3C8")], ""),
        ("dinnerjacket", "coat", "Dinner jacket", dinner_jacket, [("black", "#1B2738", "#3C4E66", "#E2395F")], ""),
        ("operagloves", "hand", "Opera gloves", lambda b, c, s: gloves(b, c, s, "opera"), [("ivory", "#FBF1E2", GOLD)], ""),
        ("tophat", "hats", "Top hat", top_hat, [("black", "#1B2738", "#A3203C")], ""),
        ("velvetcape", "scar", "Velvet cape", cape, [("red", "#8A1A34", "#FFC547")], ""),
    ]
