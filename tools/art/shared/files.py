"""Where drawings lie: what the client ships in data/art, what the content server gives out in content."""
import pathlib

PROJECT = pathlib.Path(__file__).resolve().parents[3]
ART, CONTENT = PROJECT / "data/art", PROJECT / "content"

# Rooms that scripts call by a short name: save("world/cafe/50-sofa.svg"). All others are called as their folder below content/i/world.
ROOMS = {
    "plaza": "arcadia-boardwalk-exterior",
    "velvet": "districts/soho/exterior",
    "runway": "districts/soho/catwalk",
    "spark": "districts/electric_avenue/exterior",
    "diner": "districts/electric_avenue/vinyl",
    "garage": "districts/electric_avenue/garage",
    "hill": "districts/nevermore/exterior",
    "golden": "districts/nevermore/goldenkey_dungeon",
    "crystal": "districts/nevermore/crystalkey_dungeon",
    "obsidian": "districts/nevermore/obsidian_dungeon",
    "meadow": "districts/wonderland/exterior",
    "bakery": "districts/wonderland/vira_varur_int",
    "scope": "districts/wonderland/skyscope",
    "beach": "districts/boardwalk/beach",
    "lounge": "districts/boardwalk/starlight_lounge",
    "bar": "districts/pier/shipwreck",
    "comet": "districts/dazmora/exterior",
    "slots": "slotmachine",
    "puppy": "videopoker",
    "hut": "card_game",
}


def where(file):
    """The path of a drawing: "world/ROOM/…" lies with its room, "content/…" where it says, everything else below data/art."""
    file = str(file)
    start, _, rest = file.partition("/")
    if start == "world":
        room, _, rest = rest.partition("/")
        return CONTENT / "i/world" / ROOMS.get(room, room) / rest
    return (PROJECT if start == "content" else ART) / file


def write(file, text):
    path = where(file)
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(text)
