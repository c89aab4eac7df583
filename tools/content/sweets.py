"""Sweets that colour whoever eats them, for a while: taffies the hair, peppermints the eyes, lollipops the skin. Seasons give them away, and
Bottled Moonlight has a jar of small ones of each kind, and big ones for presents.

Their numbers are fixed: the program draws prizes by them. Bigger ones last longer.
"""
FLAVOURS = {
    "cherry": "#C8324A", "strawberry": "#F2667A", "raspberry": "#D03A78", "watermelon": "#FF7A7A", "peach": "#FFB08A", "apricot": "#FFA24D", "orange": "#F58220",
    "mango": "#FFB52E", "honey": "#E8A020", "lemon": "#FFE05A", "butter": "#F6E3A0", "vanilla": "#FFF3D6", "lime": "#B5DC4A", "apple": "#7CC242", "pear": "#C8D96A",
    "mint": "#8FE3C0", "melon": "#5FC79A", "fir": "#2F8A5A", "seasalt": "#7FD6D6", "sky": "#6FC3F2", "blueberry": "#4A63C8", "plum": "#7A3C8C", "grape": "#6A4BC0",
    "lavender": "#B79CF0", "violet": "#9560D8", "rose": "#F5A6C0", "bubblegum": "#FF86C0", "cocoa": "#7A4A34", "caramel": "#C8864A", "liquorice": "#2E2838",
    "lilac": "#D8B8F0", "moonlight": "#C9CEE4",
}
# kind: (location, first numbers of the small ones). A bigger one's number is one less.
KINDS = {"peppermint": ("cane", [5059, *range(5691, 5796, 4)]), "taffy": ("canh", [5067, *range(10395, 10516, 4)]), "lollipop": ("cans", [5063, *range(10170, 10275, 4)])}
# What is in the jars: enough to choose from, and not so much that a season has nothing left to give.
SOLD = {"peppermint": ("honey", "mint", "blueberry", "violet", "liquorice"), "taffy": ("cherry", "apricot", "lime", "lavender", "moonlight"),
        "lollipop": ("strawberry", "lemon", "pear", "sky", "grape")}

WRAPPED = 7000000  # is added to the number of those for gems


def items():
    for kind, (place, numbers) in KINDS.items():
        for number, flavour in zip(numbers, FLAVOURS):
            title = f"{flavour.capitalize().replace('Seasalt', 'Sea salt')} {kind}"
            same = {"location": place, "subtype": place, "category": "c", "type": "ench", "wear": 3, "level": 1, "prize": True,
                    "description": f"item.enchantments.sweets.{kind}.about"}
            sold = {"prize": False, "group": 3} if flavour in SOLD[kind] else {}
            big = {"url": f"i/enchantments/sweets/{kind}_{flavour}_big", "title": "Big " + title.lower(), **same, "coins": 60, "seconds": 3600}
            yield {"id": number, "url": f"i/enchantments/sweets/{kind}_{flavour}", "title": title, **same, "coins": 20, "seconds": 600, **sold}
            yield {"id": number - 1, **big}
            if sold:
                yield {"id": number - 1 + WRAPPED, **big, **sold, "coins": 0, "gems": 2, "twin": True}
