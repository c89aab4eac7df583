"""Guides who speak on the big screens, and the two silhouettes: people of the avatar kit with something in hand."""
import re
import xml.etree.ElementTree as ET

from art.toolkit.pieces import *
from art.toolkit import classic
from art.shared import icons
from art.avatar import figures as avatars

STAGE = {"#6A4299": "#2DB3AC", "#593385": "#1C8C90", "#3B1F5F": "#0F4F5E"}  # the evening dress in teal: violet would sink into plum
K, W = 5.2, 800  # size of a person, and width of the picture; design units


class Cast(Library):
    """A file of people. What several of them share, such as a head, stands in it once."""

    def __init__(self, file):
        super().__init__(file, 1100)
        self.parts = {}

    def person(self, who, view, animation, ms, face):
        out, text = "", avatars.figure(who, view, animation, ms, face=face)
        for c, own in STAGE.items():
            text = text.replace(c, own)
        for g in ET.fromstring(f"<g>{text}</g>"):
            body = "".join(ET.tostring(e, "unicode") for e in g)
            body = re.sub(r"(\.\d)\d+", r"\1", body)
            if body not in self.parts:
                self.parts[body] = f"part{len(self.parts) + 1}"
                self.art.out.append(f'<symbol id="{self.parts[body]}" overflow="visible"><g stroke-linecap="round" stroke-linejoin="round">{body}</g></symbol>')
            out += f'<use href="#{self.parts[body]}" transform="{g.get("transform")}"/>'
        return out


def hands(who, view, animation, ms):
    """Both hands, the one that reaches furthest first, and the mouth."""
    at = avatars.joints(who["body"], avatars.pose_at(animation, ms), avatars.ANGLES[view])
    two = sorted((at[f"hand_{side}_marker"][:2] for side in ("left", "right")), key=lambda p: -abs(p[0]) - max(0, -p[1] - 90))
    return two, at["head_marker"]


def ball(number, c):
    def one(a):
        a.circ(0, 0, 15, shade(c, .35))
        a.circ(0, -.6, 14.2, c)
        a.circ(0, -.6, 8.6, CREAM)
        a.text(0, 3.4, number, 11, INK, 900)
        a.path("M-11 -5A12 12 0 0 1 -4 -11.500A16 16 0 0 0 -11 -5Z", "#FFFFFF", opacity=.8)
    return one


def thing(a, what, x, y, k, turn=0):
    a.glow(x, y, 27 * k, None, GLOW, .75)
    if what in ("mail", "drink", "cards", "dice", "egg", "music", "clock"):  # these are cream: they need a ground on paper
        a.circ(round(x), round(y), round(18.5 * k), PLUM5)
        a.circ(round(x), round(y), round(17.3 * k), PLUM7)
        k *= .82
    a.open(transform=f"translate({x:.0f} {y:.0f}) rotate({turn}) scale({k:.2f})")
    if callable(what):
        what(a)
    elif what == "coin":
        classic.coin(a, 0, 0, 14)
    elif what == "gem":
        classic.gem(a, -15, -13, .28)
    else:
        a.raw(icons.ico(what))
    a.close()


def witch_hat(a, x, y):
    """Over the hair, in the units of a person."""
    a.path(f"M{x - 34} {y + 5}Q{x} {y - 9} {x + 34} {y + 5}Q{x + 36} {y + 10} {x + 28} {y + 10}Q{x} {y + 1} {x - 28} {y + 10}Q{x - 36} {y + 10} {x - 34} {y + 5}Z", "#3A2468", stroke="#1C1338", stroke_width=1)
    a.path(f"M{x - 21} {y + 2}Q{x - 12} {y - 18} {x - 4} {y - 44}Q{x + 8} {y - 58} {x + 20} {y - 50}Q{x + 8} {y - 48} {x + 12} {y - 30}Q{x + 16} {y - 12} {x + 21} {y + 2}Q{x} {y - 6} {x - 21} {y + 2}Z", "#4A3087", stroke="#1C1338", stroke_width=1)
    a.path(f"M{x - 20.500} {y + 1}L{x - 17} {y - 7}Q{x} {y - 14} {x + 18} {y - 7}L{x + 20.500} {y + 1}Q{x} {y - 6.500} {x - 20.500} {y + 1}Z", CORAL)
    a.path(sparkle(x, y - 7.500, 6), GOLD_L)


