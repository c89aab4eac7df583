"""The inhabitants: who they are, dressed from the avatar kit."""
import re
import sys

from lib import TOOLS

sys.path.insert(0, str(TOOLS / "avatar"))
import preview as avatar  # noqa: E402

PRE = avatar.COLOURS["presets"]

PEOPLE = [
    dict(id="marlo", name="Marlo Quince", body="male", job="Lamplighter of Lantern Square", about="Lights every lamp by hand and knows who sits under which.",
         clothes=["knit_001", "raincoat_001", "jeans_001", "boots_001", "cap_001"], hair="buzz", skin=1, colour=6, eye=1, feat=(1, 3, 2, 1), extra=["moustache_001"], prop="lantern", pose=("talk", 160),
         where="Lantern Square", habits=["Starts at dusk by the fountain and walks clockwise.", "Hums the same four notes; answers with the fifth if you hum along.", "Never passes the cat without a bow."],
         greetings=["Evening! Stand here a moment, this one flickers when it likes someone.", "Twelve lamps down, ninety to go. Walk with me?", "You brought the good weather. I will note it."],
         quest=dict(title="The thirteenth lamp", task="Find the lamp that Marlo forgot, somewhere between the square and the harbour, and tap it three times.", reward="A pocket lantern")),
    dict(id="tansy", name="Tansy Brook", body="female", job="Keeps The Moon & Kettle", about="Remembers your drink before your name.",
         clothes=["tee_002", "dungarees_001", "trainers_001"], hair="bun", skin=4, colour=1, eye=2, feat=(3, 1, 1, 1), prop="tray", pose=("talk", 160),
         where="The Moon & Kettle", habits=["Writes the evening's menu on the board and spells one word wrong on purpose.", "Puts an extra cup on the table for whoever comes next.", "Dances behind the counter when she thinks nobody looks."],
         greetings=["Sit anywhere. The sofa is softest, the window is nosiest.", "Moon milk? You look like moon milk.", "Careful, the plum cake is still telling its story."],
         quest=dict(title="One word wrong", task="Spot the misspelt word on the board and tell Tansy before the kettle boils.", reward="A slice of plum cake to throw or to share")),
    dict(id="ebba", name="Ebba Sorrel", body="female", job="Captain of the ferry Marigold", about="Has sailed round the island nine thousand times and still waves at it.",
         clothes=["stripes_001", "blazer_001", "flares_001", "loafers_001"], hair="pixie", skin=2, colour=7, eye=5, feat=(1, 3, 2, 2), prop="mug", pose=("talk", 160),
         where="Gull Pier", habits=["Will not leave the quay before her tea is finished.", "Names every wave that is taller than a chair.", "Collects hats that the wind brings."],
         greetings=["Mind the gap. It is only water, but it is proud.", "We sail in five minutes, or in ten. The sea has no watch.", "Hold this rope. Good. Now you are crew."],
         quest=dict(title="Hats overboard", task="Fish three lost hats out of the harbour and bring them back to their owners.", reward="A captain's nod and a harbour badge")),
    dict(id="pim", name="Pim Larkin", body="male", job="Postman of paper boats", about="Delivers everything, mostly to the right person.",
         clothes=["shirt_001", "shorts_001", "hightops_001", "satchel_001", "beanie_001"], hair="buzz", skin=7, colour=0, eye=3, feat=(3, 2, 1, 3), prop="letter", pose=("talk", 160),
         where="Old Town steps", habits=["Runs everywhere, then forgets why.", "Folds unread letters into boats and lets the canal sort them.", "Knocks in a different rhythm for every door."],
         greetings=["Post! Or... wait. Are you upstairs?", "I have a letter for somebody with your smile.", "Quick question: which way is west?"],
         quest=dict(title="Return to sender", task="Carry a damp letter to the one inhabitant who is never at home twice in the same place.", reward="Ten paper planes")),
    dict(id="odile", name="Odile Wren", body="female", job="Tailor at Thread & Thimble", about="Sees a crooked hem from across the water.",
         clothes=["dress_002", "pumps_001", "glasses_001"], hair="bob", skin=0, colour=0, eye=4, feat=(2, 2, 2, 2), prop="tape", pose=("talk", 160),
         where="Velvet Hill", habits=["Pins a ribbon on anyone who says thank you.", "Speaks to fabrics first, to people second.", "Dresses the shop window to match the sunset."],
         greetings=["Turn round. Slowly. Oh, you are a teal person.", "Nothing is wrong with your outfit that courage cannot fix.", "Hold still, there is a thread of starlight on you."],
         quest=dict(title="Something borrowed", task="Wear three pieces you have never worn together and let two players guess which is the oldest.", reward="A ribbon in your favourite colour")),
    dict(id="bo", name="Bo Harrow", body="male", job="Plays the records on Drum Row", about="Talks little, and only between songs.",
         clothes=["tee_001", "bomber_001", "joggers_001", "hightops_001"], hair="fade", skin=6, colour=0, eye=3, feat=(4, 3, 2, 1), beard=True, prop="phones", pose=("talk", 160),
         where="Drum Row", habits=["Nods for yes, nods slower for no.", "Plays one slow song every hour so that people sit down and talk.", "Keeps the first record he ever bought and has never played it."],
         greetings=["Mm. Stay for the next one.", "You walk in three-four time. I like that.", "Request? Whisper it. I will pretend it was my idea."],
         quest=dict(title="The missing beat", task="Collect four sounds from four districts by standing still where they are loudest, and bring them to Bo.", reward="A new dance move")),
    dict(id="nella", name="Nella Fig", body="female", job="Gardener of the Moon Garden", about="Plants by night, apologises to worms.",
         clothes=["tank_001", "skirt_001", "boots_001", "scarf_001"], hair="curls", skin=8, colour=1, eye=1, feat=(1, 1, 1, 3), prop="pot", pose=("talk", 160),
         where="Gloaming Hill", habits=["Gives every seedling a middle name.", "Waters the benches too, in case.", "Can tell the time by which flowers are awake."],
         greetings=["Shh. The poppies have just dropped off.", "You have kind shoes. Would you step over there, please?", "Take a seed. No, that is a beetle. Take the other one."],
         quest=dict(title="Middle names", task="Find the three seedlings in the Moon Garden that still have no middle name, and give them one.", reward="A seed that opens at dusk")),
    dict(id="umber", name="Professor Umber Toll", body="male", job="Keeper of keys", about="Owns a key for every door and is missing one door.",
         clothes=["shirt_001", "blazer_001", "jeans_001", "loafers_001", "scarf_001"], hair="sweep", skin=9, colour=11, eye=5, feat=(2, 3, 1, 2), extra=["moustache_001"], prop="key", pose=("talk", 160),
         where="The Patient Gate", habits=["Listens at keyholes, but only to the door itself.", "Counts his keys before tea and after tea; the numbers differ.", "Begins every story in the middle."],
         greetings=["...and that is why the goat had the key. Oh! Good evening.", "You have the look of someone who opens things.", "Do not mind the gate. It is only shy."],
         quest=dict(title="A door for a key", task="Take the smallest key through town until it warms up in your hand, then tell Umber where.", reward="One turn at the Patient Gate")),
]


