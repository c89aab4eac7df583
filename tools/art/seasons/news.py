"""Pictures of "What's new": a corner of the room that each is about, 196 x 72."""
from art.people.inhabitants import PEOPLE
from art.shared import compose, files
from art.shared.people import figure
from art.shared.pen import by_night
from content import picture

WIDTH, HEIGHT = 196, 72
# name: (room, left, top and width of the corner, who stands there: number, x, y and size)
ROOMS = {
    "bakery": ("districts/wonderland/vira_varur_int", 560, 215, 520, ()),
    "races": ("districts/pier/the_races", 575, 100, 400, ()),
    "snaps": ("districts/pier/snaps", 470, 50, 480, ()),
    "booth": ("tailor", 900, 190, 430, ()),
    "runway": ("districts/soho/catwalk", 255, 200, 420, ((5, 400, 342, .74), (1, 530, 342, .74))),
    "sand": ("districts/boardwalk/beach", 100, 400, 420, ()),
    "floor": ("districts/beat_street/battle_station", 400, 70, 640, ()),
    "diner": ("districts/electric_avenue/vinyl", 500, 30, 480, ()),
    "theatre": ("sideshow", 320, 95, 560, ()),
    "cellars": ("districts/nevermore/exterior", 680, 110, 560, ()),
    "lounge": ("districts/boardwalk/starlight_lounge", 1540, 80, 620, ()),
    "band": ("districts/electric_avenue/garage", 560, 330, 560, ()),
    "wreck": ("districts/pier/shipwreck", 560, 110, 520, ()),
    "stars": ("districts/wonderland/skyscope", 250, 60, 500, ()),
}
BY_NIGHT = {
    "tourney": ("slotmachine", 95, 250, 320, ()),
}


def save(name, drawing, box):
    folder = files.PROJECT / "content/i/zt/whatsnew"
    x, y, w, h = box
    drawing = f'<clipPath id="card"><rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{w / 16}"/></clipPath><g clip-path="url(#card)">{drawing}</g>'
    (folder / f"{name}.png").write_bytes(picture.png(drawing, box, (2 * WIDTH, 2 * HEIGHT)))
    (folder / f"{name}.svg").write_text(f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {WIDTH} {HEIGHT}">\n'
                                        f'<image href="{name}.png" width="{WIDTH}" height="{HEIGHT}"/>\n</svg>\n')


def corner(room, x, y, width, people):
    standing = [(1000, f'<g transform="translate({px} {py}) scale({k})">{figure(PEOPLE[who], 4)}</g>') for who, px, py, k in people]
    return compose.room(room, standing), (x, y, width, width * HEIGHT / WIDTH)


def garden():
    """Somebody has hatched, and a flower stands beside the nest."""
    def piece(file, x, y, k=1.0):
        return f'<g transform="translate({x} {y}) scale({k})">{compose.part(file)}</g>'
    home, eggs = "world/condos/garden1/", "content/i/garden/eggs/"
    return (piece(home + "hills.svg", 0, 0) + piece(home + "hedge.svg", 0, 0) + piece(home + "lawn.svg", 0, 0) + piece(home + "light-back.svg", 0, 0)
            + piece("content/i/furniture/nest_1/0.svg", 470, 470, 1.1) + piece(eggs + "hatchling_fern/hatch1/item.svg", 470, 420, 1.1)), (320, 350, 340, 125)


def draw():
    for name, place in ROOMS.items():
        save(name, *corner(*place))
    for name, place in BY_NIGHT.items():
        drawing, box = corner(*place)
        save(name, by_night(drawing), box)
    save("garden", *garden())
