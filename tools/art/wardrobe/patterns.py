"""What some potions print on the skin: a tile of 36 by 36 that goes on at each of its edges.

Each shows on every skin, and leaves eyes and mouth free: on heads they lie round (9, 19) and (0, 31) of the tile.
"""
from art.shared.files import CONTENT

SIDE = 36
CORAL, GOLD, TEAL, ROSE, LILAC, CREAM, LEAF = "#FF7A59", "#FFC547", "#1FA8A4", "#E2395F", "#8F6BE0", "#FFF4DF", "#3C9A63"


def zigzag():
    """As on a jumper from an aunt who means well."""
    out = ""
    for y, colour in ((1, GOLD), (13, TEAL), (25, CORAL)):
        way = " ".join(f"L{x} {y + (2 if k % 2 else -2)}" for k, x in enumerate(-4.5 + 4.5 * i for i in range(11)))
        out += f'<path d="M{way[1:]}" fill="none" stroke="{colour}" stroke-width="1.8" stroke-linejoin="round"/>'
        out += "".join(f'<circle cx="{x}" cy="{y + 4}" r=".8" fill="{LILAC}"/>' for x in (4.5, 13.5, 22.5, 31.5))
    return out


def everywhere(art, x, y, reach):
    """A drawing around (0, 0), and again wherever it reaches over an edge."""
    return "".join(f'<g transform="translate({x + a:g} {y + b:g})">{art}</g>' for a in (-SIDE, 0, SIDE) for b in (-SIDE, 0, SIDE)
                   if -reach < x + a < SIDE + reach and -reach < y + b < SIDE + reach)


def roses():
    """Of the wallpaper in every second hotel."""
    rose = (f'<path d="M-3 2Q-7 1 -7.400 -2.400Q-4 -3 -2 0ZM3 2Q7 1 7.400 -2.400Q4 -3 2 0Z" fill="{LEAF}"/><circle r="3.900" fill="#B32A50"/><circle cx="-.3" cy="-.4" r="3.500" fill="#F06C8C"/>'
            f'<path d="M-2 -.6Q-.8 -2.800 1.400 -1.800Q2.400 0 .6 1.200Q-1 1.400 -1 0" fill="none" stroke="#B32A50" stroke-width=".9" stroke-linecap="round"/>')
    bud = f'<path d="M0 3.400V0" stroke="{LEAF}" stroke-width=".9" stroke-linecap="round"/><circle r="1.500" fill="{GOLD}"/>'
    return "".join(everywhere(rose, x, y, 8) for x, y in ((0, 5), (12.5, 31), (23.5, 31), (18, 15))) + "".join(everywhere(bud, x, y, 4) for x, y in ((0, 17), (9, 9), (27, 9)))


def confetti():
    """Of a party that one can't wash off."""
    out, colours = "", (CORAL, TEAL, GOLD, ROSE, LILAC, CREAM)
    for i in range(54):
        x, y, colour = i * .7549 % 1 * SIDE, i * .5698 % 1 * SIDE, colours[i % 6]  # nowhere crowded, nowhere in rows
        if min(x, SIDE - x) < 6 and abs(y - 31) < 3.6:
            continue
        art = f'<circle r="1.200" fill="{colour}"/>' if i % 3 == 0 else f'<rect x="-1.700" y="-.9" width="3.400" height="1.800" rx=".4" fill="{colour}" transform="rotate({i * 47 % 180})"/>'
        out += everywhere(art, round(x, 1), round(y, 1), 2)
    return out


PATTERNS = {"potion_pattern": zigzag, "potion_roses": roses, "potion_confetti": confetti}


def draw():
    for name, art in PATTERNS.items():
        (CONTENT / "i/enchantments" / name / "pattern.svg").write_text(
            f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {SIDE} {SIDE}">\n<g id="part" data-frames="1"><g data-frame="1">{art()}</g></g>\n</svg>\n')
