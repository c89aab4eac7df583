#!/usr/bin/env python3
"""Writes content/items.json, the list of everything that can be owned, one item a line, and its English names.

id: how messages name it. url: its folder. wear: 1 female, 2 male, 3 both. coins, gems: what it costs; an item without a
price is free. starter: every newcomer has it.
"""
import json
import pathlib
import re

CONTENT = pathlib.Path(__file__).resolve().parents[2] / "content"
STRINGS = CONTENT / "config/strings_en.properties"

# url: (id, coins, gems, level). New clothes get the next free id: what players own is kept by it.
CLOTHES = {
    "tee_001": (3001, 0, 0, 1), "tee_002": (3002, 0, 0, 1), "stripes_001": (3003, 120, 0, 1), "hoodie_001": (3004, 280, 0, 1),
    "tank_001": (3005, 0, 0, 1), "shirt_001": (3006, 160, 0, 1), "knit_001": (3007, 240, 0, 2), "jeans_001": (3008, 0, 0, 1),
    "joggers_001": (3009, 0, 0, 1), "shorts_001": (3010, 90, 0, 1), "flares_001": (3011, 180, 0, 1), "skirt_001": (3012, 0, 0, 1),
    "dress_001": (3013, 320, 0, 1), "dress_002": (3014, 0, 6, 3), "dungarees_001": (3015, 260, 0, 1), "bomber_001": (3016, 420, 0, 2),
    "blazer_001": (3017, 480, 0, 3), "raincoat_001": (3018, 360, 0, 1), "trainers_001": (3019, 0, 0, 1), "hightops_001": (3020, 220, 0, 1),
    "boots_001": (3021, 300, 0, 2), "loafers_001": (3022, 190, 0, 1), "pumps_001": (3023, 210, 0, 1), "slippers_001": (3024, 0, 0, 1),
    "socks_001": (3025, 25, 0, 1), "glasses_001": (3026, 75, 0, 1), "shades_001": (3027, 110, 0, 1), "cap_001": (3028, 95, 0, 1),
    "beanie_001": (3029, 85, 0, 1), "sunhat_001": (3030, 130, 0, 1), "crown_001": (3031, 0, 15, 5), "scarf_001": (3032, 70, 0, 1),
    "satchel_001": (3033, 260, 0, 2),
}
STARTERS = {"tee_001", "tee_002", "tank_001", "jeans_001", "joggers_001", "skirt_001", "trainers_001", "slippers_001"}
UNDERWEAR = {"under_top_001": 3901, "under_001": 3902}

# id, folder below i/throwables, title, coins for five.
THROWABLES = [
    (2027000, "snowball", "Snowball", 20), (2027001, "snowflake", "Snowflake", 20), (2027002, "candycane", "Candy cane", 25),
    (2027003, "ice", "Ice cube", 20), (2026499, "skull", "Sugar skull", 30), (2026500, "flower", "Flower", 0),
    (2026723, "paperplane", "Paper plane", 0), (26142, "ministores_catwalk/tomato", "Tomato", 15),
    (26143, "ministores_catwalk/popcorn", "Popcorn", 15), (26144, "ministores_catwalk/heart", "Heart", 25),
    (26145, "ministores_catwalk/rose", "Rose", 25), (26146, "waterballoon", "Water balloon", 30), (26147, "cookie", "Cookie", 15),
    (26148, "fallleaf", "Autumn leaf", 10), (2026501, "starfish", "Starfish", 10), (2026502, "cake", "Slice of cake", 10),
    (2027118, "paintball", "Paintball", 35), (2027119, "loveletter", "Love letter", 25), (2027120, "cowbell", "Cowbell", 40),
]
EMOTES = ["Heart", "Star", "Thumb", "Music", "Sun", "Cloud", "Tea", "Idea", "Question", "Surprise", "Party", "Sleep", "Brb"]
EMOTE_TITLES = {"Thumb": "Thumbs up", "Brb": "Back soon", "Tea": "Tea break", "Idea": "Idea!", "Question": "Hm?", "Surprise": "Oh!",
                "Party": "Party!", "Sleep": "Sleepy"}
# female id, male id, animation, title, colour in a dance-off (red, green, blue)
MOVES = [(2026176, 2026173, "wave", "Wave", None), (2026177, 2026174, "cheer", "Cheer", "b"), (2026178, 2026175, "dance_001", "Groove", "r"),
         (2026182, 2026179, "dance_002", "Sway", "g"), (2026585, 2026582, "bow", "Bow", None)]
# What is sold, and the clothes that bring a move as long as they are worn.
MOVES_FOR_SALE = {"bow": 150}
MOVE_OF = {"cap_001": "bow", "beanie_001": "bow", "sunhat_001": "bow", "crown_001": "bow"}
# What a service costs. Nobody owns it.
FEES = [(3001503, "i/fees/booth", "Surprise outfit", 25)]


def items():
    skin = 1001
    for entry in json.loads((CONTENT / "i/avatars/index.json").read_text()):
        name = entry["url"].split("/")[1]
        if name.startswith("under_skindeep"):  # the program's own, for tattoos
            continue
        item = {"url": "i/avatars/" + entry["url"], "title": entry["title"], "location": entry["location"], "subtype": entry["location"],
                "wear": {"f": 1, "m": 2, "fm": 3}[entry["bodies"]]}
        if name in UNDERWEAR:
            yield {"id": UNDERWEAR[name], **item, "category": "c", "type": "unde", "starter": True}
        elif name in CLOTHES:
            number, coins, gems, level = CLOTHES[name]
            yield {"id": number, **item, "category": "c", "coins": coins, "gems": gems, "level": level, "starter": name in STARTERS,
                   "move": MOVE_OF.get(name)}
        else:  # bodies, faces and hair belong to everybody
            yield {"id": skin, **item, "category": "s"}
            skin += 1
    for number, url, title, coins in THROWABLES:
        yield {"id": number, "url": "i/throwables/" + url, "title": title, "category": "e", "subtype": "throw", "coins": coins}
    for number, name in enumerate(EMOTES, 26000):
        yield {"id": number, "url": "i/emotes/" + name.lower(), "title": EMOTE_TITLES.get(name, name), "category": "e", "subtype": "emote"}
    for female, male, animation, title, colour in MOVES:
        for number, body, wear in ((female, "female", 1), (male, "male", 2)):
            yield {"id": number, "url": f"i/avatars/animation/{body}/{animation}", "title": title, "category": "a", "type": colour,
                   "subtype": "move", "wear": wear, "coins": MOVES_FOR_SALE.get(animation, 0), "starter": animation not in MOVES_FOR_SALE}
    for number, url, title, coins in FEES:
        yield {"id": number, "url": url, "title": title, "category": "f", "subtype": "fee", "coins": coins}


def main():
    lines, titles = [], {}
    for item in items():
        key = "item." + re.sub(r"^i/(avatars/)?(animation/\w+/)?(clothes/)?", "", item["url"]).replace("/", ".")
        titles[key] = item.pop("title")
        item["name"] = key
        lines.append(json.dumps({k: v for k, v in item.items() if v}))
    (CONTENT / "items.json").write_text("[\n" + ",\n".join(lines) + "\n]\n")
    names = "".join(f"{key} = {title}\n" for key, title in titles.items())
    text = STRINGS.read_text()
    STRINGS.write_text(re.sub(r"(?<=^# Items \(written by tools/content/items.py\)\n)(item\..*\n)*", lambda _: names, text, flags=re.M))
    print(len(lines), "items")


if __name__ == "__main__":
    main()
