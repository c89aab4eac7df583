"""What all rooms are drawn with. Rooms in which symbols lie, too, add shared/symbols.py; those with jobs take jobs.py."""
import json
import re
import subprocess

from art.shared import files, icons
from art.shared.furniture import *
from art.shared.icons import put
from art.shared.pen import *
from art.shared.rooms import *
from art.shared.street import *


def icon(room, draw, ground=("#4A2F78", "#2A1F5C"), seed=1):
    """The place's picture in menus, 90 x 50: draw(pen), or a short text of shared/icons.py round the middle of a lit ground."""
    a = Art(0, 0, 90, 50, seed)
    if isinstance(draw, str):
        a.rect(0, 0, 90, 50, a.lin((0, ground[0]), (1, ground[1])), r=8)
        a.glow(45, 26, 40, 24, GLOW, .35)
        put(a, draw, 45, 25)
    else:
        draw(a)
    a.save(home(room) / "icon.svg")


def keyframes(a, name, total, pictures, **attrs):
    """A clip inside a drawing: pictures are (frame, draw) or (frame, draw, tween)."""
    a.open(id=name, data_frames=total, **attrs)
    for i, (frame, draw, *tween) in enumerate(pictures):
        a.open(data_frame=frame, **({"data_tween": tween[0]} if tween else {}), **({"display": "none"} if i else {}))
        draw()
        a.close()
    a.close()


def rot(a, x, y, turn, **kw):
    a.open(transform=f"translate({n(float(x))} {n(float(y))}) rotate({n(float(turn))})", **kw)