def sun_hat(a, x, y):
    a.path(f"M{x - 41} {y + 7}Q{x - 30} {y - 6} {x} {y - 7}T{x + 41} {y + 7}Q{x + 42} {y + 12} {x + 34} {y + 10}Q{x} {y + 1} {x - 34} {y + 10}Q{x - 42} {y + 12} {x - 41} {y + 7}Z", "#F2CF86", stroke="#8C5A2B", stroke_width=1)
    a.path(f"M{x - 22.500} {y}Q{x - 22} {y - 24} {x} {y - 25}T{x + 22.500} {y}Q{x} {y - 7} {x - 22.500} {y}Z", "#F7DA9C", stroke="#8C5A2B", stroke_width=1)
    a.path(f"M{x - 22.500} {y}L{x - 21.500} {y - 8}Q{x} {y - 15} {x + 21.500} {y - 8}L{x + 22.500} {y}Q{x} {y - 7} {x - 22.500} {y}Z", CORAL)


def cat(a, what, eyes):
    """The cat of the house, 700 square, with a find of its own."""
    fur, light, dark = "#6A50B4", "#9D86DC", "#4B3590"
    a.ell(340, 664, 260, 26, INK, opacity=.3)
    a.stroke("M470 628Q640 636 628 500Q620 440 572 452", dark, 48)
    a.path("M186 660Q160 470 262 372H414Q516 470 490 660Q486 676 460 676H216Q190 676 186 660Z", fur)
    a.path("M414 372Q516 470 490 660Q486 676 460 676H404Q452 520 392 372Z", dark)
    a.path("M262 452Q338 412 414 452Q432 560 338 576Q244 560 262 452Z", light)
    for x in (272, 404):
        a.path(f"M{x - 54} 676V636Q{x - 54} 596 {x} 596T{x + 54} 636V676Z", fur if x < 300 else "#5C44A2")
        a.stroke(f"M{x - 17} 672V650M{x + 17} 672V650", dark, 7)
    a.path("M142 226Q132 130 152 62Q158 46 172 56Q226 92 258 132Q338 108 418 132Q450 92 504 56Q518 46 524 62Q544 130 534 226Q560 408 338 408T142 226Z", fur)
    a.path("M418 132Q450 92 504 56Q518 46 524 62Q544 130 534 226Q560 408 338 408Q500 380 478 240Q470 160 418 132Z", dark)
    a.path("M172 98Q164 150 170 190Q196 156 226 142Q204 116 172 98ZM504 98Q512 150 506 190Q480 156 450 142Q472 116 504 98Z", ROSE_L)
    for x in (252, 424):
        if eyes == "shut":
            a.stroke(f"M{x - 38} 254Q{x} 216 {x + 38} 254", INK, 15)
        else:
            a.ell(x, 244, 43, 47, INK)
            a.ell(x, 244, 37, 41, GOLD_L)
            a.ell(x, 246, 23, 33, INK)
            a.circ(x + 9, 230, 9, "#FFFFFF")
    a.ell(338, 328, 62, 40, light)
    a.path("M316 296H360Q368 296 362 304L344 320Q338 325 332 320L314 304Q308 296 316 296Z", CORAL)
    a.stroke("M338 322Q332 346 306 342M338 322Q344 346 370 342", INK, 8)
    for d in ("M204 306L92 286M206 330L98 340", "M472 306L584 286M470 330L578 340"):
        a.stroke(d, CREAM, 6)
    a.path("M216 386Q338 430 460 386L464 410Q338 456 212 410Z", ROSE)
    a.circ(338, 438, 24, GOLD_D)
    a.circ(338, 435, 22, GOLD)
    thing(a, what, 590, 150 if what != "egg" else 160, 3.600, 10)


