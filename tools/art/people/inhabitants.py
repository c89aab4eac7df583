"""The inhabitants: who they are, and what they carry. tools/content/figures.py makes their pictures and lines from inhabitants.json."""
from art.shared.people import *

PEOPLE = [
    dict(id="marlo", tint=GOLD, name="Marlo Quince", body="male", job="Lamplighter of Lantern Square", about="Lights every lamp by hand and knows who sits under which.",
         clothes=["knit_001", "raincoat_001", "jeans_001", "boots_001", "cap_001"], hair="buzz", skin=1, colour=6, eye=1, feat=(1, 1, 3, 2, 1), extra=["moustache_001"], prop="lantern", pose=("talk", 160),
         where="Lantern Square", habits=["Starts at dusk by the fountain and walks clockwise.", "Hums the same four notes; answers with the fifth if you hum along.", "Never passes the cat without a bow."],
         greetings=["Evening! This lamp flickers. It likes you.", "Twelve lit, ninety to go. Mind the ladder.", "You brought the good weather. I will note it."],
         quest=dict(title="The thirteenth lamp", task="Find the lamp that Marlo forgot, somewhere between the square and the harbour, and tap it three times.", reward="A pocket lantern", picture="Quest_Lamp")),
    dict(id="tansy", tint=CORAL, name="Tansy Brook", body="female", job="Keeps The Moon & Kettle", about="Remembers your drink before your name.",
         clothes=["tee_002", "dungarees_001", "trainers_001"], hair="bun", skin=4, colour=1, eye=2, feat=(1, 3, 1, 1, 1), prop="tray", pose=("talk", 160),
         where="The Moon & Kettle", habits=["Writes the evening's menu on the board and spells one word wrong on purpose.", "Puts an extra cup on the table for whoever comes next.", "Dances behind the counter when she thinks nobody looks."],
         greetings=["Sit anywhere. The window is nosiest.", "Moon milk? You look like moon milk.", "Careful, the plum cake is still talking."],
         quest=dict(title="One word wrong", task="Spot the misspelt word on the board and tell Tansy before the kettle boils.", reward="A slice of plum cake to throw or to share", picture="Quest_Board")),
    dict(id="ebba", tint=GEM, name="Ebba Sorrel", body="female", job="Captain of the ferry Marigold", about="Has sailed round the island nine thousand times and still waves at it.",
         clothes=["stripes_001", "blazer_001", "flares_001", "loafers_001"], hair="pixie", skin=2, colour=7, eye=5, feat=(1, 1, 3, 2, 2), prop="mug", pose=("talk", 160),
         where="Gull Pier", habits=["Will not leave the quay before her tea is finished.", "Names every wave that is taller than a chair.", "Collects hats that the wind brings."],
         greetings=["Mind the gap. It is proud water.", "We sail in five. The sea has no watch.", "Hold this rope. Good. Now you are crew."],
         quest=dict(title="Hats overboard", task="Fish three lost hats out of the harbour and bring them back to their owners.", reward="A captain's nod and a harbour badge", picture="Quest_Hat")),
    dict(id="pim", tint="#6FCBF2", name="Pim Larkin", body="male", job="Postman of paper boats", about="Delivers everything, mostly to the right person.",
         clothes=["shirt_001", "shorts_001", "hightops_001", "satchel_001", "beanie_001"], hair="buzz", skin=7, colour=0, eye=3, feat=(1, 3, 2, 1, 3), prop="letter", pose=("talk", 160),
         where="Old Town steps", habits=["Runs everywhere, then forgets why.", "Folds unread letters into boats and lets the canal sort them.", "Knocks in a different rhythm for every door."],
         greetings=["Post! Or... wait. Are you upstairs?", "I have a letter for somebody with your smile.", "Quick question: which way is west?"],
         quest=dict(title="Return to sender", task="Carry a damp letter to the one inhabitant who is never at home twice in the same place.", reward="Ten paper planes", picture="Quest_Letter")),
    dict(id="odo", tint="#F2907C", name="Odo Crumb", body="male", job="Bakes inside a mushroom", about="Says that flour is only snow that has found a purpose.",
         clothes=["tee_002", "joggers_001", "loafers_001", "bakerscoat_001", "toadstool_001"], hair="buzz", skin=2, colour=6, eye=1, feat=(1, 1, 3, 2, 2), extra=["moustache_001"], prop="pin", pose=("talk", 160),
         where="Vira Varur, in Mossbell Meadow", habits=["Sings to dough, and slower to the sad ones.", "Has never found the flour on his nose. Nobody has told him.", "Keeps the first slice for the snail."],
         greetings=["Come in! Mind the roof, it still grows.", "Fish or flower? There is no wrong cake.", "Do I have something on my face?"],
         quest=dict(title="The fifth shape", task="Ask three people which shape their cake should have, and tell Odo the one that nobody else has said.", reward="A cake that knows your name", picture="Quest_Board")),
    dict(id="odile", tint="#A98BF0", name="Odile Wren", body="female", job="Tailor at Thread & Thimble", about="Sees a crooked hem from across the water.",
         clothes=["dress_002", "pumps_001", "glasses_001"], hair="bob", skin=0, colour=0, eye=4, feat=(1, 2, 2, 2, 2), prop="tape", pose=("talk", 160),
         where="Velvet Hill", habits=["Pins a ribbon on anyone who says thank you.", "Speaks to fabrics first, to people second.", "Dresses the shop window to match the sunset."],
         greetings=["Turn round. Slowly. Oh, I like who that is!", "A lovely outfit. It only lacks courage.", "Hold still. There is starlight on you."],
         quest=dict(title="Something borrowed", task="Wear three pieces you have never worn together and let two players guess which is the oldest.", reward="A ribbon in your favourite colour", picture="Quest_Hanger")),
    dict(id="bo", tint=ROSE, name="Bo Harrow", body="male", job="Plays the records on Drum Row", about="Talks little, and only between songs.",
         clothes=["tee_001", "bomber_001", "joggers_001", "hightops_001"], hair="fade", skin=6, colour=0, eye=3, feat=(0, 4, 3, 2, 1), prop="phones", pose=("talk", 160),
         where="Drum Row", habits=["Nods for yes, nods slower for no.", "Plays one slow song every hour so that people sit down and talk.", "Keeps the first record he ever bought and has never played it."],
         greetings=["Mm. Stay for the next one.", "You walk in three-four time. I like that.", "A song? The piano knows. It was my idea."],
         quest=dict(title="The missing beat", task="Collect four sounds from four districts by standing still where they are loudest, and bring them to Bo.", reward="A new dance move", picture="Quest_Record")),
    dict(id="nella", tint=LEAF, name="Nella Fig", body="female", job="Gardener of the Moon Garden", about="Plants by night, apologises to worms.",
         clothes=["stripes_001", "dungarees_001", "boots_001", "scarf_001"], hair="curls", skin=8, colour=1, eye=1, feat=(1, 1, 1, 1, 3), prop="pot", pose=("talk", 160),
         where="Gloaming Hill", habits=["Gives every seedling a middle name.", "Waters the benches too, in case.", "Can tell the time by which flowers are awake."],
         greetings=["Shh. The poppies have just dropped off.", "Kind shoes. Mind the seedlings, please.", "Take a seed. No, that is a beetle."],
         quest=dict(title="Middle names", task="Find the three seedlings in the Moon Garden that still have no middle name, and give them one.", reward="A seed that opens at dusk", picture="Quest_Seed")),
    dict(id="umber", tint="#F2A08C", name="Professor Umber Toll", body="male", job="Keeper of keys", about="Owns a key for every door and is missing one door.",
         clothes=["shirt_001", "blazer_001", "jeans_001", "loafers_001", "scarf_001"], hair="sweep", skin=9, colour=11, eye=5, feat=(1, 2, 3, 1, 2), extra=["moustache_001"], prop="key", pose=("talk", 160),
         where="The Patient Gate", habits=["Listens at keyholes, but only to the door itself.", "Counts his keys before tea and after tea; the numbers differ.", "Begins every story in the middle."],
         greetings=["...so the goat had the key. Good evening!", "You look like somebody who opens things.", "Do not mind the gate. It is only shy."],
         quest=dict(title="A door for a key", task="Take the smallest key through town until it warms up in your hand, then tell Umber where.", reward="One turn at the Patient Gate", picture="Quest_Door")),
    dict(id="latch", tint="#A98BF0", name="Philomena Latch", body="female", job="Mistress of keys on Gloaming Hill", about="Has a hundred pockets and knows by heart what is in ninety-nine.",
         clothes=["shirt_001", "flares_001", "pocketcoat_001", "loafers_001", "scarf_001", "glasses_001"], hair="bun", skin=1, colour=7, eye=4, feat=(1, 3, 1, 1, 1), prop="keyring", pose=("talk", 160),
         where="Gloaming Hill", habits=["Looks for her glasses with her glasses on.", "Pays with buttons, and gets change.", "Locks every door twice and then checks the window."],
         greetings=["A key? Third row, behind the biscuit.", "Mind the stair, dear. It goes first.", "Hold out your hand. There. What is it?"],
         quest=dict(title="The hundredth pocket", task="Help Philomena to find out what is in the one pocket that she has never opened.", reward="Whatever it is", picture="Quest_Door")),
]

