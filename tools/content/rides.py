"""What carries people, as the wardrobe's SINGLE: name: (id, subtype, coins, gems, level). Its drawings: tools/art/wardrobe/rides.py; how people
stand on it: `animations` in content/config/worldclient.xml."""

RIDES = {
    "crate_001": (4070, "boar", 380, 0, 2), "ironing_001": (4071, "boar", 460, 0, 2),
    "doormat_001": (4074, "hove", 780, 0, 3), "cloud_001": (4075, "hove", 0, 12, 4),
    "broom_001": (4078, "scoo", 560, 0, 3), "lamp_001": (4079, "scoo", 690, 0, 4),
    "tub_001": (4082, "vehi", 0, 16, 5), "tug_001": (4083, "vehi", 1900, 0, 6),
    "gulls_001": (4086, "jetp", 0, 20, 6), "kettle_001": (4087, "jetp", 2200, 0, 7),
    "dragon_harbour_001": (4090, "drag", 3800, 0, 8), "dragon_lamp_001": (4091, "drag", 0, 36, 8),
}
