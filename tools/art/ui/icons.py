"""Draws ui/icons.svg, the icons of shared/icons.py: one symbol each, and a sheet to look at."""
from art.shared import files
from art.shared.icons import ICONS, ico
from art.shared.pen import LILAC, PLUM8

# Names under which the program asks for an icon.
ALIASES = {"Icon_Whisperchat": "chat", "Icon_Throw": "throw", "WarningIcon": "warning", "Nav_Places_Icon2": "places", "Nav_Shopping_Icon": "shop",
           "Nav_Condo_Icon": "condo", "Nav_Contests": "contest", "events_icon": "events", "Profile_AboutMe": "profile", "UC_Challenges": "target",
           "Profile_Gear": "inventory", "Profile_Looks": "wardrobe", "Profile_Friends": "friends", "Profile_Comments": "comment", "UC_Album": "album",
           "UC_Inbox": "mail", "Profile_Badges": "badge", "Profile_Rezuri": "ranking", "Profile_Icon_GemElevator": "gem"}


def draw():
    symbols = "\n".join(f'<symbol id="{n}" overflow="visible">{ico(n)}</symbol>' for n in ICONS)
    symbols += "\n" + "\n".join(f'<symbol id="{n}" overflow="visible">{ico(i)}</symbol>' for n, i in ALIASES.items())
    cells, cols = "", 12
    for k, name in enumerate(ICONS):
        cells += f'<use href="#{name}" x="{36 + 64 * (k % cols)}" y="{34 + 58 * (k // cols)}"/>'
        cells += (f'<text x="{36 + 64 * (k % cols)}" y="{62 + 58 * (k // cols)}" font-family="Lato" font-size="9" text-anchor="middle" '
                  f'fill="{LILAC}">{name}</text>')
    h = 58 * -(-len(ICONS) // cols) + 16
    files.write("ui/icons.svg", f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 776 {h}">\n<defs>\n{symbols}\n</defs>\n'
                                      f'<g id="sheet"><rect width="776" height="{h}" fill="{PLUM8}"/>{cells}</g>\n</svg>\n')
    print(len(ICONS), "icons")
