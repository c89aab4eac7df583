"""Four who are on their way: they come when somebody invites them. Portraits and stories as the inhabitants have them;
tools/content/figures.py makes their pictures and lines from travellers.json."""
from art.shared.people import *

PEOPLE = [
    dict(id="bram", near=1.14, half=1.14, user=96152, name="Bram Oakley", body="male", job="Baker, on his way", about="Bakes the best bread on the coast and is afraid of bread knives.", tint=GOLD,
         clothes=["tee_005", "apron_002", "jeans_003", "loafers_001", "mittens_001", "bakerhat_001"], hair="buzz", skin=3, colour=4, eye=2, feat=(1, 6, 2, 3, 3), extra=["moustache_001"], pose=("talk", 160), where="Somewhere with an oven",
         habits=["Tears everything, slices nothing.", "Names each loaf and forgets half of the names.", "Asks what is for supper before he says good evening."],
         greetings=["Is there a knife here? No? Lovely. Hello!", "Mind the crust, it has had a long day.", "I brought buns. They were more when I left."],
         quest=dict(title="Not the sharp one", task="Help Bram share one loaf among five people without a knife.", reward="A warm bun", picture="Quest_Hat")),
    dict(id="lilo", user=96153, name="Lilo Marsh", body="female", job="Collects fog in jars", about="Has a shelf of mornings, sorted by how quiet they were.", tint=GEM_L,
         clothes=["knit_003", "fogcoat_001", "skirt_004", "boots_001", "lantern_002"], hair="wave", skin=0, colour=10, eye=0, feat=(1, 7, 4, 1, 1), pose=("talk", 160), where="Wherever one cannot see far",
         habits=["Whispers near the jars.", "Goes home when the sun comes out.", "Lends fog to shy people."],
         greetings=["Shh. This one is from a Tuesday.", "You look clear today. I can help with that.", "Hold the lid, would you? No, tighter."],
         quest=dict(title="A jar of Tuesday", task="Find the three quietest corners of the harbour and open a jar in each.", reward="A small grey morning", picture="Quest_Seed")),
    dict(id="fenn", near=1.24, half=1.24, user=96154, name="Fenn Alder", body="male", job="Half of a pair", about="Twin of somebody nobody has met.", tint="#A98BF0",
         clothes=["stripes_004", "bomber_004", "joggers_003", "trainers_004", "scarf_001"], hair="afro", skin=5, colour=3, eye=4, feat=(1, 1, 6, 3, 6), pose=("talk", 160), where="Here. Or was that the other one?",
         habits=["Orders two of everything.", "Waves at mirrors, to be polite.", "Says we, and looks round."],
         greetings=["We have met, I think. Or you two have.", "Have you seen somebody just like me?", "Sit here. That side is taken."],
         quest=dict(title="The other one", task="Leave a note for Fenn's twin in three places and see who answers.", reward="Half a medal", picture="Quest_Hint")),
    dict(id="ada", user=96155, name="Ada Finch", body="female", job="Repairs clocks", about="Is always early, and sorry about it.", tint=CORAL,
         clothes=["shirt_001", "pocketvest_001", "flares_001", "loafers_001", "glasses_001", "locket_002"], hair="bun", skin=7, colour=7, eye=3, feat=(1, 2, 3, 2, 5), pose=("talk", 160), where="On the next ferry, since this morning",
         habits=["Leaves before parties begin.", "Winds other people's watches while they talk.", "Has already read this."],
         greetings=["I am early. I will wait over there.", "Your clock is right. Twice a day.", "Good evening! Well, nearly."],
         quest=dict(title="Seven minutes", task="Bring Ada the seven minutes that the town clock has lost since spring.", reward="An afternoon that lasts", picture="Quest_Board")),
]


def draw():
    tell("travellers", PEOPLE)