# Things in hands: short drawings round the grip, on a grid of 32
PROPS = {
    "lantern": ("#5A3640:2 M0 0V5|#5A3640 M-6 7Q0 2 6 7Z|Y b(-6,7,12,15,3)|G b(1,7,5,15,2.500)|I e(-1,14.500,2.500,4.500)|#5A3640 b(-7,21,14,3.500,1.500)", .95, 0, 0),
    "pin": ("#D99A6C b(-17,-5,34,10,5)|#F0C08A b(-15,-4,30,3,1.500)|#8A4A3A b(-25,-2.500,9,5,2.500) b(16,-2.500,9,5,2.500)", .95, -4, 0),
    "tray": ("#8A5A3C b(-17,-3,34,3.500,1.700)|#C98A5E b(-17,-4,34,2,1)|W M-12 -12H-3V-8Q-3 -4 -7.500 -4T-12 -8Z|T M3 -13H12V-8Q12 -4 7.500 -4T3 -8Z|#A8604A b(-12,-12,9,2,0) b(3,-13,9,2,0)|l1.400 M-8 -15Q-6.500 -17 -8 -19M7 -16Q8.500 -18 7 -20", 1, -4, -3),
    "mug": ("C M-6 -11H6V-2Q6 2 2 2H-2Q-6 2 -6 -2Z|#D9532F M2 -11H6V-2Q6 2 2 2H0Q3 0 2 -11Z|c2.200 M-6 -8Q-10.500 -8 -10.500 -5T-6 -2|W s(0,-4.500,3.500)|l1.500 M-2 -14Q0 -16 -2 -18M2.500 -14Q4.500 -16 2.500 -18", .9, -1, -1),
    "letter": ("#B9ABDA b(-11,-8,22,16,2)|W b(-11,-8.700,22,15.500,2)|#C7B6EA:1.400 M-10 -7.500L0 1L10 -7.500|R h(0,.500,3.600)", .85, -4, -8),
    "tape": ("G M-3 -3Q-6 12 -3 24H2Q-1 12 2 -3Z|#8A5A3C:1 M-4 3H-2M-4.500 8H-2.500M-4 13H-2M-3.700 18H-1.700|#E2395F o(0,-3,5)|P o(0,-3,2.400)", .9, 0, 2),
    "phones": ("#2A1B4E:4 M-13 2Q-13 12 0 12T13 2|C b(-17,-4,7,12,3) b(10,-4,7,12,3)|#D9532F b(-17,-4,2.500,12,1.200) b(14.500,-4,2.500,12,1.200)", .95, 0, 2),
    "pot": ("#23805A:2 M0 -8V-16|F M0 -12Q-8 -12 -9 -18Q-1 -19 0 -12ZM0 -11Q7 -11 9 -16Q2 -18 0 -11Z|M o(0,-20,3.200) o(4,-23,3.200) o(-4,-23,3.200) o(0,-26,3.200)|Y o(0,-23,2.200)|C M-7 -8H7L5 4H-5Z|#D9532F M2 -8H7L5 4H1Z|#FF9A7C b(-8,-9.500,16,3.500,1.500)", .95, -3, -1),
    "keyring": ("#8A5A3C:2.600 M-8 4a8 8 0 1 0 16 0a8 8 0 1 0 -16 0|#D98A1E:3 M-4 11L-9 27M-9 27l-5 -1.500M-7.500 22l-4 -1.300|#35D0C5:3 M1 12V31M1 31H6M1 25.500H5|#A98BF0:3 M5 10L13 24M13 24l5 -2M10 19l4 -2", .95, 0, 0),
    "key": ("#D98A1E:3.400 M-6 -22a6 6 0 1 0 12 0a6 6 0 1 0 -12 0M0 -16V6M0 5H6M0 0H4.500|#FFC547:2.200 M-6 -22.500a6 6 0 1 0 12 0a6 6 0 1 0 -12 0M0 -16.500V5.500M0 4.500H6M0 -.500H4.500|E s(0,-22.500,3.500)", 1, -2, -1),
}


def stand(a, p, face=None, prop=True, view=3):
    """The dressed figure with the thing it carries."""
    a.raw(figure(p, view, face=face or REST))
    if prop:
        text, k, dx, dy = PROPS[p["prop"]]
        at = avatar.joints(p["body"], avatar.pose_at(*p["pose"]), avatar.ANGLES[view])
        x, y = at["neck_marker" if p["prop"] == "phones" else "hand_right_marker"][:2]
        x, y = (0, y + 4) if p["prop"] == "phones" else (x, y)
        if p["prop"] == "lantern":
            a.glow(round(x), round(y + 12), 26, None, GLOW, .75)
        put(a, text, round(x + dx, 1), round(y + dy, 1), k)


def draw():
    tell("inhabitants", PEOPLE, stand)
