"""What furnishes a home, a piece of content/i/furniture a line. Its names stand in the texts.

Numbers are for good: players own pieces by them. The location says what a piece is: "seat" to sit on, "tabl" to put things on, "view" for
all rooms, "wall" and "floo" for what covers them. The subtype is its shelf in the shops.
"""

# name: (id, subtype, location, coins, gems)
PIECES = {
    "sofa": (5001, "sofa", "seat", 320, 0), "sofa_teal": (5002, "sofa", "seat", 320, 0), "armchair": (5003, "sofa", "seat", 180, 0),
    "armchair_teal": (5004, "sofa", "seat", 180, 0), "chair": (5005, "chai", "seat", 60, 0), "chair_gold": (5006, "chai", "seat", 0, 3),
    "stool": (5007, "chai", "seat", 45, 0), "cushion": (5008, "accs", "", 40, 0),
    "table": (5010, "dini", "tabl", 160, 0), "low_table": (5011, "end", "tabl", 110, 0), "desk": (5012, "desk", "tabl", 240, 0),
    "bench": (5013, "benc", "seat", 140, 0), "bed_wide": (5016, "larg", "seat", 420, 0), "bed_canopy": (5017, "delu", "seat", 0, 12),
    "bed": (5015, "regu", "seat", 280, 0), "floor_lamp": (5020, "lamp", "", 90, 0), "candle": (5021, "tabl", "", 30, 0),
    "paper_lantern": (5022, "ligh", "", 45, 0), "bathtub": (5038, "bath", "", 360, 0), "workbench": (5039, "gara", "", 260, 0),
    "easel": (5042, "hobb", "", 180, 0),
    "cupboard": (5025, "cabi", "tabl", 260, 0), "wardrobe": (5026, "dres", "", 300, 0), "shelf": (5027, "cont", "", 340, 0),
    "screen": (5030, "accs", "", 130, 0), "fireplace": (5031, "accs", "", 0, 12), "piano": (5032, "accs", "", 0, 15),
    "clock": (5033, "accs", "", 140, 0), "teapot": (5034, "kitc", "", 35, 0), "vase": (5035, "accs", "", 45, 0),
    "books": (5036, "accs", "", 30, 0), "cake": (5037, "kitc", "", 30, 0),
    "plant_small": (5040, "plan", "", 35, 0), "plant_tall": (5041, "plan", "", 80, 0),
    "home_door": (5045, "door", "door", 0, 4), "arch_door": (5046, "door", "door", 0, 6),
    "picture_cat": (5050, "accs", "", 120, 0), "picture_harbour": (5051, "accs", "", 150, 0), "poster_dance": (5052, "deca", "", 40, 0),
    "poster_ship": (5053, "deca", "", 40, 0), "crew_banner": (5054, "deca", "", 0, 5),
    "rug_round": (5060, "deca", "", 140, 0), "rug_long": (5061, "deca", "", 110, 0), "window": (5065, "wind", "", 200, 0),
    "jukebox": (5070, "ster", "", 400, 0), "music_cafe": (5071, "musi", "", 0, 2), "music_dance": (5072, "musi", "", 0, 2),
    "music_plaza": (5073, "musi", "", 0, 2),
    "wall_plum_plain": (5080, "wall", "wall", 40, 0), "wall_leaves": (5081, "wall", "wall", 90, 0), "wall_stripes": (5082, "wall", "wall", 90, 0),
    "wall_stars": (5083, "wall", "wall", 0, 4), "wall_panels": (5084, "pane", "wall", 160, 0), "wall_brick": (5085, "wall", "wall", 120, 0),
    "wall_hedge": (5086, "wall", "wall", 0, 6), "wall_skirting": (5087, "pane", "wall", 50, 0),
    "floor_boards": (5090, "floo", "floo", 60, 0), "floor_tiles": (5091, "floo", "floo", 110, 0), "floor_carpet": (5092, "floo", "floo", 90, 0),
    "floor_lawn": (5093, "floo", "floo", 0, 5),
    "view_harbour": (5100, "view", "view", 180, 0), "view_hills": (5101, "land", "view", 180, 0), "view_night": (5102, "view", "view", 0, 6),
    "theme_lanterns": (5105, "them", "them", 0, 10), "theme_winter": (5106, "them", "them", 0, 10),
    "theme_garden_lanterns": (5107, "gard", "them", 0, 8), "theme_garden_winter": (5108, "gard", "them", 0, 8),
}

# What one gives for a home or garden: the same pieces, wrapped, for gems. The program knows these numbers.
PRESENTS = {
    15763: ("vase", 2), 15764: ("candle", 2), 15765: ("teapot", 2), 15766: ("plant_small", 2), 15767: ("plant_tall", 3), 15768: ("cushion", 2),
    24714: ("floor_lamp", 3), 24715: ("chair_gold", 3), 24716: ("books", 2), 2037526: ("clock", 4), 2037527: ("picture_cat", 4),
    2037528: ("picture_harbour", 5), 2037529: ("armchair_teal", 4), 2037530: ("fireplace", 12),
}

COST_AS_PRESENTS = dict(PRESENTS.values())
FOR_EITHER = COST_AS_PRESENTS.keys() | {"armchair", "bench", "stool", "low_table", "table", "desk", "sofa", "sofa_teal", "paper_lantern", "easel", "rug_round", "cake",
                                              "chair", "bed", "bed_wide", "cupboard", "wardrobe", "shelf", "wall_panels", "window", "view_hills", "bathtub", "workbench"}

# What travels with invitations. The program knows these numbers; nobody sells them.
INVITATIONS = {17339: "vase", 17577: "candle", 17318: "teapot", 17218: "plant_small", 2004800: "cushion", 2012195: "books", 17229: "cake",
               2003466: "stool", 17547: "poster_ship"}


def items():
    for name, (number, subtype, location, coins, gems) in PIECES.items():
        yield {"id": number, "url": "i/furniture/" + name, "category": "f", "subtype": subtype, "location": location,
               "type": "musi" if subtype == "musi" else None, "coins": coins, "gems": gems}
    for number, (name, gems) in PRESENTS.items():
        yield {"id": number, "url": "i/furniture/" + name, "category": "f", "subtype": "gift", "location": PIECES[name][2], "gems": gems}
    for number, name in INVITATIONS.items():
        yield {"id": number, "url": "i/furniture/" + name, "category": "f", "subtype": "gift", "location": PIECES[name][2], "prize": True}
