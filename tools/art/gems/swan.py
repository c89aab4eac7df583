"""The stone swan, second prize of the wishing fountain: a thing for the right hand, seen from six sides."""
from art.shared.scenes import *

STONE, DARK, LINE = "#B9B3D0", "#8F87B4", "#5A5284"
HOME_ = "content/i/avatars/clothes/stone_swan_001/"


def swan(a, way):
    """way: 1 looks right, -1 left, 0 at you, 2 away. It sits on the hand at (0, 0)."""
    line = dict(stroke=LINE, stroke_width=1.1, stroke_linejoin="round")
    if way in (1, -1):
        a.open(transform=f"scale({way} 1)")
        a.path("M-13 -7Q-10 3 0 3T13 -5Q8 -12 0 -9Q-8 -9 -13 -7Z", STONE, **line)
        neck = "M8 -4C17 -11 4 -15 5.500 -21.500Q6.500 -26.500 11 -25.500"
        a.path("M11 -28Q16 -27.500 17 -24L20.500 -20Q17.500 -20.500 14.500 -22.500Q9 -22 11 -28Z", GOLD_D, **line)
        a.stroke(neck, LINE, 7.2)
        a.stroke(neck, STONE, 5)
        a.path("M-14 -10Q-4 -15 4 -7Q1 0 -6 -1Q-12 -3 -14 -10Z", mix(STONE, "#FFFFFF", .35), **line)
        a.circ(10.8, -26, .9, LINE)
        a.stroke("M-9 -7Q-4 -9 0 -6", DARK, 1)
        a.close()
    else:
        a.path("M-9 -5Q-9 4 0 4T9 -5Q5 -11 0 -11T-9 -5Z", STONE, **line)
        a.path("M-10 -9Q-5 -12 -4 -4Q-6 1 -8 0Q-11 -3 -10 -9ZM10 -9Q5 -12 4 -4Q6 1 8 0Q11 -3 10 -9Z", mix(STONE, "#FFFFFF", .35), **line)
        a.path("M-3 -5Q-1.500 -12 -2.200 -19Q-4 -27 0 -27T2.200 -19Q1.500 -12 3 -5Z", STONE, **line)
        if way == 0:
            a.path("M-1.600 -21H1.600L0 -16.500Z", GOLD_D)
            a.circ(-1.3, -23.2, .8, LINE)
            a.circ(1.3, -23.2, .8, LINE)


for b in "fm":
    a = Art(-24, -30, 48, 38)
    clip(a, "part", 6, [(i + 1, s, lambda q, w=w: swan(q, w)) for i, (s, w) in enumerate((("left", -1), ("left34", -1), ("front", 0), ("right34", 1), ("right", 1), ("back", 2)))])
    a.out[0] = a.out[0].replace('data-name="part"', 'id="part"')
    a.save(HOME_ + f"{b}_swan.svg")
a = Art(-30, -30, 60, 60)
a.open(transform="translate(-4 16) scale(1.55)")
swan(a, 1)
a.close()
a.save(HOME_ + "item.svg")
part = '    <part category="hand_right_marker" layer="14"><view source="{}_swan"/></part>\n'
files.write(HOME_ + "item.xml", "<item>\n  <female>\n" + part.format("f") + "  </female>\n  <male>\n" + part.format("m") + "  </male>\n</item>\n")
