"""What rooms with jobs share: files of symbols that begin at (0, 0), buttons and clips inside drawings, and spots in the room."""
from art.rooms.common import *
from art.shared.symbols import Lib, clip, field, frames

DARK = "#2B1438"


class Sheet(Lib):
    """Symbols that all begin at (0, 0)."""

    def art(self, name, size, draw, **kw):
        self.symbol(name, (0, 0, *size), draw, keep=True, **kw)

    def moving(self, name, size, total, keys, **kw):
        self.clip(name, (0, 0, *size), total, keys, keep=True, **kw)

    def key(self, name, size, draw):
        """A button with the looks up, over, down and hit; draw(pen, look)."""
        self.symbol(name, (0, 0, *size), lambda a: button(a, None, size, draw), keep=True)


def button(a, name, size, draw, **kw):
    """A button inside a drawing; its hit area is its box."""
    look = lambda s: lambda b: b.rect(0, 0, *size, "#FFFFFF") if s == "hit" else draw(b, s)  # noqa: E731
    a.open(**({"data_name": name} if name else {}), data_frames=4, data_button="true", **kw)
    frames(a, [(i + 1, s, look(s)) for i, s in enumerate(("up", "over", "down", "hit"))])
    a.close()


def clip_file(file, box, total, keys, before=None, name="clip"):
    """A file that holds one clip: keys as frames() takes them; before(pen) draws what stays."""
    a = Art(*box, 7)
    if before:
        before(a)
    a.open(id=name, data_frames=total)
    frames(a, keys)
    a.close()
    a.save(file)


def motion(a, name, total, step, parts):
    """A clip without a seam. parts: name, what it shows, and its x, y, size, turn and opacity at a time from 0 to 1."""
    a.open(id=name, data_frames=total)
    for f in [*range(1, total - 1, step), total]:
        a.open(data_frame=f, data_tween="linear", **({"display": "none"} if f > 1 else {}))
        for part, drawing, state in parts:
            x, y, s, turn, o = state((f - 1) / total)
            place_ = f"translate({n(round(x, 1))} {n(round(y, 1))})" + (f" rotate({round(turn)})" if round(turn) else "") + (f" scale({n2(s)})" if s != 1 else "")
            a.open(data_name=part, transform=place_, **({"opacity": round(o, 2)} if o < 1 else {}))
            a.raw(drawing)
            a.close()
        a.close()
    a.close()


def button_face(a, w, h, look, colour=None, lip=4):
    """The key of the style: a face on its lip, which it sinks onto when it is down."""
    c = colour or "#7D64B8"
    dy = 3 if look == "down" else 0
    a.rect(0, lip, w, h - lip, shade(c, .5), r=12)
    if look == "over":
        a.rect(0, dy, w, h - lip, "#FFF4DF", r=12)
        a.rect(2, dy + 2, w - 4, h - lip - 4, a.lin((0, lit(c, .3)), (1, c)), r=10)
    else:
        a.rect(0, dy, w, h - lip, a.lin((0, lit(c, .3)), (1, c)), r=12)
        a.rect(8, dy + 2, w - 16, 2, lit(c, .8), r=1, opacity=.7)
    return dy


def worded(a, field_, box, size, fill, weight=900, name="label"):
    """A group with one field: some looks are asked for theirs inside a child."""
    a.open(data_name=name)
    field(a, field_, box, size, fill, "", weight, "middle")
    a.close()


def hang(name, px, py, floor=GROUND):
    """A spot for a drawing that begins at this point of the picture, as deep in the room as what stands at `floor`."""
    return {"name": name, "x": round(px), "y": floor, "up": round((floor - py) / scale_at(floor))}