VEVIV = ("female", "wave", 1, 8, 4, (1, 1, 1, 1))
GOWN, FLAT = ["dress_002", "pumps_001"], ["loafers_001"]
GLAD = dict(mouth="laugh", eyes="open")
BEAM = dict(mouth="laugh", eyes="happy", brows="up")
# name: person (body, hair, skin, hair colour, eyes, features), clothes, view, pose, ms, face, thing in hand, hat
PEOPLE = {
    "veviv_001": (VEVIV, GOWN, 3, "wave", 480, GLAD, None, None),
    "veviv_002": (VEVIV, GOWN, 4, "talk", 160, dict(mouth="talk"), None, None),
    "veviv_003": (VEVIV, GOWN, 2, "talk", 480, GLAD, None, None),
    "veviv_004": (VEVIV, GOWN, 3, "cheer", 420, BEAM, None, None),
    "veviv_005": (VEVIV, GOWN, 3, "dance_001", 0, BEAM, None, None),
    "veviv_006": (VEVIV, GOWN, 4, "dance_002", 0, GLAD, None, None),
    "veviv_007": (VEVIV, GOWN, 3, "static", 0, dict(mouth="rest", brows="up"), None, None),
    "veviv_008": (VEVIV, GOWN, 3, "wave", 480, GLAD, "coin", None),
    "veviv_009": (VEVIV, GOWN, 2, "talk", 480, GLAD, "gift", None),
    "veviv_010": (VEVIV, GOWN, 3, "wave", 480, BEAM, "gem", None),
    "veviv_011": (VEVIV, GOWN, 2, "talk", 480, dict(mouth="rest"), "cards", None),
    "veviv_012": (VEVIV, GOWN, 2, "talk", 480, BEAM, "dice", None),
    "veviv_013": (VEVIV, GOWN, 3, "wave", 480, GLAD, "ticket", None),
    "veviv_014": (VEVIV, GOWN, 3, "wave", 480, BEAM, "trophy", None),
    "veviv_015": (VEVIV, ["tank_001", "raincoat_001", "jeans_001", "boots_001"], 3, "wave", 480, GLAD, "mail", None),
    "veviv_016": (VEVIV, ["knit_001", "skirt_001", "boots_001", "scarf_001"], 3, "wave", 480, BEAM, "star", None),
    "veviv_017": (VEVIV, ["dress_002", "boots_001"], 2, "talk", 480, BEAM, "star", "witch"),
    "veviv_018": (VEVIV, ["dress_001", "loafers_001"], 2, "talk", 480, BEAM, "drink", "sun"),
    "veviv_019": (VEVIV, ["stripes_001", "dungarees_001", "trainers_001"], 3, "cheer", 420, BEAM, None, None),
    "max_001": (("male", "sweep", 2, 0, 1, (2, 2, 1, 2)), ["shirt_001", "blazer_001", "flares_001", "loafers_001", "moustache"], 2, "talk", 480, GLAD, None, None),
    "max_002": (("male", "sweep", 2, 0, 1, (2, 2, 1, 2)), ["shirt_001", "blazer_001", "flares_001", "loafers_001", "moustache"], 3, "wave", 480, BEAM, "key", None),
    "rozuzir_001": (("male", "fade", 6, 0, 3, (1, 1, 2, 1)), ["tee_001", "bomber_001", "jeans_001", "hightops_001"], 3, "wave", 480, GLAD, "wheel", None),
    "rozuzir_002": (("male", "fade", 6, 0, 3, (1, 1, 2, 1)), ["tee_001", "bomber_001", "jeans_001", "hightops_001"], 3, "cheer", 420, BEAM, None, None),
    "klondike_solitaire_001": (("male", "knot", 0, 6, 1, (3, 1, 1, 1)), ["shirt_001", "jeans_001", "boots_001", "scarf_001"], 3, "wave", 480, GLAD, "cards", None),
    "vuvodor_solitaire_001": (("female", "bob", 5, 0, 2, (2, 2, 2, 2)), ["knit_001", "skirt_001", "boots_001", "glasses_001"], 3, "wave", 480, GLAD, "cards", None),
    "durezovadod_bingo_001": (("female", "curls", 7, 1, 3, (3, 1, 1, 3)), ["tee_002", "dungarees_001", "trainers_001"], 3, "wave", 480, BEAM, ball("24", CORAL), None),
    "durezovadod_bingo_002": (("female", "curls", 7, 1, 3, (3, 1, 1, 3)), ["tee_002", "dungarees_001", "trainers_001"], 3, "cheer", 420, BEAM, None, None),
    "vuvozizudedi_bingo_001": (("male", "shag", 1, 7, 5, (4, 3, 1, 1)), ["stripes_001", "joggers_001", "trainers_001"], 3, "wave", 480, GLAD, ball("7", GEM), None),
    "vuvozizudedi_bingo_002": (("male", "shag", 1, 7, 5, (4, 3, 1, 1)), ["stripes_001", "joggers_001", "trainers_001"], 2, "talk", 480, GLAD, ball("61", GOLD), None),
    "misc_001": (("female", "pony", 4, 2, 2, (4, 3, 1, 2)), ["hoodie_001", "jeans_001", "hightops_001"], 3, "wave", 480, GLAD, "bell", None),
    "misc_002": (("male", "buzz", 5, 0, 3, (4, 3, 2, 1)), ["tee_002", "joggers_001", "trainers_001", "beard"], 3, "wave", 480, GLAD, "clock", None),
    "misc_003": (("female", "pixie", 9, 9, 4, (3, 1, 2, 3)), ["tank_001", "shorts_001", "trainers_001"], 3, "cheer", 420, BEAM, None, None),
    "misc_004": (("male", "crop", 3, 5, 0, (1, 2, 1, 1)), ["knit_001", "blazer_001", "jeans_001", "boots_001"], 2, "talk", 480, GLAD, "heart", None),
}