def dressed(p):
    f = p["body"] == "female"
    b, k = p["body"], p["body"][0]
    e, br, no, mo = p["feat"]
    items = [f"{b}/body_001", f"{b}/{k}head_001", f"{b}/{k}eye_{e:03d}", f"{b}/{k}eyebrow_{br:03d}", f"{b}/nose_{no:03d}", f"{b}/mouth_{mo:03d}", f"{b}/hair_{p['hair']}"]
    if p.get("beard"):
        items[1] = "male/beard_001"
    items += ["male/" + i for i in p.get("extra", [])] + ["clothes/" + c for c in p["clothes"]]
    hair = PRE["hair"][p["colour"]]
    brow = "#%02X%02X%02X" % tuple(round(int(hair[i:i + 2], 16) * .72) for i in (1, 3, 5))
    return dict(body=b, items=items, look=dict(skin=PRE["skin"][p["skin"]], hair=hair, eye=PRE["eye"][p["eye"]], brow=brow)), f


def figure(p, view=3, pose=None, face=None):
    """A figure without masks: whoever wears a hat here wears short hair."""
    svg = avatar.figure(dressed(p)[0], view, *(pose or p["pose"]), face=face)
    svg = re.sub(r"<mask.*?</mask>", "", svg, flags=re.S)
    svg = re.sub(r' mask="[^"]*"', "", svg)
    svg = re.sub(r'(<[^>]*?) (?:id|data-[a-z]+|overflow|style|class)="[^"]*"', r"\1", svg)
    return re.sub(r"\)(rotate|scale)", r") \1", svg)
