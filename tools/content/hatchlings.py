"""The garden's goods: eggs, who is in them, nests, seeds and helpers; and `rules()`, the rules that its room.xml carries.

Numbers are for good. The texts know the names. A critter's number is its egg's kind and the digit of its folder: 4111, 4117, 4118, 4119.
"""

# name: (number, from level, coins, gems, minutes until it is ripe, what a critter sells for, experience)
EGGS = {
    "fern": (4101, 1, 10, 0, 10, 14, 5), "lamp": (4102, 2, 30, 0, 30, 42, 6), "tide": (4103, 3, 50, 0, 120, 75, 8),
    "dusk": (4104, 4, 80, 0, 360, 120, 10), "moon": (4105, 6, 120, 0, 720, 180, 15), "star": (4106, 2, 0, 3, 60, 0, 20),
}
WORTH = {1: 1, 7: 1.2, 8: 1.5, 9: 2}  # as usual, white, black, odd
HATCHES = {"moon": "4104:10"}  # of other kinds, before one can buy it
# Whoever is kept looks as it hatched. Kind: (gems, {look: (number, name)}); the usual ones are named in the texts by hand.
PETS = {"star": (0, {1: (4181, None), 7: (4187, "White glimmer fox"), 8: (4188, "Black glimmer fox"), 9: (4189, "Glimmer fox with spares")}),
        "moon": (6, {1: (4182, None), 7: (4197, "White moon cat"), 8: (4198, "Black moon cat"), 9: (4199, "Moon cat in two minds")})}
LOOKS = {1: "", 7: "_white", 8: "_black", 9: "_odd"}  # ends of their folders' names

# name: (number, coins, chances of the four kinds in percent)
NESTS = {
    "nest_1": (4201, 60, (97, 1, 2, 0)), "nest_2": (4202, 250, (94, 2, 3, 1)), "nest_3": (4203, 700, (89, 4, 5, 2)),
    "nest_4": (4204, 1800, (82, 7, 7, 4)), "nest_lamp_3": (4213, 700, (89, 4, 5, 2)), "nest_lamp_4": (4214, 1800, (82, 7, 7, 4)),
}
CHAINS = [("nest_1", 1, ["nest_2", "nest_3", "nest_4"]), ("nest_lamp_3", 4, ["nest_lamp_4"])]
PLACES = {"nest_place_1": (4221, 5, 1), "nest_place_3": (4222, 10, 3)}  # number, gems, more nests
# name: (number, coins, days in bloom). The program knows the numbers of seeds and helpers.
SEEDS = {"seed_normal": (2029645, 50, 1), "seed_fruit": (2029684, 80, 2), "seed_space": (2029685, 120, 3)}
HELPERS = {"egg_basket": (27451, 350, 0), "rake": (2031301, 250, 0), "friend_gate": (2030107, 300, 0), "scales": (2034151, 500, 0), "gong": (2035447, 0, 8)}
# Experience that each level takes, and the nests that it has room for.
LEVELS = [(0, 3), (20, 3), (60, 4), (130, 4), (240, 5), (400, 6), (620, 7), (900, 8)]
REMINDERS = {3, 5, 7}


def items():
    for kind, (number, _, coins, gems, minutes, sell, _) in EGGS.items():
        egg = {"url": "i/garden/eggs/hatchling_" + kind, "category": "f"}
        yield {"id": number, **egg, "subtype": "egg", "coins": coins, "gems": gems, "seconds": minutes * 60, "sell": sell}
        for look, worth in WORTH.items():
            yield {"id": 4000 + number % 100 * 10 + 100 + look, **egg, "url": f"{egg['url']}/hatch{look}", "subtype": "hatc", "sell": round(sell * worth),
                   "pet": PETS[kind][1][look][0] if kind in PETS else 0}
    for name, (number, coins, chances) in NESTS.items():
        sold = name in (chain[0] for chain in CHAINS)  # the others are what these become
        yield {"id": number, "url": "i/furniture/" + name, "category": "f", "subtype": "nest", "coins": coins, "group": 2 if sold else 0,
               "action": f"nest({','.join(map(str, chances))})"}
    for kind, (gems, pets) in PETS.items():
        for look, (number, title) in pets.items():
            yield {"id": number, "url": f"i/avatars/clothes/pet_{kind}{LOOKS[look]}", "category": "c", "location": "pixi", "subtype": "fami", "wear": 3, "gems": gems,
                   "prize": True, "group": 0, "title": title, "description": f"item.pet_{kind}.about"}
    for name, (number, gems, nests) in PLACES.items():
        yield {"id": number, "url": "i/furniture/" + name, "category": "f", "gems": gems, "group": 0, "title": f"Room for {nests} more nest{'s' * (nests > 1)}"}
    for name, (number, coins, days) in SEEDS.items():
        yield {"id": number, "url": "i/furniture/" + name, "category": "f", "subtype": "flwr", "coins": coins, "seconds": days * 24 * 3600}
    for name, (number, coins, gems) in HELPERS.items():
        yield {"id": number, "url": "i/furniture/" + name, "category": "f", "subtype": "gpow", "coins": coins, "gems": gems, "group": 2}


def rules():
    def row(tag, **values):
        return f"      <{tag} " + " ".join(f'{key}="{value}"' for key, value in values.items()) + "/>"
    eggs = []
    for kind, (number, level, _, gems, _, _, exp) in EGGS.items():
        folder = "i/garden/eggs/hatchling_" + kind
        more = {"locked": "true"} if level > 1 and not gems else {}
        if kind in HATCHES:
            more["hatches"] = HATCHES[kind]
        if gems:
            more["bonus"] = "true"
        eggs.append(row("Egg", itemid=number, url=folder + "/item.svg", hatchling=folder + "/hatch1/item.svg", text="condo.hatch.news.egg." + kind,
                        level=level, **more, exp=exp, sound="critter_" + kind))
    levels = [row("Level", id=i, exp=exp, nests=nests, **({"upgrade_reminder": "true"} if i in REMINDERS else {})) for i, (exp, nests) in enumerate(LEVELS, 1)]
    nests = [row("Nest", itemid=NESTS[first][0], level=level, name=f"item.furniture.{first}", url=f"i/furniture/{first}/item.svg",
                 url2=f"i/furniture/{more[-1]}/item.svg", text="condo.hatch.news.nest.text", upgrades=",".join(str(NESTS[name][0]) for name in more))
             for first, level, more in CHAINS]
    places = list(PLACES.values())
    upgrades = [row("Capacity", itemid=place[0], nests=sum(more for _, _, more in places[:i + 1]), upgrade=places[i + 1][0] if places[i + 1:] else 0)
                for i, place in enumerate(places)]
    groups = {"Eggs": eggs, "Levels": levels, "Nests": nests, "Upgrades": upgrades}
    return "  <Hatchlings>\n" + "".join(f"    <{name}>\n" + "\n".join(rows) + f"\n    </{name}>\n" for name, rows in groups.items()) + "  </Hatchlings>\n"
