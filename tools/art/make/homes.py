"""Where the drawings live in the project: what the client ships in data/art, what the content server serves in content."""
import pathlib

PROJECT = pathlib.Path(__file__).resolve().parents[3]
HOMES = {
    "rooms/plaza": "content/i/world/arcadia-boardwalk-exterior",
    "rooms/cafe": "content/i/world/cafe",
    "rooms/tailor": "content/i/world/tailor",
    "avatar": "content/i/avatars",
    "upsell/": "content/i/zt/dialog/upsell/",
    "payment_choice/": "content/i/t/payment_choice/",
    "quests/": "content/i/quests/",
}


class Art:
    """ART / "rooms/plaza/layout.json" is that file's path."""

    def __truediv__(self, file):
        file = str(file)
        for start, home in HOMES.items():
            if file.startswith(start):
                return PROJECT / (home + file[len(start):])
        return PROJECT / "data/art" / file


ART = Art()
