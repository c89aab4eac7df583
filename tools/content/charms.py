"""Charms of the sister world: food and drinks that bring luck, their party sizes, and what lovers and lucky people give each other.

The program's tables of charms and party sets fix the numbers. `drawing` and `colour` are for tools/art/casino/charms.py.
"""
# id: (url, drawing, colour, title, gems)
FOOD = {
    12000349: ("lucky_star", "sweet", "#FFC547", "Lucky star", 1),  # the first party's
    12000358: ("lemonade", "glass", "#FFE05A", "Lemonade", 1), 12000359: ("cherry_cake", "slice", "#E2395F", "Cherry cake", 1),
    12000360: ("cocoa", "mug", "#8A5A40", "Cocoa", 1), 12000361: ("peach_ice", "ice", "#FFB08A", "Peach ice", 1),
    12000362: ("mint_fizz", "bowl", "#8FE3C0", "Mint fizz", 1), 12000363: ("strawberry_muffin", "muffin", "#FF7F98", "Strawberry muffin", 1),
    12000364: ("ginger_biscuit", "biscuit", "#C8864A", "Ginger biscuit", 1), 12000508: ("moon_milk", "mug", "#C9CEE4", "Moon milk", 2),
    12000509: ("blueberry_pie", "pie", "#4A63C8", "Blueberry pie", 2), 12000510: ("sunset_cooler", "bowl", "#FF7A59", "Sunset cooler", 2),
    12000511: ("violet_drop", "sweet", "#9560D8", "Violet drop", 1), 12000515: ("pear_juice", "glass", "#C8D96A", "Pear juice", 1),
    12000516: ("vanilla_muffin", "muffin", "#F6E3A0", "Vanilla muffin", 1), 12000517: ("orange_soda", "glass", "#F58220", "Orange soda", 1),
    12000357: ("plain_biscuit", "biscuit", "#E8B27A", "Plain biscuit", 1), 12000670: ("salt_biscuit", "biscuit", "#D9A441", "Salt biscuit", 1),
    12000671: ("rose_water", "glass", "#F5A6C0", "Rose water", 1), 12000756: ("midnight_punch", "bowl", "#6C52AE", "Midnight punch", 3),
    12000758: ("apple_tea", "mug", "#D98A1E", "Apple tea", 2), 12000760: ("toffee", "sweet", "#C8864A", "Toffee", 2),
    12000972: ("melon_ice", "ice", "#5FC79A", "Melon ice", 2), 12001186: ("pink_bubbles", "bowl", "#FF86C0", "Pink bubbles", 2),
    12001189: ("raspberry_cake", "slice", "#D03A78", "Raspberry cake", 2), 12001192: ("gold_bubbles", "bowl", "#FFC547", "Gold bubbles", 3),
    12001195: ("red_roses", "posy", "#E2395F", "Red roses", 3), 12001198: ("velvet_cake", "slice", "#A81C46", "Velvet cake", 2),
    12001201: ("star_drop", "sweet", "#FFE08A", "Star drop", 2), 12001204: ("truffle", "sweet", "#6A4434", "Truffle", 2),
    12001207: ("white_roses", "posy", "#E3D5FF", "White roses", 3), 12001210: ("stage_coffee", "mug", "#5A3A50", "Stage coffee", 2),
    12001213: ("encore_cake", "slice", "#7D64B8", "Encore cake", 2), 12001216: ("drum_biscuit", "biscuit", "#B35A34", "Drum biscuit", 2),
    12001219: ("caramel_ice", "ice", "#D98A1E", "Caramel ice", 2), 12001222: ("tall_pie", "pie", "#B5651D", "Tall pie", 2),
    12001225: ("dark_brew", "mug", "#7A3A2E", "Dark brew", 2), 12001228: ("lemon_ice", "ice", "#FFE05A", "Lemon ice", 2),
    12001231: ("lucky_clover", "posy", "#4CBF7B", "Lucky clover", 3), 12001432: ("plum_soda", "glass", "#9A4CAC", "Plum soda", 1),
    12001435: ("heart_biscuit", "biscuit", "#FF7F98", "Pink biscuit", 1), 12001441: ("red_tea", "mug", "#C8324A", "Red tea", 2),
    12001444: ("pepper_pie", "pie", "#C8324A", "Pepper pie", 2), 12001447: ("lime_soda", "glass", "#B5DC4A", "Lime soda", 1),
    12001464: ("olive_branch", "posy", "#9CB84A", "Olive branch", 2), 12001467: ("grape_juice", "bowl", "#7A3C8C", "Grape juice", 2),
    12001470: ("honey_cake", "slice", "#E8A020", "Honey cake", 2), 12001473: ("fig_pie", "pie", "#7A3C8C", "Fig pie", 2),
    12001502: ("snow_muffin", "muffin", "#FFFFFF", "Snow muffin", 1), 12001505: ("fir_twigs", "posy", "#2F8A5A", "Fir twigs", 1),
    12001508: ("cinnamon_biscuit", "biscuit", "#A8603F", "Cinnamon biscuit", 1), 12001511: ("spiced_juice", "mug", "#A81C46", "Spiced juice", 2),
    12001652: ("cherry_shake", "glass", "#FF7F98", "Cherry shake", 2), 12001655: ("sunday_pie", "pie", "#FFB52E", "Sunday pie", 2),
    12001658: ("record_biscuit", "biscuit", "#4A3A5A", "Record biscuit", 2), 12001661: ("jukebox_ice", "ice", "#35D0C5", "Jukebox ice", 2),
}
ELITE = {
    12001357: ("golden_cake", "slice", "#FFC547", "Golden cake", 10), 12001360: ("golden_punch", "bowl", "#FFE08A", "Golden punch", 10),
    12001363: ("golden_roses", "posy", "#FFC547", "Golden roses", 10),
}
# One for everybody who is there.
PARTY = {
    12000357: 12001084, 12000358: 12001085, 12000359: 12001086, 12000360: 12001087, 12000361: 12001088, 12000362: 12001089, 12000363: 12001090,
    12000364: 12001091, 12000508: 12001092, 12000509: 12001093, 12000510: 12001094, 12000511: 12001095, 12000515: 12001096, 12000516: 12001097,
    12000517: 12001098, 12000670: 12001099, 12000671: 12001100, 12000756: 12001101, 12000758: 12001102, 12000760: 12001103, 12000972: 12001104,
}
# What wardrobe.py gives away elsewhere, for luck here.
GIFTS = {
    12000733: ("teddy", 4), 12000734: ("balloon", 2), 12000737: ("letter", 1), 12000732: ("kitten", 5), 12001117: ("starjar", 4),
    12001449: ("musicbox", 6), 12000735: ("ringbox", 9), 12001450: ("chocolates", 3), 12000736: ("bouquet", 3),
    12001488: ("chocolates", 3), 12001487: ("bouquet", 4), 12000738: ("ringbox", 10),
}
# For each gem of its price, and for each of its stars: nobody pays more for the same luck.
LASTS = 3600
STARS = {"fd": 1, "elfd": 2}
# Their places in the stamp book, by drawing: classics, cute ones, flirty, fantastic and odd ones.
STAMPS = {"slice": "cs", "muffin": "cs", "biscuit": "cs", "glass": "cs", "sweet": "cu", "ice": "cu", "bowl": "sx", "posy": "sx", "mug": "fa", "pie": "od"}


def items():
    for kind, foods in (("fd", FOOD), ("elfd", ELITE)):
        for number, (url, drawing, _, title, gems) in foods.items():
            yield {"id": number, "url": "i/qv/totems/" + url, "title": title, "category": "g", "type": kind, "subtype": "totem", "gems": gems,
                   "seconds": LASTS * gems // STARS[kind], "stamp": "le" if kind == "elfd" else STAMPS[drawing]}
    for food, number in PARTY.items():
        url, _, _, title, gems = FOOD[food]
        yield {"id": number, "url": "i/qv/partygifts/" + url, "title": title + " for everybody", "category": "g", "subtype": "gift", "gems": gems + 2, "stamp": "fd"}
    for number, (url, gems) in GIFTS.items():
        yield {"id": number, "url": "i/gifts/" + url, "category": "g", "subtype": "gift", "gems": gems, "stamp": "gi"}
