"""Boxes, sets and room for more things. Their names stand in the texts.

What a box holds costs as much on average as the box. Townspeople pay 60 % of a thing's price: the dearest one in a box costs the box divided by 0.6 at most.
"""
from sets import level_of


def items():
    def box(number, name, subtype, action, coins=0, gems=0, **more):
        return {"id": number, "url": "i/boxes/" + name, "category": "x", "subtype": subtype, "action": action, "coins": coins, "gems": gems, **more}

    yield box(6001, "wardrobe", "myst", "mystery(3006,3411,3371,3491,3030,3431)", coins=120, starter=True, wear=3)
    yield {**box(6002, "home", "mysc", "mystery(5001,5002,5003,5004)", coins=200), "category": "xf"}
    yield {**box(6003, "magic", "magi", "mystery(3851)", gems=6), "category": "magi"}
    yield box(6004, "set", "myst", "set(3017,3011)", coins=520, level=level_of((3017, 3011)))
    yield box(6005, "wardrobe_bigger", "invc", "inv(clothing,700)", gems=8)
    yield box(6009, "storeroom", "invf", "inv(furniture,700)", gems=8)
    yield box(6010, "album_bigger", "invp", "inv(album,200)", gems=6)
    yield box(6008, "pass", "pass", "resident(1)", gems=250, group=1)
    yield box(13000345, "pass_gift", "pass", "resident(1)", gems=250)  # these two are presents, in the sister world
    yield box(13000346, "pass_season", "pass", "resident(3)", gems=650)
    yield box(6006, "wardrobe_gem", "myst", "mystery(3421,3391,3866)", gems=6, level=level_of((3421, 3391, 3866)))
    yield box(6007, "month", "myst", "anniversary-box(1,3561)", coins=200)