GUIDES = {f"i/qv/avatars/mascot/veviv/default_hair{k + 1}_left_arm_up": (("female", hair, 1, 8, 4, (1, 1, 1, 1)), GOWN, 3, "wave", 480, GLAD, None, None)
          for k, hair in enumerate(("wave", "bob", "bun", "pony", "curls"))}
GUIDES["i/avatars/mascot/zor/zor"] = (("male", "sweep", 3, 10, 4, (3, 2, 1, 1)), ["tee_001", "blazer_001", "jeans_001", "hightops_001"], 3, "wave", 480, GLAD, None, None)


def mouth_of(who, view, head):
    """About where the mouth is, in the units of a person."""
    art = next(p["art"] for url in who["items"] for p in avatars.read_item(url, who["body"]) if "mouth" in p["art"])
    x, y = map(float, re.search(r"M\s*(-?\d*\.?\d+)[ ,]?(-?\d*\.?\d+)", avatars.draw_art(art, view, {"rest"})).groups())
    return head[0] + x, head[1] + y


def draw():
    files = {}
    for name, (who, clothes, view, pose, ms, face, held, hat) in {**PEOPLE, **GUIDES}.items():
        file = "mascot-host.svg" if "veviv" in name else "mascots.svg"
        b = files.setdefault(file, Cast(file))
        body, hair, skin, colour, eye, features = who
        person = avatars.person(body, clothes, skin, colour, eye, hair, features)
        text = b.person(person, view, pose, ms, face)
        two, head = hands(person, view, pose, ms)
        high = 1180 if hat or pose == "cheer" else 1060 if held else 980
        foot = W // 2 + (70 if held else 0), high - 26

        def one(a):
            a.ell(foot[0], foot[1], 150, 24, INK, opacity=.25)
            a.open(transform=f"translate({foot[0]} {foot[1]}) scale({K})")
            a.raw(text)
            if hat:
                (witch_hat if hat == "witch" else sun_hat)(a, round(head[0]) - (3 if view == 2 else 0), round(head[1]) - 36)
            a.close()
            if held:
                x, y = two[0]
                up = y < -110
                thing(a, held, foot[0] + K * (x - (3 if up else 10)), foot[1] + K * (y - (37 if up else 23)), 6.4, -8)
        symbol = name.rsplit("/", 1)[-1].removesuffix("_left_arm_up")
        b.symbol(symbol, W, high, one, listed=False, box=True)
        x, y = mouth_of(person, view, head)
        if name in PEOPLE:
            b.name(f"shared/mascots/{name}", symbol, W, high, design=[W, high], mouth=[round(foot[0] + K * x), round(foot[1] + K * y)])
        else:
            b.name(name, symbol, W // 3, round(high / 3))
    b = files["mascot-host.svg"]
    b.name("i/qv/avatars/mascot/bexmoor_veviv/default_left_arm_up", "veviv_015", W // 3, 353)
    b.name("i/pb/avatars/mascot/guide", "default_hair2", W // 3, 327)
    b.name("i/qv/avatars/mascot/veviv/veviv_halloween", "veviv_017", W // 3, 393)
    b.name("i/qv/avatars/mascot/veviv/veviv_summer", "veviv_018", W // 3, 393)
    b = files["mascots.svg"]
    for name, what, eyes in (("misc_005", "egg", "round"), ("misc_006", "music", "shut")):
        b.symbol(name, 700, 700, lambda a: cat(a, what, eyes), listed=False, box=True)
        b.name(f"shared/mascots/{name}", name, 700, 700, design=[700, 700], mouth=[338, 342])
    for k, c in enumerate(((LEAF, LEAF_L, ROSE), (CORAL, GOLD, GEM_D))):
        b.symbol(f"parrot{k + 1}", 400, 600, lambda a: parrot(a, *c), listed=False, box=True)
        b.name(f"i/qv/avatars/mascot/tollimar/parrot{k + 1}", f"parrot{k + 1}", 200, 300)
    for f in files.values():
        f.save()
    silhouettes()


def parrot(a, body, wing, tail):
    """On its perch, 400 wide, 600 high."""
    a.rect(70, 468, 270, 20, "#A8604A", r=10)
    a.rect(70, 468, 270, 6, "#E39A6E", r=3)
    a.path("M168 430Q150 540 172 592Q190 600 200 584Q216 500 226 430Z", shade(tail, .2))
    a.path("M196 430Q186 520 204 576Q222 584 230 568Q240 500 246 430Z", tail)
    a.path("M112 190Q104 60 208 56T312 190Q330 300 300 390Q276 470 208 470T116 390Q92 300 112 190Z", body)
    a.path("M252 66Q312 96 312 190Q330 300 300 390Q280 458 224 469Q284 380 276 260Q272 130 252 66Z", shade(body, .24))
    a.path("M150 268Q208 232 262 268Q278 372 206 428Q134 372 150 268Z", lit(body, .55))
    a.path("M104 250Q70 330 104 410Q138 430 152 392Q160 320 140 262Z", wing)
    a.path("M92 320Q104 350 150 346Q154 330 151 310Q120 316 94 290Z", shade(wing, .2))
    a.path("M304 256Q340 330 312 404Q282 424 268 388Q258 318 274 264Z", shade(wing, .15))
    a.path("M190 60Q176 14 214 4Q206 26 226 34Q232 10 262 16Q240 34 240 62Z", tail)
    for x in (164, 252):
        a.ell(x, 152, 37, 42, CREAM)
        a.ell(x + (6 if x < 200 else -6), 156, 17, 21, INK)
        a.circ(x + (12 if x < 200 else 0), 148, 6, "#FFFFFF")
    a.path("M208 158Q246 160 244 200Q238 244 208 262Q178 244 172 200Q170 160 208 158Z", GOLD)
    a.path("M208 158Q246 160 244 200Q238 244 208 262Q226 210 208 158Z", GOLD_D)
    for x in (176, 232):
        a.stroke(f"M{x - 13} 462V486M{x} 464V492M{x + 13} 462V486", GOLD_D, 10)


def silhouettes():
    b = Library("silhouettes.svg", 900)
    for body, hair, clothes in (("female", "bun", ["tee_001", "skirt_001"]), ("male", "sweep", ["tee_001", "jeans_001"])):
        who = avatars.person(body, clothes, 2, 0, 0, hair)
        who["items"] = [i for i in who["items"] if not re.search("eye|nose|mouth", i)]
        text = avatars.figure(who, 3)
        text = re.sub(r'(fill|stroke)="#[0-9A-Fa-f]{6}"', rf'\1="{PLUM5}"', text)
        text = re.sub(r"(\.\d)\d+", r"\1", re.sub(r' (fill-opacity|stroke-opacity|opacity)="[^"]*"', "", text))

        def one(a):
            a.open(transform="translate(200 950) scale(5.200)")
            a.raw(text)
            a.close()
        b.symbol(body, 400, 970, one, listed=False, box=True)
        b.texture(f"shared/silhouettes/{body}", body, 400, 970)
    b.save()
