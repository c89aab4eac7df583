"""The 176 sweets of the seasons: the wardrobe's three drawings in the colour that each gives. Bigger ones have a star."""
import re

from art.shared.files import CONTENT
from art.shared.pen import lit, shade
from art.wardrobe import things
from content import sweets

COLOURS = {  # what each drawing's colours become
    "peppermint": lambda c: {"#E86E92": shade(c, .2), "P": lit(c, .5), "R": c},
    "taffy": lambda c: {"#D9763C": shade(c, .3), "A": c, "#FFD9A8": lit(c, .8)},
    "lollipop": lambda c: {"#D98A1E": shade(c, .4), "G": lit(c, .9), "C": c},
}
GIVES = dict(peppermint="eyes", taffy="hair", lollipop="skin")

for item in sweets.items():
    name = item["url"].rpartition("/")[2]
    kind, flavour, *big = name.split("_")
    colour = sweets.FLAVOURS[flavour]
    text = things.ENCHANTMENTS["sweet_" + kind][-1]
    for old, new in COLOURS[kind](colour).items():
        text = re.sub(rf"(^|\|){old}(?= )", lambda m: m[1] + new, text)
    folder = CONTENT / item["url"]
    folder.mkdir(parents=True, exist_ok=True)
    (folder / "item.svg").write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="-30 -30 60 60">\n{things.drawing(text + ("|Y s(19,-19,8)|W s(19,-19,3.500)" if big else ""))}\n</svg>\n')
    (folder / "item.xml").write_text(f'<item>\n  <effect {GIVES[kind]}="{colour}"/>\n</item>\n')
